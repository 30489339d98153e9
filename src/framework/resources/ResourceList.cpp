/*
 * Turns the text lines of a list file into entries by number, and a single entry into the settings
 * of an image or animation. ByNumber builds the table and Replace overlays further lines on it;
 * both read through ParseLine and store through Set, which grows the array when needed. ImageEntry
 * and SebEntry then split an entry at its commas, the file first and the options after it.
 */
#include "framework/resources/ResourceList.h"

#include <map>

#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// Sprites name images with 16 bits.
constexpr int MAX_NUMBER = 32767;

// A number of -1 marks a line that named none; ByNumber and Replace each pick one for it.
struct Line {
  int number = -1;
  std::string entry;
};

Line ParseLine(std::string_view line) {
  // A blank line comes out as number -1 with an empty entry.
  const std::string_view text = StringUtil::Trim(line);
  if (text.find('\t') == std::string::npos) return {-1, std::string(text)};
  const Array<std::string> parts = StringUtil::Split(text, "\t");
  const int number = JInteger::ParseInt(parts[0]);
  if (number < 0 || number > MAX_NUMBER) throw IllegalFileException("list with number " + parts[0]);
  return {number, parts[1]};
}

void Set(Array<std::string>& entries, const Line& line) {
  if (line.number >= entries.Length()) entries.resize(static_cast<std::size_t>(line.number) + 1);
  entries[line.number] = line.entry;
}

const std::map<std::string, Image::Filter, std::less<>> FILTERS = {
    {"pt", Image::Filter::Point}, {"bi", Image::Filter::Bilinear}, {"tri", Image::Filter::Trilinear}};
const std::map<std::string, Image::Format, std::less<>> FORMATS = {{"24", Image::Format::RGB24},
                                                                   {"565", Image::Format::RGB565},
                                                                   {"32", Image::Format::ARGB32},
                                                                   {"4444", Image::Format::ARGB4444}};

/// "32x16", or "e32x16", which holds only with the English pictures.
void SetSize(ImageEntry& image, std::string size) {
  const bool isEnglish = size.starts_with('e');
  // With other languages the size stays as it was, so a plain size in the same entry still holds.
  if (isEnglish && Host::Get().LanguageFolder() != "English.lproj") return;
  if (isEnglish) size.erase(0, 1);
  const std::size_t x = size.find('x');
  image.width = JInteger::ParseInt(size.substr(0, x));
  image.height = JInteger::ParseInt(size.substr(x + 1));
}

/// False when there is no such option.
bool SetOption(ImageEntry& image, const std::string& text) {
  // The order of the tests matters: the size test takes whatever has an x in it, so "box.pal" must
  // be caught as a palette first.
  const std::string option = StringEx::ToLowerCase(text);
  if (option == "bin") {
    image.keepsBytes = true;
  } else if (option == "res") {
    image.isLoose = true;
  } else if (const auto filter = FILTERS.find(option); filter != FILTERS.end()) {
    image.filter = filter->second;
  } else if (const auto format = FORMATS.find(option); format != FORMATS.end()) {
    image.format = format->second;
  } else if (option.ends_with(".pal")) {
    // Keeps the name as written; the lower-case copy is for comparing.
    image.paletteFile = text;
  } else if (option.starts_with("q+") || option.starts_with("q-")) {
    // "q-3" gives 3 * -1 = -3.
    image.renderQueue = JInteger::ParseInt(option.substr(2)) * (option[1] == '-' ? -1 : 1);
  } else if (option.starts_with('@')) {
    // A bare "@" means atlas 0, which differs from the default of -1.
    image.atlas = option.size() > 1 ? JInteger::ParseInt(option.substr(1)) : 0;
  } else if (option.find('x') != std::string::npos) {
    SetSize(image, option);
  } else {
    return false;
  }
  return true;
}

}  // namespace

// Two passes: lines with numbers are placed first, then the others fill the gaps in order. The
// lines "a", "0 TAB b", "c" become b, a, c. When a number comes twice, the later line wins.
Array<std::string> ResourceList::ByNumber(const Array<std::string>& lines) {
  Array<Line> parsed;
  for (const std::string& line : lines) parsed.push_back(ParseLine(line));

  Array<std::string> entries(lines.Length());
  // Holds the highest number allowed, with a spare slot for each line, so the search for a gap
  // below can't run off the end.
  std::vector<bool> isTaken(lines.size() + MAX_NUMBER + 1);
  for (const Line& line : parsed) {
    if (line.number < 0) continue;
    isTaken[line.number] = true;
    Set(entries, line);
  }
  int free = 0;
  for (Line& line : parsed) {
    if (line.number >= 0) continue;
    while (isTaken[free]) ++free;
    line.number = free++;
    Set(entries, line);
  }
  return entries;
}

void ResourceList::Replace(Array<std::string>& entries, const Array<std::string>& lines) {
  int next = 0;
  for (const std::string& text : lines) {
    Line line = ParseLine(text);
    // Unlike in ByNumber, a blank line uses up no number and leaves the old entry. "5 TAB a", "b",
    // "", "c" set 5, 6 and 7.
    if (line.entry.empty()) continue;
    if (line.number < 0) line.number = next;
    Set(entries, line);
    next = line.number + 1;
  }
}

ImageEntry::ImageEntry(const std::string& entry) {
  const Array<std::string> parts = StringUtil::Split(entry, ",");
  file = parts[0];
  for (int i = 1; i < parts.Length(); ++i) {
    if (SetOption(*this, parts[i])) continue;
    // An unknown option is logged with its whole entry and skipped; the options after it still
    // apply.
    Log::Println("ｲﾒｰｼﾞのｵﾌﾟｼｮﾝが[bin][res][pt][bi][tri][24][32][565][4444][*.pal][q][@]のどれにも当てはまりません:" +
                 entry);
  }
}

SebEntry::SebEntry(const std::string& entry) {
  const Array<std::string> parts = StringUtil::Split(entry, ",");
  file = parts[0];
  for (int i = 1; i < parts.Length(); ++i) {
    const std::string& option = parts[i];
    // The first letter decides, in lower case here, unlike the image options.
    if (option.starts_with('u')) reverseU = true;
    if (option.starts_with('v')) reverseV = true;
    if (option.starts_with('c')) cacheSize = JInteger::ParseInt(option.substr(1));
  }
}

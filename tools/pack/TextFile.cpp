/*
 * Reads source files as checked text and cuts them into lines and cells. ReadRows chains the steps
 * and gives each row its place, which later checks use in their messages.
 */
#include "tools/pack/TextFile.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/system/Files.h"

namespace pack {

namespace {

// Gives at least one piece, even for an empty text, and keeps empty pieces: "a,,b" cut at commas
// makes "a", "" and "b".
std::vector<std::string> Split(const std::string& text, char separator) {
  std::vector<std::string> pieces;
  std::size_t start = 0;
  for (std::size_t end; (end = text.find(separator, start)) != std::string::npos; start = end + 1) {
    pieces.push_back(text.substr(start, end - start));
  }
  pieces.push_back(text.substr(start));
  return pieces;
}

}  // namespace

std::string ReadText(const std::string& path) {
  const std::optional<Bytes> content = engine::Files::Read(path);
  if (!content) throw Mistake({path}, "can't be read");
  std::string text(content->begin(), content->end());
  if (!IsUtf8(text)) throw Mistake({path}, "isn't UTF-8");
  if (text.starts_with("\xEF\xBB\xBF")) throw Mistake({path, 1}, "begins with a byte-order mark");
  const std::size_t carriage = text.find('\r');
  if (carriage != std::string::npos) {
    // The line breaks before the carriage return, plus one, give its line.
    const auto line = std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(carriage), '\n') + 1;
    throw Mistake({path, static_cast<int>(line)}, "ends in a carriage return");
  }
  return text;
}

std::vector<std::string> SplitLines(const std::string& text) {
  std::vector<std::string> lines = Split(text, '\n');
  // A line break at the end of the text leaves an empty last piece, which is no line. Just one is
  // dropped, so further blank lines still count.
  if (lines.back().empty()) lines.pop_back();
  return lines;
}

std::vector<std::string> SplitCells(const std::string& line) { return Split(line, '\t'); }

std::string Join(const std::vector<std::string>& pieces, const std::string& separator) {
  std::string text;
  for (std::size_t i = 0; i < pieces.size(); ++i) text += (i > 0 ? separator : "") + pieces[i];
  return text;
}

Bytes ToBytes(const std::string& text) { return Bytes(text.begin(), text.end()); }

std::vector<SourceRow> ReadRows(const std::string& path) {
  std::vector<SourceRow> rows;
  int number = 0;
  for (const std::string& line : SplitLines(ReadText(path))) {
    // Skipped lines count too, so that places match the file.
    ++number;
    if (!line.empty() && !line.starts_with("//")) rows.push_back({{path, number}, SplitCells(line)});
  }
  return rows;
}

}  // namespace pack

/*
 * Maps numbers to texts in one table for the whole process, guarded by one mutex. It has two
 * halves: LoadLines replaces the fixed one as a whole, while Regist, Clear and Deserialize change
 * the registered one. Registered texts are keyed by position, and USERHEAD is added or taken off
 * only where ids go out or come in. The two loaders fill a local map before they take the lock, so
 * input that throws leaves the table as it was.
 */
#include "framework/io/TextTable.h"

#include <map>
#include <mutex>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

struct TextData {
  std::string tag, text;
  bool operator==(const TextData&) const = default;
};

struct TextTables {
  std::mutex lock;
  std::map<int, TextData> system, user;  // by position in their half
  std::string tag;
};

/// Never destroyed, and there before any static variable registers a text.
TextTables& Tables() {
  static auto* const tables = new TextTables;
  return *tables;
}

std::optional<int> ReadSystemId(std::string_view text) {
  try {
    const int id = JInteger::ParseInt(text);
    // Ids from USERHEAD up would never be found here, since Get looks for them in the other half.
    return id >= 0 && id < TextTable::USERHEAD ? std::optional(id) : std::nullopt;
  } catch (const FormatException&) {
    return std::nullopt;  // the format allows such lines, as comments
  }
}

}  // namespace

void TextTable::SetTag(std::string tag) {
  const std::lock_guard lock(Tables().lock);
  Tables().tag = std::move(tag);
}

int TextTable::Regist(const std::string& text) {
  const std::lock_guard lock(Tables().lock);
  const TextData wanted{Tables().tag, text};
  int free = 0;
  for (const auto& [position, entry] : Tables().user) {
    if (entry == wanted) return USERHEAD + position;
    // The map is sorted, so free stops at the first gap: positions 0, 1 and 3 give 2, thus id
    // 1000002. The scan still goes on, as the same text may stand behind the gap.
    if (position == free) ++free;
  }
  Tables().user[free] = wanted;
  return USERHEAD + free;
}

std::optional<std::string> TextTable::Get(int id) {
  const std::lock_guard lock(Tables().lock);
  const auto& half = id < USERHEAD ? Tables().system : Tables().user;
  const auto found = half.find(id < USERHEAD ? id : id - USERHEAD);
  return found == half.end() ? std::nullopt : std::optional(found->second.text);
}

void TextTable::Clear() {
  const std::lock_guard lock(Tables().lock);
  // The positions become free, and Regist hands them out again.
  std::erase_if(Tables().user, [](const auto& each) { return each.second.tag == Tables().tag; });
}

void TextTable::LoadLines(std::string_view lines) {
  const auto unescaped = [](std::string_view text) { return StringUtil::Replace(text, "\\n", "\n"); };
  std::map<int, TextData> entries;
  for (const std::string& line : StringUtil::Split(lines, "\n", false, true, false)) {
    // Without a tab, first + 1 wraps round to 0 and the second search finds none either; the line
    // is skipped.
    const std::size_t first = line.find('\t'), second = line.find('\t', first + 1);
    const std::optional<int> id = second == line.npos ? std::nullopt : ReadSystemId(line.substr(0, first));
    // A later line with the same id wins, and further tabs belong to the text.
    if (id) entries[*id] = {unescaped(line.substr(first + 1, second - first - 1)), unescaped(line.substr(second + 1))};
  }
  const std::lock_guard lock(Tables().lock);
  Tables().system = std::move(entries);
}

void TextTable::Serialize(OutputStream& stream) {
  const std::lock_guard lock(Tables().lock);
  StreamUtil::WriteInt(stream, static_cast<int>(Tables().user.size()));
  for (const auto& [position, entry] : Tables().user) {
    StreamUtil::WriteInt(stream, position);
    StreamUtil::WriteString(stream, entry.tag);
    StreamUtil::WriteString(stream, entry.text);
  }
}

void TextTable::Deserialize(InputStream& stream) {
  std::map<int, TextData> entries;
  for (int left = stream.Available() > 0 ? StreamUtil::ReadInt(stream) : 0; left > 0; --left) {
    const int position = StreamUtil::ReadInt(stream);
    // Keeps USERHEAD + position within an int.
    if (position < 0 || position > JInteger::MAX_VALUE - USERHEAD) {
      throw IllegalFileException("text number " + std::to_string(position));
    }
    entries[position].tag = StreamUtil::ReadText(stream);
    entries[position].text = StreamUtil::ReadText(stream);
  }
  const std::lock_guard lock(Tables().lock);
  Tables().user = std::move(entries);
}

#pragma once

#include <optional>
#include <string>
#include <string_view>

class InputStream;
class OutputStream;

/// Numbers for texts, so that a record can store the number. Ids below USERHEAD are fixed texts of a pack; the others
/// are handed out while the program runs. From any thread.
class TextTable {
 public:
  static constexpr int USERHEAD = 1'000'000;

  /// Regist and Clear work within the current tag.
  static void SetTag(std::string tag);
  /// The id that the text has already, else the lowest free one.
  static int Regist(const std::string& text);
  static std::optional<std::string> Get(int id);
  /// Ids under other tags stay what they are.
  static void Clear();

  /// Replaces the fixed texts by those of "strtbl.txt": lines of "id TAB tag TAB text", with "\n" for a line break.
  template <class Jar>
  static void Load(const Jar& jar) {
    const auto file = jar.GetData("strtbl.txt");
    LoadLines(file ? std::string(file->begin(), file->end()) : "");
  }
  /// The registered texts: their count, then for each its id less USERHEAD, its tag and its text.
  static void Serialize(OutputStream& stream);
  static void Deserialize(InputStream& stream);

 private:
  static void LoadLines(std::string_view lines);
};

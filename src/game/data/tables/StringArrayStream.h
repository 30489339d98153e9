#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/Array.h"

/// A cursor over the tab-separated fields of one line of a master table. An array is a count field and its elements; a
/// negative count stands for none, which reads as empty. Throws FormatException for a malformed field and at the end of
/// the line.
class StringArrayStream {
 public:
  explicit StringArrayStream(std::string_view line, std::string_view separator = "\t");
  /// Starts over with another line.
  void Init(std::string_view line, std::string_view separator) { *this = StringArrayStream(line, separator); }
  void Close() { Init("", ""); }

  /// The next columns, each by the type of its field: a number, a text, or an Array of these to any depth.
  template <class... Fields>
  void Read(Fields&... fields) {
    (ReadField(fields, false), ...);
  }
  template <class T>
  T Get() {
    T value{};
    Read(value);
    return value;
  }
  std::string GetString() { return Get<std::string>(); }
  std::int8_t GetByte() { return Get<std::int8_t>(); }
  std::int16_t GetShort() { return Get<std::int16_t>(); }
  int GetInt() { return Get<int>(); }
  std::int64_t GetLong() { return Get<std::int64_t>(); }
  Array<std::string> GetStringArray() { return Get<Array<std::string>>(); }
  Array<std::int8_t> GetByteArray() { return Get<Array<std::int8_t>>(); }
  Array<std::int16_t> GetShortArray() { return Get<Array<std::int16_t>>(); }
  Array<int> GetIntArray() { return Get<Array<int>>(); }
  Array<Array<std::int16_t>> GetShortDoubleArray() { return Get<Array<Array<std::int16_t>>>(); }
  Array<Array<int>> GetIntIntArray() { return Get<Array<Array<int>>>(); }
  Array<Array<std::int64_t>> GetLongDoubleArray() { return Get<Array<Array<std::int64_t>>>(); }
  Array<Array<Array<int>>> GetTripleIntArray() { return Get<Array<Array<Array<int>>>>(); }
  /// A count, then one field with the texts joined by "&". Each text is trimmed.
  Array<std::string> GetJoinedStrings();
  /// One field, cut at every "<br>".
  Array<std::string> GetLines();
  /// Passes an int column that nothing uses.
  void SkipInt() { Get<int>(); }

  bool AtEnd() const { return pos_ == fields_.Length(); }

 private:
  const std::string& Next();
  int ReadCount(bool nested);

  void ReadField(std::string& text, bool nested);
  /// The low 8 bits of an int.
  void ReadField(std::int8_t& number, bool nested);
  void ReadField(std::int16_t& number, bool nested);
  void ReadField(std::int32_t& number, bool nested);
  void ReadField(std::int64_t& number, bool nested);
  template <class T>
  void ReadField(Array<T>& array, bool nested) {
    array = Array<T>(ReadCount(nested));
    for (T& element : array) ReadField(element, true);
  }

  Array<std::string> fields_;
  int pos_ = 0;
};

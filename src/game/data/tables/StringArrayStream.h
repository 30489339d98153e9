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

  /// The field as it stands.
  std::string GetString();
  /// The low 8 bits of an int.
  std::int8_t GetByte();
  std::int16_t GetShort();
  int GetInt();
  std::int64_t GetLong();

  Array<std::int8_t> GetByteArray();
  Array<std::int16_t> GetShortArray();
  Array<int> GetIntArray();
  Array<std::string> GetStringArray();
  Array<Array<int>> GetIntIntArray();
  Array<Array<Array<int>>> GetTripleIntArray();
  Array<Array<std::int16_t>> GetShortDoubleArray();
  Array<Array<std::int64_t>> GetLongDoubleArray();

  /// A count, then one field with the texts joined by "&". Each text is trimmed.
  Array<std::string> GetJoinedStrings();
  /// One field, cut at every "<br>".
  Array<std::string> GetLines();

  bool AtEnd() const { return pos_ == fields_.Length(); }

 private:
  const std::string& Next();
  int GetCount(bool nested);
  template <class T>
  T Get();
  template <class T>
  Array<T> GetArray(bool nested = false);

  Array<std::string> fields_;
  int pos_ = 0;
};

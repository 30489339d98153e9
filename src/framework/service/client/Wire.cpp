/*
 * Reads and writes the pieces of service messages. An answer passes through PayloadOf, then
 * PartsOf, and lengths and counts are checked against the bytes left before they are used. The
 * text checks at the end keep numbers from outside within range.
 */
#include "framework/service/client/Wire.h"

#include <algorithm>
#include <charconv>
#include <chrono>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/JString.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"

namespace service {

std::optional<Bytes> PayloadOf(const Bytes& answer) {
  constexpr int headSize = 3;
  if (answer.Length() < 2 || answer[0] != 'O' || answer[1] != 'K') return std::nullopt;
  // The separator may be missing: a bare "OK" has length 2 and gives an empty payload, not none.
  // Its value isn't checked.
  return Bytes(answer.begin() + std::min(headSize, answer.Length()), answer.end());
}

std::vector<Bytes> PartsOf(const Bytes& payload, bool split) {
  // An empty payload gives one empty part here, but no parts when split.
  if (!split) return {payload};
  std::vector<Bytes> parts;
  ByteArrayInputStream stream{std::span(payload)};
  while (stream.Available() > 0) parts.push_back(ReadBlock(stream).value_or(Bytes()));
  return parts;
}

std::optional<Bytes> ReadBlock(ByteArrayInputStream& stream) {
  const int length = StreamUtil::ReadInt(stream);
  // Available counts what follows the length itself. -1 passes, as the mark of a missing block.
  if (length < -1 || length > stream.Available()) throw IOException("block of " + std::to_string(length) + " bytes");
  return StreamUtil::Read(stream, length);
}

int ReadCount(ByteArrayInputStream& stream) {
  const int count = StreamUtil::ReadInt(stream);
  // This presumes at least one byte for each entry: with 12 bytes left, a count of 13 is refused.
  if (count < 0 || count > stream.Available()) throw IOException("list of " + std::to_string(count));
  return count;
}

std::string ReadText(ByteArrayInputStream& stream) { return JString::New(ReadBlock(stream).value_or(Bytes())); }

void WriteText(OutputStream& stream, std::string_view text) {
  StreamUtil::Write(stream, StringEx::GetBytes(text), true);
}

std::int64_t ParseTime(std::string_view text) {
  using namespace std::chrono;
  // Exclusive: the last time accepted is the final millisecond of the year 9998.
  constexpr milliseconds end = sys_days(January / 1 / 9999).time_since_epoch();
  const std::int64_t time = JLong::ParseLong(text);
  if (time < 0 || time >= end.count()) throw FormatException("no time: " + std::string(text));
  return time;
}

bool IsDecimal(std::string_view text) { return !text.empty() && text.find_first_not_of("0123456789") == text.npos; }

bool IsPlayerId(std::string_view text) {
  int id = 0;
  std::from_chars(text.data(), text.data() + text.size(), id);  // leaves 0 when it doesn't fit
  // Both tests are needed: from_chars reads 12 from "12a", which IsDecimal refuses, and
  // "2147483648" is decimal but leaves id at 0.
  return IsDecimal(text) && id > 0;
}

}  // namespace service

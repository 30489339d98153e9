#include "framework/service/client/Wire.h"

#include <algorithm>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/JString.h"
#include "framework/runtime/text/StringEx.h"

namespace service {

std::optional<Bytes> PayloadOf(const Bytes& answer) {
  constexpr int headSize = 3;
  if (answer.Length() < 2 || answer[0] != 'O' || answer[1] != 'K') return std::nullopt;
  return Bytes(answer.begin() + std::min(headSize, answer.Length()), answer.end());
}

std::vector<Bytes> PartsOf(const Bytes& payload, bool split) {
  if (!split) return {payload};
  std::vector<Bytes> parts;
  ByteArrayInputStream stream{std::span(payload)};
  while (stream.Available() > 0) parts.push_back(ReadBlock(stream).value_or(Bytes()));
  return parts;
}

std::optional<Bytes> ReadBlock(ByteArrayInputStream& stream) {
  const int length = StreamUtil::ReadInt(stream);
  if (length < -1 || length > stream.Available()) throw IOException("block of " + std::to_string(length) + " bytes");
  return StreamUtil::Read(stream, length);
}

int ReadCount(ByteArrayInputStream& stream) {
  const int count = StreamUtil::ReadInt(stream);
  if (count < 0 || count > stream.Available()) throw IOException("list of " + std::to_string(count));
  return count;
}

std::string ReadText(ByteArrayInputStream& stream) { return JString::New(ReadBlock(stream).value_or(Bytes())); }

void WriteText(OutputStream& stream, std::string_view text) {
  StreamUtil::Write(stream, StringEx::GetBytes(text), true);
}

std::string_view Trim(std::string_view text) {
  const auto isBlank = [](unsigned char c) { return c <= ' '; };
  while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
  while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
  return text;
}

bool IsDecimal(std::string_view text) { return !text.empty() && text.find_first_not_of("0123456789") == text.npos; }

}  // namespace service

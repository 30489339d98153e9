#include "localservice/Wire.h"

#include "framework/io/streams/StreamUtil.h"
#include "framework/service/ErrorCode.h"
#include "framework/service/client/Wire.h"

namespace localservice {

std::string Int32s(std::initializer_list<int> values) {
  ByteArrayOutputStream stream;
  for (const int value : values) StreamUtil::WriteInt(stream, value);
  return AsText(stream.Data());
}

std::string Block(const std::optional<std::string>& value) {
  return value ? Int32s({static_cast<int>(value->size())}) + *value : Int32s({-1});
}

std::optional<std::string> ReadValue(ByteArrayInputStream& stream) {
  const std::optional<Bytes> block = service::ReadBlock(stream);
  return block ? std::optional(AsText(*block)) : std::nullopt;
}

Refusal Refusal::BadValue() {
  return {ErrorCode::ERROR_PARAM_NG, "通信内容が正しくありません", "The request is not valid."};
}

std::string Refusal::Answer(bool japanese) const {
  return "NG\n" + std::to_string(code_) + "\n" + (japanese ? japanese_ : Message());
}

}  // namespace localservice

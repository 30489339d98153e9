#include "framework/io/Id.h"

#include "framework/io/StreamUtil.h"

Id::Id(int value, std::string name, std::string typeName, std::string key)
    : Value(value), Name(std::move(name)), TypeName(std::move(typeName)), Key(std::move(key)) {}

std::string Id::ToString() const {
  const std::string type = TypeName.empty() ? "" : TypeName.substr(TypeName.rfind('.') + 1) + ".";
  return type + Name + "(" + std::to_string(Value) + ")";
}

void Id::Serialize(OutputStream& stream) const {
  for (const std::string& text : {Name, TypeName, Key}) StreamUtil::WriteString(stream, text);
  StreamUtil::WriteInt(stream, Value);
}

void Id::Deserialize(InputStream& stream) {
  for (std::string* text : {&Name, &TypeName, &Key}) *text = StreamUtil::ReadString(stream).value_or("");
  Value = StreamUtil::ReadInt(stream);
}

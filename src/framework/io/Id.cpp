/*
 * Builds an id's key from type and number, formats it for display and streams it in a fixed field
 * order.
 */
#include "framework/io/Id.h"

#include "framework/io/streams/StreamUtil.h"

Id::Id(int value, ClassTag type, std::string name)
    : Value(value), Name(std::move(name)), Type(std::move(type.fullName)) {
  // For -1 the key stays empty. Without a type it is the bare number: 7 gives "7".
  if (value != -1) Key = (Type.empty() ? "" : Type + ".") + std::to_string(value);
}

std::string Id::ToString() const {
  // Only what follows the last dot is shown; a type without a dot is left out.
  const std::size_t dot = Type.rfind('.');
  const std::string type = dot == Type.npos ? "" : Type.substr(dot + 1) + ".";
  return type + Name + "(" + std::to_string(Value) + ")";
}

void Id::Serialize(OutputStream& stream) const {
  for (const std::string& text : {Name, Type, Key}) StreamUtil::WriteString(stream, text);
  StreamUtil::WriteInt(stream, Value);
}

void Id::Deserialize(InputStream& stream) {
  for (std::string* text : {&Name, &Type, &Key}) *text = StreamUtil::ReadText(stream);
  Value = StreamUtil::ReadInt(stream);
}

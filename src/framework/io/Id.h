#pragma once

#include <string>

#include "framework/io/Serializable.h"

/// A number with a name; -1 stands for none. Stored as name, type, key and number.
struct Id : ISerializable {
  int Value = -1;
  std::string Name, TypeName, Key;

  Id() = default;
  Id(int value, std::string name = {}, std::string typeName = {}, std::string key = {});
  bool operator==(int value) const { return Value == value; }

  /// "Type.Name(1)", of a type's full name the last part.
  std::string ToString() const;
  void Serialize(OutputStream& stream) const override;
  void Deserialize(InputStream& stream) override;
};

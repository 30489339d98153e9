#pragma once

#include <string>

#include "framework/io/streams/Serializable.h"

/// A number with a name; -1 stands for none. Only the numbers are compared. Stored as name, type, key and number.
struct Id : ISerializable {
  /// The class that declares an id: "demo.Steps".
  struct ClassTag {
    std::string fullName;
  };

  static const Id Empty;

  Id() = default;
  /// `name` is that of the constant which holds it.
  Id(int value, ClassTag type = {}, std::string name = UNKNOWN);

  bool operator==(const Id& other) const { return Value == other.Value; }
  bool operator==(int value) const { return Value == value; }
  explicit operator int() const { return Value; }

  /// "Steps.WALK(1)"
  std::string ToString() const;
  void Serialize(OutputStream& stream) const override;
  void Deserialize(InputStream& stream) override;

  int Value = -1;
  std::string Name = UNKNOWN;
  std::string Type;
  std::string Key;  // unique among all classes: "demo.Steps.1"

 private:
  static constexpr const char* UNKNOWN = "Unknown";
};

inline const Id Id::Empty;

#pragma once

class InputStream;
class OutputStream;

/// Everything that writes itself to a stream. Readers make an object without arguments and let it read itself.
class ISerializable {
 public:
  virtual ~ISerializable() = default;
  virtual void Serialize(OutputStream& stream) const = 0;
  virtual void Deserialize(InputStream& stream) = 0;
};

#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "base/Array.h"

class ByteArrayInputStream;

// Bodies and answers are put together as strings of bytes. Integers are big-endian; a block is an int32 length and that
// many bytes, or -1 for none.
namespace localservice {

inline Bytes AsBytes(std::string_view text) { return {text.begin(), text.end()}; }
inline std::string AsText(const Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

std::string Int32s(std::initializer_list<int> values);
std::string Block(const std::optional<std::string>& value);
/// A block. Throws IOException for a length that the stream can't hold.
std::optional<std::string> ReadValue(ByteArrayInputStream& stream);

inline std::string Accepted(const std::string& payload) { return "OK\n" + payload; }

/// Ends a script: the client gets "NG", the code and a text for the player, a line each.
class Refusal : public Exception {
 public:
  Refusal(int code, std::string japanese, std::string english)
      : Exception(std::move(english)), code_(code), japanese_(std::move(japanese)) {}
  static Refusal BadValue();

  std::string_view TypeName() const override { return "Refusal"; }
  std::string Answer(bool japanese) const;

 private:
  int code_;
  std::string japanese_;
};

/// Ends a script with HTTP 404.
DECLARE_EXCEPTION(NotFound, Exception);

}  // namespace localservice

#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "base/Array.h"
#include "framework/io/masked/SecureString.h"

/// Payloads that travel to and from a companion program as text: Base64 of the scrambled checksum and compressed bytes.
class IntentUtil {
 public:
  static SecureString PackSendData(std::span<const std::uint8_t> sendData);
  /// Throws when the text isn't what PackSendData made.
  static Bytes UnpackReceivedData(std::string_view receivedData);

  // The steps of the two
  static Bytes AddCrcTo(std::span<const std::uint8_t> sendData);
  /// Throws IllegalFileException unless the checksum in front is that of the rest.
  static Bytes RemoveCrcFrom(std::span<const std::uint8_t> receivedData);
  static SecureString EncodeSendData(Bytes sendData);
  static Bytes DecodeReceivedData(std::string_view receivedData);
};

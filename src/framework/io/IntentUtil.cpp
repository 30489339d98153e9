/*
 * Packs bytes into text in four steps: compress, put a checksum in front, scramble, encode as
 * Base64. Unpacking undoes them in reverse order, and a failure to decode, match the checksum or
 * expand becomes an IllegalFileException.
 */
#include "framework/io/IntentUtil.h"

#include "framework/io/codecs/Base64.h"
#include "framework/io/codecs/CRC64.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"

SecureString IntentUtil::PackSendData(std::span<const std::uint8_t> sendData) {
  return EncodeSendData(AddCrcTo(Compressor::Compress(sendData)));
}

Bytes IntentUtil::UnpackReceivedData(std::string_view receivedData) {
  std::optional<Bytes> data = Compressor::Expand(RemoveCrcFrom(DecodeReceivedData(receivedData)));
  if (!data) throw IllegalFileException("the payload can't be expanded");
  return *std::move(data);
}

Bytes IntentUtil::AddCrcTo(std::span<const std::uint8_t> sendData) { return CRC64::AddTo(sendData); }

Bytes IntentUtil::RemoveCrcFrom(std::span<const std::uint8_t> receivedData) {
  std::optional<Bytes> data = CRC64::RemoveFrom(receivedData);
  if (!data) throw IllegalFileException("the payload's checksum doesn't match");
  return *std::move(data);
}

// Taken by value because Encode scrambles the bytes in place; the caller's own copy isn't changed.
SecureString IntentUtil::EncodeSendData(Bytes sendData) {
  Encrypter::Encode(sendData, Keys::Get("exchange"));
  return Base64::Encode(sendData);
}

Bytes IntentUtil::DecodeReceivedData(std::string_view receivedData) {
  std::optional<Bytes> data = Base64::Decode(receivedData);
  if (!data) throw IllegalFileException("the payload is no Base64 text");
  // Needs the same key as EncodeSendData. No result is checked here, so wrongly unscrambled bytes
  // are left for the checksum in RemoveCrcFrom to detect.
  Encrypter::Decode(*data, Keys::Get("exchange"));
  return *std::move(data);
}

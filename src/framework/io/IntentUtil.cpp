#include "framework/io/IntentUtil.h"

#include "framework/io/Base64.h"
#include "framework/io/CRC64.h"
#include "framework/io/Compressor.h"
#include "framework/io/EncodeUtil.h"
#include "framework/io/Encrypter.h"
#include "framework/io/Keys.h"

std::string IntentUtil::PackSendData(std::span<const std::uint8_t> sendData) {
  return EncodeSendData(AddCrcTo(Compressor::Compress(sendData)));
}

Bytes IntentUtil::UnpackReceivedData(std::string_view receivedData) {
  std::optional<Bytes> data = Compressor::Expand(RemoveCrcFrom(DecodeReceivedData(receivedData)));
  if (!data) throw IllegalFileException("the payload can't be expanded");
  return *std::move(data);
}

Bytes IntentUtil::AddCrcTo(std::span<const std::uint8_t> sendData) {
  Bytes data = EncodeUtil::LongToByteAry(CRC64::GetValue(sendData), true);
  data.insert(data.end(), sendData.begin(), sendData.end());
  return data;
}

Bytes IntentUtil::RemoveCrcFrom(std::span<const std::uint8_t> receivedData) {
  if (receivedData.size() < CRC64::SIZE) throw IllegalFileException("too short for its checksum");
  const std::span<const std::uint8_t> data = receivedData.subspan(CRC64::SIZE);
  if (EncodeUtil::ByteAryToLong(receivedData, true) != CRC64::GetValue(data)) {
    throw IllegalFileException("the checksum doesn't match");
  }
  return Bytes(data.begin(), data.end());
}

std::string IntentUtil::EncodeSendData(Bytes sendData) {
  Encrypter::Encode(sendData, Keys::Get("exchange"));
  return Base64::Encode(sendData);
}

Bytes IntentUtil::DecodeReceivedData(std::string_view receivedData) {
  std::optional<Bytes> data = Base64::Decode(receivedData);
  if (!data) throw IllegalFileException("the payload is no Base64 text");
  Encrypter::Decode(*data, Keys::Get("exchange"));
  return *std::move(data);
}

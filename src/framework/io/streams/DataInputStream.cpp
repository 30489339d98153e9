/*
 * Reads length-prefixed texts and blocks of a given length by way of StreamUtil.
 */
#include "framework/io/streams/DataInputStream.h"

#include "framework/io/streams/Subspan.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/JString.h"

std::string DataInputStream::ReadUTF() {
  // The length counts bytes, not characters, so it has to be read before anything is decoded.
  const Bytes bytes = *StreamUtil::Read(*this, ReadUnsignedShort());
  const std::string text = JString::New(bytes, 0, bytes.Length());
  return Config::SAVEDATA_LOCALIZE ? StreamUtil::ReadTranslate(text) : text;
}

void DataInputStream::ReadFully(std::span<std::uint8_t> buffer, int offset, int length) {
  StreamUtil::Read(*this, Subspan(buffer, offset, length), length);
}

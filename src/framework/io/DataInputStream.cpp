/*
 * Reads a text as an unsigned 16-bit byte count and that many bytes, then passes it through
 * SaveTexts::ReadTranslate.
 */
#include "framework/io/DataInputStream.h"

#include "framework/io/SaveTexts.h"

std::string DataInputStream::ReadUTF() {
  std::string text(static_cast<std::size_t>(ReadUnsignedShort()), '\0');
  ReadFully(std::span(reinterpret_cast<std::uint8_t*>(text.data()), text.size()));
  return SaveTexts::ReadTranslate(std::move(text));
}

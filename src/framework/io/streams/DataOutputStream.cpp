/*
 * Writes a text as a 16-bit byte count and then its bytes.
 */
#include "framework/io/streams/DataOutputStream.h"

#include <limits>

#include "base/Text.h"
#include "framework/runtime/Config.h"

void DataOutputStream::WriteUTF(std::string_view text) {
  // Checked before any output, so a text that is too long leaves no part of itself in the target.
  if (text.size() > std::numeric_limits<std::uint16_t>::max())
    throw ArgumentException("a text of more than 65,535 bytes");
  if (Config::SAVEDATA_LOCALIZE) StreamUtil::WriteTranslate(text);
  WriteUnsignedShort(static_cast<int>(text.size()));
  Write(BytesOf(text));
}

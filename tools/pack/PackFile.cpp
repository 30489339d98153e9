/*
 * Writes named files as one block, going through the same sorted map for each section, so that the
 * n-th name, place, size and record belong together.
 */
#include "tools/pack/PackFile.h"

#include <ranges>

#include "framework/io/streams/StreamUtil.h"

namespace pack {

Bytes MakePackFile(const PackEntries& entries) {
  constexpr int lengthSize = 4;
  int dataSize = 0;
  // Each record carries its length in front, which counts towards the block.
  for (const Bytes& content : std::views::values(entries)) dataSize += lengthSize + content.Length();

  ByteArrayOutputStream file;
  StreamUtil::WriteInt(file, 0);
  StreamUtil::WriteInt(file, dataSize);
  StreamUtil::WriteInt(file, static_cast<int>(entries.size()));
  for (const std::string& name : std::views::keys(entries)) StreamUtil::WriteString(file, name);
  int offset = 0;
  for (const Bytes& content : std::views::values(entries)) {
    // Contents of 10 and 5 bytes get the places 0 and 14, in a data block of 23 bytes.
    StreamUtil::WriteInt(file, offset);
    offset += lengthSize + content.Length();
  }
  for (const Bytes& content : std::views::values(entries)) StreamUtil::WriteInt(file, content.Length());
  for (std::size_t i = 0; i < entries.size(); ++i) StreamUtil::WriteByte(file, 0);
  for (const Bytes& content : std::views::values(entries)) StreamUtil::Write(file, content, true);
  return file.Data();
}

}  // namespace pack

/*
 * Reads format and size straight from a picture's header bytes. GetAreaSize picks the reader by
 * the signature that GetFileFormat finds and makes sure of the length first, because the number
 * helpers don't. OverwritePaletteData exchanges the colours of a GIF in place, in the table that
 * FindColors locates; WithPalette does the same on a copy.
 */
#include <algorithm>
#include <cstring>

#include "framework/graphics/Image.h"

// What the encoded bytes of a picture tell before they are decoded.

namespace {

using Data = std::span<const std::uint8_t>;

bool StartsWith(Data data, std::string_view signature) {
  return data.size() >= signature.size() && std::memcmp(data.data(), signature.data(), signature.size()) == 0;
}

// The shift binds before the or: bytes 0x40 0x01 give 0x40 | 0x100 = 320.
int LittleEndian16(Data data, std::size_t position) { return data[position] | data[position + 1] << 8; }
int BigEndian16(Data data, std::size_t position) { return data[position] << 8 | data[position + 1]; }
int BigEndian32(Data data, std::size_t position) {
  return BigEndian16(data, position) << 16 | BigEndian16(data, position + 2);
}

/// The segments that tell a picture's size, whatever its coding.
bool IsFrameMarker(int marker) {
  return marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
}

Image::AreaSize GetJpegSize(Data data) {
  // Starts behind the two signature bytes. Nine bytes must be there, as the width ends at position
  // + 8.
  for (std::size_t position = 2; position + 9 <= data.size() && data[position] == 0xFF;) {
    const int marker = data[position + 1];
    if (IsFrameMarker(marker)) return {BigEndian16(data, position + 7), BigEndian16(data, position + 5)};
    const bool isFill = marker == 0xFF;
    // A length counts its own two bytes but not the marker: a segment at 2 with length 16 leads to
    // 20. A repeated 0xFF is padding, passed one byte at a time.
    position += isFill ? 1 : 2 + static_cast<std::size_t>(BigEndian16(data, position + 2));
  }
  throw IllegalFileException("a JPEG picture without a size");
}

// The colours of a GIF

/// Behind an extension that starts at `position`: its blocks, each with its size before it, up to an empty one.
std::size_t SkipExtension(Data picture, std::size_t position) {
  position += 2;
  while (position < picture.size() && picture[position] != 0) position += 1u + picture[position];
  // May lie past the end when the data is cut short; FindColors tests for that.
  return position + 1;
}

/// Where the colour table of the whole picture or of its first frame lies; empty when there is none.
std::span<std::uint8_t> FindColors(std::span<std::uint8_t> picture) {
  constexpr std::size_t header = 13;
  if (Image::GetFileFormat(picture) != "gif" || picture.size() < header) return {};
  std::size_t position = header;
  int flags = picture[10];
  // The first frame is searched only when the whole picture has no table.
  if (!(flags & 0x80)) {
    while (position < picture.size() && picture[position] == '!') position = SkipExtension(picture, position);
    if (position + 10 > picture.size() || picture[position] != ',') return {};
    flags = picture[position + 9];
    position += 10;
  }
  if (!(flags & 0x80)) return {};
  // Three bytes a colour: low bits of 7 give 3 << 8 = 768 bytes for 256 colours, cut to what is
  // there.
  const std::size_t size = std::size_t(3) << ((flags & 7) + 1);
  return picture.subspan(position, std::min(size, picture.size() - position));
}

}  // namespace

std::string Image::GetFileFormat(std::span<const std::uint8_t> data) {
  if (StartsWith(data, "GIF")) return "gif";
  if (StartsWith(data, "\x89PNG\r\n\x1A\n")) return "png";
  if (StartsWith(data, "\xFF\xD8")) return "jpg";
  return {};
}

// Unknown or too short data gives an empty size, while a JPEG without a size throws.
Image::AreaSize Image::GetAreaSize(std::span<const std::uint8_t> data) {
  const std::string format = GetFileFormat(data);
  if (format == "gif" && data.size() >= 10) return {LittleEndian16(data, 6), LittleEndian16(data, 8)};
  if (format == "png" && data.size() >= 24) return {BigEndian32(data, 16), BigEndian32(data, 20)};
  if (format == "jpg") return GetJpegSize(data);
  return {};
}

std::string Image::GetOptionFile(const std::string& file) {
  // "a.gif,2" becomes "a.opt"; a name without a dot just gets the ending.
  const std::string name = file.substr(0, file.find(','));
  return name.substr(0, name.rfind('.')) + ".opt";
}

void OverwritePaletteData(std::span<std::uint8_t> picture, std::span<const std::uint8_t> palette) {
  const std::span<std::uint8_t> colors = FindColors(picture);
  // Whole colours only: a palette of 100 bytes changes 99. Without a table the size is 0 and
  // nothing changes.
  const std::size_t size = std::min(colors.size(), palette.size()) / 3 * 3;
  std::ranges::copy(palette.first(size), colors.begin());
}

SharedBytes WithPalette(const SharedBytes& picture, std::span<const std::uint8_t> palette) {
  Bytes changed = picture.Copy();
  OverwritePaletteData(changed, palette);
  return changed;
}

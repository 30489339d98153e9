/*
 * Reads format, size and kind of alpha from the encoded bytes of GIF, PNG and JPEG pictures, and
 * replaces colours in the table of a GIF. GetFileFormat decides by signature, and the functions
 * for size, alpha and palette branch on its answer. For new colours, GetPaletteInfo locates the
 * table and OverwritePaletteData copies no more than both sides hold; WithPalette does this on a
 * copy.
 */
#include <algorithm>
#include <cstring>

#include "framework/graphics/images/Image.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"

// What the encoded bytes of a picture tell before they are decoded.

namespace {

using Data = std::span<const std::uint8_t>;

bool StartsWith(Data data, std::string_view signature) {
  return data.size() >= signature.size() && std::memcmp(data.data(), signature.data(), signature.size()) == 0;
}

// The caller makes sure that both bytes exist. The bytes 0x40 0x01 give 320 here; BigEndian16
// needs 0x01 0x40 for that.
int LittleEndian16(Data data, std::size_t position) { return data[position] | data[position + 1] << 8; }
int BigEndian16(Data data, std::size_t position) { return data[position] << 8 | data[position + 1]; }
int BigEndian32(Data data, std::size_t position) {
  return BigEndian16(data, position) << 16 | BigEndian16(data, position + 2);
}

/// The segments that tell a picture's size, whatever its coding.
bool IsFrameMarker(int marker) {
  // C4, C8 and CC lie in the same range but start no frame, so no size can be read there.
  return marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
}

Image::AreaSize GetJpegSize(Data data) {
  for (std::size_t position = 2; position + 9 <= data.size() && data[position] == 0xFF;) {
    const int marker = data[position + 1];
    if (IsFrameMarker(marker)) return {BigEndian16(data, position + 7), BigEndian16(data, position + 5)};
    const bool isFill = marker == 0xFF;
    // A length counts its own two bytes but not the marker: 16 at position 2 leads to 2 + 2 + 16 =
    // 20. A fill byte moves on by one, so the loop advances each time.
    position += isFill ? 1 : 2 + static_cast<std::size_t>(BigEndian16(data, position + 2));
  }
  throw IllegalFileException("a JPEG picture without a size");
}

/// Behind an extension of a GIF that starts at `position`: its blocks, each with its size before it, up to an empty
/// one.
std::size_t SkipExtension(Data picture, std::size_t position) {
  // Passes the '!' and the label. From 13, with one block of 4 bytes, it goes to 15, then 20, and
  // returns 21. In cut-off data the result can lie beyond the end, so the caller compares it with
  // the size.
  position += 2;
  while (position < picture.size() && picture[position] != 0) position += 1u + picture[position];
  return position + 1;
}

}  // namespace

std::string Image::GetFileFormat(std::span<const std::uint8_t> data) {
  if (StartsWith(data, "GIF")) return "gif";
  if (StartsWith(data, "\x89PNG\r\n\x1A\n")) return "png";
  if (StartsWith(data, "\xFF\xD8")) return "jpg";
  return {};
}

Image::AreaSize Image::GetAreaSize(std::span<const std::uint8_t> data) {
  const std::string format = GetFileFormat(data);
  // A GIF or PNG that is too short gives an empty size, whereas a JPEG without one throws.
  if (format == "gif" && data.size() >= 10) return {LittleEndian16(data, 6), LittleEndian16(data, 8)};
  if (format == "png" && data.size() >= 24) return {BigEndian32(data, 16), BigEndian32(data, 20)};
  if (format == "jpg") return GetJpegSize(data);
  return {};
}

int Image::GetAlphaType(std::span<const std::uint8_t> data) {
  const std::string format = GetFileFormat(data);
  if (format == "gif") return ALPHATYPE_ALPHATEST;
  return format == "jpg" ? ALPHATYPE_OPAQUE : ALPHATYPE_UNKNOWN;
}

std::string Image::GetOptionFile(const std::string& file) {
  // Cuts at the first comma, then at the last dot: "a/b.png,64" gives "a/b.opt".
  const std::string name = file.substr(0, file.find(','));
  return name.substr(0, name.rfind('.')) + ".opt";
}

// Palettes

std::optional<Image::PaletteInfo> Image::GetPaletteInfo(std::span<const std::uint8_t> data) {
  constexpr std::size_t header = 13, frameHeader = 10;
  constexpr int hasTable = 0x80;
  const std::string format = GetFileFormat(data);
  if (format == "png" && Config::DEBUG) Log::Info("getPaletteInfo:PNGは対応していません");
  if (format != "gif" || data.size() < header) return std::nullopt;

  std::size_t position = header;
  int flags = data[10];
  // Without a table for the whole picture, the first frame may bring its own, behind any
  // extensions.
  if (!(flags & hasTable)) {
    while (position < data.size() && data[position] == '!') position = SkipExtension(data, position);
    if (position + frameHeader > data.size() || data[position] != ',') return std::nullopt;
    flags = data[position + 9];
    position += frameHeader;
  }
  if (!(flags & hasTable)) return std::nullopt;
  // The low three bits tell the number of colours: 0 gives 2 and 7 gives 2 << 7 = 256.
  return PaletteInfo{static_cast<int>(position), 2 << (flags & 7)};
}

void Image::OverwritePaletteData(std::span<std::uint8_t> picture, std::span<const std::uint8_t> palette,
                                 int imageOffset, int paletteOffset, int colors) {
  if (imageOffset < 0 || paletteOffset < 0) throw ArgumentOutOfRangeException("a colour before the first one");
  const std::optional<PaletteInfo> table = GetPaletteInfo(picture);
  if (!table) return;
  // Cut-off data may hold fewer colours than the table declares.
  const int present = std::min(table->colors, (static_cast<int>(picture.size()) - table->position) / 3);
  // With 16 colours present, imageOffset 4, a palette of 30 bytes, paletteOffset 2 and colors 256,
  // this is min(256, 10 - 2, 16 - 4) = 8. An offset past the end gives a count below 1, and
  // nothing changes.
  const int count = std::min({colors, static_cast<int>(palette.size() / 3) - paletteOffset, present - imageOffset});
  if (count < 1) return;
  std::copy_n(palette.begin() + paletteOffset * 3, count * 3, picture.begin() + table->position + imageOffset * 3);
}

SharedBytes WithPalette(const SharedBytes& picture, std::span<const std::uint8_t> palette) {
  // Works on a copy, so whoever shares `picture` keeps the old colours. Without a colour table to
  // change, the copy comes back as it was.
  Bytes changed = picture.Copy();
  Image::OverwritePaletteData(changed, palette);
  return changed;
}

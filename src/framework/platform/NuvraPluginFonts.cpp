/*
 * Turns texts drawn by the device into images and tells their size. A picture arrives as bytes:
 * width, height, then one int for each pixel, all decoded by ReadInt. Both drawing calls ask on
 * the UI thread and build the Image there too.
 */
#include <bit>

#include "framework/graphics/images/Image.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"

using engine::Device;

namespace {

constexpr int INT_SIZE = 4;

int ReadInt(const Bytes& data, int offset) {
  // The highest byte comes first: 0, 0, 1, 2 gives 258. The caller sees to it that four bytes
  // follow `offset`.
  return data[offset] << 24 | data[offset + 1] << 16 | data[offset + 2] << 8 | data[offset + 3];
}

}  // namespace

Ref<Image> NuvraPlugin::MakeFontTexture(const std::string& text, int color, int size) {
  return plugin::Ask([=](Device& device) {
    return MakeFontTexture(device.MakeFontTexture(text, static_cast<std::uint32_t>(color), size));
  });
}

Ref<Image> NuvraPlugin::MakeFontTextureBold(const std::string& text, int color, int size, int outlineWidth,
                                            int outlineQuality) {
  return plugin::Ask([=](Device& device) {
    return MakeFontTexture(device.MakeFontTextureBold(text, static_cast<std::uint32_t>(color), size,
                                                      static_cast<float>(outlineWidth), outlineQuality));
  });
}

Ref<Image> NuvraPlugin::MakeFontTexture(const Bytes& data) {
  constexpr int headerSize = 2 * INT_SIZE;
  if (data.empty()) return nullptr;
  const int width = ReadInt(data, 0), height = ReadInt(data, INT_SIZE);
  // A picture of 2 by 3 needs 32 bytes: (32 - 8) / 4 = 6 pixels. The product is taken in 64 bits,
  // so huge sides can't overflow into a number that passes.
  if (width <= 0 || height <= 0 || std::int64_t{width} * height > (data.Length() - headerSize) / INT_SIZE) {
    throw IllegalFileException("no picture of a text");
  }
  Array<int> pixels(width * height);
  for (int i = 0; i < pixels.Length(); ++i) pixels[i] = ReadInt(data, headerSize + i * INT_SIZE);
  const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
  image->SetARGBPixels(0, 0, width, height, pixels);
  return image;
}

SizeF NuvraPlugin::GetFontTextureSize(const std::string& text, int size) {
  const Bytes data = plugin::Ask([=](Device& device) { return device.FontTextureSize(text, size); });
  if (data.empty()) return {};
  // The ints carry the bits of floats: the bytes 65, 32, 0, 0 mean 10.0.
  return {std::bit_cast<float>(ReadInt(data, 0)), std::bit_cast<float>(ReadInt(data, INT_SIZE))};
}

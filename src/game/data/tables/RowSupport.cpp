/*
 * Helpers for the row classes: they fetch and draw pictures and check the items that the company
 * holds.
 */
#include "game/data/tables/RowSupport.h"

#include "framework/graphics/Graphics.h"
#include "framework/graphics/images/Image.h"
#include "framework/resources/ResourceManager.h"
#include "game/data/tables/company/ItemData.h"

namespace rows {
namespace {

/// The packer renders every picture with this many pixels for a design pixel.
constexpr int PICTURE_DENSITY = 4;

}  // namespace

Ref<Image> CommonImage(int id) { return World().resCom_->GetImage(id); }

void DrawCell(Graphics& g, int image, int column, int row, int size, int x, int y) {
  g.DrawImage(CommonImage(image), x, y, column * size, row * size, size, size);
}

// The picture's standard size is its pixel size divided by the density, rounded down: 256 by 128
// pixels count as 64 by 32.
Ref<Image> LoadPicture(const JarInflater& jar, const std::string& file) {
  const std::optional<SharedBytes> data = jar.GetData(file);
  if (!data) throw FileNotFoundException(file);
  const Ref<Image> picture = Image::Load(*data, Image::Format::Default, Image::Filter::Bilinear);
  picture->SetStandardResolution(picture->GetWidth() / PICTURE_DENSITY, picture->GetHeight() / PICTURE_DENSITY);
  return picture;
}

// Stops at the first slot that falls short and doesn't call needed for an empty one. With no
// slots, or only empty ones, the answer is true.
bool HoldsItems(const Array<int>& items, const std::function<int(int slot)>& needed) {
  for (int slot = 0; slot < items.Length(); ++slot) {
    if (items[slot] != -1 && Tables().itemData_[items[slot]]->num_ < needed(slot)) return false;
  }
  return true;
}

}  // namespace rows

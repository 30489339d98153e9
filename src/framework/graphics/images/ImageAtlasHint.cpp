/*
 * Writes the layout of an atlas as text and reads it back, so that images return to the same
 * places. GetHint lists the skyline and the offered images; SetHint parses such text into hints_,
 * which FindPlace looks up by name and size and ResetPlaces reserves. LoadImageFromAtlas makes
 * images straight from the hints of a ready-made page, without textures of their own.
 */
#include <algorithm>

#include "framework/graphics/images/ImageAtlas.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"

// The layout of an atlas as text, for pages that are made ready before.

namespace {

// Puts a comma before the first number too: {64, 40} gives ",64,40", ready to follow a name.
std::string Join(std::initializer_list<int> numbers) {
  std::string text;
  for (const int number : numbers) text += "," + std::to_string(number);
  return text;
}

/// Takes a line's fields one by one.
class Lines {
 public:
  explicit Lines(std::string_view text) : lines_(StringUtil::Split(text, "\n")) {}

  // Text that ends too early makes the index throw, and SetHint then drops the whole layout.
  Array<std::string> Next() { return StringUtil::Split(lines_[next_++], ","); }
  int NextNumber() { return JInteger::ParseInt(lines_[next_++]); }

 private:
  Array<std::string> lines_;
  int next_ = 0;
};

bool IsExcluded(const std::string& name, std::span<const std::string> excludeFiles) {
  const std::string file = name.substr(name.find_last_of("/\\") + 1);
  return std::ranges::any_of(excludeFiles, [&](const std::string& excluded) {
    // An entry without a dot also stands for a PNG: "icon" matches "ui/icon.png", while "icon.jpg"
    // is compared just as it is.
    const std::string full = excluded.find('.') == std::string::npos ? excluded + ".png" : excluded;
    return name == excluded || file == excluded || name == full || file == full;
  });
}

}  // namespace

std::string ImageAtlas::HintKey(const std::string& name, int width, int height) { return name + Join({width, height}); }

std::string ImageAtlas::GetHint() const {
  const std::vector<AtlasPacker::HeightPoint>& skyline = packer_.Skyline();
  std::string points = std::to_string(skyline.size()), places;
  for (const auto& [x, y] : skyline) points += "\n" + std::to_string(x) + Join({y});

  int count = 0;
  // Images are counted while they are written, as their number goes before them in the text. Hints
  // whose images weren't offered are left out.
  for (const auto& region : regions_) {
    const Ref<Image> image = region->image.lock();
    if (!image) continue;
    if (image->GetName().empty()) {
      Log::Info("GetHint : 名前が設定されてないイメージがあります");
      continue;
    }
    const int x = region->valid ? region->place.X : -1, y = region->valid ? region->place.Y : -1;
    places += "\n" + image->GetFullName() + Join({x, y, image->GetWidth(), image->GetHeight(), image->GetAlphaType()});
    ++count;
  }
  return points + "\n" + std::to_string(count) + places;
}

void ImageAtlas::SetHint(std::string_view text, std::span<const std::string> excludeFiles) {
  // Has to come before Reset, which drops the regions without giving pixels back.
  AtlasToImages();
  hints_.clear();
  hintSkyline_.clear();
  try {
    ParseHint(text, excludeFiles);
  } catch (const std::exception& failure) {
    Log::Info("ImageAtlas.SetHint", failure);
    // What was read before the failure goes too, so a layout is never used in part.
    hints_.clear();
    hintSkyline_.clear();
  }
  Reset();
}

void ImageAtlas::ParseHint(std::string_view text, std::span<const std::string> excludeFiles) {
  Lines lines(text);
  for (int count = lines.NextNumber(); count > 0; --count) {
    const Array<std::string> point = lines.Next();
    hintSkyline_.push_back({JInteger::ParseInt(point[0]), JInteger::ParseInt(point[1])});
  }
  for (int count = lines.NextNumber(); count > 0; --count) {
    const Array<std::string> fields = lines.Next();
    if (IsExcluded(fields[0], excludeFiles)) continue;
    const auto number = [&](int index) { return JInteger::ParseInt(fields[index]); };
    const Rect place(number(1), number(2), number(3), number(4));
    if (place.X != -1 && !packer_.Contains(place)) throw IllegalFileException("a place outside of the atlas page");
    // The sixth field may be missing; the alpha type is then unknown.
    const int alphaType = fields.Length() > 5 ? number(5) : Image::ALPHATYPE_UNKNOWN;
    // A second line with the same name and size replaces the first.
    hints_[HintKey(fields[0], place.Width, place.Height)] = {place, alphaType};
  }
}

Ref<Image> ImageAtlas::LoadImageFromAtlas(const std::string& file, std::span<const std::uint8_t> data) {
  if (type_ != Types::Load) return nullptr;
  const auto [width, height] = Image::GetAreaSize(data);
  const auto hint = hints_.find(HintKey(file, width, height));
  if (hint == hints_.end() || hint->second.place.X < 0) return nullptr;

  const Ref<Image> image = New<Image>();
  image->name_ = file;
  image->width_ = width;
  image->height_ = height;
  image->alphaType_ = hint->second.alphaType;
  image->imageAtlasId_ = id_;
  // Valid at once, as the pixels are already on the page. Being hinted, it leaves place and pixels
  // alone when Remove takes it out, so another image made from the same hint still shows.
  image->atlasRegion_ = std::make_shared<AtlasRegion>(AtlasRegion{this, image, hint->second.place, true, true});
  regions_.push_back(image->atlasRegion_);
  return image;
}

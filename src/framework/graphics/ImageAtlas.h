#pragma once

#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/graphics/AtlasPacker.h"
#include "framework/graphics/Image.h"

class ImageAtlas;

/// Where an image lies in an atlas page.
struct AtlasRegion {
  ImageAtlas* atlas = nullptr;  // null: it was taken out
  std::weak_ptr<Image> image;
  Rect place;          // pixels of the page, from the top left
  bool valid = false;  // false: there was no room, the image has its own texture
  bool hinted = false;

  /// What to draw in place of the image.
  const Ref<Image>& Page() const;
};

/// One large texture, the page, that holds many images, so that they are drawn together. UI thread only.
class ImageAtlas {
 public:
  /// Packed at run time, or ready made.
  enum class Types { Create, Load };

  ImageAtlas(int id, Ref<Image> page, Types type);
  /// Its images get textures of their own again.
  ~ImageAtlas();
  ImageAtlas(const ImageAtlas&) = delete;
  ImageAtlas& operator=(const ImageAtlas&) = delete;

  /// An image that is offered once more stays as it is.
  Image::Result ImageToAtlas(const Ref<Image>& image);
  /// Takes the image out and gives it its pixels back.
  void AtlasToImage(std::shared_ptr<AtlasRegion> region);
  void AtlasToImages();
  /// Takes it out; the place becomes free.
  void RemoveAtlas(std::shared_ptr<AtlasRegion> region);
  void RaiseHeightMap() { packer_.Raise(); }
  /// Packs everything anew, the largest first.
  void Compaction();

  // The layout as text: a line with the number of skyline points, "x,y" for each, the number of images, and for each
  // "name,x,y,width,height,alpha type"; x and y are -1 when it found no room.
  std::string GetHint() const;
  /// From then on images lie where the text tells. What is packed is taken out.
  void SetHint(std::string_view text, std::span<const std::string> excludeFiles = {});
  /// An image of a ready-made page by its name and the size that its encoded bytes tell; null when it isn't there.
  Ref<Image> LoadImageFromAtlas(const std::string& file, std::span<const std::uint8_t> data);

  struct Info {
    int totalPixels = 0, usedPixels = 0, fragmentPixels = 0;
    int totalImages = 0, atlasImages = 0;
  };
  Info GetAtlasInfo() const;
  /// `trim`: without the free part at the right and lower side.
  Bytes GetPng(bool trim) const;

  int Id() const { return id_; }
  Types Type() const { return type_; }
  const Ref<Image>& GetImage() const { return page_; }
  const std::vector<std::shared_ptr<AtlasRegion>>& Regions() const { return regions_; }

  /// Taller ones first, then wider ones: the order in which they pack best.
  static void SortForAtlas(std::vector<Ref<Image>>& images);

 private:
  /// Where an image belongs that hasn't been offered yet.
  struct HintRegion {
    Rect place;  // x -1: nowhere
    int alphaType = Image::ALPHATYPE_UNKNOWN;
  };

  engine::Texture2D& Page() const { return *page_->GetTexture2D(); }
  void Pack(AtlasRegion& region, const engine::Pixmap& pixels);
  std::optional<Rect> FindPlace(AtlasRegion& region, const Image& image, int width, int height);
  void GiveTexture(const AtlasRegion& region);
  static std::string HintKey(const std::string& name, int width, int height);
  void ParseHint(std::string_view text, std::span<const std::string> excludeFiles);
  void ResetPlaces();

  int id_;
  Types type_;
  Ref<Image> page_;
  AtlasPacker packer_;
  std::vector<std::shared_ptr<AtlasRegion>> regions_;  // one for each image that was offered
  std::map<std::string, HintRegion> hints_;            // by "name,width,height"
  std::vector<AtlasPacker::HeightPoint> hintSkyline_;
  bool change_ = false;  // since it was last packed as a whole
};

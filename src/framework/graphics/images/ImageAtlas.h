#pragma once

#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/graphics/images/AtlasPacker.h"
#include "framework/graphics/images/Image.h"

class ImageAtlas;

/// Where an image lies in an atlas page.
struct AtlasRegion {
  ImageAtlas* atlas = nullptr;  // null: it was taken out
  std::weak_ptr<Image> image;
  Rect place;          // pixels of the page, from the top left
  bool valid = false;  // false: there was no room, the image has its own texture
  bool hinted = false;

  bool IsValid() const { return valid; }
  /// What to draw in place of the image.
  const Ref<Image>& Page() const;
};

/// One large texture, the page, that holds many images, so that they are drawn together. UI thread only.
class ImageAtlas {
 public:
  /// Packed at run time, or ready made.
  enum class Types { Create, Load };

  /// Without a page until it loads one.
  explicit ImageAtlas(int id) : id_(id) {}
  /// With a clear page, whose sides are rounded up to powers of two.
  static std::unique_ptr<ImageAtlas> CreateImageAtlas(int id, int width, int height, Image::Format format,
                                                      Image::Filter filter);
  /// Takes a ready-made page and its layout in place of its own.
  void Load(const Ref<Image>& page, std::string_view hint, std::span<const std::string> excludeFiles = {});
  /// Ends its page. What was packed at run time gets a texture of its own again.
  void Dispose();
  ~ImageAtlas() { Dispose(); }
  ImageAtlas(const ImageAtlas&) = delete;
  ImageAtlas& operator=(const ImageAtlas&) = delete;

  /// An image that is offered once more stays as it is. Throws for one without pixels.
  const AtlasRegion& ImageToAtlas(const Ref<Image>& image);
  /// Shows what was packed while the manager's LockApply was set.
  void Apply() { page_->Apply(); }
  /// Takes the image out and gives it its pixels back.
  void AtlasToImage(Image& image);
  void AtlasToImages();
  /// Takes it out; the place becomes free.
  void RemoveAtlas(Image& image);
  /// Forgets all images but not the hint. They keep their atlas number, and those with a source come back when used.
  void Reset();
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
  Bytes GetPng(bool trim = false) const;

  int Id() const { return id_; }
  Types Type() const { return type_; }
  const Ref<Image>& GetImage() const { return page_; }
  const std::vector<std::shared_ptr<AtlasRegion>>& Regions() const { return regions_; }

  /// Taller ones first, then wider ones: the order in which they pack best. Those without an atlas number come last.
  static void SortForAtlas(std::vector<Ref<Image>>& images);

 private:
  friend class Image;

  /// Where an image belongs that hasn't been offered yet.
  struct HintRegion {
    Rect place;  // x -1: nowhere
    int alphaType = Image::ALPHATYPE_UNKNOWN;
  };

  engine::Texture2D& Page() const { return *page_->GetTexture2D(); }
  void SetPage(Ref<Image> page, Types type);
  /// Moves the picture from the image's own texture to the page, if there is room.
  void Pack(AtlasRegion& region);
  void PackAnew();
  void Remove(std::shared_ptr<AtlasRegion> region);
  std::optional<Rect> FindPlace(AtlasRegion& region, const Image& image, int width, int height);
  void GiveTexture(const AtlasRegion& region);
  static std::string HintKey(const std::string& name, int width, int height);
  void ParseHint(std::string_view text, std::span<const std::string> excludeFiles);
  void ResetPlaces();

  int id_;
  Types type_ = Types::Create;
  Ref<Image> page_;
  AtlasPacker packer_{0, 0};
  std::vector<std::shared_ptr<AtlasRegion>> regions_;  // one for each image that was offered
  std::map<std::string, HintRegion> hints_;            // by "name,width,height"
  std::vector<AtlasPacker::HeightPoint> hintSkyline_;
  bool change_ = false;  // since it was last packed as a whole
};

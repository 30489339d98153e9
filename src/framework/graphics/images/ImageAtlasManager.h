#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "framework/graphics/images/ImageAtlas.h"

/// The atlases by number. What changes them runs on the UI thread, and the caller waits.
class ImageAtlasManager {
 public:
  static ImageAtlasManager& GetInstance();

  /// Replaces the atlas of that number by an empty one. Sides are rounded up to powers of two.
  void CreateImageAtlas(int id, int width, int height, Image::Format format = Image::Format::Default,
                        Image::Filter filter = Image::Filter::Default);
  /// Makes sure that there is one with sides of that size; below 1: any that is there, or one of 512.
  void CheckAtlas(int id, int size);
  int GetAtlasCount() const { return atlases_.Length(); }
  /// Null when there is none of that number; throws beyond the count.
  ImageAtlas* GetAtlas(int id) const { return atlases_[id].get(); }

  Image::Result ImageToAtlas(int id, const Ref<Image>& image);
  /// Packs many images as tightly as it can into the atlases `id` to `id + max - 1`. What finds no room keeps its own
  /// texture. `hint`: a layout as ImageAtlas::GetHint writes it.
  void ImageToAtlas(int id, int max, int size, std::vector<Ref<Image>> images, const std::string& hint = {});
  void ImageToAtlas(int id, int size, std::vector<Ref<Image>> images, const std::string& hint = {}) {
    ImageToAtlas(id, 1, size, std::move(images), hint);
  }
  /// Takes an image out with its pixels, or without.
  void AtlasToImage(Image& image);
  void RemoveAtlas(Image& image);
  /// -1: all.
  void Compaction(int id);
  void Dispose();
  void Dispose(int id);

  bool IsEnabled() const { return enable_; }
  void SetEnable(bool enable) { enable_ = enable; }
  /// While it is set, what is packed doesn't show yet.
  bool LockApply() const { return lockApply_; }
  void SetLockApply(bool lock);

  // Ready-made pages
  void LoadImageAtlas(int id, const Ref<Image>& page, const std::string& hint,
                      std::span<const std::string> excludeFiles = {});
  /// There is one: whoever loads images asks LoadImageFromAtlas first.
  bool IsAtlasLoaded() const { return loadAtlas_; }
  Ref<Image> LoadImageFromAtlas(const std::string& file, std::span<const std::uint8_t> data);

  /// Writes pages and layouts into the folder "atlas" of the data folder, for developers. -1: all.
  void SavePng(int id = -1);
  /// A page with what lies on it, what found no place, and what is in it twice. Leaves other files. For the UI thread.
  static void SavePng(const ImageAtlas& atlas);

 private:
  ImageAtlasManager() = default;
  ImageAtlas* Find(int id) const { return id >= 0 && id < GetAtlasCount() ? GetAtlas(id) : nullptr; }
  std::unique_ptr<ImageAtlas>& EmptySlot(int id);
  void PackAll(int id, int max, int size, std::vector<Ref<Image>> images, const std::string& hint);
  /// Runs `action` on the UI thread for the atlas of that number, or with -1 for all.
  void ForEachAtlas(int id, std::function<void(ImageAtlas&)> action);

  Array<std::unique_ptr<ImageAtlas>> atlases_;
  std::atomic<bool> enable_ = true, loadAtlas_ = false, lockApply_ = false;
};

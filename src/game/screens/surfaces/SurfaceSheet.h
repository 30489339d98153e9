#pragma once

#include <array>
#include <span>
#include <utility>
#include <vector>

#include "base/Ref.h"
#include "game/screens/surfaces/TouchEffect.h"

class Graphics;
class Image;
class JarInflater;

/// The sprites that a surface brings along: parts of pictures of "system.dat".
class SurfaceSheet {
 public:
  struct Picture {
    const char* file;
    int width;  // that the sprites' rectangles refer to
  };
  struct Texture {
    int image;
    int x, y;        // offset from the place at which it is drawn
    int u, v, w, h;  // in the picture
  };

  /// By GameView::TEX_*.
  static SurfaceSheet& View();
  /// By GamePad::TEX_*.
  static SurfaceSheet& Pad();

  /// A picture that is missing or damaged is left out, and its sprites draw nothing.
  void Load(const JarInflater& jar);

  const Texture& operator[](int sprite) const;
  int Count() const { return static_cast<int>(textures_.size()); }
  /// Offset and size in the surface's units.
  std::array<float, 4> GetBounds(int sprite) const;
  /// Its picture, which may be null, its size as it is drawn, and its rectangle in the picture as that was loaded.
  TouchEffect::Button Cut(int sprite) const;

  void Draw(Graphics& g, float x, float y, int sprite) const;
  void Draw(Graphics& g, float x, float y, float width, float height, int sprite) const;

 private:
  SurfaceSheet(std::vector<Picture> pictures, std::span<const Texture> textures, float scale)
      : pictures_(std::move(pictures)), textures_(textures), scale_(scale), images_(pictures_.size()) {}

  std::vector<Picture> pictures_;
  std::span<const Texture> textures_;
  float scale_;  // from the pictures' units to the surface's
  std::vector<Ref<Image>> images_;
};

/*
 * Holds two tables of sprites and draws them from pictures loaded out of a jar. A sprite number
 * picks a row, the row names a picture and a rectangle in it, and Cut joins the two into a button
 * that Draw puts in place. View and Pad build their sheets on first use without images, so the
 * sprites have nothing to show until Load has run.
 */
#include "game/screens/surfaces/SurfaceSheet.h"

#include "framework/graphics/Graphics.h"
#include "framework/graphics/images/Image.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/Log.h"

namespace {

// The position of a row is its sprite number, so the rows must keep the order of the constants
// named beside them. The first one takes 15 by 20 units at 0, 57 of picture 0 and shifts them 5
// left and 8 up, before scaling.
constexpr SurfaceSheet::Texture VIEW_TEXTURES[] = {
    {0, -5, -8, 0, 57, 15, 20},     // TEX_LEFT_ARW
    {0, -4, -8, 15, 57, 15, 20},    // TEX_RIGHT_ARW
    {0, -9, -12, 31, 57, 20, 26},   // TEX_LEFT_ARW_L
    {0, -6, -12, 52, 57, 20, 26},   // TEX_RIGHT_ARW_L
    {0, -11, -11, 1, 85, 22, 21},   // TEX_MINUS
    {0, -11, -11, 24, 85, 22, 21},  // TEX_PLUS
    {0, -14, -14, 47, 85, 28, 28},  // TEX_MINUS_L
    {0, -14, -14, 76, 85, 28, 28},  // TEX_PLUS_L
    {0, 0, 0, 70, 1, 7, 26},        // TEX_MARKER_LEFT
    {0, 0, 0, 78, 1, 8, 26},        // TEX_MARKER_CENTER
    {0, 0, 0, 87, 1, 7, 26},        // TEX_MARKER_RIGHT
    {0, -2, -13, 73, 57, 9, 23},    // TEX_TRACK_BAR
    {1, 0, 0, 0, 0, 63, 22},        // TEX_NOTES
};

constexpr SurfaceSheet::Texture PAD_TEXTURES[] = {
    {1, 0, 0, 0, 0, 320, 65},      // TEX_BG_HIDE1
    {1, 0, 0, 0, 67, 320, 50},     // TEX_BG_HIDE2_TOP
    {1, 0, 0, 0, 118, 320, 90},    // TEX_BG_HIDE2_BOTTOM
    {0, 0, 0, 1, 0, 73, 37},       // TEX_BUTTON
    {0, -5, -7, 75, 0, 81, 47},    // TEX_BUTTON_L
    {0, -1, 1, 237, 0, 73, 34},    // TEX_BUTTON_H
    {0, 0, 0, 0, 37, 38, 20},      // TEX_SBUTTON
    {0, -5, -2, 320, 69, 41, 22},  // TEX_SBUTTON_L
    {0, -1, 0, 237, 35, 37, 17},   // TEX_SBUTTON_H
    {0, 0, 0, 432, 13, 21, 19},    // TEX_NUVRA1
    {0, 0, 0, 454, 13, 20, 19},    // TEX_NUVRA2
    {0, 0, 0, 432, 0, 52, 12},     // TEX_COPYLIGHT
    {0, 0, 0, 432, 53, 52, 12},    // TEX_COPYLIGHT_EN
    {0, 0, 0, 432, 65, 22, 12},    // TEX_PAD_ON
    {0, 0, 0, 453, 65, 22, 12},    // TEX_PAD_OFF
    {1, -1, 0, 320, 0, 85, 46},    // TEX_SOFT1_FRAME
    {1, 1, 0, 320, 46, 85, 46},    // TEX_SOFT2_FRAME
};

}  // namespace

// Neither is destroyed: their pictures would outlive the engine.

SurfaceSheet& SurfaceSheet::View() {
  // At 0.75 the 28 by 28 of TEX_PLUS_L become 21 by 21 units, offset by -10.5.
  static auto* const sheet = new SurfaceSheet({{"buttoneffect.png", 128}, {"notes.png", 63}}, VIEW_TEXTURES, 0.75f);
  return *sheet;
}

SurfaceSheet& SurfaceSheet::Pad() {
  static auto* const sheet = new SurfaceSheet({{"keypad01.png", 484}, {"keypad02.png", 405}}, PAD_TEXTURES, 1);
  return *sheet;
}

void SurfaceSheet::Load(const JarInflater& jar) {
  for (std::size_t index = 0; index < pictures_.size(); ++index) {
    // Each picture has its own try, so a damaged one does not keep the next from loading.
    try {
      if (const auto data = jar.GetData(pictures_[index].file)) images_[index] = Image::Load(*data);
    } catch (const Exception& failure) {
      Log::Info(pictures_[index].file, failure);
    }
  }
}

const SurfaceSheet::Texture& SurfaceSheet::operator[](int sprite) const {
  if (sprite < 0 || sprite >= Count()) throw IndexOutOfRangeException("surface sprite " + std::to_string(sprite));
  return textures_[sprite];
}

std::array<float, 4> SurfaceSheet::GetBounds(int sprite) const {
  const Texture& texture = (*this)[sprite];
  return {scale_ * texture.x, scale_ * texture.y, scale_ * texture.w, scale_ * texture.h};
}

TouchEffect::Button SurfaceSheet::Cut(int sprite) const {
  const Texture& texture = (*this)[sprite];
  const Ref<Image>& image = images_[texture.image];
  // Adapts the rectangle to a picture of another resolution: with a design width of 256 where 128
  // is listed, the ratio is 2 and u = 47 becomes 94. The width alone sets the ratio, so the
  // picture must keep its proportions.
  const float ratio = image ? static_cast<float>(image->GetDesignWidth()) / pictures_[texture.image].width : 1;
  return {image,
          scale_ * texture.w,
          scale_ * texture.h,
          {ratio * texture.u, ratio * texture.v, ratio * texture.w, ratio * texture.h}};
}

void SurfaceSheet::Draw(Graphics& g, float x, float y, int sprite) const {
  const auto [offsetX, offsetY, width, height] = GetBounds(sprite);
  Draw(g, x, y, width, height, sprite);
}

void SurfaceSheet::Draw(Graphics& g, float x, float y, float width, float height, int sprite) const {
  // Just the offset is used from here. It does not grow with the given size, so a stretched sprite
  // keeps its starting corner.
  const std::array<float, 4> bounds = GetBounds(sprite);
  Cut(sprite).Draw(g, x + bounds[0], y + bounds[1], width, height);
}

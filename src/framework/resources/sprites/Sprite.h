#pragma once

/// What one layer of a sprite animation shows at a frame: a piece of an image, a plain shape or an invisible mark. An
/// empty one, where the layer shows nothing, is false and reads like a sprite without picture and size.
struct Sprite {
  // Texture ids below 0
  static constexpr int TEXID_NONE = -1, TEXID_FRECT = -2, TEXID_RECT = -3, TEXID_LINE = -4, TEXID_HIDELINE = -8,
                       TEXID_HIDERECT = -9;
  // Blend modes
  static constexpr int BLEND_NONE = 0, BLEND_ALPHA = 1, BLEND_ADD = 2, BLEND_SUB = 3;

  int FrameNo = -1;
  int TexId = TEXID_NONE;  // an image of the set, or what else is drawn
  int U = 0, V = 0;        // place in the image; of a depth line, the end of its first part
  int W = 0, H = 0;
  int X = 0, Y = 0;  // upper left corner, seen from the drawing position
  bool ReverseU = false, ReverseV = false;
  int Blend = BLEND_NONE;
  int Color = -1;  // ARGB; the alpha is the strength of the blend

  explicit operator bool() const { return FrameNo >= 0; }
  bool operator==(const Sprite&) const = default;

  bool IsShape() const { return TexId <= TEXID_FRECT && TexId >= TEXID_LINE; }
  bool IsDrawn() const { return TexId >= 0 || IsShape(); }
  /// Whether it counts where pictures are measured: not so the marks.
  bool IsVisible() const { return *this && TexId != TEXID_NONE && TexId != TEXID_HIDELINE && TexId != TEXID_HIDERECT; }
  /// Mirrored about the drawing position, left to right or top to bottom.
  Sprite Mirrored(bool horizontal, bool vertical) const;
};

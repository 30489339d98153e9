#pragma once

#include <memory>
#include <string_view>

#include "engine/Font.h"
#include "framework/resources/TextFormat.h"

class Graphics;

/// A size and style of the current language's typeface: a small value that is copied freely. Widths are in design units,
/// measured as the display shows them.
class Font {
 public:
  // Sizes below 3 are presets of 12, 24 and 30 pixels; all others are pixels.
  static constexpr int SIZE_SMALL = 0, SIZE_MEDIUM = 1, SIZE_LARGE = 2;
  static constexpr int STYLE_PLAIN = 0, STYLE_BOLD = 1, STYLE_ITALIC = 2;
  static constexpr int FACE_SYSTEM = 0, FACE_MONOSPACE = 1, FACE_PROPORTIONAL = 2;

  Font();
  explicit Font(int size, int style = STYLE_PLAIN);

  void SetSize(int size, bool usePreset = true);
  int GetSize() const { return size_; }
  bool UsePreset() const { return usePreset_; }
  /// The height that is used: the size under the scale of the language.
  int GetHeight() const { return usedSize_; }
  float GetWidth() const { return static_cast<float>(usedSize_) * 0.5f; }
  void SetStyle(int style) { style_ = style; }
  int GetStyle() const { return style_; }
  engine::FontStyle GetFontStyle() const;
  void SetFace(int face) { face_ = face; }
  int GetFace() const { return face_; }
  bool operator==(const Font& other) const;

  /// Called by drawing with its scale in percent: texts are measured as they will be drawn.
  void AdjustFontSize(float scaleRatio);
  void UpdateFontScale();

  int StringWidth(std::string_view text, const TextFormat& format = {}) const;
  float StringWidthF(std::string_view text, const TextFormat& format = {}) const;
  /// Of marked-up text.
  int StringWidth2(std::string_view text, const TextFormat& format = {}) const;
  float StringWidthF2(std::string_view text, const TextFormat& format = {}) const;
  void Draw(Graphics& g, std::string_view text, float x, float y) const;

  /// The typeface of the current language.
  static std::shared_ptr<engine::Font> GetTypeface();
  std::shared_ptr<engine::Font> GetFont() const { return GetTypeface(); }

  // Translated texts are longer: while it is on they are drawn a little smaller.
  static void PushLocalizeSetting(bool scale);
  static void PopLocalizeSetting();
  static void ClearLocalizeSettings();
  static void LockLocalizeSetting();
  static void UnlockLocalizeSetting();
  static bool IsNeedLocalizeScale();
  int GetLocalizeScale() const;

  // Set by language packs
  static void SetScale(int percent);
  static void SetOffset(float offset);
  float GetOffset() const;

  bool useFontTexture_ = false;

 private:
  int size_ = 0, style_ = STYLE_PLAIN, face_ = FACE_PROPORTIONAL;
  int usedSize_ = 12;
  bool usePreset_ = true;
  float scale_ = 1;
  int fontScale_ = 100;
};

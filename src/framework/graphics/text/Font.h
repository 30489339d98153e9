#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "engine/render/Font.h"
#include "framework/graphics/text/TextFormat.h"

class Graphics;

/// A size and style of the current language's typeface: a small value that is copied freely. Widths are in design
/// units, measured as the display shows them. Texts are translated before they are measured.
class Font {
 public:
  // Sizes below 3 are presets, with these heights and half widths; all others are pixels.
  static constexpr int SIZE_SMALL = 0, SIZE_MEDIUM = 1, SIZE_LARGE = 2;
  static constexpr std::array HEIGHT = {12, 24, 30}, WIDTH = {6, 12, 15};
  static constexpr int STYLE_PLAIN = 0, STYLE_BOLD = 1, STYLE_ITALIC = 2;
  static constexpr int FACE_SYSTEM = 0, FACE_MONOSPACE = 1, FACE_PROPORTIONAL = 2;

  Font();
  explicit Font(int size, int style = STYLE_PLAIN);
  /// Small, plain and proportional, under the scale that it has.
  void Init();
  /// Takes size and style, but keeps its own face and scale; Copy takes all.
  void Set(const Font& font);
  void Copy(const Font& font) { *this = font; }
  /// Every text measures 0 until it is set anew.
  void Dispose() { isDisposed_ = true; }

  /// Before the scale of the language. Without `usePreset` 0, 1 and 2 are pixels as well.
  void SetSize(int size, bool usePreset = true);
  int GetSize() const { return size_; }
  bool UsePreset() const { return usePreset_; }
  /// The size in pixels, from which any other size is reckoned.
  int GetBaseSize() const;
  /// The height that is used: the size under the scale of the language.
  int GetHeight() const { return usedSize_; }
  /// Of a half-width character.
  float GetWidth() const { return static_cast<float>(usedSize_) * 0.5f; }
  void SetStyle(int style) { style_ = style; }
  int GetStyle() const { return style_; }
  engine::FontStyle GetFontStyle() const;
  /// Only kept.
  void SetFace(int face) { face_ = face; }
  int GetFace() const { return face_; }
  bool operator==(const Font& other) const;
  /// Smaller by whole pixels, down to `smallest`, until the text isn't wider than `width`.
  Font FitTo(std::string_view text, float width, int smallest = 3) const;
  Font Scaled(float factor) const;

  int StringWidth(std::string_view text) const { return StringWidth(TextFormat(), text); }
  int StringWidth(const TextFormat& format, std::string_view text) const;
  float StringWidthF(std::string_view text) const { return StringWidthF(TextFormat(), text); }
  float StringWidthF(const TextFormat& format, std::string_view text) const;
  /// Of marked-up text.
  int StringWidth2(std::string_view text) const { return StringWidth2(TextFormat(), text); }
  int StringWidth2(const TextFormat& format, std::string_view text) const;
  float StringWidthF2(const TextFormat& format, std::string_view text) const;
  /// Without a format tags count only under the automatic layout.
  float StringWidthF2(std::string_view text) const { return StringWidthF(text); }
  /// Of the text as it is: neither translated nor shrunk.
  float MeasureWidth(std::string_view text) const;
  void Draw(Graphics& g, std::string_view text, float x, float y) const;
  /// Whether the typeface has all of its characters.
  bool CanShow(std::string_view text) const;

  /// The typeface of the current language; null when there is none.
  static std::shared_ptr<engine::Font> GetDefaultGUIFont();
  /// The one that this font draws with: that of the language, whenever the font was made.
  std::shared_ptr<engine::Font> GetFont() const;
  static std::string GetFontKey(const engine::Font* typeface) { return typeface ? typeface->Name() : "*"; }
  /// Percent of their size at which pictures of texts are made.
  static int GetFontTextureScale() { return 100; }

  // Translated texts are longer: they are drawn a little smaller unless this is switched off.
  static void PushLocalizeSetting(bool scale);
  static void PopLocalizeSetting();
  static void ClearLocalizeSettings();
  /// Off whatever was pushed, while a size is in force that is smaller already.
  static void LockLocalizeSetting() { localizeSettingLock_ = true; }
  static void UnlockLocalizeSetting() { localizeSettingLock_ = false; }
  bool IsNeedLocalizeScale() const;
  /// The smaller size, for SetSize.
  int GetLocalizeScale() const;
  /// The font for a text with this format: with the size that it tells, or smaller where the language asks for it.
  Font Localized(const TextFormat& format) const;

  // Set by language packs: the height of all fonts in percent, and how much lower a text of 12 pixels lies
  static void SetScale(int percent) { requestFontScale_ = percent; }
  static void SetOffset(float offset) { requestFontOffset_ = offset; }
  float GetOffset() const;
  /// Takes over a new scale.
  void UpdateFontScale();
  /// Called before drawing with it. The size in units is the same at every scale of a context.
  void AdjustFontSize(float /*scaleRatio*/) { UpdateFontScale(); }
  int GetFontScale() const { return fontScale_; }

  /// Texts are drawn through pictures of them.
  bool useFontTexture_ = false;
  static inline int requestFontScale_ = 100;
  static inline float requestFontOffset_ = 0;
  /// While set, StringWidthF takes its text as translated already.
  static inline bool LT_DISABLE_TEXTLAYOUT = false;
  /// While set, texts are drawn in the general typeface instead of the language's own.
  static inline bool FONT_CANCEL = false;

 private:
  int size_ = SIZE_SMALL, style_ = STYLE_PLAIN, face_ = FACE_PROPORTIONAL;
  int usedSize_ = 12;
  bool usePreset_ = true;
  int fontScale_ = requestFontScale_;
  bool isDisposed_ = false;
  static inline bool localizeSettingLock_ = false;
};

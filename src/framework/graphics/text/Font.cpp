/*
 * Turns a requested size into the height in use, picks the typeface for the current language and
 * measures texts as they will be shown. A size passes through GetBaseSize, which resolves presets,
 * and then through the percent scale; methods that derive a new size start from the base, because
 * SetSize applies the scale again. StringWidth and StringWidthF move to the UI thread, translate
 * the text and then ask either TextLayout or the typeface itself. The stack of localize settings
 * and the loaded typeface are shared by all fonts.
 */
#include "framework/graphics/text/Font.h"

#include <algorithm>
#include <vector>

#include "base/Numbers.h"
#include "base/Text.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/ShownText.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

// How much of its size a translated text keeps. Korean and Chinese take little more room than Japanese.
constexpr float LOCALIZED = 0.83f, LOCALIZED_ASIA = 0.98f;

constexpr const char* GENERAL_TYPEFACE = "Fonts/default";

std::vector<bool> localizeSettings;

bool IsAsian(const std::string& languageCode) {
  const std::string code = StringEx::ToLowerCase(languageCode);
  return code.starts_with("ko") || code.starts_with("zh");
}

/// "Fonts/default-pt-br", "Fonts/default-pt" or "Fonts/default".
std::shared_ptr<engine::Font> LoadTypeface(const std::string& languageCode) {
  const Array<std::string> parts = StringUtil::Split(StringEx::ToLowerCase(languageCode), "-");
  const std::string name = GENERAL_TYPEFACE, language = parts.empty() ? name : name + "-" + parts[0];
  std::shared_ptr<engine::Font> typeface;
  if (parts.Length() >= 2) typeface = engine::Font::Load(language + "-" + parts[1]);
  if (!typeface) typeface = engine::Font::Load(language);
  // Japanese falls back to its own file only after the names made from the code have failed.
  if (!typeface && Host::Get().Japanese()) typeface = engine::Font::Load(name + "-ja");
  return typeface ? typeface : engine::Font::Load(name);
}

/// Of a text that is translated.
float Measure(const Font& font, const TextFormat& format, std::string_view text) {
  // Tagged text goes to TextLayout with the font as it is; only plain text gets its font adjusted
  // here.
  if (Graphics::PeekAutoTextLayout() && text.find('<') != text.npos) return font.StringWidthF2(format, text);
  return font.Localized(format).MeasureWidth(text);
}

/// A little more, so that 10.995 is 11.
int ToWhole(float width) { return ToInt(width + 0.01f); }

template <class Width>
Width MeasureOnUiThread(const Font& font, Width (Font::*measure)(const TextFormat&, std::string_view) const,
                        const TextFormat& format, std::string_view text) {
  // The capture copies the font and format behind the references, and the text becomes a string,
  // so the call holds its own data on the other thread. There the method runs again and passes its
  // thread check.
  return Host::Get().AskOnUiThread([=, text = std::string(text)] { return (font.*measure)(format, text); });
}

}  // namespace

Font::Font() : Font(SIZE_SMALL) {}

Font::Font(int size, int style) : style_(style) { SetSize(size); }

void Font::Init() {
  isDisposed_ = false;
  face_ = FACE_PROPORTIONAL;
  SetSize(SIZE_SMALL);
  SetStyle(STYLE_PLAIN);
}

void Font::Set(const Font& font) {
  isDisposed_ = false;
  useFontTexture_ = font.useFontTexture_;
  SetSize(font.size_, font.usePreset_);
  SetStyle(font.style_);
}

// Size

void Font::SetSize(int size, bool usePreset) {
  size_ = size;
  usePreset_ = usePreset;
  // Whole-number division drops the fraction: preset 1 at 90 percent is 24 * 90 / 100 = 21.
  usedSize_ = GetBaseSize() * fontScale_ / 100;
}

int Font::GetBaseSize() const {
  const bool isPreset = usePreset_ && size_ >= 0 && size_ < static_cast<int>(HEIGHT.size());
  return isPreset ? HEIGHT[static_cast<std::size_t>(size_)] : size_;
}

// A font keeps the scale it was made with until this runs. The height in use is derived from that
// scale, so it has to be worked out again.
void Font::UpdateFontScale() {
  if (fontScale_ == requestFontScale_) return;
  fontScale_ = requestFontScale_;
  SetSize(size_, usePreset_);
}

// The offset is given for 12 pixels: 1.5 becomes 3 at a height of 24.
float Font::GetOffset() const { return requestFontOffset_ * static_cast<float>(usedSize_) / HEIGHT[0]; }

engine::FontStyle Font::GetFontStyle() const { return static_cast<engine::FontStyle>(style_); }

// Both sizes count: 1 as a preset and 1 as pixels share size_ but have base heights of 24 and 1.
// The language scale and disposal are left out.
bool Font::operator==(const Font& other) const {
  return face_ == other.face_ && size_ == other.size_ && GetBaseSize() == other.GetBaseSize() && style_ == other.style_;
}

Font Font::FitTo(std::string_view text, float width, int smallest) const {
  Font font = *this;
  for (int size = GetBaseSize(); font.usedSize_ > smallest && static_cast<float>(font.StringWidth(text)) > width;) {
    // Pixels, not a preset: a size of 2 would otherwise jump to 30. The limit is compared with the
    // scaled height, and the text may still be too wide when it is reached.
    font.SetSize(--size, false);
  }
  return font;
}

Font Font::Scaled(float factor) const {
  Font font = *this;
  font.SetSize(ToInt(factor * static_cast<float>(GetBaseSize()) + 0.01f), false);
  return font;
}

// Typeface

std::shared_ptr<engine::Font> Font::GetDefaultGUIFont() {
  if (!Host::Get().CheckUiThread()) return Host::Get().AskOnUiThread(GetDefaultGUIFont);
  static std::string language;
  static std::shared_ptr<engine::Font> typeface;
  const std::string code = Host::Get().LanguageCode();
  // Layouts were measured with the former typeface, so they go whenever a load is made. As long as
  // no typeface is found, each call tries again.
  if (!typeface || code != language) {
    typeface = LoadTypeface(code);
    language = code;
    TextLayout::ClearCache();
  }
  return typeface;
}

std::shared_ptr<engine::Font> Font::GetFont() const {
  if (isDisposed_) return nullptr;
  return FONT_CANCEL ? engine::Font::Load(GENERAL_TYPEFACE) : GetDefaultGUIFont();
}

bool Font::CanShow(std::string_view text) const {
  if (!Host::Get().CheckUiThread()) {
    return Host::Get().AskOnUiThread([font = *this, text = std::string(text)] { return font.CanShow(text); });
  }
  const std::shared_ptr<engine::Font> typeface = GetFont();
  // Control characters such as line breaks need no glyph, and without a typeface nothing counts as
  // missing.
  return !typeface || std::ranges::all_of(ToUtf32(text), [&](char32_t character) {
    return character < U' ' || typeface->HasCharacter(character);
  });
}

// Widths

float Font::MeasureWidth(std::string_view text) const {
  const std::shared_ptr<engine::Font> typeface = GetFont();
  if (!typeface) return 0;
  const float ratio = Host::Get().ScaleRatio();
  // Units become real pixels and the width goes back: at a ratio of 200 a height of 12 is measured
  // at 24 pixels, and a width of 50 pixels returns as 25. The small addition keeps a product just
  // under a whole number from losing a pixel.
  const int pixels = ToInt(ratio * static_cast<float>(usedSize_) / 100 + 0.001f);
  if (Language::CheckHindi())
    return typeface->Width(Language::UnicodeToChanakya(std::string(text)), pixels) * 100 / ratio;
  return typeface->Width(text, pixels) * 100 / ratio;
}

float Font::StringWidthF(const TextFormat& format, std::string_view text) const {
  if (!Host::Get().CheckUiThread()) return MeasureOnUiThread(*this, &Font::StringWidthF, format, text);
  return Measure(*this, format, ShownText(text, !LT_DISABLE_TEXTLAYOUT));
}

int Font::StringWidth(const TextFormat& format, std::string_view text) const {
  if (!Host::Get().CheckUiThread()) return MeasureOnUiThread(*this, &Font::StringWidth, format, text);
  return ToWhole(Measure(*this, format, ShownText(text)));
}

float Font::StringWidthF2(const TextFormat& format, std::string_view text) const {
  if (!Host::Get().CheckUiThread()) return MeasureOnUiThread(*this, &Font::StringWidthF2, format, text);
  return isDisposed_ ? 0 : TextLayout::StringWidthF(format, *this, text);
}

int Font::StringWidth2(const TextFormat& format, std::string_view text) const {
  // No thread check is needed here, since StringWidthF2 makes it.
  return ToWhole(StringWidthF2(format, text));
}

void Font::Draw(Graphics& g, std::string_view text, float x, float y) const {
  const FontGuard font(g, *this);
  g.DrawString(text, x, y);
}

// Smaller texts in other languages

void Font::PushLocalizeSetting(bool scale) { localizeSettings.push_back(scale); }

void Font::PopLocalizeSetting() {
  if (!localizeSettings.empty()) localizeSettings.pop_back();
}

void Font::ClearLocalizeSettings() { localizeSettings.clear(); }

bool Font::IsNeedLocalizeScale() const {
  // The setting pushed last outranks the configured default.
  const bool isOn = localizeSettings.empty() ? Config::LOCALIZE_FONT_SCALE : localizeSettings.back();
  return isOn && !localizeSettingLock_ && usedSize_ > 5 && !Host::Get().Japanese();
}

int Font::GetLocalizeScale() const {
  const bool isAsian = Config::ASIA_FONT_SCALE && IsAsian(Host::Get().LanguageCode());
  const int whole = GetBaseSize();
  // With the factor 0.83 a size of 12 becomes 9.96 + 0.1, so 10. Sizes up to 9 lose one pixel at
  // most: 9 would drop to 7 and is held at 8.
  const int size = ToInt((isAsian ? LOCALIZED_ASIA : LOCALIZED) * static_cast<float>(whole) + 0.1f);
  return whole <= 9 ? std::max(size, whole - 1) : size;
}

Font Font::Localized(const TextFormat& format) const {
  Font font = *this;
  // Japanese comes first, so there even a size in the format has no effect. Elsewhere that size
  // outranks the shrinking, and 0, 1 or 2 in it is a preset.
  if (Host::Get().Japanese()) return font;
  if (format.GetFont() != -1) {
    font.SetSize(format.GetFont());
  } else if (IsNeedLocalizeScale()) {
    font.SetSize(GetLocalizeScale());
  }
  return font;
}

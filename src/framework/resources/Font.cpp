/*
 * Turns a font's size into the height in use and measures texts with the typeface of the current
 * language. The width methods move to the UI thread if needed; StringWidthF then translates the
 * text and either hands markup to TextLayout or measures a localized copy of the font. Scale,
 * offset and the stack of localize settings are shared by all fonts. A font copies the scale when
 * it is made and follows later changes through UpdateFontScale.
 */
#include "framework/resources/Font.h"

#include <array>
#include <vector>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/TextLayout.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/StringEx.h"
#include "framework/runtime/StringUtil.h"

namespace {

constexpr std::array PRESETS = {12, 24, 30};

// How much of its size a translated text keeps. Korean and Chinese take little more room than Japanese.
constexpr float LOCALIZED = 0.83f, LOCALIZED_ASIA = 0.98f;

// Percent.
int fontScale = 100;
float fontOffset = 0;
// The last entry overrides the default in Config.
std::vector<bool> localizeSettings;

bool IsAsian(const std::string& languageCode) {
  const std::string code = StringEx::ToLowerCase(languageCode);
  return code.starts_with("ko") || code.starts_with("zh");
}

/// "Fonts/default-pt-br", "Fonts/default-pt" or "Fonts/default".
std::shared_ptr<engine::Font> LoadTypeface(const std::string& languageCode) {
  const Array<std::string> parts = StringUtil::Split(StringEx::ToLowerCase(languageCode), "-");
  const std::string name = "Fonts/default", language = name + "-" + parts[0];
  std::shared_ptr<engine::Font> typeface;
  // Further parts are ignored: "zh-hant-tw" asks for "zh-hant", then "zh", then the default.
  if (parts.Length() >= 2) typeface = engine::Font::Load(language + "-" + parts[1]);
  if (!typeface) typeface = engine::Font::Load(language);
  return typeface ? typeface : engine::Font::Load(name);
}

}  // namespace

Font::Font() : Font(SIZE_SMALL) {}

// The shared scale has to be copied before SetSize, which multiplies by it.
Font::Font(int size, int style) : style_(style), fontScale_(::fontScale) { SetSize(size); }

// Size

void Font::SetSize(int size, bool usePreset) {
  size_ = size;
  usePreset_ = usePreset;
  // Whole-number division drops the fraction: preset 1 at 150 percent gives 24 * 150 / 100 = 36,
  // and 13 pixels at 90 percent give 11.
  usedSize_ = GetBaseSize() * fontScale_ / 100;
}

int Font::GetBaseSize() const {
  const bool isPreset = usePreset_ && size_ >= 0 && size_ < static_cast<int>(PRESETS.size());
  return isPreset ? PRESETS[static_cast<std::size_t>(size_)] : size_;
}

void Font::UpdateFontScale() {
  if (fontScale_ == ::fontScale) return;
  fontScale_ = ::fontScale;
  // The preset flag is passed on, since its default would turn a plain size of 2 pixels into the
  // preset of 30.
  SetSize(size_, usePreset_);
}

void Font::SetScale(int percent) { ::fontScale = percent; }

void Font::SetOffset(float offset) { fontOffset = offset; }

// The offset is meant for a height of 12 and grows with the font: 2 becomes 4 at a height of 24.
float Font::GetOffset() const { return fontOffset * static_cast<float>(usedSize_) / PRESETS[0]; }

engine::FontStyle Font::GetFontStyle() const { return static_cast<engine::FontStyle>(style_); }

bool Font::operator==(const Font& other) const {
  // The height in use is left out: fonts made under different shared scales can be equal.
  return face_ == other.face_ && size_ == other.size_ && usePreset_ == other.usePreset_ && style_ == other.style_;
}

Font Font::FitTo(std::string_view text, float width, int smallest) const {
  Font font = *this;
  // Goes down one pixel at a time from the preset's pixels, so preset 0 tries 12, 11, 10. It stops
  // at `smallest` even if the text is still too wide.
  for (int size = GetBaseSize(); font.usedSize_ > smallest && font.StringWidthF(text) > width;) {
    // Without presets, or a size of 2 would jump up to 30.
    font.SetSize(--size, false);
  }
  return font;
}

// Typeface

std::shared_ptr<engine::Font> Font::GetTypeface() {
  static std::string language;
  static std::shared_ptr<engine::Font> typeface;
  const std::string code = Host::Get().LanguageCode();
  // A failed load leaves the typeface null and is tried again on the next call.
  if (!typeface || code != language) {
    typeface = LoadTypeface(code);
    language = code;
    // Layouts made with the former typeface would no longer fit.
    TextLayout::ClearCache();
  }
  return typeface;
}

// Widths

float Font::MeasureWidth(std::string_view text) const {
  const std::shared_ptr<engine::Font> typeface = GetTypeface();
  if (!typeface) return 0;
  const float ratio = Host::Get().ScaleRatio();
  // Measures at the size on the display and converts back to design units. With a ratio of 150 a
  // height of 24 is measured at 36, and a width of 90 there returns as 60.
  return typeface->Width(text, ToInt(ratio * static_cast<float>(usedSize_) / 100 + 0.001f)) * 100 / ratio;
}

float Font::StringWidthF(std::string_view text, const TextFormat& format) const {
  Host& host = Host::Get();
  if (!host.CheckUiThread()) {
    // The request owns copies of the font and the text, and on the UI thread the same method runs
    // past this branch.
    return host.AskOnUiThread(
        [font = *this, text = std::string(text), format] { return font.StringWidthF(text, format); });
  }
  const std::string shown = host.TranslateText(std::string(text), true);
  // Looked for after translating, as the markup may come from the translation.
  if (Graphics::IsAutoTextLayout() && shown.find('<') != std::string::npos) return StringWidthF2(shown, format);
  return Localized(format).MeasureWidth(shown);
}

float Font::StringWidthF2(std::string_view text, const TextFormat& format) const {
  Host& host = Host::Get();
  if (host.CheckUiThread()) return TextLayout::StringWidthF(*this, text, format);
  return host.AskOnUiThread(
      [font = *this, text = std::string(text), format] { return font.StringWidthF2(text, format); });
}

int Font::StringWidth(std::string_view text, const TextFormat& format) const {
  // The small addition makes up for a float sum that ends just below a whole number.
  return ToInt(StringWidthF(text, format) + 0.01f);
}

int Font::StringWidth2(std::string_view text, const TextFormat& format) const {
  return ToInt(StringWidthF2(text, format) + 0.01f);
}

void Font::Draw(Graphics& g, std::string_view text, float x, float y) const {
  // A named object, so that it lasts until the text is drawn.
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
  const bool isOn = localizeSettings.empty() ? Config::LOCALIZE_FONT_SCALE : localizeSettings.back();
  // The lower bound of 5 also keeps the result clear of the presets: a height of 6 shrinks to 5,
  // not below 3.
  return isOn && usedSize_ > 5 && !Host::Get().Japanese();
}

int Font::GetLocalizeScale() const {
  const bool isAsian = Config::ASIA_FONT_SCALE && IsAsian(Host::Get().LanguageCode());
  const int size = ToInt((isAsian ? LOCALIZED_ASIA : LOCALIZED) * static_cast<float>(usedSize_) + 0.1f);
  // Small texts lose at most one pixel: 9 becomes 8. A height of 24 becomes 20 with the stronger
  // factor.
  return usedSize_ <= 9 ? std::max(size, usedSize_ - 1) : size;
}

Font Font::Localized(const TextFormat& format) const {
  Font font = *this;
  if (Host::Get().Japanese()) return font;
  // A size in the format wins over the shrinking, whatever the settings say; -1 means that it
  // names none.
  if (format.GetFont() != -1) {
    font.SetSize(format.GetFont());
  } else if (IsNeedLocalizeScale()) {
    font.SetSize(GetLocalizeScale());
  }
  return font;
}

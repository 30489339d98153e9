/*
 * Holds the font in force with its stack, and measures texts against a width to find a size that
 * fits. Fonts are set through SetFont, which adapts them to the context's scale, while the choice
 * of a font texture has a stack of its own. Reducing the font and automatic layout work as pairs
 * of calls that tolerate having nothing to undo.
 */
#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Finally.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/language/Language.h"
#include "framework/runtime/Host.h"

// The context's font and what it measures.

namespace {

/// Labels that don't fit are never made smaller than this.
constexpr int SMALLEST_LABEL = 5;

// Belongs to the thread and not to a context, so all contexts used on one thread share it.
thread_local std::vector<bool> autoTextLayouts;

}  // namespace

void Graphics::ResetText() {
  font_.Init();
  fontStack_.clear();
  fontScaleOffsetEnable_ = true;
  beginReduceFont_ = false;
  Font::UnlockLocalizeSetting();
  Font::ClearLocalizeSettings();
  autoTextLayouts.clear();
  TextLayout::pictographVisible_ = true;
}

void Graphics::SetFont(const Font& font) {
  const bool useFontTexture = font_.useFontTexture_;
  font_ = font;
  // Survives the change of font because PushFontTexture and PopFontTexture manage it separately.
  font_.useFontTexture_ = useFontTexture;
  font_.AdjustFontSize(scale_);
}

void Graphics::PushFont() { fontStack_.push_back(font_); }

void Graphics::PushFont(const Font& font) {
  PushFont();
  SetFont(font);
}

void Graphics::PushFont(int size) {
  Font font = font_;
  font.SetSize(size);
  PushFont(font);
}

void Graphics::PopFont() {
  if (fontStack_.empty()) return;
  // Goes through SetFont, so the font is fitted to the scale of now and not to that at the push.
  SetFont(fontStack_.back());
  fontStack_.pop_back();
}

void Graphics::PushFontTexture(bool use) {
  useFontTextureStack_.push_back(font_.useFontTexture_);
  font_.useFontTexture_ = use;
}

void Graphics::PopFontTexture() {
  if (useFontTextureStack_.empty()) return;
  font_.useFontTexture_ = useFontTextureStack_.back();
  useFontTextureStack_.pop_back();
}

// Widths

float Graphics::TextWidth(const TextFormat& format, std::string_view text, float width) const {
  constexpr int smallest = 4;
  const Font font = font_.Localized(format);
  Font::PushLocalizeSetting(false);
  const Finally restore([] { Font::PopLocalizeSetting(); });
  const float whole = font.StringWidthF(text);
  // The sign of width is ignored. A font already below the smallest size is measured as it is.
  if (whole <= std::abs(width) || font.GetHeight() < smallest) return whole;
  return static_cast<float>(font.FitTo(text, std::abs(width), smallest).StringWidth(text));
}

int Graphics::GetFontSize(int maxWidth, const std::vector<std::string>& texts) const {
  Font font = font_;
  const auto fits = [&](const std::string& text) {
    return font.StringWidth(Host::Get().Translate(text, "")) <= maxWidth;
  };
  // -1 tells that nothing has to shrink, which is also the answer for an empty list.
  if (std::ranges::all_of(texts, fits)) return -1;
  int size = font.GetBaseSize();
  // `fits` refers to `font` and so sees each new size. From 20, with 17 the first to fit, it tries
  // 19, 18 and 17.
  do {
    font.SetSize(--size);
  } while (size > SMALLEST_LABEL && !std::ranges::all_of(texts, fits));
  return size;
}

int Graphics::BeginReduceFont(int maxWidth, const std::vector<std::string>& texts) {
  if (Language::IsShortWords()) return 0;  // for which the labels were laid out
  const int size = GetFontSize(maxWidth, texts), before = font_.GetHeight();
  if (size == -1) return 0;
  PushFont();
  font_.SetSize(size, false);
  beginReduceFont_ = true;
  // The height that was lost, by which a caller can shift the text; 0 when the font was left
  // alone.
  return before - font_.GetHeight();
}

void Graphics::EndReduceFont() {
  // Pops only if BeginReduceFont really pushed. As this is a single flag, such pairs cannot be
  // nested.
  if (std::exchange(beginReduceFont_, false)) PopFont();
}

// Automatic layout

void Graphics::PushAutoTextLayout(bool on) { autoTextLayouts.push_back(on); }

bool Graphics::PopAutoTextLayout() {
  // Read before the pop; with an empty stack it is the context's own setting.
  const bool on = PeekAutoTextLayout();
  if (!autoTextLayouts.empty()) autoTextLayouts.pop_back();
  return on;
}

bool Graphics::PeekAutoTextLayout() { return autoTextLayouts.empty() ? autoTextLayout_ : autoTextLayouts.back(); }

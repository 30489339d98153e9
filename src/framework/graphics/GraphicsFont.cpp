#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Finally.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Host.h"

// The context's font, what it measures, and the settings of all texts.

namespace {

/// Labels that don't fit are never made smaller than this.
constexpr int SMALLEST_LABEL = 5;

float outlineWidth = 1;
int outlineQuality = 0;
int lineSpace = 0;
bool autoTextLayout = false;
thread_local std::vector<bool> autoTextLayouts;

}  // namespace

void Graphics::ResetText() {
  font_ = Font();
  fontStack_.clear();
  useFontTextureStack_.clear();
  beginReduceFont_ = false;
  Font::ClearLocalizeSettings();
  ClearAutoTextLayout();
}

void Graphics::SetFont(const Font& font) {
  const bool useFontTexture = font_.useFontTexture_;
  font_ = font;
  font_.useFontTexture_ = useFontTexture;
  font_.UpdateFontScale();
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

int Graphics::StringWidth(std::string_view text, const TextFormat& format) { return font_.StringWidth(text, format); }

float Graphics::StringWidthF(std::string_view text, const TextFormat& format) {
  return font_.StringWidthF(text, format);
}

float Graphics::TextWidth(std::string_view text, float width, const TextFormat& format) {
  constexpr int smallest = 4;
  const Font font = font_.Localized(format);
  Font::PushLocalizeSetting(false);
  const Finally restore([] { Font::PopLocalizeSetting(); });
  return font.FitTo(text, std::abs(width), smallest).StringWidthF(text);
}

int Graphics::GetFontSize(int maxWidth, std::span<const std::string> texts) {
  Font font = font_;
  const auto fits = [&](const std::string& text) {
    return font.StringWidth(Host::Get().Translate(text, "")) <= maxWidth;
  };
  if (std::ranges::all_of(texts, fits)) return -1;
  int size = font.GetHeight();
  do {
    font.SetSize(--size);
  } while (size > SMALLEST_LABEL && !std::ranges::all_of(texts, fits));
  return size;
}

int Graphics::BeginReduceFont(int maxWidth, std::span<const std::string> texts) {
  if (Host::Get().Japanese()) return 0;  // as which the labels were laid out
  const int size = GetFontSize(maxWidth, texts), before = font_.GetHeight();
  if (size == -1) return 0;
  PushFont(size);
  beginReduceFont_ = true;
  return before - size;
}

void Graphics::EndReduceFont() {
  if (std::exchange(beginReduceFont_, false)) PopFont();
}

// Settings of all texts

void Graphics::SetOutlineWidth(float width) { outlineWidth = width; }
float Graphics::GetOutlineWidth() { return outlineWidth; }
void Graphics::SetOutlineQuality(int quality) { outlineQuality = quality; }
int Graphics::GetOutlineQuality() { return outlineQuality; }
void Graphics::SetLineSpace(int pixels) { lineSpace = pixels; }
int Graphics::GetLineSpace() { return lineSpace; }

void Graphics::SetAutoTextLayout(bool on) { autoTextLayout = on; }
bool Graphics::IsAutoTextLayout() { return autoTextLayouts.empty() ? autoTextLayout : autoTextLayouts.back(); }
void Graphics::PushAutoTextLayout(bool on) { autoTextLayouts.push_back(on); }

bool Graphics::PopAutoTextLayout() {
  const bool on = IsAutoTextLayout();
  if (!autoTextLayouts.empty()) autoTextLayouts.pop_back();
  return on;
}

void Graphics::ClearAutoTextLayout() { autoTextLayouts.clear(); }

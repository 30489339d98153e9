/*
 * Draws and measures texts in a single call, through cached layouts. The overloads end in the
 * boxed Draw or in StringWidthF, which gather what shapes a layout into a key; GetOneShot then
 * finds the layout or builds one that is fitted and fully revealed. ClearCache only raises a flag,
 * which the next GetOneShot acts on.
 */
#include <atomic>
#include <utility>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "framework/app/IApplication.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/text/LayoutCache.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/language/Language.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Profiler.h"

// Texts that are drawn or measured in one call.

namespace {

/// A wider text is measured as it would shrink to this.
constexpr float WIDEST_MEASURED = 1000;

LayoutCache layoutCache;
/// The cache is emptied by its next user: never under a layout that is being drawn, and only on the UI thread.
std::atomic<bool> isLayoutCacheStale = false;

/// The size in the key is final, so the layout doesn't shrink it for the language again.
TextLayout MakeOneShot(std::string_view text, const LayoutCache::Key& key) {
  TextLayout layout(true, false);
  layout.SetRubyEnable(key.ruby);
  layout.SetGraphicsScale(key.scaleRatio);
  layout.SetSize(key.width, key.height);
  layout.SetColor(key.color);
  layout.SetLineSpace(key.lineSpace);
  layout.SetAnchor(key.anchor);
  layout.SetMultiLine(key.lineSpace >= 1);
  layout.SetFontSize(key.fontSize);
  layout.SetText(text);
  // Frame isn't called for these layouts, so without this Draw would show nothing.
  layout.Flush();
  return layout;
}

TextLayout& GetOneShot(std::string_view text, const LayoutCache::Key& key) {
  Font::GetDefaultGUIFont();  // notices a change of language
  // Tests and lowers the flag in one step, before clearing, so a ClearCache from another thread in
  // the meantime is kept for the next call.
  if (isLayoutCacheStale.exchange(false)) layoutCache.Clear();
  const int frame = IApplication::TotalFrames();
  TextLayout* const known = layoutCache.Search(text, key, frame);
  return known ? *known : layoutCache.Add(text, key, frame, MakeOneShot(text, key));
}

}  // namespace

RectF TextLayout::Draw(const TextFormat& format, Graphics& g, std::string_view text, float x, float y, float width,
                       float height, int color, int lineSpace, int anchor, bool ruby) {
  const Profiler::Controller sample = Profiler::BeginSample("TextLayout");
  // Comes first, so that a format that replaces one part of the anchor combines it with the
  // default's other part.
  if (anchor == 0) anchor = Graphics::ANCHOR_DEFAULT;
  if (!format.IsPlain() && !Host::Get().Japanese()) {
    // Whole pixels; the hundredth keeps a result such as 6.9999 from falling to 6.
    x = static_cast<float>(ToInt(format.GetX(x) + 0.01f));
    y = static_cast<float>(ToInt(format.GetY(y) + 0.01f));
    anchor = format.GetAnchor(anchor);
  }
  const Font font = g.GetFont().Localized(format);
  const bool hangsFromTop = !(anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM));
  // A text that is smaller for its language keeps the middle of its line.
  if (hangsFromTop && format.GetFont() == -1) y += static_cast<float>(g.GetFont().GetHeight() - font.GetHeight()) / 2;

  // The scale in the key is the one that the layout's Draw compares, so a layout found here isn't
  // laid out again there.
  TextLayout& layout = GetOneShot(
      text, {width, height, color, lineSpace, anchor, font.GetSize(), ruby, g.GetScale(), Host::Get().ScaleRatio()});
  const int size = layout.GetRenderingFontSize();
  // Text shrunk from 16 to 12 moves down by (16 - 12) / 4 = 1 pixel; -1 means there are no blocks.
  if ((anchor & Graphics::ANCHOR_MIDDLE) && size != -1 && size < font.GetHeight()) {
    y += static_cast<float>(font.GetHeight() - size) / 4;
  }

  // Can only switch the offset off, for texts that don't hang from the top; the Finally puts it
  // back, also on an exception.
  const bool hadOffset = std::exchange(g.fontScaleOffsetEnable_, g.fontScaleOffsetEnable_ && hangsFromTop);
  const Finally restore([&g, hadOffset] { g.fontScaleOffsetEnable_ = hadOffset; });
  layout.Draw(g, x, y);
  const RectF bounds = layout.GetBounds();
  // y contains the shifts made above, and height is the one passed in, so -1 when unbounded.
  return {bounds.X, y, bounds.Width, height};
}

RectF TextLayout::Draw(Graphics& g, std::string_view text, float x, float y, float width, float height, int color,
                       int lineSpace, int anchor, bool ruby) {
  return Draw(TextFormat(), g, text, x, y, width, height, color, lineSpace, anchor, ruby);
}

RectF TextLayout::Draw(const TextFormat& format, Graphics& g, std::string_view text, float x, float y, int color,
                       int anchor, bool ruby) {
  return Draw(format, g, text, x, y, UNBOUNDED, UNBOUNDED, color, Graphics::GetLineSpace(), anchor, ruby);
}

RectF TextLayout::Draw(Graphics& g, std::string_view text, float x, float y, int color, int anchor, bool ruby) {
  return Draw(TextFormat(), g, text, x, y, color, anchor, ruby);
}

float TextLayout::StringWidthF(const TextFormat& format, const Font& font, std::string_view text) {
  if (!Host::Get().CheckUiThread()) {
    return Host::Get().AskOnUiThread(
        [format, font, text = std::string(text)] { return StringWidthF(format, font, text); });
  }
  const Font used = font.Localized(format);
  // No context is at hand, so the scale is a fixed 100.
  const LayoutCache::Key key{.width = WIDEST_MEASURED,
                             .height = static_cast<float>(used.GetHeight()),
                             .color = Graphics::BLACK,
                             .anchor = Graphics::ANCHOR_DEFAULT,
                             .fontSize = used.GetSize(),
                             .scaleRatio = 100,
                             .displayRatio = Host::Get().ScaleRatio()};
  return GetOneShot(text, key).GetTextWidthF();
}

int TextLayout::StringWidth(const TextFormat& format, const Font& font, std::string_view text) {
  // Here too the hundredth absorbs float error: 41.995 counts as 42.
  return ToInt(StringWidthF(format, font, text) + 0.01f);
}

void TextLayout::ClearCache() {
  isLayoutCacheStale = true;
  Language::ClearCache();
}

void TextLayout::SetCacheSize(int size) {
  // The cache is replaced on the spot, not by its next user, so no layout from it may be in use.
  ClearCache();
  layoutCache = LayoutCache(size);
}

/*
 * Advances the reveal by the wall clock and draws the blocks it has reached. Frame turns elapsed
 * time into pos_, in thousandths of a unit; drawing spends the whole units on the blocks in order,
 * each taking its share until none is left. Draw lays the text out again when the context's scale
 * has changed, sets up matrix, colour and clip, and reports the text to a listening watcher before
 * the blocks are drawn.
 */
#include <algorithm>
#include <limits>
#include <optional>
#include <utility>

#include "base/Numbers.h"
#include "framework/app/IApplication.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/graphics/text/TextWatcher.h"
#include "framework/language/Language.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"

// The typewriter, and drawing what it has revealed.

namespace {

/// The time that a speed is given for.
constexpr int REVEAL_STEP_MILLIS = 50;
/// Room below the box for the descenders of letters.
constexpr float DESCENDER_MARGIN = 2;
/// How far the clip reaches where the box has no bound.
constexpr float FAR_AWAY = 100'000;

/// While it lives the context draws strings as they are: blocks are translated, shrunk and free of tags already.
class VerbatimText {
 public:
  VerbatimText() : translates_(std::exchange(Language::InternalTranslateEnable, false)) {
    Graphics::PushAutoTextLayout(false);
    Font::PushLocalizeSetting(false);
  }
  ~VerbatimText() {
    Font::PopLocalizeSetting();
    Graphics::PopAutoTextLayout();
    Language::InternalTranslateEnable = translates_;
  }
  VerbatimText(const VerbatimText&) = delete;
  VerbatimText& operator=(const VerbatimText&) = delete;

 private:
  bool translates_;
  Language::ChanakyaOff converted_;
};

/// Glyphs keep their proportions under a matrix that is wider than high, so their places must narrow with them.
float GetNarrowing(const Graphics& g) {
  if (!g.CheckLocalMatrix()) return 1;
  const RectangleF unit = g.GetTransRect(0, 0, 1, 2);
  // A matrix that doubles only the width turns 1 x 2 into 2 x 2, which gives 2 / 2 / 2 = 0.5.
  const float narrowing = unit.Height() / 2 / unit.Width();
  // Also catches an area without width, whose quotient is infinite or no number.
  return narrowing > 0 && narrowing < 1 ? narrowing : 1;
}

}  // namespace

// The reveal

void TextLayout::SetSpeed(int speed) { speed_ = Language::IsShortWords() ? speed : speed * 3 / 2; }

void TextLayout::Frame() {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  if (beginTime_ == 0) {
    // Starts one step back, so the first call already reveals something: one unit at speed 1000.
    beginTime_ = now - REVEAL_STEP_MILLIS;
  } else if (now < lastTime_) {
    // A clock set back from 1000 to 400 moves the start back by 600 too, so the elapsed time
    // doesn't shrink.
    beginTime_ -= lastTime_ - now;
  }
  lastTime_ = now;
  const int appFrame = IApplication::TotalFrames();
  if (std::exchange(lastAppFrame_, appFrame) == appFrame) timeOffset_ += REVEAL_STEP_MILLIS;
  // The maximum keeps characters shown when the speed is lowered.
  pos_ = std::max(pos_, GetPositionAt(now + timeOffset_ - beginTime_));

  for (TextBlock& block : textBlocks_) {
    if (block.style.blink > 0) block.blinkCount = (block.blinkCount + 1) % (2 * block.style.blink);
  }
}

int TextLayout::GetPositionAt(std::int64_t elapsedMillis) const {
  // Computed in 64 bits and clamped before the cast: speed 1500 and 200 ms give 6000, which is six
  // units, but never more than the whole length.
  return static_cast<int>(std::clamp<std::int64_t>(speed_ * elapsedMillis / REVEAL_STEP_MILLIS, 0, length_ * UNIT));
}

void TextLayout::Flush() {
  pos_ = length_ * UNIT;
  lastTime_ = JSystem::CurrentTimeMillis();
  // Dates the start so that Frame finds the text complete. The extra millisecond makes up for the
  // rounding: 10 units at speed 3000 take 166.67 ms; 166 would reach 9960, 167 reaches 10020.
  beginTime_ = lastTime_ - Div(std::int64_t{pos_} * REVEAL_STEP_MILLIS, speed_) - 1;
}

void TextLayout::Reset() {
  pos_ = timeOffset_ = 0;
  beginTime_ = 0;
  // Otherwise a Frame in the same application frame would count as a further call and skip ahead.
  lastAppFrame_ = -1;
}

int TextLayout::GetNextHeight() const {
  const std::int64_t elapsed = beginTime_ == 0 ? REVEAL_STEP_MILLIS : JSystem::CurrentTimeMillis() - beginTime_;
  int left = GetPositionAt(elapsed) / UNIT, bottom = 0;
  for (const TextBlock& block : textBlocks_) {
    if (left < 1) break;
    if (block.kind != TextBlock::Kind::Text) continue;
    bottom = std::max(bottom, ToInt(block.Bottom()));
    left -= block.units;
  }
  return bottom;
}

int TextLayout::StringWidth() const {
  int left = GetRevealed(), width = 0;
  for (const TextBlock& block : textBlocks_) {
    if (left < 1) break;
    width = ToInt(block.x - textBlocks_.front().x) + block.StringWidth(left);
    left -= block.units;
  }
  return width;
}

// Drawing

void TextLayout::Draw(Graphics& g, float x, float y, int scrollV) {
  if (g.GetScale() != scaleRatio_) {
    const bool wasComplete = IsEnd();
    scaleRatio_ = g.GetScale();
    LayOut();
    // The new layout may have another length: a complete text stays complete, and a partial one
    // can't run past the end.
    pos_ = wasComplete ? length_ * UNIT : std::min(pos_, length_ * UNIT);
  }

  // The guards end in reverse order, clip first and matrix last, so their declarations must keep
  // this order.
  std::optional<MatrixGuard> narrowed;
  if (const float narrowing = GetNarrowing(g); narrowing < 1) narrowed.emplace(g, Matrix::Scale(narrowing, 1));
  const LocalCoordinationGuard local(g, x, y);
  const ColorGuard color(g, color_);
  DrawFrames(g, x, y);

  std::optional<ClipGuard> clip;
  if (overArea_) {
    const bool hasWidth = width_ != UNBOUNDED, hasHeight = height_ != UNBOUNDED;
    const float margin = !Host::Get().Japanese() && height_ > 0 ? DESCENDER_MARGIN : 0;
    clip.emplace(g, hasWidth ? x : -FAR_AWAY, hasHeight ? y : -FAR_AWAY, hasWidth ? width_ : 2 * FAR_AWAY,
                 hasHeight ? height_ + margin : 2 * FAR_AWAY);
  }
  if (TextWatcher::IsWatching() && g.IsGUI() && GetRevealed() > 0) Report(g, x, y, scrollV);
  DrawBlocks(g, x, y, scrollV);
  // Stops at the limit, since overflow of an int is undefined.
  if (draw_ < std::numeric_limits<int>::max()) ++draw_;
}

void TextLayout::DrawFrames(Graphics& g, float x, float y) const {
  if (width_ == UNBOUNDED || height_ == UNBOUNDED) return;
  const auto frame = [&](float margin, int color) {
    g.DrawRect2(x - margin, y - margin, width_ + 2 * margin, height_ + 2 * margin, color);
  };
  if (renderRectVisible_) frame(2, Graphics::LIME);
  if (textCheckSize_ == 0 || !autoScale_) return;
  const int size = GetRenderingFontSize(), limit = textCheckSize_ == -1 ? font_.GetHeight() : textCheckSize_;
  // With a check size of 10, a font of 12 shrunk to 9 is framed; a font of 8 drawn at its own size
  // is not.
  if (size == -1 || size >= limit || size == font_.GetHeight()) return;
  frame(2, Graphics::RED);
  frame(3, Graphics::RED);
}

void TextLayout::DrawBlocks(Graphics& g, float x, float y, int scrollV) const {
  const VerbatimText verbatim;
  const TextWatcher::Pause wholeTextWasReported;
  const TextBlock::Setting setting{x, y - static_cast<float>(scrollV), y, height_, lineSpace_, draw_};
  int left = GetRevealed();
  for (const TextBlock& block : textBlocks_) {
    if (left < 1) break;
    block.Draw(g, setting, left);
    left -= block.units;
  }
}

void TextLayout::Report(const Graphics& g, float x, float y, int scrollV) const {
  const auto onScreen = [&](const RectF& area) {
    return g.GetTransRect(x + area.X, y + area.Y, area.Width, area.Height).ToRect();
  };
  RectF bounds = GetBounds();
  bounds.Y -= static_cast<float>(scrollV);
  const bool hasWidth = width_ != UNBOUNDED, hasHeight = height_ != UNBOUNDED;
  std::optional<RectF> box;
  if (hasWidth || hasHeight) {
    // A side without bound borrows the extent of the text.
    box = onScreen({hasWidth ? 0 : bounds.X, hasHeight ? 0 : bounds.Y, hasWidth ? width_ : bounds.Width,
                    hasHeight ? height_ : bounds.Height});
  }
  TextWatcher::listener_({shownText_, onScreen(bounds), g.GetRenderRect(), box, requestFontSize_, fittedFontSize_});
}

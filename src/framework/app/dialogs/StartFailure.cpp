/*
 * Keeps the first failure, paints its message on black and says when the program may end. Without
 * GUI_DIALOG it may end at once; otherwise the first poll starts the reading time.
 */
#include "framework/app/dialogs/StartFailure.h"

#include "base/Exceptions.h"
#include "base/Numbers.h"
#include "engine/gui/Widgets.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JSystem.h"

namespace {

constexpr std::int64_t READING_MILLIS = 3001;
constexpr int FAILURE_TEXT_SIZE = 9;  // design units
constexpr int LEFT = 5, TOP = 80;

}  // namespace

void StartFailure::Set(const std::exception_ptr& failure) {
  if (!failure_) failure_ = failure;
}

bool StartFailure::IsTimeToQuit() {
  if (!Config::GUI_DIALOG) return true;
  const std::int64_t now = JSystem::CurrentTimeMillis();
  // Counted from the first poll, not from the failure: polled first at 10000, it turns true at
  // 13001.
  if (beginTime_ == 0) beginTime_ = now;
  return now - beginTime_ >= READING_MILLIS;
}

void StartFailure::Draw() const {
  const PaintScope paint;
  Graphics* const g = paint.Get();
  if (!g) return;
  // The ratio is a percentage, so 200 gives 18 pixels.
  const int size = ToInt(IApplication::GetCurrentApp().GetScaleRatio(false) * FAILURE_TEXT_SIZE / 100),
            width = g->GetTargetWidth();
  const engine::gui::Style style{.font = Font::GetDefaultGUIFont(), .size = size};
  g->FillRect(0, 0, width, g->GetTargetHeight(), Graphics::BLACK);
  const FontGuard font(*g, size);
  // Wrapped with the same size that FontGuard sets, so the lines fit when drawn, with a margor of
  // LEFT on both sides.
  const std::string text = engine::gui::Wrap(ExceptionMessage(failure_), style, width - 2 * LEFT);
  g->DrawString(text, LEFT, TOP, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
}

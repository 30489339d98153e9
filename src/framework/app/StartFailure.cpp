/*
 * Keeps the failure that stopped the start and shows its text until it is time to quit. Set must
 * have stored a failure before Draw is called, as the text is found by rethrowing it.
 */
#include "framework/app/StartFailure.h"

#include "base/Exceptions.h"
#include "base/Numbers.h"
#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/JSystem.h"

namespace {

constexpr std::int64_t READING_MILLIS = 3001;
constexpr int TEXT_SIZE = 9;

/// A failed sign-in has a message for the player.
std::string TextOf(const std::exception_ptr& failure) {
  try {
    // Rethrowing gives access to the type. The pointer must not be null here.
    std::rethrow_exception(failure);
  } catch (const SignInException& e) {
    return e.Message();
  } catch (...) {
    return CurrentExceptionText();
  }
}

}  // namespace

void StartFailure::Set(const std::exception_ptr& failure) {
  // The first failure stays; later ones are often just its consequences.
  if (!failure_) failure_ = failure;
}

bool StartFailure::IsTimeToQuit() {
  if (!Config::GUI_DIALOG) return true;
  const std::int64_t now = JSystem::CurrentTimeMillis();
  // The first call starts the reading time, so with a dialog it returns false.
  if (beginTime_ == 0) beginTime_ = now;
  return now - beginTime_ >= READING_MILLIS;
}

void StartFailure::Draw() const {
  const PaintScope paint;
  Graphics* const g = paint.Get();
  if (!g) return;
  const float scale = IApplication::GetCurrentApp().GetScaleRatio(false);
  g->FillRect(0, 0, g->GetTargetWidth(), g->GetTargetHeight(), Graphics::BLACK);
  // The ratio is a percentage: 200 gives size 18.
  const FontGuard font(*g, ToInt(scale * TEXT_SIZE / 100));
  g->DrawString(TextOf(failure_), 5, 80, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
}

/*
 * Carries a request for a screenshot from the key press to the form manager, which does the
 * capturing.
 */
#include "framework/app/debug/ScreenCapture.h"

#include <string>
#include <utility>

#include "engine/Screen.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/runtime/Log.h"

bool ScreenCapture::TakeWish() {
  FormManagerBase* const manager = FormManagerBase::GetInstance();
  // The exchange comes first, so a wish is used up even without a manager or during a capture: it
  // is dropped, not postponed.
  if (!std::exchange(wanted_, false) || !manager || manager->IsCapturing()) return false;
  manager->SetPause(false);
  return true;
}

void ScreenCapture::Save() {
  FormManagerBase* const manager = FormManagerBase::GetInstance();
  if (!manager) return;
  Log::Info("Screen(" + std::to_string(engine::Screen::Width()) + "," + std::to_string(engine::Screen::Height()) + ")");
  manager->Capture(Canvas::GetInstance().GetGameView(), {}, nullptr, false, true);
}

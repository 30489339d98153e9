/*
 * Keeps the banner advert in step with the configuration. Any thread may ask; the view itself is
 * swapped in a task for the UI thread, and two atomic flags tell the others whether a banner
 * exists and whether a change is pending.
 */
#include "base/Finally.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/AdMobView.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"

bool Canvas::UpdateAdMobView() {
  if (updateAdMobViewRun_ || !IApplication::GetReadyAd() || Config::FENRO_EDITOR) return false;
  const bool wanted = Config::ADMOB_ENABLE;
  const bool followsScreen = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID;
  // Waits for the removal, so that hasBanner_ is false below and a new banner gets made.
  if (wanted && hasBanner_ && followsScreen && AdMobView::IsOutdated()) ChangeBanner(false, true);
  if (wanted == hasBanner_) return false;
  ChangeBanner(wanted, false);
  return true;
}

void Canvas::ChangeBanner(bool shown, bool wait) {
  const auto change = [this, shown] {
    const Finally end([this] { updateAdMobViewRun_ = false; });
    RemoveAdMobView();
    if (shown) admobView_ = AdMobView::Create(Config::AD_SIZE, Config::AD_UNIT_ID, Config::AD_LOCATION);
    // Stays false when Create gave nothing, so the next update tries again.
    hasBanner_ = admobView_ != nullptr;
  };
  // Set before the task is handed over; set afterwards, it could overwrite the task's own reset
  // and block later updates.
  updateAdMobViewRun_ = true;
  Host::Get().RunOnUiThread(change, wait);
}

void Canvas::RemoveAdMobView() {
  admobView_.reset();
  hasBanner_ = false;
}

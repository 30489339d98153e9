/*
 * Keeps the banner advert in step with the configuration, on the UI thread. An outdated view is
 * removed first, so that the same call can make its replacement.
 */
#include "framework/app/Canvas.h"
#include "framework/platform/AdMobView.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"

bool Canvas::UpdateAdMobView() {
  return Host::Get().AskOnUiThread([this] {
    if (Config::FENRO_EDITOR) return false;
    const bool removes = admobView_ && (!Config::ADMOB_ENABLE || AdMobView::IsOutdated());
    if (removes) RemoveAdMobView();
    const bool creates = Config::ADMOB_ENABLE && !admobView_;
    if (creates) admobView_ = AdMobView::Create(Config::AD_SIZE, Config::AD_UNIT_ID, Config::AD_LOCATION);
    return removes || creates;
  });
}

void Canvas::RemoveAdMobView() { admobView_.reset(); }

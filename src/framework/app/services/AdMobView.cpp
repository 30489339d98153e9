/*
 * Makes the platform's banner and works out the room it needs. Create stores the screen's height
 * as a parameter, and IsOutdated later compares it with the present height. SetAdmobPosition saves
 * the new place as a preference and then has Canvas drop the present view.
 */
#include "framework/app/services/AdMobView.h"

#include "base/Numbers.h"
#include "base/Regex.h"
#include "engine/Screen.h"
#include "engine/device/Device.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/language/Language.h"
#include "framework/platform/DisplayMetrics.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"

namespace {

constexpr int SIZE_BY_DEVICE = 4;
constexpr float HEIGHT = 50;  // at 160 dots per inch
/// Of the screen when the banner was made, in pixels.
const std::string PARAM_SCREEN_HEIGHT = "ADMOB_SCREEN_HEIGHT";

}  // namespace

std::string AdMobView::ChooseUnitId(const std::string& unitIds) {
  // Text without "@" is a single id for all languages. Otherwise "@ja first @en second" gives
  // "first" in Japanese and "second" in any other language.
  if (unitIds.find('@') == unitIds.npos) return unitIds;
  const Regex mine(Language::Japanese() ? R"(@ja\s+([^\s@]+))" : R"(@en\s+([^\s@]+))");
  return mine.FirstGroup(unitIds);
}

std::unique_ptr<AdMobView> AdMobView::Create(int size, const std::string& unitIds, int location) {
  const std::string unitId = ChooseUnitId(unitIds);
  Log::Println("AdMobView Create(" + unitId + ")");
  NuvraPlugin::SetParam(PARAM_SCREEN_HEIGHT, std::to_string(engine::Screen::Height()));
  auto admob = engine::Device::Get().CreateAdBanner(size, unitId, Config::FULLSCREEN, location);
  return admob ? std::make_unique<AdMobView>(std::move(admob)) : nullptr;
}

int AdMobView::GetAdHeight() {
  // At a density of 3 this is 150 pixels; with a resolution ratio of 50 the result is 75.
  int height = ToInt(HEIGHT * DisplayMetrics::Density);
  if (Config::AD_SIZE == SIZE_BY_DEVICE) {
    const AdMobView* const view = Canvas::GetInstance().GetAdMobView();
    // Only the banner itself knows its height here, so without one no room is reserved.
    height = view ? view->admob_->GetAdHeight() : 0;
  }
  const float resolution = IApplication::GetCurrentApp().GetResolutionScaleRatio();
  return ToInt(resolution * static_cast<float>(height) / 100 + 0.01f);
}

void AdMobView::SetAdmobPosition(int position) {
  const std::string text = std::to_string(position);
  NuvraPlugin::PutPreference("ADMOB_POSITION", Bytes(text.begin(), text.end()));
  Canvas::GetInstance().RemoveAdMobView();
}

bool AdMobView::IsOutdated() {
  const std::string height = NuvraPlugin::GetParam(PARAM_SCREEN_HEIGHT);
  // No stored height means that there is nothing to compare, and the answer is false.
  return !height.empty() && JInteger::ParseInt(height) != engine::Screen::Height();
}

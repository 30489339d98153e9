#include "framework/platform/InterstitialAd.h"

#include <algorithm>
#include <utility>

#include "base/Finally.h"
#include "engine/Screen.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/AdMobView.h"
#include "framework/forms/touch/SurfaceBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/language/Language.h"
#include "framework/platform/PluginCall.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"

namespace {

constexpr int AD_POLL_MILLIS = 10, AD_LOAD_TIMEOUT_MILLIS = 20'000;
constexpr int BADGE_COLOR = 0x80000000;

float PixelsToUnits(int pixels, float scale) { return static_cast<float>(pixels) * 100 / scale; }

}  // namespace

void InterstitialAd::SetAdUnitId(const std::string& adUnitId) { adUnitId_ = AdMobView::ChooseUnitId(adUnitId); }

bool InterstitialAd::Load() {
  if (!adUnitId_) throw ArgumentException("広告IDが未設定");
  const Finally end(DisableShowLoading);
  showLoading_ = true;
  SetObject(plugin::Ask([unitId = *adUnitId_](engine::Device& device) -> Ref<engine::FullScreenAd> {
    try {
      return device.LoadFullScreenAd(unitId);
    } catch (const Exception&) {
      Log::Info("InterstitialAd", std::current_exception());
      return nullptr;
    }
  }));
  WaitWhileLoading();
  return GetObject() != nullptr;
}

InterstitialAd::State InterstitialAd::GetState() const {
  const Ref<engine::FullScreenAd> object = GetObject();
  if (!object) return State::None;
  return static_cast<State>(plugin::Ask([object](engine::Device&) { return object->GetState(); }));
}

bool InterstitialAd::IsLoaded() const {
  const State state = GetState();
  return state == State::Loaded || state == State::Show;
}

void InterstitialAd::Show() {
  const Finally end([this] { Dispose(); });
  showLoading_ = GetState() == State::Load;
  WaitWhileLoading();
  showLoading_ = false;
  if (isEnabledCountDown_ && GetObject()) CountDown();
  const Ref<engine::FullScreenAd> object = GetObject();
  if (!object) return;
  plugin::Tell([object](engine::Device&) { object->Show(); });
  while (GetState() == State::Show) JThread::Sleep(AD_POLL_MILLIS);
}

void InterstitialAd::Dispose() {
  showLoading_ = showCountDown_ = false;
  SetObject(nullptr);
}

Ref<engine::FullScreenAd> InterstitialAd::GetObject() const {
  const std::lock_guard lock(lock_);
  return object_;
}

void InterstitialAd::SetObject(Ref<engine::FullScreenAd> object) {
  const std::lock_guard lock(lock_);
  object_.swap(object);
}

void InterstitialAd::WaitWhileLoading() const {
  const std::int64_t begin = JSystem::CurrentTimeMillis();
  while (GetState() == State::Load && JSystem::CurrentTimeMillis() - begin < AD_LOAD_TIMEOUT_MILLIS) {
    JThread::Sleep(AD_POLL_MILLIS);
  }
}

void InterstitialAd::CountDown() {
  showCountBegin_ = JSystem::CurrentTimeMillis();
  showCountDown_ = true;
  while (JSystem::CurrentTimeMillis() - showCountBegin_ < COUNTDOWN_MILISECOND) JThread::Sleep(AD_POLL_MILLIS);
  showCountDown_ = false;
}

// Badges

void InterstitialAd::DrawLoading(Graphics& g) {
  const bool countsDown = isEnabledCountDown_ && showCountDown_;
  if (!countsDown && !showLoading_) return;
  try {
    const float scale = IApplication::GetCurrentApp().GetScaleRatio(false);
    const ScaleGuard scaled(g, scale);
    countsDown ? DrawCountDownBadge(g, scale) : DrawLoadingBadge(g, scale);
  } catch (const Exception&) {
    Log::Info("InterstitialAd", std::current_exception());
  }
}

void InterstitialAd::DrawCountDownBadge(Graphics& g, float scale) {
  constexpr int fontSize = 9, second = 1000;
  constexpr float height = 17, overhang = 10;  // beyond the right edge of the screen
  const FontGuard font(g, fontSize);
  const std::int64_t left = showCountBegin_ + COUNTDOWN_MILISECOND + second - JSystem::CurrentTimeMillis();
  const std::string text = Language::LT("広告まで <0>秒", std::max<std::int64_t>(left / second, 0));
  const Ref<SurfaceBase> view = Canvas::GetInstance().GetGameView();
  const int bottom = view ? view->GetY() + view->GetHeight() : engine::Screen::Height();

  const auto width = static_cast<float>(g.StringWidth(text) + 20);
  const float x = PixelsToUnits(engine::Screen::Width(), scale) - width + overhang;
  const float y = PixelsToUnits(bottom, scale) - height - 5;
  g.FillRect(x, y, width, height, BADGE_COLOR);
  g.DrawRect(x, y, width, height, Graphics::WHITE);
  g.DrawString(text, x + 5, y + 4, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
}

void InterstitialAd::DrawLoadingBadge(Graphics& g, float scale) {
  constexpr int fontSize = 10, dotMillis = 200;
  const FontGuard font(g, fontSize);
  const std::string text = Language::LT("広告読み込み中");
  const std::string dots(static_cast<std::size_t>(JSystem::CurrentTimeMillis() / dotMillis % 4), '.');

  const int textWidth = g.StringWidth(text + "..."), textHeight = g.GetFont().GetHeight();
  const float x = PixelsToUnits(engine::Screen::Width(), scale) / 2 - static_cast<float>(textWidth / 2);
  const float y = PixelsToUnits(engine::Screen::Height(), scale) / 2 - static_cast<float>(textHeight / 2);
  const auto width = static_cast<float>(textWidth), height = static_cast<float>(textHeight);
  g.FillRect(x - 12, y - 2, width + 24, height + 4, BADGE_COLOR);
  g.DrawRect(x - 13, y - 3, width + 26, height + 6, Graphics::WHITE);
  g.DrawString(text + dots, x, y, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
}

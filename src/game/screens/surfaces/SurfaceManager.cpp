/*
 * Creates the surfaces for the view, the pad and the banner and gives them their places and
 * scales. Setup fills the static surface pointers that layout and drawing use unchecked, so it has
 * to run first. For a layout, the screen is measured into a SurfaceLayout::Screen, SurfaceLayout
 * turns that into a pad mode, a rectangle and scales, and these are applied to the surfaces.
 * Switching to or from full screen can change the measurements, so they are taken again before the
 * final layout.
 */
#include "game/screens/surfaces/SurfaceManager.h"

#include <limits>

#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/AdMobView.h"
#include "framework/io/storage/Storage.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "game/data/MyConfig.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GamePad.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/SurfaceLayout.h"
#include "game/screens/surfaces/TouchEffectManager.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/service/GameBanner.h"
#include "game/store/service/NuvraService.h"

namespace {

constexpr int AD_SIZE_BY_DEVICE = 4, FULLSCREEN_SETTLE_MILLIS = 100;

// An Exception, also the one thrown here for a missing pack, ends in the log, so Setup carries on
// without the pictures.
void LoadSurfacePictures() {
  try {
    const std::optional<Bytes> pack = Storage::Read(Storage::MEDIA_RESOURCE, false, "system.dat");
    if (!pack) throw FileNotFoundException("system.dat");
    const JarInflater jar(*pack);
    GameView::Load(jar);
    GamePad::Load(jar);
  } catch (const Exception& failure) {
    Log::Info("surface pictures", failure);
  }
}

int SavedPadChoice() {
  const Ref<Property>& save = AppData::GetInstance()->sysSave_;
  return save ? save->ints[AppData::SYSSAVEI_PADMODE] : GamePad::MODE_PLAIN;
}

/// The screen as it is now.
SurfaceLayout::Screen MeasureScreen(bool layoutMode) {
  const IApplication& app = IApplication::GetCurrentApp();
  const Canvas& canvas = Canvas::GetInstance();
  const bool fitsBanner = app.GetHeight() > app.GetWidth() || Config::AD_SIZE == AD_SIZE_BY_DEVICE;
  const int banner = Config::ADMOB_ENABLE && fitsBanner ? AdMobView::GetAdHeight() : 0;
  // The pad's scale is three quarters of the view's: at 300 percent for 240 units it gets 225 for
  // 320, and both come to 720 pixels.
  return {.width = canvas.GetWidth2(),
          .height = canvas.GetHeight2() - banner,
          .viewScale = app.GetScaleRatio(true),
          .padScale = app.GetScaleRatio(true) * 240 / 320,
          .statusBarHeight = canvas.GetStatusBarHeight(),
          .padChoice = SavedPadChoice(),
          .viewHeight = layoutMode ? app.GetViewport()[1] : 0};
}

/// The effects of a surface end when its size changes.
void Place(SurfaceBase& surface, const Rect& place, float scale) {
  // The comparison needs the old size, so it has to come before SetSize; a mere move keeps the
  // effects.
  if (surface.GetWidth() != place.Width || surface.GetHeight() != place.Height) {
    TouchEffectManager::GetInstance()->RemoveSurface(&surface);
  }
  surface.SetScaleRatio(scale);
  surface.SetLocation(place.X, place.Y);
  surface.SetSize(place.Width, place.Height);
}

}  // namespace

void SurfaceManager::Setup() {
  if (instance_) return;
  const Ref<SurfaceManager> manager = New<SurfaceManager>();
  instance_ = manager.get();
  Canvas::GetInstance().SetSurfaceManager(manager);
  LoadSurfacePictures();

  view_ = GameView::GetInstance();
  gpad_ = GamePad::GetInstance();
  gban_ = GameBanner::GetInstance();
  for (SurfaceBase* surface : std::initializer_list<SurfaceBase*>{view_, gpad_, gban_}) {
    manager->GetSurfaceList().emplace_back(surface, [](SurfaceBase*) {});  // they are never destroyed
  }
}

void SurfaceManager::UpdateAdMobView() {
  NuvraService::GetInstance();
  MyBilling::GetInstance();
  Config::ADMOB_ENABLE = MyConfig::ADVERTS;
  Canvas::GetInstance().UpdateAdMobView();
}

void SurfaceManager::AdjustSurfaceLayout() {
  if (FormManager::GetInstance()->GetFormsNum() == 0) return;
  // Has to come before measuring, which reads the ADMOB_ENABLE flag set in there.
  UpdateAdMobView();

  Canvas& canvas = Canvas::GetInstance();
  SurfaceLayout::Screen screen = MeasureScreen(layoutMode_);
  // A trial layout, used for its pad mode alone. A view that lies under the pad, or a screen wider
  // than high, calls for full screen.
  const bool fullscreen = SurfaceLayout(screen).padMode == GamePad::MODE_OVERLAP || screen.width > screen.height;
  if (fullscreen != canvas.IsFullscreen()) {
    canvas.Fullscreen(fullscreen);
    // The pad has no height until it has been placed, so later layouts skip the wait.
    const bool isFirstLayout = gpad_->GetHeight() == 0;
    if (isFirstLayout) JThread::Sleep(FULLSCREEN_SETTLE_MILLIS);
    screen = MeasureScreen(layoutMode_);
  }

  const SurfaceLayout layout(screen);
  gpad_->SetMode(layout.padMode);
  // The framework draws into the view at the application's scale.
  const float automatic = std::numeric_limits<float>::quiet_NaN();
  IApplication::GetCurrentApp().SetScaleRatio(layout.viewScale < screen.viewScale ? layout.viewScale : automatic);
  Place(*view_, layout.view, layout.viewScale);
  Place(*gpad_, {0, 0, screen.width, screen.height}, layout.padScale);
  // The measured height leaves out the banner, so the strip starts where the screen's share ends;
  // without a banner that is the lower edge of the canvas.
  gban_->SetLocation(0, screen.height);
  gban_->SetSize(screen.width, AdMobView::GetAdHeight());
}

void SurfaceManager::Draw(Graphics& g) {
  SurfaceManagerBase::Draw(g);
  TouchEffectManager::GetInstance()->Draw(g);
  TouchEffectManager::GetInstance()->Frame();
}

void SurfaceManager::DrawComponents(Graphics& g) {
  if (gpad_->visibleTouchRange_ && (gpad_->IsTouch() || view_->IsTouch())) SurfaceManagerBase::DrawComponents(g);
}

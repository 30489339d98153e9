/*
 * Runs the forms framework with TourForm as its first form on one surface that fills the screen.
 * OnCreate makes the form manager, which OnStart, OnUpdate and drawing then rely on, so it has to
 * come before them. TourView hands its drawing over to that manager.
 */
#include "tour/Tour.h"

#include "engine/Screen.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/graphics/Graphics.h"
#include "framework/io/storage/AssetReader.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "tour/TourForm.h"

namespace {

const GameModule MODULE{
    .name = "tour", .configuration = {{"DEBUG", false}, {"PRINT", false}, {"FENRO_EDITOR", false}, {"LANGUAGE", 0}}};

/// Shows the forms on the whole screen.
class TourView : public SurfaceBase {
 public:
  std::string GetTypeName() const override { return "TourView"; }
  bool IsGameSurface() const override { return true; }
  void OnTouchEvent(const TouchEvent&) override {}

 protected:
  void Draw(Graphics& g) override {
    // The surface is as large as the application's screen, while forms draw in their own units;
    // the ratio set in AdjustSurfaceLayout links the two.
    g.Scale(GetScaleRatio());
    FormManagerBase::GetInstance()->Draw(g);
  }
};

class TourSurfaces : public SurfaceManagerBase {
 public:
  TourSurfaces() { GetSurfaceList().push_back(New<TourView>()); }
  void DrawComponents(Graphics&) override {}

 protected:
  void AdjustSurfaceLayout() override {
    const IApplication& application = IApplication::GetCurrentApp();
    // Surface 0 is the TourView that the constructor has put into the list.
    GetSurface(0)->SetSize(application.GetWidth(), application.GetHeight());
    GetSurface(0)->SetScaleRatio(application.GetScaleRatio(false));
  }
};

}  // namespace

Tour::Tour() : IApplication(MODULE) {}

void Tour::OnAwake() {
  AssetReader::SetSecurity({}, true);
  Encrypter::SetEncryptionKey(Keys::Get("record"));
}

void Tour::OnCreate() {
  manager_ = std::make_unique<FormManagerBase>();
  Canvas::GetInstance().SetSurfaceManager(New<TourSurfaces>());
}

void Tour::OnStart() { manager_->Push(New<TourForm>()); }

void Tour::OnUpdate() {
  constexpr int framesPerSecond = 20;
  // Sets 20 before each step and reads the rate again after it, so a change made during Execute
  // reaches the screen but doesn't last into the next update.
  manager_->SetTargetFps(framesPerSecond);
  manager_->Execute();
  engine::Screen::SetTargetFrameRate(manager_->GetTargetFps());
}

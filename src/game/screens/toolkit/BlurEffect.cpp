/*
 * Attaches a blur to an off-screen camera and switches it on for a limited run of updates. Init
 * adds the blur, Update counts the run, Reset makes a new one due, and Dispose takes the blur off
 * the camera again.
 */
#include "game/screens/toolkit/BlurEffect.h"

#include "engine/render/Blur.h"
#include "framework/app/IApplication.h"
#include "framework/graphics/images/Image.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/runtime/Log.h"

namespace {

void WaitForUiThread(std::function<void()> task) { IApplication::GetCurrentApp().RunOnUiThread(std::move(task), true); }

}  // namespace

void BlurEffect::Init(const Ref<Offscreen>& offscreen) {
  if (!offscreen) return Log::Println("BlurEffect.Init: 初期化に失敗しました。offscreen が null です。");
  WaitForUiThread([this, offscreen] {
    offscreen_ = offscreen;
    blur_ = std::make_shared<engine::Blur>();
    offscreen->GetCamera().effects.push_back(blur_);
  });
  Reset();
}

void BlurEffect::Reset() {
  frame_ = -1;
  Stop();
}

void BlurEffect::Update() {
  WaitForUiThread([this] {
    // Six calls take the count from -1 to 5 with the blur on; later ones switch it off until
    // Reset.
    if (frame_ == BLUR_FRAME_COUNT) return Stop();
    ++frame_;
    if (blur_) blur_->enabled = true;
  });
}

void BlurEffect::Stop() {
  WaitForUiThread([this] {
    if (blur_) blur_->enabled = false;
  });
}

void BlurEffect::Dispose() {
  WaitForUiThread([this] {
    // Held weakly, so the picture may already be gone, and its list of effects with it.
    if (const auto offscreen = offscreen_.lock()) std::erase(offscreen->GetCamera().effects, blur_);
    blur_ = nullptr;
  });
}

/*
 * Draws the opening picture for three seconds and then calls the finish handler. Each Draw
 * measures the time since the first one and picks a layout by the image's size: exactly 1920 by
 * 1080 fills the screen, anything else is a logo that fades in and out. The frame rate and vsync
 * found at construction are held until the destructor puts them back.
 */
#include "framework/app/SplashScreen.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/Screen.h"
#include "framework/app/Canvas.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/Nuvralib.h"
#include "framework/runtime/JSystem.h"

using engine::Screen;

namespace {

constexpr int FULL_WIDTH = 1920, FULL_HEIGHT = 1080;
// Milliseconds
constexpr int DURATION = 3000, FADE_IN = 300, FADE_OUT = 2000, FADE = 500;

// Both ramps last 500 ms and are subtracted. At 550 ms shown is 250 and gone 0, giving 127; from
// 800 to 2000 ms it is 255; at 2250 ms it is 500 - 250, again 127; from 2500 ms on it stays 0.
int AlphaAt(int time) {
  const int shown = std::clamp(time - FADE_IN, 0, FADE), gone = std::clamp(time - FADE_OUT, 0, FADE);
  return 255 * (shown - gone) / FADE;
}

Ref<Image> FindPicture() {
  const Ref<Seb>& splash = Nuvralib::Splash();
  return Nuvralib::img()[splash->GetSprite(0, 0).TexId];
}

}  // namespace

std::function<void()> SplashScreen::OnFinishedMethod;

SplashScreen::SplashScreen() : frameRateBefore_(Screen::TargetFrameRate()), vsyncBefore_(Screen::VSync()) {
  Screen::SetVSync(0);
  Screen::SetTargetFrameRate(60);
}

SplashScreen::~SplashScreen() {
  Screen::SetVSync(vsyncBefore_);
  Screen::SetTargetFrameRate(frameRateBefore_);
}

void SplashScreen::Draw() {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  // Zero means not begun. A clock that was set back restarts the count, so the time is never
  // negative.
  if (beginTime_ == 0 || now < beginTime_) beginTime_ = now;
  // Capped before the cast, so a long pause can't overflow the int.
  const int time = static_cast<int>(std::min<std::int64_t>(now - beginTime_, DURATION));
  if (const PaintScope paint; Graphics* const g = paint.Get()) {
    const Ref<Image> image = FindPicture();
    image->CheckUse();
    const bool fullSize = image->GetWidth() == FULL_WIDTH && image->GetHeight() == FULL_HEIGHT;
    fullSize ? DrawPicture(*g, image) : DrawLogo(*g, image, time);
  }
  if (time < DURATION) return;
  disposed_ = true;
  // Runs even if no frame could be painted. A further Draw would call it again, so the caller has
  // to stop once disposed_ is set.
  if (OnFinishedMethod) OnFinishedMethod();
}

void SplashScreen::DrawPicture(Graphics& g, const Ref<Image>& image) {
  const float screenWidth = static_cast<float>(g.GetTargetWidth()),
              screenHeight = static_cast<float>(g.GetTargetHeight());
  // The smaller ratio keeps the whole picture visible. On 1920 by 1200 the scale is 1, top is 60
  // and left is 0.
  const float scale = std::min(screenWidth / FULL_WIDTH, screenHeight / FULL_HEIGHT);
  const float width = FULL_WIDTH * scale, height = FULL_HEIGHT * scale;
  const float left = (screenWidth - width) / 2, top = (screenHeight - height) / 2;
  // The bands beside it are the stretched edges.
  if (top > 0) {
    // Each band reaches one pixel under the picture, which is drawn last and hides the seam: with
    // top 60 the upper one covers 0 to 61, the lower one 1139 to 1200.
    g.DrawScaledImage(image, left, 0, width, top + 1, 0, 0, FULL_WIDTH, 1);
    g.DrawScaledImage(image, left, top + height - 1, width, top + 1, 0, FULL_HEIGHT - 1, FULL_WIDTH, 1);
  }
  if (left > 0) {
    g.DrawScaledImage(image, 0, top, left + 1, height, 0, 0, 1, FULL_HEIGHT);
    g.DrawScaledImage(image, left + width - 1, top, left + 1, height, FULL_WIDTH - 1, 0, 1, FULL_HEIGHT);
  }
  g.DrawScaledImage(image, left, top, width, height, 0, 0, FULL_WIDTH, FULL_HEIGHT);
}

void SplashScreen::DrawLogo(Graphics& g, const Ref<Image>& image, int time) {
  const float screenWidth = static_cast<float>(g.GetTargetWidth()),
              screenHeight = static_cast<float>(g.GetTargetHeight());
  const float width = screenWidth / 2, height = width * image->GetHeight() / image->GetWidth();
  // The image's corner pixel colours the screen, so the logo's own background has no visible
  // border.
  g.FillRect(0, 0, screenWidth, screenHeight, image->GetARGBPixel(0, 0));
  const int alpha = AlphaAt(time);
  const RenderModeGuard fade(g, Graphics::OP_ADD, alpha, 255 - alpha);
  g.DrawScaledImage(image, (screenWidth - width) / 2, (screenHeight - height) / 2, width, height, 0, 0,
                    image->GetWidth(), image->GetHeight());
}

/*
 * Shows a start picture for a fixed time and then calls OnFinishedMethod. The constructor
 * remembers the frame rate and vsync before changing them, and Dispose puts them back once,
 * whether Draw or the destructor calls it. Each Draw works out the elapsed time and picks the
 * layout by the size of the image: a full-size picture fills the screen without fading, any other
 * is a logo that fades in and out.
 */
#include "framework/app/dialogs/SplashScreen.h"

#include <algorithm>
#include <utility>

#include "base/Numbers.h"
#include "engine/Screen.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/geometry/Point.h"
#include "framework/runtime/math/Graph.h"

using engine::Screen;

namespace {

constexpr int FULL_WIDTH = 1920, FULL_HEIGHT = 1080;
// Milliseconds
constexpr int DURATION = 3000, FADE_IN = 300, FADE_OUT = 2000, FADE = 500;

int AlphaAt(int time) {
  // The rise is timed from 300 to 800 ms and the fall from 2000 to 2500. At 1000 ms the rise gets
  // 700 for a span of 500, so this relies on Easing holding its end value outside the span.
  return time < FADE_OUT ? Graph::Easing(0, 255, FADE, time - FADE_IN, 0)
                         : Graph::Easing(255, 0, FADE, time - FADE_OUT, 0);
}

/// The canvas lies in the middle of the screen.
Point Center() {
  const int width = Canvas::GetInstance().GetWidth(), height = Canvas::GetInstance().GetHeight();
  // Each half is rounded by itself to match the canvas: a screen of 100 and a canvas of 51 give 24
  // + 25 = 49, not 50.
  return {(Screen::Width() - width) / 2 + width / 2, (Screen::Height() - height) / 2 + height / 2};
}

Ref<Image> FindPicture() {
  const Ref<Seb>& splash = Nuvralib::Splash();
  return Nuvralib::img()[splash->GetSprite(0, 0).TexId];
}

}  // namespace

std::function<void()> SplashScreen::OnFinishedMethod;

std::unique_ptr<SplashScreen> SplashScreen::Start() { return std::unique_ptr<SplashScreen>(new SplashScreen); }

SplashScreen::SplashScreen() : frameRateBefore_(Screen::TargetFrameRate()), vsyncBefore_(Screen::VSync()) {
  Screen::SetVSync(0);
  Screen::SetTargetFrameRate(60);
}

SplashScreen::~SplashScreen() { Dispose(); }

void SplashScreen::Dispose() {
  // Only the first call restores. A destructor that runs after the regular end therefore can't
  // overwrite settings made since.
  if (std::exchange(disposed_, true)) return;
  Screen::SetVSync(vsyncBefore_);
  Screen::SetTargetFrameRate(frameRateBefore_);
}

void SplashScreen::Draw() {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  // The time starts with the first drawing, not with Start. If the clock is set back, it starts
  // anew instead of turning negative.
  if (beginTime_ == 0 || now < beginTime_) beginTime_ = now;
  // The limit is applied in 64 bits, so the cast to int can't overflow after a long pause.
  const int time = static_cast<int>(std::min<std::int64_t>(now - beginTime_, DURATION));
  if (const PaintScope paint; Graphics* const g = paint.Get()) {
    const Ref<Image> image = FindPicture();
    image->CheckUse();
    const bool fullSize = image->GetWidth() == FULL_WIDTH && image->GetHeight() == FULL_HEIGHT;
    fullSize ? DrawPicture(*g, image) : DrawLogo(*g, image, time);
  }
  // The time runs on even when there was nothing to paint on. Testing disposed_ keeps the handler
  // from being called a second time.
  if (time < DURATION || disposed_) return;
  Dispose();
  // Called last, when the old settings are back; no member is used after it.
  if (OnFinishedMethod) OnFinishedMethod();
}

void SplashScreen::DrawPicture(Graphics& g, const Ref<Image>& image) {
  const Canvas& canvas = Canvas::GetInstance();
  // The smaller ratio lets the whole picture fit. A canvas of 960 x 600 gives 0.5, so 960 x 540;
  // on a screen of that size bands of 30 remain above and below.
  const float scale = std::min(static_cast<float>(canvas.GetWidth()) / FULL_WIDTH,
                               static_cast<float>(canvas.GetHeight()) / FULL_HEIGHT);
  const int width = ToInt(scale * FULL_WIDTH), height = ToInt(scale * FULL_HEIGHT);
  const int left = Center().X - width / 2, top = Center().Y - height / 2, right = left + width, bottom = top + height;
  g.DrawScaledImage(image, left, top, width, height, 0, 0, FULL_WIDTH, FULL_HEIGHT);
  // The bands beside it are the stretched edges.
  const int below = Screen::Height() - bottom, beyond = Screen::Width() - right;
  // One row of the source is stretched over the band, which reaches one pixel into the picture so
  // that no gap shows between them.
  if (top > 0) g.DrawScaledImage(image, left, 0, width, top + 1, 0, 0, FULL_WIDTH, 1);
  if (below > 0) g.DrawScaledImage(image, left, bottom - 1, width, below + 1, 0, FULL_HEIGHT - 1, FULL_WIDTH, 1);
  if (left > 0) g.DrawScaledImage(image, 0, top, left, height, 0, 0, 1, FULL_HEIGHT);
  if (beyond > 0) g.DrawScaledImage(image, right, top, beyond, height, FULL_WIDTH - 1, 0, 1, FULL_HEIGHT);
}

void SplashScreen::DrawLogo(Graphics& g, const Ref<Image>& image, int time) {
  // Half the canvas wide, with the proportions kept: at 480 wide, an image of 400 x 100 becomes
  // 120 high.
  const int width = Canvas::GetInstance().GetWidth() / 2, height = Div(width * image->GetHeight(), image->GetWidth());
  // The corner pixel of the logo colours the background, so a logo with a plain border has no
  // visible edge.
  g.FillRect(0, 0, Screen::Width(), Screen::Height(), image->GetARGBPixel(0, 0));
  const int alpha = AlphaAt(time);
  // The two weights add up to 255, so the logo blends with the background just filled in: at 0
  // only the background is seen, at 255 only the logo.
  const RenderModeGuard fade(g, Graphics::OP_ADD, alpha, 255 - alpha);
  g.DrawScaledImage(image, Center().X - width / 2, Center().Y - height / 2, width, height, 0, 0, image->GetWidth(),
                    image->GetHeight());
}

/*
 * Draws sprite buttons for the PC edition and registers their touch areas through a delegate of
 * the calling screen. The three public methods first check that the buttons apply, then pass a
 * Button description to Show, which draws the sign and hands over the scaled area. What a click
 * does travels in the TouchOption. The review button also depends on a stored preference, which
 * its own click sets.
 */
#include "framework/app/SteamInputManager.h"

#include "base/Numbers.h"
#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/forms/SurfaceManagerBase.h"
#include "framework/forms/TouchEvent.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/io/PlayerPrefs.h"
#include "framework/language/Language.h"
#include "framework/resources/Nuvralib.h"

namespace {

constexpr const char* PREF_STEAM_REVIEW = "@STEAM_THANKS";
constexpr const char* CONTROLLER_MAP = "https://games.invalid/xbox/?_lh=";
constexpr const char* PRODUCT_PAGE = "https://pcstore.invalid/app/";

/// A sprite as a button: its middle or corner stands at x, y.
struct Button {
  // DrawSign asks the surface about the same touchValue that Show hands to the delegate. If the
  // two differed, the button would not look pressed.
  int sprite, touchValue, margin;
  float scale;
};
constexpr Button SETTINGS{Nuvralib::BUTTON_GAMEPAD, 20211130, 15, 0.5f};
constexpr Button KEYBOARD{Nuvralib::BUTTON_KEYBOARD, 20220329, 15, 0.5f};
constexpr Button REVIEW{Nuvralib::BUTTON_REVIEW, 20220418, 5, 0.15f};

bool IsAvailable() { return Config::APPLI_TYPE == Config::APPLITYPE_STEAM && Nuvralib::GetResource(); }

void DrawSign(Graphics& g, int x, int y, int id, const Button& button) {
  constexpr float pressedScale = 1.1f;
  constexpr int pressedColor = static_cast<int>(0x80FFFFFF);
  const SurfaceBase* const surface = SurfaceManagerBase::GetCurrentSurface();
  const bool pressed = surface && surface->CheckTouch(id, button.touchValue);
  // A pressed button grows by a tenth, for example from 0.5 to 0.55, and is tinted as well.
  const float scale = pressed ? button.scale * pressedScale : button.scale;
  const MatrixGuard matrix(g, Matrix::Scale(scale, scale));
  const BlendModeGuard light(g, pressed ? Graphics::BLEND_COLOR : Graphics::BLEND_NONE, pressedColor);
  Nuvralib::GetSeb(button.sprite)->Draw(g, static_cast<float>(x), static_cast<float>(y), 0, Seb::ALL_LAYERS);
}

void Show(Graphics& g, int x, int y, int id, const SteamInputManager::AddTouchDelegate& method, const Button& button,
          TouchOption option) {
  // Restores the graphics state on return, including the origin pushed next.
  const StateGuard state(g);
  g.PushOrigin(0, 0);
  DrawSign(g, x, y, id, button);
  const Rect area = Nuvralib::GetSeb(button.sprite)->GetBRect(0, 0);
  // Uses the unpressed scale, so the touch area doesn't change under the finger. At 0.5 a box with
  // X -40 and width 80 becomes x - 20 and width 40.
  const auto scaled = [&](int length) { return ToInt(static_cast<float>(length) * button.scale); };
  option.Margin(button.margin, button.margin, button.margin, button.margin);
  method(g, id, x + scaled(area.X), y + scaled(area.Y), scaled(area.Width), scaled(area.Height), button.touchValue,
         std::move(option));
}

/// An area that does something when it is clicked.
TouchOption OnClick(std::function<void()> action, int flag = 0) {
  // The action is moved into the handler because it outlives this call. Other touch events are
  // ignored.
  return TouchOption::Create(flag).OnTouchEvent([action = std::move(action)](const TouchEvent& event) {
    if (event.type == TouchEvent::TYPE_CLICK) action();
  });
}

void OpenReview() {
  // Stored and saved before the browser opens, so the button stays away even if the program is
  // left from there.
  PlayerPrefs::SetInt(PREF_STEAM_REVIEW, 1);
  PlayerPrefs::Save();
  Canvas::GetInstance().OpenBrowser(PRODUCT_PAGE + Config::MAINPRODUCT_ID);
}

}  // namespace

void SteamInputManager::DrawButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method) {
  constexpr int hintId = 24, hintDistance = 14;
  if (!IsAvailable()) return;
  // The empty option has no click handler; the screen that registers the area has to react to it.
  Show(g, x, y, id, method, SETTINGS, {});
  const float scale = IApplication::GetCurrentApp().GetScaleRatio(false) / 100;
  // The hint stands 14 units left of and above the button, converted to pixels: at a ratio of 200,
  // x = 114 gives 200.
  const auto toPixels = [scale](int units) { return ToInt(scale * static_cast<float>(units - hintDistance)); };
  Canvas::GetInstance().Hints().Show(Joystick::ZL, toPixels(x), toPixels(y), hintId, 100);
}

void SteamInputManager::DrawKeyboardButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method) {
  if (!IsAvailable()) return;
  // Captures nothing, so the language is read at the click and not when the button is drawn.
  const auto openMap = [] {
    Canvas::GetInstance().OpenBrowser(CONTROLLER_MAP + Language::GetLanguageCode() + "#controlmap");
  };
  Show(g, x, y, id, method, KEYBOARD, OnClick(openMap));
}

void SteamInputManager::DrawReviewButton(Graphics& g, int x, int y, float scale, int anchor, int id,
                                         const AddTouchDelegate& method, Joystick::Buttons button) {
  constexpr int hintScale = 67;
  if (!IsAvailable() || PlayerPrefs::GetInt(PREF_STEAM_REVIEW) == 1) return;
  // A copy, since the shared constant must keep its base scale. With scale 2 it becomes 0.3.
  Button review = REVIEW;
  review.scale *= scale;
  const Rect area = Nuvralib::GetSeb(review.sprite)->GetBRect(0, 0);
  const int halfWidth = ToInt(review.scale * static_cast<float>(area.Width / 2));
  const int halfHeight = ToInt(review.scale * static_cast<float>(area.Height / 2));
  // Moves the given edge to the button's middle. At 0.3 an area 401 wide is halved to 200 in
  // integers and gives 60, so x = 100 becomes 160. Without a flag for an axis the coordinate is
  // taken as the middle.
  if (anchor & Graphics::ANCHOR_LEFT) x += halfWidth;
  if (anchor & Graphics::ANCHOR_RIGHT) x -= halfWidth;
  if (anchor & Graphics::ANCHOR_TOP) y += halfHeight;
  if (anchor & Graphics::ANCHOR_BOTTOM) y -= halfHeight;
  Show(g, x, y, id, method, review,
       OnClick(OpenReview, TouchOption::FLAG_MAX_PRIORITY).Button(button, 0, 0, 0, hintScale));
  // Puts the hint at the upper right corner of the sprite's box, after x and y were shifted for
  // the anchor.
  Joystick::ShowButton(g, button, static_cast<float>(x) + review.scale * static_cast<float>(area.Right()),
                       static_cast<float>(y) + review.scale * static_cast<float>(area.Y), hintScale);
}

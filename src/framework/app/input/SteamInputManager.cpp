/*
 * Draws touchable buttons for Steam builds: one for the pad's settings, one for the keyboard's
 * controls and one that asks for a review. Each Draw method hands a ScreenButton to Show, which
 * draws the sprite and registers its touch area through the caller's delegate. Touches come back
 * to the handlers here, which open pages or, for developers, a list of achievements. The last part
 * adapts pictures of controller buttons to a light ground.
 */
#include "framework/app/input/SteamInputManager.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/StockScreens.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/language/Language.h"
#include "framework/runtime/JSystem.h"

namespace {

constexpr const char* PRODUCT_PAGE = "https://pcstore.invalid/app/";

/// A sprite as a button, and the sprite whose outline can be touched.
struct ScreenButton {
  // touchValue goes both to the delegate and to CheckTouch. The two must agree, or a button won't
  // look pressed.
  int sprite, areaSprite, touchValue, margin;
  float scale;

  // The outline as seen from the sprite's own origin and before scaling, so X and Y may be
  // negative. Needs the loaded sprites, see IsAvailable.
  Rect Area() const { return Nuvralib::seb()[areaSprite]->GetBRect(0, 0); }
  int Scaled(int length) const { return ToInt(scale * static_cast<float>(length)); }
};
constexpr ScreenButton SETTINGS{Nuvralib::BUTTON_GAMEPAD, Nuvralib::BUTTON_GAMEPAD, 20211130, 15, 0.5f};
constexpr ScreenButton KEYBOARD{Nuvralib::BUTTON_KEYBOARD, Nuvralib::BUTTON_GAMEPAD, 20220329, 15, 0.5f};
constexpr ScreenButton REVIEW{Nuvralib::BUTTON_REVIEW, Nuvralib::BUTTON_REVIEW, 20220418, 5, 0.15f};

// One clock for the settings and the keyboard button, started whenever a touch enters either of
// them.
std::int64_t downButtonTime = 0;

// The Draw methods ask this first, because the sprites and their outlines exist only with the
// resource.
bool IsAvailable() { return Config::APPLI_TYPE == Config::APPLITYPE_STEAM && Nuvralib::resource; }

void DrawSign(Graphics& g, int x, int y, int id, const ScreenButton& button) {
  constexpr float pressedScale = 1.1f;
  constexpr int pressedColor = static_cast<int>(0x80FFFFFF);
  const SurfaceBase* const surface = SurfaceManagerBase::GetCurrentSurface();
  const bool pressed = surface && surface->CheckTouch(id, button.touchValue);
  // Only the picture grows, from 0.5 to 0.55 for instance. Show keeps the touch area at the normal
  // scale, so it doesn't change under the finger.
  const float scale = pressed ? button.scale * pressedScale : button.scale;
  const MatrixGuard matrix(g, Matrix::Scale(scale, scale));
  const BlendModeGuard light(g, pressed ? Graphics::BLEND_COLOR : Graphics::BLEND_NONE, pressedColor);
  Nuvralib::resource->DrawSeb(g, static_cast<float>(x), static_cast<float>(y), button.sprite);
}

void Show(Graphics& g, int x, int y, int id, const SteamInputManager::AddTouchDelegate& method,
          const ScreenButton& button, TouchOption option) {
  const StateGuard state(g);
  g.PushOrigin(0, 0);
  DrawSign(g, x, y, id, button);
  const Rect area = button.Area();
  option.Margin(button.margin, button.margin, button.margin, button.margin);
  // An outline that begins at -100 and is 200 wide, at scale 0.5 and x = 300, gives an area from
  // 250 that is 100 wide.
  method(g, id, x + button.Scaled(area.X), y + button.Scaled(area.Y), button.Scaled(area.Width),
         button.Scaled(area.Height), button.touchValue, std::move(option));
}

/// Leads a developer to the list of achievements.
void WatchLongPress(const TouchEvent& event) {
  // Works in debug mode only. A touch that entered at 10000 opens the list from 13001 on, if it is
  // still held.
  constexpr int holdMillis = 3000;
  if (!Config::DEBUG) return;
  const std::int64_t now = JSystem::CurrentTimeMillis();
  if (event.type == TouchEvent::TYPE_ENTER) downButtonTime = now;
  if (event.type != TouchEvent::TYPE_ON || now - downButtonTime <= holdMillis) return;
  // Restarts the clock; without this, each further event of the same touch would push the screen
  // again.
  downButtonTime = now;
  FormManagerBase* const manager = FormManagerBase::GetInstance();
  if (manager && StockScreens::trophyManagement) manager->Push(StockScreens::trophyManagement());
}

void OnKeyboardButton(const TouchEvent& event) {
  // Has to see each event, so it stands before the return that lets only clicks pass.
  WatchLongPress(event);
  if (event.type != TouchEvent::TYPE_CLICK) return;
  Canvas::GetInstance().OpenBrowser(Config::HOST_SITE + "/xbox/?_lh=" + Language::GetLanguageCode() + "#controlmap");
}

void OnReviewButton(const TouchEvent& event) {
  if (event.type != TouchEvent::TYPE_CLICK) return;
  // The click itself counts as the review. The state hides the button from the next drawing on,
  // and the saved preference keeps it hidden after a restart.
  SteamInputManager::steamThanksState_ = 1;
  PlayerPrefs::SetInt(SteamInputManager::PREF_STEAM_REVIEW, 1);
  PlayerPrefs::Save();
  Canvas::GetInstance().OpenBrowser(PRODUCT_PAGE + Config::MAINPRODUCT_ID);
}

}  // namespace

// The buttons on the screen

void SteamInputManager::DrawButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method) {
  constexpr int hintId = 24, hintDistance = 14;
  if (!IsAvailable()) return;
  Show(g, x, y, id, method, SETTINGS, TouchOption::Create().OnTouchEvent(WatchLongPress));
  const float scale = IApplication::GetCurrentApp().GetScaleRatio(false);
  // The scale ratio is a percentage: at 200, an x of 64 gives (64 - 14) * 200 / 100 = 100 pixels.
  const auto toPixels = [scale](int units) { return ToInt(scale * static_cast<float>(units - hintDistance) / 100); };
  Canvas::GetInstance().SetJoystickButtonDraw(Joystick::ZL, toPixels(x), toPixels(y), hintId, 100);
}

void SteamInputManager::DrawKeyboardButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method) {
  if (IsAvailable()) Show(g, x, y, id, method, KEYBOARD, TouchOption::Create().OnTouchEvent(OnKeyboardButton));
}

void SteamInputManager::DrawReviewButton(Graphics& g, int x, int y, float scale, int anchor, int id,
                                         const AddTouchDelegate& method, Joystick::Buttons button) {
  constexpr int hintScale = 67;
  if (!IsAvailable()) return;
  // -1 means not read yet, so the preferences are asked here instead of in each frame.
  if (steamThanksState_ == -1) steamThanksState_ = PlayerPrefs::GetInt(PREF_STEAM_REVIEW);
  if (steamThanksState_ == 1) return;

  ScreenButton review = REVIEW;
  // Scaling the copy makes the anchor, the touch area and the button sign below follow the same
  // size.
  review.scale *= scale;
  const Rect area = review.Area();
  // The sprite is placed by its middle, so an anchor at an edge moves it by half its size. With an
  // outline 400 wide at scale 0.15, ANCHOR_LEFT turns x = 100 into 130.
  if (anchor & Graphics::ANCHOR_LEFT) x += review.Scaled(area.Width / 2);
  if (anchor & Graphics::ANCHOR_RIGHT) x -= review.Scaled(area.Width / 2);
  if (anchor & Graphics::ANCHOR_TOP) y += review.Scaled(area.Height / 2);
  if (anchor & Graphics::ANCHOR_BOTTOM) y -= review.Scaled(area.Height / 2);
  TouchOption option = TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY);
  Show(g, x, y, id, method, review, option.Button(button, 0, 0, 0, hintScale).OnTouchEvent(OnReviewButton));
  if (Config::FRAMEWORK) return;

  const StateGuard state(g);
  // The guard inside Show has ended by now, so the origin has to be pushed again for the sign at
  // the upper right corner.
  g.PushOrigin(0, 0);
  Joystick::ShowButton(g, button, static_cast<float>(x + review.Scaled(area.Right())),
                       static_cast<float>(y + review.Scaled(area.Y)), hintScale);
}

void SteamInputManager::DrawReviewButton(Graphics& g, int x, int y, int anchor, int id, const AddTouchDelegate& method,
                                         Joystick::Buttons button) {
  DrawReviewButton(g, x, y, 1, anchor, id, method, button);
}

// Gives the whole texture that holds the right click sprite, whichever button is asked for, and
// null while the resource isn't loaded.
Ref<Image> SteamInputManager::GetMouseButtonImage(int /*button*/) {
  if (!Nuvralib::resource) return nullptr;
  return Nuvralib::img()[Nuvralib::seb()[Nuvralib::RIGHT_CLICK]->GetSprite(0, 0).TexId];
}

// The store's controllers

SteamInputManager::Button SteamInputManager::Buttons::Up{"Up"}, SteamInputManager::Buttons::Down{"Down"},
    SteamInputManager::Buttons::Left{"Left"}, SteamInputManager::Buttons::Right{"Right"},
    SteamInputManager::Buttons::SoftL{"L"}, SteamInputManager::Buttons::SoftR{"R"},
    SteamInputManager::Buttons::TriggerL{"TriggerL"}, SteamInputManager::Buttons::TriggerR{"TriggerR"},
    SteamInputManager::Buttons::Start{"Start"}, SteamInputManager::Buttons::Option{"Option"},
    SteamInputManager::Buttons::Select{"A"}, SteamInputManager::Buttons::Back{"B"}, SteamInputManager::Buttons::X{"X"},
    SteamInputManager::Buttons::Y{"Y"}, SteamInputManager::Buttons::StickL{"StickL"},
    SteamInputManager::Buttons::StickR{"StickR"};

// Inverts a picture that is nearly white throughout, which would be lost on a light ground. A
// single visible pixel with a channel below 230 leaves the picture as it is, so pure red counts as
// dark. Calling it twice does no harm: inverted pixels are at most 25 and stop the second run.
void SteamInputManager::Button::CreateVisibility(Image& image) {
  constexpr int colorBits = 0xFFFFFF, nearWhite = 230;
  // Looks at the bits above the colour, the alpha: fully transparent pixels neither count nor
  // change.
  const auto isSeen = [](int pixel) { return (pixel & ~colorBits) != 0; };
  const auto isDark = [](int pixel) {
    return std::min({pixel >> 16 & 255, pixel >> 8 & 255, pixel & 255}) < nearWhite;
  };
  std::vector<int> pixels = image.GetARGBPixels(0, 0, image.GetWidth(), image.GetHeight());
  if (std::ranges::any_of(pixels, [&](int pixel) { return isSeen(pixel) && isDark(pixel); })) return;
  for (int& pixel : pixels) {
    // Flips the colour and keeps the alpha: 0xFFFFFFFF becomes 0xFF000000, and 0x80F0F0F0 becomes
    // 0x800F0F0F.
    if (isSeen(pixel)) pixel ^= colorBits;
  }
  image.SetARGBPixels(0, 0, image.GetWidth(), image.GetHeight(), pixels);
}

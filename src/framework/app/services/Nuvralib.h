#pragma once

#include "base/Ref.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "resources/ResNuvralib.h"

class Graphics;

/// The framework's own pictures: buttons, windows and signs of its screens. Their numbers are constants of this class.
class Nuvralib : public ResNuvralib {
 public:
  // Layers of SCREEN_CURSOR
  static constexpr int SCREEN_CURSOR_WINDOW = 0, SCREEN_CURSOR_FINGER = 1, SCREEN_CURSOR_NUVRAKUN = 2,
                       SCREEN_CURSOR_NUVRAKUN_PS4 = 3;

  /// Called by the application at start.
  static void Load();
  /// Null before, and when it can't be loaded: then what follows throws, and the drawing operations draw nothing.
  static inline Ref<ResourceManager> resource;
  static const Array<Ref<Seb>>& seb() { return resource->seb; }
  static const Array<Ref<Image>>& img() { return resource->img; }
  static const Array<Ref<SoundBase>>& sound() { return resource->sound; }

  /// The turning wheel, in the middle of the surface or at x, y, with a dark plate behind it.
  static void DrawConnectingAnim(Graphics& g, bool background);
  static void DrawConnectingAnim(Graphics& g, int x, int y, bool background);
  // Buttons with a touch area, which open a page of our site
  static void DrawPrivacyPolicy(Graphics& g, int x, int y, int anchor);
  static void DrawPrivacyPolicy(Graphics& g, int x, int y, int touchId, int anchor);
  /// Only where the law asks for it, and for developers. `style` 0: wide; 1: small.
  static void DrawCurrencyPolicy(Graphics& g, int x, int y, int style, int anchor);
  static void DrawCurrencyPolicy(Graphics& g, int x, int y, int style, int touchId, int anchor);
  // The sign of saving; with `scaling` it grows with the display.
  static void SetAutoSavePosition(int x, int y);
  static void DrawAutoSaveAnim(Graphics& g, bool background, bool scaling);
  /// The sign of a controller's button. With `autoKeyReverse` 0 and 1 are what confirms and cancels there.
  static void DrawButtons(Graphics& g, int x, int y, int buttonFrame, int layer, bool autoKeyReverse,
                          bool force = false);
  static void DrawNewText(Graphics& g, float x, float y, int frame, float scale);
  /// The ripple where the screen was touched.
  static void DrawTouchEffect(Graphics& g, float x, float y, int frame, int maxFrame);

  /// Drawing a button's sign tells the current screen that the button acts there.
  static bool AutoCancelJoystick;

  // The sprites by name
  static const Ref<Seb>& ButtonLanguage() { return seb()[BUTTON_LANGUAGE]; }
  static const Ref<Seb>& ConnectingBg() { return seb()[CONNECTING_BG]; }
  static const Ref<Seb>& ConnectingAnim() { return seb()[CONNECTING_ANIM]; }
  static const Ref<Seb>& Balloon() { return seb()[BALLOON]; }
  static const Ref<Seb>& ButtonCancel() { return seb()[BUTTON_CANCEL]; }
  static const Ref<Seb>& Ranking() { return seb()[RANKING]; }
  static const Ref<Seb>& Linked() { return seb()[LINKED]; }
  static const Ref<Seb>& Unlinked() { return seb()[UNLINKED]; }
  static const Ref<Seb>& SafeareaBg() { return seb()[SAFEAREA_BG]; }
  static const Ref<Seb>& IPhoneX() { return seb()[IPHONEX]; }
  static const Ref<Seb>& ScreenCursor() { return seb()[SCREEN_CURSOR]; }
  static const Ref<Seb>& ButtonMigration() { return seb()[BUTTON_MIGRATION]; }
  static const Ref<Seb>& DataTransfer() { return seb()[DATA_TRANSFER]; }
  static const Ref<Seb>& ButtonsSwitch() { return seb()[BUTTONS_SWITCH]; }
  static const Ref<Seb>& Window() { return seb()[WINDOW]; }
  static const Ref<Seb>& PrivacyPolicy() { return seb()[PRIVACY_POLICY]; }
  static const Ref<Seb>& CurrencyPolicy() { return seb()[CURRENCY_POLICY]; }
  static const Ref<Seb>& AutoSave() { return seb()[AUTO_SAVE]; }
  static const Ref<Seb>& Nuvrakun() { return seb()[NUVRAKUN]; }
  static const Ref<Seb>& ButtonsPs4() { return seb()[BUTTONS_PS4]; }
  static const Ref<Seb>& Emoji() { return seb()[EMOJI]; }
  static const Ref<Seb>& NewText() { return seb()[NEW]; }
  static const Ref<Seb>& SteamBg() { return seb()[STEAM_BG]; }
  static const Ref<Seb>& ButtonGamePad() { return seb()[BUTTON_GAMEPAD]; }
  static const Ref<Seb>& Splash() { return seb()[SPLASH]; }
  static const Ref<Seb>& ButtonKeyboard() { return seb()[BUTTON_KEYBOARD]; }
  static const Ref<Seb>& ButtonReview() { return seb()[BUTTON_REVIEW]; }
  static const Ref<Seb>& RightClick() { return seb()[RIGHT_CLICK]; }
  static const Ref<Seb>& ButtonStorageDelete() { return seb()[BUTTON_STORAGE_DELETE]; }
  static const Ref<Seb>& ButtonsXbox() { return seb()[BUTTONS_XBOX]; }
  static const Ref<Seb>& Review() { return seb()[REVIEW]; }
};

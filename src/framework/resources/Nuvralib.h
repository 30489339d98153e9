#pragma once

#include "base/Ref.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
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
  /// Null before.
  static const Ref<ResourceManager>& GetResource() { return resource_; }
  /// By number: GetSeb(Nuvralib::WINDOW).
  static const Ref<Seb>& GetSeb(int number) { return resource_->seb[number]; }
  static const Ref<Image>& GetImage(int number) { return resource_->img[number]; }

  /// The turning wheel, in the middle of the surface or at x, y, with a dark plate behind it.
  static void DrawConnectingAnim(Graphics& g, bool background);
  static void DrawConnectingAnim(Graphics& g, int x, int y, bool background);
  // Buttons with a touch area, which open a page of the maker
  static void DrawPrivacyPolicy(Graphics& g, int x, int y, int anchor, int touchId = 3);
  static void DrawCurrencyPolicy(Graphics& g, int x, int y, int style, int anchor, int touchId = 3);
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

 private:
  static Ref<ResourceManager> resource_;
};

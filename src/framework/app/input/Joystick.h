#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

class FormBase;
class Graphics;

/// What screens know of a pad: the signs of its buttons beside their controls, and its keys. Scales are percent.
class Joystick {
 public:
  enum Buttons : int { None = -1, A = 0, B = 1, X = 2, Y = 3, L = 6, R = 7, ZL = 8, ZR = 9 };

  /// Signs are shown while the player uses a pad.
  static bool IsShown();
  static void ShowButton(Graphics& g, Buttons button, float x, float y, int scaleRatio = 100);
  /// Fades with the use of the button.
  static void ShowFadeButton(Graphics& g, Buttons button, float x, float y, int registerId, int scaleRatio = 100);
  /// Only the first time that a player sees this screen.
  static void ShowOnceButton(Graphics& g, Buttons button, float x, float y, const std::string& key,
                             int scaleRatio = 100);
  /// ZL and ZR on both sides of something that is `width` wide.
  static void ShowOnceButtonZLZR(Graphics& g, float x, float y, float width, const std::string& key,
                                 int scaleRatio = 100);

  // The signs that a player sees once in the life of the game, kept in the preferences
  struct OnceButton {
    Buttons button_ = None;
    std::string key_;  // with the screen's name in front
    bool visible_ = true;
    std::optional<std::weak_ptr<FormBase>> form_;  // on which it was first asked for in this run
    int lastDrawFrame_ = 0;
  };
  static constexpr const char* ONCEBUTTON_PREF_KEY = "@ONCE_BUTTONS2";
  static std::vector<OnceButton>& GetOnceButtons();
  static void SaveOnceButtons();
  /// In each drawing, before the screens: signs that were seen go for good.
  static void UpdateOnceButtons();
  /// All are shown again.
  static void ResetOnceButtons();

  static bool CheckKeyPulse(Buttons button);
  static bool CheckKeyState(Buttons button);
  static bool CheckKeyRepeat(Buttons button);

  /// Showing a sign takes the button's usual key from the form for a moment.
  static inline bool AutoDisplayAssign = false;

 private:
  static inline std::optional<std::vector<OnceButton>> onceButtons_;  // read at the first use
};

#pragma once

#include <string>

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

  static bool CheckKeyPulse(Buttons button);
  static bool CheckKeyState(Buttons button);
  static bool CheckKeyRepeat(Buttons button);

  /// Showing a sign takes the button's usual key from the form for a moment.
  static inline bool AutoDisplayAssign = false;
};

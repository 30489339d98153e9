#pragma once

#include <functional>

#include "base/Ref.h"
#include "framework/app/Joystick.h"
#include "framework/forms/TouchComponent.h"

class Graphics;

/// Buttons that only the edition for PCs shows; on phones nothing is drawn. The calling screen registers their areas in
/// its own way.
class SteamInputManager {
 public:
  using AddTouchDelegate = std::function<Ref<TouchComponent>(Graphics& g, int id, int x, int y, int width, int height,
                                                             int value, TouchOption option)>;

  /// Settings of the controller.
  static void DrawButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method);
  /// Opens the list of keys.
  static void DrawKeyboardButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method);
  /// Asks for a review until it was clicked once.
  static void DrawReviewButton(Graphics& g, int x, int y, float scale, int anchor, int id,
                               const AddTouchDelegate& method, Joystick::Buttons button = Joystick::None);
};

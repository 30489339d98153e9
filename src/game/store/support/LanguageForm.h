#pragma once

#include <functional>
#include <string>

#include "game/screens/MyFormBase.h"

/// Lets the player choose the language. It draws nothing itself: the choice is a panel of the platform.
class LanguageForm : public MyFormBase {
 public:
  static constexpr int FORMID_LANGUAGE = 908;

  // The button that opens it, on another screen. `callback` runs after a switch of language.
  /// At a corner or an edge of the view.
  static void DrawButton(Graphics& g, std::function<void()> callback, int anchor);
  static void DrawButton(Graphics& g, int x, int y, std::function<void()> callback);
  /// For that screen's OnTouchEvent. False when the event was the button's.
  static bool OnButtonTouchEvent(const TouchEvent& e);

  LanguageForm();
  std::string GetTypeName() const override { return "LanguageForm"; }
  bool Init() override;
  bool Update() override;
  bool CheckMainWindow() const override { return false; }

 private:
  static inline std::function<void()> callback_;  // of the button that was drawn last
};

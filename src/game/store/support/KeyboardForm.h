#pragma once

#include <optional>
#include <string>

#include "game/screens/MyFormBase.h"

/// Asks for one text in the game's text panel, and closes. Its opener then reads the public fields.
class KeyboardForm : public MyFormBase {
 public:
  static constexpr int FORMID_KEYBOARD = 910;

  static Ref<KeyboardForm> MakeKeyboardForm(int inputID, std::string title, std::string text, int maxLength);
  KeyboardForm() : MyFormBase(FORMID_KEYBOARD) {}
  std::string GetTypeName() const override { return "KeyboardForm"; }
  bool Init() override;
  bool Update() override;

  int inputID_ = -1;                       // the opener's own tag
  std::optional<std::string> resultText_;  // the default text when the player went back; none while it is open
  bool isChange_ = false;                  // the player confirmed, if only the default text

 private:
  std::string title_, text_;
  int maxLength_ = 0;
  bool hasAsked_ = false;
};

#pragma once

#include <string>

#include "game/screens/MyFormBase.h"

/// The title screen: plays the intro, then continues the saved game or starts a new one and hands over to the office.
class TitleForm : public MyFormBase {
 public:
  static constexpr int STATE_FADE_IN = 0, STATE_WAIT = 1, STATE_NORMAL = 2, STATE_FADE_OUT = 3, STATE_READY_TO_GAME = 4;
  static constexpr int MENU_START = 0, MENU_FRIEND = 1;
  /// The entries show from this frame of the intro on.
  static constexpr int MENU_HIDE_FRAME = 80;

  TitleForm();
  std::string GetTypeName() const override { return "TitleForm"; }

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;
  bool OnTouchEvent(const TouchEvent& e) override;

  /// Loads the game save or one of its copies. False after pushing a dialog that says why not.
  bool ContinueGame();

  int state_ = STATE_FADE_IN;
  int selMenu_ = MENU_START;
};

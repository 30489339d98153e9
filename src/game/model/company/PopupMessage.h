#pragma once

#include <string>

#include "base/Ref.h"

class TextLayout;

/// An entry of the company's queue of messages in the blue bar. The queue is saved with the game.
struct PopupMessage {
  std::string text;
  Ref<TextLayout> layout;
  int start = 0;  // frame counter
  int id = 0;     // POPUP_ASSIST or POPUP_EQUIP
  int scrollV = 0;
  int equip = -1;  // id of the furniture row
  int bonusParamOffsetY = 11;
};

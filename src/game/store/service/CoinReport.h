#pragma once

#include <string>

#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/Lib.h"

class Graphics;
class ResourceManager;

/// The animated window that reports coins that have arrived. Its screen keeps the frame counter.
class CoinReport {
 public:
  static constexpr int MAKET_ITEM_GET_END_FRAME = 25;   // the message begins to show
  static constexpr int MAKET_ITEM_GET_END_FRAME2 = 50;  // it can be closed

  /// Once an update.
  static void Advance(int& frame);
  /// True when the player has closed it. A press before its end only finishes the animation.
  static bool TakePress(MyFormBase& screen, int& frame);
  /// With the set "billing.dat", in the 240 x 240 area of a window. A tap anywhere is the select key. `coin` is
  /// the place of the coin in the window's box.
  static MyFormBase::WindowLayout Draw(Graphics& g, MyFormBase& form, ResourceManager& set, const std::string& goods,
                                       int frame, Lib::Position coin = {24, 15});
};

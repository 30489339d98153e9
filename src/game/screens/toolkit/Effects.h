#pragma once

#include "base/Array.h"
#include "game/screens/toolkit/EffectKind.h"

class Graphics;

/// Short-lived effects that all screens share: sparkles, flying coins, rain. The running screen advances and draws
/// them. Their kinds are in EffectKind.h.
class Effects {
 public:
  struct Effect {
    effects::Record record;
    int formId;  // of the screen that added it: the office's effects wait under a sub-screen
  };

  void AddEffect(effects::Record effect, int formId);
  /// Places and speeds in 1/4096 pixel.
  void AddPowerUpSuccessEffect(int x, int y, int vx, int vy, int frame, int formId);
  /// The points start at (nx, ny) and fly to (tx, ty); all in pixels.
  void AddCrackEggEffect(int x, int y, int vx, int vy, int nx, int ny, int tx, int ty, int num, int eggType,
                         int formId);
  void AddJumpItemEffect(int x, int y, int floor, int formId);
  void AddJumpNumberEffect(int value, int x, int y, int seb);

  void UpdateEffect();
  void DrawEffect(Graphics& g);

  void RemoveEffect(int index);
  /// First pays the money that is still flying. The form id does not narrow it.
  void RemoveAllEffects();
  void RemoveAllEffects(int /*removeFormId*/) { RemoveAllEffects(); }

  Array<Effect> effects_;

 private:
  struct HoppingDigit {
    int value, x, y0, y, vy;
    int frame;  // -1 until it starts
  };
  struct HoppingNumber {
    Array<HoppingDigit> digits;
    int offsetY, seb;

    void Advance();
  };

  /// The newest balls of light move toward the front of the list, so that lower ones are drawn later.
  void SortInspirations();
  /// False when the effect has ended.
  bool AdvanceEffect(int index);

  Array<HoppingNumber> numberEffects_;
};

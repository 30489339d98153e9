#pragma once

#include "base/Array.h"

class Graphics;

/// Short-lived effects that all screens share: sparkles, flying coins, rain. The running screen advances and draws
/// them. A record is a row of ints whose meaning depends on its kind.
class Effects {
 public:
  // The fields with which most records begin
  static constexpr int EFFECT_TYPE = 0, EFFECT_X = 1, EFFECT_Y = 2, EFFECT_SEB = 3, EFFECT_FRAME = 4, EFFECT_END = 5;

  static constexpr int EFFECT_TYPE_POWER_UP_SUCCESS = 0, EFFECT_TYPE_FIRE_FLOWER = 1, EFFECT_TYPE_HIT = 2,
                       EFFECT_TYPE_ADD_IDEA_POINT = 3, EFFECT_TYPE_CRACK_EGG = 4, EFFECT_TYPE_JUMP_ITEM = 5,
                       EFFECT_TYPE_INSPIRATION = 6, EFFECT_TYPE_COUNT_UP_NUMBER = 7, EFFECT_TYPE_DESTROY_EXPLOSION = 8,
                       EFFECT_TYPE_FUKIDASHI = 9, EFFECT_TYPE_ITEM_THROW_KIRAKIRA = 19,
                       EFFECT_TYPE_TREASURE_BOX_GET = 21, EFFECT_TYPE_SHOCK_WAVE = 23, EFFECT_TYPE_RAIN = 24,
                       EFFECT_TYPE_JUMP_NUMBER2 = 25, EFFECT_TYPE_GENRE_ICON = 26, EFFECT_TYPE_VORTEX = 27,
                       EFFECT_TYPE_ROLL_MONEY = 28, EFFECT_TYPE_PRICE = 29, EFFECT_TYPE_ROCKET_FIRE_WORK = 30,
                       EFFECT_TYPE_KIRAKIRA_FLY = 31, EFFECT_TYPE_COST_MAX_UP = 32, EFFECT_TYPE_BILLING_MONEY = 33,
                       EFFECT_TYPE_BILLING_MONEY_BLUR = 34, EFFECT_TYPE_STOCK_MAX_UP = 35, EFFECT_TYPE_TOAST = 36;

  struct Effect {
    Array<int> record;
    int formId;  // of the screen that added it: the office's effects wait under a sub-screen
  };

  void AddEffect(Array<int> effect, int formId);
  void AddEffect(int type, int x, int y, int seb, int formId);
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

#pragma once

#include <string>

#include "base/Array.h"
#include "game/screens/MyFormBase.h"

/// The money tower, a toy that nothing in the game opens: pull back from the thrower and let go to stack coins.
class MiniGameForm : public MyFormBase {
 public:
  static constexpr int FORMID_MINI_GAME = 1000;
  static constexpr int ROLL_MONEY_MAX_NUM = 1024;
  /// What a coin is worth: centimetres in a stack, and tens of thousands of yen.
  static constexpr int ROLL_MONEY_HEIGHT = 1, ROLL_MONEY_PRICE = 100;

  MiniGameForm() : MyFormBase(FORMID_MINI_GAME) {}
  std::string GetTypeName() const override { return "MiniGameForm"; }

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool OnTouchEvent(const TouchEvent& e) override;
  void OnTouchCamera(int type, int value, const TouchEvent& e);
  /// Nothing happens while all coins are in use.
  void LaunchRollMoney(int x, int y, float vx, float vy);

  int height_ = 0;
  int amount_ = 0, total_ = 0;  // money stacked and thrown
  int combo_ = 0;               // coins landed since the last was lost

 private:
  struct Character {
    int x_ = 0, y_ = 0;
    int frame_ = 0;
    int frame2_ = -1;  // updates left in the throwing pose
  };
  /// A coin.
  struct GameObject {
    enum State { STATE_WAIT, STATE_FLY, STATE_LANDING, STATE_EXPLOSION };
    float x_ = 0, y_ = 0, vx_ = 0, vy_ = 0;
    State state_ = STATE_WAIT;
    int frame_ = 0;  // of the explosion
  };

  void StartBurst();
  /// One throw, away from the finger.
  void LaunchRollMoney();
  void Fly(GameObject& coin);
  void Explode(GameObject& coin);
  void TryToStack(GameObject& coin);
  void Land(GameObject& coin, float y);
  void AddFlash(const GameObject& coin, int seb);
  void DrawWorld(Graphics& g);
  void DrawCounters(Graphics& g);

  Character character_;
  Array<GameObject> rollMoney_;          // a pool that keeps its size
  Array<GameObject*> topRollMoneyList_;  // the top coin of each stack
  int cameraY_ = 0;
  bool isDrag_ = false;
  int shotCount_ = 0;  // updates left of a burst
};

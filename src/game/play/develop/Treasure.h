#pragma once

#include <span>

#include "base/Ref.h"

class Graphics;

/// A box that dropped in the development battle, on its way to the chest.
class Treasure {
 public:
  // What a box holds, and what its value is then
  static constexpr int TYPE_MONEY = 0;            // the amount
  static constexpr int TYPE_RESUME = 1;           // a staff row
  static constexpr int TYPE_ITEM = 2;             // an item row
  static constexpr int TYPE_COIN = 3;             // 1
  static constexpr int TYPE_MEETING = 4;          // an idea row
  static constexpr int TYPE_HELPER = 5;           // a helper row
  static constexpr int TYPE_SPEED_DEVELOP = 6;    // 1
  static constexpr int TYPE_MEETING_POINT = 7;    // the points
  static constexpr int TYPE_SPECIAL_COMMAND = 8;  // the kind of release option
  static constexpr int TYPE_IDEA_PIECE = 9;       // an item row
  static constexpr int TYPE_END = 10;

  static constexpr int STATE_MOVE_TO_LIST = 0, STATE_ON_LIST = 1, STATE_MOVE_TO_TREASURE_BOX = 2;

  static constexpr int FLAG_DRAW_RANK = 1, FLAG_NO_RANK = 2;
  static constexpr int FLAG_DRAW_TREASURE = 4;  // the contents instead of the box
  static constexpr int FLAG_DRAW_PLUS_ONE = 8;  // the badge of a skill that raised the rank

  // The fields of a treasure record, the form in which boxes are stored. It may end after the rank.
  static constexpr int TREASURE_TYPE = 0, TREASURE_VALUE = 1, TREASURE_RANK = 2, TREASURE_DRAW = 3, TREASURE_X = 4,
                       TREASURE_Y = 5, TREASURE_END = 6;

  static Ref<Treasure> CreateTreasure(int type, int rank, int value, int state, int flag);

  void ChangeState(int state) { state_ = state; }
  int GetTypeA() const { return type_; }
  int GetRank() const { return rank_; }
  int GetValue() const { return value_; }
  int GetState() const { return state_; }

  void Draw(Graphics& g) const { Draw(g, x_, y_); }
  void Draw(Graphics& g, int x, int y) const;
  /// Draws a treasure record.
  static void DrawTreasure(Graphics& g, std::span<const int> treasure, int x, int y, int flag);

  int type_ = TYPE_MONEY;
  int rank_ = -1;  // 1 to 7; -1 for a type without ranks
  int value_ = 0;
  int state_ = STATE_MOVE_TO_LIST;
  int flag_ = 0;
  int x_ = 0, y_ = 0;
  bool booked_ = false;  // it is in the company's list of boxes
};

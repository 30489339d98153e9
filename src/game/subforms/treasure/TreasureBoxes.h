#pragma once

#include <string>

#include "base/Array.h"

class Graphics;

/// A treasure record as the company stores it: see Treasure::TREASURE_TYPE.
using TreasureBox = Array<int>;

/// What the player is told that he got.
std::string GetTreasureText(const TreasureBox& box);
/// The company has never had a reward of this kind.
bool IsNewTreasure(const TreasureBox& box);
/// Notes that it has now. Items note that themselves.
void CountTreasureFind(int type);

/// The places of the item slots in the windows that show all boxes.
struct TreasureGrid {
  static constexpr int COLUMNS = 5, ROWS = 3, X = 21, Y = 28, SLOT_W = 33, SLOT_H = 32, SPACE = 4;
  static constexpr int WIDTH = COLUMNS * (SLOT_W + SPACE) - SPACE, HEIGHT = ROWS * (SLOT_H + SPACE) - SPACE;

  static constexpr int SlotX(int index) { return X + (SLOT_W + SPACE) * (index % COLUMNS); }
  static constexpr int SlotY(int index) { return Y + (SLOT_H + SPACE) * (index / COLUMNS); }
};

// In the item slot at x, y
void DrawClosedTreasure(Graphics& g, const TreasureBox& box, int x, int y);
/// With its amount or its stars.
void DrawOpenTreasure(Graphics& g, const TreasureBox& box, int x, int y);

/// The caption and the gift box of a title bar whose middle is at x 115.
void DrawTreasureHeading(Graphics& g, const std::string& caption, int middleY);
/// The window of a grid, `height` high, with its title bar.
void DrawTreasureWindow(Graphics& g, int height, int boxes);

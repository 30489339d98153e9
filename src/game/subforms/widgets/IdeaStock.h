#pragma once

class Graphics;

// How many cards of an idea the company holds: `count`, or the infinity sign.

/// In the corner of the card at x, y.
void DrawIdeaStock(Graphics& g, int x, int y, int count, bool isUnlimited);
/// In a balloon whose corner is at x, y.
void DrawIdeaStockBalloon(Graphics& g, int x, int y, int count, bool isUnlimited);

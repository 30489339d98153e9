#pragma once

#include "base/Array.h"

class Graphics;

// What the screens of the daily coins for our other apps have in common. The installed apps are counted in
// classes, by the coins that they bring: three, two and one.

inline constexpr int INSTALL_BONUS_CLASSES = 3;
constexpr int GetCoinsOfInstallClass(int index) { return INSTALL_BONUS_CLASSES - index; }
int SumInstallBonus(const Array<int>& counts);

void DrawInstallBonusBox(Graphics& g, int x, int y, int w, int h, int color1, int color2, int graStart, int graEnd);
/// The blue one.
void DrawInstallBonusBox(Graphics& g, int x, int y, int w, int h);
/// The caption of the small box over a card: the date, and that one bonus is left.
void DrawInstallBonusDate(Graphics& g);

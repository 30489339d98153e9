/*
 * Adds up the coins for installed apps and draws the boxes and the date caption that the bonus
 * screens share.
 */
#include "game/subforms/bonus/InstallBonus.h"

#include "framework/runtime/text/StringUtil.h"
#include "game/subforms/Screen.h"

// Counts of 2, 1 and 3 give 2 * 3 + 1 * 2 + 3 * 1 = 11 coins. An array longer than the classes
// would bring in worths of 0 and below.
int SumInstallBonus(const Array<int>& counts) {
  int coins = 0;
  for (int i = 0; i < counts.Length(); ++i) coins += GetCoinsOfInstallClass(i) * counts[i];
  return coins;
}

void DrawInstallBonusBox(Graphics& g, int x, int y, int w, int h, int color1, int color2, int graStart, int graEnd) {
  // Each layer lies a pixel further in, so the first two remain as borders around the gradient.
  g.DrawRect2(x, y, w, h, color1);
  g.DrawRect2(x + 1, y + 1, w - 2, h - 2, color2);
  Lib::FillGradationRectV(g, x + 2, y + 2, w - 4, h - 4, graStart, graEnd, 4);
}

void DrawInstallBonusBox(Graphics& g, int x, int y, int w, int h) {
  DrawInstallBonusBox(g, x, y, w, h, AppData::Rgb(218, 228, 255), AppData::Rgb(178, 198, 255),
                      AppData::Rgb(44, 91, 172), AppData::Rgb(19, 52, 148));
}

void DrawInstallBonusDate(Graphics& g) {
  const std::string values = StringUtil::Join("\t", AppData::GetMonth(), AppData::GetDay(), 1);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawText(MyFormBase::LT("<0>月<1>日　あと<2>回", values), 25, 12, 101,
             Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

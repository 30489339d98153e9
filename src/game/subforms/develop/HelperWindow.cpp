/*
 * Draws the window that explains a helper: a heading, then a panel with the text, the figure and
 * the price. DrawHelperPrice also works alone and reports the width it used.
 */
#include "game/subforms/develop/HelperWindow.h"

#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/widgets/IdlingStaff.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

namespace {

constexpr int HELPER_WINDOW_W = 216;
constexpr int HELPER_OUTLINE = AppData::Rgb(9, 65, 104);

// When the window asks, label and name both move 25 pixels to the left to make room for the
// closing words on the right.
void DrawHelperHeading(Graphics& g, const HelperData& helper, bool asks) {
  AppData::DrawInfoBar(g, 0, 0, HELPER_WINDOW_W, 23);
  g.SetColor(255, 242, 0);
  g.DrawString(AppData::LT("助っ人"), asks ? 16 : 41, 12, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
  g.DrawTextBold(helper.name_, asks ? 55 : 80, 12, 106, HELPER_OUTLINE,
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  if (asks) g.DrawString(AppData::LT("に頼む"), 205, 12, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
}

void DrawCallsLeft(Graphics& g, int calls) {
  const std::string label = AppData::LT("あと");
  g.SetColor(198, 223, 255);
  g.DrawStringBold(label, 9, 90, HELPER_OUTLINE);
  // The number ends 29 pixels after the label, whose width is measured because it changes with the
  // language.
  g.DrawStringBold(AppData::LT("<0>回", calls), g.StringWidth(label) + 38, 90, HELPER_OUTLINE, Graphics::ANCHOR_RIGHT);
}

}  // namespace

void DrawHelperExplainWindow(Graphics& g, const HelperData& helper, int frame, bool asks) {
  AppData& world = *AppData::GetInstance();
  DrawHelperHeading(g, helper, asks);
  AppData::DrawInfoBar(g, 0, 24, HELPER_WINDOW_W, 89);
  world.resCom_->DrawSeb(g, 2, 30, RESCOM_SEB_TEXT_BOARD, 2);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawText(helper.explain_, 10, 56, 196, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  // The president is shown as the player's avatar and without a count of calls left.
  if (helper.Check(HelperData::FLAG_PRESIDENT)) {
    DrawFacingAvatar(g, *world.player_->avatar_, 189, 105, true);
  } else {
    DrawCallsLeft(g, helper.GetNum());
    DrawIdlingStaff(g, 189, 105, RESHUMAN_SEB_WAIT_DOWN, helper.img_, frame);
  }
  DrawHelperPrice(g, helper, 173, 92);
}

// Builds leftward from `right`: the price, a gap of 1, then the sign. A price 30 wide and a sign
// 12 wide put the sign's right edge at right - 31 and return 43.
int DrawHelperPrice(Graphics& g, const HelperData& helper, int right, int y) {
  const bool inCoins = helper.costType_ == HelperData::COST_TYPE_COIN;
  const int width = 1 + AppData::DrawPrice(g, helper.GetCost(), right, y, Graphics::ANCHOR_RIGHT,
                                           inCoins ? AppData::CURRENCY_COIN : AppData::CURRENCY_MONEY);
  Seb& sign = *AppData::GetInstance()->resCom_->seb[inCoins ? RESCOM_SEB_COIN : RESCOM_SEB_ROLL_MONEY];
  sign.DrawAnchor(g, right - width, inCoins ? y - 1 : y - 3, 0, Graphics::ANCHOR_RIGHT);
  return width + sign.GetBRect(0).Width;
}

/*
 * Shows an idea's stock as a count behind a times sign, or as the infinity sign when it is
 * unlimited, either right-aligned in a card's corner or centred in a balloon.
 */
#include "game/subforms/widgets/IdeaStock.h"

#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

void DrawIdeaStock(Graphics& g, int x, int y, int count, bool isUnlimited) {
  if (isUnlimited) {
    AppData::GetInstance()->resCom_->DrawSebAnchor(g, x + 31, y + 2, RESCOM_SEB_INFINITY, Graphics::ANCHOR_RIGHT);
  } else {
    AppData::DrawNumImage(g, MyFormBase::LT("×<0>", count), RESCOM_SEB_NUM_MINI, x + 30, y + 4, Graphics::ANCHOR_RIGHT);
  }
}

void DrawIdeaStockBalloon(Graphics& g, int x, int y, int count, bool isUnlimited) {
  ResourceManager& common = *AppData::GetInstance()->resCom_;
  common.DrawSeb(g, x, y, RESCOM_SEB_COMBINATION_SCORE_FUKIDASHI_L);
  if (isUnlimited) {
    // This y is the sign's middle, while the digits below take their y without ANCHOR_MIDDLE.
    common.DrawSebAnchor(g, x + 18, y + 13, RESCOM_SEB_INFINITY, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  } else {
    AppData::DrawNumImage(g, MyFormBase::LT("×<0>", count), RESCOM_SEB_NUM4, x + 18, y + 9, Graphics::ANCHOR_CENTER);
  }
}

/*
 * Draws one row of a company list: the rank, the name, then a right part that `type` chooses,
 * either the fan count or the state of the friendship. Any other type leaves the right part blank.
 */
#include "game/subforms/widgets/CompanyBox.h"

#include "game/model/people/Company.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

namespace {

/// How close it is, and what the next level takes.
void DrawCompanyFriendliness(Graphics& g, const Company& company, int x, int y) {
  ResourceManager& common = *AppData::GetInstance()->resCom_;
  // Without a contract a mark takes the place of the hearts.
  if (company.IsContracted()) {
    DrawHearts(g, company.GetFriendly(), Company::FRIENDLY_MAX, x + 125, y + 6);
  } else {
    common.DrawSebAnchor(g, x + 139, y + 4, RESCOM_SEB_NEW, Graphics::ANCHOR_CENTER);
  }

  // Asked first, so a company at the maximum shows a dash and no cost, whatever its type. The
  // shade covers the whole row and has to come after the rank and the name.
  if (company.IsFriendlyMax()) {
    AppData::DrawNumImage(g, "-", RESCOM_SEB_NUM_BLUE, x + 194, y + 5, Graphics::ANCHOR_RIGHT);
    Lib::FillRectAlpha(g, x, y, 202, 20);
  } else if (company.type_ == Company::TYPE_FRIEND) {
    common.DrawSeb(g, x + 168, y + 5, RESCOM_SEB_FRIEND);
  } else {
    common.DrawSebAnchor(g, x + 182, y + 2, RESCOM_SEB_STAMINA_01, Graphics::ANCHOR_RIGHT);
    AppData::DrawNumImage(g, company.GetCost(), RESCOM_SEB_NUM4, x + 197, y + 5, Graphics::ANCHOR_RIGHT);
  }
}

}  // namespace

void DrawCompanyBox(Graphics& g, Company& company, int type, int x, int y) {
  ResourceManager& common = *AppData::GetInstance()->resCom_;
  common.DrawSeb(g, x, y, RESCOM_SEB_COMPANY_LIST_BOX);
  common.DrawSeb(g, x + 4, y + 8, RESCOM_SEB_RANK);
  AppData::DrawNumImage(g, company.GetRank(), RESCOM_SEB_NUM01, x + 25, y + 8, Graphics::ANCHOR_LEFT);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  // Kept to 80 pixels, which end at x + 124, just before the hearts.
  g.DrawText(company.GetName(), x + 44, y + 4, 80);
  if (type == COMPANY_BOX_TYPE_FRIENDLY) DrawCompanyFriendliness(g, company, x, y);
  if (type != COMPANY_BOX_TYPE_FANS) return;
  g.DrawString(AppData::LT("<0>人", AppData::CommaSeparate(company.GetFansNum())), x + 198, y + 5,
               Graphics::ANCHOR_RIGHT, AppData::DEF_COLOR_GRAY5);
}

/*
 * Shows how far a staff member is from evolving: the items given so far, the job level and the
 * evolutions left. Each update may page staff_ to a colleague, and drawing reads everything from
 * staff_ again, so nothing needs refreshing after a page turn. A member with no evolutions left
 * gets a notice in place of the list.
 */
#include "game/subforms/training/SubFormEvolutionItemDialog.h"

#include "game/data/tables/people/StaffData.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/training/Bills.h"
#include "game/subforms/widgets/Colleagues.h"
#include "game/subforms/widgets/DialogBase.h"
#include "game/subforms/widgets/PowerUps.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

void SubFormEvolutionItemDialog::UpdateEvolutionItemDialog() {
  CommonSeb(RESCOM_SEB_FINGER).Frame();
  PageThroughGroup(staff_);
  if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU, Canvas::KEY_SELECT)) Pop();
}

void SubFormEvolutionItemDialog::DrawEvolutionItemDialog(Graphics& g) const {
  AppData::DrawWindow(g, AppData::WINDOW_TYPE_NORMAL, LT("進化する"), 212, 158, 0, true, CountGroup(*staff_) > 1);
  AppData::DrawBox(g, 7, 22, 201, 115);
  g.DrawString(staff_->GetFullName(), 107, 27, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
  staff_->GetRemaingEvolveCount() < 1 ? DrawLimitReached(g) : DrawNeeds(g);
  DrawDialogButtons(g, {LT("了解")}, 0, 106, 141, true);
}

void SubFormEvolutionItemDialog::DrawLimitReached(Graphics& g) const {
  // Two pixels inside the box on each side (201 - 4 = 197, 115 - 4 = 111), so the frame stays
  // clear of the veil.
  Lib::FillRectAlpha(g, 9, 24, 197, 111);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  Lib::DrawString2(g, LT("進化の最大上限に\n達しました。"), 7, 104, 201, 31,
                   Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 3);
  Staff::DrawStaff(g, 107, 90, RESHUMAN_SEB_WAIT_RIGHT, staff_->staffData_->id_);
  g.SetColor(AppData::Rgb(33, 88, 109));
  AppData::DrawFukidashiStr(g, LT("ﾃﾞﾍﾞﾍﾞ"), 107, 66);
}

void SubFormEvolutionItemDialog::DrawNeeds(Graphics& g) const {
  const int items = staff_->GetEvolutionItemList().Size(), missing = items - staff_->GetEvolutionItemThrownNum();
  Staff::DrawStaff(g, 33, 88, RESHUMAN_SEB_WAIT_RIGHT, staff_->staffData_->id_);
  // The row is centred on 107: three items would start at 56, 91 and 126.
  for (int i = 0; i < items; ++i) DrawEvolutionSlot(g, *staff_, i, ItemRowX(107, items, i), 56);

  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawString(LT("Lv <0>/<1>", std::to_string(staff_->level_) + "\t" + std::to_string(staff_->GetJobMaxLv())), 54, 42);
  // The order matters: a member at the highest job rank is told so even if items are missing, and
  // missing items come before the promise that evolution is possible. With all items given but the
  // level too low, none of these lines appears and the red note below explains why.
  if (staff_->IsJobRankMax()) {
    g.DrawString(LT("職業の進化を極めています。"), 107, 91, Graphics::ANCHOR_CENTER);
  } else if (missing > 0) {
    g.DrawString(LT("あと<0>つｱｲﾃﾑを与えてください。", missing), 107, 91, Graphics::ANCHOR_CENTER);
  } else if (staff_->IsJobLvMax()) {
    g.DrawString(LT("進化できます。"), 107, 91, Graphics::ANCHOR_CENTER);
  }
  // Stands apart from the chain above, so it can appear together with the count of missing items.
  if (!staff_->IsJobLvMax()) g.DrawString(LT("ﾚﾍﾞﾙ不足"), 120, 41, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_RED);

  AppData::DrawInfoBar(g, 12, 107, 190, 25);
  g.DrawString(LT("進化上限あと<0>回", staff_->GetRemaingEvolveCount()), 107, 119,
               Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_WHITE);
}

Ref<SubForm> SubFormFactories::CreateEvolutionItemDialog(const Ref<Staff>& staff) {
  return New<SubFormEvolutionItemDialog>(staff);
}

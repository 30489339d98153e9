/*
 * Paints the two pages of the status screen and the banner for a booster's skill at fixed
 * coordinates. Each page lays down its panels before the contents that stand on them, so the order
 * of the calls matters. A StaffGain turns the main page into the view of a running power-up: the
 * parameters then come from its rows, and amounts still to come or just gained appear with a plus.
 * Without one, the page shows the member's own values.
 */
#include "game/subforms/staff/StatusPages.h"

#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/subforms/Screen.h"
#include "game/subforms/staff/StaffGain.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/PowerUps.h"
#include "game/subforms/widgets/StaffCards.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

namespace status_pages {

constexpr int LEFT = Graphics::ANCHOR_LEFT, CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;
constexpr int MIDDLE = Graphics::ANCHOR_MIDDLE;
constexpr int WHITE = AppData::DEF_COLOR_WHITE;
/// The aura gauge counts tenths of what is shown.
constexpr int AURA_UNIT = 10;

static void DrawPanel(Graphics& g, int x, int y, int w, int h) {
  AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER, x, y, w, h, false);
}

static void DrawBottomBar(Graphics& g) { AppData::DrawInfoBar(g, -3, 158, 230, 49); }

// Leaves its inner colour set on g, so a caller has to set white again before drawing a text in
// the current colour.
static void DrawLabel(Graphics& g, std::string_view label, int x, int y) {
  g.SetColor(AppData::DEF_STAFF_PARAM_STR_INNER_COLOR);
  g.DrawStringBold(AppData::LT(label), x, y, AppData::DEF_STAFF_PARAM_STR_OUTER_COLOR);
}

// The sign is part of the string, so the anchor holds for sign and digits together: 25 is aligned
// as "+25".
static void DrawPlus(Graphics& g, int value, int digits, int x, int y, int anchor) {
  AppData::DrawNumImage(g, "+" + std::to_string(value), digits, x, y, anchor);
}

// The main page

static void DrawCondition(Graphics& g, Staff& staff, const StaffGain* gain) {
  AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER_2, 6, 38, 105, 65, false);
  g.FillRect(9, 41, 99, 59, AppData::Rgb(120, 178, 210));  // white digits stand on it
  Staff::DrawStaffScale(g, 45, 100, RESHUMAN_SEB_WAIT_RIGHT, 200, staff.staffData_->id_);
  CommonSet()->DrawSeb(g, 17, 49, RESCOM_SEB_ICON_PARAM, staff.GetJobIcon());
  DrawLabelledStaffHp(g, staff, 108, 41);
  DrawStaffHpGauge(g, staff, 87, 49, AppData::GAUGE_FLAG_BORDER);

  CommonSet()->DrawSeb(g, 10, 93, RESCOM_SEB_MINI_COST);
  // The digits follow the icon with a gap of one pixel: an icon 12 wide, drawn at 10, puts them at
  // 23.
  AppData::DrawNumImage(g, staff.GetCost(), RESCOM_SEB_NUM_MINI, 11 + CommonSprite(RESCOM_SEB_MINI_COST).W, 93, LEFT);
  AppData::DrawAuraGauge(g, 75, 95, staff.auraGauge_);
  // The integer division drops the last digit of the gauge, so 457 reads as 45.
  AppData::DrawNumImage(g, staff.auraGauge_ / AURA_UNIT, RESCOM_SEB_NUM_MINI, 108, 93, RIGHT);
  if (!gain) return;
  // Each step of StaffGain::Recover lowers this number and raises the member's value by the same
  // amount. The plus disappears when nothing is left to add.
  if (gain->PendingHp() > 0) DrawPlus(g, gain->PendingHp(), RESCOM_SEB_NUM_MINI, 108, 54, RIGHT);
  if (gain->PendingAura() > 0) DrawPlus(g, gain->PendingAura() / AURA_UNIT, RESCOM_SEB_NUM_MINI, 108, 85, RIGHT);
}

static void DrawProfile(Graphics& g, const Staff& staff) {
  constexpr std::array STAFF_PROFILE_STR{"", "好物", "趣味"};
  DrawPanel(g, 6, 104, 105, 52);
  g.SetColor(WHITE);
  g.DrawText(staff.GetJobName(), 10, 109, 98, CENTER);
  for (const int type : {Staff::PROFILE_TYPE_FAVORITE, Staff::PROFILE_TYPE_HOBBY}) {
    // The profile type is both the index of the label and the number of the line: type 1 gives y
    // 124 and type 2 gives y 140.
    const int y = 108 + 16 * type;
    DrawLabel(g, STAFF_PROFILE_STR[type], 12, y);
    g.SetColor(WHITE);
    // Japanese and English texts start at the left of the field, those in other languages end at
    // its right.
    g.DrawText(staff.GetProfile(type), 44, y, 64, MyFormBase::Jp() || MyFormBase::En() ? LEFT : RIGHT);
  }
}

static void DrawLevel(Graphics& g, const Staff& staff) {
  if (staff.IsJobLvMax()) CommonSet()->DrawSeb(g, 120, 39, RESCOM_SEB_MAX00);
  g.DrawImage(CommonSet()->img[RESCOM_IMG_LV], 122, 46);
  AppData::DrawNumImage(g, staff.level_, RESCOM_SEB_NUM3, 161, 44, RIGHT);
  AppData::DrawHorizontalMeter(g, RESCOM_SEB_LV_EXP_GAUGE, 168, 45, staff.GetLvExpRatio());
}

static void DrawExperienceGain(Graphics& g, const Staff& staff, const StaffGain& gain, int frame) {
  if (gain.IsIn(SubForm::STAFF_STATUS_STEP_GET_EXP)) {
    if (gain.ExpRate() > 100) DrawExpBonusRate(g, gain.ExpRate(), 187, 38, frame);
    // The stock shrinks as StaffGain pays it out, so this number counts down. It goes once
    // EndPayment clears the step.
    DrawPlus(g, staff.GetExpStock(), RESCOM_SEB_NUM_YELLOW_2, 188, 36, CENTER);
  }
  if (gain.IsIn(SubForm::STAFF_STATUS_STEP_LEVEL_UP)) {
    const ClipGuard clip(g, 117, 20, 54, 23);
    const int lastFrame = CommonSet()->seb[RESCOM_SEB_LEVELUP00]->GetMaxFrame() - 1;
    // LevelUpFrame can run past the end of the animation and the LEVEL_UP bit outlasts it, so the
    // last picture is held while the parameters rise.
    CommonSet()->DrawSeb(g, 117, 43, RESCOM_SEB_LEVELUP00, std::min(gain.LevelUpFrame(), lastFrame));
  }
  // Tied to no step, so the number of levels appears with the first rise during the payment and
  // stays to the end.
  if (gain.LevelsGained() > 0) DrawPlus(g, gain.LevelsGained(), RESCOM_SEB_NUM_YELLOW_2, 170, 53, LEFT);
}

static void DrawParams(Graphics& g, const Staff& staff, const StaffGain* gain) {
  // Stays true during the final wait, since StaffGain keeps the bit, and the rises remain readable
  // until the screen moves on.
  const bool isRising = gain && gain->IsIn(SubForm::STAFF_STATUS_STEP_PARAM_UP);
  // Stops before the hit points, which DrawCondition shows. Rows are 19 pixels apart, so parameter
  // 2 lies at y 102.
  for (int param = 0; param < Staff::PARAM_HP; ++param) {
    const int y = 64 + 19 * param;
    // GetParam follows the level at once, while ShownParam moves point by point as StaffGain
    // counts. Reading the member here would give the result away before the count.
    const int value = gain ? gain->ShownParam(param) : staff.GetParam(param);
    CommonSet()->DrawSeb(g, 118, y - 3, RESCOM_SEB_CHARA_PARAM_ICON, param);
    // During the rises the value moves 38 pixels to the left, so that the plus can take its place
    // at 207. The parameter's name makes room for both.
    AppData::DrawNumImage(g, value, RESCOM_SEB_NUM_BLUE, isRising ? 169 : 207, y, RIGHT);
    if (isRising) {
      // The offset is 0 or negative, so the number jumps up from its row and lands on it again.
      DrawPlus(g, gain->Rise(param), RESCOM_SEB_NUM_YELLOW_2, 207, y + gain->RiseOffset(param), RIGHT);
    } else {
      CommonSet()->DrawSeb(g, 134, y - 3, RESCOM_SEB_CHARA_PARAM_STR, param);
    }
  }
}

static void DrawLevelLimits(Graphics& g, const Staff& staff) {
  constexpr int MAX_LEVEL = 0, NEXT_LEVEL = 1;
  CommonSet()->DrawSeb(g, 5, 162, RESCOM_SEB_MAX_LV_NEXT_LV_STR, MAX_LEVEL);
  AppData::DrawNumImage(g, staff.GetJobMaxLv(), RESCOM_SEB_NUM_BLUE, 73, 164, RIGHT);
  CommonSet()->DrawSeb(g, 95, 162, RESCOM_SEB_MAX_LV_NEXT_LV_STR, NEXT_LEVEL);
  AppData::DrawNumImage(g, staff.GetRemaingExpNextLv(), RESCOM_SEB_NUM_BLUE, 221, 164, RIGHT);
}

static void DrawSkillBand(Graphics& g, const SkillData* skill, bool isTouchable) {
  g.FillRect(4, 182, 216, 20, AppData::Rgb(30, 59, 58));
  {
    // The block limits the small font to the caption, so the skill's name is measured and drawn in
    // the font set before.
    const FontGuard small(g, 10);
    g.DrawString(AppData::LT("ｽｷﾙ"), 9, 187, LEFT, WHITE);
  }
  // A member without a skill keeps the band and its caption, with no name in it.
  if (!skill) return;
  g.SetColor(WHITE);
  g.DrawTextBold(skill->name_, 57, 192, 110, AppData::Rgb(88, 90, 40), CENTER | MIDDLE);
  // The hint at a long press is left out during a power-up, when DrawStatusMainPage passes false.
  if (!isTouchable) return;
  const FontGuard tiny(g, 8);
  g.SetColor(AppData::Rgb(174, 174, 174));
  g.DrawStringBold(AppData::LT("(詳細長押し)"), 219, 192, AppData::Rgb(56, 58, 28), RIGHT);
}

// The job page

static void DrawJobFacts(Graphics& g, const Staff& staff) {
  g.DrawRect2(10, 42, 199, 56, AppData::Rgb(143, 238, 255));
  DrawLabel(g, "最大Lv", 15, 51);
  // Level and limit go out as one string, such as "12/30", so that both are aligned by a single
  // right edge.
  const std::string levels = std::to_string(staff.level_) + "/" + std::to_string(staff.GetJobMaxLv());
  AppData::DrawNumImage(g, levels, RESCOM_SEB_NUM_BLUE, 97, 53, RIGHT);
  DrawLabel(g, "はやさ", 107, 51);
  AppData::DrawNumImage(g, staff.GetJobSpeed(), RESCOM_SEB_NUM_BLUE, 202, 53, RIGHT);

  DrawLabel(g, "オーラ", 15, 76);
  AppData::DrawAuraGauge(g, 68, 80, staff.auraGauge_);
  AppData::DrawNumImage(g, staff.auraGauge_ / AURA_UNIT, RESCOM_SEB_NUM_MINI, 101, 78, RIGHT);
  DrawLabel(g, "属性", 107, 76);
  CommonSet()->DrawSeb(g, 138, 82, RESCOM_SEB_ICON_PARAM, staff.GetJobIcon());
  g.SetColor(WHITE);
  g.DrawText(AppData::LT(JobData::ATTRIBUTE_STRS[staff.GetAttribute()]), 146, 76, 55, RIGHT);
}

static void DrawEvolutionNeeds(Graphics& g, const Staff& staff) {
  g.DrawString(AppData::LT("進化に必要なアイテム"), 109, 103, CENTER, AppData::DEF_COLOR_PALE_BLUE);
  // At the highest job rank a notice takes the place of the items, as there is no next evolution
  // to collect for.
  if (staff.IsJobRankMax()) {
    DrawBox(g, 36, 120, 146, 24, AppData::Rgb(214, 57, 0), AppData::Rgb(255, 124, 76));
    return g.DrawString(AppData::LT("職業ランクが最大です"), 109, 132, CENTER | MIDDLE, AppData::DEF_COLOR_DARK_BROWN);
  }
  // Slots are 36 pixels apart, so the first begins at x 57 and the second at 93.
  for (int i = 0; i < staff.GetEvolutionItemList().Size(); ++i) DrawEvolutionSlot(g, staff, i, 57 + 36 * i, 118);
}

static void DrawProspects(Graphics& g, const Staff& staff) {
  constexpr int FLAME = 1;
  g.SetColor(WHITE);
  g.DrawString(AppData::LT("進化の上限あと"), 6, 165);
  g.DrawString(AppData::LT("<0>回", staff.GetRemaingEvolveCount()), 130, 165, RIGHT);
  g.DrawString(AppData::LT("モチベーション"), 6, 186);
  g.DrawString(AppData::LT("全能力"), 140, 186);
  // The ratio is a percentage of the normal value, so 115 is shown as a rise of 15.
  g.DrawString(AppData::LT("<0>％UP", staff.GetMotivationParamUpRatio() - 100), 219, 186, RIGHT);
  CommonSet()->DrawSeb(g, 93, 185, RESCOM_SEB_MOTIVATION_FUKIDASHI, FLAME);
  AppData::DrawNumImage(g, staff.GetMotivation(), RESCOM_SEB_NUM_BLUE, 130, 188, RIGHT);
}

}  // namespace status_pages

// Pass null for gain outside a power-up. The experience comes after the level and the parameters,
// so its numbers lie over theirs where they meet.
void DrawStatusMainPage(Graphics& g, Staff& staff, const StaffGain* gain, int frame) {
  using namespace status_pages;
  DrawCondition(g, staff, gain);
  DrawProfile(g, staff);
  DrawPanel(g, 113, 38, 99, 118);
  DrawLevel(g, staff);
  DrawParams(g, staff, gain);
  if (gain) DrawExperienceGain(g, staff, *gain, frame);
  // The bar has to precede the level limits and the skill band, which both stand on it and would
  // otherwise be covered.
  DrawBottomBar(g);
  DrawLevelLimits(g, staff);
  DrawSkillBand(g, staff.GetSkill(), !gain);
}

void DrawStatusJobPage(Graphics& g, const Staff& staff) {
  using namespace status_pages;
  DrawPanel(g, 6, 38, 206, 118);
  DrawJobFacts(g, staff);
  DrawEvolutionNeeds(g, staff);
  DrawBottomBar(g);
  DrawProspects(g, staff);
}

void DrawPowerUpBoostBanner(Graphics& g, const Staff& booster) {
  using namespace status_pages;
  // The booster must have a skill, as the result of GetSkill is used without a test.
  const int percent = booster.GetSkill()->effects_[SkillData::EFFECT_POWER_UP][0];
  // At 100 percent or less the skill adds nothing, and no banner appears.
  if (percent <= 100) return;
  // Negative coordinates put the banner above the origin, from y -31 to -7, clear of the pages,
  // whose topmost panels begin at 38.
  DrawBox2(g, -3, -31, 230, 24, AppData::Rgb(74, 99, 119), WHITE, AppData::Rgb(178, 221, 255));
  Staff::DrawStaff(g, 12, -9, RESHUMAN_SEB_WAIT_RIGHT, booster.staffData_->id_);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawText(AppData::LT("<0>さん", booster.GetFullName()), 26, -19, 104, LEFT | MIDDLE);
  g.DrawString(AppData::LT("ｽｷﾙ効果"), 135, -19, LEFT | MIDDLE);
  g.DrawString(AppData::LT("<0>倍", Lib::PercentAsFactor(percent)), 221, -19, RIGHT | MIDDLE, AppData::DEF_COLOR_RED);
}

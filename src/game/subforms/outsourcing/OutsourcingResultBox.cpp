/*
 * Draws one reward as a coloured strip with its icon or label, its text and "GET!!" at the right.
 * The entry function moves the origin to the box's corner and sets the text colour, then a
 * function for the reward's kind fills in the rest, relying on both. Nothing is granted here, and
 * a platform content has to be drawn before its grant, because its gauge is read live.
 */
#include "game/subforms/outsourcing/OutsourcingResultBox.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/outsourcing/OutsourcingRewards.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

// The origin is the box's corner.
namespace {

constexpr int REWARD_MIDDLE = 115, REWARD_LINE = 12, REWARD_GET_X = 185;

void DrawRewardText(Graphics& g, std::string_view text, int x, int anchor = Graphics::ANCHOR_LEFT) {
  g.DrawString(text, x, REWARD_LINE, anchor);
}

/// Between the icon and "GET!!".
void DrawRewardName(Graphics& g, std::string_view name, int y = REWARD_LINE) {
  // The text box reaches equally far to both sides of 115 and stops 2 pixels short of "GET!!".
  // HALF is 185 - 115 - 2 = 68, so a name may run from 47 to 183.
  constexpr int HALF = REWARD_GET_X - REWARD_MIDDLE - 2;
  g.DrawText(name, REWARD_MIDDLE - HALF, y, 2 * HALF, Graphics::ANCHOR_CENTER);
}

void DrawMoneyReward(Graphics& g, std::int64_t money) {
  constexpr int GAP = 5;
  const std::string label = AppData::LT("お金"), amount = AppData::CommaSeparate(money);
  // Label, gap and amount are centred as one piece. Widths of 24 and 41 give 70 / 2 = 35, so the
  // label starts at 80 and the amount ends at 150.
  const int half = (g.StringWidth(label) + GAP + g.StringWidth(amount)) / 2;
  DrawRewardText(g, label, REWARD_MIDDLE - half);
  DrawRewardText(g, amount, REWARD_MIDDLE + half, Graphics::ANCHOR_RIGHT);
}

void DrawHelperReward(Graphics& g, const HelperData& helper, int frame) {
  constexpr int NAME_X = 105;
  Staff::DrawStaff(g, 24, 30, RESHUMAN_SEB_WAIT_RIGHT, helper.img_, frame);
  DrawRewardText(g, AppData::LT("助っ人"), AppData::IsEn() ? 50 : 60);
  g.DrawText(helper.name_, NAME_X, REWARD_LINE, REWARD_GET_X - NAME_X - 2);
}

void DrawPointsReward(Graphics& g, std::int64_t points, bool showsDoubling) {
  constexpr int LABEL_X = 76, GAP = 6;
  const std::string label = AppData::LT("会議ﾎﾟｲﾝﾄ");
  // Only a notice: the points passed in are already doubled.
  if (showsDoubling) g.DrawText(AppData::LT("ﾌﾚﾝﾄﾞ2倍効果!"), 2, REWARD_LINE, LABEL_X - 3);
  DrawRewardText(g, label, LABEL_X);
  DrawRewardText(g, std::to_string(points), LABEL_X + g.StringWidth(label) + GAP);
}

void DrawContentReward(Graphics& g, const PlatformContentData& content) {
  DrawRewardName(g, AppData::LT("ﾌﾟﾗｯﾄﾌｫｰﾑ知識"), 5);
  DrawRewardName(g, content.name_, 22);
  DrawItemBox(g, 8, 3, false);
  content.DrawIcon(g, 17, 8);
  // A gauge of 2 lights pips 0, 1 and 2. After the grant the same code would light one pip more.
  for (int pip = 0; pip < PlatformContentData::DEVELOP_GAUGE_MAX; ++pip) {
    const bool isLit = pip <= content.GetDevelopGauge();  // with the step that is about to be granted
    AppData::GetInstance()->resCom_->DrawSeb(g, 14 + 8 * pip, 25, RESCOM_SEB_PLATFORM_CONTENT_GAUGE, isLit ? 1 : 0);
  }
}

void DrawItemReward(Graphics& g, const ItemData& item) {
  DrawRewardName(g, item.name_);
  DrawItemBox(g, 8, 3, false);
  item.DrawIcon(g, 6, 1);
  DrawItemMiniStar(g, 9, 31, item.rank_);
}

void DrawRewardContents(Graphics& g, const OutsourcingReward& reward, bool isFromFriend, int frame) {
  const DataManager& tables = *DataManager::GetInstance();
  // For ideas, helpers, contents and items the value is an index into their table. Money does not
  // use this narrowed copy and keeps its 64 bits.
  const int row = static_cast<int>(reward.value);
  switch (reward.type) {
    case ItemData::REWARD_MONEY:
      return DrawMoneyReward(g, reward.value);
    case ItemData::REWARD_LOGIN_ROULETTE:
      DrawRewardText(g, AppData::LT("ﾛｸﾞｲﾝﾙｰﾚｯﾄ回数"), 50);
      return DrawRewardText(g, "+1", 140);
    case ItemData::REWARD_GENRE_IDEA:
      AppData::DrawIdeaIcon(g, row, 8, 7);
      return DrawRewardName(g, tables.ideaData_.NameOf(row));
    case ItemData::REWARD_HELPER:
      return DrawHelperReward(g, *tables.helperData_[row], frame);
    case ItemData::REWARD_INSPIRATION_POINT:
      // Makes the notice blink, on for frames 0 to 9 and off for 10 to 19.
      return DrawPointsReward(g, reward.value, isFromFriend && frame / 10 % 2 == 0);
    case ItemData::REWARD_RANK_EXP:
      DrawRewardText(g, AppData::LT("会社ﾗﾝｸ経験値"), 130, Graphics::ANCHOR_RIGHT);
      return DrawRewardText(g, std::to_string(reward.value), 140);
    case ItemData::REWARD_PLATFORM_KNOWLEDGE:
      return DrawContentReward(g, *tables.platformContentData_[row]);
    case ItemData::REWARD_RARE_ITEM:
    case ItemData::REWARD_SKILL_ITEM:
    case ItemData::REWARD_EVOLUTION_ITEM:
      return DrawItemReward(g, *tables.itemData_[row]);
    // A kind without a drawing leaves the strip with "GET!!" alone.
    default:
      return;
  }
}

}  // namespace

void DrawOutsourcingResultBox(Graphics& g, const OutsourcingReward& reward, int x, int y, bool isFromFriend,
                              int frame) {
  const OriginGuard corner(g, x, y);
  Lib::FillGradationRect3(g, 0, 0, 230, 38, 0xFF293C42, 0xFFDEF7FF, 0xFFFFE37B, 0xFFFFC718);
  g.SetColor(AppData::DEF_COLOR_DARK_BROWN);
  DrawRewardText(g, AppData::LT("GET!!"), REWARD_GET_X);
  DrawRewardContents(g, reward, isFromFriend, frame);
}

/*
 * Small helpers for the platform screens: they add up development time, rename the platform and
 * draw labelled figures. The drawing functions measure their parts first and place them from a
 * common left edge, so each line moves as a whole with its anchor.
 */
#include "game/subforms/platform/PlatformBoxes.h"

#include "game/data/tables/games/PlatformContentData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/screens/MainPanel.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

// Empty contents give 0. The pointers are followed unchecked, so none may be null.
std::int64_t GetDevelopMinutes(const PlatformContents& contents) {
  std::int64_t minutes = 0;
  for (const PlatformContentData* content : contents) minutes += content->developTime_;
  return minutes;
}

void AskForPlatformName(MyFormBase& screen, std::function<void()> onRenamed) {
  constexpr int PLATFORM_NAME_MAX_LENGTH = 12;
  const Ref<Player> player = AppData::GetInstance()->player_;
  // Runs after this function has returned, so it holds the player and the callback by value. The
  // name is stored before the callback, which can therefore already read it.
  const auto rename = [player, onRenamed = std::move(onRenamed)](const std::string& name) {
    player->platformName_ = name;
    AppData::GetInstance()->ReserveAutoSave();
    if (onRenamed) onRenamed();
  };
  const auto panel =
      New<panel::MainPanel>(AppData::LT("ﾌﾟﾗｯﾄﾌｫｰﾑ名の入力"), player->platformName_, PLATFORM_NAME_MAX_LENGTH);
  screen.AskForText(*panel, rename);
}

void DrawPlatformKnowledgeBox(Graphics& g, int x, int y) {
  DrawPlatformKnowledgeBox(g, x, y, AppData::GetInstance()->player_->avatar_->GetPlatformKnowledge());
}

void DrawPlatformKnowledgeBox(Graphics& g, int x, int y, int platformKnowledge) {
  DrawBox2(g, x, y, 79, 24, AppData::Rgb(132, 134, 132), AppData::Rgb(250, 250, 250), AppData::Rgb(122, 122, 122));
  // The number goes first because its width limits the label: a number 20 wide leaves 50 for the
  // text.
  const int numberW =
      AppData::DrawNumImage(g, platformKnowledge, RESCOM_SEB_NUM3, x + 75, y + 6, Graphics::ANCHOR_RIGHT);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawTextBold(AppData::LT("PF知識"), x + 4, y + 12, 70 - numberW, AppData::Rgb(66, 67, 69), Graphics::ANCHOR_MIDDLE);
}

void DrawDevelopMinutes(Graphics& g, std::int64_t minutes, int x, int y, int anchor) {
  constexpr int GAP = 4;
  const std::string label = AppData::LT("所要"), unit = AppData::LT("分");
  // Offsets count from the line's left edge. A label 20 wide puts the number at 24; if that is 30
  // wide, the unit follows at 58.
  const int numberX = g.StringWidth(label) + GAP;
  const int unitX = numberX + AppData::NumImageWidth(minutes, RESCOM_SEB_NUM4) + GAP;
  const int left = Graphics::GetAnchorPosition(x, y, unitX + g.StringWidth(unit), 0, anchor)[0];
  g.DrawString(label, left, y);
  g.DrawString(unit, left + unitX, y);
  AppData::DrawNumImage(g, minutes, RESCOM_SEB_NUM4, left + numberX, y + 1, Graphics::ANCHOR_LEFT);
}

void DrawDevelopCost(Graphics& g, int cost, int x, int y, int anchor) {
  constexpr int GAP = 3, ICON_W = 18;
  const std::string label = AppData::LT("費用");
  // A label 20 wide puts the icon at 23 and the number at 44.
  const int iconX = g.StringWidth(label) + GAP, numberX = iconX + ICON_W + GAP;
  const int width = numberX + AppData::NumImageWidth(cost, RESCOM_SEB_NUM4);
  const int left = Graphics::GetAnchorPosition(x, y, width, 0, anchor)[0];
  g.DrawString(label, left, y);
  AppData::GetInstance()->resCom_->DrawSeb(g, left + iconX, y - 1, RESCOM_SEB_ROLL_MONEY, 0);
  AppData::DrawCommaNumImage(g, cost, left + numberX, y + 1, Graphics::ANCHOR_LEFT);
}

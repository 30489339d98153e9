/*
 * Shared drawing for the sales screens: times, numbers with commas, download labels, review scores
 * and game tiles. The functions keep no state and work straight on the given Graphics. Those that
 * return a width let the caller place the next piece beside what was drawn.
 */
#include "game/subforms/sales/SaleDrawing.h"

#include "game/data/tables/games/IdeaTypes.h"
#include "game/model/company/GameRecord.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

std::string DurationValues(std::int64_t millis) {
  // Rounds down to whole seconds and turns a time already past into zero.
  const std::int64_t seconds = std::max<std::int64_t>(millis / 1000, 0);
  std::string values = std::to_string(seconds / 86400);
  // Days have no limit and no padding, the other parts wrap and get two digits: 90061000 ms is
  // 90061 s and gives 1, 01, 01 and 01, separated by tabs.
  for (const std::int64_t part : {seconds / 3600 % 24, seconds / 60 % 60, seconds % 60}) {
    values += "\t" + AppData::FillZeroNumString(part, 2);
  }
  return values;
}

int DrawGroupedNumber(Graphics& g, std::int64_t value, int seb, int x, int y, int anchor, int line) {
  return AppData::DrawNumImage(g, AppData::CommaSeparate(value), seb, x, y, 0, anchor, AppData::WITH_COMMAS, line);
}

int DrawDownloadsLabel(Graphics& g, int right, int y) {
  if (!AppData::IsEn()) {
    AppData::GetInstance()->resCom_->DrawSebAnchor(g, right, y, RESCOM_SEB_DOWNLOAD, Graphics::ANCHOR_RIGHT);
    return Lib::GetSpriteWidth(AppData::GetInstance()->resCom_->seb[RESCOM_SEB_DOWNLOAD], 0, 0);
  }
  constexpr std::string_view LABEL = "Download";
  const FontGuard small(g, 8);
  g.SetColor(191, 226, 103);
  g.DrawStringBold(LABEL, right, y + 10, AppData::Rgb(61, 79, 14), Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
  // Must be measured while the FontGuard still holds the small font, or the width would not fit
  // the drawn word.
  return g.StringWidth(LABEL);
}

void DrawDoublingBanner(Graphics& g, std::string_view text, int x, int y, int width) {
  Lib::FillBox2(g, x, y, width, 29, AppData::Rgb(255, 252, 209), AppData::Rgb(222, 129, 76));
  g.SetColor(AppData::DEF_COLOR_DARK_BROWN);
  g.DrawText(text, x + 3, y + 14, width - 6, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void DrawReviewNumber(Graphics& g, int value, int x, int y, int anchor) {
  constexpr int LEFT = Graphics::ANCHOR_LEFT, RIGHT = Graphics::ANCHOR_RIGHT;
  // The padding keeps the value right: 405 is 4 and ".05", not ".5".
  const std::string decimals = "." + AppData::FillZeroNumString(value % 100, 2);
  if (anchor & LEFT) {
    const int width = AppData::DrawNumImage(g, value / 100, RESCOM_SEB_NUM3, x, y - 2, LEFT);
    AppData::DrawNumImage(g, decimals, RESCOM_SEB_NUM_BLUE, x + width + 2, y, LEFT);
  } else if (anchor & RIGHT) {
    // Drawn from the right, the decimals come first, because their width decides where the whole
    // part ends. With neither anchor nothing is drawn, and with both the left one wins.
    const int width = AppData::DrawNumImage(g, decimals, RESCOM_SEB_NUM_BLUE, x + 2, y, RIGHT);
    AppData::DrawNumImage(g, value / 100, RESCOM_SEB_NUM3, x - width - 2, y - 2, RIGHT);
  }
}

void DrawGameBox(Graphics& g, const GameRecord* record, int x, int y, int width, int height) {
  constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  // Empty, taken
  constexpr std::array<std::array<int, 3>, 2> GAME_BOX_COLORS{
      {{AppData::Rgb(98, 120, 138), AppData::Rgb(131, 173, 198), AppData::Rgb(72, 127, 140)},
       {AppData::Rgb(178, 217, 250), AppData::Rgb(151, 205, 248), AppData::Rgb(119, 209, 231)}}};

  DrawBox2(g, x, y, width, height, GAME_BOX_COLORS[record ? 1 : 0]);
  if (!record) {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    // Has to return here, as everything below reads the record.
    return Lib::DrawString2(g, MyFormBase::LT("空き"), x, y, width, height, CENTERED);
  }
  for (const int type : {IdeaTypes::TYPE_METHOD, IdeaTypes::TYPE_CONTENT, IdeaTypes::TYPE_GENRE}) {
    // The place comes from the type's value, so changing the order of the loop would not move the
    // icons.
    AppData::DrawIdeaIcon(g, record->GetIdeaDataId(type), x + 2 + 13 * type, y + 7);
  }
  AppData::GetInstance()->resCom_->DrawSebAnchor(g, x + width / 2 + 1, y + 59, RESCOM_SEB_HARD, record->hardwareId_,
                                                 CENTERED);
}

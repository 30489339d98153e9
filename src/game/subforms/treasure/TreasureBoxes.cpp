/*
 * Holds what the treasure screens share: turning a box into a message, telling whether its reward
 * is new, and drawing boxes, headings and windows. A box is an array of ints, read through
 * Treasure's type and value indices. For the counted types, newness rests on counters in the game
 * save, so callers must ask IsNewTreasure before CountTreasureFind raises them.
 */
#include "game/subforms/treasure/TreasureBoxes.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/model/company/Player.h"
#include "game/play/develop/Treasure.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

namespace {

constexpr std::array<const char*, Player::SPECIAL_COMMAND_END> SPECIAL_COMMAND_NAMES{"全員休憩", "改良する",
                                                                                     "広告をうつ"};

/// How often a reward of that type was found, in the game save. Null for the types that aren't counted.
int* FindCountOf(int type) {
  // It has to be a reference: the addresses returned below point into the save itself, where
  // CountTreasureFind writes through them.
  auto& saved = AppData::GetInstance()->save_->ints;
  switch (type) {
    case Treasure::TYPE_MONEY:
      return &saved[AppData::SAVEI_GET_MONEY_COUNT];
    case Treasure::TYPE_RESUME:
      return &saved[AppData::SAVEI_GET_NEW_STAFF_COUNT];
    case Treasure::TYPE_COIN:
      return &saved[AppData::SAVEI_GET_COIN_COUNT];
    case Treasure::TYPE_MEETING:
      return &saved[AppData::SAVEI_GET_MEETING_COUNT];
    default:
      return nullptr;
  }
}

}  // namespace

std::string GetTreasureText(const TreasureBox& box) {
  const DataManager& tables = *DataManager::GetInstance();
  const int value = box[Treasure::TREASURE_VALUE];
  switch (box[Treasure::TREASURE_TYPE]) {
    case Treasure::TYPE_MONEY:
      return MyFormBase::LT("お金<0>を手に入れました!!", AppData::CommaSeparate(value));
    case Treasure::TYPE_RESUME:
      return MyFormBase::LT("応募書類をゲット!!");
    case Treasure::TYPE_ITEM:
    case Treasure::TYPE_IDEA_PIECE:
      // The name goes through LT by itself before it is put into the sentence.
      return MyFormBase::LT("<0>をゲット!!", MyFormBase::LT(tables.itemData_.NameOf(value)));
    case Treasure::TYPE_COIN:
      return MyFormBase::LT("コイン<0>枚を手に入れました!!", value);
    case Treasure::TYPE_MEETING:
      return MyFormBase::LT("ミーティングをゲット!!");
    case Treasure::TYPE_HELPER:
      return MyFormBase::LT("<0>をゲット!!", MyFormBase::LT(tables.helperData_.NameOf(value)));
    case Treasure::TYPE_SPEED_DEVELOP:
      return MyFormBase::LT("スピード開発<0>回をゲット!!", value);
    case Treasure::TYPE_MEETING_POINT:
      return MyFormBase::LT("会議ﾎﾟｲﾝﾄ<0>ptをゲット!!", value);
    case Treasure::TYPE_SPECIAL_COMMAND:
      // at() throws std::out_of_range for a value outside the table.
      return MyFormBase::LT("特別なｺﾏﾝﾄﾞ <0>をゲット!!", MyFormBase::LT(SPECIAL_COMMAND_NAMES.at(value)));
    default:
      return {};
  }
}

// Items answer from their own find_ flag. Counted types are new while their count is 0, and types
// without a counter, such as helpers, are never new.
bool IsNewTreasure(const TreasureBox& box) {
  const int type = box[Treasure::TREASURE_TYPE];
  if (type == Treasure::TYPE_ITEM) return !DataManager::GetInstance()->itemData_[box[Treasure::TREASURE_VALUE]]->find_;
  const int* count = FindCountOf(type);
  return count && *count == 0;
}

void CountTreasureFind(int type) {
  // A type without a counter gives a null pointer and changes nothing.
  if (int* count = FindCountOf(type)) ++*count;
}

void DrawClosedTreasure(Graphics& g, const TreasureBox& box, int x, int y) {
  // The offset of 16 puts the drawing point at about the middle of the 33 by 32 slot.
  Treasure::DrawTreasure(g, box, x + 16, y + 16, 0);
}

void DrawOpenTreasure(Graphics& g, const TreasureBox& box, int x, int y) {
  const int type = box[Treasure::TREASURE_TYPE], value = box[Treasure::TREASURE_VALUE];
  // A meeting keeps its box: the card of its idea is larger than a slot.
  Treasure::DrawTreasure(g, box, x + 16, y + 16, type == Treasure::TYPE_MEETING ? 0 : Treasure::FLAG_DRAW_TREASURE);
  if (type == Treasure::TYPE_MONEY || type == Treasure::TYPE_COIN || type == Treasure::TYPE_MEETING_POINT) {
    AppData::DrawNumImage(g, value, RESCOM_SEB_NUM_BLUE, x + 17, y + 20, Graphics::ANCHOR_CENTER);
  } else if (type == Treasure::TYPE_ITEM || type == Treasure::TYPE_IDEA_PIECE) {
    // Idea pieces are looked up in the item table just as items are.
    DrawItemMiniStar(g, x + 2, y + 24, DataManager::GetInstance()->itemData_[value]->rank_);
  }
}

void DrawTreasureHeading(Graphics& g, const std::string& caption, int middleY) {
  AppData::DrawSebFlip(g, 34, middleY + 10, AppData::GetInstance()->resCom_, RESCOM_SEB_GIFT_BOX, 0,
                       Graphics::FLIP_HORIZONTAL);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  // The caption is centred in the 136 pixels from x 47, so its middle is at 47 + 68 = 115.
  g.DrawText(caption, 47, middleY, 136, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void DrawTreasureWindow(Graphics& g, int height, int boxes) {
  AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 230, height);
  // The bar is 236 wide from x -3, so it sticks out 3 pixels on either side of the 230-wide
  // window.
  AppData::DrawInfoBar(g, -3, -3, 236, 24);
  DrawTreasureHeading(g, MyFormBase::LT("宝箱発見!! 合計 <0>個", boxes), 8);
}

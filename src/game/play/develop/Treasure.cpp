/*
 * Draws a battle box, either closed or as the thing inside it. Live boxes and stored records share
 * one path: Draw packs its fields into a record for DrawTreasure, which works out the box frame
 * and then lets the flags choose between box and contents. The frame comes from a table by type,
 * shifted by the amount for money and by the rank for other types that aren't fixed.
 */
#include "game/play/develop/Treasure.h"

#include <array>

#include "framework/graphics/Graphics.h"
#include "framework/resources/ResourceManager.h"
#include "game/screens/AppData.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "resources/ResGame.h"

namespace {

struct BoxLook {
  int frame;
  bool isFixed;  // else that is the frame of rank 1
};
/// By type.
constexpr std::array<BoxLook, Treasure::TYPE_END> BOX_TEXTURES{{{24, true},
                                                                {17, false},
                                                                {5, false},
                                                                {3, false},
                                                                {4, true},
                                                                {1, false},
                                                                {2, false},
                                                                {12, false},
                                                                {2, false},
                                                                {5, false}}};
/// Each of these amounts makes a box of money one size larger.
constexpr int LARGE_AMOUNT = 1000, HUGE_AMOUNT = 2000;

// Ranks count from 1, so a résumé box of rank 3 gets frame 17 + 3 - 1 = 19, while rank -1 keeps
// the base frame. Money ignores its rank: 2500 reaches both limits and gets 24 + 2 = 26. Any type
// outside the table makes at() throw.
int BoxFrameOf(int type, int value, int rank) {
  if (type == Treasure::TYPE_MONEY) return BOX_TEXTURES[type].frame + (value >= LARGE_AMOUNT) + (value >= HUGE_AMOUNT);
  const BoxLook look = BOX_TEXTURES.at(type);
  return look.isFixed || rank == -1 ? look.frame : look.frame + rank - 1;
}

// `boxFrame` serves the default case alone. `value` matters for items, idea pieces, idea cards and
// special commands; the other cases don't read it.
void DrawBoxContents(Graphics& g, int type, int value, int boxFrame, int x, int y) {
  constexpr int CENTER = Graphics::ANCHOR_CENTER, MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  const AppData& world = *AppData::GetInstance();
  switch (type) {
    case Treasure::TYPE_MONEY:
      return world.resCom_->DrawSebAnchor(g, x, y - 13, RESCOM_SEB_ROLL_MONEY, CENTER);
    case Treasure::TYPE_ITEM:
    case Treasure::TYPE_IDEA_PIECE:
      return AppData::DrawItemIcon(g, value, x - 18, y - 19);
    case Treasure::TYPE_COIN:
      return world.resCom_->DrawSebAnchor(g, x, y - 12, RESCOM_SEB_COIN, CENTER);
    case Treasure::TYPE_MEETING:
      return AppData::DrawIdeaCard(g, value, x - 16, y - 24);
    case Treasure::TYPE_SPEED_DEVELOP:
      return world.resGame_->DrawSebAnchor(g, x, y, RESGAME_SEB_SPEED_DEVELOP_BUTTON, 0, MIDDLE);
    case Treasure::TYPE_MEETING_POINT:
      return world.resGame_->DrawSebAnchor(g, x, y - 17, RESGAME_SEB_MEETING_POINT_METER, CENTER);
    case Treasure::TYPE_SPECIAL_COMMAND:
      return world.resGame_->DrawSebAnchor(g, x, y, RESGAME_SEB_RELEASE_EVENT_BUTTON, value, MIDDLE);
    default:  // a résumé and a helper look like their boxes
      return world.resCom_->DrawSeb(g, x, y, RESCOM_SEB_TREASURE_BOX, boxFrame);
  }
}

}  // namespace

Ref<Treasure> Treasure::CreateTreasure(int type, int rank, int value, int state, int flag) {
  return New<Treasure>(Treasure{.type_ = type, .rank_ = rank, .value_ = value, .state_ = state, .flag_ = flag});
}

// The array must keep the order of the TREASURE_ indices, type, value, rank, which differs from
// the parameter order of CreateTreasure.
void Treasure::Draw(Graphics& g, int x, int y) const { DrawTreasure(g, std::array{type_, value_, rank_}, x, y, flag_); }

void Treasure::DrawTreasure(Graphics& g, std::span<const int> treasure, int x, int y, int flag) {
  // The rank is the last field read, so three entries are enough. A span doesn't check its index,
  // hence the test before the first access.
  if (treasure.size() <= TREASURE_RANK) throw ArgumentException("a treasure record without its rank");
  const int type = treasure[TREASURE_TYPE], value = treasure[TREASURE_VALUE];
  const int frame = BoxFrameOf(type, value, treasure[TREASURE_RANK]);
  // Contents return here, so the plus-one badge appears on closed boxes alone.
  if (flag & FLAG_DRAW_TREASURE) return DrawBoxContents(g, type, value, frame, x, y);

  const AppData& world = *AppData::GetInstance();
  world.resCom_->DrawSeb(g, x, y, RESCOM_SEB_TREASURE_BOX, frame);
  if (flag & FLAG_DRAW_PLUS_ONE) world.resDevelop_->DrawSeb(g, x + 6, y + 12, RESDEVELOP_SEB_PLUS_ONE);
}

/*
 * Builds, arranges and draws the small figures that fill event scenes, and some fixed scenes
 * around them. Figures are made from a floor's staff or as random extras, then placed, given a
 * sprite, advanced frame by frame and drawn in array order, so later ones cover earlier ones. The
 * functions that move or animate them change the shared Staff objects behind the Refs, which is
 * why they can take the array as const.
 */
#include "game/subforms/widgets/Figures.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

// The array and the caller get the same object, so later changes through the returned Ref show in
// the scene. When nobody is found the array keeps its length.
Ref<Staff> AddRandomFigure(Figures& figures, Room* room, int x, int y, int sebId) {
  const Ref<Staff> figure = room ? room->GetStaffCloneRandom() : nullptr;
  if (!figure) return nullptr;
  figure->SetPos(x, y);
  figure->sebId_ = sebId;
  figures.push_back(figure);
  return figure;
}

// Without a floor or staff the pair comes back empty, so don't index it unchecked.
Figures MakeFigurePair(Room* room) {
  Figures pair;
  AddRandomFigure(pair, room, 1, 70, RESHUMAN_SEB_WAIT_RIGHT);
  AddRandomFigure(pair, room, 65, 70, RESHUMAN_SEB_WAIT_DOWN);
  return pair;
}

void LineUpFigures(const Figures& figures, int gap, int step, int y) {
  constexpr int MIDDLE = 115;
  for (int i = 0; i < figures.Length(); ++i) {
    const bool isRight = i % 2 == 0;
    // Both members of a pair share i / 2. With gap 20 and step 15 the first four stand at 135, 95,
    // 150 and 80.
    const int distance = gap + step * (i / 2);
    figures[i]->SetPos(isRight ? MIDDLE + distance : MIDDLE - distance, y);
    figures[i]->sebId_ = isRight ? RESHUMAN_SEB_WAIT_DOWN : RESHUMAN_SEB_WAIT_RIGHT;
  }
}

void ChangeFigureSprites(const Figures& figures, int evenSebId, int oddSebId) {
  for (int i = 0; i < figures.Length(); ++i) {
    figures[i]->sebId_ = i % 2 == 0 ? evenSebId : oddSebId;
    // Restart at frame 0, as the old frame number belongs to the previous animation.
    figures[i]->sebFrame_ = 0;
  }
}

void AdvanceFigures(const Figures& figures) {
  for (const Ref<Staff>& figure : figures) figure->AdvanceSebFrame(1);
}

void DrawFigures(Graphics& g, const Figures& figures, int offsetX, int offsetY) {
  for (const Ref<Staff>& figure : figures) figure->Draw(g, offsetX, offsetY);
}

int ChooseExtraStaffId() {
  for (const StaffData* row : DataManager::GetInstance()->staffData_) {
    // Each row gets its own draw and the first to win ends the search, so a row's real chance also
    // depends on the rows before it.
    const int draw = AppData::Random(101);
    if (row->extraRate_ >= draw) return row->id_;
  }
  // Reached when every row lost its draw; the caller then uses id 0.
  return 0;
}

Figures GetExtrasVector() {
  constexpr int EXTRAS = 4;
  Figures extras;
  for (int i = 0; i < EXTRAS; ++i) {
    const Ref<Staff> extra = Staff::CreateStaff(ChooseExtraStaffId());
    const int shiftX = AppData::Random(-5, 5);
    const int shiftY = AppData::Random(-2, 2);
    const int speed = AppData::Random(2, 3);
    // Base positions are 55 apart, at 15, 70, 125 and 180, on two alternating depths. The small
    // random shifts keep the group from looking like a grid.
    extra->SetPos(15 + 55 * i + shiftX, (i % 2 == 0 ? 72 : 76) + shiftY);
    extra->vx_ = speed;
    extra->state_ = Staff::STATE_NORMAL;
    extra->sebId_ = RESHUMAN_SEB_WALK_RIGHT;
    extras.push_back(extra);
  }
  // Draw order is array order, so whoever stands lower on the screen must come later to cover
  // those behind.
  std::ranges::stable_sort(extras, {}, [](const Ref<Staff>& extra) { return extra->y_; });
  return extras;
}

void DrawLeaderAtDesk(Graphics& g, int x, int y, int sebId, int frame) {
  constexpr int FRAME_AWAY = 1, FRAME_BACK_REST = 2;
  const int deskX = x - 20, deskY = y - 8;
  Player& player = *AppData::GetInstance()->player_;
  ResourceManager& chips = *AppData::GetInstance()->resChip_;
  const Ref<Staff> leader = player.GetLeader();
  // The desk is optional at each link: no leader, no floor or no tile for the desk leaves the
  // leader drawn alone.
  const ObjChip* tile = leader && leader->room_ ? leader->room_->GetObjChip(leader->deskId_) : nullptr;
  const FurnitureData* desk = tile ? tile->furnitureData_ : nullptr;
  if (desk) {
    // An image of -1 means the sprite draws with its own picture; any other value names a picture
    // in the chip set.
    desk->img_ == -1 ? chips.DrawSeb(g, deskX, deskY, desk->seb_, FRAME_AWAY)
                     : AppData::DrawSeb(g, deskX, deskY, chips.seb[desk->seb_], chips.img[desk->img_], FRAME_AWAY);
    chips.DrawSeb(g, deskX, deskY, desk->subSeb_, FRAME_AWAY);
  }
  player.DrawLeader(g, x, y, sebId, frame);
  // Drawn after the leader, so that this part covers the figure; the rest of the desk has to come
  // before.
  if (desk) chips.DrawSeb(g, deskX, deskY, desk->subSeb_, FRAME_BACK_REST);
}

void DrawTalkChara(Graphics& g, int x, int y, int characterType, int frame, int flip) {
  constexpr int MASCOT_STAFF_ID = 26;
  // By speaker. The president and the helpers are drawn otherwise.
  static const Array<int> TALK_CHARA_IMG_ID_LIST = {RESCOM_IMG_TALK_OPERATOR,  0,
                                                    RESCOM_IMG_TALK_CARPENTER, 0,
                                                    RESCOM_IMG_TALK_CLERK,     RESCOM_IMG_TALK_COIN_KEEPER,
                                                    RESCOM_IMG_TALK_SPARE0,    RESCOM_IMG_TALK_SPARE1};
  // Leaves before the list below is indexed; `frame` and `flip` have no effect on this speaker.
  if (characterType == TalkData::TYPE_NUVRAKUN) {
    Staff::DrawStaff(g, x, y, RESHUMAN_SEB_WAIT_RIGHT, MASCOT_STAFF_ID, 0);
    return;
  }
  const ResourceManager& common = *AppData::GetInstance()->resCom_;
  // The type is used directly as an index, so it must lie within 0 to 7, and new speakers need an
  // entry at their own position.
  AppData::DrawSeb(g, x, y, common.seb[flip == 1 ? RESCOM_SEB_TALK_CHARA_RIGHT : RESCOM_SEB_TALK_CHARA],
                   common.img[TALK_CHARA_IMG_ID_LIST[characterType]], frame);
}

void DrawOfficeBox(Graphics& g, int x, int y, int operatorX, const Figures& staffs) {
  constexpr int TILES = 4, TILE_WIDTH = 60;
  const Ref<Image>& office = AppData::GetInstance()->resCom_->img[RESCOM_IMG_OFFICE_BACK00];
  for (int i = 0; i < TILES; ++i) g.DrawImage(office, x + TILE_WIDTH * i, y, 0, 38, TILE_WIDTH, 42);
  DrawTalkChara(g, x + operatorX + 5, y + 36, TalkData::TYPE_OPERATOR, 0, 0);
  // Backwards, so the first of `staffs` ends up in front.
  for (int i = staffs.Length() - 1; i >= 0; --i) staffs[i]->Draw(g, x, y);
}

void DrawGetBoxFrame(Graphics& g, ResourceManager& resEvents, const Figures& figures, int offsetX) {
  AppData::SetOffsetPosCenter(g, 220, 80);
  // Adds to the origin that the centring has just set, so the two calls can't be swapped.
  g.SetOrigin(g.GetOriginX() + offsetX, g.GetOriginY());
  resEvents.DrawSeb(g, 0, 0, RESEVENT_SEB_STAGE);
  resEvents.DrawSeb(g, 9, 7, HAPPY_SEB_FRAME);
  DrawFigures(g, figures, 9, 7);
  AppData::DrawInfoBar(g, 83, 7, 130, 67);
}

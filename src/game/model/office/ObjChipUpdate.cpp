/*
 * Advances a tile by one tick: delivery from box to installed piece, the door's queue, the running
 * action, the idle animation and the flow of use points into bonuses. Update calls these steps in
 * that order, then sorts the staff for drawing and counts frame_ on. The steps share frame_,
 * sebFrame_ and workFloat_, whose meaning depends on what the tile is doing, so StartAction clears
 * the work values before an action. A waiting desk ends the tick early.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Surroundings.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Office.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/EffectKind.h"
#include "game/screens/toolkit/Popups.h"
#include "resources/ResChip.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

namespace office {
namespace {

// Delivery: ticks after the furniture's build time, and the jump out of the box
constexpr int BOX_OPENING_TICKS = 23, DELIVERY_END_TICKS = 60;
// From -8 the piece rises to -30.5 and is below 0 again after 21 ticks, well before
// DELIVERY_END_TICKS.
constexpr float UNPACK_HEIGHT = -8, UNPACK_SPEED = -5, UNPACK_GRAVITY = 0.5f;

constexpr int DOOR_OPEN_TICKS = 10, DOOR_WAIT_TICKS = 15, DOOR_WAIT_SPREAD = 20;

// While the engine burns, the speed changes by -0.6 a tick, afterwards by +0.4. A landing at speed
// 10 bounces back at -8, and one slower than 0.25 ends the flight.
constexpr float ROCKET_THRUST = 1, ROCKET_GRAVITY = 0.4f, ROCKET_BOUNCE = -0.8f, ROCKET_REST_SPEED = -0.2f;
constexpr float HOLE_SPEED = 0.3f, HOLE_HEIGHT = -8;
constexpr int HOLE_HOVER_TICKS = 60;
constexpr int ERUPTION_TICKS = 40;
constexpr int PUNCH_FRAME = 14;
constexpr float CHAIR_SLIDE_TICKS = 3, CHAIR_SLIDE_X = -3, CHAIR_SLIDE_Y = 1, CHAIR_SLIDE_EDGING = 80;

constexpr int GAUGE_SHOW_TICKS = 20;
/// The mushroom log is grown after so many gauges' worth of uses.
constexpr int LOG_GROWTH_GAUGES = 5;

int FramesOf(const Ref<ResourceManager>& set, int sprite) { return set->seb[sprite]->GetMaxFrame(); }

void CycleSprite(ObjChip& tile, const Ref<ResourceManager>& set, int sprite) {
  tile.sebFrame_ = Rem(tile.sebFrame_ + 1, FramesOf(set, sprite));
}

/// Where numbers and coins rise from a piece.
Vector2D AbovePiece(const ObjChip& tile) { return TilePoint(tile.index_) + Vector2D(20, -6); }

void FindDeskOwner(ObjChip& desk) {
  desk.sebFrame_ = 0;
  if (desk.IsUsedByStaff()) return;  // a newcomer took it while it was still in its box
  for (const Ref<Staff>& staff : desk.room_->staffs_) {
    if (!staff || staff->deskId_ != -1) continue;
    // The link is kept on both sides and must be set on both. If everybody has a desk already,
    // this one stays without an owner.
    staff->deskId_ = desk.GetId();
    desk.staffId_ = staff->id_;
    return;
  }
}

std::string InstallationText(const ObjChip& tile) {
  const FurnitureData& piece = *tile.furnitureData_;
  const std::string& param = StaffData::PARAM_NAMES[piece.paramType_];
  if (tile.type_ == ObjChip::OBJ_TYPE_DESK) {
    const Ref<Staff> owner = tile.room_->GetStaff(tile.staffId_);
    if (!owner) return GameWorld::LT("<0>  設置!", piece.name_);
    return GameWorld::LT("<0>  設置!\n<1>さんの <2>       ", piece.name_ + '\t' + owner->GetFullName() + '\t' + param);
  }
  // Floors count from 0 inside and from 1 on screen. Tabs separate the values for the numbered
  // places in the text.
  const std::string users = std::to_string(tile.floor_ + 1) + '\t' + piece.GetTargetName();
  return GameWorld::LT("<0>  設置!\n<bo=333333><1>Fの<2>の <3></bo>", piece.name_ + '\t' + users + '\t' + param);
}

void AnnounceInstallation(const ObjChip& tile) {
  const FurnitureData& piece = *tile.furnitureData_;
  Popups::AddPopupMessage(Popups::POPUP_EQUIP, InstallationText(tile), -1, piece.id_);
  const auto showGain = [&](int labelSeb, int gain) {
    const auto [x, y] = AbovePiece(tile);
    surroundings::AddEffect(effects::RaisedLimit{x, y, tile.floor_, labelSeb, gain});
  };
  // One number at most rises: a piece that raises both limits shows only the cost.
  if (piece.costMaxUpValue_ > 0) {
    showGain(RESCOM_SEB_COST, piece.costMaxUpValue_);
  } else if (piece.stockMaxUpValue_ > 0) {
    showGain(RESCOM_SEB_STOCK, piece.stockMaxUpValue_);
  }
}

void Install(ObjChip& tile) {
  tile.workFloat_[WORK_HEIGHT] = 0;
  tile.flag_ = (tile.flag_ & ~ObjChip::FLAG_JUMP) | ObjChip::FLAG_INSTALLED;
  tile.AddExplosionEffect();
  // The owner must be found before the announcement, which names him. All nine tiles of a large
  // piece land with an explosion, but only the centre announces it.
  if (tile.type_ == ObjChip::OBJ_TYPE_DESK) FindDeskOwner(tile);
  if (!tile.IsChild()) AnnounceInstallation(tile);
}

void UpdateDelivery(ObjChip& tile) {
  // frame_ has counted since the piece was placed. With a build time of 100, the box opens at
  // frame 100, the piece jumps at 123 and is installed at 144.
  const int sinceOpening = tile.frame_ - tile.furnitureData_->buildTime_;
  float& height = tile.workFloat_[WORK_HEIGHT];
  float& speed = tile.workFloat_[WORK_SPEED];
  if (sinceOpening < 0) {
    CycleSprite(tile, World().resGame_, RESGAME_SEB_CARDBOARD);
  } else if (sinceOpening == 0) {
    tile.sebFrame_ = 0;
    tile.flag_ |= ObjChip::FLAG_CARDBOARD_OPEN;
  } else if (sinceOpening <= BOX_OPENING_TICKS) {
    CycleSprite(tile, World().resGame_, RESGAME_SEB_CARDBOARD_OPEN);
    if (sinceOpening < BOX_OPENING_TICKS) return;
    tile.flag_ |= ObjChip::FLAG_JUMP;
    height = UNPACK_HEIGHT;
    speed = UNPACK_SPEED;
  } else if (sinceOpening <= DELIVERY_END_TICKS) {
    speed += UNPACK_GRAVITY;
    height += speed;
    if (height > 0) Install(tile);
  }
}

void UpdateDoor(ObjChip& door) {
  float& openness = door.workFloat_[WORK_DOOR_OPENNESS];
  // An idle door shuts once more than ten ticks have passed since the last person.
  if (door.reservedStaffs_.IsEmpty()) {
    if (door.frame_ > DOOR_OPEN_TICKS) openness = 0;
    return;
  }
  openness = std::max(openness - 1, 0.f);
  Staff* first = door.reservedStaffs_.FirstElement();
  const int mode = first->GetMoveMode();
  // Drawn anew on each tick, so the gap between two people varies. Those who go home don't wait
  // for it.
  const int extraWait = GameWorld::Random(DOOR_WAIT_SPREAD);
  if (door.frame_ <= DOOR_WAIT_TICKS + extraWait && mode != Staff::MOVE_MODE_GO_HOME) return;

  // Restarts the wait for the next in the queue, as one person passes per opening.
  door.frame_ = 0;
  openness = DOOR_OPEN_TICKS;
  if (mode != Staff::MOVE_MODE_STAY && mode != Staff::MOVE_MODE_GO_HOME) {
    first->OnOpenDoor();
    first->alpha_ = 0;
  }
  door.OnUseComplate(first);
}

// UpdateAction adds a tick right after this, so the next phase first sees a time of 1.
void NextPhase(ObjChip& tile) {
  tile.workFloat_[WORK_TIME] = 0;
  ++tile.workFloat_[WORK_PHASE];
}

void FlyRocket(ObjChip& tile) {
  float& height = tile.workFloat_[WORK_HEIGHT];
  float& speed = tile.workFloat_[WORK_SPEED];
  if (tile.workFloat_[WORK_TIME] < ROCKET_BURN_TICKS) speed -= ROCKET_THRUST;
  speed += ROCKET_GRAVITY;
  height += speed;
  if (height <= 0) return;
  height = 0;
  speed *= ROCKET_BOUNCE;
  // Tested after the bounce, when the speed points upwards and is negative; a value this close to
  // 0 means the rocket has come to rest.
  if (speed > ROCKET_REST_SPEED) tile.active_ = false;
}

void FloatHole(ObjChip& tile) {
  float& height = tile.workFloat_[WORK_HEIGHT];
  switch (ToInt(tile.workFloat_[WORK_PHASE])) {
    case 0:
      // The clamp makes the height exactly HOLE_HEIGHT, so the comparison below is reliable. At
      // 0.3 a tick this takes 27 ticks.
      height = std::max(height - HOLE_SPEED, HOLE_HEIGHT);
      if (height == HOLE_HEIGHT) NextPhase(tile);
      break;
    case 1:
      if (tile.workFloat_[WORK_TIME] > HOLE_HOVER_TICKS) NextPhase(tile);
      break;
    default:
      height += HOLE_SPEED;
      if (height <= 0) break;
      height = 0;
      tile.active_ = false;
  }
}

void Erupt(ObjChip& tile) {
  // The time runs from 0 to 39 with one item thrown per tick, 40 in all; at 40 the action ends.
  tile.active_ = tile.workFloat_[WORK_TIME] < ERUPTION_TICKS;
  const auto [x, y] = TilePoint(tile.index_);
  if (tile.active_) surroundings::AddJumpItemEffect(x + 20, y + 1, tile.floor_);
}

/// A piece without such an animation is done at once, so that its idle animation goes on.
void PlayUseAnimation(ObjChip& tile) {
  const FurnitureData& piece = *tile.furnitureData_;
  if (piece.Check(FurnitureData::FLAG_ANIME_USE)) {
    ++tile.sebFrame_;
    // An exact match, so the punch lands once per use. The user may have gone by then, hence the
    // check.
    if (piece.Check(FurnitureData::FLAG_NUVRAKUN) && tile.sebFrame_ == PUNCH_FRAME) {
      if (const Ref<Staff> user = tile.room_->GetStaff(tile.staffId_)) user->OnPunch();
    }
    if (tile.sebFrame_ < FramesOf(World().resChip_, piece.subSeb_)) return;
  }
  tile.active_ = false;
  tile.sebFrame_ = 0;
}

/// Out and back again.
void SlideChair(ObjChip& desk) {
  const float time = desk.workFloat_[WORK_TIME];
  const bool isSlidingOut = desk.workFloat_[WORK_PHASE] == 0;
  const auto slide = [&](float way) {
    // The way back runs the same curve from the far point to 0, with the edging reversed. Each way
    // ends on the first tick with a time above 3.
    return isSlidingOut ? Graph::Easing(0.f, way, CHAIR_SLIDE_TICKS, time, CHAIR_SLIDE_EDGING)
                        : Graph::Easing(way, 0.f, CHAIR_SLIDE_TICKS, time, -CHAIR_SLIDE_EDGING);
  };
  desk.workFloat_[WORK_X] = slide(CHAIR_SLIDE_X);
  desk.workFloat_[WORK_HEIGHT] = slide(CHAIR_SLIDE_Y);
  if (time <= CHAIR_SLIDE_TICKS) return;
  if (isSlidingOut) return NextPhase(desk);
  desk.active_ = false;
}

/// False while a desk waits for its action to start: the tile then stands still.
bool UpdateAction(ObjChip& tile) {
  const FurnitureData& piece = *tile.furnitureData_;
  if (piece.Check(FurnitureData::FLAG_ROCKET)) {
    FlyRocket(tile);
  } else if (piece.Check(FurnitureData::FLAG_HOLE)) {
    FloatHole(tile);
  } else if (piece.Check(FurnitureData::FLAG_VOLCANO)) {
    Erupt(tile);
  } else if (piece.category_ != FurnitureData::CATEGORY_DESK) {
    PlayUseAnimation(tile);
    // Returns before the time is counted, as this animation is measured by sebFrame_ alone.
    return true;
  } else {
    // With a delay of 5, the first four ticks return false and the chair starts to move on the
    // fifth.
    if (tile.workFloat_[WORK_DELAY] > static_cast<float>(++tile.workInt_[WORK_ACTION_TICKS])) return false;
    SlideChair(tile);
  }
  ++tile.workFloat_[WORK_TIME];
  return true;
}

void UpdateIdleAnimation(ObjChip& tile) {
  const FurnitureData& piece = *tile.furnitureData_;
  if (tile.active_ || !tile.HasInstalled() || !piece.Check(FurnitureData::FLAG_ANIME_ALWAYS)) return;
  // The same choice of sprite as in the drawing, so that the frame stays in its range.
  CycleSprite(tile, World().resChip_, piece.seb_ == RESCHIP_SEB_EQUIPMENT ? piece.subSeb_ : piece.seb_);
}

/// Stable, and without the buffer that std::stable_sort allocates.
void SortBackToFront(std::span<Staff*> staffs) {
  for (std::size_t next = 1; next < staffs.size(); ++next) {
    for (std::size_t i = next; i > 0 && staffs[i - 1]->y_ > staffs[i]->y_; --i) std::swap(staffs[i - 1], staffs[i]);
  }
}

void PayUseBonus(const ObjChip& tile) {
  const Array<int>& bonus = tile.furnitureData_->useBonus_;
  const int value = bonus[FurnitureData::USE_BONUS_VALUE];
  const auto [x, y] = AbovePiece(tile);
  switch (bonus[FurnitureData::USE_BONUS_TYPE]) {
    case FurnitureData::USE_BONUS_TYPE_MONEY:  // the effect pays when it ends
      surroundings::AddEffect(effects::RollingCoin{x * effects::PIXEL, y * effects::PIXEL, tile.floor_, value});
      break;
    case FurnitureData::USE_BONUS_TYPE_INSPIRATION:
      surroundings::AddInspirationPoint(value, x, y, tile.floor_);
      break;
  }
}

void GrowLog(ObjChip& tile) {
  // The old kind gives up its count before the new one takes it. The tile keeps its flags and use
  // counts, and with another id it doesn't grow again.
  tile.furnitureData_->MinusNum();
  tile.furnitureData_ = DataManager::GetInstance()->furnitureData_[GROWN_LOG_ID];
  tile.furnitureData_->PlusNum();
  tile.AddExplosionEffect();
}

int UseGaugeOf(const FurnitureData& piece) { return piece.useBonus_[FurnitureData::USE_BONUS_GAUGE]; }

}  // namespace
}  // namespace office

void ObjChip::Update() {
  if (HasObj() && !HasInstalled()) office::UpdateDelivery(*this);
  if (type_ == OBJ_TYPE_DOOR) office::UpdateDoor(*this);
  if (HasObj()) {
    // Leaving here also skips the sorting and the count of frame_.
    if (active_ && !office::UpdateAction(*this)) return;
    office::UpdateIdleAnimation(*this);
    UpdateUsePoint();
  }
  office::SortBackToFront(staffs_.Elements());
  frame_ = office::NextFrame(frame_);
}

void ObjChip::UpdateUsePoint() {
  if (!HasObj()) return;
  int& now = usePoint_[USE_POINT_NOW];
  int& stock = usePoint_[USE_POINT_STOCK];
  int& wait = usePoint_[USE_POINT_FRAME];
  // After a use sets the wait to 10, nine ticks end here and the tenth moves the first point. From
  // then on one point flows per tick.
  if (--wait > 0) return;

  wait = 0;
  if (stock > 0) {
    ++now;
    // The stock has just run out, so the gauge stays visible for a moment.
    if (--stock == 0) wait = office::GAUGE_SHOW_TICKS;
  }
  const int gauge = office::UseGaugeOf(*furnitureData_);
  if (now >= gauge) {
    // Subtracts rather than clears, so any points beyond the gauge count towards the next bonus.
    now -= gauge;
    office::PayUseBonus(*this);
  }
  // useNum_ stops at 99, so the log can grow only with a gauge of 19 or less: 5 * 19 is 95, but 5
  // * 20 is out of reach.
  if (furnitureData_->id_ == office::YOUNG_LOG_ID && useNum_ >= office::LOG_GROWTH_GAUGES * gauge)
    office::GrowLog(*this);
}

void ObjChip::StartAction(int delay, int staffId) {
  if (active_ || !HasObj()) return;
  // A piece with this flag moves only for the use that fills its gauge: with a gauge of 10 it
  // stays still until 9 points are in. The work values below are reset in either case.
  active_ = !furnitureData_->Check(FurnitureData::FLAG_ANIME_GAUGE_MAX) ||
            usePoint_[USE_POINT_NOW] + 1 >= office::UseGaugeOf(*furnitureData_);
  workInt_[office::WORK_ACTION_TICKS] = 0;
  workFloat_.fill(0);
  workFloat_[office::WORK_DELAY] = static_cast<float>(delay);
  sebFrame_ = 0;
  // A piece with id 0 leaves the tile's staffId_ as it was.
  if (furnitureData_->id_ != 0) staffId_ = staffId;
}

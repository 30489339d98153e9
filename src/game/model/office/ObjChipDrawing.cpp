/*
 * Paints a tile in layers from back to front: empty slot or box, then the furniture, with the
 * staff before, between or behind its parts. The tile's Draw notes where it paints, adds the
 * highlight and lets the box decide whether the piece shows; PiecePainter then picks the order of
 * piece and staff by the kind of furniture. A person is drawn either by the tile, while no
 * installed piece stands there, or by the painter. Large pieces are painted twice, each time cut
 * to one half. Walls, cursors, gauges and speech bubbles are separate passes over the same tiles.
 */
#include <functional>
#include <optional>

#include "base/Numbers.h"
#include "framework/runtime/math/FastMath.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/OfficeScene.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "resources/ResChip.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResGame.h"

namespace office {
namespace {

// Frames of the wall sprite
constexpr int WALL_FRAME_LEFT = 0, WALL_FRAME_RIGHT = 1, WALL_FRAME_DOORWAY = 2;
constexpr int DOOR_FRAME_SHUT = 1;
constexpr int FIRST_DOOR_PLATE_IMAGE = 149, DOOR_PLATE_IMAGES = 3;
// Frames of desk and chair: the owner faces us, or turns away and has the back rest drawn over him
constexpr int DESK_FRAME_FACING = 0, DESK_FRAME_AWAY = 1, CHAIR_FRAME_BACK_REST = 2;

constexpr int USE_GAUGE_COLOR = static_cast<int>(0xFFFF80FF);

// One fish of the shoal: its image in the chip set, which pair of sprites it swims with, and its
// place relative to the moving centre of the shoal.
struct Fish {
  int image;
  bool isBig;
  Vector2D offset;
};
constexpr std::array<Fish, 6> AQUARIUM_FISH{{{48, false, {-8, -8}},
                                             {48, false, {5, -22}},
                                             {48, false, {17, -19}},
                                             {50, true, {19, -2}},
                                             {49, false, {29, 12}},
                                             {49, false, {39, -5}}}};

int ChipFrames(int sprite) { return World().resChip_->seb[sprite]->GetMaxFrame(); }
// Added to a screen y that grows downwards, so a piece in the air has a negative height.
int HeightOf(const ObjChip& tile) { return ToInt(tile.workFloat_[WORK_HEIGHT]); }
bool IsJumping(const ObjChip& tile) { return (tile.flag_ & ObjChip::FLAG_JUMP) != 0; }
// Comes from the room's design, row first, and not from the tile's direction_.
int DesignDirection(const ObjChip& tile) { return tile.room_->roomData_->objDir_[tile.index_.y][tile.index_.x]; }

/// Not culled. The layer -1 is all of them.
void DrawMapped(Graphics& g, Vector2D at, int sprite, int image, int frame, int layer = -1) {
  const ResourceManager& chips = *World().resChip_;
  AppData::DrawSeb(g, at.x, at.y, chips.seb[sprite], chips.img[image], frame, layer);
}

/// Like DrawChip, with the picture mirrored in its place when `isMirrored`.
void DrawChipFacing(Graphics& g, Vector2D at, int sprite, int frame, bool isMirrored, int image = -1) {
  if (!isMirrored) return DrawChip(g, at, sprite, frame, image);
  if (image == -1) {
    return AppData::DrawSebFlip(g, at.x, at.y, World().resChip_, sprite, frame, Graphics::FLIP_HORIZONTAL);
  }
  // The flipping call above takes no image of its own, so for a replaced image the flip is set on
  // the graphics until the guard goes out of scope.
  const FlipGuard mirror(g, Graphics::FLIP_HORIZONTAL);
  DrawChip(g, at, sprite, frame, image);
}

/// A large slot is drawn in two halves, by its top and its right corner tile, so that staff can stand in between.
bool DrawsHalfOfSlot(const ObjChip& tile) {
  return tile.type_ == ObjChip::OBJ_TYPE_BIG && tile.dx_ == 1 && tile.dy_ != 0;
}

/// Cuts the drawing to the half of a large slot that `tile` draws.
class [[nodiscard]] HalfSlotClip {
 public:
  // The halves meet without overlap 20 to the right of the centre. With the centre at x 100, the
  // tile with dy_ -1 paints from 60 to 120 and the one with dy_ 1 from 120 to 180.
  HalfSlotClip(Graphics& g, const ObjChip& tile, Vector2D center, int top, int height)
      : enable_(g, true), clip_(g, center.x + (tile.dy_ < 0 ? -40 : 20), center.y + top, 60, height) {}

 private:
  // Must stay declared before clip_: clipping is switched on first, and the members are destroyed
  // in reverse order.
  ClipEnableGuard enable_;  // off-screen pictures start without clipping
  ClipGuard clip_;
};

void DrawEmptySlotHalf(Graphics& g, const ObjChip& tile, Vector2D origin) {
  const Vector2D centerIndex = tile.parent_->index_, center = TileAnchor(origin, centerIndex);
  ResourceManager& chips = *World().resChip_;
  const Sprite base = chips.seb[RESCHIP_SEB_EMPTY_SLOT]->GetSprite(0, 0);
  // Reaches 20 above the base picture, which leaves room for the boxes, and ends at its lower
  // edge.
  const HalfSlotClip clip(g, tile, center, base.Y - 20, base.H + 20);
  chips.DrawSeb(g, center.x, center.y, RESCHIP_SEB_EMPTY_SLOT);
  // Back to front, as the screen y falls with dx and grows with dy. Both halves go through all
  // nine tiles and the clip drops the rest, so a box on the seam comes out whole.
  for (int dy = -1; dy <= 1; ++dy) {
    for (int dx = 1; dx >= -1; --dx) {
      TileAt(*tile.room_, centerIndex + Vector2D(dx, dy)).DrawCardboard(g, origin.x, origin.y + 2);
    }
  }
}

void DrawHighlight(Graphics& g, const ObjChip& tile, Vector2D at) {
  const int sprite = IsLargeSlot(tile) ? RESGAME_SEB_CURSOR_LARGE : RESGAME_SEB_CURSOR_SMALL;
  if (tile.type_ == ObjChip::OBJ_TYPE_BIG) at.y -= ObjChip::HEIGHT;
  World().resGame_->DrawSeb(g, at.x, at.y, sprite, tile.frame_);
}

/// Draws one piece of furniture on a tile, with the staff who stand before and behind it.
class PiecePainter {
 public:
  PiecePainter(Graphics& g, const ObjChip& tile, const FurnitureData& piece, Vector2D origin, bool isPreview)
      : g_(g), tile_(tile), piece_(piece), origin_(origin), isPreview_(isPreview) {
    // A preview stays on the ground, even if the tile's own piece is jumping out of its box right
    // now.
    lift_ = IsJumping(tile) && !isPreview ? HeightOf(tile) : 0;
    at_ = TileAnchor(origin, tile.index_) + Vector2D(0, lift_);
  }

  // Goes by the type of the piece, not of the tile, so a preview can show furniture the tile
  // doesn't hold. Desks and equipment return early because they place the staff among their own
  // parts; for the others the staff come last, on top.
  void Paint() {
    switch (piece_.type_) {
      case ObjChip::OBJ_TYPE_DESK:
        return DesignDirection(tile_) == RoomData::DIR_DOWN ? DeskAway() : DeskFacing();
      case ObjChip::OBJ_TYPE_EQUIP:
        return Equipment();
      case ObjChip::OBJ_TYPE_BIG_CENTER:
        Large();
        break;
    }
    Members();
  }

 private:
  /// Those who pass `test`. Before a piece is installed, the tile has drawn them already.
  template <class Test>
  void MembersIf(Test test, Vector2D seatOffset = {}) {
    if (!tile_.HasInstalled()) return;
    for (Staff* staff : tile_.staffs_) {
      const Vector2D offset = staff->IsSitting() ? origin_ + seatOffset : origin_;
      if (test(*staff)) staff->Draw(g_, offset.x, offset.y);
    }
  }

  void Members(Vector2D seatOffset = {}) {
    MembersIf([](const Staff&) { return true; }, seatOffset);
  }

  /// `side` is the way in which it slides from the desk.
  void Chair(int frame, int side) {
    // On other tiles staffId_ is the member who started the action, so the type is checked as
    // well. A desk without an owner shows no chair.
    if (tile_.staffId_ == -1 || tile_.type_ != ObjChip::OBJ_TYPE_DESK) return;
    // WORK_HEIGHT serves twice: it is the chair's y offset during a slide and the height of the
    // jump during delivery. While jumping, at_ already contains it, so the slide is left out.
    const Vector2D slide(side * ToInt(tile_.workFloat_[WORK_X]), side * HeightOf(tile_));
    DrawChip(g_, IsJumping(tile_) ? at_ : at_ + slide, piece_.subSeb_, frame);
  }

  // The desk comes last and covers the lower part of the owner and the chair.
  void DeskFacing() {
    Chair(DESK_FRAME_FACING, -1);
    Members({5, 1});
    DrawChip(g_, at_, piece_.seb_, DESK_FRAME_FACING, piece_.img_);
  }

  // The owner sits on the near side here, so the order is desk, chair, person and then the back
  // rest over the person.
  void DeskAway() {
    DrawChip(g_, at_, piece_.seb_, DESK_FRAME_AWAY, piece_.img_);
    Chair(DESK_FRAME_AWAY, 1);
    Members({0, -1});
    Chair(CHAIR_FRAME_BACK_REST, 1);
  }

  void Equipment() {
    // The two passes use this test and its opposite, so each person on the tile is drawn exactly
    // once, before or after the piece.
    const auto isBehind = [&](const Staff& staff) { return staff.y_ < Room::GetYbyIndex(tile_.index_); };
    MembersIf(isBehind);
    EquipmentSprite();
    if (piece_.seb_ == RESCHIP_SEB_LAUNCH_PAD) Rocket();
    MembersIf(std::not_fn(isBehind));
  }

  void EquipmentSprite() {
    const int direction = DesignDirection(tile_);
    const bool facesRight = direction == RoomData::DIR_RIGHT;
    const bool hasSharedSheet = piece_.seb_ == RESCHIP_SEB_EQUIPMENT;
    const bool movesInUse = piece_.Check(FurnitureData::FLAG_ANIME_USE);
    const auto animate = [&](int sprite, int image) {
      // sebFrame_ may have been counted for another sprite, so it is brought into the range of
      // this one.
      DrawChipFacing(g_, at_, sprite, Rem(tile_.sebFrame_, ChipFrames(sprite)), facesRight, image);
    };

    // The animation in use wins over the idle one. Which sprite the idle one takes must agree with
    // UpdateIdleAnimation, which counts the frames for it.
    if (movesInUse && tile_.active_) {
      animate(piece_.subSeb_, -1);
    } else if (piece_.Check(FurnitureData::FLAG_ANIME_ALWAYS)) {
      hasSharedSheet ? animate(piece_.subSeb_, piece_.img_) : animate(piece_.seb_, -1);
    } else if (hasSharedSheet) {
      // The still picture has a frame for each direction. A piece shown on a desk tile takes the
      // left one whatever the design says.
      DrawChip(g_, at_, piece_.seb_, tile_.type_ == ObjChip::OBJ_TYPE_DESK ? ObjChip::DIR_LEFT : direction,
               piece_.img_);
    } else {
      const int frame = World().resChip_->seb[piece_.seb_]->GetCurFrame();
      // Mirrored at rest only if it also has an animation in use, which is mirrored the same way;
      // otherwise the piece would turn round when used.
      DrawChipFacing(g_, at_, piece_.seb_, frame, movesInUse && facesRight);
    }
  }

  void Rocket() {
    // The pad stays down while the rocket flies, but both rise together out of the box. With the
    // anchor at 100 and a height of -30, a jump gives 70 + 30 - 30 = 70, and a flight, where lift_
    // is 0, gives 100 - 0 - 30 = 70.
    const int y = at_.y - lift_ + HeightOf(tile_);
    World().resChip_->DrawSeb(g_, at_.x, y, RESCHIP_SEB_ROCKET);
    if (!piece_.Check(FurnitureData::FLAG_ROCKET) || !tile_.active_) return;
    if (tile_.workFloat_[WORK_TIME] >= ROCKET_BURN_TICKS) return;
    ResourceManager& effects = *World().resEffect_;
    effects.seb[RESEFFECT_SEB_ROCKET_FLAME]->Frame();
    effects.DrawSeb(g_, at_.x + 14, y + 8, RESEFFECT_SEB_ROCKET_FLAME);
  }

  void Large() {
    // A preview on the centre tile paints the whole piece at once, unclipped and in its first
    // frame.
    if (isPreview_ && tile_.type_ == ObjChip::OBJ_TYPE_BIG_CENTER) return LargeSprite(at_, 0);
    if (!DrawsHalfOfSlot(tile_) || !(tile_.HasInstalled() || IsJumping(tile_))) return;

    const Vector2D center = TileAnchor(origin_, tile_.parent_->index_) + Vector2D(0, lift_);
    // Lives to the end of the method, so that the clip still holds while LargeSprite paints.
    std::optional<HalfSlotClip> clip;
    if (!isPreview_ && piece_.Check(FurnitureData::FLAG_AQUARIUM | FurnitureData::FLAG_PASTURE)) {
      // These pieces are put together from several sprites, so the bounds of the base picture
      // alone don't serve; a fixed band of 40 above and below the centre is used.
      clip.emplace(g_, tile_, center, -40, 80);
    } else if (!isPreview_) {
      const Sprite bounds = World().resChip_->seb[piece_.seb_]->GetSprite(0, 0);
      clip.emplace(g_, tile_, center, bounds.Y, bounds.H);
    }
    LargeSprite(center, Rem(tile_.frame_, ChipFrames(piece_.seb_)));
  }

  void LargeSprite(Vector2D center, int frame) {
    if (piece_.img_ == -1) {
      World().resChip_->DrawSeb(g_, center.x, center.y, piece_.seb_, frame);
    } else if (piece_.Check(FurnitureData::FLAG_AQUARIUM)) {
      // The fish swim between the two layers of the tank: layer 0 lies behind them and layer 1 in
      // front.
      DrawMapped(g_, center, piece_.seb_, piece_.img_, 0, 0);
      AquariumFish(center);
      DrawMapped(g_, center, piece_.seb_, piece_.img_, 0, 1);
    } else if (piece_.Check(FurnitureData::FLAG_PASTURE)) {
      DrawMapped(g_, center, piece_.seb_, piece_.img_, 0, 0);
      Animal(center + Vector2D(-5, -12), RESCHIP_SEB_PASTURE_ANIMAL_0);
      Animal(center + Vector2D(28, 2), RESCHIP_SEB_PASTURE_ANIMAL_1);
    } else {
      DrawMapped(g_, center, piece_.seb_, piece_.img_, frame);
    }
  }

  void AquariumFish(Vector2D center) {
    // One swing takes 180 frames, in steps of two degrees. At frame 45 the angle is 90 and the
    // shoal is furthest left and down; at frame 135 it is 270 and furthest right and up.
    const int angle = 2 * (tile_.frame_ % 180);
    const float sine = FastMath::Sin(static_cast<float>(angle));
    const Vector2D shoal = center + Vector2D(ToInt(-5 * sine), ToInt(2.5f * sine));
    // In this part of the swing the sine rises, so the shoal really moves left and down and the
    // fish face that way.
    const bool swimsDown = angle <= 90 || angle >= 270;
    for (const Fish& fish : AQUARIUM_FISH) {
      const int sprite = fish.isBig ? (swimsDown ? RESCHIP_SEB_BIG_FISH_DOWN : RESCHIP_SEB_BIG_FISH_UP)
                                    : (swimsDown ? RESCHIP_SEB_FISH_DOWN : RESCHIP_SEB_FISH_UP);
      DrawMapped(g_, shoal + fish.offset, sprite, fish.image, Rem(tile_.frame_ / 5, ChipFrames(sprite)));
    }
  }

  void Animal(Vector2D at, int sprite) {
    // The cycle leaves out the sprite's last frame: with nine frames it runs from 0 to 7.
    World().resChip_->DrawSeb(g_, at.x, at.y, sprite, Rem(tile_.frame_, ChipFrames(sprite) - 1));
  }

  // The painter holds references and is meant for a single Paint call, while the tile and the
  // piece stay alive.
  Graphics& g_;
  const ObjChip& tile_;
  const FurnitureData& piece_;
  const Vector2D origin_;
  const bool isPreview_;
  int lift_;  // while it jumps out of its box
  Vector2D at_;
};

void DrawDoorway(Graphics& g, const ObjChip& tile, Vector2D at) {
  const RoomData& design = *tile.room_->roomData_;
  DrawChip(g, at, RESCHIP_SEB_WALL, WALL_FRAME_DOORWAY, design.wallImgId_);
  if (!tile.HasObj()) return;
  // The leaf is painted only when fully shut; at any other openness the doorway stays empty.
  if (tile.workFloat_[WORK_DOOR_OPENNESS] == 0) {
    DrawMapped(g, at, tile.furnitureData_->seb_, design.doorImgId_, DOOR_FRAME_SHUT);
  }
  // Floors take the plates in turn: floor_ 0, 1 and 2 use images 149, 150 and 151, and floor_ 3
  // starts again at 149.
  DrawMapped(g, at, RESCHIP_SEB_DOOR_PLATE, FIRST_DOOR_PLATE_IMAGE + tile.floor_ % DOOR_PLATE_IMAGES, 0);
}

bool AcceptsSelection(const ObjChip& tile) {
  const FurnitureData* selected = FurnitureData::selectFurnitureData_;
  if (!selected) return false;
  // A large piece is listed with the type of the centre tile, yet all nine tiles of a slot accept
  // it.
  return selected->type_ == ObjChip::OBJ_TYPE_BIG_CENTER ? IsLargeSlot(tile) : tile.type_ == selected->type_;
}

}  // namespace
}  // namespace office

void ObjChip::Draw(Graphics& g, int ofx, int ofy) {
  const bool isFurnished = HasObj() && HasInstalled();
  if (!isFurnished && office::DrawsHalfOfSlot(*this)) office::DrawEmptySlotHalf(g, *this, {ofx, ofy});
  // Outdoor staff are left out because DrawWall paints them, before the next wall covers them.
  if (!isFurnished && type_ != OBJ_TYPE_OUTDOOR) DrawStaff(g, ofx, ofy);
  if (HasObj()) Draw(g, ofx, ofy, furnitureData_);
}

void ObjChip::Draw(Graphics& g, int ofx, int ofy, FurnitureData* fd, bool preview) {
  const Vector2D at = office::TileAnchor({ofx, ofy}, index_);
  paintInfo_[office::PAINT_X] = at.x;
  paintInfo_[office::PAINT_Y] = at.y;
  if (paintInfo_[office::PAINT_HIGHLIGHT] == 1) office::DrawHighlight(g, *this, at + GetStandingOffset());
  // Large slots skip this, as their boxes were painted together with the empty slot. For small
  // ones a closed box ends the drawing here, so neither the piece nor its chair shows.
  if (!preview && !office::IsLargeSlot(*this) && !DrawCardboard(g, ofx, ofy)) return;
  office::PiecePainter(g, *this, *fd, {ofx, ofy}, preview).Paint();
}

// Relies on the position noted by the last full Draw, so that must have run first; the highlight
// and the staff are not repeated.
void ObjChip::Draw(Graphics& g) {
  if (!HasObj()) return;
  const int sprite = furnitureData_->seb_;
  const int frame = Rem(type_ == OBJ_TYPE_DESK ? DIR_LEFT : office::DesignDirection(*this), office::ChipFrames(sprite));
  office::DrawChip(g, {paintInfo_[office::PAINT_X], paintInfo_[office::PAINT_Y]}, sprite, frame, furnitureData_->img_);
}

void ObjChip::DrawWall(Graphics& g, int ofx, int ofy) {
  const Vector2D at = office::TileAnchor({ofx, ofy}, index_);
  if (type_ == OBJ_TYPE_DOOR) return office::DrawDoorway(g, *this, at);

  const auto [ix, iy] = index_;
  const int image = room_->roomData_->wallImgId_;
  // With a width of 10, the right wall runs along column 8 and the left wall along row 1. The tile
  // (8, 1) lies on both and paints the right one first.
  if (ix == room_->objMapWidth_ - 2 && iy > 0 && iy < room_->objMapHeight_ - 1) {
    office::DrawChip(g, at, RESCHIP_SEB_WALL, office::WALL_FRAME_RIGHT, image);
  }
  if (iy == 1 && ix > 0 && ix < room_->objMapWidth_ - 1) {
    office::DrawChip(g, at, RESCHIP_SEB_WALL, office::WALL_FRAME_LEFT, image);
  }
  if (type_ == OBJ_TYPE_OUTDOOR) DrawStaff(g, ofx, ofy);  // the next wall hides them
}

bool ObjChip::DrawCardboard(Graphics& g, int ofx, int ofy) {
  if (!HasObj() || HasInstalled()) return true;
  const Vector2D at = office::TileAnchor({ofx, ofy}, index_);
  const bool isOpen = (flag_ & FLAG_CARDBOARD_OPEN) != 0;
  const int sprite = isOpen ? RESGAME_SEB_CARDBOARD_OPEN : RESGAME_SEB_CARDBOARD;
  ResourceManager& set = *office::World().resGame_;
  if (office::IsInView(at, *set.seb[sprite], 1)) set.DrawSeb(g, at.x, at.y, sprite, sebFrame_);
  // True only once the piece jumps, when it must be seen above the open box. Being out of view
  // skips the picture but doesn't change the answer.
  return isOpen && office::IsJumping(*this);
}

void ObjChip::DrawInstallable(Graphics& g, int ofx, int ofy, bool force) {
  if (!force && !office::AcceptsSelection(*this)) return;
  ResourceManager& set = *office::World().resGame_;
  if (type_ == OBJ_TYPE_EQUIP || type_ == OBJ_TYPE_DESK) {
    const Vector2D at = office::TileAnchor({ofx, ofy}, index_) + GetStandingOffset();
    set.DrawSeb(g, at.x, at.y, RESGAME_SEB_CURSOR_SMALL, 0);
  } else if (office::DrawsHalfOfSlot(*this)) {
    const Vector2D center = office::TileAnchor({ofx, ofy}, parent_->index_);
    // The cursor's two layers are its two halves, so no clip is needed here.
    set.DrawSeb(g, center.x, center.y, RESGAME_SEB_CURSOR_LARGE, 0, dy_ < 0 ? 0 : 1);
  }
}

void ObjChip::DrawUsePointGauge(Graphics& g, int ofx, int ofy) {
  const int stock = usePoint_[USE_POINT_STOCK];
  // The wait keeps the gauge on screen for a while after the last point has flowed in and the
  // stock is 0.
  if (!HasObj() || (usePoint_[USE_POINT_FRAME] <= 0 && stock <= 0)) return;
  const auto [x, y] = Vector2D(ofx, ofy) + office::TilePoint(index_);
  // In percent: 5 points of a gauge of 20 give 25. The number beside it shows what still waits to
  // flow in.
  const int ratio = Div(usePoint_[USE_POINT_NOW] * 100, furnitureData_->useBonus_[FurnitureData::USE_BONUS_GAUGE]);
  AppData::DrawGauge(g, x + 12, y - 16, 16, 4, ratio, office::USE_GAUGE_COLOR, office::USE_GAUGE_COLOR);
  AppData::DrawNumImage(g, "+" + std::to_string(stock), RESCOM_SEB_NUM_MINI, x + 29, y - 23, Graphics::ANCHOR_RIGHT);
}

void ObjChip::DrawStaff(Graphics& g, int ofx, int ofy) {
  // Relies on the order of staffs_, which the update sorts by y, so that nearer people cover those
  // behind.
  for (Staff* staff : staffs_) staff->Draw(g, ofx, ofy);
}

void ObjChip::DrawFukidashi(Graphics& g, int ofx, int ofy) {
  for (Staff* staff : staffs_) {
    staff->DrawFukidashi(g, ofx, ofy);
    staff->DrawFukidashi_(g, ofx, ofy);
    staff->DrawPlanningFukidashi(g, ofx, ofy);
  }
}

void ObjChip::DrawStaffHpGauge(Graphics& g, int ofx, int ofy) {
  for (Staff* staff : staffs_) staff->DrawHpGauge(g, ofx, ofy);
}

void ObjChip::DrawStaffMeetingPointGauge(Graphics& g, int ofx, int ofy) {
  for (Staff* staff : staffs_) staff->DrawMeetingPointGauge(g, ofx, ofy);
}

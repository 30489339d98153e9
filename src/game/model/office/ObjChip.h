#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "base/Array.h"
#include "framework/runtime/containers/FastVector.h"
#include "game/model/office/Vector2D.h"

class FurnitureData;
class Graphics;
class Room;
class SaveReader;
class SaveWriter;
class Staff;

/// One object tile of a floor, with the furniture and the staff on it. A remodel replaces all tiles, so keep a tile's
/// index rather than its address.
class ObjChip {
 public:
  static constexpr int WIDTH = 40, HEIGHT = 19;
  /// BIG is an outer tile of a slot of three by three, BIG_CENTER its middle.
  static constexpr int OBJ_TYPE_PASS = 0, OBJ_TYPE_EQUIP = 1, OBJ_TYPE_DESK = 2, OBJ_TYPE_BIG = 3,
                       OBJ_TYPE_BIG_CENTER = 4, OBJ_TYPE_DOOR = 5, OBJ_TYPE_OUTDOOR = 6;
  static constexpr int DIRECTION_RIGHT = 0, DIRECTION_LEFT = 1, DIRECTION_UP = 2, DIRECTION_DOWN = 3;
  static constexpr std::array<Vector2D, 4> DIRECTION_VECTORS{{{0, 1}, {0, -1}, {1, 0}, {-1, 0}}};
  static constexpr std::array<std::string_view, 4> DIRECTION_STR{"R", "L", "U", "D"};
  /// Frames of a furniture sprite.
  static constexpr int DIR_LEFT = 0, DIR_RIGHT = 1;
  static constexpr int FLAG_INSTALLED = 1, FLAG_CARDBOARD_OPEN = 2, FLAG_JUMP = 4;
  static constexpr int USE_NUM_MAX = 99;
  /// Positions in usePoint_: gathered towards the bonus, waiting to flow in, ticks to wait.
  static constexpr int USE_POINT_NOW = 0, USE_POINT_STOCK = 1, USE_POINT_FRAME = 2, USE_POINT_END = 3;

  // ObjChip.cpp
  ObjChip() = default;
  ObjChip(int ix, int iy, int type = OBJ_TYPE_PASS, FurnitureData* furnitureData = nullptr, Room* room = nullptr);

  /// Unless `immediately`, the piece arrives in a box.
  void PlaceObj(FurnitureData* fd, bool immediately = false);
  /// The tile must hold furniture.
  void RemoveObj(bool effect = true);
  /// Swaps two pieces. False when they can't be swapped.
  static bool Replace(ObjChip* src, ObjChip* dest);
  void DecideDirection();
  void AddExplosionEffect() const;

  bool HasObj() const { return furnitureData_ != nullptr; }
  bool HasInstalled() const { return (flag_ & FLAG_INSTALLED) != 0; }
  bool IsChild() const { return parent_ != nullptr; }
  bool IsUsedByStaff() const { return type_ == OBJ_TYPE_DESK && staffId_ != -1; }
  /// The position in the floor's objChips_.
  int GetId() const;
  /// The front corner tile of a large piece; null for other tiles.
  ObjChip* GetChild() const;
  Vector2D GetDirectionVector() const { return DIRECTION_VECTORS.at(direction_); }
  int GetReverseDirection() const;
  /// Room-local points around the tile, by direction.
  std::array<Vector2D, 4> GetStandingPositions() const;
  bool IsPassable() const;
  bool IsCanSetToTalkGoal() const;
  bool GetDeskDir() const;
  /// From the tile to where its piece stands: the places of small pieces lie half behind the wall.
  Vector2D GetStandingOffset() const;

  void AddStaff(Staff* staff) { staffs_.AddElement(staff); }
  void RemoveStaff(Staff* staff) { staffs_.RemoveElement(staff); }
  void ReserveUse(Staff* staff) { reservedStaffs_.AddElement(staff); }
  int GetUsersNum() const { return reservedStaffs_.Size(); }
  /// Ends the reservation and counts a use.
  void OnUseComplate(Staff* staff);
  void NotifyReservedStaffsEquipDestroyed();
  void AddUsePointStock(int point);

  // ObjChipUpdate.cpp
  void Update();
  void UpdateUsePoint();
  void StartAction(int delay, int staffId);

  // ObjChipDrawing.cpp. (ofx, ofy) is the floor's object origin.
  void Draw(Graphics& g, int ofx, int ofy);
  void Draw(Graphics& g, int ofx, int ofy, FurnitureData* fd, bool preview = false);
  /// The furniture once more, where it was last drawn.
  void Draw(Graphics& g);
  void DrawWall(Graphics& g, int ofx, int ofy);
  /// False while the box hides the piece.
  bool DrawCardboard(Graphics& g, int ofx, int ofy);
  void DrawInstallable(Graphics& g, int ofx, int ofy, bool force = false);
  void DrawUsePointGauge(Graphics& g, int ofx, int ofy);
  void DrawStaff(Graphics& g, int ofx, int ofy);
  void DrawFukidashi(Graphics& g, int ofx, int ofy);
  void DrawStaffHpGauge(Graphics& g, int ofx, int ofy);
  void DrawStaffMeetingPointGauge(Graphics& g, int ofx, int ofy);

  // RoomSave.cpp
  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);
  void DeserializeFinal();

  Vector2D index_;
  int type_ = OBJ_TYPE_PASS;
  int direction_ = DIRECTION_RIGHT;
  Room* room_ = nullptr;
  int floor_ = 0;
  FurnitureData* furnitureData_ = nullptr;  // all nine tiles of a large piece hold it
  int flag_ = 0;

  // Outer tiles of a large slot
  ObjChip* parent_ = nullptr;
  std::optional<Vector2D> parentIndex_;  // as read from the save
  int dx_ = 0, dy_ = 0;                  // from the centre

  // Use
  FastVector<Staff*> staffs_;  // standing here, back to front
  FastVector<Staff*> reservedStaffs_;
  int staffId_ = -1;  // slot of a desk's owner, else of the member who started the action
  int useNum_ = 0;
  Array<int> usePoint_ = Array<int>(USE_POINT_END);

  // Animation
  bool active_ = false;  // an action runs
  int frame_ = 0, sebFrame_ = 0;
  std::array<int, 2> workInt_{};      // [1]: ticks since the action started
  std::array<float, 6> workFloat_{};  // phase, x offset, height, speed, time (door: openness), start delay
  std::array<int, 3> paintInfo_{};    // x and y where it was last drawn; 1 while highlighted
};

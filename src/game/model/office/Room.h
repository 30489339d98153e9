#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/runtime/containers/FastVector.h"
#include "game/model/office/MapChip.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Vector2D.h"

class FurnitureData;
class Graphics;
class RoomData;
class SaveReader;
class SaveWriter;
class Staff;

/// One floor of the office: its picture, its object tiles and its staff. Tiles and staff point back at it, so it never
/// moves.
class Room {
 public:
  static constexpr int DEFAULT_WIDTH = 4, DEFAULT_HEGIHT = 4;  // in floor tiles
  static constexpr int FLOOR_HEGIHT = 180, FLOOR_MAX = 5, STAFF_CAPACITY_MAX = 12;
  static constexpr int FLAG_PLATFORM_DEVELOP = 1, FLAG_PLANNING = 2, FLAG_REINFORCING = 4;
  static constexpr int DRAW_MODE_NORMAL = 0, DRAW_MODE_INSTALLABLE = 1, DRAW_MODE_FLOOR_SELECT = 2,
                       DRAW_MODE_ADD_FLOOR = 3;
  static constexpr int DESTROY_RESULT_OK = 0, DESTROY_RESULT_FAILED = 1, DESTROY_RESULT_USED_BY_STAFF = 2,
                       DESTROY_RESULT_STOCK = 3;
  static constexpr int ROOM_SIGN_PRESIDENT_ROOM = 0, ROOM_SIGN_DEVELOP_ROOM = 1, ROOM_SIGN_END = 2;
  static constexpr int ROOM_SIGN_WIDTH = 90, ROOM_SIGN_HEIGHT = 22, ROOM_SIGN_DRAW_FRAME = 80;
  static constexpr std::array<Vector2D, ROOM_SIGN_END> ROOM_SIGN_POSITIONS{{{313, 110}, {515, 90}}};

  // Room.cpp: the grids and the tick
  /// For Deserialize.
  Room() = default;
  /// A preview is not registered with the route search.
  Room(int width, int height, int floor, RoomData* roomData, bool isPreview);
  Room(const Room&) = delete;
  Room& operator=(const Room&) = delete;

  void InitMapChips(int width, int height, int floor, RoomData* roomData);
  void InitObjChips(RoomData* roomData);
  void InitStaffs(RoomData* roomData);
  void SetupBigChipsParent();
  void PlaceDoor();
  /// Remove the furniture first.
  void Remodel(RoomData* roomData);

  void Update();
  void UpdateFukidashi();

  // Null outside the map
  ObjChip* GetObjChip(int ix, int iy);
  ObjChip* GetObjChip(Vector2D index) { return GetObjChip(index.x, index.y); }
  ObjChip* GetObjChip(int index);
  void SetObjChip(int ix, int iy, ObjChip obj);
  std::optional<Vector2D> GetDoorIndex() const;

  // The standing point of a tile, in room-local pixels
  static int GetXbyIndex(int ix, int iy) { return 20 * (ix + iy) + 20; }
  static int GetYbyIndex(int ix, int iy) { return 10 * (iy - ix) + 18; }
  static int GetXbyIndex(Vector2D index) { return GetXbyIndex(index.x, index.y); }
  static int GetYbyIndex(Vector2D index) { return GetYbyIndex(index.x, index.y); }
  int GetFloorWidthOffset() const;
  int GetFloorHeightOffset() const { return GetFloorHeightOffset(floor_); }
  static int GetFloorHeightOffset(int floor) { return floor * -FLOOR_HEGIHT; }
  int GetBottomY() const;

  void BitOn(int bit) { flag_ |= bit; }
  void BitOff(int bit) { flag_ &= ~bit; }
  bool Check(int bit) const { return (flag_ & bit) != 0; }
  bool IsInPlatformDevelop() const { return Check(FLAG_PLATFORM_DEVELOP); }
  bool IsInPlanning() const { return Check(FLAG_PLANNING); }
  bool IsInReinforce() const { return Check(FLAG_REINFORCING); }
  /// Such a floor takes no part in planning and develops no games.
  bool HasOwnProject() const { return Check(FLAG_PLATFORM_DEVELOP | FLAG_REINFORCING); }

  // RoomStaff.cpp
  void OnStartPlanning();
  void UpdatePlanning(std::int64_t elapsedTime);
  bool IsPlanDue() const;
  void OnEndPlanning();
  void OnStartPlatformDevelop();
  void OnPlatformDevelopIntervalProgress();
  void OnEndPlatformDevelop();
  void OnStartReinforce();
  void OnEndReinforce();

  /// Into the first free slot, else into the waiting room. A new member starts with full hp.
  bool AddStaff(Ref<Staff> staff, bool newStaff = true);
  bool AddStaff(Ref<Staff> staff, int index, bool newStaff = false);
  /// Also takes a member out of the waiting room.
  void RemoveStaff(Ref<Staff> staff);
  void RemoveAllStaffs();
  bool MoveStaffToWaitingRoom(Ref<Staff> staff);
  bool MoveStaffToWaitingRoom(Ref<Staff> staff, int index, bool newStaff = false);
  void PlaceAllStaffsToDoor();
  /// By `rate` percent of each member's maximum.
  void RecoveryAllStaffsHp(int rate);

  /// Null for an empty slot and beyond the slots.
  Ref<Staff> GetStaff(int id) const;
  Ref<Staff> GetWaitingStaff(int id) const;
  Ref<Staff> GetStaffByUniqueId(int id) const;
  Ref<Staff> GetLeader() const;
  Ref<Staff> GetStaffRandom() const;
  Ref<Staff> GetStaffCloneRandom() const;
  FastVector<Ref<Staff>> GetStaffsVector() const;
  FastVector<Ref<Staff>> GetCloneStaffsVector() const;
  /// By slot, with null for empty ones.
  Array<Ref<Staff>> GetCloneStaffsArray() const;
  /// The member's slot, or -1.
  int SearchStaff(const Staff* staff) const;
  /// Counts occupied slots only, from 1.
  int GetStaffWhatNumber(const Ref<Staff>& staff) const;

  int GetStaffsNum() const;
  int GetEmptyStaffNum() const { return GetMaxStaffsNum() - GetStaffsNum(); }
  int GetMaxStaffsNum() const { return staffs_.Length(); }
  /// The desk count of the room type.
  int GetStaffsCapacity() const;
  /// True when a slot is free.
  bool IsEmptyOfStaff() const { return GetEmptyStaffNum() > 0; }
  /// True when the id is free.
  bool CheckUniqueId(int id) const;
  int GetSameIdStaffsNum(int staffDataId) const;
  bool IsExistStaff(int staffDataId) const { return GetSameIdStaffsNum(staffDataId) > 0; }
  int GetTotalCost() const;
  int GetAllStaffsHpRatio() const;
  int GetStaffsAverageLv() const;
  int GetAllStaffsTotalLv() const;

  // RoomFurniture.cpp. The Try... operations only ask.
  bool TryPlace(int ix, int iy, FurnitureData* furnitureData, bool isReplacement = false);
  bool PlaceObj(int ix, int iy, FurnitureData* furnitureData, bool immediately = false);
  void PlaceDesk(int num);
  // Both return a DESTROY_RESULT_
  int TryDestroy(int ix, int iy);
  int DestroyObj(int ix, int iy, bool force = false);
  bool TryReplacePickUp(int ix, int iy);
  void RemoveAllFurnitures();
  void AddExplosionEffect(int xi, int yi);

  // `type` is an ObjChip::OBJ_TYPE_; null when there is no such tile
  /// With furniture but without an owner.
  ObjChip* GetStaffEmptyObjTypeOf(int type);
  ObjChip* GetEmptyObjTypeOf(int type);
  FastVector<ObjChip*> GetEmptyObjChipList(int type);
  ObjChip* GetRandomEmptyChip();
  /// For a large piece, the tile on which staff use it.
  ObjChip* GetRandomObjChipTypeOf(int type);
  std::optional<Vector2D> GetRandomIndex() const;
  // The tile in front of a piece
  Vector2D GetIndexToUseEquipment(const ObjChip* obj) const;
  Vector2D GetIndexToUseEquipment(int xi, int yi) { return GetIndexToUseEquipment(GetObjChip(xi, yi)); }
  Vector2D GetIndexToUseEquipment(Vector2D index) { return GetIndexToUseEquipment(index.x, index.y); }

  int GetDesksNum() const;
  bool ThereIsEmptyDesk() const;
  bool HasObjTypeOf(int type) const;
  bool HasEquip(int furnitureDataId) const;
  FastVector<FurnitureData*> GetEquipList() const;
  int GetEquipsNum(int type) const;
  int GetFurnituresNum() const;
  int GetFurnituresNum(const FurnitureData* furniture) const;
  /// What the furniture adds to a staff parameter of that job group.
  int GetEquipParam(int type, int jobGroup) const;
  int GetCostMax() const;
  int GetStockPlusNum() const;
  bool IsShiitakeRoom() const;

  // RoomDrawing.cpp, RoomProjectWindows.cpp and RoomGrounds.cpp. (ofx, ofy) is the camera's drawing position.
  void Draw(Graphics& g, int ofx, int ofy, int drawMode);
  void DrawObjPreview(Graphics& g, int ix, int iy, int ofx, int ofy, FurnitureData* furnitureData);
  void DrawFukidashi(Graphics& g, int ofx, int ofy);
  void DrawHpGauge(Graphics& g, int ofx, int ofy);
  void DrawMeetingPointGauge(Graphics& g, int ofx, int ofy);
  void DrawUsePointGauge(Graphics& g, int ofx, int ofy);
  void DrawPlatformDevelopBar(Graphics& g, int ofx, int ofy);
  void DrawReinforceWindow(Graphics& g, int ofx, int ofy);
  /// From the origin of the ground floor's picture.
  void DrawRoomSign(Graphics& g, int ofx, int ofy);
  void ResetRoomSignFrames() { roomSignFrames_.fill(0); }

  // RoomSave.cpp
  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);
  /// After all floors are read.
  void DeserializeFinal();

  int floor_ = 0;
  RoomData* roomData_ = nullptr;
  int flag_ = 0;
  bool visible_ = true;  // false while a new floor is revealed

  int width_ = 0, height_ = 0;
  Array<MapChip> mapChips_;  // at mx + my * width_
  int objMapWidth_ = 0, objMapHeight_ = 0;
  Array<ObjChip> objChips_;    // at ix + iy * objMapWidth_
  int routeNodeArrayId_ = -1;  // in Astar::nodes_

  Array<Ref<Staff>> staffs_;  // by slot, which is the member's id_; null for an empty one

  int frame_ = 0;                                          // counts draws
  std::array<int, ROOM_SIGN_END> roomSignFrames_{-1, -1};  // -1: idle

 private:
  void DrawGrounds(Graphics& g, Vector2D origin);

  FastVector<ObjChip*> work_;  // candidates of the random queries, kept to avoid allocation
};

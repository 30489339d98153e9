/*
 * Spends money on the office and the company: new or remodelled floors, furniture, upgrades and
 * areas abroad. Each errand first decides from the game's tables what it wants and can pay for,
 * then walks through the menus and taps as a player would, and most check the game's state
 * afterwards to see that it worked. Lists are rebuilt here in the order of the screens, because an
 * entry is chosen by its position. Enlarge and Furnish keep their reserves in the ledger, and the
 * items set aside in savedUp_ bind both Upgrade and GoAbroad.
 */
#include <algorithm>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/shops/FloorWorks.h"
#include "robot/career/Judgement.h"
#include "robot/career/Sitting.h"

namespace career {
namespace {

// A null tile means that nothing was found. The gain starts at 0, so a piece has to improve the
// team to be taken at all.
struct Purchase {
  const ObjChip* tile = nullptr;
  FurnitureData* piece = nullptr;
  int gain = 0;
};

/// The piece within the budget that adds most to the team. It replaces another only when it is far better.
Purchase FindBestPiece(std::int64_t budget) {
  Room& room = TeamFloor();
  Purchase best;
  for (const ObjChip& tile : room.objChips_) {
    const FurnitureData* const old = tile.HasObj() ? tile.furnitureData_ : nullptr;
    // An occupied tile is passed over while its piece isn't installed, and also when that piece
    // has a costMaxUpValue_ or stockMaxUpValue_, which FurnitureWorth isn't asked to weigh against
    // a replacement.
    if (old && (!tile.HasInstalled() || old->costMaxUpValue_ > 0 || old->stockMaxUpValue_ > 0)) continue;
    const Staff* const owner = tile.IsUsedByStaff() ? room.GetStaff(tile.staffId_).get() : nullptr;
    const int oldWorth = FurnitureWorth(old, owner);
    for (FurnitureData* const piece : Tables().furnitureData_) {
      if (piece->type_ != tile.type_ || piece->category_ > FurnitureData::CATEGORY_RECOMMENDED) continue;
      if (!piece->CheckTerms() || piece->GetPrice() > budget) continue;
      const int gain = FurnitureWorth(piece, owner) - oldWorth;
      // If the old piece is worth 40, one worth 60 gains 20 and is refused; 61 is enough. Among
      // equal gains the first one found stays.
      if (gain > oldWorth / 2 && gain > best.gain) best = {&tile, piece, gain};
    }
  }
  return best;
}

/// The middle of the tile in the view.
Vector2D PointOf(const ObjChip& tile) {
  // Tiles lie in a slanted grid: either index leads 20 to the right, y leads 10 down and x leads
  // 10 up. Tile (2, 1) is at left + 80, top + 6. The result follows the camera, so it must be
  // computed anew after each drag.
  const Camera& camera = *Camera::GetInstance();
  const int left = camera.GetX() + GameView::GetInstance()->GetGameWidth() / 2 - 120;
  const int top = camera.GetY() + tile.room_->GetFloorHeightOffset();
  return {left + 20 * (tile.index_.x + tile.index_.y + 1), top + 16 + 10 * (tile.index_.y - tile.index_.x)};
}

/// A point at which a finger takes hold of the view: on no button, and far from the cursor, which it would move.
Vector2D FindGrip() {
  const GameView& view = *GameView::GetInstance();
  const Camera& camera = *Camera::GetInstance();
  for (int y = 100; y < view.GetGameHeight(); y += 20) {
    for (int x = 40; x < view.GetGameWidth(); x += 20) {
      const auto isButton = [&](const Ref<TouchComponent>& area) {
        return area->id != GameView::ID_CAMERA && area->Contains(x, y);
      };
      // Height counts double: a point 40 beside and 30 below the cursor scores exactly 100 and is
      // still too near.
      const bool isFar = std::abs(x - camera.GetCursorX()) + 2 * std::abs(y - camera.GetCursorY()) > 100;
      if (isFar && std::ranges::none_of(view.GetComponents(), isButton)) return {x, y};
    }
  }
  throw RobotFailure("the view is covered");
}

Array<RoomData*> Designs(bool forRemodelling) {
  Array<RoomData*> designs = Tables().roomData_.ToArray();
  // The order of the table is kept, and Enlarge counts its pages by it.
  std::erase_if(designs, [=](const RoomData* design) { return design->IsForEvolution() != forRemodelling; });
  return designs;
}

int PriceOf(const RoomData& design) { return design.GetCostMoney(design.IsForEvolution()); }

}  // namespace

bool Sitting::DragViewTo(Vector2D point) {
  constexpr int NEAR = 70, STRIDE = 150;
  const GameView& view = *GameView::GetInstance();
  const Vector2D way(view.GetGameWidth() / 2 - point.x, view.GetGameHeight() / 2 - point.y);
  // Near enough in both directions. A longer way is cut to STRIDE, so a point 400 off takes
  // several calls.
  if (std::abs(way.x) < NEAR && std::abs(way.y) < NEAR) return false;

  const Camera& camera = *Camera::GetInstance();
  const Vector2D before(camera.GetX(), camera.GetY());
  Drag(FindGrip(), {std::clamp(way.x, -STRIDE, STRIDE), std::clamp(way.y, -STRIDE, STRIDE)});
  // The camera doesn't move when the view is at its edge; the false then ends the caller's loop
  // instead of dragging forever.
  return Vector2D(camera.GetX(), camera.GetY()) != before;
}

void Sitting::OpenOnGrounds(Vector2D place, int button, int type) {
  Until([&] {
    while (IsOn(OFFICE)) {
      const Camera& camera = *Camera::GetInstance();
      // Read afresh in every round, since the last drag has moved the camera. The office is
      // checked again after the drag because another screen may have come up meanwhile.
      const Vector2D origin(Firm().GetRoom(0)->GetFloorWidthOffset() + camera.GetX(), camera.GetY());
      if (!DragViewTo(origin + place) && IsOn(OFFICE)) {
        robot_.Tap(GameView::ID_DLGCMD, button);
        robot_.Step(8);
      }
    }
    return IsOn(type);
  });
}

// Floors

/// The cheapest design with more desks than the team has, once there are people for them and the price is in sight.
/// When the team can't grow, any further floor, for those who wait.
RoomData* Sitting::WantedFloor() const {
  constexpr int REPORTS_TO_SAVE = 12;
  const Player& firm = Firm();
  const int desks = TeamFloor().GetStaffsCapacity();
  if (!firm.CheckMenu(Player::MENU_ROOM_CUSTOM) || TeamFloor().IsEmptyOfStaff() || firm.staffs_.Size() <= desks) {
    return nullptr;
  }
  const auto mostDesks = [](bool forRemodelling) {
    return std::ranges::max(Designs(forRemodelling), {}, &RoomData::deskNum_)->deskNum_;
  };
  const bool canAdd = firm.GetRoomsNum() < Room::FLOOR_MAX && !LacksGiftForFloor(firm.GetRoomsNum());
  // Say new floors have up to 8 desks and remodelled ones up to 12. A team with 6 desks gets a new
  // floor, one with 8 is remodelled, and one with 12 can't grow, so a floor for the others may
  // follow.
  const bool isWorthRemodelling = desks >= mostDesks(false);
  const bool isForOthers = desks >= mostDesks(true) && firm.GetSubStaffsNum() > 0;
  RoomData* wanted = nullptr;
  for (RoomData* const design : Tables().roomData_) {
    if (!(design->IsForEvolution() ? isWorthRemodelling : canAdd)) continue;
    if (design->deskNum_ <= desks && (design->IsForEvolution() || !isForOthers)) continue;
    if (!wanted || PriceOf(*design) < PriceOf(*wanted)) wanted = design;
  }
  return wanted && PriceOf(*wanted) <= REPORTS_TO_SAVE * firm.GetPublishGameProceedsMax() ? wanted : nullptr;
}

/// Builds that floor, or saves up for it.
void Sitting::Enlarge(std::int64_t deposit) {
  RoomData* const design = WantedFloor();
  // Emptied before Spendable is asked, which leaves out what is put aside; otherwise the savings
  // would count against the very floor they are for. With no design wanted, they are released.
  // Savings of 300 and a deposit of 200 become 400 when just 400 can be spent.
  const std::int64_t savings = std::exchange(ledger_.savings, 0) + deposit;
  if (!design) return;
  if (Spendable() < PriceOf(*design)) return void(ledger_.savings = std::min(savings, Spendable()));

  GoTo(SubForm::TYPE_ROOM_DECORATION);
  // One tap for each floor from the ground up to the team's, so floor 1 takes two. A new floor
  // needs none.
  for (int floor = 0; design->IsForEvolution() && floor <= TeamFloor().floor_; ++floor) {
    robot_.Tap(std::string(*robot_.Top()->GetLeftSoftLabel()));
  }
  robot_.Tap(GameView::ID_DLGCMD, GameView::VALUE_SELECT | 1);
  AwaitScreen(SubForm::TYPE_ADDITION_FLOOR);
  const Array<RoomData*> pages = Designs(design->IsForEvolution());
  // One press to the right per page: the design at index 2 takes two.
  for (int page = 0; pages[page] != design; ++page) robot_.Tap(GameView::ID_ARROWPRESS, GameView::KEYID_RIGHT);
  robot_.Tap("決定");
  GoToOffice();
  if (std::ranges::none_of(Firm().rooms_, [=](const auto& room) { return room->roomData_ == design; })) {
    robot_.Fail("the floor wasn't built");
  }
  ++ledger_.deeds[Ledger::FLOOR];
}

// Furniture

/// Out of a fund of its own. It waits when a far better piece is not far off.
void Sitting::Furnish(std::int64_t deposit) {
  if (!Firm().CheckMenu(Player::MENU_ROOM_CUSTOM)) return;
  std::int64_t& fund = ledger_.furnitureFund;
  // As in Enlarge, the fund is emptied first so that Spendable includes its money.
  const std::int64_t wanted = std::exchange(fund, 0) + deposit;
  fund = std::min(wanted, Spendable());
  while (true) {
    const auto [tile, piece, gain] = FindBestPiece(fund);
    // Nothing worth buying: half of the fund goes back to the other errands.
    if (!tile) return void(fund /= 2);
    // A gain of 10 now against 16 for twice the fund means waiting, as 30 < 32; against 15 it
    // buys.
    if (3 * gain < 2 * FindBestPiece(2 * fund).gain) return;
    const std::int64_t price = piece->GetPrice();
    // The old piece is in the way and has to be removed before the new one can be placed.
    if (!TeamFloor().TryPlace(tile->index_.x, tile->index_.y, piece)) {
      PickInFurnitureShop(nullptr);
      TapTile(*tile, [tile = tile] { return !tile->HasObj(); });
    }
    PickInFurnitureShop(piece);
    TapTile(*tile, [tile = tile, piece = piece] { return tile->HasObj() && tile->furnitureData_ == piece; });
    fund -= price;
    Figures().NotePurchase(price);
    ++ledger_.deeds[Ledger::FURNITURE];
  }
}

/// Null: the command that removes pieces.
void Sitting::PickInFurnitureShop(const FurnitureData* piece) {
  constexpr int COMMANDS_BEFORE_DESKS = 2;
  const int category = piece ? piece->category_ : FurnitureData::CATEGORY_DESK;
  GoTo(SubForm::TYPE_FURNITURE_SHOP);
  robot_.Tap(GameView::ID_OVER, GameView::VALUE_PAGE | category);
  Array<FurnitureData*> page = Tables().furnitureData_.ToArray();
  // Must give the same rows in the same order as the shop, or another piece would be picked. The
  // stable sort leaves equal prices in table order.
  std::erase_if(page, [=](const FurnitureData* row) { return row->category_ != category || !row->CheckTerms(); });
  std::ranges::stable_sort(page, {}, &FurnitureData::GetBasePrice);
  const int place = static_cast<int>(std::ranges::find(page, piece) - page.begin());
  // The desk page begins with two commands, the first of which removes pieces. The third desk is
  // therefore entry 4, while the third piece of another category is entry 2.
  Choose(!piece ? 0 : place + (category == FurnitureData::CATEGORY_DESK ? COMMANDS_BEFORE_DESKS : 0));
  robot_.WaitFor<GameForm>();
}

void Sitting::TapTile(const ObjChip& tile, const std::function<bool()>& isDone) {
  constexpr int MOST_DRAGS = 20, MOST_TAPS = 4;
  for (int drags = 0; drags < MOST_DRAGS && DragViewTo(PointOf(tile));) ++drags;
  // The condition is tested before the first tap, so a tile that is already right isn't touched.
  for (int taps = 0; !isDone(); ++taps) {
    if (taps == MOST_TAPS) robot_.Fail("the tile doesn't take the tap");
    robot_.TapAt(PointOf(tile).x, PointOf(tile).y);
    robot_.Step(2);
    if (robot_.TopType() == SubForm::TYPE_DIALOG) {
      robot_.Tap("はい");  // scraps the old desk
      robot_.WaitFor<GameForm>();
    }
  }
}

// The company's upgrades

/// Takes what there is of them. While any are lacking, all are saved up for this row.
template <class Row>
bool Sitting::ObtainRequiredItems(const Row& row) {
  const Array<int>& ids = row.requireItems_;
  bool hasAll = true;
  for (int slot = 0; slot < ids.Length(); ++slot) {
    if (ids[slot] == -1) continue;
    // The &= doesn't stop at the first lack, so the remaining slots are still filled. Items
    // already saved for another row are not even asked for.
    hasAll &= !savedUp_.contains(ids[slot]) && Obtain(*Tables().itemData_[ids[slot]], row.GetRequireItemNum(slot));
  }
  // From now on a row that needs one of these ids is turned down while the id stays in the set.
  // Slots with -1 are inserted too, without effect, as they are skipped above.
  if (!hasAll) savedUp_.insert(ids.begin(), ids.end());
  return hasAll;
}

/// Round by round, each one level; the cheapest first.
void Sitting::Upgrade(std::int64_t budget) {
  if (!Firm().CheckMenu(Player::MENU_MANAGEMENT_LV_UP)) return;
  // This copy stays in the order of the list on the screen and gives the position to tap; the
  // second copy is sorted by cost and gives the order of buying.
  Array<ManagementData*> cells = Tables().managementData_.ToArray();
  std::erase_if(
      cells, [](const ManagementData* row) { return row->Check(ManagementData::FLAG_OVERSEAS) && !row->IsUnlocked(); });
  Array<ManagementData*> upgrades = cells;
  std::ranges::stable_sort(upgrades, {}, &ManagementData::GetCost);
  for (ManagementData* const upgrade : upgrades) {
    const int cost = upgrade->GetCost(), level = upgrade->lv_;
    if (!upgrade->IsUnlocked() || upgrade->IsLvMax() || cost > budget) continue;
    if (upgrade->Check(ManagementData::FLAG_OVERSEAS) || upgrade->type_ == ManagementData::EFFECT_TYPE_HELPER_EFFECT_UP)
      continue;
    // Obtaining the items may itself cost money, so what can be spent is checked after it.
    if (!ObtainRequiredItems(*upgrade) || cost > Spendable()) continue;

    GoTo(SubForm::TYPE_MANAGEMENT_LIST);
    if (!upgrade->CheckTermRequireItem()) continue;  // sold on the way, to make room in a full box
    Choose(static_cast<int>(std::ranges::find(cells, upgrade) - cells.begin()));
    AwaitScreen(SubForm::TYPE_MANAGEMENT_LVUP);
    Choose(0);
    AwaitScreen(SubForm::TYPE_MANAGEMENT_LIST);
    if (upgrade->lv_ == level) robot_.Fail("the upgrade wasn't bought");
    // A budget of 1000 with costs of 300, 400 and 500 buys the first two and leaves the third.
    budget -= cost;
    Figures().NotePurchase(cost);
    ++ledger_.deeds[Ledger::UPGRADE];
  }
}

/// Opens areas abroad or wins more fans there, where money is no longer a worry; the dearest first.
void Sitting::GoAbroad() {
  constexpr int OVERSEAS_CELL = 0, EASY_SHARE = 2, MOST_TAPS = 3;
  constexpr int MAP_PAUSE = 20;  // frames; the first tap may only have marked the area
  if (!ManagementData::FindByType(ManagementData::EFFECT_TYPE_OVERSEAS)->IsUnlocked()) return;
  for (int id = Tables().areaData_.Length() - 1; id >= 0; --id) {
    AreaData* const area = Tables().areaData_[id];
    // Dereferenced without a check, so each area must have its entry among the fans.
    const Fan& fans = *std::ranges::find(Firm().fans_, area->id_, &Fan::areaDataId_);
    // The cost may take at most half of what can be spent. It is widened first, so that the
    // product can't overflow an int.
    if (fans.IsLvMax() || std::int64_t{area->cost_} * EASY_SHARE > Spendable()) continue;
    MakeRoom(area->GetRequireItemNum(0) + area->GetRequireItemNum(1));
    if (!ObtainRequiredItems(*area)) continue;

    GoTo(SubForm::TYPE_MANAGEMENT_LIST);
    Choose(OVERSEAS_CELL);
    AwaitScreen(SubForm::TYPE_WORLD_MAP);
    // The money tells whether the purchase went through: the taps stop once it changes, and the
    // deed counts only if it has fallen.
    const std::int64_t money = Firm().GetMoney();
    for (int taps = 0; taps < MOST_TAPS && Firm().GetMoney() == money; ++taps) {
      TryButton(area->id_);
      robot_.Skip(MAP_PAUSE);
    }
    ledger_.deeds[Ledger::UPGRADE] += Firm().GetMoney() < money;
    GoToOffice();
  }
}

}  // namespace career

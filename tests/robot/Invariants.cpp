/*
 * Walks through a company and names the first rule that doesn't hold. The checks return nothing:
 * Require throws a BrokenRule, and FindBroken catches it and hands out its text. CheckRoster runs
 * first because the floor checks look members up by room and place, which it has confirmed by
 * then.
 */
#include "robot/Invariants.h"

#include <algorithm>
#include <set>

#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/projects/Proposal.h"
#include "game/model/projects/Reinforce.h"
#include "game/model/staff/Staff.h"

namespace {

// A type of its own, so that FindBroken catches broken rules only and lets exceptions from the
// game's code pass.
struct BrokenRule {
  std::string text;
};

void Require(bool holds, const char* rule) {
  if (!holds) throw BrokenRule{rule};
}

// For rules about one member: adds where it is and what it is doing. The text is put together only
// on failure, as these checks run for every member.
void Require(bool holds, const char* rule, const Staff& staff) {
  if (holds) return;
  throw BrokenRule{std::string(rule) + ": floor " + std::to_string(staff.GetFloor()) + ", slot " +
                   std::to_string(staff.id_) + ", state " + std::to_string(staff.state_) + ", move " +
                   std::to_string(staff.moveMode_)};
}

// Both ends belong to the range. The 64-bit parameters take ints and longer values alike without
// narrowing.
bool IsWithin(std::int64_t value, std::int64_t low, std::int64_t high) { return low <= value && value <= high; }

// Gathers everyone found on the floors and on the bench, then holds the company's list of all
// members against that.
void CheckRoster(Player& company) {
  std::set<const Staff*> placed;
  std::set<int> uniqueIds;
  int leaders = 0;
  // One walk serves floors and bench. A null room stands for the bench, whose members must have no
  // room and carry the bench mark. Empty places are skipped, and a member's id_ must equal its
  // index.
  const auto checkPlaces = [&](const Array<Ref<Staff>>& places, const Room* room) {
    for (int place = 0; place < places.Length(); ++place) {
      const Staff* const staff = places[place].get();
      if (!staff) continue;
      Require(staff->id_ == place && staff->room_ == room, "a member doesn't know its place", *staff);
      Require(staff->IsSubStaff() == !room, "the bench mark is wrong", *staff);
      // The second part of insert's result tells whether the entry was new. The sets outlive each
      // call, so a member or id already met on another floor fails too.
      Require(placed.insert(staff).second, "a member has two places", *staff);
      Require(uniqueIds.insert(staff->uniqueId_).second, "a unique id is used twice", *staff);
      leaders += staff->IsLeader();
    }
  };
  for (const auto& room : company.rooms_) checkPlaces(room->staffs_, room.get());
  checkPlaces(company.subStaffs_, nullptr);
  // Counted over all floors and the bench together, so a leader on the bench is allowed.
  Require(leaders == 1, "there is not exactly one leader");
  Require(std::ssize(placed) == company.staffs_.Size(), "the list of all members misses some, or lists some twice");
  for (const Ref<Staff>& staff : company.staffs_) {
    Require(placed.contains(staff.get()), "a member has neither a floor nor a place in the waiting room", *staff);
  }
}

void CheckTiles(Room& room) {
  // Searches this floor only, so a member of another floor is a stranger here.
  const auto isMember = [&](const Staff* staff) { return room.SearchStaff(staff) >= 0; };
  for (const ObjChip& tile : room.objChips_) {
    if (tile.IsUsedByStaff()) {
      const Ref<Staff> owner = room.GetStaff(tile.staffId_);
      // The tile names its owner by place and the owner names its desk by tile id. This checks the
      // way from tile to member; CheckMember checks the way back.
      Require(owner && owner->deskId_ == tile.GetId(), "a desk's owner doesn't know it");
    }
    Require(std::ranges::all_of(tile.staffs_.Elements(), isMember), "a stranger stands on a tile");
    Require(std::ranges::all_of(tile.reservedStaffs_.Elements(), isMember), "a stranger has reserved a tile");
    for (const Staff* staff : tile.staffs_.Elements()) {
      // A member has one oldIndex_, so if it is listed on two tiles with different indexes, one of
      // them fails here.
      Require(staff->oldIndex_ == tile.index_ && std::ranges::count(tile.staffs_.Elements(), staff) == 1,
              "a member is listed on a tile that it has left", *staff);
    }
    // Reservations at a door are exempt from the next rule: their holders' objIndex_ may name
    // another tile.
    if (tile.type_ == ObjChip::OBJ_TYPE_DOOR) continue;
    for (const Staff* staff : tile.reservedStaffs_.Elements()) {
      Require(staff->objIndex_ == tile.index_, "a reservation is abandoned", *staff);
    }
  }
}

void CheckMember(const Staff& staff, Room& room, bool isPlanning) {
  // A desk id of -1 means that the member has no desk.
  if (staff.deskId_ != -1) {
    const ObjChip* const desk = room.GetObjChip(staff.deskId_);
    Require(desk && desk->staffId_ == staff.id_, "a member's desk has another owner", staff);
  }
  // This holds in one direction only: nobody may plan unless the company waits for plans, but it
  // may wait while a member doesn't plan.
  Require(isPlanning || !staff.Check(Staff::FLAG_PLANNING), "a member plans although nobody waits for plans", staff);
  // The upper bound is the member's own current maximum, unlike the fixed limit for the base
  // parameters below.
  Require(IsWithin(staff.hp_, 0, staff.GetParam(Staff::PARAM_HP)), "hit points are out of range", staff);
  for (int type = 0; type < Staff::PARAM_END; ++type) {
    Require(IsWithin(staff.GetBaseParam(type), 1, Staff::PARAM_MAX), "a parameter is out of range", staff);
  }
  // At the highest job level there is no next one to reach. Below it, nothing remaining would mean
  // that a level-up was not carried out.
  Require(staff.IsJobLvMax() || staff.GetRemaingExpNextLv() > 0, "a level is overdue", staff);
}

void CheckFloors(Player& company) {
  for (const auto& room : company.rooms_) {
    CheckTiles(*room);
    Require(company.IsWaitingPlan() || !room->IsInPlanning(), "a floor plans although nobody waits for plans");
    for (const Ref<Staff>& staff : room->staffs_) {
      if (staff) CheckMember(*staff, *room, company.IsWaitingPlan());
    }
  }
  for (FurnitureData* piece : DataManager::GetInstance()->furnitureData_) {
    if (piece->type_ == ObjChip::OBJ_TYPE_DOOR) continue;
    // The row keeps a count of its own, which has to agree with what the company counts. Doors are
    // left out.
    Require(piece->num_ == company.GetFurnituresNum(piece), "a furniture row miscounts its pieces");
  }
}

void CheckPurse(const Player& company) {
  const int cap = company.GetStaminaMax();
  Require(IsWithin(company.GetStamina(), 0, cap), "stamina is out of range");
  // The timer covers all missing points at once: with a cap of 10 it may hold up to ten recovery
  // times.
  Require(IsWithin(company.GetStaminaTimer(), 0, cap * Balance::RECOVER_STAMINA_TIME),
          "stamina's timer is out of range");
  // Below the maximum the timer must be running; at the maximum it may stand at zero.
  Require(company.IsMaxStamina() || company.GetStaminaTimer() > 0, "stamina doesn't come back");
  Require(IsWithin(company.meetingPoint_, 0, Balance::MEETING_POINT_MAX), "meeting points are out of range");
  Require(IsWithin(company.GetNumCoins(), 0, Balance::COIN_MAX_NUM), "coins are out of range");
  // Bought coins are in the system save, so a killed program may lose their line of the log.
  const auto isPurchase = [](const CoinHistory& line) { return line.type_ == CoinHistoryType::COIN_SHOP; };
  // This leaves the function early, so rules that don't concern the coin log belong above it.
  if (company.GetNumPurchaseCoins() > 0 || std::ranges::any_of(company.coinHistory_, isPurchase)) return;
  // The front line is taken as the latest: if its after_ is 200, the company must have 200 coins.
  // An empty log passes.
  Require(company.coinHistory_.empty() || company.coinHistory_.front().after_ == company.GetNumCoins(),
          "the coin log doesn't end at the coins");
}

void CheckStocks(const Player& company) {
  const DataManager& tables = *DataManager::GetInstance();
  for (const ItemData* item : tables.itemData_) {
    // Only the number held has an upper limit; the stocks just may not be negative.
    Require(IsWithin(item->GetNum(), 0, ItemData::NUM_MAX) && item->GetStocksNum() >= 0, "an item is miscounted");
  }
  for (const IdeaData* idea : tables.ideaData_) {
    Require(IsWithin(idea->GetNum(), 0, IdeaData::NUM_MAX), "an idea is miscounted");
    Require(IsWithin(idea->GetKnowHow(), 0, IdeaData::KNOW_HOW_MAX), "know-how is out of range");
  }
  Require(IsWithin(company.GetItemCapacity(), Balance::ITEM_CAPACITY_DEFAULT, Balance::ITEM_CAPACITY_MAX),
          "the item box has an impossible size");
  for (const Fan& fan : company.fans_) {
    Require(IsWithin(fan.GetLv(), 0, fan.GetMaxLv()) && fan.GetFansNum() >= 0, "a segment of the fans is out of range");
  }
}

void CheckPresident(const Avatar& president) {
  for (int param = 0; param < Avatar::PARAM_END; ++param) {
    // Each parameter has a range of its own, looked up by the same index.
    Require(IsWithin(president.params_[param], Avatar::PARAM_MIN[param], Avatar::PARAM_MAX[param]),
            "a parameter of the president is out of range");
  }
}

void CheckProjects(const Player& company) {
  std::set<const IdeaData*> ideas;
  for (const Ref<Reinforce>& work : company.reinforces_) {
    // A floor without such work has a null entry, which passes and is not inserted.
    Require(!work || ideas.insert(work->idea_).second, "two floors reinforce the same idea");
  }
  for (const Ref<GameRecord>& title : company.publishGameList_) {
    // Empty slots pass, however many there are; a title must be found exactly once, in its own
    // slot.
    Require(!title || std::ranges::count(company.publishGameList_, title) == 1, "a title runs in two slots");
  }
}

void CheckTitles(const Player& company) {
  const auto records = company.gameRecordList_.Elements();
  // Finds neighbours that break a strict fall: ids 9, 7, 4 pass, while 9, 7, 7 fails at the equal
  // pair.
  const auto isNotNewer = [](const Ref<GameRecord>& a, const Ref<GameRecord>& b) { return a->id_ <= b->id_; };
  Require(std::ranges::adjacent_find(records, isNotNewer) == records.end(), "record ids don't fall");
  Require(std::ssize(records) <= Player::GAME_RECORD_MAX, "there are too many records");
  for (const Ref<GameRecord>& record : records) Require(IsWithin(record->rank_, 1, 999), "a rank is out of range");

  // Plans are ordered by genre id and then by grade, both falling: (3, 2), (3, 1), (1, 5) is in
  // order. Equal keys may stand side by side. Every plan needs a genre idea, as its id is read
  // unchecked.
  const auto key = [](const Ref<Proposal>& plan) {
    return std::pair(plan->GetIdea(IdeaData::TYPE_GENRE)->id_, plan->grade_);
  };
  Require(std::ranges::is_sorted(company.proposalList_.Elements(), std::greater(), key), "the plans are out of order");
  Require(company.GetProposalStocksNum() <= company.GetProposalStockMaxNum(), "too many plans are in stock");
}

}  // namespace

std::optional<std::string> Invariants::FindBroken(Player& company) {
  try {
    CheckRoster(company);
    CheckFloors(company);
    CheckPurse(company);
    CheckStocks(company);
    CheckPresident(*company.avatar_);
    CheckProjects(company);
    CheckTitles(company);
  } catch (const BrokenRule& broken) {
    return broken.text;
  }
  return std::nullopt;
}

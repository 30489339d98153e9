/*
 * Seats the staff, raises their levels and jobs, and buys, gives and sells the items this takes.
 * Training picks the member of the lowest level, tops up the box with BuyGifts, chooses from it
 * with PickGifts and hands the choice over with Give; evolution uses Obtain and Give in the same
 * way. Items are tapped by their index in the list of held units, sorted as the screen has it, so
 * HeldUnits and the sorting after it must match the game. Items in savedUp_ are kept from being
 * gifts, and from being sold while there is room for them.
 */
#include <algorithm>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/people/JobData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/shops/ItemGridSubForm.h"
#include "game/subforms/shops/ShopGoods.h"
#include "game/subforms/widgets/PowerUps.h"
#include "robot/career/Judgement.h"
#include "robot/career/Sitting.h"

namespace career {
namespace {

// A handful of this size goes off by itself; Give has to confirm a smaller one.
constexpr int GIFTS_AT_ONCE = 5;
// Entries of a member's menu
constexpr int MENU_POWER_UP = 0, MENU_EVOLVE = 2, MENU_CHANGE_FLOOR = 3;

/// In the staff list, which has the top floor first.
int CardOf(int floor, int slot) { return (Firm().GetRoomsNum() - 1 - floor) * Room::STAFF_CAPACITY_MAX + slot; }

// The member must not be null, so callers with an empty desk check that first.
bool IsProgrammer(const Ref<Staff>& member) { return member->GetAttribute() == JobData::ATTRIBUTE_PROGRAMMER; }

/// Whether `member` can join the team in place of `leaver`, who may be null. A team needs a programmer, and every floor
/// keeps somebody.
bool CanJoinTeam(const Ref<Staff>& member, const Ref<Staff>& leaver) {
  const Room& team = TeamFloor();
  const Room* const home = member->room_;
  // What the team's floor gains in cost and the home floor loses. A member of 12 for a leaver of 8
  // gives 4; one of 5 for a leaver of 9 gives -4.
  const int extraCost = member->GetCost() - (leaver ? leaver->GetCost() : 0);
  if (home == &team || team.GetTotalCost() + extraCost > team.GetCostMax()) return false;
  // A home with a single member is refused even for a swap, and platform work keeps its people.
  if (home && (home->GetStaffsNum() == 1 || home->IsInPlatformDevelop())) return false;
  // The leaver takes the free desk at home, so a cheaper member leaving makes that floor dearer.
  if (home && home->GetTotalCost() - extraCost > home->GetCostMax()) return false;
  // Counts the programmers who remain without the leaver. If he is the only one, this is 0 and
  // just another programmer may replace him.
  const auto programmers = std::ranges::count_if(Team(), IsProgrammer) - (leaver && IsProgrammer(leaver));
  return programmers > 0 || IsProgrammer(member);
}

/// The most promising of the waiting room who costs no more than this; null when there is none.
Ref<Staff> FindWaitingMember(int cost) {
  Ref<Staff> best;
  for (const Ref<Staff>& member : Firm().staffs_) {
    if (!member->IsSubStaff() || member->GetCost() > cost) continue;
    if (!best || Promise(*member) > Promise(*best)) best = member;
  }
  return best;
}

// Lists an item once for each unit held, in the order of the table: two of A and one of B give A,
// A, B. The places in it stand for cells on the item screens.
Array<ItemData*> HeldUnits() {
  Array<ItemData*> units;
  for (ItemData* const item : Tables().itemData_) units.insert(units.end(), item->GetNum(), item);
  return units;
}

// Leaves out what has a better use than experience, such as pieces for outsourcing, reinforcement
// items and those that serve evolution. Held and offered items go through the same test, so
// nothing is bought that wouldn't be given.
bool IsGift(const ItemData* item, const std::set<int>& savedUp) {
  const int effect = item->effectType_;
  return !savedUp.contains(item->id_) && item->type_ != ItemData::TYPE_IDEA_PIECE &&
         !item->Check(ItemData::FLAG_REINFORCE) && effect != ItemData::EFFECT_TYPE_EVOLUTION &&
         effect != ItemData::EFFECT_TYPE_COST_DOWN && effect != ItemData::EFFECT_TYPE_EVOLUTION_NUM_UP;
}

// The experience that takes the member to the top level of the job, and 0 for one who is there.
int ExpToTopLevel(const Staff& member) {
  int exp = member.IsJobLvMax() ? 0 : member.GetRemaingExpNextLv();
  // The step to the next level is already in exp, so whole levels count from the one after it: at
  // level 3 of 6, the rest of 4 and then all of 5 and 6.
  for (int level = member.level_ + 2; level <= member.GetJobMaxLv(); ++level) exp += Staff::GetLvExp(level);
  return exp;
}

/// Who gains the next level most cheaply; null when all are at their top.
Ref<Staff> NextTrainee() {
  Array<Ref<Staff>> team = Team();
  std::erase_if(team, [](const Ref<Staff>& member) { return member->IsJobLvMax(); });
  // The lowest level stands for the cheapest gain. The list must not be empty when its minimum is
  // taken.
  return team.empty() ? nullptr : std::ranges::min(team, {}, &Staff::level_);
}

/// Different favourites first, for they multiply the experience; no more than the member can use.
Array<ItemData*> PickGifts(const Staff& member, std::int64_t budget, const std::set<int>& savedUp) {
  Array<ItemData*> units = HeldUnits(), gifts;
  std::erase_if(units, [&](const ItemData* item) { return !IsGift(item, savedUp); });
  // Being a favourite outweighs any experience, but only for the first unit of an item. Once it is
  // among the gifts, a second one is ranked by experience like the others.
  const auto merit = [&](ItemData* item) {
    return std::pair(member.IsFavorite(item) && std::ranges::count(gifts, item) == 0, item->exp_);
  };
  // Only the last gift can go beyond what is wanted, as the loop stops once that is covered.
  for (int wanted = ExpToTopLevel(member); wanted > 0 && !units.empty() && gifts.Length() < GIFTS_AT_ONCE;) {
    const auto best = std::ranges::max_element(units, {}, merit);
    ItemData* const item = *best;
    // Taken out before its cost is checked, so a unit that is too dear isn't looked at again and
    // the loop moves on.
    units.erase(best);
    if (item->GetPowerUpCost(member.level_) > budget) continue;
    budget -= item->GetPowerUpCost(member.level_);
    wanted -= item->exp_;
    gifts.push_back(item);
  }
  return gifts;
}

}  // namespace

// Who sits where

void Sitting::ArrangeTeam() {
  constexpr int CLEARLY_BETTER_PERCENT = 115;
  if (Firm().GetRoomsNum() < 2) return;
  Array<Ref<Staff>> everybody = Firm().staffs_.ToArray();
  // An empty desk is null and counts 0, which makes it the weakest desk and the first to be
  // filled.
  const auto promiseOf = [](const Ref<Staff>& member) { return member ? Promise(*member) : 0; };
  std::ranges::stable_sort(everybody, std::greater(), promiseOf);
  // The programmer whom an empty floor needs first may be any of them.
  for (int pass = 0; pass < 2; ++pass) {
    for (const Ref<Staff>& member : everybody) {
      // Looked up again for each candidate, because every move changes who is weakest.
      const Array<Ref<Staff>>& desks = TeamFloor().staffs_;
      const auto weakest = std::ranges::min_element(desks, {}, promiseOf);
      // A swap costs many taps, so a small gain isn't worth it: against a promise of 100, 115 is
      // too little and 116 will do.
      const bool isBetter = promiseOf(member) * 100 > promiseOf(*weakest) * CLEARLY_BETTER_PERCENT;
      if (isBetter && CanJoinTeam(member, *weakest))
        Move(member, TeamFloor(), static_cast<int>(weakest - desks.begin()));
    }
  }
}

/// The other floors work on platforms and ideas.
void Sitting::SeatWaitingStaff() {
  for (const auto& floor : Firm().rooms_) {
    // Each move fills a desk and uses up some of the floor's cost limit, so both are read again
    // before the next.
    while (!floor->IsInPlatformDevelop() && !floor->IsInReinforce() &&
           floor->GetStaffsNum() < floor->GetStaffsCapacity()) {
      const Ref<Staff> member = FindWaitingMember(floor->GetCostMax() - floor->GetTotalCost());
      if (!member) break;
      // Null marks an empty desk; the loop condition makes sure there is one.
      Move(member, *floor, static_cast<int>(std::ranges::find(floor->staffs_, nullptr) - floor->staffs_.begin()));
    }
  }
}

// Puts the member at the given desk, from another floor or from the waiting room. The desk may be
// taken, which is how ArrangeTeam swaps two people.
void Sitting::Move(const Ref<Staff>& member, const Room& floor, int slot) {
  OpenMember(*member);
  Choose(MENU_CHANGE_FLOOR);
  AwaitScreen(SubForm::TYPE_STAFF_LIST);
  // With 3 floors, desk 1 of floor 2 is card 1, while floor 0 comes after two full floors of
  // cards.
  Choose(CardOf(floor.floor_, slot));
  GoToOffice();
  if (member->room_ != &floor) robot_.Fail("the member hasn't moved");
}

// Leaves the member's menu open, from which Move, Evolve and Give go on.
void Sitting::OpenMember(const Staff& member) {
  GoTo(SubForm::TYPE_STAFF_LIST);
  if (member.IsSubStaff()) {
    robot_.Tap(GameView::ID_BUTTON, 0);
    AwaitScreen(SubForm::TYPE_SUB_STAFF_LIST);
  }
  // The id_ serves as a place here: the row in the waiting room, or the desk on a floor.
  Choose(member.IsSubStaff() ? member.id_ : CardOf(member.GetFloor(), member.id_));
  AwaitScreen(SubForm::TYPE_STAFF_MENU);
  robot_.Skip(6);
}

// Growth

void Sitting::Evolve(const Ref<Staff>& member) {
  // Evolution needs the top level of the present job and a higher job to go to.
  if (!member->IsJobLvMax() || member->IsJobRankMax()) return;
  const int fee = member->GetJob()->evolutionCost_;
  // Room is made, perhaps by selling, only when the fee is within reach, since Obtain gives up at
  // a full box.
  if (Spendable() >= fee) MakeRoom(Staff::EVOLUTION_ITEMS_NUM);
  if (member->GetRemaingEvolveCount() < 1) {
    ItemData& encore = *Tables().itemData_.FindIf(
        [](const ItemData* item) { return item->effectType_ == ItemData::EFFECT_TYPE_EVOLUTION_NUM_UP; });
    // The fee is counted in, so no encore is bought for an evolution that couldn't be paid
    // afterwards.
    if (Spendable() < encore.GetPrice() + fee || !Obtain(encore, 1)) return;
    Give(*member, {&encore});
  }
  Array<ItemData*> items;
  std::int64_t cost = 0;
  for (int slot = 0; slot < Staff::EVOLUTION_ITEMS_NUM; ++slot) {
    ItemData& item = *Tables().itemData_[member->GetEvolutionItemDataId(slot)];
    // Buying lowers Spendable by itself, so cost holds just the fees for giving the items picked
    // so far. With 1,000 to spend, a fee of 600 and 100 in cost, the next item may be priced up to
    // 300.
    if (member->IsEvolutionItemThrown(slot) || Spendable() < cost + item.GetPrice() + fee || !Obtain(item, 1)) continue;
    cost += item.GetPowerUpCost(member->level_);
    items.push_back(&item);
  }
  if (!items.empty() && Firm().CheckMoney(cost)) Give(*member, items);
  // Items that were given stay given, so if some are still missing a later call can go on from
  // here.
  if (!member->IsEvolutionOk() || Spendable() < fee) return;

  // Remembered because a changed job is the sign that the evolution is done.
  const int job = member->GetJobId();
  OpenMember(*member);
  Choose(MENU_EVOLVE);
  Until([&] { return member->GetJobId() != job; });
  Figures().NotePurchase(fee);
  ++ledger_.deeds[Ledger::EVOLUTION];
}

// Gives handfuls until nobody can rise or nothing affordable is left. The budget becomes a sum
// that must stay: with 10,000 in hand and a budget of 3,000 that is 7,000, and after spending
// 1,200 there is 1,800 left.
void Sitting::Train(std::int64_t budget) {
  const std::int64_t kept = Firm().GetMoney() - budget;
  const auto left = [&] { return Firm().GetMoney() - kept; };
  while (const Ref<Staff> trainee = NextTrainee()) {
    BuyGifts(*trainee, left());
    GoToOffice();  // a full box may first have something sold
    // Chosen again from the box, which now has the purchases too.
    const Array<ItemData*> gifts = PickGifts(*trainee, left(), savedUp_);
    if (gifts.empty()) return;
    Give(*trainee, gifts);
  }
}

/// Makes up a handful with the largest gifts that are not too dear and not more than the trainee can use.
void Sitting::BuyGifts(const Staff& trainee, std::int64_t budget) {
  Array<ItemData*> offers = GetSaleItemList();
  std::erase_if(offers, [this](const ItemData* item) {
    return !IsGift(item, savedUp_) || item->currency_ != ItemData::CURRENCY_MONEY;
  });
  std::ranges::stable_sort(offers, std::greater(), &ItemData::exp_);
  int count = 0, wanted = ExpToTopLevel(trainee);
  // What the box already offers comes first: with two such gifts, at most three are bought, and
  // their fees are taken off the budget.
  for (const ItemData* gift : PickGifts(trainee, budget, savedUp_)) {
    ++count;
    wanted -= gift->exp_;
    budget -= gift->GetPowerUpCost(trainee.level_);
  }
  for (ItemData* const item : offers) {
    const int fee = item->GetPowerUpCost(trainee.level_), cost = item->GetPrice() + fee;
    // With 10 experience, a fee of 40 is accepted and 41 isn't.
    const bool isTrifle = fee > 4 * item->exp_;
    // A gift is skipped if more than half of it would be wasted or if it takes over a third of
    // what is left. At 100 experience at least 50 must be wanted; of a budget of 900 it may cost
    // 300.
    if (count == GIFTS_AT_ONCE || wanted < item->exp_ / 2 || cost * 3 > budget || isTrifle) continue;
    // Obtain takes the number to be held, not the number to buy, so this asks for one more.
    if (!Obtain(*item, item->GetNum() + 1)) return;
    ++count;
    wanted -= item->exp_;
    budget -= cost;
  }
}

// Hands over the items together and ends on the member's menu. Each of them must be held, once for
// every time it is listed.
void Sitting::Give(const Staff& member, const Array<ItemData*>& items) {
  constexpr int DECIDE = SubForm::VALUE_SELECT2 | 1;
  OpenMember(member);
  Choose(MENU_POWER_UP);
  AwaitScreen(SubForm::TYPE_POWER_UP_ITEM_LIST);
  Array<ItemData*> cells = HeldUnits();  // the list is in its first order, by cost
  std::ranges::stable_sort(cells, {}, &ItemData::powerupCost_);
  for (const ItemData* item : items) {
    // A used cell is blanked, not removed, so the others keep their index. For A, A out of A, A, B
    // the taps go to 0 and then 1.
    const auto cell = std::ranges::find(cells, item);
    const int index = static_cast<int>(cell - cells.begin());
    *cell = nullptr;
    AwaitScreen(SubForm::TYPE_POWER_UP_ITEM_LIST);
    TapEntry(index);
  }
  if (items.Length() < GIFTS_AT_ONCE) {
    AwaitScreen(SubForm::TYPE_POWER_UP_ITEM_LIST);
    robot_.Tap(GameView::ID_KEYCLICK, DECIDE);
  }
  AwaitScreen(SubForm::TYPE_ITEM_THROW);
  AwaitScreen(SubForm::TYPE_STAFF_MENU);
  ledger_.deeds[Ledger::GIFT] += items.Length();
}

// The item box

bool Sitting::Obtain(ItemData& item, int count) {
  // Buys one unit a pass until the wanted number is held, and succeeds at once if it already is. A
  // false result may come after some units were bought.
  while (item.GetNum() < count) {
    const bool isOffered = Firm().CheckMenu(Player::MENU_ITEM_SHOP) && item.CheckTerms() && item.GetStocksNum() > 0;
    if (!isOffered || item.currency_ != ItemData::CURRENCY_MONEY) return false;
    // Nothing is sold here to gain a place; that is left to MakeRoom.
    if (!Firm().IsItemBoxEmpty() || !Firm().CheckMoney(item.GetPrice())) return false;
    if (!IsOn(SubForm::TYPE_ITEM_SHOP)) GoTo(SubForm::TYPE_ITEM_SHOP);
    const Array<ItemData*>& shelf = RefCast<ItemGridSubForm>(robot_.Top())->Units();
    const auto cell = std::ranges::find(shelf, &item);
    if (cell == shelf.end()) return false;  // it has come since the shop was opened
    // A purchase that leaves this number unchanged would repeat forever, hence the failure below.
    const int held = item.GetNum();
    Choose(static_cast<int>(cell - shelf.begin()));
    AwaitScreen(SubForm::TYPE_ITEM_SHOP);
    if (item.GetNum() == held) robot_.Fail("the shop hasn't sold " + item.name_);
  }
  return true;
}

// Sells until the places are free: with 9 of 10 taken and 3 wanted, two units go. The places must
// not exceed the capacity.
void Sitting::MakeRoom(int places) {
  while (Firm().GetItemStock() + places > Firm().GetItemCapacity()) {
    GoTo(SubForm::TYPE_SELL_ITEM);
    SellSpareItem();
  }
}

/// On the screen that buys items back: the cheapest. A quarter of the box may wait for outsourcing and reinforcement.
void Sitting::SellSpareItem() {
  const auto isForLater = [this](const ItemData* item) {
    return savedUp_.contains(item->id_) || item->type_ == ItemData::TYPE_IDEA_PIECE ||
           item->Check(ItemData::FLAG_REINFORCE);
  };
  Array<ItemData*> units = HeldUnits();
  std::ranges::stable_sort(units, {}, &ItemData::GetPrice);
  // In a box of 20, five such units are kept; with a sixth, the cheapest of all goes, whatever it
  // is for.
  const bool keepsThem = std::ranges::count_if(units, isForLater) * 4 <= Firm().GetItemCapacity();
  const auto spare = keepsThem ? std::ranges::find_if_not(units, isForLater) : units.begin();
  const int cell = static_cast<int>(spare - units.begin()), held = Firm().GetItemStock();
  // The tap is repeated while the sale screen is up and nothing has gone. Comparing with the
  // earlier stock makes it stop after a sale.
  Until([&] {
    if (Firm().GetItemStock() == held && IsOn(SubForm::TYPE_SELL_ITEM)) Choose(cell);
    return Firm().GetItemStock() < held;
  });
}

}  // namespace career

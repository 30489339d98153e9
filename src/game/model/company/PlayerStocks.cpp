/*
 * Keeps a player's countable holdings and the bonuses drawn from them. Items, ideas and helpers
 * live in the shared tables of DataManager, so those methods change or count table entries, while
 * gifts, roulette turns, release option events and friend counts are fields of the player. Limits
 * are applied here as a count changes or is read, so a caller can pass an amount without knowing
 * the maximum.
 */
#include <algorithm>
#include <limits>

#include "framework/runtime/Log.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/screens/toolkit/Lib.h"

namespace {

/// Meetings or outsourcings of friends that earn a bonus.
constexpr int FRIEND_BONUS_COUNT_MAX = 10;
constexpr int GIFT_SEND_COUNT_MAX = std::numeric_limits<int>::max();
constexpr int LOGIN_ROULETTE_MAX_COUNT = 999, RELEASE_OPTION_EVENT_MAX_NUM = 99;

// Guards the array index for the release option methods. A bad event is logged under the caller's
// name and then reads as 0 or changes nothing.
bool CheckReleaseOption(int event, const std::string& operation) {
  if (event >= 0 && event < Player::RELEASE_OPTION_EVENT_END) return true;
  Log::Info("Player." + operation + ": OutOfRange index = " + std::to_string(event));
  return false;
}

}  // namespace

// Returns true even when the maximum cuts the expansion short or leaves no room for it.
bool Player::ExpandItemCapacity(int size) {
  itemCapacity_ = std::min<int>(itemCapacity_ + size, Balance::ITEM_CAPACITY_MAX);
  return true;
}

int Player::GetItemStock() const {
  int stock = 0;
  for (const ItemData* item : DataManager::GetInstance()->itemData_) stock += item->GetNum();
  return stock;
}

// Turns negative if the player holds more ideas than the capacity.
int Player::GetIdeaFreeCapacity() const {
  return ideaCapacity_ - GameWorld::GetInstance()->GetIdeaList(IdeaData::TYPE_ALL, false).Length();
}

void Player::AddItem(int itemId) { DataManager::GetInstance()->itemData_[itemId]->Add(1, true); }

void Player::AddIdea(int ideaId, int num) { DataManager::GetInstance()->ideaData_[ideaId]->Add(num); }

void Player::SetGiftStates(const Array<int>& states) {
  for (int i = 0; i < states.Length(); ++i) SetGiftState(i, states[i]);
}

int Player::GetGiftNum() const { return static_cast<int>(std::ranges::count(giftStates_, GIFT_STATE_RECEIVED)); }

// Uses up one gift per call, the first received one in array order. With none waiting, nothing
// changes.
void Player::UseGift() {
  const auto gift = std::ranges::find(giftStates_, GIFT_STATE_RECEIVED);
  if (gift != giftStates_.end()) *gift = GIFT_STATE_USED;
}

void Player::AddGiftSendCount() {
  // Testing before the increment matters: the limit is the largest int, so one more step would
  // overflow.
  if (giftSendCount_ < GIFT_SEND_COUNT_MAX) ++giftSendCount_;
}

void Player::AddLoginRouletteCount(int value) {
  // A negative value takes turns away, down to 0. From 998, adding 5 gives 999.
  loginRouletteCount_ = std::clamp(loginRouletteCount_ + value, 0, LOGIN_ROULETTE_MAX_COUNT);
}

int Player::GetReleaseOptionEventNum(int event) const {
  return CheckReleaseOption(event, "getReleaseOptionEventNum") ? releaseOptionEventsNum_[event] : 0;
}

void Player::AddReleaseOptionEvent(int event, int num) {
  if (!CheckReleaseOption(event, "addReleaseOptionEvent")) return;
  if (num <= 0) {
    Log::Info("Player.addReleaseOptionEvent: num = " + std::to_string(num));
    return;
  }
  int& stock = releaseOptionEventsNum_[event];
  // With 95 in stock, adding 10 leaves 99 and the other 6 are lost.
  stock = std::clamp(stock + num, 0, RELEASE_OPTION_EVENT_MAX_NUM);
}

void Player::ExecReleaseOptionEvent(int event) {
  if (!CheckReleaseOption(event, "execReleaseOptionEvent")) return;
  if (releaseOptionEventsNum_[event] > 0) --releaseOptionEventsNum_[event];
}

int Player::GetFriendMeetingBonusPoint() const {
  // The stored count may exceed the limit, as it is capped only here: 12 meetings pay as much as
  // 10.
  return std::clamp(friendMeetingNum_, 0, FRIEND_BONUS_COUNT_MAX) * Balance::FRIEND_MEETING_BONUS_POINT;
}

int Player::GetFriendMeetingBonusPointMax() { return FRIEND_BONUS_COUNT_MAX * Balance::FRIEND_MEETING_BONUS_POINT; }

int Player::GetFriendOutsourcingBonusPoint() const {
  return std::clamp(friendOutsorcingNum_, 0, FRIEND_BONUS_COUNT_MAX) * Balance::FRIEND_OUTSOURCING_BONUS_POINT;
}

int Player::GetFriendOutsourcingBonusPointMax() {
  return FRIEND_BONUS_COUNT_MAX * Balance::FRIEND_OUTSOURCING_BONUS_POINT;
}

void Player::AddHelper(HelperData* helperData) {
  const bool single = helperData->Check(HelperData::FLAG_PRESIDENT) || surroundings::IsDeveloperBattle();
  // Presidents, and anyone during a developer battle, are added once; otherwise the number is
  // drawn.
  const int calls = single ? 1 : Lib::Random(2, 3);
  helperData->Add(calls);
}

int Player::GetHelpersNum() const {
  int count = 0;
  // Counts helpers owned at least once, not copies: holdings of 3, 0 and 1 give 2.
  for (const HelperData* helper : DataManager::GetInstance()->helperData_) count += helper->GetNum() > 0;
  return count;
}

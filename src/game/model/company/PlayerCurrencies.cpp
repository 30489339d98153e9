/*
 * Keeps the company's money, coins, stamina, rank experience, inspiration and meeting points
 * within their bounds. The Use methods return false without a change when the balance is too
 * small, though UseMoney tests it only on request. Spent coins also go into the history, and spent
 * stamina moves a timer and its notification. Inspiration fills a meter that turns into meeting
 * points, and the meter is held full while those are at their maximum, so the two must be changed
 * together.
 */
#include <algorithm>
#include <limits>

#include "base/Numbers.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/time/ClockTime.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/Balance.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/platform/Notifier.h"
#include "game/store/billing/CoinLogRecord.h"
#include "game/store/billing/MyBilling.h"

namespace {

// A tenth of the type's range leaves AddMoney room to form the sum before it is capped.
constexpr std::int64_t MONEY_MAX = std::numeric_limits<std::int64_t>::max() / 10;
constexpr int COIN_HISTORY_MAX_NUM = 65536;

/// From `firstRank` on, the step to rank r takes factor * (r - 2)^2 + base experience.
struct RankBand {
  int firstRank, factor, base;
};
// Must stay in descending order of firstRank, since GetRankExp takes the first band that fits. The
// last one starts at 0 and catches the rest.
constexpr std::array<RankBand, 5> RANK_BANDS{{{90, 40, 0}, {70, 30, 0}, {40, 20, 0}, {20, 15, 50}, {0, 7, 50}}};

/// The system save names the company and its money.
void NoteMoneyInSystemSave(std::int64_t money) {
  GameWorld::GetInstance()->sysSave_->strs[GameWorld::SYSSAVES_SAVE1_MONEY] = std::to_string(money);
}

// The timer holds what is left until stamina is full, so spent points (positive) lengthen it and
// regained points (negative) shorten it. It stays between 0 and the time for a whole refill.
void MoveStaminaTimer(Player& player, int points) {
  const std::int64_t longest = player.GetStaminaMax() * Balance::RECOVER_STAMINA_TIME;
  const std::int64_t timer = player.staminaTime_ + std::int64_t{points} * Balance::RECOVER_STAMINA_TIME;
  player.staminaTime_ = std::clamp<std::int64_t>(timer, 0, longest);
}

void CancelStaminaNotification() { Notifier::GetInstance()->CancelNotification(Notifier::TYPE_STANIMA, -1); }

/// Meeting points beyond the maximum.
int& MeetingPointOverflow() { return GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_DEBUG_MEETING_POINT]; }

}  // namespace

void Player::NoteMoneyRecord() {
  std::int64_t& record = GameWorld::GetInstance()->save_->lngs[GameWorld::SAVEL_MONEY_MAX];
  record = std::max(record, money_.Get());
}

void Player::AddMoney(std::int64_t add) {
  money_ = std::min(money_ + add, MONEY_MAX);
  NoteMoneyRecord();  // a menu can spend it before the next frame of the office
  NoteMoneyInSystemSave(money_);
}

// With `check` false the amount is taken even if the balance goes below zero.
bool Player::UseMoney(std::int64_t amount, bool check) {
  if (amount == 0) return true;
  if (check && money_ < amount) {
    Log::Info("お金足りない。");
    return false;
  }
  money_ -= amount;
  NoteMoneyInSystemSave(money_);
  return true;
}

int Player::GetNumCoins() const { return numCoins_ + GetNumPurchaseCoins(); }

int Player::GetNumPurchaseCoins() const { return MyBilling::GetInstance()->GetPurchaseCoin(); }

bool Player::CheckCoin(std::int64_t usage) const { return GetNumCoins() >= usage; }

// The sum is formed in 64 bits, so a large `add` can't wrap around and pass the test.
bool Player::CheckCoinOverflow(int add) const { return std::int64_t{GetNumCoins()} + add <= Balance::COIN_MAX_NUM; }

// Refuses the whole amount if it would exceed the maximum; nothing is added in part. oldCoinNum_
// must be noted before the change, because the history takes it as the balance before.
bool Player::AddCoin(int add, int type) {
  if (!CheckCoinOverflow(add)) return false;
  oldCoinNum_ = GetNumCoins();
  numCoins_ = std::max(numCoins_ + add, 0);
  AddCoinHistory(type, true);
  return true;
}

bool Player::UseCoin(int usage, int type) {
  if (usage == 0) return true;
  if (!CheckCoin(usage)) return false;
  oldCoinNum_ = GetNumCoins();
  // Purchased coins are asked first, and what SubPurchaseCoin returns is taken from numCoins_.
  numCoins_ -= MyBilling::GetInstance()->SubPurchaseCoin(usage);
  AddCoinHistory(type, true);
  return true;
}

void Player::AddCoinHistory(int type, bool prepend) {
  // While currentTime_ is -1 the entry is stamped with ClockTime instead.
  const std::int64_t time = currentTime_ == -1 ? ClockTime::GetTime() : currentTime_;
  AddCoinHistory(time, type, oldCoinNum_, GetNumCoins(), prepend);
}

void Player::AddCoinHistory(std::int64_t time, int type, int oldNum, int newNum, bool prepend) {
  // Makes room before the insert, so the list stays within the limit. With new entries put in
  // front, the one that goes is the oldest.
  if (std::ssize(coinHistory_) >= COIN_HISTORY_MAX_NUM) coinHistory_.pop_back();
  coinHistory_.insert(prepend ? coinHistory_.begin() : coinHistory_.end(), {time, type, oldNum, newNum});
}

Array<CoinLogRecord> Player::EnumerateCoinLog() const {
  Array<CoinLogRecord> log;
  log.reserve(coinHistory_.size());
  for (const CoinHistory& entry : coinHistory_) {
    CoinLogRecord& record = log.emplace_back();
    record.Time = entry.time_;
    record.Type = entry.type_;
    record.Before = entry.before_;
    record.After = entry.after_;
  }
  return log;
}

int Player::GetStaminaMax(int rank) {
  // Both divisions drop the remainder: rank 29 gains 9 + 0 = 9 points, rank 30 gains 10 + 10 = 20.
  const int gained = rank / 3 + 10 * (rank / 30);
  return std::clamp<int>(Balance::STAMINA_DEFAULT + gained, Balance::STAMINA_DEFAULT, Balance::STAMINA_MAX);
}

bool Player::UseStamina(int value) {
  if (!CheckStamina(value)) return false;
  stamina_ -= value;
  // The timer has to move before the notification is reserved from it. The old notification is
  // cancelled first, so that just the new time counts.
  MoveStaminaTimer(*this, value);
  CancelStaminaNotification();
  Notifier::GetInstance()->ReserveNotification(Notifier::TYPE_STANIMA, staminaTime_ * 1000);
  return true;
}

void Player::RecoverStamina(int recovery, bool updatesStaminaTime) {
  const int before = stamina_;
  stamina_ = std::clamp(stamina_ + recovery, 0, GetStaminaMax());
  if (IsMaxStamina()) {
    staminaTime_ = 0;
  } else if (updatesStaminaTime) {
    // Uses the points really gained, not `recovery`, so that a recovery cut off by the clamp
    // doesn't shorten the timer too much.
    MoveStaminaTimer(*this, before - stamina_);
  }
  surroundings::ShowRecoveredStamina();
}

void Player::RecoverStaminaFull() {
  RecoverStamina(GetStaminaMax() - stamina_, true);
  // RecoverStamina leaves the notification alone, and with full stamina there is nothing left to
  // announce.
  CancelStaminaNotification();
}

void Player::SetRank(int rank) { rank_ = std::clamp(rank, RANK_DEFAULT, RANK_MAX); }

// The band follows the current rank_, while `rank` goes into the square. At rank 19 the step to 20
// takes 7 * 18 * 18 + 50 = 2318; at rank 20 the step to 21 takes 15 * 19 * 19 + 50 = 5465. The
// search stops short of the last band, so the result can always be dereferenced.
int Player::GetRankExp(int rank) const {
  const RankBand& band =
      *std::find_if(RANK_BANDS.begin(), RANK_BANDS.end() - 1, [&](const RankBand& b) { return rank_ >= b.firstRank; });
  return band.factor * (rank - 2) * (rank - 2) + band.base;
}

int Player::GetRankExpRatio() const {
  const int needed = GetRankExp(rank_ + 1);
  if (needed <= 0 || rankExp_ <= 0) return 0;
  // At high ranks the experience times 100 no longer fits an int, hence the wider type. 1000 of
  // 2318 gives 43.
  return static_cast<int>(std::int64_t{rankExp_} * 100 / needed);
}

void Player::AddRankExp(int exp) {
  if (rank_ >= RANK_MAX) {
    rank_ = RANK_MAX;
    rankExp_ = GetRankExp(RANK_MAX);
    return;
  }
  // Experience beyond the next step is lost, which is why RankUp can restart at zero. The rank
  // itself doesn't rise here.
  rankExp_ = std::min(rankExp_ + exp, GetRankExp(rank_ + 1));
}

void Player::RankUp() {
  SetRank(rank_ + 1);
  rankExp_ = 0;
}

int Player::GetInspirationPointMax() const { return rank_ * 5 + 10; }

// Turns at most one full meter into a meeting point and returns whether it did. At rank 1 the
// meter holds 15, so 12 + 8 gives one point and leaves 5.
bool Player::AddInspirationPoint(int point, bool limited) {
  const int full = GetInspirationPointMax();
  inspirationPoint_ += point;
  if (inspirationPoint_ < full) return false;

  AddMeetingPoint(1, limited);
  const bool staysFull = limited && meetingPoint_ >= Balance::MEETING_POINT_MAX;
  inspirationPoint_ = staysFull ? full : inspirationPoint_ - full;
  GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_APPEALS_MEETING_POINT] = 1;
  return true;
}

void Player::UpdateInspirationPoint() {
  const int full = GetInspirationPointMax();
  if (inspirationPoint_ < full) return;
  if (meetingPoint_ >= Balance::MEETING_POINT_MAX) {
    inspirationPoint_ = full;  // it stays full until a point is used
    return;
  }
  // Unlike AddInspirationPoint this converts several fills at once: 32 with a meter of 15 gives 2
  // points and leaves 2.
  meetingPoint_ = std::min<int>(meetingPoint_ + inspirationPoint_ / full, Balance::MEETING_POINT_MAX);
  inspirationPoint_ %= full;
}

int Player::GetMeetingPoint() const { return meetingPoint_ + MeetingPointOverflow(); }

void Player::AddMeetingPoint(int value, bool limited) {
  meetingPoint_ = std::max(meetingPoint_ + value, 0);
  if (meetingPoint_ <= Balance::MEETING_POINT_MAX) return;
  // Without `limited` the excess is kept in the save; with it the excess is dropped.
  if (!limited) MeetingPointOverflow() += meetingPoint_ - Balance::MEETING_POINT_MAX;
  meetingPoint_ = Balance::MEETING_POINT_MAX;
}

bool Player::UseMeetingPoint(int usage) {
  if (GetMeetingPoint() < usage) return false;
  // Must be tested before points are taken. The meter was held full at the maximum and now starts
  // anew, or UpdateInspirationPoint would give the point straight back.
  if (meetingPoint_ >= Balance::MEETING_POINT_MAX) inspirationPoint_ = 0;

  int& overflow = MeetingPointOverflow();
  // Overflow is spent first: with 2 there and a usage of 3, only 1 comes off meetingPoint_.
  const int fromOverflow = overflow > 0 ? std::min(overflow, usage) : 0;
  overflow -= fromOverflow;
  meetingPoint_ = std::max(meetingPoint_ - (usage - fromOverflow), 0);
  return true;
}

#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/screens/FormManager.h"
#include "game/screens/toolkit/FormOperations.h"
#include "game/screens/toolkit/Lib.h"
#include "game/store/billing/MyBilling.h"
#include "game/subforms/SubForm.h"

namespace {

constexpr std::int64_t SECOND_MILLIS = 1000, HOUR_MILLIS = 3600 * SECOND_MILLIS, DAY_MILLIS = 24 * HOUR_MILLIS;
/// A longer absence counts as this long.
constexpr std::int64_t CATCH_UP_MAX = 7 * DAY_MILLIS;
/// More between two frames isn't play: the device has slept, or its clock was set.
constexpr std::int64_t FRAME_TIME_MAX = 60 * SECOND_MILLIS;
/// Between two fetches of the server time.
constexpr std::int64_t UPDATE_TIME = 4 * HOUR_MILLIS;
/// The floor that develops the platform adds to its quality at every multiple of this percentage.
constexpr int PLATFORM_PROGRESS_INTERVAL = 5;
constexpr int LOGIN_ROULETTE_MAX_LEVEL = 7;

/// Whether a stored time was taken while the device's clock ran ahead. Up to a day may be a small correction, after
/// which no day must count twice.
bool IsFromWrongClock(std::int64_t time, std::int64_t now) { return time > now + DAY_MILLIS; }

/// How long the day of a login lasts after it. Only the login's hour counts, not its minutes.
std::int64_t RestOfLoginDay(std::int64_t loginTime) {
  int hour = GameWorld::GetCalendar(loginTime).Get(JCalendar::HOUR_OF_DAY);
  if (hour < GameWorld::DAY_START_HOUR) hour += 24;
  return (24 + GameWorld::DAY_START_HOUR - hour) * HOUR_MILLIS;
}

/// A company is forgiven its first few missed days.
bool ForgiveMissedDay() {
  int& left = GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_LOGIN_FOLLOW];
  if (--left >= 1) return true;
  left = -1;
  return false;
}

/// What was stored while the device's clock ran ahead would otherwise wait for that time. Platforms keep the date
/// of their find: brought back by a clock that is itself far behind, they would soon have all their users at once.
void BringBackTimesAhead(Player& player) {
  const std::int64_t now = player.currentTime_;
  if (IsFromWrongClock(player.loginTime_, now)) player.loginTime_ = now;
  player.lastPublishGameReportTime_ = std::min(player.lastPublishGameReportTime_, now);
  for (const Ref<GameRecord>& game : player.publishGameList_) {
    if (game) game->publishedDate_ = std::min(game->publishedDate_, now);
  }
}

void CountLoginDay(Player& player) {
  if (player.loginTime_ == -1) {
    player.loginTime_ = player.currentTime_;
    player.loginDays_ = player.totalPlayDays_ = 0;
    GameWorld::GetInstance()->ReserveAutoSave();  // or the next start would begin the first day again
    return;
  }
  const std::int64_t nextDay = player.loginTime_ + RestOfLoginDay(player.loginTime_);
  if (player.currentTime_ < nextDay) return;

  const bool goesOn = player.currentTime_ < nextDay + DAY_MILLIS || ForgiveMissedDay();
  player.loginDays_ = goesOn ? player.loginDays_ + 1 : 0;
  player.loginTime_ = player.currentTime_;
  ++player.totalPlayDays_;
  int& longestStreak = GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_LOGIN_DAYS_MAX];
  longestStreak = std::max(longestStreak, player.loginDays_);

  player.AddLoginRouletteCount(1);
  player.avatar_->AddPlatformKnowledge(1);
  if (player.loginDays_ < LOGIN_ROULETTE_MAX_LEVEL) player.rouletteLevelUp_ = goesOn;
  player.BitOn(Player::FLAG_TODAYS_FIRST_LOGIN);
}

Room& PlatformTeam(const Player& player) {
  return *player.rooms_[GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_LAST_PLATFORM_TEAM]];
}

/// Second by second, since the floor's work goes to the content that is due at that moment.
void AdvancePlatform(Player& player, std::int64_t seconds) {
  const std::int64_t total = player.GetPlatformDevelopTotalTimeMillis();
  std::int64_t& elapsed = player.platformDevelopElapsedTime_;
  int rate = Lib::GetRatio(elapsed, total);
  for (; seconds > 0 && elapsed < total; --seconds) {
    elapsed += SECOND_MILLIS;
    rate = Lib::GetRatio(elapsed, total);
    if (rate > 0 && rate % PLATFORM_PROGRESS_INTERVAL == 0 && rate != player.oldPlatformDevelopProgressRate_) {
      PlatformTeam(player).OnPlatformDevelopIntervalProgress();
    }
    player.oldPlatformDevelopProgressRate_ = rate;
  }
  player.oldPlatformDevelopProgressRate_ = rate;
  ++player.platformDevelopFrame_;
}

void CompletePlatform(Player& player) {
  player.platformDevelopFrame_ = -1;
  Room& team = PlatformTeam(player);
  team.OnPlatformDevelopIntervalProgress();
  team.OnEndPlatformDevelop();
  if (PlatformData* platform = player.GetMyPlatformData()) platform->Find();
  player.platformKnowledgeValue_ = 0;
  GameWorld::GetInstance()->ReserveAutoSave();
  FormOperations::Push(SubForm::CreatePlatformComplete(player.platformContents_.ToArray()));
}

/// 0 when the fetch fails.
std::int64_t FetchServerTime() {
  try {
    return Player::GetServerTime();
  } catch (const ThreadAbortException&) {
    throw;
  } catch (const std::exception& failure) {
    Log::Info(failure);
    return 0;
  }
}

void LogServerDate(std::int64_t time) {
  const JCalendar date = GameWorld::GetCalendar(time);
  Lib::Log("Player.refreshServerInfo: " + date.GetString("[YYYY]年[MM]月[DD]日 (") + GameWorld::GetDayOfWeekStr(date) +
           date.GetString(") [HH]時[mm]分[ss]秒"));
}

}  // namespace

void Player::RealTimeProcess() {
  if (suspend_ || FormManager::GetInstance()->GetSubForm(SubForm::TYPE_GET_SERVER_TIME)) {
    realTime_ = oldTime_ = 0;
    return;
  }
  const std::int64_t now = JSystem::CurrentTimeMillis();
  if (realTime_ == 0) realTime_ = now;
  if (oldTime_ == 0) oldTime_ = now;
  if (now < realTime_ || now - realTime_ > FRAME_TIME_MAX) {
    realTime_ = oldTime_ = now;
    updateTime_ = UPDATE_TIME;  // the fetch catches up
  }
  const std::int64_t delta = now - realTime_;
  if (delta == 0) return;

  realTime_ = now;
  AdvancePlayTiem(delta);
  UpdateRealTimeData(delta);
  if (const std::int64_t interval = now - oldTime_; interval >= SECOND_MILLIS) {
    UpdateStamina(interval);
    UpdatePlatformDevelop(interval);
    oldTime_ = now;
  }
  FestivalManager::GetInstance()->Update();
  MyBilling::GetInstance()->UpdateConsumeInfo();

  if (currentTime_ == -1) return;
  currentTime_ += delta;
  updateTime_ += delta;
  if (updateTime_ < UPDATE_TIME) return;
  if (surroundings::IsOfficeRunning()) {
    FormOperations::Push(SubForm::CreateGetServerTime(false));
  } else {
    updateTime_ = 0;  // the next frame must not begin another fetch
    JThread([company = GameWorld::GetInstance()->player_] { company->RefreshServerInfo(); }).Start();
  }
}

void Player::UpdateRealTimeData(std::int64_t time) {
  if (!IsCompletedPlanning()) UpdatePlanning(time);
  UpdateSchedule(time);
  UpdateReinforce(time);

  const auto countDown = [time](std::int64_t& wait) { wait = std::max<std::int64_t>(wait - time, 0); };
  countDown(GameWorld::GetInstance()->sysSave_->lngs[GameWorld::SYSSAVEL_MAIL_BOX_UPDATE_WAIT]);
  for (auto& [friendId, wait] : friendMeetingRevivalTimes_) countDown(wait);
}

void Player::UpdateStamina(std::int64_t time) {
  const int missing = GetStaminaMax() - stamina_;
  if (missing > 0 && staminaTime_ < 1) staminaTime_ = missing * Balance::RECOVER_STAMINA_TIME;

  // A point comes back whenever the timer passes a multiple of the recovery time, below zero too.
  for (std::int64_t seconds = time / SECOND_MILLIS; seconds > 0;) {
    const std::int64_t beyondMultiple = staminaTime_ % Balance::RECOVER_STAMINA_TIME;
    const std::int64_t toNextPoint =
        beyondMultiple > 0 ? beyondMultiple : beyondMultiple + Balance::RECOVER_STAMINA_TIME;
    const std::int64_t step = std::min(seconds, toNextPoint);
    staminaTime_ -= step;
    seconds -= step;
    if (step == toNextPoint) RecoverStamina(1, false);
  }
  staminaTime_ = std::max<std::int64_t>(staminaTime_, 0);
}

void Player::UpdatePlatformDevelop(std::int64_t time) {
  if (!IsInPlatformDevelop()) return;
  if (!IsCompletedPlatformDevelop()) return AdvancePlatform(*this, time / SECOND_MILLIS);

  platformDevelopElapsedTime_ = GetPlatformDevelopTotalTimeMillis();
  if (surroundings::IsOfficeRunning()) CompletePlatform(*this);
}

std::int64_t Player::GetServerTime() {
  const Bytes page = Lib::ConnectPHP("get_time.php");
  const std::string firstLine(page.begin(), std::ranges::find(page, '\n'));
  return JLong::ParseLong(firstLine) * SECOND_MILLIS;
}

bool Player::RefreshServerInfo(bool /*isBoot*/) {
  const auto onUiThread = [](std::function<void()> task) {
    IApplication::GetCurrentApp().RunOnUiThread(std::move(task), true);
  };
  onUiThread([this] {
    getTimeStep_ = GET_TIME_STEP_GET_TIME;
    serverTime_ = updateTime_ = realTime_ = oldTime_ = 0;
    suspend_ = false;
  });

  const std::int64_t time = FetchServerTime();
  if (time == 0) {
    Log::Info("Player.refreshServerInfo: サーバ時刻取得失敗");
    return false;
  }
  onUiThread([this, time] {
    if (GameWorld::GetInstance()->player_.get() != this) return;  // another game has been loaded meanwhile
    serverTime_ = time;
    getTimeStep_ = GET_TIME_STEP_DATA_DEPLOYMENT;
    LogServerDate(time);
    UpdateCurrentTime();
  });
  return true;
}

void Player::UpdateCurrentTime() {
  Lib::Log("Player.updateCurrentTime");
  if (Config::DEBUG) serverTime_ += adjustTime_;
  if (currentTime_ == -1) {
    currentTime_ = serverTime_;
    updateTime_ = UPDATE_TIME;  // fetch again at once: only the second fetch begins the first day
    return;
  }
  const std::int64_t elapsed = std::clamp<std::int64_t>(serverTime_ - currentTime_, 0, CATCH_UP_MAX);
  Lib::Log("servertime  = " + std::to_string(serverTime_));
  Lib::Log("currenttime = " + std::to_string(currentTime_));
  Lib::Log("elapsedTime = " + std::to_string(elapsed) + "ms");

  currentTime_ = serverTime_;
  BringBackTimesAhead(*this);
  CountLoginDay(*this);
  UpdateRealTimeData(elapsed);
  UpdateStamina(elapsed);
  UpdatePlatformDevelop(elapsed);
}

int Player::GetRealDate() const { return GameWorld::GetCalendar(currentTime_).Get(JCalendar::DAY_OF_MONTH); }

JCalendar Player::GetNextDay4Hour(std::int64_t time) { return GameWorld::GetNextDay4Hour(time); }

std::int64_t Player::GetNextDay4HourSec(std::int64_t time) const {
  if (IsFromWrongClock(time, currentTime_)) return -1;
  return GetNextDay4Hour(time).GetTimeInMillis() - currentTime_;
}

void Player::SetUpdateTime(std::int64_t time) {
  if (Config::DEBUG) updateTime_ = time;
}

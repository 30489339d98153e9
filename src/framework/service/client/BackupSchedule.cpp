/*
 * Turns a stored waiting period and a stored flag into backup attempts on a worker thread. Update
 * lets ReserveWhenDue set the flag when the period is over, then starts RunUpload if the flag is
 * set, whether by the period or by Reserve. The worker hands its changes of the preferences to the
 * UI thread through Host. NoteUpload clears the flag and begins a new period.
 */
#include "framework/service/client/BackupSchedule.h"

#include <algorithm>
#include <array>

#include "base/Finally.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/math/JRandom.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/service/client/Attempt.h"

namespace {

constexpr int MINUTE = 60'000, DAY = 24 * 60 * MINUTE;
constexpr int LEAST_INTERVAL = 3 * DAY, INTERVAL_SPREAD = 4 * DAY;
constexpr int PAUSE_AFTER_UPLOAD = 3 * MINUTE, PAUSE_AFTER_NOTHING = MINUTE / 2;
/// By the count of failures in a row before this one.
constexpr std::array PAUSES_AFTER_FAILURE = {5 * MINUTE, 10 * MINUTE, 30 * MINUTE, 60 * MINUTE};

int NowInSeconds() { return static_cast<int>(ClockTime::GetTime() / 1000); }

}  // namespace

std::int64_t BackupSchedule::DrawInterval() {
  const int spread = JRandom(JSystem::CurrentTimeMillis()).NextInt(INTERVAL_SPREAD);
  return LEAST_INTERVAL + std::abs(spread);
}

void BackupSchedule::SetInterval(std::int64_t millis) {
  autoBackupInterval_ = millis;
  // A stored interval wins over a new one, so a newly drawn one can't move the date;
  // ReserveWhenDue deletes it once a backup is due.
  if (millis <= 0 || PlayerPrefs::HasKey(BACKUP_INTERVAL_PREF)) return;
  PlayerPrefs::SetInt(BACKUP_INTERVAL_PREF, static_cast<int>(millis / 1000));
  PlayerPrefs::Save();
}

void BackupSchedule::Update(std::function<bool()> upload) {
  if (running_) return;
  ReserveWhenDue();
  if (PlayerPrefs::GetInt(BACKUP_RESERVE_PREF) != 1) return;
  running_ = true;
  JThread([this, upload = std::move(upload)] {
    // Runs after the Sleep, so the pause counts as running and Update starts no second worker; it
    // also runs when RunUpload throws.
    const Finally end([this] { running_ = false; });
    JThread::Sleep(RunUpload(upload));
  }).Start();
}

void BackupSchedule::ReserveWhenDue() const {
  if (PlayerPrefs::GetInt(BACKUP_AUTO_PREF, 1) != 1 || autoBackupInterval_ <= 0) return;
  const int interval = PlayerPrefs::GetInt(BACKUP_INTERVAL_PREF, static_cast<int>(autoBackupInterval_ / 1000));
  const int now = NowInSeconds(), elapsed = now - PlayerPrefs::GetInt(BACKUP_LASTTIME_PREF, now);
  if (PlayerPrefs::HasKey(BACKUP_LASTTIME_PREF) && elapsed >= 0 && elapsed <= interval) return;
  // A new waiting period begins: the first one, one after the clock went back, or one after this backup.
  PlayerPrefs::SetInt(BACKUP_LASTTIME_PREF, now);
  // With 259200 s (three days) stored, 259200 s is not yet due and 259201 s is; a first run (0) or
  // a clock set back (negative) only restarts the period.
  if (elapsed > interval) {
    PlayerPrefs::SetInt(BACKUP_RESERVE_PREF, 1);
    PlayerPrefs::DeleteKey(BACKUP_INTERVAL_PREF);
  }
  PlayerPrefs::Save();
}

int BackupSchedule::RunUpload(const std::function<bool()>& upload) {
  // Withdrawn before the upload and set again below unless something was uploaded, so a failed
  // attempt is repeated after its pause.
  Host::Get().RunOnUiThread([] { PlayerPrefs::DeleteKey(BACKUP_RESERVE_PREF); }, true);
  bool uploaded = false;
  const bool failed = !service::Attempt("backup", [&] { uploaded = upload(); });
  if (uploaded) {
    failedBackupCount_ = 0;
    return PAUSE_AFTER_UPLOAD;
  }
  Host::Get().RunOnUiThread([] { PlayerPrefs::SetInt(BACKUP_RESERVE_PREF, 1); }, true);
  if (!failed) return PAUSE_AFTER_NOTHING;
  // Failures in a row pause for 5, 10, 30 and then 60 minutes each time; the index stops at the
  // last entry.
  return PAUSES_AFTER_FAILURE[std::min<std::size_t>(failedBackupCount_++, PAUSES_AFTER_FAILURE.size() - 1)];
}

void BackupSchedule::Reserve() {
  const auto reserve = [] {
    PlayerPrefs::SetInt(BACKUP_RESERVE_PREF, 1);
    PlayerPrefs::Save();
  };
  Host::Get().RunOnUiThread(reserve, true);
}

void BackupSchedule::NoteUpload() {
  const auto note = [] {
    const int now = NowInSeconds();
    PlayerPrefs::SetInt(BACKUP_LASTDATE_PREF, now);
    PlayerPrefs::SetInt(BACKUP_LASTTIME_PREF, now);
    PlayerPrefs::DeleteKey(BACKUP_RESERVE_PREF);
    PlayerPrefs::Save();
  };
  Host::Get().RunOnUiThread(note, true);
}

std::int64_t BackupSchedule::LastBackupTime() {
  // Multiplied in 64 bits, since present-day seconds times 1000 overflow an int.
  return Host::Get().AskOnUiThread([] { return PlayerPrefs::GetInt(BACKUP_LASTDATE_PREF); }) * std::int64_t{1000};
}

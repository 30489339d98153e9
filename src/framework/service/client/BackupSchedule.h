#pragma once

#include <atomic>
#include <cstdint>
#include <functional>

/// Decides when the cloud backup runs. What is due is kept in the preferences, so that it survives the run.
class BackupSchedule {
 public:
  static constexpr const char *BACKUP_AUTO_PREF = "BACKUP_AUTO", *BACKUP_RESERVE_PREF = "BACKUP_RESERVE";
  // In seconds: the waiting period, its beginning, and the last upload
  static constexpr const char *BACKUP_INTERVAL_PREF = "BACKUP_INTERVAL", *BACKUP_LASTTIME_PREF = "BACKUP_LASTTIME",
                              *BACKUP_LASTDATE_PREF = "BACKUP_LASTDATE";

  // On the UI thread
  /// Three to seven days, in ms.
  static std::int64_t DrawInterval();
  /// 0 or less: only Reserve makes a backup due.
  void SetInterval(std::int64_t millis);
  /// Once a frame. When a backup is due `upload` runs on a worker; it answers whether there was anything to upload.
  void Update(std::function<bool()> upload);

  // From any thread
  static void Reserve();
  static void NoteUpload();
  static std::int64_t LastBackupTime();

 private:
  void ReserveWhenDue() const;
  /// Gives the ms until the next attempt may begin.
  int RunUpload(const std::function<bool()>& upload);

  std::int64_t autoBackupInterval_ = 0;
  std::atomic<bool> running_ = false;  // also during the pause after an attempt
  int failedBackupCount_ = 0;
};

#pragma once

#include <array>
#include <mutex>

#include "framework/io/saves/BackgroundSave.h"

/// The recorder's interface for the framework's upper layers.
class SaveRecorderBase {
 public:
  SaveRecorderBase() { objectInstance_ = this; }
  virtual ~SaveRecorderBase();
  SaveRecorderBase(const SaveRecorderBase&) = delete;
  SaveRecorderBase& operator=(const SaveRecorderBase&) = delete;

  /// The one made last; none before that.
  static SaveRecorderBase* GetInstance() { return objectInstance_; }

  virtual void Lock() = 0;
  virtual void Unlock(bool forced) = 0;

 private:
  static SaveRecorderBase* objectInstance_;
};

/// Decides when and where the game is saved: always on the UI thread, one save at a time, and never in the middle of a
/// frame's update, which holds the same lock. The game's world derives from it and writes the records.
class SaveRecorder : public SaveRecorderBase {
 public:
  SaveRecorder();
  ~SaveRecorder() override;

  /// Saves the game: `immediate` before this returns, and what fails reaches the caller; else at the end of this
  /// frame's update.
  void SaveGame(bool automatic, bool immediate);
  void SaveSystem();

  /// A thread may take the lock again; the others wait.
  void Lock() override { lock_.Take(); }
  /// One level, or all of them when `forced`, after which saves that were put off run. Nothing for a thread without the
  /// lock unless it is forced.
  void Unlock(bool forced = false) override;

  /// Saves a tree whose blocks are packed for it. In the background when `automatic`, unless the program is ending.
  void SaveGame(bool automatic, PropertyBase& property, const SaveSteps& steps, bool log);
  /// Returns when no background save runs any more.
  void CancelAutoSave() { background_.Cancel(); }
  bool IsAutoSaving() const { return background_.IsSaving(); }
  /// For long steps of a background save: what they make is no longer wanted.
  bool IsBreak() const { return background_.IsBreak(); }

 protected:
  virtual void OnSaveGame(bool automatic) = 0;
  virtual void OnSaveSystem() = 0;
  virtual void PreSaveGame() {}
  virtual void PostSaveGame() {}

 private:
  void SaveGameNow(bool automatic);
  void RunReservedSaves();

  std::array<bool, 2> saveReserve_{};  // manual, automatic; UI thread only
  std::recursive_mutex saveMonitor_;   // a game save also saves the system

  RecorderLock lock_;
  BackgroundSave background_;
};

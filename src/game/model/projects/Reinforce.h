#pragma once

#include <cstdint>
#include <string>

class IdeaData;
class ItemData;
class SaveReader;
class SaveWriter;

/// A floor's work on one idea, which raises its rank or makes it unlimited. Times are milliseconds.
class Reinforce {
 public:
  Reinforce() = default;
  Reinforce(int floor, IdeaData* idea, ItemData* item) : floor_(floor), idea_(idea), item_(item) {}

  static std::int64_t GetRequiredTime(ItemData* item, IdeaData* idea);
  std::int64_t GetRequiredTime() const { return GetRequiredTime(item_, idea_); }
  std::int64_t GetRemainingTime() const;
  int GetProgressRate() const;
  bool IsComplete() const { return GetRemainingTime() < 1; }

  /// Uses the item up. `teamRate` is the team's share of the chance.
  void Start(int teamRate);
  void DecideSuccess(int successRate);
  /// Gives the idea what it has been worked on for, unless the work failed.
  void Finish() const;
  bool IsSuccess() const { return success_; }
  std::string GetResultStr() const;

  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);

  int floor_ = 0;
  IdeaData* idea_ = nullptr;
  ItemData* item_ = nullptr;
  std::int64_t elapsedTime_ = 0;
  bool success_ = false;  // decided at the start
};

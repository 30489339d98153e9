#pragma once

#include <atomic>
#include <cstdint>
#include <optional>
#include <string>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/service/LineupData.h"

/// The adverts for our other games: keeps their list current and draws those to show. A game derives its own.
class LineupManager {
 public:
  using Lineups = Array<Ref<LineupData>>;

  /// Null until the game has made one.
  static LineupManager* GetInstance() { return instance_; }
  virtual ~LineupManager() = default;
  virtual void Init() {}

  /// Updates the list and draws `num` entries that have a banner. On a worker; failures are only logged.
  void Start(int num);
  /// The result of the last successful draw.
  const Lineups& GetShowableLineups() const { return showLineups_; }
  bool CheckShowableLineup() const { return !showLineups_.empty(); }
  /// All entries for this game and language. Never asks the server.
  const Lineups& GetLineups();
  /// From a compressed list. False for a malformed one, which changes nothing.
  bool LoadLineupList(const Bytes& data);
  void UnloadImage();

  // How often each game was shown: an int16 count, and a byte for each product id.
  void Load(const Bytes& data);
  Bytes Write() const;

  // Files of the cache folder
  static void PutPreferences(const std::string& key, const Bytes& data);
  static std::optional<Bytes> GetPreferences(const std::string& key);
  static bool ExistPreferences(const std::string& key);
  /// The packaged list and banners; none when the game has none.
  static std::optional<JarInflater> OpenPack();

 protected:
  static inline std::atomic<LineupManager*> instance_ = nullptr;

 private:
  void UpdateList(const JarInflater& pack);
  /// False when there is none.
  bool LoadStoredList(const JarInflater& pack);
  Array<std::int64_t> Weights() const;
  Lineups Draw(int num, const JarInflater& pack) const;

  Lineups lineupList_, showLineups_;
  Array<int> showCount_;  // by product id
};

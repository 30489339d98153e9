#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Array.h"
#include "framework/app/GameModule.h"
#include "framework/app/GamePlugins.h"

/// Several games in one process. The root game, which the process started with, can let another one run in its place,
/// read and write the saves of that game and return.
class ApplicationManager {
 public:
  enum BootFlags : int {
    Default = 1,
    AdMob = 4,  // the booted game shows banners
    // The booted game opens its purchase screen of that kind
    OpenAppliPurchasing = 8,
    OpenPointPurchasing = 16,
    OpenMonthlyPurchasing = 64,
    BackToRoot = 32,  // set by Boot itself
  };

  /// Makes a game known that can be hosted.
  static void Register(const GameModule& module);
  /// Called by every application that is made: the first one is the root game's.
  static void Enter(const GameModule& module);
  /// Null when there is no such game.
  static const GameModule* Find(const std::string& name);
  static const GameModule& Root();
  static bool IsRootApplication();

  /// Lets another game run from the end of this frame on; an empty name returns to the root game. Throws, with nothing
  /// changed, when there is no such game.
  static void Boot(const std::string& name, int flags, int argument = 0);
  static int GetBootFlag() { return bootFlag_; }
  static int GetBootArg() { return bootArg_; }
  static void ResetBootFlag() { bootFlag_ = Default; }
  /// Called by a booted application when it has its configuration.
  static void ApplyBootFlags();

  // Questions to a game that doesn't run. From any thread. None when it has no plug-in.
  static std::optional<IContainerPlugin::PlayData> GetGamePlayData(const std::string& name,
                                                                   const std::vector<std::string>& arguments);
  /// Its record store 0 as one block: the count of records, then each with its length, all int32 big-endian.
  static std::optional<Bytes> ReadSystemRecord(const std::string& name);
  /// Throws, with nothing written, when the block is damaged.
  static void WriteSystemRecord(const std::string& name, const Bytes& data);
  /// Runs `use` with the plug-in and the records of the root game; null when it has none.
  static void InvokeRootPlugin(const std::function<void(IRootPlugin*)>& use);

  // Keys of the games' records
  static void RegisterEncryptionKey(const std::string& name);
  static void RegisterEncryptionKey(const std::string& name, const SecureByteArray& key);
  static std::optional<SecureByteArray> GetEncryptionKey(const std::string& name);
  /// The game that has this key, empty when none has.
  static std::string SearchKeyAssembly(const SecureByteArray& key);

  /// A game that starts again finds its static fields as they were the first time.
  static void RenewStaticFields(const GameModule& module);

 private:
  static void BootNow(const std::string& name, int flags, int argument);

  static int bootFlag_, bootArg_;
};

#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Array.h"
#include "base/Finally.h"
#include "framework/app/GameModule.h"
#include "framework/app/GamePlugins.h"
#include "framework/runtime/Host.h"

enum class BootFlags {
  Default = 1,
  AdMob = 4,  // the booted game shows banners
  // The booted game opens its purchase screen of that kind
  OpenAppliPurchasing = 8,
  OpenPointPurchasing = 16,
  OpenMonthlyPurchasing = 64,
  BackToRoot = 32,  // set by Boot itself
};

constexpr BootFlags operator|(BootFlags a, BootFlags b) { return BootFlags(static_cast<int>(a) | static_cast<int>(b)); }
constexpr bool HasFlag(BootFlags source, BootFlags flag) { return (source | flag) == source; }

/// Several games in one process. The root game, which the process started with, can let another one run in its place,
/// read and write the saves of that game and return.
class ApplicationManager {
 public:
  /// Makes a game known that can be hosted.
  static void Register(const GameModule& module);
  /// Called by every application that is made: one that wasn't booted is the root game's.
  static void Enter(const GameModule& module);
  static const GameModule& Root();
  /// The hosted game that runs, null while the root game does.
  static const GameModule* Current();
  static const std::string& CurrentAssemblyName() { return (Current() ? *Current() : Root()).name; }
  static bool IsRootApplication() { return !Current(); }

  /// Lets another game run from the end of this frame on; an empty name returns to the root game. Throws, with nothing
  /// changed, when there is no such game. From any thread.
  static void Boot(const std::string& name, int argument, BootFlags flags);
  static void Boot(const std::string& name, BootFlags flags) { Boot(name, 0, flags); }
  static int BootArg() { return bootArg_; }
  static BootFlags BootFlag() { return bootFlag_; }
  static void ResetBootFlag() { bootFlag_ = BootFlags::Default; }
  /// Called by a booted application when it has its configuration.
  static void ApplyBootFlags();
  /// Stops all sounds and disposes all resource sets with their pictures.
  static void ReleaseAllResource();

  // Questions to a game that doesn't run. From any thread. None when it has no plug-in.
  static std::optional<IContainerPlugin::PlayData> GetGamePlayData(const std::string& name,
                                                                   const std::vector<std::string>& arguments);
  /// Its record store 0 as one block: the count of records, then each with its length, all int32 big-endian.
  static std::optional<Bytes> ReadSystemRecord(const std::string& name);
  /// Throws, with nothing written, when the block is damaged.
  static void WriteSystemRecord(const std::string& name, const Bytes& data);
  /// The answer of `question`, which gets the root game's plug-in, or null, with the records of that game in place.
  template <class Question>
  static auto InvokeRootPlugin(Question question);

  // Plug-ins. UI thread only. Null, and a line in the log, when the game has none.
  static std::shared_ptr<IContainerPlugin> GetContainerPlugin(const std::string& name);
  static IRootPlugin* GetRootPlugin();
  /// Unless it gives null, the folder and the key of that game are in force until EndAssemblyCall. Such calls nest.
  static std::shared_ptr<IContainerPlugin> BeginContainerPlugin(const std::string& name);
  static void EndAssemblyCall();

  // Keys of the games' records. UI thread only.
  static void RegisterEncryptionKey(const std::string& name);
  static void RegisterEncryptionKey(const std::string& name, const SecureByteArray& key);
  static std::optional<SecureByteArray> GetEncryptionKey(const std::string& name);
  /// The name of the game that has this key.
  static std::optional<std::string> SearchKeyAssembly(const SecureByteArray& key);

  // So that a game which starts again finds its static fields as they were the first time. Objects are shared.
  static bool CheckBackupedStaticFields(const GameModule& module = Root());
  static void BackupStaticFields(const GameModule& module = Root());
  static void RestoreStaticFields(const GameModule& module = Root());

 private:
  /// Null when there is no such game.
  static const GameModule* Find(const std::string& name);
  static const GameModule& FindBootable(const std::string& name);
  static void BootNow(const std::string& name, int argument, BootFlags flags);
  /// The records of another game, as if it ran, until EndAssemblyCall.
  static void BeginAssemblyCall(const std::string& name);

  static inline int bootArg_ = 0;
  static inline BootFlags bootFlag_{};
};

template <class Question>
auto ApplicationManager::InvokeRootPlugin(Question question) {
  return Host::Get().AskOnUiThread([question = std::move(question)] {
    BeginAssemblyCall(Root().name);
    const Finally end(EndAssemblyCall);
    return question(GetRootPlugin());
  });
}

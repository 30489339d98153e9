#include "framework/app/ApplicationManager.h"

#include <algorithm>
#include <map>

#include "engine/Player.h"
#include "framework/app/FieldRegistry.h"
#include "framework/graphics/Offscreen.h"
#include "framework/io/Encrypter.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"

namespace {

struct Games {
  const GameModule* root = nullptr;
  const GameModule* hosted = nullptr;  // the one that runs in place of the root game
  std::vector<const GameModule*> known;
};
Games games;

void ReleaseAllResource() {
  SoundPlayer::GetInstance().StopAll();
  std::vector<ResourceManager*> sets = ResourceManager::All();
  std::ranges::reverse(sets);
  for (ResourceManager* const set : sets) set->Dispose();
}

const GameModule& FindBootable(const std::string& name) {
  const GameModule* const game = ApplicationManager::Find(name);
  if (!game) throw Exception("「" + name + "」のアセンブリが見つかりません。");
  if (!game->application) throw Exception("「" + name + "」の Main クラスが見つかりません。");
  return *game;
}

}  // namespace

int ApplicationManager::bootFlag_ = 0, ApplicationManager::bootArg_ = 0;

void ApplicationManager::Register(const GameModule& module) {
  if (!std::ranges::count(games.known, &module)) games.known.push_back(&module);
}

void ApplicationManager::Enter(const GameModule& module) {
  if (IsRootApplication()) games.root = &module;
}

const GameModule* ApplicationManager::Find(const std::string& name) {
  if (games.root && games.root->name == name) return games.root;
  const auto found = std::ranges::find(games.known, name, &GameModule::name);
  return found == games.known.end() ? nullptr : *found;
}

const GameModule& ApplicationManager::Root() {
  if (!games.root) throw InvalidOperationException("there is no game");
  return *games.root;
}

bool ApplicationManager::IsRootApplication() { return games.hosted == nullptr; }

void ApplicationManager::Boot(const std::string& name, int flags, int argument) {
  Host::Get().RunOnUiThread([=] { BootNow(name, flags, argument); }, true);
}

void ApplicationManager::BootNow(const std::string& name, int flags, int argument) {
  const GameModule* const next = name.empty() ? nullptr : &FindBootable(name);
  bootFlag_ = next ? flags : flags | BackToRoot;
  bootArg_ = argument;
  Offscreen::DisposeAll();
  if (!next && IsRootApplication()) return;
  // The player calls this when the running game is gone.
  engine::Player::Get().ReplaceApplication([next] {
    ReleaseAllResource();
    Config::ROOT_FOLDER = next ? next->name + "/" : "";
    games.hosted = next;
    return (next ? next : games.root)->application();
  });
}

void ApplicationManager::ApplyBootFlags() {
  if (!IsRootApplication()) Config::ADMOB_ENABLE = (bootFlag_ & AdMob) != 0;
}

void ApplicationManager::RenewStaticFields(const GameModule& module) {
  if (!module.staticFields) return;
  static std::map<std::string, FieldSnapshot> snapshots;
  FieldRegistry fields(module.name);
  module.staticFields(fields);
  const auto found = snapshots.find(module.name);
  if (found != snapshots.end()) return found->second.Restore(fields);
  snapshots[module.name] = FieldSnapshot(fields, FieldSnapshot::Objects::Restore);
}

/*
 * Switches the process between the root game and a hosted one. Boot moves to the UI thread, where
 * BootNow finds the game, stores the argument and flags, and gives the player a callback that
 * frees resources, sets the data folder and makes the next application. The shared `games` record
 * decides who is running: no hosted module means the root game. Copies of static fields are kept
 * apart from it, by game name.
 */
#include "framework/app/ApplicationManager.h"

#include <algorithm>
#include <any>
#include <map>

#include "engine/Player.h"
#include "framework/graphics/images/Image.h"
#include "framework/graphics/images/ImageAtlasManager.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sound/SoundPlayer.h"

namespace {

struct Games {
  const GameModule* root = nullptr;
  const GameModule* hosted = nullptr;  // the one that runs in place of the root game
  // Set at the first switch and never cleared; until then an empty name stores the argument and
  // flags but replaces no application.
  bool hasHosted = false;
  std::vector<const GameModule*> known;
};
Games games;

/// By game: every field with the value that it had.
std::map<std::string, std::vector<std::pair<std::shared_ptr<Field>, std::any>>> staticValues;

}  // namespace

void ApplicationManager::Register(const GameModule& module) {
  if (!std::ranges::count(games.known, &module)) games.known.push_back(&module);
}

void ApplicationManager::Enter(const GameModule& module) {
  if (IsRootApplication()) games.root = &module;
}

const GameModule& ApplicationManager::Root() {
  if (!games.root) throw InvalidOperationException("there is no game");
  return *games.root;
}

const GameModule* ApplicationManager::Current() { return games.hosted; }

const GameModule* ApplicationManager::Find(const std::string& name) {
  // The root game is found even if it was never registered, and wins over a registered module of
  // the same name.
  if (games.root && games.root->name == name) return games.root;
  const auto found = std::ranges::find(games.known, name, &GameModule::name);
  return found == games.known.end() ? nullptr : *found;
}

const GameModule& ApplicationManager::FindBootable(const std::string& name) {
  const GameModule* const game = Find(name);
  if (!game) throw Exception("「" + name + "」のアセンブリが見つかりません。");
  if (!game->application) throw Exception("「" + name + "」の Main クラスが見つかりません。");
  return *game;
}

void ApplicationManager::Boot(const std::string& name, int argument, BootFlags flags) {
  Host::Get().RunOnUiThread([=] { BootNow(name, argument, flags); }, true);
}

void ApplicationManager::BootNow(const std::string& name, int argument, BootFlags flags) {
  const bool toRoot = name.empty();
  // The lookup comes before all changes, so an unknown game throws with the old argument and flags
  // intact.
  const GameModule* const next = toRoot && !games.hasHosted ? nullptr : &FindBootable(toRoot ? Root().name : name);
  bootArg_ = argument;
  bootFlag_ = toRoot ? flags | BootFlags::BackToRoot : flags;
  Offscreen::DisposeAll();
  if (!next) return;
  games.hasHosted = true;
  // The player calls this when the running game is gone.
  engine::Player::Get().ReplaceApplication([next, toRoot] {
    ReleaseAllResource();
    Config::ROOT_FOLDER = toRoot ? "" : next->name + "/";
    // Must precede the making of the application: Enter takes one that is made while nothing is
    // hosted for the root game.
    games.hosted = toRoot ? nullptr : next;
    return next->application();
  });
}

void ApplicationManager::ApplyBootFlags() {
  // For the root game, flags 36 (4 | 32) give banners and 33 (1 | 32) give none; a hosted game
  // keeps its own setting.
  if (!IsRootApplication()) Config::ADMOB_ENABLE = HasFlag(bootFlag_, BootFlags::AdMob);
}

// Images left over after the sets and atlases go last. That loop ends only if Dispose takes the
// image out of Image::All().
void ApplicationManager::ReleaseAllResource() {
  SoundPlayer::GetInstance().StopAll();
  std::vector<ResourceManager*> sets = ResourceManager::All();
  std::ranges::reverse(sets);
  for (ResourceManager* const set : sets) set->Dispose();
  ImageAtlasManager::GetInstance().Dispose();  // no atlas may outlive its page
  // Fetched again each time: disposing one image may dispose others.
  for (auto images = Image::All(); !images.empty(); images = Image::All()) images.back()->Dispose();
}

bool ApplicationManager::CheckBackupedStaticFields(const GameModule& module) {
  return staticValues.contains(module.name);
}

void ApplicationManager::BackupStaticFields(const GameModule& module) {
  // Makes an entry even for a module without static fields, so the check above is true afterwards.
  // A second backup replaces the first.
  auto& values = staticValues[module.name];
  values.clear();
  for (const FieldRegistry& type : module.staticFields) {
    for (const auto& field : type.Fields()) values.emplace_back(field, field->Get());
  }
}

void ApplicationManager::RestoreStaticFields(const GameModule& module) {
  // Without a backup the fields stay as they are; at() below would throw. The copies are kept, so
  // restoring can be repeated.
  if (!CheckBackupedStaticFields(module)) return;
  for (const auto& [field, value] : staticValues.at(module.name)) field->Set(value);
}

#pragma once

#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/DataManager.h"

/// Short names for what the model's sources need all the time. The headers that a folder's sources share take them
/// over.
namespace world {

inline GameWorld& World() { return *GameWorld::GetInstance(); }
inline DataManager& Tables() { return *DataManager::GetInstance(); }
/// Throws before a game.
inline Player& Company() { return *World().player_; }

/// A line of the debug log, made of texts and numbers. Costs nothing while the log is off.
template <class... Parts>
void Trace(const Parts&... parts) {
  if (Config::PRINT) Log::Info(StringUtil::Join("", parts...));
}

}  // namespace world

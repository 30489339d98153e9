#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/Ref.h"
#include "engine/Application.h"
#include "framework/app/reflection/FieldRegistry.h"
#include "framework/runtime/Config.h"

class FormBase;
class IContainerPlugin;
class IRootPlugin;
class ResourceManager;

/// What a game tells the framework about itself. It lives as long as the program.
struct GameModule {
  std::string name;
  std::vector<Config::Entry> configuration;
  /// Resource sets that are loaded at start: where each is kept, by name.
  std::vector<std::pair<std::string, Ref<ResourceManager>*>> resources;
  engine::ApplicationFactory application;
  /// Screens that are made by name.
  std::map<std::string, std::function<Ref<FormBase>()>> forms;
  std::function<std::unique_ptr<IRootPlugin>()> rootPlugin;
  std::function<std::unique_ptr<IContainerPlugin>()> containerPlugin;
  /// Class by class, the state that must be as new when the game starts again in the same process.
  std::vector<FieldRegistry> staticFields;
  bool hasFormEditor = false;
};

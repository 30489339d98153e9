#pragma once

#include <functional>
#include <optional>

#include "framework/io/saves/Section.h"

/// What the owner of a property tree does when it is saved, in this order. In a background save all run on the worker;
/// only `prePack` and `pack` may read the game's state, for they run between two updates.
struct SaveSteps {
  using Bins = Section<std::optional<Bytes>>;

  std::function<void()> preSave = [] {};
  std::function<void()> prePack = [] {};
  std::function<std::optional<Bytes>(int id)> pack;
  std::function<void(const Bins& packed)> postPack = [](const Bins&) {};
  std::function<void(const Bytes& save)> postSave;
};

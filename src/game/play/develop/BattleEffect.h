#pragma once

#include <array>

#include "base/Ref.h"

class Treasure;

/// A short-lived effect of the development battle: its kind (DevelopForm::EFFECT_TYPE_*), then numbers whose meaning
/// depends on the kind. Written as a plain list: {EFFECT_TYPE_SMOKE, x, y, seb}; the other fields are 0.
struct BattleEffect {
  int& operator[](int field) { return fields.at(field); }
  int operator[](int field) const { return fields.at(field); }

  std::array<int, 17> fields = {};
  Ref<Treasure> treasure = {};  // the box that a treasure flight moves
};

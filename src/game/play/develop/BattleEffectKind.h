#pragma once

#include "game/play/develop/BattleEffect.h"

class DevelopForm;
class Graphics;

/// How the battle's effects of one kind move and look. BattleEffectKind.cpp tells the fields of each kind's record.
struct BattleEffectKind {
  /// The unit of places and speeds in fixed point.
  static constexpr int PIXEL = 4096;

  /// Null for a kind without rules, which is neither advanced nor drawn.
  static const BattleEffectKind* Of(const BattleEffect& effect);

  int type;
  /// One update; false when that ends the effect. It may add effects, so `effect` must not lie in the battle's list.
  bool (*advance)(BattleEffect& effect, DevelopForm& battle);
  void (*draw)(Graphics& g, const BattleEffect& effect, const DevelopForm& battle);
};

#pragma once

#include "base/Array.h"

class Graphics;

/// How the effects of one kind move and look. EffectKind.cpp tells the fields of each kind's record.
struct EffectKind {
  using Record = Array<int>;
  /// The unit of places and speeds in fixed point.
  static constexpr int PIXEL = 4096;

  /// Null for a kind without rules, which is neither advanced nor drawn.
  static const EffectKind* Of(const Record& record);
  /// The money that the effect has yet to bring to the company.
  static int UnpaidMoney(const Record& record);

  int type;
  /// One update; false when that ends the effect. The effects that it starts go to `started`.
  bool (*advance)(Record& record, Array<Record>& started);
  void (*draw)(Graphics& g, const Record& record);
};

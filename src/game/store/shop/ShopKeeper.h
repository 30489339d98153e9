#pragma once

class FormBase;

/// What the keeper of the coin shop says. Each talk is pushed above `form`.
class ShopKeeper {
 public:
  static constexpr int TALK_CHARA = 5;

  static void Greet(FormBase& form);
  static void SayFarewell(FormBase& form);
  static void RegretSoldOut(FormBase& form);
  /// With what the player pays. Only before the first purchase. From any thread.
  static void ExplainPayment(FormBase& form);
  /// Only the first time; false when nothing was said.
  static bool ExplainMissingList(FormBase& form);
};

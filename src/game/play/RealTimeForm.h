#pragma once

#include <cstdint>
#include <string>

#include "game/screens/MyFormBase.h"

/// The top bar: rank, money, stamina and coins. It is never on the form stack: the form manager updates it, and each
/// screen draws it where it belongs.
class RealTimeForm : public MyFormBase {
 public:
  RealTimeForm();
  std::string GetTypeName() const override { return "RealTimeForm"; }

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override { Draw(g, false); }
  /// Unless forced, draws nothing under a screen that shows the bar itself or has no room for it.
  void Draw(Graphics& g, bool force);

  /// Not under a full-screen form or the mini status strip.
  bool ShowsTopBar() const;
  /// In view coordinates; the caller sets the origin. Draws nothing while the bar isn't shown.
  void DrawTopBar(Graphics& g);
  /// For a full-screen form that shows the bar itself.
  void DrawTopBarAlways(Graphics& g);
  /// Only the rank and its gauge.
  void DrawRankBar(Graphics& g);
  /// A visible sub-screen draws the mini status strip, which takes the bar's place.
  bool IsReplacedByStrip() const;

  /// The stamina figure hops.
  void OnRecoveredStamina();
  // Where flying money lands
  int GetRollMoneyDrawX() const;
  int GetRollMoneyDrawY() const;
  /// Milliseconds since the current one-second period began.
  std::int64_t GetElapsedTime() const { return elapsedTime_; }

 private:
  bool IsHidden() const;
  void DrawPlates(Graphics& g, int moneyWidth);
  void DrawRank(Graphics& g);
  void DrawMoney(Graphics& g);
  void DrawStamina(Graphics& g);
  void DrawCoins(Graphics& g);

  int staminaOffsetY_ = 0, staminaVelY_ = 0;  // 4096 is one pixel
  std::int64_t oldSystemTimeMillisBeforeOneSecond_ = 0;
  std::int64_t elapsedTime_ = 0;
};

#pragma once

#include <array>
#include <string>

#include "framework/platform/LobiManager.h"

/// The game's hooks for the chat service: its group pages open in the browser, and scores go to our own ranking.
class MyLobi : public LobiManager {
 public:
  static constexpr bool GLOBAL = false;
  static constexpr int CHAT_NUMBER_FRIEND = 0, CHAT_NUMBER_FAQ = 1;
  static constexpr int RANKING_NUMBER_PLAY_POINT = 0;
  /// The group pages, by CHAT_NUMBER. Empty unless a build names them.
  static inline std::array<std::string, 2> CHAT_URL;

  static MyLobi* GetInstance();

  /// Pairs of a ranking's number and the score.
  ScoreLists GetScoreList() override;
  bool IsGlobal() override { return GLOBAL; }
  /// Unlike that of the base it works in every country, and doesn't save the game.
  void Open(int type, int number);
};

#pragma once

#include <string>

#include "engine/Routine.h"

class Graphics;
struct TouchEvent;

/// The rankings of our account service. Their pages open in the browser; the game's own ranking is RankForm.
class RankingForm {
 public:
  static constexpr int PROC_TYPE_OPEN = 10, PROC_TYPE_OPEN_ALL = 11, PROC_TYPE_SET = 20, PROC_TYPE_SET_VIEW = 21,
                       PROC_TYPE_SET_OPEN = 22, PROC_TYPE_SET_OPEN_ALL = 23;
  /// The touch value of the button, whose id is ID_DLGSEL.
  static constexpr int BUTTON_VALUE = 20180209;

  RankingForm() = delete;

  /// Starts the routine of that kind for the ranking `type`. The two kinds that end in _ALL have none.
  static void DoProcRanking(int proc, const std::string& type, const std::string& value);
  /// A tap on it is a DoProcRanking.
  static void DrawButton(Graphics& g, int x, int y, int type, const std::string& value, int proc);
  /// False when the event was the button's.
  static bool OnTouchEvent(const TouchEvent& e);

  // For Player::StartRoutine. One that fails ends with a message. Only a linked account registers scores.
  static engine::Routine OpenRankPage(std::string type, std::string pid);
  static engine::Routine OpenAllRankPage();
  static engine::Routine SetRankData(std::string value, std::string type, std::string pid);
  static engine::Routine SetAndViewRankData(std::string value, std::string type, std::string pid);
  static engine::Routine SetAndOpenRankData(std::string value, std::string type, std::string pid);
  static void SetAndOpenAllRankData() {}

 private:
  // Shown to the player
  static constexpr const char *ENC_PID_ERR_01 = "E201", *ENC_PID_ERR_02 = "E202", *ENC_USRID_ERR_01 = "E211",
                              *ENC_USRID_ERR_02 = "E212", *ENC_USRID_ERR_03 = "E213", *ENC_RET_ERR_01 = "E221",
                              *ENC_RET_ERR_02 = "E222";

  // Of the button
  static inline std::string value_, type_;
  static inline int proc_ = 0;

  static inline std::string ret_;  // the answer to the last registration, until its page was opened
};

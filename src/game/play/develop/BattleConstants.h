#pragma once

#include <array>

#include "game/model/projects/Develop.h"

/// The numbers of the battle screen: parameters, places and captions.
struct BattleConstants : DevelopConstants {
  static constexpr int PARAM_MAX = 99999;
  static constexpr std::array<const char*, PARAM_END> PARAM_NAMES = {"ﾊﾏﾘ度", "ｲﾝﾊﾟｸﾄ", "操作性", "ｿｰｼｬﾙ", "持続力"};

  // Index of the form's workInt_
  static constexpr int INT_STEP = 0, INT_END = 1;

  static constexpr int BUG_MAX_NUM = 999, ADD_PARAM_FRAME_MAX = 40, ENEMY_HP_GAUGE_FRAME_MAX = 40;
  /// The helper strip closes at this remaining time.
  static constexpr int HELPER_SHUTDOWN_TIME = 10;
  static constexpr int RECOVERY_VALUE_TYPE_ABS = 0, RECOVERY_VALUE_TYPE_RATE = 1;
  static constexpr int ATTRIBUTE_BONUS_TYPE_NONE = 0, ATTRIBUTE_BONUS_TYPE_NO_PROGRAMMER = 1,
                       ATTRIBUTE_BONUS_TYPE_ALL_ATTRIBUTE = 2, ATTRIBUTE_BONUS_TYPE_NICE_COMBI = 3;
  /// Percent of a hit's gain that a parameter gets, by job attribute and parameter.
  static constexpr std::array<std::array<int, PARAM_END>, 5> ATTACK_BONUS_PARAM_RATIO_LIST = {
      {{30, 30, 30, 10, 5}, {100, 0, 70, 0, 10}, {50, 100, 0, 0, 10}, {70, 50, 0, 20, 0}, {20, 0, 0, 100, 50}}};
  // In place of a staffId: a parameter icon or a bomb that no member launched
  static constexpr int STAFF_ID_CLEAR_BONUS = -1, STAFF_ID_BUG = -2, STAFF_ID_HELPER = -3;
  /// The touch value of a helper's cell is this plus its row; lower values are positions in the team.
  static constexpr int HELPER_TOUCH_BASE = 1000;

  // The bands of the board, top to bottom
  static constexpr int LAYER_HEADER = 0, LAYER_GAME_PARAM = 1, LAYER_WORK_PLACE = 2, LAYER_STAFF_AREA = 3,
                       LAYER_HELPER_LIST = 4;
  static constexpr int STAFF_BOX_WIDTH = 40, STAFF_BOX_HEIGHT = 67, STAFF_OFFSET_Y = 45;
  static constexpr int HELPER_CELL_WIDTH = 32, HELPER_CELL_HEIGHT = 18, HELPER_CELL_PITCH = HELPER_CELL_WIDTH + 1;

  // How a member's job does against the enemy: the values of IdeaData::GetAttributeCompatibility
  static constexpr int MATCH_WEAK = 0, MATCH_STRONG = 1, MATCH_EVEN = 2;
  // The captions shown over a member
  static constexpr int STR_SEB_FRAME_PARAM_UP = 2, STR_SEB_FRAME_GUARD = 3, STR_SEB_FRAME_OVER_KILL = 5,
                       STR_SEB_FRAME_SPEED_UP = 6, STR_SEB_FRAME_DEBUG_UP = 7, STR_SEB_FRAME_RECOVERY = 8,
                       STR_SEB_FRAME_SPECIAL_AURA = 9;
};

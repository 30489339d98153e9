#pragma once

/// The first number of a line in an event's script, and of the reward that an event's screen pays out.
struct EventCommands {
  static constexpr int SCR_TALK = 0, SCR_DELAY = 1, SCR_NEWS = 2, SCR_EV_MSG = 3, SCR_GET_ITEM = 4, SCR_GET_AWARD = 5,
                       SCR_DL_COMP = 6, SCR_NEW_PLATFORM = 7, SCR_PRIZE_FIND = 8, SCR_ADD_MENU = 9,
                       SCR_GAME_AWARD_FIND = 10, SCR_GAME_AWARD_SELECT = 11, SCR_GET_MONEY = 12, SCR_GET_COIN = 13,
                       SCR_SUB_FORM = 14, SCR_SPECIAL_COMMAND = 15, SCR_GET_MEETING_POINT = 16;
};

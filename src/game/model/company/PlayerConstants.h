#pragma once

#include <array>

/// The kinds and sizes that the company shares with its surroundings. Prices, limits and rewards that shape the balance
/// stand in assets/xls/balance.tsv.
struct PlayerConstants {
  // Bits of flag_
  static constexpr int FLAG_RESERVED_REPLANNING = 1, FLAG_START_REPLANNING = 2, FLAG_SPEED_DEVELOP = 4,
                       FLAG_IMPROVEMENT_EXECUTED = 8, FLAG_ADVERT_EXECUTED = 16,
                       FLAG_TODAYS_FIRST_LOGIN = 32;  // the office hasn't told it yet

  // The entries of the main menu that are unlocked one by one
  static constexpr int MENU_MANAGEMENT_LV_UP = 0, MENU_PUBLISH_GAME = 1, MENU_PLATFORM_DEV = 2, MENU_COMPANY = 3,
                       MENU_REAL_MEETING = 4, MENU_ROOM_CUSTOM = 5, MENU_ITEM_SHOP = 6, MENU_PRESIDENT = 7,
                       MENU_HELPER = 8, MENU_STOCK = 9;

  static constexpr int RANK_DEFAULT = 1, RANK_MAX = 999;

  // Coins
  static constexpr int EXPAND_IDEA_CAPACITY_COIN_NUM = 10, DEVELOP_RECOVER_HP_COIN_NUM = 1,
                       DEVELOP_DOWNLOAD_EVENT_COIN_NUM = 0, HELPER_RECRUIT_COIN_NUM = 55, DEBUG_COIN_NUM = 1;
  static constexpr int COIN_PURCHASE_HISTORY_MAX_DISPLAY_NUM = 10, EXPAND_COST_MAX = 256;
  static constexpr int IDEA_CAPACITY_MAX = 9999, EXPAND_IDEA_CAPACITY_NUM = 5;

  // What the fetch of the server time waits for
  static constexpr int GET_TIME_STEP_GET_TIME = 0, GET_TIME_STEP_DATA_DEPLOYMENT = 1;

  // Planning and timed projects
  static constexpr int FREE_TEAMS_NEEDED = 2;  // for a project of a floor's own: another floor develops games
  static constexpr int SCHEDULES_NUM = 3;
  static constexpr int DEVELOP_ANNOUNCE_TIME = 200, PLATFORM_CONTENT_DEVELOP_TIME_FRAME = 1200;  // ticks

  // Released games
  static constexpr int GAME_RECORD_MAX = 50;
  static constexpr int PUBLISH_GAMES_NUM_MAX = 3, PUBLISH_COST = 500;
  /// The game parameter that each award category scores, by group and category. -1: the sum of all.
  static constexpr std::array<std::array<int, 3>, 2> AWARD_PARAM_TYPES{{{0, 1, 3}, {-1, -1, -1}}};

  // What the player can do for a title on sale
  static constexpr int RELEASE_OPTION_EVENT_REST = 0, RELEASE_OPTION_EVENT_IMPROVEMENT = 1, RELEASE_OPTION_EVENT_AD = 2,
                       RELEASE_OPTION_EVENT_END = 3;
  static constexpr int SPECIAL_COMMAND_REST = 0, SPECIAL_COMMAND_IMPROVEMENT = 1, SPECIAL_COMMAND_AD = 2,
                       SPECIAL_COMMAND_END = 3;

  static constexpr int TREASURE_BOX_GAME_AWARDS = 0, TREASURE_BOX_GAME_FEST = 1, TREASURE_BOX_MEETING = 2,
                       TREASURE_BOX_GAME_DEVELOP = 3, TREASURE_BOX_END = 4;

  // The waiting room: regular places, then overflow places
  static constexpr int SUB_STAFFS_BASE_MAX_NUM = 100, SUB_STAFFS_BUFFER_NUM = 8, SUB_STAFFS_MAX_NUM = 108;

  static constexpr int NET_USER_MAX = 3;
  static constexpr int GIFT_STATE_NONE = 0, GIFT_STATE_RECEIVABLE = 1, GIFT_STATE_RECEIVED = 2, GIFT_STATE_USED = 3;

  static constexpr int WEATHER_FINE = 0, WEATHER_RAIN = 1, WEATHER_RAINBOW = 2, WEATHER_RAIN_TO_RAINBOW = 3;

  // Positions in an entry of helpers_
  static constexpr int HELPER_ID = 0, HELPER_USE_COUNT = 1, HELPER_USE_END = 2;
};

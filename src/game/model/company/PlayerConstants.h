#pragma once

#include <array>
#include <cstdint>
#include <string_view>

/// The limits, prices and kinds of the company. Times are milliseconds unless a comment says otherwise.
struct PlayerConstants {
  // Bits of flag_
  static constexpr int FLAG_RESERVED_REPLANNING = 1, FLAG_START_REPLANNING = 2, FLAG_SPEED_DEVELOP = 4,
                       FLAG_IMPROVEMENT_EXECUTED = 8, FLAG_ADVERT_EXECUTED = 16;

  // The entries of the main menu that are unlocked one by one
  static constexpr int MENU_MANAGEMENT_LV_UP = 0, MENU_PUBLISH_GAME = 1, MENU_PLATFORM_DEV = 2, MENU_COMPANY = 3,
                       MENU_REAL_MEETING = 4, MENU_ROOM_CUSTOM = 5, MENU_ITEM_SHOP = 6, MENU_PRESIDENT = 7,
                       MENU_HELPER = 8, MENU_STOCK = 9;

  // Money and coins
  static constexpr std::int64_t MONEY_DEFAULT = 500, MONEY_MAX = 922337203685477580;
  static constexpr int COIN_DEFAULT_NUM = 2, COIN_MAX_NUM = 9999;
  static constexpr int COIN_HISTORY_MAX_NUM = 65536;
  static constexpr int REPLACEMENT_COST = 50;

  // Prices in coins
  static constexpr int MEETING_COIN_NUM = 8;
  static constexpr int RECOVER_STAMINA_COIN_NUM = 3;
  static constexpr int EXPAND_ITEM_CAPACITY_COIN_NUM = 4;
  static constexpr int SPEED_DEVELOP_COIN_NUM = 2;

  // Stamina
  static constexpr int STAMINA_DEFAULT = 10, STAMINA_MAX = 99;
  static constexpr int RECOVER_STAMINA_TIME = 420;                              // seconds for one point
  static constexpr std::array<int, 6> REDEBUG_STAMINA_COSTS{1, 1, 3, 5, 7, 9};  // by the genre's rank
  static constexpr int OUTSOURCING_USE_STAMINA = 2, SEARCH_MEETING_FRIEND_STAMINA = 5,
                       SEARCH_OUTSOURCING_FRIEND_STAMINA = 5;

  // Rank, meetings, capacities
  static constexpr int RANK_DEFAULT = 1, RANK_MAX = 999;
  static constexpr int MEETING_POINT_DEFAULT = 3, MEETING_POINT_MAX = 10, MEETING_IDEA_GET_NUM = 3;
  static constexpr int INSPIRATION_POINT_DEFAULT = 0;
  static constexpr int ITEM_CAPACITY_DEFAULT = 10, ITEM_CAPACITY_MAX = 300, EXPAND_ITEM_CAPACITY_NUM = 5;
  static constexpr int IDEA_CAPACITY_DEFAULT = 9999;
  static constexpr int GENRE_PLUS_NUM_BY_BUY = 3;

  // The clock and login days
  static constexpr int UPDATE_TIME = 14400000;  // between two fetches of the server time
  static constexpr int GET_TIME_STEP_GET_TIME = 0, GET_TIME_STEP_DATA_DEPLOYMENT = 1;
  static constexpr int LOGIN_ROULETTE_MAX_COUNT = 999, LOGIN_ROULETTE_DEFAULT_COUNT = 1, LOGIN_ROULETTE_MAX_LEVEL = 7;

  // Planning and timed projects
  static constexpr int DEFAULT_SPEED_DEVELOP_NUM = 3, SPEED_DEVELOP_RATE = 200;
  static constexpr int PROPOSAL_STOCK_MAX = 1;
  static constexpr int FREE_TEAMS_NEEDED = 2;  // for a project of a floor's own: another floor develops games
  static constexpr int SCHEDULES_NUM = 3;
  static constexpr int DEVELOP_ANNOUNCE_TIME = 200, DEVELOP_ANNOUNCE_ANIM_LENGTH = 12;  // ticks
  static constexpr int PLATFORM_KNOWLEDGE_EFFECT_RATE = 5;

  // Released games
  static constexpr std::string_view GAME_NAME_DEFAULT = "ｵﾘｼﾞﾅﾙｹﾞｰﾑ";
  static constexpr int GAME_RECORD_MAX = 50;
  static constexpr int PUBLISH_GAMES_NUM_MAX = 3;
  static constexpr int UPDATE_PUBLISH_GAME_REPORT_INTERVAL = 1800000, PUBLISH_GAME_REPORT_COUNT_MAX = 144;
  /// The titles from one awards ceremony to the next, which judges them.
  static constexpr int GAMES_PER_AWARDS = 4;
  /// The game parameter that each award category scores, by group and category. -1: the sum of all.
  static constexpr std::array<std::array<int, 3>, 2> AWARD_PARAM_TYPES{{{0, 1, 3}, {-1, -1, -1}}};

  // What the player can do for a title on sale
  static constexpr int RELEASE_OPTION_EVENT_REST = 0, RELEASE_OPTION_EVENT_IMPROVEMENT = 1, RELEASE_OPTION_EVENT_AD = 2,
                       RELEASE_OPTION_EVENT_END = 3;
  static constexpr int RELEASE_OPTION_EVENT_DEFAULT_NUM = 0, RELEASE_OPTION_EVENT_MAX_NUM = 99;
  static constexpr int SPECIAL_COMMAND_REST = 0, SPECIAL_COMMAND_IMPROVEMENT = 1, SPECIAL_COMMAND_AD = 2,
                       SPECIAL_COMMAND_END = 3;
  static constexpr std::array<std::string_view, 3> SPECIAL_COMMAND_NAMES{"全員休憩", "改良する", "広告をうつ"};
  static constexpr std::array<std::string_view, 3> SPECIAL_COMMAND_SHORT_NAMES{"回復", "改良", "広告"};
  static constexpr int ADVERT_WEB = 0, ADVERT_MAGAZINE = 1, ADVERT_RADIO = 2, ADVERT_TV = 3, ADVERT_END = 4;

  static constexpr int TREASURE_BOX_GAME_AWARDS = 0, TREASURE_BOX_GAME_FEST = 1, TREASURE_BOX_MEETING = 2,
                       TREASURE_BOX_GAME_DEVELOP = 3, TREASURE_BOX_END = 4;

  // The waiting room: regular places, then overflow places
  static constexpr int SUB_STAFFS_BASE_MAX_NUM = 100, SUB_STAFFS_MAX_NUM = 108;

  // Friends and gifts
  static constexpr int FRIEND_APPLY_MAX_COUNT = 3;
  static constexpr int FRIEND_MEETING_BONUS_POINT = 20, FRIEND_OUTSOURCING_BONUS_POINT = 10;
  static constexpr int FRIEND_MEETING_REVIVAL_TIME = 7200000;
  static constexpr int GIFT_MAX_NUM = 3, REQUIRE_GIFT_FLOOR = 3;
  static constexpr int GIFT_STATE_NONE = 0, GIFT_STATE_RECEIVABLE = 1, GIFT_STATE_RECEIVED = 2, GIFT_STATE_USED = 3;
  static constexpr int GIFT_SEND_COUNT_MAX = 2147483647, GIFT_CHANCE_RANK_STEP = 15;

  static constexpr int WEATHER_FINE = 0, WEATHER_RAIN = 1, WEATHER_RAINBOW = 2, WEATHER_RAIN_TO_RAINBOW = 3;
};

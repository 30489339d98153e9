#pragma once

/// Where things stand in the record stores and in the two saves. The numbers are part of the saves' format: they never
/// change, and one that is missing here is reserved. A new one stands before the END, and has its default when an older
/// save is read.
struct SaveSlots {
  static constexpr int RS_SYSTEM = 0, RS_RESOURCE = 1;

  /// The version of the game save that this program writes. Its value stands in SaveContext.cpp, for each new field
  /// raises it, and all of the game includes this file.
  static const int LAST_SAVEDATA_VERSION;

  // Records of RS_SYSTEM. A backup is the version before, a mirror the same again. 2 to 4 are never written.
  static constexpr int RSSYS_SYSSAVE = 0, RSSYS_SAVE1 = 1, RSSYS_SAVE2 = 2, RSSYS_AUTO1 = 3, RSSYS_AUTO2 = 4,
                       RSSYS_SYSSAVE_BACKUP = 5, RSSYS_SAVE_BACKUP = 6, RSSYS_SYSSAVE_MIRROR = 7, RSSYS_SAVE_MIRROR = 8,
                       RSSYS_END = 9;
  // The preferences that hold one more copy of each save
  static constexpr const char* PREFERENCE_SYSSAVE = "sys";
  static constexpr const char* PREFERENCE_SAVE = "save";

  // Records of RS_RESOURCE, and the numbers of the sets
  static constexpr int RSRES_XLS = 0, RSRES_EVENT = 1, RSRES_SOUND = 2, RSRES_COM = 3, RSRES_AVATAR_BODY = 4,
                       RSRES_AVATAR_HEAD = 5, RSRES_HELPER = 6, RSRES_CHIP = 7, RSRES_DEVELOP = 8, RSRES_TITLE = 9,
                       RSRES_EFFECT = 10, RSRES_GAME = 11, RSRES_MEETING = 12, RSRES_HUMAN = 13, RSRES_LINEUP = 14,
                       RSRES_WINDOW = 15, RSRES_RECRUIT = 16;
  static constexpr int RES_XLS = 0, RES_EVENT = 1, RES_SOUND = 2, RES_COM = 3, RES_AVATAR_BODY = 4, RES_AVATAR_HEAD = 5,
                       RES_HELPER = 6, RES_CHIP = 7, RES_DEVELOP = 8, RES_TITLE = 9, RES_EFFECT = 10, RES_GAME = 11,
                       RES_MEETING = 12, RES_HUMAN = 13, RES_END = 14;

  // The system save: ints
  static constexpr int SYSSAVEI_VER = 0;
  static constexpr int SYSSAVEI_FLAG = 1;
  static constexpr int SYSSAVEI_DLCNT = 2;
  static constexpr int SYSSAVEI_BGM_LEVEL = 3;  // 0 to 5
  static constexpr int SYSSAVEI_SE_LEVEL = 4;
  static constexpr int SYSSAVEI_REGIST_WAIT = 5;
  static constexpr int SYSSAVEI_SAVE1_DATE = 6;  // year * 10000 + month * 100 + week; -1: there is no game save
  static constexpr int SYSSAVEI_SAVE2_DATE = 7;
  static constexpr int SYSSAVEI_AUTO1_DATE = 8;
  static constexpr int SYSSAVEI_AUTO2_DATE = 9;
  static constexpr int SYSSAVEI_CURRENT_SAVE = 10;
  static constexpr int SYSSAVEI_OPEN_HIGHSPEED = 11;
  static constexpr int SYSSAVEI_TROPHY = 12;
  static constexpr int SYSSAVEI_SCREEN_ORIENTATION = 13;
  static constexpr int SYSSAVEI_CURRENCY = 14;  // 1: dollars
  static constexpr int SYSSAVEI_PADMODE = 15;
  static constexpr int SYSSAVEI_FIRST_VERSION = 16;
  static constexpr int SYSSAVEI_FIRST_BOOT = 17;
  static constexpr int SYSSAVEI_BOOT_COUNT = 18;
  static constexpr int SYSSAVEI_SAVE_DATA_VERSION = 19;
  static constexpr int SYSSAVEI_VALIDITY_PERIOD_OUT = 21;
  static constexpr int SYSSAVEI_SCHEDULE_0_NOTIFICATION_ID = 23;  // -1: none
  static constexpr int SYSSAVEI_SCHEDULE_1_NOTIFICATION_ID = 24;
  static constexpr int SYSSAVEI_SCHEDULE_2_NOTIFICATION_ID = 25;
  static constexpr int SYSSAVEI_PLANNING_NOTIFICATION_ID = 26;
  static constexpr int SYSSAVEI_JUMP_REVIEW = 27;  // 0: rank-ups still ask for a review
  static constexpr int SYSSAVEI_END = 28;
  /// A bit of SYSSAVEI_FLAG.
  static constexpr int SYSSAVE_FLAG_RES_DOWNLOADED = 1;

  // Its longs
  static constexpr int SYSSAVEL_HIGHSCORE = 0;
  static constexpr int SYSSAVEL_NET_HIGHSCORE = 1;
  static constexpr int SYSSAVEL_MONEY_HIGHSCORE = 2;
  static constexpr int SYSSAVEL_MONEY_NET_HIGHSCORE = 3;
  static constexpr int SYSSAVEL_MAIL_BOX_UPDATE_WAIT = 4;  // ms
  static constexpr int SYSSAVEL_LAST_AUTO_SAVE_TIME = 5;
  static constexpr int SYSSAVEL_WEEK_RANK = 6;
  static constexpr int SYSSAVEL_ALL_RANK = 7;
  static constexpr int SYSSAVEL_PLAY_TIME = 8;
  static constexpr int SYSSAVEL_END = 10;

  // Its strings
  static constexpr int SYSSAVES_HIGHSCORE_NAME = 0;
  static constexpr int SYSSAVES_MONEY_HIGHSCORE_NAME = 1;
  static constexpr int SYSSAVES_SAVE1_NAME = 2;
  static constexpr int SYSSAVES_SAVE2_NAME = 3;
  static constexpr int SYSSAVES_SAVE1_MONEY = 4;
  static constexpr int SYSSAVES_SAVE2_MONEY = 5;
  static constexpr int SYSSAVES_ERROR = 6;
  static constexpr int SYSSAVES_PROFILE = 7;
  static constexpr int SYSSAVES_AVATAR_LAST_NAME = 8;
  static constexpr int SYSSAVES_AVATAR_FIRST_NAME = 9;
  static constexpr int SYSSAVES_AUTO1_NAME = 10;
  static constexpr int SYSSAVES_AUTO2_NAME = 11;
  static constexpr int SYSSAVES_TIME_ZONE = 12;  // the first that was seen
  static constexpr int SYSSAVES_SAVE_ERROR = 13;
  static constexpr int SYSSAVES_END = 14;

  // Its byte arrays and nested properties
  static constexpr int SYSSAVEB_NUVRA_SERVICE = 0;
  static constexpr int SYSSAVEB_NOTIFICATION = 1;
  static constexpr int SYSSAVEB_END = 2;
  static constexpr int SYSSAVEP_END = 0;

  // The game save: ints
  static constexpr int SAVEI_INIT = 0;
  static constexpr int SAVEI_CURSOR_X = 1;
  static constexpr int SAVEI_CURSOR_Y = 2;
  static constexpr int SAVEI_QUALITY = 3;
  static constexpr int SAVEI_GAME_SPEED = 4;
  static constexpr int SAVEI_ENDING = 5;
  static constexpr int SAVEI_SAVEDATA_VERSION = 6;
  static constexpr int SAVEI_VISITORS_NUM_RECORD = 7;
  static constexpr int SAVEI_LAST_AWARD_DATA = 8;
  static constexpr int SAVEI_APPEALS_MEETING_POINT = 9;
  static constexpr int SAVEI_JUST_DOWNLOADS_NUM = 10;
  static constexpr int SAVEI_CURRENT_GAME_AWARD = 11;
  static constexpr int SAVEI_STAFF_COUNT = 12;  // the last unique id handed out
  static constexpr int SAVEI_FLAG = 13;
  static constexpr int SAVEI_BEST_FITS = 14;  // + game parameter
  static constexpr int SAVEI_BEST_IMPACT = 15;
  static constexpr int SAVEI_BEST_USABILITY = 16;
  static constexpr int SAVEI_BEST_SOCIAL = 17;
  static constexpr int SAVEI_BEST_STABILITY = 18;
  static constexpr int SAVEI_LAST_PLATFORM = 19;
  static constexpr int SAVEI_GAMES_NUM = 20;
  static constexpr int SAVEI_LAST_TEAM = 21;
  static constexpr int SAVEI_LAST_GENRE = 22;  // + idea type
  static constexpr int SAVEI_LAST_CONTENT = 23;
  static constexpr int SAVEI_LAST_METHOD = 24;
  static constexpr int SAVEI_LOGIN_DAYS_MAX = 25;
  static constexpr int SAVEI_LAST_AVATAR_EVENT = 26;
  static constexpr int SAVEI_LAST_PLATFORM_TEAM = 27;
  static constexpr int SAVEI_HIGHEST_HARDWARE_RANK = 28;
  static constexpr int SAVEI_RELEASE_EVENT_EXE_COUNT = 29;
  static constexpr int SAVEI_LOGIN_FOLLOW = 30;
  static constexpr int SAVEI_PRIZE_FOLLOW_FLAG = 31;
  static constexpr int SAVEI_DEBUG_MEETING_POINT = 32;  // the company's meeting points
  static constexpr int SAVEI_GET_NEW_STAFF_COUNT = 33;
  static constexpr int SAVEI_GET_MEETING_COUNT = 34;
  static constexpr int SAVEI_GET_MONEY_COUNT = 35;
  static constexpr int SAVEI_GET_COIN_COUNT = 36;
  static constexpr int SAVEI_TICKET = 37;
  static constexpr int SAVEI_YEAR = 38;
  static constexpr int SAVEI_MONTH = 39;
  static constexpr int SAVEI_WEEK = 40;
  static constexpr int SAVEI_TIME = 41;
  static constexpr int SAVEI_PROPOSAL_LIST_SORT_ORDER = 42;
  static constexpr int SAVEI_BEST_REVIEW = 43;
  static constexpr int SAVEI_BEST_WEEKLY_RANK = 44;
  static constexpr int SAVEI_IDEA_LIST_SORT_ORDER = 45;
  static constexpr int SAVEI_SALE_TASK_DOWNLOADS_LEVEL = 46;  // + task type
  static constexpr int SAVEI_SALE_TASK_GENRE_RANK_LEVEL = 47;
  static constexpr int SAVEI_SALE_TASK_PROCEEDS_LEVEL = 48;
  static constexpr int SAVEI_SALE_TASK_REVIEW_LEVEL = 49;
  static constexpr int SAVEI_SALE_TASK_WEEKLY_RANK_LEVEL = 50;
  static constexpr int SAVEI_DEVELOP_ROOM = 51;
  static constexpr int SAVEI_AVATAR_SAVEDATA_VERSION = 53;
  static constexpr int SAVEI_ITEM_SHOP_LIST_MODE = 54;
  static constexpr int SAVEI_LAST_REINFORCE_TEAM = 55;
  static constexpr int SAVEI_NOTIFICATION_STAMINA = 56;  // + notification type; 0: on
  static constexpr int SAVEI_NOTIFICATION_PLANNING = 57;
  static constexpr int SAVEI_NOTIFICATION_PLATFORM_DEV = 58;
  static constexpr int SAVEI_NOTIFICATION_SCHEDULE = 59;
  static constexpr int SAVEI_NOTIFICATION_ID = 60;
  static constexpr int SAVEI_FRIEND_APPLY_COUNT = 61;
  static constexpr int SAVEI_ITEM_LIST_SORT_ORDER = 62;
  static constexpr int SAVEI_PLANNING_COUNT_TODAY = 63;
  static constexpr int SAVEI_FESTIVAL_DEVELOP_FLAG = 64;
  static constexpr int SAVEI_CURRENT_FESTIVAL_DATA_ID = 65;
  static constexpr int SAVEI_GIFT_CANCEL_COUNT = 66;
  static constexpr int SAVEI_RELEASE_PROCCESS_STEP = 67;
  static constexpr int SAVEI_SCREEN_SHOT_NUM = 69;
  static constexpr int SAVEI_FENRO_VIERSION = 70;       // 1: the screenshot entries are valid
  static constexpr int SAVEI_ADDED_INIT_COIN_LOG = 71;  // 1 until the first coins stand in the coin history
  static constexpr int SAVEI_END = 72;
  // Bits of SAVEI_FLAG
  static constexpr int FLAG_EXPL_CUSTOMER_FOLLOW = 1024, FLAG_RANK_UP_GIFT_SENT = 2048;

  // Its longs
  static constexpr int SAVEL_MONEY = 0;
  static constexpr int SAVEL_DOWNLOADS_MAX = 1;
  static constexpr int SAVEL_MONEY_MAX = 2;
  static constexpr int SAVEL_TOTAL_USERS_NUM_0 = 3;  // + id of the platform content
  static constexpr int SAVEL_TOTAL_USERS_NUM_19 = 22;
  static constexpr int SAVEL_BEST_PROCEEDS = 23;
  static constexpr int SAVEL_PLANNING_LAST_TIME = 24;
  static constexpr int SAVEL_SPECIAL_CHALLENGE_LAST_TIME = 25;
  static constexpr int SAVEL_SCREEN_SHOT_TIME = 29;
  static constexpr int SAVEL_END = 30;

  // Its string and nested property
  static constexpr int SAVES_NAME = 0, SAVES_END = 1;
  static constexpr int SAVEP_EVENT_NUM = 0, SAVEP_END = 1;

  // Its byte arrays
  static constexpr int SAVEB_PLAYER = 0;
  static constexpr int SAVEB_ROOMS = 1;
  static constexpr int SAVEB_SCHEDULE = 2;
  static constexpr int SAVEB_HARDWARE = 3;
  static constexpr int SAVEB_IDEA = 4;
  static constexpr int SAVEB_ITEM = 5;
  static constexpr int SAVEB_TROPHY = 6;
  static constexpr int SAVEB_MANAGEMENT = 7;
  static constexpr int SAVEB_PLATFORM = 8;
  static constexpr int SAVEB_FURNITURE = 9;
  static constexpr int SAVEB_PLATFORM_CONTENT = 10;
  static constexpr int SAVEB_COMPANY = 11;
  static constexpr int SAVEB_PRIZE = 12;
  static constexpr int SAVEB_PROPOSAL = 13;
  static constexpr int SAVEB_EVENT = 14;
  static constexpr int SAVEB_AREA = 15;
  static constexpr int SAVEB_AWARD = 16;
  static constexpr int SAVEB_AVATAR_EVENT = 17;
  static constexpr int SAVEB_POPUP = 18;
  static constexpr int SAVEB_PROFILE = 19;
  static constexpr int SAVEB_NUVRA_SERVICE = 20;
  static constexpr int SAVEB_INSTALL = 21;
  static constexpr int SAVEB_STAFF = 22;
  static constexpr int SAVEB_HELPER = 23;
  static constexpr int SAVEB_MAIL = 24;
  static constexpr int SAVEB_MAIL_DATA = 25;
  static constexpr int SAVEB_COMPANY_LIST = 26;
  static constexpr int SAVEB_FRIEND_COMPANY_LIST = 27;
  static constexpr int SAVEB_END = 28;
};

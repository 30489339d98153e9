/*
 * Declares numbers that get their values from a table and then read like ints. Each BalanceNumber
 * enters its row name and address in a registry when it is constructed, which for the members of
 * Balance happens during static initialization. BalanceNumber::Load later matches the table's rows
 * with that registry and stores the values. Until then a conversion to int throws
 * std::bad_optional_access, so the initializer of another static can't use one. A constant and its
 * row have to be added, renamed or removed together, because Load rejects a mismatch on either
 * side.
 */
#pragma once

#include <array>
#include <optional>

#include "base/Array.h"

/// A number of assets/xls/balance.tsv, which explains it. It is used like an int.
class BalanceNumber {
 public:
  // Registers this object under the name, which must equal the first column of its row exactly.
  // The name must also be unique: a second number with the same name would take over the entry,
  // and the first would never get a value.
  explicit BalanceNumber(const char* name);
  // The registry points at this very object, so a copy would be unknown to Load and miss its
  // value. This is also why auto n = Balance::COIN_MAX_NUM doesn't compile; declare n as int to
  // take the value.
  BalanceNumber(const BalanceNumber&) = delete;
  BalanceNumber& operator=(const BalanceNumber&) = delete;

  /// Throws before the tables are loaded.
  operator int() const { return value_.value(); }

  /// Gives every number its value. Throws when one has no row or a row has no number; `row` follows the one being read.
  static void Load(const Array<std::string>& lines, int& row);

 private:
  // Empty until Load reaches the row, which keeps a number that has no value yet apart from a real
  // 0. A later Load overwrites it.
  std::optional<int> value_;
};

/// The prices, limits and rewards that shape the balance, by the names of their rows.
struct Balance {
  // The constants are inline, so all sources that include this header share one object and each
  // name is registered once. The arrays work although a BalanceNumber can't be copied: their
  // elements are constructed in place, so the registered addresses are those of the elements.
  // FLOOR_PLUS_COSTS begins with the third floor at index 0, so the fourth is index 1 and the
  // fifth or any higher one is index 2.
  static inline BalanceNumber MONEY_DEFAULT{"MONEY_DEFAULT"};
  static inline BalanceNumber COIN_DEFAULT_NUM{"COIN_DEFAULT_NUM"};
  static inline BalanceNumber COIN_MAX_NUM{"COIN_MAX_NUM"};
  static inline BalanceNumber MONEY_BY_ONE_COIN{"MONEY_BY_ONE_COIN"};
  static inline BalanceNumber STAMINA_DEFAULT{"STAMINA_DEFAULT"};
  static inline BalanceNumber STAMINA_MAX{"STAMINA_MAX"};
  static inline BalanceNumber RECOVER_STAMINA_TIME{"RECOVER_STAMINA_TIME"};
  static inline BalanceNumber RECOVER_STAMINA_COIN_NUM{"RECOVER_STAMINA_COIN_NUM"};
  static inline BalanceNumber OUTSOURCING_USE_STAMINA{"OUTSOURCING_USE_STAMINA"};
  static inline BalanceNumber SEARCH_MEETING_FRIEND_STAMINA{"SEARCH_MEETING_FRIEND_STAMINA"};
  static inline BalanceNumber SEARCH_OUTSOURCING_FRIEND_STAMINA{"SEARCH_OUTSOURCING_FRIEND_STAMINA"};
  static inline BalanceNumber SEND_MAIL_STAMINA{"SEND_MAIL_STAMINA"};
  /// By the rank of the genre.
  static inline std::array REDEBUG_STAMINA_COSTS{
      BalanceNumber("REDEBUG_STAMINA_COST_0"), BalanceNumber("REDEBUG_STAMINA_COST_1"),
      BalanceNumber("REDEBUG_STAMINA_COST_2"), BalanceNumber("REDEBUG_STAMINA_COST_3"),
      BalanceNumber("REDEBUG_STAMINA_COST_4"), BalanceNumber("REDEBUG_STAMINA_COST_5")};
  static inline BalanceNumber MEETING_POINT_DEFAULT{"MEETING_POINT_DEFAULT"};
  static inline BalanceNumber MEETING_POINT_MAX{"MEETING_POINT_MAX"};
  static inline BalanceNumber MEETING_POINT_GAUGE_MAX{"MEETING_POINT_GAUGE_MAX"};
  static inline BalanceNumber MEETING_COIN_NUM{"MEETING_COIN_NUM"};
  static inline BalanceNumber MEETING_IDEA_GET_NUM{"MEETING_IDEA_GET_NUM"};
  static inline BalanceNumber FRIEND_MEETING_REVIVAL_TIME{"FRIEND_MEETING_REVIVAL_TIME"};
  static inline BalanceNumber FRIEND_MEETING_BONUS_POINT{"FRIEND_MEETING_BONUS_POINT"};
  static inline BalanceNumber FRIEND_OUTSOURCING_BONUS_POINT{"FRIEND_OUTSOURCING_BONUS_POINT"};
  static inline BalanceNumber ITEM_CAPACITY_DEFAULT{"ITEM_CAPACITY_DEFAULT"};
  static inline BalanceNumber ITEM_CAPACITY_MAX{"ITEM_CAPACITY_MAX"};
  static inline BalanceNumber EXPAND_ITEM_CAPACITY_NUM{"EXPAND_ITEM_CAPACITY_NUM"};
  static inline BalanceNumber EXPAND_ITEM_CAPACITY_COIN_NUM{"EXPAND_ITEM_CAPACITY_COIN_NUM"};
  static inline BalanceNumber IDEA_CAPACITY_DEFAULT{"IDEA_CAPACITY_DEFAULT"};
  static inline BalanceNumber GENRE_PLUS_NUM_BY_BUY{"GENRE_PLUS_NUM_BY_BUY"};
  static inline BalanceNumber REPLACEMENT_COST{"REPLACEMENT_COST"};
  static inline BalanceNumber DEFAULT_SPEED_DEVELOP_NUM{"DEFAULT_SPEED_DEVELOP_NUM"};
  static inline BalanceNumber SPEED_DEVELOP_COIN_NUM{"SPEED_DEVELOP_COIN_NUM"};
  static inline BalanceNumber SPEED_DEVELOP_CHARGES{"SPEED_DEVELOP_CHARGES"};
  static inline BalanceNumber SPEED_DEVELOP_RATE{"SPEED_DEVELOP_RATE"};
  static inline BalanceNumber PROPOSAL_STOCK_MAX{"PROPOSAL_STOCK_MAX"};
  static inline BalanceNumber PLATFORM_KNOWLEDGE_EFFECT_RATE{"PLATFORM_KNOWLEDGE_EFFECT_RATE"};
  static inline BalanceNumber GAMES_PER_AWARDS{"GAMES_PER_AWARDS"};
  static inline BalanceNumber REQUIRE_GIFT_FLOOR{"REQUIRE_GIFT_FLOOR"};
  static inline BalanceNumber GIFT_CHANCE_RANK_STEP{"GIFT_CHANCE_RANK_STEP"};
  /// What the third floor, the fourth and all later ones cost on top of their design.
  static inline std::array FLOOR_PLUS_COSTS{BalanceNumber("FLOOR_PLUS_COST_3"), BalanceNumber("FLOOR_PLUS_COST_4"),
                                            BalanceNumber("FLOOR_PLUS_COST_5")};
  static inline BalanceNumber UPGRADE_BASE_COST{"UPGRADE_BASE_COST"};
  static inline BalanceNumber HELPER_COST_MIN{"HELPER_COST_MIN"};
  static inline BalanceNumber LOGIN_COINS_PER_DAY{"LOGIN_COINS_PER_DAY"};
  static inline BalanceNumber LOGIN_COINS_MAX{"LOGIN_COINS_MAX"};
  static inline BalanceNumber SCREEN_SHOT_COINS{"SCREEN_SHOT_COINS"};
  static inline BalanceNumber REVIEW_COINS{"REVIEW_COINS"};
  static inline BalanceNumber RANKING_ENTRY_POINTS{"RANKING_ENTRY_POINTS"};
  static inline BalanceNumber RANKING_RISE_POINTS{"RANKING_RISE_POINTS"};
  static inline BalanceNumber HISTORY_EXP{"HISTORY_EXP"};
  static inline BalanceNumber SCHEDULE_MINUTES_PER_COIN{"SCHEDULE_MINUTES_PER_COIN"};
  static inline BalanceNumber UPDATE_PUBLISH_GAME_REPORT_INTERVAL{"UPDATE_PUBLISH_GAME_REPORT_INTERVAL"};
  static inline BalanceNumber SPECIAL_DEVELOP_COST_RATE{"SPECIAL_DEVELOP_COST_RATE"};
  static inline BalanceNumber SALE_DAY_PERCENT{"SALE_DAY_PERCENT"};
  static inline BalanceNumber SELL_PRICE_DIVISOR{"SELL_PRICE_DIVISOR"};
  static inline BalanceNumber IDEA_PRESENT_CARDS{"IDEA_PRESENT_CARDS"};
  static inline BalanceNumber IDEA_PRESENT_COINS{"IDEA_PRESENT_COINS"};
};

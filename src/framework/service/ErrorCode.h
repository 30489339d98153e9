/*
 * Numbers the reasons for a refusal as plain ints, to compare with what Http::GetErrorCode
 * returns. The ranges keep subjects apart: 1 to 11 general, from 100 DB, from 200 friends, 210
 * gifts. 0 is none of them; GetErrorCode also gives it when nothing was ever sent.
 */
#pragma once

/// Why the game service refuses a request, as Http::GetErrorCode tells it.
struct ErrorCode {
  static constexpr int ERROR_NG = 1, ERROR_MAINTENANCE = 2, ERROR_CHECK_SUM = 3, ERROR_VERSIONUP = 4,
                       ERROR_PARAM_MISSING = 5, ERROR_PARAM_NG = 6, ERROR_USER_AGENT = 7, ERROR_SIGNATURE = 8,
                       ERROR_WRITE_FILE = 9, ERROR_READ_FILE = 10, ERROR_MAKE_DIR = 11;
  static constexpr int ERROR_DB_CONNECT = 100, ERROR_DB_TRANSACTION = 101, ERROR_DB_COMMIT = 102,
                       ERROR_DB_ROLLBACK = 103, ERROR_DB_QUERY = 104;
  static constexpr int ERROR_FRIEND_FULL = 200, ERROR_FRIEND_APPLY_FULL = 201, ERROR_FRIEND_ALREADY_APPLY = 202,
                       ERROR_FRIEND_ALREADY_FRIEND = 203, ERROR_FRIEND_SEARCH_NOT_FOUND = 204,
                       ERROR_FRIEND_FAILE_APPROBE = 205, ERROR_FRIEND_CONNECTION = 206;
  static constexpr int ERROR_GIFT_NOT_FOUND = 210;
};

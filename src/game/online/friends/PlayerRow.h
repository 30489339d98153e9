#pragma once

#include <array>
#include <initializer_list>
#include <string>

#include "base/Array.h"
#include "framework/service/GameDataRecord.h"

/// A player's row of the service's shared table, with the columns as this game uses them.
class PlayerRow : public GameDataRecord {
 public:
  // Written by the owner
  static constexpr const char *COMPANY_NAME = "s0", *PRESIDENT_LEVEL = "v0", *RANK = "v8", *PROFILE = "d0";
  static constexpr const char *FORMAT = "v1", *IS_ALIVE = "is_alive";
  // Added to by friends, and cleared by the owner
  static constexpr const char *MEETING_FAVOURS = "v2", *OUTSOURCING_FAVOURS = "v3", *MAIL_COUNT = "v4", *MAILS = "m0";
  /// Each holds a Player::GIFT_STATE. A friend fills the first empty one.
  static constexpr std::array<const char*, 3> GIFTS{"v5", "v6", "v7"};
  // The service's own
  static constexpr const char *NICKNAME = "t_user.name", *BAN = "ban";

  /// Rows of an older format are not offered as strangers.
  static constexpr int CURRENT_FORMAT = 2;

  /// `columns` are asked for.
  PlayerRow(int friendId, int number, std::initializer_list<const char*> columns = {});
  explicit PlayerRow(const GameDataRecord& record) : GameDataRecord(record) {}

  void Increment(const std::string& column) { Add(column, column + "+1"); }
  // 0 and empty for a column that did not come
  int NumberIn(const std::string& column) const;
  std::string TextIn(const std::string& column) const { return GetString(column).value_or(""); }
  Array<int> Gifts() const;

  // On a worker. A failed request throws.
  /// Unless the client is logged in already.
  static void LogIn();
  /// Writes what was set, and answers with what was asked for.
  PlayerRow Send() const;
  /// In one request. Rows that the service doesn't have are left out.
  static Array<PlayerRow> Fetch(const Array<PlayerRow>& rows);
};

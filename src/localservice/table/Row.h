#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <tuple>

namespace localservice {

/// What the game keeps in the columns of a player's main row.
struct Column {
  static constexpr const char *COMPANY = "s0", *LEVEL = "v0", *EDITION = "v1", *RANK = "v8", *PROFILE = "d0";
  static constexpr const char *MEETING_FAVOURS = "v2", *JOB_FAVOURS = "v3", *MAIL_COUNT = "v4", *MAIL = "m0";
  static constexpr std::array<const char*, 3> GIFTS = {"v5", "v6", "v7"};
  static constexpr const char* IS_ALIVE = "is_alive";
  // The service's own, in every row
  static constexpr const char *FRIEND_ID = "friendid", *NUMBER = "number", *PRODUCT = "pid", *BAN = "ban",
                              *HAS_NICKNAME = "reg_friend", *COUNTRY = "country", *NICKNAME = "t_user.name";
};

/// A row of the shared table. Numbers are decimal texts, texts have no quotes, data keep their flag byte.
class Row {
 public:
  std::optional<std::string> Get(const std::string& column) const;
  /// 0 for null.
  std::int64_t Number(const std::string& column) const;
  void Set(const std::string& column, std::string value) { values_[column] = std::move(value); }
  void Set(const std::string& column, std::int64_t value) { Set(column, std::to_string(value)); }
  void Append(const std::string& column, const std::string& value) { values_[column] += value; }

  /// Takes a value as the client writes it; see GameDataColumns. It is only ever read as data: a number may also be
  /// "column+n" or "column-n", and anything else throws Refusal or FormatException. The service's own columns stay.
  void Write(const std::string& column, const std::optional<std::string>& value, std::int64_t now);
  /// The text within single quotes; throws Refusal for any other.
  static std::string Unquote(const std::string& quoted);

  static auto Fields(auto& self) { return std::tie(self.values_); }
  bool operator==(const Row&) const = default;

 private:
  std::int64_t Evaluate(const std::string& column, std::string_view value) const;

  std::map<std::string, std::string> values_;  // without those that are null
};

}  // namespace localservice

#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Array.h"

/// The kinds of the shared table's columns, and the forms in which the service keeps their values:
///   text    in single quotes, with those inside doubled; it comes back without them
///   data    the byte 1 and the compressed bytes when those are shorter, else the byte 0 and the bytes
///   number  a decimal text, as it is
class GameDataColumns {
 public:
  static constexpr std::string_view GAME_TABLE = "t_gamedata", USER_TABLE = "t_user";
  enum class Type { None = -1, Number, Text, Data };

  static Type GetColumnType(std::string_view table, std::string_view column);
  static std::optional<Bytes> ToDBValue(std::string_view table, std::string_view column,
                                        const std::optional<Bytes>& value);
  static std::optional<Bytes> FromDBValue(std::string_view table, std::string_view column,
                                          const std::optional<Bytes>& value);

  /// A list of columns without its blanks.
  static std::string CorrectGetGameData(std::string_view get);
  /// A list of terms without its blanks, and with the values of text columns in quotes.
  static std::string CorrectWhereGameData(std::string_view where);
};

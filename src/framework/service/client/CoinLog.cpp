/*
 * Adds up coin changes into rows and writes these as integers. AddChange splits a change into
 * parts that fit an int32, and begins a row when the day changes or the last row has no room. Only
 * the last row is tried, so the log has to be in order of time for a day's changes to come
 * together.
 */
#include "framework/service/client/CoinLog.h"

#include <algorithm>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/time/JCalendar.h"

namespace {

/// A row holds less than this, unless it is a single part.
constexpr std::int64_t ROW_LIMIT = 1'000'000'000;

struct CoinRow {
  bool Takes(const CoinRow& part) const {
    return day == part.day && gained + part.gained < ROW_LIMIT && lost + part.lost < ROW_LIMIT;
  }

  std::int64_t time = 0;
  int day = 0;
  std::int64_t gained = 0, lost = 0;
};

void AddChange(Array<CoinRow>& rows, const CoinChange& entry, int day) {
  for (std::int64_t rest = entry.change; rest != 0;) {
    // 2,500,000,000 coins become parts of 1,000,000,000, 1,000,000,000 and 500,000,000 in three
    // rows, as a full row takes no more; a change of 0 makes no row.
    const std::int64_t coins = std::clamp(rest, -ROW_LIMIT, ROW_LIMIT);
    const CoinRow part{entry.time, day, coins > 0 ? coins : 0, coins < 0 ? -coins : 0};
    rest -= coins;
    if (rows.empty() || !rows.back().Takes(part)) rows.push_back({entry.time, day});
    rows.back().gained += part.gained;
    rows.back().lost += part.lost;
  }
}

}  // namespace

Bytes service::SummariseCoinLog(const Array<CoinChange>& log, std::int64_t after) {
  JCalendar tokyo(JTimeZone("Asia/Tokyo"));
  Array<CoinRow> rows;
  for (const CoinChange& entry : log) {
    if (entry.time <= after) continue;
    tokyo.SetTimeInMillis(entry.time);
    // The year keeps equal days of different years apart: 31 January 2024 is 2024031.
    AddChange(rows, entry, tokyo.Get(JCalendar::YEAR) * 1000 + tokyo.Get(JCalendar::DAY_OF_YEAR));
  }
  ByteArrayOutputStream body;
  for (const CoinRow& row : rows) {
    for (const std::int64_t value : {row.time / 1000, row.gained, row.lost}) {
      StreamUtil::WriteInt(body, static_cast<int>(value));
    }
  }
  return std::move(body).ToByteArray();
}

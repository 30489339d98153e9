#pragma once

#include <cstdint>

#include "base/Array.h"
#include "framework/service/ServiceRecords.h"

namespace service {

/// The changes later than `after`, summed up by days in Tokyo. Each row is three big-endian int32: the time of its
/// first change in seconds, the coins gained and the coins lost. A day with very many coins takes several rows.
Bytes SummariseCoinLog(const Array<CoinChange>& log, std::int64_t after);

}  // namespace service

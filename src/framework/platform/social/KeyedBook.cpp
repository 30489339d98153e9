/*
 * Logs failed lookups, as in "Leaderboard.GetKey( 7 )    [ERROR]Flag Disable".
 */
#include "framework/platform/social/KeyedBook.h"

#include "framework/runtime/Log.h"

void LogMissingKey(const std::string& book, int id, const std::string& reason) {
  Log::Info(book + ".GetKey( " + std::to_string(id) + " )    [ERROR]" + reason);
}

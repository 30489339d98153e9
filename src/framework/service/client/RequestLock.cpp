/*
 * Takes the lock by polling try_lock through Host, 10 ms apart.
 */
#include "framework/service/client/RequestLock.h"

#include "framework/runtime/Host.h"

void RequestLock::lock() {
  constexpr int pollMillis = 10;
  Host::Get().Wait([this] { return try_lock(); }, pollMillis, 0);
}

#pragma once

#include <cstdint>
#include <functional>

#include "framework/app/IApplication.h"

/// Runs `action` on the UI thread in a later pass, also when it is called there.
inline void PostLater(std::function<void()> action, std::int64_t delayMillis = 0) {
  IApplication::GetCurrentApp().GetHandler().PostDelayed(std::move(action), delayMillis);
}

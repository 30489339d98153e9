#pragma once

#include <atomic>

namespace engine {

/// True while the frame loop of a paused or minimised game sleeps. Workers that poll should slow down too.
inline std::atomic<bool> isIdle = false;

}  // namespace engine

#pragma once

#include <limits>

/// Counts an update or a drawing. The counter begins anew before it would turn negative.
constexpr void CountUp(int& counter) { counter = (counter + 1) % std::numeric_limits<int>::max(); }

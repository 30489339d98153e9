/*
 * Solves throws over level ground, takes whole powers and roots, sorts arrays and rasterizes
 * lines. The functions keep no state. The three throw formulas are one equation, distance = speed²
 * * sin(2 * angle) / gravity, solved for different unknowns. The sorts change the caller's array
 * in place.
 */
#include "framework/runtime/math/NuvraMath.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "framework/runtime/containers/ArrayUtil.h"
#include "framework/runtime/math/FastMath.h"

float NuvraMath::GetArrivalAngle(float speed, float gravity, float distance) {
  const float sine = gravity * distance / (speed * speed);
  // Asin gives twice the angle, so of the two possible throws this is the flatter one. Speed 10,
  // gravity 10 and distance 5 give a sine of 0.5 and 15 degrees.
  return sine > 1 ? NAN : FastMath::Asin(sine) / 2;
}

float NuvraMath::GetArrivalDistance(float speed, float gravity, float angle) {
  return 2 * (FastMath::Cos(angle) * speed) * (FastMath::Sin(angle) * speed) / gravity;
}

float NuvraMath::GetArrivalSpeed(float gravity, float angle, float distance) {
  return std::sqrt(distance / (FastMath::Sin(2 * angle) / gravity));
}

int NuvraMath::Pow(int x, int y) {
  int power = 1;
  for (; y >= 1; --y) power *= x;
  return power;
}

std::int64_t NuvraMath::Sqrt(std::int64_t c) {
  if (c <= 0) return 0;
  const auto square = [](std::int64_t root) {
    // Unsigned, because the square of root + 1 can pass the largest int64 when c is close to it.
    return static_cast<std::uint64_t>(root) * static_cast<std::uint64_t>(root);
  };
  const auto value = static_cast<std::uint64_t>(c);
  std::int64_t root = ToLong(std::sqrt(static_cast<double>(c)));
  if (square(root) > value) --root;  // a double rounds large numbers
  // For 8 the root is 2, and 3 * 3 - 1 <= 8 lifts it to 3; for 7 it stays 2.
  return square(root + 1) - 1 <= value ? root + 1 : root;
}

float NuvraMath::Cbrt(float c) { return static_cast<float>(std::cbrt(static_cast<double>(c))); }

void NuvraMath::Sort(Array<int>& list) { std::ranges::sort(list); }

void NuvraMath::QuickSort(Array<Array<int>>& data, int first, int last, int target) {
  const auto byTarget = [=](const Array<int>& a, const Array<int>& b) { return a[target] <=> b[target]; };
  // ArrayUtil takes a start and a count. The test also covers an empty array, for which QSort
  // passes a `last` of -1.
  if (first < last) ArrayUtil::QuickSort(data, first, last - first + 1, byTarget);
}

Array<Array<int>> NuvraMath::QSort(Array<Array<int>>& data, int target, bool ascending) {
  QuickSort(data, 0, data.Length() - 1, target);
  Array<Array<int>> rows = data;
  if (!ascending) std::ranges::reverse(rows);
  return rows;
}

Array<Point> NuvraMath::GetLine(int x1, int y1, int x2, int y2, bool* isXInc) {
  const int width = std::abs(x2 - x1), height = std::abs(y2 - y1);
  const Point stepX(x1 <= x2 ? 1 : -1, 0), stepY(0, y1 <= y2 ? 1 : -1);
  const bool flat = width >= height;
  if (isXInc) *isXInc = flat;

  // Every step goes along the longer side; the error tells when to take one of the shorter side with it.
  const int longer = std::max(width, height), shorter = std::min(width, height);
  const Point &always = flat ? stepX : stepY, &sometimes = flat ? stepY : stepX;
  Array<Point> line{{x1, y1}};
  // From (0, 0) to (3, 1) the error starts at -1 and is 1 at the second step, which gives (0, 0),
  // (1, 0), (2, 1), (3, 1). Equal end points give a single point.
  for (int i = 0, error = 2 * shorter - longer; i < longer; ++i) {
    Point next = line.back() + always;
    if (error >= 0) {
      next += sometimes;
      error -= 2 * longer;
    }
    error += 2 * shorter;
    line.push_back(next);
  }
  return line;
}

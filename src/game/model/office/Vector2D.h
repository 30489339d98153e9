/*
 * Holds plain int and float pairs that start at zero and work in constant expressions; the int
 * pair can also be compared and added.
 */
#pragma once

/// A tile index or a point in pixels.
struct Vector2D {
  int x = 0, y = 0;

  constexpr Vector2D() = default;
  constexpr Vector2D(int x, int y) : x(x), y(y) {}
  constexpr bool operator==(const Vector2D&) const = default;
  constexpr Vector2D operator+(Vector2D other) const { return {x + other.x, y + other.y}; }
};

struct VecF2D {
  float x = 0, y = 0;

  constexpr VecF2D() = default;
  constexpr VecF2D(float x, float y) : x(x), y(y) {}
};

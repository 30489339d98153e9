/*
 * Converts colors between byte channels, the engine's float parts and text; integers are clamped,
 * so 300 is stored as 255.
 */
#include "framework/runtime/Color.h"

#include <algorithm>

#include "base/Numbers.h"

namespace {

std::uint8_t Channel(int value) { return static_cast<std::uint8_t>(std::clamp(value, 0, 255)); }

// The small addition lifts products that float division left just under a whole number, so that a
// channel survives GetColor and the way back.
int FromPart(float part) { return ToInt(part * 255 + 0.001f); }

}  // namespace

Color::Color(int r, int g, int b, int a) : A(Channel(a)), R(Channel(r)), G(Channel(g)), B(Channel(b)) {}

Color::Color(const engine::Color& color)
    : Color(FromPart(color.r), FromPart(color.g), FromPart(color.b), FromPart(color.a)) {}

engine::Color Color::GetColor() const {
  return {static_cast<float>(R) / 255, static_cast<float>(G) / 255, static_cast<float>(B) / 255,
          static_cast<float>(A) / 255};
}

std::string Color::ToString() const {
  return "ARGB(" + std::to_string(A) + "," + std::to_string(R) + "," + std::to_string(G) + "," + std::to_string(B) +
         ")";
}

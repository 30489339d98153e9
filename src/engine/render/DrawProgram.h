#pragma once

#include "engine/render/DrawBatch.h"

namespace engine {

/// Which sources occur in a draw, as bits 1 << Source.
using SourceSet = unsigned;
constexpr SourceSet Only(Source source) { return 1u << static_cast<int>(source); }
constexpr bool UsesPicture(SourceSet sources) {
  return (sources & (Only(Source::Picture) | Only(Source::SolidPicture))) != 0;
}

/// Makes the program for these sources and this paint current.
void UseProgram(SourceSet sources, const Paint& paint, const Mat4& transform);

}  // namespace engine

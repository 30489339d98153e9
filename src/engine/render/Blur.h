#pragma once

#include <memory>

#include "engine/render/Camera.h"

namespace engine {

/// Softens a picture: `iterations` passes over a quarter of its size, each reaching `blurSpread` pixels further.
class Blur : public PostEffect {
 public:
  void Apply(RenderTexture& picture) override;

  int iterations = 1;
  float blurSpread = 1;

 private:
  std::unique_ptr<RenderTexture> quarter_[2];
};

}  // namespace engine

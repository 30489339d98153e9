#pragma once

#include <memory>

#include "base/Ref.h"

class Offscreen;
namespace engine {
class Blur;
}

/// Blurs the office's off-screen picture behind a sub-screen: a few blurred frames leave a blurred still.
class BlurEffect {
 public:
  static constexpr int BLUR_FRAME_COUNT = 5;

  explicit BlurEffect(const Ref<Offscreen>& offscreen) { Init(offscreen); }
  void Init(const Ref<Offscreen>& offscreen);

  /// The picture is sharp again: the next Update starts a new run.
  void Reset();
  void Update();
  void Stop();
  void Dispose();

 private:
  std::weak_ptr<Offscreen> offscreen_;
  std::shared_ptr<engine::Blur> blur_;
  int frame_ = -1;  // -1: a run is due
};

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/Ref.h"
#include "framework/resources/Font.h"

class Balloon;
class Offscreen;
class SurfaceBase;
class TouchComponent;

/// Texts, balloons and touch areas that were drawn into an off-screen picture. They keep their sharpness and their place
/// on the screen because they are drawn (and registered) whenever the picture is.
struct RenderTasks {
  struct Text {
    std::string text;
    float x = 0, y = 0;  // pixels of the picture
    int anchor = 0;
    int color = 0;
    Font font;
  };
  struct BalloonTask {
    std::shared_ptr<const Balloon> balloon;
    float x = 0, y = 0;
    Offscreen* offscreen = nullptr;
  };
  struct Touch {
    SurfaceBase* surface = nullptr;
    std::shared_ptr<TouchComponent> component;
  };

  void Clear() {
    texts.clear();
    balloons.clear();
    touches.clear();
  }

  std::vector<Text> texts;
  std::vector<BalloonTask> balloons;
  std::vector<Touch> touches;
};

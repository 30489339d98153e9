#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "framework/resources/Font.h"
#include "framework/runtime/RectF.h"

class Graphics;

/// How a picture is shown: what lies at x, y of it appears at Place(x, y) of the context.
struct ShownPicture {
  RectF target;             // design units of the context
  float left = 0, top = 0;  // the corner that is shown, in pixels of the picture
  float scale = 1;

  engine::Vec2 Place(float x, float y) const { return {target.X + (x - left) * scale, target.Y + (y - top) * scale}; }
};

/// Something that was drawn into a picture but happens wherever the picture is shown: a speech balloon, a touch area.
class RenderTask {
 public:
  virtual ~RenderTask() = default;
  virtual void Show(Graphics& g, const ShownPicture& picture) = 0;
  /// The picture's meshes were drawn under this transform, y up.
  virtual void Transform(const engine::Mat4& /*transform*/) {}
  /// Pixels of the picture that cover a balloon.
  virtual void Mask(const Rect& /*area*/) {}
};

/// What was drawn into a picture and can't lie in its texture. Texts are such because they keep their sharpness so.
struct RenderTasks {
  struct Text {
    std::string text;
    float x = 0, y = 0;  // pixels of the picture, from the top left
    int anchor = 0;
    int color = 0;
    Font font;  // its size in pixels of the picture
  };

  void Clear() {
    texts.clear();
    others.clear();
  }

  std::vector<Text> texts;
  std::vector<std::unique_ptr<RenderTask>> others;
};

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/Ref.h"
#include "engine/render/Geometry.h"
#include "framework/graphics/text/Font.h"
#include "framework/runtime/geometry/RectF.h"

class Graphics;
class SurfaceBase;
struct TouchComponent;

/// How a picture is shown: what lies at x, y of it appears at Place(x, y) of the context.
struct ShownPicture {
  RectF target;             // design units of the context
  float left = 0, top = 0;  // the corner that is shown, in pixels of the picture
  float scale = 1;
  float density = 1;  // pixels of the picture for each of its design units

  engine::Vec2 Place(float x, float y) const { return {target.X + (x - left) * scale, target.Y + (y - top) * scale}; }
};

/// A text that was drawn into a picture. It is drawn over it wherever that is shown, and so keeps its sharpness.
struct TextRenderTask {
  std::string text;
  float x = 0, y = 0;  // pixels of the picture, from the top left
  int anchor = 0;
  int color = 0;
  Font font;  // its size in pixels of the picture
};

/// The same for a speech balloon, of which it holds a copy.
class BalloonRenderTask {
 public:
  virtual ~BalloonRenderTask() = default;
  virtual void Show(Graphics& g, const ShownPicture& picture) = 0;
  /// The picture's meshes were drawn under this transform, y up.
  virtual void Transform(const engine::Mat4& /*transform*/) {}
  /// Pixels of the picture that cover the balloon.
  virtual void Mask(const Rect& /*area*/) {}
};

/// A touch area that follows its picture to where that is shown. Defined with the surfaces.
class TouchTask {
 public:
  /// Scales the component itself, by the surface's ratio.
  TouchTask(SurfaceBase& surface, Ref<TouchComponent> component);
  void Show(const ShownPicture& picture) const;

 private:
  SurfaceBase* surface_;
  Ref<TouchComponent> component_;
};

/// Overlays of a picture: drawing that can't be stored in its texture.
struct RenderTasks {
  void Clear();

  std::vector<TextRenderTask> texts;
  std::vector<std::unique_ptr<BalloonRenderTask>> balloons;
  std::vector<TouchTask> touches;
};

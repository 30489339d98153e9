#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/render/Geometry.h"
#include "engine/render/Texture.h"

namespace engine {

/// Works on a camera's finished picture.
class PostEffect {
 public:
  virtual ~PostEffect() = default;
  virtual void Apply(RenderTexture& picture) = 0;
  bool enabled = true;
};

/// An orthographic view, y up. Once a frame all cameras render in their order, the main one last.
class Camera {
 public:
  /// Shows the screen and clears it to black.
  static Camera& Main();
  /// Called by the player once a frame.
  static void RenderAll();

  explicit Camera(int order, std::optional<Color> clearColor = {});
  ~Camera();
  Camera(const Camera&) = delete;
  Camera& operator=(const Camera&) = delete;

  int PixelWidth() const;
  int PixelHeight() const;
  /// After onPreRender clears depth and stencil, and colour when there is a clear colour; then onPostRender and the
  /// effects run with this camera's target and view. Leaves everything as it was, so that it can be called in the
  /// middle of drawing. Both callbacks may drop the camera or change its target.
  void Render();

  float halfHeight = 1;
  Vec2 position;                          // of the picture's centre
  std::shared_ptr<RenderTexture> target;  // none: the screen
  std::optional<Color> clearColor;        // none: the picture stays under what is drawn
  bool enabled = true;
  std::function<void()> onPreRender, onPostRender;
  std::vector<std::shared_ptr<PostEffect>> effects;

 private:
  RenderTexture& Target() const;
  /// False when that dropped or disabled this camera.
  bool Call(const std::function<void()>& callback);

  int order_;
};

}  // namespace engine

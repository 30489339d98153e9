#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Texture.h"

namespace engine {

/// Works on a camera's finished picture.
class PostEffect {
 public:
  virtual ~PostEffect() = default;
  virtual void Apply(RenderTexture& source, RenderTexture& target) = 0;
  bool enabled = true;
};

/// Softens a picture: `iterations` passes over a quarter of its size, each reaching `spread` pixels further.
class BlurEffect : public PostEffect {
 public:
  void Apply(RenderTexture& source, RenderTexture& target) override;
  int iterations = 3;
  float spread = 0.6f;

 private:
  std::shared_ptr<RenderTexture> half_[2];
};

/// An orthographic view, y up. Each frame all cameras render in their order, the main one last.
class Camera {
 public:
  static Camera& Main();
  /// Lives and renders as long as somebody holds it.
  static std::shared_ptr<Camera> Create(int order);
  /// The main camera's picture is the screen. Called by the player once a frame.
  static void RenderAll();

  Camera(int order);
  ~Camera();
  Camera(const Camera&) = delete;
  Camera& operator=(const Camera&) = delete;

  int PixelWidth() const;
  int PixelHeight() const;
  /// Clears depth and stencil, and colour when there is a clear colour; then onPostRender and the effects run with this
  /// camera's target and view. Leaves everything as it was, so that it can be called in the middle of drawing.
  void Render();

  float halfHeight = 1;
  Vec3 position;
  std::shared_ptr<RenderTexture> target;  // none: the screen
  std::optional<Color> clearColor;
  bool enabled = true;
  std::function<void()> onPostRender;
  std::vector<std::shared_ptr<PostEffect>> effects;

 private:
  int order_;
};

}  // namespace engine

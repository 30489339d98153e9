#include "engine/render/Camera.h"

#include <algorithm>
#include <limits>

#include "engine/Window.h"
#include "engine/render/DrawState.h"

namespace engine {
namespace {

// Meshes reach from 0 to 1,500,000. A little more is shown, so that boxes on the very ends are drawn.
constexpr float NEAR = -1'000, FAR = 1'501'000;

/// In the order in which they render; equal ones as they were made.
std::vector<Camera*>& Cameras() {
  static std::vector<Camera*> cameras;
  return cameras;
}

}  // namespace

Camera& Camera::Main() {
  static Camera camera(std::numeric_limits<int>::max(), Color{0, 0, 0, 1});
  return camera;
}

void Camera::RenderAll() {
  Main();
  // Callbacks may make and drop cameras.
  static std::vector<Camera*> rendering;
  rendering = Cameras();
  for (Camera* camera : rendering) {
    if (std::ranges::count(Cameras(), camera) > 0 && camera->enabled) camera->Render();
  }
}

Camera::Camera(int order, std::optional<Color> clearColor) : clearColor(clearColor), order_(order) {
  const auto place = std::ranges::upper_bound(Cameras(), order, {}, &Camera::order_);
  Cameras().insert(place, this);
}

Camera::~Camera() { std::erase(Cameras(), this); }

RenderTexture& Camera::Target() const {
  if (target) return *target;
  if (!Window::Current()) throw InvalidOperationException("there is no screen to render to");
  return Window::Current()->Surface();
}

int Camera::PixelWidth() const { return Target().Width(); }

int Camera::PixelHeight() const { return Target().Height(); }

bool Camera::Call(const std::function<void()>& callback) {
  // A copy: the callback may destroy its owner.
  if (const std::function<void()> call = callback) call();
  return std::ranges::count(Cameras(), this) > 0 && enabled;
}

void Camera::Render() {
  if (!Call(onPreRender)) return;
  const std::shared_ptr<RenderTexture> kept = target;
  RenderTexture& picture = Target();
  const float halfWidth = halfHeight * static_cast<float>(picture.Width()) / static_cast<float>(picture.Height());
  const DrawScope scope(picture, Mat4::Orthographic(position.x - halfWidth, position.x + halfWidth,
                                                    position.y - halfHeight, position.y + halfHeight, NEAR, FAR));
  ClearFramebuffer(picture.Framebuffer(), clearColor, true);
  const bool stays = Call(onPostRender);
  Flush();
  if (!stays) return;
  for (const std::shared_ptr<PostEffect>& effect : effects) {
    if (effect->enabled) effect->Apply(picture);
  }
}

}  // namespace engine

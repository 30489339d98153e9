#pragma once

#include <chrono>
#include <optional>
#include <span>

#include "engine/render/Draw.h"
#include "engine/render/Material.h"

// Batches all drawing and submits it to OpenGL. For the drawing code of this layer only.
namespace engine {

/// What the colour of a vertex is multiplied with: nothing, the picture, the picture without its transparency, a glyph.
/// Shapes and texts need no picture of their own and so join every batch.
enum class Source { Plain, Picture, SolidPicture, Glyph };

/// The state that draws must share to be merged into one call.
struct Paint {
  explicit Paint(const RenderState& state = {});

  RenderState state;  // fields that don't affect output are normalised
  TextureView picture;
  int sampler = 0;
  Color blendColor;
  float blendAlpha = 0;

  /// The picture as it is now.
  void SetPicture(const Texture& texture);
};

struct BatchVertex {
  Vec3 position;  // -1 to 1 across the viewport
  Vec2 texturePoint;
  Color color;
  float source = 0;
};

/// Adds a line, triangle or quad, by the number of its corners. Sources and texture points are completed here.
void AddToBatch(const Paint& paint, Source source, std::span<BatchVertex> corners);
/// Adds a line (two indexes) or any number of triangles.
void AddToBatch(const Paint& paint, Source source, std::span<BatchVertex> vertices, std::span<const int> indexes);

/// Prepares OpenGL for drawing with one source, into the current target.
void UsePaint(const Paint& paint, Source source, const Mat4& transform);

/// Counts a draw call and the time that its scope spends in OpenGL.
class CountedDraw {
 public:
  explicit CountedDraw(int vertices);
  ~CountedDraw();
  CountedDraw(const CountedDraw&) = delete;
  CountedDraw& operator=(const CountedDraw&) = delete;

 private:
  std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};

/// How the GUI pass draws: blended, over everything.
const Paint& GuiPaint();
/// A textured box of the GUI pass, cut by the current group.
void DrawBox(const Paint& paint, Source source, const Rect& box, const Rect& uv, Color color);

void ClearFramebuffer(unsigned framebuffer, std::optional<Color> color, bool depthAndStencil);

/// Called by Window::Present().
void EndDrawFrame();

}  // namespace engine

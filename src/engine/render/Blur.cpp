/*
 * Blurs a picture in place by shrinking it to a quarter of its width and height, softening the
 * small copy repeatedly and stretching it back. Each step is one Spread() call, which draws a
 * full-target triangle from one texture into another. The two small textures are kept between
 * calls and swap roles after each pass.
 */
#include "engine/render/Blur.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/render/DrawState.h"
#include "engine/render/ShaderProgram.h"

namespace engine {
namespace {

// One triangle that covers the target, made from nothing but the number of the vertex.
constexpr char VERTEX_CODE[] = R"(
out vec2 point;
void main() {
  point = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
  gl_Position = vec4(point * 2.0 - 1.0, 0.0, 1.0);
}
)";

constexpr char FRAGMENT_CODE[] = R"(
uniform sampler2D picture;
uniform vec2 reach;
in vec2 point;
out vec4 result;
void main() {
  result = 0.25 * (texture(picture, point - reach) + texture(picture, point + reach) +
                   texture(picture, point + vec2(reach.x, -reach.y)) + texture(picture, point + vec2(-reach.x, reach.y)));
}
)";

/// Each pixel of `target` becomes the mean of four points of `source`, `pixels` away from its own in both directions.
void Spread(const RenderTexture& source, RenderTexture& target, float pixels) {
  // Created on the first call, since both need a current GL context.
  static ShaderProgram program(VERTEX_CODE, FRAGMENT_CODE, {"reach"});
  static GlName noVertices;
  if (noVertices.Get() == 0) noVertices = GlName(GlName::Kind::VertexArray);

  Paint paint(RenderState{.depthAlways = true, .blend = false});
  paint.picture = source.View();
  paint.sampler = 1;
  const DrawScope scope(target, Mat4());
  const CountedDraw count(3);
  UsePaint(paint, Source::Picture, Mat4());
  program.Use();
  // Converts pixels of the source into texture coordinates: one pixel of a width of 400 is 0.0025.
  // The program has to be in use before its uniform is set.
  glUniform2f(program.Uniform(0), pixels / static_cast<float>(source.Width()),
              pixels / static_cast<float>(source.Height()));
  glBindVertexArray(noVertices.Get());
  // Vertices 0, 1 and 2 land at (-1, -1), (3, -1) and (-1, 3), which encloses the whole target.
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

}  // namespace

void Blur::Apply(RenderTexture& picture) {
  if (!IsPainting()) return;
  // Keeps at least one pixel for pictures smaller than 4.
  const int width = std::max(picture.Width() / 4, 1), height = std::max(picture.Height() / 4, 1);
  for (std::unique_ptr<RenderTexture>& quarter : quarter_) {
    const bool fits = quarter && quarter->Width() == width && quarter->Height() == height;
    if (!fits) quarter = std::make_unique<RenderTexture>(width, height, picture.GetFormat());
  }
  Spread(picture, *quarter_[0], 1);
  for (int i = 0; i < iterations; ++i) {
    // With a blurSpread of 1 the passes reach 0.1, 1.1 and 2.1 pixels. The swap leaves the newest
    // result in quarter_[0].
    Spread(*quarter_[0], *quarter_[1], blurSpread * static_cast<float>(i) + 0.1f);
    std::swap(quarter_[0], quarter_[1]);
  }
  // At distance 0 the four samples coincide, so this just enlarges.
  Spread(*quarter_[0], picture, 0);
}

}  // namespace engine

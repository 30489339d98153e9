/*
 * Chooses and sets up the shader program for a draw. One pair of shader sources is compiled in
 * variants, by the source of the vertices, tinting and alpha test, each on first use. UsePaint
 * calls UseProgram after binding the textures, and UseProgram then fills in the uniforms that the
 * variant reads.
 */
#include "engine/render/DrawProgram.h"

#include <epoxy/gl.h>

#include <array>
#include <memory>

#include "engine/render/ShaderProgram.h"

namespace engine {
namespace {

// `from` is flat because the fragment shader compares it for equality, which interpolated values
// might miss.
constexpr char DRAW_VERTEX_CODE[] = R"(
uniform mat4 transform;
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 texturePoint;
layout(location = 2) in vec4 color;
layout(location = 3) in float source;
out vec2 point;
out vec4 tone;
flat out float from;

void main() {
  gl_Position = transform * vec4(position, 1.0);
  point = texturePoint;
  tone = color;
  from = source;
}
)";

// SOURCE is the only one in the draw, or `from` where they are mixed.
constexpr char DRAW_FRAGMENT_CODE[] = R"(
uniform sampler2D picture, glyphs;
uniform vec4 blendColor;
uniform vec2 visibleAlpha;
in vec2 point;
in vec4 tone;
flat in float from;
out vec4 result;

void main() {
  vec4 texel = vec4(1.0);
  if (SOURCE == PICTURE || SOURCE == SOLID_PICTURE) {
    texel = texture(picture, point);
#ifdef TINT
    texel.rgb = mix(texel.rgb, blendColor.rgb, blendColor.a);
#endif
  } else if (SOURCE == GLYPH) {
    texel.a = texelFetch(glyphs, ivec2(point), 0).r;
  }
  result = texel * tone;
  if (SOURCE == SOLID_PICTURE) result.a = 1.0;
#ifdef ALPHA_TEST
  if (result.a <= visibleAlpha.x || result.a > visibleAlpha.y) discard;
#endif
}
)";

// These are positions in the list of names that ProgramFor passes on, so both must keep the same
// order.
enum Uniform { TRANSFORM, PICTURE, GLYPHS, BLEND_COLOR, VISIBLE_ALPHA };

/// Alpha above the first and up to the second is drawn.
constexpr float VISIBLE_ALPHAS[][2] = {{-1, 2}, {0.00999f, 2}, {0.99f, 2}, {-1, 0.99f}};

/// "0.0" to "3.0" for the only source of a draw, "from" for several.
std::string SourceText(SourceSet sources) {
  for (const Source source : {Source::Plain, Source::Picture, Source::SolidPicture, Source::Glyph}) {
    if (sources == Only(source)) return std::to_string(static_cast<int>(source)) + ".0";
  }
  return "from";
}

ShaderProgram& ProgramFor(SourceSet sources, bool tint, bool alphaTest) {
  static std::array<std::unique_ptr<ShaderProgram>, 36> programs;
  // All mixtures share one program.
  const SourceSet kind = (sources & (sources - 1)) == 0 ? sources : 0;
  // A single source has one bit set, so `sources & (sources - 1)` is 0 and the bit itself is the
  // kind: 1, 2, 4 or 8. Picture with Glyph is 10, and 10 & 9 = 8, so it counts as mixed, kind 0.
  // The highest slot is 8 * 4 + 2 + 1 = 35, hence 36 places; a further source would need more.
  std::unique_ptr<ShaderProgram>& program = programs[kind * 4 + tint * 2 + alphaTest];
  if (!program) {
    std::string defines =
        "#define PICTURE 1.0\n#define SOLID_PICTURE 2.0\n#define GLYPH 3.0\n#define SOURCE " + SourceText(kind) + "\n";
    if (tint) defines += "#define TINT\n";
    if (alphaTest) defines += "#define ALPHA_TEST\n";
    program = std::make_unique<ShaderProgram>(
        DRAW_VERTEX_CODE, defines + DRAW_FRAGMENT_CODE,
        std::vector<std::string>{"transform", "picture", "glyphs", "blendColor", "visibleAlpha"});
  }
  return *program;
}

}  // namespace

void UseProgram(SourceSet sources, const Paint& paint, const Mat4& transform) {
  const bool tint = paint.state.tint, alphaTest = paint.state.alphaTest != AlphaTest::Off;
  ShaderProgram& program = ProgramFor(sources, tint, alphaTest);
  program.Use();
  glUniformMatrix4fv(program.Uniform(TRANSFORM), 1, GL_FALSE, transform.m.data());
  // Units 0 and 1 are those to which UsePaint binds the picture and the glyph atlas.
  glUniform1i(program.Uniform(PICTURE), 0);
  glUniform1i(program.Uniform(GLYPHS), 1);
  if (tint) {
    const Color& color = paint.blendColor;
    glUniform4f(program.Uniform(BLEND_COLOR), color.r, color.g, color.b, paint.blendAlpha);
  }
  if (alphaTest) {
    // The enum value selects the row, so VISIBLE_ALPHAS must follow the order of AlphaTest.
    glUniform2fv(program.Uniform(VISIBLE_ALPHA), 1, VISIBLE_ALPHAS[static_cast<int>(paint.state.alphaTest)]);
  }
}

}  // namespace engine

/*
 * Collects vertices in one shared batch and sends them to OpenGL in as few calls as their state
 * allows. AddToBatch asks JoinsBatch whether a draw fits, flushes the batch if it doesn't, and
 * then appends. Flush passes the batch to SendBatch, which sets up target, textures, state and
 * program through UsePaint before it uploads and draws. The target is looked up only at that
 * moment, so whoever changes it must flush first. EndDrawFrame sends the rest, hands over the
 * statistics and resets the draw state.
 */
#include "engine/render/DrawBatch.h"

#include <epoxy/gl.h>

#include <array>
#include <cmath>
#include <cstddef>
#include <cstdint>

#include "engine/Window.h"
#include "engine/render/DrawProgram.h"
#include "engine/render/DrawState.h"
#include "engine/render/GlyphAtlas.h"

namespace engine {
namespace {

/// Area limit for a call with several sources: each pixel samples all of them, which over a large area costs more than
/// a second call.
constexpr float MAX_MIXED_PIXELS = 25'000;

struct Batch {
  Paint paint;
  SourceSet sources = 0;
  float pixels = 0;  // that it covers
  bool lines = false;
  std::vector<BatchVertex> vertices;
  std::vector<std::uint32_t> indexes;
};
Batch batch;
DrawStatistics frame, lastFrame;
int presentedFrames = 0;

GLenum ToGl(Factor factor) {
  constexpr GLenum FACTORS[] = {GL_ZERO, GL_ONE, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA};
  return FACTORS[static_cast<int>(factor)];
}

void UseBlending(const RenderState& state) {
  if (!state.blend) return glDisable(GL_BLEND);
  glEnable(GL_BLEND);
  // Only the colours can be subtracted; alpha is added in either case.
  glBlendEquationSeparate(state.reverseSubtract ? GL_FUNC_REVERSE_SUBTRACT : GL_FUNC_ADD, GL_FUNC_ADD);
  glBlendFuncSeparate(ToGl(state.sourceColor), ToGl(state.targetColor), ToGl(state.sourceAlpha),
                      ToGl(state.targetAlpha));
}

void UseStencil(const RenderState& state) {
  if (state.stencil == Stencil::Off) return glDisable(GL_STENCIL_TEST);
  const bool write = state.stencil == Stencil::Write;
  glEnable(GL_STENCIL_TEST);
  // Write marks the pixels it draws with stencilValue. The other mode draws only where the stencil
  // isn't 0 and changes nothing there. A pixel that fails the depth test gets no mark.
  glStencilFunc(write ? GL_ALWAYS : GL_NOTEQUAL, write ? state.stencilValue : 0, 0xFF);
  glStencilOp(GL_KEEP, GL_KEEP, write ? GL_REPLACE : GL_KEEP);
}

void UseState(const RenderState& state) {
  UseBlending(state);
  UseStencil(state);
  glColorMask(state.colorWrite, state.colorWrite, state.colorWrite, state.colorWrite);
  // OpenGL writes no depth while the depth test is off. A draw that ignores depth but writes it
  // therefore needs the test on, with GL_ALWAYS.
  if (state.depthAlways && !state.depthWrite) return glDisable(GL_DEPTH_TEST);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(state.depthAlways ? GL_ALWAYS : GL_LEQUAL);
  glDepthMask(state.depthWrite);
}

bool isPainting = true;

void UseTarget() {
  const RenderTexture& target = *CurrentTarget();
  glBindFramebuffer(GL_FRAMEBUFFER, target.Framebuffer());
  glViewport(0, 0, target.Width(), target.Height());
}

/// Samplers by number: bit 0 is smooth, bit 1 repeats.
GLuint Sampler(int number) {
  static std::array<GlName, 4> samplers;
  GlName& sampler = samplers[number];
  if (sampler.Get() == 0) {
    sampler = GlName(GlName::Kind::Sampler);
    const GLint filter = number & 1 ? GL_LINEAR : GL_NEAREST, wrap = number & 2 ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glSamplerParameteri(sampler.Get(), GL_TEXTURE_MIN_FILTER, filter);
    glSamplerParameteri(sampler.Get(), GL_TEXTURE_MAG_FILTER, filter);
    glSamplerParameteri(sampler.Get(), GL_TEXTURE_WRAP_S, wrap);
    glSamplerParameteri(sampler.Get(), GL_TEXTURE_WRAP_T, wrap);
  }
  return sampler.Get();
}

void UseTexture(int unit, GLuint texture, int sampler) {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, texture);
  // A bound sampler overrides the filter and wrap settings of the texture itself, so one texture
  // can be drawn in several ways.
  glBindSampler(unit, Sampler(sampler));
}

void UsePaint(const Paint& paint, SourceSet sources, const Mat4& transform) {
  // Bind the picture last: the other textures may be created on demand, which changes the binding.
  UseTarget();
  if (sources & Only(Source::Glyph)) UseTexture(1, GlyphAtlas::Get().Handle(), 0);
  UseTexture(0, paint.picture.texture, paint.sampler);
  UseState(paint.state);
  if (sources == Only(Source::SolidPicture)) glDisable(GL_BLEND);  // the same, but quicker for large ones
  UseProgram(sources, paint, transform);
}

/// The GPU buffers that every batch is uploaded to.
struct Stream {
  GlName vertexArray{GlName::Kind::VertexArray}, vertices{GlName::Kind::Buffer}, indexes{GlName::Kind::Buffer};

  Stream() {
    struct Attribute {
      GLint size;
      std::size_t offset;
    };
    constexpr Attribute ATTRIBUTES[] = {{3, offsetof(BatchVertex, position)},
                                        {2, offsetof(BatchVertex, texturePoint)},
                                        {4, offsetof(BatchVertex, color)},
                                        {1, offsetof(BatchVertex, source)}};
    // Must come before the loop: glVertexAttribPointer records the vertex buffer bound at that
    // time. The order of ATTRIBUTES gives the locations 0 to 3 that the vertex shader declares.
    Bind();
    GLuint location = 0;
    for (const Attribute& attribute : ATTRIBUTES) {
      glEnableVertexAttribArray(location);
      glVertexAttribPointer(location++, attribute.size, GL_FLOAT, GL_FALSE, sizeof(BatchVertex),
                            reinterpret_cast<const void*>(attribute.offset));
    }
  }

  void Bind() const {
    // The vertex array comes first because the index buffer binding is stored in it.
    glBindVertexArray(vertexArray.Get());
    glBindBuffer(GL_ARRAY_BUFFER, vertices.Get());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexes.Get());
  }
};

void SendBatch() {
  // Declared first, so that the measured time includes the setup and the upload.
  const CountedDraw count(static_cast<int>(batch.vertices.size()));
  static std::optional<Stream> stream;
  if (!stream || stream->vertexArray.Get() == 0) stream.emplace();
  // The positions already lie in -1 to 1, so no transform is left to apply.
  UsePaint(batch.paint, batch.sources, Mat4());
  stream->Bind();
  glBufferData(GL_ARRAY_BUFFER, batch.vertices.size() * sizeof(BatchVertex), batch.vertices.data(), GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, batch.indexes.size() * sizeof(std::uint32_t), batch.indexes.data(),
               GL_STREAM_DRAW);
  glDrawElements(batch.lines ? GL_LINES : GL_TRIANGLES, static_cast<GLsizei>(batch.indexes.size()), GL_UNSIGNED_INT,
                 nullptr);
}

// Estimates the covered pixels from twice the area of each triangle. The viewport is 2 by 2 units,
// so a quad that fills it gives 4 + 4 = 8, and 8 / 8 * width * height is the whole target.
// Overlaps count repeatedly, parts outside the target count too, and lines count as 0.
float CountPixels(std::span<const BatchVertex> vertices, std::span<const int> triangles) {
  float area = 0;
  for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const Vec3 &a = vertices[triangles[i]].position, &b = vertices[triangles[i + 1]].position,
               &c = vertices[triangles[i + 2]].position;
    area += std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y));
  }
  const RenderTexture* const target = CurrentTarget();
  return target ? area / 8 * static_cast<float>(target->Width()) * static_cast<float>(target->Height()) : 0;
}

bool JoinsBatch(const Paint& paint, Source source, float pixels, bool lines) {
  const Paint& open = batch.paint;
  if (lines != batch.lines || !(paint.state == open.state)) return false;
  // Applies only if the batch holds another source than this one. With 20,000 pixels of picture
  // collected, a glyph draw of 6,000 would make 26,000 and starts a new batch.
  if ((batch.sources | Only(source)) != Only(source) && batch.pixels + pixels > MAX_MIXED_PIXELS) return false;
  // The shader reads the blend colour only when tinting, so otherwise a difference doesn't matter.
  if (paint.state.tint && !(paint.blendColor == open.blendColor && paint.blendAlpha == open.blendAlpha)) return false;
  // A call has one texture unit for the picture. Two draws that use a picture must therefore agree
  // on texture and sampler, while plain shapes and glyphs go with any picture.
  return !UsesPicture(Only(source)) || !UsesPicture(batch.sources) ||
         (paint.picture.texture == open.picture.texture && paint.sampler == open.sampler);
}

}  // namespace

// Sets fields that make no difference to the output here to fixed values. States that differ only
// in them then compare equal in JoinsBatch and can share a batch.
Paint::Paint(const RenderState& from) : state(from) {
  state.queue = 0;
  state.texture = state.vertexColor = true;
  if (state.stencil != Stencil::Write) state.stencilValue = 0;
}

void Paint::SetPicture(const Texture& texture) {
  picture = texture.View();
  // Bit 0 asks for smooth filtering and bit 1 for repeating, as Sampler() reads them: a smooth,
  // repeating texture gets 3.
  sampler = (texture.GetFilter() != Filter::Point && !texture.IsHalved() ? 1 : 0) | (texture.Repeats() ? 2 : 0);
}

void AddToBatch(const Paint& paint, Source source, std::span<BatchVertex> corners) {
  constexpr int ORDER[] = {0, 1, 2, 0, 2, 3};
  // Two corners take the indexes 0 1, three take 0 1 2, and four take all six, which are the two
  // triangles of a quad.
  AddToBatch(paint, source, corners, std::span(ORDER).first(corners.size() == 4 ? 6 : corners.size()));
}

void AddToBatch(const Paint& paint, Source source, std::span<BatchVertex> vertices, std::span<const int> indexes) {
  const bool lines = indexes.size() == 2;
  const float pixels = CountPixels(vertices, indexes);
  // For an empty batch the answer doesn't matter: Flush returns at once and the paint is taken
  // over below.
  if (!JoinsBatch(paint, source, pixels, lines)) Flush();
  if (batch.vertices.empty()) {
    batch.paint = paint;
    batch.lines = lines;
  }
  const bool usesPicture = UsesPicture(Only(source));
  // A batch opened by a plain shape or glyph has no picture in use yet, so the first draw that
  // needs one supplies it. If one is in use already, JoinsBatch has made sure that it is the same.
  if (usesPicture) {
    batch.paint.picture = paint.picture;
    batch.paint.sampler = paint.sampler;
  }
  batch.sources |= Only(source);
  batch.pixels += pixels;

  const auto first = static_cast<std::uint32_t>(batch.vertices.size());
  // Source and texture point are written into the caller's own vertices, so these must be filled
  // anew before they are added again.
  for (BatchVertex& vertex : vertices) {
    vertex.source = static_cast<float>(source);
    if (usesPicture) vertex.texturePoint = paint.picture.Point(vertex.texturePoint);
    batch.vertices.push_back(vertex);
  }
  // Indexes count from the start of the batch: after 8 collected vertices, a quad's 0 1 2 0 2 3
  // becomes 8 9 10 8 10 11.
  for (const int index : indexes) batch.indexes.push_back(first + static_cast<std::uint32_t>(index));
}

void Flush() {
  if (batch.vertices.empty()) return;
  // Without a target or with painting off the batch is still emptied below, so it can't grow or
  // turn up later.
  if (CurrentTarget() && isPainting) SendBatch();
  batch.vertices.clear();
  batch.indexes.clear();
  batch.sources = 0;
  batch.pixels = 0;
}

void SetPainting(bool on) { isPainting = on; }
bool IsPainting() { return isPainting; }

void UsePaint(const Paint& paint, Source source, const Mat4& transform) { UsePaint(paint, Only(source), transform); }

CountedDraw::CountedDraw(int vertices) {
  ++frame.drawCalls;
  frame.vertices += vertices;
}

// This is time spent on the CPU inside the scope; the GPU may still be working on the call
// afterwards.
CountedDraw::~CountedDraw() {
  frame.driverSeconds += std::chrono::duration<double>(std::chrono::steady_clock::now() - start_).count();
}

void ClearFramebuffer(unsigned framebuffer, std::optional<Color> color, bool depthAndStencil) {
  if (!isPainting) return;
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  if (color) {
    // glClear obeys the write masks, and UseState may have left them off for the last draw. The
    // same holds for the depth mask below.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(color->r, color->g, color->b, color->a);
  }
  glDepthMask(GL_TRUE);
  glClear((color ? GL_COLOR_BUFFER_BIT : 0) | (depthAndStencil ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0));
}

void ClearDepth(float z) {
  // Draws collected so far must still be tested against the old depth.
  Flush();
  if (!CurrentTarget() || !isPainting) return;
  glBindFramebuffer(GL_FRAMEBUFFER, CurrentTarget()->Framebuffer());
  glDepthMask(GL_TRUE);
  // Maps the matrix result from -1 to 1 onto the depth range 0 to 1. Under LoadPixelMatrix, z =
  // -49.5 lies midway between 2 and -101, giving 0 and so a depth of 0.5.
  const float depth = ((CurrentDrawState().matrix.Top() * Vec3{0, 0, z}).z + 1) / 2;
  glClearBufferfv(GL_DEPTH, 0, &depth);
}

void EndDrawFrame() {
  // Comes before the exchange, so that the last batch counts towards the frame it belongs to.
  Flush();
  lastFrame = std::exchange(frame, {});
  ++presentedFrames;
  CurrentDrawState() = DrawState();
  GlName::DeleteReleased();
}

DrawStatistics LastFrameStatistics() { return lastFrame; }
int PresentedFrames() { return presentedFrames; }

}  // namespace engine

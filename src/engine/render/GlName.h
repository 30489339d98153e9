#pragma once

#include <utility>

namespace engine {

/// Owns an OpenGL object. It may be released on any thread and outlive its window: the object itself is deleted by the
/// main thread between frames. For the drawing code of this layer.
class GlName {
 public:
  enum class Kind { Texture, Sampler, Buffer, VertexArray, Framebuffer, Renderbuffer, Program };

  GlName() = default;
  explicit GlName(Kind kind);
  GlName(GlName&& other) noexcept { *this = std::move(other); }
  GlName& operator=(GlName&& other) noexcept;
  ~GlName();

  /// 0 when there is none, or when it belongs to another window than the current one.
  unsigned Get() const;

  static void DeleteReleased();
  /// Tells which OpenGL context is current; 0 is none. What was released in a forgotten one is gone with it.
  static void SetContext(int context);
  static void ForgetContext(int context);

 private:
  Kind kind_ = Kind::Texture;
  unsigned name_ = 0;
  int context_ = 0;
};

}  // namespace engine

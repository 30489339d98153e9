/*
 * Keeps a picture that OpenGL draws into: a framebuffer with a colour texture and a buffer for
 * depth and stencil. Create() makes the three together when a call first needs them, which is why
 * they can come into being in const methods. Copy(), Clear() and Read() call Flush() first, so
 * that draws still waiting in the batch take effect before them.
 */
#include <epoxy/gl.h>

#include "engine/render/DrawBatch.h"
#include "engine/render/Texture.h"

namespace engine {

RenderTexture::RenderTexture(int width, int height, Format format) : Texture(width, height, format) {}

void RenderTexture::Stretch(int width, int height) {
  const int oldWidth = Width(), oldHeight = Height();
  // A bad size throws here, before the framebuffer is touched. Create() reads Width() and
  // Height(), so the new size must be set before Framebuffer() is called.
  SetSize(width, height);
  const GlName old = std::move(framebuffer_);
  // Without a framebuffer there is no picture to carry over, and the next use makes one of the new
  // size.
  if (old.Get() == 0) return;
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, Framebuffer());
  glBindFramebuffer(GL_READ_FRAMEBUFFER, old.Get());
  glBlitFramebuffer(0, 0, oldWidth, oldHeight, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

void RenderTexture::Copy(const RenderTexture& source) {
  if (!IsPainting()) return;
  Flush();
  const GLuint from = source.Framebuffer(), to = Framebuffer();  // making one binds it
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
  glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

TextureView RenderTexture::View() const {
  if (framebuffer_.Get() == 0) Create();
  return {.texture = color_.Get()};
}

unsigned RenderTexture::Framebuffer() const {
  if (framebuffer_.Get() == 0) Create();
  return framebuffer_.Get();
}

void RenderTexture::Create() const {
  framebuffer_ = GlName(GlName::Kind::Framebuffer);
  color_ = GlName(GlName::Kind::Texture);
  depthStencil_ = GlName(GlName::Kind::Renderbuffer);
  // framebuffer_ stays 0 here, so the next call tries again.
  if (framebuffer_.Get() == 0) return;

  glBindTexture(GL_TEXTURE_2D, color_.Get());
  glTexStorage2D(GL_TEXTURE_2D, 1, HasAlpha() ? GL_RGBA8 : GL_RGB8, Width(), Height());
  glBindRenderbuffer(GL_RENDERBUFFER, depthStencil_.Get());
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, Width(), Height());
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Get());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, color_.Get(), 0);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depthStencil_.Get());
  // New storage has undefined content, and a new picture has to be clear.
  ClearFramebuffer(framebuffer_.Get(), Color{0, 0, 0, 0}, true);
}

void RenderTexture::Clear(Color color) {
  Flush();
  ClearFramebuffer(Framebuffer(), color, false);
}

Pixmap RenderTexture::Read(int x, int y, int width, int height) const {
  // Subtracting on the right keeps a huge x from overflowing, as x + width could.
  if (x < 0 || y < 0 || width < 0 || height < 0 || x > Width() - width || y > Height() - height) {
    throw ArgumentOutOfRangeException("pixels outside of the render texture");
  }
  Pixmap block(width, height);
  Flush();
  // The block is still all zeros, like a picture that nobody has drawn into.
  if (Framebuffer() == 0) return block;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, Framebuffer());
  glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, block.rgba.data());
  return block;
}

}  // namespace engine

#include "engine/Window.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>

#include "engine/render/DrawBatch.h"

namespace engine {
namespace {

constexpr int LEAST_SIDE = 240;

Window* currentWindow = nullptr;
std::atomic<int> maxTextureSize = 8192;

[[noreturn]] void Fail(const std::string& what) {
  throw InvalidOperationException(what + " can't be opened: " + SDL_GetError());
}

/// In points: the largest 3:5 size up to 480 x 800 that fits the usable screen, more on a dense one.
SDL_Point DefaultSize(bool hidden) {
  constexpr int USUAL_HEIGHT = 800, USUAL_SCREEN_HEIGHT = 1200, TITLE_BAR = 48;
  SDL_Rect usable{};
  if (hidden || SDL_GetDisplayUsableBounds(0, &usable) != 0) return {USUAL_HEIGHT * 3 / 5, USUAL_HEIGHT};
  const int wanted = USUAL_HEIGHT * std::max(usable.h, USUAL_SCREEN_HEIGHT) / USUAL_SCREEN_HEIGHT;
  const int fifth = std::max(std::min({wanted / 5, (usable.h - TITLE_BAR) / 5, usable.w / 3}), LEAST_SIDE / 3);
  return {fifth * 3, fifth * 5};
}

SDL_Window* OpenWindow(const std::string& title, int width, int height, bool hidden) {
  if (hidden && !std::getenv("SDL_VIDEODRIVER")) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());  // desktops name who keeps the screen awake
  // Never shut down: graphics drivers may crash when reloaded.
  if (!SDL_WasInit(SDL_INIT_VIDEO) && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("the display");
  // Where it isn't loaded, libepoxy looks for it anew with each function of OpenGL that it finds.
  [[maybe_unused]] static void* const desktopGl = SDL_LoadObject("libGL.so.1");
  // Else desktops switch their own effects off as long as the window is open.
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 0);
  const Uint32 flags =
      SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | (hidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE);
  const SDL_Point size = width > 0 && height > 0 ? SDL_Point{width, height} : DefaultSize(hidden);
  SDL_Window* window =
      SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y, flags);
  if (!window) Fail("a window with OpenGL ES 3");
  if (!hidden) SDL_SetWindowMinimumSize(window, LEAST_SIDE, LEAST_SIDE);
  return window;
}

RenderTexture SurfaceFor(SDL_Window* window) {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window, &width, &height);
  return {width, height, Format::RGB24};
}

int NewContextNumber() {
  static int count = 0;
  return ++count;
}

}  // namespace

Window* Window::Current() { return currentWindow; }

int Window::MaxTextureSize() { return maxTextureSize; }

Window::Window(const std::string& title, int width, int height, bool hidden)
    : window_(OpenWindow(title, width, height, hidden)),
      context_(NewContextNumber()),
      hidden_(hidden),
      previous_(currentWindow),
      surface_(SurfaceFor(window_)) {
  Flush();
  glContext_ = SDL_GL_CreateContext(window_);
  if (!glContext_) Fail("a window with OpenGL ES 3");
  MakeCurrent();
  glDisable(GL_DITHER);
  GLint longest = 0;
  glGetIntegerv(GL_MAX_TEXTURE_SIZE, &longest);
  maxTextureSize = longest;
}

Window::~Window() {
  EndDrawFrame();
  GlName::ForgetContext(context_);
  GlName::SetContext(0);
  SDL_GL_DeleteContext(glContext_);
  SDL_DestroyWindow(window_);
  SDL_FlushEvent(SDL_WINDOWEVENT);  // or the next window would get this one's "hidden" event
  currentWindow = nullptr;
  if (previous_) previous_->MakeCurrent();
}

void Window::MakeCurrent() {
  SDL_GL_MakeCurrent(window_, glContext_);
  GlName::SetContext(context_);
  currentWindow = this;
}

float Window::PixelsPerPoint() const {
  int width = 0;
  SDL_GetWindowSize(window_, &width, nullptr);
  return width > 0 ? static_cast<float>(Width()) / static_cast<float>(width) : 1;
}

void Window::Resize(int width, int height) {
  Flush();
  int points = 0, pixels = 0;
  SDL_GetWindowSize(window_, &points, nullptr);
  SDL_GL_GetDrawableSize(window_, &pixels, nullptr);
  if (pixels > 0) SDL_SetWindowSize(window_, width * points / pixels, height * points / pixels);
  surface_.Stretch(width, height);
}

void Window::UpdateSize() {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window_, &width, &height);
  if (width < 1 || height < 1 || (width == Width() && height == Height())) return;
  Flush();
  surface_.Stretch(width, height);
}

void Window::SetIcon(const Pixmap& picture) {
  SDL_Surface* const icon =
      SDL_CreateRGBSurfaceWithFormat(0, picture.width, picture.height, 32, SDL_PIXELFORMAT_RGBA32);
  if (!icon) return;
  const int rowBytes = picture.width * 4;
  for (int y = 0; y < picture.height; ++y) {  // a pixmap begins with its lowest row
    std::copy_n(&picture.rgba[(picture.height - 1 - y) * rowBytes], rowBytes,
                static_cast<Uint8*>(icon->pixels) + y * icon->pitch);
  }
  SDL_SetWindowIcon(window_, icon);
  SDL_FreeSurface(icon);
}

void Window::Present() {
  EndDrawFrame();
  // Without a swap to wait for, the driver would queue dozens of frames, each with megabytes of its own.
  if (hidden_ && IsPainting()) glFinish();
  if (hidden_) return;
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window_, &width, &height);
  const GLenum filter = width == Width() && height == Height() ? GL_NEAREST : GL_LINEAR;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, surface_.Framebuffer());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, width, height, GL_COLOR_BUFFER_BIT, filter);
  SDL_GL_SwapWindow(window_);
}

Pixmap Window::Picture() const { return surface_.Read(0, 0, Width(), Height()); }

}  // namespace engine

#pragma once

#include <string>

struct SDL_Window;

namespace engine {

/// The one window and its OpenGL ES 3 context, the state of which is reset to what the drawing code expects. Hidden for
/// headless runs and tests: those draw into a picture of exactly the size asked for. For the engine layer only.
class Window {
 public:
  Window(const std::string& title, int width, int height, bool hidden);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  static Window* Current();

  /// In pixels of the drawing surface, which on dense displays are more than the window's points.
  int Width() const { return width_; }
  int Height() const { return height_; }
  float PixelsPerPoint() const;
  void Resize(int width, int height);
  /// Takes over the size that the window has now.
  void UpdateSize();
  /// The framebuffer that stands for the screen.
  unsigned Framebuffer() const { return framebuffer_; }

  /// Shows what was drawn.
  void Present();

  SDL_Window* Handle() const { return window_; }

 private:
  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  int width_, height_;
  bool hidden_;
  unsigned framebuffer_ = 0;
};

}  // namespace engine

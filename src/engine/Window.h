#pragma once

#include <string>

#include "engine/render/Texture.h"

struct SDL_Window;

namespace engine {

/// A window and its OpenGL ES 3 context. Everything is drawn into a surface of exactly the size asked for, which
/// Present() shows; a hidden window, for headless runs and tests, needs no display. For the engine layer only.
class Window {
 public:
  /// A size of 0 stands for one that suits the display.
  Window(const std::string& title, int width, int height, bool hidden);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  /// The newest window, null when there is none.
  static Window* Current();
  /// The longest side of a texture; an estimate as long as there is no window. From any thread.
  static int MaxTextureSize();

  /// In pixels of the surface, which on dense displays are more than the window's points.
  int Width() const { return surface_.Width(); }
  int Height() const { return surface_.Height(); }
  float PixelsPerPoint() const;
  void Resize(int width, int height);
  /// Takes over the size that the window has now.
  void UpdateSize();
  void SetIcon(const Pixmap& picture);

  /// Shows what was drawn and ends the frame for everything that counts or collects by frames.
  void Present();
  /// What was drawn last, before and after it was presented.
  Pixmap Picture() const;
  RenderTexture& Surface() { return surface_; }

  SDL_Window* Handle() const { return window_; }

 private:
  void MakeCurrent();

  SDL_Window* window_;
  void* glContext_ = nullptr;
  int context_;
  bool hidden_;
  Window* previous_;
  RenderTexture surface_;
};

}  // namespace engine

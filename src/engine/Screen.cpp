/*
 * Holds the screen settings in variables shared by the whole program. A new resolution, frame rate
 * or vsync is just stored until BeginFrame applies it, which keeps the size constant within a
 * frame. KeepAwake acts at once.
 */
#include "engine/Screen.h"

#include <SDL.h>

#include <optional>

#include "base/Exceptions.h"
#include "engine/Window.h"

namespace engine {

namespace {

struct Size {
  int width = 480, height = 800;
};

Size size;
std::optional<Size> wanted;
bool fullscreen = false;
Orientation orientation = Orientation::Portrait;
int targetFrameRate = 60, vsync = 0, swapInterval = -1;

}  // namespace

int Screen::Width() { return size.width; }
int Screen::Height() { return size.height; }

void Screen::SetResolution(int width, int height, bool full) {
  if (width <= 0 || height <= 0) throw ArgumentException("no screen size");
  wanted = {width, height};
  fullscreen = full;
}

void Screen::BeginFrame(Window& window) {
  // Resizing comes first, so that the size read below is already the new one. A window that
  // reports 0 leaves the last size standing.
  if (wanted) window.Resize(wanted->width, wanted->height);
  wanted.reset();
  if (window.Width() > 0 && window.Height() > 0) size = {window.Width(), window.Height()};

  // Without a target rate the display sets the pace: rate 60 with vsync 0 gives interval 0, rate 0
  // gives 1.
  const int interval = targetFrameRate > 0 ? vsync : 1;
  if (interval != swapInterval) SDL_GL_SetSwapInterval(interval);
  swapInterval = interval;
}

bool Screen::Fullscreen() { return fullscreen; }
void Screen::SetFullscreen(bool on) { fullscreen = on; }
Orientation Screen::GetOrientation() { return orientation; }
void Screen::SetOrientation(Orientation newOrientation) { orientation = newOrientation; }
bool Screen::AutorotateToPortrait() { return orientation == Orientation::Auto; }

int Screen::TargetFrameRate() { return targetFrameRate; }
void Screen::SetTargetFrameRate(int framesPerSecond) { targetFrameRate = framesPerSecond; }
int Screen::VSync() { return vsync; }
void Screen::SetVSync(int interval) { vsync = interval; }

void Screen::KeepAwake(bool on) { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

}  // namespace engine

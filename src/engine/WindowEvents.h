#pragma once

#include <optional>

#include "engine/input/Pads.h"
#include "engine/render/Geometry.h"

namespace engine {

class Window;

/// Pumps SDL events: input goes to InputLatch::Receiver(), window state into the fields below.
class WindowEvents {
 public:
  explicit WindowEvents(Window& window);

  void Pump();
  /// Turns the input method on while there is a text field, and tells it where.
  void FollowTextField(const std::optional<Rect>& field);

  bool closed = false;
  bool focused = true;
  bool hidden = false;
  bool exposed = false;  // the window has to be shown again; whoever does it clears this

 private:
  void HandleWindow(int change);
  void HandleKey(const SDL_Event& event);
  void HandleMouse(const SDL_Event& event);
  void HandleFinger(const SDL_Event& event);
  Vec2 ToPixels(int x, int y) const;

  Window& window_;
  Pads pads_;
  int symbolWithControl_ = 0;  // of the key that was just pressed with Ctrl: SDL may report its letter as text
};

}  // namespace engine

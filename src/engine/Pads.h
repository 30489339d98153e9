#pragma once

#include <memory>
#include <vector>

struct _SDL_GameController;
union SDL_Event;

namespace engine {

class InputLatch;

/// The game controllers that are plugged in. All of them act as one.
class Pads {
 public:
  Pads();
  ~Pads();
  Pads(const Pads&) = delete;
  Pads& operator=(const Pads&) = delete;

  void Handle(const SDL_Event& event, InputLatch& receiver);
  void SampleAxes(InputLatch& receiver) const;

 private:
  struct Close {
    void operator()(_SDL_GameController* pad) const;
  };
  std::vector<std::unique_ptr<_SDL_GameController, Close>> pads_;
};

}  // namespace engine

#pragma once

#include <SDL_events.h>
#include <SDL_gamecontroller.h>

#include <memory>
#include <vector>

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

 private:
  struct Close {
    void operator()(SDL_GameController* pad) const;
  };

  void SampleAxes(InputLatch& receiver) const;

  std::vector<std::unique_ptr<SDL_GameController, Close>> pads_;
};

}  // namespace engine

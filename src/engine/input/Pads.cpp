/*
 * Opens and closes controllers as SDL reports them and passes their input to the given latch.
 * Buttons become key events, counted from key::Pad0, while sticks, triggers and the D-pad become
 * named axes. After each controller event that Handle() knows, the axes are read afresh from all
 * open pads instead of being taken from the event. This merges the pads into one.
 */
#include "engine/input/Pads.h"

#include <SDL.h>

#include <cmath>
#include <string_view>
#include <utility>

#include "engine/input/InputLatch.h"

namespace engine {

namespace {

// Button numbers as they are counted from key::Pad0.
constexpr std::pair<SDL_GameControllerButton, int> BUTTONS[] = {
    {SDL_CONTROLLER_BUTTON_A, 0},
    {SDL_CONTROLLER_BUTTON_B, 1},
    {SDL_CONTROLLER_BUTTON_X, 2},
    {SDL_CONTROLLER_BUTTON_Y, 3},
    {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, 4},
    {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, 5},
    {SDL_CONTROLLER_BUTTON_LEFTSTICK, 8},
    {SDL_CONTROLLER_BUTTON_RIGHTSTICK, 9},
    {SDL_CONTROLLER_BUTTON_START, 10},
    {SDL_CONTROLLER_BUTTON_BACK, 11},
};

struct StickAxis {
  std::string_view name;
  SDL_GameControllerAxis axis;
};

// Axis names as the framework asks for them; several don't describe their axis. Right and down are positive.
constexpr StickAxis AXES[] = {
    {"leftstick1horizontal", SDL_CONTROLLER_AXIS_LEFTX},
    {"leftstick1vertical", SDL_CONTROLLER_AXIS_LEFTY},
    {"joystick1_right_trigger", SDL_CONTROLLER_AXIS_RIGHTX},
    {"rightstick1horizontal", SDL_CONTROLLER_AXIS_RIGHTY},
    {"axis13", SDL_CONTROLLER_AXIS_TRIGGERLEFT},
    {"axis12", SDL_CONTROLLER_AXIS_TRIGGERRIGHT},
};

// The four directions of the D-pad: right and down are positive.
struct CrossAxis {
  std::string_view name;
  SDL_GameControllerButton negative, positive;
};
constexpr CrossAxis CROSS[] = {
    {"rightstick1vertical", SDL_CONTROLLER_BUTTON_DPAD_LEFT, SDL_CONTROLLER_BUTTON_DPAD_RIGHT},
    {"dpad1_horizontal", SDL_CONTROLLER_BUTTON_DPAD_UP, SDL_CONTROLLER_BUTTON_DPAD_DOWN},
};

/// Dead zone of the sticks.
float WithoutTremble(float value) { return std::abs(value) < 0.2f ? 0 : value; }

}  // namespace

void Pads::Close::operator()(SDL_GameController* pad) const { SDL_GameControllerClose(pad); }

Pads::Pads() { SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER); }

Pads::~Pads() {
  // The pads must be closed while the subsystem still runs; left to the member's own destructor,
  // that would happen after the shutdown below.
  pads_.clear();
  SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void Pads::Handle(const SDL_Event& event, InputLatch& receiver) {
  if (event.type == SDL_CONTROLLERDEVICEADDED) {
    // For an added device, `which` is a device index, but for a removed one it is an instance ID.
    // The two must not be mixed up.
    if (SDL_GameController* const pad = SDL_GameControllerOpen(event.cdevice.which)) pads_.emplace_back(pad);
  } else if (event.type == SDL_CONTROLLERDEVICEREMOVED) {
    SDL_GameController* const gone = SDL_GameControllerFromInstanceID(event.cdevice.which);
    std::erase_if(pads_, [&](const auto& pad) { return pad.get() == gone; });
  } else if (event.type == SDL_CONTROLLERBUTTONDOWN || event.type == SDL_CONTROLLERBUTTONUP) {
    for (const auto& [button, number] : BUTTONS) {
      // Buttons without an entry, such as those of the D-pad, send no key. They still reach
      // SampleAxes() below, which reads them as axes.
      if (button == event.cbutton.button) receiver.Key(key::Pad0 + number, event.cbutton.state == SDL_PRESSED);
    }
  } else if (event.type != SDL_CONTROLLERAXISMOTION) {
    return;
  }
  // Also needed after a removal: an axis that was held on the lost pad would otherwise keep its
  // last value.
  SampleAxes(receiver);
}

void Pads::SampleAxes(InputLatch& receiver) const {
  // A pad at rest must not hide what is done on another.
  const auto sample = [&](std::string_view name, auto read) {
    float farthest = 0;
    for (const auto& pad : pads_) {
      const float value = read(pad.get());
      // Compares distances but keeps the sign: -0.9 on one pad wins over 0.4 on another. Without
      // pads the axis becomes 0.
      if (std::abs(value) > std::abs(farthest)) farthest = value;
    }
    receiver.SetAxis(name, farthest);
  };
  for (const StickAxis& stick : AXES) {
    sample(stick.name, [&](SDL_GameController* pad) {
      // SDL's range starts at -32768, so the quotient can fall just below -1; InputLatch::Axis()
      // clamps it.
      return WithoutTremble(SDL_GameControllerGetAxis(pad, stick.axis) / 32767.0f);
    });
  }
  for (const CrossAxis& cross : CROSS) {
    sample(cross.name, [&](SDL_GameController* pad) {
      // Gives -1, 0 or 1; opposite directions held together cancel out.
      return SDL_GameControllerGetButton(pad, cross.positive) - SDL_GameControllerGetButton(pad, cross.negative);
    });
  }
}

}  // namespace engine

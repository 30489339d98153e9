/*
 * Gathers once a frame what the devices report as a whole, and tells Canvas which device is in
 * use. It also builds the table from key codes to virtual keys at compile time. Update has to run
 * before the keys are decided, because it clears anyKeyboard, which KeyDecision then sets again.
 */
#include "framework/app/input/KInput.h"

#include "framework/app/screen/Canvas.h"
#include "framework/runtime/Config.h"

using engine::Input;
using namespace engine::key;

namespace {

/// Ranges that are contiguous in both code sets.
struct KeyRun {
  // A run maps code + i to virtualKey + i for i below count: {'a', 65, 26} takes 'a' to 65 and 'z'
  // to 90.
  int code, virtualKey, count = 1;
};
constexpr KeyRun KEY_RUNS[] = {{Backspace, 8},
                               {Return, 13},
                               {Escape, 27},
                               {Space, 32},
                               {'0', 48, 10},
                               {'a', 65, 26},
                               {'+', 187},
                               {'-', 189},
                               {Keypad0, 96, 10},
                               {KeypadPeriod, 110, 2},
                               {KeypadMinus, 109},
                               {KeypadPlus, 107},
                               {KeypadMultiply, 106},
                               {Up, 38},
                               {Down, 40},
                               {Right, 39},
                               {Left, 37},
                               {F1, 112, 12},
                               {RightShift, 161},
                               {LeftShift, 160},
                               {RightAlt, 165},
                               {RightControl, 163},
                               {LeftAlt, 164},
                               {LeftControl, 162}};

// Codes without a run keep 0. As the table is built at compile time, a run that reaches beyond its
// 512 places does not compile.
constexpr std::array<std::uint8_t, 512> MakeKeyTable() {
  std::array<std::uint8_t, 512> table{};
  for (const auto& [code, virtualKey, count] : KEY_RUNS) {
    for (int i = 0; i < count; ++i)
      table[static_cast<std::size_t>(code + i)] = static_cast<std::uint8_t>(virtualKey + i);
  }
  return table;
}

bool IsPadUsed() {
  for (int index = 0; index < Canvas::JOYSTICK_INDEX_MAX; ++index) {
    const bool isStick = index >= Canvas::JOYSTICK_INDEX_StickLLeft;
    // No dead zone applies to this test: a stick counts as used as soon as its axis differs from
    // 0.
    if (isStick ? Canvas::GetJoystickAxis(index) != 0 : Canvas::GetJoystickButton(index)) return true;
  }
  return false;
}

}  // namespace

constexpr std::array<std::uint8_t, 512> KInput::KEY_TABLE = MakeKeyTable();

void KInput::Update() {
  anyKey = Input::AnyKey();
  anyKeyboard = false;
  wheel_ = Config::FENRO_EDITOR ? Input::Axis("Mouse ScrollWheel") : 0;
  anyJoystick = IsPadUsed();

  Canvas& canvas = Canvas::GetInstance();
  if (anyJoystick) canvas.SetCurrentInputDevice(InputDevices::Joystick);
  // Touch is reported after the pad, so in a frame with both it is the later call. The first
  // finger gives the place.
  if (TouchInput::Fingers().empty() || !canvas.IsFingerTouch()) return;
  const engine::Vec2 finger = TouchInput::PlaceOf(TouchInput::Fingers().front());
  canvas.SetCurrentInputDevice(InputDevices::Touch, finger.x, finger.y);
}

/*
 * Translates key names and SDL's key symbols into this layer's codes. Both directions of lookup
 * first let printable ASCII stand for itself and then search the same table, so a new special key
 * needs just one entry there. Names that the table lacks are finally tried as pad buttons. A
 * result of 0 means unknown, and InputLatch ignores that code.
 */
#include "engine/input/KeyNames.h"

#include <SDL_keycode.h>

#include <charconv>

#include "engine/input/Input.h"

namespace engine::key {

namespace {

// Names and symbols are looked up separately, and several entries may share a code: "escape" and
// "back" both give Escape.
struct Entry {
  std::string_view name;
  int code;
  int symbol;  // SDL's
};

// Keys whose code is not their character.
constexpr Entry KEYS[] = {
    {"backspace", Backspace, SDLK_BACKSPACE},
    {"tab", Tab, SDLK_TAB},
    {"return", Return, SDLK_RETURN},
    {"escape", Escape, SDLK_ESCAPE},
    {"back", Escape, SDLK_AC_BACK},
    {"space", Space, SDLK_SPACE},
    {"delete", Delete, SDLK_DELETE},
    {"keypad0", Keypad0, SDLK_KP_0},
    {"keypad1", Keypad0 + 1, SDLK_KP_1},
    {"keypad2", Keypad0 + 2, SDLK_KP_2},
    {"keypad3", Keypad0 + 3, SDLK_KP_3},
    {"keypad4", Keypad0 + 4, SDLK_KP_4},
    {"keypad5", Keypad0 + 5, SDLK_KP_5},
    {"keypad6", Keypad0 + 6, SDLK_KP_6},
    {"keypad7", Keypad0 + 7, SDLK_KP_7},
    {"keypad8", Keypad0 + 8, SDLK_KP_8},
    {"keypad9", Keypad0 + 9, SDLK_KP_9},
    {"keypad-period", KeypadPeriod, SDLK_KP_PERIOD},
    {"keypad-divide", KeypadDivide, SDLK_KP_DIVIDE},
    {"keypad-multiply", KeypadMultiply, SDLK_KP_MULTIPLY},
    {"keypad-minus", KeypadMinus, SDLK_KP_MINUS},
    {"keypad-plus", KeypadPlus, SDLK_KP_PLUS},
    {"keypad-enter", KeypadEnter, SDLK_KP_ENTER},
    {"keypad-equals", KeypadEquals, SDLK_KP_EQUALS},
    {"up", Up, SDLK_UP},
    {"down", Down, SDLK_DOWN},
    {"right", Right, SDLK_RIGHT},
    {"left", Left, SDLK_LEFT},
    {"insert", Insert, SDLK_INSERT},
    {"home", Home, SDLK_HOME},
    {"end", End, SDLK_END},
    {"page-up", PageUp, SDLK_PAGEUP},
    {"page-down", PageDown, SDLK_PAGEDOWN},
    {"f1", F1, SDLK_F1},
    {"f2", F1 + 1, SDLK_F2},
    {"f3", F1 + 2, SDLK_F3},
    {"f4", F1 + 3, SDLK_F4},
    {"f5", F1 + 4, SDLK_F5},
    {"f6", F1 + 5, SDLK_F6},
    {"f7", F1 + 6, SDLK_F7},
    {"f8", F1 + 7, SDLK_F8},
    {"f9", F1 + 8, SDLK_F9},
    {"f10", F1 + 9, SDLK_F10},
    {"f11", F1 + 10, SDLK_F11},
    {"f12", F1 + 11, SDLK_F12},
    {"f13", F1 + 12, SDLK_F13},
    {"f14", F1 + 13, SDLK_F14},
    {"f15", F15, SDLK_F15},
    {"num-lock", NumLock, SDLK_NUMLOCKCLEAR},
    {"caps-lock", CapsLock, SDLK_CAPSLOCK},
    {"scroll-lock", ScrollLock, SDLK_SCROLLLOCK},
    {"right-shift", RightShift, SDLK_RSHIFT},
    {"left-shift", LeftShift, SDLK_LSHIFT},
    {"right-control", RightControl, SDLK_RCTRL},
    {"left-control", LeftControl, SDLK_LCTRL},
    {"right-alt", RightAlt, SDLK_RALT},
    {"left-alt", LeftAlt, SDLK_LALT},
    {"right-system", RightSystem, SDLK_RGUI},
    {"left-system", LeftSystem, SDLK_LGUI},
};

// Space and 127 are excluded because the table names them. Bytes of non-ASCII characters fail as
// well, whether char is signed or not.
bool IsCharacter(int code) { return code > ' ' && code < 127; }

int PadButton(std::string_view name) {
  if (!name.starts_with("pad")) return 0;
  int number = -1;
  const auto [end, error] = std::from_chars(name.data() + 3, name.data() + name.size(), number);
  // The whole rest of the name must be a number, and the code must stay below Count: "pad7" gives
  // 337 and "pad19" gives 349, while "pad", "pad1x" and "pad20" give 0.
  const bool valid = error == std::errc() && end == name.data() + name.size() && number >= 0 && Pad0 + number < Count;
  return valid ? Pad0 + number : 0;
}

}  // namespace

int FromName(std::string_view name) {
  // Case matters: "a" is 97 and "A" is 65, and SDL's symbols for letters are the lower-case ones.
  if (name.size() == 1 && IsCharacter(name[0])) return name[0];
  for (const Entry& entry : KEYS) {
    if (entry.name == name) return entry.code;
  }
  return PadButton(name);
}

int FromSdl(int symbol) {
  // SDL uses the ASCII value as the symbol of a key with a printable character, so no entry is
  // needed for these.
  if (IsCharacter(symbol)) return symbol;
  for (const Entry& entry : KEYS) {
    if (entry.symbol == symbol) return entry.code;
  }
  return 0;
}

}  // namespace engine::key

/*
 * Groups the keyboard codes that act alike and maps a code to the number of its bit in a key
 * state. Rows serves to find equal keys, GetKeyId to find the bit.
 */
#include "framework/app/input/KeyTable.h"

#include "framework/app/input/KeyBits.h"
#include "framework/runtime/Config.h"

using namespace engine::key;
using enum KeyBits::KeyId;

namespace {

constexpr int F11 = KeyTable::F11, F12 = KeyTable::F12;

// Rows have four places and the unused ones are 0, so {'*'} is '*', 0, 0, 0. A reader has to skip
// the zeros.
constexpr KeyTable::Row VALID_KEYS[] = {
    {Keypad0, '0'},
    {Keypad0 + 1, '1'},
    {Keypad0 + 2, '2'},
    {Keypad0 + 3, '3'},
    {Keypad0 + 4, '4'},
    {Keypad0 + 5, '5'},
    {Keypad0 + 6, '6'},
    {Keypad0 + 7, '7'},
    {Keypad0 + 8, '8'},
    {Keypad0 + 9, '9'},
    {'*'},
    {'#'},
    {KeypadMultiply},
    {KeypadDivide},
    {Up, 'w'},
    {Right, 'd'},
    {Down, 's'},
    {Left, 'a'},
    {Escape},
    {Home},
    {Backspace},
    {'m'},
    {F11, 'z'},
    {F12, 'c'},
    {LeftShift},
    {RightShift},
    {KeypadEnter, Space, 'z', Return},
};

}  // namespace

std::span<const KeyTable::Row> KeyTable::Rows() { return VALID_KEYS; }

// Relies on KEYID_0 to KEYID_9 being consecutive: Keypad0 + 4 gives KEYID_0 + 4. The plain '4'
// gives -1, as do Escape, Home and 'm', although Rows lists them. Check for -1 before shifting by
// the result.
int KeyTable::GetKeyId(int keyCode) {
  if (keyCode >= Keypad0 && keyCode <= Keypad0 + 9) return KEYID_0 + keyCode - Keypad0;
  switch (keyCode) {
    case Backspace:
      return Config::USE_FORMEDITOR ? -1 : KEYID_B_BACK;
    case Return:
    case Space:
    case KeypadEnter:
      return KEYID_SELECT;
    case '#':
    case KeypadDivide:
      return KEYID_POUND;
    case '*':
    case KeypadMultiply:
      return KEYID_ASTERISK;
    case 'c':
    case F12:
      return KEYID_SOFT4;
    case 'z':
    case F11:
      return KEYID_SOFT3;
    case Up:
      return KEYID_UP;
    case Down:
      return KEYID_DOWN;
    case Right:
      return KEYID_RIGHT;
    case Left:
      return KEYID_LEFT;
    case RightShift:
      return KEYID_SOFT2;
    case LeftShift:
      return KEYID_SOFT1;
    default:
      return -1;
  }
}

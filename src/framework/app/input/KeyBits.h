#pragma once

/// The keys that screens know, as constants of Canvas: `Canvas::KEY_UP`, or plain `KEY_UP` after `using enum
/// Canvas::Key`. A key state is an int with a bit for each key. Pad buttons and sticks have codes of their own, which
/// are never part of a state: they carry KEY_GAMEPAD1 or KEY_GAMEPAD2.
struct KeyBits {
  // clang-format off
  enum Key : int {
    KEY_0 = 1 << 0, KEY_1 = 1 << 1, KEY_2 = 1 << 2, KEY_3 = 1 << 3, KEY_4 = 1 << 4,
    KEY_5 = 1 << 5, KEY_6 = 1 << 6, KEY_7 = 1 << 7, KEY_8 = 1 << 8, KEY_9 = 1 << 9,
    KEY_ASTERISK = 1 << 10, KEY_POUND = 1 << 11,
    KEY_GAMEPAD1 = 1 << 12, KEY_GAMEPAD2 = 1 << 13,
    KEY_LEFT = 1 << 16, KEY_UP = 1 << 17, KEY_RIGHT = 1 << 18, KEY_DOWN = 1 << 19,
    KEY_SELECT = 1 << 20,
    KEY_SOFT1 = 1 << 21, KEY_SOFT2 = 1 << 22, KEY_SOFT3 = 1 << 23, KEY_SOFT4 = 1 << 24,
    KEY_USER1 = 1 << 25, KEY_USER2 = 1 << 26, KEY_USER3 = 1 << 27, KEY_USER4 = 1 << 28, KEY_USER5 = 1 << 29,
    KEY_USER6 = 1 << 30,
    KEY_B_BACK = 1 << 31,

    KEY_BACK = 0x8001,  // the back event, which is no held key
    KEY_GAMEPAD = KEY_GAMEPAD1 | KEY_GAMEPAD2,
    KEY_A = 0x1001, KEY_B = 0x1002, KEY_X = 0x1004, KEY_Y = 0x1008,
    KEY_L = 0x1010, KEY_R = 0x1020, KEY_ZL = 0x1040, KEY_ZR = 0x1080, KEY_PLUS = 0x1100, KEY_MINUS = 0x1200,
    KEY_LSTICK_LEFT = 0x2001, KEY_LSTICK_RIGHT = 0x2002, KEY_LSTICK_UP = 0x2004, KEY_LSTICK_DOWN = 0x2008,
    KEY_RSTICK_LEFT = 0x2010, KEY_RSTICK_RIGHT = 0x2020, KEY_RSTICK_UP = 0x2040, KEY_RSTICK_DOWN = 0x2080,
  };

  /// The numbers of the bits.
  enum KeyId : int {
    KEYID_0, KEYID_1, KEYID_2, KEYID_3, KEYID_4, KEYID_5, KEYID_6, KEYID_7, KEYID_8, KEYID_9,
    KEYID_ASTERISK, KEYID_POUND, KEYID_GAMEPAD1, KEYID_GAMEPAD2,
    KEYID_LEFT = 16, KEYID_UP, KEYID_RIGHT, KEYID_DOWN, KEYID_SELECT,
    KEYID_SOFT1, KEYID_SOFT2, KEYID_SOFT3, KEYID_SOFT4,
    KEYID_USER1, KEYID_USER2, KEYID_USER3, KEYID_USER4, KEYID_USER5, KEYID_USER6, KEYID_B_BACK
  };
  // clang-format on

  /// Stands for no key.
  static constexpr int KEY_NONE = -1;

  /// The same keys under short names: `canvas.CheckKeyPulse(Canvas::Keys::Select)`.
  struct Keys {
    static constexpr int None = -1;
    static constexpr int Num0 = KEY_0, Num1 = KEY_1, Num2 = KEY_2, Num3 = KEY_3, Num4 = KEY_4, Num5 = KEY_5,
                         Num6 = KEY_6, Num7 = KEY_7, Num8 = KEY_8, Num9 = KEY_9, Asterisk = KEY_ASTERISK,
                         Pound = KEY_POUND;
    static constexpr int Left = KEY_LEFT, Up = KEY_UP, Right = KEY_RIGHT, Down = KEY_DOWN, Select = KEY_SELECT;
    static constexpr int Soft1 = KEY_SOFT1, Soft2 = KEY_SOFT2, Soft3 = KEY_SOFT3, Soft4 = KEY_SOFT4;
    static constexpr int User1 = KEY_USER1, User2 = KEY_USER2, User3 = KEY_USER3, User4 = KEY_USER4, User5 = KEY_USER5,
                         User6 = KEY_USER6;
    static constexpr int BBack = KEY_B_BACK, Back = KEY_BACK;
    static constexpr int A = KEY_A, B = KEY_B, X = KEY_X, Y = KEY_Y, L = KEY_L, R = KEY_R, ZL = KEY_ZL, ZR = KEY_ZR,
                         Plus = KEY_PLUS, Minus = KEY_MINUS;
    static constexpr int LStickLeft = KEY_LSTICK_LEFT, LStickRight = KEY_LSTICK_RIGHT, LStickUp = KEY_LSTICK_UP,
                         LStickDown = KEY_LSTICK_DOWN;
    static constexpr int RStickLeft = KEY_RSTICK_LEFT, RStickRight = KEY_RSTICK_RIGHT, RStickUp = KEY_RSTICK_UP,
                         RStickDown = KEY_RSTICK_DOWN;
  };

  /// The places of the soft keys' labels: left, right and two more.
  static constexpr int SOFT_KEY_1 = 0, SOFT_KEY_2 = 1, SOFT_KEY_3 = 2, SOFT_KEY_4 = 3;
};

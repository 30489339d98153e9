#pragma once

#include <array>
#include <string_view>

/// The numbers of a pad, as constants of Canvas.
struct JoystickConstants {
  // clang-format off
  enum JoystickIndex : int {
    JOYSTICK_INDEX_A, JOYSTICK_INDEX_B, JOYSTICK_INDEX_X, JOYSTICK_INDEX_Y,
    JOYSTICK_INDEX_StickL, JOYSTICK_INDEX_StickR,
    JOYSTICK_INDEX_L, JOYSTICK_INDEX_R, JOYSTICK_INDEX_ZL, JOYSTICK_INDEX_ZR, JOYSTICK_INDEX_Plus, JOYSTICK_INDEX_Minus,
    JOYSTICK_INDEX_Left, JOYSTICK_INDEX_Up, JOYSTICK_INDEX_Right, JOYSTICK_INDEX_Down,
    JOYSTICK_INDEX_StickLLeft, JOYSTICK_INDEX_StickLUp, JOYSTICK_INDEX_StickLRight, JOYSTICK_INDEX_StickLDown,
    JOYSTICK_INDEX_StickRLeft, JOYSTICK_INDEX_StickRUp, JOYSTICK_INDEX_StickRRight, JOYSTICK_INDEX_StickRDown,
    JOYSTICK_INDEX_MAX,

    // Only frames of the signs
    JOYSTICK_INDEX_LeftSL = JOYSTICK_INDEX_MAX, JOYSTICK_INDEX_LeftSR, JOYSTICK_INDEX_RightSL, JOYSTICK_INDEX_RightSR,
    JOYSTICK_INDEX_Dpad, JOYSTICK_INDEX_Lanalog, JOYSTICK_INDEX_Ranalog, JOYSTICK_INDEX_Home,
    JOYSTICK_INDEX_DpadN, JOYSTICK_INDEX_DpadALL, JOYSTICK_INDEX_DpadUD, JOYSTICK_INDEX_DpadLR,
    JOYSTICK_INDEX_LanalogN, JOYSTICK_INDEX_LanalogALL, JOYSTICK_INDEX_LanalogUD, JOYSTICK_INDEX_LanalogLR,
    JOYSTICK_INDEX_RanalogN, JOYSTICK_INDEX_RanalogALL, JOYSTICK_INDEX_RanalogUD, JOYSTICK_INDEX_RanalogLR,
  };
  // clang-format on

  /// The dead zone of a stick.
  static constexpr float JOYSTICK_AXIS_ASOBI = 0.5f;

  // How a pad steers: from button to button, or with a cursor on the screen
  static constexpr int CONTROLLER_TYPE_JOYSTICK = 0, CONTROLLER_TYPE_REMOTECONTROLLER = 1,
                       CONTROLLER_TYPE_SCREENCURSOR = 2, CONTROLLER_TYPE_MAX = 3;
  static constexpr std::array<std::string_view, CONTROLLER_TYPE_MAX> CONTROLLER_TYPE_NAMES = {
      "JoyStick", "RemoteController", "ScreenCusror"};
  /// Those that can be chosen.
  static constexpr std::array CONTROLLER_TABLE = {CONTROLLER_TYPE_JOYSTICK, CONTROLLER_TYPE_SCREENCURSOR};

  // The looks of the buttons' signs
  static constexpr int JOYSTICK_BUTTON_OFF = 0, JOYSTICK_BUTTON_SWITCH = 1, JOYSTICK_BUTTON_PS4 = 2,
                       JOYSTICK_BUTTON_XBOX = 3, JOYSTICK_BUTTON_MAX = 4;
};

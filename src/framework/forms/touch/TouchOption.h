#pragma once

#include <array>
#include <concepts>
#include <functional>
#include <limits>
#include <optional>

#include "base/Array.h"

struct TouchEvent;

/// How a touch area behaves. A plain one takes the touches that hit it and leaves their events to its surface.
struct TouchOption {
  enum : int {
    FLAG_THROUGH = 1,  // areas below it get the touch as well
    FLAG_MIN_PRIORITY = 2,
    FLAG_MAX_PRIORITY = 4,
    FLAG_TOP_PRIORITY = 8,
    FLAG_SAME_ID = 1024,       // ignores a finger that went down on an area with another id
    FLAG_RIGHT_CLICK = 4096,   // answers the right mouse button
    FLAG_CANCEL_TOUCH = 8192,  // its events are never delivered
    // Read by the game's view
    FLAG_MARKER = 16,
    FLAG_CANCEL_SCREEN_LIMIT = 32,
    FLAG_CANCEL_COMPONENT = 64,
    FLAG_TOUCH_RECT = 128,
    FLAG_TOUCH_F_RECT = 256,
    FLAG_SCROLL_BAR_ADD_MARGIN = 512,
    FLAG_TOUCH_LIGHT = 2048,
  };
  using OnTouchEventDelegate = std::function<void(const TouchEvent&)>;

  /// The area is divided into cells, and a drag tells the one under the pointer.
  struct Cells {
    int x = 0, y = 0, width = 0, height = 0, columns = 0, rows = 0;
    int mergedFirst = 0, mergedCount = 0;  // these cells count as one
  };
  /// A pad button that does the same as a click, and where its sign is drawn.
  struct PadButton {
    int button = -1, x = 0, y = 0, anchor = 0, scale = 0;
  };

  // TouchOption::Create().Margin(5, 5, 5, 5).OnTouchEvent(...)
  static TouchOption Create(int flag = 0);
  static TouchOption Create(Array<int> args, int flag = 0);
  /// Without this, Create({4}) would set a flag.
  static TouchOption Create(std::initializer_list<int> args, int flag = 0) { return Create(Array<int>(args), flag); }
  /// A drag tells whole steps of this grid, 0 for a direction without one.
  static TouchOption Drag(float gridX, float gridY, int flag = 0);
  static TouchOption Drag(const Cells& cells, int flag = 0);
  TouchOption& Arg(Array<int> values);
  TouchOption& Flag(int flags);
  TouchOption& DenyFlag(int flags);
  TouchOption& Margin(int left, int right, int top, int bottom);
  TouchOption& Collision(int bits);
  TouchOption& ExtendValues(Array<int> values);
  TouchOption& ExtendValues(std::same_as<int> auto value) { return ExtendValues(Array<int>{value}); }
  TouchOption& Keys(Array<int> codes);
  TouchOption& Keys(std::same_as<int> auto code) { return Keys(Array<int>{code}); }
  TouchOption& Button(int joystickButton, int x, int y, int anchor, int scale);
  TouchOption& OnTouchEvent(OnTouchEventDelegate method);

  bool Check(int bit) const { return (flag & ~denyFlag & bit) != 0; }
  /// Areas of a higher priority are offered a touch first.
  int GetPriority() const;

  static constexpr float NOT_SET = std::numeric_limits<float>::quiet_NaN();

  int flag = 0, denyFlag = 0;
  float dragGridW = 0, dragGridH = 0;
  // Where a grid drag ends; worked out from `args` when they are not set
  float dragTop = NOT_SET, dragBottom = NOT_SET, dragLeft = NOT_SET, dragRight = NOT_SET;
  std::optional<Cells> dragCell;
  /// Of a scroll bar: all lines, visible lines, type of the selection's touch value or -1. Of its background: items a
  /// line, 1 when it lies level.
  Array<int> args;
  std::optional<std::array<int, 4>> margin;  // left, right, top, bottom
  int collisionBits = 0;                     // 1 << id of the areas with which this one splits overlaps
  Array<int> extendValues;                   // touch values that are set together with the area's own
  Array<int> keys;                           // what the area stands for
  PadButton button;
  OnTouchEventDelegate onTouchEvent;  // gets all events in place of the surface
};

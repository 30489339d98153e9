/*
 * Builds the options of an area step by step. The static functions return a fresh option by value,
 * and the setters return the option itself for chaining. Most setters replace what was there,
 * while Collision adds to it.
 */
#include "framework/forms/touch/TouchOption.h"

TouchOption TouchOption::Create(int flag) {
  TouchOption option;
  option.flag = flag;
  return option;
}

TouchOption TouchOption::Create(Array<int> args, int flag) {
  TouchOption option = Create(flag);
  option.args = std::move(args);
  return option;
}

TouchOption TouchOption::Drag(float gridX, float gridY, int flag) {
  TouchOption option = Create(flag);
  option.dragGridW = gridX;
  option.dragGridH = gridY;
  return option;
}

TouchOption TouchOption::Drag(const Cells& cells, int flag) {
  TouchOption option = Create(flag);
  option.dragCell = cells;
  return option;
}

TouchOption& TouchOption::Arg(Array<int> values) {
  args = std::move(values);
  return *this;
}

// Replaces all bits, also those given to Create, so pass the full combination.
TouchOption& TouchOption::Flag(int flags) {
  flag = flags;
  return *this;
}

// In Check these bits win over the flags, whichever was set first.
TouchOption& TouchOption::DenyFlag(int flags) {
  denyFlag = flags;
  return *this;
}

TouchOption& TouchOption::Margin(int left, int right, int top, int bottom) {
  margin = {left, right, top, bottom};
  return *this;
}

TouchOption& TouchOption::Collision(int bits) {
  // Calls add up: 1 << 3 and then 1 << 5 give 40.
  collisionBits |= bits;
  return *this;
}

TouchOption& TouchOption::ExtendValues(Array<int> values) {
  extendValues = std::move(values);
  return *this;
}

TouchOption& TouchOption::Keys(Array<int> codes) {
  keys = std::move(codes);
  return *this;
}

// PressPadButton acts on this only when the area has a delegate too.
TouchOption& TouchOption::Button(int joystickButton, int x, int y, int anchor, int scale) {
  button = {joystickButton, x, y, anchor, scale};
  return *this;
}

TouchOption& TouchOption::OnTouchEvent(OnTouchEventDelegate method) {
  onTouchEvent = std::move(method);
  return *this;
}

int TouchOption::GetPriority() const {
  // The highest flag wins: 2 and 8 together give 3. A plain area gets 1, which leaves 0 for those
  // that come after it.
  if (flag & FLAG_TOP_PRIORITY) return 3;
  if (flag & FLAG_MAX_PRIORITY) return 2;
  return flag & FLAG_MIN_PRIORITY ? 0 : 1;
}

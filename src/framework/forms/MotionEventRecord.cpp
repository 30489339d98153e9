/*
 * Takes over an event and lowers a copy of its first pointer by the touch offset, which is 0 for
 * the mouse.
 */
#include "framework/forms/MotionEventRecord.h"

#include <utility>

MotionEventRecord::MotionEventRecord(MotionEvent received, int offset)
    : event(std::move(received)), touchOffset(event.isMousePointer ? 0 : offset) {
  if (!event.pointers.empty()) first = event.pointers.front();
  first.y += static_cast<float>(touchOffset);
}

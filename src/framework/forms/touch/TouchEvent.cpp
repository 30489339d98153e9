/*
 * Sorts event types into those with the pointer on the area and the rest, and writes events as
 * text. OnPinch relies on this division to find its place among the queued events.
 */
#include "framework/forms/touch/TouchEvent.h"

namespace {

std::string TypeName(int type) {
  // Indexed by the type's number, so the order has to match the enum up to TYPE_CANCEL.
  constexpr const char* names[] = {"TYPE_DOWN",      "TYPE_UP",        "TYPE_ENTER", "TYPE_LEAVE",
                                   "TYPE_MOVE",      "TYPE_CLICK",     "TYPE_LOST",  "TYPE_DRAG",
                                   "TYPE_GRID_DRAG", "TYPE_CELL_DRAG", "TYPE_CANCEL"};
  if (type >= 0 && type <= TouchEvent::TYPE_CANCEL) return names[type];
  if (type == TouchEvent::TYPE_WHEEL) return "TYPE_WHEEL";
  return type == TouchEvent::TYPE_ON ? "TYPE_ON" : "NONE[" + std::to_string(type) + "]";
}

constexpr int POSITIVE_TYPES = 1 << TouchEvent::TYPE_DOWN | 1 << TouchEvent::TYPE_ENTER | 1 << TouchEvent::TYPE_MOVE |
                               1 << TouchEvent::TYPE_DRAG | 1 << TouchEvent::TYPE_GRID_DRAG |
                               1 << TouchEvent::TYPE_CELL_DRAG;

}  // namespace

// The bounds come first because a shift by a negative or too large number is undefined. TYPE_DRAG
// is 7 and its bit is set; TYPE_UP is 1 and its bit isn't.
bool TouchEvent::IsPositive(int type) { return type >= 0 && type <= TYPE_ON && (POSITIVE_TYPES >> type & 1) != 0; }

std::string TouchEvent::ToString() const {
  if (!component) return "TouchEvent:component=";
  return "TouchEvent:" + TypeName(type) + " (" + std::to_string(component->id) + "," +
         std::to_string(component->value) + ")";
}

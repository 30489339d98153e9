/*
 * Empties all three lists; the balloon copies are deleted with their pointers.
 */
#include "framework/graphics/RenderTasks.h"

void RenderTasks::Clear() {
  texts.clear();
  balloons.clear();
  touches.clear();
}

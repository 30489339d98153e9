/*
 * Holds the one draw state that all drawing shares, and swaps it for the life of a DrawScope.
 */
#include "engine/render/DrawState.h"

#include "engine/Window.h"

namespace engine {

DrawState& CurrentDrawState() {
  static DrawState state;
  return state;
}

RenderTexture* CurrentTarget() {
  if (CurrentDrawState().target) return CurrentDrawState().target;
  return Window::Current() ? &Window::Current()->Surface() : nullptr;
}

DrawScope::DrawScope(RenderTexture& target, const Mat4& view) : outer_(CurrentDrawState()) {
  // Collected draws go to whichever target is current when sent, so they must leave before it
  // changes.
  Flush();
  CurrentDrawState() = DrawState();
  CurrentDrawState().target = &target;
  CurrentDrawState().matrix.Top() = view;
}

DrawScope::~DrawScope() {
  Flush();
  CurrentDrawState() = outer_;
}

}  // namespace engine

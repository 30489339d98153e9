/*
 * Connects a scroll bar with its background by their ids. PlaceScrollBackground fits the
 * background to the bar and leaves the items per line and the direction in its args. OnScrollBg
 * reads them on a down, sets the new line as a touch value and hands the bar to the next pass as
 * if it had been pressed itself.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/UIComponent.h"
#include "framework/forms/touch/SurfaceBase.h"

// A touch on the background of a scroll bar brings the bar there, which is then dragged on.

namespace {

// Keeps the upper 16 bits: 0x00050003 becomes 0x00050000.
constexpr int TYPE_MASK = static_cast<int>(0xFFFF0000);

/// The line to be shown first so that the bar's middle lies under the finger.
int LineAt(const TouchEvent& event, bool level, int lines, int visible) {
  const TouchComponent& area = *event.component;
  const int place = level ? event.x - area.x : event.y - area.y;
  const int line = Div(lines * place, level ? area.width : area.height) - visible / 2;
  return std::clamp(line, 0, lines - visible);
}

}  // namespace

void SurfaceBase::SetScrollComponent(int backgroundId, std::vector<int> barIds) {
  scrollBackgroundId_ = backgroundId;
  scrollBarIds_ = std::move(barIds);
}

Ref<TouchComponent> SurfaceBase::GetScrollBarComponent() const {
  const auto found =
      std::ranges::find_if(components_, [this](const auto& c) { return std::ranges::count(scrollBarIds_, c->id) > 0; });
  return found == components_.end() ? nullptr : *found;
}

bool SurfaceBase::PlaceScrollBackground(TouchComponent& background) const {
  const bool level = background.width > background.height;
  TouchOption& option = background.option;
  // Written even while touch_ holds the place fixed, because OnScrollBg reads both entries. The
  // first is kept, or is 1 when none was given.
  option.args = {option.args.empty() ? 1 : option.args[0], level ? 1 : 0};
  if (touch_) return false;
  const Ref<TouchComponent> bar = GetScrollBarComponent();
  if (!bar) return true;
  if (background.width < background.height) {
    background.x = bar->x;
    background.width = bar->width;
  } else {
    background.y = bar->y;
    background.height = bar->height;
  }
  return true;
}

// The component that drew the area answers first, and its 0 counts as an answer. Only an empty
// result passes the question on to the top form; without a form the value is 0.
int SurfaceBase::GetValue(const TouchComponent& area, int type) {
  const TouchValue own = area.component ? area.component->DoGetTouchValue(type, 0) : std::nullopt;
  if (own) return *own;
  const Ref<FormBase> top = FormManagerBase::FindTopForm();
  return top ? top->DoGetTouchValue(type, 0) : 0;
}

void SurfaceBase::SetValue(const TouchComponent& area, int type, int value) {
  if (area.component && area.component->DoSetTouchValue(type, value)) return;
  if (const Ref<FormBase> top = FormManagerBase::FindTopForm()) top->DoSetTouchValue(type, value);
}

void SurfaceBase::OnScrollBg(const TouchEvent& event) {
  const Ref<TouchComponent> bar = GetScrollBarComponent();
  if (event.type != TouchEvent::TYPE_DOWN || !bar || bar->option.args.Length() < 3) return;
  const int lines = bar->option.args[0], visible = bar->option.args[1], cursorType = bar->option.args[2];
  if (visible >= lines) return;
  const int itemsPerLine = event.component->option.args[0];
  const int line = LineAt(event, event.component->option.args[1] != 0, lines, visible);

  if (cursorType != -1) {
    // The selection comes along when it would be out of sight.
    const int selected = GetValue(*bar, cursorType & TYPE_MASK), first = itemsPerLine * line;
    const int last = itemsPerLine * lines - 1;
    if (selected < first || selected >= first + itemsPerLine * visible) {
      const int moved = std::min(std::min(first, last) + Rem(selected, itemsPerLine), last);
      SetValue(*bar, cursorType & TYPE_MASK, moved);
    }
  }
  SetValue(*bar, bar->value & TYPE_MASK, line);
  // The copy has the bar's id and value and so the same key, by which OnMove finds its start again
  // when the bar has been registered anew.
  touchDownComponent_ = New<TouchComponent>(*bar);
}

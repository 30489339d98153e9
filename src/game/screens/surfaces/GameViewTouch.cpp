/*
 * Translates touch events into key presses and stored touch values. OnTouchEvent offers an event
 * to the form first and, unless the form refuses, passes it to the handler for the area's id.
 * Handlers either Set a value or work a key of the canvas, depending on whether the area's value
 * carries a type. DoEnd feeds the wheel and zoom keys into the same path as an event of its own.
 * Areas with a marker need two taps: Mark takes the first, and OnTouchUnMarker drops the marking
 * when a touch goes elsewhere.
 */
#include <algorithm>
#include <limits>

#include "base/Numbers.h"
#include "engine/Screen.h"
#include "engine/input/Input.h"
#include "framework/app/screen/Canvas.h"
#include "game/screens/AppData.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/TouchAreas.h"
#include "game/screens/surfaces/TouchEffect.h"

// How touches become key presses and touch values of the top form.

namespace {

constexpr float ARROW_EFFECT_SPEED = 10;

// A value with a type names something to store; one without is the number of a key.
bool IsTyped(int value) { return GameView::TypeOf(value) != 0; }
bool EndsPress(int type) { return type == TouchEvent::TYPE_LOST || type == TouchEvent::TYPE_CANCEL; }
bool Chooses(int type) { return type == TouchEvent::TYPE_UP || type == TouchEvent::TYPE_ENTER; }

/// The key that an area's value names; 0 stands for the select key.
int KeyOfArea(const Ref<TouchComponent>& area) {
  // The low five bits give the key's bit, so value 5 becomes 32. As 0 is taken by the select key,
  // it can't name the key of bit 0.
  return GameView::GetKey(area, area->value == 0 ? Canvas::KEY_SELECT : 1 << (area->value & 31));
}

void ClickSelect(const Ref<TouchComponent>& area) {
  Canvas::GetInstance().KeyClick(GameView::GetKey(area, Canvas::KEY_SELECT));
}

/// What a scroll bar's option tells of its list.
struct ScrolledList {
  explicit ScrolledList(const Array<int>& args)
      : items(args[0]), visible(args[1]), cursorType(args.Length() > 2 && args[2] != -1 ? args[2] : 0) {}

  // With 40 items and 10 visible the last top is 30. A list that fits entirely stays at 0.
  int LastTop() const { return std::max(items - visible, 0); }

  int items, visible;
  int cursorType;  // 0: no cursor follows the bar
};

}  // namespace

/// Margins help the finger, but what is shown where it comes down goes first.
bool GameView::IsHit(const TouchComponent& area, const Point& at) const {
  if (!SurfaceBase::IsHit(area, at)) return false;
  // An area that the finger already holds keeps it, even where another area is meant for that
  // point.
  return CheckFirstTouch(area.id, area.value) || std::ranges::none_of(GetComponents(), [&](const auto& other) {
           return TouchAreas::IsMeantFor(*other, area, at);
         });
}

bool GameView::FillsView(const TouchComponent& area) const {
  return area.id != ID_CAMERA && area.drawn.Width >= GetGameWidth() && area.drawn.Height >= GetGameHeight();
}

bool GameView::TakesTapAnywhere() const {
  return std::ranges::any_of(GetComponents(), [this](const auto& area) { return FillsView(*area); });
}

bool GameView::ChoosesAt(float x, float y) const {
  const auto isTouched = [&](const Ref<TouchComponent>& area) { return CheckTouchComponent(*area, x, y); };
  // A window that is still opening shows its buttons next.
  if (std::ranges::none_of(GetComponents(), isTouched)) return true;
  // What remains is a touched area that does more than mark or scroll. An area with a marker
  // counts from its second tap on, when it is the marked one, and areas that fill the view are
  // passed over since they take a tap at any point.
  return std::ranges::any_of(GetComponents(), [&](const Ref<TouchComponent>& area) {
    const bool onlyMarks = area->Check(TouchOption::FLAG_MARKER) && !CheckMarker(area->GetKey());
    const bool onlyScrolls = area->id == ID_CAMERA && area->Check(TouchOption::FLAG_THROUGH);
    if (onlyMarks || onlyScrolls || area->id == ID_UNMARKER || FillsView(*area)) return false;
    return isTouched(area);
  });
}

void GameView::OnTouchEvent(const TouchEvent& e) {
  // Lights up even when the form then keeps the event to itself.
  if (e.component->id == ID_SHORTCUT) AppData::GetInstance()->LightShortcut(e.component->value, e.type);
  const Ref<MyFormBase> form = RefCast<MyFormBase>(GetTouchValueAccessor());
  // A false result from the form ends the event here. An accessor that isn't a MyFormBase has no
  // say, and the switch handles the event directly.
  if (form && !form->OnTouchEvent(e)) return;

  const int type = e.type, v = e.component->value;
  switch (e.component->id) {
    case ID_TITLEMENU:
      return OnTouchTitleMenu(type, v, e);
    case ID_DLGPAGE:
    case ID_ARROW:
      return OnTouchDlgPage(type, v, e);
    case ID_DLGCMD:
    case ID_SUBMENU:
      return OnTouchDlgCmd(type, v, e);
    case ID_DLGSEL:
    case ID_LIST:
    case ID_SLIST:
      return OnTouchDlgSel(type, v, e);
    case ID_KEYCLICK:
    case ID_PLUS:
    case ID_MINUS:
      return OnTouchKeyClick(type, v, e);
    case ID_KEYPRESS:
      return OnTouchKeyPress(type, v, e);
    case ID_KEYDOWN:
      return OnTouchKeyDown(type, v, e);
    case ID_KEYUP:
      return OnTouchKeyUp(type, v, e);
    case ID_MAINMENU:
      return OnTouchMainMenu(type, v, e);
    case ID_VSCROLLBAR:
    case ID_VSCROLLBAR2:
    case ID_VSCROLLBAR3:
      return OnTouchVScrollBar(type, v, e);
    case ID_VSCROLLBTN:
      return OnTouchVScrollButton(type, v, e);
    case ID_UNMARKER:
      return OnTouchUnMarker(type, v, e);
    case ID_TRACKBAR:
      return OnTouchTrackBar(type, v, e);
    case ID_OVER:
      return OnTouchOver(type, v, e);
    case ID_ARROWPRESS:
    case ID_ARROWPRESS_L:
    case ID_ARROWPRESS_R:
      return OnTouchArrowPress(type, v, e);
    case ID_SHORTCUT:
    case ID_BUTTON:
      return OnTouchShortcut(type, v, e);
    case ID_ENTER:
      return OnTouchEnter(type, v, e);
    case ID_DRUG_CLICK:
      return OnTouchDrugClick(type, v, e);
  }
}

// Menus, buttons and lists

void GameView::OnTouchTitleMenu(int type, int v, const TouchEvent& e) {
  if (type == TouchEvent::TYPE_UP) ClickSelect(e.component);
  OnTouchMainMenu(type, v, e);
}

void GameView::OnTouchMainMenu(int type, int v, const TouchEvent& e) {
  // The value is stored under VALUE_SELMENU as soon as the finger enters, without waiting for a
  // release.
  if (type == TouchEvent::TYPE_ENTER) Set(VALUE_SELMENU, v, e.component);
}

void GameView::OnTouchEnter(int type, int v, const TouchEvent& e) {
  if (Chooses(type)) Set(v, e.component);
}

void GameView::OnTouchDlgCmd(int type, int v, const TouchEvent& e) {
  // The choice is stored before the select key is clicked, so whoever reacts to the key finds the
  // new value.
  OnTouchEnter(type, v, e);
  if (type == TouchEvent::TYPE_UP) ClickSelect(e.component);
}

void GameView::OnTouchDlgSel(int type, int v, const TouchEvent& e) {
  OnTouchEnter(type, v, e);
  // The first tap on an area with a marker stores the choice and marks it; the select key follows
  // on a tap while it is marked.
  if (type == TouchEvent::TYPE_UP && !Mark(*e.component)) ClickSelect(e.component);
}

void GameView::OnTouchDrugClick(int type, int v, const TouchEvent& e) {
  if (type == TouchEvent::TYPE_DOWN || type == TouchEvent::TYPE_CLICK) Set(v, e.component);
  if (type == TouchEvent::TYPE_CLICK && !Mark(*e.component)) canvas_->KeyClick(Canvas::KEY_SELECT);
}

void GameView::OnTouchOver(int type, int v, const TouchEvent& e) {
  if (type == TouchEvent::TYPE_ON) Set(v, e.component);
}

void GameView::OnTouchShortcut(int type, int /*v*/, const TouchEvent& e) {
  const bool counts = type == TouchEvent::TYPE_LEAVE || type == TouchEvent::TYPE_CLICK ||
                      type == TouchEvent::TYPE_CANCEL || type == TouchEvent::TYPE_ON;
  if (counts) Set(0, e.component);  // only the extend values
}

// Keys

void GameView::OnTouchKeyClick(int type, int v, const TouchEvent& e) {
  if (type != TouchEvent::TYPE_CLICK) return;
  IsTyped(v) ? Set(v, e.component) : canvas_->KeyClick(KeyOfArea(e.component));
}

void GameView::OnTouchKeyDown(int type, int v, const TouchEvent& e) {
  if (type != TouchEvent::TYPE_DOWN) return;
  IsTyped(v) ? Set(v, e.component) : canvas_->KeyDown(KeyOfArea(e.component), true);
}

void GameView::OnTouchKeyPress(int type, int v, const TouchEvent& e) {
  OnTouchKeyDown(type, v, e);
  // Both ways a press can end release the key, which would otherwise stay down. A typed value
  // pressed no key and has none to release.
  if (EndsPress(type) && !IsTyped(v)) canvas_->KeyUp(KeyOfArea(e.component));
}

void GameView::OnTouchKeyUp(int type, int v, const TouchEvent& e) {
  if (type == TouchEvent::TYPE_UP) OnTouchKeyClick(TouchEvent::TYPE_CLICK, v, e);
}

// Arrows

void GameView::OnTouchDlgPage(int type, int v, const TouchEvent& e) {
  const int key = GetKey(e.component, 1 << (v & 31));
  if (EndsPress(type)) canvas_->KeyUp(key);
  if (type != TouchEvent::TYPE_DOWN) return;
  canvas_->KeyDown(key, true);
  AddArrowEffect(e.component, e.component->paintFrame == 3, v == KEYID_LEFT);
}

void GameView::OnTouchArrowPress(int type, int v, const TouchEvent& e) {
  const Ref<TouchComponent>& area = e.component;
  const bool isLeft = area->id == ID_ARROWPRESS_L;
  OnTouchKeyPress(type, v, e);
  // A typed value stores itself on the way down and presses no key, so the left or right key is
  // held here in addition. ID_ARROWPRESS has no side and is left out.
  if (IsTyped(v) && area->id != ID_ARROWPRESS) {
    const int key = GetKey(area, isLeft ? Canvas::KEY_LEFT : Canvas::KEY_RIGHT);
    if (type == TouchEvent::TYPE_DOWN) canvas_->KeyDown(key, true);
    if (EndsPress(type)) canvas_->KeyUp(key);
  }
  if (type != TouchEvent::TYPE_CLICK) return;
  AddArrowEffect(area, area->paintFrame == 0 || area->paintFrame == 3, v == KEYID_LEFT || isLeft);
}

void GameView::AddArrowEffect(const Ref<TouchComponent>& area, bool pointsLeft, bool movesLeft) {
  const int sprite = pointsLeft ? TEX_LEFT_ARW_L : TEX_RIGHT_ARW_L;
  // The paint position is where DrawArrow put the picture, so the effect starts exactly on the
  // arrow. Its direction of flight is chosen apart from the way it points.
  AddEffect(TouchEffect::ID_BUTTON, area->paintX, area->paintY, sprite, area)->vx_ =
      movesLeft ? -ARROW_EFFECT_SPEED : ARROW_EFFECT_SPEED;
}

// Bars and the wheel

void GameView::DoEnd() {
  constexpr float WHEEL_UNITS = 300, KEY_UNITS = 4;  // a notch is a tenth of the axis; keys are held
  SurfaceBase::DoEnd();
  // A notch of 0.1 makes 30 units, and held zoom keys add 4 for each step they report. Without any
  // movement no area is looked up.
  const int distance =
      ToInt(WHEEL_UNITS * engine::Input::Axis("Mouse ScrollWheel") + KEY_UNITS * canvas_->GetZoomKeys());
  const Ref<TouchComponent> area = distance != 0 ? FindWheelArea() : nullptr;
  if (!area) return;
  TouchEvent event = CreateTouchEvent(TouchEvent::TYPE_WHEEL, area);
  event.dy = distance;
  // Sent like a finger's event, so the form can take it first. For ID_CAMERA the form is the only
  // receiver, as the switch has no case for it.
  OnTouchEvent(event);
}

Ref<TouchComponent> GameView::FindWheelArea() const {
  const engine::Vec3 mouse = engine::Input::MousePosition();
  // The engine counts mouse positions from the bottom and the view from the top: on a screen 1080
  // high, 80 becomes 1000.
  const Point pointer = ToLocal(mouse.x, static_cast<float>(engine::Screen::Height()) - mouse.y);
  std::vector<Ref<TouchComponent>> lists;
  std::ranges::copy_if(GetComponents(), std::back_inserter(lists),
                       [](const auto& area) { return area->id == ID_CAMERA || TouchAreas::IsScrollBar(area->id); });
  const auto pointed =
      std::ranges::find_if(lists, [&](const auto& area) { return area->Contains(pointer.X, pointer.Y); });
  if (pointed != lists.end()) return *pointed;
  // Away from all lists the wheel still works if there is just one it can mean.
  return lists.size() == 1 ? lists.front() : nullptr;
}

void GameView::OnTouchTrackBar(int type, int v, const TouchEvent& e) {
  if (type == TouchEvent::TYPE_CELL_DRAG) Set(v, e.dx, e.component);
}

void GameView::OnTouchVScrollBar(int type, int v, const TouchEvent& e) {
  const bool isWheel = type == TouchEvent::TYPE_WHEEL;
  if (type != TouchEvent::TYPE_CELL_DRAG && type != TouchEvent::TYPE_GRID_DRAG && !isWheel) return;
  const ScrolledList list(e.component->option.args);
  // The wheel moves by a single line whatever its distance, and a positive one goes towards the
  // start.
  const int oldTop = Get(v), step = !isWheel ? e.dy : e.dy > 0 ? -1 : 1;
  // A cell drag names the new top itself, while a grid drag and the wheel give a difference from
  // the old one.
  const int target = type == TouchEvent::TYPE_CELL_DRAG ? e.dy : oldTop + step;
  const int top = std::clamp(target, 0, list.LastTop());
  // The largest int isn't a line, and clamping alone would turn it into a jump to the end. An
  // unchanged top also stops here, so the cursor doesn't move on at the ends of the list.
  if (target == std::numeric_limits<int>::max() || top == oldTop) return;
  Set(v, top, e.component);
  if (list.cursorType == 0) return;

  // The second kind of bar scrolls lines of two items.
  const bool hasPairs = e.component->id == ID_VSCROLLBAR2;
  // The cursor keeps its place on the screen: when the top goes from 4 to 6 it moves by 2, or by 4
  // with pairs. It stops at 0, and without pairs at the last item too.
  const int cursor = std::max(Get(list.cursorType) + (top - oldTop) * (hasPairs ? 2 : 1), 0);
  Set(list.cursorType, hasPairs ? cursor : std::min(cursor, list.items - 1), e.component);
}

void GameView::OnTouchVScrollButton(int type, int v, const TouchEvent& e) {
  if (type != TouchEvent::TYPE_ON) return;
  const ScrolledList list(e.component->option.args);
  if (list.cursorType == 0) return;
  const int next = Get(list.cursorType) + (NumberOf(v) == 1 ? 1 : -1);
  // At either end of the list the cursor stays, but the top is still brought in line below.
  if (next >= 0 && next < list.items) Set(list.cursorType, next, e.component);

  const int cursor = Get(list.cursorType), oldTop = Get(v);
  // The smallest shift that shows the cursor. With 10 visible, top 5 and cursor 15 the top becomes
  // 6; with cursor 4 it becomes 4. LastTop keeps the page from running past the end.
  const int top = std::min({std::max(oldTop, cursor - list.visible + 1), cursor, list.LastTop()});
  if (top != oldTop) Set(v, top, e.component);
}

// The marker

bool GameView::Mark(const TouchComponent& area) {
  // True means that this tap was used up by marking; callers then leave out the select key.
  if (!area.Check(TouchOption::FLAG_MARKER) || CheckMarker(area.GetKey())) return false;
  markComponentKey_ = area.GetKey();
  return true;
}

/// This area sees every touch first. One that goes to neither the marked area nor a scroll bar ends the marking.
void GameView::OnTouchUnMarker(int type, int /*v*/, const TouchEvent& /*e*/) {
  if (type != TouchEvent::TYPE_DOWN && type != TouchEvent::TYPE_UP && type != TouchEvent::TYPE_DRAG) return;
  // Each new touch restarts the marker's animation from its smallest ring.
  if (type == TouchEvent::TYPE_DOWN) markComponentFrame_ = 0;
  if (markComponentKey_ == NO_MARKER || GetTouchEventKey(markComponentKey_, type)) return;
  for (const int bar : {ID_VSCROLLBAR, ID_VSCROLLBAR2, ID_VSCROLLBAR3}) {
    // A bar excuses a touch that comes down or goes up on it, but not a drag.
    if (type != TouchEvent::TYPE_DRAG && GetTouchEventId(bar, type)) return;
  }
  ClearMarker();
}

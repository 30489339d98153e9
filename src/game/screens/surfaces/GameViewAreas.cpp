/*
 * Turns the rectangle that a screen asks for into a touch area, drawing what belongs to it on the
 * way. A request comes in through an AddTouch overload, or waits in delayTouches_ until
 * AddDelayTouches replays it, and ends in _addTouch. There its control is drawn, the form is
 * checked and the origin added, before Register applies margins, cuts to the screen and converts
 * to the view's units. EndTouchRegist has to follow once the frame's areas are in, because list
 * ends, scroll zones and the marker's covering area are worked out from them.
 */
#include <algorithm>
#include <limits>

#include "base/Numbers.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/graphics/Graphics.h"
#include "framework/language/Language.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Extensions.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/TouchAreas.h"
#include "game/subforms/SubForm.h"

// How the rectangle that a screen names becomes an area of the surface.

namespace {

constexpr int SCROLL_MARGIN = 120, THUMB_REACH = 20;
constexpr int LIST_END_REACH = 10, IDLE_BAR_SHIFT = 20, DOWN_ZONE_HEIGHT = 240;

bool IsTabScreen(const FormBase* form) {
  const auto* subForm = dynamic_cast<const SubForm*>(form);
  return subForm && subForm->IsMenu();
}

void RefuseNegativeValue(int value) {
  Dialog dialog(Dialog::DIALOG_WARNING, "GameTouch._addTouch");
  dialog.SetText(Language::LT("valueの値が不正です(value=<0>)", value));
  dialog.Show();
  IApplication::GetCurrentApp().Terminate();
}

/// A scroll zone ends where a button begins.
void CutScrollZone(Edges& zone, bool isDownZone, const std::vector<Ref<TouchComponent>>& areas) {
  // A button that meets the zone shortens it at once, and the next button is tested against what
  // is left. A downward zone from 400 to 640 with a button at 600 ends at 600.
  for (const Ref<TouchComponent>& area : areas) {
    if (area->id != GameView::ID_DLGCMD && area->id != GameView::ID_DLGSEL) continue;
    if (!GameView::CheckHitRect(zone.left, zone.top, zone.right - zone.left, zone.bottom - zone.top, area->x, area->y,
                                area->width, area->height)) {
      continue;
    }
    isDownZone ? zone.bottom = area->y : zone.top = area->y + area->height;
  }
}

}  // namespace

// What screens call

Ref<TouchComponent> GameView::AddTouch(int id, int value, const TouchOption& opt) {
  GameView& view = *GetInstance();
  return view._addTouch(nullptr, {id, 0, 0, view.GetGameWidth(), view.GetGameHeight(), value, opt});
}

Ref<TouchComponent> GameView::AddTouch(int id, const TouchOption& opt) { return AddTouch(id, 0, opt); }

Ref<TouchComponent> GameView::AddTouch(Graphics& g, int id, int x, int y, int w, int h, int value,
                                       const TouchOption& opt) {
  return GetInstance()->_addTouch(&g, {id, x, y, w, h, value, opt});
}

Ref<TouchComponent> GameView::AddTouch(Graphics& g, int id, const Ref<Image>& img, int x, int y, int u, int v, int w,
                                       int h, int value, const TouchOption& opt) {
  g.DrawImage(img, x, y, u, v, w, h);
  const Ref<TouchComponent> area = AddTouch(g, id, x, y, w, h, value, opt);
  if (area) area->SetPaint(x + g.GetOriginX(), y + g.GetOriginY());
  return area;
}

Ref<TouchComponent> GameView::AddTouch(Graphics& g, int id, int x, int y, const Ref<Seb>& seb, int frame, int value,
                                       const TouchOption& opt) {
  // The sprite's rectangle is relative to the point where it is drawn. DrawArrow may change x, y
  // and bounds through its references, and the area and its paint position below both need the
  // changed values.
  Rect bounds = seb->GetBoundingRect(frame);
  bounds.X += x;
  bounds.Y += y;
  if (Extensions::IsAny(id, {ID_DLGPAGE, ID_ARROW, ID_ARROWPRESS, ID_ARROWPRESS_L, ID_ARROWPRESS_R})) {
    GetInstance()->DrawArrow(g, id, value, frame, x, y, bounds);
  }
  const Ref<TouchComponent> area = AddTouch(g, id, bounds.X, bounds.Y, bounds.Width, bounds.Height, value, opt);
  if (area) area->SetPaint(x + g.GetOriginX(), y + g.GetOriginY(), frame);
  return area;
}

void GameView::AddTouchDelay(Graphics& g, int id, int x, int y, int w, int h, int value, const TouchOption& option,
                             bool scale) {
  GameView& view = *GetInstance();
  const Frame frame = view.FrameOf(&g);
  if (!scale) return view.Delay({id, x, y, w, h, value, option}, frame);

  // In pixels of the screen, in which its margins then count too.
  const Ref<GameForm> office = RefCast<GameForm>(view.formMan_->GetCurrentForm());
  // Whole-number steps: at zoom 150 and ratio 200, 10 units give 15 and then 30. The origin is
  // converted along with the position, so the request is absolute afterwards.
  const int zoom = office ? office->scale_ : 100, ratio = ToInt(view.GetScaleRatio());
  const auto pixels = [&](int units) { return units * zoom / 100 * ratio / 100; };
  view.Delay({id, pixels(x + frame.originX), pixels(y + frame.originY), pixels(w), pixels(h), value, option}, Frame());
}

void GameView::AddTouchDelay(int id, const TouchOption& option, bool /*scale*/) {
  GameView& view = *GetInstance();
  view.Delay({id, 0, 0, view.GetGameWidth(), view.GetGameHeight(), 0, option}, std::nullopt);
}

void GameView::Delay(Request area, std::optional<Frame> frame) {
  // Off-screen pictures are rendered in frames that aren't drawn as well.
  const int now = IApplication::TotalFrames();
  // A request from another frame gives way to a new one with the same id and value. Equal requests
  // within one frame are both kept.
  std::erase_if(delayTouches_, [&](const DelayTouch& old) {
    return old.appFrame != now && old.request.id == area.id && old.request.value == area.value;
  });
  delayTouches_.push_back({std::move(area), frame, now});
}

void GameView::AddDelayTouches(Graphics& g) {
  GameView& view = *GetInstance();
  for (DelayTouch& touch : std::exchange(view.delayTouches_, {})) {
    view._addTouch(&g, std::move(touch.request), touch.frame.value_or(view.FrameOf(&g)));
  }
}

// One area

GameView::Frame GameView::FrameOf(const Graphics* g) const {
  if (!g) return {0, 0, GetScaleRatio()};
  // The scale of an off-screen picture is its density, which says nothing of how large it is shown.
  return {g->GetOriginX(), g->GetOriginY(), g->IsGUI() ? g->GetScale() : GetScaleRatio()};
}

bool GameView::MayRegister(const FormBase* form) const {
  // Tab screens take touches together: one that lies below still counts while the top form is a
  // tab screen too.
  const Ref<FormBase> top = formMan_->GetTopForm();
  return form == top.get() || (IsTabScreen(form) && IsTabScreen(top.get()));
}

Ref<TouchComponent> GameView::_addTouch(Graphics* g, Request area, const Frame& frame) {
  // A finger that drags a list may pass over its arrows.
  if (area.id == ID_DLGCMD || area.id == ID_ARROW) area.option.flag |= TouchOption::FLAG_SAME_ID;
  // Drawing comes before the checks, so a covered form still shows its bars and buttons.
  // DrawControl may replace the rectangle by that of a thumb, and it works in the coordinates of
  // g, which is why the origin is added only further down.
  if (g) DrawControl(*g, area);
  if (!MayRegister(formMan_->GetCurrentForm().get())) return nullptr;
  if (area.option.Check(TouchOption::FLAG_CANCEL_COMPONENT)) return nullptr;
  if (area.value < 0 && Config::PRINT) {
    RefuseNegativeValue(area.value);
    return nullptr;
  }
  area.x += frame.originX;
  area.y += frame.originY;
  if (g) DrawHighlight(*g, area, frame);
  // While the surface isn't registering touches the control has been drawn but null comes back, so
  // callers test the result before using it.
  return IsRegistTouch() ? Register(std::move(area), frame) : nullptr;
}

Ref<TouchComponent> GameView::Register(Request area, const Frame& frame) {
  // Edges are in units of the frame with the origin included. FitEdges may also set flags in the
  // option, so it has to run before the option is used for cutting and handed over.
  Edges edges = TouchAreas::WithMargins(area.id, area.x, area.y, area.w, area.h, area.option);
  FitEdges(area, edges);
  const auto units = [&](int pixels) { return ToInt(pixels * 100.0f / frame.scale + 0.01f); };
  edges = TouchAreas::CutToScreen(area.id, area.option, edges, units(GetWidth()), units(GetHeight()));

  // From the frame's units to the view's: with a frame scale of 200 and a view ratio of 100, a
  // length of 30 becomes 60.
  const auto inView = [ratio = frame.scale / GetScaleRatio()](int length) { return ToInt(ratio * length); };
  // Origin and distance from it are rounded apart, so one origin adds the same whole number to the
  // areas drawn with it.
  const int left = inView(edges.left - frame.originX) + inView(frame.originX), width = inView(edges.right - edges.left);
  const int top = inView(edges.top - frame.originY) + inView(frame.originY), height = inView(edges.bottom - edges.top);
  // The option is moved away here; below this point only the numbers of the request may be read.
  const Ref<TouchComponent> added =
      AddTouchComponent(area.id, left, top, width, height, area.value, std::move(area.option));
  // The component may come back with another width than asked for, and the drawn part follows: 125
  // instead of 100 turns an offset of 20 into 25. A width of zero can't be divided by and counts
  // as unstretched.
  const float stretch = width > 0 ? static_cast<float>(added->width) / static_cast<float>(width) : 1;
  const Edges shown{std::max(area.x, edges.left), std::max(area.y, edges.top), std::min(area.x + area.w, edges.right),
                    std::min(area.y + area.h, edges.bottom)};
  added->drawn = {added->x + ToInt(stretch * inView(shown.left - edges.left)), top + inView(shown.top - edges.top),
                  ToInt(stretch * inView(shown.right - shown.left)), inView(shown.bottom - shown.top)};
  added->SetPaint(area.x, area.y);
  for (const Ref<TouchComponent>& other : GetComponents()) {
    if (other != added) TouchAreas::SplitOverlap(*added, *other);
  }
  return added;
}

void GameView::FitEdges(Request& area, Edges& edges) const {
  const bool isHeld = CheckFirstTouch(area.id, area.value);
  switch (area.id) {
    case ID_MAINMENU:
      if (formMan_->GetCurrentForm() != formMan_->GetTopForm()) edges.right = area.x + area.w;
      break;
    case ID_SUBMENU:
      if (GetComponentId(ID_MAINMENU)) edges.left = area.x;
      break;
    case ID_SLIST:
      // DrawScrollBar sets this flag and it holds until another bar is drawn, so a bar has to come
      // before its rows to affect them in the same frame.
      if (addScrollMargin_) edges.right += SCROLL_MARGIN;
      break;
    case ID_VSCROLLBAR:
    case ID_VSCROLLBAR2:
    case ID_VSCROLLBAR3:
      if (isHeld) area.option.flag |= TouchOption::FLAG_TOP_PRIORITY;
      if (!isHeld) edges = {edges.left, edges.top - THUMB_REACH, edges.right, edges.bottom + THUMB_REACH};
      break;
    case ID_VSCROLLBTN:
      CutScrollZone(edges, NumberOf(area.value) == 1, GetComponents());
      break;
    case ID_TRACKBAR:
      if (!isHeld) break;
      area.option.flag |= TouchOption::FLAG_TOP_PRIORITY;
      edges = {0, 0, GetGameWidth(), GetGameHeight()};
      break;
  }
}

// What follows from all areas of a frame

void GameView::EndTouchRegist(Graphics& g) {
  Ref<TouchComponent> bar;
  bool hasMarker = false;
  for (const Ref<TouchComponent>& area : GetComponents()) {
    // The last matching bar counts. ID_VSCROLLBAR2 isn't looked for, so beside such a bar alone no
    // scroll zones are added.
    if (area->id == ID_VSCROLLBAR || area->id == ID_VSCROLLBAR3) bar = area;
    hasMarker = hasMarker || area->Check(TouchOption::FLAG_MARKER);
  }
  FitList(bar);
  // The option holds the number of items and then how many fit, so 8 and 10 means an idle bar.
  // FitList runs first because its zones take the width of the rows before they are widened.
  if (bar && bar->option.args[1] >= bar->option.args[0]) {
    // All items are visible: the rows take the bar's place.
    bar->option.flag |= TouchOption::FLAG_MIN_PRIORITY;
    bar->x += IDLE_BAR_SHIFT;
    for (const Ref<TouchComponent>& area : GetComponents()) {
      if (area->id == ID_SLIST) area->width += IDLE_BAR_SHIFT;
    }
  }
  if (hasMarker) {
    AddTouchComponent(ID_UNMARKER, 0, 0, GetGameWidth(), GetGameHeight(), 0,
                      TouchOption::Create(TouchOption::FLAG_THROUGH));
  }
  DrawMarkers(g);
  CountUp(loopFrame_);
  SurfaceBase::EndTouchRegist(g);
}

/// The first and the last row reach a little further. A finger that slides on from them finds a zone that scrolls.
void GameView::FitList(const Ref<TouchComponent>& bar) {
  std::vector<Ref<TouchComponent>> items;
  std::ranges::copy_if(GetComponents(), std::back_inserter(items),
                       [](const auto& area) { return area->id == ID_SLIST; });
  if (items.empty()) return;
  const auto number = [](const Ref<TouchComponent>& item) { return NumberOf(item->value); };
  const TouchComponent& first = **std::ranges::min_element(items, {}, number);
  const TouchComponent& last = **std::ranges::max_element(items, {}, number);

  // Copied now, because first and last refer to components that the loop changes.
  const int top = first.y, bottom = last.y + last.height;
  int left = std::numeric_limits<int>::max(), right = std::numeric_limits<int>::min();
  bool holdsTop = false, holdsBottom = false;
  for (const Ref<TouchComponent>& item : items) {
    const bool isTop = item->y == top, isBottom = item->y + item->height == bottom;
    if (!isTop && !isBottom) continue;
    if (isTop) item->y -= LIST_END_REACH;
    // A top row has moved up by 10 and grows by 10, so its lower edge stays. A bottom row just
    // grows, and a row that is both gains 20. Neighbours on the same edge are extended alike.
    item->height += (isTop + isBottom) * LIST_END_REACH;
    left = std::min(left, item->x);
    right = std::max(right, item->x + item->width);
    holdsTop = holdsTop || (isTop && CheckTouch(ID_SLIST, item->value));
    holdsBottom = holdsBottom || (isBottom && CheckTouch(ID_SLIST, item->value));
  }
  if (!bar) return;

  const auto addZone = [&](bool holdsRow, int value, int y, int height) {
    // A zone exists only while a finger holds an end row or the zone itself, so a fresh tap beyond
    // the list doesn't scroll.
    if (!holdsRow && !CheckTouch(ID_VSCROLLBTN, value)) return;
    AddTouchComponent(ID_VSCROLLBTN, left, y, right - left, height, value, TouchOption::Create(bar->option.args));
  };
  // The zones begin at the extended rows: a list from 100 to 400 gets zones from 0 to 90 and from
  // 410 to 650. The lowest bit of the value marks the downward one.
  addZone(holdsTop, bar->value, 0, first.y);
  addZone(holdsBottom, bar->value | 1, last.y + last.height, DOWN_ZONE_HEIGHT);
}

/*
 * Runs dialogs in immediate mode: HandleEvents calls the handler for a pointer event, if there is
 * one, and then for Repaint, and the handler declares its widgets each time. The declarations grow
 * a tree in `state.pass`, which EndWindow measures, places and paints, but only in Repaint.
 * Painting notes where named widgets ended up, and later pointer events are tested against these
 * places. What has to outlive an event is kept in `state` under the widgets' names, so a name must
 * be unique and stay the same.
 */
#include "engine/gui/Widgets.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <utility>

#include "base/Finally.h"
#include "base/Text.h"
#include "engine/Screen.h"
#include "engine/gui/Panels.h"
#include "engine/gui/TextEdit.h"
#include "engine/gui/WidgetLayout.h"
#include "engine/input/InputLatch.h"
#include "engine/system/Clock.h"

namespace engine::gui {

namespace {

using Kind = Widget::Kind;

// In design pixels.
constexpr float TITLE_HEIGHT = 16.5f, FRAME = 3, MARGIN = 10;
constexpr float DESIGN_TEXT_SIZE = 10;
constexpr float WHEEL_SPEED = 400;      // pixels for a whole turn of the axis
constexpr float DRAG_BEGINS_AFTER = 8;  // pixels
constexpr Color MARKED{0.341f, 0.690f, 0.973f, 0.4f};

struct WindowFrame {
  std::string title;
  float width, scale;
};

/// What is being handled and built at the moment.
struct Pass {
  GuiEvent event = GuiEvent::Repaint;
  // Owns the tree. Moving this pointer leaves the widgets where they are, so `open` stays valid
  // while a pass is set aside.
  std::unique_ptr<Widget> area;
  std::vector<Widget*> open;  // the innermost last
  std::optional<WindowFrame> window;
};

// Outlives the single event. A nested HandleEvents sets only `pass` aside and shares the rest.
struct State {
  Pass pass;
  std::map<std::string, Rect> places;  // of named widgets, as they were painted last
  std::map<std::string, float> scrolled;
  std::string focus, pressed, dragged;
  float dragDistance = 0;

  std::string edited;  // the field to which `edit` belongs
  TextEdit edit;
  // Negative while the text is shorter than the field; painting and MoveCaret take that as 0.
  float editScrolled = 0;
};
State state;

float ScaleOf(const Style& style) { return style.size / DESIGN_TEXT_SIZE; }

Rect Moved(const Rect& box, Vec2 origin) { return {box.x - origin.x, box.y - origin.y, box.width, box.height}; }

Rect Common(const Rect& a, const Rect& b) {
  const float left = std::max(a.x, b.x), top = std::max(a.y, b.y);
  const float right = std::min(a.x + a.width, b.x + b.width), bottom = std::min(a.y + a.height, b.y + b.height);
  // Boxes that don't meet give a width or height of 0, which no touch can hit, as Touches excludes
  // the far edges.
  return {left, top, std::max(right - left, 0.0f), std::max(bottom - top, 0.0f)};
}

bool Touches(const Touch& touch, const std::string& name) {
  const auto found = state.places.find(name);
  if (found == state.places.end()) return false;
  const Rect& box = found->second;
  // Touches count from the bottom, boxes from the top: on a screen 720 high, 700 becomes 20.
  const float y = Screen::Height() - touch.y;
  return touch.x >= box.x && touch.x < box.x + box.width && y >= box.y && y < box.y + box.height;
}

// The parent holds its children by pointer, so the reference stays valid when more of them are
// added.
Widget& Add(Kind kind) {
  if (state.pass.open.empty()) throw InvalidOperationException("a widget needs an area");
  return *state.pass.open.back()->children.emplace_back(std::make_unique<Widget>(kind));
}

void Open(Widget& widget) { state.pass.open.push_back(&widget); }

void CloseInnermost() {
  // The first entry is the area itself, which is left for EndWindow to close.
  if (state.pass.open.size() < 2) throw InvalidOperationException("no row or scroll is open");
  state.pass.open.pop_back();
}

// Painting

void PaintButton(const Widget& button, const Rect& box) {
  const float scale = ScaleOf(button.style);
  const bool pressed = state.pressed == button.name;
  if (state.focus == button.name) {
    const Rect ring{box.x - 2 * scale, box.y - 2 * scale, box.width + 4 * scale, box.height + 4 * scale};
    // Transparent paint cuts no hole into the layer below it, so this draws a full blue box. The
    // button has to come after it and leaves 2 design pixels of it as a ring.
    DrawField(ring, {1, 1, 1, 0}, true, 2 * scale);
  }
  DrawButton(box, button.style.background, pressed, scale);
  Style style = button.style;
  style.align = Align::MiddleCenter;
  Label({box.x, box.y + (pressed ? scale : 0), box.width, box.height - 1.5f * scale}, button.text, style);
}

/// The text of a field with what an input method is still working on, and the caret behind it.
void PaintEditedText(const Rect& inner, const Style& style) {
  const std::string& composition = InputLatch::Shown().Composition();
  const std::string before = state.edit.text.substr(0, state.edit.caret);
  const float start = style.font->Width(before, style.size);
  const float caret = start + style.font->Width(composition, style.size);
  // All three are measured from the start of the text. The clamp below keeps the caret in view
  // with 2 pixels to spare: in a field 100 wide, a caret at the end of a text of 150 moves the
  // scroll from 0 to 52 and is drawn at 98.
  const float end = caret + style.font->Width(state.edit.text.substr(state.edit.caret), style.size);
  // No further than the text needs, or what is left of a long one would lie outside.
  state.editScrolled = std::clamp(std::min(state.editScrolled, end - inner.width + 2), caret - inner.width + 2, caret);

  BeginGroup(inner);
  const float x = -std::max(state.editScrolled, 0.0f);
  // While everything is marked, the caret stands behind the last character, so its position is
  // also the width of the text.
  if (state.edit.marked) FillRect({x, 0, caret, inner.height}, MARKED);
  Label({x, 0, inner.width, inner.height}, before + composition + state.edit.text.substr(state.edit.caret), style);
  const float line = std::max(1.0f, std::round(ScaleOf(style) * 0.8f));
  FillRect({x + start, inner.height - line, caret - start, line}, style.color);
  // Changes every half second; the caret is hidden while this is true, for example from 0.5 to 1
  // s.
  const bool blinks = Clock::SteadyNanos() / 500'000'000 % 2 == 1;
  if (!blinks) FillRect({x + caret, 0, line, inner.height}, style.color);
  EndGroup();
}

void PaintField(const Widget& field, const Rect& box) {
  const float scale = ScaleOf(field.style), size = field.style.size * 1.2f;  // with room for a line below
  DrawField(box, field.style.background, state.focus == field.name, scale);
  const Rect inner{box.x + 4 * scale, box.y + (box.height - size) / 2, box.width - 8 * scale, size};
  Style style = field.style;
  style.align = Align::MiddleLeft;
  if (state.focus == field.name) {
    PaintEditedText(inner, style);
    return;
  }
  BeginGroup(inner);
  Label({0, 0, inner.width, inner.height}, field.text, style);
  EndGroup();
}

/// Line by line, for the drawing layer sets lines without space between them.
void PaintText(const Widget& widget, const Rect& box) {
  const Style& style = widget.style;
  const float lineHeight = LINE_HEIGHT * style.size, padding = style.padding;
  const bool inMiddle = style.align >= Align::MiddleLeft;
  const auto lines = std::ranges::count(widget.text, '\n') + 1;
  // Two lines of size 10 are 27 high and begin 11.5 below the top of a box of 50.
  float y = inMiddle ? box.y + (box.height - lines * lineHeight) / 2 : box.y + padding;
  Style lineStyle = style;
  // Each line gets a box of just its own height and is centred in it vertically. Adding 3 keeps
  // the horizontal side, which relies on Align listing its values in rows of three.
  if (!inMiddle) lineStyle.align = static_cast<Align>(static_cast<int>(style.align) + 3);
  for (std::string_view rest = widget.text; !rest.empty(); y += lineHeight) {
    const std::string_view line = rest.substr(0, rest.find('\n'));
    // The last line has no feed to skip, hence the limit.
    rest.remove_prefix(std::min(rest.size(), line.size() + 1));
    Label({box.x + padding, y, box.width - 2 * padding, lineHeight}, line, lineStyle);
  }
}

void PaintScrollBar(const Widget& scroll) {
  const float content = scroll.ContentHeight(), height = scroll.box.height;
  if (content <= height) return;
  constexpr float WIDTH = 4;
  // The bar takes the same share of the height as the visible part has of the content: 100 of 400
  // gives a length of 25, and at the largest scroll, 300, it starts at 75 and ends at the bottom.
  const float length = height * height / content;
  FillRect({scroll.box.width - WIDTH, scroll.scrolled * height / content, WIDTH, length}, {0, 0, 0, 0.25f});
}

/// `origin` is where the current group begins, `clip` what can be seen of it.
void Paint(const Widget& widget, Vec2 origin, const Rect& clip) {
  // Widget boxes are in screen coordinates, drawing is relative to the group: in a scroll at 100,
  // 50 a child at 110, 70 is painted at 10, 20.
  const Rect box = Moved(widget.box, origin);
  if (!widget.name.empty()) state.places[widget.name] = Common(widget.box, clip);
  if (widget.kind == Kind::Button) PaintButton(widget, box);
  if (widget.kind == Kind::Field) PaintField(widget, box);
  if (widget.kind == Kind::Text) PaintText(widget, box);
  if (widget.kind == Kind::Row && widget.style.background.a > 0) FillRect(box, widget.style.background);
  if (widget.kind != Kind::Scroll) {
    for (const auto& child : widget.children) Paint(*child, origin, clip);
    return;
  }
  BeginGroup(box);
  // The clip narrows with each scroll, so what has been moved out of view has an empty place and
  // can't be touched.
  for (const auto& child : widget.children) Paint(*child, {widget.box.x, widget.box.y}, Common(widget.box, clip));
  PaintScrollBar(widget);
  EndGroup();
}

/// Lists can't be moved beyond their ends.
void LimitScrolls(Widget& widget) {
  if (widget.kind == Kind::Scroll) {
    float& scrolled = state.scrolled[widget.name];
    // Written back to `state`, so that pulling beyond an end piles up no surplus that would have
    // to be undone before the list moves again. It takes the height from `size`, as `box` isn't
    // set yet in this pass.
    scrolled = std::clamp(scrolled, 0.0f, std::max(widget.ContentHeight() - widget.size.y, 0.0f));
    widget.scrolled = scrolled;
  }
  for (const auto& child : widget.children) LimitScrolls(*child);
}

void PlaceAndPaint(const Rect& box) {
  Widget& area = *state.pass.area;
  // Needs the measured sizes and must come before Place, which subtracts `scrolled`.
  LimitScrolls(area);
  area.Place(box);
  Paint(area, {}, {0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())});
}

// Input

bool IsClicked(const std::string& name) {
  // A click needs a press and a release on the same widget. Sliding off and back still counts; a
  // release elsewhere, a cancelled touch or a drag that DragScroll has taken over doesn't.
  bool clicked = false;
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == TouchPhase::Began && Touches(touch, name)) state.pressed = name;
    if (state.pressed != name) continue;
    if (touch.phase == TouchPhase::Ended) clicked = Touches(touch, name);
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) state.pressed.clear();
  }
  return clicked;
}

void DragScroll(const std::string& name) {
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == TouchPhase::Began && Touches(touch, name)) {
      state.dragged = name;
      state.dragDistance = 0;
    }
    if (touch.phase != TouchPhase::Moved || state.dragged != name) continue;
    state.dragDistance += std::abs(touch.dy);
    // Moves of 3, 3 and 3 pixels add up to 9, so only the third one scrolls. It also empties
    // `pressed`, so that the release won't click a button under the finger.
    if (state.dragDistance < DRAG_BEGINS_AFTER) continue;
    state.pressed.clear();
    state.scrolled[name] += touch.dy;
  }
}

/// Puts the caret between the characters that were touched.
void MoveCaret(const std::string& name, const Style& style, float touchX) {
  // From the screen to the text: minus the field's left edge and the inset of 4 design pixels,
  // which must match PaintField, plus what has been scrolled away.
  const float x = touchX - state.places[name].x - 4 * ScaleOf(style) + std::max(state.editScrolled, 0.0f);
  const std::string& text = state.edit.text;
  std::size_t position = 0;
  while (position < text.size()) {
    std::size_t next = position;
    NextCharacter(text, next);
    // With characters 10 wide, x = 14 passes the first middle at 5 but not the second at 15, so
    // the caret lands behind the first character.
    const float middle = (style.font->Width(text.substr(0, position), style.size) +
                          style.font->Width(text.substr(0, next), style.size)) /
                         2;
    if (x < middle) break;
    position = next;
  }
  state.edit.caret = position;
  state.edit.marked = false;
}

/// A field opens with its text marked: whoever wants another one just types it. The text that was edited last, which
/// may have been refused, comes back as it was left.
void BeginEditing(const std::string& name, const std::string& text) {
  // Noted even if the text is the same and the function ends early, since IsTyping compares this
  // name with the focus.
  const bool opens = std::exchange(state.edited, name) != name;
  if (state.edit.text == text) return;
  // If the application has changed the text of a field that is already open, the caret goes to its
  // end and nothing is marked.
  state.edit = {text, text.size(), opens};
  state.editScrolled = 0;
}

Skin MakeSkin() {
  Style plain;
  plain.font = Font::Load("Fonts/default");
  plain.color = {0.118f, 0.118f, 0.118f, 1};
  Skin skin{plain, plain, plain, plain, plain};
  skin.button.fontStyle = skin.mainButton.fontStyle = FontStyle::Bold;
  skin.button.color = {1, 1, 1, 1};
  skin.button.background = {0.341f, 0.690f, 0.973f, 1};
  skin.mainButton.color = {0.353f, 0.184f, 0.02f, 1};
  skin.mainButton.background = {1, 0.698f, 0.235f, 1};
  skin.box.background = {0.992f, 0.996f, 0.980f, 1};
  skin.textField.background = {1, 1, 1, 1};
  return skin;
}

}  // namespace

void HandleEvents(const std::function<void(GuiEvent)>& handle) {
  // A dialog may open while an event of the application is being handled.
  Pass outer = std::exchange(state.pass, {});
  // Declared after `outer`, which it refers to, and so destroyed before it.
  const Finally restore([&] { state.pass = std::move(outer); });
  const auto run = [&](GuiEvent event) {
    ResetGroups();
    state.pass.event = event;
    handle(event);
  };
  const std::vector<Touch>& touches = Input::Touches();
  const auto any = [&](auto... phases) {
    return std::ranges::any_of(touches, [&](const Touch& touch) { return ((touch.phase == phases) || ...); });
  };
  // At most one pointer event, even when touches differ in phase: a new touch outranks a release,
  // and a release outranks a move. The widgets look through all touches themselves.
  if (any(TouchPhase::Began)) {
    run(GuiEvent::PointerDown);
  } else if (any(TouchPhase::Ended, TouchPhase::Canceled)) {
    run(GuiEvent::PointerUp);
  } else if (any(TouchPhase::Moved)) {
    run(GuiEvent::PointerDrag);
  }
  run(GuiEvent::Repaint);
  ResetGroups();
}

GuiEvent CurrentEvent() { return state.pass.event; }

Skin& DefaultSkin() {
  // Made on the first call, which also loads the font. A change through the reference affects
  // whatever takes its style from the skin afterwards.
  static Skin& skin = *new Skin(MakeSkin());
  return skin;
}

void BeginWindow(std::string_view title, float width, float scale) {
  state.pass.area = std::make_unique<Widget>(Kind::Column);
  state.pass.open = {state.pass.area.get()};
  state.pass.window = {std::string(title), width, scale};
}

void EndWindow() {
  // Also drops rows and scrolls that are still open. The frame is taken next, so BeginWindow must
  // have come before in the same event.
  state.pass.open.clear();
  const WindowFrame window = *std::exchange(state.pass.window, {});
  // Pointer events need no layout; their widgets have already been tested against the places
  // painted last.
  if (state.pass.event != GuiEvent::Repaint) return;
  const float scale = window.scale, titleHeight = window.title.empty() ? 0 : TITLE_HEIGHT * scale;
  // At scale 2 with a title, the margin is 26, the title 33 and the top 39; of a width of 600 the
  // content gets 548.
  const float margin = (FRAME + MARGIN) * scale, top = FRAME * scale + titleHeight;
  state.pass.area->Measure(window.width - 2 * margin);
  const float height = top + state.pass.area->size.y + margin;
  const Rect box{std::round((Screen::Width() - window.width) / 2), std::round((Screen::Height() - height) / 2),
                 window.width, std::round(height)};
  DrawWindow(box, titleHeight, scale);

  Style style = DefaultSkin().label;
  style.size = static_cast<int>(DESIGN_TEXT_SIZE * scale);
  style.fontStyle = FontStyle::Bold;
  style.align = Align::MiddleCenter;
  style.color = {0.98f, 0.98f, 0.882f, 1};
  Label({box.x, box.y + FRAME * scale, box.width, titleHeight}, window.title, style);
  PlaceAndPaint({box.x + margin, box.y + top, box.width - 2 * margin, state.pass.area->size.y});
}

void BeginRow(const Style* box) {
  Widget& row = Add(Kind::Row);
  if (box) row.style = *box;
  Open(row);
}

void EndRow() { CloseInnermost(); }

void BeginScroll(const std::string& name, float maxWidth, float maxHeight) {
  Widget& scroll = Add(Kind::Scroll);
  scroll.name = name;
  scroll.maxWidth = maxWidth;
  scroll.maxHeight = maxHeight;
  if (state.pass.event == GuiEvent::Repaint) {
    // Repaint comes once in each HandleEvents, so the wheel isn't counted twice. The value may run
    // past an end here; LimitScrolls corrects it in EndWindow.
    state.scrolled[name] -= Input::Axis("Mouse ScrollWheel") * WHEEL_SPEED;
  } else {
    DragScroll(name);
  }
  Open(scroll);
}

void EndScroll() { CloseInnermost(); }

void Space(float pixels) {
  // In a row the gap is horizontal, elsewhere vertical.
  const bool inRow = !state.pass.open.empty() && state.pass.open.back()->kind == Kind::Row;
  Widget& space = Add(Kind::Space);
  (inRow ? space.width : space.height) = pixels;
}

void TextLabel(std::string_view text, const Style& style, float width, float height) {
  Widget& label = Add(Kind::Text);
  label.text = text;
  label.style = style;
  label.width = width;
  label.height = height;
}

bool Button(const std::string& name, std::string_view text, const Style& style, float width, float maxWidth) {
  Widget& button = Add(Kind::Button);
  button.name = name;
  button.text = text;
  button.style = style;
  button.width = width;
  button.maxWidth = maxWidth;
  // Repaint sees the same touches again and must not handle them a second time.
  const bool clicked = state.pass.event != GuiEvent::Repaint && IsClicked(name);
  // Whoever clicks "OK" means the whole text that the field shows, which takes it in this frame's repaint.
  if (clicked) InputLatch::Shown().SettleComposition();
  return clicked;
}

std::string TextField(const std::string& name, const std::string& text, const Style& style, float width,
                      int maxLength) {
  for (const Touch& touch : Input::Touches()) {
    if (state.pass.event == GuiEvent::Repaint || touch.phase != TouchPhase::Began || !Touches(touch, name)) continue;
    Focus(name);
    // Has to come before MoveCaret, for it may replace `edit` and put the caret at the end.
    BeginEditing(name, text);
    MoveCaret(name, style, touch.x);
  }
  Widget& field = Add(Kind::Field);
  field.name = name;
  field.text = text;
  field.style = style;
  field.width = width;
  // Keys are taken in Repaint only, so once per frame; a pointer event hands the text back
  // unchanged.
  if (state.focus != name || state.pass.event != GuiEvent::Repaint) return text;

  // The focus may also have come from a call of Focus without a touch, so editing begins here too.
  BeginEditing(name, text);
  state.edit.Apply(InputLatch::Shown().Typing(), maxLength);
  // A composition takes the place of a marked text as typed characters do, though it isn't part of
  // the text yet.
  if (!InputLatch::Shown().Composition().empty()) state.edit.EraseMarked();
  // This is the place from the last painting, as the current pass is laid out only in EndWindow.
  InputLatch::Shown().AskForText(state.places[name]);
  return state.edit.text;
}

void Focus(const std::string& name) {
  state.focus = name;
  // A new name leaves `edited` alone until its TextField runs, so IsTyping stays false for a
  // focused button.
  if (name.empty()) state.edited.clear();
}
const std::string& Focused() { return state.focus; }
bool IsTyping() { return !state.focus.empty() && state.focus == state.edited; }

}  // namespace engine::gui

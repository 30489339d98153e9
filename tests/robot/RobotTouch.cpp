/*
 * Turns areas and texts of the game view into touches at points of the screen. Areas are found by
 * id and value in the view's list, texts among those that watch_ saw drawn. Taps go through
 * TapScreen(), which holds them back until the program listens and no double click can arise, and
 * then through TapAgain(). Targets are looked up anew each frame, since they move, vanish or get
 * covered.
 */
#include <algorithm>
#include <ranges>

#include "base/Numbers.h"
#include "engine/gui/Dialogs.h"
#include "engine/input/Input.h"
#include "engine/input/VirtualInput.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/language/Language.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/SurfaceManager.h"
#include "robot/Robot.h"

using engine::VirtualInput;

namespace {

constexpr int TARGET_LIMIT = 300;      // frames for an area or a text to appear
constexpr int FIRST_TOUCH_FRAME = 12;  // the program ignores earlier touches

GameView& View() { return *GameView::GetInstance(); }

Point ToScreen(int x, int y) {
  const auto [screenX, screenY] = View().LocalTouchToScreen(x, y);
  return {screenX, screenY};
}

/// Whether a touch at x, y is offered to `wanted` before another area keeps it.
bool Reaches(const TouchComponent& wanted, int x, int y) {
  // At equal priority the area later in the list gets the touch first, so it blocks only once the
  // wanted one has been passed. A higher priority blocks from either side, and areas that let
  // touches through don't count.
  bool isNewer = false;
  for (const Ref<TouchComponent>& area : View().GetComponents()) {
    if (area->GetKey() == wanted.GetKey()) {
      isNewer = true;
    } else if (area->Contains(x, y) && !area->Check(TouchOption::FLAG_THROUGH)) {
      const int ahead = area->GetPriority() - wanted.GetPriority();
      if (ahead > 0 || (ahead == 0 && isNewer)) return false;
    }
  }
  return true;
}

std::string AreaName(int id, int value) { return "area (" + std::to_string(id) + ", " + std::to_string(value) + ")"; }

}  // namespace

bool Robot::Has(int id, int value) const { return View().GetComponent(id, value) != nullptr; }

std::optional<Point> Robot::FreePointOf(int id, int value) const {
  const Ref<TouchComponent> area = View().GetComponent(id, value);
  if (!area) return std::nullopt;
  // Only the part inside the view can be touched. In a view 240 wide, an area at x 200 with width
  // 100 is cut to 200 to 240, and its middle is tried at 220.
  const int left = std::max(area->x, 0), right = std::min(area->x + area->width, View().GetGameWidth());
  const int top = std::max(area->y, 0), bottom = std::min(area->y + area->height, View().GetGameHeight());
  // Sixteenths of the area, from its middle outwards
  constexpr int PLACES[] = {8, 6, 10, 4, 12, 2, 14, 1, 15};
  for (const int row : PLACES) {
    for (const int column : PLACES) {
      const int x = left + (right - left) * column / 16, y = top + (bottom - top) * row / 16;
      if (area->Contains(x, y) && Reaches(*area, x, y)) return ToScreen(x, y);
    }
  }
  return std::nullopt;
}

bool Robot::IsTooSoon(Point point) {
  return SurfaceManager::GetInstance()->IsSecondClick(static_cast<float>(point.X), static_cast<float>(point.Y));
}

Point Robot::AwaitPointOf(int id, int value) {
  for (int frames = 0; frames < TARGET_LIMIT; ++frames, Step()) {
    const auto point = FreePointOf(id, value);
    if (point && !IsTooSoon(*point)) return *point;
  }
  Fail(AreaName(id, value) + (Has(id, value) ? " is covered" : " is not there"));
}

void Robot::TapScreen(Point point) {
  while (player_->FrameCount() < FIRST_TOUCH_FRAME) Step();
  while (IsTooSoon(point)) Step();
  lastTap_ = point;
  TapAgain();
}

// Doesn't wait for IsTooSoon() to pass, which is what makes it the second click.
void Robot::TapAgain() {
  VirtualInput::Tap(static_cast<float>(lastTap_.X), static_cast<float>(lastTap_.Y), finger_);
  Step(3);  // down, up, and the update that gets the click
}

void Robot::UseMouse() { finger_ = VirtualInput::MOUSE; }

void Robot::TapAt(int x, int y) { TapScreen(ToScreen(x, y)); }

void Robot::Tap(int id, int value) {
  const Point point = AwaitPointOf(id, value);
  // Form and selection are remembered from before the tap. If row 1 is selected, a tap on row 2
  // may only move the marker, and a second one is needed. If row 2 was selected already, nothing
  // changes and one tap is enough.
  const Ref<FormBase> top = Top();
  const int selection = top->GetTouchValue(GameView::VALUE_SELECT, 0);
  const bool hasMarker = View().GetComponent(id, value)->Check(TouchOption::FLAG_MARKER);
  TapScreen(point);
  const bool onlySelected = Top() == top && top->GetTouchValue(GameView::VALUE_SELECT, 0) != selection;
  // The point is sought again because the list may have moved, and late enough not to make a
  // double click.
  if (hasMarker && onlySelected && Has(id, value)) TapScreen(AwaitPointOf(id, value));
}

// Looks for the area just once, though TapScreen() may still let frames pass before the touch.
bool Robot::TryTap(int id, int value) {
  const std::optional<Point> point = FreePointOf(id, value);
  if (point) TapScreen(*point);
  return point.has_value();
}

bool Robot::TapAnywhere() {
  return TryTap(GameView::ID_DLGCMD, 0) || TryTap(GameView::ID_OVER, 0) || TryTap(GameView::ID_KEYPRESS, 0);
}

void Robot::Hold(int id, int value, int frames) {
  const Point point = AwaitPointOf(id, value);
  VirtualInput::Press(static_cast<float>(point.X), static_cast<float>(point.Y));
  Step(frames);
  VirtualInput::Release();
  Step(2);
}

void Robot::Drag(int id, int value, int dx, int dy, int frames, int restFrames) {
  const PointF from = AwaitPointOf(id, value);
  VirtualInput::Press(from.X, from.Y);
  Step(2);
  for (int frame = 1; frame <= frames; ++frame) {
    // The way is in units of the view, the touch in those of the screen. At a ratio of 200, a dx
    // of 30 in 4 frames leads to 15, 30, 45 and 60 from the start.
    const float part = View().GetScaleRatio() / 100 * static_cast<float>(frame) / static_cast<float>(frames);
    VirtualInput::Move(from.X + static_cast<float>(dx) * part, from.Y + static_cast<float>(dy) * part);
    Step();
  }
  Step(restFrames);
  VirtualInput::Release();
  Step(2);
}

// Ordinary texts and soft keys are translated differently, so either form counts. The search runs
// backwards to prefer the text drawn last. The result points into the texts of watch_ and has to
// be used before the next step.
const Watch::ShownText* Robot::FindText(std::string_view source) const {
  const std::string japanese(source);
  const std::string wanted[] = {TextLayout::RemoveTag(Language::LT(japanese)), Language::TranslateSoftLabel(japanese)};
  for (const Watch::ShownText& shown : watch_.Texts() | std::views::reverse) {
    if (shown.text == wanted[0] || shown.text == wanted[1]) return &shown;
  }
  return nullptr;
}

bool Robot::Shows(std::string_view source) const {
  const std::string wanted = TextLayout::RemoveTag(Language::LT(std::string(source)));
  const auto contains = [&](const Watch::ShownText& shown) { return shown.text.find(wanted) != std::string::npos; };
  return std::ranges::any_of(watch_.Texts(), contains) || FindText(source);
}

void Robot::Tap(std::string_view source) {
  // Sliding and opening windows have come to rest when a text lies at the same place twice.
  RectF before;
  for (int frames = 0; frames < TARGET_LIMIT; ++frames, Step()) {
    const Watch::ShownText* const shown = IsReady() ? FindText(source) : nullptr;
    // The first sighting only stores the place. A text seen at x 10, 14 and 14 is tapped on the
    // third frame.
    if (!shown || std::exchange(before, shown->rect) != shown->rect) continue;
    return TapScreen({ToInt(before.X + before.Width / 2), ToInt(before.Y + before.Height / 2)});
  }
  Fail("the text \"" + std::string(source) + "\" is not in sight");
}

void Robot::Back() {
  const auto& label = Top()->GetRightSoftLabel();
  if (!label || label->empty()) Fail("there is no right soft key");
  // A copy, because Tap() steps the program, which may replace the label or its form meanwhile.
  Tap(std::string(*label));
}

void Robot::Press(std::string_view key) {
  VirtualInput::Key(engine::key::FromName(key));
  Step(3);
}

void Robot::WillType(const std::string& text) { engine::Dialogs::AnswerNext(0, text); }

/*
 * Draws the game's buttons and registers the touch areas that turn a tap into a command, a list
 * value or a key. The short overloads fill in defaults and pass on to a longer one, down to the
 * one that puts a plate together from two caps and a stretched middle. Captioned buttons draw
 * their plate first and the text over it. The fingers follow the shared cursorFrame_ unless a
 * frame is passed.
 */
#include "game/subforms/widgets/Buttons.h"

#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

namespace {

constexpr int BUTTON_HEIGHT = 27;
constexpr int CAPTION_ANCHOR = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

// Packs the button's number into the touch value beside the select flag, so `index` must stay
// clear of the flag's bits.
void AddCommandTouch(Graphics& g, int x, int y, int w, int index, const TouchMargin& margin) {
  GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, w, BUTTON_HEIGHT, GameView::VALUE_SELECT | index,
                     TouchOption::Create().Margin(margin[0], margin[1], margin[2], margin[3]));
}

}  // namespace

void DrawButton(Graphics& g, int x, int y, int w) { DrawButton(g, x, y, w, false, false, 0); }

void DrawButton(Graphics& g, int x, int y, int w, bool finger, bool touch, int value) {
  DrawButton(g, x, y, w, finger, touch, value, SubForm::cursorFrame_);
}

void DrawButton(Graphics& g, int x, int y, int w, bool finger, bool touch, int value, int fingerFrame) {
  DrawButton(g, x, y, w, finger, touch, value, fingerFrame, GameView::ID_LIST);
}

void DrawButton(Graphics& g, int x, int y, int w, bool finger, bool touch, int value, int fingerFrame, int id) {
  constexpr int LEFT_CAP = 0, MIDDLE = 1, RIGHT_CAP = 2;
  const Ref<Seb>& button = AppData::GetInstance()->resCom_->seb[RESCOM_SEB_BUTTON_00];
  const Sprite left = button->GetSprite(LEFT_CAP, 0), right = button->GetSprite(RIGHT_CAP, 0);
  button->Draw(g, x, y, LEFT_CAP, Seb::ALL_LAYERS);
  // The middle takes what the caps leave: with caps of 8, a width of 60 leaves 44. When the caps
  // fill the width there is nothing to stretch and it is left out.
  if (w > left.W + right.W) AppData::DrawSebScale(g, x + left.W, y, button, MIDDLE, w - left.W - right.W, -1);
  button->Draw(g, x + w - right.W, y, RIGHT_CAP, Seb::ALL_LAYERS);
  if (finger) {
    DrawFinger(g, x + w - 5, y + 9, Graphics::FLIP_HORIZONTAL, fingerFrame);
    DrawFinger(g, x - 15, y + 9, Graphics::FLIP_NONE, fingerFrame);
  }
  if (touch) GameView::AddTouch(g, id, x, y, w, left.H, value, TouchOption::Create().Margin(0, 0, 0, 0));
}

void DrawClickButton(Graphics& g, int x, int y, int w, int value, bool finger) {
  // The different id makes the tap a key click and not a list choice.
  DrawButton(g, x, y, w, finger, true, value, SubForm::cursorFrame_, GameView::ID_KEYCLICK);
}

void DrawButton(Graphics& g, std::string_view str, int x, int y, int w, int index, bool finger, bool touch,
                bool narrowCaption) {
  DrawButton(g, x - w / 2, y, w);
  // A narrow caption on a button 96 wide at x = 120 runs from 74 to 156 on a plate from 72 to 168.
  // `left` also places the finger and the touch area, which move two pixels along with it.
  const int left = x - w / 2 + (narrowCaption ? 2 : 0), captionWidth = w - (narrowCaption ? 14 : 0);
  TextLayout::Draw(g, str, left, y, captionWidth, BUTTON_HEIGHT, AppData::DEF_COLOR_BLACK, 0, CAPTION_ANCHOR);
  if (finger) DrawFinger(g, left + w - 7, y + 9);
  if (touch) AddCommandTouch(g, left, y, w, index, {10, 10, 0, 0});
}

void DrawMeetingButton(Graphics& g, std::string_view str, int x, int y, int w, int index, bool fingerR, bool fingerL,
                       int fingerOffsetX, const TouchMargin& margin, bool touch) {
  const int left = x - w / 2;
  DrawButton(g, left, y, w);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawText(str, left + 4, y + 13, w - 8, CAPTION_ANCHOR);
  if (fingerR) DrawFinger(g, left + w + fingerOffsetX - 5, y + 9, Graphics::FLIP_HORIZONTAL);
  if (fingerL) DrawFinger(g, left - fingerOffsetX - 15, y + 9, Graphics::FLIP_NONE);
  if (touch) AddCommandTouch(g, left, y, w, index, margin);
}

// A bool as the ninth argument picks this overload; an int picks the longer one, where it moves
// the fingers.
void DrawMeetingButton(Graphics& g, std::string_view str, int x, int y, int w, int index, bool fingerR, bool fingerL,
                       bool touch) {
  DrawMeetingButton(g, str, x, y, w, index, fingerR, fingerL, 0, MEETING_BUTTON_MARGIN, touch);
}

void DrawMeetingButton(Graphics& g, std::string_view str, int x, int y, int w, int index, bool finger) {
  // Eight arguments pick the longest overload with its defaults, so the button takes touches.
  DrawMeetingButton(g, str, x, y, w, index, finger, finger);
}

void DrawMeetingButton(Graphics& g, std::string_view str, int y, int index) {
  DrawMeetingButton(g, str, 120, y, 96, index, true);
}

void DrawMenuButton(Graphics& g, int x, int y, int width, int height, bool isSelect) {
  constexpr int LEFT_CAP = 0, MIDDLE = 1, RIGHT_CAP = 2, HIGHEST_LOW_BUTTON = 28;
  const Ref<Seb>& button = AppData::GetInstance()->resCom_->seb[RESCOM_SEB_MENU_BUTTON_WIDE];
  // Frames go in pairs, the low variant second: a selected button 28 high gets frame 3, an
  // unselected one 40 high gets frame 0. The height picks the frame and stretches nothing.
  const int frame = (isSelect ? 2 : 0) + (height <= HIGHEST_LOW_BUTTON ? 1 : 0);
  const Sprite left = button->GetSprite(frame, LEFT_CAP), middle = button->GetSprite(frame, MIDDLE),
               right = button->GetSprite(frame, RIGHT_CAP);
  button->Draw(g, x, y, frame, LEFT_CAP);
  // Here the parts are layers of one frame with offsets of their own, so the middle's and the
  // right cap's X are taken off to make them land flush.
  AppData::DrawSebScale(g, x + left.W - middle.X, y, button, frame, MIDDLE, width - left.W - right.W, -1);
  button->Draw(g, x + width - right.W - right.X, y, frame, RIGHT_CAP);
}

void DrawSelectCommand(Graphics& g, int x, int y, int width, int height, int index) {
  GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, width, height, GameView::VALUE_SELECT | index,
                     TouchOption::Create(TouchOption::FLAG_TOUCH_RECT).Margin(0, 0, 0, 0));
}

void DrawChatButton(Graphics& g, std::string_view str, int x, int y, int w, int h, int key) {
  DrawBox(g, x, y, w, h, AppData::DEF_COLOR_WHITE, AppData::Rgb(32, 125, 206));
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawTextBold(str, x + 2, y + h / 2, w - 4, AppData::DEF_COLOR_BLACK, CAPTION_ANCHOR);
  GameView::AddTouch(g, GameView::ID_KEYCLICK, x, y, w, h, GameView::VALUE_KEY | key);
}

void DrawChatShortcut(Graphics& g, int x, int y) { AppData::AddShortcut(g, AppData::SHORTCUT_CHAT, x, y); }

void DrawSwitchButton(Graphics& g, std::string_view name, int x, int y, bool isOn, int index) {
  constexpr int KNOB_X = 48, KNOB_TRAVEL = 53;
  const int side = isOn ? AppData::YES : AppData::NO;
  ResourceManager& common = *AppData::GetInstance()->resCom_;
  common.DrawSeb(g, x, y, RESCOM_SEB_YES_NO, 0);
  g.FillRect(x + 2, y + 2, 40, 20, AppData::DEF_COLOR_WHITE);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawText(name, x + 1, y + 12, 42, CAPTION_ANCHOR);
  // `side` is 0 for on and 1 for off, so the knob sits at x + 48 or x + 101 and takes frame 1 or
  // 2.
  common.DrawSeb(g, x + KNOB_X + KNOB_TRAVEL * side, y + 2, RESCOM_SEB_YES_NO, side + 1);
  // The free half is the one without the knob. For `index` 3 it reports 6 while the switch is on
  // and 7 while it is off.
  GameView::AddTouch(g, GameView::ID_LIST, x + KNOB_X + KNOB_TRAVEL * (1 - side), y + 2, 48, 20,
                     GameView::VALUE_FOCUS | (side + 2 * index), TouchOption::Create().Margin(0, 0, 0, 0));
}

/*
 * Runs a dialog window that zooms in and then shows a message and a row of buttons. SetButtons
 * gives the labels, InitDialogBase renders the empty window into an image, UpdateDialogBase
 * advances the zoom and the selection, and DrawDialogBase scales that image until the dialog is
 * open, then puts the message and the buttons on it. The title goes into the image, so it has to
 * be set before InitDialogBase.
 */
#include "game/subforms/widgets/DialogBase.h"

#include "framework/runtime/text/StringUtil.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Arrows.h"
#include "resources/ResCom.h"

void DialogBase::SetButtons(std::string_view buttons) {
  // Labels are separated by tabs; an empty string gives a single default button.
  selectButtons_ = StringUtil::Split(buttons.empty() ? MyFormBase::LT("了解") : std::string(buttons), "\t");
}

void DialogBase::InitDialogBase(int width, int height) {
  width_ = width;
  height_ = height;
  wipeRatio_ = 0;
  // Releases the picture of an earlier call before a new one replaces it.
  Dispose();
  window_ = Image::CreateImage(width, height, Image::Format::RGB24);
  Offscreen::Render(window_, [this](Graphics& g, Offscreen&) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_NORMAL, title_, width_, height_, 0, false, false);
    AppData::DrawBox(g, 7, 22, width_ - 11, height_ - 42);
    return true;
  });
}

void DialogBase::Dispose() { window_ = Lib::Dispose(window_); }

void DialogBase::UpdateDialogBase(int frame, int& select) {
  constexpr int ZOOM_FRAMES = 4;
  wipeRatio_ = Graph::Easing(50, 100, ZOOM_FRAMES, frame, 90);
  StepDialogButtons(select, selectButtons_.Length());
}

void StepDialogButtons(int& select, int buttons) {
  Canvas& canvas = Canvas::GetInstance();
  if (canvas.CheckKeyRepeat(Canvas::KEY_RIGHT)) {
    select = Rem(select + 1, buttons);
  } else if (canvas.CheckKeyRepeat(Canvas::KEY_LEFT)) {
    // Adding `buttons` first keeps the value from going below 0: from 0 with three buttons it
    // gives 2.
    select = Rem(select + buttons - 1, buttons);
  }
}

void DialogBase::DrawDialogBase(Graphics& g, int select) const {
  const int width = width_ * wipeRatio_ / 100, height = height_ * wipeRatio_ / 100;
  // Moves the origin to the window's corner and leaves it there.
  AppData::SetOffsetPosCenter(g, width, height, 0, GameView::GetInstance()->GetGameHeight());
  if (IsOpen()) {
    g.DrawImage(window_, 0, 0);
    DrawMessage(g);
    DrawDialogButtons(g, selectButtons_, select, width_ / 2, height_ - 16);
  } else if (wipeRatio_ > 0) {
    // Keeps the zooming picture faint: at a ratio of 50 it weighs 32 and what lies below weighs
    // 223, together 255.
    const int opacity = wipeRatio_ * 64 / 100;
    const RenderModeGuard blend(g, Graphics::OP_ADD, opacity, 255 - opacity);
    g.DrawScaledImage(window_, 0, 0, width, height, 0, 0, width_, height_);
  }
}

void DialogBase::DrawMessage(Graphics& g) const {
  constexpr int LINE_SPACE = 6;
  // Translated first: with its icon the text is no longer the one that has a translation.
  const std::string message = text_.find("[m]") == std::string::npos
                                  ? text_
                                  : StringUtil::Replace(MyFormBase::LT(text_), "[m]", "<pic=pic_icon_money>");
  // Off for this text alone; the guard brings the earlier setting back.
  Font::PushLocalizeSetting(false);
  const Finally restore(Font::PopLocalizeSetting);
  TextLayout::Draw(g, message, 10, 21, width_ - 20, height_ - 42, AppData::DEF_COLOR_BLACK, LINE_SPACE,
                   Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void DrawDialogButtons(Graphics& g, const Array<std::string>& labels, int select, int centerX, int y, bool finger) {
  constexpr int PITCH = 93, BAR_HEIGHT = 14;
  const int buttons = labels.Length();
  int labelWidth = 0;
  // The widest label sets one bar width for all the buttons.
  for (const std::string& label : labels) labelWidth = std::max(labelWidth, g.StringWidth(label));

  for (int i = 0; i < buttons; ++i) {
    // Spreads the row evenly around `centerX`: two buttons around 120 are centred on 74 and 167.
    const int center = centerX + PITCH * i - (buttons - 1) * PITCH / 2;
    const int barLeft = center - (labelWidth + 2) / 2 - 5, barWidth = labelWidth + 12;
    AppData::GetInstance()->resCom_->DrawSeb(g, center - 42, y, RESCOM_SEB_DIALOG_BUTTON);
    if (i == select) g.FillRect(barLeft, y + 6, barWidth, BAR_HEIGHT, AppData::DEF_CURSOR_COLOR);
    g.DrawString(labels[i], center, y + 7, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
    if (i == select && finger) DrawFinger(g, barLeft + barWidth - 3, y + 8);
    // A lone button leaves nothing to choose, so its touch is registered without a rectangle or an
    // index.
    if (buttons == 1) {
      GameView::AddTouch(GameView::ID_DLGCMD);
    } else {
      GameView::AddTouch(g, GameView::ID_DLGCMD, barLeft, y + 7, barWidth, BAR_HEIGHT, GameView::VALUE_SELECT | i);
    }
  }
}

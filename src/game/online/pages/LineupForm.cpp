/*
 * Shows the first of the recommended games, uncovers its explanation step by step and then lets
 * the player open a game's page or leave for the title. Update counts frames, and GetRevealStep
 * turns the count into an index into clip_, by which DrawExplanation limits the text. Once the
 * index runs past the end, push_ lets input, the highlight and the title button in. Keys and
 * touches share select_, whose last value is the title button. The list must not be empty, since
 * its first entry is read without a test.
 */
#include "game/online/pages/LineupForm.h"

#include "game/screens/Counter.h"
#include "game/store/service/NuvraText.h"
#include "game/store/service/StoreScreens.h"
#include "game/subforms/Screen.h"
#include "resources/ResLineup.h"

namespace {

constexpr int REVEAL_DELAY = 10, REVEAL_STEP_FRAMES = 5;
/// A text of these heights has two lines.
constexpr int TWO_LINES_LOWEST = 37, TWO_LINES_HIGHEST = 46;

}  // namespace

LineupForm::LineupForm(int type, LineupManager::Lineups lineups)
    : MyFormBase(FORMID_LINEUP), type_(type), linups_(std::move(lineups)) {}

bool LineupForm::Init() {
  MyFormBase::Init();
  resLineupLayout_ = StoreScreens::LoadSet("lineup_layout.dat");
  // The title button is selected at first, so a hasty press leaves the screen instead of opening
  // the browser.
  select_ = GetTitleButton();
  LayOutExplanation();
  apdat_->SaveSystem();  // for the counts of what was shown
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  return true;
}

void LineupForm::LayOutExplanation() {
  // Draw takes the same guard, so the text is measured and drawn under one setting.
  const LocalizeSettingGuard fullSize(false);
  lay_.SetSize(160, 58);
  lay_.SetAnchor(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  lay_.SetColor(AppData::Rgb(255, 255, 254));
  lay_.SetLineSpace(8);
  lay_.SetText(linups_[0]->explain_);
  lay_.Flush();
  const int height = lay_.GetHeight();
  // A height of 40 counts as two lines, shown down to 29 and then 58; a height of 58 takes three
  // steps. Either way the last step is the full height of the box, so no line stays hidden.
  clip_ = height >= TWO_LINES_LOWEST && height <= TWO_LINES_HIGHEST ? Array<int>{29, 58} : Array<int>{19, 38, 58};
}

int LineupForm::GetRevealStep() const {
  // Frame 9 gives -1, frames 10 to 14 give 0 and 15 to 19 give 1. With two steps in clip_ input
  // opens at frame 20, with three at frame 25.
  return frame_ < REVEAL_DELAY ? -1 : (frame_ - REVEAL_DELAY) / REVEAL_STEP_FRAMES;
}

bool LineupForm::Update() {
  MyFormBase::Update();
  CountUp(frame_);
  if (GetRevealStep() >= clip_.Length()) push_ = true;
  if (push_) Choose();
  formMan_->DrawAllForms();
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  return true;
}

void LineupForm::Choose() {
  // The range includes the title button: with one entry, select_ is 0 or 1.
  if (canvas_->CheckKeyPulse(Canvas::KEY_UP)) select_ = Lib::Wrap(select_ - 1, 0, GetTitleButton());
  if (canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) select_ = Lib::Wrap(select_ + 1, 0, GetTitleButton());
  if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return;
  // Has to be tested before the list is read, because this value lies one past the last entry.
  if (select_ == GetTitleButton()) {
    Pop();
  } else {
    canvas_->OpenBrowser(linups_[select_]->url_);
  }
}

bool LineupForm::Finish() {
  MyFormBase::Finish();
  resLineupLayout_ = Lib::Dispose(resLineupLayout_);
  // The game's picture isn't part of the layout set, so it is released separately.
  MyLineup::GetInstance()->UnloadImage();
  return true;
}

int LineupForm::GetTouchValue(int type, int index) {
  // A touch reads and writes the same selection that the keys move.
  return GameView::TypeOf(type) == GameView::VALUE_SELECT ? select_ : MyFormBase::GetTouchValue(type, index);
}

void LineupForm::SetTouchValue(int type, int value) {
  if (GameView::TypeOf(type) != GameView::VALUE_SELECT) return MyFormBase::SetTouchValue(type, value);
  select_ = value;
}

// Drawing

void LineupForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  const AbsoluteOriginGuard wholeView(g, 0, 0);
  const LocalizeSettingGuard fullSize(false);
  const Sprite band = resLineupLayout_->seb[RESLINEUPLAY_SEB_BG]->GetSprite(0, 0);
  const int width = view_->GetGameWidth();
  // The band is stretched over the whole width, while the rest sits in a column of 240 in the
  // middle: a view 320 wide gives left = 40.
  const int left = (width - 240) / 2, top = (view_->GetGameHeight() - band.H - 30) / 2;

  g.DrawString(NuvraText::LT("オススメアプリ情報"), left + 120, top - 32, Graphics::ANCHOR_CENTER,
               AppData::DEF_COLOR_BLACK);
  g.DrawScaledImage(resLineupLayout_->img[band.TexId], 0, top, width, band.H, band.U, band.V, band.W, band.H);
  g.DrawImage(linups_[0]->image_, left + 5, top + 9);
  // Drawn before the explanation, so that it lies beneath the text.
  if (push_ && select_ != GetTitleButton()) g.FillRect(left + 73, top + 8, 160, 61, AppData::Rgb(255, 187, 76));
  DrawExplanation(g, left + 73, top + 10);
  if (!push_) return;
  // VALUE_SELECT without an added index means entry 0, the one shown. DrawTitleButton adds its own
  // index in the same way.
  GameView::AddTouch(g, GameView::ID_DLGCMD, 0, top, width, 77, GameView::VALUE_SELECT);
  DrawTitleButton(g, left, top);
}

void LineupForm::DrawExplanation(Graphics& g, int x, int y) {
  // The step keeps growing after the reveal, so it is held at the last one, which shows the whole
  // text.
  const int step = std::min(GetRevealStep(), clip_.Length() - 1);
  if (step < 0) return;
  // The complete layout is drawn each time and only the clip grows, so lines don't move as others
  // appear.
  const ClipGuard revealed(g, 0, y, view_->GetGameWidth(), clip_[step]);
  lay_.Draw(g, x, y);
}

void LineupForm::DrawTitleButton(Graphics& g, int left, int top) const {
  Lib::FillBox3(g, left + 49, top + 109, 148, 37, AppData::Rgb(67, 53, 78), AppData::Rgb(255, 179, 157),
                AppData::Rgb(255, 120, 56));
  g.SetColor(Graphics::WHITE);
  const bool isSelected = select_ == GetTitleButton();
  const auto [x, y, w, h] = AppData::DrawCommand(g, NuvraText::LT("タイトル画面へ"), left + 120, top + 123,
                                                 Graphics::ANCHOR_CENTER, isSelected, 2, false, this, 0);
  GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, w, h, GameView::VALUE_SELECT | GetTitleButton(),
                     TouchOption::Create(TouchOption::FLAG_TOUCH_F_RECT).Margin(50, 50, 10, 20));
}

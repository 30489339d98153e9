/*
 * Supplies the steps and drawings that the president's screens share: opening the window, moving
 * through rows, asking for confirmation and drawing plates. Ask() and TakeYes() work as a pair
 * through `dialog_`: the first opens a question and keeps it, the second collects the answer in a
 * later update. After a yes, a screen can have the home form raise parameters and then show the
 * president's reaction.
 */
#include "game/subforms/president/PresidentSubForm.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/ProfileData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/president/SubFormPresidentHome.h"
#include "game/subforms/widgets/Arrows.h"
#include "resources/ResCom.h"

Avatar& PresidentSubForm::President() const { return *apdat_->player_->avatar_; }

void PresidentSubForm::AnimateWindow() {
  StepWipe();
  CommonSeb(RESCOM_SEB_FINGER).Frame();
}

void PresidentSubForm::StepRows(int rows) { StepSelection(*canvas_, select_, rows, Canvas::KEY_UP, Canvas::KEY_DOWN); }

// The tab separates the two answers. The dialog is kept as well as pushed, because TakeYes() reads
// its result after it has closed.
void PresidentSubForm::Ask(std::string_view question, int dialogId, int defaultAnswer) {
  dialog_ = CreateDialog(question, LT("はい\tいいえ"), defaultAnswer);
  dialog_->dialogId_ = dialogId;
  Push(dialog_);
}

bool PresidentSubForm::TakeYes() {
  // The question is dropped whatever the answer, so a yes counts once. Without a question the
  // result is false, which lets a screen call this in each update, but a call before the dialog
  // has closed would lose the answer.
  const Ref<SubForm> question = std::exchange(dialog_, nullptr);
  return question && question->GetResult() == AppData::YES;
}

void PresidentSubForm::UpParamByAnswerQuestion(int profileType) const {
  const Ref<SubFormPresidentHome> home = FindSubForm<SubFormPresidentHome>();
  // The home form does the raising, so without one nothing is raised and just the log tells of it.
  if (!home) return Lib::Log("[SubForm.upParamByAnswerQuestion] 社長育成画面フォームが見つからない");
  Lib::Log("[SubForm.upParamByAnswerQuestion] index = " + std::to_string(profileType));
  home->StartParamUp(dataMan_->profileData_[profileType]->params_);
}

// This screen is closing, so what is pushed last is seen first.
void PresidentSubForm::ShowAnswer(int profileType, const Replacement& replaceStr) {
  Push(CreateAvatarProfile(AVATAR_PROFILE_STEP_EXPLOSION, select_, profileType));
  Push(CreateAvatarAfterAnswerTalk(Array<std::string>{President().GetTalkText(profileType)}, replaceStr));
}

void PresidentSubForm::DrawPlate(Graphics& g, int top, std::string_view caption) const {
  g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], PLATE_X, top);
  // Without a caption the plate stays blank, for the caller to draw on.
  if (!caption.empty()) DrawTitle(g, caption, top + 8);
}

void PresidentSubForm::AddPlateTouch(Graphics& g, int top, int row, int flags) {
  GameView::AddTouch(g, GameView::ID_LIST, PLATE_X, top, PLATE_W, PLATE_H, GameView::VALUE_SELECT | row,
                     TouchOption::Create(flags));
}

void PresidentSubForm::DrawPlateCursor(Graphics& g, int top) const {
  DrawSubMenuCursor(g, PLATE_X - 2, top, drawsFinger_);
}

void PresidentSubForm::DrawPlateArrows(Graphics& g, int top) const {
  // Runs through 0, 1, 2, 3, five frames each, then jumps back. At frame 17 it is 3, which puts
  // the arrows at 30 and 166.
  const int outward = frame_ % 20 / 5;
  DrawArrowPair(g, GameView::ID_ARROWPRESS, 33 - outward, 163 + outward, top + 13,
                TouchOption::Create(TouchOption::FLAG_THROUGH).Margin(120, 20, 15, 5),
                TouchOption::Create(TouchOption::FLAG_THROUGH).Margin(20, 120, 15, 5));
}

void PresidentSubForm::DrawTitle(Graphics& g, std::string_view text, int y) {
  g.DrawString(text, PLATE_CENTER, y, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
}

void PresidentSubForm::DrawFooter(Graphics& g, std::string_view text, int y) {
  g.DrawString(text, PLATE_CENTER, y, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_PALE_BLUE);
}

/*
 * Shows the possible answers to one question and stores the one that is confirmed. A listed answer
 * goes straight to the yes/no question, a free one first through the input panel; both leave their
 * text in text_, and the next update that finds a yes calls AcceptAnswer. What follows depends on
 * two things: whether the question belongs to the life history, which leads on to a number input,
 * and whether an earlier answer is being changed, which skips the parameter gain.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/HistoryData.h"
#include "game/model/people/Avatar.h"
#include "game/screens/MainPanel.h"
#include "game/subforms/Screen.h"
#include "game/subforms/president/PresidentSubForm.h"

/// The answers to a question of the president. The last listed one declines; a free answer follows it.
class SubFormSelectAnswer final : public PresidentSubForm {
 public:
  SubFormSelectAnswer(int historyId, int profileType, bool isChange, int topic)
      : PresidentSubForm(TYPE_SELECT_ANSWER),
        historyId_(historyId),
        profileType_(profileType),
        topic_(topic),
        isChange_(isChange) {}

 private:
  static constexpr int LIST_Y = 28, LIST_H = 147, ROWS = 5;

  const HistoryData& Question() const { return *dataMan_->historyData_[historyId_]; }
  int FreeRow() const { return numElements_ - 1; }
  bool IsLifeHistory() const { return profileType_ == -1; }

  void InitMode() override {
    numMaxViewW_ = 1, numMaxViewH_ = ROWS;
    // One row more than there are choices: with three choices, rows 0 to 2 are listed, row 2
    // declines and row 3 takes the free answer.
    numElements_ = numMaxElements_ = Question().choices_.Length() + 1;
    text_.clear();
    if (isChange_) SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
  }

  void UpdateMode() override {
    if (TakeYes()) return AcceptAnswer();
    AnimateWindow();
    StepRows(numElements_);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      select_ == FreeRow() ? OpenPanel() : ConfirmAnswer(Question().choices_[select_]);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void OpenPanel() {
    // The panel reports back later, so the callback holds a weak reference and does nothing to a
    // form that is gone by then. The forms are redrawn in either case, even without an answer.
    const auto onEntered = [weakSelf = weak_from_this()](const panel::MainPanel::Result& answer) {
      FormManager::GetInstance()->DrawAllForms();
      const auto self = std::static_pointer_cast<SubFormSelectAnswer>(weakSelf.lock());
      if (self && answer) self->ConfirmAnswer(*answer);
    };
    // The limit is twice the number of full-width characters named in the row: 10 become 20.
    New<panel::MainPanel>(LT("回答の入力"), "", 2 * Question().maxLength_)->Show(*canvas_, onEntered);
  }

  void ConfirmAnswer(const std::string& answer) {
    text_ = answer;
    Ask(LT("「<0>」\nでいいですか?", answer));
  }

  // After Pop, what is pushed last is seen first.
  void AcceptAnswer() {
    const bool isFree = select_ == FreeRow(), declines = select_ == FreeRow() - 1;
    if (isFree) President().freeAnswerStr_ = text_;
    Pop();
    if (IsLifeHistory() && !declines) {
      Push(CreateNumberInput(historyId_, isFree ? HistoryData::FREE_ANSWER : select_));
      return;
    }
    // Declining still earns the gain the first time a profile question is put, as this does not
    // look at the answer.
    if (!IsLifeHistory() && !isChange_) UpParamByAnswerQuestion(profileType_);
    if (isChange_ || !declines) RemoveProfileScreens();
    if (!declines) {
      // A free answer is stored with index -1, as it matches no listed choice.
      President().SetProfileString(profileType_, text_, isFree ? -1 : select_);
      if (isChange_) apdat_->ReserveAutoSave();  // a first answer is saved with its reward
      Push(CreateAvatarProfile(AVATAR_PROFILE_STEP_EXPLOSION, select_, profileType_));
    }
    // A first answer reads talkList_ at the chosen row, the free one included, so that list needs
    // one entry more than choices_.
    Push(isChange_ ? CreateAvatarTalk(topic_, SPEAKER_PRESIDENT, text_)
                   : CreateAvatarAfterAnswerTalk(Question().talkList_[select_], ""));
  }

  static void RemoveProfileScreens() {
    for (const Ref<SubForm>& form : OnStack()) {
      if (form->type_ == TYPE_AVATAR_PROFILE) AppData::RemoveSubForm(TYPE_AVATAR_PROFILE);
    }
  }

  void DrawMode(Graphics& g) override {
    const HistoryData& question = Question();
    // Spreads few rows further apart. Five rows give (29 + 120) / 5 = 29, plus 1 for the remainder
    // of 147 / 5, so 30; three rows give (49 + 120) / 3 = 56 with no remainder.
    const int rows = numElements_, pitch = (LIST_H / rows + 120) / rows + (LIST_H % rows != 0);
    AppData::DrawMiniWindow(g, 198, 199, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    DrawTitle(g, LT(question.caption_), 9);
    for (int row = 0; row < rows; ++row) {
      const int top = LIST_Y + pitch * row;
      DrawPlate(g, top,
                row == FreeRow() ? LT("自由に入力(全角<0>文字まで)", question.maxLength_) : LT(question.choices_[row]));
      AddPlateTouch(g, top, row);
    }
    AppData::DrawScrollBar(g, 188, LIST_Y, 5, LIST_H, rows, ROWS, 0);
    DrawPlateCursor(g, LIST_Y + pitch * select_);
    DrawFooter(g, LT("選んでください"), 181);
  }

  const int historyId_, profileType_;
  const int topic_;      // of the talk menu
  const bool isChange_;  // asked again from there
  std::string text_;     // the answer to be confirmed
};

Ref<SubForm> SubFormFactories::CreateSelectAnswer(int historyDataId, int profileId, bool isChange, int talkId) {
  return New<SubFormSelectAnswer>(historyDataId, profileId, isChange, talkId);
}

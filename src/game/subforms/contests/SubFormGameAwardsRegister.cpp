/*
 * Asks for a yes or no before an award becomes the current one. Accepting writes the award to the
 * save data and marks it as challenged, then closes with AWARD_REGISTERED; turning back closes
 * without that result. SubFormGameAwardsSelect looks for the result and then closes itself as
 * well.
 */
#include "game/subforms/Screen.h"
#include "game/subforms/contests/Awards.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"

/// Asks whether to register for an award.
class SubFormGameAwardsRegister final : public SubForm {
 public:
  SubFormGameAwardsRegister(AwardData* award, Room* room)
      : SubForm(TYPE_GAME_AWARDS_REGISTER), award_(award), room_(room) {}

 private:
  enum Button { BUTTON_REGISTER, BUTTON_BACK };

  void InitMode() override { InitGameAwardsRegister(); }
  void UpdateMode() override { UpdateGameAwardsRegister(); }
  void DrawMode(Graphics& g) override { DrawGameAwardsRegister(g); }

  void InitGameAwardsRegister() {
    // A null award stands for the one already current.
    if (!award_) award_ = &CurrentAward();
    figures_ = MakeFigurePair(room_);
    SetEvent(EVENT_TYPE_SAD);
  }

  void UpdateGameAwardsRegister() {
    // The figures move, so the forms are redrawn with each update.
    formMan_->DrawAllForms();
    AdvanceFigures(figures_);
    // The buttons are 0 and 1, so either direction swaps them: 1 - 0 = 1 and 1 - 1 = 0.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) || canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) select_ = 1 - select_;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      select_ == BUTTON_REGISTER ? Register() : static_cast<void>(Pop());
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void Register() {
    apdat_->save_->ints[AppData::SAVEI_CURRENT_GAME_AWARD] = award_->id_;
    award_->isChallenged = true;
    ReserveAutoSave();
    // The result comes last: both changes are made and the save is asked for before the opener can
    // see it.
    Pop(AWARD_REGISTERED);
  }

  void DrawGameAwardsRegister(Graphics& g) {
    DrawGetBoxFrame(g, *resEvents_, {}, 0);
    apdat_->resCom_->DrawSeb(g, 14, 16, RESCOM_SEB_AWARD_BUILDING, 0);
    CommonSeb(RESCOM_SEB_QUESTION_MARK).DrawAnchor(g, 43, 38, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    DrawFigures(g, figures_, 9, 7);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("<0>\nに登録しますか", award_->name_), 83, 7, 130, 67,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
    DrawButton(g, LT("決定"), 55, 82, 96, BUTTON_REGISTER, select_ == BUTTON_REGISTER);
    DrawButton(g, LT("戻る"), 165, 82, 96, BUTTON_BACK, select_ == BUTTON_BACK);
  }

  AwardData* award_;
  Room* const room_;
  Figures figures_;
};

Ref<SubForm> SubFormFactories::CreateGameAwardsRegister(AwardData* award, Room* room) {
  return New<SubFormGameAwardsRegister>(award, room);
}

/*
 * Asks with a two-sided switch whether a genre may be proposed, and stores the answer in that
 * genre's `active_` flag. The arrow keys only move the knob; nothing is written until the choice
 * is confirmed, and going back leaves the flag alone. Confirming is refused when it would switch
 * off the last active genre that can't run out.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

/// Whether the staff may propose a genre. `focus_` is the side on which the knob stands.
class SubFormGenreProposalSwitch final : public SubForm {
 public:
  SubFormGenreProposalSwitch(int genreId, int focus) : SubForm(TYPE_GENRE_PROPOSAL_SWITCH), genreId_(genreId) {
    // A constructor can't initialise a base class member in its own initialiser list, so this is
    // assigned in the body.
    focus_ = focus;
  }

 private:
  // The knob has just the sides 0 and 1. Toggling, drawing and the touch value all use `1 -
  // focus_`, which holds for these two values only.
  static constexpr int ON = 0;

  void InitMode() override { InitGenreProposalSwitch(); }
  void UpdateMode() override { UpdateGenreProposalSwitch(); }
  void DrawMode(Graphics& g) override { DrawGenreProposalSwitch(g); }

  // The id serves as the index into the table, and the reference lets `Confirm` change the entry
  // itself.
  IdeaData& Genre() const { return *dataMan_->ideaData_[genreId_]; }

  void InitGenreProposalSwitch() {
    text_ = LT("<co=5a65e3>ｼﾞｬﾝﾙ</co> <co=725902><bo=fddeaf><0></bo></co>は\n企画書で提案をしますか", Genre().name_);
  }

  void UpdateGenreProposalSwitch() {
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) || canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) focus_ = 1 - focus_;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Confirm();
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void Confirm() {
    if (focus_ != ON && IsLastLastingGenre()) {
      // The knob jumps back to on and the form stays open under the message, with the genre's flag
      // untouched.
      focus_ = ON;
      Push(LT("無限のジャンルの設定が\n1つは必要です"));
      return;
    }
    const bool isOn = focus_ == ON;
    // The exchange stores the new value and hands back the old one, so confirming an unchanged
    // setting reserves no autosave.
    if (std::exchange(Genre().active_, isOn) != isOn) ReserveAutoSave();
    StartEvent(EventIds::EV_FIRST_IDEA_NO_PROPOSAL, Genre().name_);
    Pop();
  }

  /// Planning needs one genre that can't run out.
  bool IsLastLastingGenre() const {
    const auto lasts = [](const IdeaData* genre) { return genre->active_ && genre->IsInfinity(); };
    // A genre that is already off or can run out passes at once. Otherwise the count is expected
    // to include this genre: with two lasting ones it is 2 and this one may go, while at 1 it is
    // the last and must stay.
    return lasts(&Genre()) && std::ranges::count_if(apdat_->GetIdeaList(IdeaData::TYPE_GENRE, false), lasts) <= 1;
  }

  void DrawGenreProposalSwitch(Graphics& g) {
    constexpr int KNOB_X = 83, KNOB_TRAVEL = 53;
    ResourceManager& common = *apdat_->resCom_;
    AppData::DrawWindow(g, LT("メッセージ"), 212, 114);
    AppData::DrawBox(g, 7, 22, 201, 71);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, text_, 7, 22, 201, 41, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 6);

    common.DrawSeb(g, 35, 63, RESCOM_SEB_YES_NO, 0);
    g.DrawText(LT("開発"), 37, 75, 40, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    common.DrawSeb(g, KNOB_X + KNOB_TRAVEL * focus_, 65, RESCOM_SEB_YES_NO, focus_ + 1);
    // The touch area lies on the side where the knob is not. With focus 0 the knob is at 83, and
    // the area is at 136 and carries the value 1.
    GameView::AddTouch(g, GameView::ID_DLGCMD, KNOB_X + KNOB_TRAVEL * (1 - focus_), 65, 48, 20,
                       GameView::VALUE_FOCUS | (1 - focus_), TouchOption::Create().Margin(0, 0, 0, 0));

    common.DrawSeb(g, 64, 97, RESCOM_SEB_DIALOG_BUTTON);
    g.FillRect(82, 103, 48, 14, AppData::DEF_CURSOR_COLOR);
    g.DrawString(LT("決定"), 106, 105, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
    GameView::AddTouch(g, GameView::ID_DLGCMD, 64, 97, 85, 26, GameView::VALUE_SELECT,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  const int genreId_;
  std::string text_;
};

Ref<SubForm> SubFormFactories::CreateGenreProposalSwitch(int genreId, int focus) {
  return New<SubFormGenreProposalSwitch>(genreId, focus);
}

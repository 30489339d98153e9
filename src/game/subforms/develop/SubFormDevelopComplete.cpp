/*
 * Presents a finished title and carries out the player's choice. After the curtain and banner a
 * panel slides in, the parameters appear one after another, and then the form waits. Releasing
 * books the title through RecordRelease and returns to the office; debugging costs stamina, slides
 * the panel out and hands back to the battle as the curtain rises. An update takes one press and
 * passes it to the method of the current step, and the drawing depends on the same step and its
 * frame counters.
 */
#include <numeric>

#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaTypes.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/MenuForm.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/develop/Curtain.h"
#include "game/subforms/develop/Release.h"
#include "game/subforms/develop/TitleNumberBalloon.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"
#include "game/subforms/widgets/IdlingStaff.h"
#include "game/subforms/widgets/StaffCards.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// The finished title with its parameters. The player releases it, or pays stamina for another round of debugging.
class SubFormDevelopComplete final : public SubForm {
 public:
  // The text is copied into a string of the form's own, so the caller's buffer need not outlive
  // the call.
  SubFormDevelopComplete(Room* room, int bugsNum, bool isRedebuged, std::string_view text)
      : SubForm(TYPE_DEVELOP_COMPLETE), room_(room), bugsNum_(bugsNum), isRedebuged_(isRedebuged), text_(text) {}

 private:
  // The order is relied on: IsRevealed, DrawPanel and DrawDevelopComplete compare steps with < and
  // >, so a new step must be put where it falls in time.
  enum Step {
    DEVELOP_COMPLETE_STEP_CURTAIN_DOWN,
    DEVELOP_COMPLETE_STEP_SLIDE_MESSAGE,
    DEVELOP_COMPLETE_STEP_SLIDE_IN,
    DEVELOP_COMPLETE_STEP_PARAM,
    DEVELOP_COMPLETE_STEP_WAIT,
    DEVELOP_COMPLETE_STEP_SLIDE_OUT,
    DEVELOP_COMPLETE_STEP_CURTAIN_UP,
  };
  enum Button { BUTTON_RELEASE, BUTTON_DEBUG, BUTTONS_NUM };
  static constexpr int RANK_MAX = 6;
  static constexpr int FALL_FRAMES = 13, SLIDE_FRAMES = 5;
  // Parameter i shows up once revealFrame_ passes 12 * i, so the fourth one starts after frame 36.
  // A negative count is the pause before the first.
  static constexpr int REVEAL_DELAY = 10, REVEAL_FRAMES = 60, FRAMES_PER_PARAM = 12;
  static constexpr int PANEL_W = 230, PANEL_H = 179, BUTTON_Y = 117, BUTTON_SIZE = 59;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int LEFT_MIDDLE = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitDevelopComplete(); }
  void UpdateMode() override { UpdateDevelopComplete(); }
  void DrawMode(Graphics& g) override { DrawDevelopComplete(g); }

  Proposal& Project() const { return *apdat_->proposal_; }
  int DebugCost() const { return Project().GetDebugStaminaCost(); }
  /// The author of the plan, who is credited at the first choice. Null after that, and when the author has left.
  Ref<Staff> AuthorToCredit() const {
    return isRedebuged_ ? nullptr : apdat_->player_->GetStaffByUniqueId(Project().staffUniqueId_);
  }

  void InitDevelopComplete() {
    figures_ = MakeFigurePair(room_);
    SetEvent(EVENT_TYPE_SAD);
    select_ = BUTTON_RELEASE;
    isNewBest_.clear();
    for (int param = 0; param < Project().params_.Length(); ++param) {
      // Compared here, while the save still holds the old bests, because RecordRelease raises
      // them. Equalling a best is not a new record.
      isNewBest_.push_back(Project().params_[param] > apdat_->save_->ints[AppData::SAVEI_BEST_FITS + param]);
    }
    const Array<int>& ranks = Project().paramRanks_;
    // The overall grade is the mean of the parameters' ranks, kept between 0 and 6 to pick a
    // sprite.
    overallRank_ = std::clamp(Div(std::reduce(ranks.begin(), ranks.end()), ranks.Length()), 0, RANK_MAX);
    curtainFrame_ = slideFrame_ = balloonBob_ = 0;
    banner_ = {};
    processStep_ = DEVELOP_COMPLETE_STEP_CURTAIN_DOWN;
  }

  // Update

  void UpdateDevelopComplete() {
    CommonSeb(RESCOM_SEB_COIN).Frame();
    // The press is taken once per update for whichever step is running; the two curtain steps
    // ignore it.
    const bool pressed = TakeNextPress(processStep_ == DEVELOP_COMPLETE_STEP_SLIDE_MESSAGE);
    switch (processStep_) {
      case DEVELOP_COMPLETE_STEP_CURTAIN_DOWN:
        if (++curtainFrame_ >= FALL_FRAMES) processStep_ = DEVELOP_COMPLETE_STEP_SLIDE_MESSAGE;
        return;
      case DEVELOP_COMPLETE_STEP_SLIDE_MESSAGE:
        return ShowBanner(pressed);
      case DEVELOP_COMPLETE_STEP_SLIDE_IN:
        return SlideIn(pressed);
      case DEVELOP_COMPLETE_STEP_PARAM:
        return RevealParams(pressed);
      case DEVELOP_COMPLETE_STEP_WAIT:
        return AwaitChoice(pressed);
      case DEVELOP_COMPLETE_STEP_SLIDE_OUT:
        return SlideOut(pressed);
      case DEVELOP_COMPLETE_STEP_CURTAIN_UP:
        return RaiseCurtain();
    }
  }

  void ShowBanner(bool pressed) {
    if (!banner_.Update(pressed)) return;
    processStep_ = DEVELOP_COMPLETE_STEP_SLIDE_IN;
    // A title back from debugging, a sequel or one already renamed keeps its name, and the naming
    // is skipped.
    if (isRedebuged_ || Project().IsSeries() || Project().Check(Proposal::FLAG_NAME_CHANGED)) return;
    // The name is decided first because the event is given it as its text.
    Project().DecideGameName();
    StartEvent(EventIds::EV_GAME_NAME_PROPOSAL, Project().GetName(Proposal::NAME_TYPE_GAME));
    Push(CreateSubForm(TYPE_GAME_NAME_EDIT));
  }

  /// True when the panel has arrived.
  bool Slide(bool pressed) {
    // A press jumps to frame 5, which does not yet count as arrived, so the panel gets a frame at
    // its goal and the next update without a press ends the slide. Used for both directions, which
    // is why slideFrame_ must be reset before sliding out.
    slideFrame_ = pressed ? SLIDE_FRAMES : slideFrame_ + 1;
    return slideFrame_ > SLIDE_FRAMES;
  }

  void SlideIn(bool pressed) {
    if (!Slide(pressed)) return;
    // After a debugging round the count starts at its end and all values stand there at once.
    // Otherwise it starts at -10 and passes 60 after 71 updates, unless a press shortens it.
    revealFrame_ = isRedebuged_ ? REVEAL_FRAMES : -REVEAL_DELAY;
    processStep_ = DEVELOP_COMPLETE_STEP_PARAM;
  }

  void AnimateStage() {
    AdvanceFigures(figures_);
    // The balloon with the number sits at rest for 12 frames, then 2 pixels higher for 12.
    balloonBob_ = frame_ / 12 % 2 == 0 ? 0 : -2;
  }

  void RevealParams(bool pressed) {
    AnimateStage();
    revealFrame_ = pressed ? REVEAL_FRAMES : revealFrame_ + 1;
    if (revealFrame_ <= REVEAL_FRAMES) return;
    ChangeFigureSprites(figures_, RESHUMAN_SEB_BANZAI_RIGHT, RESHUMAN_SEB_BANZAI_DOWN);
    processStep_ = DEVELOP_COMPLETE_STEP_WAIT;
  }

  void AwaitChoice(bool pressed) {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    AnimateStage();
    // Without bugs the selection cannot move and stays on release, as set at initialisation, so a
    // press can't buy a pointless round.
    if (bugsNum_ > 0) StepSelection(*canvas_, select_, BUTTONS_NUM, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    if (pressed) select_ == BUTTON_DEBUG ? PayForDebugging() : Release();
  }

  // Both choices come through here, but a form opened with isRedebuged_ finds no author, so a plan
  // is credited once however often its title is debugged.
  void CreditAuthor() {
    if (const Ref<Staff> author = AuthorToCredit()) author->PlusProposalChoiceCount();
  }

  void Release() {
    // Must precede RecordRelease, because the record is built from the project.
    Project().bugsNum_ = bugsNum_;
    RecordRelease(Project());
    CreditAuthor();
    // Plans that are still awaited keep their festival; this title is from the stock then.
    if (!apdat_->player_->IsWaitingPlan()) FestivalManager::GetInstance()->SetFestivalDevelop(false);
    // The office menu is set before the office form takes over from the battle.
    formMan_->menuForm_->SelectDevelopMenu();
    formMan_->ChangeCurrentForm(apdat_->frmGame_, false);
  }

  void PayForDebugging() {
    // If the stamina doesn't suffice, nothing has changed yet: the author is not credited, the
    // step stays at waiting, and the player can choose again after the dialog.
    if (!apdat_->player_->UseStamina(DebugCost())) {
      Push(CreateSubForm(TYPE_STAMINA_DIALOG));
      return;
    }
    CreditAuthor();
    slideFrame_ = 0;
    processStep_ = DEVELOP_COMPLETE_STEP_SLIDE_OUT;
  }

  void SlideOut(bool pressed) {
    if (!Slide(pressed)) return;
    // The fall stopped at FALL_FRAMES, so the counter is set to the full length for the rise to
    // run from there.
    curtainFrame_ = CURTAIN_FRAMES;
    processStep_ = DEVELOP_COMPLETE_STEP_CURTAIN_UP;
  }

  void RaiseCurtain() {
    formMan_->DrawAllForms();
    // The curtain counts down past 0, and only then does debugging start and this form close, so
    // the battle stays still while it is being uncovered.
    if (--curtainFrame_ >= 0) return;
    apdat_->frmDevelop_->StartDebug();
    Pop();
  }

  // Drawing

  int Bob() const { return frame_ / 10 % 2; }
  bool IsRevealed() const { return processStep_ >= DEVELOP_COMPLETE_STEP_WAIT; }

  void DrawDevelopComplete(Graphics& g) {
    DrawFallingCurtain(g, curtainFrame_);
    if (processStep_ == DEVELOP_COMPLETE_STEP_SLIDE_MESSAGE) banner_.Draw(g, text_, *this);
    // These steps take a touch as a press for the form. While waiting, the buttons register areas
    // of their own instead.
    if (processStep_ == DEVELOP_COMPLETE_STEP_SLIDE_MESSAGE || processStep_ == DEVELOP_COMPLETE_STEP_PARAM) {
      GameView::AddTouch(GameView::ID_DLGCMD);
    }
    if (processStep_ < DEVELOP_COMPLETE_STEP_SLIDE_IN || processStep_ > DEVELOP_COMPLETE_STEP_SLIDE_OUT) return;
    // At slide frame 0 the panel would still be wholly outside the view, so its first frame is
    // skipped.
    if (processStep_ != DEVELOP_COMPLETE_STEP_SLIDE_IN || slideFrame_ > 0) DrawPanel(g);
    if (IsRevealed()) DrawQualityComment(g);
  }

  void DrawPanel(Graphics& g) {
    constexpr int LEAST_TOP = 16;  // leaves room for the balloon with the number
    const auto [restX, y] = Lib::GetAnchorPos(PANEL_W, PANEL_H, 0, -22, VIEW_W, VIEW_H, Graphics::ANCHOR_CENTER);
    // The panel comes in from the right and leaves to the left. Between the slides slideFrame_
    // stays past SLIDE_FRAMES, which holds the first easing at its goal.
    const int x = processStep_ < DEVELOP_COMPLETE_STEP_SLIDE_OUT
                      ? Graph::Easing(VIEW_W, restX, SLIDE_FRAMES, slideFrame_, 80)
                      : Graph::Easing(restX, -VIEW_W, SLIDE_FRAMES, slideFrame_, -80);
    const AbsoluteOriginGuard panel(g, x, std::max(y, LEAST_TOP));
    AppData::DrawInfoBar(g, 0, 0, PANEL_W, 23);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawStringBold(Project().GetName(Proposal::NAME_TYPE_GAME), 115, 11, AppData::Rgb(39, 101, 170), CENTERED);
    DrawTitleNumberBalloon(g, 14 + balloonBob_);
    DrawStage(g);
    g.FillRect(100, 29, 123, 76, AppData::Rgb(105, 234, 251));
    for (int param = 0; param < isNewBest_.Length(); ++param) DrawParam(g, param, 32 + 15 * param);
    AppData::DrawInfoBar(g, 0, 113, PANEL_W, 67);
    DrawChoice(g, BUTTON_RELEASE, 54);
    DrawChoice(g, BUTTON_DEBUG, 118);
    if (const Ref<Staff> author = AuthorToCredit()) DrawAuthorStrip(g, *author);
  }

  void DrawStage(Graphics& g) {
    resEvents_->DrawSeb(g, 5, 27, RESEVENT_SEB_STAGE);
    resEvents_->DrawSeb(g, 21, 34, HAPPY_SEB_FRAME);
    apdat_->resCom_->DrawSebAnchor(g, 54, 67, RESCOM_SEB_HARD, Project().hardware_->id_, CENTERED);
    if (IsRevealed()) {
      DrawBox2(g, 15, 30, 80, 20, AppData::Rgb(227, 236, 255), AppData::Rgb(155, 242, 255),
               AppData::Rgb(156, 188, 254));
      g.DrawString(LT("総合:"), 25, 40, LEFT_MIDDLE, AppData::DEF_COLOR_BLACK);
      apdat_->resCom_->DrawSeb(g, 71, 34, RESCOM_SEB_GRADE, overallRank_);
    }
    DrawFigures(g, figures_, 21, 34);
  }

  void DrawParam(Graphics& g, int param, int y) {
    // The parameter's age in frames. Icon and number appear at age 1 and the grade at age 3, so
    // parameter 2 shows its value at reveal frame 25 and its grade at 27.
    const int age = revealFrame_ - FRAMES_PER_PARAM * param;
    if (age <= 0) return;
    ResourceManager& common = *apdat_->resCom_;
    common.DrawSeb(g, 100, y - 4, RESCOM_SEB_GAME_PARAM_ICON, param);
    const bool showsRecord = age > 2 && IsRevealed() && isNewBest_[param] && Bob() == 0;  // in turns with the name
    if (!showsRecord) common.DrawSeb(g, 110, y - 5, RESCOM_SEB_GAME_PARAM_STR, param);
    const int value = apdat_->gameParams_.at(param);
    // Numbers of four digits are centred at 187 instead of ending at 202.
    const bool isShort = value < 1000;
    AppData::DrawNumImage(g, value, AppData::GetParamNumSeb(param, value), isShort ? 202 : 187, y - 1,
                          isShort ? Graphics::ANCHOR_RIGHT : Graphics::ANCHOR_CENTER);
    if (age <= 2) return;
    common.DrawSeb(g, 212, y, RESCOM_SEB_GRADE, Project().paramRanks_[param]);
    if (showsRecord) common.DrawSeb(g, 121, y - 2, RESCOM_SEB_NEW_RECORD);
  }

  void DrawChoice(Graphics& g, Button button, int x) {
    const bool isDebug = button == BUTTON_DEBUG;
    apdat_->resCom_->DrawSeb(g, x, BUTTON_Y, RESCOM_SEB_RELEASE_MENU_BUTTON, select_ == button ? 1 : 0);
    if (isDebug) {
      DrawDebugPrice(g, x);
    } else {
      AppData::DrawIdeaIcon(g, Project().GetIdeaDataId(IdeaTypes::TYPE_GENRE), x + 17, 126);
    }
    g.DrawString(LT(isDebug ? "デバッグ" : "リリース"), x + 29, isDebug ? 121 : 155, Graphics::ANCHOR_CENTER,
                 select_ == button ? AppData::DEF_COLOR_BLACK : AppData::DEF_COLOR_WHITE);
    // Release can be chosen whatever the number of bugs, debugging needs at least one. Both
    // buttons are shaded until the parameters are out, and debugging stays shaded if there is
    // nothing to fix.
    const bool isOffered = !isDebug || bugsNum_ > 0;
    if (!IsRevealed() || !isOffered) Lib::FillRectAlpha(g, x, BUTTON_Y, BUTTON_SIZE, BUTTON_SIZE);
    if (processStep_ != DEVELOP_COMPLETE_STEP_WAIT || !isOffered) return;
    // A second tap confirms a choice; without bugs there is none.
    GameView::AddTouch(g, GameView::ID_LIST, x, BUTTON_Y, BUTTON_SIZE, BUTTON_SIZE, GameView::VALUE_SELECT | button,
                       TouchOption::Create(bugsNum_ > 0 ? TouchOption::FLAG_MARKER : 0));
  }

  void DrawDebugPrice(Graphics& g, int x) {
    apdat_->frmDevelop_->DrawBug(g, x + 17, 135, 0);
    const int iconWidth = CommonSeb(RESCOM_SEB_STAMINA_01).GetSprite(0, 0).W;
    // Centres icon and price together: an icon 15 wide with digits 20 wide starts (57 - 35) / 2 =
    // 11 from the button's edge.
    const int left = x + (57 - iconWidth - AppData::NumImageWidth(DebugCost(), RESCOM_SEB_NUM4)) / 2;
    apdat_->resCom_->DrawSeb(g, left, 162, RESCOM_SEB_STAMINA_01);
    AppData::DrawNumImage(g, DebugCost(), RESCOM_SEB_NUM4, left + iconWidth, 161, Graphics::ANCHOR_LEFT);
  }

  // Shows the author's motivation and the +1 that CreditAuthor will give. It lies below the 179
  // pixels of the panel.
  void DrawAuthorStrip(Graphics& g, Staff& author) {
    DrawBox(g, 3, 184, 224, 26, AppData::Rgb(0, 124, 169), AppData::Rgb(0, 180, 245));
    g.DrawLine(5, 186, 224, 186, 1, AppData::Rgb(214, 216, 214));
    Lib::FillGradationRectV(g, 5, 187, 220, 21, AppData::Rgb(176, 255, 255), AppData::Rgb(58, 255, 224), 1);
    DrawIdlingStaff(g, 21, 208, RESHUMAN_SEB_WAIT_RIGHT, author.staffData_->id_, frame_);
    DrawStaffMotivation(g, author, 57, 184);
    apdat_->resCom_->DrawSeb(g, 156, 189 + Bob(), RESCOM_SEB_MOTIVATION_ICON);
    AppData::DrawNumImage(g, "+1", RESCOM_SEB_NUM_YELLOW_2, 177, 189 + Bob(), Graphics::ANCHOR_CENTER);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString(LF(",-6,"), LT("企画採用!"), 115, 197, CENTERED);
    g.DrawString(LT("ｱｯﾌﾟ"), 185, 197, LEFT_MIDDLE);
  }

  // Every parameter must be strictly greater than in the last record, and the counts must match:
  // 50 and 40 do not beat 49 and 40. Without an earlier title the answer is no. It relies on the
  // present title not having been recorded yet.
  bool BeatsLastTitle() const {
    const Ref<GameRecord> last = apdat_->player_->GetLastGameRecord();
    return last && std::ranges::equal(apdat_->gameParams_, last->params_, std::greater());
  }

  void DrawQualityComment(Graphics& g) {
    // Best ever means that no parameter missed a new record. It is tested first and takes the
    // place of the comparison with the last title; if neither holds, no comment is drawn.
    const bool isBestEver = std::ranges::find(isNewBest_, false) == isNewBest_.end();
    if (!isBestEver && !BeatsLastTitle()) return;
    const AbsoluteOriginGuard foot(g, (VIEW_W - 240) / 2, VIEW_H);
    AppData::DrawPopupFukidashi(g, 7, Bob() - 8, 220);
    g.DrawString(LT(isBestEver ? "歴代で最高の品質! (当社比)" : "前作より高品質ですね!!"), 120, Bob() - 34,
                 Graphics::ANCHOR_CENTER, isBestEver ? AppData::DEF_COLOR_RED2 : AppData::Rgb(0, 65, 156));
    DrawTalkChara(g, 16, 4, TalkData::TYPE_OPERATOR, 0, 1);
  }

  // Not owned; read once at initialisation to pick the figures.
  Room* const room_;
  const int bugsNum_;
  const bool isRedebuged_;  // the title comes back from debugging that was paid for
  const std::string text_;

  Array<bool> isNewBest_;  // by parameter
  int overallRank_ = 0;
  Step processStep_ = DEVELOP_COMPLETE_STEP_CURTAIN_DOWN;
  // curtainFrame_ and slideFrame_ each serve two steps, one on the way in and one on the way out.
  int curtainFrame_ = 0, slideFrame_ = 0, revealFrame_ = 0, balloonBob_ = 0;
  CurtainBanner banner_;
  Figures figures_;
};

Ref<SubForm> SubFormFactories::CreateDevelopComplete(Room* room, int bugsNum, bool isRedebuged, std::string_view text) {
  return New<SubFormDevelopComplete>(room, bugsNum, isRedebuged, text);
}

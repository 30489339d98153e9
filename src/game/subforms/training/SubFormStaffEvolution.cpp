/*
 * Plays a job change in four steps: the offer, the slide that clears the stage, the transformation
 * and the result. The update of each step works out offsets, flash and reveal from stepFrame_, and
 * the drawing only reads them. The figures on stage are copies, so poses and positions leave the
 * real staff alone. The price is taken at the end of the offer, but the member changes only in
 * Evolve, after the last press, so the two must not be separated by a save.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/JobData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/training/Bills.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Figures.h"
#include "game/subforms/widgets/StaffCards.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

/// Offers a member the next job, takes the price and plays the change. The member evolves when the screen closes.
class SubFormStaffEvolution final : public SubForm {
 public:
  SubFormStaffEvolution(Ref<Staff> staff, Room* room)
      : SubForm(TYPE_STAFF_EVOLUTION), staff_(std::move(staff)), room_(room) {}

  /// From the payment on. The offer leads to the coin shop, whose saves must not wait.
  bool HoldsSaves() const override { return processStep_ != STEP_OFFER; }

 private:
  enum Step : int { STEP_OFFER, STEP_SLIDE_OUT, STEP_TRANSFORM, STEP_DONE };
  static constexpr int FAST_PASSES = 4;
  // The slide and the transformation count their frames together.
  static constexpr int SLIDE_FRAMES = 20, TRANSFORM_START = 31, FLASH_START = 60, TRANSFORM_END = 81;
  // The flash starts at frame 60 and is complete at 80, the last frame that UpdateTransform works
  // with before TRANSFORM_END. UpdateDone then fades it from full white.
  static constexpr int FLASH_FRAMES = 20, REVEAL_FRAMES = 40;
  static constexpr int BAR_Y = 113, BAR_H = 120;

  void InitMode() override { InitStaffEvolution(); }
  void UpdateMode() override {
    // stepFrame_ counts passes, so the scene runs faster whenever more than one is made.
    RunPasses(FAST_PASSES, [this] { UpdateStaffEvolution(); });
  }
  void DrawMode(Graphics& g) override { DrawStaffEvolution(g); }

  // The price is stored with the present job, not with the one the member changes to.
  int Price() const { return staff_->GetJob()->evolutionCost_; }
  // Of five spectators 0 and 1 go left, and 2 to 4 go right; the odd one joins the right side.
  bool GoesLeft(int spectator) const { return spectator < audience_.Length() / 2; }
  // They stand 10 apart, with the last one at 199: five of them start at 159, 169, 179, 189 and
  // 199.
  int FirstX(int spectator) const { return 209 - (audience_.Length() - spectator) * 10; }

  void InitStaffEvolution() {
    figure_ = staff_->Clone();
    // A member without a room gets the staff of room 0 as audience.
    audience_ = (room_ ? room_ : apdat_->player_->GetRoom(0))->GetCloneStaffsVector().ToArray();
    // Takes the member's own copy out, or the member would watch as well. The copy is a different
    // object, so it is matched through its original.
    std::erase_if(audience_, [this](const Ref<Staff>& copy) { return copy->original_.lock() == staff_; });
    // Must follow the removal, because FirstX depends on the number of spectators.
    for (int i = 0; i < audience_.Length(); ++i) audience_[i]->SetPos(FirstX(i), 88);
    Pose(RESHUMAN_SEB_WAIT_DOWN, RESHUMAN_SEB_WAIT_DOWN, RESHUMAN_SEB_WAIT_DOWN);
    SetEvent(EVENT_TYPE_SAD);
    remark_ = staff_->GetJobName();
    message_ = LT("<0>へ進化できます", staff_->GetEvolutionJobName());
    processStep_ = STEP_OFFER;
  }

  void Pose(int member, int leftAudience, int rightAudience) {
    figure_->sebId_ = member;
    // Resets the animation frame along with the pose, so each new animation starts at its
    // beginning.
    figure_->sebFrame_ = 0;
    for (int i = 0; i < audience_.Length(); ++i) {
      audience_[i]->sebId_ = GoesLeft(i) ? leftAudience : rightAudience;
      audience_[i]->sebFrame_ = 0;
    }
  }

  void UpdateStaffEvolution() {
    switch (processStep_) {
      case STEP_OFFER:
        return UpdateOffer();
      case STEP_SLIDE_OUT:
        return UpdateSlideOut();
      case STEP_TRANSFORM:
        return UpdateTransform();
      case STEP_DONE:
        return UpdateDone();
    }
  }

  void UpdateOffer() {
    // From Init its talk would come before the one with which the staff menu leads here.
    if (StartEvent(EventIds::EV_FIRST_STAFF_EVOLUTION_OK)) return;
    figure_->AdvanceSebFrame(1);
    AdvanceFigures(audience_);
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      // From here until Evolve the money is gone but the old job remains; the step set below makes
      // HoldsSaves cover that gap. If the payment fails, the offer simply stays open.
      if (!apdat_->player_->UseMoney(Price())) return StartEventNoMoney(Price());
      Pose(RESHUMAN_SEB_HUG_DOWN, RESHUMAN_SEB_WAIT_DOWN, RESHUMAN_SEB_WAIT_DOWN);
      processStep_ = STEP_SLIDE_OUT;
      // There is no way back once the price is paid.
      SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void UpdateSlideOut() {
    // The slide takes 20 frames but the step lasts until 31, so this relies on Easing to hold the
    // end value for the rest.
    const auto slide = [this](int from, int to) { return Graph::Easing(from, to, SLIDE_FRAMES, stepFrame_, 80); };
    figureSlide_ = slide(0, 65);
    panelSlide_ = slide(0, 135);
    for (int i = 0; i < audience_.Length(); ++i) {
      // Each side ends up in reverse order. With five spectators 0 and 1 stop at 71 and 61, while
      // 2, 3 and 4 stop at 177, 167 and 157.
      audience_[i]->x_ = slide(FirstX(i), (GoesLeft(i) ? 71 : 147 + audience_.Length() * 10) - 10 * i);
    }
    if (++stepFrame_ < TRANSFORM_START) return;
    remark_ = LT("進化中…");
    message_ = LT("様々な困難をのりこえ…");
    Pose(RESHUMAN_SEB_TORNADE, RESHUMAN_SEB_TYPING_RIGHT, RESHUMAN_SEB_TYPING_DOWN);
    processStep_ = STEP_TRANSFORM;
    apdat_->PlayJingle(RESSOUND_SND_SE_FANFALE);
  }

  void UpdateTransform() {
    // The figure moves on at ever shorter intervals, down to each frame when the flash starts. The
    // interval is a divisor in the next line and must not reach 0.
    const int spinInterval = Graph::Easing(10, 1, FLASH_START, stepFrame_, -100);
    if (Rem(frame_, spinInterval) == 0) figure_->AdvanceSebFrame(1);
    AdvanceFigures(audience_);
    // The frame is negative until FLASH_START, which relies on Easing to stay at 0 for that time.
    flash_ = Graph::Easing(0, 255, FLASH_FRAMES, stepFrame_ - FLASH_START, 80);
    // stepFrame_ comes in at 31 from the slide, so the bar starts partly open here.
    revealed_ = Graph::Easing(0, 100, REVEAL_FRAMES, stepFrame_, 0);
    if (++stepFrame_ < TRANSFORM_END) return;
    // UpdateDone counts from 0 again, and the bar opens anew for the next message. The flash is
    // left at full so that it can fade.
    stepFrame_ = revealed_ = 0;
    remark_ = LT("できた!");
    // The member has not evolved yet, so this still names the new job.
    message_ = LT("<0> Lv.1になった!", staff_->GetEvolutionJobName());
    Pose(RESHUMAN_SEB_BANZAI_SIMPLE_DOWN, RESHUMAN_SEB_BANZAI_RIGHT, RESHUMAN_SEB_BANZAI_DOWN);
    processStep_ = STEP_DONE;
  }

  void UpdateDone() {
    figure_->AdvanceSebFrame(1);
    AdvanceFigures(audience_);
    flash_ = Graph::Easing(255, 0, FLASH_FRAMES, stepFrame_, -80);
    revealed_ = Graph::Easing(0, 100, REVEAL_FRAMES, stepFrame_, 0);
    ++stepFrame_;
    // A press during the reveal only skips to its end, and the next one evolves the member.
    // Pressed at frame 15, stepFrame_ jumps to 40 and the following pass shows the whole message.
    if (!TakeNextPress(stepFrame_ >= REVEAL_FRAMES)) return;
    if (stepFrame_ >= REVEAL_FRAMES) return Evolve();
    stepFrame_ = REVEAL_FRAMES;
  }

  void Evolve() {
    staff_->EvolveJob();
    // Has to follow the job change, so that the HP are held to the maximum of the new job.
    staff_->ClampHpMax();
    Lib::ConnectAccessCounter("evo", Lib::COUNT_STATE_NUVRA_SERVICE);
    // Only reserved at this point, since HoldsSaves still returns true while this form is open.
    ReserveAutoSave();
    StartEvent(EventIds::EV_FIRST_STAFF_EVOLUTION);
    Pop();
  }

  void DrawStaffEvolution(Graphics& g) const {
    AppData::SetOffsetPosCenter(g, 230, 181);
    DrawHeader(g);
    DrawStage(g);
    AppData::DrawInfoBar(g, 0, BAR_Y, 230, BAR_H);
    // The bar holds the table during the offer and the message afterwards.
    if (processStep_ == STEP_OFFER) return DrawParamTable(g);

    DrawNextMark(g, 217, 223, RESCOM_SEB_PUSHBLINK_2);
    GameView::AddTouch(GameView::ID_KEYPRESS);
    // Opens the message from the top down: at 50 percent the clip is 60 of the 120 pixels high.
    const ClipGuard clip(g, 0, BAR_Y, 230, revealed_ * BAR_H / 100);
    g.DrawString(message_, 115, BAR_Y + BAR_H / 2, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                 AppData::DEF_COLOR_WHITE);
  }

  void DrawHeader(Graphics& g) const {
    const std::string place = room_ ? LT("<0>階", room_->floor_ + 1) : LT("控え室");
    const std::string name = LT("<0>さん", staff_->GetFullName());
    // Half the width of both texts with a gap of 19 between them. Widths of 30 and 51 give 50, so
    // the pair runs from 65 to 165.
    const int half = (g.StringWidth(place) + g.StringWidth(name) + 19) / 2;
    AppData::DrawInfoBar(g, 0, 0, 230, 23);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(place, 115 - half, 5);
    g.DrawString(name, 115 + half, 5, Graphics::ANCHOR_RIGHT);
  }

  void DrawStage(Graphics& g) const {
    resEvents_->DrawSeb(g, 5, 27, RESEVENT_SEB_STAGE);
    {
      // Cuts off whatever slides out. The panel ends with its middle at 289 and its left edge at
      // 224, just past the clip's right edge at 223.
      const ClipGuard stage(g, 7, 29, 216, 76);
      DrawFigures(g, audience_);
      if (processStep_ <= STEP_SLIDE_OUT) DrawPricePanel(g, 154 + panelSlide_);
    }
    resEvents_->DrawSeb(g, 17 + figureSlide_, 34, HAPPY_SEB_FRAME);
    figure_->DrawScale(g, 50 + figureSlide_, 93, 200);
    AppData::DrawFukidashi2(g, remark_, 50 + figureSlide_, 47 + frame_ / 10 % 2, 4, Graphics::ANCHOR_CENTER,
                            Graphics::FLIP_HORIZONTAL, 0);
    // Comes last so that it covers the figure and its bubble within the stage too.
    if (flash_ > 0) Lib::FillRectAlpha(g, 7, 29, 216, 76, Lib::WHITE, flash_);
  }

  void DrawPricePanel(Graphics& g, int middle) const {
    Lib::FillRectAlpha(g, middle - 65, 31, 131, 71);
    g.DrawRect2(middle - 65, 31, 131, 71, AppData::Rgb(231, 231, 231));
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(LT("<0>へ進化", staff_->GetEvolutionJobName()), middle - 62, 40, 124, Graphics::ANCHOR_CENTER);
    // After the payment the player may hold less than the price, and the panel sliding out must
    // not then show it as unaffordable.
    const bool isOffered = processStep_ == STEP_OFFER;
    DrawBill(g, Price(), middle + (AppData::NumImageWidth(Price(), RESCOM_SEB_NUM4) + 22) / 2, 61,
             isOffered && !apdat_->player_->CheckMoney(Price()));

    const std::string label = LT("進化する");
    const int width = g.StringWidth(label) + 16, left = middle - width / 2;
    g.FillRect(left, 80, width, 16, AppData::DEF_CURSOR_COLOR);
    g.DrawString(label, middle, 88, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_BLACK);
    DrawFinger(g, left + width - 3, 83);
    if (!isOffered) return;
    GameView::AddTouch(g, GameView::ID_LIST, left, 80, width, 16, GameView::VALUE_SELECT,
                       TouchOption::Create(TouchOption::FLAG_MARKER).Margin(20, 20, 10, 10));
  }

  // The last column shows in turn what the next job adds and what the present one does.
  void DrawParamTable(Graphics& g) const {
    constexpr int SWITCH_FRAMES = 40;
    const bool showsNext = frame_ / SWITCH_FRAMES % 2 == 0;
    const JobData& job = *staff_->GetJob();
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("基礎ﾊﾟﾗﾒｰﾀ"), 124, 118, Graphics::ANCHOR_CENTER);
    g.DrawString(LT(showsNext ? "進化後" : "現職加算"), 190, 118, Graphics::ANCHOR_CENTER);
    for (int param = 0; param < Staff::PARAM_END; ++param) {
      const int y = 133 + 16 * param;
      // The bonus for the last level of the present job is counted into the base, so it shows in
      // both views.
      const int base = staff_->GetBaseParam(param) + job.GetMasterLvBonusParam(param);
      // Compares the next job at level 1, where the member will start, with the present job at the
      // level reached.
      const int byJob =
          showsNext ? staff_->GetEvolutionJob()->GetBaseParam(param, 1) : job.GetBaseParam(param, staff_->level_);
      DrawStaffParamLabel(g, param, 19, y);
      AppData::DrawNumImage(g, base, RESCOM_SEB_NUM_BLUE, 125, y, Graphics::ANCHOR_CENTER);
      AppData::DrawNumImage(g, "+" + std::to_string(byJob), RESCOM_SEB_NUM_YELLOW_2, 191, y, Graphics::ANCHOR_CENTER);
    }
  }

  const Ref<Staff> staff_;
  Room* const room_;  // null for the bench

  Ref<Staff> figure_;
  Figures audience_;
  std::string remark_, message_;
  Step processStep_ = STEP_OFFER;
  int stepFrame_ = 0;
  int figureSlide_ = 0, panelSlide_ = 0;
  int flash_ = 0;
  int revealed_ = 0;  // percent of the message's bar
};

Ref<SubForm> SubFormFactories::CreateStaffEvolution(const Ref<Staff>& staff, Room* room) {
  return New<SubFormStaffEvolution>(staff, room);
}

/*
 * Plays the rank-up scene in a fixed chain of steps, from a white veil through a tossed sign and
 * cheering staff to a fade-out. InitRankUp prepares the figures and messages and refills the
 * stamina straight away, so the animation is display alone. UpdateRankUp redraws the forms,
 * advances the current step and paints the window into an off-screen picture, which DrawRankUp
 * then scales and blends as a whole. The steps share stepFrame_, which Enter resets. Clear ends
 * the chain by pushing events and dialogs that the new rank brings, and closes the form.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/AppLinks.h"
#include "game/subforms/bonus/Cheering.h"
#include "game/subforms/friends/SubForm2.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

/// Celebrates the company's new rank and refills its stamina.
class SubFormRankUp final : public SubForm {
 public:
  SubFormRankUp() : SubForm(TYPE_RANK_UP) {}

 private:
  // Ordered as played; ShowsWindow compares the values, so a new step has to go in its place in
  // time.
  enum class Step { Whiten, Weave, Reveal, Toss, Celebrate, ZoomOut, Clear };
  static constexpr int FAST_PASSES = 4;
  static constexpr int FIRST_REVIEW_RANK = 15, RANKS_PER_STAMINA = 3;

  static constexpr int WIDTH = 126, HEIGHT = 106, CENTER_X = WIDTH / 2;
  static constexpr std::array RANK_UP_BORDER_COLORS{AppData::Rgb(33, 88, 110), AppData::Rgb(221, 244, 254),
                                                    AppData::Rgb(41, 146, 225)};
  static constexpr int OPENING_FRAMES = 25, VEIL_ALPHA = 128;
  static constexpr int TOSS_FRAME = 20, FIGURE_HOLDS_FRAME = 20, FIGURE_THROWS_FRAME = 22, JUMP_CHANCE = 10;
  static constexpr int SIGN_HELD_Y = 49, SIGN_LANDED_Y = 16, SIGN_TOSS_SPEED = -9;
  static constexpr int SHINE_SPEED = 10, SHINE_WIDTH = 5, SHINE_PAUSE_X = -500;

  void InitMode() override { InitRankUp(); }
  void UpdateMode() override { UpdateRankUp(); }
  void DrawMode(Graphics& g) override { DrawRankUp(g); }

  void InitRankUp() {
    Enter(Step::Whiten);
    veilAlpha_ = wovenLines_ = signSpeed_ = message_ = 0;
    flashAlpha_ = opacity_ = 255;
    zoom_ = 100;
    signY_ = SIGN_HELD_Y;
    // One stride before 0: the first pass of Celebrate brings the shine to the left edge of the
    // sign, and until then DrawShine skips it.
    shineX_ = -SHINE_SPEED;

    Player& player = *apdat_->player_;
    figures_.clear();
    for (const int x : {42, 62, 82}) AddRandomFigure(figures_, player.GetRoom(0), x, 76, RESHUMAN_SEB_EIEIO_RIGHT);
    ShowFigureFrame(FIGURE_HOLDS_FRAME);
    messages_ = WriteMessages(player.GetRank());
    CreateOffScreen(WIDTH, HEIGHT);
    player.RecoverStaminaFull();
  }

  static Array<std::string> WriteMessages(int rank) {
    Array<std::string> messages{LT("ﾗﾝｸ <0>になった!", rank), LT("ｽﾀﾐﾅが回復した")};
    // Every third rank raises the maximum, unless it had already reached the cap three ranks
    // earlier. Rank 6 looks at the maximum of rank 3; rank 7 adds no message.
    if (rank % RANKS_PER_STAMINA == 0 && Player::GetStaminaMax(rank - RANKS_PER_STAMINA) < Balance::STAMINA_MAX) {
      messages.push_back(LT("ｽﾀﾐﾅの最大値ｱｯﾌﾟ"));
    }
    return messages;
  }

  void Enter(Step step) { processStep_ = step, stepFrame_ = 0; }
  bool ShowsWindow() const { return processStep_ >= Step::Reveal && processStep_ <= Step::ZoomOut; }
  void ShowFigureFrame(int frame) {
    for (const Ref<Staff>& figure : figures_) figure->sebFrame_ = frame;
  }

  void UpdateRankUp() {
    formMan_->DrawAllForms();
    RunPasses(FAST_PASSES, [this] { RunStep(); });
    if (!ShowsWindow()) return;
    // Painted once after the passes, however many have run, and skipped in steps that do not show
    // the window.
    Offscreen::Render(imgOffScreen_, [this](Graphics& g, Offscreen&) { return DrawRankUpWindow(g), true; });
  }

  void RunStep() {
    switch (processStep_) {
      case Step::Whiten:
        return Whiten();
      case Step::Weave:
        return Weave();
      case Step::Reveal:
        return Reveal();
      case Step::Toss:
        return Toss();
      case Step::Celebrate:
        return Celebrate();
      case Step::ZoomOut:
        return ZoomOut();
      case Step::Clear:
        return Clear();
    }
  }

  void Whiten() {
    veilAlpha_ = Graph::Easing(0, VEIL_ALPHA, 20, stepFrame_, 80);
    if (++stepFrame_ > OPENING_FRAMES) Enter(Step::Weave);
  }

  void Weave() {
    // Grows to 26 lines from either end, each 2 high. Those from the top cover 0-1 to 100-101,
    // those from the bottom 102-103 down to 2-3, so together they close the area just before the
    // white flash of Reveal takes over.
    ++wovenLines_;
    if (++stepFrame_ > OPENING_FRAMES) Enter(Step::Reveal);
  }

  void Reveal() {
    flashAlpha_ = Graph::Easing(255, 0, 20, stepFrame_, -80);
    if (++stepFrame_ <= OPENING_FRAMES) return;
    Enter(Step::Toss);
    apdat_->PlayJingle(RESSOUND_SND_SE_RELEASE);
  }

  void Toss() {
    if (stepFrame_ == TOSS_FRAME) {
      ShowFigureFrame(FIGURE_THROWS_FRAME);
      signSpeed_ = SIGN_TOSS_SPEED;
    }
    if (stepFrame_++ < TOSS_FRAME) return;
    // Moves first and then adds 1 to the speed as gravity. From 49 with speed -9 the sign climbs
    // to 4, then falls to 19 with speed 6.
    signY_ += signSpeed_++;
    // A rising sign passes the landing height too, so the landing is tested only when it moves
    // down.
    if (signSpeed_ < 1 || signY_ < SIGN_LANDED_Y) return;

    signY_ = SIGN_LANDED_Y;
    // Bounces with a quarter of the speed: 6 / 4 gives -1, a hop of one pixel, and the next
    // landing has 2 / 4 = 0, which ends the toss.
    signSpeed_ = -(signSpeed_ / 4);
    if (signSpeed_ != 0) return;
    StartCheering(figures_);
    ShowFigureFrame(0);
    Enter(Step::Celebrate);
  }

  void Celebrate() {
    shineX_ += SHINE_SPEED;
    if (shineX_ > Shine()->GetDesignWidth()) {
      // From -500 the shine needs 50 passes to come back to 0, which makes the pause between two
      // sweeps and their fireworks.
      shineX_ = SHINE_PAUSE_X;
      apdat_->AddEffect(effects::FireFlower{95, 20, 2}, AppData::FORMID_SUB);
    }
    VaryCheering(figures_, JUMP_CHANCE);
    AdvanceFigures(figures_);
    if (!TakeNextPress()) return;
    if (message_ + 1 < messages_.Length()) {
      ++message_;
    } else {
      // Effects are separate from the window's picture and would otherwise go on while it fades.
      apdat_->RemoveAllEffects();
      Enter(Step::ZoomOut);
    }
  }

  void ZoomOut() {
    zoom_ = Graph::Easing(100, 150, 15, stepFrame_, 80);
    opacity_ = Graph::Easing(255, 0, 15, stepFrame_, 80);
    if (++stepFrame_ > 20) Enter(Step::Clear);
  }

  void Clear() {
    veilAlpha_ = Graph::Easing(VEIL_ALPHA, 0, 10, stepFrame_, -80);
    if (++stepFrame_ <= 20) return;
    PushFollowUps(*apdat_->player_);
    Pop();
  }

  void PushFollowUps(const Player& player) {
    const int rank = player.GetRank();
    StartEvent(EventIds::EV_FIRST_RANK_UP);
    const bool wasAnswered = apdat_->sysSave_->ints[AppData::SYSSAVEI_JUMP_REVIEW] != 0;
    if (rank >= FIRST_REVIEW_RANK && !wasAnswered && HasAppPage()) Push(SubForm::CreateJumpReviewDialog());
    // Rank 0 is excluded by hand because 0 is divisible by the step as well.
    if (rank > 0 && rank % Balance::GIFT_CHANCE_RANK_STEP == 0 &&
        player.GetGiftSendCount() != std::numeric_limits<int>::max()) {
      Push(SubForm2::CreateGiftPresentChance(true));
    }
  }

  void DrawRankUp(Graphics& g) {
    // Covers the whole view, so it comes before the origin is moved to the window.
    Lib::FillView(g, Lib::WHITE, veilAlpha_);
    AppData::SetOffsetPosCenter(g, WIDTH, HEIGHT);
    if (processStep_ == Step::Weave) DrawWeave(g);
    if (ShowsWindow()) DrawZoomedWindow(g);
    if (processStep_ == Step::Reveal) Lib::FillRectAlpha(g, 0, 0, WIDTH, HEIGHT, Lib::WHITE, flashAlpha_);
    DrawNextMark(g, WIDTH, HEIGHT + 16);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  /// The lines from the top fall between those from the bottom.
  void DrawWeave(Graphics& g) const {
    for (int i = 0; i < wovenLines_; ++i) {
      g.FillRect(0, 4 * i, WIDTH, 2, Lib::WHITE);
      g.FillRect(0, 102 - 4 * i, WIDTH, 2, Lib::WHITE);
    }
  }

  void DrawZoomedWindow(Graphics& g) const {
    const RenderModeGuard blended(g);
    // The two weights add up to 255, so the window fades over to what lies behind it instead of
    // only brightening it.
    if (opacity_ < 255) AppData::SetRenderMode(g, Graphics::OP_ADD, opacity_, 255 - opacity_);
    const int w = WIDTH * zoom_ / 100, h = HEIGHT * zoom_ / 100;
    g.DrawScaledImage(imgOffScreen_, CENTER_X - w / 2, HEIGHT / 2 - h / 2, w, h, 0, 0, WIDTH, HEIGHT);
    if (processStep_ == Step::Reveal) return;
    // Drawn directly, so it fades with the window but does not grow with it.
    g.DrawString(messages_[message_], CENTER_X, 88, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
  }

  void DrawRankUpWindow(Graphics& g) const {
    AppData::DrawBox3(g, 0, 0, WIDTH, HEIGHT, RANK_UP_BORDER_COLORS, AppData::Rgb(17, 99, 167));
    for (const int x : {3, 63}) g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], x, 3);
    DrawFigures(g, figures_);
    CommonSeb(RESCOM_SEB_RANK_UP).DrawAnchor(g, CENTER_X, signY_, Graphics::ANCHOR_CENTER);
    DrawShine(g);
  }

  /// A slice of the sign, added to itself.
  void DrawShine(Graphics& g) const {
    constexpr int LAYERS = 3;
    const int signW = Shine()->GetDesignWidth();
    const RenderModeGuard added(g);
    if (shineX_ < 0 || shineX_ >= signW || !AppData::SetRenderMode(g, Graphics::OP_ADD, 255, 255)) return;
    for (int i = 0; i < LAYERS; ++i) {
      // Source and target are shifted by the same shineX_, so the slice lies exactly on its own
      // part of the sign. Its width is cut at the edge: on a sign 102 wide, position 100 leaves 2
      // pixels.
      g.DrawImage(Shine(), CENTER_X - signW / 2 + shineX_, signY_, shineX_, 0, std::min(SHINE_WIDTH, signW - shineX_),
                  Shine()->GetDesignHeight());
    }
  }

  const Ref<Image>& Shine() const { return apdat_->resCom_->img[RESCOM_IMG_RANK_UP]; }

  Step processStep_ = Step::Whiten;
  int stepFrame_ = 0;
  int veilAlpha_ = 0, wovenLines_ = 0, flashAlpha_ = 0;
  int signY_ = 0, signSpeed_ = 0, shineX_ = 0;
  int zoom_ = 100, opacity_ = 255;  // of the window, whose picture is `imgOffScreen_`
  Figures figures_;
  Array<std::string> messages_;
  int message_ = 0;
};

Ref<SubForm> NewSubFormRankUp() { return New<SubFormRankUp>(); }

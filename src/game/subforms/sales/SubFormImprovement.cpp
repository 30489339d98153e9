/*
 * Runs the rework of a title as a timed sequence that ends in a wait for a press. InitImprovement
 * rolls the whole reel in advance, so the spin only reveals a result that is already there.
 * UpdateImprovement moves processStep_ on when stepFrame_ reaches the length of the step: StopReel
 * settles the slot, ApplyResult works out the rises and boosts the downloads, and RaiseParams then
 * writes the growing values into the project. The drawing methods read the same step, frame and
 * reel position, so their timing has to fit STEP_FRAMES.
 */
#include "game/model/company/Player.h"
#include "game/model/projects/Develop.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

/// The leader reworks the title on sale. A reel decides how far its parameters and its downloads rise.
class SubFormImprovement final : public SubForm {
 public:
  explicit SubFormImprovement(Ref<Proposal> project) : SubForm(TYPE_IMPROVEMENT), project_(std::move(project)) {}

 private:
  // The order is the timeline. UpdateImprovement adds one to get the next step, STEP_FRAMES is
  // indexed by it, and the drawing code compares steps with <= and >.
  enum Step {
    IMPROVEMENT_STEP_START,
    IMPROVEMENT_STEP_RUNNING,
    IMPROVEMENT_STEP_RESULT,
    IMPROVEMENT_STEP_PARAM_UP_READY,
    IMPROVEMENT_STEP_PARAM_UP,
    IMPROVEMENT_STEP_PARAM_UP_END,
    IMPROVEMENT_STEP_WAIT,
  };
  enum ParamUp { IMPROVEMENT_PARAM_UP_ALL, IMPROVEMENT_PARAM_UP_ONLY_HIGHEST, IMPROVEMENT_PARAM_UP_NONE };
  struct Result {
    std::string_view name;
    int color;
    int weakChance, strongChance;  // per mille, for a leader whose parameters average 0 and LEADER_PARAM_MAX
    ParamUp paramUp;
    int paramRise, downloadRise;  // percent
    int phrase;                   // what the leader says
  };
  using Phrase = AppData::FUKIDASHI;

  static constexpr int LEADER_PARAM_MAX = 9999, SILENT = -1;
  static constexpr int ORANGE = AppData::Rgb(255, 128, 0), YELLOW = AppData::Rgb(255, 240, 0), WHITE = Lib::WHITE;
  /// A slot of the reel tries them in this order.
  static constexpr std::array<Result, 8> IMPROVEMENT_RESULTS{{
      {"超成功++", ORANGE, 1, 200, IMPROVEMENT_PARAM_UP_ALL, 15, 15, SILENT},
      {"超成功", ORANGE, 10, 200, IMPROVEMENT_PARAM_UP_ONLY_HIGHEST, 15, 15, Phrase::EE},
      {"大成功++", YELLOW, 30, 250, IMPROVEMENT_PARAM_UP_ALL, 10, 8, SILENT},
      {"大成功", YELLOW, 50, 250, IMPROVEMENT_PARAM_UP_ONLY_HIGHEST, 10, 8, Phrase::WOW},
      {"成功++", WHITE, 150, 300, IMPROVEMENT_PARAM_UP_ALL, 5, 5, SILENT},
      {"成功", WHITE, 300, 250, IMPROVEMENT_PARAM_UP_ONLY_HIGHEST, 5, 5, Phrase::YAHHO},
      {"普通…", AppData::Rgb(224, 224, 224), 500, 150, IMPROVEMENT_PARAM_UP_ONLY_HIGHEST, 3, 5, SILENT},
      {"失敗…", AppData::Rgb(255, 0, 0), 250, 10, IMPROVEMENT_PARAM_UP_NONE, 0, 3, Phrase::UGYAA},
  }};
  // The index of the row a roll falls back on when every row has missed. It has to follow that row
  // if the table is reordered.
  static constexpr int IMPROVEMENT_RESULT_NORMAL = 6;
  /// The title's parameter that each of the leader's raises.
  static constexpr std::array<int, 5> IMPROVEMENT_PARAM_DEPENDENT{Develop::PARAM_FITS, Develop::PARAM_USABILITY,
                                                                  Develop::PARAM_IMPACT, Develop::PARAM_STABILITY,
                                                                  Develop::PARAM_SOCIAL};

  static constexpr int REEL_SLOTS = 20, SLOT_HEIGHT = 14;
  /// The updates of each step but the last.
  static constexpr std::array<int, IMPROVEMENT_STEP_WAIT> STEP_FRAMES{1, 61, 46, 31, 41, 11};
  // These have to fit into STEP_FRAMES. The third line of the result slides from frame 30 to 45,
  // which is the last frame of the 46 in IMPROVEMENT_STEP_RESULT, and the reaction shows from
  // frame 41 to that same end.
  static constexpr int EFFORT_FRAMES = 30, REACTION_FRAME = 41, LINE_FRAMES = 15, RISE_FRAMES = 20, SHIFT_FRAMES = 10;
  static constexpr int LEFT = Graphics::ANCHOR_LEFT, CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;
  static constexpr int PANEL_W = 240, MIDDLE_X = 120, BAR_X = 5, BAR_W = 230, BAR_H = 40, MESSAGE_Y = 130;
  static constexpr int SHIFT = -40;

  void InitMode() override { InitImprovement(); }
  void UpdateMode() override { UpdateImprovement(); }
  void DrawMode(Graphics& g) override { DrawImprovement(g); }

  /// `offset` slots from the one in the reel's window.
  const Result& Slot(int offset = 0) const { return *reel_[(reelPosition_ + offset + REEL_SLOTS) % REEL_SLOTS]; }
  // Judges the slot in the window now, so it tells the outcome only after StopReel has made the
  // last turn.
  bool HasFailed() const { return Slot().paramUp == IMPROVEMENT_PARAM_UP_NONE; }

  void InitImprovement() {
    staff_ = apdat_->player_->GetLeader();
    // The rolls need the leader and the parameters need the project, so without either the form
    // closes before it touches them.
    if (!project_ || !staff_) {
      Pop();
      return;
    }
    processStep_ = IMPROVEMENT_STEP_START;
    stepFrame_ = reelPosition_ = 0;
    for (const Result*& slot : reel_) slot = RollResult(staff_->GetParamAvg());
    // RaiseParams counts from these values in each update, so the rises don't pile up on one
    // another.
    oldParams_ = project_->params_;
    // Stays at zero until ApplyResult, so the column of rises reads +0 before that. Its length
    // also sets how many rows the loops go through.
    rises_.assign(oldParams_.size(), 0);
    SetEvent(EVENT_TYPE_SAD);
  }

  // Tries the results from best to worst with a fresh draw for each, so a row's chance counts only
  // once the rows above it have missed. With an average of 9999 the first row hits on 201 of 1001
  // draws, and the second on 201 of 1001 of what remains, about 16 percent overall.
  static const Result* RollResult(int leaderAverage) {
    for (const Result& result : IMPROVEMENT_RESULTS) {
      const int chance = Graph::Easing(result.weakChance, result.strongChance, LEADER_PARAM_MAX, leaderAverage, 0);
      const int draw = Lib::Random(1001);
      // The draw runs from 0 to 1000 and equality counts as a hit, so a chance of 1 wins on both 0
      // and 1.
      if (draw <= chance) return &result;
    }
    return &IMPROVEMENT_RESULTS[IMPROVEMENT_RESULT_NORMAL];
  }

  void UpdateImprovement() {
    // The last step has no entry in STEP_FRAMES, so it must return before the lookup below.
    if (processStep_ == IMPROVEMENT_STEP_WAIT) {
      if (TakeNextPress()) Pop();
      return;
    }
    if (processStep_ == IMPROVEMENT_STEP_RUNNING) SpinReel();
    // Runs before stepFrame_ is advanced, so the first call works with frame 0 and leaves the
    // values as they were.
    if (processStep_ == IMPROVEMENT_STEP_PARAM_UP) RaiseParams();
    if (++stepFrame_ < STEP_FRAMES[processStep_]) return;

    if (processStep_ == IMPROVEMENT_STEP_RUNNING) StopReel();
    // processStep_ still holds the step that is ending, so each of these two runs once, in the
    // last update of its own step.
    if (processStep_ == IMPROVEMENT_STEP_RESULT) ApplyResult();
    processStep_ = static_cast<Step>(processStep_ + 1);
    stepFrame_ = 0;
  }

  void TurnReel() {
    // Steps back by one slot. Adding REEL_SLOTS - 1 keeps the remainder from going negative: 0
    // becomes 19.
    reelPosition_ = (reelPosition_ + REEL_SLOTS - 1) % REEL_SLOTS;
    reelTick_ = 0;
  }

  void SpinReel() {
    // Turns on every second even frame. If frame_ grows by one per update, the 61 updates of the
    // spin hold 30 or 31 even frames and so 15 turns. StopReel adds a sixteenth, which brings the
    // reel from slot 0 to slot 4.
    if (frame_ % 2 == 0 && ++reelTick_ == 2) TurnReel();
  }

  void StopReel() {
    // Has to come before HasFailed, because it changes the slot that is judged. It also clears
    // reelTick_, which leaves the name level in the window.
    TurnReel();
    if (!HasFailed()) return apdat_->PlayChime();
    apdat_->AddEffect(effects::FireFlower{58, 72, RESEFFECT_SEB_BIG_EXPLOSION}, AppData::FORMID_SUB);
    apdat_->PlaySe(RESSOUND_SND_SE_BOMB_B);
  }

  /// The title's parameter that matches the leader's highest.
  int StrongParam() const {
    int highest = 0;
    for (int type = 1; type < std::ssize(IMPROVEMENT_PARAM_DEPENDENT); ++type) {
      // The strict comparison lets the earlier parameter win a tie.
      if (staff_->GetParam(type) > staff_->GetParam(highest)) highest = type;
    }
    return IMPROVEMENT_PARAM_DEPENDENT[highest];
  }

  void ApplyResult() {
    const Result& result = Slot();
    for (int param = 0; param < rises_.Length(); ++param) {
      const bool rises = result.paramUp == IMPROVEMENT_PARAM_UP_ALL || (!HasFailed() && param == StrongParam());
      // Parameters at 0 stay at 0, and the others gain at least 1. At 15 percent 240 gains 36,
      // while 5 would round down to 0 and gets 1 instead.
      if (rises && oldParams_[param] > 0) rises_[param] = std::max(oldParams_[param] * result.paramRise / 100, 1);
    }
    // The figure is a percentage of the normal downloads, so even a failure passes 103. It goes to
    // the application's current proposal, if there is one, not to project_.
    if (apdat_->proposal_) apdat_->proposal_->BoostDownloads(100 + result.downloadRise);
  }

  void RaiseParams() {
    for (int param = 0; param < rises_.Length(); ++param) {
      project_->params_[param] = oldParams_[param] + Graph::Easing(0, rises_[param], RISE_FRAMES, stepFrame_, 80);
    }
  }

  void DrawImprovement(Graphics& g) {
    AppData::SetOffsetPosCenter(g, PANEL_W, 170, 0, VIEW_H);
    AppData::DrawInfoBar(g, BAR_X, 0, BAR_W, BAR_H);
    g.DrawString(LT("改良する"), MIDDLE_X, 20, CENTER | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_WHITE);
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK01], (PANEL_W - VIEW_W) / 2, 45, VIEW_W);
    resEvents_->DrawSeb(g, 20, 51, HAPPY_SEB_FRAME);
    DrawLeader(g);
    DrawReel(g);
    DrawPhrase(g);
    DrawParams(g);
    DrawMessage(g);
    DrawNextMark(g, BAR_X + BAR_W, MESSAGE_Y + BAR_H);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawLeader(Graphics& g) {
    const bool works = processStep_ <= IMPROVEMENT_STEP_RUNNING;
    DrawLeaderAtDesk(g, 48, 101, works ? RESHUMAN_SEB_TYPING_UP : RESHUMAN_SEB_WAIT_RIGHT, works ? 4 * frame_ : frame_);

    Seb& label = CommonSeb(RESCOM_SEB_LV);
    // Half the width of label, gap and number together, so that the pair stays centred on x = 54
    // however many digits the level has.
    const int half = (label.GetSprite(0, 0).W + 2 + AppData::NumImageWidth(staff_->level_, RESCOM_SEB_NUM3)) / 2;
    label.Draw(g, 54 - half, 105);
    AppData::DrawNumImage(g, staff_->level_, RESCOM_SEB_NUM3, 54 + half, 103, RIGHT);
  }

  void DrawReel(Graphics& g) {
    constexpr int DARK = AppData::Rgb(78, 79, 80), LIGHT = AppData::Rgb(147, 158, 168);
    Lib::FillGradationRectV(g, 26, 57, 56, 9, DARK, LIGHT, 1);
    Lib::FillGradationRectV(g, 26, 66, 56, 9, LIGHT, DARK, 1);
    const ClipGuard clip(g, 26, 57, 56, 18);
    // A name sinks by half a slot on the first tick. On the second, TurnReel moves the position
    // back and clears the tick, so the name from above lands where the middle one was without a
    // jump.
    const int turned = Graph::Easing(0, SLOT_HEIGHT, 2, reelTick_, 0);
    // Once the reel has stopped, only the result itself is drawn.
    const int neighbours = processStep_ <= IMPROVEMENT_STEP_RUNNING ? 1 : 0;
    for (int offset = -neighbours; offset <= neighbours; ++offset) {
      g.SetColor(Slot(offset).color);
      g.DrawText(LT(Slot(offset).name), 28, 60 + SLOT_HEIGHT * offset + turned, 52, CENTER);
    }
  }

  void DrawPhrase(Graphics& g) const {
    int phrase = SILENT;
    if (processStep_ == IMPROVEMENT_STEP_RUNNING && stepFrame_ <= EFFORT_FRAMES) phrase = Phrase::YOISYO;
    if (processStep_ == IMPROVEMENT_STEP_RESULT && stepFrame_ >= REACTION_FRAME) phrase = Slot().phrase;
    if (phrase != SILENT) AppData::DrawFukidashi(g, phrase, 74, 97);
  }

  /// The rows move left to make room for the rises.
  int ParamShift() const {
    // The three steps join up: 0 to -40 while getting ready, held at -40 during the rise, then
    // back to 0.
    if (processStep_ == IMPROVEMENT_STEP_PARAM_UP_READY) return Graph::Easing(0, SHIFT, SHIFT_FRAMES, stepFrame_, 80);
    if (processStep_ == IMPROVEMENT_STEP_PARAM_UP_END) return Graph::Easing(SHIFT, 0, SHIFT_FRAMES, stepFrame_, 80);
    return processStep_ == IMPROVEMENT_STEP_PARAM_UP ? SHIFT : 0;
  }

  void DrawParams(Graphics& g) {
    ResourceManager& common = *apdat_->resCom_;
    Lib::FillGradationRect2(g, 107, 40, 132, 90, AppData::Rgb(236, 254, 254), AppData::Rgb(243, 254, 254),
                            AppData::Rgb(57, 247, 235));
    const int shift = ParamShift();
    for (int param = 0; param < rises_.Length(); ++param) {
      const int y = 41 + 17 * param, value = project_->params_[param];
      common.DrawSeb(g, 114, y + 3, RESCOM_SEB_GRADE, project_->paramRanks_[param]);
      common.DrawSeb(g, 124, y + 1, RESCOM_SEB_GAME_PARAM_ICON, param);
      const ClipGuard clip(g, 142, y + 3, 97, 16);
      // At full shift the name makes way for the value, whose right edge has moved from 235 to
      // 195.
      if (shift != SHIFT) common.DrawSeb(g, 136 + shift, y + 3, RESCOM_SEB_GAME_PARAM_STR, param);
      AppData::DrawNumImage(g, value, RESCOM_SEB_NUM3, 235 + shift, y + 4, RIGHT);
      // What is left of the rise, so it counts down as the value grows. For 240 with a rise of 36
      // it reads +36 at first, +26 at 250 and +0 at the end. Its right edge lies at 275, past the
      // clip's at 239, until the row shifts.
      const int toCome = oldParams_[param] + rises_[param] - value;
      AppData::DrawNumImage(g, "+" + std::to_string(toCome), RESCOM_SEB_NUM_YELLOW_2, 275 + shift, y + 4, RIGHT);
    }
  }

  /// How far that line of the result still has to slide in.
  int LineSlide(int line) const {
    // Without this the lines would slide in again in later steps, since stepFrame_ restarts in
    // each of them.
    if (processStep_ > IMPROVEMENT_STEP_RESULT) return 0;
    return Graph::Easing(240, 0, LINE_FRAMES, stepFrame_ - LINE_FRAMES * line, -100);
  }

  void DrawMessage(Graphics& g) {
    AppData::DrawInfoBar(g, BAR_X, MESSAGE_Y, BAR_W, BAR_H);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    if (processStep_ <= IMPROVEMENT_STEP_RUNNING) {
      g.DrawText(LT("ﾘｰﾀﾞｰの<0>さんが改良に着手…", LT(staff_->lastName_)), BAR_X + 4, 150, BAR_W - 8,
                 CENTER | Graphics::ANCHOR_MIDDLE);
      return;
    }
    const ClipGuard clip(g, BAR_X + 2, MESSAGE_Y, BAR_W - 4, BAR_H);
    const Result& result = Slot();
    if (HasFailed()) {
      g.DrawString(LT(result.name), MIDDLE_X + LineSlide(0), 135, CENTER);
      g.DrawString(LT("しばらくの間DL数が <0>％UP", result.downloadRise), MIDDLE_X + LineSlide(1), 154, CENTER);
      return;
    }
    const std::string risen =
        LT(result.paramUp == IMPROVEMENT_PARAM_UP_ALL ? "全ﾊﾟﾗﾒｰﾀ" : DevelopForm::PARAM_NAMES[StrongParam()]);
    g.DrawString(LT("<0>!", LT(result.name)), MIDDLE_X - 84 + LineSlide(0), 135, LEFT);
    // The tab separates the values for the two placeholders.
    g.DrawString(LT("<0>が <1>％UP!", risen + "\t" + std::to_string(result.paramRise)), MIDDLE_X + 85 + LineSlide(1),
                 135, RIGHT);
    g.DrawString(LT("さらにしばらくの間DL数が <0>％UP", result.downloadRise), MIDDLE_X + LineSlide(2), 154, CENTER);
  }

  const Ref<Proposal> project_;
  Ref<Staff> staff_;  // the leader
  Step processStep_ = IMPROVEMENT_STEP_START;
  int stepFrame_ = 0;
  // Points into IMPROVEMENT_RESULTS, and stays null until InitImprovement has rolled.
  std::array<const Result*, REEL_SLOTS> reel_{};
  // reelTick_ counts the even frames since the last turn.
  int reelPosition_ = 0, reelTick_ = 0;
  Array<int> oldParams_, rises_;
};

Ref<SubForm> SubFormFactories::CreateImprovement(const Ref<Proposal>& project) {
  return New<SubFormImprovement>(project);
}

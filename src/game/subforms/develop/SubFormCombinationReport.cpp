/*
 * Stages the result of combining an idea with the genre as a timed scene. Initialisation turns the
 * proposal's first combination score into grade_, which then decides how the cards behave, how the
 * staff pose, which texts appear and whether there are fireworks. Updating advances stepFrame_
 * through the steps, moving cards, figures and veils, and the drawing methods place things from
 * that state. The bonuses and the skill rate are displayed and not applied here.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/widgets/Figures.h"
#include "game/subforms/widgets/IdeaScores.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "resources/ResEffect.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

/// The cards of the chosen idea and of the genre meet before a monitor, which then gives its verdict.
class SubFormCombinationReport final : public SubForm {
 public:
  SubFormCombinationReport(int ideaId, int genreId, Array<Ref<Staff>> team, Array<int> bonusParams)
      : SubForm(TYPE_COMBINATION_REPORT),
        ideaId_(ideaId),
        genreId_(genreId),
        team_(std::move(team)),
        bonusParams_(std::move(bonusParams)) {}

  bool Finish() override {
    // The images were created for this form in InitCombinationReport, so it gives them up itself
    // before the base class finishes.
    for (Card& card : cards_) card.image = Lib::Dispose(card.image);
    return SubForm::Finish();
  }

 private:
  enum Step { STEP_WAIT, STEP_BAND, STEP_CARDS, STEP_VERDICT };
  struct Card {
    Ref<Image> image;
    int x = 0, y = 0, vy = 0;
  };
  // Where a figure starts, relative to the band, and its speed in pixels per frame. The x values
  // lie outside the 240 pixels of the band, so the figures stay out of sight until JumpIn moves
  // them.
  struct Entrance {
    int x, y, vx, vy;
    bool facesRight;
  };
  static constexpr std::array<Entrance, 4> COMBINATION_REPORT_STAFF_SETTINGS{
      {{-50, 30, 4, -3, true}, {-30, 30, 4, -3, true}, {270, 30, -4, -3, false}, {290, 30, -4, -3, false}}};
  // By grade
  static inline const Array<std::string> COMBINATION_REPORT_STRS{
      "ｲﾁかﾊﾞﾁか…", "微妙な組合せ", "悪くない組合せ", "中々の組合せ", "上々の組合せ", "ステキな組合せ", "傑作の予感"};
  // Indexed by grade_ like the verdicts above, so both lists need an entry for every grade from 0
  // to MATCHING_GRADE_MAX.
  static inline const Array<std::string> COMBINATION_REPORT_COMMENTS{
      "ｲﾁかﾊﾞﾁか…開発に集中しましょう。",
      "微妙な組合せ…開発で挽回しましょう。",
      "開発でさらに向上を目指しましょう。",
      "今後の開発次第で化けるかも!",
      "なかなかの組合せ!期待がもてそう!",
      "ステキな組合せです!好感触ですね!",
      "傑作な予感!!",
  };
  static constexpr std::array<AppData::Channels, 2> COMBINATION_REPORT_BG_COLORS{{{0, 65, 134}, {0, 34, 68}}};
  // From these grades on the cards merge, the staff cheer, the boss joins them and there are fireworks.
  static constexpr int GRADE_MERGE = 2, GRADE_CHEER = 3, GRADE_BOSS = 5, GRADE_MASTERPIECE = MATCHING_GRADE_MAX;

  // WAIT_FRAMES, BAND_FRAMES and CARDS_FRAMES are the lengths of their steps; MEET_FRAME falls
  // within the step of the cards. What MoveCards starts late must be done by frame 74: the monitor
  // settles at 60 and the veil at 70.
  static constexpr int WAIT_FRAMES = 10, BAND_FRAMES = 25, MEET_FRAME = 15, CARDS_FRAMES = 74;
  static constexpr int REVEAL_FRAME = 60, CLOSABLE_FRAME = 90;  // of the verdict
  static constexpr int BAND_W = 240, BAND_H = 90, MIDDLE = 120, FLOOR_Y = 70;
  // The left card rests at 87, so that its right edge touches the middle at 120, where the right
  // card begins.
  static constexpr int CARD_W = 33, CARD_H = 49, LEFT_CARD_X = MIDDLE - CARD_W;
  static constexpr int GLASS_X = 85, GLASS_Y = 11, GLASS_W = 70, GLASS_H = 33;  // the monitor's screen

  void InitMode() override { InitCombinationReport(); }
  void UpdateMode() override { UpdateCombinationReport(); }
  void DrawMode(Graphics& g) override { DrawCombinationReport(g); }

  void InitCombinationReport() {
    bandHeight_ = monitorY_ = veilAlpha_ = glassAlpha_ = cardAlpha_ = flashAlpha_ = 0;
    cardWidth_ = CARD_W;
    // Both cards start 5 pixels from their edge of the band: 202 + 33 = 235 of 240. The upward
    // speed of -2 is used if they bounce apart.
    cards_[0] = {dataMan_->ideaData_[ideaId_]->CreateIdeaImage(), 5, 12, -2};
    cards_[1] = {dataMan_->ideaData_[genreId_]->CreateIdeaImage(), 202, 12, -2};
    // Must come before the figures are added, since PoseFor reads the grade. The division drops
    // the remainder, and the clamp keeps extreme scores within the text lists.
    grade_ = std::clamp(apdat_->proposal_->combinationScores_[0] / MATCHING_SCORE_PER_GRADE, 0, MATCHING_GRADE_MAX);
    figures_.clear();
    for (const Entrance& entrance : COMBINATION_REPORT_STAFF_SETTINGS) AddFigure(entrance);
    skillRate_ = apdat_->frmDevelop_->GetCombinationSkillBonusRate();
    ChangeStep(STEP_WAIT);
  }

  // Adds one figure of a random member, so a small team may show the same person several times. An
  // empty team shows nobody.
  void AddFigure(const Entrance& entrance) {
    if (team_.empty()) return;
    const int member = Lib::Random(team_.Length());
    // A clone, because position, speed and pose are overwritten here and the member's own must
    // stay as they are.
    const Ref<Staff> figure = figures_.emplace_back(team_[member]->Clone());
    figure->SetPos(entrance.x, entrance.y);
    figure->vx_ = entrance.vx;
    figure->vy_ = entrance.vy;
    figure->sebId_ = PoseFor(entrance.facesRight);
  }

  // Grades 0 to 2 stand waiting, those from 3 up to below the best cheer, and the best has a cheer
  // of its own.
  int PoseFor(bool facesRight) const {
    if (grade_ < GRADE_CHEER) return facesRight ? RESHUMAN_SEB_WAIT_RIGHT : RESHUMAN_SEB_WAIT_DOWN;
    if (grade_ < GRADE_MASTERPIECE) return facesRight ? RESHUMAN_SEB_BANZAI_RIGHT : RESHUMAN_SEB_BANZAI_DOWN;
    return facesRight ? RESHUMAN_SEB_BANZAI_GREAT_RIGHT : RESHUMAN_SEB_BANZAI_GREAT_DOWN;
  }

  // Update

  void UpdateCombinationReport() {
    constexpr int HURRIED_PASSES = 8;
    if (processStep_ == STEP_WAIT) {
      // Select ends the wait at once; otherwise the eleventh update does.
      if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || ++stepFrame_ > WAIT_FRAMES) ChangeStep(STEP_BAND);
      return;
    }
    // A pass advances the current step by one frame. The step is read afresh in each pass, so when
    // several run in one update they can cross from one step into the next.
    RunPasses(HURRIED_PASSES, [this] {
      if (processStep_ == STEP_BAND) return OpenBand();
      processStep_ == STEP_CARDS ? MoveCards() : ShowVerdict();
    });
  }

  // Steps must be changed through here: a leftover stepFrame_ would start the next animation
  // midway, and a leftover hasSounded_ would mute its sound.
  void ChangeStep(Step step) {
    processStep_ = step;
    stepFrame_ = 0;
    hasSounded_ = false;
  }

  // May be called on every frame of a step; the exchange lets the first call through and swallows
  // the rest until ChangeStep clears the flag.
  void SoundOnce(int se) {
    if (!std::exchange(hasSounded_, true)) apdat_->PlaySe(se);
  }

  void OpenBand() {
    bandHeight_ = Graph::Easing(2, BAND_H, 20, stepFrame_, 80);
    if (++stepFrame_ > BAND_FRAMES) ChangeStep(STEP_CARDS);
  }

  // Both cards slide to the middle until frame 15. From then on the grade decides whether they
  // merge or bounce off, while the monitor sinks by 7 pixels from frame 40 and the battle behind
  // is dimmed from frame 60.
  void MoveCards() {
    if (stepFrame_ <= MEET_FRAME) {
      cards_[0].x = Graph::Easing(5, LEFT_CARD_X, MEET_FRAME, stepFrame_, -100);
      cards_[1].x = Graph::Easing(202, MIDDLE, MEET_FRAME, stepFrame_, -100);
    } else if (grade_ >= GRADE_MERGE) {
      MergeCards(stepFrame_ - MEET_FRAME);
    } else {
      BounceCards(stepFrame_ - MEET_FRAME);
    }
    monitorY_ = Graph::Easing(0, 7, 20, stepFrame_ - 40, 80);
    veilAlpha_ = Graph::Easing(0, 64, 10, stepFrame_ - 60, 0);
    if (++stepFrame_ <= CARDS_FRAMES) return;
    for (int param = 0; param < bonusParams_.Length(); ++param) {
      Lib::Log("param " + std::to_string(param) + " = " + std::to_string(bonusParams_[param]));
    }
    ChangeStep(STEP_VERDICT);
  }

  /// `frame` counts from the cards' meeting.
  void MergeCards(int frame) {
    cards_[0].x = Graph::Easing(LEFT_CARD_X, MIDDLE, 50, frame, -80);
    cards_[1].x = Graph::Easing(MIDDLE, LEFT_CARD_X, 50, frame, -80);
    cardAlpha_ = Graph::Easing(0, 255, 50, frame, -70);
    flashAlpha_ = Graph::Easing(0, 255, 25, frame - 15, -100);
    // `frame` counts from the meeting, whereas `frame_` is the form's own counter and just thins
    // the effects out to one in three.
    if (grade_ == GRADE_MASTERPIECE && frame > 5 && frame_ % 3 == 0) {
      const int dx = Lib::Random(-20, 20);
      const int dy = Lib::Random(-20, 20);
      apdat_->AddEffect(effects::FireFlower{MIDDLE + dx, 37 + dy, RESEFFECT_SEB_BRIGHT_EFFECT}, GetId());
    }
    SoundOnce(RESSOUND_SND_SE_KIRAN);
  }

  // Squeezes the cards for 10 frames, lets them spring back, then throws them apart. Cards are
  // drawn from their left edge, so the left one must also move from 87 to 111 to stay pressed
  // against the middle while it narrows from 33 to 10; the right one can keep its x.
  void BounceCards(int frame) {
    constexpr int SQUEEZE_FRAMES = 10, REBOUND_FRAMES = 5, SQUEEZED_W = 10, SQUEEZED_X = 111;
    if (frame <= SQUEEZE_FRAMES) {
      cardWidth_ = Graph::Easing(CARD_W, SQUEEZED_W, SQUEEZE_FRAMES, frame, 80);
      cards_[0].x = Graph::Easing(LEFT_CARD_X, SQUEEZED_X, SQUEEZE_FRAMES, frame, 80);
    } else if (const int rebound = frame - SQUEEZE_FRAMES; rebound <= REBOUND_FRAMES + 1) {
      cardWidth_ = Graph::Easing(SQUEEZED_W, CARD_W, REBOUND_FRAMES, rebound, -80);
      cards_[0].x = Graph::Easing(SQUEEZED_X, LEFT_CARD_X, REBOUND_FRAMES, rebound, -80);
      SoundOnce(RESSOUND_SND_SE_THROW_SHORT_C);
    } else {
      // This runs for step frames 32 to 74, 43 times 3 pixels, which takes the left card to -42
      // and the right one to 249, both outside the band. The speed grows by one every second
      // frame, so they rise briefly and then fall.
      cards_[0].x -= 3;
      cards_[1].x += 3;
      for (Card& card : cards_) {
        card.y += card.vy;
        if (stepFrame_ % 2 == 0) ++card.vy;
      }
    }
  }

  void ShowVerdict() {
    // Cards that bounced raised no flash, so there is nothing to fade for the lowest grades.
    if (grade_ >= GRADE_MERGE) flashAlpha_ = Graph::Easing(255, 0, 10, stepFrame_, 80);
    glassAlpha_ = Graph::Easing(0, 255, 20, stepFrame_ - 20, -100);
    if (stepFrame_ > REVEAL_FRAME) {
      for (const Ref<Staff>& figure : figures_) JumpIn(*figure);
      if (grade_ == GRADE_MASTERPIECE && stepFrame_ > 80 && frame_ % 9 == 0) LaunchFirework();
      SoundOnce(RESSOUND_SND_SE_KIRAN);
    }
    // Presses are asked for after frame 90, so none can close the form before the verdict has been
    // shown.
    if (stepFrame_ > CLOSABLE_FRAME && TakeNextPress()) Pop();
    ++stepFrame_;
  }

  // Moves a figure by one frame of its leap. With the given settings it lands at step frame 82
  // after 22 moves, so the four stop at x 38, 58, 182 and 202.
  void JumpIn(Staff& figure) const {
    figure.SetPos(figure.x_ + figure.vx_, figure.y_ + figure.vy_);
    // Downward speed keeps growing after landing, so the figure sinks below the floor and is put
    // back on every later frame. That is also what keeps its sprite animated while it stands.
    if (figure.y_ > FLOOR_Y) {
      figure.y_ = FLOOR_Y;
      figure.vx_ = 0;
      figure.AdvanceSebFrame(1);
    }
    if (stepFrame_ % 2 == 0) ++figure.vy_;
    if (grade_ >= GRADE_MERGE) return;
    // Below the merging grade the staff look about uneasily. A new number is drawn per frame and a
    // turn happens when it divides the frame: at frame 70 a draw of 10 allows one, a draw of 11
    // does not.
    const int patience = Lib::Random(10, 14);
    if (stepFrame_ % patience != 0) return;
    const bool looksRight = Lib::Random(2) == 0;
    figure.sebId_ = PoseFor(looksRight);
  }

  void LaunchFirework() {
    const int x = Lib::Random(BAND_W);
    const int speed = Lib::Random(-15, -10);
    apdat_->AddEffect(effects::Rocket{x, BAND_H, speed}, GetId());
  }

  // Drawing

  void DrawCombinationReport(Graphics& g) {
    // The veil covers the whole view, so it is drawn before the origin moves to the band.
    Lib::FillView(g, Lib::BLACK, veilAlpha_);
    AppData::SetOffsetPosCenter(g, BAND_W, BAND_H);  // the effects are drawn from here too
    if (processStep_ != STEP_WAIT) DrawBand(g);
    // Drawn apart from DrawBand, whose clip ends at 90 and would cut off this plate at 93.
    if (processStep_ == STEP_VERDICT && skillRate_ > 100) DrawSkillBonus(g);
    GameView::AddTouch(processStep_ == STEP_VERDICT ? GameView::ID_DLGCMD : GameView::ID_KEYPRESS);
  }

  void DrawBand(Graphics& g) {
    // The band opens from its middle: at height 2 its top is at 44, at the full 90 it is at 0. The
    // clip below keeps the monitor, cards and figures inside the open part.
    const int top = BAND_H / 2 - bandHeight_ / 2;
    AppData::FillRect(g, 0, top, BAND_W, bandHeight_, COMBINATION_REPORT_BG_COLORS[0], COMBINATION_REPORT_BG_COLORS[1],
                      4);
    for (const int y : {top, top + bandHeight_ - 3}) g.FillRect(0, y, BAND_W, 3, AppData::Rgb(0, 110, 221));
    const ClipGuard band(g, 0, top, BAND_W, bandHeight_);
    apdat_->resDevelop_->DrawSeb(g, 81, monitorY_ + 6, RESDEVELOP_SEB_MONITOR, 1);
    processStep_ == STEP_VERDICT ? DrawVerdictScene(g) : DrawCardScene(g);
    if (flashAlpha_ > 0) Lib::FillRectAlpha(g, 0, 0, BAND_W, BAND_H, Lib::WHITE, flashAlpha_);
  }

  void DrawCardScene(Graphics& g) {
    constexpr int PICTURE_W = IdeaData::IDEA_FRAME_WIDTH, PICTURE_H = IdeaData::IDEA_FRAME_HEIGHT;
    if (stepFrame_ < 40) g.DrawString(LT("組み合わせ…"), MIDDLE, 70, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    for (const Card& card : cards_) {
      // First the cards are drawn as a faint reflection at half size. Dividing x by 4 squeezes
      // their path into the monitor: 5 becomes 88 and 202 becomes 137, on a glass from 85 to 155.
      const ClipGuard glass(g, GLASS_X, monitorY_ + GLASS_Y, GLASS_W, GLASS_H);
      const RenderModeGuard reflection(g, Graphics::OP_ADD, 64, 191);
      g.DrawScaledImage(card.image, card.x / 4 + 87, monitorY_ + card.y / 2 + 20, PICTURE_W / 2, PICTURE_H / 2, 0, 0,
                        PICTURE_W, PICTURE_H);
    }
    for (int side = 0; side < 2; ++side) {
      const Card& card = cards_[side];
      const ClipGuard half(g, MIDDLE * side, card.y, MIDDLE, CARD_H);
      g.DrawScaledImage(card.image, card.x, card.y, cardWidth_, PICTURE_H, 0, 0, PICTURE_W, PICTURE_H);
      if (cardAlpha_ > 0) Lib::FillRectAlpha(g, card.x, card.y, CARD_W, CARD_H, Lib::WHITE, cardAlpha_);
    }
  }

  void DrawVerdictScene(Graphics& g) {
    Lib::FillRectAlpha(g, GLASS_X, monitorY_ + GLASS_Y, GLASS_W, GLASS_H, Lib::WHITE, glassAlpha_);
    if (stepFrame_ > REVEAL_FRAME) {
      DrawVerdict(g);
      DrawBonuses(g);
    }
    if (stepFrame_ > 70) {
      // The comment is uncovered from the top by a clip that grows to 12 pixels over 15 frames.
      const ClipGuard revealed(g, 0, 72, BAND_W, Graph::Easing(0, 12, 15, stepFrame_ - 70, 0));
      g.SetColor(AppData::DEF_COLOR_WHITE);
      g.DrawText(LT(COMBINATION_REPORT_COMMENTS[grade_]), 2, 72, BAND_W - 4, Graphics::ANCHOR_CENTER);
    }
    DrawFigures(g, figures_);
    DrawNextMark(g, 245, 88);
    if (grade_ < GRADE_BOSS) return;
    DrawFacingAvatar(g, *apdat_->player_->avatar_, 17, FLOOR_Y, false);
    DrawTalkChara(g, 223, FLOOR_Y, TalkData::TYPE_OPERATOR, 0, 0);
  }

  void DrawVerdict(Graphics& g) {
    int y = monitorY_;
    if (grade_ == GRADE_MASTERPIECE) {
      y += frame_ / 10 % 2;
      apdat_->resDevelop_->DrawSebAnchor(g, MIDDLE, y + 4, RESDEVELOP_SEB_SKILL_FUKIDASHI, Graphics::ANCHOR_CENTER);
    }
    AppData::DrawBorderString(g, LT(COMBINATION_REPORT_STRS[grade_]), MIDDLE, y + 27,
                              Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, Graphics::WHITE, Graphics::BLACK);
  }

  void DrawBonuses(Graphics& g) {
    constexpr int PITCH = 40, ICON_W = 15;
    for (int param = 0; param < bonusParams_.Length(); ++param) {
      // Centres the row for the number of bonuses: four start at 43 and follow 40 apart. Each
      // starts counting up 3 frames after the one before it.
      const int x = 123 - PITCH / 2 * bonusParams_.Length() + PITCH * param;
      const int counted = Graph::Easing(0, bonusParams_[param], 20, stepFrame_ - 65 - 3 * param, 80);
      apdat_->resCom_->DrawSeb(g, x, monitorY_ - 7, RESCOM_SEB_GAME_PARAM_ICON, param);
      AppData::DrawNumImage(g, counted, RESCOM_SEB_NUM_YELLOW_2, x + ICON_W, monitorY_ - 1, Graphics::ANCHOR_LEFT);
    }
  }

  void DrawSkillBonus(Graphics& g) {
    if (stepFrame_ <= REVEAL_FRAME) return;
    const int x = Graph::Easing(BAND_W, 0, 10, stepFrame_ - REVEAL_FRAME, 80);
    Lib::FillBox3(g, x + 16, 93, 209, 22, AppData::Rgb(65, 102, 112), AppData::Rgb(218, 248, 255),
                  AppData::Rgb(0, 200, 253));
    g.SetColor(40, 40, 40);
    g.DrawString(LT("スキル"), x + 44, 99);
    g.DrawString(LT("組合せ効果が") + LT("<0>倍!", Lib::PercentAsFactor(skillRate_)), x + 92, 99);
  }

  const int ideaId_, genreId_;
  const Array<Ref<Staff>> team_;
  const Array<int> bonusParams_;
  int grade_ = 0;
  int skillRate_ = 100;  // percent by which the team's skills multiply the bonuses

  Step processStep_ = STEP_WAIT;
  int stepFrame_ = 0;
  bool hasSounded_ = false;    // in this step
  std::array<Card, 2> cards_;  // the idea's at the left, the genre's at the right
  Figures figures_;
  int bandHeight_ = 0, monitorY_ = 0, cardWidth_ = CARD_W;
  int veilAlpha_ = 0;                                    // dims the battle behind the verdict
  int glassAlpha_ = 0, cardAlpha_ = 0, flashAlpha_ = 0;  // of white veils
};

Ref<SubForm> SubFormFactories::CreateCombinationReport(int ideaDataId, int genreDataId, Array<Ref<Staff>> staffs,
                                                       Array<int> bonusParams) {
  return New<SubFormCombinationReport>(ideaDataId, genreDataId, std::move(staffs), std::move(bonusParams));
}

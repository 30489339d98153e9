/*
 * Plays a short scene about a finished activity and hands over what it earned. The view darkens,
 * the scene opens and reveals a line of text and a possible new look, and a speech balloon then
 * waits for a press. UpdateMode drives these steps; the last press makes GrantGains fill the
 * experience stock and start the payout on the home form, after which this form is popped and a
 * comment may follow. The drawing code takes its timing from sceneFrame_ for the opening and
 * revealFrame_ for text and look.
 */
#include <cmath>
#include <numbers>

#include "base/Text.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"
#include "game/subforms/president/SubFormPresidentHome.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResSound.h"

/// How an activity of the president turned out. The home pays out what it earned.
class SubFormScheduleCompletion final : public PresidentSubForm {
 public:
  SubFormScheduleCompletion(ScheduleData* schedule, const Ref<SubForm>& home)
      : PresidentSubForm(TYPE_SCHEDULE_COMPLETION), schedule_(schedule), parentForm_(home) {}

 private:
  enum Step { SCHEDULE_COMPLETION_STEP_DARKEN, SCHEDULE_COMPLETION_STEP_OPEN, SCHEDULE_COMPLETION_STEP_FUKIDASHI };
  static constexpr std::array SCHEDULE_COMPLETION_BACK_IMG_LIST{RESCOM_IMG_OFFICE_BACK00, RESCOM_IMG_PARK_BACK,
                                                                RESCOM_IMG_HOME_BACK};
  static constexpr int OPEN_FRAMES = 15, REVEAL_START = 25, REVEAL_FRAMES = 60, FRAMES_PER_LETTER = 3;
  static constexpr int SCENE_W = 220, SCENE_H = 80, CENTER_X = SCENE_W / 2, FEET_Y = 73;
  static constexpr int RISE = 30;  // pixels, one a frame

  void InitMode() override {
    // The methods that follow use schedule_ without a test of their own.
    if (!schedule_) throw NullReferenceException("no finished activity");
    ringAngle_ = 0;
    // Repeats run faster: the darkening is halved, and UpdateScene behaves as if a key were
    // pressed in each frame.
    isRepeat_ = schedule_->completeNum_ > 1;
    processStep_ = SCHEDULE_COMPLETION_STEP_DARKEN;
    // Held as UTF-16 because the text is revealed by index, and cutting UTF-8 at an index could
    // split a character.
    eventText_ =
        ToUtf16(Replace("<0>  <1>", LT(schedule_->name_) + "\t" + LT(schedule_->IsSuccess() ? "成功!!" : "失敗...")));
  }

  void UpdateMode() override {
    const bool pressed = TakeNextPress(processStep_ == SCHEDULE_COMPLETION_STEP_FUKIDASHI);
    if (processStep_ == SCHEDULE_COMPLETION_STEP_DARKEN) return UpdateDarken(pressed);
    if (processStep_ == SCHEDULE_COMPLETION_STEP_OPEN) return UpdateScene(pressed || isRepeat_);
    if (!pressed) return;
    GrantGains();
    // PushComment still reads schedule_ after this, so the form has to stay alive until the method
    // returns.
    Pop();
    PushComment();
  }

  int DarkenFrames() const { return isRepeat_ ? 10 : 20; }

  void UpdateDarken(bool skips) {
    if (!skips && frame_ <= DarkenFrames()) return;
    sceneFrame_ = 0;
    processStep_ = SCHEDULE_COMPLETION_STEP_OPEN;
  }

  // The first press completes the opening, the next one the reveal. The latter sets 61, which
  // passes the limit of 60 at once; in English the text must still run to its end, so 30 letters
  // need a count above 90.
  void UpdateScene(bool skips) {
    if (skips && sceneFrame_ < OPEN_FRAMES) {
      sceneFrame_ = OPEN_FRAMES;
    } else if (skips && revealFrame_ < REVEAL_FRAMES) {
      revealFrame_ = REVEAL_FRAMES + 1;
    }
    ringAngle_ = (ringAngle_ + 15) % 360;
    const bool isTextShown = revealFrame_ > FRAMES_PER_LETTER * std::ssize(eventText_);
    if (isTextShown || (revealFrame_ > REVEAL_FRAMES && !AppData::IsEn())) EndScene();
    // An equality test is enough: a skip jumps no further than 15, and from there the count grows
    // by one.
    if (sceneFrame_ == REVEAL_START) apdat_->PlaySe(RESSOUND_SND_SE_PURIN_C);
    if (sceneFrame_ > REVEAL_START) ++revealFrame_;
    ++sceneFrame_;
  }

  // Runs once, as it moves on to the next step. At most one pending change is put on, the body
  // before the head, and its index goes back to -1 so that it isn't applied again.
  void EndScene() {
    Avatar& president = President();
    if (ChangesClothes() && president.changeBodyIndex_ != -1) {
      president.bodyIndex_ = std::exchange(president.changeBodyIndex_, -1);
    } else if (ChangesClothes() && president.changeHeadIndex_ != -1) {
      president.headIndex_ = std::exchange(president.changeHeadIndex_, -1);
    }
    if (schedule_->IsSuccess()) {
      apdat_->AddEffect(effects::FireFlower{CENTER_X, 61, RESEFFECT_SEB_EFFECT00}, AppData::FORMID_SUB);
      apdat_->PlayChime();
    }
    processStep_ = SCHEDULE_COMPLETION_STEP_FUKIDASHI;
  }

  bool ChangesClothes() const { return schedule_->Check(ScheduleData::FLAG_CHANGE_OF_CLOTHES); }

  void GrantGains() {
    Avatar& president = President();
    // A failure earns half, rounded down: 25 experience become 12.
    const int divisor = schedule_->IsSuccess() ? 1 : 2;
    const int exp = schedule_->exp_ / divisor;
    president.AddExpStock(exp);
    // Filled anew each time, because the home counts these points down while paying them.
    schedule_->workParams_ = schedule_->params_;
    for (int& gain : schedule_->workParams_) gain /= divisor;
    // If the home no longer exists, the experience is in the stock but no payout is started here.
    if (const auto home = parentForm_.lock()) {
      home->As<SubFormPresidentHome>().StartExpGain(SubFormPresidentHome::GetLevelGains(president, exp),
                                                    schedule_->id_);
    }
    if (schedule_->IsSuccess() && schedule_->IsAvatarTypeChange())
      president.ChangeType(schedule_->GetChangeAvatarType());
  }

  void PushComment() {
    int comment = ScheduleData::TEXT_TYPE_FAILURE;
    if (schedule_->IsSuccess()) {
      // With no success counted there is nothing to say.
      if (schedule_->successNum_ == 0) return;
      comment =
          schedule_->successNum_ == 1 ? ScheduleData::TEXT_TYPE_SUCCESS_FIRST : ScheduleData::TEXT_TYPE_SUCCESS_SECOND;
    }
    Push(CreateTalk(schedule_->talkTexts_[comment], SPEAKER_PRESIDENT, ""));
  }

  void DrawMode(Graphics& g) override {
    if (processStep_ == SCHEDULE_COMPLETION_STEP_DARKEN) {
      Lib::FillView(g, Lib::BLACK, Graph::Easing(0, 10, DarkenFrames(), frame_, 80));
    } else {
      DrawScene(g);
    }
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawScene(Graphics& g) const {
    AppData::SetOffsetPosCenter(g, SCENE_W, SCENE_H);
    const ClipGuard clip(g);
    if (sceneFrame_ < OPEN_FRAMES) {
      // The scene opens from its middle: when opened(40) is 20 and opened(80) is 40, the visible
      // strip runs from y 20 to 60.
      const auto opened = [this](int full) { return Graph::Easing(0, full, OPEN_FRAMES, sceneFrame_, -100); };
      g.ClipRect(0, SCENE_H / 2 - opened(SCENE_H / 2), SCENE_W, opened(SCENE_H));
    }
    // `bgType_` must be 0 to 2, otherwise `at` throws.
    const int background = SCHEDULE_COMPLETION_BACK_IMG_LIST.at(schedule_->bgType_);
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[background], 1, 1, SCENE_W - 2);
    if (!schedule_->IsSuccess()) Lib::FillAlpha(g, Lib::BLACK, 1, 1, SCENE_W - 2, SCENE_H);
    g.DrawRect2(0, 0, SCENE_W, SCENE_H + 2, AppData::Rgb(120, 120, 120));
    DrawScheduleCompletionTextBox(g, CENTER_X, 3);

    // The ring is drawn in two halves with the president between them, so that the hearts seem to
    // circle around.
    DrawHeartRing(g, false);
    DrawPresident(g);
    DrawHeartRing(g, true);
    if (processStep_ != SCHEDULE_COMPLETION_STEP_FUKIDASHI) return;
    g.SetColor(AppData::DEF_COLOR_INDIGO);
    AppData::DrawFukidashiStr(g, LT(schedule_->IsSuccess() ? "がんばった" : "ありゃま"), CENTER_X, 46);
    DrawNextMark(g, SCENE_W, SCENE_H);
  }

  void DrawScheduleCompletionTextBox(Graphics& g, int centerX, int y) const {
    // Measured on the whole text, so that the box and the first letter stay in place while the
    // text grows.
    const int textWidth = g.StringWidth(ToUtf8(eventText_)), width = textWidth + 68, x = centerX - width / 2;
    g.DrawRect2(x, y, width, 23, AppData::DEF_COLOR_WHITE);
    g.FillRect(x + 1, y + 1, width - 2, 21, AppData::Rgb(0, 164, 244));
    const bool isComplete = processStep_ == SCHEDULE_COMPLETION_STEP_FUKIDASHI;
    // A new letter appears every three frames: at revealFrame_ 7, two are shown.
    const std::string shown = ToUtf8(isComplete ? eventText_ : eventText_.substr(0, revealFrame_ / FRAMES_PER_LETTER));
    g.DrawString(shown, centerX - textWidth / 2, y + 6, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_WHITE);
  }

  int Risen() const { return Graph::Easing(0, RISE, RISE, revealFrame_, 0); }

  void DrawHeartRing(Graphics& g, bool front) const {
    constexpr int HEARTS = 10;
    if (!schedule_->IsSuccess() || sceneFrame_ <= REVEAL_START || revealFrame_ >= RISE) return;
    for (int heart = 0; heart < HEARTS; ++heart) {
      const int degrees = (ringAngle_ + 360 / HEARTS * heart) % 360;
      // Below 180 degrees the sine is positive, which is lower on the screen and counts as the
      // front. Hearts at exactly 0 or 180 are left out of both halves; with ringAngle_ at 0 these
      // are hearts 0 and 5.
      if (degrees % 180 == 0 || (degrees < 180) != front) continue;
      const double angle = degrees * std::numbers::pi / 180;
      CommonSeb(RESCOM_SEB_HEART01)
          .Draw(g, CENTER_X + ToInt(15 * std::cos(angle)), FEET_Y + ToInt(5 * std::sin(angle)) - Risen());
    }
  }

  // The new look rises from the feet up.
  void DrawPresident(Graphics& g) const {
    Avatar& president = President();
    if (sceneFrame_ < OPEN_FRAMES) return president.Draw(g, CENTER_X, FEET_Y);
    {
      // When 10 pixels have risen, the old look is cut to y 44 to 64 and the new one to y 63 to
      // 73. This clip ends with its block, so it doesn't narrow the next one.
      const ClipGuard oldPart(g, 90, 44, 40, Graph::Easing(RISE, 0, RISE, revealFrame_, 0));
      president.Draw(g, CENTER_X, FEET_Y);
    }
    // An index of -1 means that no change is pending, and the worn part is drawn again.
    const auto next = [this](int pending, int worn) { return ChangesClothes() && pending != -1 ? pending : worn; };
    const ClipGuard newPart(g, 90, FEET_Y - Risen(), 40, Risen());
    president.Draw(g, CENTER_X, FEET_Y, next(president.changeBodyIndex_, president.bodyIndex_),
                   next(president.changeHeadIndex_, president.headIndex_));
  }

  // Not owned, but written to: GrantGains stores the points to pay in it.
  ScheduleData* const schedule_;
  // Weak, so that this form doesn't keep the home alive.
  const std::weak_ptr<SubForm> parentForm_;
  Step processStep_ = SCHEDULE_COMPLETION_STEP_DARKEN;
  bool isRepeat_ = false;
  std::u16string eventText_;
  // revealFrame_ starts to count once sceneFrame_ has passed REVEAL_START, unless a skip sets it
  // earlier.
  int sceneFrame_ = 0, revealFrame_ = 0, ringAngle_ = 0;
};

Ref<SubForm> SubFormFactories::CreateScheduleCompletion(ScheduleData* schedule, const Ref<SubForm>& parentForm) {
  return New<SubFormScheduleCompletion>(schedule, parentForm);
}

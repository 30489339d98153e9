/*
 * Stages an announcement in five steps: fade in, greeting, display switched on, the announcement
 * itself, fade out. InitNewPlatformEvent writes the whole speech and picks the audience
 * beforehand, so the later steps just move counters and alphas that the drawing reads. line_
 * selects the spoken text; the first change comes by time, the later ones by presses. After the
 * last line a press starts the fade out, which pops the form.
 */
#include <cmath>
#include <numbers>

#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

/// The press conference at which a platform is announced.
class SubFormNewPlatformEvent final : public SubForm {
 public:
  explicit SubFormNewPlatformEvent(PlatformData* platform) : SubForm(TYPE_NEW_PLATFORM_EVENT), platform_(platform) {}

 private:
  enum class Step { FadeIn, Opening, DisplaySwitchOn, Announce, FadeOut };
  /// Neighbouring seats.
  struct Bench {
    int x, y, seats, sebId;
  };
  // The seats add up to 8 + 8 + 7 + 7 = 30 and must match SEATS, because DrawAudience takes one id
  // from audience_ for each seat without checking for its end.
  static constexpr Bench BENCHES[] = {{0, 187, 8, RESHUMAN_SEB_WAIT_UP},
                                      {129, 187, 8, RESHUMAN_SEB_WAIT_LEFT},
                                      {8, 194, 7, RESHUMAN_SEB_WAIT_UP},
                                      {137, 194, 7, RESHUMAN_SEB_WAIT_LEFT}};
  static constexpr int SEATS = 30, FADE_FRAMES = 20, FIRST_PRESS_FRAME = 46, STAGE_SIZE = 240;
  static constexpr int DISPLAY_X = 56, DISPLAY_Y = 53, DISPLAY_W = 128, DISPLAY_H = 71, ICON_X = 120, ICON_Y = 88;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr double DEGREE = std::numbers::pi / 180;

  void InitMode() override { InitNewPlatformEvent(); }
  void UpdateMode() override { UpdateNewPlatformEvent(); }
  void DrawMode(Graphics& g) override { DrawNewPlatformEvent(g); }

  void InitNewPlatformEvent() {
    if (!platform_) throw ArgumentOutOfRangeException("an announcement without a platform");
    fadeAlpha_ = displayAlpha_ = 255;
    iconScale_ = 1000;
    line_ = announceFrame_ = 0;
    WriteLines();
    // The ids are chosen once and kept, so that the same people sit in the same seats on every
    // draw.
    for (int& staffId : audience_) staffId = ChooseExtraStaffId();
    Enter(Step::FadeIn);
    SetEvent(EVENT_TYPE_NEW_PLATFORM);
  }

  // Fills lines_ with text that is final from here on: a user count that changes during the event
  // is not picked up. The order matters, since line_ steps through the entries and the last one
  // ends the speech.
  void WriteLines() {
    const bool isOwn = platform_->Check(PlatformData::FLAG_MY_COMPANY);
    const std::int64_t users = platform_->GetUsersNum();
    lines_ = {
        LT("本日はお集まりいただき\nまことにありがとうございます。"),
        LT("<0>社から\n新しいﾌﾟﾗｯﾄﾌｫｰﾑが発表!", isOwn ? apdat_->player_->companyName_ : platform_->GetName()),
        LT("現在のﾕｰｻﾞｰ数は…"),
        users < 10'000 || En() ? LT("<0>人です!", Comma(users)) : LT("<0>万人です!", Comma(users / 10'000)),
        LT("今後も1時間ごとに<0>人ずつ増える\n順調な滑り出しを見せています。",
           Comma(platform_->GetUsersNumBoostPerHour())),
        LT("ぜひ、たくさんのゲームメーカーの\nご参加をお待ちしております!"),
        LT("では、さようなら"),
    };
  }

  // Restarts stepFrame_ but leaves announceFrame_ alone, which DrawDisplay still needs during the
  // fade out.
  void Enter(Step step) { processStep_ = step, stepFrame_ = 0; }

  void UpdateNewPlatformEvent() {
    AppData::PlayBgm(RESSOUND_SND_BGM_TITLE_USHIRO);
    RunPasses(4, [this] {
      switch (processStep_) {
        case Step::FadeIn:
          return FadeIn();
        case Step::Opening:
          return Greet();
        case Step::DisplaySwitchOn:
          return SwitchDisplayOn();
        case Step::Announce:
          return Announce();
        case Step::FadeOut:
          return FadeOut();
      }
    });
  }

  void FadeIn() {
    fadeAlpha_ = Graph::Easing(255, 0, FADE_FRAMES, stepFrame_, 80);
    if (++stepFrame_ > FADE_FRAMES) Enter(Step::Opening);
  }

  void Greet() {
    // The opening line stands until the 20th pass; then the second line appears together with the
    // start of the display step.
    if (++stepFrame_ < 20) return;
    ++line_;
    Enter(Step::DisplaySwitchOn);
  }

  void SwitchDisplayOn() {
    // Fades the black cover over the display. At 0 DrawStage stops drawing it.
    displayAlpha_ = Graph::Easing(255, 0, FADE_FRAMES, stepFrame_, 80);
    if (++stepFrame_ > FADE_FRAMES) Enter(Step::Announce);
  }

  void Announce() {
    // Counts on its own beside stepFrame_, and its first pass plays the jingle. As FadeOut does
    // not advance it, the display keeps its last picture there instead of starting again.
    if (++announceFrame_ == 1) apdat_->PlayJingle(RESSOUND_SND_SE_YOROKOBI);
    // The icon background shrinks from 1000 to 150 percent in five frames, then settles to 100
    // over sixty more. Both curves meet at 150 when stepFrame_ is 5.
    iconScale_ = stepFrame_ < 5 ? Graph::Easing(1000, 150, 5, stepFrame_, -100)
                                : Graph::Easing(150, 100, 60, stepFrame_ - 5, 80);
    // Presses count from the 46th pass on. The increment comes first in the condition, so the icon
    // keeps moving whether or not a press arrives.
    if (++stepFrame_ < FIRST_PRESS_FRAME || !TakeNextPress()) return;
    if (line_ == lines_.Length() - 1) return Enter(Step::FadeOut);
    ++line_;
  }

  void FadeOut() {
    fadeAlpha_ = Graph::Easing(0, 255, FADE_FRAMES, stepFrame_, 80);
    if (++stepFrame_ > FADE_FRAMES) Pop();
  }

  void DrawNewPlatformEvent(Graphics& g) {
    DrawSpaceBg(g);
    DrawStage(g);
    if (processStep_ == Step::FadeIn || processStep_ == Step::FadeOut) Lib::FillView(g, Lib::BLACK, fadeAlpha_);
    GameView::AddTouch(GameView::ID_KEYPRESS);
  }

  void DrawStage(Graphics& g) const {
    AppData::SetOffsetPosCenter(g, STAGE_SIZE, STAGE_SIZE, 0, VIEW_H);
    const ClipGuard clip(g, 0, 0, STAGE_SIZE, STAGE_SIZE);
    resEvents_->DrawSeb(g, 0, 0, RESEVENT_NEW_PLATFORM_BACK, 0);
    // The headline shows at frames 21 to 29 and 40 to 49, is hidden in between and at 50 to 59,
    // and stays on from 60.
    if (frame_ > 60 || (frame_ > 20 && frame_ / 10 % 2 == 0)) {
      g.SetColor(AppData::DEF_COLOR_YELLOW3);
      Lib::DrawString2(g, LT("新サービス発表!!"), 59, 23, 122, 18, CENTERED, 5);
    }
    // Relies on the order of Step: FadeOut compares greater than Announce, so the display stays
    // filled while the view darkens.
    if (processStep_ >= Step::Announce) DrawDisplay(g);
    if (displayAlpha_ > 0) Lib::FillRectAlpha(g, DISPLAY_X, DISPLAY_Y, DISPLAY_W, DISPLAY_H, Lib::BLACK, displayAlpha_);
    resEvents_->DrawSeb(g, 186, 141, RESEVENT_NEW_PLATFORM_CHARA00, frame_);
    DrawAudience(g);
    AppData::DrawInfoBar(g, 0, 182, STAGE_SIZE, 58);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, lines_[line_], 0, 182, STAGE_SIZE, 58, CENTERED, 5);
    DrawNextMark(g, STAGE_SIZE, STAGE_SIZE);
  }

  void DrawDisplay(Graphics& g) const {
    const ClipGuard clip(g, DISPLAY_X, DISPLAY_Y, DISPLAY_W, DISPLAY_H);
    // The phases overlap: the background and logos run to frame 110, while the plain icon is drawn
    // over them from 101.
    if (announceFrame_ <= 110) {
      platform_->DrawScaledIconBg(g, ICON_X, ICON_Y, iconScale_);
      DrawCirclingLogos(g);
    }
    if (announceFrame_ > 100) {
      platform_->DrawIcon(g, ICON_X, ICON_Y);
    } else if (announceFrame_ > 80) {
      // Half a sine wave over twenty frames: frame 90 gives 90 degrees and the peak of 64, frame
      // 100 gives 180 degrees and 0. The guard ends with this branch, so it does not affect the
      // glare below.
      const RenderModeGuard flash(g, Graphics::OP_ADD, ToInt(64 * std::sin(9 * (announceFrame_ - 80) * DEGREE)), 255);
      platform_->DrawIcon(g, ICON_X, ICON_Y);
    }
    const RenderModeGuard glare(g, Graphics::OP_ADD, 64, 191);
    resEvents_->DrawSeb(g, DISPLAY_X, DISPLAY_Y, RESEVENT_NEW_PLATFORM_BACK, 1);
  }

  /// Four pale logos spiral inward; opposite pairs show in turn.
  void DrawCirclingLogos(Graphics& g) const {
    const int radius = Graph::Easing(200, 0, 80, announceFrame_, 100);
    const int scale = Graph::Easing(300, 100, 80, announceFrame_, 100);
    const RenderModeGuard pale(g, Graphics::OP_ADD, 64, 191);
    for (int index = announceFrame_ % 2; index < 4; index += 2) {
      // Ten degrees per frame make a full turn in 36 frames. At frame_ 40 the logo with index 1
      // stands at 90 + 40 = 130 degrees.
      const double angle = (90 * index + 10 * (frame_ % 36)) * DEGREE;
      platform_->DrawScaledLogo(g, ICON_X + ToInt(radius * std::cos(angle)), ICON_Y + ToInt(radius * std::sin(angle)),
                                scale);
    }
  }

  void DrawAudience(Graphics& g) const {
    auto staffId = audience_.begin();
    for (const auto& [x, y, seats, sebId] : BENCHES) {
      for (int seat = 0; seat < seats; ++seat) Staff::DrawStaff(g, x + 16 * seat, y, sebId, *staffId++);
    }
  }

  PlatformData* const platform_;
  Array<std::string> lines_;
  std::array<int, SEATS> audience_{};  // StaffData ids
  Step processStep_ = Step::FadeIn;
  int line_ = 0, stepFrame_ = 0, announceFrame_ = 0;
  int fadeAlpha_ = 0, displayAlpha_ = 0;
  int iconScale_ = 0;  // percent
};

Ref<SubForm> SubFormFactories::CreateNewPlatformEvent(PlatformData* platform) {
  return New<SubFormNewPlatformEvent>(platform);
}

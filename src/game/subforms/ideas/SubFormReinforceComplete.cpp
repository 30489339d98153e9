/*
 * Presents the outcome of a reinforcement in two steps that share one frame counter. The first
 * slides in a banner and waits for a press. The second restarts the counter, renders a stage with
 * the team into an off-screen image, then drops in the verdict and uncovers the message. On
 * success the team cheers for as long as the screen stays; on failure the stage fades to its
 * negative. The outcome is read from the Reinforce object, not decided here.
 */
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Reinforce.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// A banner says that a reinforcement has ended, then a scene shows how. The company has already applied the result.
class SubFormReinforceComplete final : public SubForm {
 public:
  explicit SubFormReinforceComplete(Ref<Reinforce> reinforce)
      : SubForm(TYPE_REINFORCE_COMPLETE), reinforce_(std::move(reinforce)) {}

 private:
  enum Step : int { REINFORCE_COMPLETE_STEP_NOTIFY, REINFORCE_COMPLETE_STEP_RESULT };
  static constexpr int SLIDE_FRAMES = 10, BANNER_FRAMES = 2 * SLIDE_FRAMES;  // the band slides in, then its text
  // The frames of the result
  static constexpr int FIRST_FRAME = -10, VERDICT_FRAME = 20, CHEER_FRAME = 30, FADE_FRAME = 60, LAST_FRAME = 70;
  static constexpr int WIDTH = 230, STAGE_W = 220, STAGE_H = 80;
  static constexpr int CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override {
    for (const Ref<Staff>& staff : apdat_->player_->GetRoom(reinforce_->floor_)->staffs_) {
      // The scene poses and moves clones, so the real staff stay as they are. Slots in staffs_ can
      // be null and are left out.
      if (staff) team_.push_back(staff->Clone());
    }
    LineUpFigures(team_, 45, 10, 65);
    imgOffScreen_ = Image::CreateImage(STAGE_W, STAGE_H, Image::Format::ARGB32);
    SetEvent(EVENT_TYPE_SAD);
  }

  void UpdateMode() override { step_ == REINFORCE_COMPLETE_STEP_NOTIFY ? Notify() : ShowResult(); }

  void Notify() {
    if (++stepFrame_ <= BANNER_FRAMES) return;
    // Holds the counter at 20, so the finished banner stays put. Presses are looked at only from
    // this point on.
    stepFrame_ = BANNER_FRAMES;
    if (!TakeNextPress()) return;
    step_ = REINFORCE_COMPLETE_STEP_RESULT;
    // The negative start gives a pause of ten frames before the verdict begins to fall at frame 0.
    stepFrame_ = FIRST_FRAME;
    // Since step_ has changed, the redraw below already shows the stage image, which must
    // therefore be filled first.
    RenderStage();
    formMan_->DrawAllForms();
  }

  void ShowResult() {
    // isOver is taken before the counter moves on, so the update that reaches 70 still does the
    // last fade step, with (70 - 60) / 10 = 1. Only the next update accepts the closing press.
    const bool isSuccess = reinforce_->IsSuccess(), isOver = stepFrame_ == LAST_FRAME;
    if (!isOver) ++stepFrame_;
    AdvanceFigures(team_);
    if (isSuccess && stepFrame_ == CHEER_FRAME) {
      ChangeFigureSprites(team_, RESHUMAN_SEB_BANZAI_DOWN, RESHUMAN_SEB_BANZAI_RIGHT);
    }
    // A success is rendered on every update, even after the last frame, which keeps the figures
    // moving. A failure is no longer rendered from frame 60 on, because a fresh stage would
    // overwrite the faded pixels.
    if (isSuccess || stepFrame_ < FADE_FRAME) {
      RenderStage();
    } else if (!isOver) {
      FadeToNegative(static_cast<float>(stepFrame_ - FADE_FRAME) / (LAST_FRAME - FADE_FRAME));
    }
    if (isOver && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) Pop();
  }

  void RenderStage() {
    Offscreen::Render(imgOffScreen_, [this](Graphics& g, Offscreen&) {
      resEvents_->DrawSeb(g, 0, 0, RESEVENT_SEB_STAGE);
      resEvents_->DrawSebAnchor(g, STAGE_W / 2, STAGE_H / 2, HAPPY_SEB_FRAME, CENTRED);
      reinforce_->idea_->Draw(g, 94, 16, stepFrame_ > VERDICT_FRAME ? IdeaData::DRAW_FLAG_MINI_STAR : 0);
      DrawFigures(g, team_, -5);
      return true;
    });
  }

  /// `part` runs from 0 to 1.
  void FadeToNegative(float part) {
    const int width = imgOffScreen_->GetWidth(), height = imgOffScreen_->GetHeight();
    // The pixels are read once, at the first fade step, and every step starts from that copy.
    // Reading them back each time would fade what is already faded.
    if (still_.empty()) still_ = imgOffScreen_->GetPixels(0, 0, width, height);
    // Mixes a channel with its inverse: 0.2 stays 0.2 at part 0, becomes 0.5 at 0.5 and 0.8 at 1.
    const auto fade = [part](float channel) { return channel + (1 - 2 * channel) * part; };
    std::vector<engine::Color> pixels = still_;
    for (engine::Color& pixel : pixels) pixel = {fade(pixel.r), fade(pixel.g), fade(pixel.b), 1};
    imgOffScreen_->SetPixels(0, 0, width, height, pixels);
  }

  void DrawMode(Graphics& g) override { step_ == REINFORCE_COMPLETE_STEP_NOTIFY ? DrawBanner(g) : DrawResult(g); }

  void DrawBanner(Graphics& g) const {
    const int x = Graph::Easing(VIEW_W, 0, SLIDE_FRAMES, stepFrame_, 80);
    const int h = Graph::Easing(0, 61, SLIDE_FRAMES, stepFrame_, 80);
    AppData::SetOffsetPosCenter(g, VIEW_W, h);
    // The gradient gets the h - 2 rows between two border lines, so the band is left out until it
    // is tall enough to hold them.
    if (h >= 8) {
      const RenderModeGuard translucent(g, Graphics::OP_ADD, 192, 63);
      for (const int y : {0, h - 1}) g.FillRect(x, y, VIEW_W - x, 1, AppData::Rgb(87, 163, 89));
      Lib::FillGradationRectV(g, x, 1, VIEW_W - x, h - 2, AppData::Rgb(214, 218, 178), AppData::Rgb(113, 215, 120), 2);
    }
    if (stepFrame_ > SLIDE_FRAMES) DrawSlogan(g, h / 2);
    DrawNextMark(g, VIEW_W, h);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawSlogan(Graphics& g, int y) const {
    const auto ease = [&](int from, int to) {
      // Counts from the end of the band's slide, so banner frame 15 is frame 5 of the text.
      // DrawBanner calls this only after frame 10, which keeps the count positive.
      return Graph::Easing(from, to, SLIDE_FRAMES, stepFrame_ - SLIDE_FRAMES, 80);
    };
    const FontGuard large(g, 24);
    const int border = ease(255, 30);
    g.SetColor(ease(255, 221), ease(255, 230), ease(255, 190));
    g.DrawStringBold(LT("アイデア強化完了!!"), VIEW_W / 2 + ease(VIEW_W, 0), y, AppData::Rgb(border, border, border),
                     CENTRED);
  }

  void DrawResult(Graphics& g) const {
    AppData::SetOffsetPosCenter(g, WIDTH, 192);
    AppData::DrawInfoBar(g, 0, 0, WIDTH, 31);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(LT("<0>の強化", reinforce_->idea_->name_), 4, 15, WIDTH - 8, CENTRED);
    g.DrawImage(imgOffScreen_, 4, 36);
    DrawVerdict(g);
    DrawMessage(g);
    DrawButton(g, LT("了解"), WIDTH / 2, 165, 90, 0, false);
  }

  void DrawVerdict(Graphics& g) const {
    const ClipGuard stage(g, 4, 38, STAGE_W, 76);
    const FontGuard large(g, 22);
    // The outline width is shared by all drawing, so the old value is put back when the method
    // ends.
    const Finally restore([width = Graphics::GetOutlineWidth()] { Graphics::SetOutlineWidth(width); });
    Graphics::SetOutlineWidth(1.5f);  // the stage behind it is bright and busy
    const bool isSuccess = reinforce_->IsSuccess();
    // The text starts at y 10, above the clip's top at 38, and lands on 40 at frame 20. The
    // negative frames of the pause count as 0, so it waits up there.
    const int y = 40 + Graph::Easing(-30, 0, VERDICT_FRAME, std::max(stepFrame_, 0), 0);
    g.SetColor(isSuccess ? AppData::DEF_COLOR_WHITE : AppData::Rgb(30, 137, 229));
    g.DrawStringBold(LT(isSuccess ? "大成功!!" : "失敗…"), 114, y,
                     isSuccess ? AppData::Rgb(190, 70, 0) : AppData::Rgb(180, 214, 246), Graphics::ANCHOR_CENTER);
  }

  void DrawMessage(Graphics& g) const {
    constexpr int Y = 123, H = 41, REVEAL_FRAMES = 20;
    AppData::DrawInfoBar(g, 0, Y, WIDTH, H);
    if (stepFrame_ <= VERDICT_FRAME) return;
    // Uncovers the message from the top down, starting once the verdict has landed: frame 30 is
    // step 10 of 20.
    const ClipGuard revealed(g, 0, Y, WIDTH, Graph::Easing(0, H, REVEAL_FRAMES, stepFrame_ - VERDICT_FRAME, 0));
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, reinforce_->GetResultStr(), 0, Y, WIDTH, H, CENTRED, 4);
  }

  const Ref<Reinforce> reinforce_;
  Figures team_;
  std::vector<engine::Color> still_;  // the stage as the fade found it
  Step step_ = REINFORCE_COMPLETE_STEP_NOTIFY;
  int stepFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateReinforceComplete(const Ref<Reinforce>& reinforce) {
  return New<SubFormReinforceComplete>(reinforce);
}

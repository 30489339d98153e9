/*
 * Shows a band across the screen in which a crowd celebrates a download milestone. Each update
 * runs the present step, which counts its own passes or waits for a press and then enters the next
 * one: the band opens, the text is uncovered, the crowd cheers, the badge replaces the text, and
 * the band closes. Drawing changes nothing in that course; it reads the step and the two ratios.
 * The share button is there during the two cheering steps.
 */
#include "framework/platform/SNSShareUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/events/DownloadEventData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/Cheering.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResSound.h"

/// A crowd cheers the first title that has passed a milestone of downloads.
class SubFormDownloadEvent final : public SubForm {
 public:
  explicit SubFormDownloadEvent(const DownloadEventData* milestone)
      : SubForm(TYPE_DOWNLOAD_EVENT), downloadEvent_(milestone) {}

  /// A tap on the share button doesn't press select, which would turn the page.
  bool OnTouchEvent(const TouchEvent& e) override {
    // The id alone isn't enough, for DrawDownloadEvent registers another touch with the same id.
    const bool isShare = e.component->id == GameView::ID_DLGCMD && e.component->value == DLGCMD_VALUE_SHARE;
    if (!isShare) return SubForm::OnTouchEvent(e);
    if (e.type == TouchEvent::TYPE_CLICK && (apdat_->proposal_ || Config::DEBUG)) Share();
    return false;
  }

 private:
  // The order counts: the drawing compares steps with < and >=.
  enum class Step { Open, Reveal, Congratulate, ShowBadge, Close };
  static constexpr int FAST_PASSES = 4, DLGCMD_VALUE_SHARE = 1001;
  static constexpr int BAND_H = 80, WIPE_FRAMES = 20;
  static constexpr int JUMP_CHANCE = 5;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitDownloadEvent(); }
  void UpdateMode() override {
    RunPasses(FAST_PASSES, [this] { UpdateDownloadEvent(); });
  }
  void DrawMode(Graphics& g) override { DrawDownloadEvent(g); }

  void InitDownloadEvent() {
    Enter(Step::Open);
    bandRatio_ = revealRatio_ = 0;
    // Languages that don't count in ten thousands use the second value.
    const std::int64_t downloads = downloadEvent_->downloads;
    // 25,000 downloads give 2 for <0>, as the division drops the rest, and the full number with
    // commas for <1>.
    text_ = LT("祝! <0>万\nﾀﾞｳﾝﾛｰﾄﾞ初達成!!",
               StringUtil::Join("\t", downloads / 10'000, AppData::CommaSeparate(downloads)));
    figures_ = GatherCrowd(apdat_->player_->GetRoom(0));
    StartEvent(EventIds::EV_FIRST_10000_DL);
    SetEvent(EVENT_TYPE_DOWNLOADS_EVENT);
  }

  // The counter must restart with the step, since the easing and the length of a step are both
  // measured from 0.
  void Enter(Step step) { processStep_ = step, stepFrame_ = 0; }

  void UpdateDownloadEvent() {
    switch (processStep_) {
      case Step::Open:
        Open();
        break;
      case Step::Reveal:
        Reveal();
        break;
      case Step::Congratulate:
        Cheer(Step::ShowBadge);
        break;
      case Step::ShowBadge:
        Cheer(Step::Close);
        break;
      case Step::Close:
        Close();
        break;
    }
    // The crowd moves on in every step; VaryCheering relies on it, for it acts on figures that are
    // back at frame 0.
    AdvanceFigures(figures_);
  }

  void Open() {
    // The counter goes up in this same pass, so the jingle starts once.
    if (stepFrame_ == 0) apdat_->PlayJingle(RESSOUND_SND_SE_YOROKOBI);
    bandRatio_ = Graph::Easing(0, 100, WIPE_FRAMES, stepFrame_, 80);
    // The step takes 26 passes, six more than the wipe is given.
    if (++stepFrame_ > 25) Enter(Step::Reveal);
  }

  void Reveal() {
    revealRatio_ = Graph::Easing(0, 100, 30, stepFrame_, 0);
    // Likewise 36 passes, of which the easing is given 30.
    if (++stepFrame_ < 36) return;
    // Has to happen before the first Cheer, or VaryCheering would turn the waiting figures that
    // face down to the right.
    StartCheering(figures_);
    Enter(Step::Congratulate);
  }

  // Serves both cheering steps, which differ only in what follows the press.
  void Cheer(Step next) {
    VaryCheering(figures_, JUMP_CHANCE);
    if (TakeNextPress()) Enter(next);
  }

  void Close() {
    // The narrowing band gives up ground at both sides, so the forms are drawn again there.
    formMan_->DrawAllForms();
    bandRatio_ = Graph::Easing(100, 0, WIPE_FRAMES, stepFrame_, -100);
    // The last pass before Pop eases with the counter at 20, the full length of the wipe.
    if (++stepFrame_ > WIPE_FRAMES) Pop();
  }

  void Share() const {
    const std::string game = apdat_->proposal_ ? apdat_->proposal_->GetName(1) : LT("新作ゲーム");
    // The number goes in before the title, so a title that happens to contain "<num>" is left as
    // it is.
    const std::string text = Replace(LT(downloadEvent_->shareText_), "<num>", Comma(downloadEvent_->downloads));
    SNSShareUtil::ShareText(Replace(text, "<game>", game));
  }

  void DrawDownloadEvent(Graphics& g) {
    AppData::SetOffsetPosCenter(g, VIEW_W, BAND_H);
    // Keeps the vertical centring but takes x back to the left edge, because the band spans the
    // whole width.
    g.SetOrigin(0, g.GetOriginY());
    DrawBand(g);
    // At the same priority it would split its ground with the button.
    GameView::AddTouch(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
    if (processStep_ == Step::Congratulate || processStep_ == Step::ShowBadge) DrawShareButton(g);
  }

  void DrawBand(Graphics& g) const {
    const ClipGuard clip(g);
    // The band opens from the middle: at 50 percent of a width of 240 the clip starts at 60 and is
    // 120 wide.
    if (bandRatio_ < 100) g.ClipRect(VIEW_W / 2 - VIEW_W * bandRatio_ / 200, 0, VIEW_W * bandRatio_ / 100, BAND_H);
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], 0, 0, VIEW_W);
    DrawFigures(g, figures_, (VIEW_W - 240) / 2, 0);
    DrawBoard(g);
    DrawCaption(g);
  }

  void DrawBoard(Graphics& g) const {
    constexpr int TOP = 2;
    Seb& board = CommonSeb(RESCOM_SEB_DOWNLOAD_COMPLETE_FRAME);
    const Sprite size = board.GetSprite(0, 0);
    const int left = VIEW_W / 2 - size.W / 2;
    board.Draw(g, left, TOP);
    // From here on, and while the band closes, the badge takes the place of the text.
    if (processStep_ >= Step::ShowBadge) return DrawBadge(g);
    if (revealRatio_ == 0) return;
    // Uncovers the text from the top down. The text is laid out in the full board, so it doesn't
    // shift as the clip grows.
    const ClipGuard revealed(g, left, TOP, size.W, size.H * revealRatio_ / 100);
    g.SetColor(AppData::DEF_COLOR_YELLOW);
    Lib::DrawString2(g, text_, left, TOP, size.W, size.H, CENTERED, 1);
  }

  void DrawBadge(Graphics& g) const {
    const Sprite cell = resEvents_->seb[RESEVENT_DOWNLOADS_EVENT_ICON]->GetSprite(0, 0);
    // iconU_ and iconV_ count cells, not pixels: with cells 32 wide, an iconU_ of 2 starts at
    // pixel 64.
    g.DrawImage(resEvents_->img[cell.TexId], VIEW_W / 2 - cell.W / 2, 5, downloadEvent_->iconU_ * cell.W,
                downloadEvent_->iconV_ * cell.H, cell.W, cell.H);
  }

  void DrawCaption(Graphics& g) const {
    constexpr int TOP = 60, HEIGHT = 20;  // below the faces
    const std::string caption = LT(processStep_ >= Step::ShowBadge ? downloadEvent_->text_ : "おめでとう!");
    // The text gets 52 pixels of room in all, but the box stays at least 5 pixels from each edge
    // of the view.
    const int width = std::min(g.StringWidth(caption) + 52, VIEW_W - 10), left = (VIEW_W - width) / 2;
    DrawBox(g, left, TOP, width, HEIGHT, AppData::Rgb(29, 132, 166), AppData::Rgb(95, 239, 254));
    // The box is already there while the board is being uncovered; its words and the mark for the
    // next press wait for the cheering.
    if (processStep_ < Step::Congratulate) return;
    TextLayout::Draw(g, caption, left, TOP, width, HEIGHT, AppData::Rgb(0, 69, 80), 0, CENTERED);
    DrawNextMark(g, left + width, TOP + HEIGHT);
  }

  void DrawShareButton(Graphics& g) const {
    constexpr int TOP = 83, WIDTH = 105, HEIGHT = 25, ICON_W = 14;
    const int left = VIEW_W / 2 - 52;
    resEvents_->DrawSeb(g, left, TOP, RESEVENT_DOWNLOADS_EVENT_NOTIFY_BUTTON);
    const FontGuard small(g, 10);
    TextLayout::Draw(g, LT("友達にお知らせ"), left + ICON_W, TOP, WIDTH - ICON_W, HEIGHT, AppData::DEF_COLOR_WHITE, 0,
                     CENTERED);
    // The area is exactly the button, without margins, and its value is what OnTouchEvent looks
    // for.
    GameView::AddTouch(g, GameView::ID_DLGCMD, left, TOP, WIDTH, HEIGHT, DLGCMD_VALUE_SHARE,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  // Not owned: the row has to outlive the screen.
  const DownloadEventData* const downloadEvent_;
  Figures figures_;
  std::string text_;
  Step processStep_ = Step::Open;
  int stepFrame_ = 0;
  int bandRatio_ = 0, revealRatio_ = 0;  // percent
};

Ref<SubForm> SubFormFactories::CreateDownloadEvent(DownloadEventData* downloadEvent) {
  return New<SubFormDownloadEvent>(downloadEvent);
}

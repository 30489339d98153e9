/*
 * Shows the ceremony for the title in proposal_ and puts it on sale once the player confirms.
 * InitSellingStart() builds the figures, UpdateSellingStart() uncovers the headline by one pixel a
 * frame and waits for the press, and DrawSellingStart() draws from the same revealedHeight_ and
 * frame_. The confirming press leads through StartSale(), which starts the sale before it opens
 * the events and screens that follow from it, and ends in Pop(). Without a proposal the screen
 * closes at once.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

/// The release ceremony. Confirming it starts the sale of the current title.
class SubFormSellingStart final : public SubForm {
 public:
  explicit SubFormSellingStart(Room* room) : SubForm(TYPE_SELLING_START), room_(room) {}

 private:
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int PANEL_W = 230, STAGE_X = 82, STAGE_Y = 34, HEADLINE_Y = 113, HEADLINE_H = 48;
  static constexpr int CHEER_FRAME = 20, BOB_FRAMES = 10;
  /// Each point of intimacy above this is one more percent of chance that the platform promotes the title.
  static constexpr int PROMOTION_INTIMACY = 10;

  void InitMode() override { InitSellingStart(); }
  void UpdateMode() override { UpdateSellingStart(); }
  void DrawMode(Graphics& g) override { DrawSellingStart(g); }

  void InitSellingStart() {
    // Leaves before the figures and the opening event are set up. The flag is cleared here too,
    // because this way out skips the BitOff() in UpdateSellingStart().
    if (!apdat_->proposal_) {
      Log::Info("proposal が　null");
      apdat_->BitOff(AppData::FLAG_RANK_UP_GIFT_SENT);
      Pop();
      return;
    }
    revealedHeight_ = 0;
    figures_ = MakeFigurePair(room_);
    SetEvent(EVENT_TYPE_SAD);
    StartEvent(EventIds::EV_FIRST_GAME_RELEASE);
  }

  void UpdateSellingStart() {
    if (frame_ == 1) apdat_->PlayJingle(RESSOUND_SND_SE_RELEASE);
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    // Tested for equality, so the sprites are swapped on one frame and not set anew on the later
    // ones.
    if (frame_ == CHEER_FRAME) ChangeFigureSprites(figures_, RESHUMAN_SEB_BANZAI_RIGHT, RESHUMAN_SEB_BANZAI_DOWN);
    AdvanceFigures(figures_);
    revealedHeight_ = std::min(revealedHeight_ + 1, HEADLINE_H);

    // A press during the reveal just completes it: at height 20 the exchange stores 48 and hands
    // back 20, so the method returns. A press at 48 gets 48 back and goes on to the sale.
    if (!TakeNextPress(revealedHeight_ == HEADLINE_H)) return;
    if (std::exchange(revealedHeight_, HEADLINE_H) < HEADLINE_H) return;
    apdat_->BitOff(AppData::FLAG_RANK_UP_GIFT_SENT);
    // Before Pop: only above a living screen do the others show in the order in which they start.
    if (const Ref<Proposal> title = apdat_->proposal_) StartSale(*title);
    Pop();
  }

  void StartSale(Proposal& title) {
    title.StartSales();
    if (title.IsFree()) StartEvent(EventIds::EV_FIRST_FREE_RELEASE);
    if (title.developPolicy_ == Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH) OpenSlots();
    TryPlatformPromotion(title);
  }

  /// After the report of what is due, for a title may leave its slot now.
  void OpenSlots() {
    if (apdat_->player_->GetPublishGameReportCount() > 0) Push(CreateDuePublishGameReport(false, 0));
    Push(CreatePublishGameList(true));
  }

  void TryPlatformPromotion(Proposal& title) {
    const PlatformData& platform = *dataMan_->platformData_[title.platformId_];
    if (platform.Check(PlatformData::FLAG_MY_COMPANY)) return;
    // The title is promoted when the draw is at most intimacy minus 10: with an intimacy of 40, a
    // draw of 30 succeeds and 31 doesn't. Below an intimacy of 10 the bound is negative, so not
    // even a draw of 0 succeeds.
    const int draw = AppData::Random(101);
    if (draw > platform.intimacy_ - PROMOTION_INTIMACY) return;
    StartEvent(platform.event_);
    title.BoostDownloads(platform.dl_up_rate_);
  }

  void DrawSellingStart(Graphics& g) {
    AppData::SetOffsetPosCenter(g, PANEL_W, 161);
    AppData::DrawInfoBar(g, 0, 0, PANEL_W, 23);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    if (const Ref<Proposal>& title = apdat_->proposal_) {
      Lib::DrawString2(g, title->GetName(Proposal::NAME_TYPE_GAME), 0, 0, PANEL_W, 23, CENTERED);
    }
    DrawStage(g);

    AppData::DrawInfoBar(g, 0, HEADLINE_Y, PANEL_W, HEADLINE_H);
    {
      // The clip grows with revealedHeight_ and uncovers the fixed headline from the top down. It
      // has to end with this block, for the mark below is placed at y 161, the lower edge of the
      // bar.
      const ClipGuard clip(g, 0, HEADLINE_Y, PANEL_W, revealedHeight_);
      g.SetColor(AppData::DEF_COLOR_WHITE);
      Lib::DrawString2(g, LT("ついに発売開始!!"), 0, HEADLINE_Y, PANEL_W, HEADLINE_H, CENTERED, 5);
    }
    DrawNextMark(g, PANEL_W, HEADLINE_Y + HEADLINE_H);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawStage(Graphics& g) {
    resEvents_->DrawSeb(g, 5, 27, RESEVENT_SEB_STAGE);
    resEvents_->DrawSeb(g, STAGE_X, STAGE_Y, HAPPY_SEB_FRAME, 0);
    if (const Ref<Proposal>& title = apdat_->proposal_) {
      CommonSeb(RESCOM_SEB_HARD).DrawAnchor(g, 115, 67, title->hardware_->id_, CENTERED);
    }
    // The bubble hops by two pixels: frames 0 to 9 give -2, frames 10 to 19 give 0, and so on.
    const int number = apdat_->save_->ints[AppData::SAVEI_GAMES_NUM], bob = frame_ / BOB_FRAMES % 2 == 0 ? -2 : 0;
    DrawFukidashi3(g, LT("<0>作目", number), 94, 60 + bob, -13, Graphics::ANCHOR_CENTER, 1, 32);
    DrawFigures(g, figures_, STAGE_X, STAGE_Y);
  }

  Room* const room_;
  Figures figures_;
  int revealedHeight_ = 0;  // of the headline
};

Ref<SubForm> SubFormFactories::CreateSellingStart(Room* room) { return New<SubFormSellingStart>(room); }

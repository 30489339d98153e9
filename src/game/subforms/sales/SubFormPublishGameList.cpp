/*
 * Shows the publishing slots side by side with the countdown to the next sales report, and opens
 * the menu for the selected one. The first update only greets. After that, each update looks for a
 * report to open before it reads keys, and a report that opens takes the rest of that update. The
 * report lies on top of the list and pays when it closes, so the list is there again afterwards.
 * select_ ties the parts together: it places the cursor, picks the title for the details and goes
 * to the menu and the report as the slot.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/sales/SaleDrawing.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

/// The three slots in which released titles keep earning.
class SubFormPublishGameList final : public SubForm {
 public:
  /// `isAuto`: a release has opened it.
  explicit SubFormPublishGameList(bool isAuto) : SubForm(TYPE_PUBLISH_GAME), isAuto_(isAuto) {}

 private:
  static constexpr int SLOTS = Player::PUBLISH_GAMES_NUM_MAX;
  /// The countdown stands at 0 for a whole second, but opens one report.
  static constexpr int REPORT_GUARD_MILLIS = 1000;
  static constexpr int LEFT = Graphics::ANCHOR_LEFT, RIGHT = Graphics::ANCHOR_RIGHT;
  static constexpr int WINDOW_W = 224, SLOT_PITCH = 70, TILE_Y = 40, TILE_W = 63, TILE_H = 94, RIGHT_EDGE = 221;

  void InitMode() override { InitPublishGameList(); }
  void UpdateMode() override { UpdatePublishGameList(); }
  void DrawMode(Graphics& g) override { DrawPublishGameList(g); }

  void InitPublishGameList() {
    numElements_ = numMaxElements_ = numMaxViewW_ = SLOTS;
    // The slots form a single row, so selection moves only left and right.
    numMaxViewH_ = 1;
  }

  /// Once the list is on top: a release has words of its own, which come first.
  void Greet() {
    StartEvent(EventIds::EV_ADD_MENU_PUBLISH_GAME);
    StartEvent(isAuto_ ? EventIds::EV_PUBLISH_BEFORE_AUTO_SELECT : EventIds::EV_FIRST_PUBLISH_GAME_LIST_SELECT);
  }

  void UpdatePublishGameList() {
    // The flag is set in the same expression that tests it, so the greeting can't run twice even
    // if the events return control here.
    if (!std::exchange(hasGreeted_, true)) return Greet();
    // A missed report is tried first, and the due one only if that didn't open. Returning here
    // keeps a key from acting on the list beneath the new form.
    if (apdat_->player_->OpenMissedPublishGameReport() || OpenDueReport()) return;
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    StepSelection(*canvas_, select_, SLOTS, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Push(CreatePublishGameMenu(select_, isAuto_));
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      apdat_->player_->NoteMenuLeft(Player::MENU_PUBLISH_GAME);
      Pop();
    }
  }

  /// At the end of the countdown.
  bool OpenDueReport() {
    const Player& player = *apdat_->player_;
    // The countdown is in whole seconds, so 0 alone would hold over many updates. Making a report
    // restarts the elapsed time, and the second condition then stays false until the countdown has
    // moved on.
    const bool hasCountedDown =
        player.GetTimeToNextReport() == 0 && player.GetPublishGameReportElapsedTime() > REPORT_GUARD_MILLIS;
    // The order matters: creating the report already restarts its clock, so it may only be created
    // once the countdown has run out.
    return hasCountedDown && Push(CreateDuePublishGameReport(false, select_));
  }

  /// Minutes and seconds to the next report, which needs a title.
  std::string GetCountdown() const {
    const Player& player = *apdat_->player_;
    // Two fields even without a title, as the heading has a placeholder on each side of its colon.
    // With a title, 754 seconds give 12 and 34.
    if (player.GetPublishGamesNum() == 0) return "--\t--";
    const int seconds = player.GetTimeToNextReport();
    return AppData::FillZeroNumString(seconds / 60, 2) + "\t" + AppData::FillZeroNumString(seconds % 60, 2);
  }

  void DrawPublishGameList(Graphics& g) {
    const Player& player = *apdat_->player_;
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, WINDOW_W, 196);
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("運営中のゲーム\n次の売上報告まで  <0>:<1>", GetCountdown()), -3, -3, 230, 39,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
    AppData::DrawMiniStatus(g, WINDOW_W);

    for (int slot = 0; slot < SLOTS; ++slot) DrawSlot(g, slot, player.GetPublishGame(slot).get());
    DrawCursorRect(g, 7 + SLOT_PITCH * select_, 38, 66, 97);
    AppData::DrawInfoBar(g, -3, 158, 230, 44);
    if (const Ref<GameRecord> game = player.GetPublishGame(select_)) DrawDetails(g, *game);
  }

  void DrawSlot(Graphics& g, int slot, const GameRecord* game) {
    // The tiles start at 9, 79 and 149.
    const int x = 9 + SLOT_PITCH * slot;
    DrawGameBox(g, game, x, TILE_Y, TILE_W, TILE_H);
    apdat_->resGame_->DrawSeb(g, x + 5, 141, RESGAME_SEB_REVIEW_REST_STR, 0);
    if (game) {
      DrawReviewNumber(g, game->review_, x + TILE_W, 142, RIGHT);
    } else {
      AppData::DrawNumImage(g, "--", RESCOM_SEB_NUM_BLUE, x + TILE_W, 142, 1, RIGHT);
    }
    // The slot's index is combined with the select flag in one value, so the two must not share
    // bits.
    GameView::AddTouch(g, GameView::ID_LIST, x, TILE_Y, TILE_W, TILE_H, GameView::VALUE_SELECT | slot,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  void DrawDetails(Graphics& g, const GameRecord& game) {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(game.GetName(), 3, 163, RIGHT_EDGE - 3);
    const std::string lifeLabel = LT("勢い");
    g.DrawString(lifeLabel, 3, 186);
    // x runs along the line. The age gets whatever width the label and the number have left.
    int x = 3 + g.StringWidth(lifeLabel) + 4;
    x += AppData::DrawNumImage(g, game.GetLife(), RESCOM_SEB_NUM_BLUE, x, 187, LEFT) + 4;
    const std::int64_t age = apdat_->player_->GetCurrentTime() - game.publishedDate_;
    g.DrawText(LT("公開から  <0>日 <1>:<2>:<3>", DurationValues(age)), x, 186, RIGHT_EDGE - x, RIGHT);

    g.DrawString(LT("発売時"), 3, 174);  // what it gains while it runs isn't counted
    Seb& label = CommonSeb(RESCOM_SEB_DOWNLOAD);
    label.DrawAnchor(g, RIGHT_EDGE, 176, RIGHT);
    // The width of the label's sprite is taken off, so the number ends just to the left of it.
    DrawGroupedNumber(g, game.downloads_, RESCOM_SEB_NUM_BLUE, RIGHT_EDGE - 1 - label.GetSprite(0, 0).W, 176, RIGHT);
  }

  // Chooses the greeting, and is handed on to the menu.
  const bool isAuto_;
  bool hasGreeted_ = false;
};

Ref<SubForm> SubFormFactories::CreatePublishGameList(bool isAuto) { return New<SubFormPublishGameList>(isAuto); }

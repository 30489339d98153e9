/*
 * Works out the whole report as it opens, then plays it and pays at the end. InitPublishGameReport
 * rolls the downloads, fixes the proceeds and lowers the life of the titles. The steps after that
 * only animate: the panel drops, the rows count up one after another, and a press shrinks the
 * panel away. PayAndClose adds the money after the fade-out, so life is already lower while the
 * payment is still to come. CreateDuePublishGameReport prepares a report from the player's clock
 * and restarts that clock.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/sales/SaleDrawing.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"

/// What the published titles have earned since the last report. It pays when it closes.
class SubFormPublishGameReport final : public SubForm {
 public:
  /// With `opensList` it saves when it closes, and opens the list of slots at `slot`.
  SubFormPublishGameReport(int intervals, std::int64_t elapsedMillis, bool opensList, int slot)
      : SubForm(TYPE_PUBLISH_GAME_REPORT), intervals_(intervals), elapsedMillis_(elapsedMillis), opensList_(opensList) {
    focus_ = slot;
  }

 private:
  enum Step { STEP_FADE_IN, STEP_DROP, STEP_COUNT, STEP_SHRINK, STEP_FADE_OUT };
  struct Row {
    Ref<GameRecord> game;
    std::int64_t downloads = 0, shown = 0;
  };

  static constexpr int DATE_TERM_WEEKEND = 3;
  static constexpr int PROCEEDS_UNIT = 30;
  /// In each interval a title keeps that percentage of its life, with so many chances in 101.
  static constexpr int LIFE_KEPT = 99, LIFE_LOSS_CHANCES = 61;

  // ROW_FRAMES is longer than COUNT_FRAMES, so a finished count rests for five frames before the
  // next row starts.
  static constexpr int FADE_IN_FRAMES = 20, COUNT_DELAY = 5, COUNT_FRAMES = 20, ROW_FRAMES = 25, RESULT_FRAMES = 15;
  static constexpr int SHRINK_FRAMES = 20, FADE_OUT_FRAMES = 15;
  static constexpr int LEFT = Graphics::ANCHOR_LEFT, RIGHT = Graphics::ANCHOR_RIGHT;
  static constexpr int PANEL_W = 230, PANEL_H = 114, FIRST_H = 4, MIDDLE_X = 115;

  void InitMode() override { InitPublishGameReport(); }
  void UpdateMode() override { UpdatePublishGameReport(); }
  void DrawMode(Graphics& g) override { DrawPublishGameReport(g); }

  void InitPublishGameReport() {
    const Player& player = *apdat_->player_;
    ChangeStep(STEP_FADE_IN);
    isWeekend_ = AppData::CheckDateTerms(DATE_TERM_WEEKEND);
    rows_.clear();
    for (const Ref<GameRecord>& game : player.publishGameList_) {
      // Empty slots get no row, so a row's index need not be its slot.
      if (game) rows_.push_back({game, RollDownloads(*game)});
    }
    // The cap applies before the doubling, so a weekend can pay up to twice the cap. With a cap of
    // 40000, a sum of 50000 pays 40000 on a weekday and 80000 on a weekend.
    proceeds_ = std::min<std::int64_t>(SumProceeds(), player.GetPublishGameProceedsMax());
    if (isWeekend_) proceeds_ *= 2;
    // Comes after the rolls, which read the life: this report still earns at the old value, and
    // the next one feels the loss.
    for (const Row& row : rows_) LowerLife(*row.game);
    StartEvent(EventIds::EV_PUBLISH_GAME_REPORT);
  }

  std::int64_t RollDownloads(const GameRecord& game) const {
    const std::int64_t sell = game.GetGameStatus(GameRecord::GAME_STATUS_TYPE_SELL);
    Log::Info("売れる力 = " + std::to_string(sell));
    // With sell at 200 and life at 50, this is (198 + 100) * 50 = 14900. The scatter is then 8,
    // and an interval brings 149 downloads, give or take the luck, plus a few passers-by. Life
    // below zero counts as 0.
    const std::int64_t demand = (sell * 9900 / 10000 + 100) * std::max(game.GetLife(), 0);
    // The limit keeps the value within int, and the span from -scatter to scatter as well.
    const int scatter = static_cast<int>(std::min<std::int64_t>(demand / 2000 + 1, INT32_MAX / 2));
    std::int64_t downloads = 0;
    for (int i = 0; i < intervals_; ++i) {
      const int luck = AppData::Random(-scatter, scatter);
      const int passersBy = AppData::Random(1, 3);
      downloads += demand / 100 + luck + passersBy;
    }
    // With no demand left, bad luck can cancel out the passers-by. A title still reports at least
    // one download.
    if (downloads < 1) downloads = AppData::Random(1, 3);
    Log::Info("DL数 = " + std::to_string(downloads));
    return downloads;
  }

  std::int64_t SumProceeds() const {
    std::int64_t sum = 0;
    for (const Row& row : rows_) {
      const int price = row.game->GetGameStatus(GameRecord::GAME_STATUS_TYPE_PRICE);
      Log::Info("単価 = " + std::to_string(price));
      // The division drops fractions, and the minimum of 1 gives each title at least
      // PROCEEDS_UNIT. A price of 500 and 150 downloads make 75, and so 2250.
      sum += std::max<std::int64_t>(price * row.downloads / 1000, 1) * PROCEEDS_UNIT;
    }
    return sum;
  }

  void LowerLife(GameRecord& game) const {
    for (int i = 0; i < intervals_; ++i) {
      const int draw = AppData::Random(101);
      if (draw >= LIFE_LOSS_CHANCES) continue;
      // Rounds down, so positive life loses at least 1: 50 becomes 49, and 150 becomes 148. The
      // losses of several intervals build on each other.
      game.SetLife(static_cast<int>(std::int64_t{game.GetLife()} * LIFE_KEPT / 100));
      Log::Info("勢いDOWN");
    }
  }

  void ChangeStep(Step step) {
    processStep_ = step;
    stepFrame_ = 0;
  }

  void UpdatePublishGameReport() {
    // A short rest after the landing, in which no count shows and no press is read. stepFrame_
    // then stays at COUNT_DELAY for the rest of the step.
    if (processStep_ == STEP_COUNT && stepFrame_ < COUNT_DELAY) {
      ++stepFrame_;
      return;
    }
    switch (processStep_) {
      case STEP_FADE_IN:
        if (++stepFrame_ > FADE_IN_FRAMES) ChangeStep(STEP_DROP);
        return;
      case STEP_DROP:
        return UpdateDrop();
      case STEP_COUNT:
        return UpdateCount();
      case STEP_SHRINK:
        height_ = Graph::Easing(PANEL_H, 0, SHRINK_FRAMES, stepFrame_, -100);
        if (++stepFrame_ > SHRINK_FRAMES) ChangeStep(STEP_FADE_OUT);
        return;
      case STEP_FADE_OUT:
        if (++stepFrame_ > FADE_OUT_FRAMES) PayAndClose();
        return;
    }
  }

  // The panel's height falls like a weight and bounces at a quarter of its speed. From 4 it passes
  // 114 at speed 15 and is set back to 114. It then rebounds at -3, rises to 108, and lands at
  // speed 3, a quarter of which rounds to 0 and ends the step.
  void UpdateDrop() {
    height_ += fallSpeed_;
    if (height_ < PANEL_H) {
      ++fallSpeed_;
      return;
    }
    height_ = PANEL_H;
    fallSpeed_ = -fallSpeed_ / 4;
    if (fallSpeed_ == 0) ChangeStep(STEP_COUNT);
  }

  // Without rows the length minus one is -1, so this holds at once and the report can still
  // finish.
  bool IsAtLastRow() const { return countedRow_ >= rows_.Length() - 1; }
  bool IsCounted() const { return IsAtLastRow() && rowFrame_ >= ROW_FRAMES; }

  void UpdateCount() {
    showsCounts_ = true;
    ShowCount(rowFrame_);
    rowFrame_ = std::min(rowFrame_ + 1, ROW_FRAMES);
    if (rowFrame_ == ROW_FRAMES && !IsAtLastRow()) {
      ++countedRow_;
      rowFrame_ = 0;
    }
    // Until the result has stood for RESULT_FRAMES, a press only hurries the counting. After that
    // it closes the report.
    const bool isReported = resultFrame_ == RESULT_FRAMES;
    if (TakeNextPress(isReported)) {
      if (isReported) return ChangeStep(STEP_SHRINK);
      SkipTwoRows();
    }
    if (!IsCounted()) return;
    // True only in the first update after the counting ends, so the effect and the chime come
    // once.
    if (resultFrame_ == 0) {
      apdat_->AddEffect(effects::FireFlower{MIDDLE_X, 80, RESEFFECT_SEB_EFFECT00}, AppData::FORMID_SUB);
      apdat_->PlayChime();
    }
    resultFrame_ = std::min(resultFrame_ + 1, RESULT_FRAMES);
  }

  void ShowCount(int frame) {
    if (rows_.empty()) return;
    Row& row = rows_[countedRow_];
    row.shown = Graph::Easing(0, row.downloads, COUNT_FRAMES, frame, 80);
  }

  // Completes the row being counted and the one after it. With three rows, a press during the
  // first fills rows 0 and 1. The full rowFrame_ then makes the next update move on to row 2.
  void SkipTwoRows() {
    ShowCount(COUNT_FRAMES);
    if (!IsAtLastRow()) ++countedRow_;
    ShowCount(COUNT_FRAMES);
    rowFrame_ = ROW_FRAMES;
  }

  void PayAndClose() {
    apdat_->player_->AddMoney(proceeds_);
    if (opensList_) ReserveAutoSave();
    // The report goes before the list comes, so the list takes its place instead of lying on top
    // of it.
    Pop();
    if (!opensList_) return;
    const Ref<SubForm> list = CreatePublishGameList(false);
    list->isFirstFrameDarken_ = true;
    list->select_ = focus_;
    Push(list);
  }

  void DrawPublishGameReport(Graphics& g) {
    DrawBackForm(g);
    AppData::SetOffsetPosCenter(g, PANEL_W, PANEL_H);
    if (processStep_ == STEP_COUNT && isWeekend_) DrawDoublingBanner(g, LT("土日 売上 2倍!"), 0, -31, PANEL_W);
    // The clip in DrawPanel is 4 less than the height, so the panel is left out once it has shrunk
    // below that.
    if (processStep_ != STEP_FADE_IN && processStep_ != STEP_FADE_OUT && height_ >= FIRST_H) DrawPanel(g);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  /// The contents hang from its lower edge.
  void DrawPanel(Graphics& g) {
    AppData::DrawInfoBar(g, 0, 0, PANEL_W, height_, AppData::INFO_BAR_COLOR_BLUE3);
    const ClipGuard clip(g, 2, 2, PANEL_W - 4, height_ - 4);
    const OriginGuard origin(g, 0, height_ - PANEL_H);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(LT("前回から  <0>日 <1>:<2>:<3>  経過", DurationValues(elapsedMillis_)), 4, 6, PANEL_W - 8,
               Graphics::ANCHOR_CENTER);
    for (int i = 0; i < rows_.Length(); ++i) DrawRow(g, rows_[i], 24 + 16 * i, showsCounts_ && i <= countedRow_);
    if (IsCounted()) DrawProceeds(g);
    DrawNextMark(g, PANEL_W, 94);
    DrawCap(g);
  }

  static void DrawRow(Graphics& g, const Row& row, int y, bool showsCount) {
    // Measured with the final count, not the one shown, so the space for the name doesn't change
    // while the number grows.
    const int countWidth = g.StringWidth(LT("+<0>DL", AppData::CommaSeparate(row.downloads)));
    g.SetColor(255, 241, 193);
    g.DrawText(row.game->GetName(), 9, y, 210 - countWidth);
    if (showsCount)
      g.DrawString(LT("+<0>DL", AppData::CommaSeparate(row.shown)), 223, y, RIGHT, AppData::DEF_COLOR_WHITE);
  }

  void DrawProceeds(Graphics& g) {
    const std::string earned = LT("獲得");
    const int half = (AppData::NumImageWidth(proceeds_, RESCOM_SEB_NUM4) + g.StringWidth(earned) + 26) / 2;
    CommonSeb(RESCOM_SEB_ROLL_MONEY).Draw(g, MIDDLE_X - half, 74);
    AppData::DrawCommaNumImage(g, proceeds_, MIDDLE_X + 22 - half, 76, LEFT);
    g.DrawString(earned, MIDDLE_X + half, 75, RIGHT, AppData::DEF_COLOR_WHITE);
  }

  void DrawCap(Graphics& g) {
    constexpr int Y = 94, OUTLINE = AppData::Rgb(22, 87, 168);
    const Player& player = *apdat_->player_;
    const std::string rank = LT("ﾗﾝｸ<0>", player.GetRank()), most = LT("最大");
    const std::string cap = LT("<0>まで", AppData::CommaSeparate(player.GetPublishGameProceedsMax()));
    // The 36 covers the spaces between the texts: 12 after the rank, and 24 for the coin before
    // the cap.
    const int half = (g.StringWidth(rank) + g.StringWidth(most) + g.StringWidth(cap) + 36) / 2;
    const int mostX = MIDDLE_X - half + g.StringWidth(rank) + 12;
    g.SetColor(AppData::DEF_COLOR_PALE_BLUE2);
    g.DrawStringBold(rank, MIDDLE_X - half, Y, OUTLINE);
    g.DrawStringBold(most, mostX, Y, OUTLINE);
    g.DrawStringBold(cap, MIDDLE_X + half, Y, OUTLINE, RIGHT);
    CommonSeb(RESCOM_SEB_ROLL_MONEY).Draw(g, mostX + g.StringWidth(most) + 5, Y);
  }

  const int intervals_;
  const std::int64_t elapsedMillis_;
  const bool opensList_;
  Array<Row> rows_;  // in the order of the slots
  // The amount to pay, with cap and weekend already applied. The panel shows this same value.
  std::int64_t proceeds_ = 0;
  bool isWeekend_ = false;

  Step processStep_ = STEP_FADE_IN;
  int stepFrame_ = 0;
  int height_ = FIRST_H, fallSpeed_ = 0;  // of the panel
  bool showsCounts_ = false;
  // countedRow_ is the row being counted. The rows before it are complete, and those after it show
  // no count yet.
  int countedRow_ = 0, rowFrame_ = 0;
  int resultFrame_ = 0;  // since the last count ended
};

Ref<SubForm> SubFormFactories::CreatePublishGameReport(int count, std::int64_t elapsedTime, bool isFromDevelopMenu,
                                                       int focusGameIndex) {
  return New<SubFormPublishGameReport>(count, elapsedTime, isFromDevelopMenu, focusGameIndex);
}

Ref<SubForm> SubFormFactories::CreateDuePublishGameReport(bool isFromDevelopMenu, int focusGameIndex) {
  Player& player = *AppData::GetInstance()->player_;
  // A report covers at least one interval, even if a full one hasn't passed.
  const int count = std::max(player.GetPublishGameReportCount(), 1);
  const std::int64_t elapsedTime = player.GetPublishGameReportElapsedTime();
  // Has to follow both readings, since it restarts the time they are taken from. The span is used
  // up from here on, so the form must be shown for its earnings to be paid.
  player.RefreshLastPublishGameReportTime();
  Log::Info(std::to_string(count) + "回分の計算");
  return CreatePublishGameReport(count, elapsedTime, isFromDevelopMenu, focusGameIndex);
}

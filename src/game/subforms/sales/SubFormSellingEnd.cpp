/*
 * Closes a sale in two shown steps, the genre rank with its spinning digits and then the gauges of
 * the sales targets, followed by events and the bonus screen. Init compares the title with the old
 * records and keeps the outcome in flags, since the records are overwritten later. A press moves
 * from step to step; OpenBonuses then sets isReported_, and the next update to run calls
 * CloseProject. That writes the rank and the new target levels, lets go of the project and starts
 * the anniversary and awards events. Drawing depends on reportFrame_, gaugeFrame_ and
 * processStep_.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/SaleTaskData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/contests/Awards.h"
#include "game/subforms/sales/SaleDrawing.h"
#include "game/subforms/sales/SaleTasks.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"
#include "game/subforms/widgets/Nominations.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

/// The report at the end of a sale. It leads through the sales targets and their bonuses, then closes the project.
class SubFormSellingEnd final : public SubForm {
 public:
  explicit SubFormSellingEnd(Room* room) : SubForm(TYPE_SELLING_END), room_(room) {}

  /// The bonuses are paid, but the project that earned them isn't closed yet.
  bool HoldsSaves() const override { return isReported_; }

 private:
  enum Step { SELLING_END_STEP_OPEN, SELLING_END_STEP_SALE_TASK };

  // The highest rank that fits the three digits of the counter, and the starting point in the
  // search for the genre's best.
  static constexpr int WORST_RANK = 999, RANK_DIGITS = 3;
  static constexpr int ANNIVERSARY_INTERVAL = 10;  // titles

  static constexpr int FAST_PASSES = 3;
  // Frames of the report: the rank's digits spin, then stop one by one; the staff react to it
  static constexpr int SPIN_START = 40, DIGIT_SPIN_FRAMES = 20, VERDICT_FRAME = 120;
  static constexpr int GAUGE_FRAMES = 30, BLINK_FRAMES = 10;

  static constexpr int LEFT = Graphics::ANCHOR_LEFT, CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;
  static constexpr int PANEL_W = 230, INNER_W = 226, MIDDLE_X = 115, VALUE_X = 190, UNIT_X = 194, GAUGE_X = 121;
  static constexpr std::array SELLING_END_BG_COLORS{AppData::Rgb(231, 247, 255), AppData::Rgb(239, 249, 220),
                                                    AppData::Rgb(246, 251, 186), AppData::Rgb(254, 253, 151),
                                                    AppData::Rgb(246, 251, 186), AppData::Rgb(239, 249, 220)};

  void InitMode() override { InitSellingEnd(); }
  void UpdateMode() override { UpdateSellingEnd(); }
  void DrawMode(Graphics& g) override { DrawSellingEnd(g); }

  // Needs title_ to be set. It returns the shared genre entry, not a copy, so the best rank that
  // CloseProject writes through it stays.
  IdeaData& Genre() const { return *title_->GetGenre(); }
  bool IsInHallOfFame() const {
    const Ref<GameRecord> record = apdat_->player_->GetLastGameRecord();
    return record && record->IsHallOfFame();
  }

  void InitSellingEnd() {
    // This reference keeps the title alive after CloseProject has cleared the one in apdat_.
    title_ = apdat_->proposal_;
    if (!title_) {
      Pop();
      return;
    }
    figures_.clear();
    AddRandomFigure(figures_, room_, 55, 67, RESHUMAN_SEB_TYPING_RIGHT);
    AddRandomFigure(figures_, room_, 155, 67, RESHUMAN_SEB_TYPING_DOWN);
    SetEvent(EVENT_TYPE_SAD);

    // Both genre flags have to be taken now, as CloseProject overwrites the ranks they compare
    // with. With an old best of 5, reaching first place sets isFirstTop_; with an old best of 1 it
    // doesn't.
    isGenreBest_ = BeatsRecordsOfGenre();
    isFirstTop_ = Genre().bestRank_ > 1 && title_->rank_ == 1;
    RaiseCompanyBests();
    rankDigits_ = {};
    processStep_ = SELLING_END_STEP_OPEN;
    // Starts at the genre rank, leaving out the downloads. The gauges are built before any level
    // is raised, so they stand for the targets of this sale.
    for (int type = SaleTaskData::TYPE_GENRE_RANK; type < SaleTaskData::TYPE_END; ++type) {
      gauges_[type] = SaleTaskGauge(type);
    }
    StartEvent(EventIds::EV_PUBLISH_FINISH);
  }

  /// The title's own record, the newest, has no rank yet.
  bool BeatsRecordsOfGenre() const {
    const Player& player = *apdat_->player_;
    // Without a record there is nothing to beat, so the title isn't celebrated as a new best.
    if (player.gameRecordList_.IsEmpty()) return false;
    int best = WORST_RANK;
    for (const Ref<GameRecord>& record : player.gameRecordList_) {
      if (record->genreId_ == Genre().id_) best = std::min(best, record->rank_);
    }
    // Lower is better and a tie doesn't count: with earlier ranks 12 and 4, rank 3 wins and rank 4
    // doesn't. If no record of the genre lowers the start value, any rank under 999 wins.
    return title_->rank_ < best;
  }

  // Works on references into the save, so assigning to them changes the stored bests at once.
  void RaiseCompanyBests() {
    Property& save = *apdat_->save_;
    std::int64_t& bestProceeds = save.lngs[AppData::SAVEL_BEST_PROCEEDS];
    int& bestReview = save.ints[AppData::SAVEI_BEST_REVIEW];
    int& bestWeeklyRank = save.ints[AppData::SAVEI_BEST_WEEKLY_RANK];
    // The flags are set before the bests are raised; compared afterwards, no title could be better
    // than its own value. For the weekly rank the lower number wins.
    isBestReview_ = title_->review_ > bestReview;
    isBestWeeklyRank_ = title_->bestWeeklyRank_ < bestWeeklyRank;
    bestProceeds = std::max(bestProceeds, title_->totalProceeds_);
    if (isBestReview_) bestReview = title_->review_;
    if (isBestWeeklyRank_) bestWeeklyRank = title_->bestWeeklyRank_;
  }

  void UpdateSellingEnd() {
    if (frame_ == 1) apdat_->PlayJingle(RESSOUND_SND_SE_FANFALE);
    // Set by OpenBonuses. The first update after it closes the project and skips the report's
    // animation.
    if (isReported_) return CloseProject();
    bool hasAdvanced = false;
    // An update may run several passes. Once a press has led on, the remaining ones do nothing, so
    // the new step starts with the next update.
    RunPasses(FAST_PASSES, [&] { hasAdvanced = hasAdvanced || RunReportFrame(); });
  }

  /// True when a press has led to the next step.
  bool RunReportFrame() {
    if (reportFrame_ > SPIN_START) SpinRankDigits();
    React();
    // The value given to the figures falls from 20 to 1 while the digits spin: 20 at frame 40, 10
    // at frame 80 and 1 from frame 116 on.
    const int spun = std::max(reportFrame_ - SPIN_START, 0);
    for (const Ref<Staff>& figure : figures_) figure->AdvanceSebFrame(std::max(20 - spun / 4, 1));
    if (processStep_ == SELLING_END_STEP_SALE_TASK) gaugeFrame_ = std::min(gaugeFrame_ + 1, GAUGE_FRAMES);

    const bool isShown = IsStepShown();
    // TakeNextPress is called in every pass and told whether the step is complete, but a press
    // leads on only if it is.
    if (TakeNextPress(isShown) && isShown) {
      Advance();
      return true;
    }
    ++reportFrame_;
    return false;
  }

  void SpinRankDigits() {
    for (int cell = 0; cell < RANK_DIGITS; ++cell) {
      // The digits stop from left to right, after 20, 40 and 60 frames of spinning. For rank 42
      // they settle as 0, 4 and 2.
      const bool spins = reportFrame_ - SPIN_START <= DIGIT_SPIN_FRAMES * (cell + 1);
      rankDigits_[cell] = spins ? AppData::Random(1, 9) : AppData::GetFigNumber(title_->rank_, RANK_DIGITS - cell);
    }
  }

  void React() {
    // Testing for equality works because reportFrame_ grows by one per pass, even when several
    // passes run in one update, so the value can't be skipped.
    if (reportFrame_ == VERDICT_FRAME) {
      isGenreBest_ ? ChangeFigureSprites(figures_, RESHUMAN_SEB_BANZAI_RIGHT, RESHUMAN_SEB_BANZAI_DOWN)
                   : ChangeFigureSprites(figures_, RESHUMAN_SEB_BANZAI_SIMPLE_RIGHT, RESHUMAN_SEB_BANZAI_SIMPLE_DOWN);
      if (IsInHallOfFame()) apdat_->PlayChime();
    }
    // From here on only a new genre best goes further, with a sparkle at a random spot on every
    // fifth frame: 120, 125, 130 and so on.
    if (!isGenreBest_ || reportFrame_ < VERDICT_FRAME || reportFrame_ % 5 != 0) return;
    const int x = 25 + AppData::Random(169);
    const int y = 85 + AppData::Random(32);
    apdat_->AddEffect(effects::FireFlower{x, y, RESEFFECT_SEB_BRIGHT_EFFECT}, AppData::FORMID_SUB);
  }

  // The first step is complete when the verdict is out, the second when the gauges have filled.
  bool IsStepShown() const { return ShowsGauges() ? gaugeFrame_ == GAUGE_FRAMES : reportFrame_ >= VERDICT_FRAME; }

  void Advance() {
    if (ShowsGauges()) return OpenBonuses();
    processStep_ = SELLING_END_STEP_SALE_TASK;
  }

  void OpenBonuses() {
    // Set before anything else, so that HoldsSaves is already true while the events and bonuses
    // run.
    isReported_ = true;
    // A first place starts one event at most: the special one if the genre had only lower places
    // so far, otherwise the common one.
    if (isFirstTop_) {
      StartEvent(EventIds::EV_GENRE_RANK_FIRST_TOP, LT(Genre().name_));
    } else if (title_->rank_ == 1) {
      StartEvent(EventIds::EV_GENRE_RANK_TOP);
    }
    if (IsInHallOfFame()) StartEvent(EventIds::EV_HALL_OF_FAME);

    Array<CompletedSaleTask> tasks;
    for (int type = SaleTaskData::TYPE_GENRE_RANK; type < SaleTaskData::TYPE_END; ++type) {
      // A level above MAX_LEVEL means that this kind has no target left, so it gets no row.
      if (SaleTaskLevel(type) <= SaleTaskData::MAX_LEVEL) tasks.push_back({type, SaleTaskLevel(type)});
    }
    // Without targets the bonus screen is skipped, and the talk it would start on closing begins
    // here.
    if (tasks.empty()) return StartGenreRankingTalk(title_->rank_);
    Push(CreateSaleTaskBonus(std::move(tasks)));
  }

  void CloseProject() {
    const int rank = title_->rank_;
    // Gives the newest record its rank, which it lacked until now; later sales in the genre
    // compare with it.
    if (const Ref<GameRecord> record = apdat_->player_->GetLastGameRecord()) record->rank_ = rank;
    // A genre marked as first takes the rank whatever it is, otherwise only a lower number
    // replaces the best.
    if (Genre().IsFirst() || rank < Genre().bestRank_) Genre().bestRank_ = rank;
    for (int type = SaleTaskData::TYPE_GENRE_RANK; type < SaleTaskData::TYPE_END; ++type) {
      // Levels rise only now, after the gauges and the bonus list have used the old ones. Raised
      // sooner, the bonus would be looked up for the next target.
      if (SaleTaskData::CheckTerm(type, SaleTaskLevel(type))) ++SaleTaskLevel(type);
    }
    apdat_->proposal_ = nullptr;

    // Before Pop: only above a living screen do the events show in the order in which they start.
    const int titles = apdat_->save_->ints[AppData::SAVEI_GAMES_NUM];
    // The test for more than 0 is needed because 0 % 10 is 0 as well. With an interval of 10,
    // titles 10, 20 and 30 start the event.
    if (titles > 0 && titles % ANNIVERSARY_INTERVAL == 0) StartEvent(EventIds::EV_PLAY_POINT_PER_10_GAMES);
    if (titles > 0 && titles % Balance::GAMES_PER_AWARDS == 0) EnterAwards();
    Pop();
  }

  void EnterAwards() {
    Player& player = *apdat_->player_;
    // StartEvent reports whether the event has started; if the one for the first awards doesn't,
    // the usual one takes its place.
    if (!StartEvent(EventIds::EV_FIRST_GAME_AWARDS)) StartEvent(EventIds::EV_GAME_AWARDS);
    if (!player.TryEntryGameAwards()) {
      StartEvent(EventIds::EV_AWARDS_NO_ENTRY);
      return;
    }
    int nominated = 0;
    // Looks at as many of the newest records as one awards round spans, or at all of them if there
    // are fewer. Each comparison adds 1 unless the title is rejected, and the sum goes into the
    // entry event as text.
    for (int i = 0; i < std::min<int>(Balance::GAMES_PER_AWARDS, player.gameRecordList_.Size()); ++i) {
      nominated += GetNominateEval(CurrentAward(), *player.gameRecordList_.ElementAt(i)) != NOMINATE_EVAL_REJECT;
    }
    StartEvent(EventIds::EV_AWARDS_ENTRY, std::to_string(nominated));
  }

  /// How far the row of that kind of target still has to slide in, in pixels.
  int SlideOf(int row) const { return Graph::Easing(100, 0, 10, reportFrame_ - 1 - 10 * row, 80) * INNER_W / 100; }
  bool ShowsGauges() const { return processStep_ == SELLING_END_STEP_SALE_TASK; }

  void DrawNewRecord(Graphics& g, int x, int y) const {
    // On for 10 frames and off for 10: shown at frames 0 to 9, hidden at 10 to 19.
    if (frame_ / BLINK_FRAMES % 2 == 0) CommonSeb(RESCOM_SEB_NEW_RECORD).Draw(g, x, y);
  }

  void DrawSellingEnd(Graphics& g) {
    AppData::SetOffsetPosCenter(g, PANEL_W, 217);
    DrawHeader(g);
    DrawRankStage(g);
    DrawResults(g);
    DrawBox(g, 31, 218, 169, 20, AppData::Rgb(167, 196, 207), AppData::Rgb(226, 247, 255));
    g.SetColor(AppData::DEF_COLOR_GRAY6);
    g.DrawText(LT("売上は反映済みです。"), 33, 228, 165, CENTER | Graphics::ANCHOR_MIDDLE);
    DrawNextMark(g, PANEL_W, 238);
    GameView::AddTouch(GameView::ID_KEYPRESS);
  }

  void DrawHeader(Graphics& g) {
    AppData::DrawInfoBar(g, 0, 0, PANEL_W, 60);
    const ClipGuard clip(g, 2, 2, INNER_W, 56);
    DrawHeading(g);
    DrawBox(g, 6, 28, 218, 24, AppData::Rgb(93, 163, 240), AppData::Rgb(11, 55, 104));
    const bool isRecord = title_->Check(Proposal::FLAG_NEW_RECORD);
    // The number is centred, so half its drawn width plus 2 pixels gives the place of the label to
    // its right.
    const int width =
        DrawGroupedNumber(g, title_->GetTotalDownloads(), RESCOM_SEB_NUM_DL, MIDDLE_X, 34, CENTER, isRecord ? 0 : 1);
    CommonSeb(RESCOM_SEB_DOWNLOAD).DrawAnchor(g, 117 + width / 2, 37, LEFT);
    if (isRecord && reportFrame_ > 10) DrawNewRecord(g, 11, 25);
  }

  void DrawHeading(Graphics& g) {
    constexpr int CAPTION_COLOR = AppData::Rgb(236, 202, 167);
    const std::string name = title_->GetName(Proposal::NAME_TYPE_GAME), caption = LT("公開終了");
    g.SetColor(AppData::DEF_COLOR_WHITE);
    if (!Jp()) {
      g.DrawText(name, 3, 4, 224, CENTER);
      g.SetColor(CAPTION_COLOR);
      return g.DrawString(caption, MIDDLE_X, 15, CENTER);
    }
    // Name and caption are centred as one line with 10 pixels between them. Widths of 100 and 40
    // give a half of 75, so the name starts at x 40 and the caption ends at 190.
    const int half = (g.StringWidth(name) + g.StringWidth(caption) + 10) / 2;
    g.DrawString(name, MIDDLE_X - half, 10, LEFT);
    g.SetColor(CAPTION_COLOR);
    g.DrawString(caption, MIDDLE_X + half, 10, RIGHT);
  }

  void DrawRankStage(Graphics& g) {
    const bool celebrates = isGenreBest_ && reportFrame_ >= VERDICT_FRAME;
    resEvents_->DrawSeb(g, 5, 65, RESEVENT_SEB_STAGE);
    DrawBox(g, 11, 69, 209, 72, AppData::Rgb(91, 179, 255), AppData::Rgb(145, 204, 255));
    // While celebrating, the colour changes every 4 frames. The six colours run up and back again,
    // so the loop of 24 frames repeats without a jump; otherwise the first one stays.
    g.FillRect(14, 72, 203, 66,
               SELLING_END_BG_COLORS[celebrates ? reportFrame_ / 4 % SELLING_END_BG_COLORS.size() : 0]);
    {
      const ClipGuard clip(g, 14, 72, 203, 66);
      g.SetColor(AppData::DEF_COLOR_BLACK);
      g.DrawText(LT("全<0>ｹﾞｰﾑの歴代DL", LT(Genre().name_)), 16 + SlideOf(SaleTaskData::TYPE_GENRE_RANK), 76, 198,
                 CENTER);
    }
    // The gauge takes the counter's place in the second step. Before the spin starts, neither is
    // drawn.
    if (ShowsGauges()) {
      gauges_[SaleTaskData::TYPE_GENRE_RANK].DrawSaleTaskGauge(g, 75, 101, gaugeFrame_);
    } else if (reportFrame_ > SPIN_START) {
      DrawRankCounter(g);
    }
    if (reportFrame_ > VERDICT_FRAME) {
      if (isGenreBest_) DrawNewRecord(g, 47, 91);
      if (IsInHallOfFame()) apdat_->resCom_->DrawSeb(g, 158, 88, RESCOM_SEB_HALL_OF_FAME, 1);
    }
    DrawFigures(g, figures_, 11, 69);
  }

  void DrawRankCounter(Graphics& g) {
    for (int cell = 0; cell < RANK_DIGITS; ++cell) {
      // Hides only zeros in front of the number. Rank 42 has two figures, so cell 0 stays empty,
      // while the zero in 105 is drawn.
      const bool isLeadingZero = rankDigits_[cell] == 0 && AppData::GetFig(title_->rank_) < RANK_DIGITS - cell;
      if (!isLeadingZero) AppData::DrawNumImage(g, rankDigits_[cell], RESCOM_SEB_NUM6, 84 + 20 * cell, 101, LEFT);
    }
    CommonSeb(RESCOM_SEB_RANK_STR).Draw(g, 143, 117);
  }

  void DrawResults(Graphics& g) {
    AppData::DrawInfoBar(g, 0, 151, PANEL_W, 66);
    const ClipGuard clip(g);
    // Narrowed only in the first step, where the rows slide in from beyond the panel's edge; the
    // guard above restores the clip at the end.
    if (!ShowsGauges()) g.ClipRect(2, 153, INNER_W, 56);
    DrawResultRow(g, SaleTaskData::TYPE_PROCEEDS, LT("売上") + " <pic=pic_icon_money>", 157, 158);
    DrawResultRow(g, SaleTaskData::TYPE_REVIEW, LT("ﾚﾋﾞｭｰ"), 176, 177);
    DrawResultRow(g, SaleTaskData::TYPE_WEEKLY_RANK, LT("週間ﾗﾝｸ最高"), 196, 196);
  }

  void DrawResultRow(Graphics& g, int type, const std::string& label, int y, int gaugeY) {
    // Rows start 10 frames apart, by type. A row of type 2 is 226 pixels to the right at report
    // frame 21 and in place at 31.
    const int slide = SlideOf(type);
    // Shifts the whole row, so the coordinates below are those at rest.
    const OriginGuard origin(g, slide, 0);
    g.DrawString2(label, AppData::IsEn() ? 10 : 25, y, LEFT, AppData::Rgb(235, 248, 182));
    if (ShowsGauges()) return gauges_[type].DrawSaleTaskGauge(g, GAUGE_X, gaugeY, gaugeFrame_);

    if (type == SaleTaskData::TYPE_PROCEEDS) {
      DrawGroupedNumber(g, title_->totalProceeds_, RESCOM_SEB_NUM_DL_2, VALUE_X, y, RIGHT);
      if (slide == 0) CommonSeb(RESCOM_SEB_GET).Draw(g, UNIT_X, y - 1);
      return;
    }
    const bool isReview = type == SaleTaskData::TYPE_REVIEW;
    // The blinking mark waits until the row has come to rest.
    if (slide == 0 && (isReview ? isBestReview_ : isBestWeeklyRank_))
      DrawNewRecord(g, AppData::IsEn() ? 110 : 117, y - 1);
    const std::string value =
        isReview ? Lib::ConvertToPointNumberStr(title_->review_) : std::to_string(title_->bestWeeklyRank_);
    const AppData::UnitTypes unit = isReview ? AppData::UnitTypes::Point : AppData::UnitTypes::Rank;
    AppData::DrawNumImage(g, value, RESCOM_SEB_NUM_DL_2, VALUE_X, y, RIGHT);
    apdat_->resCom_->DrawSeb(g, UNIT_X, y, RESCOM_SEB_NUM_DL_2, static_cast<int>(unit));
  }

  // Needed only at init, to pick the staff for the two figures.
  Room* const room_;
  Ref<Proposal> title_;
  Figures figures_;
  std::array<SaleTaskGauge, SaleTaskData::TYPE_END> gauges_;  // the downloads have none
  bool isGenreBest_ = false;                                  // of the company's titles
  bool isFirstTop_ = false;                                   // first place in a genre that had only lower ones
  bool isBestReview_ = false, isBestWeeklyRank_ = false;

  Step processStep_ = SELLING_END_STEP_OPEN;
  // reportFrame_ counts passes, so it can run ahead of frame_; gaugeFrame_ starts with the second
  // step and stops at GAUGE_FRAMES.
  int reportFrame_ = 0, gaugeFrame_ = 0;
  std::array<int, RANK_DIGITS> rankDigits_{};
  bool isReported_ = false;  // talks and bonuses are on their way
};

Ref<SubForm> SubFormFactories::CreateSellingEnd(Room* room) { return New<SubFormSellingEnd>(room); }

/*
 * Plays an awards ceremony as a chain of steps, each with its own update method and presenter's
 * lines. The winners come from the player's lists; rivals, vote counts and prize items are drawn
 * at random. StartAnnouncement fills the boxes of a category and marks wins on the award at once.
 * UpdateAnnouncement then brings the boxes in and UpdateBoxesLeaving takes them out, first for the
 * special and then for the main category. The closing speech leads to the hijack or the normal
 * end, and both finish in EndCeremony, which queues what follows.
 */
#include <optional>

#include "game/data/tables/Balance.h"
#include "game/data/tables/company/CompanyData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/toolkit/MusicWithOpening.h"
#include "game/subforms/Screen.h"
#include "game/subforms/contests/AwardHall.h"
#include "game/subforms/contests/Awards.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResSound.h"

/// The awards ceremony. It shows what the jury has already decided, and hands out an item for each place taken.
class SubFormGameAwards final : public SubForm {
 public:
  explicit SubFormGameAwards(int awardId) : SubForm(TYPE_GAME_AWARDS), awardId_(awardId) {}

  bool Finish() override {
    hall_.reset();
    return SubForm::Finish();
  }

 private:
  // Played in the order 0, 1, 3, 2, 4, 5, then 6 or 7
  enum Step {
    // The values index GAME_AWARDS_TEXTS, and ShowsNominees compares them by size, so a new step
    // must fit both. The playing order comes from the calls of StartStep, not from counting up.
    GAME_AWARDS_STEP_OPENING,
    GAME_AWARDS_STEP_AWARD,
    GAME_AWARDS_STEP_HIGHEST_AWARD,
    GAME_AWARDS_STEP_READY_HIGHEST_AWARD,
    GAME_AWARDS_STEP_READY_CLOSURE,
    GAME_AWARDS_STEP_CLOSURE,
    GAME_AWARDS_STEP_ZORUTAKUN,
    GAME_AWARDS_STEP_NORMAL_END
  };
  // The values pick the winner list and the row of names, and are multiplied into the number of
  // the extra prize, so they must stay 0 and 1.
  enum Category { CATEGORY_SPECIAL, CATEGORY_MAIN };
  enum Filling { FILL_NOTHING, FILL_OPENING_TALK, FILL_ENDING_TALK, FILL_AWARD_NAME, FILL_WINNER };

  /// A line of the presenter, and what its placeholder stands for.
  struct Line {
    const char* text;
    Filling filling;
  };
  /// One place of the category that is being announced.
  struct AwardBox {
    std::string title, company;
    bool isWon = false;      // by the player
    bool isAwarded = false;  // the win has been celebrated
    ItemData* prize = nullptr;
    // The frame is the box's own clock. It runs on the way in, goes back to zero, and runs again
    // on the way out.
    int x = 0, flash = 255, frame = 0;
  };

  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, SIZE = AwardHall::SIZE;
  static constexpr int DIM = 128, DIM_FRAMES = 20, FADE_IN_FRAMES = 10, LONG_FADE = 60, SHORT_FADE = 10;
  // A box settles one frame after it arrives. SlideBoxIn celebrates a win in the pass that finds
  // frame 25 and only then counts on to 26, so no win is left uncelebrated when the boxes leave.
  static constexpr int BOX_X = 16, BOX_W = 212, BOX_H = 56, BOX_ARRIVED = 25, BOX_SETTLED = 26;
  static constexpr int TEXT_Y = 182, TEXT_H = 58, PRIZE_RANK_MAX = 5;
  // Frames before the box of each place moves
  static constexpr std::array<int, AWARD_PLACES> ENTRY_DELAYS{60, 20, 0}, EXIT_DELAYS{10, 5, 0};
  static constexpr std::array<std::array<const char*, AWARD_PLACES>, 2> AWARD_NAMES{
      {{"ドハマリ賞", "インパクト賞", "zaru賞"}, {"最優秀大賞", "優秀賞", "銅賞"}}};
  static constexpr std::array<const char*, 3> GAME_AWARD_SURPRISE_TEXTS{
      "フフフ\n面白いゲームを作るキミタチを\n新しい賞に招待しよう!!\nではお待ちしております。",
      "フフフ\nまさかこの賞も獲られるとは…\n･･･更に強力な賞に招待しよう!!\nお待ちしております。",
      "フフフ\nまさかこの賞も獲られるとは…\nでは最後の賞に招待しよう!!\nアディオス。"};
  static constexpr Line CATEGORY_LINE{"まずは個性的な\n各部門賞の発表です。", FILL_NOTHING};
  static constexpr Line MAIN_LINE{"粒ぞろいのｹﾞｰﾑの中で\n栄えある栄冠を勝ち取ったのは…", FILL_NOTHING};
  /// By step.
  static inline const Array<Array<Line>> GAME_AWARDS_TEXTS{
      {{"<0>", FILL_OPENING_TALK}, {"<0>の投票結果が\n出そろいました。", FILL_AWARD_NAME}},
      {CATEGORY_LINE},
      {{"つづきまして…", FILL_NOTHING}, {"<0>\n最優秀賞の発表です!!", FILL_AWARD_NAME}, MAIN_LINE},
      {CATEGORY_LINE},
      {MAIN_LINE},
      {{"最優秀賞は\n<0>でした。", FILL_WINNER},
       {"素晴らしいｹﾞｰﾑの数々に\n惜しみない拍手を!", FILL_NOTHING},
       {"<0>", FILL_ENDING_TALK}},
      {Line{"", FILL_NOTHING}},
      {Line{"<0>", FILL_ENDING_TALK}}};

  void InitMode() override { InitGameAwards(); }
  void UpdateMode() override { UpdateGameAwards(); }
  void DrawMode(Graphics& g) override { DrawGameAwards(g); }

  bool IsAnnouncing() const {
    return processStep_ == GAME_AWARDS_STEP_AWARD || processStep_ == GAME_AWARDS_STEP_HIGHEST_AWARD;
  }
  bool AreBoxesLeaving() const {
    return processStep_ == GAME_AWARDS_STEP_READY_HIGHEST_AWARD || processStep_ == GAME_AWARDS_STEP_READY_CLOSURE;
  }
  // The overlay reaches DIM when the dimming is complete and falls below it as the hall brightens,
  // so boxes are drawn only over a fully darkened hall.
  bool ShowsBoxes() const { return (IsAnnouncing() || AreBoxesLeaving()) && overlay_ >= DIM; }
  bool ShowsNominees() const { return processStep_ < GAME_AWARDS_STEP_CLOSURE; }
  bool IsOnLastLine() const { return line_ == GAME_AWARDS_TEXTS[processStep_].Length() - 1; }
  bool AreBoxesSettled() const {
    return std::ranges::all_of(boxes_, [](const AwardBox& box) { return box.frame >= BOX_SETTLED; });
  }
  /// The boxes fill the room between the nominees and the presenter's line.
  static int BoxY(int rank) { return 23 + 57 * rank; }

  void InitGameAwards() {
    award_ = dataMan_->awardData_[awardId_];
    hall_.emplace();
    StartStep(GAME_AWARDS_STEP_OPENING);
    overlay_ = 0;
    finalFadeFrames_ = LONG_FADE;
    hasWonAnyPlace_ = hasWonGrandPrize_ = hasPrizeItems_ = false;
    // The index must lie between 0 and 2, as at() throws beyond the table. With -1 no text is laid
    // out, which the hijack step tests for.
    if (award_->surpriseEventId_ != -1) InitSurpriseText(GAME_AWARD_SURPRISE_TEXTS.at(award_->surpriseEventId_));
    SetEvent(EVENT_TYPE_GAME_AWARDS);
  }

  void InitSurpriseText(std::string_view text) {
    TextLayout& layout = textLay_.emplace(/*autoScale=*/true, /*localizeFontEnable=*/true);
    layout.SetMultiLine(false);
    layout.SetSpeed(1000);
    layout.SetSize(128, AwardHall::SCREEN_H);
    layout.SetFontSize(10);
    layout.SetAnchor(CENTERED);
    layout.SetColor(AppData::DEF_COLOR_WHITE);
    layout.SetText(text);
  }

  // Leaves overlay_, category_ and boxes_ as they are, so the next step goes on from the same
  // picture. The line must go back to 0 because the next step may have fewer lines.
  void StartStep(Step step) {
    processStep_ = step;
    line_ = stepFrame_ = boxesFrame_ = 0;
  }

  void UpdateGameAwards() {
    music_.Play();
    text_ = GetLineText(GAME_AWARDS_TEXTS[processStep_][line_]);
    switch (processStep_) {
      case GAME_AWARDS_STEP_OPENING:
        UpdateOpening();
        break;
      case GAME_AWARDS_STEP_AWARD:
      case GAME_AWARDS_STEP_HIGHEST_AWARD:
        UpdateAnnouncement();
        break;
      case GAME_AWARDS_STEP_READY_HIGHEST_AWARD:
      case GAME_AWARDS_STEP_READY_CLOSURE:
        UpdateBoxesLeaving();
        break;
      case GAME_AWARDS_STEP_CLOSURE:
        UpdateClosure();
        break;
      case GAME_AWARDS_STEP_ZORUTAKUN:
        UpdateHijack();
        break;
      case GAME_AWARDS_STEP_NORMAL_END:
        UpdateNormalEnd();
        break;
    }
  }

  std::string GetLineText(const Line& line) const {
    switch (line.filling) {
      case FILL_OPENING_TALK:
        return LT(line.text, Replace(award_->openingTalk_, "\\n", "<br>"));
      case FILL_ENDING_TALK:
        return LT(line.text, Replace(award_->endingTalk_, "\\n", "<br>"));
      case FILL_AWARD_NAME:
        return LT(line.text, award_->name_);
      case FILL_WINNER:
        // The boxes still hold the main category here, since StartAnnouncement filled them last
        // for that one. Place 0 is the grand prize.
        return LT(line.text, boxes_[0].title);
      case FILL_NOTHING:
        break;
    }
    return LT(line.text);
  }

  void UpdateOpening() {
    if (!TakeNextPress()) return;
    if (!IsOnLastLine()) {
      ++line_;
      return;
    }
    StartAnnouncement(CATEGORY_SPECIAL);
    CountVotes();
  }

  void StartAnnouncement(Category category) {
    StartStep(category == CATEGORY_MAIN ? GAME_AWARDS_STEP_HIGHEST_AWARD : GAME_AWARDS_STEP_AWARD);
    // Has to follow StartStep, which sets it to zero. Counting from -20 puts a pause of 20 updates
    // before the 20 of the dimming.
    stepFrame_ = -DIM_FRAMES;
    category_ = category;
    for (int rank = 0; rank < AWARD_PLACES; ++rank) {
      // Each place first gets a rival, which a win of the player then replaces. Both assign a
      // whole new box, so positions, flags and prizes of the previous category are gone.
      boxes_[rank] = MakeRivalBox();
      if (const Ref<GameRecord> game = GetWinner(rank)) RecordWin(rank, *game);
    }
  }

  void CountVotes() {
    votes_[0] = AppData::Random(5000, 30000);
    for (int rank = 1; rank < AWARD_PLACES; ++rank) {
      // A lower place gets a share of the votes of the place above, so the counts always fall.
      // With 20,000 on top and draws of 90 and 50 they are 20,000, 18,000 and 9,000.
      const int percent = AppData::Random(50, 98);
      votes_[rank] = votes_[rank - 1] * percent / 100;
    }
  }

  AwardBox MakeRivalBox() const {
    const int companyIndex = AppData::Random(dataMan_->companyData_.Length());
    const CompanyData& rival = *dataMan_->companyData_[companyIndex];
    const int titleIndex = AppData::Random(rival.gameTitleList_.Length());
    return {.title = rival.gameTitleList_[titleIndex], .company = rival.name_};
  }

  /// The player's game that took this place of the current category, or null.
  Ref<GameRecord> GetWinner(int rank) const {
    const Array<Ref<GameRecord>>& winners = apdat_->player_->winningGameList_[category_];
    // A list shorter than the rank, or a null entry in it, leaves the place to the rival.
    return Lib::CheckLength(winners, rank) ? winners[rank] : nullptr;
  }

  void RecordWin(int rank, const GameRecord& game) {
    boxes_[rank] = {.title = game.GetName(), .company = apdat_->player_->companyName_, .isWon = true};
    // The number covers both categories: 0 to 2 for the special awards, 3 to 5 for the main ones.
    // Second place in the main category is 1 * 3 + 1 = 4. SubFormGameAwardsSelect reads 0 to 2
    // back for its icons.
    award_->BitOnExtraPrizeGet(category_ * AWARD_PLACES + rank);
    hasWonAnyPlace_ = true;
    if (category_ == CATEGORY_MAIN && rank == 0) hasWonGrandPrize_ = true;
  }

  void UpdateAnnouncement() {
    overlay_ = Graph::Easing(0, DIM, DIM_FRAMES, stepFrame_, 80);
    for (int rank = 0; rank < AWARD_PLACES; ++rank) SlideBoxIn(rank);
    if (IsOnLastLine()) {
      stepFrame_ = std::min(stepFrame_ + 1, DIM_FRAMES);
      // The clock of the boxes starts once the hall is dark. Its first step, from 0 to 1, is the
      // one that plays the fanfare.
      if (stepFrame_ == DIM_FRAMES && boxesFrame_++ == 0) apdat_->PlayJingle(RESSOUND_SND_SE_FANFALE);
    }
    if (!TakeNextPress(!IsOnLastLine() || AreBoxesSettled())) return;
    if (!IsOnLastLine()) ++line_;
    // A press that turned to another line, or came before the hall was dark, ends here. Later
    // presses bring in the next box, and leave the step once all have settled.
    if (stepFrame_ < DIM_FRAMES) return;

    HurryNextBox();
    if (!AreBoxesSettled()) return;
    StartStep(category_ == CATEGORY_MAIN ? GAME_AWARDS_STEP_READY_CLOSURE : GAME_AWARDS_STEP_READY_HIGHEST_AWARD);
    for (AwardBox& box : boxes_) box.frame = 0;
  }

  void SlideBoxIn(int rank) {
    AwardBox& box = boxes_[rank];
    box.x = Graph::Easing(SIZE + Reach(), BOX_X, 20, box.frame, 80);
    box.flash = Graph::Easing(255, 0, 20, box.frame, -100);
    if (box.isWon && !box.isAwarded && box.frame >= BOX_ARRIVED) {
      box.isAwarded = true;
      apdat_->AddEffect(effects::FireFlower{box.x + 18, BoxY(rank) + 29, RESEFFECT_SEB_EFFECT00}, AppData::FORMID_SUB);
      box.prize = GivePrizeItem();
      apdat_->PlayChime();
    }
    // With delays of 60, 20 and 0 the lowest place moves first and the winner last.
    if (boxesFrame_ > ENTRY_DELAYS[rank]) ++box.frame;
  }

  void HurryNextBox() {
    // Reads the delays backwards, as 0, 20, 60, because upper_bound needs rising values. At
    // boxesFrame_ 7 it jumps to 20, so the second place moves next; from 60 on nothing changes.
    const auto next = std::upper_bound(ENTRY_DELAYS.rbegin(), ENTRY_DELAYS.rend(), boxesFrame_);
    if (next != ENTRY_DELAYS.rend()) boxesFrame_ = *next;
  }

  /// Stores a treasure box with a random item. Null when no item fits.
  ItemData* GivePrizeItem() {
    // Draws 1 to 5. The search may come back empty for that rank, and there is no second draw: the
    // win then stands without a prize.
    const int rank = AppData::Random(PRIZE_RANK_MAX) + 1;
    const Array<ItemData*> items = apdat_->GetItemList(ItemData::FLAG_AWARDS, rank);
    if (items.empty()) return nullptr;
    const int index = AppData::Random(items.Length());
    const int scatter = AppData::Random(-1, 1);
    ItemData* item = items[index];
    // The treasure goes to the player right away, although EndCeremony is what brings up the list
    // of them. The scatter moves the third value by up to one from the item's rank but not below
    // 1: rank 1 with -1 still gives 1.
    apdat_->player_->AddTreasureBox(Player::TREASURE_BOX_GAME_AWARDS,
                                    {Treasure::TYPE_ITEM, item->id_, std::max(item->rank_ + scatter, 1), 0, 0, 0});
    hasPrizeItems_ = true;
    return item;
  }

  void UpdateBoxesLeaving() {
    constexpr int BRIGHTEN_AFTER = 30;
    // The first place leaves last, after 10 frames, and needs 15, so all boxes are out before the
    // brightening starts at 31.
    if (boxesFrame_ > BRIGHTEN_AFTER) overlay_ = Graph::Easing(DIM, 0, DIM_FRAMES, boxesFrame_ - BRIGHTEN_AFTER, 80);
    for (int rank = 0; rank < AWARD_PLACES; ++rank) {
      AwardBox& box = boxes_[rank];
      box.x = Graph::Easing(BOX_X, -SIZE - Reach(), 15, box.frame, -100);
      if (boxesFrame_ > EXIT_DELAYS[rank]) ++box.frame;
    }
    ++boxesFrame_;
    if (overlay_ > 0 || !TakeNextPress()) return;
    category_ == CATEGORY_MAIN ? StartStep(GAME_AWARDS_STEP_CLOSURE) : StartAnnouncement(CATEGORY_MAIN);
  }

  void UpdateClosure() {
    constexpr int PAUSE_FRAMES = 20;
    // The count is not reset between lines, so the pause of 20 holds only before the first press.
    if (++stepFrame_ < PAUSE_FRAMES || !TakeNextPress()) return;
    if (!IsOnLastLine()) {
      ++line_;
      return;
    }
    StartStep(award_->Check(AwardData::FLAG_HIJACK) ? GAME_AWARDS_STEP_ZORUTAKUN : GAME_AWARDS_STEP_NORMAL_END);
  }

  void UpdateHijack() {
    constexpr int MESSAGE_START = 51;
    hall_->UpdateHijack(stepFrame_);
    if (textLay_ && stepFrame_ >= MESSAGE_START) textLay_->Frame();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      // Skips the rest of the video; the maximum keeps a later press from rewinding the fade. Such
      // a press still shortens the fade from 60 to 10 frames.
      stepFrame_ = std::max(stepFrame_, AwardHall::VIDEO_END);
      finalFadeFrames_ = SHORT_FADE;
      if (textLay_) textLay_->Flush();
    }
    const int fadeFrame = stepFrame_ - AwardHall::VIDEO_END;
    // Two stretches: the hall darkens to DIM at the start, and after the video the same overlay
    // goes on from DIM to full black.
    overlay_ = fadeFrame > 0 ? Graph::Easing(DIM, 255, finalFadeFrames_, fadeFrame, -100)
                             : Graph::Easing(0, DIM, DIM_FRAMES, stepFrame_, -100);
    ++stepFrame_;
    if (overlay_ >= 255) EndCeremony();
  }

  void UpdateNormalEnd() {
    constexpr int FADE_FRAMES = 20;
    overlay_ = Graph::Easing(0, 255, FADE_FRAMES, stepFrame_, -100);
    // The overlay is worked out before the count, so the ceremony ends in the update that has made
    // it fully black.
    if (++stepFrame_ <= FADE_FRAMES) return;
    apdat_->save_->ints[AppData::SAVEI_LAST_AWARD_DATA] = awardId_;
    EndCeremony();
  }

  /// All events are queued, so that the prize is settled before the last one lets the player change the award.
  void EndCeremony() {
    // QueueEvent both queues and answers. A grand prize gets EVENT_FIRST as long as that may run;
    // once it refuses, EVENT_EVERY takes its place.
    if (hasWonGrandPrize_ && !QueueEvent(award_->event_[AwardData::EVENT_FIRST])) {
      QueueEvent(award_->event_[AwardData::EVENT_EVERY]);
    }
    if (hasPrizeItems_) {
      const Ref<SubForm> boxes = CreateTreasureList(apdat_->player_->GetRoom(0), Player::TREASURE_BOX_GAME_AWARDS);
      boxes->isFirstFrameDarken_ = true;
      AppData::AddDelayEventForm(boxes);
    }
    if (!hasWonAnyPlace_) QueueEvent(EventIds::EV_GAME_AWARDS_SELECT);
    QueueEvent(EventIds::EV_GAME_AWARDS_END);
    Pop();
  }

  /// False when it may not run again.
  bool QueueEvent(int id) { return dataMan_->eventData_[id]->ExeAutoEvent(true, /*term=*/false); }

  /// How far the view goes on at both sides of the hall.
  int Reach() const { return (VIEW_W - SIZE + 1) / 2; }

  void DrawGameAwards(Graphics& g) {
    DrawSpaceBg(g);
    g.SetOrigin((VIEW_W - SIZE) / 2, (VIEW_H - SIZE) / 2);
    const int reach = Reach(), width = SIZE + 2 * reach;
    hall_->Draw(g, resEvents_, reach);
    AppData::DrawInfoBar(g, -reach, TEXT_Y, width, TEXT_H);
    if (ShowsNominees()) {
      DrawBox2(g, -2, 0, 79, 21, AppData::Rgb(1, 145, 9), AppData::Rgb(56, 255, 66), AppData::Rgb(2, 186, 11));
      CommonSeb(RESCOM_SEB_NOMINATE_ICON).Draw(g, 2, 4);
      const int iconWidth = CommonSeb(RESCOM_SEB_NOMINATE_ICON).GetSprite(0, 0).W;
      g.SetColor(AppData::DEF_COLOR_YELLOW);
      g.DrawText(LT("ﾉﾐﾈｰﾄ <0>作", apdat_->player_->entryGameList_.Size()), iconWidth + 2, 4, 70 - iconWidth,
                 Graphics::ANCHOR_RIGHT);
    }
    const bool isHijacked = processStep_ == GAME_AWARDS_STEP_ZORUTAKUN;
    isHijacked ? DrawVideoLabel(g) : DrawTitle(g);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, text_, 0, TEXT_Y, SIZE, TEXT_H, CENTERED, 5);

    const bool isOpening = processStep_ == GAME_AWARDS_STEP_OPENING;
    // The overlay is still 0 in the opening, so the fade from black runs on frame_ instead. The
    // black goes over the hall, title and text; what is drawn after it, such as the boxes, stays
    // bright.
    const int darkness = isOpening ? Graph::Easing(255, 0, FADE_IN_FRAMES, frame_, 80) : overlay_;
    if (darkness > 0) Lib::FillRectAlpha(g, -reach, 0, width, SIZE, Lib::BLACK, darkness);
    DrawNextMark(g, SIZE, TEXT_Y + TEXT_H);
    if (isHijacked) DrawSurpriseText(g);
    if (ShowsBoxes()) {
      const ClipGuard clip(g, -reach, 0, width, SIZE);
      for (int rank = 0; rank < AWARD_PLACES; ++rank) DrawAwardBox(g, rank);
    }
    if (!isOpening || frame_ >= FADE_IN_FRAMES) GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawTitle(Graphics& g) {
    // Whole division: if an award comes every four titles, 9 titles give ordinal 2.
    const int ordinal = apdat_->save_->ints[AppData::SAVEI_GAMES_NUM] / Balance::GAMES_PER_AWARDS;
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, LT("第<0>回\n<1>", std::to_string(ordinal) + "\t" + award_->name_), 56, AwardHall::SCREEN_Y,
                     128, AwardHall::SCREEN_H, CENTERED, 5);
  }

  void DrawVideoLabel(Graphics& g) const {
    constexpr int LARGE_LABEL_END = 220;
    if (stepFrame_ < AwardHall::VIDEO_END) return;
    const bool isLarge = stepFrame_ < LARGE_LABEL_END;
    const FontGuard font(g, isLarge ? 24 : 10);
    g.DrawString(LT("ビデオ"), isLarge ? 102 : 142, isLarge ? 63 : 58, Graphics::ANCHOR_DEFAULT, Graphics::LIME);
  }

  void DrawSurpriseText(Graphics& g) {
    if (!textLay_ || stepFrame_ >= AwardHall::VIDEO_END) return;
    // The two weights add up to 255, so the text gains just what the picture below it loses.
    const RenderModeGuard blend(g, Graphics::OP_ADD, hall_->GetVideoRatio(), 255 - hall_->GetVideoRatio());
    g.SetColor(AppData::DEF_COLOR_WHITE);
    textLay_->Draw(g, AwardHall::SCREEN_X, AwardHall::SCREEN_Y);
  }

  void DrawAwardBox(Graphics& g, int rank) {
    constexpr int MIDDLE = BOX_W / 2, BALLOON_END = 60;
    const AwardBox& box = boxes_[rank];
    const OriginGuard origin(g, box.x, BoxY(rank));
    AppData::DrawInfoBar(g, 0, 0, BOX_W, BOX_H,
                         category_ == CATEGORY_MAIN ? AppData::INFO_BAR_COLOR_ORANGE : AppData::INFO_BAR_COLOR_BLUE);
    DrawBoxTexts(g, rank);

    ResourceManager& common = *apdat_->resCom_;
    if (box.isAwarded) common.DrawSeb(g, 5, 22, RESCOM_SEB_GET);
    common.DrawSeb(g, 180, 4, RESCOM_SEB_AWARD_PLATE, box.isWon ? 0 : 1);
    if (box.isWon) common.DrawSeb(g, 183, 7, RESCOM_SEB_ICON_TROPHY, AwardMedalFrame(rank));
    // The frame starts again at zero when the boxes leave, so without IsAnnouncing the balloon
    // would come up a second time.
    if (box.prize && IsAnnouncing() && box.frame <= BALLOON_END) {
      AppData::DrawFukidashi2(g, LT("副賞 ｱｲﾃﾑ 「<0>」ｹﾞｯﾄ", box.prize->name_), MIDDLE, 27, 40, Graphics::ANCHOR_CENTER,
                              0, -64, 221);
    }
    if (box.flash > 0) Lib::FillRectAlpha(g, 0, 0, BOX_W, BOX_H, Lib::WHITE, box.flash);
    // Asks for the leaving steps too, because the frame is back at zero then. A won box is marked
    // as awarded before it settles, so it is never shaded.
    if (!box.isAwarded && (box.frame >= BOX_SETTLED || AreBoxesLeaving()))
      Lib::FillRectAlpha(g, 0, 0, BOX_W, BOX_H, Lib::BLACK, 64);
  }

  void DrawBoxTexts(Graphics& g, int rank) {
    constexpr int CENTER = Graphics::ANCHOR_CENTER, TITLE_X = 33, TITLE_W = BOX_W - 2 * TITLE_X;
    const AwardBox& box = boxes_[rank];
    const int ink = category_ == CATEGORY_MAIN ? AppData::DEF_COLOR_DARK_BROWN : AppData::DEF_COLOR_WHITE;
    g.DrawString(LT(AWARD_NAMES[category_][rank]), BOX_W / 2, 5, CENTER, ink);

    const std::string title = LT("「<0>」", box.title);
    g.SetColor(box.isWon ? AppData::DEF_COLOR_RED : ink);
    box.isWon ? g.DrawTextBold(title, TITLE_X, 21, TITLE_W, AppData::DEF_COLOR_WHITE, CENTER)
              : g.DrawText(title, TITLE_X, 21, TITLE_W, CENTER);

    const std::string votes = LT("得票  <0>票", Comma(votes_[rank]));
    g.SetColor(ink);
    g.DrawString(votes, 201, 37, Graphics::ANCHOR_RIGHT);
    // Takes what the votes leave free: they end at 201 and the name starts at 11, which makes 190,
    // less 4 for a gap.
    g.DrawText(box.company, 11, 37, 186 - g.StringWidth(votes));
  }

  const int awardId_;
  AwardData* award_ = nullptr;
  std::optional<AwardHall> hall_;
  std::optional<TextLayout> textLay_;  // Zorta's message
  std::string text_;

  Step processStep_ = GAME_AWARDS_STEP_OPENING;
  MusicWithOpening music_{RESSOUND_SND_BGM_AWARD_MAE, RESSOUND_SND_BGM_AWARD_USHIRO};
  int line_ = 0;
  int stepFrame_ = 0, boxesFrame_ = 0, finalFadeFrames_ = LONG_FADE;
  int overlay_ = 0;  // alpha of the black over the hall

  Category category_ = CATEGORY_SPECIAL;
  std::array<AwardBox, AWARD_PLACES> boxes_;
  std::array<int, AWARD_PLACES> votes_{};  // the same in both categories
  bool hasWonAnyPlace_ = false, hasWonGrandPrize_ = false, hasPrizeItems_ = false;
};

Ref<SubForm> SubFormFactories::CreateGameAwards(int awardDataId) { return New<SubFormGameAwards>(awardDataId); }

/*
 * Lets the player combine the project's genre with a content, or genre and content with a method,
 * and applies the result to the development. The form slides in, waits for a choice, slides out
 * and then settles everything in ApplyChoice. select_ points into one list of card values, ideas
 * first and meetings after them, and both update and drawing read it through CardAt and IdeaAt.
 * Answers from dialogs, meetings and the sort menu are collected at the start of an update. The
 * scores of the card under the cursor live in the project, so they must be refreshed whenever
 * select_ or the list changes.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/JobData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Meeting.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/PagedSubForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/develop/ChoosableIdeas.h"
#include "game/subforms/planning/PlanningBoxes.h"
#include "game/subforms/widgets/IdeaScores.h"
#include "game/subforms/widgets/IdeaStock.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// The choice of a title's content or method from the company's idea cards. It can be left only by taking one.
class SubFormIdeaSelect final : public PagedSubForm {
 public:
  explicit SubFormIdeaSelect(int ideaType) : PagedSubForm(TYPE_IDEA_SELECT), ideaType_(ideaType) {}

  void SetTouchValue(int type, int value) override {
    // The base class goes first so that the score below is worked out for the newly touched card;
    // Choose does the same for a move by key.
    PagedSubForm::SetTouchValue(type, value);
    if (GameView::TypeOf(type) != GameView::VALUE_SELECT) return;
    reactionFrame_ = 0;
    RefreshCombinationScore();
  }

 private:
  // The order counts: UpdateIdeaSelect compares with <= to learn whether the choice is still open.
  enum Step { STEP_SLIDE_IN, STEP_CHOOSE, STEP_SLIDE_OUT, STEP_FINISH };
  /// Indexes of Proposal::combinationScores_.
  enum Score {
    IDEA_SELECT_STAFFS_SCORE_MATCHING,
    IDEA_SELECT_STAFFS_SCORE_STABILITY,
    IDEA_SELECT_STAFFS_SCORE_BOOM,
    IDEA_SELECT_STAFFS_SCORE_END,
  };
  // In the order of Score, whose values index this array as well as judges_.
  static constexpr std::array<const char*, IDEA_SELECT_STAFFS_SCORE_END> SCORE_NAMES{"相性", "安定", "ﾌﾞｰﾑ"};
  static constexpr int BOOM_SCORE_PER_LEVEL = 10;
  // Marks the question about spending a card, so that TakeAnswers doesn't take the yes of another
  // dialog for it.
  static constexpr int DIALOG_USE_CARD = 99;
  static constexpr int REPORT_STAFFS = 4;

  static constexpr int SLIDE_FRAMES = 10, REACTION_FRAMES = 10, NO_REACTION = -1;
  static constexpr int COLUMN_W = 240, WINDOW_W = 224;
  static constexpr int COLUMNS = 5, ROWS = 2, CARD_H = 50, ROW_SPACE = 7, CARD_PITCH = 39;
  // The height is two cards of 50 and the gap of 7; five cards at a pitch of 39 fit into the
  // width.
  static constexpr int GRID_X = 17, GRID_Y = 77, GRID_W = 193, GRID_H = 107;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitIdeaSelect(); }
  void UpdateMode() override { UpdateIdeaSelect(); }
  void DrawMode(Graphics& g) override { DrawIdeaSelect(g); }

  Proposal& Project() const { return *apdat_->proposal_; }
  DevelopForm& Battle() const { return *apdat_->frmDevelop_; }
  IdeaData* Genre() const { return Project().GetGenre(); }
  // Either an idea's id or one of the CARD_TYPE_MEETING values; the index must lie within the
  // list.
  int CardAt(int index) const { return doubleIntAry_[0][index]; }
  /// Null for a meeting card.
  IdeaData* IdeaAt(int index) const {
    // Idea ids double as table indexes and have to stay below the meeting values, or an idea would
    // be taken for a meeting.
    return CardAt(index) < CARD_TYPE_MEETING_NORMAL ? dataMan_->ideaData_[CardAt(index)] : nullptr;
  }
  /// A listed idea without stock is the one that is lent when none is held.
  static bool IsUnlimited(const IdeaData& idea) { return idea.IsInfinity() || idea.GetNum() == 0; }

  // Set-up

  void InitIdeaSelect() {
    reactionFrame_ = NO_REACTION;
    const Array<int> team = Battle().GetStaffDataIdList();
    for (int& judge : judges_) {
      // Each judge is drawn independently, so one member may hold up several scores. The team must
      // not be empty.
      const int member = AppData::Random(team.Length());
      judge = team[member];
    }
    numMaxPages_ = 1;
    numMaxViewW_ = COLUMNS;
    numMaxViewH_ = ROWS;
    isListStale_ = false;
    RefreshIdeaList();
    const bool isContent = ideaType_ == IdeaData::TYPE_CONTENT;
    StartEvent(isContent ? EventIds::EV_FIRST_CONTENT_COMBINATION : EventIds::EV_FIRST_METHOD_COMBINATION);
  }

  void RefreshIdeaList() {
    Array<int> cards;
    for (const IdeaData* idea : ListChoosableIdeas(ideaType_)) cards.push_back(idea->id_);
    // Meetings are offered for contents only, and behind the ideas; the real one needs its menu
    // entry unlocked.
    if (ideaType_ == IdeaData::TYPE_CONTENT) {
      cards.push_back(CARD_TYPE_MEETING_NORMAL);
      if (apdat_->player_->CheckMenu(Player::MENU_REAL_MEETING)) cards.push_back(CARD_TYPE_MEETING_REAL);
    }
    // The length is read before the move below gives the cards away.
    numElements_ = numMaxElements_ = cards.Length();
    doubleIntAry_ = {std::move(cards)};
    RefreshCombinationScore();
  }

  /// The project keeps the scores of the idea that was under the cursor last.
  void RefreshCombinationScore() {
    IdeaData* const idea = IdeaAt(select_);
    if (!idea) return;
    // From here on the genre must be set, and for a method the content too, since both are
    // dereferenced.
    const int matching = GetMatchingScore(Genre(), idea);
    const int pair = Genre()->stability_ + idea->stability_;
    // The mean stability of what is combined: genre 40 and content 60 give 50; a method of 60 with
    // genre 40 and content 80 gives 60.
    const int stability = ideaType_ == IdeaData::TYPE_METHOD
                              ? (pair + Project().GetIdea(IdeaData::TYPE_CONTENT)->stability_) / 3
                              : pair / 2;
    // Whole matching grades count, and a genre boom of 1 adds nothing: grade 3 with boom 2 gives
    // (3 + 2 - 1) * 10 = 40.
    const int boom = (matching / MATCHING_SCORE_PER_GRADE + Genre()->GetBoom() - 1) * BOOM_SCORE_PER_LEVEL;
    Project().combinationScores_ = {matching, stability, boom};
  }

  // Update

  void UpdateIdeaSelect() {
    // Comes before the switch, so a yes starts the slide out within the same update.
    TakeAnswers();
    switch (processStep_) {
      case STEP_SLIDE_IN:
        Slide(COLUMN_W, 0, 80, STEP_CHOOSE);
        break;
      case STEP_CHOOSE:
        Choose();
        break;
      case STEP_SLIDE_OUT:
        Slide(0, -COLUMN_W, -80, STEP_FINISH);
        break;
      case STEP_FINISH:
        // Returns at once, because the form has been popped and must not open a sort menu any
        // more.
        return ApplyChoice();
    }
    PulseBadges();
    // Sorting would move another card under the cursor of a choice that is made.
    if (processStep_ <= STEP_CHOOSE && IsOnTop() && AppData::IsPushSoftLabel(AppData::SOFT_SORT)) {
      Push(form_ = CreateSortMenu(SORT_MEUE_TYPE_IDEA));
    }
  }

  void TakeAnswers() {
    // Emptying dialog_ makes sure that an answer is acted on once. It is handled before the
    // refresh and the sort, as TakeIdea reads the card at select_ and either of them could put
    // another one there.
    const Ref<SubForm> dialog = std::exchange(dialog_, nullptr);
    if (dialog && dialog->dialogId_ == DIALOG_USE_CARD && dialog->GetResult() == AppData::YES) TakeIdea();
    if (std::exchange(isListStale_, false)) RefreshIdeaList();
    const std::optional<int> order = TakeSortOrder();
    if (!order) return;
    SortIdeaList(doubleIntAry_, *order);
    // select_ keeps its number while the cards move, so it may now stand on another idea.
    RefreshCombinationScore();
  }

  void Slide(int from, int to, int edging, Step next) {
    // A press jumps to the last frame: x_ takes its final value and the step ends in this same
    // call. Left alone, a slide takes eleven calls, for frames 0 to 10.
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) slideFrame_ = SLIDE_FRAMES;
    x_ = Graph::Easing(from, to, SLIDE_FRAMES, slideFrame_, edging);
    if (++slideFrame_ <= SLIDE_FRAMES) return;
    // Both slides share the counter, so the second has to find it at 0.
    slideFrame_ = 0;
    processStep_ = next;
  }

  void Choose() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    const int before = select_;
    if (UpdateScrollPageList(CARD_H, ROW_SPACE) != 0) RefreshCombinationScore();
    // Advanced before the reset below, so a new card is first drawn with 0. The judges cheer from
    // 1 to 10, and then the reaction is switched off.
    if (reactionFrame_ != NO_REACTION && ++reactionFrame_ > REACTION_FRAMES) reactionFrame_ = NO_REACTION;
    if (select_ != before) reactionFrame_ = 0;
    Seb& coin = CommonSeb(RESCOM_SEB_COIN);
    // The coin spins only while the real meeting is under the cursor and is rewound otherwise, so
    // it starts from its first frame.
    CardAt(select_) == CARD_TYPE_MEETING_REAL ? coin.Frame() : coin.SetCurFrame(0);
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return;

    const IdeaData* const idea = IdeaAt(select_);
    if (!idea) return OpenMeeting(CardAt(select_) == CARD_TYPE_MEETING_REAL);
    // An unlimited idea is taken without a question; any other would lose a card from its stock.
    IsUnlimited(*idea) ? TakeIdea() : AskToUse(*idea);
  }

  void OpenMeeting(bool isReal) {
    const Player& company = *apdat_->player_;
    // Without room for another idea a press on a meeting card has no effect.
    if (company.GetIdeaFreeCapacity() <= 0) return;
    if (!isReal && company.GetMeetingPoint() < 1) {
      StartEvent(EventIds::EV_MEETING_POINT_NOT_ENOUGH);
    } else if (isReal && company.GetNumCoins() < Balance::MEETING_COIN_NUM) {
      // Too few coins lead to the form for getting some, while missing meeting points only bring
      // up an event.
      Push(New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE));
    } else {
      // Set ahead of the meeting, so the next TakeAnswers rebuilds the list with what it brought.
      isListStale_ = true;
      Push(CreateMeeting(isReal ? Meeting::TYPE_SPECIAL : Meeting::TYPE_NORMAL, false, Battle().GetTeamFloor(), false));
    }
  }

  void AskToUse(const IdeaData& idea) {
    // The last card gets a warning that it will be gone.
    const char* const question = idea.GetNum() == 1
                                     ? "<0>は、残り<1>枚です。\n使用すると、なくなりますが\nよろしいですか?"
                                     : "<0>は、残り<1>枚です。\n使用してよろしいですか?";
    // The tab separates the values for <0> and <1>: three cards of an idea A give "A\t3".
    Push(LT(question, idea.name_ + "\t" + std::to_string(idea.GetNum())), LT("はい\tいいえ"));
    // Must follow Push, which provides the dialog to be marked.
    dialog_->dialogId_ = DIALOG_USE_CARD;
  }

  // Needs an idea under the cursor, not a meeting. The stock is left alone until ApplyChoice, as
  // the cards remain visible during the slide.
  void TakeIdea() {
    Project().SetIdea(ideaType_, IdeaAt(select_));
    processStep_ = STEP_SLIDE_OUT;
  }

  void ApplyChoice() {
    const int ideaId = CardAt(select_);
    IdeaAt(select_)->Sub(1);  // now that no card shows its stock any more
    // One slot for each idea type; DrawIdeaCard compares with it to tag the card used last time.
    apdat_->save_->ints[AppData::SAVEI_LAST_GENRE + ideaType_] = ideaId;
    const Array<int> bonus = Battle().GetCombinationBonusParams(ideaType_);
    for (int param = 0; param < bonus.Length(); ++param) {
      // The position in the array is the parameter's number: a 5 at position 2 adds 5 to parameter
      // 2.
      Battle().AddParam(param, bonus[param]);
      Lib::Log("bonusparam " + std::to_string(param) + " = " + std::to_string(bonus[param]));
    }
    Battle().isIdeaSelected_ = true;  // before the save, or a reload would ask and pay once more
    Pop();
    Array<Ref<Staff>> staffs(REPORT_STAFFS);
    for (Ref<Staff>& staff : staffs) staff = Battle().GetStaffCloneRandom();
    // Pushed after Pop, so the report takes the place of this form instead of lying under it.
    Push(CreateCombinationReport(ideaId, Genre()->id_, std::move(staffs), bonus));
    // Last, so that the save holds the spent card, the bonus and the flag together.
    apdat_->AutoSave();
  }

  /// The cards show their pictures and their badges in turn.
  void PulseBadges() {
    // A cycle of 51 frames: the veil darkens from frame 20 to 25, stays until 45 and is gone again
    // at 50.
    constexpr int SHOW_FRAME = 20, HIDE_FRAME = 45, LAST_FRAME = 50, FADE_FRAMES = 5, DARKEST = 128;
    badgeAlpha_ = pulseFrame_ < HIDE_FRAME ? Graph::Easing(0, DARKEST, FADE_FRAMES, pulseFrame_ - SHOW_FRAME, 80)
                                           : Graph::Easing(DARKEST, 0, FADE_FRAMES, pulseFrame_ - HIDE_FRAME, 80);
    pulseFrame_ = (pulseFrame_ + 1) % (LAST_FRAME + 1);
  }

  // Drawing

  void DrawIdeaSelect(Graphics& g) {
    const ClipGuard column(g, (VIEW_W - COLUMN_W) / 2 - x_, 0, COLUMN_W, VIEW_H);
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_OVER, WINDOW_W, 229);
    // What follows moves with x_, which runs from 240 to 0 on the way in and from 0 to -240 on the
    // way out.
    g.SetOrigin(g.GetOriginX() + x_, g.GetOriginY());
    DrawCombination(g);
    DrawGrid(g);
    if (processStep_ == STEP_CHOOSE) DrawCursor(g);
    AppData::DrawInfoBar(g, -3, 193, 230, 39);
    if (const IdeaData* idea = IdeaAt(select_)) DrawDetails(g, *idea);
  }

  void DrawCombination(Graphics& g) {
    AppData::DrawInfoBar(g, -3, -3, 230, 74);
    g.FillRect(1, 1, 222, 65, AppData::Rgb(20, 43, 62));
    g.SetColor(AppData::DEF_COLOR_WHITE);
    const IdeaData* const idea = IdeaAt(select_);
    // A meeting combines with nothing, so an invitation replaces the cards and the score.
    if (!idea) {
      const bool isReal = CardAt(select_) == CARD_TYPE_MEETING_REAL;
      g.DrawText(LT(isReal ? "本格会議でアイデアをゲットしよう!" : "ミーティングでアイデアをゲットしよう!"), 2, 31, 220,
                 Graphics::ANCHOR_CENTER);
      return;
    }
    if (ideaType_ == IdeaData::TYPE_METHOD) {
      DrawNamedCard(g, *Genre(), 12, 56);
      apdat_->resCom_->DrawSeb(g, 43, 20, RESCOM_SEB_IDEA_CROSS);
      DrawNamedCard(g, *Project().GetIdea(IdeaData::TYPE_CONTENT), 70, 56);
      apdat_->resCom_->DrawSeb(g, 112, 20, RESCOM_SEB_IDEA_CROSS);
      DrawNamedCard(g, *idea, 148, 96);
    } else {
      DrawNamedCard(g, *Genre(), 49, 90);
      apdat_->resCom_->DrawSeb(g, 98, 21, RESCOM_SEB_IDEA_CROSS);
      DrawNamedCard(g, *idea, 142, 90);
    }
    DrawCombinationScore(g, IDEA_SELECT_STAFFS_SCORE_MATCHING, 179, 2);
  }

  static void DrawNamedCard(Graphics& g, const IdeaData& idea, int x, int nameWidth) {
    idea.Draw(g, x, 9);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    // A name wider than the frame makes the offset negative and so sticks out equally on both
    // sides.
    g.DrawTextBold(idea.name_, x + (IdeaData::IDEA_FRAME_WIDTH - nameWidth) / 2, 53, nameWidth, Graphics::BLACK,
                   Graphics::ANCHOR_CENTER);
  }

  /// A member of the team holds up a score of the idea under the cursor.
  void DrawCombinationScore(Graphics& g, Score type, int x, int y) {
    constexpr int CHEERING_FRAME = 4;
    ResourceManager& common = *apdat_->resCom_;
    Staff::DrawStaff(g, x + 36, y + 29, RESHUMAN_SEB_EIEIO_DOWN, judges_[type],
                     reactionFrame_ >= 1 ? CHEERING_FRAME : 0);
    common.DrawSeb(g, x, y, RESCOM_SEB_COMBINATION_SCORE_BOX);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawStringBold(LF("10,,"), LT(SCORE_NAMES[type]), x + 12, y - 2, AppData::Rgb(21, 41, 61),
                     Graphics::ANCHOR_CENTER);
    // Only the matching stays hidden until this combination has been found; stability and boom are
    // shown from the start.
    if (type == IDEA_SELECT_STAFFS_SCORE_MATCHING && !Genre()->CheckFindCombi(CardAt(select_))) {
      common.DrawSeb(g, x + 10, y + 11, RESCOM_SEB_QUESTION_MARK);
    } else {
      common.DrawSeb(g, x + 10, y + 11, RESCOM_SEB_GRADE, GradeOf(Project().combinationScores_[type]));
    }
  }

  // Part grades are dropped, and the clamp keeps the result a valid frame of the grade picture for
  // negative and very high scores.
  static int GradeOf(int score) { return std::clamp(score / MATCHING_SCORE_PER_GRADE, 0, MATCHING_GRADE_MAX); }

  Lib::Position PlaceOf(int index) const {
    // Index 7 is column 2 of row 1: x = 17 + 78 = 95 and y = 77 + 57 = 134, before the touch
    // scroll.
    return {GRID_X + CARD_PITCH * (index % COLUMNS), GRID_Y + (CARD_H + ROW_SPACE) * (index / COLUMNS) + touchScroll_};
  }

  void DrawGrid(Graphics& g) {
    constexpr int TAP_TWICE = TouchOption::FLAG_THROUGH | TouchOption::FLAG_MARKER;
    // During the slides a touch could move select_ away from the idea that was taken, so no areas
    // are registered then.
    const bool takesTouches = processStep_ == STEP_CHOOSE;
    AppData::DrawScrollBar(g, 211, 74, 5, 115, GetLinesNum(), ROWS, scrollValue_);
    const ClipGuard grid(g, 0, 73, WINDOW_W, 115);
    if (takesTouches) AddScrollListAreaTouch(g, GRID_X, GRID_Y, GRID_W, GRID_H);
    // A spare row on both sides covers a list dragged by part of a row: scrollValue_ 1 draws
    // indexes 0 to 19, if there are that many.
    const int end = std::min((scrollValue_ + ROWS + 1) * COLUMNS, numMaxElements_);
    for (int index = std::max(scrollValue_ - 1, 0) * COLUMNS; index < end; ++index) {
      const auto [x, y] = PlaceOf(index);
      if (IdeaData* idea = IdeaAt(index)) {
        DrawIdeaCard(g, *idea, x, y, index == select_);
      } else {
        // Turns the card value into 0 or 1, which relies on the real meeting being numbered
        // directly after the normal one.
        DrawMeetingCard(g, x, y, CardAt(index) - CARD_TYPE_MEETING_NORMAL);
      }
      if (takesTouches) AddScrollListTouch(g, x, y, 33, CARD_H, GRID_Y, GRID_H, index, TAP_TWICE);
    }
  }

  void DrawIdeaCard(Graphics& g, IdeaData& idea, int x, int y, bool isSelected) {
    // The selected card goes without the mini star, as DrawCursor shows its rank.
    idea.Draw(g, x, y, isSelected ? 0 : IdeaData::DRAW_FLAG_MINI_STAR);
    DrawIdeaStock(g, x, y, idea.GetNum(), IsUnlimited(idea));
    if (badgeAlpha_ > 0) DrawBadge(g, idea, x, y);
    if (idea.id_ == apdat_->save_->ints[AppData::SAVEI_LAST_GENRE + idea.type_]) DrawLastTimeTag(g, x - 4, y);
  }

  void DrawBadge(Graphics& g, IdeaData& idea, int x, int y) {
    Lib::FillRectAlpha(g, x, y, IdeaData::IDEA_FRAME_WIDTH, IdeaData::IDEA_FRAME_HEIGHT, Lib::BLACK, badgeAlpha_);
    // Twice the veil's alpha, so the badge is opaque when the veil is half dark; 2 * 128 is 256
    // and needs the cap.
    const int alpha = std::min(2 * badgeAlpha_, 255);
    const RenderModeGuard fade(g, Graphics::OP_ADD, alpha, 255 - alpha);
    if (Genre()->CheckFindCombi(idea.id_)) {
      // Worked out anew for each card, since the project's scores belong to the one under the
      // cursor alone.
      const int grade = GradeOf(GetMatchingScore(Genre(), &idea));
      apdat_->resCom_->DrawSebAnchor(g, x + 16, y + 23, RESCOM_SEB_GRADE, grade, CENTERED);
    } else {
      apdat_->resCom_->DrawSebAnchor(g, x + 16, y + 23, RESCOM_SEB_QUESTION_MARK, CENTERED);
    }
  }

  /// `meetingType` 0 costs a meeting point, 1 coins.
  void DrawMeetingCard(Graphics& g, int x, int y, int meetingType) {
    const Ref<Image>& card = apdat_->resCom_->img[RESCOM_IMG_MEETING_CARD];
    g.DrawImage(card, x, y);
    const bool costsPoint = meetingType == 0;
    AppData::DrawPickupNumber(g, x + 2, y + 6, costsPoint ? AppData::BADGE_MEETING_POINTS : AppData::BADGE_COIN_PRICE,
                              costsPoint);
    apdat_->resCom_->DrawSebAnchor(g, x + card->GetDesignWidth() / 2 - 1, y + 28, RESCOM_SEB_MEETING_CARD_STR,
                                   meetingType, Graphics::ANCHOR_CENTER);
  }

  void DrawCursor(Graphics& g) {
    const auto [x, y] = PlaceOf(select_);
    const IdeaData* const idea = IdeaAt(select_);
    {
      // Limited to this block: the frame is cut at the grid's edge, while the balloon below may
      // rise ten pixels above it.
      const ClipGuard grid(g, 0, 73, WINDOW_W, 115);
      DrawCursorRect(g, x - 3, y - 3, 37, 53);
      if (idea) AppData::DrawStar(g, x + 16, y + 37, idea->GetRank(), 0, Graphics::ANCHOR_CENTER);
    }
    if (!idea) return;
    const ClipGuard aboveGrid(g, 0, 63, WINDOW_W, 115);
    // The balloon bobs by one pixel, changing its height every ten frames.
    DrawIdeaStockBalloon(g, x + 15, y - 10 + frame_ / 10 % 2, idea->GetNum(), IsUnlimited(*idea));
  }

  void DrawDetails(Graphics& g, const IdeaData& idea) {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    // -1 stands for no attribute and must not reach the table of names.
    if (idea.dislikeAttribute_ != -1) {
      g.DrawString(LF("9,,+2"), LT("<0>が得意", LT(JobData::ATTRIBUTE_STRS[idea.dislikeAttribute_])), 2, 199);
    }
    DrawKnowHow(g, idea.GetKnowHow());
    DrawDifficulty(g, idea.GetRankingDifficulty());
    DrawCombinationScore(g, IDEA_SELECT_STAFFS_SCORE_STABILITY, 132, 200);
    DrawCombinationScore(g, IDEA_SELECT_STAFFS_SCORE_BOOM, 180, 200);
  }

  static void DrawKnowHow(Graphics& g, int knowHow) {
    const std::string label = LT("ﾉｳﾊｳ");
    if (AppData::IsEn()) {
      const FontGuard small(g, 10);
      g.DrawString(label, 2, 218);
      // The English label varies in width, so the number follows it; otherwise the number ends at
      // a fixed x of 56.
      AppData::DrawNumImage(g, knowHow, RESCOM_SEB_NUM_YELLOW_2, 8 + g.StringWidth(label), 217, Graphics::ANCHOR_LEFT);
    } else {
      g.DrawString(label, 2, 216);
      AppData::DrawNumImage(g, knowHow, RESCOM_SEB_NUM_YELLOW_2, 56, 217, Graphics::ANCHOR_RIGHT);
    }
  }

  void DrawDifficulty(Graphics& g, int difficulty) {
    const int width = AppData::DrawNumImage(g, difficulty, RESCOM_SEB_NUM_MINI, 129, 220, Graphics::ANCHOR_RIGHT);
    // The grade moves left as the number grows: a number 20 wide puts its right edge at 111.
    apdat_->resCom_->DrawSebAnchor(g, 131 - width, 211, RESCOM_SEB_GRADE, GetDifficultyGrade(difficulty),
                                   Graphics::ANCHOR_RIGHT);
    if (AppData::IsEn()) {
      const FontGuard small(g, 10);
      g.DrawString(LT("難度"), 115 - width, 218, Graphics::ANCHOR_RIGHT);
    } else {
      g.DrawString(LT("難度"), 70, 216);
    }
  }

  const int ideaType_;
  Step processStep_ = STEP_SLIDE_IN;
  int slideFrame_ = 0;
  std::array<int, IDEA_SELECT_STAFFS_SCORE_END> judges_{};  // StaffData ids of those who hold up the scores
  int reactionFrame_ = NO_REACTION;                         // since the cursor came to another card
  int pulseFrame_ = 0, badgeAlpha_ = 0;
  bool isListStale_ = false;  // a meeting may have brought new ideas
};

Ref<SubForm> SubFormFactories::CreateIdeaSelect(int ideaType) { return New<SubFormIdeaSelect>(ideaType); }

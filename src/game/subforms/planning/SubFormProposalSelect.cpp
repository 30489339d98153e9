/*
 * Shows the player's fresh plans, or those in stock, as a scrolling list and opens a menu for the
 * chosen one. Init copies the usable plans into proposals_, sorts them and draws a random
 * catchphrase for each row; later work goes by row number in that copy. Every update first settles
 * a closed menu, a closed dialog or a pending restart, and only then lets the rows slide in or the
 * player choose. A menu that reports a change makes the list build itself anew from the player's
 * data. Drawing feeds the width of the selected text back to the ticker.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/subforms/Screen.h"
#include "game/subforms/planning/PlanningBoxes.h"
#include "game/subforms/planning/ProposalCard.h"
#include "resources/ResCom.h"

/// The list of the staff's fresh plans, or of those in stock.
class SubFormProposalSelect final : public SubForm {
 public:
  explicit SubFormProposalSelect(bool stockOnly) : SubForm(TYPE_PROPOSAL_SELECT), stockOnly_(stockOnly) {}

  void SetTouchValue(int type, int value) override {
    SubForm::SetTouchValue(type, value);
    // A touch can move the selection without passing through Choose, so the text has to start over
    // here as well.
    if (GameView::TypeOf(type) == GameView::VALUE_SELECT) ticker_ = {};
  }

 private:
  static constexpr std::string_view APPEAL_WORDS[] = {"がｵｽｽﾒ",          "はどうでしょう", "を作りたい!",
                                                      "にしてみては?",   "です!!絶対",     "ですかねぇ・・・",
                                                      "はいかがですか!", "がｲｹﾙと思います"};
  static constexpr int PITCH_TALKS = 6;  // events from EV_PROPOSAL_SELECT1 on
  // Has to equal the value that SubFormProposalSelectMenu hands to Pop, because TakeMenuResult
  // compares the two.
  static constexpr int LIST_CHANGED = 1;
  static constexpr int VISIBLE_ROWS = 4, ROW_PITCH = PROPOSAL_BOX_H + 1, LIST_X = 4, LIST_Y = 31,
                       LIST_H = ROW_PITCH * VISIBLE_ROWS - 1;
  static constexpr int ROW_DELAY = 7, ROW_SLIDE_FRAMES = 10;

  /// The text of the selected row waits, runs out to the left and comes back from the right.
  struct Ticker {
    enum State { WAITING, RUNNING, RETURNING };
    static constexpr int WAIT_FRAMES = 20, RETURN_FRAMES = 6, RETURN_X = 92;

    // Moves the text one frame on. With a width of 40 it runs until shift is below -55, which is
    // -56 after 28 steps of 2, then jumps to 92 and eases back to 0. Each assignment of a whole
    // Ticker also sets width back to -1, and the text can't finish running before a draw has
    // measured it again.
    void Update() {
      ++frame;
      if (state == WAITING) {
        if (frame > WAIT_FRAMES) state = RUNNING;
      } else if (state == RUNNING) {
        shift -= 2;
        if (width >= 0 && shift < -(width + 15)) *this = {RETURNING, 0, RETURN_X};
      } else {
        shift = Graph::Easing(RETURN_X, 0, RETURN_FRAMES, frame, 80);
        if (frame >= RETURN_FRAMES) *this = {};
      }
    }

    State state = WAITING;
    int frame = 0, shift = 0;
    int width = -1;  // until the text is drawn
  };

  void InitMode() override { InitProposalSelect(true); }
  void UpdateMode() override { UpdateProposalSelect(); }
  void DrawMode(Graphics& g) override { DrawProposalSelect(g); }

  Player& Company() const { return *apdat_->player_; }
  // The player's own list, which other forms may change while this one is open. proposals_ is a
  // filtered and sorted copy, so positions in the two don't match.
  const FastVector<Ref<Proposal>>& Source() const {
    return stockOnly_ ? Company().proposalStock_ : Company().proposalList_;
  }
  int SlidingRows() const { return std::min(proposals_.Length(), VISIBLE_ROWS); }
  // The count that slideFrame_ must exceed before the player may choose: four rows give 7 * 4 + 10
  // = 38, an empty list 10.
  int SlideLength() const { return ROW_DELAY * SlidingRows() + ROW_SLIDE_FRAMES; }
  bool IsChoosing() const { return slideFrame_ > SlideLength(); }

  // Also runs again after a list has changed, then with exeStaffTalk false so that the planners
  // don't repeat their pitches. The cursor, scroll position and slide all start from zero.
  void InitProposalSelect(bool exeStaffTalk) {
    proposals_.clear();
    for (const Ref<Proposal>& proposal : Source()) {
      // A fresh plan is left out when its planner can't be found among the staff; a stocked plan
      // stays regardless.
      if (proposal->IsStock() || Company().GetStaffByUniqueId(proposal->staffUniqueId_)) proposals_.push_back(proposal);
    }
    AppData::SortProposalList(proposals_, apdat_->save_->ints[AppData::SAVEI_PROPOSAL_LIST_SORT_ORDER]);
    numElements_ = numMaxElements_ = proposals_.Length();
    numMaxViewW_ = 1;
    numMaxViewH_ = VISIBLE_ROWS;
    select_ = scrollValue_ = slideFrame_ = 0;
    cursorPos_ = {};
    ticker_ = {};
    startsOver_ = false;

    StartEvent(EventIds::EV_FIRST_PROPOSAL_SELECT);
    if (exeStaffTalk && !stockOnly_) LetPlannersSpeak();
    appealWords_.clear();
    // One entry for each row, since DrawRow reads this by row number. Repeats are possible, and
    // sorting later moves the plans but not the words.
    while (appealWords_.size() < proposals_.size()) {
      const int word = Lib::Random(std::ssize(APPEAL_WORDS));
      appealWords_.push_back(APPEAL_WORDS[word]);
    }
    if (stockOnly_) SetSoftLabel(AppData::SOFT_SORT, AppData::SOFT_MODORU);
  }

  // Two planners at most pitch their plans, and one plan always remains unpitched: three plans
  // give two speakers, two give one, and one or none gives silence. The pool is the unfiltered
  // source, so it is never smaller than proposals_ and can't run dry.
  void LetPlannersSpeak() const {
    const std::span<const Ref<Proposal>> planned = Source().Elements();
    Array<Ref<Proposal>> pool(planned.begin(), planned.end());
    for (int speakers = std::min(proposals_.Length() - 1, 2); speakers > 0; --speakers) {
      const int drawn = AppData::Random(pool.Length());
      const Ref<Proposal> proposal = pool[drawn];
      // Taken out so that the same plan can't be drawn twice. A draw whose planner is gone still
      // uses up a turn.
      pool.erase(pool.begin() + drawn);
      if (!Company().GetStaffByUniqueId(proposal->staffUniqueId_)) continue;
      const int talk = AppData::Random(PITCH_TALKS);
      dataMan_->eventData_[EventIds::EV_PROPOSAL_SELECT1 + talk]->StartEvent(
          TalkData::TYPE_STAFF, proposal->staffUniqueId_, proposal->GetName(Proposal::NAME_TYPE_PROPOSAL));
    }
  }

  // The early returns keep a closed menu or dialog from sharing an update with new input. An empty
  // fresh list leads straight to new planning, while an empty stock list stays open.
  void UpdateProposalSelect() {
    if (form_) return TakeMenuResult();
    if (dialog_) return TakeStartOverAnswer();
    if (startsOver_) return StartOver();
    if (proposals_.empty() && !stockOnly_) {
      apdat_->RemoveAllSubForms(false);
      return Company().Replan();
    }

    IsChoosing() ? Choose() : SlideIn();
    // Choose may just have pushed a menu, and then the soft keys must not act in the same update.
    if (!IsOnTop()) return;
    if (AppData::IsPushSoftLabel(AppData::SOFT_SORT)) return OpenMenu(CreateSortMenu(SORT_MEUE_TYPE_PROPOSAL));
    if (stockOnly_ && AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
    CommonSeb(RESCOM_SEB_NEW).Frame();
  }

  void OpenMenu(const Ref<SubForm>& menu) {
    form_ = menu;
    Push(menu);
  }

  void TakeMenuResult() {
    if (TypeOf(form_.get()) == TYPE_SORT_MENU) {
      if (const std::optional<int> order = TakeSortOrder()) {
        AppData::SortProposalList(proposals_, *order);
        ticker_ = {};
      }
      return;
    }
    // A list that was opened further up may have taken plans away, too.
    const auto isGone = [this](const Ref<Proposal>& proposal) { return !Source().Contains(proposal); };
    // form_ is cleared while its result is read, otherwise the next update would treat the same
    // menu as closed once more.
    const bool hasChanged = std::exchange(form_, nullptr)->GetResult() == LIST_CHANGED;
    if (!hasChanged && std::ranges::none_of(proposals_, isGone)) return;
    InitCommon();
    InitProposalSelect(false);
  }

  // The screen stays until the assistant has had her word.
  void TakeStartOverAnswer() {
    startsOver_ = std::exchange(dialog_, nullptr)->GetResult() == AppData::YES;
    if (startsOver_) StartEvent(EventIds::EV_REPLANNING);
  }

  // Runs one update after the yes at the earliest, because TakeStartOverAnswer only sets the flag
  // and starts the event.
  void StartOver() {
    apdat_->proposal_ = nullptr;
    Company().RemoveAllProposals();
    apdat_->RemoveAllSubForms(false);
    Company().StartPlanning();
    apdat_->ReserveAutoSave();
  }

  void SlideIn() {
    // Every tenth frame counts double, so ten frames advance the slide by 11. The select key jumps
    // past the end, and that press doesn't open a menu as Choose isn't called until the next
    // update.
    slideFrame_ += frame_ % 10 == 0 ? 2 : 1;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) slideFrame_ = SlideLength() + 1;
  }

  void Choose() {
    if (ScrollList(PROPOSAL_BOX_H, 1) & (Canvas::KEY_UP | Canvas::KEY_DOWN)) ticker_ = {};
    ticker_.Update();
    // The stock list can be empty, in which case select_ points at no plan.
    if (proposals_.empty() || !canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return;
    OpenMenu(CreateProposalSelectMenu(proposals_[select_], stockOnly_));
  }

  void DrawProposalSelect(Graphics& g) {
    constexpr int FOOT_Y = LIST_Y + LIST_H + 2;
    DrawPlanningBg(g);
    AppData::SetOffsetPosCenter(g, 240, 171);
    Lib::AddOriginY(g, -17);
    DrawPlanningTitle(g, LT("企画書の選択"), 120, -1);
    apdat_->resCom_->DrawSeb(g, 25, -3, RESCOM_SEB_PROPOSAL_ICON);
    apdat_->resCom_->DrawSeb(g, 184, -1, RESCOM_SEB_HARD, 1);
    AppData::DrawMiniStatus(g, 240);
    AppData::DrawScrollBar(g, 233, LIST_Y, 5, 177, GetLinesNum(), VISIBLE_ROWS, scrollValue_, scrollBarAlpha_);
    DrawRows(g);
    DrawAwardBox(g, LT("<0> 登録中", GetEnteredAwardName()), 47, FOOT_Y, 18);
    if (!stockOnly_) AppData::AddShortcut(g, AppData::SHORTCUT_AGAIN, 201, FOOT_Y - 3);
    if (!IsChoosing()) GameView::AddTouch(GameView::ID_DLGCMD);
  }

  int RowY(int row) const { return LIST_Y + ROW_PITCH * row + touchScroll_; }

  void DrawRows(Graphics& g) {
    const ClipGuard clip(g, -g.GetOriginX(), LIST_Y - 1, VIEW_W, LIST_H + 2);
    AddScrollListAreaTouch(g, LIST_X, LIST_Y, PROPOSAL_BOX_W, LIST_H);
    const int topRow = -touchScroll_ / ROW_PITCH;
    // One row more than fits is drawn, because a half-scrolled list shows parts of five rows.
    for (int row = topRow; row < std::min(topRow + VISIBLE_ROWS + 1, proposals_.Length()); ++row) DrawRow(g, row);
    if (IsChoosing() && !proposals_.empty())
      DrawCursorRect(g, LIST_X - 1, RowY(select_) - 1, PROPOSAL_BOX_W + 1, PROPOSAL_BOX_H + 1);
  }

  void DrawRow(Graphics& g, int row) {
    // Rows start 7 counts apart: row 0 at slideFrame_ 1, row 3 at 22, which ends at 32, before
    // choosing opens at 39. A fifth row that only peeks in doesn't slide.
    const int slide = Graph::Easing(VIEW_W, 0, ROW_SLIDE_FRAMES, slideFrame_ - 1 - ROW_DELAY * row, 80);
    const int x = LIST_X + (row < SlidingRows() ? slide : 0), y = RowY(row);
    const bool isSelected = row == select_;
    const std::string appealWord = LT(appealWords_[row]);
    const int textW = DrawProposalBox(g, x, y, *proposals_[row], frame_,
                                      {appealWord, isSelected ? ticker_.shift : 0, isSelected && IsChoosing()});
    // The ticker compares against this width in its next update.
    if (isSelected) ticker_.width = textW;
    DrawSpecialProposalMark(g, x, y, *proposals_[row], frame_);
    AddScrollListTouch(g, x, y, PROPOSAL_BOX_W, PROPOSAL_BOX_H, LIST_Y, LIST_H, row, TouchOption::FLAG_THROUGH);
  }

  const bool stockOnly_;
  Array<Ref<Proposal>> proposals_;
  Array<std::string_view> appealWords_;  // by row
  int slideFrame_ = 0;
  Ticker ticker_;
  bool startsOver_ = false;
};

Ref<SubForm> SubFormFactories::CreateProposalSelect(bool stockOnly) { return New<SubFormProposalSelect>(stockOnly); }

/*
 * Keeps a list of idea ids for each tab in doubleIntAry_, and draws the current one as a scrolling
 * grid of cards with the details of the selected idea below. InitIdeaList fills the lists.
 * SelectedIdea turns page_ and select_ into an idea for both updating and drawing, so both have to
 * cope with null. The marks for new ideas take two steps: selecting an idea sets newDelete_, and
 * leaving with the back key clears new_ where that was set.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/JobData.h"
#include "game/subforms/PagedSubForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/IdeaScores.h"
#include "game/subforms/widgets/IdeaStock.h"
#include "resources/ResCom.h"

/// The ideas that the company has found, in four tabs. Each opens its idea menu.
class SubFormIdeaList final : public PagedSubForm {
 public:
  SubFormIdeaList() : PagedSubForm(TYPE_IDEA_LIST) {}

  void SetTouchValue(int type, int value) override {
    // The base class takes the value first, so the redraw already shows the new selection.
    PagedSubForm::SetTouchValue(type, value);
    if (GameView::TypeOf(type) == GameView::VALUE_SELECT) formMan_->DrawAllForms();
  }

 private:
  static constexpr int TABS_NUM = 4;
  static constexpr std::array<std::string_view, TABS_NUM> IDEA_SELECT_BOX_STR{"すべて", "ジャンル", "ｹﾞｰﾑ内容",
                                                                              "開発手法"};
  static constexpr std::array<int, TABS_NUM> TAB_IDEA_TYPES{IdeaData::TYPE_ALL, IdeaData::TYPE_GENRE,
                                                            IdeaData::TYPE_CONTENT, IdeaData::TYPE_METHOD};

  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int WINDOW_W = 224, COLUMNS = 5, ROWS = 2;
  static constexpr int GRID_X = 17, GRID_Y = 42, COLUMN_PITCH = 39, ROW_H = 50, ROW_SPACE = 7;
  // Two rows of 50 with a gap of 7 between them: 2 * 57 - 7 = 107.
  static constexpr int ROW_PITCH = ROW_H + ROW_SPACE, GRID_H = ROWS * ROW_PITCH - ROW_SPACE;
  static constexpr int CARD_W = 33, CARD_H = 49, CLIP_H = ROWS * ROW_PITCH + 1;

  void InitMode() override { InitIdeaList(); }
  void UpdateMode() override { UpdateIdeaList(); }
  void DrawMode(Graphics& g) override { DrawIdeaList(g); }

  /// Null on an empty tab.
  IdeaData* SelectedIdea() const {
    const Array<int>& ids = doubleIntAry_[page_];
    // The id doubles as the index into ideaData_. The length check covers an empty tab as well as
    // a select_ beyond the end.
    return Lib::CheckLength(ids, select_) ? dataMan_->ideaData_[ids[select_]] : nullptr;
  }

  Array<IdeaData*> FoundIdeas(int type) const { return apdat_->GetIdeaList(type, false, false, true); }

  void InitIdeaList() {
    KeepOneGenreActive();
    // Starts a new visit: nothing has been looked at yet.
    for (IdeaData* idea : dataMan_->ideaData_) idea->newDelete_ = false;
    doubleIntAry_.assign(TABS_NUM, {});
    for (int tab = 0; tab < TABS_NUM; ++tab) {
      const Array<IdeaData*> ideas = FoundIdeas(TAB_IDEA_TYPES[tab]);
      for (const IdeaData* idea : ideas) doubleIntAry_[tab].push_back(idea->id_);
      // Worked out here alone, so a tab keeps its mark while the player looks through the new
      // ideas.
      tabHasNew_[tab] = std::ranges::any_of(ideas, &IdeaData::new_);
    }
    numMaxPages_ = TABS_NUM;
    numMaxViewW_ = COLUMNS;
    numMaxViewH_ = ROWS;
    numElements_ = numMaxElements_ = doubleIntAry_[page_].Length();
    StartEvent(EventIds::EV_FIRST_IDEA_LIST_SELECT);
  }

  /// Planning needs a genre that never runs out.
  void KeepOneGenreActive() {
    Array<IdeaData*> genres = FoundIdeas(IdeaData::TYPE_GENRE);
    std::erase_if(genres, [](const IdeaData* genre) { return !genre->IsInfinity(); });
    // Acts only when no infinite genre is active, and then switches on the first one listed.
    // Without any infinite genre nothing changes.
    if (!genres.empty() && std::ranges::none_of(genres, &IdeaData::active_)) genres[0]->active_ = true;
  }

  void UpdateIdeaList() {
    // The lists of all tabs are handed over for sorting, not just the one in view.
    if (const std::optional<int> order = TakeSortOrder()) SortIdeaList(doubleIntAry_, *order);
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    CommonSeb(RESCOM_SEB_NEW).Frame();
    if (UpdateScrollPageList(ROW_H, ROW_SPACE) != 0) formMan_->DrawAllForms();
    // Read after the scrolling update, which can move the selection or change the page.
    IdeaData* idea = SelectedIdea();
    // new_ stays set for now, so the card keeps its mark until the player leaves.
    if (idea) idea->newDelete_ = true;

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (!idea) return;
      Push(SubForm::CreateIdeaMenu(idea));
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_SORT)) {
      form_ = CreateSortMenu(SORT_MEUE_TYPE_IDEA);
      Push(form_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      ClearSeenMarks();
      Pop();
    }
  }

  void ClearSeenMarks() {
    for (IdeaData* idea : dataMan_->ideaData_) {
      // Ideas that were never selected keep their mark for the next visit.
      if (idea->newDelete_) idea->new_ = false;
    }
  }

  void DrawIdeaList(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, WINDOW_W, 196);
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    for (int tab = 0; tab < TABS_NUM; ++tab) DrawTab(g, tab, 1 + 55 * tab);
    DrawPageArrows(g, 1, 220, 12);

    AppData::DrawScrollBar(g, 212, 39, 5, CLIP_H, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
    DrawCards(g);
    const IdeaData* idea = SelectedIdea();
    if (idea) DrawSelection(g, *idea);

    AppData::DrawInfoBar(g, -3, 158, 230, 39);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    idea ? DrawDetails(g, *idea) : Lib::DrawString2(g, LT("アイデアはありません"), -3, 158, 230, 39, CENTERED);
  }

  void DrawTab(Graphics& g, int tab, int x) {
    const bool isCurrent = tab == page_;
    const Sprite size = CommonSeb(RESCOM_SEB_IDEA_TAB).GetSprite(0, 0);
    apdat_->resCom_->DrawSeb(g, x, 1, RESCOM_SEB_IDEA_TAB, isCurrent ? 1 : 0);
    TextLayout::Draw(g, LT(IDEA_SELECT_BOX_STR[tab]), x + 2, isCurrent ? 2 : 3, size.W - 4, size.H - 4,
                     isCurrent ? AppData::DEF_COLOR_GRAY5 : AppData::DEF_COLOR_PALE_BLUE2, 0, CENTERED);
    AppData::DrawNumImage(g, doubleIntAry_[tab].Length(), RESCOM_SEB_NUM_MINI, x + 54, 27, Graphics::ANCHOR_RIGHT);
    if (tabHasNew_[tab]) CommonSeb(RESCOM_SEB_NEW).Draw(g, x + 2, -1);
    GameView::AddTouch(g, GameView::ID_OVER, x, 1, 57, 32, GameView::VALUE_PAGE | tab,
                       TouchOption::Create().Margin(0, 0, 0, 30));
  }

  static int CardX(int index) { return GRID_X + COLUMN_PITCH * (index % COLUMNS); }
  // Rows are counted from the top of the whole list, so touchScroll_ has to carry all of the
  // scrolling. Index 7 is column 2 of row 1: x = 17 + 2 * 39 = 95, and y = 42 + 57 = 99 before
  // scrolling.
  int CardY(int index) const { return GRID_Y + ROW_PITCH * (index / COLUMNS) + touchScroll_; }

  void DrawCards(Graphics& g) {
    const ClipGuard clip(g, 0, 38, WINDOW_W, CLIP_H);
    AddScrollListAreaTouch(g, GRID_X, GRID_Y, 193, GRID_H);
    const Array<int>& ids = doubleIntAry_[page_];
    // One row more than fits is drawn at each end, for cards partly in view during a scroll. With
    // scrollValue_ 3 that is rows 2 to 5, indexes 10 to 29, if there are so many.
    const int end = std::min((scrollValue_ + ROWS + 1) * COLUMNS, ids.Length());
    for (int index = std::max(scrollValue_ - 1, 0) * COLUMNS; index < end; ++index) {
      DrawCard(g, *dataMan_->ideaData_[ids[index]], CardX(index), CardY(index), index == select_);
      AddScrollListTouch(g, CardX(index), CardY(index), CARD_W, ROW_H, GRID_Y, GRID_H, index);
    }
  }

  void DrawCard(Graphics& g, const IdeaData& idea, int x, int y, bool isSelected) {
    idea.Draw(g, x, y);
    // DrawSelection gives the selected card its own star instead.
    if (!isSelected) DrawItemMiniStar(g, x + 2, y + 40, idea.GetRank());
    if (idea.type_ == IdeaData::TYPE_GENRE && idea.clear_) CommonSeb(RESCOM_SEB_CLEAR_STAR).Draw(g, x + 2, y + 2);
    DrawIdeaStock(g, x, y, idea.num_, idea.IsInfinity());
    // Shaded when switched off, or when a finite stock is at 0; num_ does not count for an
    // infinite idea.
    if (!idea.active_ || (!idea.IsInfinity() && idea.num_ == 0)) Lib::FillRectAlpha(g, x, y, CARD_W, CARD_H);
    if (idea.new_) CommonSeb(RESCOM_SEB_NEW).Draw(g, x - 3, y - 1);
  }

  void DrawSelection(Graphics& g, const IdeaData& idea) {
    const int x = CardX(select_), y = CardY(select_);
    {
      // The block ends this clip before the next begins. The balloon is placed 10 above the card,
      // at 32 for the top row, and would be cut off by a clip that starts at 38.
      const ClipGuard clip(g, 0, 38, WINDOW_W, CLIP_H);
      DrawCursorRect(g, x - 3, y - 3, 37, 53);
      AppData::DrawStar(g, x + 16, y + 37, idea.GetRank(), 0, Graphics::ANCHOR_CENTER);
    }
    const ClipGuard clip(g, 0, 28, WINDOW_W, CLIP_H);
    DrawIdeaStockBalloon(g, x + 15, y - 10 + frame_ / 10 % 2, idea.num_, idea.IsInfinity());
  }

  void DrawDetails(Graphics& g, const IdeaData& idea) {
    constexpr int TEXT_W = 138;
    AppData::DrawStar(g, 0, 149, idea.GetRank());
    g.SetColor(255, 246, 155);
    g.DrawTextBold(idea.name_, 9, 164, TEXT_W - 2, AppData::Rgb(253, 143, 0));

    g.SetColor(AppData::DEF_COLOR_WHITE);
    // -1 stands for no attribute and must not reach the table as an index.
    if (idea.dislikeAttribute_ != -1) {
      const std::string text = LT("<0>が得意", LT(JobData::ATTRIBUTE_STRS[idea.dislikeAttribute_]));
      g.DrawText(text, 9, AppData::IsEn() ? 192 : 193, TEXT_W - 2, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_BOTTOM);
    }
    g.DrawText(LT("ﾉｳﾊｳ"), 147, 164, 44);
    AppData::DrawNumImage(g, idea.knowHow_, RESCOM_SEB_NUM_YELLOW_2, 213, 164, Graphics::ANCHOR_RIGHT);
    const int difficulty = idea.GetRankingDifficulty();
    g.DrawText(LT("難度"), 147, 181, 44);
    apdat_->resCom_->DrawSeb(g, 194, 181, RESCOM_SEB_GRADE, GetDifficultyGrade(difficulty));
    AppData::DrawNumImage(g, difficulty, RESCOM_SEB_NUM_MINI, 204, 185, Graphics::ANCHOR_LEFT);

    if (idea.type_ == IdeaData::TYPE_GENRE && idea.bestRank_ > 0 && idea.clear_) {
      DrawBottomTextBox(g, LT("最高 <0>位", idea.bestRank_), 197, WINDOW_W, AppData::DEF_COLOR_BLACK);
    }
  }

  std::array<bool, TABS_NUM> tabHasNew_{};
};

Ref<SubForm> NewSubFormIdeaList() { return New<SubFormIdeaList>(); }

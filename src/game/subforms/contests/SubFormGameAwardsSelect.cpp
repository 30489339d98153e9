/*
 * Lists the awards already found in a scrolling grid and lets the player choose the one to
 * register for. Initialisation collects them and puts the cursor on the current award; the
 * scrolling fields of the base class then decide which rows show. Choosing opens a question that
 * is kept in form_, and a later update reads its result: a registration closes the list too,
 * anything else leaves it open. Below the grid, the details weigh the selected award against the
 * player's genres and newest titles.
 */
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/contests/Awards.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

/// The awards that the company knows of. It registers for one of them, which judges its next four titles.
class SubFormGameAwardsSelect final : public SubForm {
 public:
  SubFormGameAwardsSelect() : SubForm(TYPE_GAME_AWARDS_SELECT) {}

  void SetTouchValue(int type, int value) override {
    SubForm::SetTouchValue(type, value);
    if (GameView::TypeOf(type) != GameView::VALUE_SELECT) return;
    isFirstFrameDarken_ = true;
    formMan_->DrawAllForms();
  }

 private:
  static constexpr int CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;
  static constexpr int WINDOW_W = 224, COLUMNS = 3, ROWS = 2, CELL_W = 62, CELL_H = 55, GAP = 4;
  // The pitch is 55 + 4 = 59. Two rows with their gap take 114 of the 115 pixels.
  static constexpr int GRID_Y = 40, GRID_H = 115, ROW_PITCH = CELL_H + GAP;
  // Outer border, inner border, fill
  static constexpr std::array<int, 3> NEW_LABEL_COLORS{AppData::Rgb(31, 204, 34), AppData::Rgb(103, 218, 104),
                                                       AppData::Rgb(20, 135, 40)};
  static constexpr std::array<int, 3> CURRENT_LABEL_COLORS{AppData::Rgb(34, 116, 188), AppData::Rgb(75, 185, 251),
                                                           AppData::Rgb(23, 132, 255)};

  void InitMode() override { InitGameAwardsSelect(); }
  void UpdateMode() override { UpdateGameAwardsSelect(); }
  void DrawMode(Graphics& g) override { DrawGameAwardsSelect(g); }

  static int CellX(int index) { return 12 + (CELL_W + GAP) * (index % COLUMNS); }
  // The scroll offset goes negative as the list moves down, which pulls the grid up. Index 4 is
  // column 1 of row 1, at y 40 + 59 = 99 before scrolling.
  int CellY(int index) const { return GRID_Y + ROW_PITCH * (index / COLUMNS) + touchScroll_; }
  /// Null when the award judges all genres.
  IdeaData* GetJudgedGenre(const AwardData& award) const {
    return award.reviewGenre_ == -1 ? nullptr : dataMan_->ideaData_[award.reviewGenre_];
  }

  void InitGameAwardsSelect() {
    awards_.clear();
    for (AwardData* award : dataMan_->awardData_) {
      if (award->find_) awards_.push_back(award);
    }
    numMaxViewW_ = COLUMNS;
    numMaxViewH_ = ROWS;
    numElements_ = numMaxElements_ = awards_.Length();
    const auto current = std::ranges::find(awards_, &CurrentAward());
    // Skipped when the current award is not among those found; the cursor then stays where it was.
    if (current != awards_.end()) PlaceCursor(static_cast<int>(current - awards_.begin()));
    Lib::Log("select_ = " + std::to_string(select_));
    Lib::Log("cursorPos_.x = " + std::to_string(cursorPos_.x));
    Lib::Log("cursorPos_.y = " + std::to_string(cursorPos_.y));
    Lib::Log("scrollValue_2 = " + std::to_string(scrollValue_));
    heldGenres_ = apdat_->GetIdeaList(IdeaData::TYPE_GENRE, false);
  }

  /// Its row becomes the lower one of the two in view.
  void PlaceCursor(int index) {
    listBoxHeight_ = CELL_H;
    space_ = GAP;
    select_ = index;
    cursorPos_.x = index % COLUMNS;
    cursorPos_.y = index / COLUMNS;
    // Index 7 is column 1 of row 2, so the scroll is 2 - 2 + 1 = 1 and touchScroll_ becomes -59.
    // Row 0 would give -1, so the floor of 0 leaves the list at the top.
    scrollValue_ = std::max(cursorPos_.y - ROWS + 1, 0);
    touchScroll_ = -scrollValue_ * ROW_PITCH;
    Lib::Log("scrollValue_1 = " + std::to_string(scrollValue_));
    UpdateScrollList();
  }

  void UpdateGameAwardsSelect() {
    // Takes the question out of form_, so its result is looked at only once. A declined question
    // falls through to the normal input below.
    const Ref<MyFormBase> question = std::exchange(form_, nullptr);
    if (question && question->GetResult() == AWARD_REGISTERED) {
      Pop();
      return;
    }
    if (ScrollList(CELL_H, GAP) != 0) formMan_->DrawAllForms();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (Lib::CheckLength(awards_, select_)) Choose(*awards_[select_]);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void Choose(AwardData& award) {
    // An award for one genre first starts an event that names it; an award for all genres goes
    // straight to the question.
    if (const IdeaData* genre = GetJudgedGenre(award)) StartEvent(EventIds::EV_GENRE_AWARDS_SELECT, genre->name_);
    form_ = CreateGameAwardsRegister(&award, apdat_->player_->GetRoom(0));
    Push(form_);
  }

  void DrawGameAwardsSelect(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, WINDOW_W, 194);
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    const std::string position = std::to_string(select_ + 1) + "\t" + std::to_string(awards_.Length());
    g.DrawString(LT("ゲーム大賞への登録 <0>/<1>", position), WINDOW_W / 2, 16, CENTER | Graphics::ANCHOR_MIDDLE,
                 AppData::DEF_COLOR_WHITE);
    AppData::DrawScrollBar(g, 211, GRID_Y, 5, GRID_H, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
    AppData::DrawInfoBar(g, -3, 158, 230, 39);
    // With an empty list the window and bars stand alone, and the calls below can rely on a valid
    // selection.
    if (!Lib::CheckLength(awards_, select_)) return;
    DrawGrid(g);
    DrawDetails(g, *awards_[select_]);
  }

  void DrawGrid(Graphics& g) {
    // All awards are drawn, and the clip hides the rows scrolled out of view. It begins 3 pixels
    // above the grid, which leaves room for the cursor frame, as that starts 2 pixels above its
    // cell.
    const ClipGuard clip(g, 0, 37, WINDOW_W, 120);
    AddScrollListAreaTouch(g, 0, GRID_Y, WINDOW_W, GRID_H);
    for (int index = 0; index < awards_.Length(); ++index) {
      DrawCell(g, CellX(index), CellY(index), *awards_[index]);
      AddScrollListTouch(g, CellX(index), CellY(index), CELL_W, CELL_H, GRID_Y, GRID_H, index,
                         TouchOption::FLAG_THROUGH | TouchOption::FLAG_MARKER);
    }
    DrawCursorRect(g, CellX(select_) - 2, CellY(select_) - 2, CELL_W + 3, CELL_H + 3);
  }

  void DrawCell(Graphics& g, int x, int y, const AwardData& award) {
    const OriginGuard origin(g, x, y);
    g.DrawRect2(0, 0, CELL_W, CELL_H, AppData::Rgb(20, 111, 197));
    g.DrawRect2(1, 1, CELL_W - 2, CELL_H - 2, AppData::Rgb(16, 95, 151));
    const bool isNew = !award.isChallenged;
    apdat_->resCom_->DrawSeb(g, 2, 2, RESCOM_SEB_AWARD_BUILDING, isNew ? 1 : 0);
    isNew ? DrawLabel(g, LT("未挑戦"), 19, 50, NEW_LABEL_COLORS) : DrawAchievements(g, award);

    // Whole hundreds: a difficulty of 1250 shows as 12. The width that comes back puts the sign to
    // the left of the digits, however many there are.
    const int width = AppData::DrawNumImage(g, award.GetDifficulty() / 100, RESCOM_SEB_NUM_MINI, 58, 44, RIGHT);
    CommonSeb(RESCOM_SEB_LV).DrawAnchor(g, 57 - width, 43, RIGHT);
  }

  void DrawAchievements(Graphics& g, const AwardData& award) {
    ResourceManager& common = *apdat_->resCom_;
    for (int place = 0; place < AWARD_PLACES; ++place) {
      // Numbers 0 to 2 are the special awards, as RecordWin in the ceremony counts them.
      if (award.CheckExtraPrize(place)) common.DrawSeb(g, 14 + 13 * place, 13, RESCOM_SEB_AWARD_EXTRA_PRIZE);
    }
    const int bestRank = award.GetBestRank();
    if (bestRank != -1) common.DrawSeb(g, 23, 25, RESCOM_SEB_ICON_TROPHY, AwardMedalFrame(bestRank));
    if (award.clear_) common.DrawSeb(g, 3, 38, RESCOM_SEB_AWARD_CLEAR);
    if (&award == &CurrentAward()) DrawLabel(g, LT("現在"), -2, 36, CURRENT_LABEL_COLORS);
  }

  static void DrawLabel(Graphics& g, std::string_view text, int y, int width, const std::array<int, 3>& colors) {
    constexpr int HEIGHT = 16;
    DrawBox2(g, (CELL_W - width) / 2, y, width, HEIGHT, colors);
    g.DrawString(text, CELL_W / 2, y + HEIGHT / 2, CENTER | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_WHITE);
  }

  void DrawDetails(Graphics& g, const AwardData& award) {
    constexpr int NAME_X = 26;
    Seb& money = CommonSeb(RESCOM_SEB_ROLL_MONEY);
    // Laid out from the right: the prize sets the place of the icon, the icon that of the label,
    // and the name gets the rest. With moneyX at 150 and a label 20 wide, the name has 150 - 20 -
    // 6 - 26 = 98 pixels.
    const int prizeWidth = AppData::DrawCommaNumImage(g, award.GetPrize(), 218, 165, RIGHT);
    const int moneyX = 216 - prizeWidth - money.GetSprite(0, 0).W;
    money.Draw(g, moneyX, 163, 0, Seb::ALL_LAYERS);
    const std::string label = LT("賞金");
    g.DrawString(label, moneyX - 2, 164, RIGHT, AppData::DEF_COLOR_WHITE);
    g.SetColor(250, 254, 111);
    g.DrawText(award.name_, NAME_X, 164, moneyX - g.StringWidth(label) - 6 - NAME_X);

    const IdeaData* genre = GetJudgedGenre(award);
    // An award for all genres has a null genre and so cannot be missing one. When the genre is
    // missing, a warning takes the place of the chances.
    const bool isMissing = genre && std::ranges::count(heldGenres_, genre) == 0;
    g.DrawString(LT("審査ｼﾞｬﾝﾙ"), 83, 179, CENTER, AppData::DEF_COLOR_WHITE);
    g.DrawString(genre ? genre->name_ : LT("全て"), 151, 179, CENTER,
                 isMissing ? AppData::DEF_COLOR_RED : AppData::DEF_COLOR_WHITE);
    isMissing ? DrawBottomTextBox(g, LT("ｼﾞｬﾝﾙｱｲﾃﾞｱをもっていません"), 199, WINDOW_W, AppData::DEF_COLOR_RED)
              : DrawChances(g, award);
  }

  /// The grand prize goes by the sum of a title's values.
  void DrawChances(Graphics& g, const AwardData& award) const {
    const std::string values =
        StringUtil::Join("\t", AppData::CommaSeparate(award.GetEntryScore()),
                         AppData::CommaSeparate(award.GetSureScore()), AppData::CommaSeparate(GetBestOfLatest(award)));
    DrawBottomBox(g, LT("数字の合計<0>で、もしかして。\n<1>で確実! 最近の4作は最高<2>。", values), -3, 199, 230, 34);
  }

  /// Of the titles that the last ceremony judged.
  int GetBestOfLatest(const AwardData& award) const {
    const FastVector<Ref<GameRecord>>& games = apdat_->player_->gameRecordList_;
    int best = 0;
    for (int i = 0; i < std::min<int>(games.Size(), Balance::GAMES_PER_AWARDS); ++i) {
      const Ref<GameRecord>& game = games.ElementAt(i);
      // Titles of a genre that this award does not judge are passed over, so the result is 0 when
      // none fits or none exists.
      if (award.Judges(game->genreId_)) best = std::max(best, Player::GetGameScore(game, -1));
    }
    return best;
  }

  Array<AwardData*> awards_;
  Array<IdeaData*> heldGenres_;
};

Ref<SubForm> NewSubFormGameAwardsSelect() { return New<SubFormGameAwardsSelect>(); }

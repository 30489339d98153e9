/*
 * Presents the released titles as a scrolling list with two pages per row, results or parameters.
 * The mode decides what a press on a row does: it opens the detail page, or it checks the title
 * and asks whether to run it in the slot `focus_`. That question is answered over two updates:
 * Choose pushes it, and a later update finds it in dialog_ and calls Publish on yes. Scrolling,
 * selection and touch share the base class's select_, scrollValue_ and touchScroll_, which the
 * draw methods read to place the rows.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/sales/SaleDrawing.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

/// The released titles, newest first: to look through, or to choose one for the publishing slot `focus_`.
class SubFormReleasedGameList final : public SubForm {
 public:
  // focus_ is a base class member and so is set in the body; only Publish reads it here, as the
  // slot to fill.
  SubFormReleasedGameList(int mode, int slot, bool isAuto)
      : SubForm(TYPE_RELEASED_GAME_LIST), mode_(mode), isAuto_(isAuto) {
    focus_ = slot;
  }

 private:
  // PAGE_END is no page but their count, used to wrap around in the update.
  enum Page { PAGE_RESULTS, PAGE_PARAMS, PAGE_END };

  static constexpr int LEFT = Graphics::ANCHOR_LEFT, CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;
  static constexpr int WINDOW_W = 224, ROWS = 3, ROW_X = 9, ROW_W = 196, ROW_H = 50, ROW_PITCH = 51;
  // The last row needs no gap below it: 3 * 51 - 1 = 152, which is three rows of 50 and two gaps
  // of 1.
  static constexpr int LIST_Y = 38, LIST_H = ROWS * ROW_PITCH - 1;

  void InitMode() override { InitReleasedGameList(); }
  void UpdateMode() override { UpdateReleasedGameList(); }
  void DrawMode(Graphics& g) override { DrawReleasedGameList(g); }
  // While choosing, the list covers each lower form except the develop main menu; while browsing
  // it covers none.
  bool Covers(const SubForm& lower) const override { return IsChoosing() && lower.type_ != TYPE_DEVELOP_MAIN_MENU; }

  bool IsChoosing() const { return mode_ == RELEASED_GAME_LIST_MODE_PUBLISH; }

  void InitReleasedGameList() {
    games_ = apdat_->player_->gameRecordList_.ToArray();
    games_.resize(std::min(games_.Length(), Player::GAME_RECORD_MAX));
    numMaxViewW_ = 1;
    numMaxViewH_ = ROWS;
    // The base class scrolls by these counts, so they have to match games_ after it has been cut.
    numElements_ = numMaxElements_ = games_.Length();
    page_ = PAGE_RESULTS;
    const int greeting = IsChoosing() ? EventIds::EV_PUBLISH_GAME_CHANGE_SELECT : EventIds::EV_FIRST_GAME_LIST_SELECT;
    StartEvent(greeting);
  }

  void UpdateReleasedGameList() {
    // While the missed report opens, dialog_ is left untouched, so the answer is still there for a
    // later update.
    if (dialog_ && apdat_->player_->OpenMissedPublishGameReport()) return;  // the answer waits
    // Taking the question out of dialog_ makes sure that one answer is acted on once. After a no,
    // or when Publish fails, the update goes on with normal input.
    const Ref<SubForm> question = std::exchange(dialog_, nullptr);
    if (question && question->GetResult() == AppData::YES && Publish()) return;
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    ScrollList(ROW_H, ROW_PITCH - ROW_H);

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      // The check matters for an empty list, where select_ points at nothing and the press is
      // ignored.
      if (Lib::CheckLength(games_, select_)) Choose(games_[select_]);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_CHANGE)) {
      page_ = (page_ + 1) % PAGE_END;
    }
  }

  // The refusals come before the question, so only a publishable title that isn't already running
  // can reach Publish. Nothing changes here; the answer is handled in a later update.
  void Choose(const Ref<GameRecord>& game) {
    if (!IsChoosing()) {
      Push(CreateReleasedGameDetail(select_));
    } else if (!game->IsPublishable()) {
      Push(LT("このゲームは運営できません。"));
    } else if (apdat_->player_->IsPublishing(game)) {
      Push(LT("このゲームは\n既に公開されています。"));
    } else {
      Push(LT("<co=0066CC><0></co>を運営しますか", game->GetName()), LT("はい\tいいえ"));
    }
  }

  bool Publish() {
    // select_ still marks the title that was asked about. If the change is refused, the forms stay
    // open and nothing is saved.
    if (!apdat_->player_->ChangePublishGame(focus_, games_[select_])) return false;
    AppData::PopForms(2);  // with the slot's menu
    // Comes after the change, so that the save includes it; on the way from a release no save is
    // made here.
    if (!isAuto_) apdat_->AutoSave();
    StartEvent(EventIds::EV_PUBLISH_AFTER_AUTO_SELECT);
    return true;
  }

  void DrawReleasedGameList(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, WINDOW_W, 194);
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    // The tab separates the arguments of the text: <0> is the number of all released titles, <1>
    // the limit of the list.
    const std::string counts =
        std::to_string(apdat_->save_->ints[AppData::SAVEI_GAMES_NUM]) + "\t" + std::to_string(Player::GAME_RECORD_MAX);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("公開済みのゲーム  全<0>作\n<co=99d8ef>最近の<1>作まで表示</co>", counts), -3, -3, 230, 39,
                     CENTER | Graphics::ANCHOR_MIDDLE, 5);
    AppData::DrawScrollBar(g, 209, LIST_Y, 5, LIST_H + 1, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);

    // Two pixels of room above and below let the cursor frame, which sticks out over its row, show
    // at the edges of the list.
    const ClipGuard clip(g, 0, LIST_Y - 2, WINDOW_W, LIST_H + 4);
    AddScrollListAreaTouch(g, ROW_X, LIST_Y, ROW_W, LIST_H);
    // One row above and two below the visible three are drawn as well, so that no gap opens while
    // the list moves. With scrollValue_ 4 that gives rows 3 to 8, less at the end of the list.
    const int end = std::min(scrollValue_ + ROWS + 2, games_.Length());
    for (int index = std::max(scrollValue_ - 1, 0); index < end; ++index) DrawRow(g, index);
  }

  void DrawRow(Graphics& g, int index) {
    // scrollValue_ isn't subtracted here, so touchScroll_ has to carry the whole scroll distance:
    // row 4 stands at the top of the list when it is -204.
    const int y = LIST_Y + ROW_PITCH * index + touchScroll_;
    DrawGameRecordBox(g, ROW_X, y, games_[index]);
    if (index == select_) DrawCursorRect(g, 7, y - 2, 199, 53);
    if (games_[index]->IsPublishable()) {
      Seb& mark = CommonSeb(RESCOM_SEB_OPERATION_STR);
      Jp() ? mark.Draw(g, 2, y + 13) : mark.DrawAnchor(g, 4, y + 9, Graphics::ANCHOR_BOTTOM);
    }
    AddScrollListTouch(g, ROW_X, y, ROW_W, ROW_H, LIST_Y, LIST_H, index);
  }

  void DrawGameRecordBox(Graphics& g, int x, int y, const Ref<GameRecord>& game) {
    const OriginGuard origin(g, x, y);
    AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER, 0, 0, ROW_W, ROW_H, true);
    page_ == PAGE_RESULTS ? DrawResults(g, *game) : DrawParams(g, *game);
    // Drawn last, so that the shade lies over the whole content of a title that is already
    // running.
    if (apdat_->player_->IsPublishing(game)) Lib::FillRectAlpha(g, 3, 3, ROW_W - 6, ROW_H - 6);
  }

  void DrawResults(Graphics& g, const GameRecord& game) {
    // In Japanese the marks share the name's line.
    const int marksLeft = game.IsHallOfFame() ? 115 : 138;
    g.SetColor(AppData::DEF_COLOR_WHITE);
    // In Japanese the name ends 2 pixels before the first mark: 8 + 105 = 113 with the hall of
    // fame mark at 115, otherwise 8 + 128 = 136 with the review at 138.
    g.DrawTextBold(game.GetName(), 8, 9, Jp() ? marksLeft - 10 : 180, AppData::Rgb(70, 70, 70));
    if (game.IsHallOfFame()) apdat_->resCom_->DrawSeb(g, Jp() ? 115 : 8, Jp() ? 11 : 20, RESCOM_SEB_HALL_OF_FAME, 2);

    const int reviewX = Jp() ? 138 : 8, reviewY = Jp() ? 11 : 30;
    Seb& reviewLabel = *apdat_->resGame_->seb[RESGAME_SEB_REVIEW_REST_STR];
    reviewLabel.Draw(g, reviewX, reviewY, 0, Seb::ALL_LAYERS);
    DrawReviewNumber(g, game.review_, reviewX + reviewLabel.GetSprite(0, 0).W + 3, reviewY, LEFT);

    const int labelWidth = DrawDownloadsLabel(g, Jp() ? 188 : 190, 32);
    // A title equal to the record counts as best too, so several rows can have the highlighted
    // digits.
    const bool isBest = game.downloads_ >= apdat_->save_->lngs[AppData::SAVEL_DOWNLOADS_MAX];
    DrawGroupedNumber(g, game.downloads_, isBest ? RESCOM_SEB_NUM_DL : RESCOM_SEB_NUM_DL_2, 187 - labelWidth, 31,
                      RIGHT);
  }

  void DrawParams(Graphics& g, const GameRecord& game) {
    const JCalendar date = AppData::GetCalendar(game.releaseDate_);
    // JCalendar counts months from 0, hence the + 1: a stored 0 is shown as 1.
    const std::string day =
        std::to_string(date.Get(JCalendar::MONTH) + 1) + "\t" + std::to_string(date.Get(JCalendar::DATE));
    const std::string time = std::to_string(date.Get(JCalendar::HOUR_OF_DAY)) + "\t" +
                             AppData::FillZeroNumString(date.Get(JCalendar::MINUTE), 2);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    const std::string moment = LT("<0>/<1>", day) + " " + LT("<0>:<1>", time), label = LT("公開");
    g.DrawString(Jp() ? moment + label : label + " " + moment, 98, 3, CENTER);

    // Cells fill three columns from left to right. Cell 4 lies in column 1 of row 1, at x 18 + 56
    // = 74 and y 16 + 16 = 32.
    const auto cellX = [](int cell) { return 18 + cell % 3 * 56; };
    const auto cellY = [](int cell) { return 16 + cell / 3 * 16; };
    const int params = game.params_.Length();
    for (int param = 0; param < params; ++param) {
      apdat_->resCom_->DrawSeb(g, cellX(param), cellY(param), RESCOM_SEB_GAME_PARAM_ICON, param);
      AppData::DrawNumImage(g, game.params_[param], RESCOM_SEB_NUM_BLUE, cellX(param) + 18, cellY(param) + 5, LEFT);
    }
    // The value of GetLife takes the cell after the last parameter. It is aligned to the right,
    // and its drawn width decides where the caption to its left ends.
    const int right = cellX(params) + 54;
    const int width = AppData::DrawNumImage(g, game.GetLife(), RESCOM_SEB_NUM_BLUE, right, cellY(params) + 5, RIGHT);
    g.DrawString(LT("勢い"), right - width - 3, cellY(params) + 2, RIGHT);
  }

  const int mode_;     // a ReleasedGameListMode
  const bool isAuto_;  // on the way from a release
  Array<Ref<GameRecord>> games_;
};

Ref<SubForm> SubFormFactories::CreateReleasedGameList(int mode, int focus, bool isAuto) {
  return New<SubFormReleasedGameList>(mode, focus, isAuto);
}

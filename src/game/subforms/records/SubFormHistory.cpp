/*
 * Builds a page for every found prize, lets the player turn through them and shows the trophies
 * that each one depends on. InitHistory filters and sorts the prizes once; from then on ShowPage
 * keeps page_, trophies_ and the base class's list in step, whether a key or a touch turns the
 * page. Each update gives the player's prize event its turn first, and the keys, the marking and
 * the leaving wait until it is over. Pages that were seen are only marked while the screen is
 * open; Leave turns the marks into cleared new_ flags.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/office/ObjChip.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/records/PrizeRecords.h"
#include "game/subforms/records/RecordList.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// The company's prizes, a page for each with the trophies that earn it. Prizes that are due are handed over here.
class SubFormHistory final : public RecordList {
 public:
  SubFormHistory() : RecordList(TYPE_HISTORY, 1, 5, HISTORY_TROPHY_LIST_BOX_HEIGHT) {}

  // A touched arrow changes the page at once, without the shelf movement that TurnPage gives the
  // keys. With no prizes the click goes to the base class, because GetPageAt would divide by zero.
  bool OnTouchEvent(const TouchEvent& e) override {
    const bool turnsPage = e.component->id == GameView::ID_DLGPAGE && e.type == TouchEvent::TYPE_CLICK;
    if (!turnsPage || prizes_.empty()) return SubForm::OnTouchEvent(e);
    ShowPage(GetPageAt(ClickPageArrow(e)));
    return false;
  }

 private:
  // Chooses what the rows say: the trophy's explain_ text, or its play points.
  enum Mode : int { HISTORY_MODE_TERMS, HISTORY_MODE_PLAY_POINT };
  static constexpr int HISTORY_TROPHY_LIST_BOX_WIDTH = 218, HISTORY_TROPHY_LIST_BOX_HEIGHT = 25;
  static constexpr int LIST_X = 12, LIST_Y = 100, LIST_H = 120, ROW_PITCH = 24;  // the rows share their borders
  // The present page sits in the third slot, at x = 52 * 2 - 27 = 77, so two earlier pages show to
  // its left.
  static constexpr int TURN_FRAMES = 3, SHELF_SLOTS = 6, CURRENT_SLOT = 2, SLOT_PITCH = 52;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                       LEFT_MIDDLE = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE,
                       RIGHT_MIDDLE = Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitHistory(); }
  void UpdateMode() override { UpdateHistory(); }
  void DrawMode(Graphics& g) override { DrawHistory(g); }

  void InitHistory() {
    mode_ = HISTORY_MODE_TERMS;
    turn_ = 0;
    // Runs before the pages are collected, so that the filter and the sort below see the prizes as
    // it leaves them.
    ReplaceLostPrizes();
    prizes_.clear();
    for (PrizeData* prize : dataMan_->prizeData_) {
      if (prize->find_) prizes_.push_back(prize);
    }
    // False sorts before true, so incomplete prizes lead, and the stable sort keeps the table's
    // order within both groups. A prize received while the screen is open keeps its page, since
    // the order is made only here.
    std::ranges::stable_sort(prizes_, {}, &PrizeData::IsComplete);
    ShowPage(0);
    StartEvent(EventIds::EV_FIRST_HISTORY_SELECT);
  }

  /// The page that many after the present one.
  int GetPageAt(int offset) const {
    // Wraps in both directions and needs at least one prize. The second modulo is for negative
    // offsets: with 5 pages, page 0 and offset -2, -2 % 5 is -2, and adding 5 gives page 3.
    const int pages = prizes_.Length();
    return ((page_ + offset) % pages + pages) % pages;
  }
  Array<TrophyData*> GetTrophies(const PrizeData& prize) const {
    Array<TrophyData*> trophies;
    // The ids in terms_ serve directly as indexes into the trophy table.
    for (const int id : prize.terms_) trophies.push_back(dataMan_->trophyData_[id]);
    return trophies;
  }

  // Every page change goes through here, as the list must be reset to the new page's trophy count.
  // Otherwise select_ could point past the end of trophies_. Without prizes the list is simply
  // empty.
  void ShowPage(int page) {
    page_ = page;
    trophies_ = prizes_.empty() ? Array<TrophyData*>() : GetTrophies(*prizes_[page_]);
    ResetList(trophies_.Length());
  }

  void UpdateHistory() {
    // While the prize event runs, this form is not drawn and the rest of the update is skipped.
    // The system menu is hidden too and stays so until Leave shows it again.
    isSkipDraw_ = apdat_->player_->UpdatePrizeEvent();
    if (isSkipDraw_) return HideSystemMenu(true);
    if (!prizes_.empty()) {
      // UpdateList returns the keys that TurnPage reads. Marking comes after turning, so a page
      // that has just arrived is marked in the same update.
      TurnPage(UpdateList());
      NotePageShown();
    }
    if (AppData::IsPushSoftLabel(AppData::SOFT_CHANGE)) {
      mode_ = mode_ == HISTORY_MODE_TERMS ? HISTORY_MODE_PLAY_POINT : HISTORY_MODE_TERMS;
    }
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) return Leave();
    for (const int seb : {RESCOM_SEB_FINGER, RESCOM_SEB_NEW, RESCOM_SEB_MENU_NEW}) CommonSeb(seb).Frame();
  }

  static void HideSystemMenu(bool hides) {
    for (const Ref<SubForm>& form : OnStack()) {
      if (form->type_ == TYPE_SYSTEM_MENU) form->isSkipDraw_ = hides;
    }
  }

  // Starts or continues a turn. Left and right are ignored while one is running. The counter
  // reaches 1, 2 and 3 during the movement, and the fourth update changes the page and stops the
  // turn together, so the caskets stay in place: what stood one slot further on now belongs to the
  // slot itself.
  void TurnPage(int keys) {
    if (turn_ == 0) {
      turn_ = Check(keys, Canvas::KEY_RIGHT) ? 1 : Check(keys, Canvas::KEY_LEFT) ? -1 : 0;
      turnFrame_ = 0;
    }
    if (turn_ != 0 && ++turnFrame_ > TURN_FRAMES) ShowPage(GetPageAt(std::exchange(turn_, 0)));
  }

  /// The marks of what was shown stay until the screen is left.
  void NotePageShown() const {
    if (prizes_[page_]->IsComplete()) prizes_[page_]->newDelete_ = true;
    // Marks all finished trophies of the page, including rows that are not scrolled into view.
    // new_ itself is left alone here because DrawCasket still needs it for its badge.
    for (TrophyData* trophy : trophies_) {
      if (trophy->IsComplete()) trophy->newDelete_ = true;
    }
  }

  void Leave() {
    // Goes through the whole trophy table, whereas the loop below covers only the prizes that have
    // a page.
    for (TrophyData* trophy : dataMan_->trophyData_) {
      if (trophy->newDelete_) trophy->new_ = false;
    }
    for (PrizeData* prize : prizes_) {
      if (prize->newDelete_) prize->new_ = false;
      prize->nextTiem_ = prize->get_ = false;  // one that was put off is queued again
    }
    HideSystemMenu(false);
    Pop();
  }

  void DrawHistory(Graphics& g) {
    DrawDevelopMenuBg(g, 0, 0);
    // The background and header are centered over the full view width; the second offset centers a
    // 240 wide area for the shelf, the panel and the list.
    AppData::SetOffsetPosCenter(g, VIEW_W, 239, 0, VIEW_H);
    DrawHeader(g);
    DrawShelf(g);
    AppData::DrawMiniStatus(g, VIEW_W);
    AppData::SetOffsetPosCenter(g, 240, 239, 0, VIEW_H);
    if (!prizes_.empty()) {
      // A view 400 wide gives 80 / 52 + 1 = 2 more slots on each side, so slots -2 to 7 are drawn.
      const int more = (VIEW_W - 240) / 2 / SLOT_PITCH + 1;  // on each side, also while the shelf moves
      for (int slot = -more; slot < SHELF_SLOTS + more; ++slot) DrawCasket(g, slot);
      DrawPrizePanel(g, *prizes_[page_]);
    }
    DrawFacingAvatar(g, *apdat_->player_->avatar_, 48, 94, false);
    DrawTrophyList(g);

    DrawBox(g, 12, 220, 218, 18, AppData::Rgb(233, 242, 253), AppData::Rgb(41, 127, 240));
    // Without trophies there is no selected row to read, so the box stays blank.
    if (trophies_.empty()) return;
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(GetTrophyProgressText(*trophies_[select_]), 14, 229, 214, CENTERED);
  }

  void DrawHeader(Graphics& g) const {
    const int centerX = VIEW_W / 2;
    // Counts received prizes in the whole table, not just those with a page. The widths are added
    // up first because the three words are centered as one line; the last gap is 0 so that it does
    // not shift them.
    const std::array words{
        LT("会社の歴史"), LT("<0>個", std::ranges::count_if(dataMan_->prizeData_, &PrizeData::IsComplete)), LT("達成")};
    constexpr std::array GAPS{9, 7, 0};
    int width = 0;
    for (std::size_t i = 0; i < words.size(); ++i) width += g.StringWidth(words[i]) + GAPS[i];

    CommonSeb(RESCOM_SEB_DEVELOP_BAR).Draw(g, centerX - 114, 0);
    int x = centerX - width / 2;
    for (std::size_t i = 0; i < words.size(); ++i) {
      DrawBorderString(g, words[i], x, 16, AppData::DEF_COLOR_WHITE, AppData::DEF_COLOR_BLACK, LEFT_MIDDLE);
      x += g.StringWidth(words[i]) + GAPS[i];
    }
    AppData::DrawWindowLRArrow(g, centerX, 8, 184);
  }

  void DrawShelf(Graphics& g) const {
    Lib::FillGradationRect3(g, -2, 29, VIEW_W + 4, 71, AppData::Rgb(0, 61, 117), AppData::Rgb(136, 191, 242),
                            AppData::Rgb(102, 203, 252), AppData::Rgb(236, 238, 238));
    g.FillRect(0, 87, VIEW_W, 5, AppData::Rgb(255, 184, 117));
    g.FillRect(0, 88, VIEW_W, 2, AppData::Rgb(255, 232, 176));
  }

  void DrawCasket(Graphics& g, int slot) const {
    constexpr int LOCKED = 0, DUE = 1, RECEIVED = 2, NUMBER_COLOR = AppData::Rgb(52, 104, 160);
    // Pages wrap, so a short list repeats along the shelf: with 3 prizes, slots 2 and 5 both show
    // the present one. That is why the outlined number below asks for the slot and not for the
    // page.
    const int page = GetPageAt(slot - CURRENT_SLOT);
    const PrizeData& prize = *prizes_[page];
    const Array<TrophyData*> trophies = GetTrophies(prize);
    // When nothing turns, both ends of the easing are 0, so the count left in turnFrame_ has no
    // effect. A turn of 1 moves the caskets 52 to the left.
    const int x = SLOT_PITCH * slot - 27 + Graph::Easing(0, -SLOT_PITCH * turn_, TURN_FRAMES, turnFrame_, 80);
    const bool isCurrent = page == page_, isStill = turn_ == 0;

    CommonSeb(RESCOM_SEB_SQUARE).DrawAnchor(g, x, 83, CENTERED);
    // The trophies are asked first: a prize whose trophies are not all there looks locked whatever
    // IsComplete says, and DUE remains for one that is earned but not yet received.
    const int look = !prize.CheckTrophy() ? LOCKED : prize.IsComplete() ? RECEIVED : DUE;
    CommonSeb(RESCOM_SEB_PRIZE_CASKET).DrawAnchor(g, x, isCurrent && isStill ? 57 : 71, look, CENTERED);
    const std::string number = LT("#<0>", prize.id_ + 1);
    if (slot == CURRENT_SLOT && isStill) {
      DrawBorderString(g, number, x, 32, AppData::DEF_COLOR_WHITE, NUMBER_COLOR, Graphics::ANCHOR_CENTER);
    } else {
      g.DrawString(number, x, 32, Graphics::ANCHOR_CENTER, NUMBER_COLOR);
    }
    const auto isUnseen = [](const TrophyData* trophy) { return trophy->IsComplete() && trophy->new_; };
    if (std::ranges::any_of(trophies, isUnseen)) CommonSeb(RESCOM_SEB_MENU_NEW).Draw(g, x, isCurrent ? 74 : 50);
    DrawTrophyGauge(g, trophies, x, 90);
  }

  void DrawTrophyGauge(Graphics& g, const Array<TrophyData*>& trophies, int centerX, int y) const {
    for (int i = 0; i < trophies.Length(); ++i) {
      // Centers marks that are 6 apart: four of them start at -12, -6, 0 and 6 from the middle.
      apdat_->resCom_->DrawSeb(g, centerX - 3 * trophies.Length() + 6 * i, y, RESCOM_SEB_PLATFORM_CONTENT_GAUGE,
                               trophies[i]->IsComplete() ? 1 : 0);
    }
  }

  void DrawPrizePanel(Graphics& g, const PrizeData& prize) const {
    DrawBox(g, 163, 31, 68, 65, AppData::Rgb(206, 215, 247), AppData::Rgb(246, 243, 210));
    DrawPrize(g, prize);
    DrawBorderString(g, LT("景品"), 197, 33, AppData::DEF_COLOR_INDIGO2, AppData::DEF_COLOR_WHITE,
                     Graphics::ANCHOR_CENTER);
    if (!prize.IsComplete()) return;
    DrawBorderString(g, LT("受取り済"), 197, 81, AppData::DEF_COLOR_WHITE, AppData::Rgb(14, 71, 0),
                     Graphics::ANCHOR_CENTER);
  }

  void DrawPrize(Graphics& g, const PrizeData& prize) const {
    // The clip is the inside of the panel's box, one pixel in from each edge, so a large figure
    // cannot cover the border.
    const ClipGuard clip(g, 164, 32, 66, 63);
    const int id = prize.prizeId_;
    switch (prize.type_) {
      case PrizeData::PRIZE_CHARA:
        return Staff::DrawStaffScale(g, 197, 89, RESHUMAN_SEB_WAIT_RIGHT, 200, id);
      case PrizeData::PRIZE_IDEA:
        return AppData::DrawIdeaCard(g, id, 181, 45);
      case PrizeData::PRIZE_ITEM:
        return AppData::DrawItemIcon(g, id, 179, 51);
      case PrizeData::PRIZE_FURNITURE: {
        const FurnitureData& furniture = *dataMan_->furnitureData_[id];
        // Big centered furniture starts 16 higher than the other kinds.
        return furniture.Draw(g, 172, furniture.type_ == ObjChip::OBJ_TYPE_BIG_CENTER ? 39 : 55);
      }
    }
  }

  void DrawTrophyList(Graphics& g) {
    DrawListScrollBar(g, 230, LIST_Y, LIST_H);
    const ClipGuard clip(g, -8, LIST_Y, 238, LIST_H);
    AddScrollListAreaTouch(g, LIST_X, LIST_Y, HISTORY_TROPHY_LIST_BOX_WIDTH, LIST_H);
    // Goes from the last row to the first. Rows are 25 high but 24 apart, so each one covers the
    // top line of the row below, and the finger is not painted over by that row.
    for (const int i : GetEntriesInView() | std::views::reverse) {
      const int y = LIST_Y + ROW_PITCH * i + touchScroll_;
      DrawTrophyListBox(g, *trophies_[i], LIST_X, y, i);
      if (i == select_) CommonSeb(RESCOM_SEB_FINGER_R).Draw(g, 13, y + 11);
      AddScrollListTouch(g, LIST_X, y, HISTORY_TROPHY_LIST_BOX_WIDTH, ROW_PITCH, LIST_Y, LIST_H, i,
                         TouchOption::FLAG_THROUGH);
    }
  }

  void DrawTrophyListBox(Graphics& g, const TrophyData& trophy, int x, int y, int index) const {
    constexpr int W = HISTORY_TROPHY_LIST_BOX_WIDTH, H = HISTORY_TROPHY_LIST_BOX_HEIGHT;
    // The green part changes with the row's index, from first at row 0 to last at row 4. It
    // follows the entry and not the place on screen, so the shading scrolls along.
    const auto shade = [index](int first, int last) {
      return AppData::Rgb(46, Graph::Easing(first, last, 4, index, -60), 255);
    };
    g.DrawRect2(x, y, W, H, AppData::Rgb(124, 148, 255));
    Lib::FillGradationRectV(g, x, y + 1, W, H - 2, shade(157, 92), shade(150, 78), 2);
    apdat_->resCom_->DrawSeb(g, x, y + 1, RESCOM_SEB_TROPHY_BOX01, trophy.IsComplete() ? 1 : 0);
    if (trophy.IsComplete()) {
      CommonSeb(RESCOM_SEB_ICON_TROPHY).DrawAnchor(g, x + 10, y + 7, trophy.icon_, Graphics::ANCHOR_CENTER);
      CommonSeb(RESCOM_SEB_SETTLED).Draw(g, x + 22, y + 5);
    }
    DrawTrophyText(g, trophy, x, y + 12);
  }

  void DrawTrophyText(Graphics& g, const TrophyData& trophy, int x, int y) const {
    if (mode_ == HISTORY_MODE_PLAY_POINT) {
      g.SetColor(AppData::DEF_COLOR_WHITE);
      g.DrawString(LT("ﾌﾟﾚｲﾎﾟｲﾝﾄ"), x + 120, y, CENTERED);
      // The points of an unfinished trophy stay hidden, while its condition can be read in the
      // other mode.
      g.DrawString(trophy.IsComplete() ? LT("+<0>", trophy.playPoint_) : "????", x + 214, y, RIGHT_MIDDLE);
    } else if (trophy.IsComplete()) {
      g.DrawString(trophy.explain_, x + 214, y, RIGHT_MIDDLE, AppData::DEF_COLOR_WHITE);
    } else {
      DrawBorderString(g, trophy.explain_, x + 22, y, AppData::Rgb(251, 241, 183), AppData::Rgb(158, 62, 20),
                       LEFT_MIDDLE);
    }
  }

  Array<PrizeData*> prizes_;     // the pages: those that are not received yet come first
  Array<TrophyData*> trophies_;  // of the present page
  // Survives page turns, as ShowPage leaves it alone; only InitHistory sets it back.
  Mode mode_ = HISTORY_MODE_TERMS;
  int turn_ = 0;  // 1 or -1 while the shelf moves to the next or the previous page
  int turnFrame_ = 0;
};

Ref<SubForm> NewSubFormHistory() { return New<SubFormHistory>(); }

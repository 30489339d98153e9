/*
 * Lists the genres on sale and sends the chosen one to the buy dialog, which does the paying. The
 * coins are checked here beforehand, and a player with too few gets the billing form instead. A
 * dialog left in form_ tells the next update to read the list again, since a purchase may have
 * changed it. Rows are marked as shown while they are drawn, and going back clears the new flag of
 * those.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/ShopGoods.h"
#include "game/subforms/shops/ShopParts.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

/// Sells genres for coins.
class SubFormGenreShop final : public SubForm {
 public:
  SubFormGenreShop() : SubForm(TYPE_GENRE_SHOP) {}

 private:
  static constexpr int ROWS = 3, ROW_H = 49, PITCH = 50, LIST_X = 20, LIST_Y = 41, LIST_H = ROWS * PITCH;

  void InitMode() override { InitGenreShop(); }
  void UpdateMode() override { UpdateGenreShop(); }
  void DrawMode(Graphics& g) override { DrawGenreShop(g); }

  void InitGenreShop() {
    numMaxViewW_ = 1;
    numMaxViewH_ = ROWS;
    ListGenres();
  }

  void ListGenres() {
    genres_ = GetSaleGenreList();
    numElements_ = numMaxElements_ = genres_.Length();
    // The list may have become shorter: a cursor on row 4 moves to row 3 when four genres are
    // left. The inner max keeps the upper bound at 0 for an empty list.
    cursorPos_.y = std::clamp(cursorPos_.y, 0, std::max(numElements_ - 1, 0));
    // Must follow the clamp, because select_ is used as an index into genres_ without a further
    // check.
    SelectAtCursor();
  }

  void UpdateGenreShop() {
    // Clearing form_ here limits the reload to one per dialog. It happens whether or not the
    // player bought, as the dialog's outcome is not asked for.
    if (std::exchange(form_, nullptr)) ListGenres();
    ScrollList(ROW_H, PITCH - ROW_H);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (!genres_.empty()) Order(*genres_[select_]);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      for (IdeaData* idea : dataMan_->ideaData_) {
        // newDelete_ is set in DrawRows, so genres that were never scrolled near the window remain
        // new.
        if (idea->newDelete_) idea->new_ = false;
      }
      Pop();
    } else {
      for (const int sprite : {RESCOM_SEB_FINGER, RESCOM_SEB_COIN, RESCOM_SEB_NEW}) CommonSeb(sprite).Frame();
    }
  }

  void Order(const IdeaData& genre) {
    if (apdat_->player_->CheckCoin(genre.GetPrice())) {
      form_ = CreateBuyDialog(PURCHASE_GENRE, genre.id_);
      Push(form_);
    } else {
      // form_ stays null on this way, so the list is not read again after the billing form.
      Push(New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE));
    }
  }

  void DrawGenreShop(Graphics& g) {
    DrawShopWindow(g, 197, AppData::INFO_BAR_COLOR_BLUE);
    AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER, 9, 38, 196, 156, true);
    AppData::DrawScrollBar(g, 209, 38, 5, 156, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
    AppData::DrawInfoBar(g, -3, 198, 230, 23);
    // Has to return before the title and the rows, which read genres_[select_].
    if (genres_.empty()) {
      DrawShopTitle(g, LT("ジャンルの購入"));
      g.DrawStringBold(LT("ジャンルがありません"), 107, 116, AppData::DEF_COLOR_BLACK, SHOP_TEXT_CENTERED);
      return;
    }
    DrawShopTitle(g, LT("ジャンルの購入") + " " + std::to_string(select_ + 1) + "/" + std::to_string(numElements_));
    const IdeaData& genre = *genres_[select_];
    const std::string held = genre.IsInfinity() ? "∞" : std::to_string(genre.num_);
    g.DrawString(genre.num_ < 1 ? LT("現在 持っていません。") : LT("現在 <0>回分を持っています。", held), 112, 209,
                 SHOP_TEXT_CENTERED);
    DrawRows(g);
    // Two pixels larger on both sides than the clip for the rows, because the cursor frame starts
    // 1 pixel above its row and would lose its edge in the first place.
    const ClipGuard clip(g, 0, LIST_Y - 2, 224, LIST_H + 4);
    DrawCursorRect(g, 13, TopOf(select_) - 1, 187, ROW_H + 2);
  }

  // With touchScroll_ at -50, row 3 lies at 41 - 50 + 150 = 141, the lowest of the three places.
  int TopOf(int row) const { return LIST_Y + touchScroll_ + row * PITCH; }

  void DrawRows(Graphics& g) {
    AddScrollListAreaTouch(g, LIST_X, LIST_Y, 196, LIST_H);
    const ClipGuard clip(g, 0, LIST_Y, 224, LIST_H);
    // Takes in one row above and one below the three visible ones, so a row sliding in is already
    // there.
    for (int row = std::max(scrollValue_ - 1, 0); row < std::min(scrollValue_ + ROWS + 1, numElements_); ++row) {
      genres_[row]->newDelete_ = true;
      DrawGenreShopBox(g, LIST_X, TopOf(row), *genres_[row], row == select_);
      AddScrollListTouch(g, LIST_X, TopOf(row), 196, ROW_H, LIST_Y, LIST_H, row);
    }
  }

  void DrawGenreShopBox(Graphics& g, int x, int y, const IdeaData& genre, bool isSelected) const {
    DrawBox(g, x, y, 174, ROW_H, AppData::Rgb(185, 185, 185), AppData::Rgb(233, 233, 233));
    genre.Draw(g, x + 7, y);
    if (genre.new_) CommonSeb(RESCOM_SEB_NEW).Draw(g, x - 1, y + 3);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawText(genre.name_, x + 48, y + 9, 86);
    // Shows what one purchase adds, not what the player owns; the bar at the bottom has that.
    const std::string uses = genre.IsInfinity() ? "∞" : "+" + std::to_string(Balance::GENRE_PLUS_NUM_BY_BUY);
    g.DrawString(LT("<0>回", uses), x + 161, y + 9, Graphics::ANCHOR_RIGHT);
    AppData::DrawStar(g, x + 48, y + 28, genre.GetRank(), 1);
    DrawPriceTag(g, genre.GetPrice(), AppData::CURRENCY_COIN, x + 161, y + 30, isSelected);
  }

  Array<IdeaData*> genres_;
};

Ref<SubForm> NewSubFormGenreShop() { return New<SubFormGenreShop>(); }

/*
 * Shows the player's coins on two pages that share one scroll list. Opening the screen fills
 * changes_ and purchases_ once, and ShowPage then sizes the list for the page in view. Left and
 * right switch pages, and the drawing methods ask ShowsPurchases for the title, rows and footer to
 * use. Since select_ indexes whichever list is shown, page_ must change through ShowPage, which
 * resets the selection along with it.
 */
#include "framework/runtime/text/StringUtil.h"
#include "game/data/MyConfig.h"
#include "game/model/company/Player.h"
#include "game/store/billing/BillingItem.h"
#include "game/store/billing/ConsumeInfo.h"
#include "game/store/billing/MyBilling.h"
#include "game/subforms/Screen.h"
#include "game/subforms/records/RecordList.h"
#include "resources/ResCom.h"

/// Two pages: every change of the count of coins, and the purchases.
class SubFormCoinHistory final : public RecordList {
 public:
  // page_ holds the requested page until InitCoinHistory has filled both lists and can pass it to
  // ShowPage.
  explicit SubFormCoinHistory(int page) : RecordList(TYPE_COIN_HISTORY, 1, VISIBLE_ROWS, ROW_H) { page_ = page; }

 private:
  enum Page : int { COIN_HISTORY_PAGE_GET_AND_USE, COIN_HISTORY_PAGE_PURCHASE };
  static constexpr int VISIBLE_ROWS = 8, ROW_H = 18;
  static constexpr int BOX_X = 5, BOX_Y = 38, BOX_W = 210, BOX_H = 145, CENTER_X = 114, FOOTER_Y = 192;
  static constexpr int AMOUNT_FRAMES = 40;  // for which a change is shown in one of its two forms
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  /// By CoinHistoryType.
  static constexpr std::array REASONS{"ｹﾞｰﾑ中", "通信関連",     "購入",  "起動ﾎﾞｰﾅｽ", "有効期間切れ",
                                      "ｵﾌｧｰ",   "ヌブラクラブ", "ｻﾎﾟｰﾄ", "シェア",    "レビュー"};

  void InitMode() override { InitCoinHistory(); }
  void UpdateMode() override { UpdateCoinHistory(); }
  void DrawMode(Graphics& g) override { DrawCoinHistory(g); }

  void InitCoinHistory() {
    changes_.assign(apdat_->player_->coinHistory_.begin(), apdat_->player_->coinHistory_.end());
    purchases_.clear();
    const Array<Ref<ConsumeInfo>> ledger = MyBilling::GetInstance()->GetConsumeInfoList();
    // Walks the ledger backwards to put the newest purchase first, and leaves out expired ones.
    for (const Ref<ConsumeInfo>& purchase : ledger | std::views::reverse) {
      if (HasExpired(*purchase)) continue;
      purchases_.push_back(purchase);
      Lib::Log(StringUtil::Join("", "validityPeriod = ", purchase->GetValidityPeriodStr(),
                                ", num = ", purchase->GetConsumeLife(), ", numMax = ", purchase->GetConsumeMax()));
    }
    ShowPage(page_);
  }

  static bool HasExpired(const ConsumeInfo& purchase) {
    // Without the validity period switched on, no purchase counts as expired.
    return MyConfig::VARIDITY_PERIOD_ENABLE() && !purchase.IsValidityPeriod();
  }
  bool ShowsPurchases() const { return page_ == COIN_HISTORY_PAGE_PURCHASE; }
  void ShowPage(int page) {
    page_ = page;
    // The other list may be shorter, so the selection starts again at 0 instead of pointing past
    // its end.
    ResetList(ShowsPurchases() ? purchases_.Length() : changes_.Length());
  }

  void UpdateCoinHistory() {
    // With two pages, left and right both lead to the other one, so the direction need not be told
    // apart.
    if (!Check(UpdateListOrClose(), Canvas::KEY_LEFT | Canvas::KEY_RIGHT)) return;
    ShowPage(ShowsPurchases() ? COIN_HISTORY_PAGE_GET_AND_USE : COIN_HISTORY_PAGE_PURCHASE);
  }

  void DrawCoinHistory(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 229, 188);
    DrawTitle(g);
    AppData::DrawWindowLRArrow(g, CENTER_X, 5, 210);
    AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER_2, BOX_X, BOX_Y, BOX_W, BOX_H, true);
    DrawListScrollBar(g, 218, BOX_Y, BOX_H);
    if (numElements_ > 0) {
      DrawRows(g);
    } else {
      TextLayout::Draw(g, LT(ShowsPurchases() ? "ｺｲﾝの購入履歴はありません" : "ｺｲﾝの増減状況はありません"), BOX_X,
                       BOX_Y, BOX_W, BOX_H, AppData::DEF_COLOR_BLACK, 5, CENTERED);
    }
    DrawMiniBox(g, 7, FOOTER_Y - 4, 214);
    ShowsPurchases() ? DrawPurchaseFooter(g) : DrawBalances(g, *apdat_->player_);
  }

  void DrawTitle(Graphics& g) const {
    AppData::DrawInfoBar(g, -3, -3, 235, 39);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    if (!ShowsPurchases()) {
      const std::string note = Jp() ? "<br>有料のコインから先に使用されます" : "";
      Lib::DrawString2(g, LT("コインの増減状況") + note, -3, -3, 235, 39, CENTERED, 3);
    } else if (MyConfig::VARIDITY_PERIOD_ENABLE()) {
      g.DrawString(LT("コイン購入履歴"), CENTER_X, 3, Graphics::ANCHOR_CENTER);
      g.DrawString(LT("※有効期間は<0>日です※", ConsumeInfo::VALIDITY_SECONDS / ConsumeInfo::DAY_SECONDS), CENTER_X, 19,
                   Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_PALE_BLUE2);
    } else {
      g.DrawString(LT("コイン購入履歴"), CENTER_X, 16, CENTERED);
    }
  }

  void DrawRows(Graphics& g) {
    constexpr int LIST_H = VISIBLE_ROWS * ROW_H;
    {
      // The box runs from 38 to 183; clipping rows to 40 to 181 spares 2 pixels of its edge at the
      // top and bottom. The cursor is drawn afterwards under a clip of the full box height.
      const ClipGuard clip(g, 0, 40, 229, 141);
      AddScrollListAreaTouch(g, BOX_X, BOX_Y, BOX_W, LIST_H);
      for (const int i : GetEntriesInView()) {
        // Entry 3 of an unscrolled list starts at 38 + 3 * 18 = 92, and its text at 96.
        const int top = GetEntryY(i, BOX_Y);
        g.FillRect(7, top, 206, 1, AppData::DEF_BOX_BORDER_COLOR2);
        ShowsPurchases() ? DrawPurchase(g, *purchases_[i], top + 4) : DrawChange(g, changes_[i], top + 4);
        AddScrollListTouch(g, BOX_X, top, 202, 16, BOX_Y, LIST_H, i);
      }
    }
    const ClipGuard clip(g, 0, BOX_Y, 229, BOX_H);
    DrawCursorRect(g, BOX_X, GetEntryY(select_, BOX_Y), 199, ROW_H);
  }

  void DrawChange(Graphics& g, const CoinHistory& change, int y) const {
    const int gain = change.after_ - change.before_;
    // A type without an entry in REASONS leaves the reason blank instead of reading past the
    // array.
    const bool isKnownReason = Lib::CheckLength(REASONS, change.type_);
    // A change of 0 is drawn in red like a loss, yet gets a plus sign below.
    g.SetColor(gain > 0 ? AppData::DEF_COLOR_BLACK : AppData::DEF_COLOR_RED);
    if (isKnownReason) g.DrawString(LT(REASONS[change.type_]), 45, y);
    // The two forms alternate every 40 frames. Going from 120 to 90 shows "120⇒90" in frames 0 to
    // 39 and "-30" in frames 40 to 79; the minus sign comes from to_string.
    g.DrawString(frame_ / AMOUNT_FRAMES % 2 == 0 ? LT("<0>⇒<1>", StringUtil::Join("\t", change.before_, change.after_))
                                                 : (gain >= 0 ? "+" : "") + std::to_string(gain),
                 139, y);
    g.DrawString(GetTimeText(change.time_), 39, y, Graphics::ANCHOR_RIGHT, AppData::DEF_COLOR_BLACK);
    apdat_->resCom_->DrawSeb(g, 126, y, RESCOM_SEB_COIN, 0);
  }

  /// The time of day for today, else the date.
  std::string GetTimeText(std::int64_t time) const {
    const JCalendar then = AppData::GetCalendar(time), now = AppData::GetCalendar(apdat_->player_->GetCurrentTime());
    const auto agrees = [&](int field) { return then.Get(field) == now.Get(field); };
    // The year is compared as well, because the same day of the year comes round again. "Today"
    // follows the player's current time.
    return then.GetString(agrees(JCalendar::YEAR) && agrees(JCalendar::DAY_OF_YEAR) ? "[H]:[mm]" : "[M]/[DD]");
  }

  static void DrawPurchase(Graphics& g, const ConsumeInfo& purchase, int y) {
    const BillingItem& product = *purchase.parent_;
    const bool isCoins = product.GetProvisionType() == MyBilling::TICKET_PRODUCT;
    // Gray marks a consumable purchase with nothing left; one that is not consumable stays black,
    // whatever its count.
    const bool isUsedUp = purchase.IsConsume() && purchase.GetConsumeLife() == 0;
    g.SetColor(isUsedUp ? Graphics::GRAY : AppData::DEF_COLOR_BLACK);
    g.DrawString(isCoins ? LT("ｺｲﾝ<0>枚ｾｯﾄ", Format(product.GetProvisionValue(), 3)) : product.GetName(), 18, y);
    g.DrawString(AppData::GetCalendar(purchase.GetPurchaseTime()).GetString("[YYYY]/[MM]/[DD]"), 184, y,
                 Graphics::ANCHOR_RIGHT);
  }

  static void DrawBalances(Graphics& g, const Player& player) {
    g.SetColor(AppData::DEF_COLOR_BLUE);
    g.DrawString(LT("有料"), 30, FOOTER_Y);
    g.DrawString(LT("無料"), 128, FOOTER_Y);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString(LT("<0> 枚", player.GetNumPurchaseCoins()), 105, FOOTER_Y, Graphics::ANCHOR_RIGHT);
    g.DrawString(LT("<0> 枚", player.GetNumGameCoins()), 198, FOOTER_Y, Graphics::ANCHOR_RIGHT);
  }

  void DrawPurchaseFooter(Graphics& g) const {
    g.SetColor(AppData::DEF_COLOR_BLACK);
    // The test for an empty list must come first, as the second one reads purchases_[select_].
    if (purchases_.empty() || !purchases_[select_]->IsConsume()) {
      return g.DrawString(LT("正常に受取れた全商品です。"), CENTER_X, FOOTER_Y, Graphics::ANCHOR_CENTER);
    }
    const ConsumeInfo& purchase = *purchases_[select_];
    const int left = purchase.GetConsumeLife();
    // A purchase can expire while the screen is open, after InitCoinHistory has filtered the list,
    // so expiry is tested again. An expired one shows its period alone, one with 30 coins left
    // shows the count and, if periods are enabled, the period, and a used-up one just says so.
    if (!HasExpired(purchase)) g.DrawString(left > 0 ? LT("あと <0>枚", left) : LT("使用済み"), 25, FOOTER_Y);
    if (HasExpired(purchase) || (left > 0 && MyConfig::VARIDITY_PERIOD_ENABLE())) {
      g.DrawString(purchase.GetValidityPeriodStr(), 210, FOOTER_Y, Graphics::ANCHOR_RIGHT);
    }
  }

  Array<CoinHistory> changes_;         // newest first
  Array<Ref<ConsumeInfo>> purchases_;  // likewise
};

Ref<SubForm> SubFormFactories::CreateCoinHistory(int page) { return New<SubFormCoinHistory>(page); }

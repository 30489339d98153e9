/*
 * Draws the pieces that shop screens have in common and holds two helpers for the screens around
 * them. DrawShopWindow() comes before DrawShopTitle(), which relies on the origin that it leaves.
 * Nothing is stored here: prices are passed in, while stock and capacity are read from the player
 * at the moment of drawing.
 */
#include "game/subforms/shops/ShopParts.h"

#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/play/office/GameForm.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

void DrawShopWindow(Graphics& g, int height, int barColor, int offsetY) {
  AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, height, offsetY);
  // The bar overhangs the 224 wide window by 3 on both sides, hence 230; DrawShopTitle() centres
  // its text in the same rectangle.
  AppData::DrawInfoBar(g, -3, -3, 230, 39, barColor);
  AppData::DrawMiniStatus(g, 224);
}

void DrawShopTitle(Graphics& g, std::string_view title) {
  g.SetColor(AppData::DEF_COLOR_WHITE);
  Lib::DrawString2(g, title, -3, -3, 230, 39, SHOP_TEXT_CENTERED, 5);
}

void DrawShopPlate(Graphics& g, std::string_view title) {
  g.DrawImage(CommonSet()->img[RESCOM_IMG_MENU_BUTTON], 16, 15);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawText(title, 22, 22, 156, Graphics::ANCHOR_CENTER);
}

void DrawPriceTag(Graphics& g, std::int64_t price, int currency, int right, int y, bool spins) {
  // DrawPrice() returns the width it used, so the icon moves with the digits: a price 30 wide that
  // ends at 219 starts at 189 and has its coin at 175.
  const int left = right - AppData::DrawPrice(g, price, right, y, Graphics::ANCHOR_RIGHT, currency);
  if (currency == AppData::CURRENCY_COIN) return DrawShopCoin(g, left - 14, y - 1, spins);
  CommonSet()->DrawSebAnchor(g, left - 1, y - 2, RESCOM_SEB_ROLL_MONEY, 0, Graphics::ANCHOR_RIGHT);
}

void DrawShopCoin(Graphics& g, int x, int y, bool spins) {
  spins ? CommonSet()->DrawSeb(g, x, y, RESCOM_SEB_COIN) : CommonSet()->DrawSeb(g, x, y, RESCOM_SEB_COIN, 0);
}

void DrawItemStock(Graphics& g, int centerX, int y, bool isRedWhenOver) {
  constexpr int SLASH_FRAME = static_cast<int>(AppData::UnitTypes::Slash);
  const Player& player = *AppData::GetInstance()->player_;
  // Just the stock can turn red; the slash and the capacity stay blue.
  const int digits = isRedWhenOver && player.ItemboxIsOverflowing() ? RESCOM_SEB_NUM_RED : RESCOM_SEB_NUM_BLUE;
  AppData::DrawNumImage(g, player.GetItemStock(), digits, centerX - 5, y, Graphics::ANCHOR_RIGHT);
  CommonSet()->DrawSebAnchor(g, centerX, y, RESCOM_SEB_NUM_BLUE, SLASH_FRAME, Graphics::ANCHOR_CENTER);
  AppData::DrawNumImage(g, player.GetItemCapacity(), RESCOM_SEB_NUM_BLUE, centerX + 29, y, Graphics::ANCHOR_RIGHT);
}

void OpenStoreForLackingCoins() {
  StartEvent(EventIds::EV_NO_COIN);
  AppData::Push(AppData::GetInstance()->frmGame_->GetDialogShop());
}

void HideCursorBelow(const SubForm& screen) {
  const FormManager& forms = *FormManager::GetInstance();
  const int index = forms.GetFormIndex(screen);
  // The lowest form has nothing beneath it. The form below may also be something other than a
  // SubForm, and then it is left alone.
  if (index < 1) return;
  if (const Ref<SubForm> lower = RefCast<SubForm>(forms.GetForm(index - 1))) lower->drawCursor_ = false;
}

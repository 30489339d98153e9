/*
 * Draws the store screen. Draw stops while the form is hidden or inactive, shows the waiting
 * picture while a worker's result is still to be collected, and otherwise centres a 240 by 240
 * area and lets DrawType choose by type_. The pictures read what the updates left behind, such as
 * select_, sales_ and the frame counters, and register the touch areas along with what they show.
 * The index in a command's touch value must be the number select_ uses for the same choice.
 */
#include <algorithm>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/Attempt.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/Lib.h"
#include "game/store/billing/ApplyTask.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/service/CoinReport.h"
#include "game/store/service/ConnectForm.h"
#include "game/store/service/NuvraText.h"
#include "game/store/shop/BillingForm.h"
#include "game/store/shop/SaleList.h"
#include "game/store/shop/ShopKeeper.h"
#include "game/subforms/bonus/AppLinks.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/CursorFrame.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResBilling.h"
#include "resources/ResCom.h"

namespace {

constexpr int SHOP_CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
constexpr int SHOP_TEXT_COLOR = AppData::Rgb(55, 55, 55), SHOP_ROW_COLOR = AppData::Rgb(79, 79, 79);
constexpr int SALES_LEFT = 28, SALES_TOP = 22, SALES_WIDTH = 169;

/// A product's name is "goods|unit|unit of a pack", translated as a whole; the amount stands behind the first part.
enum NamePart { NAME_GOODS, NAME_UNIT, NAME_PACK_UNIT };

// Gives an empty string when the translated name has fewer parts, so a name like "A|B" has no
// NAME_PACK_UNIT and its unit is simply left out.
std::string GetNamePart(const std::string& name, NamePart part) {
  const Array<std::string> parts = StringUtil::Split(NuvraText::LT(name), "|");
  return part < parts.Length() ? parts[part] : "";
}

// A name without a bar is returned as it stands, untranslated and without the amount. With 100 and
// NAME_PACK_UNIT, a name translated as "A|B|C" becomes "A100C" in Japanese and "A x100C"
// otherwise.
std::string NameWithAmount(const std::string& name, int amount, NamePart unit) {
  if (name.find('|') == name.npos) return name;
  return GetNamePart(name, NAME_GOODS) + (MyFormBase::Jp() ? "" : " x") + std::to_string(amount) +
         GetNamePart(name, unit);
}

std::string GetConnectErrorText() {
  if (Config::APPLI_TYPE == Config::APPLITYPE_DOCOMO) {
    return NuvraText::LT("通信を許可し電波を確認して再起動してください。") + "\n" +
           NuvraText::LT("おまかせロック等をご利用の方は解除をご確認ください。") + "\n" +
           NuvraText::LT("ｷｯｽﾞiﾓｰﾄﾞﾌｨﾙﾀ設定中は一部機能がご利用頂けません。");
  }
  return NuvraText::LT(
      "通信を許可し電波を確認して再起動してください。\n"
      "通信OFFの場合は一部の機能がご利用頂けない場合がございます。");
}

void DrawSalePrice(Graphics& g, const std::string& price, int right, int y) {
  g.SetColor(248, 248, 251);
  g.DrawStringBold(price, right, y, AppData::Rgb(29, 73, 156), Graphics::ANCHOR_RIGHT);
}

void DrawSaleRow(Graphics& g, const BillingItem& item, int y, bool isSelected, bool showsPrice) {
  constexpr int right = 187;
  struct Columns {
    int goods, amount, unit;
  };
  // The amount is right-aligned, so x.amount is where its last digit ends. In English it stands
  // before the goods, ending at 83 with the name at 92; otherwise it follows them, ending at 118
  // with the unit at 119.
  const Columns x = MyFormBase::En() ? Columns{92, 83, 159} : Columns{52, 118, 119};
  ResourceManager& set = *CommonSet();
  g.DrawImage(set.img[RESCOM_IMG_MENU_BUTTON_LIGHT], SALES_LEFT, y);
  if (isSelected) {
    set.DrawSeb(g, 39, y + 8, RESCOM_SEB_COIN);
  } else {
    set.DrawSeb(g, 39, y + 8, RESCOM_SEB_COIN, 0);
  }
  AppData::DrawNumImage(g, item.GetProvisionValue(), RESCOM_SEB_NUM_YELLOW_2, x.amount, y + 9, Graphics::ANCHOR_RIGHT);
  g.SetColor(SHOP_ROW_COLOR);
  g.DrawString(GetNamePart(item.GetName(), NAME_GOODS), x.goods, y + 8);
  g.DrawString(GetNamePart(item.GetName(), NAME_UNIT), x.unit, y + 8);
  if (IsSoldOut(item)) {
    g.DrawString(NuvraText::LT("売り切れ"), right, y + 8, Graphics::ANCHOR_RIGHT, AppData::DEF_COLOR_RED);
  } else if (showsPrice) {
    DrawSalePrice(g, item.GetPrice(), right, y + 8);
  }
}

// The product's picture, and the banner below it
int ProductLeft() { return MyFormBase::Jp() ? 23 : 21; }
int ProductWidth() { return 239 - 2 * ProductLeft(); }

/// Two of the staff face the keeper, under the product and its price.
void DrawProductCounter(Graphics& g, const BillingItem& item, const MyFormBase::WindowLayout& window) {
  const int left = window[MyFormBase::WNDRET_BOX_LEFT], top = window[MyFormBase::WNDRET_BOX_TOP];
  const int x = ProductLeft(), width = ProductWidth() - 1;
  ResourceManager& set = *BillingForm::resBilling_;
  g.DrawRect(x, top + 12, width, 53, AppData::Rgb(19, 73, 130));
  Lib::FillGradationRectV(g, x + 1, top + 13, width - 1, 52, AppData::Rgb(12, 175, 255), AppData::Rgb(140, 228, 255),
                          4);
  {
    // The figures are placed at top + 73 and top + 74, below the picture's lower edge at top + 12
    // + 53 = top + 65. Clipping there makes them stand behind the counter, and the block ends the
    // clip before the price box is drawn.
    const ClipGuard counter(g, 0, 0, 240, top + 65);
    set.DrawSeb(g, left + 68, top + 74, RESBILLING_SEB_TALK_ASSIST01R);
    set.DrawSeb(g, left + 84, top + 74, RESBILLING_SEB_TALK_ASSIST00R);
    set.DrawSeb(g, window[MyFormBase::WNDRET_LEFT] + 128, top + 73, RESBILLING_SEB_OWNER_L, 1);
  }

  // The digit count places the unit behind the number, at 9 pixels a digit. For 100 the digits
  // take left + 60 to left + 87, and the unit starts at left + 57 + 27 + 3 = left + 87 in
  // Japanese, two pixels later otherwise.
  const int y = top + 30, digits = static_cast<int>(std::to_string(item.GetProvisionValue()).size());
  DrawBox(g, left + 35, 87, 132, 21, SHOP_ROW_COLOR, AppData::Rgb(236, 241, 249));
  set.DrawSeb(g, left + 43, y, RESBILLING_SEB_TICKET);
  AppData::DrawNumImage(g, item.GetProvisionValue(), RESCOM_SEB_NUM_YELLOW_2, left + 60, y, Graphics::ANCHOR_LEFT);
  g.SetColor(SHOP_TEXT_COLOR);
  g.DrawString(MyFormBase::LF("10,,+2"), GetNamePart(item.GetName(), NAME_PACK_UNIT),
               left + 57 + 9 * digits + (MyFormBase::Jp() ? 3 : 5), y);
  if (!item.GetPrice().empty()) DrawSalePrice(g, item.GetPrice(), left + 162, y);
}

void DrawCoinOffer(Graphics& g, const BillingItem& offer, int value) {
  Lib::DrawGradationBox(g, 8, 31, 182, 77, AppData::Rgb(171, 171, 171), AppData::Rgb(241, 126, 74),
                        AppData::Rgb(253, 181, 255), AppData::Rgb(253, 243, 243), 4);
  g.FillRect(14, 47, 171, 24, AppData::Rgb(255, 212, 0));
  GameView::AddTouch(g, GameView::ID_LIST, 14, 47, 171, 24, value, TouchOption::Create(0).Margin(0, 0, 12, 12));
  g.SetColor(Graphics::WHITE);
  g.DrawStringBold(NameWithAmount(offer.GetName(), offer.GetProvisionValue(), NAME_PACK_UNIT), 99, 59, Lib::BLACK,
                   SHOP_CENTRED);
  for (const int x : {27, 171}) CommonSet()->DrawSeb(g, x, 77, RESCOM_SEB_COIN);
  g.DrawString(offer.GetPrice(), 99, 78, Graphics::ANCHOR_CENTER, AppData::Rgb(61, 61, 61));
}

/// With the finger at its right end while it is selected.
void DrawShortageButton(Graphics& g, const char* text, int x, int index, int selected, int frame) {
  constexpr int y = 116;
  CommonSet()->DrawSeb(g, x, y, RESCOM_SEB_DIALOG_BUTTON);
  g.DrawString(NuvraText::LT(text), x + 42, y + 12, SHOP_CENTRED, SHOP_TEXT_COLOR);
  GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, 85, 25, GameView::VALUE_SELECT | index);
  if (index == selected) DrawFinger(g, x + 73, y + 8, Graphics::FLIP_HORIZONTAL, frame);
}

// The area is passed on as x, y, width and height. The index must be the select_ value for which
// the command was drawn as active.
void AddCommandTouch(Graphics& g, const MyFormBase::Area& area, int index, const TouchOption& option = {}) {
  GameView::AddTouch(g, GameView::ID_DLGSEL, area[0], area[1], area[2], area[3], GameView::VALUE_SELECT | index,
                     option);
}

}  // namespace

void BillingForm::Draw(Graphics& g) {
  constexpr int belowTopBar = 13;
  MyFormBase::Draw(g);
  if (untilActiveHide_ || !Active()) return;
  // A finished worker still counts as waiting until CollectWorker has set the state back to
  // THSTATE_NONE, so no picture is drawn from results that are not yet taken over.
  if (threadState_ != THSTATE_NONE) return DrawWaiting(g);

  const Ref<FormBase> bottom = formMan_->GetDownForm();
  const int drop = bottom && bottom->GetId() == AppData::FORMID_GAME ? belowTopBar : 0;
  const StateGuard state(g);
  // A game view of 320 by 300 gives the origin 40, 30. When the bottom form is the game,
  // everything lies 13 pixels lower, below its top bar.
  const AbsoluteOriginGuard origin(g, (view_->GetGameWidth() - 240) / 2, (view_->GetGameHeight() - 240) / 2 + drop);
  service::Attempt(ToString(), [&] { DrawType(g); });
}

/// A worker that ends within two frames shows no window.
void BillingForm::DrawWaiting(Graphics& g) {
  constexpr int pauseMillis = 50;
  if (threadFrame_ > 1) return ConnectForm::DrawConnect(g);
  // ThreadStart sets threadFrame_ to 0 and CollectWorker counts it up. At 0 and 1 the drawing
  // pauses for 50 ms instead of showing the window, which gives a quick worker time to end.
  threadFrame_ == 0 ? JThread::Yield() : formMan_->DrawAllForms();
  JThread::Sleep(pauseMillis);
}

void BillingForm::DrawType(Graphics& g) {
  switch (type_) {
    case TYPE_HTTP_CONNECT_ERR:
      return DrawConnectError(g);
    case TYPE_COIN_SHOP:
      return DrawCoinShop(g);
    case TYPE_BILLING_ITEM:
      return DrawProduct(g);
    case TYPE_RECEIVED_MARKET:
      return DrawReport(g);
    case TYPE_SHOP_CHOICE:
      return DrawShopChoice(g);
    case TYPE_GET_COIN_CHOICE:
      return DrawCoinShortage(g);
    case TYPE_CANCELED_PURCHASE:
      return DrawCanceled(g);
  }
}

MyFormBase::Area BillingForm::DrawCommand(Graphics& g, std::string_view text, int x, int y, bool active, int margin) {
  g.SetColor(SHOP_TEXT_COLOR);
  return AppData::DrawCommand(g, NuvraText::LT(text), x, y, Graphics::ANCHOR_CENTER, active, margin, active, this,
                              loopCounter_);
}

void BillingForm::DrawConnectError(Graphics& g) {
  DrawWindow(g, 190, 180, NuvraText::LT("メッセージ"), 9, 9, 25, WNDFLAG_BOX);
  TextLayout::Draw(g, GetConnectErrorText(), 40, 68, 166, 124, AppData::DEF_COLOR_BLACK, 6, Graphics::ANCHOR_LEFT);
  DrawCommand(g, "了解", 120, 189, true, 1);
  GameView::AddTouch(GameView::ID_KEYCLICK);
}

void BillingForm::DrawCoinShop(Graphics& g) {
  g.SetOrigin(0, 0);
  // The note on how long coins last is shown in Japanese only and makes the window 29 pixels
  // higher. Its bar juts out by 3 pixels: across from -3 to 227 on a width of 224, and down to 234
  // on a height of 231.
  const bool hasNote = Jp();
  AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, hasNote ? 231 : 202);
  AppData::DrawInfoBar(g, -3, -3, 230, 23);
  {
    const ClipGuard face(g, 15, 0, 14, 16);
    DrawTalkChara(g, 21, 20, ShopKeeper::TALK_CHARA, 0, Graphics::FLIP_HORIZONTAL);
  }
  g.DrawString(NuvraText::LT("コインショップへようこそ"), 112, 8, SHOP_CENTRED, Graphics::WHITE);
  // RebuildSales gives sales_ its value, and DrawSales dereferences it, so until then the shop
  // appears without its list.
  if (sales_) DrawSales(g);
  if (!hasNote) return;
  AppData::DrawInfoBar(g, -3, 195, 230, 39);
  TextLayout::Draw(g, NuvraText::LT("購入したｺｲﾝの有効期間は6ヵ月です。\n毎日遊べばｺｲﾝをｹﾞｯﾄできるかも!?"), -3, 195,
                   230, 39, Graphics::WHITE, 3, SHOP_CENTRED);
}

void BillingForm::DrawSales(Graphics& g) {
  // A single product without a price hides the prices in all rows. The sold-out label doesn't
  // depend on this.
  const bool showsPrices = std::ranges::none_of(*sales_, [](const auto& item) { return item->GetPrice().empty(); });
  const auto rowY = [this](int row) { return SALES_TOP + list_.GetScrollY() + row * list_.GetElementHeight(); };
  list_.DrawScrollBar(g, 208, SALES_TOP);
  // Six rows of 27 with five gaps of 2 take 172 pixels, from 22 to 194, and the clip from 20 to
  // 196 leaves 2 more above and below. Rows that are scrolled out are still drawn and get cut off
  // here.
  const ClipGuard clip(g, 0, 20, 224, 176);
  if (!formMan_->menuForm_ || !formMan_->menuForm_->IsSliding())
    list_.AddAreaTouch(g, SALES_LEFT, SALES_TOP, SALES_WIDTH);
  for (int row = 0; row < sales_->Length(); ++row) {
    DrawSaleRow(g, *(*sales_)[row], rowY(row), row == select_, showsPrices);
    list_.AddElementTouch(g, SALES_LEFT, rowY(row), SALES_WIDTH, ROW_HEIGHT, SALES_TOP, list_.GetAreaHeight(), row,
                          TouchOption::FLAG_THROUGH | TouchOption::FLAG_MARKER);
  }
  // The frame follows the list's cursor, while the highlighted row above follows select_. In an
  // empty list it would surround nothing, so it is left out.
  if (!sales_->empty()) DrawCursorFrame(g, SALES_LEFT - 2, rowY(list_.cursorY_), 171, 26, frame_);
}

// The opener must have set item_, which is dereferenced below. The two commands are the choices 0
// and 1 of select_: reading the terms, and going to buy.
void BillingForm::DrawProduct(Graphics& g) {
  const WindowLayout window = DrawWindow(g, 222, 191, NuvraText::LT("アイテムの購入"), 9, 21, 25, WNDFLAG_BOX);
  const int top = window[WNDRET_BOX_TOP];
  const TouchOption wide = TouchOption::Create(0).Margin(20, 20, 20, 20);
  AddCommandTouch(g, DrawCommand(g, "利用規約を読む(必読)", 120, window[WNDRET_TOP] + 5, select_ == 0, 10), 0, wide);
  DrawProductCounter(g, *item_, window);
  DrawBox2(g, ProductLeft(), top + 67, ProductWidth(), 46, AppData::Rgb(7, 57, 159), AppData::Rgb(206, 217, 152),
           AppData::Rgb(114, 140, 174));
  g.DrawString(LF("10,,+1"), NuvraText::LT("規約に同意してﾏｰｹｯﾄへ移動"), 120, top + 89, SHOP_CENTRED,
               AppData::Rgb(255, 251, 240));
  const char* const go = skipUpdateSales_ ? "買いに行く" : "規約に同意して買いに行く";
  AddCommandTouch(g, DrawCommand(g, go, 120, GetBoxFooterY(window[WNDRET_BOX_BOTTOM]) + 2, select_ == 1, 10), 1, wide);
}

// Needs the task given to the constructor, whose default is null. Here the amount takes NAME_UNIT,
// not the pack's unit that the offers use.
void BillingForm::DrawReport(Graphics& g) {
  const std::string goods = NameWithAmount(task_->name_, task_->GetProvisionValue(), NAME_UNIT);
  const WindowLayout window = CoinReport::Draw(g, *this, *resBilling_, goods, frame_, {27, 18});
  if (!Jp() || task_->GetProvisionType() != MyBilling::TICKET_PRODUCT) return;
  DrawMiniBox(g, window[WNDRET_LEFT] - 1, window[WNDRET_BOTTOM], 214);
  g.DrawString(NuvraText::LT("購入ｺｲﾝの有効期間は6ヵ月です"), window[WNDRET_LEFT] + 106, window[WNDRET_BOTTOM] + 4,
               Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
}

void BillingForm::DrawShopChoice(Graphics& g) {
  constexpr std::array shops{"dazaz商会", "チケットショップ"};
  DrawBox2(g, 33, 67, 174, 107, AppData::Rgb(150, 153, 225), AppData::Rgb(85, 87, 171), AppData::Rgb(253, 253, 253));
  AppData::DrawBox(g, 42, 91, 156, 77);
  g.DrawString(NuvraText::LT("どちらに入店しますか"), 120, 75, Graphics::ANCHOR_CENTER, SHOP_TEXT_COLOR);
  for (int shop = 0; shop < std::ssize(shops); ++shop) {
    // The rows are at 104 and 141. The owners are placed at 126 and 162 but clipped at y + 14, so
    // at 118 and 155, which leaves their busts. The order of the shops fixes both the touch index
    // and the figure.
    const int y = 104 + 37 * shop;
    AddCommandTouch(g, DrawCommand(g, shops[shop], 125, y, shop == select_, 1), shop);
    const ClipGuard bust(g, 0, 0, 240, y + 14);
    resBilling_->DrawSeb(g, 55, y + 22 - shop, RESBILLING_SEB_OWNER_R, shop);
  }
}

void BillingForm::DrawCoinShortage(Graphics& g) {
  g.SetOrigin(0, 0);
  const StateGuard windowClip(g);
  AppData::DrawMiniWindow(g, 198, 147, wipeRatio_);
  g.DrawString(NuvraText::LT("コインが必要です。"), 99, 12, Graphics::ANCHOR_CENTER, Graphics::WHITE);
  // There is no offer before the list is built or when it has fewer than two products. Then the
  // finger for this choice is missing too, even if select_ is on it.
  if (const Ref<BillingItem> offer = GetOffer()) {
    DrawCoinOffer(g, *offer, GameView::VALUE_SELECT | GET_COIN_CHOICE_SELECT_BUY_COIN);
    if (select_ == GET_COIN_CHOICE_SELECT_BUY_COIN) DrawFinger(g, 177, 54, Graphics::FLIP_HORIZONTAL, frame_);
  }
  const bool hasBonuses = HasAppPage();
  // A lone button is centred, as 57 + 42 = 99 is the middle of the 198 wide window. Two buttons of
  // 85 leave 9 pixels at either edge: 9 to 94 and 104 to 189.
  DrawShortageButton(g, "他の商品", hasBonuses ? 9 : 57, GET_COIN_CHOICE_SELECT_COIN_SHOP, select_, frame_);
  if (hasBonuses) DrawShortageButton(g, "ﾎﾞｰﾅｽへ", 104, GET_COIN_CHOICE_SELECT_INSTALL_BONUS, select_, frame_);
}

void BillingForm::DrawCanceled(Graphics& g) {
  constexpr int width = 168, height = 33;
  // Centred by its own size and not through the 240 by 240 area: a view 240 wide gives (240 - 168)
  // / 2 = 36.
  g.SetOrigin((view_->GetGameWidth() - width) / 2, (view_->GetGameHeight() - height) / 2);
  DrawBox2(g, 0, 0, width, height, AppData::Rgb(150, 188, 251), AppData::Rgb(4, 19, 41), AppData::Rgb(5, 48, 122));
  g.DrawString(NuvraText::LT("購入しませんでした。"), width / 2, height / 2, SHOP_CENTRED, Graphics::WHITE);
  GameView::AddTouch(GameView::ID_DLGCMD);
}

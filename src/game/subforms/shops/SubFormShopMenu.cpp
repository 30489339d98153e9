/*
 * Drives the shop page of the menu, with its entries for coins, rooms, the bargain shop and the
 * president. The ROWS table ties each entry to the menu id used for unlocking and marks, and to
 * the screen it opens. Updates handle the selection and the president's idle turns, while drawing
 * reads the same table and swaps in a placeholder text for locked entries. form_ remembers that
 * the president's screen was opened, so the sign that he wants to talk is kept up to date.
 */
#include "game/subforms/shops/SubFormShopMenu.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/AvatarEventData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/screens/MenuForm.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/MenuEntries.h"
#include "resources/ResCom.h"
#include "resources/ResMeeting.h"

// The -1 values must not reach a menu or screen lookup, so each use of these fields tests for
// ENTRY_COINS first.
struct SubFormShopMenu::Row {
  std::string_view caption, explanation;
  int menu = -1, screen = -1;  // the coin store has neither
};

// Indexed by entry number, so the order here must match the ENTRY_ constants.
const SubFormShopMenu::Row SubFormShopMenu::ROWS[] = {
    {"コインをゲット", "コインを大量にゲットできます。"},
    {"部屋を飾る", "家具の配置やフロアの追加が出来ます。", Player::MENU_ROOM_CUSTOM, TYPE_ROOM_DECORATION},
    {"お得なショップ", "お買い得。お買い得。お買い得。", Player::MENU_ITEM_SHOP, TYPE_ITEM_SHOP_MENU},
    {"社長育成", "社長の育成が出来ます。", Player::MENU_PRESIDENT, TYPE_PRESIDENT_HOME},
};

// Has to be called before InitShopMenu, which honours the request once and then goes back to
// starting on the coins.
void SubFormShopMenu::PreselectPresident() {
  keepsSelection_ = true;
  select_ = ENTRY_PRESIDENT;
}

void SubFormShopMenu::InitShopMenu() {
  if (!std::exchange(keepsSelection_, false)) select_ = ENTRY_COINS;
  presidentWantsTalk_ = IsPresidentEventWaiting();
  form_ = nullptr;
}

// True while some event meets its terms and still has runs left: 1 run of 2 counts, 2 of 2 does
// not.
bool SubFormShopMenu::IsPresidentEventWaiting() const {
  return dataMan_->avatarEventData_.FindIf(
      [](const AvatarEventData* event) { return event->CheckTerm() && event->exeNum_ < event->limitTimes_; });
}

bool SubFormShopMenu::IsUnlocked(int entry) const {
  return entry == ENTRY_COINS || apdat_->player_->CheckMenu(ROWS[entry].menu);
}

// Updating

void SubFormShopMenu::UpdateShopMenu() {
  // A visit to the president can use up or unlock events, so the answer is worked out again on
  // updates after his screen was opened, until InitShopMenu clears form_.
  if (form_) presidentWantsTalk_ = IsPresidentEventWaiting();
  // Holding left or right suggests the player is just paging through the menus, so the first-visit
  // event waits.
  const bool passesBy = canvas_->CheckKeyState(Canvas::KEY_LEFT) || canvas_->CheckKeyState(Canvas::KEY_RIGHT);
  if (!passesBy) StartEvent(EventIds::EV_FIRST_SHOP_MENU_SELECT);
  if (frame_ % 20 == 0) TurnPresident();

  StepSelection(*canvas_, select_, ENTRIES_NUM, Canvas::KEY_UP, Canvas::KEY_DOWN);
  // Selecting is ignored while the page slides, matching DrawEntry, which adds no touch areas
  // then.
  if (!IsMenuSliding() && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return OpenEntry();
  if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    formMan_->menuForm_->SelectDevelopMenu();
    Pop();
  }
  CommonSeb(RESCOM_SEB_FINGER).Frame();
  CommonSeb(RESCOM_SEB_AVATAR_PARTS_FRAME).Frame();
}

// Body and head are drawn by separate coin flips, so they may face opposite ways.
void SubFormShopMenu::TurnPresident() {
  Avatar& president = *apdat_->player_->avatar_;
  president.bodyFlip_ = AppData::Random(2) == 0;
  president.headFlip_ = AppData::Random(2) == 0;
}

void SubFormShopMenu::OpenEntry() {
  if (select_ == ENTRY_COINS) {
    Push(New<BillingForm>(BillingForm::TYPE_COIN_SHOP));
  } else if (EnterMenu(ROWS[select_].menu)) {
    const Ref<SubForm> screen = CreateSubForm(ROWS[select_].screen);
    if (select_ == ENTRY_PRESIDENT) form_ = screen;
    Push(screen);
  }
}

// Drawing

void SubFormShopMenu::DrawShopMenu(Graphics& g) {
  AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, std::nullopt, 224, 196, 0, true, false, 0, true);
  // The window is drawn before this shift, so its frame stays in place while the contents slide by
  // x_.
  const OriginGuard slide(g, x_, 0);
  AppData::DrawInfoBar(g, -3, -3, 230, 39);
  AppData::DrawMiniStatus(g, 224);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  Lib::DrawString2(g, LT(IsUnlocked(select_) ? ROWS[select_].explanation : UNKNOWN_MENU_STR), -3, -3, 230, 39,
                   Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
  for (int entry = 0; entry < ENTRIES_NUM; ++entry) DrawEntry(g, entry);
}

void SubFormShopMenu::DrawEntry(Graphics& g, int entry) {
  ResourceManager& common = *apdat_->resCom_;
  const Player& player = *apdat_->player_;
  const bool isTall = entry == ENTRY_PRESIDENT, isUnlocked = IsUnlocked(entry), isSelected = entry == select_;
  // Rows start at 46, 78, 110 and 142. The taller president button comes last, so it overlaps no
  // row below.
  const int y = 46 + 32 * entry;

  g.DrawImage(common.img[isTall ? RESCOM_IMG_PRESIDENT_BUTTON : RESCOM_IMG_MENU_BUTTON_LIGHT], 29, y);
  if (isUnlocked) isTall ? DrawPresident(g) : common.DrawSeb(g, 36, y + 4, RESCOM_SEB_SHOP_ICON, entry);
  if (isSelected) DrawCursorRect(g, 27, isTall ? y - 1 : y, 171, isTall ? 49 : 26);
  if (entry != ENTRY_COINS && player.IsMenuDrawNew(ROWS[entry].menu)) common.DrawSeb(g, 6, y + 8, RESCOM_SEB_MENU_NEW);
  // Lies almost exactly over the new mark and is drawn later, so on a sale day it covers that
  // mark.
  if (entry == ENTRY_ITEMS && player.IsSaleDay()) g.DrawImage(common.img[RESCOM_IMG_SALE], 5, y + 7);

  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawStringBold(LT(isUnlocked ? ROWS[entry].caption : UNKNOWN_MENU_STR), 112, y + (isTall ? 5 : 8),
                   AppData::DEF_COLOR_WHITE, Graphics::ANCHOR_CENTER);
  if (isTall && !isUnlocked) DrawShutter(g);
  if (IsMenuSliding()) return;
  GameView::AddTouch(g, GameView::ID_LIST, 29, y, 169, isTall ? 48 : 27, GameView::VALUE_SELECT | entry,
                     TouchOption::Create().Margin(0, 0, 0, 0));
}

void SubFormShopMenu::DrawPresident(Graphics& g) {
  ResourceManager& common = *apdat_->resCom_;
  const Player& player = *apdat_->player_;
  // Switches between 0 and 1 every 10 frames: frame 25 gives 2 % 2 = 0 and frame 37 gives 3 % 2 =
  // 1.
  const int blink = frame_ / 10 % 2;
  for (int slot = 0; slot < Player::SCHEDULES_NUM; ++slot) {
    const ScheduleData* schedule = player.GetSchedule(slot);
    // A running schedule keeps its lamp on frame 0, a waiting one blinks, and an empty slot has no
    // lamp.
    if (schedule) common.DrawSeb(g, 31 + 9 * slot, 144, RESCOM_SEB_SCHEDULE_LAMP, schedule->IsRunning() ? 0 : blink);
  }

  const int energy = player.avatar_->GetParam(Avatar::PARAM_ENERGY);
  energy > 0 ? player.avatar_->Draw(g, 112, 186) : common.DrawSeb(g, 95, 166, RESCOM_SEB_PRESIDENT_TIRED, blink);
  if (presidentWantsTalk_) common.DrawSeb(g, 46, 149 + blink, RESCOM_SEB_PRESIDENT_TRAINING_ICON);
  // With no energy left the hearts appear only in every other phase, so they flash in step with
  // the tired picture.
  if (energy > 0 || blink == 0) DrawHearts(g, energy, Avatar::ENERGY_MAX, 144, 178);
}

void SubFormShopMenu::DrawShutter(Graphics& g) {
  constexpr int SLAT = 6;
  const ClipGuard clip(g, 31, 144, 165, 44);
  // Eleven slats from 143 to 183 overlap the edges of the button, and the clip trims them to its
  // inner area.
  for (int y = 143; y <= 183; y += 4) apdat_->resMeeting_->DrawSeb(g, 22, y, RESMEETING_SEB_BLIND, SLAT);
}

Ref<SubForm> SubFormFactories::CreateShopForm() { return New<SubFormShopMenu>(); }

/*
 * Handles taps on the buttons that lie over the office and works out where those buttons stand.
 * OnTouchEvent sorts a touch by component id: button values go to ClickButton, map touches to
 * OnTouchCamera and shortcuts to OnTouchShortcut. ClickButton opens a form, spends a ticket or
 * runs an event, often with a touch effect over the pressed button. The effect takes its place
 * from GetButtonDrawX and GetButtonDrawY, which read the VIEW_W and VIEW_H set by Draw, so a Draw
 * must have come first.
 */
#include "framework/app/screen/Canvas.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/TouchEffectManager.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/shops/SubFormShopMenu.h"
#include "resources/ResGame.h"

namespace {

// What a touch effect needs to redraw a pressed button. A row's index in the table below is the
// button type, so a new type needs its row at the same position; at() throws std::out_of_range for
// a type beyond the table.
struct ButtonLook {
  int sprite, frame;
  bool isOnMap;  // zoomed with the office
};
/// By button type.
constexpr std::array<ButtonLook, 7> BUTTON_LOOKS{{
    {RESGAME_SEB_SPEED_DEVELOP_BUTTON, 0, false},
    {RESGAME_SEB_RELEASE_EVENT_BUTTON, 0, false},
    {RESGAME_SEB_RELEASE_EVENT_BUTTON, 1, false},
    {RESGAME_SEB_RELEASE_EVENT_BUTTON, 2, false},
    {RESGAME_SEB_MEETING_POINT, 0, true},
    {RESGAME_SEB_GIFT_BOARD, 0, true},
    {RESGAME_SEB_GIFT_BOARD, 1, true},
}};
constexpr int OUTSOURCING_PUSH_DELAY = 5;

// Accepts two closed ranges of values and so depends on the order of the DLGCMD_VALUE constants: a
// new button must fall inside one of them, or OnTouchEvent leaves its touches alone.
bool IsOfficeButton(int value) {
  return (value >= GameForm::DLGCMD_VALUE_MINI_GAME_1 && value <= GameForm::DLGCMD_VALUE_MEETING_POINT) ||
         (value >= GameForm::DLGCMD_VALUE_HELPER && value <= GameForm::DLGCMD_VALUE_GIFT);
}

}  // namespace

// Returns false for a touch dealt with here and true for one left alone. An office button swallows
// its other touch types too, though just the click acts.
bool GameForm::OnTouchEvent(const TouchEvent& e) {
  const int value = e.component->value;
  switch (e.component->id) {
    case GameView::ID_DLGCMD:
      if (!IsOfficeButton(value)) return true;
      if (e.type == TouchEvent::TYPE_CLICK) ClickButton(value);
      return false;
    case GameView::ID_CAMERA:
      OnTouchCamera(e);
      return false;
    case GameView::ID_SHORTCUT:
      OnTouchShortcut(e.type, value);
      return false;
  }
  return true;
}

// The switch takes the values with a meaning of their own; what is left belongs to a numbered
// group. Values below DLGCMD_VALUE_SITE count as outsourcing slots and the rest as helpers, so the
// constants must keep that order. DLGCMD_VALUE_OUTSOURCING + 2 becomes slot 2.
void GameForm::ClickButton(int value) {
  Player& player = *apdat_->player_;
  switch (value) {
    case DLGCMD_VALUE_MINI_GAME_1:
    case DLGCMD_VALUE_MINI_GAME_2:
      return;
    case DLGCMD_VALUE_AVATAR:
      apdat_->frmMenu_->SelectMenu(MenuForm::MENU_SHOP);
      return apdat_->frmMenu_->subMenus_[MenuForm::MENU_SHOP]->As<SubFormShopMenu>().PreselectPresident();
    case DLGCMD_VALUE_SPEED_DEVELOP_BUTTON:
      return ClickSpeedDevelop();
    case DLGCMD_VALUE_ROULETTE:
      Push(SubForm::CreateRoulette(player.loginDays_));
      return;
    case DLGCMD_VALUE_RELEASE_EVENT_REST:
    case DLGCMD_VALUE_RELEASE_EVENT_IMPROVEMENT:
    case DLGCMD_VALUE_RELEASE_EVENT_AD:
      // The release values, button types and special commands run in parallel, so one offset
      // serves them all: a value one above REST gives the button type one above REST and command
      // 1.
      AddButtonTouchEffect(BUTTON_TYPE_RELEASE_EVENT_REST + value - DLGCMD_VALUE_RELEASE_EVENT_REST);
      Push(SubForm::CreateSpecialCommand(value - DLGCMD_VALUE_RELEASE_EVENT_REST));
      return;
    case DLGCMD_VALUE_SITE:
      Push(LT("ヌブラパークへ接続します"), LT("はい\tいいえ"));
      dialog_->dialogId_ = DLGID_SITE_BANNER;
      return;
    case DLGCMD_VALUE_FRIEND_ROOM:
      Push(MyFriend::GetInstance()->GetCurrentForm());
      return;
    case DLGCMD_VALUE_MEETING_POINT:
      return ExplainButton(BUTTON_TYPE_MEETING_POINT, EventIds::EV_MEETING_POINT_EXPLAIN);
    case DLGCMD_VALUE_GIFT:
      return ExplainButton(BUTTON_TYPE_GIFT, EventIds::EV_GIFT_BOARD_TOUCH);
  }
  if (value < DLGCMD_VALUE_SITE) return ClickOutsourcing(value - DLGCMD_VALUE_OUTSOURCING);
  Push(SubForm::CreateHelperExplain(apdat_->dataMan_->helperData_[value - DLGCMD_VALUE_HELPER]));
}

void GameForm::ClickSpeedDevelop() {
  if (apdat_->player_->GetSpeedDevelopNum() > 0) {
    apdat_->player_->UseSpeedDevelop();
    apdat_->ReserveAutoSave();
  } else {
    Push(SubForm::CreateBuyDialog(SubForm::PURCHASE_SPEED_DEVELOP));
  }
  // Added after the ticket is spent, so the effect picks its frame by the count that is left.
  AddButtonTouchEffect(BUTTON_TYPE_SPEED_DEVELOP);
}

void GameForm::ClickOutsourcing(int slot) {
  AddButtonTouchEffect(BUTTON_TYPE_OUTSOURCING);
  // With two friend companies, slots 0 and 1 open the selection, while slot 2 gets a talk saying
  // that nobody is free. Either form is pushed with a delay, which gives the touch effect some
  // time first.
  const Ref<SubForm> screen =
      slot < apdat_->friendCompanyList_.Length()
          ? SubForm::CreateOutsourcingFriendSelect(slot)
          : SubForm::CreateTalk(LT("頼める相手が今は居ないようです。\n明日になれば…復活するとの噂ですよ。"),
                                std::nullopt);
  apdat_->AddDelayPushForm(screen, OUTSOURCING_PUSH_DELAY);
}

void GameForm::ExplainButton(int buttonType, int eventId) {
  AddButtonTouchEffect(buttonType);
  // A failed event ends in the log and the touch is still finished normally; exceptions of other
  // kinds than Exception pass through.
  try {
    apdat_->dataMan_->eventData_[eventId]->ExeAutoEvent(true, false);
  } catch (const Exception& failure) {
    Log::Info("event of a button", failure);
  }
}

void GameForm::OnTouchShortcut(int type, int shortcut) {
  if (type != TouchEvent::TYPE_CLICK) return;
  if (shortcut == AppData::SHORTCUT_KETTEI) canvas_->KeyClick(Canvas::KEY_SELECT);
  if (shortcut == AppData::SHORTCUT_STATUS) OpenEquipMenu();
  if (shortcut == AppData::SHORTCUT_CLOSE) canvas_->KeyClick(Canvas::KEY_SOFT1);
  if (shortcut == AppData::SHORTCUT_BACK) canvas_->KeyClick(Canvas::KEY_SOFT2);
}

// Touch values

int GameForm::GetTouchValue(int type, int index) {
  const int kind = GameView::TypeOf(type);
  if (kind == GameView::VALUE_SELMENU) return apdat_->frmMenu_->GetTouchValue(kind, index);
  return MyFormBase::GetTouchValue(kind, index);
}

void GameForm::SetTouchValue(int type, int value) {
  const int kind = GameView::TypeOf(type);
  if (kind == GameView::VALUE_PUBLISH_GAME) return OpenPublishedGame(value);
  if (kind == GameView::VALUE_SELMENU) return apdat_->frmMenu_->SetTouchValue(kind, value);
  MyFormBase::SetTouchValue(kind, value);
}

// Reports that are due come before the list: while one waits, its form opens in place of the list.
// Otherwise the list starts with the tapped slot selected, which is set before Push.
void GameForm::OpenPublishedGame(int index) {
  if (apdat_->player_->GetPublishGameReportCount() > 0) {
    Push(SubForm::CreateDuePublishGameReport(true, index));
    return;
  }
  darken_ = true;
  const Ref<SubForm> list = SubForm::CreateSubForm(SubForm::TYPE_PUBLISH_GAME);
  list->select_ = index;
  Push(list);
}

// Where the buttons are

void GameForm::AddMapButton(Graphics& g, int x, int y, int width, int height, int value) const {
  if (IsInPlay()) AppData::AddButtonTouchDelay(g, x, y, width, height, value, true);
}

void GameForm::AddButtonTouchEffect(int buttonType) {
  const ButtonLook& look = BUTTON_LOOKS.at(buttonType);
  const bool isUsedUp = buttonType == BUTTON_TYPE_SPEED_DEVELOP && apdat_->player_->GetSpeedDevelopNum() <= 0;
  Seb& seb = *apdat_->resGame_->seb[look.sprite];
  const Sprite sprite = seb.GetSprite(isUsedUp ? 1 : look.frame, 0);
  const float u = sprite.U, v = sprite.V, width = sprite.W, height = sprite.H;
  // Buttons on the map grow with the office, 1.5 times at scale_ 150; those fixed to the view keep
  // their size.
  const TouchEffect::Button button{
      seb.GetImage(sprite.TexId), width, height, {u, v, width, height}, look.isOnMap ? scale_ / 100.0f : 1};
  TouchEffectManager::GetInstance()->AddEffect(view_, TouchEffect::ID_BUTTON, GetButtonDrawX(buttonType),
                                               GetButtonDrawY(buttonType), nullptr, button);
}

int GameForm::GetButtonDrawX(int buttonType) const {
  const int cameraX = ::Camera::GetInstance()->GetX();
  switch (buttonType) {
    case BUTTON_TYPE_SPEED_DEVELOP:
      // Slides in from beyond the right edge: with VIEW_W 240 it goes from 240 to 205 in
      // BUTTON_SLIDE_FRAMES.
      return Graph::Easing(VIEW_W, VIEW_W - 35, BUTTON_SLIDE_FRAMES, speedDevelopButtonFrame_, 80);
    case BUTTON_TYPE_RELEASE_EVENT_REST:
    case BUTTON_TYPE_RELEASE_EVENT_IMPROVEMENT:
    case BUTTON_TYPE_RELEASE_EVENT_AD:
      return VIEW_W - 34;
    case BUTTON_TYPE_MEETING_POINT:
      return apdat_->player_->rooms_[0]->GetFloorWidthOffset() + cameraX + 318;
    case BUTTON_TYPE_OUTSOURCING:
      return apdat_->player_->rooms_[0]->GetFloorWidthOffset() + cameraX + 720;
    case BUTTON_TYPE_GIFT:
      return apdat_->player_->rooms_[0]->GetFloorWidthOffset() + cameraX + 794;
  }
  return 0;
}

int GameForm::GetButtonDrawY(int buttonType) const {
  const int cameraY = ::Camera::GetInstance()->GetY();
  switch (buttonType) {
    case BUTTON_TYPE_SPEED_DEVELOP:
      return VIEW_H - (view_->GetSideSoftWidth() > 0 ? 82 : 70);  // above the key in the corner
    case BUTTON_TYPE_RELEASE_EVENT_REST:
    case BUTTON_TYPE_RELEASE_EVENT_IMPROVEMENT:
    case BUTTON_TYPE_RELEASE_EVENT_AD:
      // Types 1 to 3 stand at 33, 66 and 99. The publish buttons start at 33 with 23 units a slot,
      // so 69 clears three slots and moves the first release button to 102.
      return 33 * buttonType + (HasPublishGameButtons() ? 69 : 0);
    case BUTTON_TYPE_MEETING_POINT:
      return cameraY - 30;
    case BUTTON_TYPE_OUTSOURCING:
    case BUTTON_TYPE_GIFT:
      return Room::GetFloorHeightOffset(0) + cameraY + 103;
  }
  return 0;
}

bool GameForm::HasPublishGameButtons() const {
  return apdat_->dataMan_->eventData_[EventIds::EV_FIRST_PUBLISH_GAME_LIST_SELECT]->IsExecuted();
}

/*
 * Shows one staff member and runs a small state machine on processStep_: hiring an applicant,
 * dismissing, plain browsing, or gaining experience after a power-up. InitStaffStatus sets up the
 * starting step, UpdateStaffStatus first handles an answered dialog and then passes the frame to
 * the handler of the step, and DrawStaffStatus draws to match. A gain runs from READY_GET_EXP
 * through GET_EXP and WAITING_KEY_INPUT to NORMAL, and gain_ exists for just that stretch.
 * Questions are kept in dialog_ with an id, on which Accept acts once the answer is yes.
 */
#include "game/subforms/staff/SubFormStaffStatus.h"

#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/staff/PowerUpOffer.h"
#include "game/subforms/staff/StatusPages.h"
#include "game/subforms/training/SubFormItemThrow.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Colleagues.h"
#include "game/subforms/widgets/PowerUps.h"
#include "resources/ResCom.h"

// Opening

void SubFormStaffStatus::InitStaffStatus() {
  scrollValue_ = PAGE_MAIN;
  // The finger that opened the screen may still be down. The buttons take no touch until
  // UpdateStaffStatus sees it lifted, so the same touch can't press one.
  isTouchEnable_ = !view_->IsTouch();
  untilActiveHide_ = false;  // it shows behind the talks that explain it
  switch (processStep_) {
    case STAFF_STATUS_STEP_JOIN:
      // staff_ is replaced here, so Hire and the drawing work on the member CreateStaff returns
      // for this data id, not on the Ref given to the constructor.
      staff_ = Staff::CreateStaff(staff_->staffData_->id_);
      staff_->RecoverHpMax();
      flag_ = FLAG_FADE_IN;
      // UpdateStaffStatus takes off 30 per frame, so the fade is over at the ninth update: 255 - 8
      // * 30 = 15, then 0.
      fade_ = 255;
      break;
    case STAFF_STATUS_STEP_READY_GET_EXP:
      return StartGain();
    case STAFF_STATUS_STEP_DISMISSAL:
      StartEvent(EventIds::EV_FIRST_DISMISSAL_SELECT);
      break;
    case STAFF_STATUS_STEP_NORMAL:
      StartEvent(EventIds::EV_FIRST_STAFF_STATUS_SELECT);
      break;
  }
}

// UpdateGain and UpdateWaiting use gain_ without a check, so their steps have to be reached by way
// of READY_GET_EXP. Both soft labels stay blank until UpdateGain gives back the way out.
void SubFormStaffStatus::StartGain() {
  gain_.emplace(staff_, options_);
  booster_ = FindPowerUpBoost(staff_->room_);
  wipeRatio_ = 0;
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
}

// Updating

bool SubFormStaffStatus::OnTouchEvent(const TouchEvent& e) {
  if (e.type != TouchEvent::TYPE_CLICK) return SubForm::OnTouchEvent(e);
  const auto isShortcut = [&](int id) { return e.component->id == GameView::ID_SHORTCUT && e.component->value == id; };
  // A zero-based floor, or -1 if no floor is over its limit. Floor 0 is shown as 1 in the warning,
  // which takes the place of closing.
  const int costlyFloor = apdat_->CheckRoomCostOver();
  if (e.component->id == GameView::ID_ARROW_UD_PRESS) {
    TurnPage();
  } else if (isShortcut(AppData::SHORTCUT_DECLINE)) {
    select_ = BUTTON_DECLINE;
    AskToDecline();
  } else if (isShortcut(AppData::SHORTCUT_CLOSE) && costlyFloor != -1) {
    const Ref<SubForm> warning =
        CreateDialog(LT("<0>階の最大コストを超えています。\nメンバー変更してください。", costlyFloor + 1));
    warning->isDebugSoftLabel_ = true;
    Push(warning);
  } else {
    return SubForm::OnTouchEvent(e);
  }
  return false;
}

void SubFormStaffStatus::UpdateStaffStatus() {
  constexpr int FADE_STEP = 30;
  // Emptying dialog_ while reading it makes an answer count once. Without a yes the frame goes on
  // as usual.
  if (const Ref<SubForm> dialog = std::exchange(dialog_, nullptr)) {
    if (dialog->GetResult() == AppData::YES) return Accept(dialog->dialogId_);
  }
  fade_ = std::max(fade_ - FADE_STEP, 0);
  if (fade_ == 0) flag_ = 0;
  if (!view_->IsTouch()) isTouchEnable_ = true;

  const bool isPressed = TakeNextPress(processStep_ == STAFF_STATUS_STEP_WAITING_KEY_INPUT);
  switch (processStep_) {
    case STAFF_STATUS_STEP_READY_GET_EXP:
      return UpdateTransition();
    case STAFF_STATUS_STEP_GET_EXP:
      return UpdateGain(isPressed);
    case STAFF_STATUS_STEP_WAITING_KEY_INPUT:
      return UpdateWaiting(isPressed);
    default:
      return UpdateBrowsing(isPressed);
  }
}

// DIALOG_GO_SHOPPING is not declared with this class's own ids but shares their number space, so a
// new id must differ from it too.
void SubFormStaffStatus::Accept(int dialogId) {
  if (dialogId == DIALOG_GO_SHOPPING) Push(CreateSubForm(TYPE_ITEM_SHOP));
  if (dialogId == DIALOG_DECLINE) Decline();
  if (dialogId == DIALOG_DISMISS) {
    Pop();
    Push(CreateDismissalConfirm(staff_));
  }
}

// Opens the blind by 5 per frame, or by 15 while select is held: 20 updates or 7. It then waits
// until the counter passes PAUSE_FRAMES before the gain starts. wipeRatio_ is 0 at the first
// update alone, so the item scene is removed once.
void SubFormStaffStatus::UpdateTransition() {
  constexpr int PAUSE_FRAMES = 10;
  if (wipeRatio_ == 0) LeaveItemThrow();  // still unseen behind the closed blind
  wipeRatio_ = std::min(wipeRatio_ + (canvas_->CheckKeyState(Canvas::KEY_SELECT) ? 15 : 5), 100);
  if (wipeRatio_ < 100 || ++stepFrame_ <= PAUSE_FRAMES) return;
  if (!thrownEvolutionIds_.empty()) Push(SubForm::CreateEvolutionItemThrown(staff_, thrownEvolutionIds_));
  processStep_ = STAFF_STATUS_STEP_GET_EXP;
  StartEvent(EventIds::EV_FIRST_POWER_UP_COMPLETE);
  if (options_.hpRecoveryStock > 0) StartEvent(EventIds::EV_FIRST_HP_RECOVERY_BY_ITEM);
}

/// A full screen on the stack would hide the bars of the office.
void SubFormStaffStatus::LeaveItemThrow() {
  const Ref<SubFormItemThrow> scene = FindSubForm<SubFormItemThrow>();
  if (!scene) return;
  if (scene->ThrewEvolutionItems() && staff_->GetRemaingEvolveCount() > 0) {
    // One entry per evolution item, in list order: its id if it was thrown, else -1. If the second
    // of three was thrown, the list reads -1, id, -1. An empty list makes UpdateTransition skip
    // the evolution screen.
    for (const ItemData* item : staff_->GetEvolutionItemList()) {
      thrownEvolutionIds_.push_back(std::ranges::count(scene->ThrownItems(), item) > 0 ? item->id_ : -1);
    }
  }
  formMan_->RemoveForm(scene);
}

// Update returns true when the maximum level has to be announced. The step here follows gain_'s
// own step, and the save is reserved as soon as the gain has reached its end.
void SubFormStaffStatus::UpdateGain(bool isPressed) {
  if (gain_->Update(isPressed)) {
    StartEvent(EventIds::EV_FIRST_LV_MAX);
    Push(SubForm::CreateStaffLevelMax(staff_));
  }
  if (!gain_->IsIn(STAFF_STATUS_STEP_WAITING_KEY_INPUT)) return;
  processStep_ = STAFF_STATUS_STEP_WAITING_KEY_INPUT;
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
  ReserveAutoSave();
}

// gain_ is still updated, but without the press, which here means going on to browsing. Dropping
// gain_ brings back the page controls and commands in DrawStaffStatus.
void SubFormStaffStatus::UpdateWaiting(bool isPressed) {
  gain_->Update(false);
  if (isPressed) {
    processStep_ = STAFF_STATUS_STEP_NORMAL;
    gain_.reset();
    booster_ = nullptr;
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    Pop();
  }
}

void SubFormStaffStatus::UpdateBrowsing(bool isPressed) {
  constexpr int LONG_PRESS_FRAMES = 15;
  if (processStep_ == STAFF_STATUS_STEP_NORMAL) PageThroughGroup(staff_);
  // With two pages, up and down both lead to the other one.
  if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN) || canvas_->CheckKeyRepeat(Canvas::KEY_UP)) TurnPage();
  if (IsHiring() && (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) || canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT))) {
    select_ = select_ == BUTTON_ACT ? BUTTON_DECLINE : BUTTON_ACT;
  }

  if (isPressed) {
    Choose();
  } else if (longTouchTime_ > LONG_PRESS_FRAMES) {
    longTouchTime_ = 0;
    if (SkillData* skill = staff_->GetSkill()) Push(CreateSkillInfo(skill));
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    IsHiring() ? AskToDecline() : static_cast<void>(Pop());
  }
}

// The decline button comes first because it can be selected while hiring, where Hire would
// otherwise take the press.
void SubFormStaffStatus::Choose() {
  if (select_ == BUTTON_DECLINE) return AskToDecline();
  if (IsHiring()) return Hire();
  if (processStep_ == STAFF_STATUS_STEP_DISMISSAL) return AskToDismiss();
  OfferPowerUp(*this, staff_);
}

void SubFormStaffStatus::AskToDismiss() {
  if (IsLastOnFloor(*staff_)) {
    Push(LT("最後の１人は解雇できません。"));
    return;
  }
  dialog_ = CreateDismissalDialog(staff_);
  dialog_->dialogId_ = DIALOG_DISMISS;
  Push(dialog_);
}

void SubFormStaffStatus::AskToDecline() {
  Push(LT("<0>さんを\nお断りしますか?", staff_->GetFullName()), LT("はい\tいいえ"), AppData::NO);
  // The Push above has set dialog_, so the id can be added afterwards. Accept needs it to tell
  // this yes from the one for a dismissal.
  dialog_->dialogId_ = DIALOG_DECLINE;
}

// The result lets the screen of a prize offer it again.
void SubFormStaffStatus::Decline() {
  CloseHiring(AppData::NO);
  // exchange clears the meeting and tells whether there was one, so a refusal without a meeting
  // asks for no save.
  if (std::exchange(apdat_->player_->meeting_, nullptr)) apdat_->AutoSave();
}

// Takes the first room without staff whose cost limit allows the applicant, then a free place on
// the bench, and failing both asks whom to dismiss. In the last case this screen stays open.
// CloseHiring comes before the newcomer scene is pushed, since removing the sub forms afterwards
// would take that scene too.
void SubFormStaffStatus::Hire() {
  const Player& company = *apdat_->player_;
  const auto suits = [&](const auto& room) {
    return room->IsEmptyOfStaff() && !apdat_->CheckRoomCostOver(room->floor_, staff_->GetCost());
  };
  const auto room = std::ranges::find_if(company.rooms_, suits);
  if (room != company.rooms_.end()) {
    CloseHiring(-1);
    Push(CreateNewcomer(staff_, room->get(), false, false));
  } else if (company.GetEmptySubStaffNum() > 0) {
    // If no room has staff and still none was suitable, cost is what ruled them out. The newcomer
    // scene is told so.
    const bool isCostOver = company.IsEmptyOfStaff();
    staff_->BitOn(Staff::FLAG_WAITING_ROOM);
    CloseHiring(-1);
    Push(CreateNewcomer(staff_, company.GetRoom(0), !isCostOver, isCostOver));
  } else {
    Push(CreateStaffList(STAFF_LIST_MODE_SELECT_DISMISSAL, staff_, 0));
  }
}

// Either this screen alone closes with the result, or the whole stack goes. Pop isn't called in
// the second case, so result_ has to be set by hand.
void SubFormStaffStatus::CloseHiring(int result) {
  if (!options_.isRemovesSubForms) {
    Pop(result);
    return;
  }
  result_ = result;
  apdat_->RemoveAllSubForms(false);
  formMan_->menuForm_->SelectDevelopMenu();
}

// Drawing

void SubFormStaffStatus::DrawStaffStatus(Graphics& g) {
  if (processStep_ == STAFF_STATUS_STEP_READY_GET_EXP) return DrawTransition(g);
  if (IsHiring()) DrawApplicantCount(g);
  AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, std::nullopt, 224, 196, 0, true, false, -5, true);
  if (booster_) DrawPowerUpBoostBanner(g, *booster_);
  DrawHeader(g);
  if (scrollValue_ == PAGE_MAIN) {
    DrawStatusMainPage(g, *staff_, gain_ ? &*gain_ : nullptr, frame_);
  } else {
    DrawStatusJobPage(g, *staff_);
  }
  // While a gain runs there are no buttons. A touch area without bounds serves as the press to go
  // on.
  if (!gain_) {
    DrawPageControls(g);
    return DrawCommands(g);
  }
  DrawNextMark(g, 228, 209);
  GameView::AddTouch(GameView::ID_DLGCMD);
}

// The office comes back through a blind.
void SubFormStaffStatus::DrawTransition(Graphics& g) const {
  constexpr int SLAT = 20;
  // The open part of each 20 pixel slat: at a ratio of 50 it is 10, which leaves white strips 10
  // high. At 100 nothing is drawn.
  const int open = wipeRatio_ * SLAT / 100;
  for (int y = 0; y < VIEW_H && open < SLAT; y += SLAT) g.FillRect(0, y + open, VIEW_W, SLAT - open, Lib::WHITE);
  GameView::AddTouch(GameView::ID_DLGCMD);
}

void SubFormStaffStatus::DrawApplicantCount(Graphics& g) const {
  // The applicant isn't counted among the employed yet: with two of the same id already there,
  // this is the third.
  const int employed = apdat_->player_->GetSameIdStaffsNum(staff_->staffData_->id_);
  Lib::FillView(g, Lib::WHITE);
  DrawBottomTextBox(g, LT("<0>人目のご応募", employed + 1), 4, VIEW_W, AppData::DEF_COLOR_BLACK);
}

void SubFormStaffStatus::DrawHeader(Graphics& g) const {
  constexpr int MIDDLE = Graphics::ANCHOR_MIDDLE;
  const int y = IsHiring() || processStep_ == STAFF_STATUS_STEP_DISMISSAL ? 11 : 16;
  AppData::DrawInfoBar(g, -3, -3, 230, 39);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  constexpr int PLACE_X = 12, NAME_RIGHT = 133;
  int nameX = 37;
  if (!IsHiring()) {
    const std::string place = staff_->IsSubStaff() ? LT("控え ") : LT("<0>階  ", staff_->GetFloor() + 1);
    g.DrawString(place, PLACE_X, y, Graphics::ANCHOR_LEFT | MIDDLE);
    // The bench label has its own width, so the name starts 4 pixels after it. Its room shrinks to
    // match and still ends at NAME_RIGHT, short of the rank.
    if (staff_->IsSubStaff()) nameX = PLACE_X + g.StringWidth(place) + 4;
    DrawPlaceInGroup(g, staff_, 225, 0);
  }
  g.DrawText(LT("<0>さん", staff_->GetFullName()), nameX, y, NAME_RIGHT - nameX, Graphics::ANCHOR_LEFT | MIDDLE);
  g.DrawString(LT("ﾗﾝｸ"), 159, y, Graphics::ANCHOR_RIGHT | MIDDLE);
  AppData::DrawStar(g, 161, y - 8, staff_->staffData_->rank_);
  // Shown under the same step in which UpdateBrowsing pages through the group, and just if there
  // is someone else to page to.
  if (processStep_ == STAFF_STATUS_STEP_NORMAL && CountGroup(*staff_) > 1) AppData::DrawWindowLRArrow(g, 112, 9, 216);
}

void SubFormStaffStatus::DrawPageControls(Graphics& g) const {
  constexpr int UP_ARROW = 2, DOWN_ARROW = 4;
  GameView::AddTouch(g, GameView::ID_VSCROLLBAR, 215, 38, 5, 120, GameView::VALUE_SCROLL,
                     TouchOption::Create({PAGES_NUM, 1, GameView::VALUE_SCROLL}));
  const bool isMain = scrollValue_ == PAGE_MAIN;
  // Switches between 0 and 1 every ten frames, so the arrow bobs outward: 151 and 152 at the
  // bottom, 38 and 37 at the top.
  const int bob = frame_ / 10 % 2;
  const int y = isMain ? 151 + bob : 38 - bob, arrow = isMain ? DOWN_ARROW : UP_ARROW;
  apdat_->resCom_->DrawSeb(g, 112, y, RESCOM_SEB_SCROLL_ARW, arrow);
  GameView::AddTouch(g, GameView::ID_ARROW_UD_PRESS, 112, y, apdat_->resCom_->seb[RESCOM_SEB_SCROLL_ARW], arrow,
                     isMain ? GameView::KEYID_DOWN : GameView::KEYID_UP, TouchOption::Create().Margin(15, 15, 20, 20));
  if (isMain) GameView::AddTouch(g, GameView::ID_OVER, 4, 182, 216, 20, GameView::VALUE_1);
}

void SubFormStaffStatus::DrawCommands(Graphics& g) const {
  if (IsHiring()) {
    DrawRemark(g, staff_->staffData_->employmentFukidashi_);
    DrawButton(g, LT("採用!!"), 112, 207, 96, BUTTON_ACT, select_ == BUTTON_ACT, isTouchEnable_);
    AppData::AddShortcut(g, AppData::SHORTCUT_DECLINE, 193, 203);
    if (select_ == BUTTON_DECLINE) DrawFinger(g, 181, 210, Graphics::FLIP_NONE);
  } else if (processStep_ == STAFF_STATUS_STEP_DISMISSAL) {
    DrawRemark(g, staff_->staffData_->dismissalFukidashi_);
    DrawButton(g, LT("解雇する"), 112, 207, 90, BUTTON_ACT, true, isTouchEnable_);
  } else {
    if (isTouchEnable_) DrawButton(g, LT("ﾊﾟﾜｰｱｯﾌﾟする"), 112, 207, 90, BUTTON_ACT, true);
    if (options_.closeShortcutButton) AppData::AddShortcut(g, AppData::SHORTCUT_CLOSE, 193, 202);
  }
}

// Draws the speech bubble, on the main page alone. The tail shift is 29 - (width + 12) / 2, capped
// at 0: a remark 40 wide gives 3 and so 0, one 100 wide gives -27.
void SubFormStaffStatus::DrawRemark(Graphics& g, const std::string& remark) const {
  constexpr int X = 11, HEAD_X = 40, PADDING = 12;
  if (scrollValue_ != PAGE_MAIN) return;
  // The tail of a long one would cover the hit points.
  const int tail = std::min(HEAD_X - X - (g.StringWidth(remark) + PADDING) / 2, 0);
  AppData::DrawFukidashi2(g, remark, X, 47 + frame_ / 10 % 2, 4, Graphics::ANCHOR_LEFT, Graphics::FLIP_NONE, tail);
}

Ref<SubForm> SubFormFactories::CreateStaffStatus(const Ref<Staff>& staff, int processStep, StaffStatusOptions options) {
  return New<SubFormStaffStatus>(staff, processStep, std::move(options));
}

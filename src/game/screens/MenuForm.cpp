/*
 * Runs the tab bar and the slide from one tab's screen to the next. A touch or a key ends in
 * SelectMenu, which only notes the choice in selMenu_ and touch_. The next _update compares it
 * with oldSelMenu_ and starts a slide, and Slide moves both screens by their x_ and finally pushes
 * the new one onto the form stack. MENU_END as a tab number means that no tab is chosen. Drawing
 * is separate and also registers the touch areas of the tabs.
 */
#include "game/screens/MenuForm.h"

#include "base/Numbers.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Extensions.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/Player.h"
#include "game/online/mail/MailManager.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/staff/StaffGrid.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"
#include "resources/ResWindow.h"

namespace {

constexpr int TAB_SCREEN_WIDTH = 240;
// Slide takes its steps at frames 0, 1 and 2, so a slide lasts three updates.
constexpr int SLIDE_FRAMES = 2, SLIDE_EDGING = 80;

struct BackLine {
  int height, color;
};
// Must equal the sum of the line heights below: 1 + 1 + 1 + 4 + 3 + 2 = 12. Otherwise the strip
// leaves a gap or runs past the bottom edge.
constexpr int MENU_BACK_HEIGHT = 12;
constexpr BackLine MENU_BACK_LINES[] = {{1, AppData::Rgb(37, 156, 142, 192)}, {1, AppData::Rgb(37, 179, 162, 192)},
                                        {1, AppData::Rgb(37, 156, 142, 192)}, {4, AppData::Rgb(37, 122, 99, 192)},
                                        {3, AppData::Rgb(37, 149, 121, 192)}, {2, AppData::Rgb(37, 179, 162, 192)}};

/// A tab shows the mark while one of the company's menu entries from `first` to `last` is new.
struct NewMark {
  int tab, first, last;
};
// The staff and system tabs have no row and so never show this mark.
constexpr NewMark NEW_MARKS[] = {
    {MenuForm::MENU_DEVELOP, 0, 3}, {MenuForm::MENU_MEETING, 4, 4}, {MenuForm::MENU_SHOP, 5, 7}};

/// The store, the friends, the match, the mail and the two mini-games.
bool HidesMenu(int formId) { return Extensions::IsAny(formId, {900, 901, 904, 910, 1000, 1001}); }

bool HasUnseenTrophy() {
  return DataManager::GetInstance()->trophyData_.FindIf(
      [](const TrophyData* trophy) { return trophy->new_ && trophy->IsComplete() && trophy->IsGettable(); });
}

}  // namespace

MenuForm::MenuForm() : MyFormBase(AppData::FORMID_MENU) {}

bool MenuForm::Init() {
  MyFormBase::Init();
  // The order is that of the tab numbers, because selMenu_ is used as the index.
  subMenus_ = {SubForm::CreateSubForm(SubForm::TYPE_DEVELOP_MAIN_MENU), SubForm::CreateStaffList(0, nullptr, 0),
               SubForm::CreateSubForm(SubForm::TYPE_MEETING_MENU), SubForm::CreateSubForm(SubForm::TYPE_SHOP_MENU),
               SubForm::CreateSubForm(SubForm::TYPE_SYSTEM_MENU)};
  for (int tab = 0; tab < MENU_END; ++tab) {
    subMenus_[tab]->Init();
    subMenus_[tab]->wait_ = 0;
    subMenus_[tab]->untilActiveHide_ = false;
  }
  newSebFrame_ = 0;
  touch_ = false;
  SelectDevelopMenu();
  return true;
}

// Choosing a tab

int MenuForm::GetTouchValue(int type, int index) {
  // Only the tab choice belongs to the menu; the base class handles other values.
  return GameView::TypeOf(type) == GameView::VALUE_SELMENU ? selMenu_ : MyFormBase::GetTouchValue(type, index);
}

void MenuForm::SetTouchValue(int type, int value) {
  if (GameView::TypeOf(type) != GameView::VALUE_SELMENU) return MyFormBase::SetTouchValue(type, value);
  SelectMenu(value);
}

void MenuForm::SelectMenu(int index) {
  // A slide reads both tab numbers in each step, so a change halfway would make the screens jump.
  if (isSliding_) return;
  // A tab that was chosen but never shown doesn't slide out.
  if (!std::exchange(touch_, true)) oldSelMenu_ = selMenu_;
  // From tab 0, choosing 1 and then 2 before the next update keeps oldSelMenu_ at 0, and the slide
  // goes straight from 0 to 2.
  selMenu_ = index;
  if (index == MENU_STAFF) subMenus_[MENU_STAFF]->As<StaffGrid>().isPreview_ = false;
  if (index != MENU_DEVELOP) return;
  // Choosing this tab counts as having seen the announcement, so it is cleared.
  apdat_->player_->develop_announce_frame_ = 0;
  apdat_->ClearAnnounce();
}

// Takes back a choice that _update hasn't used yet. After that touch_ is false and the call
// changes nothing.
void MenuForm::DeselectMenu(int index) {
  if (selMenu_ == index && std::exchange(touch_, false)) selMenu_ = oldSelMenu_;
}

// Leaves no tab chosen. Both numbers become equal, so no slide starts, and the screens are set
// side by side at 0, 240, 480 and so on.
void MenuForm::SelectDevelopMenu() {
  selMenu_ = oldSelMenu_ = MENU_END;
  for (int tab = 0; tab < MENU_END; ++tab) {
    if (subMenus_[tab]) subMenus_[tab]->x_ = tab * TAB_SCREEN_WIDTH;
  }
}

Ref<SubForm> MenuForm::GetCurrentSubForm() const { return subMenus_.at(selMenu_); }

void MenuForm::StartSliding() {
  isSliding_ = true;
  frame2_ = 0;
  // The old screen leaves the stack here, and during the slide Draw paints both screens itself.
  apdat_->RemoveAllSubForms(false);
  apdat_->RemoveAllEffects();
}

bool MenuForm::Update() {
  MyFormBase::Update();
  CountUp(frame_);
  const Array<Ref<Seb>>& sprites = apdat_->resCom_->seb;
  // Wraps to 0 after the last frame of the sprite. The animations advance even while the menu
  // takes no input.
  newSebFrame_ = Rem(newSebFrame_ + 1, sprites[RESCOM_SEB_NEW]->GetMaxFrame());
  sprites[RESCOM_SEB_DEVELOP_ANNOUNCE]->Frame();
  if (TakesInput()) _update();
  return true;
}

// The top form must be the office or a sub-screen that is a menu, and the office itself must be in
// one of the three states.
bool MenuForm::TakesInput() const {
  const Ref<FormBase> top = formMan_->GetTopForm();
  const Ref<SubForm> subForm = RefCast<SubForm>(top);
  if (top != apdat_->frmGame_ && !(subForm && subForm->IsMenu())) return false;
  return Extensions::IsAny(apdat_->frmGame_->state_,
                           {GameForm::STATE_NORMAL, GameForm::STATE_CATCH, GameForm::STATE_SCREEN_SHOT});
}

void MenuForm::_update() {
  // Keys are ignored while a touch is waiting to be handled, so the touch wins.
  if (!touch_ && !isSliding_ && HasExclusiveCursor()) SelectByKeys();
  // The choice is used up even when it names the tab already shown, which starts no slide.
  if (std::exchange(touch_, false) && selMenu_ != oldSelMenu_) StartSliding();
  if (isSliding_) Slide();
}

// An open staff list keeps the cursor to itself unless it is a preview. Both the keys and the
// touches of the tabs depend on this.
bool MenuForm::HasExclusiveCursor() const {
  const Ref<StaffGrid> list = RefCast<StaffGrid>(formMan_->GetTopForm());
  return !list || list->isPreview_;
}

void MenuForm::SelectByKeys() {
  const bool forward = canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT);
  if (!forward && !canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) return;
  // Adding MENU_END - 1 steps back without a negative number. With five tabs, left from tab 0
  // gives (0 + 4) % 5 = 4, and right from tab 4 gives 0.
  SelectMenu((selMenu_ + (forward ? 1 : MENU_END - 1)) % MENU_END);
  // Must follow SelectMenu, which has just set it to false. A list reached by key opens as a
  // preview, so left and right can go on to the next tab.
  if (selMenu_ == MENU_STAFF) subMenus_[MENU_STAFF]->As<StaffGrid>().isPreview_ = true;
}

void MenuForm::Slide() {
  // From tab 1 to tab 3 in a width of 240, the old screen goes from 0 to -240 and the new one from
  // 240 to 0. Toward a lower tab both go right. Coming from no tab, the new screen enters from the
  // right.
  const bool movesLeft = oldSelMenu_ < selMenu_ || oldSelMenu_ == MENU_END;
  const int width = view_->GetGameWidth(), oldEnd = movesLeft ? -width : width;
  const auto move = [this](int tab, int from, int to) {
    if (subMenus_.at(tab)) subMenus_[tab]->x_ = Graph::Easing(from, to, SLIDE_FRAMES, frame2_, SLIDE_EDGING);
  };
  move(oldSelMenu_, 0, oldEnd);
  move(selMenu_, -oldEnd, 0);

  if (++frame2_ <= SLIDE_FRAMES) return;
  isSliding_ = false;
  // Pushed only when the slide is over, so the screen gets no updates from the stack while it
  // moves.
  if (const Ref<SubForm> screen = GetCurrentSubForm()) formMan_->Push(screen);
}

// Drawing

void MenuForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  if (AppData::ExistsFullScreenInFront(this) || !Drawing()) return;
  // Drawing has returned true, which means that there is a top form.
  const int topId = formMan_->GetTopForm()->GetId();
  if (Extensions::IsAny(topId, {AppData::FORMID_RANK, AppData::FORMID_DEVELOP, AppData::FORMID_DEBUG})) return;
  const bool isOffice = topId == AppData::FORMID_GAME;
  if (isOffice && apdat_->frmGame_->IsFurnitureMode()) return;

  // Outside a slide the open screen is on the stack and is not drawn here.
  for (const int tab : {selMenu_, oldSelMenu_}) {
    if (isSliding_ && subMenus_.at(tab)) subMenus_[tab]->Draw(g);
  }
  if (!isOffice) DrawMainMenu(g);
}

// A sub-screen decides by its own flag, other forms by their id. An empty stack gives false.
bool MenuForm::Drawing() const {
  const Ref<FormBase> top = formMan_->GetTopForm();
  if (const Ref<SubForm> subForm = RefCast<SubForm>(top)) return subForm->Has(SubForm::SHOWS_TABS);
  return top && !HidesMenu(top->GetId());
}

// Centers the 240 wide bar: a game width of 320 moves the tabs 40 to the right, a width of 240 not
// at all.
int MenuForm::GetMenuX(int menuIndex) const {
  return menuIndex * MENU_W + view_->GetGameWidth() / 2 - TAB_SCREEN_WIDTH / 2;
}

// The chosen tab stands 3 higher. With a height of 320 and no offset that is 283 instead of 286.
int MenuForm::GetMenuY(int menuIndex) const {
  return view_->GetGameHeight() + menuOffsetY_ - 34 - (menuIndex == selMenu_ ? 3 : 0);
}

void MenuForm::DrawMainMenu(Graphics& g) {
  if (AppData::ExistsFullScreenInFront(this)) return;
  int y = view_->GetGameHeight() - MENU_BACK_HEIGHT;
  for (const auto& [height, color] : MENU_BACK_LINES) {
    g.FillRect(0, y, view_->GetGameWidth(), height, color);
    y += height;
  }

  const bool takesTouches = TabsTakeTouches();
  // Stops at the first tab without a screen.
  for (int tab = 0; tab < MENU_END && subMenus_[tab]; ++tab) {
    DrawTab(g, tab);
    if (!takesTouches) continue;
    GameView::AddTouch(g, GameView::ID_MAINMENU, GetMenuX(tab), GetMenuY(tab) + 8, MENU_W, MENU_H, tab,
                       TouchOption::Create().Margin(0, 0, 8, 10));
  }
  DrawNewMarks(g);
  DrawSystemMarks(g);
  g.ClearClip();
}

bool MenuForm::IsDevelopAnnounced() const {
  const GameForm& office = *apdat_->frmGame_;
  return AppData::IsTopForm(&office) && !office.IsFurnitureMode() && apdat_->player_->IsAnnounceDevelop();
}

// Stricter than TakesInput: with the office on top only its normal state counts, and a touch held
// by the camera blocks the tabs altogether.
bool MenuForm::TabsTakeTouches() const {
  if (view_->CheckTouch(GameView::ID_CAMERA)) return false;
  const Ref<FormBase> top = formMan_->GetTopForm();
  if (top == apdat_->frmGame_) return apdat_->frmGame_->state_ == GameForm::STATE_NORMAL;
  const int type = SubForm::TypeOf(top.get());
  if (type == SubForm::TYPE_STAFF_LIST) return HasExclusiveCursor();
  return type == -1 || Extensions::IsAny(type, {SubForm::TYPE_SYSTEM_MENU, SubForm::TYPE_MEETING_MENU,
                                                SubForm::TYPE_SHOP_MENU, SubForm::TYPE_DEVELOP_MAIN_MENU});
}

void MenuForm::DrawTab(Graphics& g, int tab) {
  const int x = GetMenuX(tab), y = GetMenuY(tab);
  // The sprite holds the chosen looks first and the others after them. With five tabs, tab 2 uses
  // frame 2 when chosen and frame 7 otherwise.
  apdat_->resCom_->DrawSeb(g, x, y, RESCOM_SEB_MAIN_TAB, tab == selMenu_ ? tab : tab + MENU_END);
  if (tab == MENU_DEVELOP && IsDevelopAnnounced()) {
    apdat_->resCom_->DrawSebAnchor(g, x + 25, y + 17, RESCOM_SEB_DEVELOP_ANNOUNCE,
                                   Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  }
  // Blinks: shown for ten updates, hidden for ten.
  if (tab == MENU_DEVELOP && FestivalManager::GetInstance()->IsFestivalWanted() && frame_ / 10 % 2 == 0) {
    apdat_->resWindow_->DrawSebAnchor(g, x + 25, y + 1, RESWINDOW_SEB_FESTIVAL_MARK, Graphics::ANCHOR_CENTER);
  }
  // While the staff tab is chosen, the other tabs are darkened.
  if (selMenu_ == MENU_STAFF && tab != MENU_STAFF) Lib::FillAlpha(g, Lib::BLACK, x, y, MENU_W, 36, 196);
}

void MenuForm::DrawNewMarks(Graphics& g) {
  for (const auto& [tab, first, last] : NEW_MARKS) {
    bool isNew = false;
    // One new entry in the range is enough. All marks share newSebFrame_, so they animate in step.
    for (int entry = first; entry <= last; ++entry) isNew = isNew || apdat_->player_->IsMenuDrawNew(entry);
    if (isNew) apdat_->resCom_->DrawSeb(g, GetMenuX(tab) + 20, GetMenuY(tab) + 1, RESCOM_SEB_MENU_NEW, newSebFrame_);
  }
}

void MenuForm::DrawSystemMarks(Graphics& g) {
  if (apdat_->frmGame_->IsFurnitureMode()) return;  // its bar reaches down to the tabs
  constexpr int allMails = -1;
  // Switches between 0 and 1 every ten frames, so the marks hop by one pixel.
  const int bounce = apdat_->frmGame_->GetFrame() / 10 % 2;
  const int x = GetMenuX(MENU_SYSTEM), y = GetMenuY(MENU_SYSTEM) - 5 - bounce;
  // The two marks have different x offsets, 13 and 30, so both can show at once.
  if (HasUnseenTrophy()) apdat_->resCom_->DrawSeb(g, x + 13, y, RESCOM_SEB_TROPHY);
  if (MailManager::GetInstance()->GetUnopenedMailsNum(allMails) > 0) {
    apdat_->resGame_->DrawSeb(g, x + 30, y, RESGAME_SEB_MAIL);
  }
}

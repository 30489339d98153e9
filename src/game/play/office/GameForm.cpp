/*
 * Sets the office screen up and down and switches its states. Init resets what one visit uses and
 * builds the offscreen picture with the blur on it; Finish disposes of both. ChangeState prepares
 * the states that need it, and furniture modes also get their message time and soft keys. The
 * remaining methods answer what the frame asks: which soft keys to show and whether to dim the
 * office.
 */
#include "game/play/office/GameForm.h"

#include <functional>

#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/runtime/Extensions.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/projects/Proposal.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/BlurEffect.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/staff/SubFormStaffList.h"

GameForm::GameForm() : MyFormBase(AppData::FORMID_GAME) {}

bool GameForm::Init() {
  MyFormBase::Init();
  state_ = STATE_FADE_IN;
  fadeRatio_ = 100;
  bgmVolume_ = 0;
  dialog_ = nullptr;
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  sky_.RefreshStarPositions(view_->GetGameWidth());

  replaceState_ = REPLACE_STATE_SRC;
  replaceSrcObj_.reset();
  inspirationPointAlpha_ = inspirationPointWait_ = messageWait_ = 0;
  scrollBarFrame_ = SCROLL_BAR_FADE_FRAMES;
  scale_ = 100;
  pinchScaleValue_ = OfficeGeometry::PINCH_AT_REST;
  isBuildTrack_ = touchCursorRevision_ = buildLock_ = trackingFocus_ = false;
  focus_.reset();
  FocusFurniture(std::nullopt);
  InitOffscreen();

  IApplication::SetOrientation(apdat_->sysSave_->ints[AppData::SYSSAVEI_SCREEN_ORIENTATION]);
  SetTouchValue(GameView::VALUE_QUALITY, GetTouchValue(GameView::VALUE_QUALITY, 0));

  if (Check(FLAG_FROM_TITLE)) {
    // Cleared before the push, so a later Init doesn't ask for the server time again until the
    // flag is set anew.
    BitOff(FLAG_FROM_TITLE);
    obtainedTime_ = false;
    Push(SubForm::CreateGetServerTime(true));
  }
  ResumeSellingStart();
  return true;
}

/// A title that isn't on sale outside a battle is a release whose ceremony is still to come: it has just been finished,
/// or the program was closed before. A gift also sets the save's bit when there is none.
void GameForm::ResumeSellingStart() {
  const Ref<Proposal>& title = apdat_->proposal_;
  const bool waits = title && !title->IsStarted() && !apdat_->player_->continueDevelop_;
  waits ? BitOn(FLAG_SELLING_START) : apdat_->BitOff(AppData::FLAG_RANK_UP_GIFT_SENT);
}

bool GameForm::Finish() {
  MyFormBase::Finish();
  // blur_ is already null while Dispose runs, so nothing can reach the blur through it any more.
  if (const Ref<BlurEffect> blur = std::exchange(blur_, nullptr)) blur->Dispose();
  offscreen_ = Lib::Dispose(offscreen_);
  // While the development form is still among the open forms, the orientation stays as it is.
  if (formMan_->GetFormIndex(*apdat_->frmDevelop_) == -1) IApplication::ResetOrientation();
  return true;
}

void GameForm::InitOffscreen() {
  Lib::Dispose(offscreen_);
  // Size and scale_ are read after SetScale because the game area depends on the zoom. The
  // offscreen gets the function itself, not a fixed layout.
  const auto layout = [this] {
    SetScale(scale_);  // the view may have changed its shape
    return Offscreen::Layout{GetGameWidth(), GetGameHeight(), Image::Format::ARGB32, Image::Filter::Point, scale_};
  };
  offscreen_ = Offscreen::CreateOffscreen(std::bind_front(&GameForm::DynamicRender, this), nullptr, layout);
  // The blur is built on the offscreen picture, so a new picture needs a new blur.
  if (blur_) blur_->Dispose();
  blur_ = New<BlurEffect>(offscreen_);
}

Ref<Image> GameForm::GetOffscreenImage() const { return offscreen_ ? offscreen_->GetImage() : nullptr; }

// State

void GameForm::ChangeState(int state, int flag) {
  state_ = state;
  // BitOn only adds, so a flag from an earlier call lasts until it is cleared with BitOff.
  BitOn(flag & (FLAG_FROM_DEBUG | FLAG_FROM_GET_PRIZE));
  if (state == STATE_REPLACE) replaceState_ = REPLACE_STATE_SRC;
  if (state == STATE_ADD_FLOOR) ResetDropRoom();
  if (state == STATE_NORMAL) OpenStaffTabIfCrowded();
  ::Camera::GetInstance()->ResetCursorPos();  // it tells which floor is seen, and the view may have moved on
  if (!IsFurnitureMode()) return;

  messageWait_ = MESSAGE_FRAMES;
  SetSoftLabel(flag & FLAG_SOFT_COMPLETE ? AppData::SOFT_COMPLETE : AppData::SOFT_NONE, AppData::SOFT_MODORU);
  canvas_->UpdateSoftLabel();
}

void GameForm::OpenStaffTabIfCrowded() {
  const Player& player = *apdat_->player_;
  const bool isWaitingRoomCrowded = player.SubStaffRoomCapacityIsOver();
  MenuForm& menu = *apdat_->frmMenu_;
  // -1 means that no room is over its cost. Both conditions must be clear before the staff tab is
  // let go.
  if (player.SearchCostOverRoom() == -1 && !isWaitingRoomCrowded) {
    menu.DeselectMenu(MenuForm::MENU_STAFF);  // an earlier step of this visit to the shop may have chosen it
    return;
  }
  menu.SelectMenu(MenuForm::MENU_STAFF);
  if (isWaitingRoomCrowded) menu.subMenus_[MenuForm::MENU_STAFF]->As<SubFormStaffList>().PreselectWaitingRoom();
}

/// Called in every tick, so it only sets what has changed.
void GameForm::ShowSoftLabels(int left, int right) {
  const auto shows = [](const SoftLabels::Label& label, int index) { return label == AppData::softLabels_[index]; };
  // The labels are compared in two places, the form's own and those on the canvas, since the two
  // can differ; a mismatch in either sets them again.
  const bool isKept = shows(GetLeftSoftLabel(), left) && shows(GetRightSoftLabel(), right);
  const bool isShown = shows(canvas_->GetSoftLabelL(), left) && shows(canvas_->GetSoftLabelR(), right);
  if (!isKept || !isShown) SetSoftLabel(left, right);
}

bool GameForm::IsDarken() {
  // The exchange clears the request as it is read, so one request dims for a single call; after
  // that the top form decides.
  if (std::exchange(darken_, false)) return true;
  const Ref<FormBase> top = formMan_->GetTopForm();
  return Extensions::IsAny(top->GetId(), {AppData::FORMID_TALK, AppData::FORMID_NEWS, AppData::FORMID_DIALOG}) ||
         Extensions::IsAny(
             SubForm::TypeOf(top.get()),
             {SubForm::TYPE_TALK, SubForm::TYPE_SYSTEM_MENU, SubForm::TYPE_EVENT, SubForm::TYPE_STAFF_LIST,
              SubForm::TYPE_MEETING_MENU, SubForm::TYPE_SHOP_MENU, SubForm::TYPE_DEVELOP_MAIN_MENU});
}

/*
 * Leads a screen through its life: Init resets the shared state and then runs InitMode, Update
 * goes through UpdateCommon to UpdateMode, Draw puts window, effects and veils around DrawMode,
 * and Pop and Finish save and free. CheckDraw ties drawing to updating: unless the screen is
 * APART, DrawMode is left out until an update has cleared `untilActiveHide_` and `wait_` has run
 * down. A dialog about missing money is parked in `dialogExchangeMoney_`, and a later update reads
 * its answer.
 */
#include "game/subforms/SubForm.h"

#include "framework/io/storage/RecordStore.h"
#include "framework/runtime/JSystem.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/play/office/GameForm.h"
#include "game/screens/MenuForm.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/store/bonus/OfferWallForm.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubFormModes.h"
#include "resources/ResCom.h"

SubForm::SubForm(int type) : MyFormBase(AppData::FORMID_SUB), type_(SubFormMode::Of(type).type) {
  result_ = 0;  // until the first Init: the title screen tells by it that this one was never opened
}

bool SubForm::Has(ModeFlag flag) const { return Check(SubFormMode::Of(type_).flags, flag); }

int SubForm::TypeOf(const FormBase* form) {
  const auto* subForm = dynamic_cast<const SubForm*>(form);
  return subForm ? subForm->type_ : -1;
}

Array<Ref<SubForm>> SubForm::OnStack() {
  Array<Ref<SubForm>> subForms;
  const FormManagerBase* stack = FormManagerBase::GetInstance();
  for (int index = 0; stack && index < stack->GetFormsNum(); ++index) {
    if (Ref<SubForm> subForm = RefCast<SubForm>(stack->GetForm(index))) subForms.push_back(std::move(subForm));
  }
  return subForms;
}

// Opening

bool SubForm::Init() {
  MyFormBase::Init();
  dataMan_ = DataManager::GetInstance();
  VIEW_W = view_->GetGameWidth();
  VIEW_H = view_->GetGameHeight();
  hasDrawn_ = false;
  InitCommon();
  InitMode();
  return true;
}

// Runs before InitMode, which may thus replace these defaults. `select_`, `focus_`, `page_` and
// `scrollValue_` aren't touched, so what an opener put there survives.
void SubForm::InitCommon() {
  const SubFormMode& mode = SubFormMode::Of(type_);
  SetSoftLabel(mode.leftLabel, mode.rightLabel);
  select2_ = jingle_ = -1;
  frame_ = 0;
  autoSave_ = closes_ = false;
  scrollBarFrame_ = touchScroll_ = 0;
  touchScrollSpeed_ = touchScrollDecimal_ = 0;
  listTouchComponentEnable_ = isTouchEnable_ = true;
  isOnButton_ = false;
  longTouchTime_ = 0;
  if (apdat_->player_ && apdat_->player_->avatar_) apdat_->player_->avatar_->ResetFrame();
}

void SubForm::SetEvent(int type) {
  const std::string number = std::to_string(type);
  resEvents_ = Lib::Dispose(resEvents_);
  resEvents_ = New<ResourceManager>(
      ResourceManager::ListFiles{"img" + number + ".inf", "seb" + number + ".inf", "", "", "", "", ""});
  resEvents_->Load(AppData::RS_RESOURCE, AppData::RSRES_EVENT);
  Lib::Log("イベントリソース読み込み");
}

// Updating

bool SubForm::Update() {
  const auto self = shared_from_this();  // the mode may take this screen off the stack
  // UpdateCommon stands first in the test, so it runs for APART screens too; its false only keeps
  // the others from UpdateMode.
  if (UpdateCommon() || Has(APART)) UpdateMode();
  return true;
}

bool SubForm::UpdateCommon() {
  MyFormBase::Update();
  if (OfferWallForm::AcquireBalance()) return false;
  // Comes after the balance check: a screen whose first updates all end there stays hidden.
  untilActiveHide_ = false;
  if (WaitsThisFrame()) return false;
  DropClashingKeys();
  AdvanceAnimations();
  if (jingle_ != -1) apdat_->PlayJingle(std::exchange(jingle_, -1));
  drawsFinger_ = drawCursor_ = true;
  return !UpdateDialogExchangeMoney();
}

bool SubForm::WaitsThisFrame() {
  if (wait_ < 1) return false;
  formMan_->DrawAllForms();
  // The update that brings the count to 0 goes on as usual: with 3, two updates are sat out and
  // the third one runs.
  return --wait_ > 0;
}

void SubForm::DropClashingKeys() { DropClashingDirections(*canvas_); }

void SubForm::AdvanceAnimations() {
  constexpr int WRAP = std::numeric_limits<int>::max();
  // On reaching the largest int the count falls back to 0, so the addition can't overflow.
  cursorFrame_ = frame_ = (frame_ + 1) % WRAP;
  loopCounter_ = (loopCounter_ + 1) % WRAP;
  Lib::Frame();
  if (const Ref<Player>& player = apdat_->player_) {
    player->Frame();
    if (player->avatar_) player->avatar_->Frame();
  }
  CommonSeb(RESCOM_SEB_ROW_CURSOR).Frame();
  apdat_->UpdateEffect();
}

void SubForm::StepWipe() { wipeRatio_ = std::min(wipeRatio_ + 30, 100); }

void SubForm::EaseWipe(int& frame, int edge) {
  constexpr int FRAMES = 3;
  wipeRatio_ = Graph::Easing(0, 100, FRAMES, frame, edge);
  // Counted after use: a `frame` that begins at 0 is eased at 0, 1 and 2, and from then on stays
  // at 3.
  frame = std::min(frame + 1, FRAMES);
}

bool SubForm::IsOnTop() const { return IsAlive() && AppData::IsTopForm(this); }

bool SubForm::IsMenuSliding() const { return formMan_->menuForm_ && formMan_->menuForm_->IsSliding(); }

bool SubForm::IsSelectHeld() const { return canvas_->CheckKeyState(Canvas::KEY_SELECT); }

int SubForm::CountForms() const { return formMan_->GetFormsNum(); }

Seb& SubForm::CommonSeb(int id) const { return *apdat_->resCom_->seb[id]; }

// Money that is short

void SubForm::StartEventNoMoney(std::int64_t cost) {
  StartEvent(EventIds::EV_NO_MONEY);
  dialogExchangeMoney_ = apdat_->frmGame_->GetDialogExchangeMoney(cost);
  if (dialogExchangeMoney_) Push(dialogExchangeMoney_);
}

bool SubForm::UpdateDialogExchangeMoney() {
  constexpr int OFFER_TO_BUY_COINS = 94, OFFER_TO_EXCHANGE = 95;
  // Taken out of the field at once, so that an answer is acted on only once. A pending dialog,
  // even a declined one, costs this screen the frame: the true returned here makes UpdateCommon
  // false.
  const Ref<SubForm> dialog = std::exchange(dialogExchangeMoney_, nullptr);
  if (!dialog) return false;
  if (dialog->GetResult() != AppData::YES) return true;
  if (dialog->dialogId_ == OFFER_TO_EXCHANGE) Push(apdat_->frmGame_->GetDialogExchangeMoneyFromCoin());
  if (dialog->dialogId_ == OFFER_TO_BUY_COINS) Push(New<BillingForm>(BillingForm::TYPE_COIN_SHOP));
  return true;
}

// Drawing

void SubForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  // DrawLowerForm takes pictures of covered screens, so the one in `pictured_` is drawn all the
  // same.
  if (pictured_ != this && AppData::ExistsFullScreenInFront(this)) return;
  const bool scaled = AppData::NeedsScaleDownForm(this);
  if (scaled) view_->BeginWindow(g);
  // Set up before the drawing, so that the window is closed and the origin reset even when `_draw`
  // throws.
  const Finally end([&] { EndDraw(g, scaled); });

  g.SetOrigin(x_, y_);
  g.ClearClip();
  Font font = g.GetFont();
  font.SetSize(Font::SIZE_SMALL);
  g.SetFont(font);
  VIEW_W = view_->GetGameWidth();
  VIEW_H = view_->GetGameHeight();
  _draw(g);
  if (CheckDraw()) DrawVeils(g);
  GameView::AddDelayTouches(g);
}

void SubForm::_draw(Graphics& g) {
  if (CheckDrawCut()) return;
  // An APART screen draws over the effects, and even while it waits: only the effects depend on
  // CheckDraw here. `isSkipDraw_` leaves out DrawMode alone.
  if (Has(APART)) {
    if (CheckDraw()) DrawEffectsAndFade(g);
    if (!isSkipDraw_) DrawMode(g);
    return;
  }
  if (!CheckDraw()) return;
  if (!isSkipDraw_) DrawMode(g);
  DrawEffectsAndFade(g);
}

void SubForm::DrawEffectsAndFade(Graphics& g) {
  if (AppData::IsTopForm(this)) apdat_->DrawEffect(g);
  if (Check(flag_, FLAG_WHITE_OUT | FLAG_FADE_IN)) Lib::FillView(g, Lib::WHITE, fade_);
}

// The darkening of a covered screen, and the white flash with which some screens begin
void SubForm::DrawVeils(Graphics& g) {
  constexpr int DARKEST = 128, FLASH_ALPHA = 192, FADE_FRAMES = 5, LAST_FRAME = 10;
  const bool isFirst = !std::exchange(hasDrawn_, true);
  if (isFirst && isFirstFrameDarken_) darkenFrame_ = LAST_FRAME;

  const StateGuard state(g);
  g.ClearClip();
  if (isFirst && brighten_) Lib::FillView(g, Lib::WHITE, FLASH_ALPHA);
  // Leaving here also holds `darkenFrame_` where it is, so the veil goes on from there after the
  // slide.
  if (IsMenuSliding()) return;
  const bool isTop = AppData::IsTopForm(this);
  // Counts draws, up to 10 while covered and down to -1 on top. A top screen that starts dark is
  // set to 10, has the veil at 9 down to 1 and is clear at its tenth draw.
  darkenFrame_ = std::clamp(darkenFrame_ + (isTop ? -1 : 1), -1, LAST_FRAME);
  if (darkenFrame_ <= 0) return;
  Lib::FillView(g, Lib::BLACK, Graph::Easing(0, DARKEST, FADE_FRAMES, darkenFrame_, isTop ? -80 : 80));
}

void SubForm::EndDraw(Graphics& g, bool scaled) {
  constexpr int DEAF_MILLIS = 500;
  g.SetOrigin(0, 0);
  const std::int64_t elapsed = JSystem::CurrentTimeMillis() - touchInvalidTime_;  // negative: the clock was set back
  // Drawing registers the touch areas, so they can be dropped only after it. At 499 ms they still
  // go, at 500 they stay.
  if (touchInvalidTime_ != 0 && elapsed >= 0 && elapsed < DEAF_MILLIS) view_->ClearTouchComponent();
  if (scaled) view_->EndWindow();
}

bool SubForm::CheckDrawCut() const {
  for (int index = formMan_->GetFormIndex(*this) + 1; index < formMan_->GetFormsNum(); ++index) {
    const Ref<SubForm> upper = RefCast<SubForm>(formMan_->GetForm(index));
    // CheckDraw keeps a screen that still waits from hiding this one before its own turn to draw.
    if (upper && upper->CheckDraw() && upper->Covers(*this)) return true;
  }
  return false;
}

bool SubForm::Covers(const SubForm& /*lower*/) const { return Has(COVERS); }

// Leaving and coming back

bool SubForm::Pop() {
  PushReservedSave();
  return FormBase::Pop();
}

bool SubForm::Pop(int result) {
  result_ = result;
  PushReservedSave();
  return MyFormBase::Pop(result);
}

void SubForm::PushReservedSave() {
  closes_ = true;
  AppData& world = *AppData::GetInstance();
  // The exchange stands first so that `autoSave_` is cleared in either case; one of the two
  // reservations is enough for a save.
  if (!std::exchange(autoSave_, false) && !world.IsReservedAutoSave()) return;
  // A failed save is logged and doesn't keep the screen from closing.
  try {
    world.AutoSave();
  } catch (const Exception& failure) {
    Log::Info("auto-save", failure);
  }
}

// A screen may be taken off the stack before its Init has run.
bool SubForm::Finish() {
  MyFormBase::Finish();
  resEvents_ = Lib::Dispose(resEvents_);
  for (Ref<Image>& image : renderTargets_) image = Lib::Dispose(image);
  DisposeOffScreen();
  AppData& world = *AppData::GetInstance();
  world.RemoveAllEffects();
  world.frmGame_->InitFpsBoost();
  return true;
}

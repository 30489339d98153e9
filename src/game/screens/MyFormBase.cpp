/*
 * Runs the common life of a game screen, from the lookup of shared objects through updates and
 * drawing to its result, and turns touch values into saved settings. Update moves the counter and
 * clears the wait for a press; a screen then calls TakeNextPress, and the drawing that follows
 * reads the outcome to show the mark or not. The order matters: a base Update after TakeNextPress
 * would wipe the wait. A changed setting is stored before its effect is applied.
 */
#include "game/screens/MyFormBase.h"

#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/panel/MainPanel.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sound/SoundBase.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "framework/resources/sprites/Seb.h"
#include "game/model/company/Player.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/SurfaceManager.h"
#include "game/screens/surfaces/TouchEffectManager.h"
#include "game/screens/toolkit/BlurEffect.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/Confirm.h"
#include "resources/ResCom.h"
#include "resources/ResSound.h"

namespace {

constexpr int FREE_ORIENTATION = -1;

// The form at the bottom decides, so screens above the office do not matter. Without a player the
// answer is no.
bool IsOfficeOpen() {
  const Ref<FormBase> bottom = FormManager::GetInstance()->GetDownForm();
  return bottom && bottom->GetId() == AppData::FORMID_GAME && AppData::GetInstance()->player_;
}

/// Null when the office has none, and for the office itself.
BlurEffect* BlurBehind(const MyFormBase& form) {
  return form.IsBlurForm() ? nullptr : AppData::GetInstance()->frmGame_->blur_.get();
}

/// Where the setting of a touch value is kept; null for other types.
int* FindSetting(int type) {
  // The const covers AppData but not the saves it points to: a write through the returned pointer
  // changes the live setting. Quality and game speed lie in save_, the rest in sysSave_.
  const AppData& world = *AppData::GetInstance();
  switch (GameView::TypeOf(type)) {
    case GameView::VALUE_QUALITY:
      return &world.save_->ints[AppData::SAVEI_QUALITY];
    case GameView::VALUE_GAMESPEED:
      return &world.save_->ints[AppData::SAVEI_GAME_SPEED];
    case GameView::VALUE_BGM_VOLUME:
      return &world.sysSave_->ints[AppData::SYSSAVEI_BGM_LEVEL];
    case GameView::VALUE_SE_VOLUME:
      return &world.sysSave_->ints[AppData::SYSSAVEI_SE_LEVEL];
    case GameView::VALUE_CURRENCY:
      return &world.sysSave_->ints[AppData::SYSSAVEI_CURRENCY];
    case GameView::VALUE_ORIENTATION:
      return &world.sysSave_->ints[AppData::SYSSAVEI_SCREEN_ORIENTATION];
  }
  return nullptr;
}

// Throws only with Config::PRINT. Otherwise it returns and the callers go on: reading yields 0,
// setting changes nothing.
void RefuseValueType(const std::string& operation, int type) {
  if (Config::PRINT) throw ArgumentException(operation + "() : not found value type (" + std::to_string(type) + ")");
}

// Level 3 becomes 3 * 51 = 153 and level 5 becomes 255. Level 0 also mutes, and another level
// lifts the mute again.
void ApplyVolumeLevel(int soundType, int level) {
  SoundPlayer& player = SoundPlayer::GetInstance();
  player.SetVolume(soundType, level * MyFormBase::VOLUME_STEP);
  player.SetMute(soundType, level == 0);
  player.ReflectVolumeAndMute();
}

}  // namespace

MyFormBase::MyFormBase(int id) : FormBase(id) {
  // A screen can be removed, or be asked for a value, before its Init.
  if (AppData::Exists()) FindSingletons();
}

// The screen owns none of these. view_ and pad_ copy what the surface manager holds at this
// moment, so a later change there arrives with the next call.
void MyFormBase::FindSingletons() {
  app_ = &IApplication::GetCurrentApp();
  apdat_ = AppData::GetInstance();
  canvas_ = &Canvas::GetInstance();
  formMan_ = FormManager::GetInstance();
  view_ = SurfaceManager::view_;
  pad_ = SurfaceManager::gpad_;
}

// Life

bool MyFormBase::Init() {
  FindSingletons();
  // A screen that is opened again must not report its last result.
  result_ = -1;
  canvas_->DecideKeyState();
  TouchEffectManager::GetInstance()->RemoveSurface(view_);
  return true;
}

bool MyFormBase::Update() {
  CountUp(update_);
  waitsForPress_ = false;
  UpdateBlur();
  return true;
}

void MyFormBase::Draw(Graphics& /*g*/) { CountUp(draw_); }

void MyFormBase::Suspend() {
  if (!IsOfficeOpen()) return;
  apdat_->player_->suspend_ = true;
  Lib::Log("----- suspend -----");
}

bool MyFormBase::Resume() {
  // A time request that is already open is enough; no second one is stacked on it.
  if (!IsOfficeOpen() || formMan_->GetSubForm(SubForm::TYPE_GET_SERVER_TIME)) return true;
  Lib::Log("----- get server time -----");
  return Push(SubForm::CreateGetServerTime(false));
}

bool MyFormBase::Finish() {
  TouchEffectManager::GetInstance()->RemoveSurface(view_);
  StopBlur();
  return true;
}

bool MyFormBase::Active() const { return formMan_->GetTopForm().get() == this && app_->Focus(); }

void MyFormBase::UpdateBlur() {
  if (BlurEffect* const blur = BlurBehind(*this)) blur->Update();
}

void MyFormBase::StopBlur() {
  if (BlurEffect* const blur = BlurBehind(*this)) blur->Stop();
}

// Dialogs and results

bool MyFormBase::Push(std::string_view text) { return Push(SubForm::CreateDialog(text)); }

bool MyFormBase::Push(std::string_view text, std::string_view cmds) { return Push(text, cmds, 0); }

bool MyFormBase::Push(std::string_view text, std::string_view cmds, int defaultSelect) {
  // Kept so that the screen can ask the dialog for its answer later. The next question replaces
  // it, while a plain message leaves it alone.
  dialog_ = SubForm::CreateDialog(text, cmds, defaultSelect);
  return Push(dialog_);
}

void MyFormBase::AskForText(nfw::panel::MainPanel& panel, std::function<void(const std::string&)> take) {
  // The panel may answer after the screen is gone, so the callback holds a weak reference and
  // reaches the form manager without `this`. The forms are redrawn even when no text comes back.
  panel.Show(*canvas_, [weakSelf = weak_from_this(), take = std::move(take)](const auto& text) {
    FormManager::GetInstance()->DrawAllForms();
    if (text && !weakSelf.expired()) take(*text);
  });
}

bool MyFormBase::Pop(int result) {
  result_ = result;
  StopBlur();
  return Pop();
}

void MyFormBase::SetSoftLabel(int left, int right, int soft3, int soft4) {
  const auto label = [](int index) -> SoftLabels::Label {
    if (index == -1) return std::nullopt;
    return AppData::softLabels_.at(static_cast<std::size_t>(index));
  };
  SetSoftLabel(label(left), label(right), label(soft3), label(soft4));
}

bool MyFormBase::ProcessBackKey() {
  if (!waitsForPress_ || !AppData::IsTopForm(this)) return FormBase::ProcessBackKey();
  canvas_->KeyClick(Canvas::KEY_SELECT);
  return true;
}

// The mark that invites the next press

bool MyFormBase::TakeNextPress(bool waits) {
  // A screen that begins to ask was ready when it was last drawn: a press that begins now has met it so.
  const bool beginsToAsk = update_ > std::exchange(lastAsked_, update_) + 1;
  // With lastAsked_ at 10, update 11 goes on asking, but update 15 begins anew because 15 > 10 +
  // 1.
  if (beginsToAsk) pressLeadsOn_ = false;
  // What has begun since the last press is meant for what that has brought.
  if (update_ == lastPress_ + 1) pressLeadsOn_ = waits;

  // Without `waits` a press counts at once. With it, the press must have begun while pressLeadsOn_
  // was set; otherwise the caller gets false and the mark stays.
  const bool isPressed = TakeConfirmPress(*canvas_), counts = isPressed && (!waits || pressLeadsOn_);
  if (isPressed) {
    lastPress_ = update_;
  } else if (!IsPressUnderWay(beginsToAsk)) {
    // Left alone while a press is held, so the press keeps the answer from its start. Say a finger
    // is down from update 18 and `waits` turns true in 20: the flag stays false, the release in 22
    // does not count, and update 23 sets the flag for the next press.
    pressLeadsOn_ = waits;
  }
  waitsForPress_ = waits && !counts;
  return counts;
}

/// Fingers and the buttons of a pad act when they let go, but for those that hold the key down.
bool MyFormBase::IsPressUnderWay(bool asOfLastUpdate) const {
  if (canvas_->CheckKeyState(Canvas::KEY_SELECT)) return false;
  // When the asking begins, a finger that came down just now must not block the flag, so the
  // view's older state is used instead of the canvas's.
  return (asOfLastUpdate ? view_->IsTouch() : canvas_->IsFingerTouch()) ||
         canvas_->GetJoystickPress(canvas_->GetJoystickKeyOK()) ||
         canvas_->GetJoystickPress(canvas_->GetJoystickKeyCancel());
}

void MyFormBase::DrawNextMark(Graphics& g, int right, int bottom) const {
  DrawNextMark(g, right - 16, bottom - 13, RESCOM_SEB_SCROLL_ARW_UPDOWN);
}

void MyFormBase::DrawNextMark(Graphics& g, int x, int y, int sprite) const {
  constexpr int LOWER_ARROW = 1;
  // Set even when nothing is drawn below: the screen has chosen a place, and DrawMissingNextMark
  // must not add another.
  hasPlacedNextMark_ = true;
  if (!waitsForPress_ || !AppData::IsTopForm(this)) return;
  const int layer = sprite == RESCOM_SEB_SCROLL_ARW_UPDOWN ? LOWER_ARROW : Seb::ALL_LAYERS;
  apdat_->resCom_->DrawSeb(g, x, y, sprite, update_, layer);
}

void MyFormBase::DrawMissingNextMark(Graphics& g) {
  constexpr int HALF_WIDTH = 120, TABS_HEIGHT = 48;  // of the menu, which may stand below, and its letter
  // In a view of 240 x 240 the corner is 240, 192, which puts the arrow at 224, 179.
  if (!hasPlacedNextMark_)
    DrawNextMark(g, view_->GetGameWidth() / 2 + HALF_WIDTH, view_->GetGameHeight() - TABS_HEIGHT);
  hasPlacedNextMark_ = false;
}

// The settings as touch values

int MyFormBase::GetTouchValue(int type, int /*index*/) {
  if (const int* const setting = FindSetting(type)) return *setting;
  if (GameView::TypeOf(type) != GameView::VALUE_KEY) RefuseValueType("getTouchValue", type);
  return 0;
}

void MyFormBase::SetTouchValue(int type, int value) {
  const int kind = GameView::TypeOf(type);
  // The value is a bit number: 5 clicks key 32. The mask keeps the shift within 0 to 31, so 33
  // acts like 1.
  if (kind == GameView::VALUE_KEY) return canvas_->KeyClick(1 << (value & 31));
  if (kind == GameView::VALUE_ORIENTATION && Config::ADMOB_ENABLE) return;
  int* const setting = FindSetting(type);
  if (!setting) return RefuseValueType("setTouchValue", type);

  // Stored in any case, and before the redraws below, which need the new value. The volumes skip a
  // repeat of the same level.
  const bool changes = std::exchange(*setting, value) != value;
  switch (kind) {
    case GameView::VALUE_BGM_VOLUME:
      if (changes) ApplyVolumeLevel(SoundBase::TYPE_BGM, value);
      break;
    case GameView::VALUE_SE_VOLUME:
      if (!changes) break;
      ApplyVolumeLevel(SoundBase::TYPE_SE, value);
      // Comes after the level is applied, so that the player hears the new volume.
      SoundPlayer::GetInstance().Play(apdat_->resSound_->sound[RESSOUND_SND_NYUUKIN]);
      break;
    case GameView::VALUE_ORIENTATION:
      // A value other than FREE_ORIENTATION holds the screen as it stands now; the number itself
      // is not passed on.
      IApplication::SetOrientation(value == FREE_ORIENTATION ? FREE_ORIENTATION : IApplication::GetOrientation());
      canvas_->GetSurfaceManager()->CheckScreenRotation(true);
      formMan_->DrawAllForms();
      break;
    case GameView::VALUE_QUALITY:
      canvas_->SetLinearFilterEnable(value == 0);
      [[fallthrough]];
    case GameView::VALUE_CURRENCY:
      formMan_->DrawAllForms();
      break;
  }
}

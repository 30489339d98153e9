/*
 * Runs the title screen as a chain of states: fade in, a short wait, the menu, fade out, and the
 * change to the game. Each update moves the intro on by its own counter and then runs the step of
 * the current state, which may end the update early when another form has taken over. Dialogs are
 * pushed in one update and their answers read in a later one through dialog_. Whether a game is
 * new or loaded, AppData must hold its player before the fade out starts, since EnterGame only
 * switches forms.
 */
#include "game/play/TitleForm.h"

#include <algorithm>

#include "framework/app/screen/Canvas.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/Graph.h"
#include "framework/service/LocalTransport.h"
#include "game/model/company/Player.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/play/RealTimeForm.h"
#include "game/play/TitleScene.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/store/support/LanguageForm.h"
#include "game/store/support/MyMigration.h"
#include "game/store/support/SpForm.h"
#include "game/subforms/system/SubFormStartGame.h"
#include "resources/ResCom.h"
#include "resources/ResSound.h"

namespace {

// Fading in takes 17 updates, as 100 - 17 * 6 is the first value below 0, and the wait ends on the
// 9th after that. The entries still stay away until frame2_ reaches MENU_HIDE_FRAME.
constexpr int FADE_IN_SPEED = 6, FADE_OUT_SPEED = 16, MUSIC_FADE_SPEED = 40, WAIT_AFTER_FADE_IN = 8;
constexpr int ZOOM_FRAMES = 60, INTRO_FRAMES = 100;
constexpr int NEW_GAME_COMMAND_APPEAR_FRAME = 60, SUPPORT_KEY_FRAMES = 80;
constexpr int DLGID_QUIT = 0, DLGID_SITE = 1;
constexpr int DLGCMD_VALUE_RANDOM_FRIEND = 1001;

int VolumeSetting(int slot) { return AppData::GetInstance()->sysSave_->ints[slot] * MyFormBase::VOLUME_STEP; }

// A volume of 0 also mutes the channel, and any other value lifts the mute.
void ApplyVolume(int soundType, int volume) {
  SoundPlayer::GetInstance().SetVolume(soundType, volume);
  SoundPlayer::GetInstance().SetMute(soundType, volume == 0);
}

// A date of -1 marks an empty save slot.
bool HasGameSave() { return AppData::GetInstance()->sysSave_->ints[AppData::SYSSAVEI_SAVE1_DATE] != -1; }

}  // namespace

TitleForm::TitleForm()
    : MyFormBase(AppData::FORMID_TITLE), music_(RESSOUND_SND_BGM_TITLE_MAE, RESSOUND_SND_BGM_TITLE_USHIRO) {}

TitleForm::~TitleForm() = default;

bool TitleForm::Init() {
  MyFormBase::Init();
  // From here until NewGame or LoadGameOrCopy there is no player, so nothing on this screen may
  // rely on one.
  apdat_->player_ = nullptr;
  ShowSoftLabels();
  // The last fade out may have left the music silent and muted; this brings back the player's own
  // setting.
  ApplyVolume(SoundBase::TYPE_BGM, VolumeSetting(AppData::SYSSAVEI_BGM_LEVEL));
  ApplyVolume(SoundBase::TYPE_SE, VolumeSetting(AppData::SYSSAVEI_SE_LEVEL));

  state_ = STATE_FADE_IN;
  fadeRatio_ = 100;
  frame2_ = poundPressCount_ = newGameCommandFrame_ = 0;
  newGameCommandEnable_ = false;
  music_.Restart();
  cameraZoom_ = 1000;
  cameraY_ = -28;
  dialog_ = nullptr;

  scene_ = std::make_unique<TitleScene>();
  startGameForm_ = SubForm::CreateSubForm(SubForm::TYPE_START_GAME);
  // Comes after the scene and the start form, because the render callbacks use both.
  InitOffscreen();
  NuvraPlugin::StartNotificationEnableDialog();
  return true;
}

bool TitleForm::Finish() {
  MyFormBase::Finish();
  // The pictures go before the objects that their callbacks draw from.
  DisposeOffscreen();
  scene_ = nullptr;
  startGameForm_ = nullptr;
  return true;
}

void TitleForm::ShowSoftLabels() {
  const bool hasSite = !LocalTransport::IsLocal(Config::URL_SITE);
  SetSoftLabel(hasSite ? AppData::SOFT_SITE : AppData::SOFT_NONE, AppData::SOFT_SYURYOU);
}

// Update

bool TitleForm::Update() {
  MyFormBase::Update();
  // Cleared on each update and set again by whatever opens a screen, so the veil lasts as long as
  // this form isn't updated.
  darken_ = false;
  for (const int sprite : {RESCOM_SEB_CLEAR_STAR, RESCOM_SEB_NEW}) apdat_->resCom_->seb[sprite]->Frame();
  music_.Play();
  CountUp(frame_);
  AdvanceIntro();

  switch (state_) {
    case STATE_FADE_IN:
      if (UpdateFadeIn()) return true;
      break;
    case STATE_WAIT:
      UpdateWait();
      break;
    case STATE_NORMAL:
      if (UpdateNormal()) return true;
      break;
    case STATE_FADE_OUT:
      UpdateFadeOut();
      break;
    // A separate state, entered one update after the fade is complete, which leaves room for a
    // picture in full black before the forms change.
    case STATE_READY_TO_GAME:
      EnterGame();
      return true;
  }
  WatchSupportKey();
  return true;
}

// Everything here follows from frame2_ alone, so the intro can be skipped by setting the frame and
// calling this once more. The counter stops at INTRO_FRAMES, past the end of all three movements.
void TitleForm::AdvanceIntro() {
  cameraZoom_ = Graph::Easing(1000, 100, ZOOM_FRAMES, frame2_, 0);
  cameraY_ = Graph::Easing(-28, 0, ZOOM_FRAMES, frame2_, -100);
  radius_ = Graph::Easing(5000, 0, MENU_HIDE_FRAME, frame2_, 100);
  frame2_ = std::min(frame2_ + 1, INTRO_FRAMES);
}

bool TitleForm::UpdateFadeIn() {
  fadeRatio_ -= FADE_IN_SPEED;
  if (fadeRatio_ < 0) {
    fadeRatio_ = 0;
    wait_ = WAIT_AFTER_FADE_IN;
    state_ = STATE_WAIT;
  }
  // Tested after the fade, so a key press in the fade's last update wins over STATE_WAIT.
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    fadeRatio_ = 0;
    frame2_ = MENU_HIDE_FRAME;
    AdvanceIntro();  // the entries are drawn at once, so the scene must be in its place
    state_ = STATE_NORMAL;
  }
  // Answers to these dialogs are read by UpdateNormal, and so not before that state is reached.
  if (AppData::IsPushSoftLabel(AppData::SOFT_SYURYOU)) return AskToQuit();
  return AppData::IsPushSoftLabel(AppData::SOFT_SITE) && AskToOpenSite();
}

void TitleForm::UpdateWait() {
  if (--wait_ < 0 || canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) state_ = STATE_NORMAL;
}

bool TitleForm::UpdateNormal() {
  scene_->UpdateStaffs(frame_);
  if (Migration::IsOffered() && WaitForTransfer()) return true;
  if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN) || canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
    // Either key toggles the two entries; from MENU_RESTART both lead back to MENU_START.
    selMenu_ = selMenu_ == MENU_START ? MENU_FRIEND : MENU_START;
  }

  // Positive once the player has finished the choices. The result isn't cleared: leaving
  // STATE_NORMAL keeps it from being used twice, and Init makes a new form.
  if (startGameForm_->GetResult() >= 1) {
    const SubFormStartGame& choices = startGameForm_->As<SubFormStartGame>();
    apdat_->NewGame(choices.CompanyName(), choices.FirstGenre(), choices.FirstStaff());
    apdat_->ReserveAutoSave();
    StartFadeOut();
    return false;
  }
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT) && ChooseEntry()) return true;
  if (ReadDialog()) return true;
  if (AppData::IsPushSoftLabel(AppData::SOFT_SYURYOU)) return AskToQuit();
  if (AppData::IsPushSoftLabel(AppData::SOFT_SITE)) canvas_->OpenBrowser(Config::URL_SITE);
  return false;
}

/// A pending transfer of the saves takes over the screen and its soft keys.
bool TitleForm::WaitForTransfer() {
  if (!MyMigration::GetInstance()->Update(*this) || Migration::IsMigrationStarted()) return true;
  // The transfer may have put its own labels on the soft keys; a right label other than quit shows
  // that ours must come back.
  if (GetRightSoftLabel() != AppData::softLabels_[AppData::SOFT_SYURYOU]) ShowSoftLabels();
  return false;
}

bool TitleForm::ChooseEntry() {
  // While the intro still runs, a press only completes it and chooses nothing.
  if (frame2_ < MENU_HIDE_FRAME) {
    frame2_ = MENU_HIDE_FRAME;
    AdvanceIntro();
    return false;
  }
  if (selMenu_ == MENU_FRIEND) {
    const Ref<FriendForm> friends = MyFriend::GetInstance()->GetCurrentForm();
    friends->fromTitle_ = true;
    formMan_->DrawAllForms();
    return Push(friends);
  }
  // Without a save the start entry leads to a new game as well. UpdateNormal picks up the choices
  // after the form has closed.
  if (selMenu_ == MENU_RESTART || !HasGameSave()) {
    darken_ = true;
    return Push(startGameForm_);
  }
  if (ContinueGame()) StartFadeOut();
  // True even when loading failed, since a dialog now covers the screen.
  return true;
}

bool TitleForm::ContinueGame() {
  const auto refuse = [this](std::string_view why) {
    darken_ = true;
    Push(why);
    return false;
  };
  if (!HasGameSave()) return refuse(LT("セーブデータがありません"));

  // The soft keys are blanked for the time of the load; only a failure puts them back, as success
  // leads to the fade out.
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  canvas_->UpdateSoftLabel();
  const std::optional<SaveFile::Place> source = apdat_->LoadGameOrCopy();
  if (!source) {
    ShowSoftLabels();
    const std::string notice = apdat_->SetGameAside();
    return refuse(notice.empty() ? LT("ロードに失敗しました") : notice);
  }
  // A backup counts as success: the notice is pushed, yet the answer is true, so the caller goes
  // on to start the fade out.
  if (*source == SaveFile::BACKUP) {
    darken_ = true;
    const std::string date = AppData::GetCalendar(AppData::GetTime()).GetString("[YYYY]/[MM]/[DD] [HH]:[mm]");
    Push(LT("最新のセーブデータが壊れていました。\n<0>の控えから再開します。", date));
  }
  apdat_->sysSave_->strs[AppData::SYSSAVES_HIGHSCORE_NAME] = apdat_->player_->companyName_;
  return true;
}

bool TitleForm::AskToQuit() {
  darken_ = true;
  Push(LT("ゲームを終了します"), LT("はい\tいいえ"), AppData::NO);
  // Push has put the new dialog into dialog_; the id lets ReadDialog tell the two questions apart.
  dialog_->dialogId_ = DLGID_QUIT;
  return true;
}

bool TitleForm::AskToOpenSite() {
  darken_ = true;
  const bool endsGame = Config::APPLI_TYPE == Config::APPLITYPE_DOCOMO;
  Push(Replace(LT("<0>ヌブラパークへ接続します"), "<0>", endsGame ? LT("ゲームを終了して\n") : ""), LT("はい\tいいえ"));
  dialog_->dialogId_ = DLGID_SITE;
  return true;
}

bool TitleForm::ReadDialog() {
  // Taking the dialog out of the field makes sure that one answer is acted on once.
  const Ref<SubForm> dialog = std::exchange(dialog_, nullptr);
  if (!dialog || dialog->GetResult() != AppData::YES) return false;
  if (dialog->dialogId_ == DLGID_QUIT) return formMan_->RemoveAllForms();
  canvas_->OpenBrowser(Config::URL_SITE);
  return false;
}

void TitleForm::StartFadeOut() {
  // The fade works on a copy, so the saved setting keeps its value.
  bgmVolume_ = VolumeSetting(AppData::SYSSAVEI_BGM_LEVEL);
  state_ = STATE_FADE_OUT;
}

void TitleForm::UpdateFadeOut() {
  scene_->UpdateStaffs(frame_);
  bgmVolume_ = std::max(bgmVolume_ - MUSIC_FADE_SPEED, 0);
  ApplyVolume(SoundBase::TYPE_BGM, bgmVolume_);
  // From 0 the ratio reaches 96 in six updates; the seventh would give 112, is held at 100 and
  // ends the fade.
  fadeRatio_ += FADE_OUT_SPEED;
  if (fadeRatio_ <= 100) return;
  fadeRatio_ = 100;
  state_ = STATE_READY_TO_GAME;
}

void TitleForm::EnterGame() {
  // Set before the change, so the flag is there when the game's form takes over.
  apdat_->frmGame_->BitOn(GameForm::FLAG_FROM_TITLE);
  formMan_->ChangeCurrentForm(apdat_->frmGame_);
  formMan_->SetMenuForm(apdat_->frmMenu_);
  formMan_->SetRealTimeForm(apdat_->frmRealTime_);
}

void TitleForm::WatchSupportKey() {
  // Counts updates in a row with the key down; letting go returns it to 0, and the 81st opens the
  // form.
  poundPressCount_ = canvas_->CheckKeyState(Canvas::KEY_POUND) ? poundPressCount_ + 1 : 0;
  if (poundPressCount_ <= SUPPORT_KEY_FRAMES) return;
  darken_ = true;
  Push(New<SpForm>());
}

// Touch

int TitleForm::GetTouchValue(int type, int index) {
  const int kind = GameView::TypeOf(type);
  return kind == GameView::VALUE_SELMENU ? selMenu_ : MyFormBase::GetTouchValue(kind, index);
}

void TitleForm::SetTouchValue(int type, int value) {
  if (GameView::TypeOf(type) != GameView::VALUE_SELMENU) return MyFormBase::SetTouchValue(type, value);
  selMenu_ = value;
}

bool TitleForm::OnTouchEvent(const TouchEvent& e) {
  // False means that the event has been used up. The language and transfer buttons are asked
  // before the screen's own areas.
  if (!LanguageForm::OnButtonTouchEvent(e)) return false;
  if (!Migration::OnTouchEvent(e)) return false;

  const TouchComponent& area = *e.component;
  if (area.id == GameView::ID_TITLEMENU && e.type == TouchEvent::TYPE_ON && selMenu_ == MENU_FRIEND) {
    // Tested before counting, so 60 events fill the counter and the 61st turns the command on.
    if (newGameCommandFrame_ == NEW_GAME_COMMAND_APPEAR_FRAME) newGameCommandEnable_ = true;
    newGameCommandFrame_ = std::min(newGameCommandFrame_ + 1, NEW_GAME_COMMAND_APPEAR_FRAME);
    return false;
  }
  if (area.id == GameView::ID_DLGCMD && area.value == DLGCMD_VALUE_RANDOM_FRIEND) {
    // Other events on this area are used up too, without effect.
    if (e.type != TouchEvent::TYPE_CLICK) return false;
    const FriendData& friends = *MyFriend::GetInstance();
    Push(friends.GetCurrentForm(friends.GetRandomFriend()));
    formMan_->DrawAllForms();
    return false;
  }
  return !AppData::AccountDeleteEvent(e);
}

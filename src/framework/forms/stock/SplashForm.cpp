/*
 * Leads through the start of a game as a chain of states, one step per update, and ends by putting
 * the next form in place and popping itself. A state that needs the player's decision pushes a
 * dialog through Ask and runs again with the answer after it has closed. The same form also serves
 * to ask, on resuming, whether changed cloud data should be received. Draw shows a dark screen
 * with a notice that depends on state_ and frame_.
 */
#include "framework/forms/stock/SplashForm.h"

#include "framework/app/dialogs/Dialog.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/stock/DialogForm.h"
#include "framework/forms/stock/StockWindow.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/social/Trophy.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"

namespace {

constexpr int SPLASH_FRAMES = 60, SPLASH_BLANK_FRAMES = 3, AUTOSAVE_NOTICE_FRAMES = 120;
constexpr float OUTLINE_AFTER_SPLASH = 0.5f;

constexpr const char* AUTOSAVE_NOTICE =
    "このゲームはオートセーブに対応しています。<br><br>このアイコンが表示されている間は<br>電源を切らないでください。";
constexpr const char* CLOUD_CHANGE_QUESTION =
    "別の端末でiCloudのセーブデータが更新されました。<br>iCloudから受信すると現在のこの端末のデータに上書きされます。"
    "<br><br>このまま続けてプレイした後にセーブをすると、現在のデータがサーバーに上書きされます。";

}  // namespace

void SplashForm::SetTrophyData(int trophyMax) {
  Trophy::SetData(trophyMax);
  // Only a debug build can skip the trophies, by passing -1; in others trophySkip_ keeps its
  // value.
  if (Config::DEBUG) trophySkip_ = trophyMax == -1;
}

bool SplashForm::Init() {
  LibraryFormBase::Init();
  SetState(STATE_SPLASHWAIT);
  SetSoftLabel("", "");
  // The setting is global, so the old value is kept for Finish to put back.
  saveAutoTextLayout_ = Graphics::IsAutoTextLayout();
  Graphics::SetAutoTextLayout(false);
  return true;
}

bool SplashForm::Finish() {
  LibraryFormBase::Finish();
  SetSoftLabel("", "");
  // The exchange empties the saved value, so a second Finish without an Init changes nothing.
  if (const auto before = std::exchange(saveAutoTextLayout_, std::nullopt)) Graphics::SetAutoTextLayout(*before);
  return true;
}

bool SplashForm::Update() {
  LibraryFormBase::Update();
  ++frame_;
  UpdateState();
  return true;
}

void SplashForm::UpdateState() {
  // Taking the dialog out hands each answer to one update only. A state thus sees no answer on its
  // first run, may ask, and gets the result on a later one. This relies on the form not being
  // updated while its dialog is on top.
  const Ref<DialogForm> dialog = std::exchange(dialogForm_, nullptr);
  const std::optional<int> answer = dialog ? std::optional(dialog->result_) : std::nullopt;
  switch (state_) {
    case STATE_SPLASHWAIT:
      return UpdateSplashWait();
    case STATE_FADEIN:
      if (frame_ > FADE_MAX) SetState(STATE_TROPHYINIT);
      return;
    case STATE_CHECKBROKEN:
      // No dialog means nothing to decide, and the start goes on. Otherwise yes leads to restoring
      // and any other button to the question about deleting.
      return SetState(!answer ? STATE_READY : *answer == Dialog::BUTTON_YES ? STATE_RESTORE : STATE_RESTART);
    case STATE_TROPHYINIT:
      return UpdateTrophyInit();
    case STATE_RESTART:
      return UpdateRestart(answer);
    case STATE_RESTORE:
      return SetState(answer ? STATE_RESTART : STATE_READY);
    case STATE_AUTOSAVE:
      if (frame_ > AUTOSAVE_NOTICE_FRAMES) SetState(STATE_READY);
      return;
    case STATE_READY:
      return UpdateReady();
    case STATE_EXITGAME:
      return UpdateExitGame(answer);
    case STATE_ARCADESPLASH:
      return UpdateArcadeSplash();
    case STATE_CHECKSPACE:
    case STATE_CLOUDLOAD:
    case STATE_CLOUDWAIT:
      return SetState(STATE_READY);
    case STATE_RESUMECHECK:
      return UpdateResumeCheck(answer);
  }
}

void SplashForm::UpdateSplashWait() {
  // Frames 1 to 60 only wait; the state is left on the first one above 60.
  if (frame_ <= SPLASH_FRAMES) return;
  Graphics::SetOutlineWidth(OUTLINE_AFTER_SPLASH);
  SetState(STATE_READY);
}

void SplashForm::UpdateTrophyInit() {
  if (!trophySkip_) {
    Log::Println("NuvraPlugin.TrophyInitialise[Start]");
    Trophy::Initialise();
    Log::Println("NuvraPlugin.TrophyInitialise[End]");
  }
  SetState(STATE_CHECKBROKEN);
}

void SplashForm::UpdateRestart(std::optional<int> answer) {
  if (!answer) return Ask(Dialog::DIALOG_YESNO, "破損したセーブデータを削除して<br>ゲームを開始しますか？");
  // Declining leads to STATE_EXITGAME, which returns here after its message, so the two alternate
  // until the player agrees.
  SetState(*answer == Dialog::BUTTON_YES ? STATE_READY : STATE_EXITGAME);
}

void SplashForm::UpdateReady() {
  // The next form is set before this one is popped. Without one, the pop alone ends the splash.
  if (nextForm_) formManager_->ChangeCurrentForm(nextForm_);
  Pop();
}

void SplashForm::UpdateExitGame(std::optional<int> answer) {
  // Only asks the player to quit; the code doesn't end the game itself.
  if (!answer) return Ask(Dialog::DIALOG_INFO, "ゲームを終了してください。");
  SetState(STATE_RESTART);
}

void SplashForm::UpdateArcadeSplash() {
  // Polled on each update until the plugin reports the end; only then is the splash stored as
  // shown, and saved at once.
  if (!NuvraPlugin::IsEndArcadeSplash()) return;
  PlayerPrefs::SetInt(PREF_ARCADE_DISP, 1);
  PlayerPrefs::Save();
  Graphics::SetOutlineWidth(OUTLINE_AFTER_SPLASH);
  SetState(STATE_CLOUDLOAD);
}

void SplashForm::UpdateResumeCheck(std::optional<int> answer) {
  // An empty answer doesn't equal BUTTON_YES, so the first run falls through to the other
  // branches.
  if (answer == Dialog::BUTTON_YES) {
    formManager_->RemoveAllForms();
  } else if (answer || !tagChange_ || IsPushSoftLabel(SOFTLABEL_CANCEL)) {
    Pop();
  } else {
    Ask(Dialog::DIALOG_YESNO, CLOUD_CHANGE_QUESTION,
        LT("データを受信してこの端末に上書きする") + "," + LT("このまま続けてプレイする"));
    // Ask has just stored the dialog in dialogForm_, so it can still be adjusted here after the
    // push.
    dialogForm_->SetDrawBG(false);
  }
}

void SplashForm::Ask(int type, const std::string& message, const std::optional<std::string>& column) {
  // The message is translated here, so callers pass it raw; the button texts in `column` must come
  // translated and joined by a comma.
  dialogForm_ = New<DialogForm>(type, LT("メッセージ"), LT(message), column, column.has_value());
  Push(dialogForm_);
}

void SplashForm::Draw(Graphics& g) {
  LibraryFormBase::Draw(g);
  const AbsoluteOriginGuard origin(g, 0, 0);
  const Rect area = GetGameArea();
  const int w = area.Width, h = area.Height;
  stock::Darken(g, area, 255);
  if (state_ == STATE_RESUMECHECK) return Nuvralib::DrawConnectingAnim(g, w / 2, h / 2 + 12, false);
  // The first 3 frames of the splash stay dark, without icon or text.
  if (state_ == STATE_SPLASHWAIT && frame_ <= SPLASH_BLANK_FRAMES) return;

  const ColorGuard white(g, Graphics::WHITE);
  if (Nuvralib::resource) Nuvralib::Nuvrakun()->Draw(g, w - 24, h - 8);
  g.DrawStringBold(LT("システム準備中"), w - 48, h - 14, Graphics::GetColorOfRGB(30, 30, 30),
                   Graphics::ANCHOR_BOTTOM | Graphics::ANCHOR_RIGHT);
  if (state_ == STATE_AUTOSAVE) {
    const FontGuard font(g, 10);
    g.DrawString2(LT(AUTOSAVE_NOTICE), w / 2, h / 2 - 12, Graphics::ANCHOR_BOTTOM | Graphics::ANCHOR_CENTER);
  }
  // Drawn last so that the veil covers the icon and text too; it goes from 255 to 0 by frame
  // FADE_MAX, after which UpdateState leaves the state.
  if (state_ == STATE_FADEIN) stock::Darken(g, area, Graph::Easing(255, 0, FADE_MAX, frame_, 0));
}

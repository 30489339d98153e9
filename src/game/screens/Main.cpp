/*
 * Connects the game to the framework's application events. OnCreate sets up the screen and makes
 * the boot form current; after that OnUpdate runs the form stack, the jingle watch and the choice
 * of frame rate, in that order. Exceptions that escape an update are sorted there into program
 * end, refusal and real failure, and a real failure goes to ReportFailure. Failures while drawing
 * are only logged.
 */
#include "game/screens/Main.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/Screen.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/language/Language.h"
#include "framework/resources/sound/SoundBase.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/Log.h"
#include "game/data/MyConfig.h"
#include "game/platform/AnalyticsTracker.h"
#include "game/platform/AppPlugin.h"
#include "game/screens/AppData.h"
#include "game/screens/BootForm.h"
#include "game/screens/FormManager.h"
#include "game/store/support/SpForm.h"

namespace {

constexpr int UNLIMITED_FPS = 120, FAST_FPS = 400, SLOW_FPS = 2;
constexpr std::size_t ERROR_LOG_CHARACTERS = 8192;

// Built at the first call, so it is ready when the constructor of Main asks for it.
const GameModule& VantroModule() {
  static const GameModule module{
      .name = "vantro", .configuration = MyConfig::Entries(), .forms = {{"form.SpForm", [] { return New<SpForm>(); }}}};
  return module;
}

/// Appends to the log in the system save, which the support screen can send.
void RecordFailure(const std::exception_ptr& failure) {
  AppData& world = *AppData::GetInstance();
  // Without a loaded game nothing is recorded.
  if (!world.save_) return;
  std::string& log = world.sysSave_->strs[AppData::SYSSAVES_ERROR];
  log += "ver: " + std::to_string(AppData::APPLI_VERSION) + "\n" + ExceptionText(failure) + ":";
  for (const Ref<FormBase>& form : FormManager::GetInstance()->EnumerateForms()) log += form->ToString() + "\n";

  // Cut by characters and not by bytes, so no multi-byte character is split. The newest part
  // stays: of 10000 characters the first 1808 go, while a log of 100 is kept whole.
  const std::u32string characters = ToUtf32(log);
  log = ToUtf8(characters.substr(characters.size() - std::min(characters.size(), ERROR_LOG_CHARACTERS)));
  try {
    // A failed write is only logged, because an exception from here would keep ReportFailure from
    // showing its message.
    world.SaveSystem();
  } catch (const std::exception& writeFailure) {
    Log::Info("error log", writeFailure);
  }
}

void ShowMessage(const std::string& title, const std::string& text) {
  Dialog dialog(Dialog::DIALOG_INFO, title);
  dialog.SetText(text);
  dialog.Show();
}

}  // namespace

Main::Main() : IApplication(VantroModule()) {}

Main* Main::GetInstance() { return dynamic_cast<Main*>(&GetCurrentApp()); }

FormManagerBase* Main::GetFormManager() { return FormManager::GetInstance(); }

void Main::OnAwake() { MyConfig::InstallKeys(); }

void Main::OnCreate() {
  AppPlugin::Init(Language::Get(), Config::PRINT);
  SetViewport(240, 320);
  const AppData& world = *AppData::GetInstance();
  Canvas::GetInstance().SetBackground(Graphics::BLACK);
  FormManager::GetInstance()->ChangeCurrentForm(world.frmBoot_);
  Language::LoadTranslateTable();
}

void Main::OnUpdate() {
  try {
    // Reset in every update, so a rate set by ChooseFrameRate lasts only as long as its condition
    // holds.
    FormManager::GetInstance()->SetTargetFps(FormManager::GAME_FPS);
    FormManager::GetInstance()->Execute();
    WatchJingle();
    ChooseFrameRate();
  } catch (const ThreadAbortException&) {
    // A sleep that the end of the program has cut short is no failure.
    if (!IsTermination()) ReportFailure(std::current_exception());
  } catch (const NotPermitException& refusal) {
    // A refusal to start is logged and explained to the player, but not written to the error log
    // of the save.
    Log::Info(refusal);
    ShowMessage(Language::LT("確認"), Language::LT("起動できません。") + "<br>" + refusal.DisplayMessage());
    Terminate();
  } catch (...) {
    ReportFailure(std::current_exception());
  }
}

void Main::OnDraw() {
  try {
    // The next frame simply tries to draw again.
    FormManager::GetInstance()->OnDraw();
  } catch (const std::exception& failure) {
    Log::Info("OnDraw", failure);
  }
}

void Main::OnSuspend() { analytics::AnalyticsTracker::DispatchPageView(); }

void Main::OnDestroy() { AppPlugin::Finish(); }

void Main::SetJingle(const Ref<SoundBase>& sound, int wait) {
  jingle_ = sound;
  jingleWait_ = wait;
  // A jingle sets the music to level 0. Null takes the player's level from the system save, so a
  // level changed in the meantime is respected.
  const int level = sound ? 0 : AppData::GetInstance()->sysSave_->ints[AppData::SYSSAVEI_BGM_LEVEL];
  SoundPlayer::GetInstance().SetVolume(SoundBase::TYPE_BGM, level * MyFormBase::VOLUME_STEP);
}

void Main::WatchJingle() {
  if (!jingle_) return;
  const int state = jingle_->GetState();
  const bool hasStopped = state == SoundBase::PAUSED || state == SoundBase::NO_DATA;
  // The wait counts down only once the sound has stopped. With a wait of 2, the updates after that
  // see 2, 1 and 0, and the third restores the music.
  if (hasStopped && jingleWait_-- <= 0) SetJingle(nullptr, 0);
}

// Later conditions win: with all of them true the rate goes from 120 to 400 and ends at 2.
void Main::ChooseFrameRate() {
  FormManager& forms = *FormManager::GetInstance();
  Canvas& canvas = Canvas::GetInstance();
  if (Config::FPS_UNLIMITED) forms.SetTargetFps(UNLIMITED_FPS);
  if (Config::DEBUG_FAST && canvas.CheckKeyState(Canvas::KEY_4)) forms.SetTargetFps(FAST_FPS);
  if (Config::DEBUG_SLOW && canvas.CheckKeyState(Canvas::KEY_ASTERISK)) forms.SetTargetFps(SLOW_FPS);
  engine::Screen::SetVSync(0);
  engine::Screen::SetTargetFrameRate(forms.GetTargetFps());
}

void Main::ReportFailure(const std::exception_ptr& failure) {
  // The message clears the keys.
  const bool wantsSupport = (Canvas::GetInstance().GetKeypadState() & Canvas::KEY_POUND) != 0;
  ReportFatal(failure);
  // Must come before RemoveAllForms, since it lists the open forms, and before the message, so
  // that the log is written even if the program is closed there.
  RecordFailure(failure);
  const std::string details = Config::DEBUG ? "\n" + ExceptionText(failure) : "";
  ShowMessage(Language::LT("ｴﾗｰ"), Language::LT("エラーが発生しました。") + details);

  if (!wantsSupport) return Terminate();
  FormManager& forms = *FormManager::GetInstance();
  forms.RemoveAllForms();
  forms.Push(New<SpForm>(failure));
  // If the support screen didn't stay on the stack, there is nothing to run and the program ends.
  if (forms.GetFormsNum() == 0) Terminate();
}

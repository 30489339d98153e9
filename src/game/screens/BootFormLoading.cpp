/*
 * Takes the game from launch to the title on a worker thread. Run calls the steps in order: stamp
 * and load in Prepare, then news, advert, start counter, service and a short closing wait. Steps
 * pass through Attempt, which turns an exception into a log line and a false result, so only
 * Prepare and Connect can stop the boot. Progress reaches the screen through the atomics loadCnt_,
 * loadMax_, bowWait_ and state_, while resource sets are swapped in on the UI thread. A step that
 * stops the boot leaves its text in error_ through Fail.
 */
#include <algorithm>
#include <source_location>

#include "framework/app/IApplication.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/images/Image.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/platform/InterstitialAd.h"
#include "framework/platform/NotifyManager.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sound/SoundBase.h"
#include "framework/runtime/Extensions.h"
#include "framework/runtime/Log.h"
#include "framework/service/Http.h"
#include "game/data/MyConfig.h"
#include "game/data/tables/DataManager.h"
#include "game/online/pages/NewsForm.h"
#include "game/screens/AppData.h"
#include "game/screens/BootForm.h"
#include "game/screens/Counter.h"
#include "game/screens/FormManager.h"
#include "game/screens/toolkit/Lib.h"
#include "game/store/service/NuvraService.h"
#include "resources/ResCom.h"
#include "resources/ResSound.h"

// The worker of the boot.

namespace {

// Ties a record of the resource file to the AppData member that receives it, so that Load needs
// one loop for all sets.
struct BootSet {
  int record;
  Ref<ResourceManager> AppData::*field;
};
constexpr BootSet BOOT_SETS[] = {
    {AppData::RSRES_COM, &AppData::resCom_},
    {AppData::RSRES_AVATAR_BODY, &AppData::resAvatarBody_},
    {AppData::RSRES_AVATAR_HEAD, &AppData::resAvatarHead_},
    {AppData::RSRES_CHIP, &AppData::resChip_},
    {AppData::RSRES_DEVELOP, &AppData::resDevelop_},
    {AppData::RSRES_EFFECT, &AppData::resEffect_},
    {AppData::RSRES_GAME, &AppData::resGame_},
    {AppData::RSRES_MEETING, &AppData::resMeeting_},
    {AppData::RSRES_HUMAN, &AppData::resHuman_},
    {AppData::RSRES_WINDOW, &AppData::resWindow_},
};
// Ten sets and two further steps make 12, which must equal the number of times Load raises
// loadCnt_, or the loading box ends short or overshoots.
constexpr int LOAD_STEPS = std::size(BOOT_SETS) + 2;  // and the sounds and the master data

// Five steps of 50 ms make a closing wait of 250 ms.
constexpr int CLOSING_STEPS = 5, CLOSING_STEP_MILLIS = 50, ADVERT_POLL_MILLIS = 10;
constexpr const char *LOAD_FAILED = "読み込みに失敗しました。",
                     *BUILD_AGAIN = "「build」フォルダを消して、\n./run をもう一度どうぞ。";
constexpr const char* SERVER_UNREACHABLE =
    "hosts.txtのサーバーに接続できません。\nその行を消せば、サーバーなしで遊べます。";

/// Runs a step of the boot. A failure is logged and answered by `onFailure`; the end of the program is none.
bool Attempt(const char* name, const std::function<void()>& step, const std::function<void()>& onFailure = {},
             std::source_location place = std::source_location::current()) {
  // The abort has its own handler ahead of the general one, so the end of the program passes
  // through to Run and is not logged as a failure.
  try {
    step();
    return true;
  } catch (const ThreadAbortException&) {
    throw;
  } catch (const std::exception& failure) {
    // While the program is ending, other errors are likely a result of that, so they become an
    // abort and no error screen appears.
    if (IApplication::GetCurrentApp().IsTermination()) throw ThreadAbortException();
    Log::Info(name, {failure, place});
    if (onFailure) onFailure();
    return false;
  }
}

/// The UI thread never sees a set that is half loaded or disposed.
void InstallSet(Ref<ResourceManager>& field, const Ref<ResourceManager>& set) {
  // The lambda holds its own reference to the set, and the field points to the new set before the
  // old one is disposed.
  const auto install = [&field, set] {
    if (const Ref<ResourceManager> old = std::exchange(field, set)) old->Dispose();
  };
  IApplication::GetCurrentApp().RunOnUiThread(install, true);
}

/// These play once and lead into the music of the next number.
bool IsMusicalOpening(int music) {
  return Extensions::IsAny(music, {RESSOUND_SND_BGM_TITLE_MAE, RESSOUND_SND_BGM_MAIN_B_MAE, RESSOUND_SND_BGM_AWARD_MAE,
                                   RESSOUND_SND_BGM_GAMESHOW_MAE});
}

}  // namespace

void BootForm::Run() {
  try {
    // Prepare may have requested the advert before it failed, so the advert is disposed on this
    // path too.
    if (!Prepare()) return DropAdvert();
    // The result is ignored here and for the advert and the counters: a failure there is logged
    // and the boot goes on.
    Attempt("news", [] { NewsForm::GetInstance()->GetNewsData(); });
    Attempt("advert", [this] { ShowAdvert(); });
    DropAdvert();
    Attempt("start counters", [this] { CountStart(); });
    if (Connect()) WaitAndClose();
  } catch (const ThreadAbortException&) {
    // The program ends.
  }
}

// Returns false as soon as one step fails, and by then Fail has already set the error. The save is
// written first, so an unusable save is reported before the long load begins.
bool BootForm::Prepare() {
  const auto failToSave = [this] { Fail(AppData::SaveFailureText()); };
  const auto stampVersion = [this] {
    int& version = apdat_->sysSave_->ints[AppData::SYSSAVEI_VER];
    // The stored version only rises. An equal or higher one stays as it is and causes no write.
    if (version >= AppData::APPLI_VERSION) return;
    version = AppData::APPLI_VERSION;
    apdat_->SaveSystem();
  };
  const auto failToLoad = [&] {
    Log::Info(LOAD_FAILED + ("loadCnt_=" + std::to_string(loadCnt_)));
    // It has an Attempt of its own, so that an exception in it can't keep Fail from being reached.
    Attempt("ResourceReDownload", [this] { apdat_->ResourceReDownload(); });
    Fail(LT(LOAD_FAILED) + "\n" + LT(BUILD_AGAIN));
  };

  if (!Attempt("version", stampVersion, failToSave)) return false;
  ChangeState(STATE_LOAD);
  // Requested before the resources load, so that the advert can get ready in the meantime.
  if (interstitialAdEnabled_) Attempt("advert", [this] { LoadAdvert(); });
  return Attempt(
             "load", [this] { Load(); }, failToLoad) &&
         Attempt(
             "save", [this] { apdat_->SaveSystem(); }, failToSave);
}

// Installs each set as soon as it is loaded. An exception leaves the sets installed so far in
// place and reaches failToLoad through Attempt.
void BootForm::Load() {
  loadCnt_ = 0;
  loadMax_ = LOAD_STEPS;
  app_->RunOnUiThread(&Nuvralib::Load, true);
  for (const auto& [record, field] : BOOT_SETS) {
    const Ref<ResourceManager> set = New<ResourceManager>();
    set->Load(AppData::RS_RESOURCE, record);
    InstallSet(apdat_->*field, set);
    ++loadCnt_;
  }
  LoadSounds();
  ++loadCnt_;
  apdat_->dataMan_->Load();
  // Needs resCom_, which the first row of BOOT_SETS has installed.
  app_->RunOnUiThread(&BootForm::SetPic, true);
  ++loadCnt_;
  Image::sourceImageValidateFrames_ = 10;
  app_->RunOnUiThread(&Lib::UnloadUnusedAssets, false);
}

void BootForm::LoadSounds() {
  const Ref<ResourceManager> set = New<ResourceManager>();
  set->Load(AppData::GetResourceFileName(AppData::RSRES_SOUND));
  // Every sound starts as an effect, and the numbers listed in AppData::BGM are then changed to
  // music. The reverse order would undo the music type.
  for (const Ref<SoundBase>& sound : set->sound) sound->SetSoundType(SoundBase::TYPE_SE);
  for (const int music : AppData::BGM) {
    set->sound[music]->SetSoundType(SoundBase::TYPE_BGM);
    set->sound[music]->SetLoop(IsMusicalOpening(music) ? SoundBase::LOOP_NONE : SoundBase::LOOP_INFINITY);
  }
  // Installed last, so the UI thread can't play a sound whose type or loop is still unset.
  InstallSet(apdat_->resSound_, set);
}

void BootForm::SetPic() {
  const Array<Ref<Seb>>& sprites = AppData::GetInstance()->resCom_->seb;
  TextLayout::AddPictograph("pic_icon_money", sprites[RESCOM_SEB_ROLL_MONEY], 0, 0, 0, -1, 2);
  int frame = 0;
  // The position of a name is also its frame in the icon sprite: the first gets frame 0, the
  // second frame 1. Reordering the names without the sprite gives wrong icons.
  for (const std::string name : AppData::ATTRIBUTES_PIC) {
    TextLayout::AddPictograph("pic_icon_" + name, sprites[RESCOM_SEB_CHARA_PARAM_ICON], frame++, 0, 0, -1, 1);
  }
}

void BootForm::LoadAdvert() {
  interstitial_ = New<InterstitialAd>();
  interstitial_->SetEnabledCountDown(false);
  interstitial_->SetAdUnitId(MyConfig::INTERSTITIAL_UNIT_ID);
  interstitial_->Load();
}

// Holds the worker until the advert has left the Load state. Without a request from Prepare there
// is no advert and nothing to do.
void BootForm::ShowAdvert() {
  if (!interstitial_) return;
  while (interstitial_->GetState() == InterstitialAd::State::Load) JThread::Sleep(ADVERT_POLL_MILLIS);
  if (interstitial_->GetState() == InterstitialAd::State::Error) return Lib::Log("interstitial_[Error]");
  interstitial_->Show();
}

void BootForm::DropAdvert() {
  // The member is cleared before the disposal, so a second call finds null and does nothing.
  if (const Ref<InterstitialAd> advert = std::exchange(interstitial_, nullptr)) advert->Dispose();
}

void BootForm::CountStart() {
  auto& ints = apdat_->sysSave_->ints;
  // Zero means that no start has been counted yet. The first start sets the count to 1, the next
  // one makes it 2.
  const bool isFirst = ints[AppData::SYSSAVEI_FIRST_BOOT] == 0;
  if (isFirst) {
    ints[AppData::SYSSAVEI_FIRST_BOOT] = ints[AppData::SYSSAVEI_BOOT_COUNT] = 1;
  } else {
    CountUp(ints[AppData::SYSSAVEI_BOOT_COUNT]);
  }
  // Saved before the access counter is contacted, so a failing request doesn't lose the count.
  apdat_->SaveSystem();
  Lib::ConnectAccessCounter((isFirst ? "first_boot_" : "boot_") + std::to_string(AppData::APPLI_VERSION),
                            Lib::COUNT_STATE_ANALYTICS);
}

bool BootForm::Connect() {
  const auto start = [] { NuvraService::GetInstance()->Start(); };
  const auto fail = [this] {
    // A code is the server's own: it has answered, and says why not.
    const bool hasAnswered = Http::GetErrorCode() != Http::HTTP_OK && Http::GetErrorCode() != Http::HTTP_NG;
    Fail(hasAnswered || !AppData::HasServer() ? Http::GetErrorText() : LT(SERVER_UNREACHABLE));
  };
  // The service may end the program.
  return Attempt("service", start, fail) && formMan_->GetFormsNum() > 0;
}

void BootForm::WaitAndClose() {
  // bowWait_ runs 5, 4, 3, 2, 1, 0 with a sleep at each value above 0. A skip takes effect once
  // the current sleep is over.
  for (bowWait_ = CLOSING_STEPS; bowWait_ > 0; bowWait_ = skipsWait_ ? 0 : bowWait_ - 1) {
    JThread::Sleep(CLOSING_STEP_MILLIS);
  }
  NotifyManager::RegistFcmToken();
  ChangeState(STATE_FADE_OUT);
}

void BootForm::Fail(std::string text) {
  // A failure that no request caused has no text of the HTTP client.
  error_ = text.empty() ? LT(LOAD_FAILED) : std::move(text);
  // Comes after the text because error_ is a plain string and the state is what announces it to
  // the other thread.
  ChangeState(STATE_ERROR);
}

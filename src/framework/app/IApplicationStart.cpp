/*
 * Brings the application up in two steps: HostCreate prepares configuration, services, device and
 * resources, then HostStart starts the language, the services and the game itself. Both hand any
 * exception to BootError, which keeps it in startFailure_, and from then on HostStart and the
 * host's other events return at once.
 */
#include <cstdlib>

#include "engine/input/Input.h"
#include "framework/app/ApplicationManager.h"
#include "framework/app/IApplication.h"
#include "framework/app/InterfaceBase.h"
#include "framework/app/debug/ActionReplay.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/screen/ScreenOrientation.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/app/services/XboxManager.h"
#include "framework/language/Language.h"
#include "framework/platform/AnalyticsTracker.h"
#include "framework/platform/DisplayMetrics.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/JRandom.h"
#include "framework/service/HostSettings.h"
#include "framework/service/LocalTransport.h"

void IApplication::HostCreate() {
  try {
    Create();
    created_ = true;
  } catch (...) {
    BootError(std::current_exception());
  }
}

void IApplication::Create() {
  engine::Input::SetMultiTouch(true);
  XboxManager::Create();
  ActionReplay::Create();
  // StartDevice, the static fields, the language and the splash below all read Config, so it has
  // to be filled before them.
  Configure();
  HostSettings::Load();
  LocalTransport::OpenInstalled();
  OnAwake();
  // Reaches the services that exist by now, those made in OnAwake included. One made later has its
  // settings loaded by StartAll instead.
  InterfaceObject::CreateAll();
  StartDevice();
  ActionReplay::Init();
  if (Config::MULTIPLE_PACKAGE) RenewStaticFields();
  OnCreate();
  LoadResources();
  Language::SetTranslateEnable(Config::TRANSLATE && Config::LANG_EN_ENABLE);
  // Both 1 and -1 ask for the splash.
  const bool hasSplash = Config::APPLI_TYPE == Config::APPLITYPE_STEAM && std::abs(Config::SPLASH) == 1;
  if (hasSplash) splash_ = SplashScreen::Start();
}

void IApplication::Configure() {
  Config::USE_FORMEDITOR = module_.hasFormEditor;
  Config::Create(module_.configuration, !ApplicationManager::IsRootApplication());
  ApplicationManager::ApplyBootFlags();
  configured_ = true;
  // A replay needs the same draws as its recording.
  if (Config::FENRO_EDITOR && IsReplaying()) JRandom::fix_ = true;
}

void IApplication::StartDevice() {
  NuvraPlugin::Init(Language::Get(), Config::PRINT);
  NuvraPlugin::CancelNotifications(true, false);
  NuvraPlugin::SetNotificationBackground(false);
  AnalyticsTracker::GetInstance().Setup();
  NuvraPlugin::Fullscreen(false);
  Resolution::AimCamera();
  DisplayMetrics::Update();
  Canvas::GetInstance().SetDisplayCurrent(*this);
  Canvas::GetInstance().UpdateAdMobView();
  ScreenOrientation::Remember();
}

void IApplication::RenewStaticFields() {
  // The first run finds no backup and takes one. A later run restores it, which undoes what was
  // changed in between.
  if (ApplicationManager::CheckBackupedStaticFields(module_)) return ApplicationManager::RestoreStaticFields(module_);
  ApplicationManager::BackupStaticFields(module_);
}

void IApplication::LoadResources() {
  // An exception from LoadBuiltIn isn't caught here and ends the start through HostCreate, whereas
  // a failure of Nuvralib is only logged.
  for (const auto& [name, place] : module_.resources) {
    *place = New<ResourceManager>();
    (*place)->LoadBuiltIn(name);
  }
  try {
    Nuvralib::Load();
  } catch (...) {
    // The game goes on without the framework's pictures.
    Log::Error("nuvralib", std::current_exception());
  }
}

void IApplication::HostStart() {
  if (startFailure_) return;
  try {
    Language::Init();
    NuvraPlugin::Fullscreen(false);
    resolution_.ApplyMaximum();
    // StartDevice has aimed the camera once, but ApplyMaximum may have changed the resolution
    // since.
    Resolution::AimCamera();
    InterfaceObject::StartAll();
    OnStart();
    HostFocus(true);
    if (Config::USE_ADVERTISING_ID) advertisingId_.Fetch();
  } catch (...) {
    // HostFocus may have set it already when Fetch throws.
    visible_ = false;
    BootError(std::current_exception());
  }
}

void IApplication::BootError(const std::exception_ptr& failure) {
  // Stored before it is reported, so that host events arriving during the report are already
  // ignored.
  startFailure_.Set(failure);
  if (Config::GUI_DIALOG) {
    Log::Info("start", failure);
  } else {
    Error(failure);
  }
}

/*
 * Builds the single world object, connects it to the managers, records and screens, and clears
 * what the screens hold when a game is forgotten. Create stores the pointer and then runs Init,
 * which goes from the random generators and managers through configuration and records to the six
 * long-lived screens. Those come last, so their constructors find everything before them already
 * set up.
 */
#include "game/screens/AppData.h"

#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/io/storage/Storage.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/text/JLocale.h"
#include "game/data/MyConfig.h"
#include "game/data/tables/DataManager.h"
#include "game/play/RealTimeForm.h"
#include "game/play/TitleForm.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/BootForm.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/RecordStoreResume.h"
#include "game/screens/surfaces/SurfaceManager.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"

namespace {

// By RSRES_*.
constexpr std::array RESOURCE_FILES{"xls",     "event", "sound",   "com",    "avatar_body", "avatar_head",
                                    "helper",  "chip",  "develop", "title",  "effect",      "game",
                                    "meeting", "human", "lineup",  "window", "recruit"};

/// Not at static initialisation: the clock is only set once the program runs.
void SeedGenerators() {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  AppData::random_.SetSeed(now);
  // Xor with a constant other than zero gives a different seed for every value of the clock.
  Lib::random_.SetSeed(now ^ 0x5DEECE66);  // the same seed would make the two draw alike
}

void SetUpRecords() {
  RecordStore::SetPreferenceMode(true);
  if (!RecordStore::Setup()) RecordStore::CreateRecordStore();
  RecordStore::SetResourceFiles({RESOURCE_FILES.begin(), RESOURCE_FILES.end()});
  Storage::Setup(Storage::ACCESS_PLATFORM, Storage::SHARE_APPLICATION, "nuvrawerk/" + Config::APPLI_NAME);
  MyConfig::InstallKeys();

  // Static, so the pointer handed to the record store stays valid after this function returns.
  static RecordStoreResume listener;
  RecordStore::SetListener(&listener);
}

}  // namespace

AppData* AppData::Create() {
  apdat_ = new AppData;  // never destroyed; stored first, because Init runs code that asks for it
  apdat_->Init();
  return apdat_;
}

void AppData::Init() {
  SeedGenerators();
  // The member starts at 0, which isn't the mark for "none due"; MAX is.
  getCoinType_ = SubForm::GET_COIN_TYPE::MAX;
  canvas_ = &Canvas::GetInstance();
  formMan_ = FormManager::GetInstance();
  dataMan_ = DataManager::GetInstance();
  platform_ = Config::GetPlatform();

  // A missing property is passed on as an empty string.
  Config::Init(IApplication::GetProperty("MIDlet-Jar-URL").value_or(""));
  SetUpRecords();
  SurfaceManager::Setup();
  Lib::Setup(this);

  frmBoot_ = New<BootForm>();
  frmTitle_ = New<TitleForm>();
  frmGame_ = New<GameForm>();
  frmMenu_ = New<MenuForm>();
  frmRealTime_ = New<RealTimeForm>();
  frmDevelop_ = New<DevelopForm>();
}

// The screens outlive a game, so what they hold of the old one has to be dropped here by hand.
void AppData::OnForgetGame() {
  frmDevelop_->develop_.reset();
  frmDevelop_->staffs_.clear();
  frmDevelop_->room_ = nullptr;
  effects_.clear();  // their flying money belongs to the old company
  subformStock_.clear();
  delayPushForms_.clear();
  ClearAnnounce();
  shortcutsOnFlag_ = 0;
  todayEvent_ = nullptr;
}

// Valid for 0 to 16, for example 3 gives "com"; at() throws std::out_of_range for any other
// record.
const char* AppData::GetResourceFileName(int record) { return RESOURCE_FILES.at(record); }

std::string AppData::GetCountry() { return JLocale::GetDefault().GetCountry(); }

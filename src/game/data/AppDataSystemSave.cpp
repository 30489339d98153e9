#include "framework/io/storage/RecordStore.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/service/client/Attempt.h"
#include "game/data/AppData.h"
#include "game/data/SaveFile.h"
#include "game/screens/surfaces/GamePad.h"
#include "game/store/service/MyNotify.h"
#include "game/store/service/NuvraService.h"

void AppData::InitSystemSaveData() {
  sysSave_ = New<Property>(SaveFile::System().Blank());
  if (Config::MUTE_SE && platform_.starts_with("ap")) sysSave_->ints[SYSSAVEI_SE_LEVEL] = 0;
}

bool AppData::LoadSystem(std::optional<std::span<const std::uint8_t>> data) {
  if (!data) {
    if (RecordStore::OpenRecordStore(RS_SYSTEM).GetNumRecords() == 0) return false;
    return LoadSystem(SaveFile::System().Read());
  }
  InitSystemSaveData();
  sysSave_->Load(*data);
  MyNotify::GetInstance()->Load(sysSave_->bins[SYSSAVEB_NOTIFICATION].value_or(Bytes()));
  sysSave_->ints[SYSSAVEI_PADMODE] = GamePad::MODE_PLAIN;
  // The first save of a game is noted here only after it is written: the program may have been killed in between.
  if (sysSave_->ints[SYSSAVEI_SAVE1_DATE] == -1) FindGameSave();
  return true;
}

void AppData::FindGameSave() {
  const SaveFile& game = SaveFile::Game();
  SaveFile::UseFirstSound({game.Original(), game.Mirror(), game.Preference()},
                          [&](const Bytes& data) { NoteGameSave(*sysSave_, game.Parse(data)); });
}

void AppData::RestoreSystem() {
  const SaveFile& system = SaveFile::System();
  const auto copy = SaveFile::UseFirstSound({system.Mirror(), system.Preference(), system.Backup()},
                                            [this](const Bytes& data) { LoadSystem(data); });
  if (copy) return system.Repair(*copy);

  // Without the note the title would offer only a new game, which overwrites the saved one.
  InitSystemSaveData();
  FindGameSave();
  service::Attempt("new system save", [this] { SaveSystem(); });  // the boot writes it again and reports a full disk
}

void AppData::OnSaveSystem() {
  const std::lock_guard monitor(SaveSystemLockObj_);
  SaveFile::System().BackUp();

  if (NuvraService* service = NuvraService::GetInstance(); service->IsInit()) {
    sysSave_->bins[SYSSAVEB_NUVRA_SERVICE] = service->Write();
    Log::Info("AppData.saveSystem: ヌブラサービス初期化済み");
  }
  sysSave_->bins[SYSSAVEB_NOTIFICATION] = MyNotify::GetInstance()->Write();
  if (int& firstVersion = sysSave_->ints[SYSSAVEI_FIRST_VERSION]; firstVersion == -1) firstVersion = APPLI_VERSION;

  const Bytes data = sysSave_->ToByteArray();
  SaveFile::System().Write(data);
  Log::Info("system save size = " + std::to_string(data.size()) + "byte");
}

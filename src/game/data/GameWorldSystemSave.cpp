#include <algorithm>

#include "framework/app/dialogs/Dialog.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/service/client/Attempt.h"
#include "game/data/GameWorld.h"
#include "game/data/SaveFile.h"
#include "game/screens/surfaces/GamePad.h"
#include "game/store/service/MyNotify.h"
#include "game/store/service/NuvraService.h"

namespace {

void Inform(const std::string& notice) {
  Dialog dialog(Dialog::DIALOG_INFO, Language::LT("確認"));
  dialog.SetText(notice);
  dialog.Show();
}

}  // namespace

void GameWorld::InitSystemSaveData() {
  sysSave_ = New<Property>(SaveFile::System().Blank());
  if (Config::MUTE_SE && platform_.starts_with("ap")) sysSave_->ints[SYSSAVEI_SE_LEVEL] = 0;
}

void GameWorld::LoadSystem(std::span<const std::uint8_t> data) {
  InitSystemSaveData();
  sysSave_->Load(data);
  MyNotify::GetInstance()->Load(sysSave_->bins[SYSSAVEB_NOTIFICATION].value_or(Bytes()));
  sysSave_->ints[SYSSAVEI_PADMODE] = GamePad::MODE_PLAIN;
}

bool GameWorld::LoadSystem() {
  // Both saves are read before anything is written.
  const std::vector<SaveFile::Copy> copies = SaveFile::System().WholeCopies(), games = SaveFile::Game().WholeCopies();
  const auto loaded = std::ranges::find_if(copies, [this](const SaveFile::Copy& copy) {
    return service::Attempt("system save", [&] { LoadSystem(copy.data); });
  });
  const bool isLoaded = loaded != copies.end();
  if (!isLoaded) {
    InitSystemSaveData();
  } else if (loaded->place != SaveFile::RECORD) {
    SaveFile::System().Repair(loaded->data);  // first: a save begins with copies of the record
  }
  std::string notice = isLoaded ? "" : SaveFile::System().SetAside();

  // Without a note of the saved game the title would begin a new one over it. The first save is noted only after it is
  // written: the program may have been killed in between.
  if (sysSave_->ints[SYSSAVEI_SAVE1_DATE] == -1) {
    if (!games.empty()) {
      NoteGameSave(*sysSave_, SaveFile::Game().Parse(games.front().data));
    } else if (const std::string gameNotice = SetGameAside(); !gameNotice.empty()) {
      notice = gameNotice;
    }
  }
  if (!notice.empty()) Inform(notice);
  if (isLoaded && loaded->place == SaveFile::RECORD) return true;
  service::Attempt("system save", [this] { SaveSystem(); });  // the boot writes it again and reports a full disk
  return false;
}

std::string GameWorld::SetGameAside() {
  std::string notice = SaveFile::Game().SetAside();
  sysSave_->ints[SYSSAVEI_SAVE1_DATE] = -1;
  if (!notice.empty()) service::Attempt("system save", [this] { SaveSystem(); });
  return notice;
}

void GameWorld::OnSaveSystem() {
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

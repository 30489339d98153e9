/*
 * Ties the support transfer to the saves on this device. Before an upload MakeSendDataTask
 * collects the chosen records and puts a description of the program's condition in front; after a
 * download DescribeReplacement words the question and Apply writes the package. The system save in
 * memory is shared by both ways and may be missing after a failed start, so it is tested before
 * each use. When installing, the order counts: the game save, then our system save, then the
 * received one over it.
 */
#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/io/storage/ScratchPad.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/Attempt.h"
#include "game/data/SaveFile.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/AppData.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/service/NuvraService.h"
#include "game/store/support/SpForm.h"

namespace {

// Slots are numbered from 1 in the text: kind 0 is "save1", 9 is "save10" and 12 is "auto3".
std::string NameOfChoice(int kind) {
  if (kind == SupportPackage::KIND_SCRATCH_PADS) return "all";
  if (kind == SupportPackage::KIND_ALL_RECORDS) return "system";
  return (kind < 10 ? "save" : "auto") + std::to_string(kind % 10 + 1);
}

/// "123:04:05"
std::string FormatPlayTime(std::int64_t millis) {
  // 443045000 ms are 443045 s: 123 full hours leave 245 s, which are 4 minutes and 5 seconds.
  const std::int64_t seconds = millis / 1000;
  return std::to_string(seconds / 3600) + ":" + MyFormBase::Format(seconds / 60 % 60, 2, '0') + ":" +
         MyFormBase::Format(seconds % 60, 2, '0');
}

/// "e" when the save can't be read.
std::string VersionOfGameSave() {
  std::optional<Property> save;
  service::Attempt("support: version", [&] { save = SupportPackage::ReadGameSave(SaveFile::Game().Read()); });
  return save ? std::to_string(save->ints[AppData::SAVEI_SAVEDATA_VERSION]) : "e";
}

struct SavedCompany {
  std::string name;
  std::int64_t time = 0;  // when it was played last
};

// Serves our own save as well as the received one, so the question compares name and time taken in
// the same way.
std::optional<SavedCompany> FindCompany(const Bytes& gameSave) {
  const std::optional<Property> save = SupportPackage::ReadGameSave(gameSave);
  if (!save) return std::nullopt;
  return SavedCompany{save->strs[AppData::SAVES_NAME], SaveFile::Game().TimeOf(*save)};
}

/// The company that the title screen offers to continue.
std::optional<SavedCompany> FindPresentCompany(const Property& system) {
  std::optional<SavedCompany> company;
  service::Attempt("support: present company", [&] { company = FindCompany(SaveFile::Game().Read()); });
  // A date of -1 stands for no company, and then there is nothing to replace. With another date
  // the name and time noted in the system save have to do.
  if (company || system.ints[AppData::SYSSAVEI_SAVE1_DATE] == -1) return company;
  // Its record is damaged, but one of the copies may be whole.
  return SavedCompany{system.strs[AppData::SYSSAVES_SAVE1_NAME], system.lngs[AppData::SYSSAVEL_LAST_AUTO_SAVE_TIME]};
}

int CountSaveRecords() { return RecordStore::OpenRecordStore(AppData::RS_SYSTEM).GetNumRecords(); }

}  // namespace

// Lets the description and the question be written even when no system save was loaded.
Property SpForm::SystemSave() const { return apdat_->sysSave_ ? *apdat_->sysSave_ : SaveFile::System().Blank(); }

void SpForm::SaveSystem() {
  // This tests the pointer instead of taking SystemSave(): the defaults must not be written over a
  // stored save that merely failed to load.
  if (apdat_->sysSave_) service::Attempt("support: system save", [this] { apdat_->SaveSystem(); });
}

// Sending

void SpForm::MakeSendDataTask() {
  // The selected entry must be one whose id is a kind, thus -2 or higher; the ids below stand for
  // other commands.
  const int kind = commands_[select_].id;
  const auto read = [](int record) { return RecordStore::ReadRecord(AppData::RS_SYSTEM, record); };
  const SupportPackage package = SupportPackage::Collect(kind, CountSaveRecords(), read);
  // Describe names the kind that was chosen, while the package may hold all records because the
  // chosen slot couldn't be read. The failures behind it explain the difference.
  task_ = SupportPackage::Cut(Describe(kind) + package.failures, package.ToBytes());
}

std::string SpForm::Describe(int kind) const {
  const Property system = SystemSave();
  const NuvraService& client = *NuvraService::GetInstance();
  std::string info = "dev=" + apdat_->platform_;
  info += "\npkg=" + IApplication::GetPackageName();
  info += "\nfirst" + std::to_string(system.ints[AppData::SYSSAVEI_FIRST_VERSION]);
  // The program's version, then that of the stored game save, as in "ver120,118" or "ver120,e".
  info += "\nver" + std::to_string(AppData::APPLI_VERSION) + "," + VersionOfGameSave();
  info += "\nerr=" + system.strs[AppData::SYSSAVES_ERROR];
  info += "\nsaveErr=" + system.strs[AppData::SYSSAVES_SAVE_ERROR];
  info += "\n" + NameOfChoice(kind);
  info += "\nplayTime=" + FormatPlayTime(system.lngs[AppData::SYSSAVEL_PLAY_TIME]);
  info += "\nuserId=" + client.GetUserId();
  info += "\nfriendId=" + client.GetFriendId();
  for (const PurchaseRecord& record : MyBilling::GetInstance()->GetPurchaseLog()) info += "\n" + record.ToString();
  info += "\ncompanyName=" + system.strs[AppData::SYSSAVES_SAVE1_NAME];
  info += "\nfriendName=" + MyFriend::GetInstance()->GetFriendName();
  return info;
}

// Installing

std::optional<std::string> SpForm::DescribeReplacement() const {
  // This has to come before GameSave, which picks a block by its record number; a package of
  // scratch pads has no such block. A package must have been received.
  if (SupportPackage::UsesScratchPads() || received_->kind == SupportPackage::KIND_SCRATCH_PADS) return std::nullopt;
  const std::optional<SavedCompany> present = FindPresentCompany(SystemSave());
  const std::optional<SavedCompany> received = FindCompany(received_->GameSave());
  if (!present || !received) return std::nullopt;
  const auto date = [](const SavedCompany& company) {
    return AppData::GetCalendar(company.time).GetString("[YYYY]/[MM]/[DD] [HH]:[mm]");
  };
  return LT("<0> (<1>) を\n<2> (<3>) に\n置き換えますか？",
            StringUtil::Join("\t", present->name, date(*present), received->name, date(*received)));
}

bool SpForm::Apply(const SupportPackage& package, bool withSystemSave) {
  const Array<Bytes>& blocks = package.blocks;
  if (package.kind == SupportPackage::KIND_SCRATCH_PADS) {
    // Parse lets this kind through only with exactly two blocks, so both indexes exist.
    for (const int pad : {0, 1}) ScratchPad::WriteByteArray(pad, 0, blocks[pad]);
    if (const Ref<Property> system = apdat_->sysSave_) {
      // Raises -1, which would count as no company, to 1 and keeps a real date as it is.
      system->ints[AppData::SYSSAVEI_SAVE1_DATE] = std::max(system->ints[AppData::SYSSAVEI_SAVE1_DATE], 1);
    }
    return true;
  }
  if (SupportPackage::UsesScratchPads()) {
    ScratchPad::WriteByteArray(0, 0, blocks[0]);
    return true;
  }

  if (const Bytes& game = package.GameSave(); !game.empty()) InstallGame(game);
  // Stores what InstallGame has noted about the new company. Done any later, it would overwrite
  // the received system save.
  SaveSystem();
  if (!withSystemSave) return false;
  // The index is a record number, so withSystemSave fits only a package of all records; that of a
  // slot has its one record at 0.
  const Bytes& system = blocks[AppData::RSSYS_SYSSAVE];
  if (system.empty()) return false;
  SaveFile::System().Write(system);
  // A system save that is written before the program has ended must not bring back the old one.
  apdat_->LoadSystem(system);
  NuvraService::GetInstance()->Reboot();
  return true;
}

/// It takes the place of all copies of ours, or the newest of them would win at the next start.
void SpForm::InstallGame(const Bytes& save) {
  // Comes before Write, or our old save would be gone by the time it is backed up.
  SaveFile::Game().BackUp();
  SaveFile::Game().Write(save);
  apdat_->save_ = nullptr;  // the company that is still in memory must not be saved over it
  if (apdat_->sysSave_) NoteGameSave(*apdat_->sysSave_, SaveFile::Game().Parse(save));
}

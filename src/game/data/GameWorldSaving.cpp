/*
 * Turns the running game into the byte arrays of save_ and writes them out, followed by the system
 * save. OnSaveGame is the way in: it decides whether the game can be saved now, then runs
 * _saveGame, which has WriteBlocks fill the arrays before the whole is written. saveLine_ counts
 * the finished steps throughout, so that a failure can be placed.
 */
#include <new>

#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"
#include "game/data/GameWorld.h"
#include "game/data/MyConfig.h"
#include "game/data/SaveContext.h"
#include "game/data/SaveFile.h"
#include "game/data/SavedTable.h"
#include "game/data/tables/DataManager.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/projects/Proposal.h"
#include "game/online/mail/MailManager.h"
#include "game/screens/toolkit/Lib.h"
#include "game/store/service/NuvraService.h"

// The byte arrays of the game save; SaveContext.h has the form of texts, arrays and presence bytes.
//   a master table             see TableBase::Serialize
//   SAVEB_PLAYER               the company's block
//   SAVEB_ROOMS                int32 count, the floors' blocks
//   SAVEB_PROPOSAL             presence byte, the project's block
//   SAVEB_POPUP                int32 count; for each a text and the array {start, id, scroll, equip, bonus offset}
//   SAVEB_NUVRA_SERVICE, MAIL  as their owners write them
//   the two company lists      int32 count, the blocks
// The order of writing is part of the format: a block may act on the version that those before it have raised.

namespace {

// The count goes first, then each block. Elements are dereferenced without a test, so the list
// must hold no null.
template <class List>
void WriteBlockList(SaveWriter& out, const List& list) {
  out.WriteInt(list.Length());
  for (const auto& element : list) element->Serialize(out);
}

void WritePopupMessages(SaveWriter& out, const Player& player) {
  out.WriteInt(player.popupMessages_.Size());
  for (const PopupMessage& message : player.popupMessages_) {
    out.WriteString(message.text);
    out.WriteIntArray(std::array{message.start, message.id, message.scrollV, message.equip, message.bonusParamOffsetY});
  }
}

void LogSaveSize(std::size_t size) {
  if (!Config::PRINT || !MyConfig::DEBUG_DEVINFO) return;
  Log::Info("save:" + std::to_string(size) + "byte (" + std::to_string(size / 1024) + "." +
            std::to_string(size % 1024 * 100 / 1024) + "kb)");
}

}  // namespace

void GameWorld::ReserveAutoSave() {
  autoSave_ = true;
  Log::Info("オートセーブ予約");
}

// Pairs each table with its array in the save. InitGameData resets the tables from this list too,
// so an entry added here is both saved and reset for a new game. The entries point into dataMan_
// and must not outlive it.
std::vector<SavedTable> GameWorld::GetDataList() const {
  const DataManager& tables = *dataMan_;
  return {
      {&tables.scheduleData_, SAVEB_SCHEDULE},
      {&tables.hardwareData_, SAVEB_HARDWARE},
      {&tables.ideaData_, SAVEB_IDEA},
      {&tables.itemData_, SAVEB_ITEM},
      {&tables.trophyData_, SAVEB_TROPHY},
      {&tables.managementData_, SAVEB_MANAGEMENT},
      {&tables.platformData_, SAVEB_PLATFORM},
      {&tables.furnitureData_, SAVEB_FURNITURE},
      {&tables.platformContentData_, SAVEB_PLATFORM_CONTENT},
      {&tables.companyData_, SAVEB_COMPANY},
      {&tables.prizeData_, SAVEB_PRIZE},
      {&tables.eventData_, SAVEB_EVENT},
      {&tables.areaData_, SAVEB_AREA},
      {&tables.awardData_, SAVEB_AWARD},
      {&tables.avatarEventData_, SAVEB_AVATAR_EVENT},
      {&tables.profileData_, SAVEB_PROFILE},
      {&tables.installData_, SAVEB_INSTALL},
      {&tables.staffData_, SAVEB_STAFF},
      {&tables.helperData_, SAVEB_HELPER},
      {&tables.mailData_, SAVEB_MAIL_DATA},
  };
}

void GameWorld::OnSaveGame(bool /*automatic*/) {
  // Amid a scene only the system save is written; the game save is left to the flag.
  if (IsAmidScene()) {
    ReserveAutoSave();
    return SaveSystem();
  }
  const auto saveWithRoom = [this] {
    try {
      _saveGame();
    } catch (const std::bad_alloc& failure) {
      Log::Info("------ oom save ------", failure);
      // Dropping the images makes room for a single second try. It starts over, with saveLine_
      // back at 0; if it fails as well, the exception reaches the handler below.
      Lib::AllUnuseImage();
      _saveGame();
    }
  };
  // The error text goes into sysSave_ in memory, and the caller still gets the exception. With 20
  // tables and the player stored, a failure in the rooms reads "after step 21: ...".
  try {
    saveWithRoom();
  } catch (const std::exception& failure) {
    // For reports to our support.
    sysSave_->strs[SYSSAVES_SAVE_ERROR] = "after step " + std::to_string(saveLine_) + ": " + failure.what();
    throw;
  }
}

void GameWorld::WriteBlocks() {
  SaveWriter out;
  const auto store = [&](int bin, Bytes block) {
    save_->bins[bin] = std::move(block);
    ++saveLine_;
  };
  // One writer serves the blocks in turn; taking its bytes after each keeps them apart.
  const auto close = [&](int bin) { store(bin, out.TakeBytes()); };

  for (const SavedTable& saved : GetDataList()) {
    saved.table->Serialize(out);
    close(saved.bin);
  }
  player_->Serialize(out);
  close(SAVEB_PLAYER);
  WriteBlockList(out, player_->rooms_);
  close(SAVEB_ROOMS);
  // While a project is still being decided on, it is saved as absent even though proposal_ is set.
  if (out.WritePresence(proposal_ && !IsDecidingOnProject())) proposal_->Serialize(out);
  close(SAVEB_PROPOSAL);
  WritePopupMessages(out, *player_);
  close(SAVEB_POPUP);
  store(SAVEB_NUVRA_SERVICE, NuvraService::GetInstance()->WriteGame());
  store(SAVEB_MAIL, MailManager::GetInstance()->WriteMailList(out));

  out.RaiseVersion(SaveFile::FirstVersionOf(SAVEB_COMPANY_LIST));
  WriteBlockList(out, companyList_);
  close(SAVEB_COMPANY_LIST);
  // Must come before the list is written: a null would be counted and then dereferenced.
  RemoveNullFriendCompany();
  out.RaiseVersion(SaveFile::FirstVersionOf(SAVEB_FRIEND_COMPANY_LIST));
  Log::Info("friendCompanyList_.size() = " + std::to_string(friendCompanyList_.size()));
  WriteBlockList(out, friendCompanyList_);
  close(SAVEB_FRIEND_COMPANY_LIST);
}

void GameWorld::_saveGame() {
  SaveFile::Game().BackUp();
  saveLine_ = 0;
  WriteBlocks();
  save_->ints[SAVEI_FENRO_VIERSION] = 1;
  save_->lngs[SAVEL_SCREEN_SHOT_TIME] = screenShotTime_;
  save_->ints[SAVEI_SCREEN_SHOT_NUM] = screenShotNum_;
  save_->ints[SAVEI_SAVEDATA_VERSION] = LAST_SAVEDATA_VERSION;
  Log::Info("save data version = " + std::to_string(LAST_SAVEDATA_VERSION));

  // The bytes are taken from save_ here, so whatever belongs in the game save must be set above.
  const Bytes data = save_->ToByteArray();
  SaveFile::Game().Write(data);
  ++saveLine_;
  // Comes after the write: if that throws, the system save doesn't note a game that wasn't stored.
  NoteGameSave(*sysSave_, *save_);
  ++saveLine_;
  sysSave_->lngs[SYSSAVEL_LAST_AUTO_SAVE_TIME] = JSystem::CurrentTimeMillis();
  SaveSystem();
  ++saveLine_;
  LogSaveSize(data.size());
  ++saveLine_;
  // A full run gives 32: 28 blocks and the four steps counted in this method.
  Log::Info("save count max = " + std::to_string(saveLine_));
}

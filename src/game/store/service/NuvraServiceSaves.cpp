#include "base/Finally.h"
#include "framework/io/streams/StreamUtil.h"
#include "game/data/SaveFile.h"
#include "game/model/company/Player.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/AppData.h"
#include "game/store/billing/CoinLogRecord.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/bonus/MyInstall.h"
#include "game/store/service/MyLineup.h"
#include "game/store/service/NuvraService.h"
#include "game/store/support/MyMigration.h"

// Behind the client's own fields stand blocks, each with an int32 length in front.
//   State record: store; friends; lineup; install bonus and data transfer, each when its flag is set.
//   Game save: store; friends; install bonus when its flag is set; spent coins, which older saves lack.

namespace {

Bytes ReadServiceBlock(InputStream& stream) { return StreamUtil::Read(stream, true).value_or(Bytes()); }

void WriteServiceBlocks(OutputStream& stream, std::initializer_list<Bytes> blocks) {
  for (const Bytes& block : blocks) StreamUtil::Write(stream, block, true);
}

}  // namespace

void NuvraService::Save() { AppData::GetInstance()->SaveSystem(); }

void NuvraService::SaveAll() {
  AppData& world = *AppData::GetInstance();
  world.save_ ? world.SaveGame(false, true) : world.SaveSystem();  // a game save writes the system's, too
}

void NuvraService::AnnounceBlocks() {
  On(FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA | FLAG_MIGRATION_SYSTEM_SAVE_DATA | FLAG_INSTALL_BONUS_GAME_SAVE_DATA);
}

// The state record

void NuvraService::OnWrite(OutputStream& stream) {
  WriteServiceBlocks(
      stream, {MyBilling::GetInstance()->Write(), MyFriend::GetInstance()->Write(), MyLineup::GetInstance()->Write(),
               MyInstall::GetInstance()->Write(), MyMigration::GetInstance()->Write()});
}

void NuvraService::OnLoad(InputStream& stream) {
  const Finally announce([this] { AnnounceBlocks(); });
  // All are cut out first: a record that ends early changes none of their owners.
  const Bytes store = ReadServiceBlock(stream), friends = ReadServiceBlock(stream), lineup = ReadServiceBlock(stream);
  const Bytes install = Check(FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA) ? ReadServiceBlock(stream) : Bytes();
  const bool hasTransfer = Check(FLAG_MIGRATION_SYSTEM_SAVE_DATA) && stream.Available() > 0;
  const Bytes transfer = hasTransfer ? ReadServiceBlock(stream) : Bytes();

  MyBilling::GetInstance()->Load(store);
  MyFriend::GetInstance()->Load(friends);
  MyLineup::GetInstance()->Load(lineup);
  if (!install.empty()) MyInstall::GetInstance()->Load(install);
  if (!transfer.empty()) MyMigration::GetInstance()->Load(transfer);
}

Array<Bytes> NuvraService::OtherRecords() {
  const SaveFile& system = SaveFile::System();
  Array<Bytes> records;
  for (const auto& [place, data] : system.WholeCopies()) {
    if (place == SaveFile::RECORD) continue;
    records.push_back(system.Parse(data).bins[AppData::SYSSAVEB_NUVRA_SERVICE].value_or(Bytes()));
  }
  return records;
}

// The game save

void NuvraService::OnNewGame(bool take) {
  AnnounceBlocks();
  MyBilling::GetInstance()->NewGame(take);
  MyFriend::GetInstance()->NewGame(take);
}

void NuvraService::OnSaveGameBegin() {
  AnnounceBlocks();
  MyBilling::GetInstance()->SendPaymentRecord(true);
  Array<CoinChange> changes;
  for (const CoinLogRecord& record : AppData::GetInstance()->player_->EnumerateCoinLog()) {
    if (record.Before != record.After) changes.push_back({record.Time, record.After - record.Before});
  }
  SendCoinLog(changes, true);
}

void NuvraService::OnWriteGame(OutputStream& stream) {
  MyBilling& store = *MyBilling::GetInstance();
  WriteServiceBlocks(stream, {store.WriteGame(), MyFriend::GetInstance()->WriteGame(),
                              MyInstall::GetInstance()->WriteGame(), store.WriteGameEx()});
}

void NuvraService::OnLoadGame(InputStream& stream) {
  const Finally announce([this] { AnnounceBlocks(); });
  MyBilling& store = *MyBilling::GetInstance();
  store.LoadGame(ReadServiceBlock(stream));
  MyFriend::GetInstance()->LoadGame(ReadServiceBlock(stream));
  if (Check(FLAG_INSTALL_BONUS_GAME_SAVE_DATA)) ReadServiceBlock(stream);
  if (stream.Available() > 0) store.LoadGameEx(ReadServiceBlock(stream));
}

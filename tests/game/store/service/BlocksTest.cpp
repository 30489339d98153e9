/*
 * Checks the byte blocks in which the store's managers keep their state: what is written can be
 * loaded again, and a block that is cut short throws and changes nothing. Expected blocks are put
 * together by hand from Ints and Block, so a change of the layout shows up here. The last two
 * tests join the blocks of several managers into the game block and the state record, whose flags
 * tell which parts follow.
 */
#include "game/online/friends/MyFriend.h"
#include "game/store/StoreBench.h"
#include "game/store/bonus/MyInstall.h"
#include "game/store/service/MyLineup.h"
#include "game/store/service/MyNotify.h"
#include "game/store/service/NuvraService.h"
#include "game/store/support/MyMigration.h"

namespace {

/// Loads `block`, and expects every shorter one to be refused without a change.
template <class Owner>
void ExpectWholeOrNothing(Owner& owner, const Bytes& block) {
  const Bytes before = owner.Write();
  // Starts at 1, since an empty block is accepted, as Load({}) below shows. The state is compared
  // once after the loop, which reveals a change by one of the refused blocks.
  for (int length = 1; length < block.Length(); ++length) {
    EXPECT_THROW(owner.Load(Bytes(block.begin(), block.begin() + length)), IOException) << length;
  }
  EXPECT_EQ(owner.Write(), before);
  owner.Load(block);
  EXPECT_EQ(owner.Write(), block);
}

std::string Reservation(int id, int type, const std::string& text) {
  // The suffix s keeps the zero byte at the end; a plain literal would stop before it.
  return Ints({id, type, 0, 5000}) + text + Ints({1, 2}) + "\1\0"s;
}

}  // namespace

STORE_TEST(TheNotificationListKeepsWhatASaveHeld) {
  MyNotify& list = *MyNotify::GetInstance();
  EXPECT_FALSE(list.IsPushEnable());
  const std::string other = Reservation(8, 1, Ints({-1}));
  ExpectWholeOrNothing(list, ToBytes(Ints({3}) + Reservation(7, 0, Block("a")) + other + Reservation(9, 0, Block(""))));
  // An empty block leaves the list as it was: the record found below still comes from the block
  // loaded before.
  list.Load({});
  list.CancelNotification(1, 7);
  // Records 7 and 9 have type 0 and record 8 has type 1. Only 8 is left after both calls.
  list.CancelNotification(0, -1);
  EXPECT_EQ(ToText(list.Write()), Ints({1}) + other);
  // The count promises 2147483647 records and none follows, which has to end as missing data.
  EXPECT_THROW(list.Load(ToBytes(Ints({0x7FFFFFFF}))), EOFException);
}

STORE_TEST(TheBonusBlockKeepsReceiptsAndGameStates) {
  const std::string bonuses = "\1"s + Ints({1, 2, 0}) + "\0\1"s + Ints({7, 3, 4}), states = Ints({1, 99, 1});
  Property save;
  save.Load(MyInstall::GetInstance()->Write());
  EXPECT_EQ(ToText(*save.bins[0]), "\1"s + Ints({0, 0, -1}) + "\0\0"s);
  save.bins[0] = ToBytes(bonuses);
  save.bins[1] = ToBytes(states);
  ExpectWholeOrNothing(*MyInstall::GetInstance(), save.ToByteArray());
}

STORE_TEST(APendingTransferSurvivesInItsBlock) {
  Migration& transfer = *MyMigration::GetInstance();
  transfer.migSave_.ints[Migration::MIGSAVEI_MIGRATION_STATE] = NuvraBase::MIGRATION_START;
  transfer.migSave_.strs[Migration::MIGSAVES_MIGRATION_CODE] = "12345";
  const Bytes block = transfer.Write();
  // Init drops the pending transfer, so the refused blocks are compared with an idle state and
  // only the whole one can bring it back.
  transfer.Init();
  EXPECT_FALSE(Migration::IsMigrationStarted());
  ExpectWholeOrNothing(transfer, block);
  EXPECT_TRUE(Migration::IsMigrationStarted());
}

STORE_TEST(TheGameBlockAnnouncesItsParts) {
  NuvraService& service = *NuvraService::GetInstance();
  const std::string store = Block("\0"s + Ints({0}) + "\0\0"s), empty = Block(""), spent = Block(Ints({0, 0}));
  const std::string whole = Ints({NuvraService::FLAG_INSTALL_BONUS_GAME_SAVE_DATA}) + store + empty + empty + spent;
  service.NewGame(false);
  EXPECT_EQ(ToText(service.WriteGame()), whole);

  // Besides the present layout, two older ones load: flags of 0 with one block fewer and a single
  // int in the last block, and the same without that last block. Each is written back in the
  // present layout.
  for (const std::string& older : {whole, Ints({0}) + store + empty + Block(Ints({0})), Ints({0}) + store + empty}) {
    // Set to true first, so that the check below proves that loading resets it.
    MyFriend::GetInstance()->alreadyCheckNewFriendBonus_ = true;
    service.LoadGame(ToBytes(older));
    EXPECT_FALSE(MyFriend::GetInstance()->alreadyCheckNewFriendBonus_);
    EXPECT_EQ(ToText(service.WriteGame()), whole);
  }
}

STORE_TEST(AStateRecordThatIsCutReachesNoManager) {
  NuvraService& service = *NuvraService::GetInstance();
  Migration& transfer = *MyMigration::GetInstance();
  MyBilling& store = *MyBilling::GetInstance();
  store.AddPurchaseLog(TEN, PurchaseRecord::CONSUME, Purchase::OfOrder("O1"));
  transfer.migSave_.ints[Migration::MIGSAVEI_MIGRATION_STATE] = NuvraBase::MIGRATION_START;
  const auto head = [](int flags) {
    return "\1"s + Block("12") + Block("7") + "\1"s + Ints({1, 0, 0, flags, 0, 0}) + "\0\0"s + Ints({0});
  };
  std::string blocks;
  for (const Bytes& block : {store.Write(), MyFriend::GetInstance()->Write(), MyLineup::GetInstance()->Write(),
                             MyInstall::GetInstance()->Write()}) {
    blocks += Block(ToText(block));
  }
  // The blocks are taken while the managers hold a purchase and a transfer; both are cleared
  // afterwards, so that whatever a cut record let through would be noticed.
  const std::string transferBlock = Block(ToText(transfer.Write())), record = head(3) + blocks + transferBlock;
  store.ClearPurchaseLog();
  transfer.Init();

  for (std::size_t length = 1; length < record.size(); ++length) {
    if (length == record.size() - transferBlock.size()) continue;  // a whole record of an older version
    EXPECT_THROW(service.Load(ToBytes(record.substr(0, length))), IOException) << length;
  }
  EXPECT_THAT(store.GetPurchaseLog(), IsEmpty());

  // The bytes behind the head are the same as in `record`; only the flags differ, 0 instead of 3.
  service.Load(ToBytes(head(0) + blocks + transferBlock));
  EXPECT_EQ(store.GetPurchaseLog().size(), 1u);
  EXPECT_FALSE(Migration::IsMigrationStarted()) << "blocks that the flags don't announce aren't read";
  EXPECT_TRUE(service.Check(NuvraService::FLAG_MIGRATION_SYSTEM_SAVE_DATA)) << "but are written from now on";
  service.Load(ToBytes(record));
  EXPECT_TRUE(Migration::IsMigrationStarted());
}

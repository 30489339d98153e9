/*
 * Buys coin packs on the store bench and checks how their coins are spent, how they expire and how
 * the store's save blocks are written and read back. Buy starts a purchase, and ConfirmReports
 * must follow before its coins stand in the ledger, which Ledger() lists as order, coins left and
 * coins bought, as in "O2:2/3". Write, WriteGame and WriteGameEx give separate blocks, each with
 * its own load call, and a failed Load must leave the store as it was.
 */
#include "framework/service/client/Attempt.h"
#include "game/store/StoreBench.h"
#include "game/store/billing/receipts/Receipt.h"

namespace {

constexpr std::int64_t DAY_MILLIS = 86'400'000;

/// The newest entry of `store` has so many seconds left.
void LeaveSeconds(const MyBilling& store, std::int64_t seconds) {
  // back() needs an entry, so a pack must have been delivered before. With 0 seconds the clock
  // stands exactly VALIDITY_SECONDS after the purchase; a negative number puts it past that.
  const std::int64_t bought = store.GetConsumeInfoList().back()->GetPurchaseTime();
  ClockTime::SetTime(bought + (ConsumeInfo::VALIDITY_SECONDS - seconds) * 1000, 10);
}

}  // namespace

STORE_TEST(TheOldestCoinsAreSpentFirstAndReported) {
  Play();
  Buy(TEN), ConfirmReports();
  Buy(THREE), ConfirmReports();
  Launch(Now()), EnterGame();  // the block has the pack of three first
  EXPECT_EQ(store_->SubPurchaseCoin(0), 0);
  EXPECT_THAT(ToText(store_->WriteGameEx()), testing::StartsWith(Ints({0})));
  // The answer is the part that could not be paid. The 13 coins cover 11, as 10 from O1 and 1 from
  // O2; the later call for 5 finds 2 coins and answers 3.
  EXPECT_EQ(store_->SubPurchaseCoin(11), 0);
  EXPECT_THAT(Ledger(), ElementsAre("O1:0/10", "O2:2/3"));
  EXPECT_EQ(store_->SubPurchaseCoin(5), 3);

  const Bytes records = store_->WriteGameEx();
  int accepted = 0;
  for (int length = 1; length < records.Length(); ++length) {
    accepted +=
        service::Attempt("cut block", [&] { store_->LoadGameEx(Bytes(records.begin(), records.begin() + length)); });
  }
  EXPECT_EQ(accepted, 1) << "older blocks end before the ledger";
  // Neither the refused pieces nor the accepted one changed what is recorded.
  EXPECT_EQ(store_->WriteGameEx(), records);

  store_->NewGame(false);
  Work([&] { client_->ExecuteConnectTask(); });
  // A new game does not drop spendings that are still to be sent. The 11 coins appear as 10 of O1
  // and 1 of O2, followed by the last 2 of O2.
  EXPECT_THAT(service_->requests.back().body,
              testing::MatchesRegex("3,O1,coin_10_case0,a.b,10,2,[0-9]+,ex\t3,O2,coin_3_case0,a.b,1,2,[0-9]+,ex\t"
                                    "3,O2,coin_3_case0,a.b,2,2,[0-9]+,ex.*"));
  EXPECT_THAT(ToText(store_->WriteGameEx()), testing::StartsWith(Ints({0})));
  store_->LoadGameEx(records);
  EXPECT_EQ(store_->WriteGameEx(), records);
}

STORE_TEST(AnOlderCompanyGetsBackWhatItHadNotSpent) {
  Play();
  Buy(TEN), ConfirmReports();
  store_->SubPurchaseCoin(4);
  const Bytes company = store_->WriteGameEx();
  Buy(THREE), ConfirmReports();
  store_->SubPurchaseCoin(8);
  EXPECT_THAT(Ledger(), ElementsAre("O1:0/10", "O2:1/3"));
  store_->LoadGameEx(ToBytes(Ints({0})));
  EXPECT_THAT(Ledger(), ElementsAre("O1:0/10", "O2:1/3")) << "older saves don't know the ledger";
  // This block was written at O1:6/10, before O2 was bought. O1 goes back to 6, and O2, which the
  // block does not know, gets all its 3 coins back.
  store_->LoadGameEx(company);
  EXPECT_THAT(Ledger(), ElementsAre("O1:6/10", "O2:3/3"));
}

STORE_TEST(CoinsExpireInJapanese) {
  Play();
  Buy(TEN), ConfirmReports();
  // From a day upwards the text counts the begun day too: 15'552'000 seconds are 180 days and read
  // as 181. Below a day it is a clock time whose hours are not padded.
  const std::pair<int, const char*> texts[] = {{15'552'000, "有効期間 181日"},
                                               {86'400, "有効期間 2日"},
                                               {86'399, "有効期間 23:59:59"},
                                               {3'605, "有効期間 1:00:05"},
                                               {0, "有効期間が過ぎました"}};
  for (const auto& [seconds, text] : texts) {
    LeaveSeconds(*store_, seconds);
    EXPECT_EQ(store_->GetConsumeInfoList()[0]->GetValidityPeriodStr(), text);
    EXPECT_EQ(store_->GetPurchaseCoin(), seconds > 0 ? 10 : 0);
  }
  // The loop ended with 0 seconds left, so nothing can be paid and all 4 coins are answered as
  // missing. The entry itself still holds its 10.
  EXPECT_EQ(store_->SubPurchaseCoin(4), 4);
  EXPECT_EQ(store_->GetConsumeInfoList()[0]->GetConsumeLife(false), 10);
}

STORE_TEST(CoinsStayValidInEnglish) {
  player_.reset();
  // The entry has to be in the configuration before the next player is created, so the old player
  // goes first.
  module_.configuration.push_back({"LANGUAGE", 1});
  player_.emplace(options_, Factory());
  Play();
  Buy(TEN), ConfirmReports();
  // This is one day past the limit. The coins still pay here: 4 of 10 are spent and 6 remain.
  LeaveSeconds(*store_, -DAY_MILLIS / 1000);
  EXPECT_FALSE(store_->GetConsumeInfoList()[0]->IsValidityPeriod());
  EXPECT_EQ(store_->SubPurchaseCoin(4), 0);
  EXPECT_EQ(store_->GetPurchaseCoin(), 6);
}

STORE_TEST(BlocksHaveTheirFormAndADamagedOneChangesNothing) {
  table_.resize(1);
  Play();
  // The s suffix keeps the zero bytes, at which a plain C string would end.
  EXPECT_EQ(ToText(store_->Write()), "\0\1\0\x14\0\3\0\0"s + Ints({0}) + "\0\0\0\0"s + Ints({103, 0, 0}));
  EXPECT_EQ(ToText(store_->WriteGame()), "\0"s + Ints({1, 20}) + "\0\0\0"s);

  // One delivered pack, one whose report is not confirmed and one waiting task give the blocks
  // something to lose when they are cut.
  Buy(THREE), ConfirmReports();
  Buy(THREE);
  store_->AddApplyTask(New<ApplyTask>("coin_5"), false);
  const Bytes state = store_->Write(), game = store_->WriteGame();
  Launch();
  const Bytes blank = store_->Write();
  int accepted = 0;
  for (int length = 0; length < state.Length(); ++length) {
    try {
      store_->Load(Bytes(state.begin(), state.begin() + length));
      ++accepted;
      // An accepted piece may have changed the store, so it is set back to blank before the next
      // piece is tried.
      store_->Load(blank);
    } catch (const IOException&) {
      EXPECT_EQ(store_->Write(), blank) << length;
      EXPECT_THAT(Ledger(), IsEmpty());
    }
  }
  EXPECT_EQ(accepted, 2) << "older blocks end before the receipts or before their second list";
  store_->Load(state);
  for (int length = 0; length < game.Length(); ++length) {
    EXPECT_THROW(store_->LoadGame(Bytes(game.begin(), game.begin() + length)), IOException) << length;
  }
  store_->LoadGame(game);
  EXPECT_EQ(store_->Write(), state);
  EXPECT_EQ(store_->WriteGame(), game);
  EXPECT_THAT(Ledger(), ElementsAre("O1:3/3"));
  EXPECT_THROW(store_->Load(ToBytes("\0\1\x03\xe8\0\0\0\0"s)), IndexOutOfRangeException);
}

STORE_TEST(AnOlderBlockCanAskForARestore) {
  Launch();
  store_->Load(ToBytes("\0\0\0\0\0\0"s + Ints({101, 0, 1})));
  EXPECT_EQ(StoreBase::GetRestoreRequest(), StoreBase::RESTORE_WANTED);
  // A later block without the wish does not take it back.
  store_->Load(ToBytes("\0\0\0\0\0\0"s + Ints({101, 0, 0})));
  EXPECT_EQ(StoreBase::GetRestoreRequest(), StoreBase::RESTORE_WANTED);
}

STORE_TEST(ADamagedReceiptIsSkippedAndKept) {
  Play();
  fake_->Report(THREE), fake_->Report(TEN);
  World world = Now();
  const std::string encodedId = Receipt::PasswordEncode(THREE), damagedId = "!" + encodedId.substr(1);
  // This relies on PasswordEncode giving the same text for the same id. If the save did not
  // contain it, the cast would turn npos into the index -1.
  world.systemSave[static_cast<int>(ToText(world.systemSave).find(encodedId))] = '!';
  Launch(world), StartStore(), EnterGame(), ConfirmReports();
  EXPECT_THAT(Ledger(), ElementsAre("O2:10/10"));
  // The entry is written back with its damage, so a save made after the start does not lose it.
  EXPECT_NE(ToText(world_.systemSave).find(damagedId), std::string::npos);
}

STORE_TEST(GiftTextsAreRead) {
  table_[0][3] = "three", table_[1][3] = "ten", table_[5][3] = "last";
  Launch();
  const struct {
    const char *text, *type;
    int value;
    const char* name;
    int speaker;  // -1: no talk
  } gifts[] = {{"coin_10", "coin", 10, "ten", -1},
               {"coin_5", "coin", 5, "last", -1},
               {"coin_on, A ", "coin", 1, "A", -1},
               {"coin_x", "coin", 0, "last", -1},
               {"hat_2", "hat", 2, "", -1},
               {"@coin_5", "", 0, "", -1},
               {",", "", 0, "", -1},
               {"3\thello", "", 0, "", 3},
               {"19\thello", "", 0, "", 5},
               {"\thello", "", 0, "", 5}};
  // coin_5 and coin_x both get the name of row 5, while a name after a comma goes first and is
  // trimmed. The speaker 19 and a missing speaker both become 5.
  for (const auto& gift : gifts) {
    const ApplyTask task(gift.text);
    EXPECT_EQ(std::tuple(task.GetProvisionType(), task.GetProvisionValue(), task.name_.Get(),
                         task.talkText_ ? task.talkCharaId_ : -1),
              std::tuple(gift.type, gift.value, gift.name, gift.speaker))
        << gift.text;
  }

  const Ref<ApplyTask> first = New<ApplyTask>("coin_5"), second = New<ApplyTask>("coin_5");
  EXPECT_TRUE(store_->AddApplyTask(first, false));
  // A second task with the same text is refused with false and added with true. Removing it leaves
  // the first in the list.
  EXPECT_FALSE(store_->AddApplyTask(second, false));
  EXPECT_TRUE(store_->AddApplyTask(second, true));
  store_->RemoveApplyTask(second);
  EXPECT_THAT(store_->GetApplyTaskList(true), ElementsAre(first));
}

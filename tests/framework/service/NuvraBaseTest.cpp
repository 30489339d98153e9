/*
 * Checks the client's lasting state: how it starts, reads and writes its record, survives damage
 * and chooses its server, and then its flags, its list of other games and its hidden texts. Begin
 * takes the saved bytes and Write gives the next ones, so a second client fed with them stands for
 * the next run. On the same client, Reboot must come before another Begin can take a record.
 */
#include "framework/app/dialogs/Dialog.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/storage/Storage.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/ServiceTest.h"

namespace {

/// A state record with something in every field.
Bytes Record(char accountType, char version = 1) {
  // Texts follow their length in four bytes. An octal escape ends after three digits, so `\00212`
  // is a length of 2 and the user id "12", and `\0017` a length of 1 and the friend id "7". The
  // suffix `s` keeps the zero bytes. Version 0 lacks the eight bytes of the coin log, and the last
  // byte is the game's own 42.
  const std::string record = version + "\0\0\0\00212\0\0\0\0017"s + accountType + "\0\0\0\5"s + std::string(8, 0) +
                             "\0\0\x80\1"s + (version > 0 ? "\0\0\0\0\0\0\0\x09"s : "") +  // flags, coin log
                             "\1\0\0\0\4boot\0\0\0\0\0\0\0\3"s +                           // common counters
                             "\1\0\0\0\1x\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFE"s +              // user counters
                             "\0\0\0\2"s                                                   // requests
                             "\0\0\0\1u\1\0\0\0\2hi\0\0\0\0\0\0\0\7\1\xFF\x0F"s +
                             "\0\0\0\1v\0\0\0\0\0\0\0\0\x08\0\1\xFF"s + "\x2A";
  return {record.begin(), record.end()};
}

Bytes AppList(int date, const std::string& text) {
  ByteArrayOutputStream stream;
  StreamUtil::WriteInt(stream, date);
  StreamUtil::WriteString(stream, std::string_view(text));
  return stream.ToByteArray();
}

using NuvraBaseTest = ServiceTest;

}  // namespace

TEST_F(NuvraBaseTest, CountsItsStarts) {
  // Before Begin there is no state, so nothing is given out that could replace a good record.
  EXPECT_THAT(client_.Write(), IsEmpty());
  client_.Begin({});
  // A repeated Begin doesn't count: with the next client there are two starts in all.
  client_.Begin({});
  EXPECT_EQ(client_.host_.Get(), "https://pub.invalid/");
  EXPECT_EQ(client_.GetUserIdInt(), -1);

  GameClient next;
  next.Begin(client_.saved);
  EXPECT_EQ(next.GetStartCount(), 2);
  EXPECT_THAT(Texts(next.accessCounter_), ElementsAre("first_boot+1", "boot+2"));
}

TEST_F(NuvraBaseTest, ReadsAndWritesItsRecord) {
  client_.Begin({});
  // Both versions can be read, but writing gives version 1 in either case.
  for (const char version : {1, 0}) {
    client_.Load(Record(1, version));
    EXPECT_EQ(client_.GetUserIdInt(), 12);
    EXPECT_EQ(client_.GetFriendId(), "7");
    EXPECT_THAT(Texts(client_.userCounter_), ElementsAre("x-2"));
    EXPECT_EQ(client_.connectTaskList_.Get()[0].dayMax_, -1);
    EXPECT_EQ(client_.own, 42);
    // Belongs to the game's half of the flags, so this record must come out without it.
    client_.On(1 << 20);
    EXPECT_EQ(client_.Write(), Record(1));
  }
}

TEST_F(NuvraBaseTest, ADamagedRecordNeverEndsTheStart) {
  const Bytes whole = Record(1);
  Array<Bytes> damaged;
  for (int length = 1; length < whole.Length(); ++length) damaged.emplace_back(whole.begin(), whole.begin() + length);
  // At 37 is a count of one byte, at 68 the highest byte of a count of four. 0x7F makes the latter
  // huge and 0x80 makes it negative, so neither may be used as a size unchecked.
  for (const int countAt : {37, 68}) {  // of the common counters and of the requests
    for (const std::uint8_t wild : {0x7F, 0x80}) {
      damaged.push_back(whole);
      damaged.back()[countAt] = wild;
    }
  }
  for (const Bytes& record : damaged) {
    SCOPED_TRACE(record.Length());
    Storage::Delete(Storage::MEDIA_DATAFOLDER, NuvraBase::DAMAGED_FILE);
    GameClient mirrored;
    // The client must pass over the empty and the damaged copy to reach the whole one. Once it is
    // rescued, no damaged file is left behind.
    mirrored.mirrors = {{}, record, whole};
    mirrored.Begin(record);
    EXPECT_EQ(mirrored.GetUserId() + " " + mirrored.GetFriendId(), "12 7");
    EXPECT_EQ(mirrored.own, 42);
    EXPECT_FALSE(Storage::Exists(Storage::MEDIA_DATAFOLDER, NuvraBase::DAMAGED_FILE));

    GameClient alone;
    alone.Begin(record);
    // One byte short, the record lacks just the game's own number, so the user id before it can
    // still be read. In each case the damaged bytes are kept in a file.
    const bool onlyTheGamesPartIsLost = record.Length() == whole.Length() - 1;
    EXPECT_EQ(alone.GetUserId(), onlyTheGamesPartIsLost ? "12" : "");
    EXPECT_EQ(Storage::Read(Storage::MEDIA_DATAFOLDER, false, NuvraBase::DAMAGED_FILE), record);
  }
}

TEST_F(NuvraBaseTest, CountersSurviveAFailedSaveAndNeverBreakTheRecord) {
  client_.Begin({});
  client_.saveFails = true;
  for (int name = 0; name < 200; ++name) client_.AccessCounter(NuvraBase::ACCESSCOUNT_USER, std::to_string(name));
  client_.own = 5;
  GameClient next;
  next.Begin(client_.Write());
  // The count has one byte in the record, so no more than 127 counters are kept. Otherwise all
  // that follows, such as `own`, would be read from the wrong place.
  EXPECT_EQ(next.userCounter_.Get().Length(), 127);
  EXPECT_EQ(next.own, 5);
}

TEST_F(NuvraBaseTest, AResetIgnoresTheRecordOnce) {
  // The reset makes the next Begin pass over the record it is given. After Reboot the same record
  // is read again.
  client_.Reset();
  client_.Begin(Record(1));
  EXPECT_FALSE(client_.CheckUserId());
  client_.Reboot();
  client_.Begin(Record(1));
  EXPECT_TRUE(client_.CheckUserId());
}

TEST_F(NuvraBaseTest, AnAccountStaysWithItsServerUnlessTheDeveloperSaysOtherwise) {
  // Account type 0 belongs to the development server and 1 to the public one. Without DEBUG the
  // client follows the type and just tells the player.
  client_.Begin(Record(0));
  EXPECT_EQ(client_.host_.Get(), "https://dev.invalid/");
  EXPECT_THAT(script_.calls.back(), HasSubstr("開発サーバーのユーザーIDです。"));

  Config::DEBUG = true;
  const std::string question = "dialog ﾒｯｾｰｼﾞ: 本番サーバーのユーザーIDです。\n本番サーバーへ接続しますか？";
  const auto answer = [&](int first) {
    // The answer is set when the question appears, so each dialog gets its own: after a NO here,
    // the second dialog, planned below, still gets its YES.
    script_.plans[question] = [this, first] { device_->answer = first; };
    client_.Reboot();
    client_.Begin(Record(1));
    return client_.host_.Get() + " " + client_.GetCommonServer();
  };
  script_.plans["dialog ﾒｯｾｰｼﾞ: 開発サーバーへ接続します。"] = [this] { device_->answer = Dialog::BUTTON_YES; };
  EXPECT_EQ(answer(Dialog::BUTTON_YES), "https://pub.invalid/ " + Config::HOST_COMMON + "/");
  EXPECT_EQ(answer(Dialog::BUTTON_NO), "https://dev.invalid/ " + Config::HOST_COMMON_TEST + "/");
  // Cancelling chooses no server and ends the application.
  answer(Dialog::BUTTON_CANCEL);
  EXPECT_TRUE(IApplication::GetCurrentApp().IsTermination());
}

TEST_F(NuvraBaseTest, HalfOfTheFlagsBelongToTheGame) {
  // The highest bits of the two halves: 0 to 15 belong to the device, 16 to 31 to the game.
  constexpr int device = 1 << 15, game = 1 << 31;
  client_.On(device | game | 1);
  const Bytes block = client_.WriteGame();
  client_.Off(1);
  // An empty block starts play but leaves the flags alone, whereas NewGame clears the game's half.
  client_.LoadGame({});
  EXPECT_TRUE(client_.Check(game) && client_.IsGamePlaying());
  client_.NewGame(false);
  EXPECT_FALSE(client_.Check(game));
  client_.LoadGame(block);
  EXPECT_TRUE(client_.Check(game) && client_.Check(device));
  // Bit 0 was set when the block was written and cleared since. Loading brings back the game's
  // half only, so it stays clear.
  EXPECT_FALSE(client_.Check(1));
}

TEST_F(NuvraBaseTest, ListsOurOtherGames) {
  const auto download = [&](Bytes list) {
    Encrypter::Encode(list);
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, NuvraBase::APPLIST_FILE, list);
    client_.LoadAppList();
  };
  const auto names = [&](bool languageOnly, bool releaseOnly) {
    std::string text;
    for (const GameAppli& game : client_.GetAppList(languageOnly, releaseOnly)) text += game.Name;
    return text;
  };
  // Languages are compared without blanks or case, and a game without one suits everybody, so B
  // alone drops out. By date C drops out, as its -1 means it isn't released.
  download(AppList(5, "2,0,1,49,12\nA,1, JA ,,20200101\nB,2,en,,-7\nC,3,,,-1"));
  EXPECT_EQ(names(true, false), "AC");
  EXPECT_EQ(names(false, true), "AB");

  // Has the same date as the stored list, so it isn't newer and is ignored.
  download(AppList(5, "2\nNoNewer"));
  // These are newer but damaged. The good list after them has the same date 6 and is accepted, so
  // a refused list may not leave its date behind.
  for (const char* damaged : {"", "2,50\nD,1", "2,-1\nD,1", "2,0\nD", "2,0\nD,x", "2\nD\n"}) {
    download(AppList(6, damaged));
  }
  EXPECT_EQ(names(false, false), "ABC");
  download(AppList(6, "2\nD"));
  EXPECT_EQ(names(true, false), "D");
  EXPECT_EQ(names(true, true), "") << "without a date it isn't out";
}

TEST_F(NuvraBaseTest, HidesTextsForDevelopersOnly) {
  // Without DEBUG there is no encoded text at all. With it the result is a list of numbers with
  // commas, which Decode turns back; numbers that don't fit are refused.
  EXPECT_EQ(NuvraBase::Encode("秘密"), "");
  Config::DEBUG = true;
  EXPECT_EQ(NuvraBase::Decode(StringUtil::SplitIntegers(NuvraBase::Encode("秘密"), ",")), "秘密");
  EXPECT_THROW(NuvraBase::Decode({1, 2, 3}), FormatException);
}

/*
 * Checks what the app hands to other programs and what it reads back from them: launches, database
 * rows, shared messages and pictures. The test device notes its actions as lines of text;
 * TakeCalls hands them over and starts afresh, so an expectation sees what came since the last
 * one. Answers of the club are built with the plugin's own packing code, and requests to the
 * service end in ServiceStub.
 */
#include "base/Finally.h"
#include "engine/system/Files.h"
#include "framework/forms/DeviceGame.h"
#include "framework/io/codecs/Base64.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/language/Language.h"
#include "framework/platform/Bundle.h"
#include "framework/platform/LobiManager.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/SNSShareUtil.h"
#include "framework/platform/ServiceStub.h"
#include "framework/runtime/text/URLDecoder.h"
#include "framework/service/NuvraClub.h"
#include "framework/service/client/ServiceUrl.h"

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

// Rows follow one another in a single stream, and an empty row still counts as one when they are
// read back.
Bytes AnswerOf(const std::vector<NuvraPlugin::SqlColumns>& rows) {
  ByteArrayOutputStream stream;
  for (const auto& row : rows) StreamUtil::Write(stream, NuvraPlugin::PackRecords(row), true);
  return stream.Data();
}

/// With its values still encoded.
std::string PlainQueryOf(const std::string& url) {
  // Takes the text between "_1=" and the next '&'. If no '&' follows, the length computed from
  // npos is huge and substr cuts it at the end of the address. The layers then come off from the
  // outside in: URL escapes, Base64, cipher.
  const std::size_t begin = url.find("_1=") + 3;
  Bytes query = Base64::Decode(URLDecoder::Decode(url.substr(begin, url.find('&', begin) - begin))).value();
  Encrypter::Decode(query, ServiceUrl::QueryKey());
  return {query.begin(), query.end()};
}

}  // namespace

TEST(BundleTest, ReadsKeysAndValuesInTurn) {
  // Blanks (the full-width one too), '=' and commas all separate. Backslashes escape within
  // quotes, but a quote in the middle of a bare word, as in x"y, is an ordinary character. Of a
  // repeated key the last value wins, and a key at the end without a value is dropped.
  const std::pair<std::string, std::map<std::string, std::string>> CASES[] = {
      {R"(a=1, b = "x y")", {{"a", "1"}, {"b", "x y"}}},
      {R"(a = "say \"hi\", \\ok" , a2=x"y)", {{"a", R"(say "hi", \ok)"}, {"a2", "x\"y"}}},
      {"名　前 a=1 a=2", {{"名", "前"}, {"a", "2"}}},
      {"a=1 b = ", {{"a", "1"}}},
      {"", {}},
  };
  for (const auto& [text, expected] : CASES) {
    const Bundle bundle(text);
    std::map<std::string, std::string> values;
    for (const std::string& key : bundle.Keys()) values[key] = bundle.GetString(key);
    EXPECT_EQ(values, expected) << text;
  }
  const Bundle bundle("a=1 b=x");
  // The default serves for a value that is no number as well as for a missing key; without a
  // default both cases throw.
  EXPECT_EQ(std::tuple(bundle.GetInt("a", 9), bundle.GetInt("b", 9), bundle.GetLong("c", 7)), std::tuple(1, 9, 7));
  EXPECT_THROW(bundle.GetInt("b"), Exception);
  EXPECT_THROW(bundle.GetString("c"), Exception);
}

using OtherProgramsTest = DeviceGameTest;

TEST_F(OtherProgramsTest, WhatIsNotInstalledLeadsToItsPage) {
  EXPECT_FALSE(NuvraPlugin::LaunchApplication("a.b", "", false));
  EXPECT_THAT(TakeCalls(), IsEmpty());
  // The last argument decides whether the store page opens; the result is false either way, as
  // nothing was launched.
  EXPECT_FALSE(NuvraPlugin::LaunchApplication("a.b", "", true));
  EXPECT_THAT(TakeCalls().at(0), AllOf(StartsWith("open: "), HasSubstr("details?id=a.b")));
  NuvraPlugin::LaunchLobi("data", LobiManager::TYPE_CHAT, 0);
  EXPECT_THAT(TakeCalls().at(0), StartsWith("open: " + NuvraClub::SITE_URL()));
  RunOnWorker([] { EXPECT_THAT(NuvraPlugin::LaunchBonusFlow("data", 1), ElementsAre("-2", "", std::nullopt)); });
}

TEST_F(OtherProgramsTest, AResultQuotesItsValues) {
  NuvraPlugin::SetResult(1, {{"a", "x\"y"}, {"b", "2"}});
  EXPECT_THAT(TakeCalls(), ElementsAre(R"(result 1: a = "x\"y"  , b = "2" )"));
}

TEST_F(OtherProgramsTest, RecordsOfTheClubAreReadBackUnlessTheyAreCut) {
  // A column is the length of its name in four bytes, highest first, the name and a type byte.
  // Here type 0 is followed by the number in four bytes, and type 3, for no value, by nothing.
  EXPECT_EQ(NuvraPlugin::PackRecords({{"a", 5}, {"b", {}}}),
            (Bytes{0, 0, 0, 1, 'a', 0, 0, 0, 0, 5, 0, 0, 0, 1, 'b', 3}));
  const NuvraPlugin::SqlColumns columns{{"n", -1}, {"t", "名"}, {"d", Bytes{1, 2}}, {"x", {}}};
  device_.selectAnswer = AnswerOf({columns, {}});
  EXPECT_THAT(NuvraPlugin::SelectSQL("t", {}, {}).value(),
              ElementsAre(NuvraPlugin::SqlRow(columns.begin(), columns.end()), IsEmpty()));

  const Bytes whole = AnswerOf({columns});
  // Tries each cut from one byte up to one short of the whole, so the end falls once within every
  // field of the row.
  for (int length = 1; length < whole.Length(); ++length) {
    device_.selectAnswer = Bytes(whole.begin(), whole.begin() + length);
    EXPECT_THROW(NuvraPlugin::SelectSQL("t", {}, {}), EOFException) << length;
  }
}

TEST_F(OtherProgramsTest, TheClubsAccountStaysOneFieldOfTheQuery) {
  ServiceStub service;
  // Put into the query as it is, this account would add a second mode field and turn the reading
  // into a writing.
  device_.selectAnswer = AnswerOf({{{"account", "7&mode=set_data"}}});
  EXPECT_EQ(NuvraPlugin::GetCloudData(), std::nullopt) << "the app is missing";
  device_.installed = {NuvraClub::PACKAGE_NAME};
  // The body is now "OK", a line break and the byte 42; the expected result shows that the status
  // line is taken off.
  service.reply.body.push_back(42);
  RunOnWorker([] { EXPECT_EQ(NuvraPlugin::GetCloudData(), Bytes{42}); });
  ASSERT_EQ(service.requests.size(), 1u);
  EXPECT_THAT(service.requests[0].url, HasSubstr(".invalid/android/gm904/cgi/user.php?"));
  // The '&' at both ends makes the match cover whole fields, and the one put before the query lets
  // its first field match too.
  const std::string plain = "&mode=get_data" + NuvraBase::MakeQuery("userid", "7&mode=set_data") + "&";
  EXPECT_THAT("&" + PlainQueryOf(service.requests[0].url), HasSubstr(plain));
}

TEST_F(OtherProgramsTest, OnlyARankingCarriesTheScores) {
  struct Scores : LobiManager {
    ScoreLists GetScoreList() override { return {{3}, {}}; }
    bool IsGlobal() override { return false; }
  } scores;
  // The number 25 in four bytes, then -2 in eight, highest byte first.
  Bytes expected{0, 0, 0, 25, 255, 255, 255, 255, 255, 255, 255, 254};
  EXPECT_EQ(scores.WriteSendData(LobiManager::TYPE_CHAT, -2), expected);
  // A ranking adds the number of lists, 2, and then for each its length and its scores of eight
  // bytes: length 1 with score 3, and length 0.
  expected.insert(expected.end(), {0, 0, 0, 2, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 3, 0, 0, 0, 0});
  EXPECT_EQ(scores.WriteSendData(LobiManager::TYPE_RANKING, -2), expected);
}

TEST_F(OtherProgramsTest, MessagesGoThroughTheClipboard) {
  // The <br> becomes a line break, and a tab divides the message from its link.
  SNSShareUtil::ShareText("a<br>b", "https://a.b/");
  EXPECT_THAT(TakeCalls(), ElementsAre("clipboard: a\nb\thttps://a.b/", StartsWith("toast: ")));
  device_.LaunchMailer("a&b", "c d\n");
  EXPECT_THAT(TakeCalls(),
              ElementsAre("open: mailto:?subject=a%26b&body=c%20d%0A", "clipboard: c d\n", StartsWith("toast: ")));
}

TEST_F(OtherProgramsTest, TheDeviceSpeaksTheLanguageThatThePlayerHasChosen) {
  // The language is shared by the whole process, so it is put back even when the ASSERT below
  // leaves the test early.
  const Finally restore([] { Language::InitStaticFields(); });
  const std::pair<const char*, const char*> CASES[] = {
      {Language::NUVRA_ENGLISH, "toast: Copied to the clipboard"},
      {Language::NUVRA_JAPANESE, "toast: クリップボードにコピーしました"}};
  for (const auto& [language, toast] : CASES) {
    ASSERT_TRUE(Language::SetLanguagePack(language, std::nullopt, false));
    SNSShareUtil::ShareText("a");
    EXPECT_EQ(TakeCalls().back(), toast);
  }
}

TEST_F(OtherProgramsTest, APictureIsSharedWhenItsFileIsThere) {
  // The file does not exist yet, so the request waits; frames that find no file must neither share
  // nor give up.
  SNSShareUtil::Share("a", "", folder_ / "b.png");
  Step(5);
  EXPECT_THAT(TakeCalls(), IsEmpty());
  engine::Files::Replace(folder_ / "b.png", Bytes{1});
  Step(3);
  EXPECT_THAT(TakeCalls(), ElementsAre("clipboard: a\n" + folder_ / "b.png", StartsWith("toast: ")));
}

TEST_F(OtherProgramsTest, TheDiscontinuedScreenshotStillAnswersAfterTwoSeconds) {
  bool answered = false;
  // Holds the result of the thread check, so the wait ends only if the callback runs on the UI
  // thread. Two seconds are 40 frames of 50 ms.
  SNSShareUtil::ShareScreenshot("a", {}, [&] { answered = Host::Get().CheckUiThread(); });
  EXPECT_NEAR(StepUntil([&] { return answered; }), 40, 2);
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(OtherProgramsTest, ThePurchaseLogIsClearedOnlyByItsSecondButton) {
  for (const int button : {0, 1}) {
    // The answer is laid down before the dialog opens, so the call returns at once with the index
    // of that button.
    engine::Dialogs::AnswerNext(button);
    EXPECT_EQ(device_.ShowPurchaseLog("Log", 2, "a\nb", false), button);
  }
}

struct ScreenshotShareTest : SmallGameTest {
  ScreenshotShareTest() : SmallGameTest(true) {}
};

TEST_F(ScreenshotShareTest, TheSavedPictureIsFoundAndShared) {
  struct Clipboard : engine::DesktopDevice {
    void SetClipboard(const std::string& copied) override { text = copied; }
    std::string text;
  };
  engine::Device::Set(std::make_unique<Clipboard>());
  // Points into the device installed above, which Device owns. It must not be used after the last
  // line has replaced that device.
  const std::string& text = static_cast<Clipboard&>(engine::Device::Get()).text;
  SNSShareUtil::ShareScreenshot2("a", {}, nullptr);
  // The picture is not ready when the call returns, so frames run until the text has arrived.
  StepUntil([&] { return !text.empty(); });
  EXPECT_THAT(text, AllOf(StartsWith("a\n" + folder_.Path()), testing::EndsWith("_share_screenshot.png")));
  engine::Device::Set({});
}

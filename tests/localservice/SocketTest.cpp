/*
 * Sends the client's requests through a listener's socket instead of the local transport, with the
 * same service behind it. FailNext lines up faults for one script, and the tests then check which
 * exception or error code reaches the caller and that a repeated request does no harm. Error codes
 * belong to a thread, so steps that must not disturb the test's own code, or that restart the
 * client, run in a worker. The later tests compare data after a round trip: rows of two players,
 * batched requests, and saves for support and backup.
 */
#include "engine/system/Files.h"
#include "framework/service/HttpObject.h"
#include "localservice/Listener.h"
#include "localservice/LocalServiceTest.h"

using engine::Files;
using testing::Pair;
using Fault = Listener::Fault;

namespace {

class SocketTest : public LocalServiceTest {
 protected:
  // The base class has logged in through the local transport, and listener_ exists before this
  // body runs, so the transport is taken away only when the socket can replace it. RestartService
  // would install the local transport again.
  SocketTest() { LocalTransport::Install(nullptr); }
  ~SocketTest() override { HttpObject::TimeoutMillis = usualTimeout_; }

  static void BeImpatient() { HttpObject::TimeoutMillis = 1000; }

  // Read before a test can call BeImpatient. TimeoutMillis is shared by the whole program, so
  // without the destructor's reset the short timeout would carry over into later tests.
  const int usualTimeout_ = HttpObject::TimeoutMillis;
  Listener listener_{game_};
};

}  // namespace

TEST_F(SocketTest, EachFailureEndsInItsExceptionAndTheNextRequestWorks) {
  BeImpatient();
  const struct {
    Fault fault;
    const char *exception, *message;
    int code;
  } cases[] = {
      {Fault::Refusal, "NuvraException", "http error", 5},    {Fault::NotFound, "IOException", "404", Http::HTTP_NG},
      {Fault::Dropped, "IOException", "", Http::HTTP_NG},     {Fault::Cut, "IOException", "", Http::HTTP_NG},
      {Fault::Late, "IOException", "timeout", Http::HTTP_NG},
  };
  for (const auto& [fault, exception, message, code] : cases) {
    SCOPED_TRACE(static_cast<int>(fault));
    listener_.FailNext("version.php", 1, fault);
    try {
      // CgiVersion runs while the message is still being put together. When it throws, as it
      // should, the failure is never recorded.
      ADD_FAILURE() << "the answer " << client_.CgiVersion() << " was taken";
    } catch (const Exception& failure) {
      EXPECT_EQ(failure.TypeName(), exception);
      EXPECT_THAT(failure.Message(), HasSubstr(message));
    }
    EXPECT_EQ(Http::GetErrorCode(), code);
    // Only the refusal, code 5, comes with the service's own words; the other faults leave a text
    // with a line break tag.
    EXPECT_THAT(Http::GetErrorText(), HasSubstr(code == 5 ? "Not so\nfast" : "<br>"));
    EXPECT_EQ(client_.CgiVersion(), "251");
    EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_OK);
  }
}

TEST_F(SocketTest, EachThreadSeesItsOwnFailure) {
  EXPECT_EQ(CodeOf("friend/friend_apply.php&friendid=1&max=10"), 204);
  RunWorker([&] { EXPECT_EQ(CodeOf("gift.php&pw=X"), 210); });
  EXPECT_EQ(Http::GetErrorCode(), 204);
}

TEST_F(SocketTest, APurchaseIsBookedOnceHoweverOftenItArrives) {
  BeImpatient();
  // The faults wait in a queue: the first purchase request meets Cut, and the others are left for
  // the repeats.
  for (const Fault fault : {Fault::Cut, Fault::Late, Fault::Refusal, Fault::Maintenance, Fault::Dropped}) {
    listener_.FailNext("virtual_currency.php", 1, fault);
  }
  RunWorker([&] { EXPECT_FALSE(client_.AddPaymentMoney("coin_10", "A", "token", 10, 1, false)); });
  // Loads the client from its own save, so the unfinished purchase has to be in there to be sent
  // again. Together with the spending below it makes the two open requests.
  client_.Load(client_.saved);
  EXPECT_TRUE(client_.UsePaymentMoney(3, 2, true));
  // Both requests are still open when the third pass begins and gone when it ends. The ledger must
  // then hold the purchase once, with 10, in spite of the repeats.
  for (int pass = 0; pass < 3; ++pass) {
    EXPECT_EQ(client_.GetAsyncConnectNum(), 2);
    client_.ExecuteConnectTask();
  }
  EXPECT_EQ(client_.GetAsyncConnectNum(), 0);
  EXPECT_THAT(Stored().ledger.bought, ElementsAre(Pair("A", 10)));
  EXPECT_THAT(Stored().ledger.spent, ElementsAre(Pair(testing::_, 3)));
  EXPECT_EQ(client_.GetPaymentMoney(), 1);
}

TEST_F(SocketTest, AGiftSurvivesALostAnswer) {
  Own("v5=0, v8=10");
  listener_.FailNext("gamedata.php", 1, Fault::Cut);
  // The answer that would have brought the gift is lost. The same read must offer it again,
  // because the player has not taken it yet.
  EXPECT_THROW(Own("v5, m0"), IOException);
  EXPECT_EQ(Own("v5, m0").GetValue("v5"), 1);
}

TEST_F(SocketTest, TwoPlayersShareTheTable) {
  const int first = client_.GetFriendIdInt();
  const std::string name = R"(O'Neil \' "&co)";
  const Bytes plain = {0, 1, 2, 255}, compressible(5000, 7);
  GameDataRecord mine(0, "v4=0, v5=0", true);
  mine.Add("s0", name);
  mine.Add("d0", std::optional(compressible));
  mine.Add("d1", std::optional(plain));
  client_.ConnectGameData(mine);

  RunWorker([&] { client_.Restart(); });
  ASSERT_NE(client_.GetFriendIdInt(), first);
  // The second player writes into the first one's row. The two requests add up: v4 goes from 0 to
  // 2, v5 to 1, and m0 appends, so "one" and "two" become "onetwo".
  Exchange(first, "v5=v5+1, v4=v4+1, m0=one");
  const GameDataRecord theirs = Exchange(first, "v4=v4+1, m0=two, s0, d0, d1");
  EXPECT_EQ(theirs.GetString("s0"), name);
  EXPECT_EQ(theirs.GetData("d0"), compressible);
  EXPECT_EQ(theirs.GetData("d1"), plain);

  RunWorker([&] { client_.Restart(std::to_string(first)); });
  const GameDataRecord found = Own("v4, v5, m0");
  EXPECT_EQ(found.GetValue("v5"), 1);
  EXPECT_EQ(found.GetValue("v4"), 2);
  EXPECT_EQ(found.GetString("m0"), "onetwo");
}

TEST_F(SocketTest, ABatchIsAnsweredLikeItsRequests) {
  Own("v0=5");
  const auto period = [&] {
    // Throws away what was logged earlier, so that the list returned at the end covers this period
    // alone.
    listener_.TakeScripts();
    client_.StartConnectBatching({R"(gift\.php)"});
    EXPECT_EQ(Own("v0").GetValue("v0"), 5);
    EXPECT_EQ(Ask("friend/friend_get.php"), "");
    EXPECT_EQ(CodeOf("gift.php&pw=X"), 210);
    NuvraBase::EndConnectBatching();
    return listener_.TakeScripts();
  };
  // In the first period each request travels by itself. In the second the first two share one
  // batch.php, while gift.php, which matches the pattern, still goes alone. The answers inside the
  // period must be the same both times.
  EXPECT_THAT(period(), ElementsAre("gamedata.php", "friend_get.php", "gift.php"));
  EXPECT_THAT(period(), ElementsAre("batch.php", "gift.php"));
}

TEST_F(SocketTest, ASaveGoesToSupportAndComesBack) {
  Bytes save((1 << 20) + 1);
  // The pattern repeats every 251 bytes, out of step with blocks whose size is a power of two, so
  // a lost or swapped block would show in the comparison.
  for (int index = 0; index < save.Length(); ++index) save[index] = static_cast<std::uint8_t>(index % 251);
  NuvraBase::SpOut(save, "Ann 2", "note", nullptr);
  const std::vector<std::string> files = Files::List(folder_ / "support");
  ASSERT_THAT(files, ElementsAre(testing::MatchesRegex("[0-9]{12}.bin"), testing::EndsWith(".txt")));
  const std::string code = files[0].substr(0, 12);

  // A failed download must not use up the save: the second try still gets it, and only the third
  // finds nothing.
  listener_.FailNext("save.php", 1, Fault::NotFound);
  EXPECT_THROW(NuvraBase::SpIn(code), IOException);
  EXPECT_TRUE(NuvraBase::SpIn(code) == save);
  EXPECT_EQ(NuvraBase::SpIn(code), Bytes()) << "it is deleted after the download";
}

TEST_F(SocketTest, ABackupIsKept) {
  const Bytes save(3000, 'x');
  client_.ConnectSaveSet(save);
  // The backup is stored packed under the user's id, so it is expanded before the comparison.
  EXPECT_EQ(NuvraBase::Expand(Files::Read(folder_ / ("backup/" + client_.GetUserId() + ".bin")).value()), save);
}

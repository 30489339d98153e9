/*
 * Plays the game's side against the service's simulated friends and strangers, with a clock that
 * moves only when a test says so. Most tests change level_, rank_ or the friend list, let time
 * pass and then call Collect, which reads the player's row and uploads it again with the
 * deliveries cleared. Because Collect reads before it uploads, a new level or rank counts for the
 * service only from the following read. Friends are made by an application, a minute's wait and a
 * look at the list. The ranking tests at the end need no row: they register scores and page
 * through the lists.
 */
#include "framework/io/codecs/Base64.h"
#include "framework/io/codecs/CRC64.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "localservice/LocalServiceTest.h"

using testing::AllOf;
using testing::Ge;
using testing::Le;
using testing::SizeIs;

namespace {

// States in the third field of a friend_get.php record. An application sent by the player appears
// in the list only after it is accepted.
constexpr int APPLICANT = 1, FRIEND = 3;

// Undoes the sealing from the outside in: decrypt, check and strip the checksum, then expand. The
// bytes are taken by value because Decode changes them in place.
Bytes Unseal(Bytes sealed, const char* key) {
  Encrypter::Decode(sealed, Keys::Get(key));
  return Compressor::Expand(CRC64::RemoveFrom(sealed).value()).value();
}

// A word is a number from SmallTables, and word / 10 is its group, so 83 belongs to group 8. The
// first answer to a gift holds the single word -1 instead.
struct Letter {
  int sender = 0;
  std::vector<int> words;
};

/// What the game finds when it collects its row.
struct Delivery {
  int meetings = 0, jobs = 0, gifts = 0;
  std::vector<Letter> letters;
};

class WorldTest : public LocalServiceTest {
 protected:
  // Makes the player's row, at level 1 and rank 1, before a test begins.
  WorldTest() { Collect(); }

  static std::string About(const std::string& script, int id) {
    return "friend/friend_" + script + ".php&friendid=" + std::to_string(id) + "&max=10";
  }
  // Takes the id from the first field of the records whose third field is the wanted state, in the
  // service's order.
  static std::vector<int> Listed(int state) {
    std::vector<int> ids;
    for (const std::string& record : StringUtil::Split(Ask("friend/friend_get.php"), ",")) {
      const Array<std::string> fields = StringUtil::Split(record, "|");
      if (std::stoi(fields[2]) == state) ids.push_back(std::stoi(fields[0]));
    }
    return ids;
  }
  static void Befriend(const std::vector<int>& ids) {
    for (const int id : ids) Ask(About("apply", id));
    Wait(60 * SECOND);
    // The result is dropped; the list is requested for its effect on the service, now that the
    // minute is over.
    Listed(FRIEND);
  }

  // Letters lie one after another, each behind a byte with its sealed length. Unsealed, a letter
  // is the sender as an int, a byte with the length of the words in bytes, and the words as
  // shorts: a length of 8 means four words.
  static std::vector<Letter> ReadLetters(const Bytes& column) {
    std::vector<Letter> letters;
    for (ByteArrayInputStream all(column); all.Available() > 0;) {
      ByteArrayInputStream mail(Unseal(*StreamUtil::Read(all, int{StreamUtil::ReadUnsignedByte(all)}), "mailbox"));
      letters.push_back({StreamUtil::ReadInt(mail)});
      for (int left = StreamUtil::ReadByte(mail) / 2; left > 0; --left) {
        letters.back().words.push_back(StreamUtil::ReadShort(mail));
      }
    }
    return letters;
  }

  /// As the game does it: reads its row, takes the gifts, and uploads the row with the deliveries cleared.
  Delivery Collect() {
    const GameDataRecord row = Own("v2, v3, v5, v6, v7, m0");
    Delivery delivery{std::max(0, row.GetInteger("v2")), std::max(0, row.GetInteger("v3"))};
    delivery.letters = ReadLetters(row.GetData("m0").value_or(Bytes()));
    GameDataRecord upload(0, "v2=0, v3=0, v4=0", true);
    for (int slot = 0; slot < 3; ++slot) {
      const std::string column = "v" + std::to_string(5 + slot);
      // A 1 is a gift that has just arrived. It goes back as 2, so the next call doesn't count it
      // again. The upload follows slots_ and not the row, which lets a test empty the slots by
      // resetting slots_.
      if (row.GetInteger(column) == 1) ++delivery.gifts, slots_[slot] = 2;
      upload.Add(column, slots_[slot]);
    }
    upload.Add("v0", level_);
    upload.Add("v8", rank_);
    // An optional without a value clears the letters, so they are not delivered twice.
    upload.Add("m0", std::optional<Bytes>());
    client_.ConnectGameData(upload);
    return delivery;
  }
  int GiftsAfter(std::int64_t millis) {
    Wait(millis);
    return Collect().gifts;
  }
  // Counts the filled slots, 0 to 3; a slot with 0 or without a value counts as free.
  int GiftsHeldBy(int id) {
    const GameDataRecord row = Exchange(id, "v5, v6, v7");
    return (row.GetValue("v5") > 0) + (row.GetValue("v6") > 0) + (row.GetValue("v7") > 0);
  }

  int level_ = 1, rank_ = 1;
  Array<int> slots_ = Array<int>(3);
};

}  // namespace

// Friends

TEST_F(WorldTest, AnApplicationIsAcceptedAMinuteLater) {
  EXPECT_THAT(Ask(About("search", 100523)), testing::MatchesRegex(R"(100523\|[^|,]+\|0\|[0-9]+\|[0-9]+)"));
  // 100099 and 200000 lie just outside the ids that exist, 100100 to 199999; the others are no
  // number or too large for an int. All four get an empty answer and no error.
  for (const char* id : {"100099", "200000", "12a", "99999999999"}) {
    EXPECT_EQ(Ask("friend/friend_search.php&friendid="s + id), "") << id;
  }
  // The refusals differ by reason: 204 for the player's own id, 202 for an application that is
  // still open, 205 for approving someone who never applied and, further down, 203 for someone who
  // is a friend already.
  EXPECT_EQ(CodeOf(About("apply", client_.GetFriendIdInt())), 204);
  EXPECT_EQ(CodeOf(About("apply", 100523)), 0);
  EXPECT_EQ(CodeOf(About("apply", 100523)), 202);
  EXPECT_EQ(CodeOf(About("approve", 100523)), 205);
  Wait(59 * SECOND);
  EXPECT_EQ(Ask("friend/friend_get.php"), "");
  Wait(SECOND);
  // The restarted service has only its file, so the open application and its time must have been
  // stored there.
  RestartService();
  EXPECT_THAT(Listed(FRIEND), ElementsAre(100523));
  EXPECT_EQ(CodeOf(About("apply", 100523)), 203);

  Befriend({100100});
  EXPECT_THAT(Listed(FRIEND), ElementsAre(100523, 100100)) << "the game keeps rest times by position";
  Ask(About("refuse", 100523));
  // Refusing an id that is not in the list is accepted and changes nothing.
  Ask(About("refuse", 5));
  EXPECT_THAT(Listed(FRIEND), ElementsAre(100100));
}

TEST_F(WorldTest, TheListNeverHoldsMoreThanTenFriends) {
  Ask("friend/regist_friend.php&m=5");
  const int applicant = Listed(APPLICANT).at(0);
  // Ask throws on an error code, so all eleven applications are taken. The limit shows when they
  // are accepted: ten become friends, and afterwards both ways to another friend answer 200.
  Befriend({150001, 150002, 150003, 150004, 150005, 150006, 150007, 150008, 150009, 150010, 150011});
  Wait(WEEK);
  EXPECT_THAT(Listed(FRIEND), SizeIs(10));
  EXPECT_THAT(Listed(APPLICANT), ElementsAre(applicant));
  EXPECT_EQ(CodeOf(About("apply", 150012)), 200);
  EXPECT_EQ(CodeOf(About("approve", applicant)), 200);
}

TEST_F(WorldTest, ApplicantsComeEveryTwoDays) {
  Ask("friend/regist_friend.php&name=Ann&m=4");
  EXPECT_THAT(Listed(APPLICANT), IsEmpty());
  // The first applicant comes with m=5, not with 4. This request carries no name, and the stored
  // one must survive it.
  Ask("friend/regist_friend.php&m=5");
  EXPECT_EQ(Stored().nickname, "Ann");
  const int first = Listed(APPLICANT).at(0);
  Wait(2 * DAY - SECOND);
  EXPECT_THAT(Listed(APPLICANT), ElementsAre(first));
  Wait(SECOND);
  EXPECT_THAT(Listed(APPLICANT), SizeIs(2));
  // Ten more applicants would be due after 20 days, but the list stops at three that wait for an
  // answer.
  Wait(20 * DAY);
  EXPECT_THAT(Listed(APPLICANT), SizeIs(3));
  Ask(About("approve", first));
  EXPECT_THAT(Listed(FRIEND), ElementsAre(first));
}

TEST_F(WorldTest, NoWaitLastsLongerAfterTheClockWasSetBack) {
  rank_ = 20;
  Collect();
  Wait(100 * DAY);
  EXPECT_EQ(Collect().gifts, 1);
  Ask(About("apply", 100523));
  // The clock falls back by 100 days. A wait counted from day 100 would now last that much longer;
  // instead the gift comes after its usual 20 hours, and the application is accepted by then too.
  engine::Clock::Freeze(options_.startMillis);
  EXPECT_THAT(Listed(FRIEND), IsEmpty());
  EXPECT_EQ(Collect().gifts, 0);
  EXPECT_EQ(GiftsAfter(20 * HOUR), 1);
  EXPECT_THAT(Listed(FRIEND), SizeIs(1));
}

TEST_F(WorldTest, FriendsOutlastAClockThatWasWrong) {
  const auto setDay = [&](int day) { engine::Clock::Freeze(options_.startMillis + day * DAY); };
  setDay(9'000);
  Befriend({100500});
  setDay(0);
  EXPECT_THAT(Collect().letters, IsEmpty());
  // Ten days on the corrected clock bring ten letters, although the friendship was made at day
  // 9,000.
  setDay(10);
  EXPECT_THAT(Collect().letters, SizeIs(10));

  // Now the clock is wrong in the other direction. From here to day 11 are 9,011 days, which must
  // not count as time played: the friend still has level 5, from 100500 / 100 - 1000.
  setDay(-9'000);
  Listed(FRIEND);
  setDay(11);
  EXPECT_EQ(Exchange(100500, "v0").GetInteger("v0"), 5);
}

TEST_F(WorldTest, FriendsPlayEveryDay) {
  Befriend({100523});
  std::int64_t lastStart = 0;
  for (int hour = 0; hour < 72; ++hour) {
    // The fifth field counts seconds, so the clock's milliseconds are divided before the
    // comparison. From one hour to the next the start may not move back, lie in the future or be
    // more than a day old.
    const std::int64_t start = std::stoll(StringUtil::Split(Ask(About("search", 100523)), "|")[4]);
    const std::int64_t now = engine::Clock::NowMillis() / SECOND;
    EXPECT_THAT(start, AllOf(Ge(lastStart), Ge(now - DAY / SECOND), Le(now))) << "after hours: " << hour;
    lastStart = start;
    Wait(HOUR);
  }
}

TEST_F(WorldTest, FriendsKeepPaceAndStrangersStay) {
  // All three ids begin at level 5 and differ only in their last two digits. After three days the
  // two friends have moved to 20 and 8, and the stranger is still at 5.
  constexpr int ahead = 100529, behind = 100500, stranger = 100528;
  const auto levels = [&] {
    return std::vector{Exchange(ahead, "v0").GetInteger("v0"), Exchange(behind, "v0").GetInteger("v0"),
                       Exchange(stranger, "v0").GetInteger("v0")};
  };
  Befriend({ahead, behind});
  Wait(3 * DAY);
  EXPECT_THAT(levels(), ElementsAre(20, 8, 5));
  EXPECT_EQ(Exchange(behind, "v8").GetInteger("v8"), 1);
  // The friends follow the player's report at once, without a wait: 980 is ten levels below 990,
  // and 999 is nine above.
  level_ = 990, rank_ = 40;
  Collect();
  EXPECT_THAT(levels(), ElementsAre(999, 980, 5));
  EXPECT_EQ(Exchange(ahead, "v8").GetInteger("v8"), 42);
}

TEST_F(WorldTest, AProfileFollowsFromTheId) {
  for (const int id : {100100, 102517, 199999}) {
    // Id 102517 gives level 25 and variant 17. The end of its profile then holds 25000 for the
    // level, 17 % 24 = 17, 17 % 6 = 5 and min(1 + 25 / 10, 10) = 3; for id 199999 the last one
    // stops at 10.
    const int level = id / 100 - 1000, variant = id % 100;
    const GameDataRecord row = Exchange(id, "d0, t_user.name");
    const std::string profile = ToText(Unseal(*row.GetData("d0"), "profile"));
    ByteArrayInputStream front(ToBytes(profile));
    EXPECT_EQ(StreamUtil::ReadInt(front), 102);
    // Head and body are numbered by gender in blocks of 84 and 56, so the two divisions must
    // agree.
    const int head = StreamUtil::ReadInt(front), body = StreamUtil::ReadInt(front), gender = head / 84;
    EXPECT_EQ(body / 56, gender);
    EXPECT_THAT(profile, HasSubstr(Ints({-1, -1}) + '\0' + Ints({5, level})));
    EXPECT_THAT(profile, testing::EndsWith(Ints({level * 1000, 0, 8192, 0, gender, 2, 0, variant % 24}) +
                                           Block(*row.GetString("t_user.name")) + Ints({variant % 6}) +
                                           Ints({8, std::min(1 + level / 10, 10), 4, 0, 6, 0, 0, 0, 0, 0, 0, 0})));
    Wait(WEEK);
    EXPECT_EQ(Exchange(id, "d0").GetData("d0"), row.GetData("d0"));
  }
}

// Gifts

TEST_F(WorldTest, ALonePlayerGetsThreeGiftsByRank) {
  rank_ = 9;
  Collect();
  EXPECT_EQ(GiftsAfter(WEEK), 0);
  rank_ = 20;
  Collect();
  const Delivery first = Collect();
  EXPECT_EQ(first.gifts, 1);
  EXPECT_THAT(first.letters, IsEmpty()) << "strangers don't write";
  EXPECT_EQ(GiftsAfter(20 * HOUR - SECOND), 0);
  EXPECT_EQ(GiftsAfter(SECOND), 1);
  // The first read still finds rank 20 in the row, which has already had its two gifts, so even a
  // week brings nothing. The same call uploads rank 30, and the next read gets the third gift.
  rank_ = 30;
  EXPECT_EQ(GiftsAfter(WEEK), 0);
  EXPECT_EQ(Collect().gifts, 1);
  EXPECT_THAT(slots_, ElementsAre(2, 2, 2));
  EXPECT_EQ(GiftsAfter(WEEK), 0);
}

TEST_F(WorldTest, AGiftIsAnsweredWithThanksAndAGift) {
  constexpr int id = 100523;
  Befriend({id});
  const int held = GiftsHeldBy(id);
  // Puts the gift into the friend's first free slot: with one held it writes v6=v6+1. With three
  // held the column would be v8, which is the rank and no slot.
  Exchange(id, "v" + std::to_string(5 + held) + "=v" + std::to_string(5 + held) + "+1");
  EXPECT_EQ(GiftsHeldBy(id), held + 1);
  const Delivery answer = Collect();
  EXPECT_EQ(answer.gifts, 1);
  ASSERT_THAT(answer.letters, SizeIs(2));
  EXPECT_EQ(answer.letters[0].sender, id);
  EXPECT_THAT(answer.letters[0].words, ElementsAre(-1));
  EXPECT_EQ(answer.letters[1].words.at(1) / 10, 8);
  for (int week = 0; week < 10; ++week) {
    EXPECT_EQ(GiftsAfter(WEEK), 0);
    // The friend uses up gifts as time passes, so there is room for another one each week.
    EXPECT_LE(GiftsHeldBy(id), 2);
  }
}

TEST_F(WorldTest, ANewCompanyEarnsItsGiftsAnew) {
  Befriend({100523});
  rank_ = 10;
  Exchange(100523, "v7=v7+1");
  EXPECT_EQ(Collect().gifts, 1);
  // A new company shows only in what is uploaded: rank 1 again, and zeros where a slot held 2.
  rank_ = 1, slots_ = {0, 0, 0};
  Collect();
  rank_ = 10;
  EXPECT_EQ(Collect().gifts, 0) << "the old company's gift earns nothing";
  EXPECT_EQ(Collect().gifts, 1) << "without a wait";
  EXPECT_THAT(Listed(FRIEND), SizeIs(1));
}

// Favours and mail

TEST_F(WorldTest, FavoursAndLettersDontDependOnHowOftenThePlayerLooks) {
  Befriend({100101, 100102, 100103, 100104});
  int favours = 0, letters = 0;
  // 48 looks, five hours apart, cover exactly ten days. The ten letters at the end mean one a day
  // from all four friends together, not one from each.
  for (int hours = 0; hours < 10 * 24; hours += 5) {
    Wait(5 * HOUR);
    const Delivery delivery = Collect();
    favours += delivery.meetings + delivery.jobs;
    letters += static_cast<int>(delivery.letters.size());
  }
  EXPECT_THAT(favours, AllOf(Ge(40), Le(80))) << "half of 4 friends x 30 chances";
  EXPECT_EQ(letters, 10);
}

TEST_F(WorldTest, ALongAbsenceFillsTheRowToItsLimits) {
  Wait(WEEK);
  EXPECT_THAT(Collect().letters, IsEmpty()) << "strangers don't write";
  Befriend({100101, 100102});
  Wait(365 * DAY);
  EXPECT_EQ(Own("v4").GetValue("v4"), 0) << "nothing comes but to the columns that are read";
  const Delivery delivery = Collect();
  EXPECT_EQ(delivery.meetings, 10);
  EXPECT_EQ(delivery.jobs, 10);
  EXPECT_THAT(delivery.letters, SizeIs(10));
  for (const Letter& letter : delivery.letters) {
    std::string groups;
    // The words 4, 27 and 31 give "023": an opening from group 0, one or two words from groups 2
    // and 4, and a close from group 3.
    for (const int word : letter.words) groups += std::to_string(word / 10);
    EXPECT_THAT(groups, testing::MatchesRegex("0[24]{1,2}3"));
    EXPECT_THAT(letter.sender, testing::AnyOf(100101, 100102));
  }
  EXPECT_THAT(Collect().letters, IsEmpty());
}

TEST_F(WorldTest, AFriendThanksForOneJobInThree) {
  const auto countThanks = [&] {
    int letters = 0;
    // No time passes in this loop, so the daily letters cannot mix with the thanks.
    for (int job = 0; job < 60; ++job) {
      Exchange(100523, "v3=v3+1");
      Exchange(100523, "v2=v2+1");
      letters += static_cast<int>(Collect().letters.size());
    }
    return letters;
  };
  EXPECT_EQ(countThanks(), 0) << "the letter would have no name";
  Befriend({100523});
  Collect();
  // A third of 60 jobs is 20, with 9 to spare on both sides. If meetings earned thanks as well,
  // 120 / 3 = 40 would be out of range. The Collect before takes what the new friendship had
  // already brought.
  EXPECT_THAT(countThanks(), AllOf(Ge(11), Le(29)));
}

// Rankings

TEST_F(WorldTest, ThePlayerStandsInTheListsAtTheRankThatWasTold) {
  Ask("friend/regist_friend.php&name=Ann");
  const Array<std::string> lines = StringUtil::Split(ToText(*client_.ConnectRegistScore("0", "5000", "0", "0")), "\n");
  EXPECT_EQ(lines[1], "5000");
  for (const auto& [period, players] : {std::pair(1, 121), std::pair(3, 301)}) {
    // The period's number is also the index of its field, which reads "rank|players".
    const Array<int> place = StringUtil::SplitIntegers(StringUtil::Split(lines[0], ",")[period], "|");
    Array<std::string> rows;
    for (int page = 0; page != -1;) {
      const Bytes answer = *client_.ConnectRanking("0", std::to_string(period), std::to_string(page));
      const Array<std::string> list = StringUtil::Split(ToText(answer), "\n");
      // The first line of a page ends with the number of the next page, or -1 on the last one.
      page = StringUtil::SplitIntegers(list[0], ",")[1];
      for (const std::string& row : StringUtil::Split(list[1], ",")) rows.push_back(row);
    }
    EXPECT_EQ(place[1], players);
    EXPECT_EQ(rows.Length(), players);
    EXPECT_EQ(rows[place[0] - 1], std::to_string(place[0]) + "|5000|" + Base64::Encode(std::string_view("Ann")));
  }
}

TEST_F(WorldTest, TheWeeklyListBeginsAnewOnMonday) {
  const auto top = [&](const char* period) { return ToText(*client_.ConnectRanking("0", period, "0")); };
  client_.ConnectRegistScore("0", "500000", "0", "0");
  // The lower score of 7 doesn't replace the best one: the player stays first of 301 with 500000.
  EXPECT_THAT(ToText(*client_.ConnectRegistScore("0", "7", "0", "0")), testing::EndsWith(",1|301\n500000"));
  const std::string week = top("1"), allTime = top("3");
  EXPECT_THAT(week, testing::StartsWith("0,1\n1|500000|"));
  Wait(5 * DAY + HOUR - SECOND);  // the tests begin on a Wednesday at 03:00
  EXPECT_EQ(top("1"), week);
  // Wednesday 03:00 plus five days and an hour is Monday 04:00, when the weekly list starts over.
  // One second earlier it was still the same text; the list of all time stays as it is.
  Wait(SECOND);
  EXPECT_THAT(top("1"), testing::Not(HasSubstr("|500000|")));
  EXPECT_EQ(top("3"), allTime);
}

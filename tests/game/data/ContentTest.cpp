// Checks the packed master tables of assets/xls, in both languages, as the game's own readers see them.

#include <gmock/gmock.h>

#include <algorithm>
#include <regex>
#include <set>

#include "engine/system/PackagedData.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/io/FakeHost.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/language/Language.h"
#include "framework/resources/JarInflater.h"
#include "framework/resources/ResourceList.h"
#include "framework/resources/sprites/SebData.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/company/CompanyData.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/Install.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/LoginBonusData.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/data/tables/company/RouletteData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/data/tables/events/AvatarEventData.h"
#include "game/data/tables/events/DownloadEventData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/EventMessageData.h"
#include "game/data/tables/events/FestivalData.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/events/MailWordData.h"
#include "game/data/tables/events/ManagementEventData.h"
#include "game/data/tables/events/NewsData.h"
#include "game/data/tables/events/ReleaseEventData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/events/TodayEventData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/ContentMatchListData.h"
#include "game/data/tables/games/EnemySkillData.h"
#include "game/data/tables/games/GameFestData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/MethodMatchListData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/games/SaleTaskData.h"
#include "game/data/tables/people/AvatarTalkData.h"
#include "game/data/tables/people/FavoriteData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/data/tables/people/HistoryData.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/ProfileData.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/play/develop/Treasure.h"
#include "game/subforms/staff/SubFormHopeJoin.h"
#include "resources/ResCom.h"

namespace {

using testing::Contains;
using testing::IsEmpty;
using testing::IsSupersetOf;

// Decoding works in place on the loaded bytes and has to come before the inflater takes them,
// because the move hands the buffer over and leaves `pack` with nothing to decode. The name is
// given without its extension: "xls" loads "xls.dat".
JarInflater OpenPack(const std::string& name) {
  Bytes pack = engine::PackagedData::Load(name + ".dat").value();
  Encrypter::Decode(pack, Keys::Get("record"));
  return JarInflater(std::move(pack));
}

// Serves two purposes: it reads the lists of images and sprites for Pictures, and it gives
// ExpectWholeRows the number of lines against which a loaded table is counted.
Array<std::string> LinesOf(const JarInflater& pack, const std::string& file) {
  return StringUtil::LoadStringArray(pack, file, true).value();
}

/// Runs `check` for every row; a failure in it names the table and the row.
template <class Row, class Check>
void Each(const char* tableName, const Table<Row>& table, Check check) {
  // The trace lives for one turn of the loop, so a message carries its own row only. A failed
  // ASSERT inside `check` leaves just that call, and the rows after it are still checked.
  for (const Row* row : table) {
    SCOPED_TRACE(std::string(tableName) + " " + std::to_string(row->id_));
    check(*row);
  }
}

// `test` gets the row itself, not the pointer that the table holds. The result is an int so that
// it compares with Length() and with literals without a change of sign.
template <class Row, class Test>
int Count(const Table<Row>& table, Test test) {
  return static_cast<int>(std::ranges::count_if(table, [&](const Row* row) { return test(*row); }));
}

// An AssertionResult instead of a bool lets EXPECT_TRUE print the missing id. Find has to answer
// null for an id without a row.
template <class Row>
testing::AssertionResult Has(const Table<Row>& table, int id) {
  return table.Find(id) ? testing::AssertionSuccess() : testing::AssertionFailure() << "there is no row " << id;
}

/// For columns in which -1 stands for no row.
template <class Row>
testing::AssertionResult HasOrNone(const Table<Row>& table, int id) {
  return id == -1 ? testing::AssertionSuccess() : Has(table, id);
}

// Both ends belong to the range, so Between(-1, -1) accepts -1 and nothing else.
auto Between(int low, int high) { return testing::AllOf(testing::Ge(low), testing::Le(high)); }

/// The images and sprites that a packed set lists.
class Pictures {
 public:
  // The sub-set goes into the names of the lists, so ("event", "7") opens the pack "event" and
  // reads "img7.inf" and "seb7.inf". Without one the lists are "img.inf" and "seb.inf".
  explicit Pictures(const std::string& packName, const std::string& subSet = "")
      : pack_(OpenPack(packName)),
        images_(ResourceList::ByNumber(LinesOf(pack_, "img" + subSet + ".inf"))),
        sprites_(ResourceList::ByNumber(LinesOf(pack_, "seb" + subSet + ".inf"))) {}

  // Only the list is asked, so a true answer means that the number has an entry; the picture's own
  // file is not opened.
  bool HasImage(int number) const { return Lists(images_, number); }
  bool HasSprite(int number) const { return Lists(sprites_, number); }
  // Only whole cells count, as the division drops the rest: a sheet 100 wide has 5 columns of 18,
  // numbered 0 to 4. The size comes from the list entry, and `image` is used as an index
  // unchecked, so it must be a listed number.
  bool HasCell(int image, int width, int height, int column, int line) const {
    const ImageEntry sheet(images_[image]);
    return column >= 0 && line >= 0 && column < sheet.width / width && line < sheet.height / height;
  }
  /// Cells count in reading order.
  bool HasCell(int image, int width, int height, int cell) const {
    const int columns = ImageEntry(images_[image]).width / width;
    return HasCell(image, width, height, cell % columns, cell / columns);
  }
  // Follows the list entry to the sprite's file in the same pack and reads the number of frames
  // from there. The sprite must be listed, as its number is not checked first.
  int FramesOf(int sprite) const {
    return SebData::Read(pack_.GetData(SebEntry(sprites_[sprite]).file).value())->frames;
  }

 private:
  // Being within the length is not enough: an empty entry counts as a number without a picture.
  static bool Lists(const Array<std::string>& entries, int number) {
    return number >= 0 && number < entries.Length() && !entries[number].empty();
  }

  // Must stay declared above the two lists. Members are initialised in order of declaration, and
  // both lists are read from this pack.
  const JarInflater pack_;
  const Array<std::string> images_, sprites_;
};

/// Chooses a language, for packs and for text layout, while it lives.
class SpeakingHost : public FakeHost {
 public:
  // The old language is already kept in languageBefore_ at this point, since members are
  // initialised before the body of the constructor runs.
  explicit SpeakingHost(int language) { Choose(language); }
  // Config::LANGUAGE is shared by the whole program, so without this step the next test would
  // begin in the language of this one.
  ~SpeakingHost() override { Choose(languageBefore_); }

  // These answers follow Language, which Choose has set up, so the host and the program cannot
  // disagree about the language in use.
  bool Japanese() override { return Language::Japanese(); }
  std::string LanguageCode() override { return Language::GetLanguageCode(); }
  std::string LanguageFolder() override { return Japanese() ? "Japanese.lproj" : "English.lproj"; }

 private:
  // Init comes last, when the number is set and no stored choice is left for it to find. The
  // deleted preference is not put back when the host goes; only the number is.
  static void Choose(int language) {
    Config::LANGUAGE = language;
    PlayerPrefs::DeleteKey(Language::PREF_LANG_PACK);
    Language::Init();
  }

  // Read when the object is made, before Choose overwrites the setting.
  const int languageBefore_ = Config::LANGUAGE;
};

// The fixture is itself the DataManager, so tests reach tables such as eventData_ by their member
// names. The test parameter is the language. Each test gets a new fixture, so the pack is loaded
// afresh and no test sees rows that another has changed.
class ContentTest : public testing::TestWithParam<int>, protected DataManager {
 protected:
  // Runs after host_ and tables_ are made, although they are declared at the end of the class. The
  // language is therefore chosen and the pack open before the first row is read.
  ContentTest() { Load(tables_); }

  /// Every line has become a row, which lies where its id says.
  template <class Row>
  void ExpectWholeRows(const Table<Row>& table, const std::string& name) const {
    // Pointers are compared, not contents. If two rows share an id, the lookup can return only one
    // of them and the other fails.
    for (const Row* row : table) EXPECT_EQ(table[row->id_], row) << name << " " << row->id_;
    // Catches what the loop above cannot see: a line that never became a row. Ten lines and nine
    // rows fail here even if all nine lie in their places.
    EXPECT_EQ(std::ranges::distance(table), LinesOf(tables_, name + ".txt").Length()) << name;
  }

  /// The arguments of one command in all scripts of events.
  std::set<int> Commanded(int command) const {
    // A line of a script starts with its command, followed by its arguments, and only the first
    // argument is collected. The set merges repeats, so a row that many events name is checked
    // once. A command asked for here must have at least one argument.
    std::set<int> arguments;
    for (const EventData* event : eventData_) {
      for (const Array<int>& line : event->execScript_) {
        if (line[0] == command) arguments.insert(line[1]);
      }
    }
    return arguments;
  }

  /// The text, with `sample` for its placeholders, fits so many lines of so many full-width characters; in Japanese it
  /// also breaks them itself. It holds no unknown mark, and in English nothing that was left untranslated.
  static void ExpectFits(const std::string& text, double characters, int lines = 1, const std::string& sample = NAME) {
    // The patterns are static because building a regex is slow and this check runs for thousands
    // of texts at most once per call. Digits above 2 are no placeholders and would be reported
    // below as an unknown mark.
    static const std::regex PLACEHOLDER("<([0-2]|name|game|num|genre|content|method|staff|president)>");
    // The line break may be stored as the two characters backslash and n or as a real newline; the
    // raw string covers both.
    static const std::regex MARK("<br>|<pic=pic_icon_money>"), LINE_BREAK(R"(\\n|\n)");
    constexpr int FONT_SIZE = 12;
    // Placeholders are filled first, then both kinds of line break become <br>, so the checks
    // below deal with one form only.
    const std::string shown = std::regex_replace(std::regex_replace(text, PLACEHOLDER, sample), LINE_BREAK, "<br>");
    // Once the known marks are taken out, a remaining "<" or backslash belongs to something that
    // nothing here replaces. "<0><br>Hi" turns into "Sixteen Letters!Hi" and passes, while a
    // misspelt "<nmae>" keeps its bracket and fails.
    EXPECT_EQ(std::regex_replace(shown, MARK, "").find_first_of("<\\"), std::string::npos) << text;
    if (Language::English()) {
      // In UTF-8 every byte of a character beyond ASCII is 0x80 or more, so one such byte gives
      // away untranslated text. The parameter must be unsigned: a signed char would be negative
      // there and always pass.
      EXPECT_TRUE(std::ranges::all_of(text, [](unsigned char byte) { return byte < 0x80; })) << text;
    }
    TextLayout layout(false, false);
    layout.SetFontSize(FONT_SIZE);
    layout.SetLineSpace(0);
    // A full-width character is as wide as the font size, so 14 characters make 168 units. The
    // height stays unbounded, so that surplus lines show up in the measured height.
    layout.SetSize(static_cast<float>(characters * FONT_SIZE), TextLayout::UNBOUNDED);
    layout.SetText(shown);
    // With no space between lines the height is a plain multiple of the line height. Wrapping that
    // needs too many lines fails here; a piece that stays wider than the window fails in the next
    // check.
    EXPECT_LE(layout.GetHeight(), lines * layout.GetLineHeight()) << text;
    EXPECT_LE(layout.GetTextWidth(), characters * FONT_SIZE) << text;
    if (Language::English()) return;
    // The second pass takes away the width limit, so only the text's own breaks divide it. For 14
    // characters, an unbroken run of 15 may pass above by wrapping, but measures 180 against 168
    // here. Placeholders are left out, as the length of what fills them varies.
    layout.SetSize(TextLayout::UNBOUNDED, TextLayout::UNBOUNDED);
    layout.SetText(std::regex_replace(std::regex_replace(text, PLACEHOLDER, ""), LINE_BREAK, "<br>"));
    EXPECT_LE(layout.GetTextWidth(), characters * FONT_SIZE) << "breaks inside a word: " << text;
  }
  // An empty list passes; callers that need at least one text have to ask for it themselves, as
  // ExpectTalk does.
  static void ExpectEachFits(const Array<std::string>& texts, double characters, int lines = 1) {
    for (const std::string& text : texts) ExpectFits(text, characters, lines);
  }
  /// Pages of the talk window, which needs at least one.
  static void ExpectTalk(const Array<std::string>& pages) {
    // Neither an empty list nor an empty page is accepted. testing::Each is written in full
    // because this file has an Each of its own.
    EXPECT_THAT(pages, testing::AllOf(testing::Not(IsEmpty()), testing::Each(testing::Not(IsEmpty()))));
    ExpectEachFits(pages, 14, 4);
  }

  /// As wide as the longest names of most tables.
  static inline const std::string NAME = "Sixteen Letters!";
  // Must stay declared above tables_, so that the language is chosen before the pack is opened.
  SpeakingHost host_{GetParam()};
  const JarInflater tables_ = OpenPack("xls");
};

// Runs every TEST_P below once per language and ends the test names in the language, so a failure
// shows which pack it comes from.
INSTANTIATE_TEST_SUITE_P(Languages, ContentTest, testing::Values(Language::JAPANESE, Language::ENGLISH),
                         [](const auto& info) { return info.param == Language::JAPANESE ? "Japanese" : "English"; });

// The fixture has parsed the tables by now, so this only compares the result with the lines. The
// second argument is the file name without ".txt" and does not always match the member:
// gameFestData_ is read from "exhibition" and todayEventData_ from "today".
TEST_P(ContentTest, TheReadersTakeEveryFieldOfEveryTable) {
  ExpectWholeRows(talkData_, "talk");
  ExpectWholeRows(eventMessageData_, "message");
  ExpectWholeRows(newsData_, "news");
  ExpectWholeRows(eventData_, "event");
  ExpectWholeRows(itemData_, "item");
  ExpectWholeRows(staffData_, "staff");
  ExpectWholeRows(ideaData_, "idea");
  ExpectWholeRows(trophyData_, "trophy");
  ExpectWholeRows(scheduleData_, "schedule");
  ExpectWholeRows(loginBonusData_, "loginbonus");
  ExpectWholeRows(profileData_, "profile");
  ExpectWholeRows(historyData_, "history");
  ExpectWholeRows(avatarTalkData_, "avatartalk");
  ExpectWholeRows(avatarEventData_, "avatarevent");
  ExpectWholeRows(roomData_, "room");
  ExpectWholeRows(furnitureData_, "furniture");
  ExpectWholeRows(todayEventData_, "today");
  ExpectWholeRows(platformData_, "platform");
  ExpectWholeRows(areaData_, "area");
  ExpectWholeRows(enemySkillData_, "enemyskill");
  ExpectWholeRows(hardwareData_, "hardware");
  ExpectWholeRows(jobData_, "job");
  ExpectWholeRows(favoriteData_, "favourite");
  ExpectWholeRows(awardData_, "award");
  ExpectWholeRows(helperData_, "helper");
  ExpectWholeRows(managementData_, "management");
  ExpectWholeRows(prizeData_, "prize");
  ExpectWholeRows(companyData_, "company");
  ExpectWholeRows(gameFestData_, "exhibition");
  ExpectWholeRows(contentMatchListData_, "contentmatch");
  ExpectWholeRows(methodMatchListData_, "methodmatch");
  ExpectWholeRows(platformContentData_, "platformcontent");
  ExpectWholeRows(releaseEventData_, "releaseevent");
  ExpectWholeRows(installData_, "install");
  ExpectWholeRows(skillData_, "skill");
  ExpectWholeRows(downloadEventData_, "download");
  ExpectWholeRows(saleTaskData_, "saletask");
  ExpectWholeRows(rouletteData_, "roulette");
  ExpectWholeRows(mailData_, "mail");
  ExpectWholeRows(mailWordData_, "mailword");
  ExpectWholeRows(festivalData_, "festival");
  ExpectWholeRows(managementEventData_, "managementevent");
}

TEST_P(ContentTest, TheProgramFindsTheRowsThatItNames) {
  // Ids for which no row is demanded. Should one of them get a row later, the check still passes.
  const std::set<int> unnamedEvents{1, 5, 23, 25, 26, 202, 203};
  // The last id is included, and the loop takes all numbers up to it, so a new gap among the
  // events has to be added to the set above.
  for (int id = 0; id <= EventData::EV_FESTIVAL_PLATFORM_SELECT; ++id) {
    EXPECT_TRUE(unnamedEvents.contains(id) || eventData_.Find(id)) << "event " << id;
  }
  EXPECT_TRUE(Has(eventData_, EventData::EV_ADD_MENU_PUBLISH_GAME));
  EXPECT_TRUE(Has(eventData_, EventData::EV_ADD_MENU_HELPER));
  for (const int id : {EventMessageData::ID_GET_MONEY, EventMessageData::ID_GET_COIN, EventMessageData::ID_GET_ITEM,
                       EventMessageData::ID_GET_MEETING_POINT, EventMessageData::ID_GET_MEETING_POINT_PLUS}) {
    // Without the placeholder the message would have no spot for the amount or the name that it
    // announces.
    EXPECT_THAT(eventMessageData_[id]->text_, testing::HasSubstr("<0>"));
  }
  EXPECT_EQ(scheduleData_[ScheduleData::RESERVE_SCHEDULE_ID]->cost_, 0);
  // Levels start at 0, so there is one row more than the highest level.
  EXPECT_EQ(saleTaskData_.Length(), SaleTaskData::MAX_LEVEL + 1);
  // These counts are exact. A table that gains or loses a row fails here until the number follows.
  EXPECT_EQ(platformData_.Length(), 12);
  EXPECT_EQ(profileData_.Length(), 16);
  EXPECT_EQ(areaData_.Length(), 6);
}

TEST_P(ContentTest, EventsNameRowsThatExist) {
  // Generic, because each table has its own row type. The command is added to the message, since
  // the missing id alone would not tell which kind of script line named it.
  const auto expectRows = [&](int command, const auto& table) {
    for (const int id : Commanded(command)) EXPECT_TRUE(Has(table, id)) << "command " << command;
  };
  expectRows(EventData::SCR_TALK, talkData_);
  expectRows(EventData::SCR_NEWS, newsData_);
  expectRows(EventData::SCR_EV_MSG, eventMessageData_);
  // The argument of this command is a message, not a row of the award table, despite its name.
  expectRows(EventData::SCR_GET_AWARD, eventMessageData_);
  expectRows(EventData::SCR_GET_ITEM, itemData_);
  expectRows(EventData::SCR_NEW_PLATFORM, platformData_);
  expectRows(EventData::SCR_PRIZE_FIND, prizeData_);
  expectRows(EventData::SCR_GAME_AWARD_FIND, awardData_);
  for (const int id : Commanded(EventData::SCR_TALK)) {
    EXPECT_NE(talkData_[id]->charIndex_, TalkData::TYPE_HELPER) << "no event knows the helper of talk " << id;
    // Sizes are in bytes. Three or fewer hold three Latin letters or a single kana, which counts
    // as a filler and not as a talk.
    EXPECT_GT(talkData_[id]->strDat_[0].size(), 3u) << "talk " << id << " is a free row";
  }
}

TEST_P(ContentTest, EventsThatStartByThemselvesOrInEveryFrameRunOnce) {
  // These ids are listed by hand because the rule must hold for them even when their row has no
  // terms from which it could be seen.
  const std::set<int> startedInEveryFrame{EventData::EV_FIRST_SHOP_MENU_SELECT, EventData::EV_FIRST_GAME_FEST_HELPER,
                                          EventData::EV_FIRST_STAMINA_EMPTY, EventData::EV_FIRST_MONEY_UNDER,
                                          EventData::EV_FIRST_COIN_UNDER};
  Each("event", eventData_, [&](const EventData& event) {
    // An event whose terms stay true would otherwise start again and again.
    if (!event.termScript_.empty() || startedInEveryFrame.contains(event.id_)) {
      EXPECT_TRUE(event.oneLimit_);
    }
    for (const Array<int>& term : event.termScript_) {
      EXPECT_THAT(term[0], Between(EventData::TERM_DL, EventData::TERM_GAMES_NUM));
      // A term is its kind followed by two values for kinds up to TERM_RANK and by one value for
      // the later ones. The check leans on the order of the constants, so a new kind must go on
      // the right side of TERM_RANK.
      EXPECT_EQ(term.Length(), term[0] <= EventData::TERM_RANK ? 3 : 2);
      EXPECT_TRUE(term[0] != EventData::TERM_EVENT || eventData_.Find(term[1]));
    }
  });
}

// The reverse of the test before: with the limit set, a second tap would get no answer.
TEST_P(ContentTest, EventsThatAnswerATapRunEachTime) {
  for (const int id : {EventData::EV_MEETING_POINT_EXPLAIN, EventData::EV_GIFT_BOARD_TOUCH}) {
    EXPECT_FALSE(eventData_[id]->oneLimit_) << id;
  }
}

TEST_P(ContentTest, EverythingIsKnownFromTheStartOrRevealed) {
  // A row passes if it carries an initial flag or if some event's script names its id under
  // `command`. Whether that event can ever start is not looked at here.
  const auto expectKnown = [&](const char* name, const auto& table, int initialFlags, int command) {
    const std::set<int> revealed = Commanded(command);
    Each(name, table, [&](const BaseData& row) { EXPECT_TRUE(row.Check(initialFlags) || revealed.contains(row.id_)); });
  };
  expectKnown("prize", prizeData_, PrizeData::FLAG_INITIAL, EventData::SCR_PRIZE_FIND);
  expectKnown("award", awardData_, AwardData::FLAG_INITIAL, EventData::SCR_GAME_AWARD_FIND);
  expectKnown("platform", platformData_, PlatformData::FLAG_INITIAL | PlatformData::FLAG_MY_COMPANY,
              EventData::SCR_NEW_PLATFORM);
  // Some event has to add each of these ten entries; entries beyond them do no harm.
  EXPECT_THAT(Commanded(EventData::SCR_ADD_MENU), IsSupersetOf({0, 1, 2, 3, 4, 5, 6, 7, 8, 9}));
  Each("trophy", trophyData_, [&](const TrophyData& trophy) {
    // A trophy has to be among the terms of at least one prize, or winning it would bring nothing.
    EXPECT_GT(Count(prizeData_, [&](const PrizeData& prize) { return std::ranges::count(prize.terms_, trophy.id_); }),
              0);
  });

  // These screens have no other way in.
  constexpr int AWARD_ENTRIES = 102, PLAY_POINTS = 76;
  // The screen has to be opened by the last line of the script. The event must exist and have a
  // script, as neither is checked here.
  const auto lastLine = [&](int event) { return eventData_[event]->execScript_.back(); };
  // The first two events are compared as a whole line, command and form number together; for the
  // other two only the command matters.
  EXPECT_EQ(lastLine(EventData::EV_AWARDS_ENTRY), (Array<int>{EventData::SCR_SUB_FORM, AWARD_ENTRIES}));
  EXPECT_EQ(lastLine(EventData::EV_PLAY_POINT_PER_10_GAMES), (Array<int>{EventData::SCR_SUB_FORM, PLAY_POINTS}));
  EXPECT_EQ(lastLine(EventData::EV_AWARDS_NO_ENTRY)[0], EventData::SCR_GAME_AWARD_SELECT);
  EXPECT_EQ(lastLine(EventData::EV_GAME_AWARDS_END)[0], EventData::SCR_GAME_AWARD_SELECT);
}

TEST_P(ContentTest, APrizeIsAnnouncedAsWhatItIs) {
  constexpr int FIRST_ANNOUNCEMENT = 376;  // a talk for each type of prize
  Each("event", eventData_, [&](const EventData& event) {
    for (const Array<int>& line : event.execScript_) {
      if (line[0] != EventData::SCR_PRIZE_FIND) continue;
      // The talks lie in the order of the prize types, so type 2 is announced by talk 378.
      // Inserting a talk among them would shift every announcement after it.
      const int announcement = FIRST_ANNOUNCEMENT + prizeData_[line[1]]->type_;
      // The talk may stand before or after the prize in the same script, but its line must be
      // exactly these two numbers.
      EXPECT_THAT(event.execScript_, Contains(Array<int>{EventData::SCR_TALK, announcement}));
    }
  });
}

TEST_P(ContentTest, PeopleNameRowsThatExist) {
  Each("staff", staffData_, [&](const StaffData& staff) {
    EXPECT_TRUE(Has(jobData_, staff.jobId_));
    EXPECT_TRUE(Has(favoriteData_, staff.favorite_));
    EXPECT_TRUE(Has(favoriteData_, staff.hobby_));
    EXPECT_TRUE(Has(skillData_, staff.skill_));
    // The staff table counts areas from 1 and uses 0 for none, while the area rows start at 0.
    // Area 3 is row 2, and 0 becomes the -1 that HasOrNone lets through.
    EXPECT_TRUE(HasOrNone(areaData_, staff.area_ - 1));
  });
  Each("favourite", favoriteData_, [&](const FavoriteData& favourite) {
    for (const int item : favourite.fitItem_) EXPECT_TRUE(Has(itemData_, item));
  });
  Each("helper", helperData_, [&](const HelperData& helper) {
    EXPECT_TRUE(HasOrNone(staffData_, helper.img_));
    // The three talks must belong to whoever appears: the president if the helper carries his
    // flag, else the helper.
    const int speaker = helper.Check(HelperData::FLAG_PRESIDENT) ? TalkData::TYPE_PRESIDENT : TalkData::TYPE_HELPER;
    for (const int talk : {helper.helloTalk_, helper.execTalk_, helper.goodbyeTalk_}) {
      EXPECT_EQ(talkData_[talk]->charIndex_, speaker);
    }
  });
  Each("company", companyData_, [&](const CompanyData& company) {
    EXPECT_TRUE(Has(platformData_, company.platformId_));
    EXPECT_THAT(company.gameTitleList_, testing::Not(IsEmpty()));
    // The nesting is level, then wanted person, then that person's numbers, of which the first is
    // a row of staff. A level asks for three people at most, and only for people who can be
    // recruited; one that asks for nobody passes.
    for (const Array<Array<int>>& level : company.requireStaffs_) {
      EXPECT_LE(level.Length(), 3);
      for (const Array<int>& wanted : level) EXPECT_TRUE(staffData_[wanted[0]]->Check(StaffData::FLAG_RECRUIT));
    }
  });
}

TEST_P(ContentTest, GamesNameRowsThatExist) {
  Each("idea", ideaData_, [&](const IdeaData& idea) { EXPECT_TRUE(HasOrNone(itemData_, idea.ideaPiece_)); });
  Each("platform", platformData_, [&](const PlatformData& platform) {
    EXPECT_TRUE(Has(hardwareData_, platform.hardwareRank_));
    EXPECT_TRUE(Has(staffData_, platform.managerChara_));
    // The platform of the player's own company is the only kind that may lack an event.
    EXPECT_TRUE(platform.Check(PlatformData::FLAG_MY_COMPANY) || eventData_.Find(platform.event_));
  });
  Each("award", awardData_, [&](const AwardData& award) {
    // -1 stands for no preferred genre. Any other value has to be a genre, not just some idea.
    EXPECT_TRUE(award.reviewGenre_ == -1 || ideaData_[award.reviewGenre_]->type_ == IdeaData::TYPE_GENRE);
    // The two events split the work: the first plays once, the other has to be repeatable for
    // every later time.
    EXPECT_TRUE(eventData_[award.event_[AwardData::EVENT_FIRST]]->oneLimit_);
    EXPECT_FALSE(eventData_[award.event_[AwardData::EVENT_EVERY]]->oneLimit_);
    // An award with FLAG_HIJACK needs one of the surprises 0 to 2; all others must hold exactly
    // -1.
    EXPECT_THAT(award.surpriseEventId_, award.Check(AwardData::FLAG_HIJACK) ? Between(0, 2) : Between(-1, -1));
  });
  Each("releaseevent", releaseEventData_, [&](const auto& event) { EXPECT_TRUE(Has(eventData_, event.execEvent_)); });
  Each("festival", festivalData_, [&](const auto& festival) {
    EXPECT_TRUE(Has(platformData_, festival.platformId_));
    // The whole list of terms is compared, so a row that has further terms beside the day does not
    // count as the announcement.
    const Array<Array<int>> day{{TodayEventData::TERM_DAY, festival.day_}};
    // Exactly one: a festival without an announcement fails, and so does one announced twice.
    EXPECT_EQ(std::ranges::count(todayEventData_, day, &TodayEventData::terms_), 1) << "is announced";
  });
}

TEST_P(ContentTest, SkillsAndHelpersPromiseWhatABattleCanGive) {
  const std::set<int> rankedBoxes{Treasure::TYPE_MONEY, Treasure::TYPE_ITEM, Treasure::TYPE_MEETING_POINT};
  Each("skill", skillData_, [&](const SkillData& skill) {
    const Array<int>& rankUps = skill.effects_[SkillData::EFFECT_TREASURE_RANK];
    // The index is the type of the treasure box and the value its gain in rank. A gain for a type
    // outside the set would promise something that the box cannot give.
    for (int type = 0; type < rankUps.Length(); ++type) EXPECT_TRUE(rankUps[type] == 0 || rankedBoxes.contains(type));
  });
  const std::set<int> againstIdeas{
      HelperData::EFFECT_TYPE_TREASURE_GET,      HelperData::EFFECT_TYPE_LIKE_AND_DISLIKE_UP,
      HelperData::EFFECT_TYPE_TREASURE_ITEM_GET, HelperData::EFFECT_TYPE_TREASURE_MONEY_GET,
      HelperData::EFFECT_TYPE_ENEMY_HP_UP,       HelperData::EFFECT_TYPE_DAMAGE_REDUCTION};
  Each("helper", helperData_, [&](const HelperData& helper) {
    // A helper with one of these effects has to be flagged as unavailable. The rule runs one way
    // only: a flagged helper may have any other effect.
    EXPECT_TRUE(!againstIdeas.contains(helper.effectType_) || helper.Check(HelperData::FLAG_DEBUG_UNAVAILABLE));
  });
}

TEST_P(ContentTest, RewardsAndPricesNameRowsThatExist) {
  Each("item", itemData_, [&](const ItemData& item) {
    // Reads as "if it is of this kind, the row must exist": the first half lets all other kinds
    // through. The same form returns in the checks below.
    EXPECT_TRUE(item.effectType_ != ItemData::EFFECT_TYPE_SKILL_CHANGE || skillData_.Find(item.effectValue_));
  });
  Each("prize", prizeData_, [&](const PrizeData& prize) {
    // The order is that of the prize types: 0 staff, 1 idea, 2 item, 3 furniture. With 40 items a
    // prize of type 2 may name 0 to 39. A new type needs its table added at the end, as type_ is
    // used as an index.
    const Array<int> rows{staffData_.Length(), ideaData_.Length(), itemData_.Length(), furnitureData_.Length()};
    EXPECT_THAT(prize.prizeId_, Between(0, rows[prize.type_] - 1));
    for (const int trophy : prize.terms_) EXPECT_TRUE(Has(trophyData_, trophy));
  });
  Each("trophy", trophyData_, [&](const TrophyData& trophy) {
    // The meaning of the value depends on the kind: a genre for one, an award for another. Kinds
    // not named below are not checked.
    const int kind = trophy.termScript_[0], value = trophy.termScript_[1];
    EXPECT_TRUE(kind != TrophyData::TERM_GENRE_RANKING || ideaData_[value]->type_ == IdeaData::TYPE_GENRE);
    EXPECT_TRUE(kind != TrophyData::TERM_GAME_AWARDS || awardData_.Find(value));
  });
  Each("roulette", rouletteData_, [&](const RouletteData& box) {
    EXPECT_TRUE(box.type_ != RouletteData::TYPE_GENRE_IDEA || ideaData_[box.prize_]->type_ == IdeaData::TYPE_GENRE);
    EXPECT_TRUE(box.type_ != RouletteData::TYPE_HELPER || helperData_.Find(box.prize_));
    EXPECT_TRUE(box.type_ != RouletteData::TYPE_ITEM || itemData_.Find(box.prize_));
  });
  Each("mail", mailData_, [&](const MailData& mail) {
    for (const Array<int>& present : mail.present_) {
      EXPECT_TRUE(present[0] != MailData::PRESENT_ITEM || itemData_.Find(present[1]));
    }
    for (const Array<int>& term : mail.termScript_) {
      // The first number is the kind of term, and the length further down includes it: 4 for a
      // genre, 3 for a count of logins, 2 for the rest.
      EXPECT_THAT(term[0], Between(MailData::TERM_RANK, MailData::TERM_DOWNLOADS));
      EXPECT_NE(term[0], MailData::TERM_REVIEW) << "no letter can wait for it";
      EXPECT_EQ(term.Length(), term[0] == MailData::TERM_GENRE ? 4 : term[0] == MailData::TERM_LOGIN_COUNT ? 3 : 2);
    }
    EXPECT_TRUE(mail.IsNonePresent() || mail.count_ == 1) << "the present can be taken once";
    const bool isNoticeWithTerms = mail.type_ == MailData::TYPE_NOTICE && !mail.termScript_.empty();
    // The comparison works in both directions: a notice with terms must have the flags, and no
    // other mail may have them.
    EXPECT_EQ(mail.Check(MailData::FLAG_A | MailData::FLAG_B), isNoticeWithTerms);
  });
  const auto expectItems = [&](const auto& row) {
    // The two lists run side by side, entry by entry, so a difference in length would leave an
    // item without its limits. -1 marks an unused place.
    EXPECT_EQ(row.requireItems_.Length(), row.requireItemMinMaxNum_.Length());
    for (const int item : row.requireItems_) EXPECT_TRUE(HasOrNone(itemData_, item));
  };
  Each("management", managementData_, expectItems);
  Each("area", areaData_, expectItems);
}

TEST_P(ContentTest, EveryQuestionToTheBossIsAskedAndHasItsReplies) {
  // Both sets are filled while the events are walked and judged only afterwards, when all
  // questions asked anywhere are known.
  std::set<int> basics, asked;
  Each("avatarevent", avatarEventData_, [&](const AvatarEventData& event) {
    EXPECT_THAT(event.termScript_, testing::Not(IsEmpty()));
    for (const Array<int>& line : event.execScript_) {
      EXPECT_TRUE(line[0] != AvatarEventData::SCR_TALK || talkData_.Find(line[1]));
      if (line[0] == AvatarEventData::SCR_QUESTION) basics.insert(line[1]);
      if (line[0] == AvatarEventData::SCR_HISTORY_QUESTION) asked.insert(line[1]);
      if (line[0] != AvatarEventData::SCR_PROFILE_QUESTION) continue;
      // One number carries two ids, the question above and the profile below 256. 1283 is 5 * 256
      // + 3: question 5 about profile 3. The next line makes sure that the question agrees.
      asked.insert(line[1] / 256);
      EXPECT_EQ(historyData_[line[1] / 256]->profileId_, line[1] % 256);
    }
  });
  // A set is sorted, so this asks for exactly these four questions and no fifth.
  EXPECT_THAT(basics, testing::ElementsAre(0, 1, 2, 3));
  Each("history", historyData_, [&](const HistoryData& question) {
    EXPECT_THAT(asked, Contains(question.id_));
    EXPECT_THAT(question.choices_.Length(), Between(2, 4));
    // One talk for each choice and one more: three choices need four talks.
    EXPECT_EQ(question.talkList_.Length(), question.choices_.Length() + 1);
    for (const int talk : question.talkList_) EXPECT_LE(talkData_[talk]->charIndex_, TalkData::TYPE_PRESIDENT);
    // A question that belongs to no profile has to lead to an event instead; ageInputTalk_ is
    // looked up among the events, not the talks.
    EXPECT_TRUE(question.profileId_ == -1 ? Has(eventData_, question.ageInputTalk_)
                                          : Has(profileData_, question.profileId_));
  });
  Each("avatartalk", avatarTalkData_, [&](const AvatarTalkData& topic) {
    // Exactly one question per topic, so that the answer the topic speaks about has a single
    // source.
    EXPECT_EQ(Count(historyData_, [&](const auto& question) { return question.profileId_ == topic.profileType_; }), 1);
  });
  // There may be more texts than choices, but no choice may go without one.
  Each("profile", profileData_, [](const auto& item) { EXPECT_GE(item.texts.Length(), item.choices_.Length()); });
}

// Many draws repeat until a row qualifies.
TEST_P(ContentTest, EveryDrawFindsARow) {
  for (int rank = 1; rank <= IdeaData::RANK_MAX; ++rank) {
    for (const int type : {IdeaData::TYPE_GENRE, IdeaData::TYPE_CONTENT, IdeaData::TYPE_METHOD}) {
      // One row has to meet all three conditions. A rank that has genres and, in other rows,
      // meeting ideas of other types still fails.
      const auto fits = [&](const IdeaData& idea) {
        return idea.rank_ == rank && idea.type_ == type && idea.Check(IdeaData::FLAG_MEETING);
      };
      EXPECT_GT(Count(ideaData_, fits), 0) << "ideas of type " << type << " and rank " << rank;
    }
    // Each flag is a draw of its own, so each needs an item at every rank; one item may serve
    // several flags.
    for (const int flag : {ItemData::FLAG_AWARDS, ItemData::FLAG_GAMEFEST, ItemData::FLAG_MEETING_RARE,
                           ItemData::FLAG_MEETING_SKILL, ItemData::FLAG_MEETING_EVOLUTION}) {
      EXPECT_GT(Count(itemData_, [&](const ItemData& item) { return item.rank_ == rank && item.Check(flag); }), 0)
          << "items with flag " << flag << " of rank " << rank;
    }
  }
  Each("idea", ideaData_, [&](const IdeaData& idea) {
    // Each idea's group needs at least two blows, so a group with a single one fails.
    EXPECT_GE(Count(enemySkillData_, [&](const EnemySkillData& blow) { return blow.group_ == idea.skillGroup_; }), 2);
    EXPECT_TRUE(idea.type_ == IdeaData::TYPE_METHOD || !idea.randomNameList_.empty());
    EXPECT_TRUE(idea.type_ != IdeaData::TYPE_GENRE || !idea.genreModifier_.empty());
  });
  for (int level = 1; level <= 7; ++level) {
    // Boxes with a genre idea are left out of the count. A level with four other boxes and three
    // genre ideas fails, although it has seven in all.
    const auto stays = [&](const auto& box) { return box.rareLevel_ == level && box.type_ != box.TYPE_GENRE_IDEA; };
    EXPECT_GE(Count(rouletteData_, stays), 5) << "roulette level " << level;
  }
  EXPECT_GT(Count(helperData_, [](const HelperData& helper) { return helper.rate_ > 0; }), 0);
  EXPECT_GT(Count(staffData_, [](const StaffData& staff) { return staff.extraRate_ == 100; }), 0);
  // Such an event qualifies at both ends of the range tried, 1 and 999, and waits for no
  // mannerism, so the draw has something to fall back on.
  const auto alwaysInTheDraw = [](const ReleaseEventData& event) {
    return event.type_ == event.TYPE_GOOD_EVENT && event.mannerismCount_ == 0 && event.GetHitRate(1) > 0 &&
           event.GetHitRate(999) > 0;
  };
  EXPECT_GT(Count(releaseEventData_, alwaysInTheDraw), 0);
}

TEST_P(ContentTest, EveryContentAndMethodHasAGradeForEveryGenre) {
  const int genres = Count(ideaData_, [](const IdeaData& idea) { return idea.type_ == IdeaData::TYPE_GENRE; });
  Each("idea", ideaData_, [&](const IdeaData& idea) {
    // Genres must fill the ids from 0 without a gap. With 30 genres, 29 has to be one and 30 must
    // not, which lets a genre's id serve as its place in a list of grades.
    EXPECT_EQ(idea.type_ == IdeaData::TYPE_GENRE, idea.id_ < genres);
    // The bool on the right counts as 1 or 0: a content has exactly one row of grades, any other
    // idea none.
    EXPECT_EQ(Count(contentMatchListData_, [&](const auto& match) { return match.contentId_ == idea.id_; }),
              idea.type_ == IdeaData::TYPE_CONTENT);
    EXPECT_EQ(Count(methodMatchListData_, [&](const auto& match) { return match.methodId_ == idea.id_; }),
              idea.type_ == IdeaData::TYPE_METHOD);
  });
  const auto expectGrades = [&](const auto& match) {
    EXPECT_EQ(match.list_.Length(), genres);
    EXPECT_THAT(match.list_, testing::Each(Between(0, 6)));
  };
  Each("contentmatch", contentMatchListData_, expectGrades);
  Each("methodmatch", methodMatchListData_, expectGrades);
}

TEST_P(ContentTest, EveryJobEvolvesWithThreeItemsOfItsTier) {
  // The length matters too, as it limits a job to three evolutions.
  const std::array HIGHEST_ITEM_RANK{2, 4, 5};  // by tier
  Each("job", jobData_, [&](const JobData& first) {
    // Only a job into which no other evolves starts a chain. The later ones are reached from it,
    // and judging them alone would give them the wrong tier.
    if (Count(jobData_, [&](const JobData& job) { return job.evolutionJob_ == first.id_; }) > 0) return;
    std::size_t tier = 0;
    // Follows the links until -1, with `tier` counting the steps. The ASSERT guards the index into
    // the ranks and also ends the walk should a chain run in a circle.
    for (const JobData* job = &first; job->evolutionJob_ != -1; job = jobData_[job->evolutionJob_], ++tier) {
      ASSERT_LT(tier, HIGHEST_ITEM_RANK.size());
      EXPECT_EQ(jobData_[job->evolutionJob_]->jobGroup_, first.jobGroup_);
      // The set drops repeats, so naming one item twice does not make three.
      EXPECT_EQ(std::set(job->evolutionItems_.begin(), job->evolutionItems_.end()).size(), 3u);
      for (const int id : job->evolutionItems_) {
        EXPECT_TRUE(itemData_[id]->Check(ItemData::FLAG_MEETING_EVOLUTION)) << "item " << id;
        EXPECT_EQ(itemData_[id]->effectType_, ItemData::EFFECT_TYPE_EVOLUTION) << "item " << id;
        // The first evolution may ask for items up to rank 2, the second up to 4, the third up to
        // 5.
        EXPECT_LE(itemData_[id]->rank_, HIGHEST_ITEM_RANK[tier]) << "item " << id;
      }
    }
    // A job that starts a chain must have at least one evolution, so a job with no links either
    // way fails.
    EXPECT_GT(tier, 0u);
  });
}

TEST_P(ContentTest, ANewCompanyCanPayForItsFirstTitle) {
  // Written down here and not read from a table, so they have to follow the game if it changes its
  // start.
  constexpr int START_MONEY = 500, START_ITEM_PLACES = 10, STARTERS = 3;
  // The first flagged row is taken. The ASSERT after it is needed because everything below reads
  // through the pointer.
  const PlatformData* first = platformData_.FindIf([](auto* row) { return row->Check(PlatformData::FLAG_INITIAL); });
  ASSERT_NE(first, nullptr);
  const std::int64_t paidTitle = first->developCosts_[0][0], freeTitle = first->developCosts_[1][0];
  EXPECT_THAT(first->terms_, IsEmpty());
  // The price with a tenth on top, plus the paid title, may take half of the start money, 250. A
  // platform for 100 counts as 110 and leaves 140 for the title.
  EXPECT_LE(first->cost_ + first->cost_ / 10 + paidTitle, START_MONEY / 2);
  EXPECT_EQ(freeTitle, 0) << "an empty purse must not end the game";

  int items = 0;
  // Counts pieces, not kinds: three of one item take three places.
  for (const ItemData* item : itemData_) items += item->numInit_;
  EXPECT_LE(items, START_ITEM_PLACES);
  Each("staff", staffData_, [&](const StaffData& staff) {
    // If each candidate costs no more than a third of the limit, any three of them fit the first
    // room together, whichever the player picks.
    EXPECT_TRUE(!staff.Check(StaffData::FLAG_INIT_FIND) || STARTERS * staff.cost_ <= roomData_[0]->costMax_);
  });
}

TEST_P(ContentTest, EveryPictureExists) {
  // The pack "event" is opened twice, since each of its sub-sets has lists of its own.
  const Pictures human("human"), chip("chip"), com("com"), mail("mail"), fest("event", "7"), badges("event", "11");
  const JarInflater portraits = OpenPack("helper");
  // The first rank without a banner. With a lowest rank of 2 and 4 frames it would be 6, so ranks
  // up to 5 pass. Ranks below the lowest are not rejected.
  const int bannersEnd = SubFormHopeJoin::BANNER_RANK_MIN + com.FramesOf(RESCOM_SEB_STAFF_RANK_BANNER);
  Each("staff", staffData_, [&](const StaffData& staff) {
    EXPECT_TRUE(human.HasImage(staff.img_));
    EXPECT_LT(staff.rank_, bannersEnd);
  });
  Each("area", areaData_, [&](const AreaData& area) {
    for (const int image : area.charaImgIds_) EXPECT_TRUE(human.HasImage(image));
  });
  Each("helper", helperData_, [&](const HelperData& helper) {
    // A helper without img_ needs no portrait. The file is named after bigImg_, which is a number
    // of its own.
    EXPECT_TRUE(helper.img_ == -1 || portraits.Exist("helper" + std::to_string(helper.bigImg_) + ".png"));
  });
  Each("furniture", furnitureData_, [&](const FurnitureData& piece) {
    EXPECT_TRUE(chip.HasSprite(piece.seb_));
    // A second sprite may be missing only if it is marked as -1 and the piece does not carry the
    // flag that uses it.
    EXPECT_TRUE(chip.HasSprite(piece.subSeb_) || (piece.subSeb_ == -1 && !piece.Check(piece.FLAG_ANIME_USE)));
    EXPECT_TRUE(piece.img_ == -1 || chip.HasImage(piece.img_));
  });
  Each("room", roomData_, [&](const RoomData& room) {
    EXPECT_TRUE(chip.HasImage(room.wallImgId_) && chip.HasImage(room.doorImgId_));
    // The floor is held to a fixed range and not looked up in the pack, unlike the wall and the
    // door.
    EXPECT_THAT(room.floorImgId_, Between(0, 10));
  });
  Each("mail", mailData_, [&](const MailData& letter) {
    // charaImg_ has two meanings: in a fan letter it is a cell of sheet 9, in other mail a
    // speaker, who must be one of these.
    const std::set<int> speakersWithPortrait{0, 2, 4, 5, TalkData::TYPE_NUVRAKUN};
    EXPECT_TRUE(letter.type_ == MailData::TYPE_FAN_LETTER ? mail.HasCell(9, 18, 24, letter.charaImg_)
                                                          : speakersWithPortrait.contains(letter.charaImg_));
  });
  Each("exhibition", gameFestData_, [&](const GameFestData& stand) {
    EXPECT_TRUE(com.HasCell(152, stand.ICON_WIDTH, stand.ICON_HEIGHT, stand.rank_));
    for (const Array<int>& line : stand.guests_) {
      // -1 is a place where nobody stands.
      for (const int guest : line) EXPECT_TRUE(guest == -1 || fest.HasCell(4, 14, 24, guest));
    }
  });

  // Makes a check for rows with iconU_ and iconV_. The numbers are copied because the check
  // outlives this call; the pictures are only referred to and must live as long as the check is
  // used.
  const auto icon = [](const Pictures& set, int image, int size) {
    return [=, &set](const auto& row) { EXPECT_TRUE(set.HasCell(image, size, size, row.iconU_, row.iconV_)); };
  };
  // The sheet depends on the type of the row, so a check is made for each row. Tables with a
  // single sheet, further down, share one check.
  Each("idea", ideaData_,
       [&](const IdeaData& idea) { icon(com, IdeaData::ICON_IDEA_IMAGE_ID[idea.type_], IdeaData::ICON_WIDTH)(idea); });
  Each("item", itemData_,
       [&](const ItemData& item) { icon(com, ItemData::ICON_TEX_ID_LIST[item.type_], ItemData::ICON_WIDTH)(item); });
  Each("platform", platformData_, icon(com, 142, PlatformData::ICON_WIDTH));
  Each("platformcontent", platformContentData_, icon(com, 174, PlatformContentData::ICON_WIDTH));
  Each("management", managementData_, icon(com, 133, 18));
  Each("download", downloadEventData_, icon(badges, 0, 36));
  Each("trophy", trophyData_, [&](const auto& trophy) { EXPECT_TRUE(com.HasCell(20, 16, 16, trophy.icon_)); });
  Each("schedule", scheduleData_, [&](const auto& activity) { EXPECT_TRUE(com.HasCell(250, 28, 26, activity.icon_)); });
}

TEST_P(ContentTest, EverySoundExists) {
  // This list is read as it is, without the decoding that OpenPack does for the packs.
  const Bytes list = engine::PackagedData::Load("sound/snd.txt").value();
  const Array<std::string> lines = StringUtil::Split(std::string(list.begin(), list.end()), "\n");
  for (const std::string& file : ResourceList::ByNumber(lines)) {
    EXPECT_TRUE(engine::PackagedData::Exists("sound/" + file)) << "tools/sound/render.sh makes " << file;
  }
}

TEST_P(ContentTest, StoriesFitTheirWindows) {
  Each("talk", talkData_, [](const TalkData& talk) { ExpectTalk(talk.strDat_); });
  // The placeholders are filled with NAME, so messages about small amounts are measured at their
  // widest likely form.
  Each("message", eventMessageData_, [](const EventMessageData& message) { ExpectFits(message.text_, 16, 4); });
  Each("news", newsData_, [](const NewsData& news) {
    ExpectFits(news.headline_, 14);
    ExpectFits(news.text_, 12, 6);
  });
  Each("today", todayEventData_, [](const TodayEventData& today) { ExpectFits(today.text_, 20, 2); });
  for (const std::string& tip : helpTexts_) {
    // Title and text share one line, parted by a tab. Without a tab both calls get the whole line,
    // because npos + 1 wraps to 0, and a text of usual length then fails as a title.
    const std::size_t tab = tip.find('\t');
    ExpectFits(tip.substr(0, tab), 6);
    ExpectFits(tip.substr(tab + 1), 13.5, 4);
  }
  Each("download", downloadEventData_, [](const DownloadEventData& milestone) { ExpectFits(milestone.text_, 14); });
  Each("mail", mailData_, [](const MailData& mail) {
    ExpectFits(mail.name_, 6);
    ExpectFits(mail.subject_, 9.5);
    // English letters get the narrower limit, 156 units against 180.
    ExpectFits(mail.text_, Language::English() ? 13 : 15, 8);
  });
  Each("mailword", mailWordData_, [](const MailWordData& word) { ExpectFits(word.word_, 14); });
  Each("award", awardData_, [](const AwardData& award) {
    ExpectFits(award.name_, 10);
    ExpectEachFits({award.openingTalk_, award.endingTalk_}, 19, 2);
  });
}

TEST_P(ContentTest, TextsOfTheBossFit) {
  Each("schedule", scheduleData_, [](const ScheduleData& activity) {
    ExpectFits(activity.name_, 6.5);
    for (const Array<std::string>& comment : activity.talkTexts_) ExpectTalk(comment);
  });
  Each("profile", profileData_, [](const ProfileData& item) {
    ExpectFits(item.name_, 3.5);
    ExpectEachFits(item.choices_, 9);
    // The sample is four digits instead of a name of sixteen letters, which would make good
    // replies fail.
    for (const std::string& reply : item.texts) ExpectFits(reply, 14, 4, "2000");
  });
  Each("history", historyData_, [](const HistoryData& question) {
    // The braces turn the single question into a talk of one page, so it also must not be empty.
    ExpectTalk({question.question_});
    ExpectFits(question.caption_, 14);
    ExpectEachFits(question.choices_, 9);
    // The last choice is left out: with four choices only 0 to 2 are put into the sentence. The
    // parts are joined before measuring, since each could fit alone and the whole not.
    for (int i = 0; i < question.choices_.Length() - 1; ++i) {
      ExpectFits(question.firstWord_ + question.choices_[i] + question.endWord_, 13.5);
    }
  });
  Each("avatartalk", avatarTalkData_, [](const AvatarTalkData& topic) {
    ExpectFits(topic.name_, 12);
    ExpectTalk(topic.strDat_);
  });
}

TEST_P(ContentTest, NamesAndExplanationsFit) {
  // Returns the check itself, so one line per table is enough. The width is copied into it, as the
  // argument is gone by the time the check runs.
  const auto named = [](double characters) { return [=](const auto& row) { ExpectFits(row.name_, characters); }; };
  const auto explained = [](double nameCharacters, double characters, int lines) {
    return [=](const auto& row) {
      ExpectFits(row.name_, nameCharacters);
      ExpectFits(row.explain_, characters, lines);
    };
  };
  Each("area", areaData_, named(6));
  Each("company", companyData_, named(8));
  Each("enemyskill", enemySkillData_, named(8));
  Each("exhibition", gameFestData_, named(19));
  Each("favourite", favoriteData_, named(6));
  Each("hardware", hardwareData_, named(6));
  Each("job", jobData_, named(7));
  Each("loginbonus", loginBonusData_, named(12));
  Each("managementevent", managementEventData_, named(11));
  Each("prize", prizeData_, named(8));
  Each("releaseevent", releaseEventData_, named(9));
  Each("room", roomData_, named(8));
  Each("furniture", furnitureData_, explained(8, 14, 1));
  Each("helper", helperData_, explained(8, 18, 1));
  Each("item", itemData_, explained(8, 14, 2));
  Each("management", managementData_, explained(8, 14, 1));
  Each("platform", platformData_, explained(8, 14, 2));
  Each("platformcontent", platformContentData_, explained(8, 18, 1));
  Each("skill", skillData_, explained(8, 15, 4));
  // A second pass over the table: the row's name was held to 8 characters above, and the company's
  // own platform is held to 6 as well.
  Each("platform", platformData_, [](const PlatformData& platform) {
    // Else the dialog that changes it refuses it.
    if (platform.Check(platform.FLAG_MY_COMPANY)) ExpectFits(platform.GetOriginalName(), 6);
  });
  Each("company", companyData_, [](const CompanyData& company) { ExpectEachFits(company.gameTitleList_, 12); });
  Each("staff", staffData_, [](const StaffData& staff) {
    // Three characters for each half of the name; the halves are measured apart, never together.
    ExpectEachFits({staff.lastName_, staff.firstName_}, 3);
    ExpectEachFits({staff.employmentFukidashi_, staff.dismissalFukidashi_}, 8);
  });
  Each("idea", ideaData_, [](const IdeaData& idea) {
    // A genre has less room for its name than a content or a method: 72 units against 96.
    ExpectFits(idea.name_, idea.type_ == IdeaData::TYPE_GENRE ? 6 : 8);
    ExpectEachFits(idea.randomNameList_, 4);
    ExpectEachFits(idea.genreModifier_, 15);
  });
  Each("trophy", trophyData_, [](const TrophyData& trophy) {
    ExpectFits(trophy.name_, 11);
    ExpectFits(trophy.explain_, 15);
    // The placeholder is filled with a number of eight digits, so the line is measured with long
    // progress and not with a name.
    ExpectFits(trophy.progressText_, 18, 1, "99,999,999");
  });
}

}  // namespace

/*
 * Checks how the master tables are loaded, first from small archives built in memory and then from
 * the packed file beside the executable. Archive turns names and texts into the container that
 * JarInflater reads, and SmallTables supplies a sound set, of which the damage test spoils one
 * entry at a time. The balance test does the same with copies of its lines.
 */
#include <gtest/gtest.h>

#include <functional>
#include <map>

#include "framework/runtime/text/StringUtil.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/PackedTables.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/NewsData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/IdeaData.h"

namespace {

using Files = std::map<std::string, std::string>;

// Writes three ints, the names, the offsets, the sizes and one zero byte per file, then the block
// of texts. A map iterates in key order, so the separate loops stay in step and the nth offset and
// size belong to the nth name.
JarInflater Archive(const Files& files) {
  SaveWriter out;
  for (const auto& [name, text] : files) out.WriteString(text);
  const Bytes block = out.TakeBytes();

  for (const std::size_t number : {std::size_t{0}, block.size(), files.size()}) out.WriteInt(static_cast<int>(number));
  for (const auto& [name, text] : files) out.WriteString(name);
  int place = 0;
  // Each text takes four bytes more in the block than its own size. In SmallTables "empty" sorts
  // first at 0, so "event" starts at 4 and, being 39 bytes long, puts "help" at 47.
  for (const auto& [name, text] : files) out.WriteInt(std::exchange(place, place + 4 + static_cast<int>(text.size())));
  for (const auto& [name, text] : files) out.WriteInt(static_cast<int>(text.size()));
  out.WriteBytes(Bytes(static_cast<int>(files.size())));
  out.WriteBytes(block);
  return JarInflater(out.TakeBytes());
}

/// The first five tables.
Files SmallTables() {
  return {{"scr.inf", "talk\nempty\nnews\nevent\nhelp\n"},
          {"talk",
           "\xEF\xBB\xBF"
           "0\t17\t2\tHello\tBye\n"},
          {"empty", ""},
          {"news", "0\tFirst\ta\n\n1\tSecond\tb"},
          {"event", "5\t0\t0\t0\n2\t0\t0\t0\n0\t0\t0\t0\n2\t1\t0\t1\t2\t1\t10\n"},
          {"help", "a\tb\n"}};
}

TEST(DataManager, RowsFollowTheirLinesAndEventsTheirIds) {
  DataManager tables;
  tables.Load(Archive(SmallTables()));

  EXPECT_EQ(tables.talkData_[0]->strDat_, (Array<std::string>{"Hello", "Bye"}));
  EXPECT_EQ(tables.newsData_[1]->headline_, "Second");
  EXPECT_EQ(tables.helpTexts_, Array<std::string>{"a\tb"});

  Array<int> ids;
  // The lines come as 5, 2, 0, 2, yet the loop follows the ids and passes over the gaps.
  for (const EventData* event : tables.eventData_) ids.push_back(event->id_);
  EXPECT_EQ(ids, (Array<int>{0, 2, 5}));
  EXPECT_FALSE(tables.eventData_[2]->oneLimit_) << "the later line wins";
  EXPECT_EQ(tables.eventData_.Find(3), nullptr);
  EXPECT_THROW(tables.eventData_[3], IndexOutOfRangeException);
}

TEST(DataManager, AnyDamageFailsTheLoad) {
  constexpr std::pair<const char*, const char*> damages[] = {{"news", "x\ta\tb"},
                                                             {"news", "0\ta\tb\tunread"},
                                                             {"talk", "0\t17\t2\tHello"},
                                                             {"event", "-1\t0\t0\t0"},
                                                             {"scr.inf", "missing"}};
  for (const auto& [name, text] : damages) {
    Files files = SmallTables();
    files[name] = text;
    // Built outside the expectation, so that only an exception from Load can satisfy it.
    const JarInflater archive = Archive(files);
    EXPECT_THROW(DataManager().Load(archive), Exception) << name;
  }
}

TEST(DataManager, ReadsWhatThePackerWrites) {
  DataManager tables;
  tables.Load(PackedTables());
  // Without this an empty table would pass the loop below unchecked.
  ASSERT_GT(tables.ideaData_.Length(), 0);
  for (const IdeaData* idea : tables.ideaData_) {
    EXPECT_FALSE(idea->randomNameList_.empty()) << idea->name_;
    EXPECT_EQ(idea->price_.Length(), 2) << idea->name_;
  }
}

TEST(DataManager, ANumberOfTheBalanceWithoutItsRowFailsTheLoad) {
  using Lines = Array<std::string>;
  const Lines sound = StringUtil::LoadStringArray(PackedTables(), "balance.txt", true).value();
  int row = 0;
  BalanceNumber::Load(sound, row);
  EXPECT_GT(Balance::MEETING_COIN_NUM, 0);

  // In turn, a number loses its row, a row comes twice, a row has an unknown name, and a value is
  // no number.
  const std::function<void(Lines&)> damages[] = {
      [](Lines& lines) { lines.pop_back(); },
      [](Lines& lines) { lines.push_back(lines[0]); },
      [](Lines& lines) { lines.push_back("UNHEARD_OF\t1\t"); },
      [](Lines& lines) { lines[0] = lines[0].substr(0, lines[0].find('\t')) + "\tmany\t"; },
  };
  for (const auto& damage : damages) {
    Lines lines = sound;
    damage(lines);
    EXPECT_THROW(BalanceNumber::Load(lines, row), Exception);
  }
}

}  // namespace

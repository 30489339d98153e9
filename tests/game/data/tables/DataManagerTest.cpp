#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/resources/JarInflater.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/NewsData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/IdeaData.h"

namespace {

using Files = std::map<std::string, std::string>;

JarInflater Archive(const Files& files) {
  SaveWriter out;
  for (const auto& [name, text] : files) out.WriteString(text);
  const Bytes block = out.TakeBytes();

  for (const std::size_t number : {std::size_t{0}, block.size(), files.size()}) out.WriteInt(static_cast<int>(number));
  for (const auto& [name, text] : files) out.WriteString(name);
  int place = 0;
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
  for (const EventData* event : tables.eventData_) ids.push_back(event->id_);
  EXPECT_EQ(ids, (Array<int>{0, 2, 5}));
  EXPECT_FALSE(tables.eventData_[2]->oneLimit_) << "the later line wins";
  EXPECT_EQ(tables.eventData_.Find(3), nullptr);
  EXPECT_THROW(tables.eventData_[3], IndexOutOfRangeException);
}

TEST(DataManager, AnyDamageFailsTheLoad) {
  const Files damages{
      {"news", "x\ta\tb"}, {"talk", "0\t17\t2\tHello"}, {"event", "-1\t0\t0\t0"}, {"scr.inf", "missing"}};
  for (const auto& [name, text] : damages) {
    Files files = SmallTables();
    files[name] = text;
    const JarInflater archive = Archive(files);
    EXPECT_THROW(DataManager().Load(archive), Exception) << name;
  }
}

TEST(DataManager, ReadsWhatThePackerWrites) {
  std::ifstream file(std::filesystem::canonical("/proc/self/exe").parent_path() / "Data/xls.dat", std::ios::binary);
  Bytes pack(std::istreambuf_iterator<char>(file), {});
  Encrypter::Decode(pack, Keys::Get("record"));

  DataManager tables;
  tables.Load(JarInflater(std::move(pack)));
  ASSERT_GT(tables.ideaData_.Length(), 0);
  for (const IdeaData* idea : tables.ideaData_) {
    EXPECT_FALSE(idea->randomNameList_.empty()) << idea->name_;
    EXPECT_EQ(idea->price_.Length(), 2) << idea->name_;
  }
}

}  // namespace

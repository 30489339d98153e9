/*
 * Checks how parts of a save game are written and read back: a title on sale, a reinforcement job,
 * an outsourcing job and a meeting. A test fills an object inside a running game, then the
 * templates below turn it into bytes and reload it whole, cut short and with damaged numbers.
 * Loading finds companies and items in the running game again, so the robot must have started
 * first. Older save versions and a friend who has left are loaded as well.
 */
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/MakeRow.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/projects/Meeting.h"
#include "game/model/projects/Outsourcing.h"
#include "game/model/projects/Proposal.h"
#include "game/model/projects/Reinforce.h"
#include "game/screens/AppData.h"
#include "robot/GameTest.h"
#include "robot/Sales.h"

namespace {

using ProjectBlocksTest = GameTest;

DataManager& Tables() { return *DataManager::GetInstance(); }

// AtEnd catches a reader that stops early and leaves bytes behind. DeserializeFinal is a second
// pass that runs after the main read, for block types that have one.
template <class Block>
Ref<Block> Loaded(std::span<const std::uint8_t> bytes, int version = AppData::LAST_SAVEDATA_VERSION) {
  SaveReader in(bytes, version);
  const Ref<Block> block = New<Block>();
  block->Deserialize(in);
  EXPECT_TRUE(in.AtEnd());
  if constexpr (requires { block->DeserializeFinal(); }) block->DeserializeFinal();
  return block;
}

template <class Block>
void ExpectOnlyTheWholeBlockLoads(const Block& block) {
  const Bytes bytes = BytesOf(block);
  EXPECT_EQ(BytesOf(*Loaded<Block>(bytes)), bytes);
  // Stops one byte short of the full size: for a block of 100 bytes the lengths 0 to 99 must
  // throw.
  for (std::size_t length = 0; length < bytes.size(); ++length) {
    EXPECT_THROW(Loaded<Block>(std::span(bytes).first(length)), IOException) << "cut at " << length;
  }
}

template <class Block>
void ExpectWildIntsAreRefused(const Block& block, std::initializer_list<int> offsets) {
  for (const int offset : offsets) {
    Bytes bytes = BytesOf(block);
    // Numbers are stored high byte first, so this makes a small one at least 0x7F000000, or
    // 2130706432. The offset must therefore be the first byte of a number.
    bytes[offset] = 0x7F;
    EXPECT_THROW(Loaded<Block>(bytes), IOException) << "at " << offset;
  }
}

TEST_F(ProjectBlocksTest, ATitleOnSaleLoadsWholeOrNotAtAllAndFromOlderVersions) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<Proposal> title = ReleaseTitle(robot, Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH);
    title->StartSales();
    for (int tick = 0; tick < 333; ++tick) title->UpdateSales(), title->AdvanceTime(50);
    title->BoostDownloads(130);
    title->specialDevelopType_ = Proposal::SPECIAL_DEVELOP_TREASURE_FEVER;

    const Bytes bytes = BytesOf(*title);
    // Version 39 lacks the last 12 bytes, so fields stored there must fall back to defaults: the
    // special type reads -1 although it was set above.
    const Ref<Proposal> old = Loaded<Proposal>(std::span(bytes).first(bytes.size() - 12), 39);
    EXPECT_EQ(old->downloadRatio_, 130);
    EXPECT_EQ(old->quality_, 0);
    EXPECT_EQ(old->specialDevelopType_, -1);
    Bytes withFestRatio = bytes;
    withFestRatio.back() = 185;
    // The last number is a percentage folded into the ratio on loading: 130 * 185 / 100 gives 240,
    // rounded down.
    EXPECT_EQ(Loaded<Proposal>(withFestRatio)->downloadRatio_, 130 * 185 / 100);
    ExpectWildIntsAreRefused(*title, {0, 4, 8, 16, 25});  // hardware, idea count, genre, method, count of ranks

    title->lastGame_ = New<GameRecord>();
    ExpectOnlyTheWholeBlockLoads(*title);
  });
}

TEST_F(ProjectBlocksTest, AReinforcementTakesItsTimeByEffectAndRank) {
  Play([](Robot& robot) {
    robot.Start();
    const auto itemWith = [](int effect) {
      return Tables().itemData_.FindIf([&](const ItemData* item) { return item->reinforceEffect_ == effect; });
    };
    constexpr std::int64_t HOUR = 3600000;
    IdeaData* idea = Tables().ideaData_.FindIf([](const IdeaData* row) { return row->GetRank() == 1; });
    Reinforce job(2, idea, itemWith(ItemData::REINFORCE_EFFECT_RANK_UP));
    // One and a half hours is half way, so this job needs three; four hours must still read 100,
    // with no negative time remaining.
    job.elapsedTime_ = HOUR * 3 / 2;
    EXPECT_EQ(job.GetProgressRate(), 50);
    job.elapsedTime_ = HOUR * 4;
    EXPECT_EQ(job.GetProgressRate(), 100);
    EXPECT_EQ(job.GetRemainingTime(), 0);

    // The job works from the idea's present rank, so raising the row changes a job already under
    // way: it is complete with no time spent, yet its rate reads 0.
    idea->RankUp(4);
    job.elapsedTime_ = 0;
    EXPECT_TRUE(job.IsComplete());
    EXPECT_EQ(job.GetProgressRate(), 0);
    EXPECT_EQ(Reinforce::GetRequiredTime(itemWith(ItemData::REINFORCE_EFFECT_INFINITY), idea), 5 * HOUR);

    // The chance is in percent: -1 must never succeed and 100 must never fail. Alternating them
    // also shows that no earlier result sticks.
    for (int i = 0; i < 1000; ++i) {
      job.DecideSuccess(i % 2 == 0 ? -1 : 100);
      ASSERT_EQ(job.IsSuccess(), i % 2 == 1);
    }
    ExpectOnlyTheWholeBlockLoads(job);
    ExpectWildIntsAreRefused(job, {4, 8});
  });
}

TEST_F(ProjectBlocksTest, JobsAndMeetingsFindTheirFriendAgainAndDoWithoutALostOne) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    Array<Ref<FriendCompany>>& companies = AppData::GetInstance()->friendCompanyList_;
    const Ref<FriendCompany> company = companies[1];
    const Outsourcing job(company, Tables().itemData_[3]);
    Meeting meeting;
    meeting.type_ = Meeting::TYPE_SPECIAL;
    meeting.friendCompany_ = company;
    meeting.ideaPoints_ = {40, 50};
    meeting.ideaDataList_ = {Tables().ideaData_[5], Tables().ideaData_[2]};
    meeting.item_ = Tables().itemData_[4];
    meeting.helper_ = Tables().helperData_[1];

    ExpectOnlyTheWholeBlockLoads(job);
    ExpectOnlyTheWholeBlockLoads(meeting);
    ExpectWildIntsAreRefused(meeting, {0, 4, 8, 16, 28, 32});  // type, talent, recruit, two counts, idea
    const Bytes jobBytes = BytesOf(job), meetingBytes = BytesOf(meeting);
    // Compares references, so loading must find the listed company itself and not build an equal
    // one.
    EXPECT_EQ(Loaded<Outsourcing>(jobBytes)->company_, company);
    EXPECT_TRUE(Loaded<Outsourcing>(std::span(jobBytes).first(jobBytes.size() - 4), 127)->company_);

    std::erase(companies, company);
    EXPECT_EQ(BytesOf(*Loaded<Outsourcing>(jobBytes)), jobBytes) << "a stranger who has moved on still does the job";
    EXPECT_EQ(Loaded<Meeting>(meetingBytes)->friendCompany_, nullptr);
    EXPECT_EQ(Loaded<Meeting>(meetingBytes)->item_, meeting.item_);
  });
}

}  // namespace

/*
 * Checks rows whose rules need a running game: its company, clock, staff or save. Each test starts
 * a company through the robot, sets up the state that matters directly in the tables or the
 * company, and then calls the row. Event scripts are lent to the first event's row and advanced
 * step by step with ExeEvent, whose result is the form to show, or none while the script waits.
 * The time tests set the company's clock themselves, so they don't depend on the real date.
 */
#include "MakeRow.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/games/SaleTaskData.h"
#include "game/model/company/DelayEvent.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/Sales.h"

namespace {

using RowsInGame = GameTest;

DataManager& Tables() { return *DataManager::GetInstance(); }

/// A run of this script, lent to the first event's row.
DelayEvent RunOf(const Array<Array<int>>& script) {
  // The run refers to the row by its id 0, so a second call also replaces the script under a run
  // made earlier. Use one run at a time.
  Tables().eventData_[0]->execScript_ = script;
  return DelayEvent(0, EventData::NO_SPEAKER, EventData::NO_SPEAKER, "");
}

TEST_F(RowsInGame, IdeaStocksBeyondAByteSurviveASave) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    const IdeaTable& ideas = Tables().ideaData_;
    // 127 is the most that a signed byte holds; the other three need the separate list of large
    // stocks.
    const Array<int> stocks{127, 128, 300, 999};
    AppData::GetInstance()->InitGameData();
    for (int id = 0; id < stocks.Length(); ++id) ideas[id]->Add(stocks[id]);
    Bytes bin = BytesOf(ideas);
    // Resets the game before reading, so that the stocks can come only from the bytes. It takes
    // bin by reference and therefore sees the changes made to it further down.
    const auto load = [&] {
      AppData::GetInstance()->InitGameData();
      SaveReader in(bin, AppData::LAST_SAVEDATA_VERSION);
      ideas.Deserialize(in);
    };

    load();
    for (int id = 0; id < stocks.Length(); ++id) EXPECT_EQ(ideas[id]->num_, stocks[id]);
    EXPECT_EQ(AppData::GetInstance()->ideaList_.Length(), stocks.Length());

    // An old save: no list of large stocks, and 200 in the first row's signed byte
    bin.resize(bin.size() - 4 - 3 * 6);
    // The cut above removed a count of 4 bytes and 6 bytes for each of the three large stocks.
    // Index 8 is the first byte of the first entry, after the table's count (2), the position (2)
    // and the length (4). As a signed byte 200 reads as -56, which the load must turn back.
    bin[8] = 200;
    load();
    EXPECT_EQ(ideas[0]->num_, 200);
  });
}

TEST_F(RowsInGame, OldProgressFitsThePresentTables) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    IdeaData* genre = Tables().ideaData_[0];
    // Saves a list with a single combination, as if the table had been shorter. After loading, the
    // last idea must count as not found instead of lying outside the list.
    genre->findCombi_ = {1};
    SaveReader shortCombinations(BytesOf(*genre), AppData::LAST_SAVEDATA_VERSION);
    genre->Deserialize(shortCombinations);
    EXPECT_TRUE(genre->CheckFindCombi(0));
    EXPECT_FALSE(genre->CheckFindCombi(Tables().ideaData_.Length() - 1));

    PlatformContentData* content = Tables().platformContentData_[0];
    // The second int is -2 when read as signed. The expected total is twice 2'147'483'647 less 2,
    // which no longer fits an int.
    SaveReader overflowed(Bytes{0, 0, 0, 0, 255, 255, 255, 254, 0, 0, 0, 1}, 19);
    AppData::GetInstance()->save_->lngs[AppData::SAVEL_TOTAL_USERS_NUM_0] = -1;
    content->Deserialize(overflowed);
    EXPECT_EQ(content->GetTotalUsersNum(), 4'294'967'292);
    EXPECT_TRUE(content->IsUnlocked());
  });
}

TEST_F(RowsInGame, EventTermsAndWaits) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    const Array<int> rankOne{EventData::TERM_RANK, 1, 1}, rankFive{EventData::TERM_RANK, 5, 1};
    const Array<int> unknown{EventData::TERM_YEAR, 0, 0};
    // An unknown term keeps the result reached before it, and that is false at the start. So it
    // passes after a met rank but fails the list when it comes first, and an empty list fails too.
    EXPECT_TRUE(EventData::CheckTerm({rankOne, unknown}));
    EXPECT_FALSE(EventData::CheckTerm({unknown, rankOne}));
    EXPECT_FALSE(EventData::CheckTerm({rankOne, rankFive}));
    EXPECT_FALSE(EventData::CheckTerm({}));

    DelayEvent run = RunOf({{EventData::SCR_DELAY, 10}, {EventData::SCR_EV_MSG, 4}});
    // Only the calls with true count as frames of the delay. Twenty calls are made here, but just
    // ten of them use it up, and the message comes with the next.
    for (int frame = 1; frame <= 10; ++frame) {
      EXPECT_FALSE(EventData::ExeEvent(run, true)) << frame;
      EXPECT_FALSE(EventData::ExeEvent(run, false)) << frame;
    }
    EXPECT_TRUE(EventData::ExeEvent(run, true));
  });
}

TEST_F(RowsInGame, AGiftThatDoesNotFitIsNotAnnouncedAsReceived) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    const ItemData* item = Tables().itemData_[0];
    const int held = item->num_;
    // Leaves room for exactly one more item, so the first of the two gifts fits and the second
    // doesn't.
    robot.Company().itemCapacity_ = robot.Company().GetItemStock() + 1;

    DelayEvent run = RunOf({{EventData::SCR_GET_ITEM, 0, 0, 7}, {EventData::SCR_GET_ITEM, 0, 1, 7}});
    EXPECT_EQ(EventData::ExeEvent(run, true)->type_, SubForm::TYPE_EVENT);
    // In place of a second announcement the script leads to the event for a full store, and the
    // stock stays at one more than before.
    EXPECT_EQ(EventData::ExeEvent(run, true)->type_, SubForm::TYPE_TALK);
    EXPECT_TRUE(Tables().eventData_[EventData::EV_NO_ITEM_CAPACITY]->IsExecuted());
    EXPECT_EQ(item->num_, held + 1);
  });
}

TEST_F(RowsInGame, AStaffTalkFindsItsSpeakerOnAnyFloorOrIsSkipped) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Player& company = robot.Company();
    // Empties the seats of a floor but keeps their number, since the entries become null and are
    // not removed.
    const auto emptyFloor = [&](int floor) { std::ranges::fill(company.GetRoom(floor)->staffs_, nullptr); };
    const TalkData* talk =
        Tables().talkData_.FindIf([](const TalkData* row) { return row->charIndex_ == TalkData::TYPE_STAFF; });
    const Array<Array<int>> script{{EventData::SCR_TALK, talk->id_}, {EventData::SCR_EV_MSG, 4}};

    // With nobody on the ground floor the speaker must be found on floor 1, which is why this test
    // starts with a grown company.
    emptyFloor(0);
    DelayEvent run = RunOf(script);
    EXPECT_EQ(EventData::ExeEvent(run, true)->type_, SubForm::TYPE_TALK);
    // The run was made with NO_SPEAKER, so the id in charIndex_ was put there when the talk was
    // carried out.
    EXPECT_EQ(company.GetStaffByUniqueId(run.charIndex_)->room_, company.GetRoom(1));

    for (int floor = 1; floor < company.GetRoomsNum(); ++floor) emptyFloor(floor);
    // The first run has already passed its talk, so a new one is needed. Without any staff the
    // talk is skipped and the same call goes on to the message.
    run = RunOf(script);
    EXPECT_EQ(EventData::ExeEvent(run, true)->type_, SubForm::TYPE_EVENT);
  });
}

TEST_F(RowsInGame, AnInstallBonusComesBackOnTheSameDayOfTheNextMonth) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    const auto at = [](int year, int month, int day, int hour) {
      // JCalendar counts its months from 0, hence month - 1.
      JCalendar calendar = AppData::GetCalendar(0);
      calendar.Set(year, month - 1, day, hour, 0, 0);
      return calendar.GetTimeInMillis();
    };
    // A day that the next month lacks becomes that month's last, the 28th or, in the leap year
    // 2028, the 29th. The hour is dropped: a bonus taken at 23:00 is back at midnight. The checks
    // stand one millisecond before that moment and right on it.
    const std::pair<std::int64_t, std::int64_t> takenAndBack[]{{at(2027, 1, 31, 10), at(2027, 2, 28, 0)},
                                                               {at(2028, 1, 31, 10), at(2028, 2, 29, 0)},
                                                               {at(2027, 12, 15, 23), at(2028, 1, 15, 0)}};
    for (const auto& [taken, back] : takenAndBack) {
      MailData mail;
      mail.presentGetTime_ = taken;
      robot.Company().currentTime_ = back - 1;
      EXPECT_TRUE(mail.IsGottenInstallBonus()) << taken;
      robot.Company().currentTime_ = back;
      EXPECT_FALSE(mail.IsGottenInstallBonus()) << taken;
    }
  });
}

TEST_F(RowsInGame, APlatformGainsUsersByTheHourAndLosesNoneToTheClock) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    PlatformData* platform = Tables().platformData_[2];
    platform->Find();
    const std::int64_t found = platform->findDate_;
    constexpr std::int64_t hour = 3'600'000;
    // A clock set back before the discovery gives no gain, one millisecond less than three hours
    // counts as two full hours, and a very long time stops at membersNum_.
    const std::pair<std::int64_t, std::int64_t> gains[]{
        {-1000 * hour, 0}, {3 * hour - 1, 2 * platform->usersNumBoostPerHour_}, {20'000 * hour, platform->membersNum_}};
    for (const auto& [elapsed, gain] : gains) {
      robot.Company().serverTime_ = found + elapsed;
      // The gain goes by the current time, which has to be brought up to date after serverTime_
      // changes.
      robot.Company().UpdateCurrentTime();
      EXPECT_EQ(platform->GetIncreasedPerHourUsersNum(), gain) << elapsed;
    }
  });
}

TEST_F(RowsInGame, ASaleTasksGaugeFillsLevelByLevel) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    Proposal& title = *EndSale(robot);
    // Overwrites the needs in every row, so the expected ratios don't hang on the packed numbers.
    // The rank's needs mirror the review's, because a lower rank is better: level 1 asks for a
    // review of 20 or a rank of 480.
    for (SaleTaskData* row : Tables().saleTaskData_) {
      row->values_[SaleTaskData::TYPE_REVIEW][SaleTaskData::TASK_VALUE] = 20 * row->level_;
      row->values_[SaleTaskData::TYPE_GENRE_RANK][SaleTaskData::TASK_VALUE] = 500 - 20 * row->level_;
    }
    // Halfway to the first need the gauge shows half of 25, cut to 12. One short of 400 it stands
    // at 95, and it is full only when the last need is met.
    for (const auto& [progress, ratio] : {std::pair{0, 0}, {10, 12}, {20, 25}, {50, 30}, {399, 95}, {400, 100}}) {
      title.review_ = progress;
      title.rank_ = 500 - progress;
      EXPECT_EQ(SaleTaskData::GetGaugeRatio(SaleTaskData::TYPE_REVIEW), ratio) << progress;
      EXPECT_EQ(SaleTaskData::GetGaugeRatio(SaleTaskData::TYPE_GENRE_RANK), ratio) << progress;
    }
  });
}

}  // namespace

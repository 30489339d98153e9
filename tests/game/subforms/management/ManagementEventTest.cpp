/*
 * Checks that the list of management events opens the event behind the chosen row, by tap and by
 * keys. It first puts the whole table out of season and finds that nothing opens, then frees three
 * events and looks for each one's name in its menu.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/ManagementEventData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

using ManagementEventTest = GameTest;

TEST_F(ManagementEventTest, TheListOpensTheChosenEventInSeason) {
  Play([](Robot& robot) {
    robot.Start();
    const auto& events = DataManager::GetInstance()->managementEventData_;
    for (ManagementEventData* event : events) {
      // Moves the term on from January to the first one that isn't in season now, so the test
      // doesn't depend on the date.
      for (event->term_ = ManagementEventData::TERM_JANUARY; event->TermIsOk();) ++event->term_;
    }
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_MANAGEMENT_EVENT_SELECT));
    for (const char* key : {"down", "return"}) robot.Press(key), robot.Step(3);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_MANAGEMENT_EVENT_SELECT) << "nothing is in season";
    robot.Leave();

    for (const int id : {2, 4, 7}) events[id]->term_ = ManagementEventData::TERM_NONE;
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_MANAGEMENT_EVENT_SELECT));
    const auto expectMenuOf = [&](int id) {
      robot.WaitFor(SubForm::TYPE_MANAGEMENT_EVENT_MENU);
      // Borrows the table's name for a moment, so the word on the screen can only come from this
      // event.
      const std::string name = std::exchange(events[id]->name_, "chosen");
      robot.Step(5);
      EXPECT_TRUE(robot.Shows("chosen")) << id;
      events[id]->name_ = name;
      robot.Back();
      robot.WaitFor(SubForm::TYPE_MANAGEMENT_EVENT_SELECT);
    };
    // Rows count just the events in season: of 2, 4 and 7, row 1 is event 4, and one step down is
    // 7.
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 1);
    expectMenuOf(4);
    for (const char* key : {"down", "return"}) robot.Press(key), robot.Step(3);
    expectMenuOf(7);
  });
}

}  // namespace

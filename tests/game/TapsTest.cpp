/*
 * Times clicks, holds and drags against screens that change beneath them. A press meant for one
 * screen must not act on the next, yet quick players must not lose presses either, and the tests
 * hold both sides of that rule. The robot advances the game by frames, so the numbers given to
 * Step are part of what is tested: a few more or fewer can turn one case into another. Screens are
 * often pushed directly through the FormManager to set the moment exactly.
 */
#include "engine/gui/Dialogs.h"
#include "engine/input/Input.h"
#include "engine/input/VirtualInput.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/online/mail/Mail.h"
#include "game/online/mail/MailForm.h"
#include "game/play/TitleForm.h"
#include "game/play/develop/Treasure.h"
#include "game/play/office/GameForm.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/Shopping.h"

namespace {

bool IsInOffice(const Robot& robot) { return RefCast<GameForm>(robot.Top()) != nullptr; }

/// Until the screen has got the press.
void HoldPress(Robot& robot, int key, int frames) {
  const auto hold = [key](bool down) {
    // The mouse button stands for a press on the screen at a fixed place; the other keys are held
    // as keys.
    if (key != engine::key::Mouse0) return engine::VirtualInput::HoldKey(key, down);
    down ? engine::VirtualInput::Press(120, 200) : engine::VirtualInput::Release();
  };
  hold(true);
  robot.Step(frames);
  hold(false);
  // Two more frames let the release arrive before the caller looks at the screen.
  robot.Step(2);
}

TEST_F(GameTest, ADoubleClickChoosesNothingOnTheScreenThatComesUpUnderIt) {
  Play([](Robot& robot) {
    robot.UseMouse();
    // The second click follows after 5 frames, when a new screen may have come up; 20 more give a
    // wrong reaction time to show.
    const auto clickAgain = [&] {
      robot.Step(5);
      robot.TapAgain();
      robot.Step(20);
    };
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    clickAgain();
    ASSERT_EQ(robot.TopType(), SubForm::TYPE_START_GAME) << "a company is founded";
    robot.Back();
    // Going back is a tap as well, and its second click falls on the title screen.
    clickAgain();
    ASSERT_TRUE(RefCast<TitleForm>(robot.Top())) << "the key is now called \"Quit\"";

    robot.Start();
    robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_STAFF);
    robot.SettleUntil(SubForm::TYPE_STAFF_LIST);
    robot.Step(15);
    ASSERT_TRUE(robot.TryTap(GameView::ID_LIST, GameView::VALUE_SELECT));
    clickAgain();
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_STAFF_MENU);
    // The menu alone would not prove it: a stray click could leave the menu open and show another
    // member.
    EXPECT_TRUE(robot.Shows(robot.Company().GetRoom(0)->GetStaff(0)->GetFullName())) << "the page has been turned";
    robot.Leave();

    const auto ask = [] { FormManager::GetInstance()->Push(SubForm::CreateDialog("?", "はい\tいいえ", 1)); };
    // Tries each gap from 1 to 5 frames, because the danger lies in the moment when the new
    // question gets its buttons. Each round pushes two questions: the first is answered, the
    // second must still be open at the end.
    for (int framesBefore = 1; framesBefore < 6; ++framesBefore) {
      ask();
      robot.WaitFor(SubForm::TYPE_DIALOG);
      robot.Step(15);
      robot.Tap("はい");
      ask();
      robot.Step(framesBefore);  // a question that has just come up has no buttons yet
      robot.TapAgain();
      robot.Step(20);
      ASSERT_EQ(robot.TopType(), SubForm::TYPE_DIALOG) << "answered after " << framesBefore << " frames";
      robot.Leave();
    }

    FormManager::GetInstance()->Push(SubForm::CreateScheduleSetting(0));
    robot.WaitFor(SubForm::TYPE_TALK);
    while (robot.TopType() == SubForm::TYPE_TALK) robot.TapAt(120, 155);
    // The last tap closed the talk, so this one lands at the same place on the schedule beneath
    // it.
    clickAgain();
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_SCHEDULE_SETTING) << "the first activity is paid for";
  });
}

TEST_F(GameTest, WhoeverIsQuickLosesNeitherTapsOnTalksNorDragsNorPurchases) {
  Play([](Robot& robot) {
    robot.Start();
    robot.UseMouse();
    // Three talks for three taps: the first two follow each other at once, and the third waits, as
    // the last talk lies right above the office.
    for (int talk = 0; talk < 3; ++talk) FormManager::GetInstance()->Push(SubForm::CreateTalk("?", std::nullopt));
    robot.WaitFor(SubForm::TYPE_TALK);
    robot.TapAt(120, 200);
    robot.TapAgain();
    robot.Step(10);  // directly over the office a talk takes none at first
    robot.TapAgain();
    EXPECT_TRUE(IsInOffice(robot));

    const int x = Camera::GetInstance()->GetBaseX();
    // Drags from x 120 to x 60, by 10 in each frame. The camera has to follow by more than 30, so
    // a part of the way may be lost at the start, but not the whole drag.
    for (int step = 0; step <= 6; ++step) {
      const auto place = static_cast<float>(120 - 10 * step);
      step == 0 ? engine::VirtualInput::Press(place, 200, engine::VirtualInput::MOUSE)
                : engine::VirtualInput::Move(place, 200, engine::VirtualInput::MOUSE);
      robot.Step();
    }
    engine::VirtualInput::Release(engine::VirtualInput::MOUSE);
    robot.Step(2);
    EXPECT_LT(Camera::GetInstance()->GetBaseX(), x - 30);

    robot.Company().AddMoney(10'000);
    EmptyShop();
    ItemData& item = *DataManager::GetInstance()->itemData_[0];
    // A full stock, like the money above, keeps the purchases from ending for a reason other than
    // the clicks.
    item.ReloadStock(item.stockMax_);
    EnterShop(robot, SubForm::CreateSubForm(SubForm::TYPE_ITEM_SHOP));
    const int before = item.num_;
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT);
    // With the first tap this makes 14 clicks. Three go to each piece, so 12 clicks buy four, the
    // 13th marks the fifth and the 14th buys it.
    for (int clicks = 1; clicks < 14; ++clicks) {
      robot.Step(3);
      robot.TapAgain();
    }
    EXPECT_EQ(item.num_, before + 5) << "each is marked, bought, and its thanks closed";
  });
}

TEST_F(GameTest, ATalkThatComesUpByItselfTakesNoTapThatWasMeantForTheOffice) {
  Play([](Robot& robot) {
    robot.Start();
    robot.TapAt(120, 200);
    // The earlier tap is long over by now, so the talk doesn't come as an answer to it.
    robot.Step(30);
    FormManager::GetInstance()->Push(SubForm::CreateTalk("?", std::nullopt));
    robot.Step(3);
    // After 3 frames the tap was still aimed at the office and must be ignored; 9 frames later the
    // same tap has to close the talk.
    robot.TapAgain();
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_TALK);
    robot.Step(9);
    robot.TapAgain();
    EXPECT_TRUE(IsInOffice(robot));
  });
}

TEST_F(GameTest, APressThatBeginsWhileALineIsWrittenShowsItAndTheNextOneLeadsOn) {
  const struct {
    const char* name;
    Ref<SubForm> (*make)();
    // The frame in which the first press is tried; later rounds go on from there.
    int firstFrame;
  } screens[] = {
      {"talk", [] { return SubForm::CreateTalk(113, std::nullopt); }, 2},
      {"event", [] { return SubForm::CreateEvent(2, "1,000", 0, {}); }, 70},
  };
  for (const std::string language : {"ja", "en"}) {
    setup_.language = language;
    Play([&](Robot& robot) {
      // The first language founds and saves the company, the second continues it, so the order of
      // the languages matters.
      language == "ja" ? (robot.Start(), robot.Save()) : robot.Continue();
      FormManager::GetInstance()->Push(SubForm::CreateTalk("?", std::nullopt));  // over the office a talk is deaf first
      const auto expectRule = [&](const auto& c, int key, int heldFrames) {
        // Each round opens a fresh screen and presses one frame later than the round before, until
        // three presses have met a finished line. If a talk's line were whole from frame 9 on,
        // frames 2 to 8 would need two presses and frames 9 to 11 one.
        for (int frame = c.firstFrame, wholeLines = 0; wholeLines < 3; ++frame) {
          SCOPED_TRACE(testing::Message()
                       << c.name << ", key " << key << " in frame " << frame << " for " << heldFrames);
          const Ref<MyFormBase> screen = c.make();
          FormManager::GetInstance()->Push(screen);
          robot.Step(frame);
          // Read before the press, since the press itself may complete the line.
          const bool isWhole = screen->WaitsForPress();
          HoldPress(robot, key, heldFrames);
          if (!isWhole) {
            // However long it is held, the press that completes the line must not also close the
            // screen.
            ASSERT_EQ(robot.Top(), screen) << "its end was never seen";
            HoldPress(robot, key, 1);
          }
          ASSERT_NE(robot.Top(), screen) << "the press is lost";
          wholeLines += isWhole;
        }
      };
      for (const auto& c : screens) {
        for (const int key : {+engine::key::Mouse0, +engine::key::Return, +engine::key::Escape, +engine::key::Pad0}) {
          // Short and long holds have to obey the same rule, whatever the key.
          for (const int heldFrames : {1, 2, 4, 6}) expectRule(c, key, heldFrames);
        }
      }
    });
  }
}

TEST_F(GameTest, WhoeverHasHurriedASceneByHoldingLeadsOnWithTheVeryNextTap) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<MyFormBase> screen = SubForm::CreateNewTreasureFind({Treasure::TYPE_ITEM, 3, 2}, nullptr);
    robot.Open(screen);
    engine::VirtualInput::Press(120, 200);
    robot.WaitUntil([&] { return screen->WaitsForPress(); });
    // The finger is still down: holding may hurry the scene to its end, but must not lead out of
    // it.
    robot.Step(5);
    ASSERT_EQ(robot.Top(), screen);
    engine::VirtualInput::Release();
    // No frame passes between the release and the new tap, which is the tightest case there can
    // be.
    engine::VirtualInput::Tap(120, 200);
    robot.Step(4);
    EXPECT_TRUE(IsInOffice(robot));
  });
}

TEST_F(GameTest, AnEarlyTapEndsWithTheScreenThatItMet) {
  Play([](Robot& robot) {
    robot.Start();
    const auto openTalk = [&] {
      FormManager::GetInstance()->Push(SubForm::CreateTalk("?", std::nullopt));
      robot.Step(3);
    };
    robot.Step(30);
    openTalk();
    engine::VirtualInput::Press(120, 200);
    robot.Step(2);
    // The second talk comes up while the finger is down, so the release reaches another screen
    // than the press did.
    openTalk();
    engine::VirtualInput::Release();
    robot.Step(30);
    EXPECT_FALSE(GameView::GetInstance()->IsTouch()) << "a finger that has left is still there";
  });
}

TEST_F(GameTest, WhatIsNoButtonTakesNoTaps) {
  Play([](Robot& robot) {
    robot.Start();
    // The screen must still be on top after the tap; Leave then clears it away for the next one.
    const auto expectDeaf = [&](const Ref<MyFormBase>& screen, int x, int y) {
      robot.Open(screen);
      robot.TapAt(x, y);
      robot.Step(5);
      EXPECT_EQ(robot.Top(), screen) << robot.Describe();
      robot.Leave();
    };
    expectDeaf(SubForm::CreateStaffMenu(robot.Company().GetRoom(0)->GetStaff(0)), 180, 262);  // what the member costs
    expectDeaf(MailForm::CreateMailMessageWindow(New<Mail>(0, Mail::TYPE_FAN_LETTER, 0)), 120, 150);  // a letter's text
  });
}

TEST_F(GameTest, EscapeLeadsOutOfATalkAndOnlyThenOutOfTheGame) {
  Play([](Robot& robot) {
    robot.Start();
    FormManager::GetInstance()->Push(SubForm::CreateTalk("1\t2", std::nullopt));
    robot.WaitFor(SubForm::TYPE_TALK);
    // Four presses are ample for the talk. After each one only the talk or the office may be on
    // top, so that Escape can't open anything else on the way.
    for (int presses = 0; presses < 4 && !IsInOffice(robot); ++presses) {
      robot.Press("escape");
      robot.Step(5);
      EXPECT_TRUE(robot.TopType() == SubForm::TYPE_TALK || IsInOffice(robot)) << robot.Describe();
    }
    ASSERT_TRUE(IsInOffice(robot));
    // The answer is laid ready before the key is pressed, as the question comes up in response to
    // it.
    engine::Dialogs::AnswerNext(0);  // "Quit Vantro?"
    robot.ExpectQuit();
    engine::VirtualInput::Key(engine::key::Escape);
    robot.WaitUntil([&] { return robot.HasQuit(); });
  });
}

}  // namespace

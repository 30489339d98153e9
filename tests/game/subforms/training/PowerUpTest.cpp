/*
 * Checks how items raise a staff member: which choices the item list questions, what the throw
 * costs, how the gain is counted up and shown, and how the right items lead to an evolution. The
 * tests drive the game through a Robot: Pupil sets a known level and known item values, OpenItems
 * fills the box and opens the list, Pick and Decide choose, Answer replies to a dialog and
 * WatchGain taps on to the end. Entries of the item and staff tables are overwritten directly, so
 * the expected sums can be worked out by hand.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/people/FavoriteData.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/staff/StaffGain.h"
#include "robot/GameTest.h"
#include "robot/Staffing.h"

namespace {

class PowerUpTest : public GameTest {
 protected:
  // Items. The first four are plain ones of rank 1.
  static constexpr int PLANE = 2, RIDDLES = 3, CALCULATOR = 4, SOCKS = 5, BUN = 0, TEA = 1, TEDDY = 14, IDEA_SWEET = 36;
  static constexpr int PURSE = 55, HOURGLASS = 56, JOTTER = 60, DIPLOMA = 75, MEDAL = 78;
  static constexpr int FIRST_MEMO = 81, SECOND_MEMO = 82;

  /// A junior planner of level 1 who likes just these items, on a floor where nobody raises experience.
  static Ref<Staff> Pupil(Robot& robot, Array<int> liked = {}) {
    const Ref<Staff> staff = MemberAt(robot, 1, 1);
    // Overwrites the list in every favorite, so it doesn't matter which one this member has. With
    // the default empty list no liking bonus enters the sums.
    for (FavoriteData* liking : DataManager::GetInstance()->favoriteData_) liking->fitItem_ = liked;
    staff->level_ = 1;
    staff->exp_ = 0;
    // The sums that the tests expect don't follow the balance of the item table.
    for (const int id : {PLANE, RIDDLES, CALCULATOR, SOCKS, BUN, TEA}) Item(id)->exp_ = 40;
    Item(IDEA_SWEET)->exp_ = Item(JOTTER)->exp_ = 10;
    Item(TEDDY)->exp_ = 220;
    return staff;
  }

  // Turns level and progress back into one sum: the experience within the level, the stock, and
  // the price of each level from 2 up to the present one. It equals what was gained only if the
  // member began at level 1 with no experience, as Pupil leaves it.
  static int TotalExp(const Staff& staff) {
    int total = staff.exp_ + staff.expStock_;
    for (int level = 2; level <= staff.level_; ++level) total += Staff::GetLvExp(level);
    return total;
  }

  /// Its cells are in the order of the table.
  static void OpenItems(Robot& robot, const Ref<Staff>& staff, std::initializer_list<int> items) {
    // Anything left in the box would shift the cell numbers that Pick uses.
    EmptyItemBox();
    for (const int id : items) Item(id)->Add(1);
    // The order is kept in the save data, so a sort chosen earlier would still apply here and the
    // cells wouldn't follow the table.
    AppData::GetInstance()->save_->ints[AppData::SAVEI_ITEM_LIST_SORT_ORDER] = -1;
    robot.Open(SubForm::CreatePowerUpItemList(SubForm::FLAG_SELECTABLE, staff));
  }

  // Waits for the list before each tap, so only the last pick may leave a question open; the
  // closing Settle then lets the caller look at it. Tapping a chosen cell again takes its mark
  // away.
  static void Pick(Robot& robot, std::initializer_list<int> cells) {
    for (const int cell : cells) {
      robot.SettleUntil(SubForm::TYPE_POWER_UP_ITEM_LIST);
      robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | cell);
    }
    robot.Settle();
  }

  static void Decide(Robot& robot) { robot.Tap(GameView::ID_KEYCLICK, SubForm::VALUE_SELECT2 | 1), robot.Settle(); }
  static void Answer(Robot& robot, int button) {
    robot.Tap(GameView::ID_DLGCMD, GameView::VALUE_SELECT | button);
    robot.Step(5);
  }

  /// Taps through the throw and the gain until that text shows, by default the offer of the next power-up.
  static void WatchGain(Robot& robot, const char* text = "ﾊﾟﾜｰｱｯﾌﾟする") {
    // A tap is tried first, and a frame is run only where nothing takes it; both count as a turn.
    // After some 600 turns without the text the test fails instead of hanging.
    for (int taps = 0; !robot.Shows(text); ++taps) {
      if (taps > 600) robot.Fail(std::string(text) + " doesn't come");
      if (!robot.TapAnywhere()) robot.Step();
    }
  }
};

// Pins the bonus for liked items. The teddy isn't liked and gives its plain 220. The same socks
// twice give the plain 40 + 40 = 80, two different items 80 × 1.5 = 120, three 120 × 2 = 240 and
// five 200 × 4 = 800.
TEST_F(PowerUpTest, LikedItemsRaiseTheExperience) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const std::pair<Array<int>, int> CASES[] = {
        {{TEDDY}, 220},
        {{PLANE}, 4},
        {{SOCKS, SOCKS}, 80},
        {{SOCKS, RIDDLES}, 120},
        {{SOCKS, RIDDLES, CALCULATOR}, 240},
        {{SOCKS, RIDDLES, CALCULATOR, BUN, TEA}, 800},
    };
    for (const auto& [ids, exp] : CASES) {
      const Ref<Staff> staff = Pupil(robot, {BUN, TEA, PLANE, RIDDLES, CALCULATOR, SOCKS});
      // Has to follow Pupil, which puts this item back to 40 in each round.
      Item(PLANE)->exp_ = 3;
      Array<ItemData*> items;
      for (const int id : ids) items.push_back(Item(id));
      // Goes straight to the throw, without the list and its questions.
      robot.Open(SubForm::CreateItemThrow(staff, items, nullptr));
      WatchGain(robot);
      EXPECT_EQ(TotalExp(*staff), exp);
      robot.Leave();
    }
  });
}

TEST_F(PowerUpTest, TheBillIsPaidOnceAndEveryEffectIsBookedAndSaved) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const Ref<Staff> staff = Pupil(robot);
    staff->hp_ = 10;
    // Near enough to the maximum that the gain has to stop at the cap, which is what the check
    // below expects.
    staff->auraGauge_ = 950;
    // Lies beneath the list, so that the stack check can show that the old status was replaced and
    // not just covered.
    robot.Open(SubForm::CreateStaffStatus(staff, SubForm::STAFF_STATUS_STEP_NORMAL));
    OpenItems(robot, staff, {BUN, BUN, BUN, TEA, IDEA_SWEET, JOTTER});
    const auto money = robot.Company().GetMoney();
    // Cells 0 to 2 are the buns, 3 the tea, 4 the sweet and 5 the jotter. Cell 2 is marked and
    // unmarked again, so 0, 1, 3, 4 and 5 make the five.
    Pick(robot, {0, 1, 2, 2, 3, 4, 5});
    ASSERT_EQ(robot.TopType(), SubForm::TYPE_ITEM_THROW_DIALOG) << "the fifth item asks at once";
    Answer(robot, AppData::NO);
    // With five marked, the third bun must not become a sixth; the one bun left at the end shows
    // that it didn't.
    Pick(robot, {2});
    EXPECT_EQ(robot.Company().GetMoney(), money);
    Decide(robot);
    Answer(robot, AppData::YES);
    WatchGain(robot);

    // Five items at 6 each make 30. A charge for the refused question or a second bill would show
    // up here.
    EXPECT_EQ(money - robot.Company().GetMoney(), 5 * (5 + 1));
    EXPECT_EQ(robot.Company().GetItemStock(), 1);
    EXPECT_EQ(Item(BUN)->num_, 1);
    EXPECT_EQ(staff->hp_, 50);
    EXPECT_EQ(staff->auraGauge_, Staff::AURA_GAUGE_MAX);
    EXPECT_EQ(SubForm::OnStack().Length(), 1) << "neither the old status nor the throw is left";
    robot.Leave();
  });
  Play([](Robot& robot) {
    // The first run never calls Save, so this finds just what the game has saved by itself.
    robot.Continue();
    const Ref<Staff> staff = MemberAt(robot, 1, 1);
    // Two buns and the tea give 3 × 40, the sweet and the jotter 10 each, 140 in all.
    EXPECT_EQ(TotalExp(*staff), 140);
    EXPECT_EQ(staff->itemEffectParams_[Staff::PARAM_IDEA], 2);
    EXPECT_EQ(staff->evolutionItemStates_, 1);
  });
}

TEST_F(PowerUpTest, MarksFollowASortAndOnlyWhatCanBePaidIsChosen) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    OpenItems(robot, Pupil(robot), {PLANE, SOCKS, TEDDY});
    // The socks take 6 and leave 40. With no coins there is nothing else to pay with.
    robot.Company().money_ = 6 + 40;
    robot.Company().numCoins_ = 0;
    Pick(robot, {1});
    robot.Tap("並び順");
    robot.Tap("ランク");
    // The sort has moved the cells: cell 1 was the socks, and cell 0 now holds an item that the
    // remaining 40 doesn't pay for. This pick has to be turned down while the socks stay marked.
    Pick(robot, {0});
    while (robot.TopType() != SubForm::TYPE_POWER_UP_ITEM_LIST) robot.Back(), robot.Settle();
    Decide(robot);
    ASSERT_EQ(robot.TopType(), SubForm::TYPE_ITEM_THROW_DIALOG);
    Answer(robot, AppData::YES);
    EXPECT_EQ(Item(SOCKS)->num_, 0);
    EXPECT_EQ(robot.Company().GetItemStock(), 2);
    EXPECT_EQ(robot.Company().GetMoney(), 40);
  });
}

TEST_F(PowerUpTest, OnlyWhoCanStillEvolveAsksForTheItem) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const Ref<Staff> staff = Pupil(robot);
    for (const int evolutionsLeft : {1, 0}) {
      staff->evolvedCount_ = staff->staffData_->evolveMaxNum_ - evolutionsLeft;
      OpenItems(robot, staff, {JOTTER});
      robot.SettleUntil(SubForm::TYPE_POWER_UP_ITEM_LIST);
      EXPECT_EQ(robot.Shows("進化しちゃう?"), evolutionsLeft > 0);
      robot.Leave();

      // Both rounds start the throw with no evolution item booked, whatever happened before.
      staff->evolutionItemStates_ = 0;
      robot.Open(SubForm::CreateItemThrow(staff, {Item(JOTTER)}, nullptr));
      bool hearsWhatIsMissing = false;
      // The notice is gone again when the closing text shows, so each turn looks at the top screen
      // before it taps and remembers having seen it.
      robot.WaitUntil([&] {
        hearsWhatIsMissing |= robot.TopType() == SubForm::TYPE_EVOLUTION_ITEM_THROWN;
        return robot.TapAnywhere(), robot.Shows("ﾊﾟﾜｰｱｯﾌﾟする");
      });
      EXPECT_EQ(hearsWhatIsMissing, evolutionsLeft > 0);
      robot.Leave();
    }
  });
}

TEST_F(PowerUpTest, TheKeyboardChoosesAndDecides) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    OpenItems(robot, Pupil(robot), {PLANE, SOCKS});
    // The first return marks an item, which needs time to settle; down and the second return must
    // then reach the dialog without a single tap.
    robot.Press("return");
    robot.SettleUntil(SubForm::TYPE_POWER_UP_ITEM_LIST);
    robot.Press("down");
    robot.Press("return");
    robot.WaitFor(SubForm::TYPE_ITEM_THROW_DIALOG);
  });
}

TEST_F(PowerUpTest, UselessPreciousAndSkillChangingItemsAreAskedAbout) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const Ref<Staff> staff = Pupil(robot);
    // At a cost of 1 the purse has nothing left to lower, so picking it raises a question. The
    // last check expects the cost to be 1 still.
    staff->cost_ = 1;
    OpenItems(robot, staff, {PURSE, FIRST_MEMO, SECOND_MEMO});
    Pick(robot, {0});
    Answer(robot, AppData::NO);
    // After the refusal nothing is marked, and without a mark there is no button to decide with.
    EXPECT_FALSE(robot.Has(GameView::ID_KEYCLICK, SubForm::VALUE_SELECT2 | 1));
    Pick(robot, {0});
    Answer(robot, AppData::YES);
    // The second memo is marked before the first, yet its skill has to win: the order in the box
    // counts, not the order of the taps.
    Pick(robot, {2, 1});

    // Refusing the second question must leave the marks and the stock alone, as the next round
    // decides again without picking and still expects 3 items.
    for (const int second : {AppData::NO, AppData::YES}) {
      EXPECT_EQ(robot.Company().GetItemStock(), 3);
      Decide(robot);
      Answer(robot, AppData::YES);
      EXPECT_TRUE(robot.Shows("スポンジ頭")) << "the last item's skill is the one that stays";
      Answer(robot, second);
    }
    WatchGain(robot);
    EXPECT_EQ(staff->skillId_, Item(SECOND_MEMO)->effectValue_);
    EXPECT_EQ(staff->GetCost(), 1);
  });
}

TEST_F(PowerUpTest, OneMoreEvolutionIsAskedAboutWhereNoJobNeedsIt) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const Ref<Staff> staff = Pupil(robot);
    struct Case {
      int job, evolutions;
      bool asks;
    };
    // Job and evolutions add up to 2 in the rows that don't ask, so one more still leads to job 3.
    // In the rows that ask they add up to 3 already.
    for (const auto [job, evolutions, asks] : {Case{0, 2, false}, {0, 3, true}, {2, 0, false}, {3, 0, true}}) {
      staff->jobId_ = job;
      staff->staffData_->evolveMaxNum_ = evolutions;
      OpenItems(robot, staff, {HOURGLASS});
      Pick(robot, {0});
      EXPECT_EQ(robot.TopType() == SubForm::TYPE_DIALOG, asks) << "job " << job << ", evolutions " << evolutions;
      robot.Leave();
    }
  });
}

TEST_F(PowerUpTest, AnItemIsAskedAboutWhenThoseThatAreSelectedAreEnough) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const Ref<Staff> staff = Pupil(robot);
    // One purse brings the cost from 2 to 1, and one hourglass the evolutions from two to three.
    // The first of each is therefore useful and goes unquestioned, while the second has nothing
    // left to do.
    staff->cost_ = 2;
    staff->staffData_->evolveMaxNum_ = staff->evolvedCount_ + 2;  // of three
    for (const int item : {PURSE, HOURGLASS}) {
      OpenItems(robot, staff, {item, item});
      Pick(robot, {0});
      EXPECT_EQ(robot.TopType(), SubForm::TYPE_POWER_UP_ITEM_LIST);
      Pick(robot, {1});
      EXPECT_TRUE(robot.Shows("選んだぶんで")) << item;
      robot.Leave();
    }
  });
}

TEST_F(PowerUpTest, EvenACheapNoteAsksBeforeItReplacesTheSkill) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const Ref<Staff> staff = Pupil(robot);
    const int skill = staff->skillId_;
    // With rank 1 the item's rank can't be the reason for the question, which leaves the loss of
    // the present skill.
    Item(FIRST_MEMO)->rank_ = 1;
    OpenItems(robot, staff, {BUN, FIRST_MEMO});
    Pick(robot, {0, 1});
    for (const int answer : {AppData::NO, AppData::YES}) {
      Decide(robot);
      ASSERT_EQ(robot.TopType(), SubForm::TYPE_ATTENTION_DIALOG);
      EXPECT_TRUE(robot.Shows(staff->GetSkill()->name_));
      EXPECT_EQ(staff->skillId_, skill);
      Answer(robot, answer);
    }
    WatchGain(robot);
    EXPECT_EQ(staff->skillId_, Item(FIRST_MEMO)->effectValue_);
  });
}

TEST_F(PowerUpTest, TheBannerNamesTheSkillThatWasApplied) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const Ref<Staff> staff = Pupil(robot);
    // Two colleagues raise experience by different factors, but just one may count: 40 × 1.25 =
    // 50, where the other would give 80 and both together 100. The banner has to name the owner of
    // the skill that was used.
    MemberAt(robot, 1, 2)->ChangeSkill(8);   // 125 percent
    MemberAt(robot, 1, 3)->ChangeSkill(35);  // 200
    OpenItems(robot, staff, {PLANE});
    Pick(robot, {0});
    Decide(robot);
    Answer(robot, AppData::YES);
    WatchGain(robot, "ｽｷﾙ効果");
    EXPECT_TRUE(robot.Shows("1.25倍"));
    EXPECT_TRUE(robot.Shows(MemberAt(robot, 1, 2)->GetFullName()));
    EXPECT_EQ(TotalExp(*staff), 50);
  });
}

TEST_F(PowerUpTest, AGainCountsUpTheSameHurriedOrNot) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    struct Case {
      int exp, bonus, levels;
    };
    // 5 experience isn't enough for level 2, 50 climbs two levels, and 99999 climbs nine, to the
    // top level 10.
    for (const auto [exp, bonus, levels] : {Case{5, 0, 0}, {5, 3, 0}, {50, 0, 2}, {50, 3, 2}, {99999, 0, 9}}) {
      for (const bool skips : {false, true}) {
        const Ref<Staff> staff = Pupil(robot);
        // Pupil resets level and experience but no earlier item effects, so the rise is measured
        // from the present value.
        const int before = staff->GetParam(Staff::PARAM_IDEA);
        StaffGain gain(staff, {.exp = exp, .itemEffectParam = {bonus, 0, 0, 0, 0, 0}});
        int topLevelNotices = 0;
        // Adding up what Update returns over the whole time catches a notice that comes twice, or
        // on a gain that ends below the top level.
        for (int frame = 0; frame < 2000; ++frame) topLevelNotices += gain.Update(skips);

        SCOPED_TRACE(testing::Message() << exp << " experience, bonus " << bonus << ", skips " << skips);
        EXPECT_TRUE(gain.IsIn(SubForm::STAFF_STATUS_STEP_WAITING_KEY_INPUT));
        EXPECT_EQ(gain.IsIn(SubForm::STAFF_STATUS_STEP_PARAM_UP), levels + bonus > 0);
        EXPECT_EQ(staff->level_, 1 + levels);
        EXPECT_EQ(topLevelNotices, levels == 9);
        EXPECT_EQ(gain.ShownParam(Staff::PARAM_IDEA), staff->GetParam(Staff::PARAM_IDEA));
        EXPECT_EQ(gain.Rise(Staff::PARAM_IDEA), staff->GetParam(Staff::PARAM_IDEA) - before);
      }
    }
  });
}

TEST_F(PowerUpTest, ItemsAndTheTopLevelLeadToOnePaidEvolution) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const auto chooseEvolution = [&] { robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 2), robot.Settle(); };
    const Ref<Staff> staff = Pupil(robot);
    // One point short of the top level, so the jotter's 10 alone is enough to reach it.
    staff->level_ = staff->GetJobMaxLv() - 1;
    staff->exp_ = Staff::GetLvExp(staff->GetJobMaxLv()) - 1;
    robot.Open(SubForm::CreateStaffMenu(staff));
    chooseEvolution();
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_EVOLUTION_ITEM_DIALOG);
    robot.Back();

    OpenItems(robot, staff, {JOTTER, DIPLOMA, MEDAL});
    Pick(robot, {0, 1, 2});
    Decide(robot);
    Answer(robot, AppData::YES);
    // The order of these calls is part of the check: if the level notice came first, this call
    // would tap it away and the next would wait in vain.
    WatchGain(robot, "アイテムがそろいました!");
    WatchGain(robot, "レベルが最大になりました!");
    WatchGain(robot);
    robot.Back();
    OpenItems(robot, staff, {PLANE});
    Pick(robot, {0});
    Decide(robot);
    // At the top level a further item is announced as giving 0. Refusing it keeps the rest of the
    // test unaffected.
    EXPECT_TRUE(robot.Shows("0 (Lv最大)"));
    Answer(robot, AppData::NO);
    robot.Back();
    robot.Settle();

    staff->RecoverHpMax();
    // Health has just been filled up, and the next job's base is now as low as 1, so the check
    // after the evolution shows whether health is cut to the new maximum.
    staff->GetEvolutionJob()->params_[Staff::PARAM_HP][0] = 1;
    const int price = staff->GetJob()->evolutionCost_;
    // One short of the price: the attempt must end back on the evolution screen with the money
    // untouched. The exact price must then do, leaving 0.
    robot.Company().money_ = price - 1;
    chooseEvolution();
    AcceptEvolution(robot);
    for (robot.Settle(); robot.TopType() != SubForm::TYPE_STAFF_EVOLUTION; robot.Settle()) robot.Back();
    EXPECT_EQ(robot.Company().GetMoney(), price - 1);

    robot.Company().money_ = price;
    AcceptEvolution(robot);
    FinishEvolution(robot);
    robot.Settle();
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_STAFF_MENU);
    EXPECT_EQ(robot.Company().GetMoney(), 0);
    EXPECT_EQ(staff->hp_, staff->GetParam(Staff::PARAM_HP));
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(MemberAt(robot, 1, 1)->jobId_, 1);
    EXPECT_EQ(MemberAt(robot, 1, 1)->level_, 1);
  });
}

}  // namespace

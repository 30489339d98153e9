/*
 * Follows treasure boxes from the moment they drop to the company's chest, and checks what may be
 * in them. A box flies to a row on the screen first and is booked in the chest later, so the tests
 * run updates with LetBoxesLand before they count. They cover double booking, boxes of a step that
 * is lost or begun again, limits on rare types, the HP marks at which boxes are judged, and the
 * contents for a rank. Chest and battle are shared state, which AbandonBattle clears between
 * rounds.
 */
#include <map>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/Treasure.h"
#include "game/play/develop/TreasureContents.h"
#include "game/screens/AppData.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"
#include "robot/Sales.h"

namespace {

class BattleTreasureTest : public GameTest {
 protected:
  static FastVector<Array<int>>& Chest(Robot& robot) {
    return robot.Company().GetTreasureBoxList(Player::TREASURE_BOX_GAME_DEVELOP);
  }
  static DevelopForm& StartFightOfKind(Robot& robot, int flag) {
    const Ref<Proposal> plan = PlanTitle(robot);
    plan->BitOn(flag);
    return StartFight(robot, plan);
  }
  static void LetBoxesLand() {
    for (int update = 0; update < 30; ++update) {
      // Charge and time are reset before each update, so that in these 30 updates no member gets
      // to attack and the clock cannot run out. Only the boxes move on.
      for (const Ref<Staff>& staff : Battle().staffs_) staff->attackCharge_ = 0;
      Battle().remainingTime_ = 100;
      Battle()._update(0);
    }
  }
  /// The boxes of so many random drops, counted by type.
  static std::map<int, int> Drop(Robot& robot, int drops) {
    for (int drop = 0; drop < drops; ++drop) {
      Battle().ObtainTreasureBox(true);
      LetBoxesLand();
    }
    std::map<int, int> counts;
    // The whole chest is counted, including boxes from before the drops. Types that never came are
    // absent from the map, and reading them with [] gives 0.
    for (const Array<int>& box : Chest(robot)) ++counts[box[Treasure::TREASURE_TYPE]];
    return counts;
  }
};

TEST_F(BattleTreasureTest, ABoxIsBookedOnceAndOnlyInTheChest) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    LetBoxesLand();
    EXPECT_EQ(Chest(robot).Size(), 0);  // the coin of the new genre waits in the row

    battle.ObtainTreasureBox(false, Treasure::TYPE_SPEED_DEVELOP);
    battle._update(0);
    // The box is booked while still in flight. Neither the second call nor its landing may book it
    // again, so the chest holds the coin and this box and nothing else.
    battle.MoveTreasuresToChest();  // while it flies to the row
    battle.MoveTreasuresToChest();
    LetBoxesLand();
    EXPECT_EQ(Chest(robot).Size(), 2);
    EXPECT_TRUE(Chest(robot).Contains({Treasure::TYPE_COIN, 1, -1}));
    EXPECT_TRUE(Chest(robot).Contains({Treasure::TYPE_SPEED_DEVELOP, 1, -1}));

    // This box belongs to a step that is then lost, so it must not reach the chest, even when the
    // boxes are moved by hand afterwards.
    battle.ObtainTreasureBox(false, Treasure::TYPE_MONEY);
    for (const Ref<Staff>& staff : battle.staffs_) staff->SetHp(0), staff->ChangeStateToDown();
    ReachBattleState(robot, DevelopForm::STATE_IDEA_COMBINATION);
    battle.isIdeaSelected_ = true;
    battle.MoveTreasuresToChest();
    LetBoxesLand();
    EXPECT_EQ(Chest(robot).Size(), 2);

    AbandonBattle(robot);
    // The boxes belong to the title in development and go with it when it is abandoned.
    EXPECT_EQ(Chest(robot).Size(), 0);
    EXPECT_FALSE(AppData::GetInstance()->proposal_);
  });
}

TEST_F(BattleTreasureTest, AStepThatBeginsAgainBringsItsBoxesOnce) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    battle.ObtainTreasureBox(false, Treasure::TYPE_RESUME);
    WinStep(robot);
    // The chest is emptied and given one known box, so the count after loading is exact. It also
    // takes the résumé out, so the find has to be remembered somewhere other than in the chest.
    Chest(robot).RemoveAllElements();
    robot.Company().AddTreasureBox(Player::TREASURE_BOX_GAME_DEVELOP, {Treasure::TYPE_MONEY, 100, 1});
    battle.isIdeaSelected_ = true;
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    for (const int effect : {HelperData::EFFECT_TYPE_TREASURE_GET, HelperData::EFFECT_TYPE_TREASURE_ITEM_GET}) {
      const auto hasEffect = [=](const HelperData* helper) { return helper->effectType_ == effect; };
      DataManager::GetInstance()->helperData_.FindIf(hasEffect)->ExeEffect();
    }
    LetBoxesLand();
    // These boxes came during the step, some of them through the helpers. The step will bring them
    // again after loading, so the save must not keep them, and only the box from before the step
    // remains.
    EXPECT_GE(Chest(robot).Size(), 4);
    World().SaveOrTell();  // as when coins arrive
  });
  Play([](Robot& robot) {
    ContinueBattle(robot);
    EXPECT_EQ(Chest(robot).Size(), 1) << "that of the step before";
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    // Résumés and meetings share one allowance for the whole development. The next test makes the
    // same 300 drops with the allowance unspent and gets one, so a zero here is not just bad luck.
    std::map<int, int> counts = Drop(robot, 300);
    EXPECT_EQ(counts[Treasure::TYPE_RESUME] + counts[Treasure::TYPE_MEETING], 0) << "the step before brought one";
  });
}

TEST_F(BattleTreasureTest, APersonOfAStepThatBeginsAgainCanBeFoundAgain) {
  Play([](Robot& robot) {
    robot.Start();
    StartFight(robot).ObtainTreasureBox(false, Treasure::TYPE_RESUME);
    // Saved in the same step that brought the résumé. That step begins again, so its find is
    // undone along with the box.
    World().SaveOrTell();
  });
  Play([](Robot& robot) {
    ContinueBattle(robot);
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    std::map<int, int> counts = Drop(robot, 300);
    EXPECT_EQ(counts[Treasure::TYPE_RESUME] + counts[Treasure::TYPE_MEETING], 1);
  });
}

TEST_F(BattleTreasureTest, RareTypesAreReplaced) {
  Play([](Robot& robot) {
    robot.Start();
    // The company is stocked with speed developments and option events beforehand. In this special
    // development the matching types must then not drop at all, and the zeros below check that.
    robot.Company().ChargeSpeedDevelop(5);
    for (int kind = 0; kind < 3; ++kind) robot.Company().AddReleaseOptionEvent(kind, 5);
    StartFightOfKind(robot, Proposal::FLAG_SPECIAL_DEVELOP);

    std::map<int, int> counts = Drop(robot, 1000);
    // Not each drop leaves a box. For 1000 independent draws at 87 percent the standard deviation
    // is about 11, so a margin of 40 leaves ample room for chance.
    EXPECT_NEAR(Chest(robot).Size(), 870, 40);
    EXPECT_EQ(counts[Treasure::TYPE_RESUME] + counts[Treasure::TYPE_MEETING], 1);
    EXPECT_EQ(counts[Treasure::TYPE_IDEA_PIECE], 1);
    EXPECT_EQ(counts[Treasure::TYPE_COIN] + counts[Treasure::TYPE_SPEED_DEVELOP], 0);
    EXPECT_EQ(counts[Treasure::TYPE_SPECIAL_COMMAND], 0);
    EXPECT_GT(counts[Treasure::TYPE_HELPER], 0);
  });
}

TEST_F(BattleTreasureTest, JudgePointsDependOnTheKindOfDevelopment) {
  struct Kind {
    int flag;
    Array<int> points;  // percent of the enemy's HP
  };
  const Kind kinds[]{{0, {80, 60, 40, 20}},
                     {Proposal::FLAG_FESTIVAL_DEVELOP, {75, 50, 25}},
                     {Proposal::FLAG_SPECIAL_DEVELOP, {90, 81, 72, 63, 54, 45, 36, 27, 18, 9}}};
  Play([&](Robot& robot) {
    robot.Start();
    for (const auto& [flag, points] : kinds) {
      const Ref<Proposal> plan = PlanTitle(robot);
      plan->BitOn(flag);
      plan->specialDevelopType_ = Proposal::SPECIAL_DEVELOP_TREASURE_FEVER;
      DevelopForm& battle = StartFight(robot, plan);
      battle.isGetTreasureDirectly_ = true;
      // With a maximum of 100, HP and percent are the same number.
      battle.enemy_.hp_ = battle.enemy_.maxHp_ = 100;

      // In a quiet update only a judge point draws a random number.
      Array<int> judged;
      // Stops at 1, as an enemy without HP would end the fight.
      for (int hp = 100; hp > 0; --hp) {
        // Boxes from the last judge point land first, still at the old HP, so they cannot draw a
        // number in the update that is measured.
        LetBoxesLand();
        battle.enemy_.hp_ = hp;
        AppData::random_.SetSeed(hp);
        battle._update(0);
        // If the update drew nothing, the next number is still the first one of this seed. A
        // difference means that a judge point was passed, and it lies one above: the point at 80
        // shows itself when HP falls to 79.
        if (AppData::Random() != JRandom(hp).NextInt()) judged.push_back(hp + 1);
      }
      EXPECT_EQ(judged, points);
      LetBoxesLand();
      // The chest was emptied with the round before, so these boxes come from this kind of
      // development.
      EXPECT_GT(Chest(robot).Size(), 0);
      AbandonBattle(robot);
    }
  });
}

TEST_F(BattleTreasureTest, ContentsFitTheirRank) {
  Play([](Robot& robot) {
    robot.Start();
    StartBattle(robot);
    const DataManager& tables = *DataManager::GetInstance();
    // The contents are random, so one draw would prove little about the limits.
    for (int draw = 0; draw < 50; ++draw) {
      const int money = TreasureContents::Draw(Treasure::TYPE_MONEY, 3).value;
      EXPECT_TRUE(money >= 600 && money <= 1200 && money % 10 == 0) << money;
      const TreasureContents meeting = TreasureContents::Draw(Treasure::TYPE_MEETING, 3);
      // Ranks are whole numbers, so this allows ideas of rank 2 or 3, and the next line allows 2
      // to 4 for the meeting itself.
      EXPECT_NEAR(tables.ideaData_[meeting.value]->GetRank(), 2.5, 0.5);
      EXPECT_NEAR(meeting.rank, 3, 1);
    }
    EXPECT_EQ(TreasureContents::Draw(Treasure::TYPE_MEETING_POINT, 5).value, 20);

    // Without any helper that can be drawn, the box turns into an item instead of coming up empty.
    // This stays last because it changes the table for the rest of the run.
    for (HelperData* helper : tables.helperData_) helper->rate_ = 0;
    EXPECT_EQ(TreasureContents::Draw(Treasure::TYPE_HELPER, 1).type, Treasure::TYPE_ITEM);
  });
}

TEST_F(BattleTreasureTest, OnlyPlansForAFestivalFindItsItems) {
  Play([](Robot& robot) {
    robot.Start();
    // The festival is set for both rounds, so the plan's flag is the only difference between them.
    FestivalManager::GetInstance()->SetFestivalDataId(0);
    for (const int flag : {0, Proposal::FLAG_FESTIVAL_DEVELOP}) {
      StartFightOfKind(robot, flag);
      const int found = TreasureContents::Draw(Treasure::TYPE_ITEM, 3).value;
      EXPECT_EQ(DataManager::GetInstance()->itemData_[found]->Check(ItemData::FLAG_FESTIVAL), flag != 0);
      AbandonBattle(robot);
    }
  });
}

}  // namespace

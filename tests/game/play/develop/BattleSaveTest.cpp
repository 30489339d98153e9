/*
 * Saves a development battle and loads it again, first as bare bytes and then across runs of the
 * game. The first test writes a DevelopForm and reads its record back at several save versions.
 * The others split their story over Play calls: one run leaves a save behind and a later one takes
 * it up, so the calls depend on their order. Two kinds of save are told apart: after one made amid
 * a step, that step begins again; after one made once the step is won, the next step follows.
 */
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/TitleForm.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/AppData.h"
#include "game/subforms/SubForm.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"
#include "robot/Sales.h"

namespace {

class BattleSaveTest : public GameTest {
 protected:
  static Bytes Write(const DevelopForm& battle) {
    SaveWriter out;
    battle.Serialize(out);
    return out.TakeBytes();
  }
  // AtEnd proves that this version consumes exactly the bytes it was given. When Deserialize
  // throws, that check is not reached, so the tests of refused records can use this method too.
  static void Read(DevelopForm& battle, std::span<const std::uint8_t> bytes, int version) {
    SaveReader in(bytes, version);
    battle.Deserialize(in);
    EXPECT_TRUE(in.AtEnd());
  }
};

TEST_F(BattleSaveTest, TheRecordIsReadInEachVersionAndRefusedWhenCut) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    // Boxes, parameters, bugs and auras get values of their own, so that a field lost on the way
    // shows in the byte comparison below.
    for (const int type : {Treasure::TYPE_RESUME, Treasure::TYPE_MEETING, Treasure::TYPE_IDEA_PIECE}) {
      battle.ObtainTreasureBox(true, type);
    }
    battle.params_ = {1, 2, 3, 4, 5};
    battle.AddBug(9);
    for (const Ref<Staff>& staff : battle.staffs_) staff->auraType_ = Staff::AURA_TYPE_POWER_UP;
    const Bytes record = Write(battle);

    DevelopForm loaded;
    // Both numbers count bytes from the end of the record: 4 for the helpers, and before them 4
    // for each member's aura. With three members, auras is 16, so version 42 lacks the last 19
    // bytes, 43 and 59 lack 17, 60 and 251 lack 16, 252 lacks 4 and 254 nothing.
    const int helpers = 4, auras = helpers + 4 * battle.staffs_.Length();
    for (const auto& [version, missing] : {std::pair{42, auras + 3},
                                           {43, auras + 1},
                                           {59, auras + 1},
                                           {60, auras},
                                           {251, auras},
                                           {252, helpers},
                                           {254, 0}}) {
      // An older record is the newest one without its tail, as later fields were only appended.
      // The missing fields must load as zero, so writing the form again gives the same bytes with
      // a zeroed tail. A new field in the middle would break this.
      Read(loaded, std::span(record).first(record.size() - missing), version);
      loaded.DeserializeFinal();
      Bytes expected = record;
      std::fill(expected.end() - missing, expected.end(), 0);
      EXPECT_EQ(Write(loaded), expected) << version;
    }

    // The loads above may have left a develop_ behind. It is dropped here so that the last check
    // can tell whether a refused record sets it.
    loaded.develop_.reset();
    for (std::size_t length = 0; length < record.size(); ++length) {
      EXPECT_THROW(Read(loaded, std::span(record).first(length), 254), IOException) << length;
    }
    // This record has its full length, so only the 6 in its fourth byte can be the reason for the
    // refusal. That is a different exception from the one for a cut record.
    Bytes wildStep = record;
    wildStep[3] = 6;
    EXPECT_THROW(Read(loaded, wildStep, 254), IllegalFileException);
    EXPECT_FALSE(loaded.develop_);
  });
}

TEST_F(BattleSaveTest, AChosenIdeaLeadsStraightIntoItsFight) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    ReachStep(robot, DevelopForm::STEP_CONTENT);
    WinStep(robot);
    // Setting the flag takes the place of the player's choice on the idea screen, so the save
    // holds a won step whose successor is already decided.
    battle.isIdeaSelected_ = true;
    battle.params_ = {10, 20, 30, 40, 50};
    battle.staffs_[0]->SetHp(7);
    battle.staffs_[0]->StartAura();
    // Set after StartAura, so that the type compared in the next run is this one, whatever
    // StartAura leaves there.
    battle.staffs_[0]->auraType_ = Staff::AURA_TYPE_NO_DAMAGE;
    robot.Save();
  });
  Play([](Robot& robot) {
    DevelopForm& battle = ContinueBattle(robot);
    robot.WaitUntil([&] { return battle.GetState() == DevelopForm::STATE_ENEMY_APPEAR; }, 4);
    // The content step was won before the save, so the method is the idea to fight now, and the
    // genre from two steps back must already count as destroyed.
    const IdeaData* method = AppData::GetInstance()->proposal_->GetIdea(IdeaData::TYPE_METHOD);
    EXPECT_EQ(battle.enemy_.currentIdea_, method);
    EXPECT_EQ(battle.params_, (Array<int>{10, 20, 30, 40, 50}));
    EXPECT_EQ(battle.staffs_[0]->GetHp(), 7);
    EXPECT_TRUE(battle.staffs_[0]->IsAura());
    EXPECT_EQ(battle.staffs_[0]->auraType_, Staff::AURA_TYPE_NO_DAMAGE);
    EXPECT_TRUE(AppData::GetInstance()->proposal_->GetIdea(IdeaData::TYPE_GENRE)->destroyed_);
    // The battle works on its own Staff objects, which point back to the company's people through
    // a weak reference. Loading has to tie that link again.
    EXPECT_EQ(battle.staffs_[0]->original_.lock(), robot.Company().GetLeader());
    robot.SettleUntil([&] { return battle.enemy_.GetHp() < battle.enemy_.GetMaxHp(); });
  });
}

TEST_F(BattleSaveTest, AResumedFightKnowsItsStepAndTheNextBattleIsNew) {
  Play([](Robot& robot) {
    robot.Start();
    StartFight(robot);
    ReachStep(robot, DevelopForm::STEP_CONTENT);
    robot.Save();
  });
  // The middle run never enters the battle. Its save from the office must carry the waiting fight
  // along, or the third run would have nothing to continue.
  Play([](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    robot.WaitUntil([&] { return !RefCast<TitleForm>(robot.Top()); });
    ASSERT_TRUE(robot.Company().continueDevelop_);
    robot.Save();  // from the office, on the way back into the battle
  });
  Play([](Robot& robot) {
    DevelopForm& battle = ContinueBattle(robot);
    robot.Step(3);
    EXPECT_TRUE(robot.Shows(AppData::GetInstance()->proposal_->GetIdea(IdeaData::TYPE_CONTENT)->name_));

    // The same DevelopForm reference is read after the new battle starts, so anything left over
    // from the resumed one would show up here, such as a later state or parameters above zero.
    AbandonBattle(robot);
    StartBattle(robot);
    EXPECT_EQ(battle.GetState(), DevelopForm::STATE_WIPE);
    EXPECT_EQ(battle.params_, Array<int>(DevelopForm::PARAM_END));
  });
}

TEST_F(BattleSaveTest, AnAutoSaveWaitsForTheEndOfTheStep) {
  Play([](Robot& robot) {
    // Opening and closing a dialog gives a reserved auto-save its chance. The reservation stays
    // set while the battle holds the save back and is cleared once it goes through.
    const auto readNotice = [&] {
      robot.Open(SubForm::MakeDialog("..."));
      robot.Settle();
    };
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    World().ReserveAutoSave();
    readNotice();
    EXPECT_TRUE(World().IsReservedAutoSave()) << "the step would have to begin again";
    battle.BombAttack(battle.enemy_.GetHp(), 0, DevelopForm::STAFF_ID_HELPER);
    ReachBattleState(robot, DevelopForm::STATE_GET_TREASURE_BOX);
    readNotice();
    EXPECT_TRUE(World().IsReservedAutoSave()) << "the boxes still fly to the chest";
    ReachBattleState(robot, DevelopForm::STATE_IDEA_COMBINATION);
    battle.isIdeaSelected_ = true;
    readNotice();
    EXPECT_FALSE(World().IsReservedAutoSave());
  });
}

TEST_F(BattleSaveTest, AStepThatWasSavedAmidBeginsAgainWithItsHelpers) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    for (const int effect : {HelperData::EFFECT_TYPE_FITS_UP, HelperData::EFFECT_TYPE_LIKE_AND_DISLIKE_UP}) {
      const auto hasEffect = [=](const HelperData* helper) { return helper->effectType_ == effect; };
      DataManager::GetInstance()->helperData_.FindIf(hasEffect)->ExeEffect();
    }
    // A blow as large as the enemy's HP wins at once, but the save is made at STATE_STEP_CLEAR,
    // which still belongs to the step. The next run therefore meets the genre again.
    battle.BombAttack(battle.enemy_.GetHp(), 0, DevelopForm::STAFF_ID_HELPER);
    ReachBattleState(robot, DevelopForm::STATE_STEP_CLEAR);
    battle.params_ = {10, 20, 30, 40, 50};
    World().SaveOrTell();  // as when coins arrive
  });
  Play([](Robot& robot) {
    const DevelopForm& battle = ContinueBattle(robot);
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    EXPECT_EQ(battle.GetStep(), DevelopForm::STEP_GENRE);
    // The helper's effect outlives the restart because it was called in the step that begins
    // again. It lasts for that step only, so it must be gone when the content step is reached.
    EXPECT_TRUE(battle.isBetterCompatibility_);
    EXPECT_EQ(battle.params_, (Array<int>{10, 20, 30, 40, 50})) << "those are in the save";
    ReachStep(robot, DevelopForm::STEP_CONTENT);
    EXPECT_FALSE(battle.isBetterCompatibility_);
  });
}

TEST_F(BattleSaveTest, AWonStepIsNeverFoughtAgain) {
  // There is no robot.Save() here: whatever the next run finds was saved by the battle itself
  // after the win.
  const auto winAndDie = [](Robot& robot) {
    WinStep(robot);
    Battle().bug_.now = 0;  // or a debugging would follow the last step
    robot.Step(3);
  };
  Play([&](Robot& robot) {
    robot.Start();
    const Ref<Proposal> sequel = PlanTitle(robot);
    sequel->lastGame_ = New<GameRecord>();
    StartFight(robot, sequel);
    winAndDie(robot);
  });
  Play([&](Robot& robot) {
    EXPECT_EQ(ContinueBattle(robot).GetStep(), DevelopForm::STEP_CONTENT);
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    winAndDie(robot);
  });
  Play([&](Robot& robot) {
    EXPECT_EQ(ContinueBattle(robot).GetStep(), DevelopForm::STEP_METHOD);
    robot.SettleUntil(SubForm::TYPE_COMBINATION_PROPOSAL);

    // The sequel is given up for a plain title, whose last step is then won. With no bugs left,
    // the final run must go straight to the completion screen.
    AbandonBattle(robot);
    StartFight(robot);
    ReachStep(robot, DevelopForm::STEP_METHOD);
    winAndDie(robot);
  });
  Play([](Robot& robot) {
    ContinueBattle(robot);
    robot.SettleUntil(SubForm::TYPE_DEVELOP_COMPLETE);
  });
}

TEST_F(BattleSaveTest, TheDebuggingSavesItself) {
  Play([](Robot& robot) {
    robot.Start();
    StartFight(robot);
    ReachStep(robot, DevelopForm::STEP_DEBUG);
  });
  Play([](Robot& robot) {
    DevelopForm& battle = ContinueBattle(robot);
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    // Nobody saved by hand in the first run either. The count stays at 1, so taking up the
    // debugging again does not count as another one.
    EXPECT_EQ(battle.GetStep(), DevelopForm::STEP_DEBUG);
    EXPECT_EQ(battle.enemy_.GetHp(), 20);
    EXPECT_EQ(battle.debugCount_, 1);
  });
}

}  // namespace

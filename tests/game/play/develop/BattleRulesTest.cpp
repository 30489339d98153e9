/*
 * Checks the numbers behind a battle in two ways. Plain tests call the rules directly with values
 * at and around their limits, and use many draws where chance is involved. The tests with a robot
 * set up a real battle, change its fields, call its handlers or single updates, and compare hit
 * points, bugs, parameters and states. Several of them hold the team's charge and the time still,
 * so that one hit or attack can be followed alone.
 */
#include <algorithm>
#include <set>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/EnemySkillData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/BattleRules.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"
#include "robot/Sales.h"

namespace {

class BattleRulesTest : public GameTest {
 protected:
  static DataManager& Tables() { return *DataManager::GetInstance(); }
  static Proposal& Project() { return *AppData::GetInstance()->proposal_; }

  static void GiveJob(Staff& staff, int attribute) {
    // Takes the first job of that group and relies on the table having one.
    staff.SetJobId(Tables().jobData_.FindIf([=](const JobData* job) { return job->jobGroup_ == attribute; })->id_);
  }
  // Returns the table row, so a test can work out its expectation from the skill's own effects.
  static SkillData* GiveSkill(Staff& staff, int type) {
    SkillData* skill = Tables().skillData_.FindIf([=](const SkillData* row) { return row->type_ == type; });
    staff.ChangeSkill(skill->id_);
    return skill;
  }
  /// Nobody strikes, while the effects fly on.
  static void LetEffectsLand(DevelopForm& battle) {
    for (int update = 0; update < 120; ++update) {
      // Both are reset before each update: the time, so the step doesn't run out, and the charge,
      // so no member gets as far as a blow.
      battle.remainingTime_ = 100;
      for (const Ref<Staff>& staff : battle.staffs_) staff->attackCharge_ = 0;
      battle._update(0);
    }
  }
};

TEST(BattleRulesNumbersTest, QualityRanks) {
  // Covers both sides of a limit: 79 is still rank 0 and 80 is 1, 3499 is 5 and 3500 is 6.
  // Negative values get 0, and 6 is where it ends.
  for (const auto& [param, rank] : {std::pair{-1, 0}, {79, 0}, {80, 1}, {999, 4}, {3499, 5}, {3500, 6}, {100000, 6}}) {
    EXPECT_EQ(DevelopForm::GetRankByParam(param), rank) << param;
  }
}

/// The least and the greatest of many draws.
std::pair<int, int> RangeOf(auto draw) {
  // The results are compared for equality, so both ends have to turn up within 500 draws. This
  // suits rules with few distinct results; a wide, even spread would make a test fail by chance.
  Array<int> draws(500);
  std::ranges::generate(draws, draw);
  const auto [least, greatest] = std::ranges::minmax(draws);
  return {least, greatest};
}

TEST(BattleRulesNumbersTest, TimeLeftRaisesTheBonusOfADefeat) {
  // Each unit of time left adds one percent: 200 becomes 200 * 150 / 100 = 300 with 50 left.
  for (const auto& [time, paid] : {std::pair{0, 200}, {1, 202}, {50, 300}, {100, 400}}) {
    EXPECT_EQ(BattleRules::GetClearBonus(200, time), paid) << time;
  }
  // A box is possible up to 10 before the end, and none from 11 on.
  for (const auto& [time, most] : {std::pair{0, 1}, {10, 1}, {11, 0}}) {
    EXPECT_EQ(RangeOf([=] { return BattleRules::DrawLastMinuteBoxes(time); }), (std::pair{0, most})) << time;
  }
}

TEST(BattleRulesNumbersTest, WhatFitsMakesFewerBugs) {
  // A better match moves the range down, 5 to 10 becoming 3 to 8 at 79 and 1 to 6 at 120, with no
  // further gain at 999. A negative score counts like 0. For a special idea the figures are
  // double: 3 to 8 becomes 6 to 16.
  const struct {
    int rank, matchingScore;
    bool isSpecial;
    std::pair<int, int> bugs;
  } ideas[] = {{5, -40, false, {5, 10}}, {5, 0, false, {5, 10}}, {5, 79, false, {3, 8}}, {5, 120, false, {1, 6}},
               {5, 999, false, {1, 6}},  {5, 60, true, {6, 16}}, {1, 120, false, {1, 2}}};
  for (const auto& [rank, score, isSpecial, bugs] : ideas) {
    EXPECT_EQ(RangeOf([&] { return BattleRules::DrawBugs(rank, score, isSpecial); }), bugs) << rank << ": " << score;
  }

  // Speed lowers the chance, from 54 to 24 percent for a weak match at 100, but even a fast member
  // with a strong match keeps 4 percent.
  const struct {
    int speed, match, percent;
  } members[] = {{0, BattleRules::MATCH_WEAK, 54},
                 {0, BattleRules::MATCH_EVEN, 27},
                 {0, BattleRules::MATCH_STRONG, 9},
                 {100, BattleRules::MATCH_WEAK, 24},
                 {900, BattleRules::MATCH_STRONG, 4}};
  for (const auto& [speed, match, percent] : members) {
    EXPECT_EQ(BattleRules::GetBugChance(speed, match), percent) << speed << ": " << match;
  }
}

TEST(BattleRulesNumbersTest, ATimeOutQuartersTheExperienceThatIsNotPaid) {
  // What is already paid stays whole and the rest is quartered: 60 earned with 20 paid leaves 20 +
  // 40 / 4 = 30. With 23 earned the rest of 3 gives 3 / 4 = 0, so 20 is left.
  const struct { int earned, paid, left; } steps[] = {{100, 0, 25}, {60, 20, 30}, {23, 20, 20}, {47, 47, 47}};
  for (const auto& [earned, paid, left] : steps) {
    EXPECT_EQ(BattleRules::GetTimeOutExp(earned, paid), left) << earned << ", " << paid;
  }
  const struct {
    // Small sums pass unchanged. Large ones end at 1000 for hardware 0 and at 3000 for hardware 1,
    // while hardware 2 keeps all 90000.
    int hardware, earned, left;
  } tapers[] = {{0, 300, 300}, {0, 2800, 650}, {0, 90000, 1000}, {1, 800, 800}, {1, 90000, 3000}, {2, 90000, 90000}};
  for (const auto& [hardware, earned, left] : tapers) {
    EXPECT_EQ(BattleRules::GetTaperedExp(earned, hardware), left) << hardware << ": " << earned;
  }
}

TEST(BattleRulesNumbersTest, BlowsHaveLimits) {
  // The experience is a tenth of the damage, but no more than the enemy's hit points: 600 gives
  // 60, 2000000 against 30 gives 30, and a blow at an enemy with none left gives 0.
  const struct {
    int damage, enemyHp, exp;
    std::pair<int, int> gain;
  } blows[] = {{0, 500, 0, {0, 0}},
               {3, 500, 0, {0, 0}},
               {105, 500, 10, {22, 38}},
               {600, 500, 60, {360, 450}},
               {2000000, 30, 30, {200300, 500300}},
               {50, 0, 0, {7, 14}}};
  for (const auto& [damage, enemyHp, exp, gain] : blows) {
    EXPECT_EQ(BattleRules::GetHitExp(damage, enemyHp), exp) << damage;
    EXPECT_EQ(RangeOf([&] { return BattleRules::DrawHitGain(damage); }), gain) << damage;
  }
  // A programmer passes on 70 percent for parameter 2, then the bonus applies: 200 * 70 / 100 =
  // 140, and 140 * 150 / 100 = 210.
  EXPECT_EQ(BattleRules::GetParamGain(200, JobData::ATTRIBUTE_PROGRAMMER, 2, 150), 210);
  EXPECT_EQ(BattleRules::GetParamGain(200, JobData::ATTRIBUTE_PROGRAMMER, 1, 150), 1);  // they never raise it much

  // Half of 25 is rounded down to 12. The guard below takes that 12 off instead, so 13 remain, and
  // a rate above 100 ends at 0 rather than healing.
  EXPECT_EQ(BattleRules::GetShotDamage(25, 50), 12);
  EXPECT_EQ(BattleRules::GetDamageInAura(40, 130), 0);
  EXPECT_EQ(BattleRules::GetDamageBehindGuard(25, 50), 13);
  EXPECT_EQ(BattleRules::GetDamageBehindGuard(25, 130), 0);
}

TEST(BattleRulesNumbersTest, TheMixOfJobsSetsTheTeamsPower) {
  // Each array counts the members per job. The second team is the largest with one job missing at
  // index 1, and drops to half power; one member of each job gives 105.
  const std::pair<std::array<int, 5>, int> teams[] = {
      {{0, 1, 0, 0, 0}, 100}, {{4, 0, 2, 2, 2}, 50}, {{1, 1, 1, 1, 1}, 105}, {{0, 3, 5, 2, 2}, 110}};
  for (const auto& [members, rate] : teams) {
    EXPECT_EQ(BattleRules::GetAttributeBonusRate(BattleRules::GetAttributeBonus(members)), rate) << rate;
  }
}

TEST(BattleRulesNumbersTest, AStockFliesInPowersOfTen) {
  // The pieces add up to the stock, as many of each power as its digit says: 1 + 2 + 3 + 4 = 10
  // pieces for 1234. Nothing flies for zero or less.
  EXPECT_EQ(BattleRules::SplitParamStock(1234), (Array<int>{1000, 100, 100, 10, 10, 10, 1, 1, 1, 1}));
  EXPECT_EQ(BattleRules::SplitParamStock(201), (Array<int>{100, 100, 1}));
  EXPECT_TRUE(BattleRules::SplitParamStock(0).empty());
  EXPECT_TRUE(BattleRules::SplitParamStock(-5).empty());
}

TEST_F(BattleRulesTest, HitsFeedTheParametersOfTheMembersJob) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    battle.enemy_.hp_ = battle.enemy_.maxHp_ = 900000;
    Staff& staff = *battle.staffs_[1];
    GiveJob(staff, JobData::ATTRIBUTE_PROGRAMMER);
    // Without a skill the gain depends on the hit and the job alone.
    staff.ChangeSkill(-1);

    // A hit of 100 gains 22 to 37, of which a programmer passes on 100, 70 or 10 percent.
    const std::pair<int, int> ranges[]{{22, 37}, {0, 0}, {15, 25}, {0, 0}, {2, 3}};
    std::set<int> raised;
    for (int hit = 0; hit < 30; ++hit) {
      // Cleared before each hit, so the greatest value afterwards shows which parameter this hit
      // has raised. If none was, the search gives 0, and the lower limit of 22 fails.
      battle.params_.assign(DevelopForm::PARAM_END, 0);
      battle.OnStaffAttackHit(staff.id_, 100, 0, 184);
      LetEffectsLand(battle);
      const int type = std::ranges::max_element(battle.params_) - battle.params_.begin();
      EXPECT_GE(battle.GetParam(type), ranges[type].first);
      EXPECT_LE(battle.GetParam(type), ranges[type].second);
      raised.insert(type);
    }
    EXPECT_EQ(raised, (std::set{0, 2, 4}));
    // Exact, because nobody else struck while the effects were landing.
    EXPECT_EQ(battle.enemy_.GetHp(), 900000 - 30 * 100);
    EXPECT_GT(battle.GetBugsNum(), 0);

    battle.params_.assign(DevelopForm::PARAM_END, 0);
    const SkillData* boost = GiveSkill(staff, SkillData::TYPE_GAME_PARAM_BOOST);
    battle.OnBonusIconHit(JobData::ATTRIBUTE_PROGRAMMER, 0, 200, staff.id_);
    battle.OnBonusIconHit(JobData::ATTRIBUTE_PROGRAMMER, 1, 200, DevelopForm::STAFF_ID_HELPER);
    battle.AddParam(2, 200000);
    // The programmer's full 200 is multiplied by the skill's percentage, so 200 * percent / 100 is
    // twice the percentage. The helper's icon for a parameter outside the job gives 1, and 200000
    // stops at 99999.
    EXPECT_EQ(battle.params_, (Array<int>{2 * boost->effects_[SkillData::EFFECT_GAME_PARAM][0], 1, 99999, 0, 0}));
  });
}

TEST_F(BattleRulesTest, WhatTakesBugsOffWeakensTheirSwarmInTheDebugging) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    battle.AddBug(7);
    battle.BombAttack(5, 0, DevelopForm::STAFF_ID_HELPER);
    battle.MultiplyBugsNum(50);
    // Before the debugging a bomb leaves the bugs alone, so 7 * 50 / 100 gives 3.
    EXPECT_EQ(battle.GetBugsNum(), 3);

    ReachStep(robot, DevelopForm::STEP_DEBUG);
    // From here on bugs and hit points fall together: 20 - 3 = 17, then 17 * 50 / 100 = 8 for
    // both. The last bomb is stronger than what is left, and the count stops at 0.
    EXPECT_EQ(battle.enemy_.GetHp(), 20);
    battle.OnStaffAttackHit(battle.staffs_[0]->id_, 3, 0, 184);
    EXPECT_EQ(battle.GetBugsNum(), 17);
    battle.MultiplyBugsNum(50);
    EXPECT_EQ(battle.GetBugsNum(), 8);
    EXPECT_EQ(battle.enemy_.GetHp(), 8);
    battle.BombAttack(50, 0, DevelopForm::STAFF_ID_HELPER);
    EXPECT_FALSE(battle.enemy_.IsAlive());
    EXPECT_EQ(battle.GetBugsNum(), 0);
  });
}

TEST_F(BattleRulesTest, ABeatenEnemyDoesNotStrikeBack) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    IdeaData& genre = *battle.enemy_.currentIdea_;
    const int knowHow = genre.GetKnowHow();
    // Makes the first attack due in the very update in which the enemy is beaten.
    battle.remainingTime_ = battle.enemy_.GetAttackParam(0, Enemy::ATTACK_PARAM_TIMING);
    battle.BombAttack(battle.enemy_.GetHp(), 0, DevelopForm::STAFF_ID_HELPER);
    battle._update(0);
    EXPECT_EQ(battle.enemy_.GetState(), Enemy::STATE_EXPLOSION);
    EXPECT_EQ(battle.GetState(), DevelopForm::STATE_ENEMY_DESTROYED);

    // A blow that lands after the defeat must not count as another one, or the know-how below
    // would rise twice.
    battle.OnStaffAttackHit(battle.staffs_[0]->id_, 50, 0, 184);
    ReachBattleState(robot, DevelopForm::STATE_IDEA_COMBINATION);
    // The index still points at the first attack, so it was never carried out.
    EXPECT_EQ(battle.enemy_.nextAttackTimingIndex_, 0);
    EXPECT_EQ(genre.GetKnowHow(), knowHow + 1 + 5);  // for the defeat, and for the first one
    EXPECT_TRUE(genre.clear_);
  });
}

TEST_F(BattleRulesTest, TheEnemyGrowsWithTheProject) {
  Play([](Robot& robot) {
    robot.Start();
    Enemy& enemy = StartBattle(robot).enemy_;
    const IdeaData& genre = *Project().GetIdea(0);
    // The platform's users add hit points only from 20 upwards. Their share is taken off below, so
    // it doesn't blur the percentages.
    const int usersHp = Tables().platformData_[Project().platformId_]->GetUsersNum() / 12000;
    const auto hpWithoutUsers = [&] {
      // The hit points are worked out anew here, so this has to follow each change to the project.
      enemy.ReadyToNextStep();
      return enemy.GetHp() - (usersHp >= 20 ? usersHp : 0);
    };
    Project().grade_ = 2;
    const int plain = 2 * genre.GetHp() + Project().hardware_->GetPlusIdeaHp();
    EXPECT_EQ(hpWithoutUsers(), plain);
    Project().BitOn(Proposal::FLAG_SPECIAL_DEVELOP);
    EXPECT_EQ(hpWithoutUsers(), plain * 180 / 100);
    Project().lastGame_ = New<GameRecord>();
    Project().lastGame_->seriesCount_ = 3;
    // The bonus for the series is applied to the result of the one before. Each division drops its
    // remainder, so joining the two into one factor could give another number.
    EXPECT_EQ(hpWithoutUsers(), plain * 180 / 100 * 190 / 100);

    std::set<int> counts;
    const int plainSkill =
        Tables().enemySkillData_.FindIf([&](auto* skill) { return skill->group_ == genre.skillGroup_; })->id_;
    for (int schedule = 0; schedule < 40; ++schedule) {
      enemy.ReadyToNextStep();
      const int count = enemy.GetAttacksNum();
      // What remains after the genre's rank and 3 is the random part, which has to take the values
      // 1, 2 and 3 over the 40 schedules.
      counts.insert(count - genre.GetRank() - 3);
      EXPECT_EQ(enemy.GetAttackParam(count - 1, Enemy::ATTACK_PARAM_TIMING), 0);
      for (int attack = 0; attack < count - 1; ++attack) {
        const auto [timing, pending, skill] = enemy.attackParams_[attack];
        // With five attacks they lie 100 / 5 = 20 apart: around 70, 50, 30 and 10, each up to 5
        // off, and the last one at 0.
        EXPECT_NEAR(timing, (count - 2 - attack) * (100 / count) + 10, 5);
        // Two special skills never follow each other: an attack or the one before it uses the
        // genre's plain skill.
        EXPECT_TRUE(attack == 0 || skill == plainSkill || enemy.attackParams_[attack - 1][2] == plainSkill);
      }
    }
    EXPECT_EQ(counts, (std::set{1, 2, 3}));
  });
}

TEST_F(BattleRulesTest, AnAttackStopsTheTeamAndTheTime) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    const int onAll = Tables()
                          .enemySkillData_
                          .FindIf([](const EnemySkillData* skill) {
                            return skill->range_ == EnemySkillData::RANGE_ALL && !skill->HasTargetAttributes();
                          })
                          ->id_;
    // Each entry is a time, a mark that the attack is still to come, and a skill. The first is due
    // at once and strikes all members.
    battle.enemy_.attackParams_ = {{100, 1, onAll}, {0, 1, -1}};
    for (const Ref<Staff>& staff : battle.staffs_) staff->SetHp(5000);
    const int time = battle.GetRemainingTime();

    // The state holds for 30 updates and ends with the next one. The time must not have moved by
    // then, and the members are back at charging.
    for (int update = 0; update < 30; ++update) {
      battle._update(0);
      EXPECT_EQ(battle.GetState(), DevelopForm::STATE_ENEMY_ALL_ATTACK);
    }
    battle._update(0);
    EXPECT_EQ(battle.GetState(), DevelopForm::STATE_ENEMY_WAIT);
    EXPECT_EQ(battle.GetRemainingTime(), time);
    for (const Ref<Staff>& staff : battle.staffs_) {
      EXPECT_LT(staff->GetHp(), 5000);
      EXPECT_EQ(staff->GetDevelopState(), Staff::DEVELOP_STATE_CHARGE);
    }

    // A member who is falling when the next attack begins still goes down.
    battle.staffs_[0]->OnAttacked(100000);
    battle.OnEnemyAttack(false);
    LetEffectsLand(battle);
    EXPECT_FALSE(battle.staffs_[0]->IsAlive());
  });
}

TEST_F(BattleRulesTest, NeighboursAreThoseOfTheTeamOnAFloorWithAnEmptySlot) {
  Play([](Robot& robot) {
    robot.Start([](Robot& robot) {
      Room& floor = *robot.Company().GetRoom(0);
      // Leaves the second slot empty, so the team's two members sit in slots 0 and 2.
      floor.MoveStaffToWaitingRoom(floor.GetStaff(1));
    });
    DevelopForm& battle = StartFight(robot);
    ASSERT_EQ(battle.staffs_.Length(), 2);
    // GetStaff goes by the slot and GetStaffAt by the place in the team. Slot 2 is therefore place
    // 1, and an empty slot or a place outside the team gives nothing.
    EXPECT_EQ(battle.GetStaff(2), battle.GetStaffAt(1));
    EXPECT_FALSE(battle.GetStaff(1) || battle.GetStaffAt(-1) || battle.GetStaffAt(2));

    Staff &first = *battle.staffs_[0], &healer = *battle.staffs_[1];
    const int percent =
        GiveSkill(healer, SkillData::TYPE_RECOVERY_BOTH_SIDES_STAFF)->effects_[SkillData::EFFECT_RECOVERY][0];
    first.SetHp(1), healer.SetHp(1);
    battle.ChargeAllStaffsAuraMax();
    // All gauges are full, but a sleeper doesn't start an aura, so the healer's is the one
    // counted. It still reaches the sleeper across the empty slot.
    first.BitOn(Staff::FLAG_SLEEPING);
    EXPECT_EQ(battle.StartAuraAllStaffs(), 1);
    for (const Staff* staff : {&first, &healer}) {
      EXPECT_EQ(staff->GetHp(), 1 + percent * staff->GetParam(Staff::PARAM_HP) / 100);
    }

    first.SetHp(0), first.ChangeStateToDown();
    battle.RecoveryHpMaxAllStaffs();
    // A member who is down isn't healed and doesn't count here, so the team can be at full health
    // without being complete. Only the revival brings that member back, with half the hit points.
    EXPECT_TRUE(battle.IsAllStaffsHpMax());
    EXPECT_FALSE(battle.AllStaffsAreAlive());
    battle.RevivalAllStaffs(50);
    EXPECT_EQ(first.GetHp(), first.GetParam(Staff::PARAM_HP) / 2);
  });
}

TEST_F(BattleRulesTest, APepTalkLastsAsLongAsItsAura) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    Staff &coach = *battle.staffs_[0], &neighbour = *battle.staffs_[1];
    for (const Ref<Staff>& staff : battle.staffs_) staff->ChangeSkill(-1);
    coach.ChangeSkill(Tables().skillData_.FindIf([](const SkillData* skill) { return skill->IsTemp(); })->id_);
    const auto powerOfNeighbour = [&] {
      // The same seed before each decision makes the draws equal, so a difference in power can
      // only come from the aura.
      AppData::random_.SetSeed(1);
      neighbour.DecidePower();
      return neighbour.GetPower();
    };
    const int usual = powerOfNeighbour();

    coach.AddAuraGauge(2 * Staff::AURA_GAUGE_MAX);
    EXPECT_EQ(battle.StartAuraAllStaffs(), 1);
    EXPECT_GT(powerOfNeighbour(), usual);
    coach.EndAura();
    EXPECT_EQ(powerOfNeighbour(), usual);
  });
}

TEST_F(BattleRulesTest, ASequelInheritsAndATeamWithoutProgrammerIsWeak) {
  Play([](Robot& robot) {
    robot.Start();
    for (const Ref<Staff>& staff : robot.Company().staffs_) GiveJob(*staff, JobData::ATTRIBUTE_DESIGNER);
    const Ref<Proposal> sequel = PlanTitle(robot);
    sequel->lastGame_ = New<GameRecord>();
    sequel->lastGame_->params_ = {79, 80, 400, 1000, 4000};
    DevelopForm& battle = StartFight(robot, sequel);
    // The share inherited grows with the quality: nothing of 79, 5 percent of 80, 15 of 400, 25 of
    // 1000 and 30 of 4000.
    EXPECT_EQ(battle.params_, (Array<int>{0, 4, 60, 250, 1200}));
    EXPECT_EQ(battle.GetAttributeCombiBonusRatio(), 50);

    WinStep(robot);
    battle._update(0);
    EXPECT_EQ(battle.GetState(), DevelopForm::STATE_WAITING_FOR_ADD_BONUS_PARAM);  // it keeps its content
  });
}

}  // namespace

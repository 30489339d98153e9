/*
 * Gives commands during a development battle: firing auras, giving up and calling helpers. Command
 * reaches the menu and taps an entry, and ExpectNotice waits for the dialog that answers it. The
 * tests compare the battle's parameters, the company's money and coins and the helper's stock
 * before and after. Some go on in a second Play, which sees only what the first one left in the
 * save.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Battles.h"
#include "robot/Developing.h"
#include "robot/GameTest.h"
#include "robot/Meetings.h"

namespace {

class BattleCommandsTest : public GameTest {
 protected:
  // Finds the first helper in the table with this effect, leaving out those flagged as president.
  // The order of the table decides, so repeated calls give the same helper, also in a second Play.
  // The callers use the result without a check, so the effect must have such a row.
  static HelperData* HelperWith(int effect) {
    return DataManager::GetInstance()->helperData_.FindIf([effect](const HelperData* helper) {
      return helper->effectType_ == effect && !helper->Check(HelperData::FLAG_PRESIDENT);
    });
  }

  static void Command(Robot& robot, std::string_view caption) {
    // The menu is opened only if it is not on top already, so a test can open it first and change
    // the battle underneath.
    if (robot.TopType() != SubForm::TYPE_DEVELOP_COMMAND_MENU) robot.Open(SubForm::CreateDevelopCommandMenu(false));
    robot.Step(4);
    robot.Tap(caption);
  }

  /// A dialog with this text opens. It is tapped away.
  static void ExpectNotice(Robot& robot, std::string_view text) {
    robot.WaitFor(SubForm::TYPE_DIALOG);
    robot.WaitUntil([&] { return robot.Shows(text); }, 20);
    // Waits until the dialog is gone and the form below takes input again, so the next step does
    // not hit the closing dialog.
    robot.SettleUntil([&] { return robot.TopType() != SubForm::TYPE_DIALOG && robot.IsReady(); });
  }
};

TEST_F(BattleCommandsTest, AurasAreFiredTogether) {
  Play([](Robot& robot) {
    robot.Start();
    StartFight(robot);
    Command(robot, "全員のｵｰﾗを使う");
    ExpectNotice(robot, "たまっていませんでした");
    EXPECT_EQ(robot.Top().get(), &Battle());

    robot.Open(SubForm::CreateDevelopCommandMenu(false));
    // Filled while the menu is open, directly before the command; Command then finds the menu on
    // top and only taps.
    Battle().ChargeAllStaffsAuraMax();
    Command(robot, "全員のｵｰﾗを使う");
    robot.Tap("はい");
    ExpectNotice(robot, "3人のオーラを発動しました。");
    EXPECT_EQ(Battle().GetAuraGaugeMaxStaffsNum(), 0);
  });
}

TEST_F(BattleCommandsTest, GivingUpNeedsAnExplicitYesAndIsForGood) {
  Play([](Robot& robot) {
    robot.Start();
    const MenuForm& menu = *FormManager::GetInstance()->menuForm_;
    OpenMeetingTab(robot);
    StartFight(robot);
    // This save still contains the project. The test does not save again, so the second run finds
    // no project only if giving up was itself written to the save.
    robot.Save();
    const auto ask = [&] {
      Command(robot, "開発中止…");
      robot.SettleUntil(SubForm::TYPE_DIALOG);
      robot.Step(5);
    };
    ask();
    // The return key must not count as a yes: it leads back to the command menu and the project
    // goes on.
    robot.Press("return");
    robot.WaitFor(SubForm::TYPE_DEVELOP_COMMAND_MENU);

    ask();
    robot.Tap("はい");
    robot.WaitFor(SubForm::TYPE_TALK);  // a member's comment, in the office
    EXPECT_FALSE(menu.IsOpen());
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_FALSE(AppData::GetInstance()->proposal_);
  });
}

TEST_F(BattleCommandsTest, AHelperIsPaidAndSpentOnceUnderAHeldFinger) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    HelperData* const usedUp = HelperWith(HelperData::EFFECT_TYPE_RECOVERY_ALL);
    HelperData* const helper = HelperWith(HelperData::EFFECT_TYPE_FITS_UP);
    usedUp->Add(0);
    helper->Add(2);
    company.AddMenu(Player::MENU_HELPER);
    company.AddCoin(10);
    StartFight(robot);
    const auto chooseHelper = [&] {
      Command(robot, "助っ人を呼ぶ");
      robot.SettleUntil(SubForm::TYPE_HELPER_SELECT);
      // The helper under test is expected on the last card, whose index is the number of helpers
      // minus one.
      robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | (company.GetHelpersNum() - 1));
    };

    chooseHelper();
    // Read with the helper chosen but not yet asked, so the later differences contain the payment
    // and the effect.
    const int coins = company.GetNumCoins(), fun = Battle().GetParam(DevelopForm::PARAM_FITS);
    robot.Tap("お願いする");
    robot.SettleUntil(SubForm::TYPE_HELPER_EXE);
    HurryShow(robot);
    EXPECT_EQ(robot.Top().get(), &Battle());
    EXPECT_EQ(company.GetNumCoins(), coins - helper->GetCost());
    EXPECT_EQ(helper->GetNum(), 1);
    EXPECT_GE(Battle().GetParam(DevelopForm::PARAM_FITS), fun + 20);

    // A new command has to wait until the battle runs again. The second call is then refused
    // although one is left in stock, because a helper works once per battle.
    robot.SettleUntil([] { return Battle().CanAdvanceTimeGauge(); });
    chooseHelper();
    ExpectNotice(robot, "一度まで使用できます");
  });
}

TEST_F(BattleCommandsTest, AHelperWhoIsPaidHelpsAfterARestart) {
  Play([](Robot& robot) {
    robot.Start();
    HelperData* const helper = HelperWith(HelperData::EFFECT_TYPE_FITS_UP);
    helper->Add(1);
    // Emptying the purse first makes the balance exactly 10, so the second run can check the price
    // without knowing the starting coins.
    robot.Company().UseCoin(robot.Company().GetNumCoins());
    robot.Company().AddCoin(10);
    StartFight(robot);
    robot.Open(SubForm::CreateHelperUseDialog(helper));
    robot.Tap("お願いする");
    robot.SettleUntil(SubForm::TYPE_HELPER_EXE);
    // Saved while the helper's show is running, after the payment. The second run must neither
    // lose the effect nor charge again.
    World().SaveOrTell();  // as when coins arrive
  });
  Play([](Robot& robot) {
    ContinueBattle(robot);
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    const HelperData& helper = *HelperWith(HelperData::EFFECT_TYPE_FITS_UP);
    EXPECT_GE(Battle().GetParam(DevelopForm::PARAM_FITS), 20);
    EXPECT_EQ(robot.Company().GetNumCoins(), 10 - helper.GetCost());
    EXPECT_EQ(helper.GetNum(), 0);
    EXPECT_TRUE(helper.IsUsed());
  });
}

TEST_F(BattleCommandsTest, HelpersDoWhatTheirRowsSay) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    const auto call = [](int effect) { HelperWith(effect)->ExeEffect(); };
    battle.AddBug(100);
    // The effects build on each other: 100 bugs are halved to 50, and a tenth of those leaves 5.
    call(HelperData::EFFECT_TYPE_BUG_HALF);
    EXPECT_EQ(battle.GetBugsNum(), 50);
    call(HelperData::EFFECT_TYPE_BUG_ONE_TENTH);
    EXPECT_EQ(battle.GetBugsNum(), 5);

    const int hp = battle.enemy_.GetHp();
    call(HelperData::EFFECT_TYPE_ENEMY_HP_UP);
    const int raisedHp = battle.enemy_.GetHp();
    EXPECT_GT(raisedHp, hp);
    // The bomb is compared with the raised health, as the enemy may still have more than it began
    // with.
    call(HelperData::EFFECT_TYPE_BOMB_A);
    EXPECT_LT(battle.enemy_.GetHp(), raisedHp);

    Staff& downed = *battle.staffs_[0];
    downed.SetHp(0);
    // The health and the state are set together, because this bypasses the battle's own way of
    // downing a member.
    downed.developState_ = Staff::DEVELOP_STATE_DOWN;
    EXPECT_TRUE(HelperWith(HelperData::EFFECT_TYPE_REVIVAL_ALL)->CanExeEffect());
    call(HelperData::EFFECT_TYPE_REVIVAL_ALL);
    EXPECT_TRUE(downed.IsAlive());
    call(HelperData::EFFECT_TYPE_AURA_ALL);
    EXPECT_TRUE(battle.AllStaffsAreAura());
    // With an aura on all members the helper has nothing left to do and must refuse.
    EXPECT_FALSE(HelperWith(HelperData::EFFECT_TYPE_AURA_ALL)->CanExeEffect());

    // These effects go on after the call, so the helper itself stays active and the battle keeps a
    // flag or a rate for each.
    for (const int lasting : {HelperData::EFFECT_TYPE_TREASURE_GET, HelperData::EFFECT_TYPE_LIKE_AND_DISLIKE_UP,
                              HelperData::EFFECT_TYPE_DAMAGE_REDUCTION}) {
      call(lasting);
      EXPECT_TRUE(HelperWith(lasting)->active_) << lasting;
    }
    EXPECT_TRUE(battle.isGetTreasureDirectly_ && battle.isBetterCompatibility_);
    EXPECT_EQ(battle.damageReductionRate_, 50);
  });
}

TEST_F(BattleCommandsTest, HelperScreensOpenedByNumberHaveNoHelperAndClose) {
  Play([](Robot& robot) {
    robot.Start();
    for (const int type : {SubForm::TYPE_GET_HELPER, SubForm::TYPE_HELPER_USE_DIALOG, SubForm::TYPE_HELPER_EXE}) {
      // A form created from its type alone has no helper to show, so it must take itself off the
      // stack within a few steps instead of using a null helper.
      AppData::Push(SubForm::CreateSubForm(type));
      robot.Step(5);
      EXPECT_TRUE(SubForm::OnStack().empty()) << type;
    }
  });
}

TEST_F(BattleCommandsTest, ARefusedCallCostsNothingAndTheLastCallEndsWithAGoodbye) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    StartFight(robot);
    // With the whole team at full health there is nobody to heal and nobody to revive, so both
    // calls below are refused.
    for (const Ref<Staff>& member : Battle().GetStaffsVector()) member->RecoverHpMax();
    const auto call = [&](int effect) {
      HelperWith(effect)->Add(1);
      robot.Open(SubForm::CreateHelperUseDialog(HelperWith(effect)));
      robot.Tap("お願いする");
    };

    const std::int64_t money = company.GetMoney();
    call(HelperData::EFFECT_TYPE_RECOVERY_ALL);
    ExpectNotice(robot, "体力が減っている人が");
    call(HelperData::EFFECT_TYPE_REVIVAL_ALL);
    ExpectNotice(robot, "倒れている人がいませんでした");
    EXPECT_EQ(company.GetMoney(), money);

    // This helper is paid in coins. Without them the use dialog comes back and the call stays in
    // stock.
    company.UseCoin(company.GetNumCoins());
    call(HelperData::EFFECT_TYPE_FITS_UP);
    robot.SettleUntil(SubForm::TYPE_HELPER_USE_DIALOG);
    EXPECT_EQ(HelperWith(HelperData::EFFECT_TYPE_FITS_UP)->GetNum(), 1);

    call(HelperData::EFFECT_TYPE_DAMAGE_REDUCTION);
    robot.SettleUntil(SubForm::TYPE_HELPER_EXE);
    HurryShow(robot);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_TALK);
    // Measured against the money from before the refusals, so the one successful call is all that
    // was paid.
    EXPECT_EQ(company.GetMoney(), money - HelperWith(HelperData::EFFECT_TYPE_DAMAGE_REDUCTION)->GetCost());
  });
}

}  // namespace

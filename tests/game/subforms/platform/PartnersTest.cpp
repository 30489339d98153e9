/*
 * Wins companies over to the player's platform and checks what a level takes from stamina and
 * waiting staff, and that a refusal takes nothing. Companies are looked up by id in AppData, while
 * the list offers those whose find_ flag is set in DataManager, so the tests set that flag before
 * they open it. The last test closes an empty list and a celebration in unusual ways.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/CompanyData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Company.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Developing.h"
#include "robot/GameTest.h"
#include "robot/Invariants.h"
#include "robot/Platforms.h"
#include "robot/Staffing.h"

class PartnersTest : public GameTest {
 protected:
  static Ref<Company> Partner(int id) { return AppData::GetInstance()->SearchCompany(id); }
  static void ListCompanies(int count) {
    // Marks ids 0 to count - 1, so a count of 12 is enough to include company 9.
    for (int id = 0; id < count; ++id) DataManager::GetInstance()->companyData_[id]->find_ = true;
  }
  static void OpenList(Robot& robot) { robot.Open(SubForm::CreateSubForm(SubForm::TYPE_COMPANY_LIST)); }
};

TEST_F(PartnersTest, EachLevelTakesItsStaminaAndStaffOnceAndIsSaved) {
  static constexpr int ID = 9;
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Player& company = robot.Company();
    ListCompanies(12);
    // The index is the friendship level to be reached. The first win reaches 0 and asks for
    // nobody, so 6 are waiting; the second reaches 1 and takes two of 27 and one of 8, which
    // leaves 3. One of the three hired with id 27 remains.
    Partner(ID)->GetCompanyData()->requireStaffs_ = {{}, {{27, 2}, {8, 1}}, {}, {}, {}};
    for (const int id : {27, 8, 27, 27}) Hire(robot, id, BENCH);
    Platforms::OpenMenu(robot);
    Platforms::OpenPartners(robot);
    for (const int waiting : {6, 3}) {
      EXPECT_EQ(std::ranges::count(Platforms::GetWinnable(robot), ID), 1);
      // The cost is read before the win, because it belongs to the level about to be paid for.
      const int staminaLeft = company.GetStamina() - Partner(ID)->GetCost();
      Platforms::WinPartner(robot, ID);
      EXPECT_EQ(company.GetStamina(), staminaLeft);
      EXPECT_EQ(company.GetSubStaffsNum(), waiting);
    }
    EXPECT_EQ(company.GetSubStaffsNumMatchStaffDataId(27), 1);
    EXPECT_TRUE(AppData::GetInstance()->isDrawGameForm_);
    robot.Back();
    robot.Settle();
    EXPECT_EQ(Invariants::FindBroken(company), std::nullopt);  // nobody who left is still listed
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(Partner(ID)->GetFriendly(), 1);
    EXPECT_EQ(Partner(ID)->platformId_, robot.Company().GetMyPlatformData()->id_);
    EXPECT_EQ(robot.Company().companyList_.Size(), 1);
  });
}

TEST_F(PartnersTest, RefusalsCostNothingAndTheClosestCompaniesComeLast) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    Player& company = robot.Company();
    ListCompanies(2);
    // A company at the maximum has no level left to win and is listed last, so entry 0 below is
    // one that can still be raised, despite its higher id.
    Partner(0)->friendly_ = Company::FRIENDLY_MAX;
    Partner(1)->friendly_ = Company::FRIENDLY_MIN;
    Partner(1)->GetCompanyData()->requireStaffs_ = {{}, {{27, 1}}, {}, {}, {}};
    company.UseStamina(company.GetStamina());
    OpenList(robot);
    // Stamina is checked before staff. It is empty in the first round and refilled at the end of
    // it, so the second attempt gets as far as the staff.
    for (const char* refusal : {"スタミナが足りません", "必要なスタッフが足りません。"}) {
      ConfirmEntry(robot, 0);
      robot.WaitUntil([&] { return robot.Shows(refusal); }, 60);
      robot.Settle();
      // Empty in the first round and full in the second; a value in between would mean that the
      // refusal had used some.
      EXPECT_TRUE(company.GetStamina() == 0 || company.IsMaxStamina());
      company.RecoverStaminaFull();
    }
    for (const int id : {100101, 0}) {
      Platforms::TapPartner(robot, id);
      EXPECT_EQ(robot.TopType(), SubForm::TYPE_COMPANY_LIST);
      // Company 100101 can still rise and shows what the next level brings, while company 0 is at
      // its maximum and shows no such promise.
      EXPECT_EQ(robot.Shows("親密度が上昇します。"), id != 0);
    }
    EXPECT_EQ(Partner(1)->GetFriendly(), Company::FRIENDLY_MIN);
    EXPECT_EQ(Partner(100101)->GetFriendly(), Company::FRIENDLY_MIN);
  });
}

TEST_F(PartnersTest, AnEmptyListAndARemovedCelebrationDoNoHarm) {
  Play([](Robot& robot) {
    robot.Start();
    OpenList(robot);
    // No company has been marked as found, so the keys move and confirm in a list without entries,
    // which must stay open.
    for (const char* key : {"down", "return", "up", "return"}) robot.Press(key);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_COMPANY_LIST);
    robot.Leave();

    AppData& world = *AppData::GetInstance();
    robot.Open(SubForm::CreateGetCompany(Partner(0), nullptr));
    EXPECT_FALSE(world.isDrawGameForm_);
    // The celebration switches off drawing of the game form while it is up. Removing it from
    // outside, without its usual end, must switch drawing on again, or the game form would stay
    // undrawn.
    world.RemoveAllSubForms(false);
    robot.Settle();
    EXPECT_TRUE(world.isDrawGameForm_);
  });
}

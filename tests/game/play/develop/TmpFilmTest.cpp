// Throw-away (battledraw): pictures of the battle. Deleted before the report.
#include <cstdlib>
#include "framework/runtime/Log.h"
#include "game/data/AppData.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/staff/Staff.h"
#include "game/model/projects/Proposal.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"
// The DISABLED_ prefix makes googletest skip this test unless disabled tests are asked for. FW,
// FH, FL and FT must be set in the environment, because their values are used without a null
// check; only FF is optional.
TEST_F(GameTest, DISABLED_Film) {
  setup_.player.width = atoi(getenv("FW")); setup_.player.height = atoi(getenv("FH")); setup_.language = getenv("FL");
  Play([](Robot& r) {
    using D = DevelopForm;
    int n = 0;
    // Advances exactly `wait` ticks, so shot(7) makes six plain steps and one measured step. Only
    // that last step lies between the start and end of the draw call log, so the sum printed
    // belongs to the frame in the picture. Numbering starts at 100, which keeps the file names in
    // order when sorted.
    auto shot = [&](int wait) { r.Step(wait-1); Log::StartLogDrawCall(); r.Step(); {int c=0; for (auto& [k,v]: Log::EndLogDrawCall()) { c+=v; if (false) fprintf(stderr,"%s=%d;",k.c_str(),v);} fprintf(stderr,"%d ",c);} r.Picture("f" + std::to_string(100 + n++)); };
    auto top = [&] { r.SettleUntil([&] { return r.Top().get() == &Battle() && r.IsReady(); }); };
    r.Start();
    const int team = atoi(getenv("FT"));
    // Each helper gets 0, 1 or 2 depending on its id, so the larger team has a mix of helpers.
    if (team > 3) { HireTeam(r, team); for (HelperData* h : DataManager::GetInstance()->helperData_) h->Add(h->id_ % 3); }
    D& b = StartBattle(r);
    if (getenv("FF")) AppData::GetInstance()->proposal_->BitOn(atoi(getenv("FF")));
    shot(7); shot(19); shot(15);
    r.WaitUntil([&] { return b.state_ == 1; }); shot(12); top(); shot(8); shot(20);
    ReachBattleState(r, 2); b.isFirstIdeaCombi_ = team > 3; shot(12); shot(22);
    ReachBattleState(r, 3); top();
    b.enemy_.hp_ = b.enemy_.maxHp_ = team > 3 ? 4000 : 600;
    if (team > 3) { b.AddParam(0, 1234); b.AddParam(1, 345); b.AddParam(2, 56); b.AddParam(3, 12345);}
    if (team>3) r.Drag(17,0,-12,0,8); shot(9); shot(6); top(); shot(14); top(); shot(22); top();
    b.enemy_.Attack(); shot(8); shot(11); top();
    ReachBattleState(r, 3);
    b.staffs_[0]->SetHp(0), b.staffs_[0]->ChangeStateToDown();
    b.ChargeAllStaffsAuraMax(); b.staffs_[2]->BitOn(Staff::FLAG_SLEEPING); b.staffs_[2]->bodyStateTime_ = 60;
    b.enemy_.attackParams_.clear();
    r.Step(); r.Settle(); top();
    r.TapAt(b.GetBoardX() + b.GetStaffDrawX(1) + 20, b.GetStaffDrawY(1) + 25); shot(2);
    b.StartAuraAllStaffs(); b.BombAttack(234, 0, -3); shot(10); top();
    b.OnEnemyAttack(true); shot(24); top(); ReachBattleState(r, 3);
    b.remainingTime_ = 10;
    // The damage is the enemy's whole remaining HP, read at this moment, and the film then waits
    // for state 10.
    b.BombAttack(b.enemy_.GetHp(), 0, -3); shot(14);
    ReachBattleState(r, 10); shot(14); shot(31);
    ReachBattleState(r, 12); shot(6);
    ReachBattleState(r, 13); b.isIdeaSelected_ = true;
    ReachStep(r, 2); shot(20); ReachStep(r, 4); shot(2); top(); shot(38);
  });
}

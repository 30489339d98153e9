/*
 * Lets the player pick the floor that develops a project and one of three ways to sell it, then
 * takes the money and starts the battle. InitDevelopPolicy fetches project, platform and last
 * choices, UpdateDevelopPolicy moves floor and row, and Choose checks the team and pays. Commit
 * records the start and sets isPaid_, which holds back saving until the next update of this form
 * goes to StartBattle. floor_ decides which team all checks and figures refer to. Row 0 is the
 * team, and each policy sits one row below its own number.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/planning/PlanningBoxes.h"
#include "game/subforms/widgets/IdlingStaff.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"
#include "resources/ResWindow.h"

/// Which floor develops the project, and how it will be sold. Paying for that starts the battle.
class SubFormDevelopPolicy final : public SubForm {
 public:
  explicit SubFormDevelopPolicy(bool fromStock) : SubForm(TYPE_DEVELOP_POLICY), fromStock_(fromStock) {}

  /// Between the payment and the battle the project isn't saved.
  bool HoldsSaves() const override { return isPaid_; }

  bool OnTouchEvent(const TouchEvent& e) override {
    // Only tracks which arrow glows. A touch can also end as lost or cancelled, and without these
    // cases the arrow would stay lit. The base class still gets every event.
    if (e.component->id == GameView::ID_ARROWPRESS) {
      if (e.type == TouchEvent::TYPE_ON) heldArrow_ = e.component->value;
      if (e.type == TouchEvent::TYPE_UP || e.type == TouchEvent::TYPE_LOST || e.type == TouchEvent::TYPE_CANCEL) {
        heldArrow_ = NO_ARROW;
      }
    }
    return SubForm::OnTouchEvent(e);
  }

 private:
  struct Policy {
    std::string_view caption, explanation;
    int event;  // when it is chosen
  };
  static constexpr int NO_EVENT = -1, NO_ARROW = -1;
  /// By Proposal::DEVELOP_POLICY_; the rows under the team's.
  static constexpr Policy POLICIES[] = {
      {"有料で公開", "一般的な販売法・DLは少ない傾向", NO_EVENT},
      {"基本無料で公開", "無料効果でDLが増えるが単価は下がる", EventIds::EV_FIRST_DEVELOP_POLICY_2},
      {"基本無料+長期運営", "DLを増やし、さらに長期的に利益を得る", EventIds::EV_FIRST_DEVELOP_POLICY_3},
  };
  // Row 0 only shows the team. Rows 1 to 3 are the policies, so row - 1 or select_ - 1 gives the
  // index into POLICIES, and a further policy needs a further row here.
  static constexpr int ROW_TEAM = 0, ROWS_NUM = 4;
  static constexpr int TIRED_HP_RATIO = 30;
  static constexpr int WIDTH = 228, HEIGHT = 204, POLICY_W = 204, ROW_H = 36;

  void InitMode() override { InitDevelopPolicy(); }
  void UpdateMode() override { UpdateDevelopPolicy(); }
  void DrawMode(Graphics& g) override { DrawDevelopPolicy(g); }

  Player& Company() const { return *apdat_->player_; }
  // Depends on floor_, which has to be a valid index before the first call.
  Room& Team() const { return *Company().rooms_[floor_]; }
  // The number of rooms is checked first, so room 1 is asked only if it exists.
  bool HasSecondTeam() const { return Company().GetRoomsNum() > 1 && Company().GetRoom(1)->GetStaffsNum() > 0; }

  bool IsSpecial() const { return project_->Check(Proposal::FLAG_SPECIAL_DEVELOP); }
  // A special challenge adds its own price to that of the platform, whatever the policy.
  std::int64_t CostOf(int policy) const {
    return platform_->GetDevelopCost(policy) + (IsSpecial() ? project_->GetSpecialDevelopCost() : 0);
  }
  /// The platform's page promises that one can develop without money: the free title needs none.
  bool IsOnCredit(int policy) const { return policy == Proposal::DEVELOP_POLICY_FREE && !IsSpecial(); }

  void InitDevelopPolicy() {
    project_ = apdat_->proposal_;
    platform_ = GetPlannedPlatform(*project_, fromStock_);
    // The saved floor may not fit the present rooms: a saved 1 with a single room becomes 0.
    floor_ = std::clamp(apdat_->save_->ints[AppData::SAVEI_LAST_TEAM], 0, Company().GetRoomsNum() - 1);
    // An empty floor gives way to one with staff. This has to come before select_ is set, because
    // ChangeFloor puts the cursor on the team row.
    if (Team().GetStaffsNum() == 0) ChangeFloor(1);
    select_ = Company().lastDevelopPolicyMenu_;
    isPaid_ = false;
    heldArrow_ = NO_ARROW;

    // The usual talk is tried only if the one for the first visit doesn't start.
    if (!StartEvent(EventIds::EV_FIRST_DEVELOP_POLICY)) StartEvent(EventIds::EV_DEVELOP_POLICY);
    if (HasSecondTeam()) StartEvent(EventIds::EV_FIRST_DEVELOP_POLICY_2FLOORS);
  }

  void UpdateDevelopPolicy() {
    // Comes before all input, so nothing can be changed or paid a second time after the payment.
    if (isPaid_) return StartBattle();
    StepWipe();
    CommonSeb(RESCOM_SEB_FINGER_L).Frame();
    StepSelection(*canvas_, select_, ROWS_NUM, Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) return ChangeFloor(1);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) return ChangeFloor(-1);
    // The team row can't be confirmed, as it stands for no policy.
    if (select_ != ROW_TEAM && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Choose(select_ - 1);
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  /// To the next other floor that has staff, if there is one.
  void ChangeFloor(int step) {
    const int floors = Company().GetRoomsNum();
    for (int distance = 1; distance < floors; ++distance) {
      // Adding floors keeps the sum positive, since distance stays below it: with 3 floors, from
      // floor 0, step -1 and distance 2 give 1. If no other floor has staff, neither floor nor
      // cursor changes.
      const int floor = (floor_ + floors + step * distance) % floors;
      if (Company().GetRoom(floor)->GetStaffsNum() == 0) continue;
      floor_ = floor;
      select_ = ROW_TEAM;
      return;
    }
  }

  void Choose(int policy) {
    // A busy team is turned away before UseMoney, so no money is taken for a start that can't
    // happen.
    if (Team().IsInPlatformDevelop()) {
      Push(LT("このチームは\nﾌﾟﾗｯﾄﾌｫｰﾑ開発中です。"));
    } else if (Team().IsInReinforce()) {
      // For a title on credit the second argument is false, which lets it through with too little
      // money. In the other cases a shortage leads to the talk below, and nothing is committed.
      Push(LT("このチームは\nアイデア強化中です。"));
    } else if (Company().UseMoney(CostOf(policy), !IsOnCredit(policy))) {
      Commit(policy);
    } else {
      StartEventNoMoney(CostOf(policy));
    }
  }

  // Runs only after UseMoney has succeeded. From here on there is no way back to the choice.
  void Commit(int policy) {
    auto& saved = apdat_->save_->ints;
    apdat_->RemoveAllEffects();
    // The hardware and the plan each have a stamina cost, and both are due.
    Company().UseStamina(project_->hardware_->staminaCost_ + project_->GetStaminaCost());
    project_->StartDevelopment(platform_->id_, policy);
    saved[AppData::SAVEI_LAST_TEAM] = saved[AppData::SAVEI_DEVELOP_ROOM] = floor_;
    // Stores the row, not the policy, because InitDevelopPolicy puts it straight into select_.
    Company().lastDevelopPolicyMenu_ = select_;
    // Set before the talks, so saving is already held back while they run.
    isPaid_ = true;

    if (POLICIES[policy].event != NO_EVENT) StartEvent(POLICIES[policy].event);
    // The warning includes a ratio of exactly 30. The development goes ahead regardless.
    if (Team().GetAllStaffsHpRatio() <= TIRED_HP_RATIO) StartEvent(EventIds::EV_POLICY_SELECT_LOW_HP);
  }

  void StartBattle() {
    // While a title from the stock is made, the staff may be at work on new plans.
    project_->IsStock() ? Company().RemoveProposalStock(project_) : Company().RemoveAllProposals();
    if (IsSpecial()) {
      // Remembers when the last special challenge began.
      apdat_->save_->lngs[AppData::SAVEL_SPECIAL_CHALLENGE_LAST_TIME] = AppData::GetTime();
      Lib::ConnectAccessCounter("sp_dev", Lib::COUNT_STATE_NUVRA_SERVICE);
    } else if (project_->Check(Proposal::FLAG_FESTIVAL_DEVELOP)) {
      Lib::ConnectAccessCounter("fes_dev", Lib::COUNT_STATE_NUVRA_SERVICE);
    }
    formMan_->ChangeCurrentForm(apdat_->frmDevelop_, false);
  }

  void DrawDevelopPolicy(Graphics& g) {
    {
      AppData::DrawMiniWindow(g, WIDTH, HEIGHT, wipeRatio_);
      // DrawMiniWindow leaves its clip in place for the title, and this takes it away at the end
      // of the block, before status and team are drawn.
      const Finally endWindow([&] { g.PopClip(); });
      g.DrawString(LT("開発の方針"), WIDTH / 2, 7, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    }
    AppData::DrawMiniStatus(g, WIDTH);
    DrawTeam(g);

    // Opens the contents from the upper left along with the window: at a ratio of 50 the visible
    // part is 114 x 102. Status and team were drawn before and aren't cut by it.
    const ClipGuard wipe(g, 0, 0, WIDTH * wipeRatio_ / 100, HEIGHT * wipeRatio_ / 100);
    DrawTeamFigures(g);
    // The policy boxes lie at 60, 99 and 138, below the team row.
    for (int row = 1; row < ROWS_NUM; ++row) DrawPolicyBox(g, row, 12, 21 + 39 * row);
    if (select_ != ROW_TEAM) {
      g.SetColor(AppData::DEF_COLOR_WHITE);
      g.DrawText(LT(POLICIES[select_ - 1].explanation), 4, 183, WIDTH - 8, Graphics::ANCHOR_CENTER);
    }
    if (Team().IsInPlatformDevelop() || Team().IsInReinforce()) {
      g.SetColor(AppData::DEF_COLOR_RED);
      AppData::DrawFukidashiStr(g, LT(Team().IsInPlatformDevelop() ? "ﾌﾟﾗｯﾄﾌｫｰﾑ開発中" : "ｱｲﾃﾞｱ強化中"), 62,
                                35 + frame_ / 10 % 2);
    }
    if (HasSecondTeam()) DrawFloorArrows(g);
  }

  void DrawTeam(Graphics& g) const {
    constexpr int STRIP_W = 214, PIECE_W = 60, POSE = RESHUMAN_SEB_WAIT_RIGHT;
    g.DrawRect2(7, 21, 216, ROW_H, AppData::Rgb(62, 126, 147));
    // The background is laid in pieces of 60, the last one cut to what remains: 60, 60, 60 and 34
    // make 214.
    for (int x = 0; x < STRIP_W; x += PIECE_W) {
      g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], 8 + x, 22, 0, 46, std::min(PIECE_W, STRIP_W - x), 34);
    }
    // Members move closer together the more there are, between 24 and 8 apart: 4 or fewer get 24,
    // 6 get 16, 12 or more get 8. The max avoids a division by zero on an empty floor.
    const int members = Team().GetStaffsNum(), step = std::clamp(96 / std::max(members, 1), 8, 24);
    // Centres the row on 87. Six members begin at 87 - 16 * 5 / 2 = 47 and end at 127.
    int x = 87 - step * (members - 1) / 2;
    for (const Ref<Staff>& staff : Team().staffs_) {
      // x moves on only when someone is drawn, so an empty slot leaves no gap.
      if (staff) DrawIdlingStaff(g, std::exchange(x, x + step), 51, POSE, staff->staffData_->id_, frame_);
    }
  }

  void DrawTeamFigures(Graphics& g) const {
    ResourceManager& common = *apdat_->resCom_;
    common.DrawSeb(g, 147, 23, RESCOM_SEB_FLOOR_FRAME);
    // floor_ counts from 0, the display from 1. The number's place depends on the language of the
    // frame behind it.
    AppData::DrawNumImage(g, floor_ + 1, RESCOM_SEB_NUM3, En() ? 189 : Ko() ? 165 : 161, 25, Graphics::ANCHOR_RIGHT);
    common.DrawSeb(g, 147, 41, RESCOM_SEB_STAMINA_STR);
    AppData::DrawHorizontalMeter(g, RESCOM_SEB_HP_GAUGE, 166, 41, Team().GetAllStaffsHpRatio());
    if (select_ == ROW_TEAM) common.DrawSeb(g, 219, 47, RESCOM_SEB_FINGER_L);
    GameView::AddTouch(g, GameView::ID_LIST, 7, 21, 216, ROW_H, GameView::VALUE_SELECT | ROW_TEAM,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  void DrawPolicyBox(Graphics& g, int row, int x, int y) const {
    ResourceManager& common = *apdat_->resCom_;
    const std::int64_t cost = CostOf(row - 1);
    common.DrawSeb(g, x, y, RESCOM_SEB_HARD_BOX, 2);
    g.DrawString(LT(POLICIES[row - 1].caption), x + 22, y + 4, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_WHITE);
    common.DrawSeb(g, x + 124, y + 18, RESCOM_SEB_ROLL_MONEY, 0);
    // Paying for one doesn't change how the others look.
    const std::int64_t spent = isPaid_ ? CostOf(select_ - 1) : 0;
    // After the payment the player's money is already lower, so the price paid is taken off the
    // cost being checked. Of 1000, a policy for 300 leaves 700: one for 900 is checked as 600 and
    // stays affordable, as before.
    const bool isTooDear = !Company().CheckMoney(cost - spent);
    AppData::DrawNumImage(g, AppData::CommaSeparate(cost), isTooDear ? RESCOM_SEB_NUM_RED : RESCOM_SEB_NUM_BLUE,
                          x + 192, y + 20, 0, Graphics::ANCHOR_RIGHT, AppData::WITH_COMMAS);
    // The free title keeps its red number when money is short, but isn't shaded, because Choose
    // accepts it on credit.
    if (isTooDear && !IsOnCredit(row - 1)) Lib::FillRectAlpha(g, x, y, POLICY_W, ROW_H);
    if (row == select_) common.DrawSeb(g, x + 202, y + 25, RESCOM_SEB_FINGER_L);
    if (Team().IsInPlatformDevelop()) Lib::FillRectAlpha(g, x, y, POLICY_W, ROW_H);
    GameView::AddTouch(g, GameView::ID_LIST, x, y, POLICY_W, ROW_H, GameView::VALUE_SELECT | row,
                       TouchOption::Create(TouchOption::FLAG_MARKER).Margin(0, 0, 0, 0));
  }

  void DrawFloorArrows(Graphics& g) const {
    // Goes 0, 1, 2, 3 in steps of 5 frames and starts over. The arrows move outwards with it, the
    // left from 19 to 16 and the right from 210 to 213.
    const int reach = frame_ % 20 / 5;
    DrawFloorArrow(g, 0, GameView::KEYID_LEFT, 19 - reach);
    DrawFloorArrow(g, 1, GameView::KEYID_RIGHT, 210 + reach);
  }

  /// `side` 0 is the left one. Its area is that half of the view.
  void DrawFloorArrow(Graphics& g, int side, int key, int x) const {
    const auto draw = [&] {
      apdat_->resWindow_->DrawSebAnchor(g, x, 37, RESWINDOW_SEB_FLOOR_ARROW, side,
                                        Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    };
    draw();
    // Drawing the arrow a second time in additive mode brightens it while its half is held.
    // heldArrow_ holds the value of the touch area, which is the same key as here.
    if (heldArrow_ == key) {
      const RenderModeGuard glow(g, Graphics::OP_ADD, 255, 255);
      draw();
    }
    // The area is meant in coordinates of the view, so the origin is taken off: in a view of 240
    // with the origin at 6, the right half starts at 120 - 6 = 114.
    GameView::AddTouch(g, GameView::ID_ARROWPRESS, VIEW_W / 2 * side - g.GetOriginX(), 0, VIEW_W / 2, 50, key,
                       TouchOption::Create(TouchOption::FLAG_THROUGH).Margin(0, 0, 120, 10));
  }

  const bool fromStock_;
  // Together with platform_ this is filled by InitDevelopPolicy, and the costs can't be asked
  // before that.
  Ref<Proposal> project_;
  PlatformData* platform_ = nullptr;
  // Index into the player's rooms. ChangeFloor moves it only to floors with staff.
  int floor_ = 0;
  int heldArrow_ = NO_ARROW;  // its key
  bool isPaid_ = false;       // the battle starts once the talks about it are over
};

Ref<SubForm> SubFormFactories::CreateDevelopPolicy(bool fromDevelopStock) {
  return New<SubFormDevelopPolicy>(fromDevelopStock);
}

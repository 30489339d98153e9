/*
 * Plays a break scene that takes two presses. InitAllRest picks the figures at random from the
 * player's rooms, and UpdateAllRest lets them rise into view before it reads a press. The first
 * press then goes to Recover, and the second closes the form. processStep_ tells DrawAllRest which
 * pose and message to show, while appearFrame_ drives the rise.
 */
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/IdlingStaff.h"
#include "resources/ResEffect.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// The break in which all staff get their hit points back.
class SubFormAllRest final : public SubForm {
 public:
  SubFormAllRest() : SubForm(TYPE_ALL_REST) {}

 private:
  enum Step { ALL_REST_STEP_STAFFS_APPEAR, ALL_REST_STEP_RECOVERY };
  static constexpr int FIGURES = 5, APPEAR_DELAY = 10, APPEAR_FRAMES = 20;
  static constexpr int BAR_X = 5, BAR_W = 230, BAR_H = 40, STAGE_W = 240, STAGE_Y = 45;
  static constexpr int FigureX(int index) { return 75 + 21 * index; }

  void InitMode() override { InitAllRest(); }
  void UpdateMode() override { UpdateAllRest(); }
  void DrawMode(Graphics& g) override { DrawAllRest(g); }

  void InitAllRest() {
    const Player& player = *apdat_->player_;
    // Starts below zero, so ten updates pass before the rise begins at 0. No press is read in the
    // 30 updates up to APPEAR_FRAMES.
    appearFrame_ = -APPEAR_DELAY;
    processStep_ = ALL_REST_STEP_STAFFS_APPEAR;
    SetEvent(EVENT_TYPE_ALL_REST);
    for (int& staffDataId : staffDataIds_) {
      // The draws are independent, so the same room, and even the same person, can come up more
      // than once.
      const int floor = Lib::Random(player.GetRoomsNum());
      const Ref<Staff> member = player.GetRoom(floor)->GetStaffRandom();
      // A room may yield nobody. The id is then 0, and DrawIdlingStaff is still called for that
      // place.
      staffDataId = member ? member->staffData_->id_ : 0;
    }
  }

  void UpdateAllRest() {
    if (appearFrame_ < APPEAR_FRAMES) {
      ++appearFrame_;
      return;
    }
    if (!TakeNextPress()) return;
    if (processStep_ == ALL_REST_STEP_STAFFS_APPEAR) return Recover();
    Pop();
  }

  void Recover() {
    processStep_ = ALL_REST_STEP_RECOVERY;
    // The points come back at the first press, not when the form closes, so the message drawn from
    // now on is already true.
    apdat_->player_->RecoveryAllStaffsHpMax();
    for (int i = 0; i < FIGURES; ++i) {
      apdat_->AddEffect(effects::FireFlower{FigureX(i), 105, RESEFFECT_SEB_RECOVERY}, AppData::FORMID_SUB);
    }
    apdat_->PlayChime();
  }

  void DrawAllRest(Graphics& g) {
    const bool isRested = processStep_ == ALL_REST_STEP_RECOVERY;
    AppData::SetOffsetPosCenter(g, STAGE_W, 170);
    DrawBar(g, 0, LT("全員休憩"));
    resEvents_->DrawSeb(g, 0, STAGE_Y, RESEVENT_SEB_STAGE);
    {
      const ClipGuard clip(g, 0, STAGE_Y, STAGE_W, 58);
      // y runs from 131 to 111 while the clip ends at 103, so the figures come up from behind the
      // stage's lower edge.
      const int y = 111 + Graph::Easing(20, 0, APPEAR_FRAMES, appearFrame_, 80);
      const int sebId = isRested ? RESHUMAN_SEB_RELAX_DOWN : RESHUMAN_SEB_WAIT_RIGHT;
      for (int i = 0; i < FIGURES; ++i) DrawIdlingStaff(g, FigureX(i), y, sebId, staffDataIds_[i], frame_);
    }
    if (isRested) {
      g.DrawString(LT("体力回復!"), STAGE_W / 2, 53, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_DARK_BROWN);
    }
    DrawBar(g, 130, LT(isRested ? "全員の体力が<co=f3ff00>すべて回復</co>した!" : "社員の皆さんがゆったりくつろいだ…"));
    DrawNextMark(g, BAR_X + BAR_W, 130 + BAR_H);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawBar(Graphics& g, int y, std::string_view text) const {
    AppData::DrawInfoBar(g, BAR_X, y, BAR_W, BAR_H);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, text, BAR_X, y, BAR_W, BAR_H, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  }

  Step processStep_ = ALL_REST_STEP_STAFFS_APPEAR;
  int appearFrame_ = 0;
  std::array<int, FIGURES> staffDataIds_{};
};

Ref<SubForm> NewSubFormAllRest() { return New<SubFormAllRest>(); }

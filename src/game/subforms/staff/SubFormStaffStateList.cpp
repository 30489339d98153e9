/*
 * Shows the hit points and aura of one floor's staff in two columns and pages through the floors
 * with the up and down keys. The page is the only position kept; Floor turns it into a room index,
 * and ShownStaff fetches the members anew at each drawing, so changed values appear at once. The
 * select key opens the skills of the same floor.
 */
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/staff/FloorRoster.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "resources/ResCom.h"

/// Hit points and aura of everybody on a floor. Its pages are the floors, the highest first.
class SubFormStaffStateList final : public SubForm {
 public:
  SubFormStaffStateList(int floor, bool isFromDevelop)
      : SubForm(TYPE_STAFF_STATE_LIST), firstFloor_(floor), isFromDevelop_(isFromDevelop) {}

 private:
  static constexpr int CARD_W = 103;

  void InitMode() override { InitStaffStateList(); }
  void UpdateMode() override { UpdateStaffStateList(); }
  void DrawMode(Graphics& g) override { DrawStaffStateList(g); }

  // Reverses the order: with 3 floors, page 0 is floor 2 and page 2 is floor 0. InitStaffStateList
  // uses the same formula the other way round.
  int Floor() const { return numMaxPages_ - 1 - page_; }

  /// During a battle the team's copies hold the current values.
  Array<Ref<Staff>> ShownStaff() const {
    const DevelopForm& battle = *apdat_->frmDevelop_;
    // Only the team's own floor is replaced; the other pages show the company's staff even when
    // opened from the battle.
    if (isFromDevelop_ && Floor() == battle.GetTeamFloor()) return battle.GetStaffsVector();
    return apdat_->player_->rooms_[Floor()]->GetStaffsVector().ToArray();
  }

  void InitStaffStateList() {
    numMaxPages_ = apdat_->player_->GetRoomsNum();
    scrollValue_ = page_ = numMaxPages_ - 1 - firstFloor_;
  }

  void UpdateStaffStateList() {
    // Down leads to the next lower floor, and the ends join: with 3 floors, page 2 is followed by
    // page 0.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) page_ = Lib::Wrap(page_ + 1, 0, numMaxPages_ - 1);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) page_ = Lib::Wrap(page_ - 1, 0, numMaxPages_ - 1);
    // Keeps the scroll bar's value on the page the keys have chosen.
    scrollValue_ = page_;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Push(SubForm::CreateStaffSkillList(Floor()));
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void DrawStaffStateList(Graphics& g) const {
    const Array<Ref<Staff>> staffs = ShownStaff();
    DrawRosterWindow(g, 196, Floor(), LT("残り体力 ｵｰﾗｹﾞｰｼﾞ"), staffs.empty());
    for (int i = 0; i < staffs.Length(); ++i) {
      // Filled row by row: the member with i = 3 goes to the right column of the second row, at x
      // = 5 + 103 = 108.
      DrawStaffStateBox(g, *staffs[i], 5 + CARD_W * (i % 2), ROSTER_TOP + ROSTER_ROW_H * (i / 2));
    }
    GameView::AddTouch(g, GameView::ID_VSCROLLBAR, 213, ROSTER_TOP, 5, 156, GameView::VALUE_SCROLL,
                       TouchOption::Create({numMaxPages_, numMaxPages_ > 1 ? 1 : 0, GameView::VALUE_PAGE}));
    DrawMeetingButton(g, LT("スキル確認"), 112, 202, 106, 0, false);
  }

  void DrawStaffStateBox(Graphics& g, const Staff& staff, int x, int y) const {
    DrawBox(g, x, y, CARD_W, ROSTER_ROW_H, AppData::Rgb(192, 217, 222), AppData::Rgb(228, 248, 250));
    DrawRosterFigure(g, staff, x, y, frame_);
    const std::string maxHp = "/" + std::to_string(staff.GetParam(Staff::PARAM_HP));
    // The maximum is drawn first because its width decides where the current value ends: right
    // before the slash, however many digits follow.
    const int width = AppData::DrawNumImage(g, maxHp, RESCOM_SEB_NUM_BLUE, x + 100, y + 7, Graphics::ANCHOR_RIGHT);
    AppData::DrawNumImage(g, staff.hp_, RESCOM_SEB_NUM_YELLOW_2, x + 100 - width, y + 7, Graphics::ANCHOR_RIGHT);
    AppData::DrawAuraGauge(g, x + 83, y + 18, staff.auraGauge_);
  }

  // Read only by InitStaffStateList, so a repeated Init returns to this floor.
  const int firstFloor_;
  const bool isFromDevelop_;
};

Ref<SubForm> SubFormFactories::CreateStaffStateList(int floor, int /*staffRoomType*/, bool isFromDevelop) {
  return New<SubFormStaffStateList>(floor, isFromDevelop);
}

/*
 * Lists the members of one floor with their skills in a scrolling column and opens the details of
 * the selected skill. Init copies the floor's staff and sizes the scroll list by that copy, so a
 * row number is valid for both. The scroll list owns the selection: each update copies it into the
 * screen's select_, which the drawing and the select key then use.
 */
#include "game/data/tables/people/SkillData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/ScrollList.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/staff/FloorRoster.h"
#include "game/subforms/widgets/Buttons.h"

/// The skills of everybody on a floor.
class SubFormStaffSkillList final : public SubForm {
 public:
  explicit SubFormStaffSkillList(int floor) : SubForm(TYPE_STAFF_SKILL_LIST), floor_(floor) {}

 private:
  static constexpr int VISIBLE_ROWS = 6, ROW_X = 5, ROW_W = 206;

  void InitMode() override { InitStaffSkillList(); }
  void UpdateMode() override { UpdateStaffSkillList(); }
  void DrawMode(Graphics& g) override { DrawStaffSkillList(g); }

  void InitStaffSkillList() {
    // A copy of the list taken at Init; later arrivals and departures don't show until Init runs
    // again.
    staffs_ = apdat_->player_->rooms_[floor_]->GetStaffsVector().ToArray();
    scrollList_ = New<::ScrollList>(1, VISIBLE_ROWS, staffs_.Length(), staffs_.Length(), ROSTER_ROW_H, 0);
  }

  // A tap sets the screen's selection, the keys move the list's.
  void SetTouchValue(int type, int value) override {
    SubForm::SetTouchValue(type, value);
    // With one column the row is also the index, so both fields get the same value. Without this
    // the next update would overwrite the tapped selection with the list's old one.
    if (GameView::TypeOf(type) == GameView::VALUE_SELECT) scrollList_->select_ = scrollList_->cursorY_ = value;
  }

  void UpdateStaffSkillList() {
    scrollList_->Update();
    select_ = scrollList_->select_;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      // An empty floor has no element to index, and a member without a skill opens nothing.
      SkillData* skill = staffs_.empty() ? nullptr : staffs_[select_]->GetSkill();
      if (skill) Push(CreateSkillInfo(skill));
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU, Canvas::KEY_1)) {
      Pop();
    }
  }

  void DrawStaffSkillList(Graphics& g) const {
    DrawRosterWindow(g, 197, floor_, LT("スキル確認"), staffs_.empty());
    scrollList_->DrawScrollBar(g, 213, ROSTER_TOP);
    scrollList_->AddAreaTouch(g, ROW_X, ROSTER_TOP, ROW_W);
    DrawRows(g);
    DrawClickButton(g, 59, 202, 106, GameView::VALUE_KEY | GameView::KEYID_1, false);
    g.DrawString(LT("体力確認"), 112, 215, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_BLACK);
  }

  void DrawRows(Graphics& g) const {
    const int hatRoom = scrollList_->GetScrollY() == 0 ? 8 : 0;  // figures stand out of their rows
    // At the top of the list the clip starts 8 pixels higher, so the first figure isn't cut off.
    // Once scrolled it starts at ROSTER_TOP, or passing rows would show above the list.
    const ClipGuard clip(g, 0, ROSTER_TOP - hatRoom, VIEW_W, scrollList_->GetAreaHeight() + hatRoom);
    const auto rowY = [&](int row) { return ROSTER_TOP + scrollList_->GetScrollY() + ROSTER_ROW_H * row; };
    for (int i = 0; i < staffs_.Length(); ++i) {
      const int y = rowY(i);
      // Rows wholly outside the area are neither drawn nor given a touch area; partly visible ones
      // get both.
      if (y + ROSTER_ROW_H <= ROSTER_TOP || y >= ROSTER_TOP + scrollList_->GetAreaHeight()) continue;
      DrawStaffSkillBox(g, *staffs_[i], ROW_X, y);
      scrollList_->AddElementtouch(g, ROW_X, y, ROW_W, ROSTER_TOP, i);
    }
    // Comes after the rows, which would otherwise paint over it.
    if (!staffs_.empty()) DrawCursorRect(g, ROW_X, rowY(select_), ROW_W - 1, ROSTER_ROW_H - 1);
  }

  void DrawStaffSkillBox(Graphics& g, const Staff& staff, int x, int y) const {
    Lib::FillBox2(g, x, y, ROW_W, ROSTER_ROW_H, AppData::Rgb(198, 219, 222), AppData::Rgb(231, 251, 255));
    DrawRosterFigure(g, staff, x, y, frame_);
    // Without a skill the row keeps its box and figure and has no text.
    if (const SkillData* skill = staff.GetSkill()) {
      g.DrawString(skill->name_, x + 49, y + 13, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE,
                   AppData::DEF_COLOR_BLACK);
    }
  }

  const int floor_;
  Array<Ref<Staff>> staffs_;
};

Ref<SubForm> SubFormFactories::CreateStaffSkillList(int floor) { return New<SubFormStaffSkillList>(floor); }

/*
 * Provides the grid of staff cards on which the derived screens build. They supply the cards
 * through StaffAt, set up the grid with InitGrid, and then use UpdateGrid for input, Animate for
 * motion and the draw methods for the picture. DrawFrame comes first among these, as it moves the
 * origin for the rest. The list mode decides what a chosen card leads to, and phase_ lets level
 * and name take turns on the cards.
 */
#include "game/subforms/staff/StaffGrid.h"

#include <cmath>
#include <numbers>

#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/model/staff/StaffMove.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/StaffCards.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

// The member comes along only during a move. In other modes staff_ keeps what it had, such as the
// member for whom room is needed.
void StaffGrid::TakeOver(int mode, const Ref<Staff>& staff) {
  mode_ = mode;
  if (mode == STAFF_LIST_MODE_SELECT_CHANGE_FLOOR) staff_ = staff;
}

bool StaffGrid::OnTouchEvent(const TouchEvent& e) {
  // The event still goes to SubForm after the switch, so SwitchList must not destroy this form on
  // the spot.
  if (e.component->id == GameView::ID_BUTTON && e.type == TouchEvent::TYPE_CLICK) SwitchList();
  return SubForm::OnTouchEvent(e);
}

// Updating

void StaffGrid::InitGrid(int cards) {
  numMaxViewW_ = COLUMNS;
  numMaxViewH_ = VISIBLE_ROWS;
  numElements_ = numMaxElements_ = cards;
  listBoxHeight_ = CARD_H;
  space_ = CARD_SPACE;
  phase_ = PHASE_LEVEL;
}

// Moves the dialog out of dialog_, so its answer is acted on once and a second call gives -1.
int StaffGrid::TakeDialogId() {
  const Ref<SubForm> dialog = std::exchange(dialog_, nullptr);
  return dialog ? dialog->dialogId_ : -1;
}

void StaffGrid::Animate() {
  // Level and name show for 41 calls each, with a pause of 5 after either, which makes a cycle of
  // 92.
  constexpr int PHASE_FRAMES[PHASES_NUM] = {41, 5, 41, 5};
  CommonSeb(RESCOM_SEB_FINGER).Frame();
  CommonSeb(RESCOM_SEB_NEW).Frame();
  const Array<Ref<Seb>>& poses = apdat_->resHuman_->seb;
  poses[RESHUMAN_SEB_CHARA_SAMPLE00]->Frame();
  poses[RESHUMAN_SEB_WALK_DOWN]->Frame();
  // Steps this pose at half the speed of the others. The poses are shared by the cards, so they
  // advance here, once per call, and not while drawing.
  if (frame_ % 2 == 0) poses[RESHUMAN_SEB_WOW_TORNADE]->Frame();

  if (++phaseFrame_ < PHASE_FRAMES[phase_]) return;
  phaseFrame_ = 0;
  phase_ = (phase_ + 1) % PHASES_NUM;
}

bool StaffGrid::UpdateGrid() {
  if (isPreview_) {
    // The key that ends the preview does nothing else: the return below keeps it from also moving
    // the cursor or choosing a card.
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || canvas_->CheckKeyPulse(Canvas::KEY_UP) ||
        canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) {
      isPreview_ = false;
      formMan_->DrawAllForms();
    }
    return false;
  }
  ScrollListAndButton(CARD_H, CARD_SPACE);
  const Ref<Staff> staff = StaffAt(select_);
  // Resting on a newcomer merely notes that the mark was seen. The badge stays on the card until
  // DropSeenMarks clears both flags.
  if (staff && staff->Check(Staff::FLAG_NEW)) staff->BitOn(Staff::FLAG_DELETE_NEW);
  if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return false;
  if (isOnButton_) SwitchList();
  // True for an empty card as well, so the caller has to reckon with null from StaffAt. On the
  // button the key has been used up by the switch.
  return !isOnButton_;
}

void StaffGrid::OpenMember(const Ref<Staff>& staff) {
  switch (mode_) {
    case STAFF_LIST_MODE_BROWSE:
      Push(CreateStaffMenu(staff));
      break;
    case STAFF_LIST_MODE_SELECT_DISMISSAL:
      Push(CreateStaffStatus(staff, STAFF_STATUS_STEP_DISMISSAL));
      break;
    case STAFF_LIST_MODE_SELECT_USE_ITEM:
      Push(CreateStaffStatus(staff, STAFF_STATUS_STEP_NORMAL, {.closeShortcutButton = false}));
      break;
  }
}

void StaffGrid::DropSeenMarks(const Array<Ref<Staff>>& staffs) {
  for (const Ref<Staff>& staff : staffs) {
    if (staff && staff->Check(Staff::FLAG_DELETE_NEW)) staff->BitOff(Staff::FLAG_DELETE_NEW | Staff::FLAG_NEW);
  }
}

void StaffGrid::SwapWith(const Ref<Staff>& other) {
  StaffMove move(*apdat_->player_);
  move.Swap(staff_, other);
  move.Settle();
  // Both names are read for the message, so staff_ and the other member must exist. The tab
  // separates the values for <0> and <1>.
  ReportMove(LT("<co=0066CC><0></co>さんと\n<co=0066CC><1></co>さんを\n入れ替えました。",
                staff_->GetFullName() + "\t" + other->GetFullName()));
}

void StaffGrid::ReportMove(const std::string& text) {
  ReserveAutoSave();
  dialog_ = CreateDialog(text);
  // The tag lets TakeDialogId tell the end of a move from the answers to other dialogs.
  dialog_->dialogId_ = DIALOG_MOVED;
  Push(dialog_);
}

void StaffGrid::WarnOfCrowdedBench() { Push(LT("控え室の定員を超えています。\nスタッフを整理してください。")); }

// The window

void StaffGrid::DrawFrame(Graphics& g) const {
  AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, std::nullopt, 224, 196, 0, true, false, 0, true);
  // The window is already drawn, so this shift by x_ moves its contents and whatever is drawn
  // afterwards.
  g.SetOrigin(g.GetOriginX() + x_, g.GetOriginY());
  AppData::DrawInfoBar(g, -3, -3, 230, 39, style_.barColor);
  AppData::DrawMiniStatus(g, 224);
}

void StaffGrid::DrawItemStock(Graphics& g) const {
  if (mode_ != STAFF_LIST_MODE_BROWSE && mode_ != STAFF_LIST_MODE_SELECT_DISMISSAL) return;
  g.DrawString(LT("ｱｲﾃﾑ"), 167, 20, Graphics::ANCHOR_RIGHT, AppData::DEF_COLOR_WHITE);
  const int width =
      AppData::DrawNumImage(g, apdat_->player_->GetItemStock(), RESCOM_SEB_NUM_BLUE, 215, 21, Graphics::ANCHOR_RIGHT);
  // The icon follows the width of the number. At a width of 20 the digits begin at 195 and the
  // icon ends at 193, which leaves a gap of 2.
  apdat_->resCom_->DrawSebAnchor(g, 213 - width, 26, RESCOM_SEB_ITEM_ICON,
                                 Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
}

int StaffGrid::CountColor(bool isOver) const {
  if (!isOver) return AppData::DEF_COLOR_WHITE;
  // Runs through half a sine wave in 18 frames, from 0 to 170 degrees, so the sine never goes
  // negative. Red starts at 63 and peaks at 255 on the tenth frame.
  const double angle = frame_ % 18 * 10 * std::numbers::pi / 180;
  return Lib::GetColorOfRGB(ToInt(std::sin(angle) * 192) + 63, 0, 0);
}

void StaffGrid::DrawStaffListBg(Graphics& g) const {
  constexpr int WIDTH = 50 * COLUMNS, HEIGHT = ROW_PITCH * VISIBLE_ROWS + 2;
  // Each fill covers most of the one before. What remains is a pixel of both edge colours at the
  // left and right and one line of innerEdge along the bottom.
  g.FillRect(10, 36, WIDTH + 2, HEIGHT, style_.outerEdge);
  g.FillRect(11, 36, WIDTH, HEIGHT, style_.innerEdge);
  g.FillRect(12, 36, WIDTH - 2, HEIGHT - 1, style_.background);
}

void StaffGrid::DrawSwitchButton(Graphics& g, int x) const {
  DrawButton(g, x, 198, 80);
  if (isOnButton_) DrawFinger(g, x + 73, 207);
  // Without touch the button is still drawn and can show the finger; it just gets no touch area.
  if (!isTouchEnable_) return;
  GameView::AddTouch(g, GameView::ID_BUTTON, x, 198, 80, 27, 0, TouchOption::Create().Margin(10, 10, 0, 0));
}

// The cards

Vector2D StaffGrid::CardPosition(int index) const {
  // The scroll is negative once the list has moved up. Card 5 lies in column 1 of row 1, at x 63
  // and y 89, and a scroll of -52 brings it to y 37.
  return {13 + 50 * (index % COLUMNS), LIST_Y + touchScroll_ + ROW_PITCH * (index / COLUMNS)};
}

void StaffGrid::DrawCards(Graphics& g, int cards) {
  const ClipGuard clip(g, 0, LIST_Y - 1, 224, LIST_H + 2);
  if (!isPreview_) AddScrollListAreaTouch(g, 13, LIST_Y, 187, LIST_H);
  const int marker = mode_ == STAFF_LIST_MODE_SELECT_CHANGE_FLOOR ? TouchOption::FLAG_MARKER : 0;
  const int topRow = -touchScroll_ / ROW_PITCH;
  // Takes one row more than fits, since a list stopped between two rows shows parts of four. With
  // a scroll of -60 the top row is 1, and cards 4 to 19 are drawn if there are that many.
  for (int index = topRow * COLUMNS; index < std::min((topRow + VISIBLE_ROWS + 1) * COLUMNS, cards); ++index) {
    const Ref<Staff> staff = StaffAt(index);
    staff ? DrawCard(g, index, *staff) : DrawEmptyCard(g, index);
    if (isPreview_) continue;
    const auto [x, y] = CardPosition(index);
    AddScrollListTouch(g, x, y, 46, CARD_H, LIST_Y, LIST_H, index, TouchOption::FLAG_THROUGH | marker);
  }
}

void StaffGrid::DrawEmptyCard(Graphics& g, int index) const {
  const auto [x, top] = CardPosition(index);
  apdat_->resCom_->DrawSeb(g, x, top, RESCOM_SEB_STAFF_FRAME00, style_.firstCardFrame + 2);
  // A free desk is labelled as vacant, while a place without one is greyed out.
  if (HasDesk(index)) {
    g.DrawString(LT("空き"), x + 23, top + 36, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_GRAY);
  } else {
    g.FillRect(x + 1, top + 1, 43, 31, AppData::Rgb(221, 221, 221));
  }
}

void StaffGrid::DrawCard(Graphics& g, int index, Staff& staff) const {
  ResourceManager& common = *apdat_->resCom_;
  const auto [x, top] = CardPosition(index);
  const int centerX = x + 21;
  // select_ keeps its card during the preview and while the cursor is on the button, so the
  // highlight has to be switched off separately.
  const bool isSelected = index == select_ && !isPreview_ && !isOnButton_;
  common.DrawSeb(g, x, top, RESCOM_SEB_STAFF_FRAME00, style_.firstCardFrame + (isSelected ? 1 : 0));
  DrawFigure(g, staff, centerX, top, isSelected);
  common.DrawSeb(g, centerX - 12, top + 9, RESCOM_SEB_ICON_PARAM, staff.GetJobIcon());

  if (index != select_) {  // the plate tells it of the selected one
    if (phase_ == PHASE_LEVEL) DrawLevelAndCost(g, staff, centerX, top);
    DrawStaffHpGauge(g, staff, centerX - 18, top + 32, 0);
    if (staff.IsLeader()) common.DrawSeb(g, centerX + 16, top + 23, RESCOM_SEB_LEADER);
  }
  if (phase_ == PHASE_NAME) {
    if (staff.GetMotivation() > 0) DrawStaffMotivation(g, staff, centerX + 22, top + 1);
    g.SetColor(isSelected ? AppData::DEF_COLOR_WHITE : AppData::DEF_COLOR_BLACK);
    g.DrawText(staff.GetLastName(), x + 1, top + 36, 44, Graphics::ANCHOR_CENTER);
  }
  // Comes last, so that the badge lies over the frame and the figure.
  if (staff.Check(Staff::FLAG_NEW)) common.DrawSeb(g, centerX - 24, top + 27, RESCOM_SEB_NEW);
}

void StaffGrid::DrawFigure(Graphics& g, const Staff& staff, int centerX, int top, bool isSelected) const {
  // The visible part ends at top + 31. The selected figure is anchored at top + 29 and so stands 6
  // pixels higher in it than the others.
  const ClipGuard clip(g, centerX - 18, top + 3, 39, 28);
  if (isSelected) {
    const int pose = mode_ == STAFF_LIST_MODE_BROWSE ? RESHUMAN_SEB_WALK_DOWN : RESHUMAN_SEB_WOW_TORNADE;
    Staff::DrawStaff(g, centerX, top + 29, pose, staff.staffData_->id_, apdat_->resHuman_->seb[pose]->GetCurFrame());
    return;
  }
  const RenderModeGuard mode(g);
  // Applies to the cards without the cursor; the selected figure has returned above and is drawn
  // in full strength.
  AppData::SetRenderMode(g, Graphics::OP_ADD, 192, 63);
  Staff::DrawStaff(g, centerX, top + 35, RESHUMAN_SEB_WAIT_DOWN, staff.staffData_->id_);
}

void StaffGrid::DrawLevelAndCost(Graphics& g, const Staff& staff, int centerX, int top) const {
  constexpr int LV_FRAME = 19, COST_LAYER = 1;
  ResourceManager& common = *apdat_->resCom_;
  const int levelW =
      AppData::DrawNumImage(g, staff.level_, RESCOM_SEB_NUM_MINI, centerX + 14, top + 38, Graphics::ANCHOR_RIGHT);
  // The label is placed by the width of the right-aligned number. With digits 12 wide, they begin
  // at centerX + 2 and the label at centerX - 8.
  common.DrawSeb(g, centerX + 14 - levelW - 10, top + 38, RESCOM_SEB_NUM_MINI, LV_FRAME, 0);

  const int costW = AppData::DrawNumImage(g, staff.GetCost(), RESCOM_SEB_NUM_MINI, centerX + 24, top + 1, 0,
                                          Graphics::ANCHOR_RIGHT, 1, COST_LAYER);
  // A fixed icon ignores the width of the cost. Otherwise it ends where the digits begin, and a
  // longer number pushes it to the left.
  if (style_.costIconIsFixed) return common.DrawSeb(g, centerX - 1, top + 1, RESCOM_SEB_MINI_COST);
  common.DrawSebAnchor(g, centerX + 24 - costW, top + 1, RESCOM_SEB_MINI_COST, Graphics::ANCHOR_RIGHT);
}

void StaffGrid::DrawCardCursor(Graphics& g) const {
  const auto [x, top] = CardPosition(select_);
  // Scrolling can carry the selected card out of sight. With card 0 and a scroll of -52, its lower
  // edge is at 36, above the list at 37, and nothing is drawn.
  if (isPreview_ || isOnButton_ || top + CARD_H <= LIST_Y || top >= LIST_Y + LIST_H) return;
  // Leaves 3 pixels around the list, because the cursor's frame begins 2 pixels outside the card.
  const ClipGuard clip(g, 0, LIST_Y - 3, VIEW_W, LIST_H + 6);
  DrawCursorRect(g, x - 2, top - 2, 48, 53, false);
  const int fingerX = x + 50 - frame_ / 6 % 2;
  apdat_->resCom_->DrawSeb(g, fingerX, top + 21, RESCOM_SEB_FINGER_L);
  if (mode_ == STAFF_LIST_MODE_SELECT_CHANGE_FLOOR) {
    // The member being moved travels with the finger, so this mode needs staff_ to be set.
    Staff::DrawStaff(g, fingerX + 2, top + 21, RESHUMAN_SEB_WAIT_DOWN, staff_->staffData_->id_);
  }
  // The plate lies over the card's name, so the two take turns.
  const Ref<Staff> staff = StaffAt(select_);
  if (staff && phase_ != PHASE_NAME) DrawDetailPlate(g, *staff, x - 4, top + 27);
}

// Shows level, cost, leader mark and gauge, which DrawCard leaves out for the selected card.
// Starting at top + 27 and 30 high, the plate reaches 6 pixels below the card.
void StaffGrid::DrawDetailPlate(Graphics& g, Staff& staff, int x, int y) const {
  ResourceManager& common = *apdat_->resCom_;
  g.FillRect(x, y, 52, 30, AppData::Rgb(229, 255, 231));
  g.FillRect(x + 1, y + 1, 50, 13, AppData::Rgb(106, 240, 129));
  g.FillRect(x + 1, y + 15, 50, 10, AppData::Rgb(119, 239, 107));

  // A label and its number, together in the middle of the plate
  const auto drawPair = [&](int label, int value, int digits, int middle) {
    constexpr int ANCHOR = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;
    const int labelW = CommonSeb(label).GetSprite(0, 0).W + 1;
    // The plate is 52 wide, so x + 26 is its middle. A label of 12 with its gap and digits of 10
    // make 22 together, and the pair starts at x + 15.
    const int left = x + 26 - (labelW + AppData::NumImageWidth(value, digits)) / 2;
    common.DrawSebAnchor(g, left, middle, label, ANCHOR);
    AppData::DrawNumImage(g, value, digits, left + labelW, middle, ANCHOR);
  };
  drawPair(RESCOM_SEB_LV, staff.level_, RESCOM_SEB_NUM3, y + 7);
  drawPair(RESCOM_SEB_MINI_COST, staff.GetCost(), RESCOM_SEB_NUM_MINI, y + 20);
  if (staff.IsLeader()) common.DrawSebAnchor(g, x + 1, y + 20, RESCOM_SEB_LEADER, Graphics::ANCHOR_MIDDLE);
  DrawStaffHpGauge(g, staff, x + 7, y + 26, 0);
}

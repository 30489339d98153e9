/*
 * Offers the commands for one staff member in a window with two buttons at the top and, for
 * members on a floor, a leader badge below. Keys and soft labels lead to Run, which opens another
 * screen, starts an event or asks a question. A question leaves its id in dialog_, and a later
 * update passes a yes to Accept, which carries out the change. The member shown can change while
 * the menu is open, so returning screens are dealt with before input is read.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/model/staff/StaffMove.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/staff/PowerUpOffer.h"
#include "game/subforms/staff/SubFormStaffList.h"
#include "game/subforms/training/SubFormEvolutionItemDialog.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Colleagues.h"
#include "game/subforms/widgets/StaffCards.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// What can be done with one staff member.
class SubFormStaffMenu final : public SubForm {
 public:
  explicit SubFormStaffMenu(Ref<Staff> staff) : SubForm(TYPE_STAFF_MENU), staff_(std::move(staff)) {}

 private:
  /// Values of `select_`: the entries, the two buttons at the top, the badge.
  enum Command : int { POWER_UP, STATUS, EVOLVE, CHANGE_FLOOR, DISMISS, SWITCH_BENCH, MAKE_LEADER };
  // In the order of the first four commands, since an entry's index is also its command. The
  // change of floor has to stay last, because InitStaffMenu drops it by shortening the count.
  static constexpr std::array STAFF_MENU_STR{"パワーアップする", "能力をみる", "進化する", "階を移動する"};
  // Kept in the dialog to tell Accept which question was answered.
  static constexpr int DIALOG_LEADER = 95, DIALOG_TO_BENCH = 96, DIALOG_TO_FLOOR = 97;
  static constexpr int WIDTH = 200, SLIDE_FRAMES = 4;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitStaffMenu(); }
  void UpdateMode() override { UpdateStaffMenu(); }
  void DrawMode(Graphics& g) override { DrawStaffMenu(g); }

  Player& Company() const { return *apdat_->player_; }

  void InitStaffMenu() {
    targetRoom_ = nullptr;
    // Changing floors needs a second one: with a single room 4 - 1 leaves 3 entries.
    entriesNum_ = std::ssize(STAFF_MENU_STR) - (Company().GetRoomsNum() < 2 ? 1 : 0);
  }

  void UpdateStaffMenu() {
    StepWipe();
    slideFrame_ = std::min(slideFrame_ + 1, SLIDE_FRAMES);
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    CommonSeb(RESCOM_SEB_SCROLL_ARW).Frame();
    // Precedes the commands, because it may replace staff_.
    FollowReturningScreens();
    // Taking the dialog out of dialog_ makes its answer count once. A yes ends the update, so the
    // same key press can't also run a command; after any other answer the menu goes on as usual.
    if (const Ref<SubForm> dialog = std::exchange(dialog_, nullptr)) {
      if (dialog->GetResult() == AppData::YES) return Accept(dialog->dialogId_);
    }

    // Paging precedes MoveCursor, whose choice of commands depends on whether the member is on the
    // bench.
    PageThroughGroup(staff_);
    MoveCursor();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      // Redraws the screens without the finger before the command puts something on top of them.
      drawsFinger_ = false;
      formMan_->DrawAllForms();
      Run(select_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_DISMISSAL)) {
      Run(DISMISS);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  // From top to bottom
  void MoveCursor() {
    // The order on screen differs from the values: with four entries the list reads 4, 5, 0, 1, 2,
    // 3, 6. The cursor therefore steps through positions in this list and is turned back into a
    // command at the end.
    Array<int> commands{DISMISS, SWITCH_BENCH};
    for (int entry = 0; entry < entriesNum_; ++entry) commands.push_back(entry);
    // Members on the bench have no leader badge to stop at.
    if (!staff_->IsSubStaff()) commands.push_back(MAKE_LEADER);
    int index = static_cast<int>(std::ranges::find(commands, select_) - commands.begin());
    StepSelection(*canvas_, index, commands.Length(), Canvas::KEY_UP, Canvas::KEY_DOWN);
    select_ = commands[index];
  }

  void FollowReturningScreens() {
    // Set by Evolve. The item dialog may have ended on another member, and the menu goes on with
    // that one.
    if (const Ref<MyFormBase> needs = std::exchange(form_, nullptr)) {
      staff_ = needs->As<SubFormEvolutionItemDialog>().ShownStaff();
    }
    // The screen directly underneath. The cast gives null if that isn't a SubForm, which is why it
    // is tested below.
    const Ref<SubForm> below = RefCast<SubForm>(formMan_->GetForm(formMan_->GetFormIndex(*this) - 1));
    if (below) below->drawCursor_ = false;
    const Ref<SubFormStaffList> list = RefCast<SubFormStaffList>(below);
    // After a choice of floor the list's cursor goes to the member's present desk. The flag is
    // cleared even if another screen lies below, and a member without a room has no card to go to.
    if (std::exchange(isChoosingFloor_, false) && list && staff_->room_) list->PutCursorOn(*staff_);
  }

  void Run(int command) {
    switch (command) {
      case POWER_UP:
        return OfferPowerUp(*this, staff_);
      case STATUS:
        Push(CreateStaffStatus(staff_, STAFF_STATUS_STEP_NORMAL));
        return;
      case EVOLVE:
        return Evolve();
      case CHANGE_FLOOR:
        return ChangeFloor();
      case DISMISS:
        return Dismiss();
      case SWITCH_BENCH:
        return staff_->IsSubStaff() ? AskToLeaveBench() : AskToGoToBench();
      case MAKE_LEADER:
        return AskToLead();
    }
  }

  void Evolve() {
    StartEvent(EventIds::EV_FIRST_STAFF_EVOLUTION_SELECT);
    // Both refusals add the same outlook, which depends on whether the member's job can still
    // rise.
    const auto refuse = [&](std::string_view reason) {
      const std::string outlook = LT(staff_->IsJobRankMax() ? "これが一番上の職業です。\n見晴らしは最高です!"
                                                            : "「もう一度の砂時計」があれば\n一番上の職業に届きます。");
      Push(CreateDialog(LT(reason) + "\n" + outlook, LT("了解"), 0, LT("進化する")));
    };
    // The order decides the reason given: used-up evolutions are reported before a finished job
    // rank. What remains is a member with evolutions left who doesn't yet meet the conditions, and
    // that leads to the item dialog.
    if (staff_->IsEvolutionOk()) {
      Push(CreateStaffEvolution(staff_, staff_->room_));
    } else if (staff_->GetRemaingEvolveCount() < 1) {
      refuse("進化可能回数を超えています。");
    } else if (staff_->IsJobRankMax()) {
      refuse("職業の進化を極めています。");
    } else {
      // Remembered so that FollowReturningScreens can ask which member it showed last.
      form_ = CreateEvolutionItemDialog(staff_);
      Push(form_);
    }
  }

  void ChangeFloor() {
    // A floor has to keep at least one member, so the last one can neither move nor be dismissed.
    if (IsLastOnFloor(*staff_)) return Tell("最後の１人は移動できません。");
    // Consumed by the first update after the list has returned.
    isChoosingFloor_ = true;
    Push(CreateStaffList(STAFF_LIST_MODE_SELECT_CHANGE_FLOOR, staff_, staff_->id_));
  }

  void Dismiss() {
    if (IsLastOnFloor(*staff_)) return Tell("最後の１人は解雇できません。");
    // Nothing is dismissed here; the status screen opens at its dismissal step and takes over.
    Push(CreateStaffStatus(staff_, STAFF_STATUS_STEP_DISMISSAL));
  }

  void AskToLeaveBench() {
    const auto room = std::ranges::find_if(Company().rooms_, &Room::IsEmptyOfStaff);
    if (room == Company().rooms_.end()) return Tell("開発室が満員です。");
    // Has to be set before the question, since MoveToFloor dereferences it after a yes. The
    // company's rooms_ keeps ownership.
    targetRoom_ = room->get();
    Ask("<co=0066CC><0></co>さんを\n開発室へ移動しますか？", DIALOG_TO_FLOOR);
  }

  void AskToGoToBench() {
    if (IsLastOnFloor(*staff_)) return Tell("最後の１人は移動できません。");
    if (Company().GetEmptySubStaffNum() < 1) return Tell("控え室が満員です。");
    Ask("<co=0066CC><0></co>さんを\n控え室へ移動しますか？", DIALOG_TO_BENCH);
  }

  void AskToLead() {
    // Only a member who isn't the leader yet is asked about; for the present leader an event
    // starts instead.
    if (!staff_->IsLeader()) return Ask("<co=0066CC><0></co>さんを\n会社リーダーにしますか？", DIALOG_LEADER);
    StartEvent(EventIds::EV_LEADER_LOST);
  }

  void Tell(std::string_view text) { Push(LT(text)); }

  void Ask(std::string_view text, int dialogId) {
    Push(LT(text, staff_->GetFullName()), LT("はい\tいいえ"));
    // Only after Push does dialog_ refer to the new question, so the id can't be set earlier.
    dialog_->dialogId_ = dialogId;
  }

  void Accept(int dialogId) {
    if (dialogId == DIALOG_LEADER) MakeLeader();
    if (dialogId == DIALOG_TO_BENCH) MoveToBench();
    if (dialogId == DIALOG_TO_FLOOR) MoveToFloor();
    if (dialogId == DIALOG_GO_SHOPPING) Push(CreateSubForm(TYPE_ITEM_SHOP));
  }

  void MakeLeader() {
    Company().SetLeader(staff_);
    ReserveAutoSave();
  }

  void MoveToBench() {
    StaffMove move(Company());
    // A refused move ends here, with the menu still open and nothing settled, saved or reported.
    if (!move.ToBench(staff_)) return;
    EndMove(move, LT("<co=0066CC><0></co>さんを\n控え室へ移動しました。", staff_->GetFullName()));
  }

  void MoveToFloor() {
    StaffMove move(Company());
    // No desk is named here, unlike in the staff list, where the player points at one.
    if (!move.ToFloor(staff_, *targetRoom_)) return;
    EndMove(move, LT("<co=0066CC><0></co>さんを\n<1>階開発室へ移動しました。",
                     staff_->GetFullName() + "\t" + std::to_string(targetRoom_->floor_ + 1)));
  }

  void EndMove(StaffMove& move, const std::string& report) {
    move.Settle();
    ReserveAutoSave();
    // The menu goes before the report is pushed, so the report appears over the screen underneath.
    Pop();
    Push(report);
  }

  void DrawStaffMenu(Graphics& g) {
    // Four entries give 182, three give 151.
    const int height = 31 * entriesNum_ + 58;
    {
      AppData::DrawMiniWindow(g, WIDTH, height, wipeRatio_, true, LiftAboveTabs(height));
      // The window leaves a clip behind. It is removed at the end of this block, because the badge
      // and the cost plate lie below the window's edge.
      const Finally unclip([&] { g.PopClip(); });
      DrawName(g);
      DrawEntries(g);
    }
    DrawCard(g);
    DrawPaging(g);
    // The company looks for its leader on the floors only.
    if (!staff_->IsSubStaff()) DrawLeaderBadge(g, height + 3);
    DrawCostPlate(g, height + 3);
    if (AppData::IsTopForm(this)) DrawTopButtons(g, (VIEW_H - height) / 2);
  }

  /// In a narrow view the window lies below the buttons at the top, in a wide one between them.
  bool IsBetweenTopButtons() const {
    constexpr int TOP_BUTTON_W = 90;
    // With a width of 200 this holds from a VIEW_W of 380 on.
    return (VIEW_W - WIDTH) / 2 >= TOP_BUTTON_W;
  }

  /// How far the window leaves the middle of a low view, so that the plates below it don't cover the menu's tabs. It
  /// stays where it would get under the buttons at the top.
  int LiftAboveTabs(int height) const {
    constexpr int PLATES_H = 24, TABS_H = 34, TOP_MARGIN = 3;
    if (!IsBetweenTopButtons()) return 0;
    // Zero or negative. For a VIEW_H of 240 and a height of 182 the wanted top is max(0, 3) = 3
    // and the centred one 29, so the window moves up by 26. For a VIEW_H of 400 the centred top,
    // 109, is already above the wanted 160, and the result is 0.
    return std::min(std::max(VIEW_H - TABS_H - PLATES_H - height, TOP_MARGIN) - (VIEW_H - height) / 2, 0);
  }

  void DrawPaging(Graphics& g) const {
    DrawPlaceInGroup(g, staff_, 198, 3);
    if (CountGroup(*staff_) < 2) return;
    // Runs from 0 to 3, five frames each, and pushes the arrows apart before they jump back.
    const int outward = frame_ % 20 / 5;
    DrawArrowPair(g, GameView::ID_ARROW, 10 - outward, 186 + outward, 17, TouchOption::Create().Margin(120, 0, 120, 10),
                  TouchOption::Create().Margin(0, 120, 120, 10));
  }

  void DrawCard(Graphics& g) const {
    {
      const ClipGuard frame(g, 17, 9, 46, 32);
      apdat_->resCom_->DrawSeb(g, 17, 9, RESCOM_SEB_STAFF_FRAME00, 0);
      // The inner clip cuts the figure to the window of its frame. Both clips and the render mode
      // end with this block, before the gauge is drawn.
      const ClipGuard window(g, 20, 12, 39, 28);
      const RenderModeGuard mode(g);
      AppData::SetRenderMode(g, Graphics::OP_ADD, 192, 63);
      Staff::DrawStaff(g, 39, 44, RESHUMAN_SEB_WAIT_DOWN, staff_->staffData_->id_);
    }
    DrawLabelledStaffHp(g, *staff_, 63, 3);
    DrawStaffHpGauge(g, *staff_, 62, 11, AppData::GAUGE_FLAG_BORDER, Graphics::ANCHOR_RIGHT);
    if (staff_->IsSubStaff()) {
      const FontGuard small(g, 10);
      g.SetColor(AppData::DEF_COLOR_WHITE);
      g.DrawStringBold(LT("控"), 19, 33, AppData::DEF_COLOR_BLACK);
    } else {
      // Floors count from 0. The returned width puts the F right behind the number, whether it has
      // one digit or two.
      const int width =
          AppData::DrawNumImage(g, staff_->GetFloor() + 1, RESCOM_SEB_NUM_MINI, 19, 33, Graphics::ANCHOR_LEFT);
      g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_F], 19 + width, 33);
    }
  }

  void DrawName(Graphics& g) const {
    g.SetColor(AppData::Rgb(247, 235, 193));
    g.DrawText(staff_->GetFullName(), 68, 12, 88);
    apdat_->resCom_->DrawSeb(g, 165, 18, RESCOM_SEB_ICON_PARAM, staff_->GetJobIcon());
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(staff_->GetJobName(), 69, 28, 79);
    g.DrawString(staff_->IsJobLvMax() ? "LV MAX" : "LV." + std::to_string(staff_->level_), 150, 28);
  }

  void DrawEntries(Graphics& g) const {
    for (int i = 0; i < entriesNum_; ++i) {
      const int y = 58 + 32 * i;
      g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 16, y - 8);
      g.DrawString(LT(STAFF_MENU_STR[i]), 100, y, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
      // The touch value carries the same index as the command, so a tap and the keys select alike.
      GameView::AddTouch(g, GameView::ID_LIST, 16, y - 8, 169, 27, GameView::VALUE_SELECT | i);
    }
    // The buttons at the top and the badge have higher values and draw their own cursors.
    if (select_ < entriesNum_) DrawSubMenuCursor(g, 14, 50 + 32 * select_, drawsFinger_);
    AppData::DrawPickupNumber(g, 18, 55, AppData::BADGE_ITEM_STOCK);
    // Sits on the EVOLVE entry, whose button starts at 50 + 32 * 2 = 114, and hops by one pixel
    // every 10 frames.
    if (staff_->IsEvolutionOk()) apdat_->resCom_->DrawSeb(g, 48, 109 + frame_ / 10 % 2, RESCOM_SEB_OK);
  }

  void DrawLeaderBadge(Graphics& g, int y) const {
    constexpr int BADGE_W = 85, BADGE_H = 20;
    {
      const RenderModeGuard mode(g);
      if (!staff_->IsLeader()) AppData::SetRenderMode(g, Graphics::OP_REPL, 128, 0);  // half as bright
      apdat_->resCom_->DrawSeb(g, 1, y, RESCOM_SEB_LEADER_BUTTON);
    }
    g.SetColor(staff_->IsLeader() ? AppData::Rgb(28, 0, 150) : AppData::Rgb(80, 82, 82));
    Lib::DrawString2(g, LT("会社ﾘｰﾀﾞｰ"), 16, y, 68, BADGE_H, CENTERED);
    GameView::AddTouch(g, GameView::ID_LIST, 1, y, BADGE_W, BADGE_H, GameView::VALUE_SELECT | MAKE_LEADER,
                       TouchOption::Create().Margin(10, 10, 10, 10));
    if (select_ == MAKE_LEADER) DrawCursorRect(g, -1, y - 2, BADGE_W + 2, BADGE_H + 3, drawsFinger_);
  }

  void DrawCostPlate(Graphics& g, int y) const {
    // The sprite's own width aligns the plate with the window's right edge.
    const int left = WIDTH - CommonSeb(RESCOM_SEB_COST_BUTTON).GetSprite(0, 0).W;
    apdat_->resCom_->DrawSeb(g, left, y, RESCOM_SEB_COST_BUTTON);
    g.SetColor(AppData::Rgb(11, 68, 109));
    g.DrawStringBold(LT("仕事ｺｽﾄ"), left + 5, y + 4, AppData::Rgb(197, 248, 232));
    AppData::DrawNumImage(g, staff_->GetCost(), RESCOM_SEB_NUM3, left + 84, y + 4, Graphics::ANCHOR_RIGHT);
  }

  /// Below the floor's number, or as low as the window leaves room.
  void DrawTopButtons(Graphics& g, int windowY) const {
    constexpr int LOWEST_Y = 49, HEIGHT = 27;
    // In a narrow view the buttons sit right above the window, within limits: a window at 29 puts
    // them at 2, one at 60 at 33 and one at 100 at 49.
    const int y = IsBetweenTopButtons() ? LOWEST_Y : std::clamp(windowY - HEIGHT, 2, LOWEST_Y);
    const AbsoluteOriginGuard origin(g, 0, y);
    // Shrinks from 120 to 20 while slideFrame_ runs to SLIDE_FRAMES, so the two buttons come in
    // from opposite sides.
    const int outward = Graph::Easing(120, 20, SLIDE_FRAMES, slideFrame_, 80);
    DrawButton(g, LT("解雇する"), 56 - outward, 0, 100, DISMISS, drawsFinger_ && select_ == DISMISS, isTouchEnable_);
    DrawButton(g, LT(staff_->IsSubStaff() ? "開発室へ移動" : "控室へ移動"), VIEW_W - 56 + outward, 0, 100, SWITCH_BENCH,
               false, isTouchEnable_, true);
    // Its right end lies outside the view.
    if (drawsFinger_ && select_ == SWITCH_BENCH) DrawFinger(g, VIEW_W - 120 + outward, 9, Graphics::FLIP_NONE);
  }

  // Replaced when the item dialog returns with another member.
  Ref<Staff> staff_;
  Room* targetRoom_ = nullptr;  // of a move from the bench
  bool isChoosingFloor_ = false;
  int entriesNum_ = 0;
  int slideFrame_ = 0;  // of the buttons at the top
};

Ref<SubForm> SubFormFactories::CreateStaffMenu(const Ref<Staff>& staff) { return New<SubFormStaffMenu>(staff); }

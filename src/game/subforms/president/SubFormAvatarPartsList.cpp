/*
 * Shows the parts of one kind in a scrolling grid and either lets the player pick one or plays the
 * finding of a new one, as fixed at construction. When picking, an owned part that isn't worn yet
 * is paid for, the activity starts and the screen closes with RESULT_STARTED, which the menu that
 * opened it watches for. When finding, the grid takes no input: a frame counter marks the part as
 * owned, then opens a popup, and the screen closes after that popup. Both ways share the drawing,
 * the player's ownership list and the scroll fields of the base class.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"
#include "game/subforms/president/ScheduleSubForm.h"
#include "resources/ResAvatarBody.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"

/// The president's clothes or faces: one is chosen for a change of clothes, or a new one is found.
class SubFormAvatarPartsList final : public ScheduleSubForm {
 public:
  SubFormAvatarPartsList(int kind, int slot, int scheduleId, bool isFinding, int foundPart)
      : ScheduleSubForm(TYPE_AVATAR_PARTS_LIST),
        mode_(kind),
        scheduleId_(scheduleId),
        foundPart_(foundPart),
        isFinding_(isFinding) {
    focus_ = slot;
  }

 private:
  enum Step { AVATAR_PARTS_LIST_STEP_WAIT, AVATAR_PARTS_LIST_STEP_GET };
  static constexpr int COLUMNS = 5, ROWS = 3, CELL_H = 38, CELL_SPACE = 2, PITCH = CELL_H + CELL_SPACE;
  static constexpr int GRID_X = 14, GRID_Y = 38, GRID_H = 118;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override {
    Avatar& president = President();
    president.headFlip_ = president.bodyFlip_ = 0;
    const bool hasOwnParts = president.gender_ == Avatar::GENDER_MALE || president.gender_ == Avatar::GENDER_FEMALE;
    // With a gender set, the grid lists one gender's parts. Otherwise it lists both sets, one
    // after the other.
    numElements_ = numMaxElements_ = Avatar::PARTS_NUM.at(mode_) * (hasOwnParts ? 1 : 2);
    numMaxViewW_ = COLUMNS, numMaxViewH_ = ROWS;
    listBoxHeight_ = CELL_H, space_ = CELL_SPACE;

    // Part numbers run over both genders, so the remainder brings them back into the listed cells:
    // with 20 parts to a gender, part 23 sits in cell 3 when one set is listed and in cell 23 when
    // both are. The maximum turns a negative part into cell 0.
    const int cell = std::max(isFinding_ ? foundPart_ : WornPart(), 0) % numElements_;
    cursorPos_.x = cell % COLUMNS, cursorPos_.y = cell / COLUMNS;
    // Starts one row above the cell, so that it shows in the middle of the three rows where
    // possible: cell 17 is in row 3 and gives scroll row 2. std::clamp needs an upper bound of at
    // least 0, so the list must have no fewer than ROWS lines.
    scrollValue_ = std::clamp(cell / COLUMNS - 1, 0, GetLinesNum() - ROWS);
    // The pixel offset has to agree with the scroll row, since cells are placed by the first and
    // picked for drawing by the second. Scroll row 2 gives -80.
    touchScroll_ = -PITCH * scrollValue_;
    SelectAtCursor();

    ownedNum_ = static_cast<int>(std::ranges::count(Parts(), true));
    processStep_ = AVATAR_PARTS_LIST_STEP_WAIT;
    if (isFinding_) SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  }

  bool IsFaces() const { return mode_ == AVATAR_PARTS_LIST_MODE_FACE; }
  Array<bool>& Parts() const { return apdat_->player_->avatarPartList_[mode_]; }
  // Cells count from the start of the listed set, while ownership, images and worn parts are
  // indexed over both sets. Convert with this before using a cell as a part.
  int PartAt(int cell) const { return cell + President().GetPartsStartIndex(mode_); }
  int WornPart() const { return IsFaces() ? President().headIndex_ : President().bodyIndex_; }
  static int CellX(int cell) { return GRID_X + PITCH * (cell % COLUMNS); }
  int CellY(int cell) const { return GRID_Y + PITCH * (cell / COLUMNS) + touchScroll_; }

  void UpdateMode() override {
    // Only UpdateFinding sets form_, so a set one means that the popup has been shown and nothing
    // is left to do here.
    if (std::exchange(form_, nullptr)) {
      Pop();
      return;
    }
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    if (isFinding_) return UpdateFinding();
    ScrollList(CELL_H, CELL_SPACE);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Choose(PartAt(select_));
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void UpdateFinding() {
    constexpr int STEP_FRAMES = 20;
    // The counter is raised before the test, so a step passes on its 21st update: the part is
    // gained on the 21st and the popup opens on the 42nd.
    if (++stepFrame_ <= STEP_FRAMES) return;
    stepFrame_ = 0;
    if (processStep_ == AVATAR_PARTS_LIST_STEP_WAIT) {
      Parts()[foundPart_] = true;
      // The count was taken in InitMode and has to be raised together with the flag. This expects
      // a part that wasn't owned before.
      ++ownedNum_;
      apdat_->AddEffect(effects::FireFlower{CellX(select_) + 18, CellY(select_) + 19, RESEFFECT_SEB_EFFECT00},
                        AppData::FORMID_SUB);
      apdat_->PlayChime();
      processStep_ = AVATAR_PARTS_LIST_STEP_GET;
      return;
    }
    const std::string text =
        LT("<0> #<1> をみつけた", LT(IsFaces() ? "顔" : "服") + "\t" + std::to_string(foundPart_ + 1));
    form_ = CreateManagementLvUpPopup(text, AppData::DEF_COLOR_WHITE);
    Push(form_);
  }

  void Choose(int part) {
    // Payment comes after this test, so pressing a locked or worn part costs nothing. If the
    // payment fails, no activity is started and the grid stays open.
    if (!Parts()[part] || part == WornPart()) return;
    const ScheduleData& schedule = *dataMan_->scheduleData_[scheduleId_];
    if (!PaySchedule(schedule)) return;
    StartSchedule(schedule);
    // One of the two fields gets the part and the other gets -1, so a choice left from an earlier
    // change can't remain in the other half.
    President().changeHeadIndex_ = IsFaces() ? part : -1;
    President().changeBodyIndex_ = IsFaces() ? -1 : part;
    AnnounceSchedule(schedule);
    Pop(RESULT_STARTED);
  }

  void DrawMode(Graphics& g) override {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, 196);
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT(IsFaces() ? "<0>社長の新しい顔" : "<0>社長の新しい服", President().name_), 5, -3, 165, 39,
                     CENTERED, 5);
    g.DrawString(std::to_string(ownedNum_) + "/" + std::to_string(numMaxElements_), 194, 10, Graphics::ANCHOR_CENTER,
                 AppData::DEF_COLOR_WHITE);
    AppData::DrawScrollBar(g, 214, 39, 5, 115, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
    DrawGrid(g);
    AppData::DrawInfoBar(g, -3, 158, 230, 39);
    if (isFinding_) return;
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("カリスマ  +5"), -3, 158, 230, 39, CENTERED, 5);
  }

  void DrawGrid(Graphics& g) {
    const ClipGuard clip(g, 0, 36, 224, 124);
    AddScrollListAreaTouch(g, GRID_X, GRID_Y, 188, GRID_H);
    // Takes in one row above and one below the view, which show in part while the list moves.
    // Scroll row 2 draws cells 5 to 29, or fewer at the end of the list.
    const int end = std::min((scrollValue_ + ROWS + 1) * COLUMNS, numMaxElements_);
    for (int cell = std::max(scrollValue_ - 1, 0) * COLUMNS; cell < end; ++cell) DrawCell(g, cell);
    DrawCursorRect(g, CellX(select_) - 1, CellY(select_) - 1, 37, 39);
  }

  void DrawCell(Graphics& g, int cell) {
    ResourceManager& common = *apdat_->resCom_;
    const int x = CellX(cell), y = CellY(cell), centerX = x + 18, part = PartAt(cell);
    common.DrawSeb(g, x, y, RESCOM_SEB_AVATAR_PARTS_FRAME, cell == select_ ? 1 : 0);
    if (Parts()[part]) {
      DrawPart(g, part, centerX, y);
    } else {
      AppData::DrawImageAnchor(g, common.img[RESCOM_IMG_KEY], centerX, y + 8, Graphics::ANCHOR_CENTER);
    }
    // The division gives 0 for the first gender's set and 1 for the second, which selects the
    // frame of the icon.
    common.DrawSeb(g, centerX - 16, y + 1, RESCOM_SEB_GENDER, part / Avatar::PARTS_NUM[mode_]);
    AppData::DrawNumImage(g, part + 1, RESCOM_SEB_NUM_MINI, centerX + 14, y + 26, Graphics::ANCHOR_RIGHT);
    if (isFinding_) return;
    AddScrollListTouch(g, x, y, 36, CELL_H, GRID_Y, GRID_H, cell, TouchOption::FLAG_THROUGH | TouchOption::FLAG_MARKER);
  }

  // On a mannequin, which supplies the other half of the figure
  void DrawPart(Graphics& g, int part, int centerX, int top) const {
    constexpr int MANNEQUIN_BODY = 0, MANNEQUIN_HEAD = 1, FEET_Y = 28;
    ResourceManager& common = *apdat_->resCom_;
    const Sprite pose = apdat_->resAvatarBody_->seb[RESAVATARBODY_SEB_STAND]->GetSprite(0, mode_);
    const int left = centerX - pose.W / 2, middle = top - pose.H / 2;
    const int x = centerX + pose.X, y = top + FEET_Y + pose.Y;
    // In both cases the head is drawn last, so that it lies over the neck of the body or outfit.
    if (IsFaces()) {
      common.DrawSeb(g, left + 2, middle + 25, RESCOM_SEB_MANNEQUIN, MANNEQUIN_BODY);
      g.DrawImage(apdat_->resAvatarHead_->img[part], x, y, pose.U, pose.V, pose.W, pose.H);
    } else {
      g.DrawImage(apdat_->resAvatarBody_->img[part], x + 1, y + 1, pose.U, pose.V, pose.W, pose.H);
      common.DrawSeb(g, left + 1, middle + 28, RESCOM_SEB_MANNEQUIN, MANNEQUIN_HEAD);
    }
  }

  const int mode_;  // the kind of part
  // foundPart_ counts over both genders and is read only while finding; the change menu passes -1.
  // scheduleId_ is read only when a part is chosen.
  const int scheduleId_, foundPart_;
  const bool isFinding_;
  int ownedNum_ = 0;  // of both genders
  Step processStep_ = AVATAR_PARTS_LIST_STEP_WAIT;
  int stepFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateAvatarPartsList(int mode, int focus, int scheduleDataId, bool isGetPart,
                                                     int newPartIndex) {
  return New<SubFormAvatarPartsList>(mode, focus, scheduleDataId, isGetPart, newPartIndex);
}

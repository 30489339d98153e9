/*
 * Lists the non-special kinds of staff in two columns, with a dark, locked box for those not found
 * yet. InitStaffPictureBook picks and sorts the kinds once, and their order gives both the
 * position and the number of each box. Found flags and employee counts are read anew at every
 * drawing, so they need no refreshing. Scrolling and closing are left to the base class.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/records/RecordList.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// All regular kinds of staff, and how many of each the company employs.
class SubFormStaffPictureBook final : public RecordList {
 public:
  SubFormStaffPictureBook() : RecordList(TYPE_STAFF_PICTURE_BOOK, COLUMNS, 6, STAFF_PICTURE_BOOK_BOX_HEIGHT) {}

 private:
  static constexpr int STAFF_PICTURE_BOOK_BOX_WIDTH = 103, STAFF_PICTURE_BOOK_BOX_HEIGHT = 26;
  // The height holds six rows of 26, the same six that the constructor passes on.
  static constexpr int COLUMNS = 2, LIST_Y = 37, LIST_H = 156;

  void InitMode() override { InitStaffPictureBook(); }
  void UpdateMode() override { UpdateListOrClose(); }
  void DrawMode(Graphics& g) override { DrawStaffPictureBook(g); }

  void InitStaffPictureBook() {
    kinds_.clear();
    // The pointers lead into the data manager's table, which keeps the ownership. CountEmployed
    // relies on them being the table's own entries.
    for (const StaffData* kind : dataMan_->staffData_) {
      if (!kind->Check(StaffData::FLAG_SPECIAL)) kinds_.push_back(kind);
    }
    // Stable, so kinds that share a sortId_ keep the table's order and with it their numbers.
    std::ranges::stable_sort(kinds_, {}, &StaffData::sortId_);
    ResetList(kinds_.Length());
  }

  static bool IsFound(const StaffData* kind) { return kind->find_; }
  int CountEmployed(const StaffData* kind) const {
    // Compares addresses: an employee counts when its staffData_ points to this very entry, not to
    // one with equal contents.
    return static_cast<int>(std::ranges::count(apdat_->player_->staffs_.Elements(), kind, &Staff::staffData_));
  }

  void DrawStaffPictureBook(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, 197);
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    // Counts within kinds_, so special staff do not add to the number of discoveries.
    g.DrawString(LT("スタッフ図鑑  発見 <0>種", std::ranges::count_if(kinds_, IsFound)), 112, 16,
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_WHITE);
    DrawListScrollBar(g, 214, LIST_Y, LIST_H);

    const ClipGuard clip(g, -15, LIST_Y, 226, LIST_H);
    AddScrollListAreaTouch(g, -15, LIST_Y, 226, LIST_H);
    for (const int i : GetEntriesInView() | std::views::reverse) {
      // Even entries go to x = 5 and odd ones to 5 + 103 = 108.
      const int x = 5 + STAFF_PICTURE_BOOK_BOX_WIDTH * (i % COLUMNS), y = GetEntryY(i, LIST_Y);
      DrawStaffPictureBookBox(g, kinds_[i], x, y, i);
      AddScrollListTouch(g, x, y, STAFF_PICTURE_BOOK_BOX_WIDTH, STAFF_PICTURE_BOOK_BOX_HEIGHT, LIST_Y, LIST_H, i,
                         TouchOption::FLAG_THROUGH);
    }
  }

  void DrawStaffPictureBookBox(Graphics& g, const StaffData* kind, int x, int y, int index) const {
    constexpr int W = STAFF_PICTURE_BOOK_BOX_WIDTH, H = STAFF_PICTURE_BOOK_BOX_HEIGHT;
    constexpr int BORDER_COLOR = AppData::Rgb(198, 219, 222);
    if (IsFound(kind)) {
      Lib::FillBox2(g, x, y, W, H, BORDER_COLOR, AppData::Rgb(231, 251, 255));
      apdat_->resCom_->DrawSeb(g, x + 51, y + 8, RESCOM_SEB_ICON_PARAM, dataMan_->jobData_[kind->jobId_]->icon_);
      {
        // Lives only in this block, so the count below is drawn with the list's clip again. The
        // figure is placed at y + 28, two below the 26 high box.
        const ClipGuard cell(g);  // too low for a whole figure: the feet give way to the head
        g.ClipRect(x + 1, y + 1, W - 2, H - 2, false);
        Staff::DrawStaff(g, x + 73, y + 28, RESHUMAN_SEB_WAIT_DOWN, kind->id_, frame_);
      }
      AppData::DrawNumImage(g, LT("<0>人", CountEmployed(kind)), RESCOM_SEB_NUM_BLUE, x + W, y + 13,
                            Graphics::ANCHOR_RIGHT);
    } else {
      Lib::FillGradationRect2(g, x, y, W, H, BORDER_COLOR, AppData::Rgb(101, 101, 101), AppData::Rgb(22, 22, 23));
      CommonSeb(RESCOM_SEB_KEY).Draw(g, x + 68, y + 6);
    }
    // The number is the place in the sorted list and not the kind's id. Kinds not found show it
    // too, which lets the player see where the gaps are.
    g.DrawString(LT("#<0>", index + 1), x + 5, y + 7, Graphics::ANCHOR_LEFT,
                 IsFound(kind) ? AppData::DEF_COLOR_GRAY4 : AppData::DEF_COLOR_GRAY3);
  }

  Array<const StaffData*> kinds_;
};

Ref<SubForm> NewSubFormStaffPictureBook() { return New<SubFormStaffPictureBook>(); }

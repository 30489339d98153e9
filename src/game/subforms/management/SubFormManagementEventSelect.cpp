/*
 * Lists the events whose TermIsOk() holds and opens the menu of the chosen one. The list is built
 * once at the start, and the scroll list is made with the same length, so a row number means the
 * same in the scroll list, in the touch areas and in events_. Each update hands the screen's
 * cursor to the scroll list, lets it move and takes the result back before any key is handled.
 * Drawing takes the row positions from that scroll list.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/ManagementEventData.h"
#include "game/model/company/Player.h"
#include "game/screens/toolkit/ScrollList.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// The management events that are in season. Each opens its menu.
class SubFormManagementEventSelect final : public SubForm {
 public:
  SubFormManagementEventSelect() : SubForm(TYPE_MANAGEMENT_EVENT_SELECT) {}

 private:
  static constexpr int MANAGEMENT_EVENT_BOX_WITDH = 204, MANAGEMENT_EVENT_BOX_HEIGHT = 36;
  static constexpr int WIDTH = 228, CENTER_X = WIDTH / 2, LIST_X = 11, LIST_Y = 60, ROWS = 3, ROW_SPACE = 3;

  Array<ManagementEventData*> CreateManagementEventList() const {
    Array<ManagementEventData*> events;
    // The member function serves as the predicate and is called on each pointer, so the table must
    // hold no null. The order of the table is kept.
    std::ranges::copy_if(dataMan_->managementEventData_, std::back_inserter(events), &ManagementEventData::TermIsOk);
    return events;
  }

  void InitMode() override {
    // Must come before the scroll list is made, as its length sets the number of rows.
    events_ = CreateManagementEventList();
    scrollList_ =
        New<::ScrollList>(1, ROWS, events_.Length(), events_.Length(), MANAGEMENT_EVENT_BOX_HEIGHT, ROW_SPACE);
  }

  void UpdateMode() override {
    wipeRatio_ = Graph::Easing(0, 100, 3, frame_, 80);
    // With a single column the row equals the index, so one value serves both fields.
    scrollList_->cursorY_ = scrollList_->select_ = select_;  // a touch sets the screen's cursor, not the list's
    scrollList_->Update();
    select_ = scrollList_->select_;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      // With an empty list no index is valid, and the press is dropped.
      if (!Lib::CheckLength(events_, select_)) return;
      Push(CreateManagementEventMenu(events_[select_]));
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void DrawMode(Graphics& g) override {
    AppData::DrawMiniWindow(g, WIDTH, 205, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    DrawHeader(g);
    DrawList(g);
    g.DrawString(LT("成功すると売上アップ!"), CENTER_X, 182, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
  }

  void DrawHeader(Graphics& g) const {
    constexpr int X = 7, Y = 6, W = 214, H = 50;
    const Ref<Image>& office = apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00];
    g.DrawRect2(X - 1, Y - 1, W + 2, H + 2, AppData::Rgb(57, 125, 148));
    // Starts at the picture's height less 50, so that the strip shows its bottom part; a picture
    // 80 high would start at row 30.
    Lib::DrawRepeatImageW(g, office, X, Y, W, office->GetDesignHeight() - H, H);
    apdat_->player_->DrawLeader(g, CENTER_X, 51, RESHUMAN_SEB_FURIFURI_DOWN, frame_);
    // Drawn after the leader, so the band dims whatever lies behind the title.
    Lib::FillRectAlpha(g, X, Y, W, 21, AppData::Rgb(54, 114, 135), 192);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawStringBold(LT("運営イベントを実施"), CENTER_X, 16, AppData::Rgb(47, 107, 127),
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  }

  void DrawList(Graphics& g) const {
    const ::ScrollList& list = *scrollList_;
    list.DrawScrollBar(g, 217, LIST_Y);
    list.AddAreaTouch(g, LIST_X, LIST_Y, MANAGEMENT_EVENT_BOX_WITDH);
    list.ClipRect(g, LIST_X, LIST_Y, MANAGEMENT_EVENT_BOX_WITDH);
    const Finally endList([&] { list.PopClip(g); });
    for (int row = 0; row < events_.Length(); ++row) {
      // Scrolling shifts all rows by the same amount. The loop also draws the rows outside the
      // window, and the clip set above cuts them off.
      const int y = LIST_Y + list.GetScrollY() + list.GetElementHeight() * row;
      DrawManagementEventBox(g, *events_[row], LIST_X, y);
      list.AddElementtouch(g, LIST_X, y, MANAGEMENT_EVENT_BOX_WITDH, LIST_Y, row);
    }
  }

  static void DrawManagementEventBox(Graphics& g, const ManagementEventData& event, int x, int y) {
    constexpr int BLUE = AppData::Rgb(16, 85, 173);
    constexpr int LEFT = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;
    Lib::FillBox3(g, x, y, MANAGEMENT_EVENT_BOX_WITDH, MANAGEMENT_EVENT_BOX_HEIGHT, BLUE, AppData::Rgb(8, 77, 156),
                  BLUE);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    // The columns stay apart inside the box of 204: the name takes x + 13 to x + 147, the label x
    // + 151 to x + 178, and the rate ends at x + 198.
    g.DrawText(event.name_, x + 13, y + 18, 134, LEFT);
    g.DrawText(LT(Jp() ? "成功" : "成功確率"), x + 151, y + 18, 27, LEFT);
    g.DrawString(LT("<0>%", event.successRate_), x + 198, y + 18, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
  }

  Array<ManagementEventData*> events_;
};

Ref<SubForm> NewSubFormManagementEventSelect() { return New<SubFormManagementEventSelect>(); }

/*
 * Shows the company's fan groups as a scrolling list of boxes under their total. Opening the
 * screen takes the groups and adds up their fans, and drawing then works from that list and total.
 * Groups yet to be found keep their box but hide their name and numbers.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/records/RecordList.h"
#include "game/subforms/widgets/FanBox.h"
#include "resources/ResCom.h"

/// The groups of the company's fans.
class SubFormFanList final : public RecordList {
 public:
  // Rows of 50 pixels with 1 between them put the three visible boxes at 38, 89 and 140.
  SubFormFanList() : RecordList(TYPE_FAN_LIST, 1, 3, ROW_H, 1) {}

 private:
  static constexpr int ROW_H = 50, LIST_Y = 38;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitFanList(); }
  void UpdateMode() override { UpdateFanList(); }
  void DrawMode(Graphics& g) override { DrawFanList(g); }

  void InitFanList() {
    fans_ = apdat_->player_->fans_;
    total_ = 0;
    // Groups not found yet count too, so the total can exceed the sum of the numbers on show.
    for (const Fan& fan : fans_) total_ += fan.GetFansNum();
    ResetList(fans_.Length());
    StartEvent(EventIds::EV_FIRST_FANS_LIST_SELECT);
  }

  void UpdateFanList() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    UpdateListOrClose();
  }

  void DrawFanList(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, 194);
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    TextLayout::Draw(g, LT("会社のファン詳細\n累計 <0>人", Comma(total_)), -3, -3, 230, 39, AppData::DEF_COLOR_WHITE, 5,
                     CENTERED);
    DrawListScrollBar(g, 209, LIST_Y, 153);

    const ClipGuard clip(g, 0, 36, 224, 156);
    AddScrollListAreaTouch(g, 0, 36, 224, 156);
    for (const int i : GetEntriesInView()) {
      DrawFanDetailBox(g, 15, GetEntryY(i, LIST_Y), fans_[i]);
      AddScrollListTouch(g, 15, GetEntryY(i, LIST_Y), 196, ROW_H, LIST_Y, 152, i);
    }
    // Direction keys count as steering even in an empty list, where there is no row to mark.
    if (IsSteered() && !fans_.empty()) DrawCursorRect(g, 10, GetEntryY(select_, LIST_Y - 2), 195, 53);
  }

  static void DrawFanDetailBox(Graphics& g, int x, int y, Fan& fan) {
    DrawFanBox(g, x, y, fan);
    AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER, x + 47, y, 139, ROW_H, true);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    if (!fan.IsFind()) return g.DrawString("? ? ? ?", x + 116, y + 25, CENTERED);
    DrawCount(g, fan.GetName(), fan.GetFansNum(), x + 53, y + 8);
    DrawCount(g, LT("平均ﾌﾚﾝﾄﾞ数"), fan.GetFriendsNum(), x + 53, y + 30);
  }

  /// The label gets the room that the number leaves.
  static void DrawCount(Graphics& g, const std::string& label, int people, int x, int y) {
    constexpr int WIDTH = 127;
    const std::string count = LT("<0>人", Comma(people));
    // The number is measured first and the label gets the rest: a count 40 pixels wide leaves 127
    // - 40 - 2 = 85. The right edge at 53 + 127 = 180 keeps 6 pixels from the box's edge at 186,
    // the same as on the left.
    g.DrawText(label, x, y, WIDTH - g.StringWidth(count) - 2);
    g.DrawString(count, x + WIDTH, y, Graphics::ANCHOR_RIGHT);
  }

  Array<Fan> fans_;
  std::int64_t total_ = 0;
};

Ref<SubForm> NewSubFormFanList() { return New<SubFormFanList>(); }

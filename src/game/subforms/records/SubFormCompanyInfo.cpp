/*
 * Lists a dozen company records below a header with the company's name, play time and login
 * streak. The record values are formatted once when the screen opens, whereas the header reads the
 * player afresh at each drawing, so the play time can advance while the list stands still.
 * Scrolling and closing are left to the base class.
 */
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/records/RecordList.h"
#include "resources/ResCom.h"

/// The company's name, play time and records.
class SubFormCompanyInfo final : public RecordList {
 public:
  SubFormCompanyInfo() : RecordList(TYPE_COMPANY_INFO, 1, VISIBLE_ROWS, ROW_H) {}

 private:
  static constexpr int VISIBLE_ROWS = 9, ROW_H = 16, LIST_Y = 45;

  // Label and format are untranslated literals that DrawRecord passes through LT; the value is
  // already text and fills the format's placeholder.
  struct Record {
    const char *label, *format;
    std::string value;
  };

  void InitMode() override { InitCompanyInfo(); }
  void UpdateMode() override { UpdateListOrClose(); }
  void DrawMode(Graphics& g) override { DrawCompanyInfo(g); }

  void InitCompanyInfo() {
    const Player& player = *apdat_->player_;
    const Property& save = *apdat_->save_;
    // The login record is stored one below the number shown: 6 appears as 7 days, in line with the
    // streak in the header. Of the best review, just the last three digits go into the conversion,
    // so 1085 would pass on 85. The item and furniture rows count the table entries whose flag is
    // set.
    records_ = {
        {"最高DL数", "<0>", Comma(save.lngs[AppData::SAVEL_DOWNLOADS_MAX])},
        {"最高資金", "<0>", Comma(save.lngs[AppData::SAVEL_MONEY_MAX])},
        {"ｹﾞｰﾑ開発数", "<0>作", Comma(save.ints[AppData::SAVEI_GAMES_NUM])},
        {"ｽﾀｯﾌ数", "<0>人", Comma(player.GetStaffsNum())},
        {"ｽﾀｯﾌ平均Lv", "Lv<0>", Comma(player.GetStaffsAverageLv())},
        {"発見ｱｲﾃﾞｱ", "<0>種", Comma(apdat_->ideaList_.Length())},
        {"発見ｱｲﾃﾑ", "<0>種", Comma(std::ranges::count_if(dataMan_->itemData_, &ItemData::find_))},
        {"家具数", "<0>種", Comma(std::ranges::count_if(dataMan_->furnitureData_, &FurnitureData::placed_))},
        {"最長連続ﾛｸﾞｲﾝ", "<0>日", Comma(save.ints[AppData::SAVEI_LOGIN_DAYS_MAX] + 1)},
        {"最高レビュー記録", "<0>点", Lib::ConvertToPointNumberStr(save.ints[AppData::SAVEI_BEST_REVIEW] % 1000)},
        {"最高週間ランク記録", "<0>位", Comma(save.ints[AppData::SAVEI_BEST_WEEKLY_RANK])},
        {"最高売上記録", "<0>", Comma(save.lngs[AppData::SAVEL_BEST_PROCEEDS])},
    };
    ResetList(records_.Length());
  }

  void DrawCompanyInfo(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, 196);
    DrawHeader(g, *apdat_->player_);
    AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER, 12, 38, 194, 153, true);
    DrawListScrollBar(g, 209, 38, 153);

    {
      // Rows are clipped from 43 to 189. The cursor starts 4 pixels above its row, at 41 for the
      // first one, so it needs the taller clip set below.
      const ClipGuard clip(g, 0, LIST_Y - 2, 224, VISIBLE_ROWS * ROW_H + 2);
      AddScrollListAreaTouch(g, 0, 40, 224, 149);
      for (const int i : GetEntriesInView()) DrawRecord(g, i, GetEntryY(i, LIST_Y));
    }
    const ClipGuard clip(g, 0, 40, 224, 149);
    // The cursor shows while direction keys were used recently, and disappears when the list is
    // dragged or left alone.
    if (IsSteered()) DrawCursorRect(g, 20, GetEntryY(select_, LIST_Y - 4), 184, 18);
  }

  void DrawRecord(Graphics& g, int index, int y) {
    const Record& record = records_[index];
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT(record.label), 24, y);
    g.DrawString(LT(record.format, record.value), 196, y, Graphics::ANCHOR_RIGHT);
    AddScrollListTouch(g, 24, y, 202, ROW_H, LIST_Y, VISIBLE_ROWS * ROW_H, index);
  }

  static void DrawHeader(Graphics& g, const Player& player) {
    const std::int64_t seconds = player.GetPlayTime() / 1000;
    // The play time comes in milliseconds. 7,265,000 gives 7265 seconds, shown as 2:01:05; the
    // hours are not wrapped into days.
    const std::string time =
        StringUtil::Join("\t", seconds / 3600, Format(seconds / 60 % 60, 2, '0'), Format(seconds % 60, 2, '0'));
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, player.companyName_, -3, -3, 124, 39, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
    g.DrawString(LT("ﾌﾟﾚｲ <0>:<1>:<2>", time), 121, 3);
    g.DrawString(LT("<0>日連続ﾛｸﾞｲﾝ中", player.loginDays_ + 1), 121, 18);
  }

  Array<Record> records_;
};

Ref<SubForm> NewSubFormCompanyInfo() { return New<SubFormCompanyInfo>(); }

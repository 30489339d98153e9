/*
 * Lists the helpers already found in a scrolling column and passes the chosen one to the dialog
 * that asks for the price. InitHelperSelect builds helpers_ once and sets the element counts;
 * after that ScrollList moves the cursor, and drawing and choosing both index helpers_ with the
 * same select_. A helper who can't be called stays listed, but is shaded and answered with a
 * message.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/develop/HelperWindow.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/widgets/IdlingStaff.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// The helpers whom the company knows, to call one into the battle.
class SubFormHelperSelect final : public SubForm {
 public:
  SubFormHelperSelect() : SubForm(TYPE_HELPER_SELECT) {}

 private:
  static constexpr int ROWS = 3, ROW_H = 50, ROW_SPACE = 1, ROW_PITCH = ROW_H + ROW_SPACE;
  // Three rows of 51 less the gap after the last one: 152 pixels.
  static constexpr int LIST_X = 15, LIST_Y = 38, LIST_W = 185, LIST_H = ROWS * ROW_PITCH - ROW_SPACE;

  void InitMode() override { InitHelperSelect(); }
  void UpdateMode() override { UpdateHelperSelect(); }
  void DrawMode(Graphics& g) override { DrawHelperSelect(g); }

  void InitHelperSelect() {
    // Without this a second initialisation would list each helper twice.
    helpers_.clear();
    std::ranges::copy_if(dataMan_->helperData_, std::back_inserter(helpers_), &HelperData::IsFind);
    // Stable, so table order survives within both groups: counts 0, 2, 0, 1 become 2, 1, 0, 0.
    std::ranges::stable_partition(helpers_, [](const HelperData* helper) { return helper->GetNum() >= 1; });
    numMaxViewW_ = 1;
    numMaxViewH_ = ROWS;
    numElements_ = numMaxElements_ = helpers_.Length();
    StartEvent(EventIds::EV_FIRST_CALL_HELPER);
  }

  void UpdateHelperSelect() {
    ScrollList(ROW_H, ROW_SPACE);
    // select_ indexes nothing in an empty list, so the test for emptiness has to come first.
    if (!helpers_.empty() && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Choose(helpers_[select_]);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
    CommonSeb(RESCOM_SEB_FINGER).Frame();
  }

  void Choose(HelperData* helper) {
    // Tested before IsUsed, so a helper who is both used and out of calls gets this message.
    if (helper->GetNum() < 1) {
      Push(LT("助っ人がいません。"));
    } else if (helper->IsUsed()) {
      Push(LT("同じ助っ人は\n一度まで使用できます。"));
    } else {
      Push(CreateHelperUseDialog(helper));
    }
  }

  void DrawHelperSelect(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, 194, 4);
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("助っ人を選択"), -3, -3, 230, 39, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
    AppData::DrawScrollBar(g, 209, LIST_Y, 5, 153, helpers_.Length(), ROWS, scrollValue_);
    // Reaches from y 36 to 191, just enough for the cursor frame around the first and the third
    // row.
    const ClipGuard list(g, 0, LIST_Y - 2, 224, LIST_H + 3);
    AddScrollListAreaTouch(g, LIST_X, LIST_Y, LIST_W, LIST_H);
    // One row more is drawn at either end, because touchScroll_ can shift the list by part of a
    // row: with scrollValue_ 2 and ten helpers, rows 1 to 5.
    const int end = std::min(scrollValue_ + ROWS + 1, helpers_.Length());
    for (int row = std::max(scrollValue_ - 1, 0); row < end; ++row) {
      DrawHelperBox(g, LIST_X, TopOf(row), *helpers_[row]);
      AddScrollListTouch(g, LIST_X, TopOf(row), LIST_W, ROW_H, LIST_Y, LIST_H, row);
    }
    if (!helpers_.empty()) return DrawCursorRect(g, 10, TopOf(select_) - 2, 195, 53);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, LT("まだ、だれもいません。\n助っ人は宝箱の中です!"), LIST_X, LIST_Y, LIST_W, LIST_H,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
  }

  int TopOf(int row) const { return LIST_Y + ROW_PITCH * row + touchScroll_; }

  void DrawHelperBox(Graphics& g, int x, int y, const HelperData& helper) {
    apdat_->resCom_->DrawSeb(g, x, y, RESCOM_SEB_CHARA_BOX, 1);
    if (helper.Check(HelperData::FLAG_PRESIDENT)) {
      DrawFacingAvatar(g, *apdat_->player_->avatar_, x + 22, y + 38, false);
    } else {
      DrawIdlingStaff(g, x + 22, y + 35, RESHUMAN_SEB_WAIT_RIGHT, helper.img_, frame_);
      AppData::DrawNumImage(g, LT("×<0>", helper.GetNum()), RESCOM_SEB_NUM_BLUE, x + 42, y + 38, 1,
                            Graphics::ANCHOR_RIGHT);
    }

    AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER, x + 47, y, 139, ROW_H, true);
    const int priceWidth = DrawHelperPrice(g, helper, x + 182, y + 9);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    // The name gives way to the price: a price 40 wide leaves it 88 pixels.
    g.DrawText(helper.name_, x + 52, y + 8, 128 - priceWidth);
    Lib::DrawString2(g, helper.explain_, x + (AppData::IsEn() ? 52 : 57), y - 4, 120, ROW_H,
                     Graphics::ANCHOR_LEFT | Graphics::ANCHOR_BOTTOM, 1);

    // The reverse of the two refusals in Choose; a change to one must be made in the other, or the
    // shading misleads.
    if (!helper.IsUsed() && helper.GetNum() >= 1) return;
    Lib::FillRectAlpha(g, x, y, 45, ROW_H);
    Lib::FillRectAlpha(g, x + 50, y + 3, 133, 44);
  }

  Array<HelperData*> helpers_;  // those without a call left come last
};

Ref<SubForm> NewSubFormHelperSelect() { return New<SubFormHelperSelect>(); }

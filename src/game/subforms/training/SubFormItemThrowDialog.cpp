/*
 * Asks for the last confirmation of a power-up by drawing the items in a row above their cost and
 * experience. It changes neither money nor stock: it closes with the index of the chosen button,
 * or with NO for the back key, and the form that pushed it acts on that. Cost and experience come
 * in ready-made, so the caller must work them out for the same items.
 */
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/company/ItemData.h"
#include "game/subforms/Screen.h"
#include "game/subforms/training/Bills.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/DialogBase.h"
#include "resources/ResCom.h"

/// Shows the items of a power-up with their bill. The result is the button.
class SubFormItemThrowDialog final : public SubForm {
 public:
  SubFormItemThrowDialog(Array<ItemData*> items, int cost, int exp)
      : SubForm(TYPE_ITEM_THROW_DIALOG), items_(std::move(items)), cost_(cost), exp_(exp) {}

 private:
  static constexpr int WIDTH = 212, HEIGHT = 113;

  void InitMode() override { selectButtons_ = StringUtil::Split(LT("決定\t戻る"), "\t"); }
  void UpdateMode() override { UpdateItemThrowDialog(); }
  void DrawMode(Graphics& g) override { DrawItemThrowDialog(g); }

  void UpdateItemThrowDialog() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    CommonSeb(RESCOM_SEB_SPECIAL_EFFECT).Frame();
    StepDialogButtons(select_, selectButtons_.Length());
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      // The button index is itself the result, so the order of the labels in InitMode decides
      // which of them the caller reads as YES.
      Pop(select_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop(AppData::NO);
    }
  }

  void DrawItemThrowDialog(Graphics& g) const {
    AppData::DrawWindow(g, LT("ｱｲﾃﾑを投入します"), WIDTH, HEIGHT);
    AppData::DrawBox(g, 7, 22, 201, 71);
    for (int i = 0; i < items_.Length(); ++i) {
      const int x = ItemRowX(WIDTH / 2, items_.Length(), i);
      DrawItemBox(g, x, 25, false, true);
      items_[i]->DrawIcon(g, x - 2, 23);
      // One shared animation, advanced once per update in UpdateItemThrowDialog, so the items with
      // the flag play it in step.
      if (items_[i]->Check(ItemData::FLAG_SPECIAL_EFFECT)) CommonSeb(RESCOM_SEB_SPECIAL_EFFECT).Draw(g, x - 1, 27);
    }
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString(LT("費用"), 56, 60, Graphics::ANCHOR_CENTER);
    g.DrawString(LT("獲得EXP"), 56, 76, Graphics::ANCHOR_CENTER);
    DrawCheckedBill(g, cost_, 174, 60);
    DrawExpGain(g, exp_, RESCOM_SEB_NUM3, 174, 76);
    DrawDialogButtons(g, selectButtons_, select_, WIDTH / 2, 97, true);
  }

  const Array<ItemData*> items_;
  const int cost_, exp_;
  Array<std::string> selectButtons_;
};

Ref<SubForm> SubFormFactories::CreateItemThrowDialog(Array<ItemData*> itemList, int cost, int exp) {
  return New<SubFormItemThrowDialog>(std::move(itemList), cost, exp);
}

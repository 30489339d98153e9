/*
 * Shows a yes-or-no question about items in one of three forms: a sale, a power-up or a change of
 * skill. The sale draws one item with its price, the other two draw a row of items with the total
 * cost and experience. Choosing yes on a power-up looks for an item that changes the skill and, if
 * there is one, pushes a second dialog of the skill-change kind on top. The first dialog then
 * closes with the second one's result, so the caller gets a single answer. The second is not of
 * the power-up kind, so the chain ends there.
 */
#include <ranges>

#include "framework/runtime/math/FastMath.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/training/Bills.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/PowerUps.h"
#include "resources/ResCom.h"

namespace {

bool ChangesSkill(const ItemData* item) { return item->effectType_ == ItemData::EFFECT_TYPE_SKILL_CHANGE; }

}  // namespace

/// Asks once more before precious items are sold or given away. The result is the button; the back key gives none.
class SubFormAttentionDialog final : public SubForm {
 public:
  SubFormAttentionDialog(int kind, std::string_view title, std::string_view text, Array<ItemData*> items, int cost,
                         int exp, Ref<Staff> staff)
      : SubForm(TYPE_ATTENTION_DIALOG),
        kind_(kind),
        title_(title),
        text_(text),
        items_(std::move(items)),
        cost_(cost),
        exp_(exp),
        staff_(std::move(staff)) {}

 private:
  void InitMode() override { wipeFrame_ = wipeRatio_ = 0; }
  void UpdateMode() override { UpdateAttentionDialog(); }
  void DrawMode(Graphics& g) override { DrawAttentionDialog(g); }

  void UpdateAttentionDialog() {
    // form_ is set only while a second question is pending, so finding it here means that dialog
    // has closed. The exchange empties it, and its result is handed on unchanged, even when the
    // back key gave none.
    if (const Ref<MyFormBase> second = std::exchange(form_, nullptr)) {
      Pop(second->GetResult());
      return;
    }
    CommonSeb(RESCOM_SEB_SPECIAL_EFFECT).Frame();
    EaseWipe(wipeFrame_, 0);
    // The swap relies on YES and NO being 0 and 1.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) || canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) select_ = 1 - select_;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      // AskAboutSkill must stay last in this chain because it pushes a dialog: NO, or another
      // kind, has to stop before it. When it does push, this form stays open underneath to wait
      // for the result.
      const bool asksAgain = select_ == AppData::YES && kind_ == ATTENTION_DIALOG_TYPE_POWER_UP && AskAboutSkill();
      if (!asksAgain) Pop(select_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  /// False when there is nothing to ask.
  bool AskAboutSkill() {
    // Stays null when no item changes the skill; the caller then pops with YES at once.
    form_ = CreateSkillChangeDialog(items_, cost_, exp_, staff_);
    return form_ && Push(form_);
  }

  void DrawAttentionDialog(Graphics& g) const {
    const bool sells = kind_ == ATTENTION_DIALOG_TYPE_SELL_ITEM;
    AppData::DrawMiniWindow(g, 200, 220, wipeRatio_);
    // Takes off the clip that DrawMiniWindow leaves in place. It runs when the function ends, so
    // all that is drawn below stays inside the opening window.
    const Finally unclip([&] { g.PopClip(); });
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 16, 15);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(title_, 100, 22, Graphics::ANCHOR_CENTER);
    // A sale reads the first item, so its list must not be empty.
    sells ? DrawSale(g, *items_[0]) : DrawGifts(g);

    AppData::DrawBox(g, 10, 110, 180, 60);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, text_, 10, 110, 180, 60, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
    DrawButton(g, LT(sells ? "売却する" : "投入する"), 55, 180, 70, AppData::YES, select_ == AppData::YES);
    DrawButton(g, LT("戻る"), 145, 180, 70, AppData::NO, select_ == AppData::NO);
  }

  void DrawSale(Graphics& g, const ItemData& item) const {
    g.DrawString(item.name_, 100, 50, Graphics::ANCHOR_CENTER);
    g.DrawString(LT("売価:"), 76, 72);
    g.DrawString("EXP:", 76, 87);
    DrawItemSlot(g, item, 40, 70);
    DrawBill(g, item.GetSellPrice(), 160, 73);
    AppData::DrawNumImage(g, item.GetExp(), RESCOM_SEB_NUM4, 160, 88, Graphics::ANCHOR_RIGHT);
  }

  void DrawGifts(Graphics& g) const {
    g.DrawString(LT("獲得EXP:"), 40, 81);
    g.DrawString(LT("合計費用:"), 40, 96);
    DrawExpGain(g, exp_, RESCOM_SEB_NUM4, 160, 82);
    DrawCheckedBill(g, cost_, 160, 96);

    // 40 frames of 9 degrees make a full turn. Frame 10 is 90 degrees and gives the peak of 192;
    // the negative half is cut to 0, so the glow swells for 20 frames and rests for 20.
    const int blink = std::max(ToInt(FastMath::Sin(frame_ % 40 * 9) * 192), 0);
    for (int i = 0; i < items_.Length(); ++i) {
      const ItemData& item = *items_[i];
      const int x = ItemRowX(102, items_.Length(), i);
      DrawItemSlot(g, item, x, 47);
      // A power-up highlights the precious items, the skill question those that change the skill.
      const bool isInQuestion =
          kind_ == ATTENTION_DIALOG_TYPE_POWER_UP ? item.rank_ >= ItemData::PRECIOUS_RANK : ChangesSkill(&item);
      if (isInQuestion && blink > 0) Lib::FillRectAlpha(g, x, 47, 33, 32, Lib::WHITE, blink);
      if (item.Check(ItemData::FLAG_SPECIAL_EFFECT)) CommonSeb(RESCOM_SEB_SPECIAL_EFFECT).Draw(g, x - 1, 49);
    }
  }

  const int kind_;
  const std::string title_, text_;
  const Array<ItemData*> items_;
  const int cost_, exp_;  // of a power-up
  // Null when the form was made for a single item.
  const Ref<Staff> staff_;
  int wipeFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateAttentionDialog(int type, std::string_view title, std::string_view text,
                                                     Array<ItemData*> items, int cost, int exp,
                                                     const Ref<Staff>& staff) {
  return New<SubFormAttentionDialog>(type, title, text, std::move(items), cost, exp, staff);
}
// Passes no staff member, so it suits kinds that don't ask about a skill, such as a sale.
Ref<SubForm> SubFormFactories::CreateAttentionDialog(int type, std::string_view title, std::string_view text,
                                                     ItemData* item) {
  return CreateAttentionDialog(type, title, text, {item}, 0, 0, nullptr);
}
Ref<SubForm> SubFormFactories::CreateSkillChangeDialog(Array<ItemData*> items, int cost, int exp,
                                                       const Ref<Staff>& staff) {
  // SubFormItemThrow applies the items in order and each skill item replaces the skill, so the
  // last one decides. With skill items for 3 and then 7, the question must name 7.
  const auto lastFirst = items | std::views::reverse;
  const auto item = std::ranges::find_if(lastFirst, ChangesSkill);
  if (item == lastFirst.end()) return nullptr;
  const SkillData* oldSkill = staff->GetSkill();
  const SkillData* newSkill = DataManager::GetInstance()->skillData_[(*item)->effectValue_];
  // The tab separates the values for <0> and <1>. The text is built before items is moved away,
  // since item still points into that array.
  const std::string names = (oldSkill ? oldSkill->name_ : AppData::LT("なし")) + "\t" + newSkill->name_;
  return CreateAttentionDialog(SubForm::ATTENTION_DIALOG_TYPE_SKILL_CHANGE, AppData::LT("パワーアップ"),
                               AppData::LT("<co=ff0000>ｽｷﾙ <0>から\nｽｷﾙ <1>に\n変更されます</co>", names),
                               std::move(items), cost, exp, staff);
}

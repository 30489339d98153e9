/*
 * Shows one upgrade, pages through the unlocked ones and buys the next level. managementData_,
 * focus_ and requireItemsNum_ describe the same row and have to change together. A purchase checks
 * the items, takes the money, uses up the items, raises the level and may add fans, then pushes a
 * popup that is remembered in form_. The next update after the popup closes this screen and, if
 * fans were won, starts the fan scene.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/subforms/Screen.h"
#include "game/subforms/management/ManagementBox.h"
#include "game/subforms/management/RequireItems.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResSound.h"

/// One upgrade with the price of its next level. Left and right turn to the other unlocked ones.
class SubFormManagementLvUp final : public SubForm {
 public:
  /// `focus` is the upgrade's index in the master table.
  SubFormManagementLvUp(ManagementData* managementData, int focus)
      : SubForm(TYPE_MANAGEMENT_LVUP), managementData_(managementData) {
    // focus_ is inherited, so it can't be set in the initialiser list.
    focus_ = focus;
  }

  void SetTouchValue(int type, int value) override {
    if (GameView::TypeOf(type) == GameView::VALUE_SELECT) select2_ = -1;  // the tap is for the button
    SubForm::SetTouchValue(type, value);
  }

 private:
  static constexpr int CENTER = Graphics::ANCHOR_CENTER, MIDDLE = CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int PANEL_W = 230, PANEL_H = 215, ITEMS_Y = 160;
  static constexpr std::string_view LV_MAX_STR = "最大レベルに達しています";

  void InitMode() override { InitManagementLvUp(); }
  void UpdateMode() override { UpdateManagementLvUp(); }
  void DrawMode(Graphics& g) override { DrawManagementLvUp(g); }
  bool Covers(const SubForm& lower) const override { return lower.type_ == TYPE_MANAGEMENT_LIST; }

  bool IsOverseas() const { return managementData_->Check(ManagementData::FLAG_OVERSEAS); }

  void InitManagementLvUp() {
    // The caller may pass null and give just the index; from here on the pointer is used without a
    // check.
    if (!managementData_) managementData_ = dataMan_->managementData_[focus_];
    // Works on clones, so that lining up and animating the figures leaves the staff in the room
    // alone.
    const FastVector<Ref<Staff>> team = apdat_->player_->GetRoom(0)->GetCloneStaffsVector();
    figures_.assign(team.Elements().begin(), team.Elements().end());
    LineUpFigures(figures_, 45, 10, 113);
    ManagementLvUpRefreshRequireItemsNum();
    SetEvent(EVENT_TYPE_SAD);
  }

  // The counts are a copy, so this must run whenever the row or its level changes; both the bar
  // and the payment read the copy.
  void ManagementLvUpRefreshRequireItemsNum() { requireItemsNum_ = GetRequireItemsNum(*managementData_); }

  void UpdateManagementLvUp() {
    // form_ is set only by LevelUp(), so a non-null value means that the purchase is done and its
    // popup has had its turn. Clearing it in the same step makes the closing happen once.
    if (std::exchange(form_, nullptr)) return CloseAfterLevelUp();
    AdvanceFigures(figures_);
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    itemName_.Update();
    // Paging comes before the select key, so a choice in the same update applies to the page just
    // turned to.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
      TurnPage(1);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
      TurnPage(-1);
    }

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Choose();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_FAN)) {
      Push(CreateSubForm(TYPE_FAN_LIST));
    }
  }

  void TurnPage(int step) {
    const auto& table = dataMan_->managementData_;
    // Tries each row at most once, so the search ends even when no other row is unlocked; it then
    // comes back to where it began. In a table of 4, stepping right from 3 wraps to 0, and if 0 is
    // locked, goes on to 1.
    for (int left = table.Length(); left > 0; --left) {
      focus_ = Lib::Wrap(focus_ + step, 0, table.Length() - 1);
      if (table[focus_]->IsUnlocked()) break;
    }
    managementData_ = table[focus_];
    ManagementLvUpRefreshRequireItemsNum();
    // The slot that was tapped may be empty on this page.
    select2_ = -1;
    itemName_.Hide();
  }

  void Choose() {
    if (IsOverseas()) {
      formMan_->Push(CreateSubForm(TYPE_WORLD_MAP));
      return;
    }
    // A tap on an item slot also arrives as a select press, so it must be dealt with before the
    // purchase. Resetting select2_ lets the next press buy. The index is valid because only filled
    // slots get a touch area.
    if (select2_ != -1) return itemName_.Show(managementData_->requireItems_[std::exchange(select2_, -1)]);
    if (managementData_->IsLvMax()) {
      Push(LT(LV_MAX_STR));
    } else if (!managementData_->CheckTermRequireItem()) {
      // UseMoney() pays as it tests, so the checks for the highest level and for the items must
      // come first, or the money would be gone without a level gained.
      Push(LT(REQUIRE_ITEMS_SHORT_STR));
    } else if (!apdat_->player_->UseMoney(managementData_->GetCost())) {
      StartEventNoMoney(managementData_->GetCost());
    } else {
      LevelUp();
    }
  }

  void LevelUp() {
    // Pays with the counts copied before the level rises. They are refreshed only in
    // CloseAfterLevelUp(), so until then the bar shows the needs of the level just bought.
    UseRequireItems(managementData_->requireItems_, requireItemsNum_);
    managementData_->LevelUp();
    if (managementData_->type_ == ManagementData::EFFECT_TYPE_FANS_UP) WinFans();
    ReserveAutoSave();
    StartEvent(EventIds::EV_FIRST_MANAGEMENT_LV_UP_EXECUTE);
    const std::string text = LT("<0>が向上!\n<1>", managementData_->name_ + '\t' + LT("ゲームが多くの人に遊ばれそう!"));
    form_ = CreateManagementLvUpPopup(text, AppData::DEF_COLOR_BLACK);
    Push(form_);
  }

  void WinFans() {
    for (Fan& fan : apdat_->player_->fans_) {
      // Age and gender together pick the segment, and only the first match gains. Without a match
      // fan_ stays null and no fan scene follows.
      if (fan.age_ != managementData_->age_ || fan.gender_ != managementData_->gender_) continue;
      fansWon_ = managementData_->GetEffectValueByOneLv();
      fan.LvUp();
      fan.PlusFansNum(fansWon_);
      fan_ = &fan;
      return;
    }
  }

  void CloseAfterLevelUp() {
    ManagementLvUpRefreshRequireItemsNum();
    // Pops before pushing the fan scene, so the scene takes this screen's place and ends on the
    // one below.
    Pop();
    if (!fan_) return;
    apdat_->PlaySe(RESSOUND_SND_SE_PURIN_B);
    Push(CreateManagementFanUp(fan_, fansWon_, apdat_->player_->GetRoom(0)));
  }

  void DrawManagementLvUp(Graphics& g) {
    AppData::SetOffsetPosCenter(g, PANEL_W, PANEL_H, 0, VIEW_H);
    g.FillRect(5, 40, PANEL_W - 10, 88, AppData::Rgb(33, 88, 110));  // or the menu below shows between the bars
    AppData::DrawInfoBar(g, 0, 0, PANEL_W, 41);
    AppData::DrawBorderString(g, managementData_->name_, PANEL_W / 2, 20, MIDDLE, AppData::Rgb(146, 115, 0),
                              AppData::Rgb(249, 248, 225));
    Lib::DrawLRArrow(g, PANEL_W / 2, 10, 180);
    DrawStage(g);
    DrawExplanation(g);
    DrawButtonBar(g);
    // Nothing can be bought here, so a plain bar of the same height takes the place of the items.
    // It adds no touch areas, and no slot can be tapped.
    if (IsOverseas() || managementData_->IsLvMax()) return AppData::DrawInfoBar(g, 0, ITEMS_Y, PANEL_W, 55);
    DrawRequireItems(g, managementData_->requireItems_, requireItemsNum_, 0, ITEMS_Y, PANEL_W, frame_);
    // Comes last, so that the name lies over the item slots.
    itemName_.Draw(g, PANEL_W / 2, 187);
  }

  void DrawStage(Graphics& g) {
    constexpr int BOX_X = 29, BOX_Y = 70;
    resEvents_->DrawSeb(g, 5, 45, RESEVENT_SEB_STAGE);
    {
      // Keeps the figures inside the stage. The clip ends with the block, so the frame and the
      // slot drawn next aren't cut.
      const ClipGuard clip(g, 7, 47, 216, 76);
      DrawFigures(g, figures_);
    }
    resEvents_->DrawSeb(g, 12, 52, HAPPY_SEB_FRAME);
    DrawManagementBox(g, *managementData_, BOX_X, BOX_Y, false);
    DrawManagementLevel(g, *managementData_, BOX_X, BOX_Y);
  }

  void DrawExplanation(Graphics& g) const {
    {
      const RenderModeGuard mode(g);
      // The two weights add up to 255. The mode ends with the block, so the text is drawn over the
      // box unblended.
      AppData::SetRenderMode(g, Graphics::OP_ADD, 192, 63);
      DrawBox2(g, 80, 51, 141, 69, AppData::Rgb(64, 64, 64), Graphics::WHITE, AppData::Rgb(48, 48, 48));
    }
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, managementData_->explain_, 82, 53, 137, 65, MIDDLE);
  }

  void DrawButtonBar(Graphics& g) {
    constexpr int X = 25, Y = 134, W = 181, H = 15, TEXT_Y = 136;
    AppData::DrawInfoBar(g, 0, 126, PANEL_W, 33);
    g.FillRect(X, Y, W, H, AppData::DEF_CURSOR_COLOR);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    if (IsOverseas() || managementData_->IsLvMax()) {
      // Overseas is tested first here as in Choose(), so the caption matches what the press will
      // do.
      g.DrawString(LT(IsOverseas() ? "海外進出画面へ" : LV_MAX_STR), PANEL_W / 2, TEXT_Y, CENTER);
    } else {
      g.DrawString(LT("費用"), 32, TEXT_Y);
      CommonSeb(RESCOM_SEB_ROLL_MONEY).Draw(g, 62, Y);
      AppData::DrawPrice(g, managementData_->GetCost(), 84, TEXT_Y + 1, Graphics::ANCHOR_LEFT);
      AppData::DrawBorderString(g, LT("ﾚﾍﾞﾙｱｯﾌﾟ!"), 197, TEXT_Y, Graphics::ANCHOR_RIGHT, AppData::DEF_COLOR_BLACK,
                                AppData::DEF_COLOR_WHITE);
    }
    CommonSeb(RESCOM_SEB_FINGER).Draw(g, 202, 137);
    // VALUE_SELECT is the type that SetTouchValue() watches for: a tap here drops a pending slot,
    // so the press buys instead of naming an item.
    GameView::AddTouch(g, GameView::ID_LIST, X, Y, W, H, GameView::VALUE_SELECT,
                       TouchOption::Create(TouchOption::FLAG_MARKER).Margin(20, 20, 10, 10));
  }

  ManagementData* managementData_;
  Array<int> requireItemsNum_;
  Figures figures_;
  ItemNamePopup itemName_;
  Fan* fan_ = nullptr;  // the segment that the level-up has raised
  int fansWon_ = 0;
};

Ref<SubForm> SubFormFactories::CreateManagementLvUp(ManagementData* managementData, int focus) {
  return New<SubFormManagementLvUp>(managementData, focus);
}

/*
 * Lets the player remove or swap one piece of furniture in the office. A swap closes the menu and
 * gives the tile to the game form as the source of the exchange. A removal goes through one or two
 * yes/no questions: each dialog carries its question in dialogId_, UpdateEquipMenu picks up the
 * answer, and Accept decides whether to ask again or to call Remove.
 */
#include "game/data/tables/company/FurnitureData.h"
#include "game/model/company/Player.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/ShopParts.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"
#include "resources/ResSound.h"

/// What can be done with a piece of furniture that was tapped in the office.
class SubFormEquipMenu final : public SubForm {
 public:
  // equip may be null or carry no furniture. furniture_ is null in both cases, and the first
  // update then closes the menu.
  explicit SubFormEquipMenu(ObjChip* equip)
      : SubForm(TYPE_EQUIP_MENU), equip_(equip), furniture_(equip ? equip->furnitureData_ : nullptr) {}

 private:
  enum Entry : int { ENTRY_REMOVE, ENTRY_SWAP };
  // Stored in dialogId_ when a question is pushed and handed back to Accept, which tells the two
  // questions apart by it.
  enum Question : int { ASK_LOSE_STOCK = 98, ASK_REMOVE };
  static constexpr int BUTTON_X = 25, BUTTON_Y = 56, BUTTON_W = 70, BUTTON_H = 58, PITCH = 78;

  void InitMode() override { wipeRatio_ = select_ = 0; }
  void UpdateMode() override { UpdateEquipMenu(); }
  void DrawMode(Graphics& g) override { DrawEquipMenu(g); }

  // Reads equip_ unchecked, so it may only be called where furniture_ is known to be set.
  Room& Floor() const { return *apdat_->player_->GetRoom(equip_->floor_); }

  void UpdateEquipMenu() {
    wipeRatio_ = Graph::Easing(0, 100, 3, frame_, 80);
    // Taken out of dialog_ so that each answer counts once. Anything but yes falls through to the
    // normal key handling.
    const Ref<SubForm> answer = std::exchange(dialog_, nullptr);
    if (answer && answer->GetResult() == AppData::YES) return Accept(answer->dialogId_);
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    // With two entries, left and right both come down to switching between 0 and 1.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) || canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) select_ = 1 - select_;

    if (!furniture_ || AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      select_ == ENTRY_SWAP ? StartSwap() : AskToRemove();
    }
  }

  void StartSwap() {
    Pop();
    apdat_->frmGame_->ChangeState(GameForm::STATE_REPLACE, GameForm::FLAG_SOFT_COMPLETE);
    apdat_->frmGame_->SelectReplaceSrc(equip_);
  }

  void AskToRemove() {
    // A desk with someone at it is not removed; the player is told who uses it and no question
    // follows.
    if (equip_->IsUsedByStaff()) {
      Push(LT("この机は<co=0066CC><0></co>さんが\n使っています。", Floor().GetStaff(equip_->staffId_)->GetFullName()));
    } else {
      Ask(ASK_REMOVE, LT("<0>を\n撤去しますか", furniture_->name_), AppData::NO);
    }
  }

  void Ask(Question question, std::string_view text, int preselected) {
    Push(text, LT("はい\tいいえ"), preselected);
    // Has to come after Push, which puts the new dialog into dialog_.
    dialog_->dialogId_ = question;
  }

  // Yes to ASK_REMOVE on a piece with stockMaxUpValue_ 3 asks a second time, and yes to that
  // removes with force. With a value of 0 the first yes is enough and force stays false.
  void Accept(int question) {
    if (question == ASK_LOSE_STOCK) return Remove(true);
    if (const int stock = furniture_->stockMaxUpValue_; stock > 0) {
      return Ask(ASK_LOSE_STOCK, LT("企画書ｽﾄｯｸの最大数が\n<0>減りますがよろしいですか？", stock), AppData::YES);
    }
    Remove(false);
  }

  void Remove(bool force) {
    // Taken as a value before anything is closed or destroyed, since the removal and the explosion
    // both need the position.
    const Vector2D index = equip_->index_;
    Pop();
    Floor().DestroyObj(index.x, index.y, force);
    Floor().AddExplosionEffect(index.x, index.y);
    apdat_->PlaySe(RESSOUND_SND_SE_BOMB_B);
    if (!force) ReportCostOver();
  }

  void ReportCostOver() {
    const int floor = apdat_->player_->SearchCostOverRoom();
    // -1 means that no floor is over its limit. Floors count from 0, hence the + 1 in the message.
    if (floor == -1) return;
    formMan_->menuForm_->SelectMenu(MenuForm::MENU_STAFF);
    Push(LT("<0>階の最大コストを超えています。\nメンバー変更してください。", floor + 1));
  }

  void DrawEquipMenu(Graphics& g) const {
    // Drawing can come before the update that closes an empty menu.
    if (!furniture_) return;
    AppData::DrawMiniWindow(g, 200, 151, wipeRatio_);
    const Finally unclip([&] { g.PopClip(); });
    AppData::DrawInfoBar(g, 2, 2, 196, 39, AppData::INFO_BAR_COLOR_GREEN);
    AppData::DrawFurnitureInfo(g, 2, 2, 196, furniture_->id_, true);
    DrawEntry(g, ENTRY_REMOVE);
    DrawEntry(g, ENTRY_SWAP);
    // The frame starts 2 pixels outside the button: entry 1 has x 25 + 78 = 103 and its frame
    // starts at 101.
    DrawCursorRect(g, BUTTON_X - 2 + select_ * PITCH, BUTTON_Y - 2, BUTTON_W + 3, BUTTON_H + 3);
    g.DrawString(LT(select_ == ENTRY_SWAP ? "家具を入れ替えます" : "家具を撤去します"), 100, 129, SHOP_TEXT_CENTERED,
                 AppData::DEF_COLOR_WHITE);
  }

  void DrawEntry(Graphics& g, Entry entry) const {
    const int x = BUTTON_X + entry * PITCH;
    apdat_->resCom_->DrawSeb(g, x, BUTTON_Y, RESCOM_SEB_ROOM_MENU_BOX);
    entry == ENTRY_SWAP ? apdat_->resCom_->DrawSeb(g, x + 13, BUTTON_Y + 21, RESCOM_SEB_REPLACEMENT)
                        : apdat_->resGame_->DrawSeb(g, x + 15, BUTTON_Y + 15, RESGAME_SEB_FRAME);
    g.DrawString(LT(entry == ENTRY_SWAP ? "入替" : "撤去"), x + BUTTON_W / 2, 100, Graphics::ANCHOR_CENTER,
                 AppData::DEF_COLOR_BLACK);
    GameView::AddTouch(g, GameView::ID_LIST, x, BUTTON_Y, BUTTON_W, BUTTON_H, GameView::VALUE_SELECT | entry,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  ObjChip* const equip_;
  const FurnitureData* const furniture_;  // the tile loses it while this screen closes
};

Ref<SubForm> SubFormFactories::CreateEquipMenu(ObjChip* equip) { return New<SubFormEquipMenu>(equip); }

/*
 * Lets the player choose between placing furniture and working on a floor. targetFloor_ decides
 * what the floor entry means: an existing index stands for rebuilding that floor, and the current
 * floor count stands for adding one. A soft key steps it through these values, and OpenEntry and
 * the drawing both read it through AddsFloor, so the label and the action agree. Gifts matter only
 * when a floor is added.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/FloorWorks.h"
#include "game/subforms/shops/ShopParts.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

/// The choice between furniture and work on a floor.
class SubFormRoomDecorationMenu final : public SubForm {
 public:
  SubFormRoomDecorationMenu() : SubForm(TYPE_ROOM_DECORATION) {}

 private:
  enum Entry : int { ENTRY_FURNITURE, ENTRY_FLOOR };
  // PITCH leaves a gap of 8 between the panels, which start at x 25 and 103.
  static constexpr int PANEL_X = 25, PANEL_Y = 56, PANEL_W = 70, PANEL_H = 58, PITCH = 78;

  void InitMode() override { InitRoomDecorationMenu(); }
  void UpdateMode() override { UpdateRoomDecorationMenu(); }
  void DrawMode(Graphics& g) override { DrawRoomDecorationMenu(g); }

  int FloorsNum() const { return apdat_->player_->GetRoomsNum(); }
  bool AddsFloor() const { return targetFloor_ == FloorsNum(); }

  void InitRoomDecorationMenu() {
    // Starts on adding a floor, even when the building is already full.
    targetFloor_ = FloorsNum();
    StartEvent(EventIds::EV_FIRST_ROOM_DECORATION_SELECT);
  }

  void UpdateRoomDecorationMenu() {
    StepWipe();
    HideCursorBelow(*this);
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    const ListKeys keys = ReadListKeys();
    // With two entries any direction simply flips the selection: 1 - 0 is 1 and 1 - 1 is 0.
    if (keys.down || keys.up || keys.left || keys.right) select_ = 1 - select_;

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      drawsFinger_ = false;
      OpenEntry();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      apdat_->player_->NoteMenuLeft(Player::MENU_ROOM_CUSTOM);
      Pop();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_KAISOU) || AppData::IsPushSoftLabel(AppData::SOFT_ZOUCHIKU)) {
      // The extra step in the modulus makes room for the new floor. With 3 floors the value runs
      // 3, 0, 1, 2 and back to 3.
      targetFloor_ = (targetFloor_ + 1) % (FloorsNum() + 1);
    }
  }

  // The height limit is checked before the gifts, so a full building gets the message about the
  // top floor even if gifts are lacking too. Rebuilding skips both checks.
  void OpenEntry() {
    if (select_ == ENTRY_FURNITURE) {
      Push(CreateSubForm(TYPE_FURNITURE_SHOP));
    } else if (!AddsFloor()) {
      Push(CreateAdditionFloor(ADDITION_FLOOR_MODE_EVOLUTION, targetFloor_));
    } else if (FloorsNum() >= Room::FLOOR_MAX) {
      Push(LT("フロアが最上階に達しています。"));
    } else if (LacksGiftForFloor(targetFloor_)) {
      StartEvent(EventIds::EV_GIFT_NOT_ENOUGH);
    } else {
      Push(CreateAdditionFloor(ADDITION_FLOOR_MODE_ADD, targetFloor_));
    }
  }

  void DrawRoomDecorationMenu(Graphics& g) const {
    ResourceManager& common = *apdat_->resCom_;
    AppData::DrawMiniWindow(g, 200, 151, wipeRatio_);
    // Pops the clip however the method is left, so it cannot cut off what is drawn afterwards.
    const Finally unclip([&] { g.PopClip(); });
    DrawShopPlate(g, LT("部屋を飾る"));
    for (const int entry : {ENTRY_FURNITURE, ENTRY_FLOOR}) {
      const int x = PANEL_X + entry * PITCH;
      common.DrawSeb(g, x, PANEL_Y, RESCOM_SEB_ROOM_MENU_BOX);
      GameView::AddTouch(g, GameView::ID_DLGCMD, x, PANEL_Y, PANEL_W, PANEL_H, GameView::VALUE_SELECT | entry,
                         TouchOption::Create().Margin(0, 0, 0, 0));
    }
    g.DrawImage(common.img[RESCOM_IMG_ROOM_FURNITURE], 33, 58);
    g.DrawString(LT("家具を配置"), 60, 98, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
    DrawFloorPanel(g);
    DrawCursorRect(g, PANEL_X - 2 + select_ * PITCH, PANEL_Y - 2, PANEL_W + 3, PANEL_H + 3, drawsFinger_);

    const std::string_view ofFloor = AddsFloor() ? "階が増えてｽﾀｯﾌを増員できる" : "ﾌﾛｱを改装してｽﾀｯﾌを増員できる";
    g.DrawString(LT(select_ == ENTRY_FLOOR ? ofFloor : "家具を配置してｽﾀｯﾌの能力ｱｯﾌﾟ"), 100, 129, SHOP_TEXT_CENTERED,
                 AppData::DEF_COLOR_WHITE);
  }

  void DrawFloorPanel(Graphics& g) const {
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_ROOM_FLOORS], 110, 60);
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_ROOM_PLUS], 145, 60);
    g.SetColor(AddsFloor() ? AppData::DEF_COLOR_BLACK : AppData::DEF_COLOR_RED);
    // Floors are counted from 0 inside and from 1 on the label, so targetFloor_ 0 reads 1F.
    g.DrawString(AddsFloor() ? LT("ﾌﾛｱを追加") : LT("<0>Fを改装", targetFloor_ + 1), 138, 98, Graphics::ANCHOR_CENTER);
    if (!AddsFloor() || !NeedsGiftForFloor(targetFloor_)) return;
    AppData::DrawNumberOverEllipse(g, apdat_->player_->GetGiftNum(), 123, 69);
    // At the height limit the shortage is not shown, because there OpenEntry reports the limit and
    // not the gifts.
    if (FloorsNum() < Room::FLOOR_MAX && LacksGiftForFloor(targetFloor_)) DrawGiftShortage(g);
  }

  static void DrawGiftShortage(Graphics& g) {
    Lib::FillRectAlpha(g, PANEL_X + PITCH, PANEL_Y, PANEL_W, PANEL_H);
    {
      // The block ends the additive blend before the text, which is drawn in the normal mode.
      const RenderModeGuard blend(g, Graphics::OP_ADD, 224, 31);
      DrawBox(g, 101, 72, 76, 27, AppData::Rgb(98, 142, 188), AppData::Rgb(109, 196, 247));
    }
    g.DrawString(LT("ｷﾞﾌﾄ不足"), 139, 85, SHOP_TEXT_CENTERED, AppData::DEF_COLOR_DARK_RED);
  }

  int targetFloor_ = 0;  // the number of floors stands for a new one
};

Ref<SubForm> NewSubFormRoomDecorationMenu() { return New<SubFormRoomDecorationMenu>(); }

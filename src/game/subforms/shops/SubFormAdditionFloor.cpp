/*
 * Lets the player pick a room design, then pays for the work and carries it out. Order() checks
 * the means and asks; the answer arrives through dialog_ in a later update, which hands it to
 * Accept(), and that may ask a second question before it calls Build(). Build() checks again,
 * pays, changes the floor and closes the screens. designs_ and select_ tie the parts together, for
 * prices, preview and order are read through Design().
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/RoomData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/play/office/GameForm.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/FloorWorks.h"
#include "game/subforms/shops/ShopParts.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "resources/ResCom.h"

/// Pages through the designs for a new floor, or for remodelling one, and orders the work.
class SubFormAdditionFloor final : public SubForm {
 public:
  // A mode other than the evolution one adds a floor, and then `floor` is the index that the new
  // floor will have.
  SubFormAdditionFloor(int mode, int floor)
      : SubForm(TYPE_ADDITION_FLOOR), remodels_(mode == ADDITION_FLOOR_MODE_EVOLUTION), floor_(floor) {}

 private:
  // Tells the second question from the first, so it has to differ from the id that the first one
  // has by default.
  static constexpr int ASK_LOSE_STOCK = 98;
  static constexpr int PAN_FRAMES = 40, PAN_OFFSET = -70;

  void InitMode() override { InitAdditionFloor(); }
  void UpdateMode() override { UpdateAdditionFloor(); }
  void DrawMode(Graphics& g) override { DrawAdditionFloor(g); }

  // Needs a non-empty designs_; the update and the drawing test for that before they get here.
  RoomData& Design() const { return *designs_[select_]; }

  void InitAdditionFloor() {
    designs_.clear();
    for (RoomData* design : dataMan_->roomData_) {
      if (design->IsForEvolution() == remodels_) designs_.push_back(design);
    }
    if (!designs_.empty()) ShowDesign(0);
    StartEvent(remodels_ ? EventIds::EV_EVOLUTION_ROOM_SELECT : EventIds::EV_FIRST_ADD_FLOOR_SELECT);
    officeScale_ = apdat_->frmGame_->scale_;
  }

  void ShowDesign(int index) {
    // Paging wraps at both ends: with 4 designs, index 4 leads to 0 and -1 to 3. The preview is
    // built for one design, so it has to be replaced whenever select_ changes.
    select_ = Lib::Wrap(index, 0, designs_.Length() - 1);
    preview_ = std::make_unique<Room>(Room::DEFAULT_WIDTH, Room::DEFAULT_HEGIHT, 1, &Design(), true);
  }

  void UpdateAdditionFloor() {
    HideCursorBelow(*this);
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    CommonSeb(RESCOM_SEB_COIN).Frame();
    // Taken out before it is examined, so that one answer counts once and Accept() can leave a new
    // question in dialog_. An answer other than yes is dropped, and paging goes on.
    const Ref<SubForm> answer = std::exchange(dialog_, nullptr);
    if (answer && answer->GetResult() == AppData::YES) return Accept(answer->dialogId_);

    if (!designs_.empty()) {
      if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        ShowDesign(select_ + 1);
      } else if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
        ShowDesign(select_ - 1);
      }
      if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Order();
    }
    // Outside the test above, so that the player can leave even when there are no designs.
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      apdat_->frmGame_->scale_ = officeScale_;
      Pop();
    }
  }

  /// False when something is lacking; the player is then told what.
  bool CheckMeans() {
    // The first lack found ends the check, so the player hears of one at a time: gift, money, then
    // coins. The gift matters just for an added floor.
    const Player& player = *apdat_->player_;
    const int money = Design().GetCostMoney(remodels_);
    if (!remodels_ && LacksGiftForFloor(floor_)) {
      Push(LT("ギフトが不足しています。"));
    } else if (!player.CheckMoney(money)) {
      StartEventNoMoney(money);
    } else if (!player.CheckCoin(Design().GetCostCoin())) {
      OpenStoreForLackingCoins();
    } else {
      return true;
    }
    return false;
  }

  void Order() {
    if (!CheckMeans()) return;
    if (remodels_) {
      const Room& room = *apdat_->player_->GetRoom(floor_);
      if (room.IsInPlanning() || room.IsInPlatformDevelop()) {
        StartEvent(EventIds::EV_ROOM_EVOLUTION_IMPOSSIBLE);
        return;
      }
    }
    Push(remodels_ ? LT("<0>階フロアを改装します。\n全ての家具が撤去されますが\nよろしいですか?", floor_ + 1)
                   : LT("フロアを追加しますか?"),
         LT("はい\tいいえ"));
  }

  /// The shelves for plans go with the rest of the furniture, and some plans with them.
  void Accept(int question) {
    const Player& player = *apdat_->player_;
    // Plans are lost if more are held than the maximum without this floor's share: with 12 plans,
    // a maximum of 15 and 5 from this floor, 12 > 10, so the player is asked. A new floor takes
    // nothing away, hence 0.
    const int stock = remodels_ ? player.GetRoom(floor_)->GetStockPlusNum() : 0;
    const bool losesPlans = player.GetProposalStocksNum() > player.GetProposalStockMaxNum() - stock;
    if (!losesPlans || question == ASK_LOSE_STOCK) return Build();
    Push(LT("企画書ｽﾄｯｸの最大数が\n<0>減りますがよろしいですか？", stock), LT("はい\tいいえ"));
    // Has to follow Push(), which puts the new question into dialog_.
    dialog_->dialogId_ = ASK_LOSE_STOCK;
  }

  void Build() {
    // Time has passed since Order() checked, and the results of UseMoney() and UseCoin() aren't
    // looked at below, so the means must be certain here. A gift is used up later, in
    // RaiseFloor().
    if (!CheckMeans()) return;
    Player& player = *apdat_->player_;
    player.UseMoney(Design().GetCostMoney(remodels_));
    player.UseCoin(Design().GetCostCoin());
    remodels_ ? RemodelFloor(*player.GetRoom(floor_), &Design()) : RaiseFloor(&Design());
    apdat_->ReserveAutoSave();

    // The talk comes last: by then the other screens are closed and the office has its own scale
    // back.
    apdat_->RemoveAllSubForms(false);
    formMan_->menuForm_->SelectDevelopMenu();
    apdat_->frmGame_->scale_ = officeScale_;
    apdat_->frmGame_->InitOffscreen();  // the talk shows the new floor
    StartEvent(remodels_ ? EventIds::EV_EVOLUTION_ROOM_COMPLETE : EventIds::EV_ADD_FLOOR_START);
  }

  void DrawAdditionFloor(Graphics& g) const {
    const Ref<Image>& wall = apdat_->resCom_->img[RESCOM_IMG_ITEM_THROW_BACK];
    g.DrawImageRepeat(wall, 0, 0, 0, 0, VIEW_W, VIEW_H);
    AppData::SetOffsetPosCenter(g, 240, 256, 0, VIEW_H);

    AppData::DrawInfoBar(g, 5, 11, 230, 26);
    // Tabs separate the values for <0>, <1> and <2>: floor index 2 with the first of four designs
    // gives 3, 1 and 4.
    const std::string numbers =
        std::to_string(floor_ + 1) + "\t" + std::to_string(select_ + 1) + "\t" + std::to_string(designs_.Length());
    g.DrawString(LT(remodels_ ? "<0>階フロアの改装 <1>/<2>" : "<0>階フロアの追加 <1>/<2>", numbers), 120, 24,
                 SHOP_TEXT_CENTERED, AppData::DEF_COLOR_WHITE);
    AppData::DrawMiniStatus(g, 240);
    if (designs_.empty()) return;
    DrawNameRow(g);
    DrawPreview(g);
    DrawCapacities(g);
    DrawButton(g, LT("決定"), 120, 218, 90, select_, true);
  }

  void DrawNameRow(Graphics& g) const {
    const RoomData& design = Design();
    g.FillRect(19, 39, 202, 20, AppData::DEF_CURSOR_COLOR);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawText(design.name_, 21, 43, 76);
    // DrawPriceTag() aligns to the right, so half the width is added to centre the digits on 116:
    // a number 20 wide ends at 126.
    const int coinsW = AppData::NumImageWidth(design.GetCostCoin(), RESCOM_SEB_NUM_BLUE);
    DrawPriceTag(g, design.GetCostCoin(), AppData::CURRENCY_COIN, 116 + coinsW / 2, 44);
    DrawPriceTag(g, design.GetCostMoney(remodels_), AppData::CURRENCY_MONEY, 219, 44);
    if (designs_.Length() > 1) AppData::DrawWindowLRArrow(g, 120, 39, 216);
  }

  /// The preview rests at one end, glides to the other, rests and glides back.
  int PanOffset() const {
    constexpr int PHASE = PAN_FRAMES + 1;
    const int elapsed = std::max(frame_ - 1, 0);
    const int phase = elapsed / PHASE % 4;
    const int from = phase < 2 ? 0 : PAN_OFFSET;
    return phase % 2 == 0 ? from : Graph::Easing(from, PAN_OFFSET - from, PAN_FRAMES, elapsed % PHASE, 100);
  }

  void DrawPreview(Graphics& g) const {
    constexpr int X = 10, Y = 61, W = 220, H = 112;
    AppData::FillRect(g, X, Y, W, H, AppData::DEF_GRADATION_START_COLORS[0], AppData::DEF_GRADATION_END_COLORS[0], 1);
    {
      const ClipGuard clip(g, X, Y, W, H);
      preview_->Draw(g, 120 - preview_->width_ * 40 - (VIEW_W - 240) / 2, 322 + PanOffset(),
                     Room::DRAW_MODE_FLOOR_SELECT);
    }
    g.DrawRect2(X, Y, W, H, AppData::DEF_COLOR_WHITE);
  }

  void DrawCapacities(Graphics& g) const {
    constexpr int LINE1 = 181, LINE2 = 199, RIGHT = 210;
    const RoomData& design = Design();
    // Both furniture rows go through this, so their labels and numbers line up; in English the
    // number has no unit.
    const auto drawPieces = [&](std::string_view label, int count, int y) {
      const std::string_view unit = AppData::IsEn() ? "" : "個";
      g.DrawString(LT(label), 120, y, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_BLUE2);
      g.SetColor(AppData::DEF_COLOR_BLACK);
      g.DrawString(std::to_string(count).append(unit), RIGHT, y, Graphics::ANCHOR_RIGHT);
    };
    DrawBox(g, 15, 175, 210, 41, AppData::Rgb(238, 232, 255), AppData::Rgb(197, 197, 197));
    g.DrawString(LT("机:"), 30, LINE1, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_BLUE2);
    apdat_->resCom_->DrawSeb(g, 28, LINE2 + 2, RESCOM_SEB_COST);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString(design.deskNum_, 71, LINE1, Graphics::ANCHOR_RIGHT);
    if (!AppData::IsEn()) g.DrawString("名", 73, LINE1);
    g.DrawString(design.costMax_, 71, LINE2, Graphics::ANCHOR_RIGHT);
    drawPieces("家具:", design.equipSmallNum_, LINE1);
    drawPieces("家具 大:", design.equipBigNum_, LINE2);
  }

  const bool remodels_;
  const int floor_;
  Array<RoomData*> designs_;
  std::unique_ptr<Room> preview_;
  // The office's scale on entry, written back on both ways out.
  int officeScale_ = 100;
};

Ref<SubForm> SubFormFactories::CreateAdditionFloor(int mode, int floor) {
  return New<SubFormAdditionFloor>(mode, floor);
}

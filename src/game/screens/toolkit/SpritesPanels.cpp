/*
 * Draws the two-line panels for furniture and the bar with a staff member's head, name and
 * attribute. DrawFurnitureInfo first sorts out the two command ids, then looks up the furniture
 * row and puts name and price, or name and raised limits, on the first line and the benefits on
 * the second. The price depends on the flags and state of the shared GameForm, so one row can show
 * different prices. Right-hand parts are laid out inwards: a number's width is taken first and
 * places the icon beside it.
 */
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Config.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/Sprites.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

namespace {

constexpr int PLUS_MARK_FRAME = static_cast<int>(Digits::UnitTypes::Plus);

std::string WithPlus(int value) { return '+' + std::to_string(value); }

// The flags go before the state, so a prize is free even in STATE_REPLACE. Otherwise a replacement
// costs the flat REPLACEMENT_COST, whatever the piece's own price.
std::int64_t PriceToPlace(const FurnitureData& furniture) {
  const GameForm& office = *AppData::GetInstance()->frmGame_;
  if (office.Check(GameForm::FLAG_FROM_GET_PRIZE)) return 0;
  if (Config::DEBUG && office.Check(GameForm::FLAG_FROM_DEBUG)) return 0;
  return office.GetState() == GameForm::STATE_REPLACE ? Balance::REPLACEMENT_COST : furniture.GetPrice();
}

void DrawPanelName(Graphics& g, std::string_view name, int x, int y) {
  g.SetColor(Palette::DEF_COLOR_BLACK);
  g.DrawString(name, x + 6, y + 7);
}

void DrawPanelPrice(Graphics& g, std::int64_t price, int x, int y) {
  // The digits end at x + 224 and the icon ends 3 pixels before they begin, so their width is
  // needed first. Digits 40 wide begin at x + 184 and the icon ends at x + 181. These offsets do
  // not follow the panel's width.
  const int digitsW = AppData::NumImageWidth(price, RESCOM_SEB_NUM4);
  CommonSet()->DrawSebAnchor(g, x + 221 - digitsW, y + 5, RESCOM_SEB_ROLL_MONEY, Graphics::ANCHOR_RIGHT);
  AppData::DrawPrice(g, price, x + 224, y + 7, Graphics::ANCHOR_RIGHT);
}

void DrawCommandPanel(Graphics& g, int x, int y, int width, bool isSwap) {
  DrawPanelName(g, AppData::LT(isSwap ? "入替" : "撤去"), x, y);
  if (isSwap) DrawPanelPrice(g, Balance::REPLACEMENT_COST, x, y);
  g.SetColor(Palette::DEF_COLOR_GRAY5);
  g.DrawString(AppData::LT(isSwap ? "家具を入れ替えます" : "家具を撤去します"), x + width / 2, y + 23,
               Graphics::ANCHOR_CENTER);
}

/// By how much the piece raises the limit of the cost or of the stock.
void DrawRaisedLimits(Graphics& g, const FurnitureData& furniture, int right, int y) {
  const auto draw = [&](int value, int label, int labelX) {
    // A limit that is not raised leaves its place empty.
    if (value < 1) return;
    CommonSet()->DrawSeb(g, labelX, y + 7, label);
    AppData::DrawNumImage(g, WithPlus(value), RESCOM_SEB_NUM_BLUE, right - 6, y + 6, Graphics::ANCHOR_RIGHT);
  };
  draw(furniture.costMaxUpValue_, RESCOM_SEB_COST, right - 50);
  draw(furniture.stockMaxUpValue_, RESCOM_SEB_STOCK, right - 52);
}

/// The second line: the recovery at the left, and at the right who gains how much of what.
void DrawFurnitureBenefits(Graphics& g, const FurnitureData& furniture, int x, int y, int width) {
  const std::string recovery = AppData::LT("回復");
  const int recoveryW = g.StringWidth(recovery), marks = furniture.GetRecoveryRating();
  if (marks > 0) {
    g.DrawString(recovery, x + 6, y + 23);
    Sprites::DrawPlusMarks(g, marks, x + recoveryW + 11, y + 24);
  } else if (furniture.costMaxUpValue_ > 0) {
    g.SetColor(67, 67, 67);
    g.DrawString(AppData::LT("ｺｽﾄ上限がｱｯﾌﾟ"), x + 6, y + 23);
  }

  const int right = x + width;
  // The number comes before the icon because its width decides how far left the icon goes.
  const int valueW = AppData::DrawNumImage(g, WithPlus(furniture.paramValue_), RESCOM_SEB_NUM_YELLOW_2, right - 6,
                                           y + 24, Graphics::ANCHOR_RIGHT);
  furniture.DrawParamIconAnchor(g, right - valueW - 11, y + 21, Graphics::ANCHOR_RIGHT);

  // The target name gets the room between both sides. With width 230, usedLeft 38 and usedRight 30
  // it starts at x + 50 and may take 230 - 38 - 30 - 28 = 134 pixels, up to x + 184.
  const int usedLeft = recoveryW + marks * CommonSprite(RESCOM_SEB_NUM_BLUE, PLUS_MARK_FRAME).W;
  const int usedRight = valueW + FurnitureData::ReturnWidthOfParamIcon(furniture.paramType_);
  g.SetColor(Palette::DEF_COLOR_BLACK);
  g.DrawText(furniture.GetTargetName(), x + usedLeft + 12, y + 23, width - usedLeft - usedRight - 28,
             Graphics::ANCHOR_RIGHT);
}

}  // namespace

void Sprites::DrawFurnitureInfo(Graphics& g, int x, int y, int width, int furnitureDataId, bool isCommand) {
  // The command ids are negative and have no row in the table, so they must be handled before the
  // lookup.
  if (furnitureDataId == FURNITURE_COMMAND_REPLACEMENT || furnitureDataId == FURNITURE_COMMAND_DESTROY) {
    return DrawCommandPanel(g, x, y, width, furnitureDataId == FURNITURE_COMMAND_REPLACEMENT);
  }
  const FurnitureData& furniture = *DataManager::GetInstance()->furnitureData_[furnitureDataId];
  DrawPanelName(g, furniture.name_, x, y);
  // A command panel shows the raised limits in place of the price, unless the office is choosing a
  // replacement; then the price matters there, too.
  if (!isCommand || AppData::GetInstance()->frmGame_->IsReplaceDest()) {
    DrawPanelPrice(g, PriceToPlace(furniture), x, y);
  } else {
    DrawRaisedLimits(g, furniture, x + width, y);
  }
  DrawFurnitureBenefits(g, furniture, x, y, width);
}

void Sprites::DrawPlusMarks(Graphics& g, int num, int x, int y) {
  // One pixel separates the marks: a frame 7 wide puts them at x, x + 8, x + 16. A count of zero
  // or less draws nothing.
  const int step = CommonSprite(RESCOM_SEB_NUM_BLUE, PLUS_MARK_FRAME).W + 1;
  for (int i = 0; i < num; ++i) CommonSet()->DrawSeb(g, x + i * step, y, RESCOM_SEB_NUM_BLUE, PLUS_MARK_FRAME);
}

void Sprites::DrawDeskUserInfo(Graphics& g, int x, int y, const Ref<Staff>& staff) {
  AppData::DrawInfoBar(g, x, y, 230, 22, Palette::INFO_BAR_COLOR_GREEN);
  {
    // The figure is placed lower than the bar and cut to 18 rows. The guard's scope ends before
    // the texts, which reach outside the clip and would be cut as well.
    const ClipGuard head(g, x + 2, y + 2, 30, 18);
    Staff::DrawStaff(g, x + 15, y + 25, RESHUMAN_SEB_WAIT_RIGHT, staff->staffData_->id_);
  }
  g.SetColor(Palette::DEF_COLOR_BLACK);
  g.DrawString(AppData::LT("<0>さん", staff->GetFullName()), x + 27, y + 5);
  g.DrawString2(staff->GetAttributeNameWithPic(), x + 224, y + 5, Graphics::ANCHOR_RIGHT);
}

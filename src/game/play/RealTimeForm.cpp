/*
 * Update steps two small clocks, the hop of the stamina figure and the one-second period, while
 * drawing reads the player's figures afresh each time. Draw first judges by the topmost form
 * whether the bar may appear, DrawTopBar then checks for full-screen forms and the strip, and
 * DrawTopBarAlways paints without asking. The plates go down first because the figures lie on top
 * of them. Money is measured by the same helpers for its plate and its icon, so both follow the
 * figure as it grows.
 */
#include "game/play/RealTimeForm.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Extensions.h"
#include "framework/runtime/JSystem.h"
#include "game/data/tables/Balance.h"
#include "game/model/company/Player.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

namespace {

constexpr int FORMID_TOP_BAR = 7;
constexpr int HOP_PIXEL = 4096, HOP_SPEED = -2 * HOP_PIXEL;
constexpr int RANK_GAUGE_COLOR = AppData::Rgb(130, 255, 208);

// MoneyWidth must measure with the same digits that DrawMoney draws, so both ask here; a negative
// balance switches both to the red set.
int MoneyDigits(const Player& player) { return player.GetMoney() < 0 ? RESCOM_SEB_NUM_RED : RESCOM_SEB_NUM4; }

int MoneyWidth(const Player& player) {
  return Lib::GetNumImageWidth(AppData::Comma(player.GetMoney()), MoneyDigits(player));
}

/// Right-aligned. Returns its width.
int DrawGroupedNumber(Graphics& g, std::int64_t value, int digits, int right, int y) {
  constexpr int withCommas = 0;
  return AppData::DrawNumImage(g, AppData::Comma(value), digits, right, y, 0, Graphics::ANCHOR_RIGHT, withCommas);
}

/// The modes that call DrawMiniStatus and aren't full-screen.
bool DrawsMiniStatus(const SubForm& screen) {
  return Extensions::IsAny(
      screen.type_,
      {SubForm::TYPE_STAFF_LIST, SubForm::TYPE_SUB_STAFF_LIST, SubForm::TYPE_POWER_UP_ITEM_LIST,
       SubForm::TYPE_MEETING_MENU, SubForm::TYPE_REINFORCE_ITEM_SELECT, SubForm::TYPE_SHOP_MENU,
       SubForm::TYPE_ITEM_SHOP, SubForm::TYPE_SELL_ITEM, SubForm::TYPE_FURNITURE_SHOP, SubForm::TYPE_GENRE_SHOP,
       SubForm::TYPE_SCHEDULE_SETTING, SubForm::TYPE_DEVELOP_POLICY, SubForm::TYPE_HELPER_USE_DIALOG,
       SubForm::TYPE_PUBLISH_GAME, SubForm::TYPE_MANAGEMENT_LIST, SubForm::TYPE_GAME_FEST_SELECT,
       SubForm::TYPE_PLATFORM_NEGOTIATION, SubForm::TYPE_PLATFORM_CONTENT_SELECT});
}

}  // namespace

RealTimeForm::RealTimeForm() : MyFormBase(FORMID_TOP_BAR) {}

bool RealTimeForm::Init() {
  MyFormBase::Init();
  staminaOffsetY_ = staminaVelY_ = 0;
  // Starts the first period now; left at 0, the first update would measure from the clock's own
  // origin.
  oldSystemTimeMillisBeforeOneSecond_ = JSystem::CurrentTimeMillis();
  return true;
}

bool RealTimeForm::Update() {
  MyFormBase::Update();
  const std::int64_t now = JSystem::CurrentTimeMillis();
  // Taken before the period restarts, so the closing update still reports the full span: updates
  // at 980 and 1013 ms give 980 and 1013, and the next one counts from the new start.
  elapsedTime_ = now - oldSystemTimeMillisBeforeOneSecond_;
  if (elapsedTime_ >= 1000) oldSystemTimeMillisBeforeOneSecond_ = now;

  // Gravity of one pixel per update. After OnRecoveredStamina the speed goes -1, 0, 1 pixels and
  // the offset -1, -1, 0; the next step would be positive, so both return to 0. At rest the same
  // test undoes the added speed every time.
  staminaVelY_ += HOP_PIXEL;
  staminaOffsetY_ += staminaVelY_;
  if (staminaOffsetY_ > 0) staminaOffsetY_ = staminaVelY_ = 0;
  return true;
}

// Sets only the speed; the following updates carry out the motion.
void RealTimeForm::OnRecoveredStamina() { staminaVelY_ = HOP_SPEED; }

// The right edge of the money icon, 4 pixels left of the figure, which ends 1 pixel before the
// edge of the view. In a view of 240 with a figure 40 wide this is 195, and the figure starts at
// 199.
int RealTimeForm::GetRollMoneyDrawX() const { return view_->GetGameWidth() - MoneyWidth(*apdat_->player_) - 5; }

int RealTimeForm::GetRollMoneyDrawY() const { return 1; }

// Drawing

void RealTimeForm::Draw(Graphics& g, bool force) {
  MyFormBase::Draw(g);
  // Forcing skips only IsHidden; DrawTopBar still applies its own checks.
  if (force || !IsHidden()) DrawTopBar(g);
}

bool RealTimeForm::IsHidden() const {
  const Ref<FormBase> top = formMan_->GetTopForm();
  const Ref<SubForm> subForm = RefCast<SubForm>(top);
  // The cast yields null for a form that isn't a sub-screen, and such a form is judged by its id
  // alone.
  if (!subForm) {
    return Extensions::IsAny(top->GetId(), {AppData::FORMID_GAME, AppData::FORMID_RANK, AppData::FORMID_DEBUG});
  }
  const bool isInBattle = formMan_->GetFormIndex(*apdat_->frmDevelop_) != -1;
  const bool talks = subForm->type_ == SubForm::TYPE_TALK || subForm->type_ == SubForm::TYPE_DIALOG;
  // Talks and dialogs leave the bar visible unless the develop form is somewhere on the stack;
  // other sub-screens decide by their flag.
  return talks ? isInBattle : subForm->Has(SubForm::HIDES_TOP_BAR);
}

bool RealTimeForm::IsReplacedByStrip() const {
  return std::ranges::any_of(SubForm::OnStack(), [](const Ref<SubForm>& screen) {
    return DrawsMiniStatus(*screen) && screen->CheckDraw() && !screen->CheckDrawCut();
  });
}

bool RealTimeForm::ShowsTopBar() const { return !AppData::ExistsFullScreenInFront(this) && !IsReplacedByStrip(); }

void RealTimeForm::DrawTopBar(Graphics& g) {
  if (ShowsTopBar()) DrawTopBarAlways(g);
}

void RealTimeForm::DrawTopBarAlways(Graphics& g) {
  DrawPlates(g, MoneyWidth(*apdat_->player_));
  DrawRank(g);
  DrawMoney(g);
  DrawStamina(g);
  DrawCoins(g);
}

void RealTimeForm::DrawPlates(Graphics& g, int moneyWidth) {
  constexpr int leftEnd = 0, middle = 1, rightEnd = 2;
  constexpr int leftWidth = 73, height = GameForm::STATUS_BAR_HEIGHT;
  const Ref<Seb>& plate = apdat_->resGame_->seb[RESGAME_SEB_STATUS_BAR];
  AppData::DrawSebScale(g, 0, 0, plate, middle, leftWidth, height);
  apdat_->resGame_->DrawSeb(g, leftWidth, 0, RESGAME_SEB_STATUS_BAR, rightEnd);

  // The plate grows leftwards with the money: a figure 40 wide in a view of 240 gives a plate of
  // 70 from x 170, with its end cap at 167.
  const int rightWidth = moneyWidth + 30, x = view_->GetGameWidth() - rightWidth;
  AppData::DrawSebScale(g, x, 0, plate, middle, rightWidth + 1, height);  // a view may end within a unit
  apdat_->resGame_->DrawSeb(g, x - 3, 0, RESGAME_SEB_STATUS_BAR, leftEnd);
}

void RealTimeForm::DrawRank(Graphics& g) {
  const Player& player = *apdat_->player_;
  apdat_->resGame_->DrawSeb(g, 2, 2, RESGAME_SEB_STATUS_BAR_RANK);
  AppData::DrawNumImage(g, player.GetRank(), RESCOM_SEB_NUM5, 44, 1, Graphics::ANCHOR_RIGHT);
  // The dark strip has the gauge's exact rectangle, so it shows wherever the gauge leaves it
  // uncovered.
  g.FillRect(2, 12, 69, 2, AppData::Rgb(20, 59, 56));
  AppData::DrawGauge(g, 2, 12, 69, 2, player.GetRankExpRatio(), RANK_GAUGE_COLOR);
}

// Asks neither ShowsTopBar nor IsHidden, so the caller decides when it belongs on the screen.
void RealTimeForm::DrawRankBar(Graphics& g) {
  const Player& player = *apdat_->player_;
  apdat_->resGame_->DrawSeb(g, 0, 0, RESGAME_SEB_TOP_BAR, 1);
  AppData::DrawNumImage(g, player.GetRank(), RESCOM_SEB_NUM5, 44, 1, Graphics::ANCHOR_RIGHT);
  AppData::DrawGauge(g, 8, 12, 60, 2, player.GetRankExpRatio(), RANK_GAUGE_COLOR);
}

void RealTimeForm::DrawMoney(Graphics& g) {
  const Player& player = *apdat_->player_;
  apdat_->resCom_->DrawSebAnchor(g, GetRollMoneyDrawX(), GetRollMoneyDrawY(), RESCOM_SEB_ROLL_MONEY,
                                 Graphics::ANCHOR_RIGHT);
  DrawGroupedNumber(g, player.GetMoney(), MoneyDigits(player), view_->GetGameWidth() - 1, 3);
}

void RealTimeForm::DrawStamina(Graphics& g) {
  const Player& player = *apdat_->player_;
  ResourceManager& common = *apdat_->resCom_;
  int x = Ch() ? -3 : 2;
  common.DrawSeb(g, x, 17, RESCOM_SEB_STAMINA_01);
  // From here x runs along the row: each piece adds its width, so the figure and the bubble move
  // right as the stamina gains digits.
  x += Lib::GetSpriteWidth(common.seb[RESCOM_SEB_STAMINA_01], 0, 0) + 1;
  x += AppData::DrawNumImage(g, player.GetStamina(), RESCOM_SEB_NUM_YELLOW_2, x, 15 + staminaOffsetY_ / HOP_PIXEL,
                             Graphics::ANCHOR_LEFT);
  // Multiplied before dividing, to get a whole percentage: 45 of 60 gives 75.
  AppData::DrawHorizontalMeter(g, RESCOM_SEB_STAMINA_GAUGE, 2, 26,
                               Div(player.GetStamina() * 100, player.GetStaminaMax()));
  if (player.IsMaxStamina()) return;

  x += 2;
  // The timer spans more than one recovery, and the remainder is the time to the next. If a
  // recovery took 300 seconds, a timer of 725 would leave 125, shown as 2:05.
  const std::int64_t seconds = player.GetStaminaTimer() % Balance::RECOVER_STAMINA_TIME;
  common.DrawSeb(g, x, 14, RESCOM_SEB_TIME_FUKIDASHI, 0);
  AppData::DrawNumImage(g, std::to_string(seconds / 60) + ":" + AppData::FillZeroNumString(seconds % 60, 2),
                        RESCOM_SEB_NUM00, x + 25, 17, Graphics::ANCHOR_RIGHT);
}

void RealTimeForm::DrawCoins(Graphics& g) {
  const int right = view_->GetGameWidth();
  // The figure is drawn first because its width places the icon.
  const int width = DrawGroupedNumber(g, apdat_->player_->GetNumCoins(), RESCOM_SEB_NUM4, right - 1, 17);
  apdat_->resCom_->DrawSebAnchor(g, right - width - 4, 16, RESCOM_SEB_COIN, 0, Graphics::ANCHOR_RIGHT);
}

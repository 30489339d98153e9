/*
 * Runs a toy in which flung coins pile up into towers. Letting go starts a burst, and Update
 * launches its coins and moves each one through the states of a fixed pool: waiting, flying, then
 * landed or exploding, after which an exploded coin waits again. Flying coins are matched against
 * the list of stack tops, which points into the pool, so the pool must not be resized while that
 * list is in use. Positions are world coordinates that `cameraY_` shifts on the screen.
 */
#include "game/play/minigames/MiniGameForm.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/play/minigames/MiniGames.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResHuman.h"

namespace {

constexpr int THROWER_VALUE = 1, THROWER_IMAGE = 89;
constexpr int BURST_LENGTH = 20;  // a coin leaves at every other update
constexpr float COIN_GRAVITY = 0.2f, PULL_STRENGTH = 0.2f;
constexpr int COIN_RADIUS = 9, COIN_THICKNESS = 4;
constexpr int SCROLL_ABOVE_Y = 100;
constexpr int MOUNT_FUJI_HEIGHT = 377600;  // cm

}  // namespace

bool MiniGameForm::Init() {
  MyFormBase::Init();
  character_ = {30, view_->GetGameHeight() - 50};
  rollMoney_ = Array<GameObject>(ROLL_MONEY_MAX_NUM);
  topRollMoneyList_.clear();
  height_ = amount_ = total_ = combo_ = cameraY_ = shotCount_ = 0;
  isDrag_ = false;
  // This coin drops straight to the floor and founds the first stack. The counters must be zeroed
  // before it, since a launch adds to `total_`.
  LaunchRollMoney(view_->GetGameWidth() / 2 - COIN_RADIUS, view_->GetGameHeight() - 20, 0, 0);
  MiniGames::Open(*this);
  return true;
}

bool MiniGameForm::Update() {
  if (character_.frame2_ >= 0) --character_.frame2_;
  ++character_.frame_;
  // The count is tested before it drops, so 20, 18 and so on down to 2 launch: ten coins a burst.
  if (shotCount_ > 0 && shotCount_-- % 2 == 0) LaunchRollMoney();
  for (GameObject& coin : rollMoney_) {
    if (coin.state_ == GameObject::STATE_FLY) {
      Fly(coin);
      // Fly may just have landed or exploded the coin, so TryToStack checks the state again.
      TryToStack(coin);
    } else if (coin.state_ == GameObject::STATE_EXPLOSION) {
      Explode(coin);
    }
  }
  apdat_->UpdateEffect();
  return MiniGames::Update(*this);
}

bool MiniGameForm::OnTouchEvent(const TouchEvent& e) {
  if (e.component->id == GameView::ID_CAMERA) {
    OnTouchCamera(e.type, 0, e);
    return false;
  }
  if (e.component->id != GameView::ID_DLGCMD || e.component->value != THROWER_VALUE) return true;
  if (e.type == TouchEvent::TYPE_DOWN) isDrag_ = true;
  if (e.type == TouchEvent::TYPE_CLICK) StartBurst();
  return false;
}

void MiniGameForm::OnTouchCamera(int type, int /*value*/, const TouchEvent& /*e*/) {
  if (type == TouchEvent::TYPE_UP) StartBurst();
}

void MiniGameForm::StartBurst() {
  isDrag_ = false;
  // The count is set, not added to, so letting go during a burst starts it afresh.
  shotCount_ = BURST_LENGTH;
}

// Coins

void MiniGameForm::LaunchRollMoney() {
  // The finger is in screen coordinates, hence the camera offset. A finger 50 left of and 40 below
  // the pull point gives speed 10 to the right and 8 upwards. It is read anew for each coin, so
  // moving it turns the rest of the burst.
  const int pullX = view_->lastTouchX - character_.x_, pullY = view_->lastTouchY - cameraY_ - (character_.y_ + 5);
  LaunchRollMoney(character_.x_, character_.y_ - 10, -PULL_STRENGTH * pullX, -PULL_STRENGTH * pullY);
  character_.frame2_ = 2;
}

void MiniGameForm::LaunchRollMoney(int x, int y, float vx, float vy) {
  const auto coin = std::ranges::find(rollMoney_, GameObject::STATE_WAIT, &GameObject::state_);
  // A full pool returns before `total_` grows. Landed coins keep their place in it until Init.
  if (coin == rollMoney_.end()) return;
  *coin = {static_cast<float>(x), static_cast<float>(y), vx, vy, GameObject::STATE_FLY};
  total_ += ROLL_MONEY_PRICE;
}

void MiniGameForm::Fly(GameObject& coin) {
  coin.vy_ += COIN_GRAVITY;
  coin.x_ += coin.vx_;
  coin.y_ += coin.vy_;
  if (coin.y_ >= view_->GetGameHeight()) {
    Land(coin, view_->GetGameHeight());
    topRollMoneyList_.push_back(&coin);
  }
  // The floor test may just have made this coin a stack top, so a coin lost at the wall must also
  // leave the list.
  if (coin.x_ - COIN_RADIUS <= 0 || coin.x_ + COIN_RADIUS >= view_->GetGameWidth()) {
    coin.state_ = GameObject::STATE_EXPLOSION;
    combo_ = 0;
    std::erase(topRollMoneyList_, &coin);
  }
}

// Flashes come at frames 0, 2, 4 and 6; the seventh call clears the coin, which frees it for a new
// launch.
void MiniGameForm::Explode(GameObject& coin) {
  if (coin.frame_ % 2 == 0) AddFlash(coin, RESEFFECT_SEB_FIRE);
  if (++coin.frame_ > 6) coin = {};
}

void MiniGameForm::TryToStack(GameObject& coin) {
  // Rising coins pass through the stacks and can settle on one only on the way down.
  if (coin.state_ != GameObject::STATE_FLY || coin.vy_ <= 0) return;
  const auto top = std::ranges::find_if(topRollMoneyList_, [&](const GameObject* other) {
    return std::abs(coin.x_ - other->x_) < 11 && std::abs(coin.y_ - other->y_) <= 6;
  });
  if (top == topRollMoneyList_.end()) return;
  Land(coin, (*top)->y_ - COIN_THICKNESS);
  // The world moves down by the thickness of one coin: with the camera still at 0, a coin landing
  // at 98 is shown at 102.
  if (coin.y_ < SCROLL_ABOVE_Y) cameraY_ += COIN_THICKNESS;
  *top = &coin;
}

void MiniGameForm::Land(GameObject& coin, float y) {
  coin.y_ = y;
  coin.state_ = GameObject::STATE_LANDING;
  height_ += ROLL_MONEY_HEIGHT;
  amount_ += ROLL_MONEY_PRICE;
  ++combo_;
  AddFlash(coin, RESEFFECT_SEB_EFFECT00);
}

void MiniGameForm::AddFlash(const GameObject& coin, int seb) {
  const int dx = AppData::Random(-5, 5);
  const int dy = AppData::Random(-5, 5);
  apdat_->AddEffect(effects::FireFlower{ToInt(coin.x_) + dx, ToInt(coin.y_) + dy, seb}, FORMID_MINI_GAME);
}

// Drawing

void MiniGameForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  g.SetOrigin(0, 0);
  MiniGames::AddDragArea(g, 0, TouchOption::FLAG_TOP_PRIORITY);
  Lib::FillView(g, Lib::BLACK);
  DrawWorld(g);
  DrawCounters(g);
}

void MiniGameForm::DrawWorld(Graphics& g) {
  // The pull line and the effects use world coordinates too, so they must be drawn while this
  // guard holds.
  const OriginGuard camera(g, 0, cameraY_);
  const int x = character_.x_, y = character_.y_;
  const Ref<Seb>& pose =
      apdat_->resHuman_->seb[character_.frame2_ >= 0 ? RESHUMAN_SEB_HUG_RIGHT : RESHUMAN_SEB_WAIT_RIGHT];
  AppData::DrawSeb(g, x, y, pose, apdat_->resHuman_->img[THROWER_IMAGE], character_.frame_ % pose->GetMaxFrame());
  GameView::AddTouch(g, GameView::ID_DLGCMD, x - 15, y - 30, 30, 30, THROWER_VALUE,
                     TouchOption::Create().Margin(10, 10, 10, 30));
  for (const GameObject& coin : rollMoney_) {
    // An exploding coin is seen only through its flashes.
    if (coin.state_ != GameObject::STATE_FLY && coin.state_ != GameObject::STATE_LANDING) continue;
    apdat_->resCom_->DrawSeb(g, coin.x_ - COIN_RADIUS, coin.y_ - 7, RESCOM_SEB_ROLL_MONEY, 0);
  }
  if (isDrag_) g.DrawLine(x, y - 5, view_->lastTouchX, view_->lastTouchY - cameraY_, 1.5f, AppData::Rgb(255, 128, 0));
  apdat_->DrawEffect(g);
}

void MiniGameForm::DrawCounters(Graphics& g) {
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawString(LT("ゾルタくんのマネータワー2014(冬)"), 10, 10);
  int y = 10;
  // `y` grows before each use, so the lines stand at 30 to 130, below the title. In the fifth, a
  // coin in the air counts until it lands.
  for (const std::string& line : {
           LT("積み上げた高さ <0>cm", height_),
           LT("富士山頂まであと <0>cm", MOUNT_FUJI_HEIGHT - height_),
           LT("積み立てた額 <0>万円", AppData::CommaSeparate(amount_)),
           LT("投げた額 <0>万円", AppData::CommaSeparate(total_)),
           LT("星になった額 <0>万円", AppData::CommaSeparate(total_ - amount_)),
           LT("コンボ <0>", combo_),
       }) {
    g.DrawString(line, view_->GetGameWidth() - 5, y += 20, Graphics::ANCHOR_RIGHT);
  }
}

/*
 * Reports coins earned by a review or a screenshot and pays them when the player presses. InitMode
 * fixes the kind and the amount, Update runs the report, and PayOut comes just before the screen
 * closes.
 */
#include "game/subforms/bonus/SubFormGetCoin.h"

#include "game/data/tables/Balance.h"
#include "game/model/company/CoinHistory.h"
#include "game/store/service/CoinReport.h"
#include "game/store/service/StoreScreens.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Rewards.h"

SubFormGetCoin::SubFormGetCoin() : SubForm(TYPE_GET_COIN) {}

void SubFormGetCoin::InitMode() {
  // Taking the kind resets the shared field, so a later screen doesn't find it again.
  getCoinType_ = std::exchange(apdat_->getCoinType_, GET_COIN_TYPE::MAX);
  balance_ = getCoinType_ == GET_COIN_TYPE::REVIEW ? Balance::REVIEW_COINS : Balance::SCREEN_SHOT_COINS;
  resBilling_ = StoreScreens::LoadSet("billing.dat");
}

// The common update advances `frame_` as well, so the report runs at double speed.
bool SubFormGetCoin::Update() {
  CoinReport::Advance(frame_);
  SubForm::Update();
  if (!CoinReport::TakePress(*this, frame_)) return true;
  PayOut();
  return Pop();
}

void SubFormGetCoin::PayOut() {
  constexpr int REVIEW_PAID = 1;
  const bool isReview = getCoinType_ == GET_COIN_TYPE::REVIEW;
  // When the grant fails, the review isn't marked as paid and nothing is saved.
  if (!GrantCoins(balance_, isReview ? CoinHistoryType::REVIEW : CoinHistoryType::SCREEN_SHOT)) return;
  // Set before AutoSave, so that the mark is in place when the coins are saved.
  if (isReview) apdat_->sysSave_->ints[AppData::SYSSAVEI_JUMP_REVIEW] = REVIEW_PAID;
  apdat_->AutoSave();
}

void SubFormGetCoin::DrawMode(Graphics& g) {
  const auto origin = StoreScreens::CentreWindow(g);
  CoinReport::Draw(g, *this, *resBilling_, LT("ｺｲﾝ <0>枚", balance_), frame_);
}

bool SubFormGetCoin::Finish() {
  resBilling_ = Lib::Dispose(resBilling_);
  return SubForm::Finish();
}

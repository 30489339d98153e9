/*
 * Sells money for coins in two steps. Offer works out the number of coins from the player's
 * balance and keeps it in needCoin_ for the question; Accept spends exactly that number, so it has
 * to follow an offer. A separate parser reads coin grants from notification values.
 */
#include "game/play/office/CoinExchange.h"

#include <algorithm>
#include <string>

#include "game/data/tables/Balance.h"
#include "game/model/company/Player.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/SubForm.h"

std::optional<int> CoinExchange::CoinsFor(std::int64_t shortfall) {
  constexpr int EXCHANGE_COIN_UPPER_LIMIT = 1000;
  // The extra coin covers the remainder: at 100 per coin a lack of 250 takes 3, and so does an
  // exact 200. No lack at all still gives 1.
  const std::int64_t coins = std::max<std::int64_t>(shortfall, 0) / Balance::MONEY_BY_ONE_COIN + 1;
  if (coins > EXCHANGE_COIN_UPPER_LIMIT) return std::nullopt;
  return static_cast<int>(coins);
}

Ref<SubForm> CoinExchange::Offer(std::int64_t cost) {
  const std::optional<int> coins = CoinsFor(cost - AppData::GetInstance()->player_->GetMoney());
  if (!coins) return nullptr;
  needCoin_ = *coins;
  const Ref<SubForm> question =
      SubForm::CreateDialog(AppData::LT("コイン<0>枚をお金に変えますか", needCoin_), AppData::LT("はい\tいいえ"));
  question->dialogId_ = GameForm::DLGID_USE_COIN;
  return question;
}

Ref<MyFormBase> CoinExchange::Accept() {
  Player& player = *AppData::GetInstance()->player_;
  // Checked first, so that a lack of coins changes nothing.
  if (player.GetNumCoins() < needCoin_) return CreateStore();
  player.UseCoin(needCoin_);
  player.AddMoney(GetMoney());
  AppData::GetInstance()->ReserveAutoSave();
  return SubForm::CreateDialog(AppData::LT("[m]<0>を手に入れた", AppData::CommaSeparate(GetMoney())));
}

int CoinExchange::GetMoney() const { return needCoin_ * Balance::MONEY_BY_ONE_COIN; }

Ref<MyFormBase> CoinExchange::CreateStore() { return New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE); }

int CoinsOfNotification(std::string_view value) {
  constexpr std::string_view prefix = "coin_";
  constexpr std::size_t mostDigits = 6;
  if (!value.starts_with(prefix)) return 0;
  const std::string digits(value.substr(prefix.size()));
  const bool isNumber = !digits.empty() && digits.find_first_not_of("0123456789") == std::string::npos;
  // Six digits keep stoi within the range of int; "coin_1234567" gives 0.
  return isNumber && digits.size() <= mostDigits ? std::stoi(digits) : 0;
}

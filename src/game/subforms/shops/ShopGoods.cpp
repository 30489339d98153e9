/*
 * Decides what the shop has on offer, what it costs in coins and what a purchase grants. The lists
 * are built from the tables on each call and the glances are derived from them, so both follow the
 * current stock, rank and date. PurchaseWithCoins() checks first, then pays, then grants, and
 * takes its price from GetPurchaseCoins().
 */
#include "game/subforms/shops/ShopGoods.h"

#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/PowerUps.h"

namespace {

bool IsGenreOnSale(const IdeaData& idea) {
  constexpr int MOST_HELD = 9;
  if (idea.type_ != IdeaData::TYPE_GENRE) return false;
  if (idea.GetSaleRank() > AppData::GetInstance()->player_->GetRank()) return false;
  // An unlimited genre is wanted until the company has it; a limited one can be bought again while
  // no more than 9 are held.
  const bool isWanted = idea.IsInfinity() ? idea.num_ == 0 && !idea.find_ : idea.num_ <= MOST_HELD;
  if (!isWanted) return false;
  return idea.dayOfWeek_ == IdeaData::TERM_SALE_AFTER_GOTTEN ? idea.find_ : AppData::CheckDateTerms(idea.dayOfWeek_);
}

}  // namespace

Array<ItemData*> GetSaleItemList() {
  Array<ItemData*> units;
  // A stock of 3 yields the same pointer three times, and a negative stock counts as 0.
  for (ItemData* item : GetItemList(ITEM_LIST_TYPE_SALE))
    units.insert(units.end(), std::max(item->stocksNum_, 0), item);
  return units;
}

Array<IdeaData*> GetSaleGenreList() {
  Array<IdeaData*> genres;
  for (IdeaData* idea : DataManager::GetInstance()->ideaData_) {
    if (IsGenreOnSale(*idea)) genres.push_back(idea);
  }
  return genres;
}

ShelfGlance GlanceAtItems() {
  const Array<ItemData*> items = GetSaleItemList();
  // For an empty list all_of() is true, so a bare shelf reports nothing unknown.
  return {!items.empty(), !std::ranges::all_of(items, &ItemData::find_)};
}

ShelfGlance GlanceAtGenres() {
  const Array<IdeaData*> genres = GetSaleGenreList();
  return {!genres.empty(), std::ranges::any_of(genres, &IdeaData::new_)};
}

int GetPurchaseCoins(SubForm::PurchaseKind kind, int genreId) {
  switch (kind) {
    case SubForm::PURCHASE_ITEM:
      return 0;
    case SubForm::PURCHASE_STAMINA:
      return Balance::RECOVER_STAMINA_COIN_NUM;
    case SubForm::PURCHASE_ITEM_BOX:
      return Balance::EXPAND_ITEM_CAPACITY_COIN_NUM;
    case SubForm::PURCHASE_GENRE:
      // Indexes the table directly, so the default genreId of -1 must not reach this case.
      return DataManager::GetInstance()->ideaData_[genreId]->GetPrice();
    case SubForm::PURCHASE_SPEED_DEVELOP:
      return Balance::SPEED_DEVELOP_COIN_NUM;
  }
  return 0;
}

bool PurchaseWithCoins(SubForm::PurchaseKind kind, int genreId) {
  Player& player = *AppData::GetInstance()->player_;
  if (kind == SubForm::PURCHASE_STAMINA && player.IsMaxStamina()) return true;  // it has refilled by itself
  // Tested before UseCoin(), so that an expansion which can't be granted costs nothing.
  if (kind == SubForm::PURCHASE_ITEM_BOX && IsItemBoxAtLimit()) return false;
  if (!player.UseCoin(GetPurchaseCoins(kind, genreId))) return false;
  switch (kind) {
    case SubForm::PURCHASE_ITEM:
      break;
    case SubForm::PURCHASE_STAMINA:
      player.RecoverStaminaFull();
      break;
    case SubForm::PURCHASE_ITEM_BOX:
      player.ExpandItemCapacity(Balance::EXPAND_ITEM_CAPACITY_NUM);
      break;
    case SubForm::PURCHASE_GENRE: {
      IdeaData& genre = *DataManager::GetInstance()->ideaData_[genreId];
      genre.Add(genre.IsInfinity() ? 1 : Balance::GENRE_PLUS_NUM_BY_BUY);
      break;
    }
    case SubForm::PURCHASE_SPEED_DEVELOP:
      player.ChargeSpeedDevelop(Balance::SPEED_DEVELOP_CHARGES);
      break;
  }
  return true;
}

std::int64_t GetCoinPrice(int num) {
  constexpr std::int64_t MONEY_PER_RANK = 300;
  // The first factor is 64 bits wide and the product is taken from the left, so it isn't computed
  // in int. At rank 2, 10 coins are worth 300 * 10 * 2 = 6000.
  return MONEY_PER_RANK * num * AppData::GetInstance()->player_->GetRank();
}

bool IsItemBoxAtLimit() { return AppData::GetInstance()->player_->GetItemCapacity() >= Balance::ITEM_CAPACITY_MAX; }

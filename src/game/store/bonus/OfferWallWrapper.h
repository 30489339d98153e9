#pragma once

#include <array>
#include <optional>
#include <string>

#include "base/Ref.h"
#include "game/store/bonus/IOfferWall.h"

/// Leads the offer wall's kit, and keeps what was earned there until it is turned into coins. UI thread only.
class OfferWallWrapper {
 public:
  enum class OfferState { None, Start, Failed, Disp };
  // Preferences: the balance, and the units of it that the kit hasn't confirmed as spent
  static constexpr const char *PREFS_KEY = "_offerwall_balance", *PREFS_KEY_OWED = "_offerwall_owed";

  /// A placement with an empty name doesn't exist.
  OfferWallWrapper(Ref<IOfferWall> kit, std::string key, std::string offerwallName, std::string movieName = {},
                   std::string freeMovieName = {});
  OfferWallWrapper(const OfferWallWrapper&) = delete;
  OfferWallWrapper& operator=(const OfferWallWrapper&) = delete;
  /// Before Start.
  void SetKit(Ref<IOfferWall> kit) { kit_ = std::move(kit); }
  IOfferWall& GetKit() const { return *kit_; }

  /// Connects; nothing works until the kit has answered.
  void Start();
  void Quit();

  // False, and the state Failed, when it can't even be requested
  bool ShowOffers() { return Request(placements_[WALL]); }
  bool ShowMovie() { return Request(placements_[MOVIE]); }
  bool ShowFreeMovie() { return Request(placements_[FREE_MOVIE]); }
  OfferState GetOfferState() const { return offerState_; }

  /// Asks the kit for what was earned, which joins the balance later. From any thread.
  void CallBalance();
  int GetBalance() const { return balance_; }
  void AddBalance(int add);
  /// Never below 0.
  void SubBalance(int sub) { AddBalance(-std::min(sub, balance_)); }

 private:
  enum Place { WALL, MOVIE, FREE_MOVIE, PLACES };
  struct Placement {
    std::string name;
    std::optional<int> handle = {};
  };

  void Init();
  bool Request(const Placement& placement);
  void OnRequestAnswered(int placement, bool hasContent);
  void OnDismissed();
  void OnBalance(int units);
  void StoreBalance() const;

  Ref<IOfferWall> kit_;
  const std::string key_;
  std::array<Placement, PLACES> placements_;
  bool initialize_ = false;
  OfferState offerState_ = OfferState::None;
  int balance_ = 0, owed_ = 0;
};

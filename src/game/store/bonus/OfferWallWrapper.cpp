/*
 * Turns the kit's events into a state for the screens and a balance that survives a restart. Start
 * connects, and only a successful answer runs Init, which sets the other handlers. A dismissed
 * wall leads to a balance query, OnBalance credits what is new and asks the kit to spend it, and
 * onSpent clears the debt. balance_ and owed_ are stored together, so an interrupted spend isn't
 * credited twice.
 */
#include "game/store/bonus/OfferWallWrapper.h"

#include <algorithm>

#include "framework/io/storage/PlayerPrefs.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"

OfferWallWrapper::OfferWallWrapper(Ref<IOfferWall> kit, std::string key, std::string offerwallName,
                                   std::string movieName, std::string freeMovieName)
    : kit_(std::move(kit)),
      key_(std::move(key)),
      placements_{{{std::move(offerwallName)}, {std::move(movieName)}, {std::move(freeMovieName)}}} {}

void OfferWallWrapper::Start() {
  kit_->events.onConnect = [this](bool succeeded) {
    Log::Info(succeeded ? "offer wall: connected" : "offer wall: not connected");
    if (succeeded) Init();
  };
  kit_->Connect(key_);
}

void OfferWallWrapper::Init() {
  // A repeated connect changes nothing. After Quit, the next successful one reads the preferences
  // and sets the handlers again.
  if (std::exchange(initialize_, true)) return;
  balance_ = PlayerPrefs::GetInt(PREFS_KEY);
  owed_ = PlayerPrefs::GetInt(PREFS_KEY_OWED);

  IOfferWall::Events& events = kit_->events;
  events.onRequest = [this](int placement, bool succeeded, bool hasContent) {
    OnRequestAnswered(placement, succeeded && hasContent);
  };
  events.onReady = [this](int placement) { kit_->Show(placement); };
  events.onDismiss = [this](int /*placement*/) { OnDismissed(); };
  events.onBalance = [this](const std::string& /*currency*/, int units) { OnBalance(units); };
  events.onEarned = [this](int /*units*/) { kit_->ShowEarnedNotice(); };
  events.onSpent = [this](int /*units*/) {
    owed_ = 0;
    StoreBalance();
  };
  events.onBalanceFailed = [] { Log::Info("offer wall: no balance"); };
  events.onSpendFailed = [] { Log::Info("offer wall: not spent"); };

  for (Placement& placement : placements_) {
    // Without a name there is no handle, which makes Request fail for that placement.
    if (!placement.name.empty() && !placement.handle) placement.handle = kit_->Placement(placement.name);
  }
}

void OfferWallWrapper::Quit() {
  // Dropping all handlers keeps late answers of the kit from reaching this object.
  if (std::exchange(initialize_, false)) kit_->events = {};
}

// Content

bool OfferWallWrapper::Request(const Placement& placement) {
  const bool isPossible = initialize_ && placement.handle;
  // The state is set before the kit is called, so an answer that comes during the call isn't
  // overwritten.
  offerState_ = isPossible ? OfferState::Start : OfferState::Failed;
  if (isPossible) kit_->Request(*placement.handle);
  return isPossible;
}

void OfferWallWrapper::OnRequestAnswered(int placement, bool hasContent) {
  if (!hasContent) {
    offerState_ = OfferState::Failed;
  } else if (placement == placements_[WALL].handle || placement == placements_[MOVIE].handle) {
    offerState_ = OfferState::Disp;
  } else if (placement == placements_[FREE_MOVIE].handle && placements_[FREE_MOVIE].name == "offerwall_unit") {
    kit_->Show(placement);
  }
}

void OfferWallWrapper::OnDismissed() {
  offerState_ = OfferState::None;
  const bool isMovieOnly = placements_[WALL].name.empty() && !placements_[MOVIE].name.empty();
  if (!isMovieOnly) CallBalance();
}

// The balance

void OfferWallWrapper::CallBalance() {
  const auto query = [this] {
    // Checked on the UI thread when the query runs, since Quit may have come after CallBalance.
    if (initialize_) kit_->QueryBalance();
  };
  Host::Get().RunOnUiThread(query, true);
}

/// The kit tells all its unspent units, also those that were credited before a spend that failed.
void OfferWallWrapper::OnBalance(int units) {
  // With 5 owed and 8 told, 3 join the balance and 8 are owed. If 8 are told again, nothing is
  // added, but the spend is tried once more. A lower number adds 0 and only corrects the debt. The
  // exchange happens before AddBalance, which therefore stores the new debt ahead of the spend.
  if (units != owed_) AddBalance(std::max(units - std::exchange(owed_, units), 0));
  if (units > 0) kit_->Spend(units);
}

void OfferWallWrapper::AddBalance(int add) {
  balance_ += add;
  StoreBalance();
}

void OfferWallWrapper::StoreBalance() const {
  PlayerPrefs::SetInt(PREFS_KEY, balance_);
  PlayerPrefs::SetInt(PREFS_KEY_OWED, owed_);
  PlayerPrefs::Save();
}

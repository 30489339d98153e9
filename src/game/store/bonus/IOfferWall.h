#pragma once

#include <functional>
#include <string>

/// A kit that shows offers for which the player earns units of a currency. Calls and events belong to the UI thread;
/// an event comes in a later pass than the call that causes it.
class IOfferWall {
 public:
  /// Any of them may be null.
  struct Events {
    std::function<void(bool succeeded)> onConnect;
    std::function<void(int placement, bool succeeded, bool hasContent)> onRequest;
    std::function<void(int placement)> onReady, onShow, onDismiss;
    std::function<void(const std::string& currency, int units)> onBalance;  // all that are unspent
    std::function<void(int units)> onEarned, onSpent;
    std::function<void()> onBalanceFailed, onSpendFailed;
  };

  virtual ~IOfferWall() = default;
  virtual void Connect(const std::string& key) = 0;

  /// The handle of a place that shows content.
  virtual int Placement(const std::string& name) = 0;
  /// Answered by onRequest and, when there is content, onReady.
  virtual void Request(int placement) = 0;
  /// Answered by onShow, and by onDismiss when the player has closed it.
  virtual void Show(int placement) = 0;

  virtual void QueryBalance() = 0;
  virtual void Spend(int units) = 0;

  // Without an answer. A kit that has no use for them ignores them.
  virtual void TrackPurchase(const std::string& /*details*/, const std::string& /*purchase*/,
                             const std::string& /*signature*/) {}
  virtual void SetDeviceToken(const std::string& /*token*/) {}
  virtual void ShowEarnedNotice() {}

  Events events;
};

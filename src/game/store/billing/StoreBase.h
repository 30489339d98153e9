#pragma once

#include <string>

/// The lowest layer of the store: purchases through the platform's purchasing package, and their receipts.
class StoreBase {
 public:
  static constexpr int TYPE_CONSUMABLE = 0, TYPE_NON_CONSUMABLE = 1;

  virtual ~StoreBase() = default;
  StoreBase(const StoreBase&) = delete;
  StoreBase& operator=(const StoreBase&) = delete;

  /// The purchasing package has answered.
  bool IsInitialized() const;
  /// On a worker. `message` gets the text for the player.
  bool CallRestoreFlow(std::string& message);

 protected:
  StoreBase();
};

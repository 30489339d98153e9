#pragma once

#include <string>

/// The player's id for adverts, which the device fetches while the program runs.
class AdvertisingId {
 public:
  void Fetch();
  /// In every frame.
  void Update();
  /// Empty until it is there.
  const std::string& Get() const { return id_; }

 private:
  std::string id_;
  bool fetching_ = false;
};

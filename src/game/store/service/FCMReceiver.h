#pragma once

#include <atomic>
#include <string>

#include "base/Ref.h"
#include "game/store/service/IPush.h"

/// Starts push messaging and passes each new token to the device and to the offer wall.
class FCMReceiver {
 public:
  static FCMReceiver* GetInstance();
  /// Before the start. A desktop has no push messaging.
  void SetKit(Ref<IPush> kit) { kit_ = std::move(kit); }
  const IPush& GetKit() const { return *kit_; }

  /// Listens for tokens once the kit has proved usable.
  void Start();
  void Quit();

 private:
  FCMReceiver();
  void Init();
  static void OnTokenReceived(const std::string& token);

  Ref<IPush> kit_;
  std::atomic<bool> initialized_ = false;
};

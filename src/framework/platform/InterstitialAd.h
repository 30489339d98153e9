#pragma once

#include <atomic>
#include <cstdint>
#include <mutex>
#include <optional>
#include <string>

#include "base/Ref.h"

class Graphics;
namespace engine {
class FullScreenAd;
}

/// An advert that takes the whole screen, one at a time. Load and Show belong on a worker: the UI thread draws a badge
/// meanwhile.
class InterstitialAd {
 public:
  enum class State { None = -1, Load = 0, Loaded = 1, Show = 2, Close = 3, Error = 10 };
  static constexpr int COUNTDOWN_MILISECOND = 3000;

  InterstitialAd() { isEnabledCountDown_ = true; }

  /// One id, or one for each language: "@ja first @en second".
  void SetAdUnitId(const std::string& adUnitId);
  void SetEnabledCountDown(bool enabled) { isEnabledCountDown_ = enabled; }
  /// Waits 20 s at most. False when the device shows no adverts. Throws ArgumentException without a unit id.
  bool Load();
  State GetState() const;
  bool IsLoaded() const;
  /// Returns when the advert has gone, and disposes it.
  void Show();
  void Dispose();

  /// In every frame: the count-down, or that an advert is loading.
  static void DrawLoading(Graphics& g);
  static void DisableShowLoading() { showLoading_ = false; }

 private:
  Ref<engine::FullScreenAd> GetObject() const;
  void SetObject(Ref<engine::FullScreenAd> object);
  void WaitWhileLoading() const;
  static void CountDown();
  static void DrawCountDownBadge(Graphics& g, float scale);
  static void DrawLoadingBadge(Graphics& g, float scale);

  static inline std::atomic<bool> showLoading_ = false, showCountDown_ = false, isEnabledCountDown_ = true;
  static inline std::atomic<std::int64_t> showCountBegin_ = 0;  // written before showCountDown_

  std::optional<std::string> adUnitId_;
  mutable std::mutex lock_;
  Ref<engine::FullScreenAd> object_;
};

#pragma once

#include <memory>
#include <string>

#include "engine/device/AdBanner.h"

/// The platform's banner at the edge of the screen, which Canvas makes and removes. UI thread only.
class AdMobView {
 public:
  /// Null when the device shows no adverts. `unitIds` is one id, or one for each language: "@ja first @en second".
  static std::unique_ptr<AdMobView> Create(int size, const std::string& unitIds, int location);
  /// Of `unitIds` the one for the current language; empty when it has none.
  static std::string ChooseUnitId(const std::string& unitIds);
  explicit AdMobView(std::unique_ptr<engine::AdBanner> admob) : admob_(std::move(admob)) {}

  void Start() { admob_->Start(); }
  bool IsStart() const { return admob_->IsStart(); }
  /// There is an advert to show.
  bool IsLoad() const { return admob_->IsLoad(); }

  /// The height that layouts reserve for a banner, in drawn pixels. Unless banners choose their size (Config::AD_SIZE
  /// 4), it is the same with and without one: the game's own adverts fill the place.
  static int GetAdHeight();
  /// Remembered by the device. The banner is made anew there.
  static void SetAdmobPosition(int position);
  /// The screen has changed since the banner was made.
  static bool IsOutdated();

 private:
  std::unique_ptr<engine::AdBanner> admob_;
};

#pragma once

#include <atomic>
#include <limits>
#include <map>

#include "engine/device/Device.h"
#include "engine/gui/Dialogs.h"

namespace engine {

/// A Linux desktop that answers like the telephone for which the application was made.
class DesktopDevice : public Device {
 public:
  void Init(int language, bool log) override;
  void Finish() override;

  std::string Model() override { return "Linux"; }
  int ApiLevel() override { return 30; }
  std::string Release() override { return "11"; }
  std::string EngineVersion() override { return "2022.3.21f1"; }
  std::string ProductName() override;
  int ProcessorCount() override;
  std::int64_t FreeMemory() override;
  std::int64_t TotalMemory() override;
  std::int64_t UserSerialNumber() override { return 0; }
  std::string OpenGlExtensions() override;
  std::array<int, 2> BatteryInfo() override { return {0, 100}; }
  bool IsTablet() override { return false; }
  std::string ErrorMessage() override { return {}; }
  void Vibrate(const std::vector<std::int64_t>& millis) override;

  std::array<std::string, 2> Locale() override;
  std::string TimeZoneId() override;
  std::optional<int> RawOffsetMillis(const std::string& zoneId) override;

  bool SetClockTime(std::int64_t millis, int precision) override;
  std::int64_t GetClockTime() override;

  float Density() override { return 1.6f; }
  int AppWidth() override;
  int AppHeight() override;
  int SystemBarHeight() override { return 0; }
  int StatusBarHeight() override { return 0; }
  int StatusBarPosition() override { return 0; }
  void Fullscreen(bool /*on*/) override {}
  float ScaleRatio(int width, int height, int unused, int bannerHeight) override;

  void SetParam(const std::string& key, const std::string& value) override;
  std::string GetParam(const std::string& key) override;

  void PutPreference(const std::string& key, const Bytes& value) override;
  std::optional<Bytes> GetPreference(const std::string& key) override;
  void RemovePreference(const std::string& key) override;
  std::optional<std::string> PreferenceKeys() override;

  bool FileExists(const std::string& path) override;
  std::optional<Bytes> ReadFile(const std::string& path) override;
  bool SavePicture(const std::string& fileName, const Bytes& content) override;

  void ShowToast(const std::string& text, int duration) override;
  int ShowDialog(int kind, const std::string& title, const std::string& text,
                 const std::optional<std::string>& labels) override;
  std::string InputText(const std::string& text, int displayMode, int inputMode) override;
  std::optional<std::string> ShowInputPanel(const std::string& title, const std::string& text, int mode,
                                            const std::string& positive, const std::string& negative,
                                            int maxLength) override;
  void StartInputPanel(const std::string& title, const std::string& text, int mode, const std::string& positive,
                       const std::string& negative, int maxLength) override;
  bool InputPanelFinished() override;
  std::optional<std::string> InputPanelResult() override;
  void StartLanguagePanel(const std::vector<std::string>& names, int index, const std::string& packLocation,
                          int mode) override;
  bool LanguagePanelFinished() override;
  std::optional<std::string> LanguagePanelResult() override;

  Bytes MakeFontTexture(const std::string& text, std::uint32_t argb, int size) override;
  Bytes MakeFontTextureBold(const std::string& text, std::uint32_t argb, int size, float outline, int quality) override;
  Bytes FontTextureSize(const std::string& text, int size) override;

  std::string PackageName() override;
  std::optional<std::string> LaunchArguments() override;
  bool OpenUrl(const std::string& url) override;
  void SetClipboard(const std::string& text) override;
  bool CloseNuvraClub() override { return false; }
  Ref<DeviceWork> LaunchBonusFlow(const std::string& data, int requestCode) override;

  bool HasPermission(const std::string& /*name*/) override { return true; }
  bool IsPermissionRefused(const std::string& /*name*/) override { return false; }
  void RequestPermission(const std::string& name) override;
  void ShowDetailsSettings() override {}

  void CancelNotifications(bool /*shown*/, bool /*pending*/) override {}
  void SetNotificationBackground(bool /*background*/) override {}

  std::unique_ptr<AdBanner> CreateAdBanner(int /*size*/, const std::string& /*unitId*/, bool /*fullscreen*/,
                                           int /*location*/) override {
    return nullptr;
  }
  void StartAdvertisingId() override {}
  int CheckAdvertisingId() override { return 0; }
  std::string GetAdvertisingId() override { return {}; }

 private:
  const char* Say(const char* japanese, const char* english) const { return language_ == 0 ? japanese : english; }

  int language_ = 0;  // 0 is japanese
  std::map<std::string, std::string> params_;

  static constexpr std::int64_t NOT_SET = std::numeric_limits<std::int64_t>::min();
  std::atomic<std::int64_t> clockOffset_{NOT_SET};  // from Clock::BootMillis()
};

}  // namespace engine

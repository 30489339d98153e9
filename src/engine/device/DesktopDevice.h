/*
 * Answers the whole Device interface for a desktop, in part with fixed values for services that it
 * lacks, such as notifications, push messages, adverts and the companion app. Those answers agree
 * with each other, so that callers take their ordinary path for a missing service. The object's
 * state is small: language, parameters, notification filter, the zone asked for last and the clock
 * offset. Only the offset is atomic, because the clock may be used from any thread; the rest
 * belongs to the main thread. Panels come in a blocking form and in one that is started, polled
 * until finished and then read.
 */
#pragma once

#include <atomic>
#include <limits>
#include <map>

#include "engine/device/Device.h"
#include "engine/gui/Dialogs.h"

namespace engine {

/// Device for Linux desktops.
class DesktopDevice : public Device {
 public:
  void Init(int language, bool /*log*/) override { SetLanguage(language); }
  // Reaches texts that are fetched from now on; a dialog that is already open keeps the buttons it
  // was given.
  void SetLanguage(int language) override { language_ = language; }
  void Finish() override;
  // The language given here is dropped: the device's texts follow Init and SetLanguage alone.
  void InitGamePlugin(int /*language*/, bool /*log*/) override {}
  void FinishGamePlugin() override {}

  std::string Model() override { return "Linux"; }
  // Level 30 is Android 11, so this and Release have to change together.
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
  // Gives a number only for the zone that TimeZoneId names, and keeps the first one for the whole
  // run.
  std::optional<int> UtcOffsetMillis(const std::string& zoneId) override;

  bool SetClockTime(std::int64_t millis, int precision) override;
  std::int64_t GetClockTime() override;

  // With 1 standing for 160 dots per inch, this is 256.
  float Density() override { return 1.6f; }
  int AppWidth() override;
  int AppHeight() override;
  // No bar takes room on a desktop, so AppHeight needs nothing subtracted.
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
  bool SetAsidePreference(const std::string& key, const std::string& folder) override;
  std::optional<std::string> PreferenceKeys() override;

  bool FileExists(const std::string& path) override;
  std::optional<Bytes> ReadFile(const std::string& path) override;
  bool SavePicture(const std::string& fileName, const Bytes& content) override;
  std::string PicturePath(const std::string& fileName) override;

  void ShowToast(const std::string& text, int duration) override;
  // The default for `marked` stands only in Device. Default arguments follow the static type, so a
  // call through DesktopDevice itself has to pass all five.
  int ShowDialog(int kind, const std::string& title, const std::string& text, const std::optional<std::string>& labels,
                 int marked) override;
  std::string InputText(const std::string& text, int displayMode, int inputMode) override;
  std::optional<std::string> ShowInputPanel(const std::string& title, const std::string& text, int mode,
                                            const std::string& positive, const std::string& negative,
                                            int maxLength) override;
  // Returns at once. The order is this call, then InputPanelFinished until it is true, then
  // InputPanelResult.
  void StartInputPanel(const std::string& title, const std::string& text, int mode, const std::string& positive,
                       const std::string& negative, int maxLength) override;
  bool InputPanelFinished() override;
  std::optional<std::string> InputPanelResult() override;
  // Polled like the input panel, with LanguagePanelFinished and then LanguagePanelResult. Both
  // panels share the state in Dialogs, so run one at a time.
  void StartLanguagePanel(const std::vector<std::string>& names, int index, const std::string& packLocation,
                          int mode) override;
  bool LanguagePanelFinished() override;
  std::optional<std::string> LanguagePanelResult() override;
  int ShowPurchaseLog(const std::string& title, int count, const std::string& text, bool log) override;

  Bytes MakeFontTexture(const std::string& text, std::uint32_t argb, int size) override;
  Bytes MakeFontTextureBold(const std::string& text, std::uint32_t argb, int size, float outline, int quality) override;
  Bytes FontTextureSize(const std::string& text, int size) override;

  std::string PackageName() override;
  std::optional<std::string> LaunchArguments() override;
  bool OpenUrl(const std::string& url) override;
  void SetClipboard(const std::string& text) override;
  // False for every name, in line with LaunchApplication and StartActivity, which can't start
  // anything, and with LaunchBonusFlow, which reports a game that isn't there.
  bool IsInstalledApplication(const std::string& /*package*/) override { return false; }
  std::string InstalledApplicationList() override { return {}; }
  bool LaunchApplication(const std::string& /*package*/, const std::string& /*arguments*/) override { return false; }
  bool StartActivity(const Intent& /*intent*/) override { return false; }
  // Never null: the job it returns has already ended, so callers can poll it as usual.
  Ref<DeviceWork> LaunchBonusFlow(const std::string& data, int requestCode) override;
  /// Through the clipboard.
  void Share(const std::string& text, const std::string& imagePath) override;
  void LaunchMailer(const std::string& subject, const std::string& text) override;

  // No program hands an intent to this one, so ForgetIntent has nothing to drop and SetResult
  // nobody to tell.
  std::optional<ReceivedIntent> GetIntent() override { return std::nullopt; }
  void ForgetIntent() override {}
  void SetResult(int /*code*/, const std::string& /*extras*/) override {}

  // The companion app never runs here. Records written by the methods below are dropped.
  bool CloseNuvraClub() override { return false; }
  void InsertSQL(const std::string& /*table*/, const Bytes& /*record*/) override {}
  void UpdateSQL(const std::string& /*table*/, const Bytes& /*record*/, const std::optional<std::string>& /*where*/,
                 const std::vector<std::string>& /*whereArguments*/) override {}
  void DeleteSQL(const std::string& /*table*/, const std::optional<std::string>& /*where*/,
                 const std::vector<std::string>& /*whereArguments*/) override {}
  // None even right after InsertSQL, so callers can't count on reading back what they wrote.
  std::optional<Bytes> SelectSQL(const std::string& /*table*/, const std::optional<std::string>& /*column*/,
                                 const std::optional<std::string>& /*where*/) override {
    return std::nullopt;
  }

  // Agrees with RequestPermission, which grants every name: a caller that asks here first has no
  // need to request.
  bool HasPermission(const std::string& /*name*/) override { return true; }
  bool IsPermissionRefused(const std::string& /*name*/) override { return false; }
  void RequestPermission(const std::string& name) override;
  void ShowDetailsSettings() override {}
  void LaunchSetting() override {}

  void SendNotification(std::int64_t /*fireTime*/, const std::string& /*text*/,
                        const std::string& /*option*/) override {}
  void CancelNotifications(bool /*shown*/, bool /*pending*/) override {}
  void SetNotificationBackground(bool /*background*/) override {}
  // Only remembered, for GetNotificationFilter. SendNotification shows nothing at any level, and
  // the value is gone when the object is.
  void SetNotificationFilter(int level) override { notificationFilter_ = level; }
  int GetNotificationFilter() override { return notificationFilter_; }
  std::vector<std::string> GetNotificationData() override { return {}; }
  void RemoveNotificationData() override {}

  // False goes with the missing token below; SetPushToken keeps nothing, so GetPushToken stays
  // without a value.
  bool HasPushService() override { return false; }
  std::optional<std::string> GetPushToken() override { return std::nullopt; }
  void SetPushToken(const std::string& /*token*/) override {}

  // Null is the interface's answer for a device without adverts, so test the result before calling
  // Start on it.
  std::unique_ptr<AdBanner> CreateAdBanner(int /*size*/, const std::string& /*unitId*/, bool /*fullscreen*/,
                                           int /*location*/) override {
    return nullptr;
  }
  Ref<FullScreenAd> LoadFullScreenAd(const std::string& /*unitId*/) override { return nullptr; }
  // There is nothing to fetch, so CheckAdvertisingId reports the end at once, even without this
  // call, and the id is empty.
  void StartAdvertisingId() override {}
  int CheckAdvertisingId() override { return 0; }
  std::string GetAdvertisingId() override { return {}; }

 private:
  // Japanese for 0, English for every other language. Both are literals in the callers, so the
  // pointer needs no owner.
  const char* Say(const char* japanese, const char* english) const { return language_ == 0 ? japanese : english; }

  // Texts are Japanese until Init or SetLanguage says otherwise.
  int language_ = 0;
  std::map<std::string, std::string> params_;
  // Starts at the level that lets all notifications through.
  int notificationFilter_ = 3;

  // The device's zone, as it was last: every calendar asks, also while a list is drawn.
  std::string knownZone_;
  // Written together with knownZone_ and never renewed for the same zone, so a calendar doesn't
  // jump when summer time begins during a run. Both start empty: asking for an empty zone id then
  // gives none.
  std::optional<int> knownOffset_;

  // Zero can't mark an unset clock, since it is a valid offset, and so are negative ones: a clock
  // set to 0 one second after boot has -1000.
  static constexpr std::int64_t NOT_SET = std::numeric_limits<std::int64_t>::min();
  std::atomic<std::int64_t> clockOffset_{NOT_SET};  // from Clock::BootMillis()
};

}  // namespace engine

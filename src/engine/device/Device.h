#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Array.h"
#include "base/Ref.h"
#include "engine/device/AdBanner.h"
#include "engine/device/FullScreenAd.h"
#include "engine/device/Intent.h"

namespace engine {

/// A background job of the device; polled until it has finished.
class DeviceWork {
 public:
  virtual ~DeviceWork() = default;
  virtual bool IsRunning() = 0;
  virtual std::string GetResult() = 0;
};

/// The machine and its system services. DesktopDevice answers for a Linux desktop; tests install a fake. Main thread,
/// one call at a time, unless noted. A failure is an exception that reaches the caller. Lists of texts travel as one
/// escaped text, see EscapedList.h.
class Device {
 public:
  static Device& Get();
  /// Null restores the desktop device.
  static void Set(std::unique_ptr<Device> device);

  virtual ~Device() = default;

  // Life
  virtual void Init(int language, bool log) = 0;
  /// Of the device's own texts; 0 is Japanese. The player may change it at any time.
  virtual void SetLanguage(int language) = 0;
  virtual void Finish() = 0;
  // The same for what the game adds to the device
  virtual void InitGamePlugin(int language, bool log) = 0;
  virtual void FinishGamePlugin() = 0;

  // Machine
  virtual std::string Model() = 0;
  virtual int ApiLevel() = 0;
  virtual std::string Release() = 0;
  virtual std::string EngineVersion() = 0;
  virtual std::string ProductName() = 0;
  virtual int ProcessorCount() = 0;
  virtual std::int64_t FreeMemory() = 0;
  virtual std::int64_t TotalMemory() = 0;
  virtual std::int64_t UserSerialNumber() = 0;
  virtual std::string OpenGlExtensions() = 0;
  virtual std::array<int, 2> BatteryInfo() = 0;
  virtual bool IsTablet() = 0;
  virtual std::string ErrorMessage() = 0;
  virtual void Vibrate(const std::vector<std::int64_t>& millis) = 0;

  // Region
  virtual std::array<std::string, 2> Locale() = 0;  // language and country, such as "ja", "JP"
  virtual std::string TimeZoneId() = 0;
  /// As clocks show it now, and the same for the whole run; none for a zone that isn't the device's own.
  virtual std::optional<int> UtcOffsetMillis(const std::string& zoneId) = 0;

  // Clock of its own, immune to changes of the wall clock. From any thread.
  virtual bool SetClockTime(std::int64_t millis, int precision) = 0;
  virtual std::int64_t GetClockTime() = 0;

  // Display
  virtual float Density() = 0;  // 1 is 160 dots per inch
  virtual int AppWidth() = 0;
  virtual int AppHeight() = 0;
  virtual int SystemBarHeight() = 0;
  virtual int StatusBarHeight() = 0;
  virtual int StatusBarPosition() = 0;
  virtual void Fullscreen(bool on) = 0;
  /// Percent by which a picture of `width` x `height` fits beside a banner of -`bannerHeight` pixels.
  virtual float ScaleRatio(int width, int height, int unused, int bannerHeight) = 0;

  // Values by name that live as long as the program: "" when unknown.
  virtual void SetParam(const std::string& key, const std::string& value) = 0;
  virtual std::string GetParam(const std::string& key) = 0;

  // The store that holds the saves: one file a key, replaced whole.
  virtual void PutPreference(const std::string& key, const Bytes& value) = 0;
  virtual std::optional<Bytes> GetPreference(const std::string& key) = 0;
  virtual void RemovePreference(const std::string& key) = 0;
  /// Moves the file of a key, whatever it holds, into a folder beside the store. False when there is nothing in it.
  virtual bool SetAsidePreference(const std::string& key, const std::string& folder) = 0;
  virtual std::optional<std::string> PreferenceKeys() = 0;  // escaped list, none when there are no keys

  // Files outside the data folder
  virtual bool FileExists(const std::string& path) = 0;
  virtual std::optional<Bytes> ReadFile(const std::string& path) = 0;
  virtual bool SavePicture(const std::string& fileName, const Bytes& content) = 0;
  /// Where SavePicture puts it.
  virtual std::string PicturePath(const std::string& fileName) = 0;

  // Dialogs and text. The blocking ones draw and read input themselves until the answer; no frame runs meanwhile.
  virtual void ShowToast(const std::string& text, int duration) = 0;
  /// Kinds 0 to 2: OK = 1. 3: yes 4, no 8. 4: also cancel 2. `labels`, joined by ",", rename the buttons in order;
  /// with any other kind the answer is the number of the label, from 0. `marked` is the number of the button
  /// that Return takes at first.
  virtual int ShowDialog(int kind, const std::string& title, const std::string& text,
                         const std::optional<std::string>& labels, int marked = 0) = 0;
  /// The text as it was when the player cancels.
  virtual std::string InputText(const std::string& text, int displayMode, int inputMode) = 0;
  /// Mode 0 takes digits, 1 Latin letters, 2 any text; `maxLength` counts UTF-16 units, below 1 there is no limit.
  /// Escaped list of two: null for the negative button, and the text.
  virtual std::optional<std::string> ShowInputPanel(const std::string& title, const std::string& text, int mode,
                                                    const std::string& positive, const std::string& negative,
                                                    int maxLength) = 0;
  /// The same without blocking: frames go on, but the application gets no input until the panel has finished.
  virtual void StartInputPanel(const std::string& title, const std::string& text, int mode, const std::string& positive,
                               const std::string& negative, int maxLength) = 0;
  virtual bool InputPanelFinished() = 0;
  virtual std::optional<std::string> InputPanelResult() = 0;
  virtual void StartLanguagePanel(const std::vector<std::string>& names, int index, const std::string& packLocation,
                                  int mode) = 0;
  virtual bool LanguagePanelFinished() = 0;
  virtual std::optional<std::string> LanguagePanelResult() = 0;  // escaped list: row or null, null
  /// Shows the `count` purchases in `text`. 1: the player wants them cleared.
  virtual int ShowPurchaseLog(const std::string& title, int count, const std::string& text, bool log) = 0;

  // Text as pictures: width and height as int32, then ARGB, top row first, all big-endian.
  virtual Bytes MakeFontTexture(const std::string& text, std::uint32_t argb, int size) = 0;
  virtual Bytes MakeFontTextureBold(const std::string& text, std::uint32_t argb, int size, float outline,
                                    int quality) = 0;
  virtual Bytes FontTextureSize(const std::string& text, int size) = 0;  // width and height as floats

  // Other programs
  virtual std::string PackageName() = 0;
  virtual std::optional<std::string> LaunchArguments() = 0;
  /// Opens a "http", "https" or "mailto" address outside the program; false when it is none or can't be opened.
  virtual bool OpenUrl(const std::string& url) = 0;
  virtual void SetClipboard(const std::string& text) = 0;
  virtual bool IsInstalledApplication(const std::string& package) = 0;
  virtual std::string InstalledApplicationList() = 0;
  // False when there is no such program.
  virtual bool LaunchApplication(const std::string& package, const std::string& arguments) = 0;
  virtual bool StartActivity(const Intent& intent) = 0;
  /// Asks another of our games for the reward of having installed it. The result is an escaped list: a code, a message
  /// and the reward.
  virtual Ref<DeviceWork> LaunchBonusFlow(const std::string& data, int requestCode) = 0;
  /// Offers a text and a PNG file to programs that post them. Either may be empty.
  virtual void Share(const std::string& text, const std::string& imagePath) = 0;
  virtual void LaunchMailer(const std::string& subject, const std::string& text) = 0;

  // The program that has started this one
  virtual std::optional<ReceivedIntent> GetIntent() = 0;
  virtual void ForgetIntent() = 0;
  virtual void SetResult(int code, const std::string& extras) = 0;

  // Our companion app. The form of its records is described in NuvraPluginClub.cpp.
  /// False when it doesn't run.
  virtual bool CloseNuvraClub() = 0;
  virtual void InsertSQL(const std::string& table, const Bytes& record) = 0;
  virtual void UpdateSQL(const std::string& table, const Bytes& record, const std::optional<std::string>& where,
                         const std::vector<std::string>& whereArguments) = 0;
  virtual void DeleteSQL(const std::string& table, const std::optional<std::string>& where,
                         const std::vector<std::string>& whereArguments) = 0;
  virtual std::optional<Bytes> SelectSQL(const std::string& table, const std::optional<std::string>& column,
                                         const std::optional<std::string>& where) = 0;

  // Permissions. The answer of a request comes later as Application::HostPermission.
  virtual bool HasPermission(const std::string& name) = 0;
  /// The player has refused it before, and another request would not be shown.
  virtual bool IsPermissionRefused(const std::string& name) = 0;
  virtual void RequestPermission(const std::string& name) = 0;
  /// Opens the program's page in the settings of the system.
  virtual void ShowDetailsSettings() = 0;
  virtual void LaunchSetting() = 0;

  // Notifications: shown ones, and those that wait for their time
  /// `fireTime` in ms since 1970.
  virtual void SendNotification(std::int64_t fireTime, const std::string& text, const std::string& option) = 0;
  virtual void CancelNotifications(bool shown, bool pending) = 0;
  /// They are shown only while the application is in the background.
  virtual void SetNotificationBackground(bool background) = 0;
  /// From 0, none is shown, to 3, all are.
  virtual void SetNotificationFilter(int level) = 0;
  virtual int GetNotificationFilter() = 0;
  /// The values of those that the player has tapped.
  virtual std::vector<std::string> GetNotificationData() = 0;
  virtual void RemoveNotificationData() = 0;

  // Push messages
  virtual bool HasPushService() = 0;
  virtual std::optional<std::string> GetPushToken() = 0;
  virtual void SetPushToken(const std::string& token) = 0;

  // Adverts
  /// Null when the device shows none. Sizes and places are the codes of the advert service.
  virtual std::unique_ptr<AdBanner> CreateAdBanner(int size, const std::string& unitId, bool fullscreen,
                                                   int location) = 0;
  virtual Ref<FullScreenAd> LoadFullScreenAd(const std::string& unitId) = 0;
  /// The player's id for adverts is fetched in the background. Check answers 0 or 1 when that has ended.
  virtual void StartAdvertisingId() = 0;
  virtual int CheckAdvertisingId() = 0;
  virtual std::string GetAdvertisingId() = 0;
};

}  // namespace engine

#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/runtime/geometry/Alignment.h"
#include "framework/runtime/geometry/Size.h"
#include "framework/runtime/geometry/SizeF.h"

class Bundle;
class Image;
namespace engine {
struct Intent;
}

/// Facade of the device for any thread: each call runs on the UI thread while the caller waits.
class NuvraPlugin {
 public:
  using Texts = std::vector<std::optional<std::string>>;

  // Life
  static void Init(int language, bool log);
  /// Of the device's own texts.
  static void SetLanguage(int language);
  static void Finish();
  /// Texts by name that live as long as the program: "" when unknown.
  static void SetParam(const std::string& key, const std::string& value);
  static std::string GetParam(const std::string& key);
  /// A trace line, logged with Config::PRINT except in the editor.
  static void LogAndroidOnly(const std::string& text);

  // Machine
  static int GetSDK();
  static std::string GetRelease();
  /// Digits and dots of the release only.
  static std::string GetReleaseNumber();
  static std::string GetModel();
  /// The digits of the engine's version as one number: 2022321.
  static int GetFenroVarsion();
  static bool IsTablet();
  /// The state, 2 while it charges, and the level.
  static std::array<int, 2> GetBatteryInfo();
  static std::string GetPackageName();
  static std::int64_t GetSerialNumberForUser();
  static bool IsOwner() { return GetSerialNumberForUser() == 0; }
  static std::string GetErrMsg();
  /// Milliseconds off, on, off ...
  static void Vibrator(const std::vector<std::int64_t>& pattern);
  static bool IsDeviceSoundStopOnResume();
  static bool SupportsDepth24();
  /// The current time in a format of JCalendar.
  static std::string GetDT(const std::string& dateFormat);

  // A clock that the device keeps, immune to changes of its time
  static bool SetClockTime(std::int64_t time, int precision);
  static std::int64_t GetClockTime();

  // Screen, in drawn pixels. While the device's own text panel is open, size and scale stay what they were before: its
  // keyboard may shrink the screen.
  static int GetWidth();
  static int GetHeight();
  static int GetAppWidth();
  static int GetAppHeight();
  // Workers get a cached application size. These swap it after a rotation, query it again, and clear it.
  static void UpdateAppSize();
  static void ResetAppSize();
  static void ResetResolution();
  static int GetSystemBarHeight();
  static int GetStatusBarHeight();
  static int GetStatusBarPosition();
  static void Fullscreen(bool enable);
  static bool IsFullscreen();
  /// Percent by which a picture of that size fits the application's screen beside a banner.
  static float GetScaleRatio(int width, int height);
  /// The used part of a PC's window: no wider than 2.5 : 1 with the limit on, no narrower than 4 : 3.
  static Size GetSteamScreenSize();
  static bool IsBezelless();
  enum SafeArea { SAFEAREA_LEFT, SAFEAREA_TOP, SAFEAREA_RIGHT, SAFEAREA_BOTTOM, SAFEAREA_MAX };
  /// None when nothing is cut out of the display.
  static std::optional<std::array<int, SAFEAREA_MAX>> GetSafeArea(bool asymmetrical = false);
  /// The edge with the cut-out.
  static Alignment GetSensorHousing();
  /// The edge that the editor pretends in landscape.
  static inline Alignment sensorHousingAlignment_ = Alignment::Left;

  // The device's own store, which can hold the records. Keys are those of the running game.
  static void PutPreference(const std::string& key, const Bytes& data);
  static std::optional<Bytes> GetPreference(const std::string& key);
  static void RemovePreference(const std::string& key);
  /// Moves what is stored, damaged or not, into a folder beside the store. False when there is nothing.
  static bool SetAsidePreference(const std::string& key, const std::string& folder);
  /// With the game's folder in front.
  static std::vector<std::string> GetPreferenceKeys();

  // Files outside the game's folders
  static bool FileExists(const std::string& path);
  static std::optional<Bytes> ReadFile(const std::string& path);
  /// Among the player's pictures. "{date}" in the name becomes the current time, and so does a missing name before
  /// "png". `save` is the name that it got, empty when it could not be saved. The editor writes to "sd" in the data
  /// folder and answers false.
  static bool SaveToSd(const std::string& file, const Bytes& data, std::string& save);
  static bool SaveToSd(const std::string& file, const Bytes& data);
  /// The path of a picture that SaveToSd has saved under this name.
  static std::string GetSdPath(const std::string& save);
  /// Only the editor has that folder, and it too answers false.
  static bool SaveToTmpCaptureDirectory(const std::string& file, const Bytes& data, std::string& save);
  static void DeleteTmpCaptureDirectory();
  static bool ExistsSaveDirectory(const std::string& name);
  /// The copy replaces `target` whole. Throws ArgumentException when one folder lies within the other.
  static void CopyDirectory(const std::string& source, const std::string& target);

  // Dialogs. The blocking ones return with the answer; no frame runs meanwhile.
  static void ShowToast(const std::string& text, int duration = 0);
  /// Kinds and answers are those of Dialog; -1 with Config::GUI_DIALOG, which has screens of its own for it.
  static int ShowDialog(int kind, const std::string& title, const std::string& text,
                        const std::optional<std::string>& buttons, int marked);
  static std::string ImeOnBlock(const std::string& text, int displayMode, int inputMode);

  // Text input: {null when the second button closed it, the text}
  /// The device's own panel; the application's (Config::GUI_INPUTPANEL) doesn't count.
  static bool IsFepPanelOpen() { return isFepPanelOpen_; }
  static constexpr int INPUT_IDOK = 1, INPUT_IDCANCEL = 2;
  static Texts ShowFepPanel(const std::string& title, const std::string& text, int mode, const std::string& positive,
                            const std::string& negative, int maxLength);
  static void StartFepPanel(const std::string& title, const std::string& text, int mode, const std::string& positive,
                            const std::string& negative, int maxLength);
  static bool IsFepPanelFinish();
  static Texts GetFepPanelResult();

  // Choice of the language: {the chosen row in decimal or null, null}. Config::FORM_LANGUAGESELECT replaces the
  // device's list by the stock screen.
  static void StartLanguagePanel(const std::vector<std::string>& languages, int index,
                                 const std::string& customPackLocation, int mode);
  static bool IsLanguagePanelFinish();
  static Texts GetLanguagePanelResult();

  // Other programs (NuvraPluginApps.cpp)
  static bool IsInstalledApplication(const std::string& packageName);
  static std::string InstalledApplicationList();
  /// False when it didn't start; with `notInstalledMarket` its page in the store opens then.
  static bool LaunchApplication(const std::string& package, const std::string& arguments, bool notInstalledMarket);
  /// Asks another of our games for the reward of having installed it, and waits. Always three items: the response
  /// code in decimal ("-2": not installed), a message, and the bonus data or none.
  static Texts LaunchBonusFlow(const std::string& data, int requestCode);
  /// Lets the player choose a program that posts it. Empty texts are left out.
  static void ShowShareChooser(const std::string& text, const std::string& url, const std::string& imagePath);

  // The program that has started this one. None without an intent.
  static std::optional<std::string> GetLaunchArguments();
  static bool HasIntent();
  static std::optional<std::string> GetIntentAction();
  static std::optional<std::string> GetIntentPackage();
  static std::optional<std::string> GetIntentScheme();
  static std::optional<Bundle> GetIntentExtras();
  static void setEmptyIntent();
  /// The result that is handed back to that program.
  static void SetResult(int resultCode, const std::vector<std::pair<std::string, std::string>>& extras);

  // Our companion app (NuvraPluginClub.cpp)
  static bool IsInstalledNuvraClub();
  static bool CloseNuvraClub();
  /// Opens its chat or its ranking, by LobiManager's types; without the app, its site.
  static void LaunchLobi(const std::string& data, int type, int number);
  static engine::Intent CreateLobiIntent(const std::string& data, int type, int number);
  /// None without the app or an account in it.
  static std::optional<std::string> GetAccount();
  // That account's data on our server. On a worker; they throw when the request fails.
  static std::optional<Bytes> GetCloudData();
  static void SetCloudData(const Bytes& data);

  // Its database
  using SqlText = std::optional<std::string>;
  using SqlValue = std::variant<std::monostate, int, std::string, Bytes>;
  using SqlColumns = std::vector<std::pair<std::string, SqlValue>>;
  using SqlRow = std::map<std::string, SqlValue>;
  static void InsertSQL(const std::string& table, const SqlColumns& records);
  static void UpdateSQL(const std::string& table, const SqlColumns& records, const SqlText& where,
                        const std::vector<std::string>& whereArgs);
  static void DeleteSQL(const std::string& table, const SqlText& where, const std::vector<std::string>& whereArgs);
  /// `where` is "column=...".
  static bool ExistsSQL(const std::string& table, const SqlText& where);
  /// None when the app doesn't answer. Throws for a damaged answer.
  static std::optional<std::vector<SqlRow>> SelectSQL(const std::string& table, const SqlText& get,
                                                      const SqlText& where);
  static Bytes PackRecords(const SqlColumns& records);

  // Permissions; the empty name is always granted. IApplication::RequestPermission leads through them.
  static bool HasPermission(const std::string& permissionName);
  /// The player has refused it before, and another request would not be shown.
  static bool CheckPermissionConfirmAfter(const std::string& permissionName);
  static void RequestPermission(const std::string& permissionName, bool changeReboot);
  static void RequestPermission2(const std::string& permissionName);
  static void LaunchSetting();
  static void ShowDetailsSettings();

  // Notifications of the system
  /// After `delay` ms. `option` holds the tags that NotifyManager composes.
  static void SendNotification(std::int64_t delay, const std::string& text, const std::string& option);
  static void CancelNotifications(bool shown, bool pending);
  static void ClearNotifications(bool shown, bool pending) { CancelNotifications(shown, pending); }
  static void SetNotificationBackground(bool background);
  static void SetNotificationFilter(int filterLevel);
  static int GetNotificationFilter();
  /// The values of tapped notifications, until they are removed.
  static std::vector<std::string> GetNotificationData();
  static std::vector<std::string> GetNotificationDataDirect() { return GetNotificationData(); }
  static void RemoveNotificationData();
  // The token by which push messages find the device; none while it has none.
  static std::optional<std::string> GetGCMRegistrationId();
  static void SetGCMRegistrationId(const std::string& token);
  static bool CheckPlayServices();

  // The player's id for adverts, which the device fetches in the background
  static void StartAdvertisingId();
  /// 0 or 1 when that has ended.
  static int CheckAdvertisingId();
  static std::string GetAdvertisingId();

  // Text as pictures
  static Ref<Image> MakeFontTexture(const std::string& text, int color, int size);
  static Ref<Image> MakeFontTextureBold(const std::string& text, int color, int size, int outlineWidth,
                                        int outlineQuality);
  /// From width, height and the ARGB pixels, top row first, all big-endian ints. Null without data.
  static Ref<Image> MakeFontTexture(const Bytes& data);
  static SizeF GetFontTextureSize(const std::string& text, int size);

  // The platform's game service, for the books in social/. There is none here: nobody is signed in, and a query for
  // ranks never ends.
  static void TrophyInitialise() {}
  static void TrophyTerminate() {}
  static void TrophyUnlock(int /*trophyId*/) {}
  static bool TrophyIsUnlock(int /*trophyId*/) { return false; }
  static void AuthenticateNativeUser() {}
  static bool IsAuthenticateNativeUser() { return false; }
  static std::optional<std::string> GetAuthenticateNativeUserName() { return std::nullopt; }
  static Ref<Image> GetAuthenticateNativeUserImage() { return nullptr; }
  static void ShowScores() {}
  static void SendScore(const std::string& /*scoreID*/, std::int64_t /*score*/) {}
  static void StartRankingLoad(const std::string& /*scoreIDs*/) {}
  static int IsEndRankingLoad() { return -1; }
  static std::string GetResultRankingLoad() { return {}; }
  static void AchievementShow() {}
  static void AchievementSend(const std::string& /*achievementID*/, int /*progress*/) {}
  static void AchievementLoad() {}
  static void AchievementResetAll();

  // Operations for other platforms; fixed results here.
  static constexpr std::string_view REGION_NAMES[] = {"jp", "us", "eu", "asia", "hk", "ko", "tw"};
  static int GetRegionIndex() { return 0; }
  static std::string GetRegionName() { return std::string(REGION_NAMES[GetRegionIndex()]); }
  static std::array<std::string, 2> GetLanguageCode(bool /*reCheck*/) { return {"ja", "JP"}; }
  static std::string GetPF();
  static std::optional<std::string> GetPFUID();
  static float Get_iOSVersionF() { return 0; }
  static std::string Get_iOSVersionS() { return "Unknown"; }
  static int IsPB() { return 0; }
  static bool IsWeakDrawDevice(const std::vector<std::string>& /*models*/ = {}) { return false; }
  static bool IsOfferWallRestricted() { return false; }
  static bool CheckNgWord(const std::string& /*text*/) { return false; }
  static std::int64_t GetServerResponseTime() { return 0; }
  static void QuestionDialog_PushNotify() {}
  static bool CheckNotification() { return true; }
  static void StartNotificationEnableDialog() {}
  static void jumpNotificationSettings() {}
  static std::optional<std::string> GetInstallReferrer(const std::string& /*key*/) { return std::nullopt; }
  static void Share(const std::string& /*text*/, const std::string& /*url*/, const std::string& /*textureUrl*/) {}
  static void startInputPanel(const std::string& /*title*/, const std::string& /*text*/, int /*maxLength*/) {}
  static bool isEndInputPanel() { return true; }
  static std::optional<std::string> getResultInputPanel() { return std::nullopt; }
  static void jumpStore(const std::string& /*id*/) {}
  static void JumpStore(std::int64_t /*appId*/) {}
  static void jumpStoreNuvrawerk() {}
  static void StartArcadeSplash(int /*type*/, std::uint32_t /*color1*/, std::uint32_t /*color2*/, bool /*skipEnable*/) {
  }
  static bool IsEndArcadeSplash() { return true; }
  static int CopySaveDirectory(const std::string& /*source*/, const std::string& /*target*/) { return 0; }
  static void BackupCreate() {}
  static bool BackupExists() { return false; }
  static bool BackupRestore() { return false; }
  static void iCloudLoadStart(const std::string& /*key*/) {}
  static int iCloudLoadingCount() { return 0; }
  static void iCloudLoadEnded() {}
  static void iCloudSave(const std::string& /*key*/, const Bytes& /*data*/) {}
  static void iCloudSaveAsset(const std::string& /*key*/, const std::string& /*url*/) {}
  static bool iCloudCheckUpdateSync() { return false; }

 private:
  static inline std::atomic<bool> isFepPanelOpen_ = false;
};

#include "framework/platform/NotifyManager.h"

#include <algorithm>
#include <utility>

#include "base/Regex.h"
#include "framework/app/IApplication.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/text/URLEncoder.h"
#include "framework/service/Http.h"
#include "framework/service/HttpObject.h"
#include "framework/service/NuvraBase.h"

namespace {

constexpr int LOCAL_ID = 0, PUSH_ID = 100, NO_ID = -1;
constexpr int LOCAL_LEVEL = 0, PUSH_LEVEL = 1;
/// The push token that the notification service knows.
constexpr const char* PREF_PUSH_TOKEN = "@GCM_ID";

bool IsGamePlaying() { return NuvraBase::Exists() && NuvraBase::GetInstance().IsGamePlaying(); }

std::string IdTag(int id) { return "@id " + std::to_string(id); }

std::string MultilineTags(int id, const std::string& tags) { return IdTag(id) + " @multiline on " + tags; }

std::string WithLevelTag(const std::string& tags, int level) {
  static const Regex levelTag(R"((^|\s)@level\s)");
  return levelTag.Finds(tags) ? tags : "@level " + std::to_string(level) + " " + tags;
}

Bytes MakeTokenForm(const std::string& token) {
  const auto orLanguageCode = [](const std::string& code) { return code.empty() ? Language::GetLanguageCode() : code; };
  const JLocale& locale = JLocale::GetDefault();
  const std::pair<const char*, std::string> fields[] = {
      {"fcm=", token},
      {"&adid=", Host::Get().AskOnUiThread([] { return IApplication::GetCurrentApp().GetAdvertisingId(); })},
      {"&country=", orLanguageCode(locale.GetCountry())},
      {"&pkg=", IApplication::GetPackageName()},
      {"&pid=", std::to_string(Config::PID)},
      {"&lang=", orLanguageCode(locale.GetLanguage())},
  };
  std::string form;
  for (const auto& [name, value] : fields) form += name + URLEncoder::Encode(value);
  return {form.begin(), form.end()};
}

/// The body of a thread, which logs a failure.
void SendPushToken() {
  const std::string token = NuvraPlugin::GetGCMRegistrationId().value_or("");
  if (token.empty()) return;
  HttpObject http(Http::IsRetryEnable);
  http.IsPostMark = false;
  http.Connect(Config::NUVRA_NOTIFICATION_SERVER + "notification.php", MakeTokenForm(token), false);
  const auto remember = [token] {
    PlayerPrefs::SetString(PREF_PUSH_TOKEN, token);
    PlayerPrefs::Save();
  };
  Host::Get().RunOnUiThread(remember, true);
}

}  // namespace

NotifyManager::NotifyManager()
    : values_(StringUtil::Split(PlayerPrefs::GetString(NOTIFY_DATA_PREFS), "\n", false, true, false)),
      filterLevel_(static_cast<FilterLevel>(NuvraPlugin::GetNotificationFilter())) {}

// Sending. The device and the service rely on the two "@id" tags of a text and on the missing blank before "@text".

void NotifyManager::SendString(std::int64_t delay, const std::string& text, const std::string& customField) {
  SendString(LOCAL_ID, delay, text, customField);
}

void NotifyManager::SendString(int id, std::int64_t delay, const std::string& text, const std::string& customField) {
  NuvraPlugin::SendNotification(delay, text, IdTag(id) + " " + WithLevelTag(customField, LOCAL_LEVEL));
}

void NotifyManager::SendText(std::int64_t delay, const std::string& text, const std::string& customField) {
  SendText(LOCAL_ID, delay, text, customField);
}

void NotifyManager::SendText(int id, std::int64_t delay, const std::string& text, const std::string& customField) {
  SendString(delay, text, MultilineTags(id, customField));
}

void NotifyManager::SendPushString(const std::string& friendId, const std::string& text,
                                   const std::string& customField) {
  SendPushString(PUSH_ID, friendId, text, customField);
}

void NotifyManager::SendPushString(int id, const std::string& friendId, const std::string& text,
                                   const std::string& customField) {
  const std::string message = IdTag(id) + "@text " + text + " " + WithLevelTag(customField, PUSH_LEVEL);
  NuvraBase::GetInstance().ConnectNotificationSend(friendId, message, id == NO_ID ? "" : std::to_string(id));
}

void NotifyManager::SendPushText(const std::string& friendId, const std::string& text, const std::string& customField) {
  SendPushText(PUSH_ID, friendId, text, customField);
}

void NotifyManager::SendPushText(int id, const std::string& friendId, const std::string& text,
                                 const std::string& customField) {
  SendPushString(friendId, text, MultilineTags(id, customField));
}

// Leaving and coming back

void NotifyManager::DoNotify() {
  if (!IsGamePlaying()) return;
  NuvraPlugin::CancelNotifications(false, true);
  OnNotify();
}

void NotifyManager::DoCancel() { NuvraPlugin::CancelNotifications(true, IsGamePlaying()); }

void NotifyManager::EnterBackground() {
  if (instance_) instance_->DoNotify();
  NuvraPlugin::SetNotificationBackground(true);
}

void NotifyManager::EnterForeground() {
  if (instance_) instance_->DoCancel();
  NuvraPlugin::SetNotificationBackground(false);
}

// Received values

void NotifyManager::UpdateValues() {
  try {
    const std::vector<std::string> received = NuvraPlugin::GetNotificationData();
    if (received.empty()) return;
    values_.insert(values_.end(), received.begin(), received.end());
    SaveValues();
    NuvraPlugin::RemoveNotificationData();
    OnReceiveValue();
  } catch (const Exception&) {
    Log::Info("NotifyManager", std::current_exception());
  }
}

std::optional<std::string> NotifyManager::GetValue(int index) const {
  if (index < 0 || index >= GetValuesNum()) return std::nullopt;
  return values_[index];
}

void NotifyManager::RemoveValues(const Array<int>& indices) {
  for (int index = GetValuesNum() - 1; index >= 0; --index) {
    if (std::ranges::count(indices, index) > 0) values_.erase(values_.begin() + index);
  }
  SaveValues();
}

void NotifyManager::ClearValues() {
  values_.clear();
  SaveValues();
}

void NotifyManager::SaveValues() const {
  try {
    PlayerPrefs::SetString(NOTIFY_DATA_PREFS, StringUtil::Join("\n", values_));
  } catch (const Exception&) {
    Log::Info("NotifyManager", std::current_exception());
  }
}

// Settings

void NotifyManager::SetFilterLevel(FilterLevel level) {
  filterLevel_ = level;
  NuvraPlugin::SetNotificationFilter(static_cast<int>(level));
}

void NotifyManager::RegistFcmToken() { JThread(SendPushToken).Start(); }

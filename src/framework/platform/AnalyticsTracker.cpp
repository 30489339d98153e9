#include "framework/platform/AnalyticsTracker.h"

#include <random>

#include "base/Finally.h"
#include "engine/system/Percent.h"
#include "framework/app/IApplication.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/JLocale.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/HttpObject.h"

namespace {

/// The version "1", then a line for each: the address, the failures and the time of recording, with tabs between.
const std::string ANALYTICS_KEY = "_AnalyticsTracker";
constexpr char VERSION = '1';

}  // namespace

AnalyticsTracker& AnalyticsTracker::GetInstance() {
  static AnalyticsTracker& tracker = *new AnalyticsTracker;  // its worker may outlive the program's statics
  return tracker;
}

void AnalyticsTracker::Setup() {
  if (isSetup_) return;
  isSetup_ = true;
  try {
    Load(PlayerPrefs::GetString(ANALYTICS_KEY));
  } catch (const Exception& damage) {
    Log::Info("stored page views", damage);
    return;  // what could be read is sent next time
  }
  DispatchPageView();
}

void AnalyticsTracker::Load(const std::string& text) {
  if (text.empty()) return TrackFirstStart();
  for (const std::string& line : StringUtil::Split(text.substr(1), "\n")) {
    const Array<std::string> fields = StringUtil::Split(line, "\t");
    analyticsBuffer_.push_back({fields[0], JInteger::ParseInt(fields[1]), JLong::ParseLong(fields[2])});
  }
}

void AnalyticsTracker::TrackFirstStart() {
  const std::string referrer = NuvraPlugin::GetInstallReferrer("referrer").value_or("");
  const bool isRelease = !Config::FENRO_EDITOR && !Config::DEBUG && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID;
  if (!referrer.empty()) {
    TrackPageView(false, FRAMEWORK_ID, {"referrer", referrer});
  } else if (isRelease) {
    TrackPageView(false, FRAMEWORK_ID, {"noreferrer", JLocale::GetDefault().ToString()});
  }
  Save();
}

void AnalyticsTracker::DispatchPageView() {
  if (Config::FENRO_EDITOR || IsEmpty() || sending_.exchange(true)) return;
  JThread([this] {
    const Finally end([this] { sending_ = false; });
    Send();
  }).Start();
}

void AnalyticsTracker::Send() {
  constexpr bool asksToRetry = false, hasServiceHead = false;
  while (!IsEmpty()) {
    try {
      // Only this thread changes the list now.
      HttpObject(asksToRetry).Connect(analyticsBuffer_.front().Url, {}, hasServiceHead);
    } catch (const ThreadAbortException&) {
      throw;
    } catch (const Exception&) {
      Log::Info("AnalyticsTracker", std::current_exception());
      return FinishFirst(false);
    }
    FinishFirst(true);
  }
}

void AnalyticsTracker::FinishFirst(bool sent) {
  {
    const std::lock_guard lock(lock_);
    if (sent) {
      analyticsBuffer_.erase(analyticsBuffer_.begin());
    } else {
      ++analyticsBuffer_.front().Retry;
    }
  }
  Save();
}

void AnalyticsTracker::Save() {
  if (!isSetup_) return;
  std::string text(1, VERSION);
  {
    const std::lock_guard lock(lock_);
    for (const AnalyticsData& data : analyticsBuffer_) {
      if (text.size() > 1) text += '\n';
      text += data.Url + "\t" + std::to_string(data.Retry) + "\t" + std::to_string(data.Date);
    }
  }
  const auto store = [text] {
    PlayerPrefs::SetString(ANALYTICS_KEY, text);
    PlayerPrefs::Save();
  };
  Host::Get().RunOnUiThread(store, true);
}

bool AnalyticsTracker::IsEmpty() {
  const std::lock_guard lock(lock_);
  return analyticsBuffer_.empty();
}

std::string AnalyticsTracker::Encode(std::string_view url) {
  return StringUtil::Replace(engine::PercentEncode(url), "%7E", "~");
}

std::string AnalyticsTracker::MakeClientId() {
  std::random_device source;
  std::string id = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
  for (char& digit : id) {
    if (digit == 'x') digit = "0123456789abcdef"[source() % 16];
    if (digit == 'y') digit = "89ab"[source() % 4];
  }
  return id;
}

std::string AnalyticsTracker::GetApplicationName() {
  const std::string package = IApplication::GetPackageName();
  return package.substr(package.rfind('.') + 1);
}

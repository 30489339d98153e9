#include "framework/platform/AnalyticsTracker.h"

#include "base/Finally.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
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
  } catch (const Exception&) {
    return;  // what could be read is sent next time
  }
  DispatchPageView();
}

void AnalyticsTracker::Load(const std::string& text) {
  if (text.empty()) {
    PlayerPrefs::SetString(ANALYTICS_KEY, std::string(1, VERSION));
    return;
  }
  for (const std::string& line : StringUtil::Split(text.substr(1), "\n")) {
    const Array<std::string> fields = StringUtil::Split(line, "\t");
    analyticsBuffer_.push_back({fields[0], JInteger::ParseInt(fields[1]), JLong::ParseLong(fields[2])});
  }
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
  std::string text(1, VERSION);
  {
    const std::lock_guard lock(lock_);
    ++analyticsBuffer_.front().Retry;
    if (sent) analyticsBuffer_.erase(analyticsBuffer_.begin());
    for (const AnalyticsData& data : analyticsBuffer_) {
      if (text.size() > 1) text += '\n';
      text += data.Url + "\t" + std::to_string(data.Retry) + "\t" + std::to_string(data.Date);
    }
  }
  Host::Get().RunOnUiThread(
      [text] {
        PlayerPrefs::SetString(ANALYTICS_KEY, text);
        PlayerPrefs::Save();
      },
      true);
}

bool AnalyticsTracker::IsEmpty() {
  const std::lock_guard lock(lock_);
  return analyticsBuffer_.empty();
}

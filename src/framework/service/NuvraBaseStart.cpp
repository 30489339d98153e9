// The start processes and the login.
#include <algorithm>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "base/Regex.h"
#include "framework/app/IApplication.h"
#include "framework/platform/AnalyticsTracker.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/JLocale.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/service/Http.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "framework/service/client/RetryDialog.h"
#include "framework/service/client/Wire.h"

namespace {

constexpr const char *PROCESS_LOGIN = "login", *PROCESS_APP_LIST = "applist", *PROCESS_START = "start",
                     *PROCESS_END = "end";
constexpr int LOGIN_ANSWERED = 1, LOGIN_FINISHED = 2, PERCENT_FOR_LOGIN_TASK = 25;

enum LoginLine { LINE_VERSION, LINE_TIME, LINE_USER_ID, LINE_FRIEND_ID, LINE_PACKAGE_ID, LINE_UNUSED, LINE_ARGUMENTS };

const std::string& CheckedId(const std::string& id) {
  if (!service::IsPlayerId(id)) throw FormatException("the login gave no id");
  return id;
}

/// Decimal, or hexadecimal behind "0x"; 0 for any other text.
int NumberOfArgument(const std::string& argument) {
  try {
    return argument.starts_with("0x") ? JInteger::ParseInt(argument.substr(2), 16) : JInteger::ParseInt(argument);
  } catch (const FormatException&) {
    return 0;  // no failure: arguments may be words
  }
}

void WarnOfBlockedHost(const std::string& host) {
  const bool isNumeric = Regex(R"([0-9]\.[0-9.])").Finds(host);
  if (!isNumeric && host.find("." + Config::SHARED_HOSTING_DOMAIN) == host.npos) return;
  Host::Get().ShowToast("『" + host +
                        "』は海外でブロックされる可能性があります。\n別の名前でドメインを登録しましょう。");
}

}  // namespace

// Processes

void NuvraBase::PlanStartProcesses() {
  {
    const std::lock_guard lock(lock_);
    processList_ = {
        {.Name = PROCESS_LOGIN, .Weight = 2, .TaskCount = LOGIN_FINISHED}, {PROCESS_APP_LIST}, {PROCESS_START}};
    processNow_ = prgStart_[0] = 0;
  }
  OnInit();
  const std::lock_guard lock(lock_);
  if (processList_.back().Name != PROCESS_START) processProgressOn_ = true;
  processList_.push_back({PROCESS_END});
}

void NuvraBase::AddStartProcess(const std::string& name, int taskCount, int weight) {
  const std::lock_guard lock(lock_);
  processList_.push_back({.Name = name, .Weight = weight, .TaskCount = taskCount});
}

void NuvraBase::Start() {
  if (!init_) throw InvalidOperationException("NuvraServiceが初期化されていません");
  if (start_) return;
  {
    const std::lock_guard lock(lock_);
    prgStart_ = {};
  }
  if (!OfflineMode && networkLevel_ > NETLEVEL_LOW && !WaitForNetwork()) {
    return Host::Get().RunOnUiThread([] { IApplication::GetCurrentApp().Terminate(); }, true);
  }
  if (!OfflineMode && Config::DEBUG) WarnOfBlockedHost(publicHost_);
  while (const std::optional<std::string> name = CurrentProcess()) {
    RunStartProcess(*name);
    const std::lock_guard lock(lock_);
    ++processNow_;
  }
}

bool NuvraBase::WaitForNetwork() {
  bool givesUp = false;
  service::Attempt("network check", [&] {
    for (bool again = false; !givesUp && !CheckNetwork(); again = true) {
      if (again) JThread::Sleep(service::RETRY_PAUSE_MILLIS);
      givesUp = !service::AskRetry(service::Trouble::NoNetwork);
    }
  });
  return !givesUp;
}

std::optional<std::string> NuvraBase::CurrentProcess() const {
  const std::lock_guard lock(lock_);
  return processNow_ < processList_.Length() ? std::optional(processList_[processNow_].Name) : std::nullopt;
}

void NuvraBase::RunStartProcess(const std::string& name) {
  if (name == PROCESS_LOGIN) {
    ConnectLogin(false, InsistsOnNetwork());
    SetSystemStartProgress(50);
  } else if (name == PROCESS_APP_LIST) {
    service::Attempt("app list", [this] { UpdateAppList(); });
    SetSystemStartProgress(100);
  } else if (name == PROCESS_START) {
    OnStart();
  } else if (name == PROCESS_END) {
    SetOnStartProgress(100);
    start_ = true;
    AnalyticsTracker::GetInstance().DispatchPageView();
  } else {
    OnStart(name);
  }
}

bool NuvraBase::InsistsOnNetwork() {
  return networkLevel_ >= NETLEVEL_HIGH || (networkLevel_ == NETLEVEL_MIDDLE && !CheckNetwork());
}

// Progress

void NuvraBase::SetSystemStartProgress(int progress) {
  const std::lock_guard lock(lock_);
  prgStart_[0] = std::clamp(progress, prgStart_[0], 100);
}

void NuvraBase::SetOnStartProgress(int progress) {
  const std::lock_guard lock(lock_);
  prgStart_[1] = std::clamp(progress, prgStart_[1], 100);
}

int NuvraBase::GetStartProgress() const {
  const std::lock_guard lock(lock_);
  if (!processProgressOn_) return (prgStart_[0] + prgStart_[1]) / 2;
  int total = 0, done = 0;
  for (int index = 0; index < processList_.Length(); ++index) {
    const StartProcess& process = processList_[index];
    total += process.Weight;
    if (index < processNow_) done += process.Weight;
    if (index == processNow_) done += Div(process.Weight * process.TaskIndex, process.TaskCount);
  }
  return Div(done * 100, total);
}

void NuvraBase::ReportLoginTask(int task) {
  SetSystemStartProgress(task * PERCENT_FOR_LOGIN_TASK);
  const std::lock_guard lock(lock_);
  if (processNow_ >= processList_.Length() || processList_[processNow_].Name != PROCESS_LOGIN) return;
  processList_[processNow_].TaskIndex = task;
}

// Login

bool NuvraBase::ConnectLogin(bool enforce, bool retry) {
  const bool wasLoggedIn = login_;
  {
    // One at a time: two first logins would make two players.
    const std::lock_guard lock(loginLock_);
    if (login_ && !wasLoggedIn) return true;
    if (!OfflineMode && !RequestLogin(enforce, retry)) return false;
    if (accountType_ == ACCOUNT_UNKNOWN) accountType_ = IsDebugMode() ? ACCOUNT_DEVELOP : ACCOUNT_PUBLIC;
    Save();
    login_ = true;
  }
  if (!OfflineMode) Connected("", std::nullopt, false);
  ReportLoginTask(LOGIN_FINISHED);
  return true;
}

bool NuvraBase::RequestLogin(bool enforce, bool retry) {
  const bool retriedBefore = Http::IsRetryEnable;
  if (retry) Http::IsRetryEnable = true;
  const Finally restore([retriedBefore] { Http::IsRetryEnable = retriedBefore; });
  std::optional<Array<std::string>> lines;
  try {
    lines = CgiLogin(GetUserId(), JLocale::GetDefault().GetCountry(), IApplication::GetPackageName(), "0");
  } catch (const ThreadAbortException&) {
    throw;
  } catch (const Exception& failure) {
    if (enforce || InsistsOnNetwork()) throw;
    Log::Info("login", failure);
    return false;
  }
  ReportLoginTask(LOGIN_ANSWERED);
  if (lines) TakeLoginAnswer(*lines);
  return true;
}

std::optional<Array<std::string>> NuvraBase::CgiLogin(const std::string& userId, const std::string& country,
                                                      const std::string& package, const std::string& r) {
  if (OfflineMode) return std::nullopt;
  std::string cgi = "login.php" + MakeQuery("userid", userId) + MakeQuery("c", country) + MakeQuery("pkg", package) +
                    MakeQuery("r", r);
  std::optional<Bytes> send;
  OnPreConnection(cgi, send);
  const Bytes answer = HttpConnect(MakeUrl(cgi, send), send, true);
  OnPostConnection(cgi, send, answer);
  return StringUtil::Split(JString::New(answer), "\n");
}

void NuvraBase::TakeLoginAnswer(const Array<std::string>& lines) {
  // All is read before anything is taken: half an id would be another player's.
  if (lines.Length() <= LINE_PACKAGE_ID) throw FormatException("the login's answer is cut off");
  const int version = JInteger::ParseInt(lines[LINE_VERSION]), packageId = JInteger::ParseInt(lines[LINE_PACKAGE_ID]);
  const std::int64_t time = service::ParseTime(lines[LINE_TIME]);
  const std::string &userId = CheckedId(lines[LINE_USER_ID]), &friendId = CheckedId(lines[LINE_FRIEND_ID]);

  latestVersion_ = version;
  userId_ = userId;
  friendId_ = friendId;
  pkgId_ = packageId;
  ClockTime::SetTime(time, CLOCK_PRECISION);
  if (lines.Length() <= LINE_ARGUMENTS) return;
  const std::lock_guard lock(lock_);
  arguments_ = StringUtil::Split(lines[LINE_ARGUMENTS], ",");
  argumentsInt_.clear();
  std::ranges::transform(arguments_, std::back_inserter(argumentsInt_), NumberOfArgument);
}

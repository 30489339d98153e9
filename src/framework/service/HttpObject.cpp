#include "framework/service/HttpObject.h"

#include <algorithm>
#include <utility>

#include "base/Finally.h"
#include "framework/io/codecs/Keys.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/runtime/time/JCalendar.h"
#include "framework/service/BackgroundRequest.h"
#include "framework/service/Http.h"
#include "framework/service/client/RetryDialog.h"
#include "framework/service/client/Wire.h"

namespace {

constexpr int POLL_MILLIS = 10;
/// "OK" or another status, and a separator.
constexpr int STATUS_SIZE = 2, HEAD_SIZE = 3;
/// Stands for a user id that nobody has filled in: such an address is never asked for.
constexpr std::string_view CARRIER_PLACEHOLDER = "NULLGWDOCOMO";
/// The service has no scores any more: nobody asks it for them.
constexpr std::string_view SCORE_PAGE = "get_score.php", NO_SCORES = "OK\n0,0";

engine::HttpRequest MakeRequest(const std::string& url, const std::optional<Bytes>& send, bool marked) {
  engine::HttpRequest request{.url = Http::GetHttpsUrl(url), .timeoutMillis = HttpObject::TimeoutMillis};
  if (!send) return request;
  request.post = true;
  request.headers = {{"Content-Type", "application/x-www-form-urlencoded"}};
  request.body = *send;
  if (marked) std::ranges::copy(Keys::Get("body-mark"), std::back_inserter(request.body));
  return request;
}

}  // namespace

Bytes HttpObject::Connect(const std::string& url, const std::optional<Bytes>& send, bool check) {
  return Connect(url, send, check, false).front();
}

std::vector<Bytes> HttpObject::Connect(const std::string& url, const std::optional<Bytes>& send, bool check,
                                       bool split) {
  for (bool again = false;; again = true) {
    try {
      return ConnectOnce(url, send, check, split);
    } catch (const ThreadAbortException&) {
      throw;
    } catch (const Exception&) {
      if (!askRetry_) throw;
      if (again) JThread::Sleep(service::RETRY_PAUSE_MILLIS);
      if (!service::AskRetry(service::Trouble::NoAnswer)) throw;
    }
  }
}

std::vector<Bytes> HttpObject::ConnectOnce(const std::string& url, const std::optional<Bytes>& send, bool check,
                                           bool split) {
  askRetry_ = false;
  if (url.find(SCORE_PAGE) != url.npos) return {Bytes(NO_SCORES.begin(), NO_SCORES.end())};
  SetError({});
  interrupted_ = false;
  const std::string address = url + (url.find('?') == url.npos ? "?" : "&") + GetTimeStampParam();
  if (Config::TRACE_URL) Log::Println("[URL] " + address);
  try {
    const Bytes answer = Receive(address, send);
    return service::PartsOf(check ? Accept(answer) : answer, split);
  } catch (...) {
    Error error = GetError();
    error.url = address;
    if (error.code == Http::HTTP_OK) error.code = Http::HTTP_NG;
    SetError(error);
    throw;
  }
}

std::string HttpObject::GetTimeStampParam() {
  JCalendar now;
  now.SetTimeInMillis(ClockTime::GetTime());
  return now.GetString("_ts=[YYYY][MM][DD][HH][mm][ss]");
}

Bytes HttpObject::Receive(const std::string& url, const std::optional<Bytes>& send) {
  if (!Config::INTERNET) {
    throw IOException("インターネット通信は無効です！。Config.INTERNETを確認してください。");
  }
  if (url.find(CARRIER_PLACEHOLDER) != url.npos) throw IOException("address with a placeholder");
  isConnect_ = true;
  const Finally end([this] { isConnect_ = false; });
  const BackgroundRequest request(MakeRequest(url, send, IsPostMark && Config::POST_MARK));
  while (!request.IsFinished() && !interrupted_) JThread::Sleep(POLL_MILLIS);

  if (interrupted_) throw ThreadInterruptedException("interrupted");
  if (request.Succeeded()) return request.Response().body;
  askRetry_ = IsRetryEnable;
  throw IOException(request.Failure());
}

Bytes HttpObject::Accept(const Bytes& answer) {
  if (answer.Length() < STATUS_SIZE) throw IOException("response " + std::to_string(answer.Length()) + " bytes");
  if (std::optional<Bytes> payload = service::PayloadOf(answer)) return *std::move(payload);
  const Error refusal = ReadRefusal(answer);
  Log::Println("Http\t\t[error]" + std::to_string(refusal.code) + ":" + refusal.text);
  SetError(refusal);
  throw NuvraException("http error", refusal.text);
}

/// A line with the code, and one for the player in which "|" breaks lines. An answer without a code is itself the text,
/// unless it is the web page of another server.
HttpObject::Error HttpObject::ReadRefusal(const Bytes& answer) {
  constexpr int longestText = 200;
  const std::string whole = JString::New(answer);
  const bool isPage = StringUtil::Trim(whole).starts_with('<') || StringEx::Length(whole) > longestText;
  const std::string rest = JString::New(std::span(answer).subspan(std::min(HEAD_SIZE, answer.Length())));
  const Array<std::string> lines = StringUtil::Split(rest + "\n", "\n");
  try {
    return {JInteger::ParseInt(lines[0]), StringUtil::Replace(lines[1], "|", "\n"), whole, ""};
  } catch (const FormatException&) {
    std::string text = isPage ? "" : rest;
    std::ranges::replace(text, '<', '(');
    std::ranges::replace(text, '>', ')');
    std::ranges::replace(text, '\n', ' ');
    return {Http::HTTP_NG, text, whole, ""};
  }
}

void HttpObject::Interrupt() {
  const std::lock_guard lock(lock_);
  error_.url.clear();
  error_.code = Http::HTTP_NG;
  interrupted_ = true;
}

HttpObject::Error HttpObject::GetError() const {
  const std::lock_guard lock(lock_);
  return error_;
}

void HttpObject::SetError(Error error) {
  const std::lock_guard lock(lock_);
  error_ = std::move(error);
}

std::string HttpObject::GetErrorText() const {
  const std::string text = GetError().text;
  if (!text.empty()) return text;
  return Language::Japanese() ? Language::TranslateText("通信を許可し電波状況<br>を確認して下さい", true)
                              : "Make sure to allow connection to network and<br>check your signal quality.";
}

int HttpObject::PopErrorCode() {
  const std::lock_guard lock(lock_);
  return std::exchange(error_.code, Http::HTTP_OK);
}

std::string HttpObject::PopErrorText() {
  const std::string text = GetErrorText();
  const std::lock_guard lock(lock_);
  error_.text.clear();
  return text;
}

std::string HttpObject::PopErrorUrl() {
  const std::lock_guard lock(lock_);
  return std::exchange(error_.url, {});
}

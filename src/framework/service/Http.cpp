/*
 * Sends requests on the calling thread and remembers the last HttpObject of recent threads, so
 * that errors can be asked for after Connect has returned. Begin puts the caller's entry first
 * with a new HttpObject, and End marks it idle. The error getters go through AskLast to the object
 * that Current picks. One lock guards the list but is not held during the request, which lets
 * Interrupt reach it from another thread.
 */
#include "framework/service/Http.h"

#include <algorithm>
#include <functional>
#include <list>
#include <mutex>

#include "base/Finally.h"
#include "base/Ref.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/HttpObject.h"

namespace {

/// The last request of a thread.
struct HttpThread {
  JThread thread;
  Ref<HttpObject> http;
  bool connect = false;  // it runs
};

/// The threads that have sent something, the last one first.
class HttpThreads {
 public:
  static HttpThreads& Get() {
    static HttpThreads& threads = *new HttpThreads;  // workers may outlive the program's statics
    return threads;
  }

  Ref<HttpObject> Begin() {
    const std::lock_guard lock(lock_);
    MoveToFront();
    // Each request gets a new object, so what this thread could ask about its previous request is
    // gone from here on.
    threads_.front().http = New<HttpObject>(Http::IsRetryEnable);
    threads_.front().connect = true;
    return threads_.front().http;
  }

  void End() {
    const std::lock_guard lock(lock_);
    MoveToFront();
    threads_.front().connect = false;
  }

  /// Null when nobody has sent anything.
  Ref<HttpObject> Current() {
    const std::lock_guard lock(lock_);
    // The caller's own request goes first, then the most recent idle one, then the first entry
    // even if it runs. A thread that never sent anything can thus ask about a request that a
    // worker has finished.
    auto found = FindMine();
    if (found == threads_.end()) found = std::ranges::find(threads_, false, &HttpThread::connect);
    if (found == threads_.end()) found = threads_.begin();
    // The Ref keeps the object alive after the lock is released, even if its thread begins another
    // request.
    return found == threads_.end() ? nullptr : found->http;
  }

  void Interrupt() {
    const std::lock_guard lock(lock_);
    for (const HttpThread& thread : threads_) {
      // A running entry has an object, since Begin sets both under the lock.
      if (thread.connect) thread.http->Interrupt();
    }
  }

 private:
  static constexpr std::size_t MOST_THREADS = 20;

  std::list<HttpThread>::iterator FindMine() {
    return std::ranges::find_if(threads_, [](const HttpThread& each) { return JThread::IsCurrentThread(each.thread); });
  }

  void MoveToFront() {
    if (const auto mine = FindMine(); mine != threads_.end()) {
      threads_.splice(threads_.begin(), threads_, mine);
      return;
    }
    threads_.push_front({JThread::CurrentThread(), nullptr});
    if (threads_.size() <= MOST_THREADS) return;
    // The search runs from the back, so the idle thread that has been unused longest goes. It
    // stops before the front, the caller's new entry, which is not marked as running yet. If all
    // others run, none is removed and the list grows past the limit.
    const auto idle =
        std::find_if(threads_.rbegin(), std::prev(threads_.rend()), [](const auto& t) { return !t.connect; });
    // base() points one element behind the one found, hence the step back.
    if (idle != std::prev(threads_.rend())) threads_.erase(std::prev(idle.base()));
  }

  std::mutex lock_;
  std::list<HttpThread> threads_;
};

/// 0 or the empty text when nothing was ever sent.
template <class Question>
auto AskLast(Question question) {
  const Ref<HttpObject> http = HttpThreads::Get().Current();
  return http ? std::invoke(question, *http) : std::invoke_result_t<Question, HttpObject&>();
}

}  // namespace

Bytes Http::Connect(const std::string& url, const std::optional<Bytes>& send, bool check) {
  return Connect(url, send, check, false).front();
}

std::vector<Bytes> Http::Connect(const std::string& url, const std::optional<Bytes>& send, bool check, bool split) {
  if (Config::DEBUG && Host::Get().CheckUiThread()) {
    Host::Get().ShowToast("UIスレッドで通信が行われました。\niOS版ではフリーズします。\n" + url);
  }
  const Ref<HttpObject> http = HttpThreads::Get().Begin();
  // Runs when an exception leaves Connect too. Otherwise the entry would count as running and
  // could not be dropped from the list.
  const Finally end([] { HttpThreads::Get().End(); });
  return http->Connect(url, send, check, split);
}

void Http::Interrupt() { HttpThreads::Get().Interrupt(); }

int Http::GetErrorCode() { return AskLast(&HttpObject::GetErrorCode); }
std::string Http::GetErrorText() { return AskLast(&HttpObject::GetErrorText); }
std::string Http::GetErrorText2() { return AskLast(&HttpObject::GetErrorText2); }
std::string Http::GetErrorUrl() { return AskLast(&HttpObject::GetErrorUrl); }
int Http::PopErrorCode() { return AskLast(&HttpObject::PopErrorCode); }
std::string Http::PopErrorText() { return AskLast(&HttpObject::PopErrorText); }
std::string Http::PopErrorUrl() { return AskLast(&HttpObject::PopErrorUrl); }

std::string Http::GetHttpsUrl(std::string url) {
  if (!Config::HTTPS) return url;
  // The pairs apply in order, each to the result of the one before.
  for (const auto& [oldHost, newHost] : HTTP_TO_HTTPS) url = StringUtil::Replace(url, oldHost, newHost);
  return StringUtil::Replace(url, "http://", "https://");
}

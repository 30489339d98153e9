/*
 * Runs a client against a scripted service: a local transport records the requests and returns
 * planned answers, so the tests need no network. The fixture installs this transport and makes one
 * client the current instance, both process-wide, and takes them out when it ends. A test usually
 * logs in, plans answers by script name, calls the client and reads the recorded requests. Work
 * for another thread goes through RunWorker, which keeps the frames running.
 */
#pragma once

#include <deque>

#include "base/Finally.h"
#include "engine/system/Clock.h"
#include "framework/app/ApplicationTest.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/service/Http.h"
#include "framework/service/LocalTransport.h"
#include "framework/service/NuvraBase.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using namespace std::string_literals;

inline Bytes ToBytes(std::string_view text) { return {text.begin(), text.end()}; }
inline std::string ToText(const Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

/// Big-endian int32.
inline std::string Ints(std::initializer_list<int> values) {
  ByteArrayOutputStream stream;
  for (const int value : values) StreamUtil::WriteInt(stream, value);
  return ToText(stream.Data());
}
// Length first, then the bytes: Block("x") is 00 00 00 01 followed by x.
inline std::string Block(const std::string& bytes) { return Ints({static_cast<int>(bytes.size())}) + bytes; }

/// Writes down what is asked and gives the answers that a test has planned.
class ScriptedService : public LocalTransport {
 public:
  static constexpr const char* DROPPED = "(the connection breaks)";
  static constexpr const char* LOGIN_ANSWER = "OK\n251\n1735700400000\n12\n7\n3";

  struct Request {
    std::string method, url, script, query, body;  // the query is the plain one
  };

  Reply Handle(std::string_view method, const std::string& url, const Bytes& body) override {
    const std::string readable = NuvraBase::DecodeUrl(url), path = readable.substr(0, readable.find('?'));
    const std::string script = path.substr(path.rfind('/') + 1);
    // Recorded before the hook runs, so requests stay in the order of arrival even if the hook
    // sends more. Without a ? the sum npos + 1 is 0 and the query is the whole address.
    requests.push_back({std::string(method), url, script, readable.substr(readable.find('?') + 1), ToText(body)});
    // The hook is emptied before it is called: a request it makes does not run it again, and it
    // can install a successor. The answer is chosen afterwards, so the hook can still plan it.
    if (meanwhile) std::exchange(meanwhile, nullptr)();
    std::string answer = script == "login.php" ? LOGIN_ANSWER : "OK\n";
    if (std::deque<std::string>& planned = answers[script]; !planned.empty()) {
      answer = planned.front();
      planned.pop_front();
    }
    // A planned DROPPED becomes status 0, whatever status holds.
    return {answer == DROPPED ? 0 : status, ToBytes(answer)};
  }

  /// Forgets the requests.
  std::vector<std::string> TakeScripts() {
    std::vector<std::string> scripts;
    for (const Request& request : std::exchange(requests, {})) scripts.push_back(request.script);
    return scripts;
  }

  std::map<std::string, std::deque<std::string>> answers;  // by script; a plain "OK" when none is left
  std::function<void()> meanwhile;                         // runs once, while the next request waits for its answer
  int status = 200;
  std::vector<Request> requests;
};

/// A game's client with one byte of its own in the system save.
struct GameClient : NuvraBase {
  using NuvraBase::accessCounter_, NuvraBase::userCounter_, NuvraBase::connectTaskList_, NuvraBase::host_;
  using NuvraBase::instance_, NuvraBase::lastCoinTime_;

  void Begin(const Bytes& data = {}, int level = NETLEVEL_HIGH) {
    Init(251, "dev.invalid", "http://pub.invalid/", data, level);
  }
  void Save() override {
    if (saveFails) throw IOException("disk full");
    saved = Write();
  }
  void SaveAll() override {}
  void OnInit() override {
    if (ownWeight > 0) AddStartProcess("own", 1, ownWeight);
  }
  void OnLoad(InputStream& stream) override { own = StreamUtil::ReadByte(stream); }
  void OnWrite(OutputStream& stream) override { StreamUtil::WriteByte(stream, own); }
  Array<Bytes> OtherRecords() override { return mirrors; }
  bool CheckNetwork() override { return hasNetwork; }

  Bytes saved;
  Array<Bytes> mirrors;
  int own = 0, ownWeight = 0;
  bool saveFails = false, hasNetwork = true;
};

/// Product 99, "a.b", with its client and a scripted service.
class ServiceTest : public ApplicationTest {
 protected:
  ServiceTest() {
    options_.packageName = "a.b";
    module_.configuration.insert(module_.configuration.end(), {{"PID", 99}, {"HTTPS", true}, {"APPLI_VERSION", 251}});
    player_.emplace(options_, Factory());
    LocalTransport::Install(service_);
    GameClient::instance_ = &client_;
    GameClient::lastCoinTime_ = 0;
    ClockTime::SetTime(options_.startMillis, 10);
  }
  ~ServiceTest() override {
    // The player goes while its client and transport are still installed. The settings below are
    // static and would otherwise reach the next test.
    player_.reset();
    GameClient::instance_ = nullptr;
    LocalTransport::Install(nullptr);
    NuvraBase::SetOfflineMode(false);
    Config::DEBUG = Config::HTTPS = false;
  }

  /// As user 12 and friend 7, with nothing left to send.
  void LogIn() {
    client_.Begin();
    client_.ConnectLogin(true, false);
    // The login also sends counters; both requests are dropped here so that a test sees its own
    // alone.
    service_->requests.clear();
  }

  /// Runs frames until a worker has done its work.
  void RunWorker(std::function<void()> work) {
    // The calling thread has to go on stepping, since the worker may wait for the UI thread;
    // joining it here could hang. Finally sets the flag even when the work throws, or the loop
    // would not end.
    std::atomic<bool> finished = false;
    JThread([&] {
      const Finally end([&] { finished = true; });
      EXPECT_NO_THROW(work());
    }).Start();
    while (!finished) player_->Step();
  }

  // Without requests the index wraps around and at() throws instead of reading outside the vector.
  const ScriptedService::Request& Last() const { return service_->requests.at(service_->requests.size() - 1); }
  static void Pass(std::int64_t millis) { ClockTime::SetTime(ClockTime::GetTime() + millis, 10); }

  const Ref<ScriptedService> service_ = New<ScriptedService>();
  std::map<std::string, std::deque<std::string>>& answers_ = service_->answers;
  GameClient client_;
  std::optional<engine::Player> player_;
};

inline std::vector<std::string> Texts(const AccessCounters& counters) {
  std::vector<std::string> texts;
  for (const AccessCount& counter : counters.Get()) texts.push_back(counter.ToString());
  return texts;
}

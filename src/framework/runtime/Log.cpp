/*
 * Writes texts and failures to the console, passes errors on to one listener, and keeps a lasting
 * log in the preferences as well as the records of what is drawn. Error with a text goes through
 * Info and then tells the listener, while the forms that take a failure alone print just that.
 * Write, Read and Delete hand their access to the preferences to the UI thread. Listener and
 * watcher are atomic pointers, but the drawing records have no lock.
 */
#include "framework/runtime/Log.h"

#include <atomic>

#include "engine/system/Console.h"
#include "engine/system/Preferences.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"

bool Log::IsLoggingDrawCall = false, Log::IsLoggingMesh = false;

namespace {

std::atomic<LogListener*> listener = nullptr;
std::atomic<Log::FailureWatcher> failureWatcher = nullptr;
std::map<std::string, int> drawCallLog;
std::vector<Log::MeshLog> meshLog;

void PrintFailure(const Throwable& failure) {
  if (!failure) return;
  engine::Console::Error(failure.TextWithPlace());
  // The pointer is loaded once into a local, so clearing it on another thread between the test and
  // the call can't lead to a call through null. Error treats the listener in the same way.
  if (const Log::FailureWatcher watcher = failureWatcher) watcher(failure);
}

void CutEnd(std::string& name, std::string_view end) {
  if (name.ends_with(end)) name.resize(name.size() - end.size());
}

}  // namespace

void Log::Print(std::string_view text) {
  if (Config::PRINT) engine::Console::Line(text);
}

std::string Log::Info(const std::optional<std::string>& text, const Throwable& failure) {
  const auto line = GetThrowableLog(text, failure);
  if (line) Print(*line);
  PrintFailure(failure);
  return line.value_or("");
}

std::string Log::Info(const Throwable& failure) {
  PrintFailure(failure);
  return {};
}

std::string Log::Error(const std::optional<std::string>& text, const Throwable& failure) {
  const std::string line = Info(text, failure);
  if (LogListener* receiver = listener) receiver->OnRecvLog(GetThrowableLog(text, failure));
  return line;
}

std::string Log::Error(const Throwable& failure) {
  PrintFailure(failure);
  if (LogListener* receiver = listener) receiver->OnRecvLog(failure.Text());
  return {};
}

void Log::SetListener(LogListener* receiver) { listener = receiver; }

void Log::SetFailureWatcher(FailureWatcher watcher) { failureWatcher = watcher; }

std::string Log::GetThrowableName(const Throwable& failure) {
  std::string name = failure.TypeName();
  // Without a qualifier the search gives npos, and npos + 1 wraps to 0, so nothing is erased.
  // "base::IOException" becomes "IOException" here and "IO" after the cuts.
  name.erase(0, name.find_last_of(".:") + 1);
  CutEnd(name, "Exception");
  CutEnd(name, "Error");
  return name;
}

std::optional<std::string> Log::GetThrowableLog(const std::optional<std::string>& text, const Throwable& failure) {
  if (!failure) return text;
  // An IOException with the text "open" gives "IO:open", without a text just "IO".
  return text ? GetThrowableName(failure) + ":" + *text : GetThrowableName(failure);
}

void Log::Write(const std::string& text) {
  const auto append = [text] {
    // Reading, appending and storing happen in one step on the UI thread, so that two threads
    // writing at once don't lose each other's text.
    std::string log = engine::Preferences::GetString(PREF_LOG) + text;
    if (!text.ends_with('\n')) log += '\n';
    engine::Preferences::SetString(PREF_LOG, log);
    engine::Preferences::Save();
  };
  Host::Get().RunOnUiThread(append, true);
  Info(text);
}

std::string Log::Read() {
  return Host::Get().AskOnUiThread([] { return engine::Preferences::GetString(PREF_LOG); });
}

void Log::Delete() {
  const auto remove = [] {
    engine::Preferences::Remove(PREF_LOG);
    engine::Preferences::Save();
  };
  Host::Get().RunOnUiThread(remove, true);
}

void Log::StartLogDrawCall() {
  drawCallLog.clear();
  IsLoggingDrawCall = true;
}

// A new name starts from the 0 that the map inserts: adding 3 and then 2 gives 5.
void Log::AddLogDrawCall(const std::string& name, int count) { drawCallLog[name] += count; }

const std::map<std::string, int>& Log::EndLogDrawCall() {
  IsLoggingDrawCall = false;
  return drawCallLog;
}

void Log::StartLogMesh() {
  meshLog.clear();
  IsLoggingMesh = true;
}

void Log::AddLogMesh(MeshLog entry) { meshLog.push_back(std::move(entry)); }

const std::vector<Log::MeshLog>& Log::EndLogMesh() {
  IsLoggingMesh = false;
  return meshLog;
}

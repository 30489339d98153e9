/*
 * Runs saves on a worker thread, one at a time. Start leaves its request under mutex_ and launches
 * a worker only when none runs; otherwise redo_ tells the running one to break off and loop with
 * the newest request. A save goes from begin_ and preSave through the snapshot to bytes, postSave
 * and end_. cancel_ and redo_ are atomics, so the snapshot can poll them through IsBreak without
 * the mutex.
 */
#include "framework/io/saves/BackgroundSave.h"

#include <algorithm>
#include <utility>

#include "base/Finally.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"

namespace {

/// Doesn't wait for the UI thread, which may wait for the worker.
void ShowToast(const std::string& text) {
  Host::Get().RunOnUiThread([text] { Host::Get().ShowToast(text); }, false);
}

std::string Report(const AutoSaveLogData& log, std::int64_t packMillis, std::int64_t totalMillis) {
  using std::to_string;
  // Misses in bins 3 and 7 give "miss : 3,7" on a line of its own; without misses the line is left
  // out.
  std::string missed;
  for (const auto& [id, misses] : log.Bins) {
    if (misses > 0) missed += (missed.empty() ? "\nmiss : " : ",") + to_string(id);
  }
  std::string text = "try : " + to_string(log.TryCount) + "\npack : " + to_string(packMillis) +
                     " ms\ntotal : " + to_string(totalMillis) + " ms" + missed;
  if (log.LockTotalTime > 0)
    text += "\nlock : " + to_string(log.LockTime) + " / " + to_string(log.LockTotalTime) + " ms";
  return text;
}

}  // namespace

BackgroundSave::BackgroundSave(RecorderLock& lock, std::function<void()> begin, std::function<void()> end)
    : lock_(lock), begin_(std::move(begin)), end_(std::move(end)) {}

void BackgroundSave::Start(const PropertyBase& tree, const SaveSteps& steps, bool log) {
  // Asked before locking, so that mutex_ isn't held during a call to the host.
  std::vector<const void*> forms = Host::Get().ActiveForms();
  const std::lock_guard lock(mutex_);
  forms_ = std::move(forms);
  request_ = {&tree, steps, log};
  // The worker tests redo_ and clears running_ under this same mutex, so a request can't slip in
  // between and be lost.
  redo_ = running_;
  if (!running_) JThread([this] { AutoSaveRun(); }).Start();
  running_ = true;
}

void BackgroundSave::Cancel() {
  cancel_ = true;
  try {
    Host::Get().Wait([this] { return !IsRunning(); }, 1, 0);
  } catch (const ThreadAbortException&) {
    // The program is ending; the worker aborts at its next sleep.
    std::unique_lock lock(mutex_);
    ended_.wait(lock, [this] { return !running_; });
  }
  // Reset only after the worker has ended; earlier, it could miss the cancellation and go on.
  cancel_ = false;
}

bool BackgroundSave::IsRunning() const {
  const std::lock_guard lock(mutex_);
  return running_;
}

void BackgroundSave::AutoSaveRun() {
  std::unique_lock lock(mutex_);
  do {
    // A copy, because Start may replace request_ while the save runs unlocked.
    const Request request = request_;
    redo_ = false;
    lock.unlock();
    TrySave(request);
    lock.lock();
  } while (redo_ && !cancel_);
  redo_ = running_ = false;
  ended_.notify_all();
}

void BackgroundSave::TrySave(const Request& request) {
  try {
    Save(request);
  } catch (const ThreadAbortException&) {
    // The program ends.
  } catch (...) {
    Log::Info(std::current_exception());
    if (request.log) ShowToast(CurrentExceptionText());
  }
}

void BackgroundSave::Save(const Request& request) {
  const std::int64_t start = JSystem::CurrentTimeMillis();
  copying_ = true;
  // Covers early returns and exceptions. A normal save clears the flag sooner, before storing, so
  // IsSaving is already false while the bytes are handed over.
  const Finally copied([this] { copying_ = false; });
  begin_();
  request.steps.preSave();
  SaveSnapshot snapshot(*request.tree, request.steps, lock_, *this);
  const std::optional<Property> save = snapshot.MakeSaveData();
  // The last point at which a cancel or a newer request stops the save; after it the bytes are
  // stored.
  if (!save || !CheckSaveForm() || IsBreak()) return;

  const std::int64_t packed = JSystem::CurrentTimeMillis();
  copying_ = false;
  request.steps.postSave(save->ToByteArray());
  end_();
  if (request.log && !IsBreak()) {
    ShowToast(Report(snapshot.GetLog(), packed - start, JSystem::CurrentTimeMillis() - start));
  }
}

bool BackgroundSave::CheckSaveForm() const {
  const void* const top = Host::Get().TopForm();
  const std::lock_guard lock(mutex_);
  return std::ranges::count(forms_, top) > 0;
}

void BackgroundSave::WaitSaveForm() const {
  // A new Start doesn't end this wait but replaces forms_, so the next round checks against the
  // new forms.
  while (!cancel_ && !CheckSaveForm()) {
    if (Host::Get().FormCount() < 2) throw InvalidOperationException("serialize failure (changed form)");
    JThread::Sleep(100);
  }
}

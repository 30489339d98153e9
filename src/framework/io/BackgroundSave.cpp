/*
 * Runs saves on a single worker thread that is started on demand and ends when no request is left.
 * Start stores the request, and Run takes a copy of it and passes it through TrySave to Save,
 * which has the UI thread make the copy of the tree and then serializes it on the worker. A Start
 * during a save sets redo_, which breaks off the running save at its next check and makes Run
 * begin again with the newer request.
 */
#include "framework/io/BackgroundSave.h"

#include <algorithm>
#include <utility>

#include "base/Finally.h"
#include "base/Ref.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"

namespace {

template <class... Arguments>
void Call(const std::function<void(Arguments...)>& step, const std::type_identity_t<Arguments>&... arguments) {
  if (step) step(arguments...);
}

BackgroundSave::Bins PackBins(const PropertyBase& tree, const BackgroundSave::Steps& steps) {
  BackgroundSave::Bins packed = tree.bins;
  for (int id = 0; id < packed.Length(); ++id) packed[id] = steps.pack(id);
  Call(steps.postPack, packed);
  return packed;
}

bool IsOnTop(const std::vector<const void*>& forms) { return std::ranges::count(forms, Host::Get().TopForm()) > 0; }

/// Doesn't wait for the UI thread, which may wait for the worker.
void ShowToast(const std::string& text) {
  Host::Get().RunOnUiThread([text] { Host::Get().ShowToast(text); }, false);
}

}  // namespace

BackgroundSave::BackgroundSave(std::function<void()> begin, std::function<void()> end)
    : begin_(std::move(begin)), end_(std::move(end)) {}

void BackgroundSave::SaveNow(PropertyBase& tree, const Steps& steps) {
  Call(steps.preSave);
  Call(steps.prePack);
  // PackBins finishes before the exchange touches the tree, so a failing pack leaves the bins as
  // they were. Afterwards putBack restores them even when postSave throws.
  Bins kept = std::exchange(tree.bins, PackBins(tree, steps));
  const Finally putBack([&] { tree.bins = std::move(kept); });
  steps.postSave(tree.ToByteArray());
}

void BackgroundSave::Start(const PropertyBase& tree, const Steps& steps, bool log) {
  std::lock_guard lock(mutex_);
  request_ = {&tree, steps, log, Host::Get().ActiveForms()};
  // Decided under the lock together with running_: either the worker still sees redo_ before it
  // ends, or it has ended and a new one is started.
  redo_ = running_;
  if (!running_) JThread([this] { Run(); }).Start();
  running_ = true;
}

void BackgroundSave::Cancel() {
  cancel_ = true;
  try {
    Host::Get().Wait([this] { return !IsRunning(); }, 1, 0);
  } catch (const ThreadAbortException&) {
    // The program ends, and the worker by itself at its next sleep.
    std::unique_lock lock(mutex_);
    ended_.wait(lock, [this] { return !running_; });
  }
  cancel_ = false;
}

bool BackgroundSave::IsSaving() const {
  std::lock_guard lock(mutex_);
  return running_ && copying_ && IsOnTop(request_.forms);
}

bool BackgroundSave::IsRunning() const {
  std::lock_guard lock(mutex_);
  return running_;
}

void BackgroundSave::Run() {
  for (;;) {
    std::unique_lock lock(mutex_);
    const Request request = request_;
    // Cleared under the same lock that copied the request, so a Start that comes later sets it
    // again and isn't lost.
    redo_ = false;
    lock.unlock();
    TrySave(request);
    lock.lock();
    if (redo_ && !cancel_) continue;
    running_ = false;
    // Notified while the lock is held, so that a destructor waiting in Cancel can't destroy ended_
    // during the call.
    ended_.notify_all();
    return;
  }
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
  const Finally copied([this] { copying_ = false; });
  begin_();
  Call(request.steps.preSave);
  const std::optional<Property> save = MakeSaveData(request);
  // A save broken off here hands nothing to postSave and doesn't call end_.
  if (!save || IsBreak()) return;

  const std::int64_t packed = JSystem::CurrentTimeMillis();
  copying_ = false;
  request.steps.postSave(save->ToByteArray());
  end_();
  if (!request.log || IsBreak()) return;
  ShowToast("pack : " + std::to_string(packed - start) +
            " ms\ntotal : " + std::to_string(JSystem::CurrentTimeMillis() - start) + " ms");
}

std::optional<Property> BackgroundSave::MakeSaveData(const Request& request) const {
  // The task may outlive this call when the program ends, so it shares what it fills.
  const auto save = New<std::optional<Property>>();
  const auto copy = [request, save] {
    if (!IsOnTop(request.forms)) {
      // With two or more forms open, the plain return leaves the result empty and the loop below
      // asks again after 100 ms.
      if (Host::Get().FormCount() < 2) throw InvalidOperationException("serialize failure (changed form)");
      return;
    }
    Call(request.steps.prePack);
    Property tree = request.tree->ToProperty();
    tree.bins = PackBins(*request.tree, request.steps);
    *save = std::move(tree);
  };
  while (!IsBreak()) {
    Host::Get().RunOnUiThread(copy, true);
    if (*save) return *std::move(*save);
    JThread::Sleep(100);
  }
  return std::nullopt;
}

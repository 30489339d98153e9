#include "framework/app/IApplication.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "base/Finally.h"
#include "framework/app/ApplicationManager.h"
#include "framework/app/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/SurfaceManagerBase.h"
#include "framework/graphics/Offscreen.h"
#include "framework/runtime/Log.h"

namespace {

/// How long somebody has waited: by a real clock, for in a headless run the program's own stands still within a frame.
class Stopwatch {
 public:
  std::int64_t Millis() const {
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - start_).count();
  }

 private:
  const std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};

void AdjustLayout() {
  if (SurfaceManagerBase* const surfaces = Canvas::GetInstance().GetSurfaceManager()) surfaces->DoAdjustSurfaceLayout();
}

}  // namespace

bool IApplication::commonFramesUpdate_ = true;

IApplication::IApplication(const GameModule& module) : module_(module), uiThread_(JThread::CurrentThread()) {
  JThread::SetAbort(false);
  instance_ = this;
  ApplicationManager::Enter(module);
  Host::Set(this);
}

IApplication::~IApplication() {
  if (instance_ != this) return;
  instance_ = nullptr;
  Host::Set(nullptr);
}

IApplication& IApplication::GetCurrentApp() {
  if (!instance_) throw InvalidOperationException("there is no application");
  return *instance_;
}

bool IApplication::Exists() { return instance_ != nullptr; }

FormManagerBase* IApplication::GetFormManager() { return FormManagerBase::GetInstance(); }

void IApplication::RunOnUiThread(std::function<void()> task, bool wait) {
  if (!CheckUiThread()) return uiTasks_.Post(std::move(task), wait);
  try {
    task();
  } catch (...) {
    if (wait) throw;
    Log::Info("RunOnUiThread", std::current_exception());
  }
}

bool IApplication::RunOnUpdate(std::function<void()> task) {
  if (update_) {
    task();
  } else {
    updateTasks_.push_back(std::move(task));
  }
  return update_;
}

void IApplication::ExecuteUpdateMethods() {
  // A failure leaves the others for the next frame.
  while (!updateTasks_.empty()) {
    const std::function<void()> task = std::move(updateTasks_.front());
    updateTasks_.pop_front();
    task();
  }
}

bool IApplication::Wait(const std::function<bool()>& condition, std::int64_t interval, std::int64_t timeout) {
  const bool onUiThread = CheckUiThread();
  const Stopwatch stopwatch;
  const Finally end([&] {
    if (onUiThread) isWaiting_ = false;
  });
  while (!condition()) {
    if (timeout >= 1 && stopwatch.Millis() > timeout) return false;
    if (onUiThread) {
      isWaiting_ = true;
      ExecuteUIMethods();
      AdjustLayout();
    }
    if (interval > 0) JThread::Sleep(interval);
  }
  return true;
}

void IApplication::Sleep(int millis) {
  constexpr std::int64_t layoutInterval = 50;
  const Stopwatch stopwatch;
  try {
    do {
      AdjustLayout();
      JThread::Sleep(std::clamp<std::int64_t>(millis - stopwatch.Millis(), 0, layoutInterval));
    } while (stopwatch.Millis() < millis);
  } catch (const ThreadAbortException&) {
    // The program ends: there is nothing to wait for.
  }
}

bool IApplication::IsRendering() const { return rendering_ || Offscreen::IsRendering(); }

void IApplication::Deactivate() {
  if (FormManagerBase* const manager = GetFormManager()) manager->Deactivate();
}

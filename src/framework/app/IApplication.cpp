#include "framework/app/IApplication.h"

#include <algorithm>
#include <utility>

#include "base/Finally.h"
#include "engine/Player.h"
#include "engine/Screen.h"
#include "engine/system/Files.h"
#include "framework/app/ApplicationManager.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/Turns.h"

namespace {

void RunLogged(const char* place, const std::function<void()>& task) {
  try {
    task();
  } catch (...) {
    Log::Info(place, std::current_exception());
    throw;
  }
}

}  // namespace

bool IApplication::commonFramesUpdate_ = true;

IApplication::IApplication(const GameModule& module) : module_(module), uiThread_(JThread::CurrentThread()) {
  JThread::SetAbort(false);
  Turns::Enable(engine::Player::Exists() && engine::Player::Get().Options().lockstep);
  ApplicationManager::Enter(module);
  Init(*this);
}

IApplication::~IApplication() {
  if (instance_ != this) return;
  instance_ = nullptr;
  Host::Set(nullptr);
}

void IApplication::Init(IApplication& application) {
  instance_ = &application;
  Host::Set(&application);
}

IApplication& IApplication::GetCurrentApp() {
  if (!instance_) throw InvalidOperationException("there is no application");
  return *instance_;
}

bool IApplication::Exists() { return instance_ != nullptr; }

void IApplication::CopyDirectory(const std::string& source, const std::string& target) {
  for (const std::string& name : engine::Files::List(source)) {
    engine::Files::Replace(target + "/" + name, engine::Files::Read(source + "/" + name).value());
  }
}

FormManagerBase* IApplication::GetFormManager() { return FormManagerBase::GetInstance(); }

bool IApplication::CheckUiThread() {
  if (!configured_) {
    Log::Info("アプリケーションの初期化が完了していません。MyConfigでstatic変数の初期値に関数を指定してませんか？");
  }
  return JThread::IsCurrentThread(uiThread_);
}

void IApplication::RunOnUiThread(std::function<void()> task, bool wait) {
  if (!CheckUiThread()) return uiTasks_.Post(std::move(task), wait);
  try {
    task();
  } catch (...) {
    if (wait) throw;
  }
}

void IApplication::RunForResult(std::function<void()> task, bool wait) {
  if (!CheckUiThread()) return uiTasks_.Post(std::move(task), wait);
  RunOnUiThread([&] { RunLogged("RunOnUiThread", task); }, wait);
}

bool IApplication::RunOnUpdate(std::function<void()> task) {
  if (update_) {
    task();
  } else {
    updateTasks_.push_back(std::move(task));
  }
  return update_;
}

int IApplication::ExecuteUIMethods() {
  const int count = uiTasks_.Execute();
  if (count > 0) hasChanged_ = true;
  return count;
}

int IApplication::ExecuteUpdateMethods() {
  int count = 0;
  for (; !updateTasks_.empty(); ++count) {
    const std::function<void()> task = std::move(updateTasks_.front());
    updateTasks_.pop_front();
    RunLogged("ExecuteUpdateMethods", task);
  }
  return count;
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
    interval > 0 ? JThread::Sleep(interval) : JThread::Yield();
  }
  return true;
}

void IApplication::Sleep(int millis) {
  constexpr std::int64_t layoutInterval = 50;
  const Stopwatch stopwatch;
  try {
    do {
      try {
        AdjustLayout();
      } catch (...) {
        // The next frame lays out again, and reports it.
      }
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

PointF IApplication::CanvasMargin() {
  const Canvas& canvas = Canvas::GetInstance();
  const int width = engine::Screen::Width(), height = engine::Screen::Height();
  const bool lowWindow =
      Config::Platform() == Config::Platforms::x86 && NuvraPlugin::GetSteamScreenSize().Height < height;
  return {screenLimit_ ? static_cast<float>(width - canvas.GetWidth()) / 2 : 0,
          lowWindow ? static_cast<float>(height - canvas.GetHeight()) / 2 : 0};
}

int IApplication::BackColor() { return Canvas::GetInstance().GetBackColor(); }

bool IApplication::IsMainWindowOnTop() {
  const FormManagerBase* const forms = FormManagerBase::GetInstance();
  const Ref<FormBase> top = forms ? forms->GetTopForm() : nullptr;
  return top && top->CheckMainWindow();
}

#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Array.h"
#include "framework/runtime/geometry/PointF.h"

class InputStream;

/// What the runtime and the record layer ask of the application above them. The application installs itself with
/// Host::Set; until then, and in tests, the defaults apply: work runs at once on the calling thread, stores are empty.
class Host {
 public:
  static Host& Get();
  static void Set(Host* host);  // null restores the defaults

  virtual ~Host() = default;

  // UI thread
  /// Runs `task` on the UI thread: at once when called there, else queued in order. With `wait` the call returns when
  /// it has run and throws what it threw. A task owns what it uses: its poster may be gone when it runs.
  virtual void RunOnUiThread(std::function<void()> task, bool wait);
  /// The answer of a question that only the UI thread may ask.
  template <class Question>
  auto AskOnUiThread(Question question);
  virtual bool CheckUiThread();
  /// Polls every `interval` ms until true or `timeout` ms have passed (below 1: no limit). UI tasks run meanwhile.
  virtual bool Wait(const std::function<bool()>& condition, std::int64_t interval, std::int64_t timeout);
  /// The UI thread is in such a wait: its frame goes no further meanwhile.
  virtual bool IsWaiting() const { return false; }
  virtual bool Terminating();
  virtual void StartAsyncConnectThread() {}
  virtual std::string DataPath();

  // Language
  virtual std::string Translate(const std::string& text, const std::string& arguments);
  virtual std::string TranslateText(const std::string& text, bool /*tabCheck*/) { return text; }
  virtual bool Japanese() { return true; }
  virtual bool JapanesePackage() { return true; }
  /// "ja-JP"
  virtual std::string LanguageCode() { return "ja-JP"; }
  virtual std::string LanguageFolder() { return "Japanese.lproj"; }
  virtual std::vector<std::string> LanguagePackFolders() { return {}; }
  /// The kind of input device that was last used, which is only compared: wordings may depend on it.
  virtual int InputDevice() { return 0; }

  // Device store: where records are kept besides the files
  virtual std::vector<std::string> PreferenceKeys() { return {}; }
  virtual std::optional<Bytes> GetPreference(const std::string& /*key*/) { return std::nullopt; }
  /// Throws IOException without an application: nothing would keep the value.
  virtual void PutPreference(const std::string& key, const Bytes& value);
  virtual void RemovePreference(const std::string& /*key*/) {}
  virtual float DisplayDensity() { return 1.6f; }
  virtual float ScaleRatio() { return 100; }
  virtual void ShowToast(const std::string& /*text*/) {}

  // Drawing
  virtual bool IsRendering() const { return false; }
  /// Pixels left of and above a canvas that is centred on a larger screen.
  virtual PointF CanvasMargin() { return {0, 0}; }
  virtual int BackColor() { return 0xff000000; }
  /// False while a sub-screen may cover what is not drawn.
  virtual bool IsMainWindowOnTop() { return false; }

  // Clock and service
  virtual bool SetClockTime(std::int64_t /*millis*/, int /*precision*/) { return false; }
  virtual std::int64_t GetClockTime();
  /// Asks the service for its time and hands it to ClockTime. Throws; "404" in the message: there is no such service.
  virtual void ConnectTime() {}

  // Saving
  virtual void OnSaveGameBegin() {}
  virtual void OnSaveGameEnd() {}
  /// While input is recorded or played back, files stay as they are.
  virtual bool IsReplaying() { return false; }
  /// The open forms, which are only compared: those that neither start nor end, the top one, and how many there are.
  virtual std::vector<const void*> ActiveForms() { return {}; }
  virtual const void* TopForm() { return nullptr; }
  virtual int FormCount() { return 0; }
  /// Asks the developer; no without one.
  virtual bool AskYesNo(const std::string& /*title*/, const std::string& /*text*/) { return false; }
};

template <class Question>
auto Host::AskOnUiThread(Question question) {
  // The answer is shared because a caller that is aborted while it waits leaves its task behind.
  const auto answer = std::make_shared<decltype(question())>();
  RunOnUiThread([answer, question = std::move(question)] { *answer = question(); }, true);
  return *answer;
}

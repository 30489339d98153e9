#pragma once

#include <any>
#include <atomic>
#include <exception>
#include <functional>
#include <map>
#include <string>

#include "framework/runtime/JThread.h"
#include "game/screens/MyFormBase.h"

/// Shows a spinner while a routine runs on a worker, closes, and hands the outcome to a second routine.
class HttpForm : public MyFormBase, public JRunnable {
 public:
  static constexpr int FORMID_HTTP = 909;

  /// What the first routine leaves for the second.
  struct ResultData {
    void Add(const std::string& key, std::any value) { data_[key] = std::move(value); }
    /// Empty when there is no such entry.
    std::any Get(const std::string& key) const { return HasKey(key) ? data_.at(key) : std::any(); }
    bool HasKey(const std::string& key) const { return data_.contains(key); }

    std::map<std::string, std::any> data_;
    bool Succeed = false;
    std::exception_ptr Exception;
    std::string Error;  // the HTTP client's text
  };
  using HttpMethod = std::function<void(HttpForm& form, ResultData& data)>;

  /// Either may be null.
  HttpForm(HttpMethod connectMethod, HttpMethod resultMethod);
  // Before the screen starts
  void SetConnectMethod(HttpMethod method) { connectMethod_ = std::move(method); }
  void SetResultMethod(HttpMethod method) { resultMethod_ = std::move(method); }
  /// Draws the spinner in the middle of the view. Never throws.
  static void DrawConnect(Graphics& g);

  std::string GetTypeName() const override { return "HttpForm"; }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool CheckMainWindow() const override { return false; }

  bool ProcessError = true;  // a failure is shown in a dialog, and the second routine isn't called

 private:
  enum ThreadState { THSTATE_NONE, THSTATE_RUN, THSTATE_SUCCESS, THSTATE_FAILURE };

  void Run() override;

  HttpMethod connectMethod_, resultMethod_;
  ResultData resultData_;
  std::atomic<ThreadState> threadState_ = THSTATE_NONE;
};

#pragma once

#include <atomic>
#include <string>

#include "game/screens/MyFormBase.h"

/// Restores the purchases from the store and tells how that went. The result is 1 for success, 0 for failure.
class RestoreForm : public MyFormBase {
 public:
  static constexpr int FORMID_RESTORE = 906;

  /// `next` opens afterwards, below the message. It may be null.
  explicit RestoreForm(Ref<FormBase> next);
  std::string GetTypeName() const override { return "RestoreForm"; }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool CheckMainWindow() const override { return false; }

 private:
  static constexpr int RUNNING = -1;

  const Ref<FormBase> next_;
  std::string message_;  // the worker's until outcome_ is set
  std::atomic<int> outcome_ = RUNNING;
};

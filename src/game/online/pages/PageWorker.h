#pragma once

#include "game/subforms/SubFormWorker.h"

/// The worker of a screen that shows the player why a request has failed.
class PageWorker : protected SubFormWorker {
 protected:
  /// For an answer that can't be used.
  static constexpr const char* GENERAL_ERROR = "エラーが発生しました";

  void StartRequest(std::shared_ptr<void> owner, std::function<void()> job);
  /// From the start of a request until TakeOutcome.
  bool IsBusy() const { return threadState_ != SubFormTypes::THSTATE_NONE; }
  /// Once th_ is clear: whether the job ran to its end.
  bool TakeOutcome();
  /// The service's text when the failed job's own request has left one, else GENERAL_ERROR.
  std::string ExplainFailure() const;

 private:
  bool hasRequestError_ = false;
};

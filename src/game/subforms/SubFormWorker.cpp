/*
 * Runs a job on a new thread and tells the screen how it ended through th_, threadState_ and
 * networkErr_.
 */
#include "game/subforms/SubFormWorker.h"

#include "base/Exceptions.h"
#include "base/Finally.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/service/Http.h"

void SubFormWorker::StartWorker(std::shared_ptr<void> owner, std::function<void()> job) {
  networkErr_.clear();
  threadState_ = SubFormTypes::THSTATE_RUN;
  // Set before the thread starts, or the screen could take the job for finished.
  th_ = true;
  JThread([this, owner = std::move(owner), job = std::move(job)] {
    // Runs after the handlers below, so the result is complete before th_ clears.
    const Finally announceEnd([this] { th_ = false; });
    try {
      job();
      threadState_ = SubFormTypes::THSTATE_SUCCESS;
    } catch (const ThreadAbortException&) {
      threadState_ = SubFormTypes::THSTATE_FAILURE;  // the program is ending
    } catch (...) {
      Log::Info("SubForm worker", std::current_exception());
      networkErr_ = Http::PopErrorText();
      threadState_ = SubFormTypes::THSTATE_FAILURE;
    }
  }).Start();
}

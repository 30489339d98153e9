#include "game/online/pages/PageWorker.h"

#include "framework/service/Http.h"
#include "game/screens/MyFormBase.h"

void PageWorker::StartRequest(std::shared_ptr<void> owner, std::function<void()> job) {
  hasRequestError_ = false;
  StartWorker(std::move(owner), [this, job = std::move(job)] {
    try {
      job();
    } catch (...) {
      // Only now: after a good answer the thread's last error may be that of the counters, which follow each request.
      hasRequestError_ = Http::GetErrorCode() != Http::HTTP_OK;
      throw;
    }
  });
}

bool PageWorker::TakeOutcome() {
  return threadState_.exchange(SubFormTypes::THSTATE_NONE) == SubFormTypes::THSTATE_SUCCESS;
}

std::string PageWorker::ExplainFailure() const {
  return hasRequestError_ && !networkErr_.empty() ? networkErr_ : MyFormBase::LT(GENERAL_ERROR);
}

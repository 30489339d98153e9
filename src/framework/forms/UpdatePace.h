#pragma once

#include <cstdint>
#include <memory>

class FormBase;

/// How often the top form is updated in a frame: by its own rate, and more often after frames that came late.
class UpdatePace {
 public:
  /// 0 when its next update isn't due yet.
  int CountFor(const FormBase& form, int framesPerSecond);
  /// The frame's updates are done. Only a form that stays on top makes up for lost time.
  void EndFrame(const std::shared_ptr<FormBase>& top);
  /// The time until the next frame doesn't count as lost.
  void Interrupt() { lastForm_.reset(); }

 private:
  int CatchUp(const FormBase& form, int framesPerSecond) const;

  int remainder_ = 0;  // ms between the frames' time and that of the updates
  std::int64_t lastTime_ = 0;
  std::weak_ptr<FormBase> lastForm_;
};

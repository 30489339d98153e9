#pragma once

#include <exception>
#include <string_view>

#include "base/Ref.h"
#include "framework/app/IApplication.h"

class SoundBase;

/// The application: wires the game onto the framework, runs its frames, and reports a failure that escapes one.
class Main : public IApplication {
 public:
  Main();
  static Main* GetInstance();

  /// Calls MyConfig::InstallKeys: the framework reads packs before OnCreate.
  void OnAwake() override;
  void OnCreate() override;
  void OnUpdate() override;
  void OnDraw() override;
  void OnSuspend() override;
  void OnDestroy() override;
  FormManagerBase* GetFormManager() override;

  /// Mutes the music until `wait` updates after `sound` has stopped. Null restores the volume.
  static void SetJingle(const Ref<SoundBase>& sound, int wait);
  static Ref<SoundBase> GetJingle() { return jingle_; }

 private:
  void WatchJingle();
  void ChooseFrameRate();
  /// Records and shows it; then the program ends, or the support screen opens.
  void ReportFailure(const std::exception_ptr& failure);

  static inline Ref<SoundBase> jingle_;
  static inline int jingleWait_ = 0;
};

struct BuildInfo {
  static constexpr std::string_view BUILD_TIMESTAMP = "2026/01/19 17:53:46";
};

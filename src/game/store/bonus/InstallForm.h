#pragma once

#include <atomic>
#include <string>

#include "game/screens/MyFormBase.h"
#include "game/subforms/SubFormWorker.h"

class WebBox;

/// Fetches the daily bonus from our companion app. Its other types lead to the companion's site when it is missing,
/// cover the moment in which its screen closes, and show a web page.
class InstallForm : public MyFormBase, private SubFormWorker {
 public:
  static constexpr int FORMID_INSTALL_BONUS = 905;
  static constexpr int TYPE_INSTALL_BONUS = 0, TYPE_NO_INSTALL = 1, TYPE_BOOT_WAIT = 2, TYPE_WEB_VIEW = 3;

  explicit InstallForm(int type = TYPE_INSTALL_BONUS) : MyFormBase(FORMID_INSTALL_BONUS), type_(type) {}
  static Ref<InstallForm> CreateWeb(std::string url);

  std::string GetTypeName() const override { return "InstallForm"; }
  std::string ToString() const override { return "InstallForm:" + std::to_string(type_); }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;

  /// Closes the boot-wait screen.
  static inline std::atomic<bool> close_ = false;
  const int type_;

 private:
  void UpdateStep();
  void UpdateInstallBonus(int step);
  void UpdateNoInstall(int step);
  void UpdateBootWait(int step);
  void UpdateWeb(int step);
  void RunFlow();

  int processStep_ = 0;
  int threadFrame_ = 0;          // updates since the worker was started
  bool isBonusApplied_ = false;  // written by the worker
  std::string url_;
  Ref<WebBox> web_;
};

#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "game/screens/MyFormBase.h"

class ResourceManager;

/// The window that says that the game is waiting for the network.
class ConnectForm : public MyFormBase {
 public:
  static constexpr int FORMID_CONNECT = 902;

  /// It closes when close_ is raised, or `done`, which may be raised before the form has started.
  explicit ConnectForm(std::shared_ptr<const std::atomic<bool>> done = nullptr);
  /// Draws and animates the window as a part of another screen. Never throws.
  static void DrawConnect(Graphics& g);

  std::string GetTypeName() const override { return "ConnectForm"; }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;

  /// Closes every such form; a new one clears it.
  static inline std::atomic<bool> close_ = false;

 private:
  static inline int frame_ = 0;
  static inline Ref<ConnectForm> form_;  // of DrawConnect; on no stack
  static inline Ref<ResourceManager> resConnect_;

  const std::shared_ptr<const std::atomic<bool>> done_;
};

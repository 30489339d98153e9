#pragma once

#include "framework/app/IApplication.h"
#include "framework/forms/FormManagerBase.h"

/// What players start until the game has its first screen.
class Tour : public IApplication {
 public:
  Tour();

  void OnAwake() override;
  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDraw() override { manager_->OnDraw(); }

 private:
  std::unique_ptr<FormManagerBase> manager_;
};

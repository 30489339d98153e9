#pragma once

#include <string>

#include "game/screens/MyFormBase.h"

/// Fetches the daily bonus from the maker's companion app.
class InstallForm : public MyFormBase {
 public:
  static constexpr int FORMID_INSTALL_BONUS = 905;
  static constexpr int TYPE_INSTALL_BONUS = 0, TYPE_NO_INSTALL = 1, TYPE_BOOT_WAIT = 2, TYPE_WEB_VIEW = 3;

  explicit InstallForm(int type = TYPE_INSTALL_BONUS);
  std::string GetTypeName() const override { return "InstallForm"; }
  std::string ToString() const override { return "InstallForm:" + std::to_string(type_); }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;

  const int type_;
};

#pragma once

#include "base/Ref.h"
#include "game/data/tables/BaseData.h"
#include "game/data/tables/ExSecureNumber.h"

class Image;
class JarInflater;

/// Another app whose installation earns a bonus.
class Install : public BaseData {
 public:
  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  /// Whether it has a name and a store id in the player's language.
  bool IsCurrentLanguageApp() const;
  const std::string& GetAppID() const;
  const std::string& GetAppName() const { return appName_[0]; }
  bool IsDisplay() const { return display_ == 0; }
  bool IsGet() const { return getTime_.Get() > 0; }
  /// Whether today is the day of its free bonus.
  bool IsAddBonus() const;

  void LoadIcon(const JarInflater& jar);
  void DisposeIcon();

  int type_ = 0;
  ExInt getNum_;          // the bonus
  int gid_ = 0;           // the number of its icon
  std::int8_t free_ = 0;  // 1: a daily free bonus
  std::int8_t display_ = 0;
  Array<std::string> appName_, appID_;  // Japanese, other languages

  ExLong getTime_;  // when the bonus was received; 0 never
  std::int8_t new_ = 0;

  // Not saved.
  std::int8_t newDelete_ = 1, isInstall_ = 1;
  Ref<Image> icon_;
};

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
  bool IsDisplay() const { return display_; }
  bool IsGet() const { return getTime_.Get() > 0; }
  /// Whether today is the day of its free bonus.
  bool IsAddBonus() const;

  void LoadIcon(const JarInflater& jar);
  void DisposeIcon();

  int type_ = 0;
  ExInt getNum_;                        // the bonus
  int gid_ = 0;                         // the number of its icon
  bool free_ = true;                    // the app costs nothing
  Array<std::string> appName_, appID_;  // Japanese, other languages

  ExLong getTime_;   // when the bonus was received; 0 never
  bool new_ = true;  // only saved

  // Not saved.
  bool isInstall_ = false;
  Ref<Image> icon_;

 private:
  bool display_ = true;
};

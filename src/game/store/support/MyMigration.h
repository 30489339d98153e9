#pragma once

#include "game/store/support/Migration.h"

/// The game's transfer state: its soft key says "cancel".
class MyMigration : public Migration {
 public:
  static MyMigration* GetInstance();
  void Init() override;
};

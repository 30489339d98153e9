/*
 * Creates the game's transfer state on first use; Init must run before SOFT_CANCEL replaces the
 * base's key.
 */
#include "game/store/support/MyMigration.h"

#include "game/screens/AppData.h"

MyMigration* MyMigration::GetInstance() {
  if (!instance_) instance_ = new MyMigration;
  return static_cast<MyMigration*>(instance_);
}

void MyMigration::Init() {
  Migration::Init();
  CANCEL_SOFT_KEY = AppData::SOFT_CANCEL;
}

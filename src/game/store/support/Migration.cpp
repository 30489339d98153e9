/*
 * Keeps the transfer state in migSave_ and converts it to and from bytes for the service's record.
 * The instance comes from MyMigration, so Init and the block's methods act on the game's own
 * class.
 */
#include "game/store/support/Migration.h"

#include "framework/service/LocalTransport.h"
#include "framework/service/NuvraBase.h"
#include "game/screens/AppData.h"
#include "game/store/support/MyMigration.h"

namespace {

SecureProperty BlankTransferState() {
  constexpr int firstVersion = 100;
  // The ints follow the MIGSAVEI_ slots: version, state, force flag. The single string is the
  // code.
  return {{}, Array<int>{firstVersion, NuvraBase::MIGRATION_NONE, 0}, {}, Array<std::string>{""}, {}};
}

}  // namespace

Migration* Migration::GetInstance() { return MyMigration::GetInstance(); }

Migration::Migration() : migSave_(BlankTransferState()), CANCEL_SOFT_KEY(AppData::SOFT_MODORU) {}

void Migration::Init() {
  migSave_ = BlankTransferState();
  dialog_ = nullptr;
  migrationCheckTime_ = 0;
}

bool Migration::IsOffered() { return !LocalTransport::IsLocal(NuvraBase::GetInstance().GetTransferHost()); }

bool Migration::IsMigrationStarted() {
  const int state = GetInstance()->migSave_.ints[MIGSAVEI_MIGRATION_STATE];
  return state == NuvraBase::MIGRATION_START || state == NuvraBase::MIGRATION_COMPLETE;
}

Bytes Migration::Write() {
  migSave_.ints[MIGSAVEI_MIGRATION_VER] = AppData::APPLI_VERSION;
  return migSave_.ToByteArray();
}

void Migration::Load(const Bytes& data) {
  // Loads into a separate blank state, so an exception on the way leaves migSave_ as it was.
  SecureProperty state = BlankTransferState();
  state.Load(data);
  migSave_ = std::move(state);
}

#include "game/store/bonus/InstallManager.h"

#include <algorithm>

#include "game/store/billing/StoredValues.h"

// A property tree with one int and one text, both unused, and four byte arrays, of which two are used:
//   bonuses      int8 received today; int64 last receipt; int32 state; int16 count, of each int32 id and int64 time
//   game states  int32 count, of each int32 id and int32 flags

namespace {

SecureProperty BlankInstallSave() {
  return {{}, Array<int>{0}, {}, Array<std::string>{""}, Array<Bytes>(InstallManager::INSTALLSAVEB_END)};
}

}  // namespace

InstallManager::InstallManager() : installSave_(BlankInstallSave()) {}

void InstallManager::Init() {
  bonuses_ = {};
  gameAppliStateList_.clear();
}

void InstallManager::Load(const Bytes& data) {
  SecureProperty save = BlankInstallSave();
  save.Load(data);
  ByteArrayInputStream bonusBlock(save.bins[INSTALLSAVEB_INSTALL_BONUS].value_or(Bytes()));
  ByteArrayInputStream stateBlock(save.bins[INSTALLSAVEB_GAME_APPLI_STATE_LIST].value_or(Bytes()));
  Bonuses bonuses = bonusBlock.Available() > 0 ? ReadBonuses(bonusBlock) : bonuses_;
  if (stateBlock.Available() > 0) {
    gameAppliStateList_ = stored::ReadList(StreamUtil::ReadInt(stateBlock), [&] {
      return GameAppliState{StreamUtil::ReadInt(stateBlock), StreamUtil::ReadInt(stateBlock)};
    });
  }
  bonuses_ = std::move(bonuses);
  installSave_ = std::move(save);
}

InstallManager::Bonuses InstallManager::ReadBonuses(InputStream& stream) {
  const auto readInstall = [&] { return InstallDataInfo{StreamUtil::ReadInt(stream), StreamUtil::ReadLong(stream)}; };
  return {.hasReceivedToday = StreamUtil::ReadByte(stream),
          .lastReceivedTimeMillis = StreamUtil::ReadLong(stream),
          .state = StreamUtil::ReadInt(stream),
          .installList = stored::ReadList(std::max<int>(StreamUtil::ReadShort(stream), 0), readInstall)};
}

Bytes InstallManager::Write() {
  installSave_.bins[INSTALLSAVEB_INSTALL_BONUS] = WriteBonuses();
  installSave_.bins[INSTALLSAVEB_GAME_APPLI_STATE_LIST] = WriteGameStates();
  return installSave_.ToByteArray();
}

Bytes InstallManager::WriteBonuses() const {
  ByteArrayOutputStream stream;
  StreamUtil::WriteByte(stream, bonuses_.hasReceivedToday);
  StreamUtil::WriteLong(stream, bonuses_.lastReceivedTimeMillis);
  StreamUtil::WriteInt(stream, bonuses_.state);
  StreamUtil::WriteShort(stream, bonuses_.installList.Length());
  for (const InstallDataInfo& install : bonuses_.installList) {
    StreamUtil::WriteInt(stream, install.gid_);
    StreamUtil::WriteLong(stream, install.gottenTime_);
  }
  return std::move(stream).ToByteArray();
}

Bytes InstallManager::WriteGameStates() const {
  ByteArrayOutputStream stream;
  StreamUtil::WriteInt(stream, gameAppliStateList_.Length());
  for (const GameAppliState& game : gameAppliStateList_) {
    StreamUtil::WriteInt(stream, game.gid_);
    StreamUtil::WriteInt(stream, game.flag_);
  }
  return std::move(stream).ToByteArray();
}

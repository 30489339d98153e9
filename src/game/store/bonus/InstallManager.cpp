/*
 * Remembers which companion bonuses were received and decides whether another is due today. A
 * granted record goes through ExecuteApplyBonus, which caps its value, to Provisioning, which
 * merges it into bonuses_ and gameAppliStateList_. Write packs these two into slots of
 * installSave_, and Load unpacks them again. EnableTodayBonus then works from the last receipt
 * time alone.
 */
#include "game/store/bonus/InstallManager.h"

#include <algorithm>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/runtime/time/JCalendar.h"
#include "game/online/pages/LoginForm.h"

// A property tree with one int and one text, both unused, and four byte arrays, of which two are used:
//   bonuses      int8 received today; int64 last receipt; int32 state; int16 count, of each int32 id and int64 time
//   game states  int32 count, of each int32 id and int32 flags

namespace {

SecureProperty BlankInstallSave() {
  return {{}, Array<int>{0}, {}, Array<std::string>{""}, Array<Bytes>(InstallManager::INSTALLSAVEB_END)};
}

/// The milliseconds of `time` stay.
std::int64_t GetNextDay0Hour(std::int64_t time) {
  JCalendar calendar;
  calendar.SetTimeInMillis(time);
  // The day is added before the clock fields are cleared, and the calendar carries it over a
  // month's end: 31 March 21:15:30.250 gives 1 April 00:00:00.250.
  calendar.Add(JCalendar::DAY_OF_MONTH, 1);
  for (const int field : {JCalendar::HOUR_OF_DAY, JCalendar::MINUTE, JCalendar::SECOND}) calendar.Set(field, 0);
  return calendar.GetTimeInMillis();
}

}  // namespace

InstallManager::InstallManager() : installSave_(BlankInstallSave()) {}

void InstallManager::Init() {
  bonuses_ = {};
  gameAppliStateList_.clear();
}

bool InstallManager::EnableTodayBonus() const {
  const std::int64_t last = bonuses_.lastReceivedTimeMillis;
  // A negative time blocks the bonus altogether, while 0 allows it at once. After a receipt at
  // 23:50 the next is due about ten minutes later, not after 24 hours.
  if (LAYOUT_ID != LAYOUT_TYPE_ONEDAY_ONCE || last < 0) return false;
  return last == 0 || ClockTime::GetTime() >= GetNextDay0Hour(last);
}

bool InstallManager::EnableBonusItemData(const Ref<BonusItem>& item) const {
  return item && LAYOUT_ID == LAYOUT_TYPE_ONEDAY_ONCE && !SearchInstallDataInfo(item->installDataGid_);
}

const InstallManager::InstallDataInfo* InstallManager::SearchInstallDataInfo(int gid) const {
  const auto found = std::ranges::find(bonuses_.installList, gid, &InstallDataInfo::gid_);
  // Points into the list itself, so it must not be kept across a change of the list.
  return found == bonuses_.installList.end() ? nullptr : &*found;
}

std::string InstallManager::GetUserObjectId() { return LoginForm::GetUsrObjId(); }

void InstallManager::ExecuteApplyBonus(BonusItem& item) {
  // Changes the caller's record, so Provisioning sees the capped value: 250 becomes 100, and 40
  // stays.
  item.ClampBonusValue(BONUS_MAX);
  Provisioning(item);
}

void InstallManager::Provisioning(const BonusItem& item) {
  const auto isCompanionState = [](int state) { return state == STATE_NONE || state == STATE_RECEIVE; };
  // The later time wins, so a record that arrives late with an older time can't reopen a day
  // already used.
  bonuses_.lastReceivedTimeMillis = std::max(bonuses_.lastReceivedTimeMillis, item.receivedTimeMillis_);
  // Taken over only if the old and the new state are both -1 or 0. A stored 1 therefore stays, and
  // an incoming 1 is ignored.
  if (isCompanionState(bonuses_.state) && isCompanionState(item.state_)) bonuses_.state = item.state_;
  const auto install = std::ranges::find(bonuses_.installList, item.installDataGid_, &InstallDataInfo::gid_);
  if (install == bonuses_.installList.end()) {
    bonuses_.installList.push_back({item.installDataGid_, item.receivedTimeMillis_});
  } else {
    // A known id gets the new time instead of a second entry, which keeps ids added here unique.
    install->gottenTime_ = item.receivedTimeMillis_;
  }
  gameAppliStateList_ = item.gameAppliStateList_;
}

void InstallManager::Load(const Bytes& data) {
  SecureProperty save = BlankInstallSave();
  save.Load(data);
  ByteArrayInputStream bonusBlock(save.bins[INSTALLSAVEB_INSTALL_BONUS].value_or(Bytes()));
  ByteArrayInputStream stateBlock(save.bins[INSTALLSAVEB_GAME_APPLI_STATE_LIST].value_or(Bytes()));
  // Both blocks are read before bonuses_ and installSave_ are replaced, and the game states are
  // assigned only once their list is complete, so an exception leaves the old data whole. An empty
  // block keeps what is in memory.
  Bonuses bonuses = bonusBlock.Available() > 0 ? ReadBonuses(bonusBlock) : bonuses_;
  if (stateBlock.Available() > 0) gameAppliStateList_ = GameAppliState::ReadList(stateBlock);
  bonuses_ = std::move(bonuses);
  installSave_ = std::move(save);
}

InstallManager::Bonuses InstallManager::ReadBonuses(InputStream& stream) {
  const auto readInstall = [&] { return InstallDataInfo{StreamUtil::ReadInt(stream), StreamUtil::ReadLong(stream)}; };
  // The braces evaluate in the order written, which must stay that of WriteBonuses. The byte is
  // inverted: 0 means yes. A negative count is read as an empty list.
  return {.hasReceivedToday = StreamUtil::ReadByte(stream) == 0,
          .lastReceivedTimeMillis = StreamUtil::ReadLong(stream),
          .state = StreamUtil::ReadInt(stream),
          .installList = StreamUtil::ReadList(std::max<int>(StreamUtil::ReadShort(stream), 0), readInstall)};
}

Bytes InstallManager::Write() {
  // Only these two slots are renewed; the rest of installSave_ goes out as the last Load left it.
  installSave_.bins[INSTALLSAVEB_INSTALL_BONUS] = WriteBonuses();
  installSave_.bins[INSTALLSAVEB_GAME_APPLI_STATE_LIST] = WriteGameStates();
  return installSave_.ToByteArray();
}

Bytes InstallManager::WriteBonuses() const {
  ByteArrayOutputStream stream;
  StreamUtil::WriteByte(stream, bonuses_.hasReceivedToday ? 0 : 1);
  StreamUtil::WriteLong(stream, bonuses_.lastReceivedTimeMillis);
  StreamUtil::WriteInt(stream, bonuses_.state);
  WriteInstalls(stream);
  return std::move(stream).ToByteArray();
}

Bytes InstallManager::WriteGameStates() const {
  ByteArrayOutputStream stream;
  WriteGameStates(stream);
  return std::move(stream).ToByteArray();
}

void InstallManager::WriteInstalls(OutputStream& stream) const {
  // WriteSendData uses this too, so a change of layout alters both the save and the message to the
  // companion. Two entries take 2 + 2 * 12 = 26 bytes.
  StreamUtil::WriteShort(stream, bonuses_.installList.Length());
  for (const InstallDataInfo& install : bonuses_.installList) {
    StreamUtil::WriteInt(stream, install.gid_);
    StreamUtil::WriteLong(stream, install.gottenTime_);
  }
}

void InstallManager::WriteGameStates(OutputStream& stream) const {
  StreamUtil::WriteInt(stream, gameAppliStateList_.Length());
  for (const GameAppliState& game : gameAppliStateList_) {
    StreamUtil::WriteInt(stream, game.gid_);
    StreamUtil::WriteInt(stream, game.flag_);
  }
}

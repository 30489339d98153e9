/*
 * Holds what the game knows about the player's friends between requests: the nickname, the lists,
 * the minutes played and the bonuses they earn. Workers replace the lists while screens read them,
 * so the getters copy under lock_. Load and Write move the history and the new friends between
 * their arrays and two binary blocks of friSave_. UpdatePlayTime is the per-frame entry, which
 * feeds the minute counter that ReportPlayTime sends.
 */
#include "game/online/friends/FriendData.h"

#include <algorithm>

#include "base/Text.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/NuvraBase.h"
#include "game/online/friends/FriendForm.h"
#include "game/platform/AppPlugin.h"
#include "game/screens/AppData.h"

FriendData::FriendData() : friSave_(DefaultSave()) {}

// The player

bool FriendData::CheckRegistFriend() const { return !GetFriendName().empty(); }

std::string FriendData::GetFriendName() const {
  const std::lock_guard lock(lock_);
  return friSave_.strs[FRISAVES_FRIEND_NAME];
}

void FriendData::SetFriendName(std::string_view name) {
  const std::lock_guard lock(lock_);
  friSave_.strs[FRISAVES_FRIEND_NAME] = name;
}

std::string FriendData::GetFriendID() { return NuvraBase::Exists() ? NuvraBase::GetInstance().GetFriendId() : ""; }

bool FriendData::IsEffectiveRegistName(std::string_view name, int max) {
  if (!IsUtf8(name)) return false;
  // The mark for user text is taken out before counting. Blanks alone are no name, but blanks
  // around one count towards the length: " ab " has 4 characters.
  const SecureString typed = StringUtil::Replace(name, "\b", "");
  return typed.Trim().Length() > 0 && (max == -1 || typed.Length() <= max);
}

// The lists

FriendData::Friends FriendData::GetFriendList() const {
  const std::lock_guard lock(lock_);
  return friendList_;
}

FriendData::Friends FriendData::GetApplyList() const {
  const std::lock_guard lock(lock_);
  return applyList_;
}

FriendData::Friends FriendData::GetNewFriendList() const {
  const std::lock_guard lock(lock_);
  return newFriendList_;
}

Array<int> FriendData::GetKnownFriendIds() const {
  const std::lock_guard lock(lock_);
  Array<int> ids;
  for (const FriendPlayTimeData& entry : friendHistory_) {
    // The history also keeps people who are gone or have applied again, and these are passed over.
    if (entry.state_ == Friend::STATE_FRIEND) ids.push_back(JInteger::ParseInt(entry.friendId_.Get()));
  }
  return ids;
}

bool FriendData::IsListKnown() const {
  const std::lock_guard lock(lock_);
  return listKnown_;
}

Ref<Friend> FriendData::GetRandomFriend() const {
  const std::lock_guard lock(lock_);
  return randomFriend_;
}

// Screens and bonuses

Ref<FriendForm> FriendData::GetCurrentForm(const Ref<Friend>& other) const {
  if (!CheckRegistFriend()) return New<FriendForm>(FriendForm::TYPE_INPUT_NAME);
  return other ? New<FriendForm>(FriendForm::TYPE_APPLY, other) : New<FriendForm>(FriendForm::TYPE_FRIEND_LIST);
}

void FriendData::UpdatePlayTime() {
  // Comes before the tests for the bonus, so time is counted even when there is nothing to offer.
  CountPlayTime();
  if (alreadyCheckNewFriendBonus_ || PLAY_NEW_FRIEND_BONUS <= 0 || GetNewFriendList().empty()) return;
  AppData::Push(New<FriendForm>(FriendForm::TYPE_NEW_FRIEND_BONUS1));
}

// One second at most for each call, so a pause doesn't count.
void FriendData::CountPlayTime() {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  // The first call only sets the starting point. After that, a gap of ten minutes still adds a
  // single second, and 60 counted seconds make one minute.
  if (playTimeBegin_ == -1) playTimeBegin_ = now;
  if (now - playTimeBegin_ <= 1000) return;
  playTimeBegin_ = now;
  if (++playTimeSec_ < 60) return;
  playTimeSec_ = 0;
  friSave_.ints[FRISAVEI_MINUTE_MY] += 1;
}

int FriendData::GetPlayBonus() const {
  if (PLAY_BONUS_MAX == 0 || PLAY_BONUS_INTERVAL_MINUTE == 0) return 0;
  // With an interval of 40 and a maximum of 20, 100 minutes earn 2 units, and 900 minutes earn 20
  // instead of 22. The test above also keeps a zero interval out of this division.
  return std::min(friSave_.ints[FRISAVEI_MINUTE_DIFF] / PLAY_BONUS_INTERVAL_MINUTE, PLAY_BONUS_MAX);
}

void FriendData::PayNewFriendBonus(const Ref<Friend>& newFriend) {
  // Called before lock_ is taken, because the subclass implements it and might use one of the
  // locking getters, which would then block forever.
  PlayBonus(PLAY_NEW_FRIEND_BONUS);
  const std::lock_guard lock(lock_);
  std::erase(newFriendList_, newFriend);
  friSave_.ints[FRISAVEI_NEW_FRIEND_COUNT] += 1;
}

void FriendData::ActionSendMail(std::string_view subject, std::string_view text) {
  AppPlugin::LaunchMailer(std::string(subject), std::string(text));
}

// The save: a property tree. Its two blocks hold an int32 count and that many entries.

SecureProperty FriendData::DefaultSave() {
  return {Array<SecureProperty>(), Array<SecureInt>(FRISAVEI_END), Array<SecureLong>(),
          Array<SecureString>(FRISAVES_END), Array<std::optional<Bytes>>(FRISAVEB_END, Bytes())};
}

void FriendData::Load(const Bytes& data) {
  const std::lock_guard lock(lock_);
  // The defaults go in first, so nothing of an earlier save shines through when data is empty or
  // Load throws.
  friSave_ = DefaultSave();
  if (data.empty()) return;
  friSave_.Load(data);
  UnpackFriendBinalyData();
  // Remembers the total as it stood at loading; minutes that friends gain later raise only the
  // total.
  friSave_.ints[FRISAVEI_MINUTE_PREVIOUS] = friSave_.ints[FRISAVEI_MINUTE_TOTAL];
}

Bytes FriendData::Write() {
  const std::lock_guard lock(lock_);
  // The arrays are packed first, as ToByteArray writes the blocks and not the lists. Packing and
  // unpacking rely on the caller holding lock_.
  PackFriendBinalyData();
  return friSave_.ToByteArray();
}

void FriendData::PackFriendBinalyData() {
  ByteArrayOutputStream history, newFriends;
  StreamUtil::WriteInt(history, friendHistory_.Length());
  for (const FriendPlayTimeData& entry : friendHistory_) entry.Serialize(history);
  StreamUtil::WriteInt(newFriends, newFriendList_.Length());
  for (const Ref<Friend>& entry : newFriendList_) entry->Serialize(newFriends);

  friSave_.bins[FRISAVEB_FRIEND_HISTORY] = history.Data();
  friSave_.bins[FRISAVEB_NEW_FRIEND] = newFriends.Data();
}

void FriendData::UnpackFriendBinalyData() {
  ByteArrayInputStream historyBlock(friSave_.bins[FRISAVEB_FRIEND_HISTORY].value_or(Bytes()));
  ByteArrayInputStream newFriendBlock(friSave_.bins[FRISAVEB_NEW_FRIEND].value_or(Bytes()));
  if (historyBlock.Available() == 0) return;

  // Both blocks are read into local arrays and moved over at the end. If one of them breaks off
  // and a read throws, the present history and list stay whole. A count of zero or less reads no
  // entries.
  Array<FriendPlayTimeData> history;
  for (int left = StreamUtil::ReadInt(historyBlock); left > 0; --left) history.emplace_back().Deserialize(historyBlock);
  Friends newFriends;
  for (int left = newFriendBlock.Available() > 0 ? StreamUtil::ReadInt(newFriendBlock) : 0; left > 0; --left) {
    newFriends.emplace_back(New<Friend>())->Deserialize(newFriendBlock);
  }
  friendHistory_ = std::move(history);
  newFriendList_ = std::move(newFriends);
}

/*
 * Talks to the friend service and merges its answers into the shared lists. RefreshFriendList is
 * the main path: CgiGetFriendList fetches and sorts the records, MergeIntoHistory compares them
 * with the history, and the result is saved. Requests run without lock_, which is taken just to
 * store or merge, so screens don't wait for the network.
 */
#include <algorithm>

#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/NuvraBase.h"
#include "game/online/friends/FriendData.h"

// What runs on workers.

namespace {

std::string FriendIdField(std::string_view friendId) {
  return NuvraBase::MakeQuery("friendid", std::string(StringUtil::Trim(friendId)));
}

/// Null for a record without a usable id, as the empty one is.
Ref<Friend> ParseFriend(std::string_view record) {
  // A malformed number throws here, so one such record makes the whole list request fail.
  const Ref<Friend> parsed = New<Friend>(record);
  return parsed->GetFriendIdInt() == -1 ? nullptr : parsed;
}

std::string AskForText(const std::string& cgi) { return JString::New(NuvraBase::Connect(cgi)); }

}  // namespace

void FriendData::ReportPlayTime() {
  const int minutes = friSave_.ints[FRISAVEI_MINUTE_MY];
  if (minutes == previousUpdateMinute_) return;
  CgiRegistFriend({}, minutes);
  // Noted only after the request has succeeded; after a failure the same minutes are sent again at
  // the next call.
  previousUpdateMinute_ = minutes;
}

void FriendData::RefreshFriendList() {
  if (!CheckRegistFriend()) return;
  friendDataUpdated_ = false;
  try {
    CgiGetFriendList();
    MergeIntoHistory();
    NuvraBase::GetInstance().Save();
  } catch (...) {
    // The merge may have set this already when the saving fails, so it is taken back before the
    // exception goes on.
    friendDataUpdated_ = false;
    throw;
  }
}

void FriendData::MergeIntoHistory() {
  const std::lock_guard lock(lock_);
  const auto findEntry = [this](const Friend& player) {
    const auto found = std::ranges::find(friendHistory_, player.friendId_, &FriendPlayTimeData::friendId_);
    return found == friendHistory_.end() ? nullptr : &*found;
  };
  for (FriendPlayTimeData& entry : friendHistory_) {
    // Everybody counts as gone at first, and the loop below brings back those still listed. What
    // remains has ended the friendship.
    if (entry.state_ == Friend::STATE_FRIEND) entry.state_ = FriendPlayTimeData::STATE_GONE;  // unless listed below
  }

  int gainedMinutes = 0;
  for (const Ref<Friend>& player : friendList_) {
    if (FriendPlayTimeData* const entry = findEntry(*player)) {
      // A friend known with 100 minutes who now has 130 adds 30; one who has fallen to 90 adds
      // nothing, but later gains count from 90.
      gainedMinutes += std::max(player->minute_ - entry->minute_, 0);
      entry->minute_ = player->minute_;
      entry->state_ = Friend::STATE_FRIEND;
    } else {
      // Somebody new brings in all their minutes and goes on the bonus list. A former friend who
      // returns still has an entry, so there is no second bonus for them.
      gainedMinutes += player->minute_;
      friendHistory_.emplace_back(player->friendId_.Get(), player->minute_, Friend::STATE_FRIEND);
      newFriendList_.push_back(player);
      friendDataUpdated_ = true;
    }
  }
  for (const Ref<Friend>& applicant : applyList_) {
    // Applicants without an entry get none here, so they remain new to the history until they
    // become friends.
    if (FriendPlayTimeData* const entry = findEntry(*applicant)) {
      entry->state_ = Friend::STATE_APPLY;
    } else {
      friendDataUpdated_ = true;
    }
  }
  friSave_.ints[FRISAVEI_MINUTE_DIFF] += gainedMinutes;
  friSave_.ints[FRISAVEI_MINUTE_TOTAL] += gainedMinutes;
}

bool FriendData::UpdateRandomFriend() {
  Ref<Friend> stranger;
  try {
    stranger = CgiRandomFriend();
  } catch (const ThreadAbortException&) {
    // An aborted worker has to end, so this one exception does reach the caller, and randomFriend_
    // stays as it was. After other failures it becomes null.
    throw;
  } catch (const std::exception& failure) {
    Log::Info("UpdateRandomFriend", failure);
  }
  const std::lock_guard lock(lock_);
  randomFriend_ = stranger;
  return stranger != nullptr;
}

void FriendData::CgiRegistFriend(std::string_view name, std::int64_t minute) {
  NuvraBase::Connect("friend/regist_friend.php" + NuvraBase::MakeQuery("name", std::string(name)) +
                     NuvraBase::MakeQuery("m", minute == -1 ? "" : std::to_string(minute)));
}

FriendData::Friends FriendData::CgiGetFriendList() {
  {
    const std::lock_guard lock(lock_);
    // The old lists stay readable during the request, but no longer count as known.
    listKnown_ = false;
  }
  Friends friends, applicants;
  try {
    // For "1|A|3|50|0,2|B|1|9|0", player 1 becomes a friend and player 2 an applicant. Records in
    // another state, such as STATE_APPLY_WAIT, go into neither list.
    for (const std::string& record : StringUtil::Split(AskForText("friend/friend_get.php"), ",")) {
      const Ref<Friend> player = ParseFriend(record);
      if (player && player->state_ == Friend::STATE_FRIEND) friends.push_back(player);
      if (player && player->state_ == Friend::STATE_APPLY) applicants.push_back(player);
    }
  } catch (...) {
    SetLists({}, {}, false);
    throw;
  }
  // friends is copied and not moved, because it is also the return value.
  SetLists(friends, std::move(applicants), true);
  return friends;
}

void FriendData::SetLists(Friends friends, Friends applicants, bool known) {
  const std::lock_guard lock(lock_);
  friendList_ = std::move(friends);
  applyList_ = std::move(applicants);
  listKnown_ = known;
}

Ref<Friend> FriendData::CgiSearchFriend(std::string_view friendId) {
  RequireNickname();
  return ParseFriend(AskForText("friend/friend_search.php" + FriendIdField(friendId)));
}

void FriendData::CgiApplyFriend(std::string_view friendId) {
  RequireNickname();
  // The service is told FRIEND_MAX with applications and approvals; nothing is compared with it on
  // this side.
  NuvraBase::Connect("friend/friend_apply.php" + FriendIdField(friendId) + NuvraBase::MakeQuery("max", FRIEND_MAX));
}

void FriendData::CgiApproveFriend(std::string_view friendId) {
  RequireNickname();
  NuvraBase::Connect("friend/friend_approve.php" + FriendIdField(friendId) + NuvraBase::MakeQuery("max", FRIEND_MAX));
}

void FriendData::CgiRefuseFriend(std::string_view friendId) {
  RequireNickname();
  NuvraBase::Connect("friend/friend_refuse.php" + FriendIdField(friendId));
}

Ref<Friend> FriendData::CgiRandomFriend() {
  // Without a nickname this gives null instead of throwing, unlike the search and the other
  // requests about a player.
  return CheckRegistFriend() ? ParseFriend(AskForText("friend/friend_random.php")) : nullptr;
}

void FriendData::RequireNickname() const {
  if (!CheckRegistFriend()) throw InvalidOperationException("no nickname is registered");
}

/*
 * Exchanges company data with other players through rows of an online table: profiles of friends
 * and strangers, favours, gifts and mails. Run logs in and hands over to the method for the mode.
 * A typical exchange has three steps: WithWorld gathers on the UI thread whom to ask for, the
 * request runs outside it, and a second WithWorld enters the answers. The game can change between
 * these steps, so players are looked up again by id. AppData keeps a player in two lists, as the
 * FriendGameData received and as the FriendCompany opened from it.
 */
#include "game/subforms/friends/FriendExchange.h"

#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/JLocale.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/mail/MailManager.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"
#include "game/store/service/NuvraService.h"
#include "game/subforms/friends/SubForm2.h"

namespace {

using PlayerRows = Array<PlayerRow>;

constexpr int NET_USERS_AT_ONCE = 3;
constexpr int NET_USER_LEVEL_RANGE = 5;  // above and below the player's president

/// Waits for the task, and throws what it threw.
void WithWorld(const std::function<void(AppData&)>& task) {
  // The last argument makes the call wait. Callers depend on that: their lambdas hold locals by
  // reference and leave results in them. Network requests stay out of the task, as they would hold
  // up the UI thread.
  IApplication::GetCurrentApp().RunOnUiThread([&task] { task(*AppData::GetInstance()); }, true);
}

// Rows to ask for

PlayerRow ProfileRow(int friendId, int number) {
  // The columns that CreateFriendGameData and TakeProfile read, except for the gifts; a field
  // added there has to be asked for here too.
  return {
      friendId,
      number,
      {PlayerRow::COMPANY_NAME, PlayerRow::PRESIDENT_LEVEL, PlayerRow::RANK, PlayerRow::PROFILE, PlayerRow::NICKNAME}};
}

// Works on a copy, so SendToFriend can ask for the gift slots and then send its own row without
// them.
PlayerRow WithGifts(PlayerRow row) {
  for (const char* const slot : PlayerRow::GIFTS) row.Add(slot);
  return row;
}

// From rows to the world

bool IsListedFriend(int friendId) { return MyFriend::GetInstance()->GetFriendByFriendId(friendId) != nullptr; }

Ref<FriendGameData> FindGameData(const AppData& world, int friendId) {
  for (const Ref<FriendGameData>& data : world.friendGameDataList_) {
    if (data && data->friendId_ == friendId) return data;
  }
  return nullptr;
}

void TakeProfile(FriendGameData& data, const PlayerRow& row) {
  data.name_ = row.TextIn(PlayerRow::NICKNAME);
  data.avatarLv_ = row.NumberIn(PlayerRow::PRESIDENT_LEVEL);
  data.rank_ = row.NumberIn(PlayerRow::RANK);
  data.gifts_ = row.Gifts();
  data.friendData_ = row.GetData(PlayerRow::PROFILE);
}

Ref<FriendGameData> CreateFriendGameData(const PlayerRow& row) {
  const Ref<FriendGameData> data = New<FriendGameData>();
  data->friendId_ = row.GetFriendId();
  data->recordNumber_ = row.GetNumber();
  data->companyName_ = row.TextIn(PlayerRow::COMPANY_NAME);
  TakeProfile(*data, row);
  return data;
}

/// Null when the profile is missing or damaged: one bad player doesn't spoil the exchange.
Ref<FriendCompany> OpenProfile(FriendGameData& data, bool isRegisteredFriend) {
  try {
    if (Ref<FriendCompany> company = data.CreateFriendCompany(isRegisteredFriend)) return company;
    Log::Info(data.name_ + "さんのデータに null が入っている");
  } catch (const Exception& failure) {
    Log::Info(data.name_ + "さんのデータに null が入っている", failure);
  }
  return nullptr;
}

void AddPlayer(AppData& world, const PlayerRow& row, bool isRegisteredFriend) {
  // The profile is opened before the lists change: a player whose profile can't be opened enters
  // neither of them.
  const Ref<FriendGameData> data = CreateFriendGameData(row);
  const Ref<FriendCompany> company = OpenProfile(*data, isRegisteredFriend);
  if (!company) return;
  world.friendGameDataList_.push_back(data);
  world.friendCompanyList_.push_back(company);
}

// `company` is passed by value because ChangeNetUser hands in an element of friendCompanyList_
// itself, which the second erase would shift while it still compares.
void RemovePlayer(AppData& world, Ref<FriendCompany> company) {
  std::erase(world.friendGameDataList_, company->friend_);
  std::erase(world.friendCompanyList_, company);
}

void TakeFriendRow(AppData& world, const PlayerRow& row) {
  if (const Ref<FriendGameData> data = FindGameData(world, row.GetFriendId())) {
    TakeProfile(*data, row);
    Log::Info(data->name_ + "さんは、既にいるので上書き");
  } else if (row.GetData(PlayerRow::PROFILE)) {
    // Just the data for now; RenewFriendCompanies, which has to run after this, makes the company.
    world.friendGameDataList_.push_back(CreateFriendGameData(row));
  }
}

void RenewFriendCompanies(AppData& world) {
  for (const Ref<FriendGameData>& data : world.friendGameDataList_) {
    if (!data || !IsListedFriend(data->friendId_)) continue;
    const Ref<FriendCompany> old = world.GetFriendCompanyByFriendId(data->friendId_);
    // Somebody still held as a stranger is left alone here, though listed as a friend by now;
    // RemoveNetUsers makes that change.
    if (old && !old->isRegisteredFriend_) continue;
    const Ref<FriendCompany> company = OpenProfile(*data, true);
    if (!company) continue;
    // The new company takes the old one's place in the list, so positions don't change.
    if (old) {
      *std::ranges::find(world.friendCompanyList_, old) = company;
      Log::Info(data->name_ + "さんのデータを更新");
    } else {
      world.friendCompanyList_.push_back(company);
    }
  }
}

// Strangers

void RemoveNetUsers(AppData& world) {
  // Loops over a copy, as RemovePlayer takes entries out of the real list.
  const Array<Ref<FriendCompany>> companies = world.friendCompanyList_;
  for (const Ref<FriendCompany>& company : companies) {
    if (!company || company->isRegisteredFriend_) continue;
    // One who has accepted an application meanwhile stays, as a friend.
    company->isRegisteredFriend_ = IsListedFriend(company->friend_->friendId_);
    if (!company->isRegisteredFriend_) RemovePlayer(world, company);
  }
}

std::string NetUserTerms() {
  const std::string& country = JLocale::GetDefault().GetCountry();
  const auto isLetter = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); };
  // The country becomes part of a search expression, so nothing but two letters gets in: JP adds
  // "country=JP", while 419 or an empty value drops the condition.
  const bool hasCountry = country.size() == 2 && std::ranges::all_of(country, isLetter);
  return "pid=" + std::to_string(Config::PID) + ", ban=0, is_alive=1, reg_friend=1, d0=1" +
         (hasCountry ? ", country=" + country : "");
}

/// The profiles of a few players of about the president's level whom the game doesn't know at present.
PlayerRows FetchNetUsers() {
  int level = 0;
  WithWorld([&](AppData& world) { level = world.player_->avatar_->GetLv(); });
  NuvraService& service = *NuvraService::GetInstance();
  constexpr int NEAREST_FIRST = 2;
  // Searches by level, so a president of level 12 gets players from 7 to 17. This brings ids and a
  // few values; the profiles are fetched below for the chosen ones alone.
  const Array<GameDataRecord> found = service.ConnectGameDataSearch(
      "friendid, number, s0, v0, v1, v8", NetUserTerms(), "", PlayerRow::PRESIDENT_LEVEL, level,
      level - NET_USER_LEVEL_RANGE, level + NET_USER_LEVEL_RANGE, "5,5", NEAREST_FIRST);
  PlayerRows candidates;
  WithWorld([&](AppData& world) {
    for (const GameDataRecord& record : found) {
      const int id = record.GetFriendId();
      // Leaves out the player, the friends and whoever is already in the game. Strangers present
      // now are skipped as well, which is why callers fetch before they remove the old ones.
      if (id == service.GetFriendIdInt() || IsListedFriend(id) || FindGameData(world, id)) continue;
      if (PlayerRow(record).NumberIn(PlayerRow::FORMAT) < PlayerRow::CURRENT_FORMAT) continue;
      candidates.push_back(ProfileRow(id, record.GetNumber()));
      if (candidates.Length() == NET_USERS_AT_ONCE) break;
    }
  });
  return PlayerRow::Fetch(candidates);
}

// The player's own row

PlayerRow OwnRowToUpload(const AppData& world, int friendId) {
  const Player& company = *world.player_;
  PlayerRow row(friendId, 0);
  row.Add(PlayerRow::COMPANY_NAME, StringUtil::Replace(world.save_->strs[AppData::SAVES_NAME], "\b", ""));
  row.Add(PlayerRow::PRESIDENT_LEVEL, company.avatar_->GetLv());
  row.Add(PlayerRow::FORMAT, PlayerRow::CURRENT_FORMAT);
  // Back to zero, since ExchangeOwnRow has just taken what had gathered there. Uploading before
  // that would lose it.
  for (const char* const counter :
       {PlayerRow::MEETING_FAVOURS, PlayerRow::OUTSOURCING_FAVOURS, PlayerRow::MAIL_COUNT}) {
    row.Add(counter, std::int64_t{0});
  }
  // GIFTS has to keep the order of the company's slots, as `slot` is simply counted along.
  for (int slot = 0; const char* const column : PlayerRow::GIFTS) row.Add(column, company.GetGiftState(slot++));
  row.Add(PlayerRow::RANK, company.GetRank());
  row.Add(PlayerRow::PROFILE, FriendGameData::CreateSendData());
  row.Add(PlayerRow::MAILS, std::optional<Bytes>());
  row.Add(PlayerRow::IS_ALIVE, 1);
  row.Add(PlayerRow::BAN, company.ban_);
  return row;
}

}  // namespace

void FriendExchange::Run(int mode) {
  Lib::Log(" DB connect mode=" + std::to_string(mode));
  // Comes first for every mode; a mode without a case then does nothing more.
  PlayerRow::LogIn();
  switch (mode) {
    case SubForm2::FRIEND_DATA_MODE_RECV_FRIEND:
      return ReceiveFriends();
    case SubForm2::FRIEND_DATA_MODE_SEND_TO_FRIEND:
      return SendToFriend();
    case SubForm2::FRIEND_DATA_MODE_RECV_SEND:
      return ExchangeOwnRow();
    case SubForm2::FRIEND_DATA_MODE_RECV_NEW_FRIEND:
      return ReceiveNewFriends();
    case SubForm2::FRIEND_DATA_MODE_CHANGE_USER:
      return ChangeNetUser();
    case SubForm2::FRIEND_DATA_MODE_RECV_FRIEND_GIFT_STATES:
      return ReceiveGiftStates();
    case SubForm2::FRIEND_DATA_MODE_RECV_NET_USER:
      return ReceiveNetUsers();
  }
}

bool FriendExchange::SendsGift() const { return !info_.empty() && info_[0] == SubForm2::FRIEND_DATA_TYPE_GIFT; }

void FriendExchange::ReceiveFriends() {
  WithWorld([](AppData& world) {
    world.RemoveNullFriendCompany();
    world.RemoveFriendGameData();
  });
  PlayerRows asked;
  for (const Ref<Friend>& player : MyFriend::GetInstance()->GetFriendList()) {
    asked.push_back(WithGifts(ProfileRow(player->GetFriendIdInt(), 0)));
  }
  const PlayerRows rows = PlayerRow::Fetch(asked);

  bool netUsersAreDue = false;
  WithWorld([&](AppData& world) {
    for (const PlayerRow& row : rows) TakeFriendRow(world, row);
    RenewFriendCompanies(world);
    const std::int64_t lastTime = world.player_->lastNetUserReceivedTime_;
    // A time of 0 counts as due at once. The flag carries the answer out of the task, because
    // ReceiveNetUsers makes requests and enters the world by itself.
    netUsersAreDue = lastTime == 0 || world.player_->GetNextDay4HourSec(lastTime) < 0;
  });
  if (netUsersAreDue) ReceiveNetUsers();
  Log::Info("フレンドのデータ: " + std::to_string(rows.Length()) + "件受信完了");
}

void FriendExchange::SendToFriend() {
  const int type = info_[0], friendId = info_[1], number = info_[2];
  PlayerRow row(friendId, number);
  if (type == SubForm2::FRIEND_DATA_TYPE_MEETING) row.Increment(PlayerRow::MEETING_FAVOURS);
  if (type == SubForm2::FRIEND_DATA_TYPE_OUTSOURCING) row.Increment(PlayerRow::OUTSOURCING_FAVOURS);
  if (type == SubForm2::FRIEND_DATA_TYPE_GIFT) {
    const Array<int> gifts = WithGifts(row).Send().Gifts();
    // The first free slot is the one to fill: with slots 0 and 1 taken and 2 free, the third
    // column of GIFTS is incremented.
    const auto emptySlot = std::ranges::find(gifts, Player::GIFT_STATE_NONE);
    giftRefused_ = emptySlot == gifts.end();
    if (giftRefused_) {
      Lib::Log("------- ﾌﾚﾝﾄﾞのｷﾞﾌﾄが満タンで送れない -------");
      // No slot is free, so the gift isn't sent. The states just read replace the old ones in the
      // game, and giftRefused_ keeps the outcome.
      return WithWorld([&](AppData& world) {
        if (const Ref<FriendGameData> data = FindGameData(world, friendId)) data->gifts_ = gifts;
      });
    }
    row.Increment(PlayerRow::GIFTS.at(emptySlot - gifts.begin()));
  }
  row.Send();
}

void FriendExchange::ExchangeOwnRow() {
  const int ownId = NuvraService::GetInstance()->GetFriendIdInt();
  const PlayerRow asked(ownId, 0,
                        {PlayerRow::MEETING_FAVOURS, PlayerRow::OUTSOURCING_FAVOURS, PlayerRow::MAILS, PlayerRow::BAN});
  // Must come before the upload, which sets the counters in the same row back to zero.
  const PlayerRow delivered = WithGifts(asked).Send();

  std::optional<PlayerRow> upload;
  WithWorld([&](AppData& world) {
    // Has to run before OwnRowToUpload, which sends the gift states and the ban that are set here.
    TakeDeliveries(delivered);
    upload = OwnRowToUpload(world, ownId);
  });
  upload->Send();
  Log::Info("自分のデータ受信・送信完了");
}

void FriendExchange::TakeDeliveries(const PlayerRow& row) {
  Player& company = *AppData::GetInstance()->player_;
  company.friendMeetingNum_ = row.NumberIn(PlayerRow::MEETING_FAVOURS);
  company.friendOutsorcingNum_ = row.NumberIn(PlayerRow::OUTSOURCING_FAVOURS);
  const Array<int> gifts = row.Gifts();
  for (int slot = 0; slot < gifts.Length(); ++slot) {
    // After a failed upload the row still shows a gift that the company has, or has even used.
    if (gifts[slot] != Player::GIFT_STATE_RECEIVABLE || company.GetGiftState(slot) != Player::GIFT_STATE_NONE) continue;
    company.SetGiftState(slot, Player::GIFT_STATE_RECEIVED);
    company.giftReceived_ = giftTaken_ = true;
  }
  if (std::optional<Bytes> mails = row.GetData(PlayerRow::MAILS)) MailManager::GetInstance()->SetByteData(*mails);
  company.ban_ = row.NumberIn(PlayerRow::BAN);
}

void FriendExchange::ReceiveNewFriends() {
  FriendData::Friends players = MyFriend::GetInstance()->GetFriendList();
  std::ranges::copy(MyFriend::GetInstance()->GetNewFriendList(), std::back_inserter(players));
  PlayerRows asked;
  WithWorld([&](AppData& world) {
    for (const Ref<Friend>& player : players) {
      const int id = player->GetFriendIdInt();
      // A player may be in both lists, and AddPlayer doesn't look for doubles, so an id is asked
      // for once.
      const bool isAsked = std::ranges::count(asked, id, &PlayerRow::GetFriendId) > 0;
      if (!isAsked && !FindGameData(world, id)) asked.push_back(WithGifts(ProfileRow(id, 0)));
    }
  });
  const PlayerRows rows = PlayerRow::Fetch(asked);
  WithWorld([&](AppData& world) {
    for (const PlayerRow& row : rows) AddPlayer(world, row, true);
  });
}

void FriendExchange::ChangeNetUser() const {
  const PlayerRows rows = FetchNetUsers();
  WithWorld([&](AppData& world) {
    // info_[0] is a position in friendCompanyList_. The request comes before this, so that an
    // exception from it leaves the old stranger in place.
    RemovePlayer(world, world.friendCompanyList_[info_[0]]);
    if (rows.empty()) return Lib::Log("records が空");
    const int index = Lib::Random(rows.Length());
    AddPlayer(world, rows[index], false);
  });
}

void FriendExchange::ReceiveGiftStates() {
  PlayerRows asked;
  WithWorld([&](AppData& world) {
    for (const Ref<FriendGameData>& data : world.friendGameDataList_) asked.push_back(WithGifts({data->friendId_, 0}));
  });
  const PlayerRows rows = PlayerRow::Fetch(asked);
  WithWorld([&](AppData& world) {
    for (const PlayerRow& row : rows) {
      // Looked up again by id, as a player may have left the list during the request.
      if (const Ref<FriendGameData> data = FindGameData(world, row.GetFriendId())) data->gifts_ = row.Gifts();
    }
  });
}

// The old ones leave last: so the search finds others, and a failure costs nobody.
void FriendExchange::ReceiveNetUsers() {
  Log::Info("ネットユーザを更新");
  const PlayerRows rows = FetchNetUsers();
  WithWorld([&](AppData& world) {
    // Removal and additions share one task, so nothing else on the UI thread sees the lists in
    // between.
    RemoveNetUsers(world);
    for (const PlayerRow& row : rows) AddPlayer(world, row, false);
  });
}

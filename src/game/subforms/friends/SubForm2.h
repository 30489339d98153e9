#pragma once

#include "game/subforms/SubForm.h"
#include "game/subforms/SubFormWorker.h"

class Friend;

/// The base of the screens for friends: what they exchange with the service, one job at a time on a thread of its own,
/// and what they say when that fails.
class SubForm2 : public SubForm, protected SubFormWorker {
 public:
  using SubForm::SubForm;

  /// The steps of the friend-data exchange, as bits.
  enum FriendDataMode : int {
    FRIEND_DATA_MODE_RECV_FRIEND = 1,
    FRIEND_DATA_MODE_SEND_TO_FRIEND = 2,  // info: {FriendDataType, friend id, record number}
    FRIEND_DATA_MODE_RECV_SEND = 4,
    FRIEND_DATA_MODE_RECV_NEW_FRIEND = 8,
    FRIEND_DATA_MODE_CHANGE_USER = 16,  // info: {index of the friend company}
    FRIEND_DATA_MODE_RECV_FRIEND_GIFT_STATES = 32,
    FRIEND_DATA_MODE_RECV_NET_USER = 64,
  };
  enum FriendDataType : int {
    FRIEND_DATA_TYPE_MEETING,
    FRIEND_DATA_TYPE_OUTSOURCING,
    FRIEND_DATA_TYPE_MAIL,
    FRIEND_DATA_TYPE_GIFT,
  };
  enum GetEventType : int { GET_EVENT_TYPE_IDEA, GET_EVENT_TYPE_CHARA };
  enum WebMode : int { WEB_MODE_CHAT, WEB_MODE_RANKING };
  /// The result is 0 when every step succeeded, else EXCHANGE_FAILED.
  static constexpr int EXCHANGE_FAILED = 1;
  static Ref<SubForm> CreateFriendData(int mode, Array<int> info = {});
  static Ref<SubForm> CreateFriendApply(const Ref<FriendCompany>& friendCompany, const Ref<Friend>& applicant);
  /// `scr`: {GetEventType, id, ...}
  static Ref<SubForm> CreateGetEvent(Array<int> scr);
  static Ref<SubForm> CreateGiftPresentChance(bool isAfterDevelop);
  static Ref<SubForm> CreateGiftSend(bool isAfterDevelop);
  static Ref<SubForm> CreateChatView(std::optional<std::string> groupId = {});
  static Ref<SubForm> CreateRanking();

  /// The notice of a failed friend request. `msg` is the service's text; empty gives a general one.
  static Ref<MyFormBase> MakeErrorDialog(std::string_view msg, const Replacement& args = {});
  /// Its main text and, after a "&", its second one. A "|" begins a new line.
  static Array<std::string> SplitErrorText(std::string_view msg, int friendMax, const Replacement& args);

 protected:
  /// Pays for a search for companies, which then stands in this screen's place.
  void StartSearch(int stamina);
  /// True once after each search. One that failed has cost nothing.
  bool TakeSearchEnd();
  void StartWorker(std::function<void()> job) { SubFormWorker::StartWorker(shared_from_this(), std::move(job)); }

 private:
  int searchStamina_ = 0;  // paid for the last search
};

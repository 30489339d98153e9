/*
 * Brings friends, applicants and their companies into the game through its own friend operations.
 * After each change on the service's side the list is fetched again, because the game's copy
 * doesn't follow by itself.
 */
#include "robot/Friendships.h"

#include <chrono>

#include "engine/system/Clock.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/FormManager.h"
#include "game/subforms/friends/SubForm2.h"
#include "robot/Companies.h"
#include "robot/Robot.h"

void MakeFriends(std::initializer_list<int> friendIds) {
  for (const int id : friendIds) MyFriend::GetInstance()->CgiApplyFriend(std::to_string(id));
  // Moves the clock on by 61 seconds, given in nanoseconds, instead of waiting for the answers.
  engine::Clock::Advance(std::chrono::nanoseconds(std::chrono::seconds(61)).count());
  MyFriend::GetInstance()->RefreshFriendList();
}

void AttractApplicant() {
  MyFriend& friends = *MyFriend::GetInstance();
  friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_MY] = 30;
  friends.ReportPlayTime();
  friends.RefreshFriendList();
}

int RunExchange(Robot& robot, int modes, Array<int> info) {
  const Ref<SubForm> exchange = SubForm2::CreateFriendData(modes, std::move(info));
  FormManager::GetInstance()->Push(exchange);
  // An index of -1 means the form has left the stack; the reference held here keeps its result
  // readable.
  robot.WaitUntil([&] { return FormManager::GetInstance()->GetFormIndex(*exchange) == -1; });
  return exchange->GetResult();
}

void Companies::WithFriends(Robot& robot) {
  MyFriend& friends = *MyFriend::GetInstance();
  // This comes first because it fills the list of new friends that the loop pays.
  MakeFriends({100101, 100302, 100503});
  for (const Ref<Friend>& newFriend : friends.GetNewFriendList()) friends.PayNewFriendBonus(newFriend);
  RunExchange(robot, SubForm2::FRIEND_DATA_MODE_RECV_FRIEND);
}

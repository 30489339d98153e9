#include "localservice/scripts/Friends.h"

#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/text/URLEncoder.h"
#include "framework/service/ErrorCode.h"
#include "framework/service/client/Wire.h"
#include "localservice/Wire.h"
#include "localservice/world/World.h"

// In the text of a refusal "|" breaks the line and "&" begins the second text; the game fills in "<0>", the other's
// nickname, and "<friend_max>".

namespace localservice {
namespace {

std::string FriendRecord(Call& call, const Person& person) {
  const World world(call);
  const int state = call.Caller().RelationTo(person.Id()).state;
  return StringUtil::Join("|", person.Id(), URLEncoder::Encode(person.Nickname(call.request.IsJapanese())), state,
                          world.MinutesPlayed(person), world.LastStart(person) / SECOND);
}

/// The player may have typed anything.
std::optional<Person> NamedPerson(Call& call) {
  constexpr std::size_t mostDigits = 9;
  const std::string text = call.request.Text("friendid");
  if (!service::IsDecimal(text) || text.size() > mostDigits) return std::nullopt;
  const int id = std::stoi(text);
  return Person::Exists(id) && id != call.Caller().id ? std::optional(Person(id)) : std::nullopt;
}

void CheckRoomForFriend(Call& call) {
  if (std::ssize(call.Caller().Relations(Relation::FRIEND)) < call.request.Int("max")) return;
  throw Refusal(ErrorCode::ERROR_FRIEND_FULL, "これ以上登録できません。&ﾌﾚﾝﾄﾞは<friend_max>人まで登録できます",
                "Your list is full.&You can have <friend_max> friends");
}

}  // namespace

std::string Friends::Register(Call& call) {
  Account& player = call.Caller();
  if (call.request.Has("name")) player.nickname = StringUtil::Replace(call.request.Text("name"), "\b", "");
  if (call.request.Has("m")) player.minutes = call.request.Int("m");
  return {};
}

std::string Friends::List(Call& call) {
  World(call).UpdateRelations();
  Array<std::string> records;
  for (const Relation::State state : {Relation::FRIEND, Relation::APPLICANT}) {
    for (const Relation& each : call.Caller().Relations(state)) records.push_back(FriendRecord(call, Person(each.id)));
  }
  return StringUtil::Join(",", records);
}

std::string Friends::Search(Call& call) {
  const std::optional<Person> person = NamedPerson(call);
  return person ? FriendRecord(call, *person) : "";
}

std::string Friends::Suggest(Call& call) { return FriendRecord(call, World(call).MeetStranger()); }

std::string Friends::Apply(Call& call) {
  const std::optional<Person> person = NamedPerson(call);
  if (!person) throw Refusal(ErrorCode::ERROR_FRIEND_SEARCH_NOT_FOUND, "見つかりませんでした", "Nobody was found.");
  const Relation::State state = call.Caller().RelationTo(person->Id()).state;
  if (state == Relation::FRIEND) {
    throw Refusal(ErrorCode::ERROR_FRIEND_ALREADY_FRIEND, "<0>さんとはもうﾌﾚﾝﾄﾞです", "<0> is|already your friend.");
  }
  if (state == Relation::ASKED) {
    throw Refusal(ErrorCode::ERROR_FRIEND_ALREADY_APPLY, "<0>さんには申請済みです", "You have already|asked <0>.");
  }
  CheckRoomForFriend(call);
  call.Caller().Relate(person->Id(), state == Relation::APPLICANT ? Relation::FRIEND : Relation::ASKED, call.now);
  return {};
}

std::string Friends::Approve(Call& call) {
  const std::optional<Person> person = NamedPerson(call);
  if (!person || call.Caller().RelationTo(person->Id()).state != Relation::APPLICANT) {
    throw Refusal(ErrorCode::ERROR_FRIEND_FAILE_APPROBE, "承認できませんでした", "Could not approve.");
  }
  CheckRoomForFriend(call);
  call.Caller().Relate(person->Id(), Relation::FRIEND, call.now);
  return {};
}

std::string Friends::Refuse(Call& call) {
  if (const auto person = NamedPerson(call)) call.Caller().Relate(person->Id(), Relation::STRANGER, call.now);
  return {};
}

}  // namespace localservice

#include "localservice/Call.h"

#include "localservice/Wire.h"
#include "localservice/world/Person.h"

namespace localservice {

Account& Call::Caller() {
  const int id = request.Int("userid");
  if (id <= 0) throw Refusal::BadValue();
  const bool isKnown = state.accounts.contains(id);
  Account& account = state.Open(id);
  if (isKnown) return account;
  for (const int friendId : settings.knownFriends()) {
    if (Person::Exists(friendId)) account.Relate(friendId, Relation::FRIEND, now);
  }
  return account;
}

}  // namespace localservice

#include "localservice/ServiceState.h"

#include <algorithm>

namespace localservice {

int Account::Published(const std::string& column) const {
  // Far beyond any level or rank, and safe to add to.
  constexpr std::int64_t most = 1'000'000;
  const std::int64_t value = rows.contains(MAIN_ROW) ? rows.at(MAIN_ROW).Number(column) : 0;
  return static_cast<int>(std::clamp(value, -most, most));
}

Relation Account::RelationTo(int other) const {
  const auto found = std::ranges::find(relations, other, &Relation::id);
  return found == relations.end() ? Relation{.id = other} : *found;
}

std::vector<Relation> Account::Relations(Relation::State state) const {
  std::vector<Relation> found = relations;
  std::erase_if(found, [state](const Relation& relation) { return relation.state != state; });
  return found;
}

void Account::Relate(int other, Relation::State state, std::int64_t now) {
  std::erase_if(relations, [other](const Relation& relation) { return relation.id == other; });
  if (state != Relation::STRANGER) relations.push_back({other, state, now});
}

Account& ServiceState::Open(int id) {
  return accounts.try_emplace(id, Account{.id = id, .dice = Dice{id}}).first->second;
}

}  // namespace localservice

/*
 * Matches the rows of the balance table with the BalanceNumber objects that have registered
 * themselves, and stores each row's value in its object.
 */
#include "game/data/tables/Balance.h"

#include <map>

#include "game/data/tables/StringArrayStream.h"

namespace {

// The map is created on first use, so it exists for the first number registered, whichever
// source's statics are initialized first.
std::map<std::string, BalanceNumber*>& NumbersByName() {
  static std::map<std::string, BalanceNumber*> numbers;
  return numbers;
}

}  // namespace

BalanceNumber::BalanceNumber(const char* name) { NumbersByName()[name] = this; }

void BalanceNumber::Load(const Array<std::string>& lines, int& row) {
  // Works on a copy, so the registry stays complete for the next load. Each row takes its name
  // out; a repeated name is therefore no longer found, and what remains at the end had no row.
  auto missing = NumbersByName();
  for (row = 0; row < lines.Length(); ++row) {
    StringArrayStream columns(lines[row]);
    const std::string name = columns.GetString();
    const auto number = missing.extract(name);
    if (!number) throw FormatException("balance.tsv: " + name + " is unknown or comes twice");
    number.mapped()->value_ = columns.GetInt();
  }
  if (!missing.empty()) throw FormatException("balance.tsv lacks " + missing.begin()->first);
}

/*
 * Turns rows into requests to NuvraService and its answers back into rows.
 */
#include "game/online/friends/PlayerRow.h"

#include "game/store/service/NuvraService.h"

PlayerRow::PlayerRow(int friendId, int number, std::initializer_list<const char*> columns)
    : GameDataRecord(friendId, number, true) {
  for (const char* const column : columns) Add(column);
}

// An absent or empty column is caught first, so GetInteger is asked only when there is text.
int PlayerRow::NumberIn(const std::string& column) const { return TextIn(column).empty() ? 0 : GetInteger(column); }

Array<int> PlayerRow::Gifts() const {
  Array<int> states;
  // Keeps the order of GIFTS, so an index in the result is also the slot's index.
  for (const char* const slot : GIFTS) states.push_back(NumberIn(slot));
  return states;
}

void PlayerRow::LogIn() {
  NuvraService& service = *NuvraService::GetInstance();
  if (!service.IsLogin()) service.ConnectLogin(true, false);
}

PlayerRow PlayerRow::Send() const { return PlayerRow(NuvraService::GetInstance()->ConnectGameData(*this)); }

Array<PlayerRow> PlayerRow::Fetch(const Array<PlayerRow>& rows) {
  const Array<GameDataRecord> asked(rows.begin(), rows.end());
  Array<PlayerRow> answered;
  for (const GameDataRecord& record : NuvraService::GetInstance()->ConnectGameData(asked)) {
    // The answer can be shorter than the question, so its indices need not match those of `rows`.
    if (record.Exist()) answered.emplace_back(record);
  }
  return answered;
}

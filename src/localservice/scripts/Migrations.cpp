/*
 * Moves a player's saves to another device, with the step chosen by the request's "mode". A start
 * stores the body under a fresh code in call.state, and later steps find that entry again by "pw".
 * An entry leaves MIGRATION_START once, for complete or none, and loses its saves on the way, so
 * "read" works only before that.
 */
#include "localservice/scripts/Migrations.h"

#include "framework/service/ErrorCode.h"
#include "framework/service/NuvraBase.h"
#include "localservice/Wire.h"

namespace localservice {
namespace {

constexpr std::int64_t MIGRATION_LIFE = 7 * DAY;
constexpr std::size_t MIGRATION_CODE_LENGTH = 12;
/// Without those that are easily taken for each other.
constexpr std::string_view MIGRATION_CODE_LETTERS = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

Refusal UnknownMigration() { return {ErrorCode::ERROR_PARAM_NG, "ｺｰﾄﾞが正しくありません", "This code is not valid."}; }

std::string StartMigration(Call& call) {
  Account& owner = call.Caller();
  std::string code;
  while (code.size() < MIGRATION_CODE_LENGTH) code += owner.dice.Pick(MIGRATION_CODE_LETTERS);
  call.state.migrations[code] = {owner.id, call.now, NuvraBase::MIGRATION_START, call.request.Body()};
  return code;
}

/// Only one that is under way can end, and only once.
void EndMigration(Migration& migration, int state) {
  // A repeated end changes nothing: a cancel that follows a complete leaves MIGRATION_COMPLETE,
  // and the answer reports that state.
  if (migration.state != NuvraBase::MIGRATION_START) return;
  migration.state = state;
  migration.saves.clear();
}

}  // namespace

std::string Migrations::Answer(Call& call) {
  // Runs before the lookup, so an expired code is unknown even when no request came in the
  // meantime. An age of exactly seven days still counts as valid.
  std::erase_if(call.state.migrations,
                [&](const auto& each) { return call.now - each.second.started > MIGRATION_LIFE; });
  const std::string mode = call.request.Text("mode");
  if (mode == "start") return StartMigration(call);

  const auto found = call.state.migrations.find(call.request.Text("pw"));
  if (found == call.state.migrations.end()) {
    // The old device must be able to leave a transfer that has expired.
    if (mode == "state" || mode == "cancel") return std::to_string(NuvraBase::MIGRATION_NONE);
    throw UnknownMigration();
  }
  Migration& migration = found->second;
  if (mode == "check") return std::to_string(migration.owner);
  if (mode == "read") {
    if (migration.state != NuvraBase::MIGRATION_START) throw UnknownMigration();
    return migration.saves;
  }
  if (mode == "complete" || mode == "cancel") {
    EndMigration(migration, mode == "complete" ? NuvraBase::MIGRATION_COMPLETE : NuvraBase::MIGRATION_NONE);
  } else if (mode != "state") {
    throw Refusal::BadValue();
  }
  return std::to_string(migration.state);
}

}  // namespace localservice

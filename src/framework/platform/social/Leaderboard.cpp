/*
 * Maps the game's leaderboard ids to the platform's keys and passes scores and rank queries to the
 * plugin. Lookups depend on a table loaded by SetData and treat a board that is off like a missing
 * one. A query runs in steps: StartRankingLoad sends the keys, IsEndRankingLoad is polled, then
 * GetResultRankingLoad gives the answer.
 */
#include "framework/platform/social/Leaderboard.h"

#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"

void Leaderboard::LeaderboardData::Load(const std::string& line) {
  const Array<std::string> fields = StringUtil::Split(line, "\t");
  id_ = JInteger::ParseInt(fields[0]);
  key_ = fields[1];
  // A line of two fields leaves the board on and without a title.
  if (fields.Length() > 2) enable_ = JInteger::ParseInt(fields[2]) != 0;
  if (fields.Length() > 3) title_ = fields[3];
}

void Leaderboard::SetData(const std::optional<Array<std::string>>& leaderboards) {
  if (leaderboards) book_.Load(*leaderboards);
}

std::string Leaderboard::GetKey(int leaderboardId) {
  const LeaderboardData* const board = book_.Find(leaderboardId);
  if (!board) return {};
  if (board->enable_) return board->key_;
  // The book found the record and logged nothing, so the refusal is logged here. Callers see the
  // same empty key as for an unknown id, and Send drops the score.
  book_.LogRefusal(leaderboardId, "Flag Disable");
  return {};
}

std::string Leaderboard::GetAllKey() {
  if (!book_.records) return {};
  std::string keys;
  for (const LeaderboardData& board : *book_.records) {
    // Boards without a key are passed over, so no two bars meet: keys "a", none and "c" give
    // "a|c".
    if (board.enable_ && !board.key_.empty()) keys += (keys.empty() ? "" : "|") + board.key_;
  }
  Log::Info("GetAllKey(" + keys + ")");
  return keys;
}

bool Leaderboard::IsLogin() { return NuvraPlugin::IsAuthenticateNativeUser(); }

void Leaderboard::Show() { NuvraPlugin::ShowScores(); }

void Leaderboard::Send(int leaderboardId, std::int64_t score) {
  const std::string key = GetKey(leaderboardId);
  if (key.empty()) return;
  Log::Info("Leaderboard.SendS( " + key + " / " + std::to_string(score) + " )");
  NuvraPlugin::SendScore(key, score);
}

bool Leaderboard::StartRankingLoad() {
  const std::string keys = GetAllKey();
  Log::Info("StartRankingLoad(" + keys + ")");
  if (!keys.empty()) NuvraPlugin::StartRankingLoad(keys);
  return !keys.empty();
}

int Leaderboard::IsEndRankingLoad() { return NuvraPlugin::IsEndRankingLoad(); }

std::string Leaderboard::GetResultRankingLoad() { return NuvraPlugin::GetResultRankingLoad(); }

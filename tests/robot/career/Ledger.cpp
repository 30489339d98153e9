#include "robot/career/Ledger.h"

#include <cmath>
#include <cstdio>
#include <iomanip>
#include <ostream>
#include <string>

namespace career {
namespace {

constexpr int COLUMNS_NUM = 19;
constexpr std::array<int, COLUMNS_NUM> COLUMN_WIDTHS{2, 4, 5, 5, 5, 4, 7, 5, 6, 7, 7, 8, 6, 6, 7, 5, 9, 6, 4};

std::string Rounded(const Ledger::Mean& mean) {
  return mean.count == 0 ? "-" : std::to_string(std::llround(mean.sum / mean.count));
}

std::string Hours(std::int64_t millis) {
  const std::int64_t tenths = millis / 360'000;
  return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
}

void WriteCells(std::ostream& out, const std::array<std::string, COLUMNS_NUM>& cells, const std::string& hours) {
  for (int column = 0; column < COLUMNS_NUM; ++column) out << std::setw(COLUMN_WIDTHS[column]) << cells[column];
  out << std::setw(6) << hours << "\n";
}

}  // namespace

void Ledger::WriteHeading(std::ostream& out) {
  WriteCells(out,
             {"R", "rel", "team", "S", "HP", "r.g", "cardHP", "blow", "p", "free", "paid", "running", "exp", "next",
              "L", "won%", "money", "coins", "day"},
             "hours");
}

void Ledger::WriteRow(std::ostream& out, int rank) const {
  using std::to_string;
  const Rank& row = ranks[rank];
  WriteCells(out,
             {to_string(rank), to_string(row.titles), Rounded(row.team), Rounded(row.strength), Rounded(row.hp),
              Rounded(row.ideaRank) + "." + Rounded(row.grade), Rounded(row.cardHp), Rounded(row.blow),
              Rounded(row.param), Rounded(row.freeProceeds), Rounded(row.paidProceeds), Rounded(row.running),
              Rounded(row.exp), to_string(row.nextExp), row.dearestPurchase > 0 ? to_string(row.dearestPurchase) : "-",
              Rounded(row.won), to_string(row.money), to_string(row.coins), to_string(row.day)},
             Hours(row.playedMillis));
}

void Ledger::WriteSummary(std::ostream& out) const {
  constexpr const char* NAMES[DEEDS_NUM] = {"hired",         "gifts",          "evolutions",      "furniture",
                                            "floor works",   "upgrades",       "meetings",        "jobs outsourced",
                                            "award entries", "platform works", "partners' steps", "reinforcements",
                                            "stocked plans"};
  out << day << " days, " << Hours(playedMillis) << " hours, " << titles << " titles";
  for (int deed = 0; deed < DEEDS_NUM; ++deed) out << ", " << deeds[deed] << " " << NAMES[deed];
  out << "\n";
}

}  // namespace career

/*
 * Prints the ledger as a table with a row for each rank, a legend and a closing line of totals.
 * COLUMNS sets the order, widths and headings, and WriteCells applies the widths to the heading
 * and the rows alike, so that they line up.
 */
#include "robot/career/Ledger.h"

#include <cmath>
#include <cstdio>
#include <iomanip>
#include <ostream>
#include <string>

namespace career {
namespace {

struct Column {
  const char* heading;
  int width;
  // Null where the row leaves it out, as for coins, day and hours, which the text for money
  // covers; WriteLegend skips those.
  const char* meaning;
};
constexpr Column COLUMNS[] = {
    {"R", 2, "rank of the company"},
    {"rel", 4, "titles when the rank was reached"},
    {"team", 5, "members"},
    {"S", 5, "strength of a member: the usual blow"},
    {"HP", 5, "hit points of a member"},
    {"r.g", 4, "rank of the ideas, and the title's grade"},
    {"cardHP", 7, "hit points of an idea's card"},
    {"blow", 5, "plain blow of a card"},
    {"p", 6, "points that a title got, for each of its values"},
    {"free", 7, "what a free title earned in its sale"},
    {"paid", 7, "the same of a paid one"},
    {"running", 8, "what the running games earn in half an hour"},
    {"exp", 6, "the company's experience from a title"},
    {"next", 6, "experience that the next rank takes"},
    {"L", 7, "dearest purchase: furniture, an upgrade or an evolution"},
    {"won%", 5, "cards that were beaten"},
    {"money", 9, "when the rank was reached, as are coins, day and hours of play"},
    {"coins", 6},
    {"day", 4},
    {"hours", 6},
    {"waits", 6, "for plans, of these hours"},
};
constexpr int COLUMNS_NUM = std::size(COLUMNS);

std::string Rounded(const Ledger::Mean& mean) {
  // The dash also avoids dividing by a count of 0. A sum of 7 over 2 is 3.5 and prints as 4.
  return mean.count == 0 ? "-" : std::to_string(std::llround(mean.Value()));
}

std::string Hours(std::int64_t millis) {
  // A tenth of an hour is 360,000 ms, and the rest is dropped: 5,400,000 ms print as 1.5, one
  // millisecond less as 1.4.
  const std::int64_t tenths = millis / 360'000;
  return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
}

void WriteCells(std::ostream& out, const std::array<std::string, COLUMNS_NUM>& cells) {
  // setw holds for one item only, so it is set again for each cell. A longer text isn't cut but
  // pushes the rest of the row to the right.
  for (int column = 0; column < COLUMNS_NUM; ++column) out << std::setw(COLUMNS[column].width) << cells[column];
  out << "\n";
}

}  // namespace

void Ledger::WriteHeading(std::ostream& out) {
  std::array<std::string, COLUMNS_NUM> headings;
  std::ranges::transform(COLUMNS, headings.begin(), &Column::heading);
  WriteCells(out, headings);
}

void Ledger::WriteLegend(std::ostream& out) {
  for (const Column& column : COLUMNS) {
    // Unlike setw, left stays set on the stream, and WriteCells uses the alignment that it finds.
    if (column.meaning) out << "  " << std::left << std::setw(9) << column.heading << column.meaning << "\n";
  }
}

void Ledger::WriteRow(std::ostream& out, int rank) const {
  using std::to_string;
  const Rank& row = ranks[rank];
  // The cells must follow the order of COLUMNS. One too few still compiles and leaves the last
  // column blank. Idea rank 2 and grade 3 share a cell as 2.3, which isn't a decimal number.
  WriteCells(out,
             {to_string(rank),           to_string(row.titles),     Rounded(row.team),
              Rounded(row.strength),     Rounded(row.hp),           Rounded(row.ideaRank) + "." + Rounded(row.grade),
              Rounded(row.cardHp),       Rounded(row.blow),         Rounded(row.param),
              Rounded(row.freeProceeds), Rounded(row.paidProceeds), Rounded(row.running),
              Rounded(row.exp),          to_string(row.nextExp),    to_string(row.dearestPurchase),
              Rounded(row.won),          to_string(row.money),      to_string(row.coins),
              to_string(row.day),        Hours(row.playedMillis),   Hours(row.waitedMillis)});
}

void Ledger::WriteSummary(std::ostream& out) const {
  // In the order of Deed. A new deed needs its name at the same place, or the array ends in a null
  // pointer.
  constexpr const char* NAMES[DEEDS_NUM] = {"hired",        "gifts",          "evolutions",      "furniture",
                                            "floor works",  "upgrades",       "meetings",        "jobs outsourced",
                                            "awards won",   "platform works", "partners' steps", "reinforcements",
                                            "stocked plans"};
  out << day << " days, " << Hours(playedMillis) << " hours, " << titles << " titles";
  for (int deed = 0; deed < DEEDS_NUM; ++deed) out << ", " << deeds[deed] << " " << NAMES[deed];
  out << "\n";
}

}  // namespace career

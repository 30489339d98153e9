/*
 * Plays a career as a row of sittings, two a day, each in a process of its own, until the wanted
 * rank is completed. The ledger is shared between the processes and carries the progress from one
 * sitting to the next, while the robot's report file is read after each and joined at the end. Run
 * gives no ledger if a sitting fails or the company stops releasing titles.
 */
#include "robot/career/Career.h"

#include <fstream>
#include <iostream>
#include <map>

#include "base/Exceptions.h"
#include "robot/OwnProcess.h"
#include "robot/career/Ledger.h"
#include "robot/career/Sitting.h"

namespace career {
namespace {

using std::chrono::days, std::chrono::hours, std::chrono::milliseconds;

constexpr hours SITTING_HOURS[] = {hours(8), hours(19)};
constexpr int SITTINGS_A_DAY = std::size(SITTING_HOURS);
/// So many sittings without a title, and the company is stuck.
constexpr int IDLE_SITTINGS_MAX = 3;

/// The robot's reports of all sittings, joined section by section.
class JoinedReport {
 public:
  explicit JoinedReport(std::string path) : path_(std::move(path)) {}

  // Has to run after each sitting, before the next one writes its report to the same path.
  void AddLatest() {
    std::ifstream in(path_);
    std::string heading;
    for (std::string line; std::getline(in, line);) {
      // A set per heading drops lines that several sittings share and sorts the rest. Both
      // branches are cast to void to give them one type.
      line.starts_with("# ") ? void(heading = line) : void(sections_[heading].insert(line));
    }
  }

  void Write() const {
    std::ofstream out(path_);
    for (const auto& [heading, lines] : sections_) {
      out << heading << "\n";
      for (const std::string& line : lines) out << line << "\n";
    }
  }

  const std::set<std::string>& Screens() { return sections_["# Screens"]; }

 private:
  const std::string path_;
  std::map<std::string, std::set<std::string>> sections_;
};

bool SitInOwnProcess(const Robot::Setup& setup, int rank, Ledger& ledger) {
  const auto failure = LiveInOwnProcess(setup, [&](Robot& robot) {
    Sitting(robot, ledger, rank).Play();
    robot.Finish();
  });
  if (failure) std::cerr << "sitting " << ledger.sitting + 1 << " " << *failure << "\n";
  return !failure;
}

}  // namespace

std::optional<Ledger> Run(Robot::Setup setup, int rank, std::ostream& out) {
  if (rank < 2 || rank > Ledger::RANK_MAX) throw ArgumentException("a career can't end at this rank");
  const AcrossLives<Ledger> shared;
  Ledger& ledger = *shared;
  JoinedReport report(setup.reportFolder + "/report.txt");
  // Rounded down to midnight, so that the sitting hours count from the start of a day.
  const milliseconds firstDay = std::chrono::floor<days>(milliseconds(setup.player.startMillis));
  setup.paints = false;
  // Leaves each career a thousand seeds for its sittings: career 3 uses 3000, 3001 and so on, and
  // career 4 starts at 4000.
  setup.seed *= 1000;

  Ledger::WriteHeading(out);
  for (int written = 0, idle = 0; written < rank; ++ledger.sitting, ++setup.seed) {
    ledger.day = ledger.sitting / SITTINGS_A_DAY + 1;
    // Sitting 5 falls on day 5 / 2 + 1 = 3 and, with remainder 1, starts at 19:00.
    const milliseconds start = firstDay + days(ledger.day - 1) + SITTING_HOURS[ledger.sitting % SITTINGS_A_DAY];
    setup.player.startMillis = start.count();
    const int titlesBefore = ledger.titles;
    // Rows still in the buffer could otherwise be copied into the new process and written twice.
    out.flush();
    if (!SitInOwnProcess(setup, rank, ledger)) return std::nullopt;

    report.AddLatest();
    while (written < ledger.completedRank) ledger.WriteRow(out, ++written);
    // Counts sittings in a row, so a single new title sets it back to 0.
    idle = ledger.titles > titlesBefore ? 0 : idle + 1;
    if (idle == IDLE_SITTINGS_MAX) {
      std::cerr << "the company is stuck: no title in " << idle << " sittings\n";
      return std::nullopt;
    }
  }
  report.Write();
  ledger.WriteSummary(out);
  out << report.Screens().size() << " screens:";
  for (const std::string& screen : report.Screens()) out << " " << screen;
  out << "\n";
  return ledger;
}

}  // namespace career

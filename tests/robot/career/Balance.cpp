/*
 * Measures the balance of the game by playing 64 careers and reducing each figure to a mean and
 * its standard error. PlayForBalance forks one process per core, and each plays its share of the
 * seeds and leaves the ledgers in memory that the parent reads once all children have ended. The
 * resulting text is what CompareWithSound checks against the kept file and what KeepAsSound writes
 * there.
 */
#include "robot/career/Balance.h"

#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cmath>
#include <fstream>
#include <sstream>
#include <thread>

#include "base/Exceptions.h"
#include "robot/OwnProcess.h"
#include "robot/career/Career.h"
#include "support/TestFolder.h"

namespace career {
namespace {

constexpr const char* SOUND_FIGURES = REPOSITORY "/tests/robot/career/balance.txt";
constexpr int CAREERS = 64, LAST_RANK = 5;
/// Without a change, two means differ by so many standard errors once in 16,000 times.
constexpr double CLEAR_DIFFERENCE = 4;

using Careers = std::array<std::optional<Ledger>, CAREERS>;

struct Figure {
  const char* name;
  double (*of)(const Ledger& career);
};
constexpr Figure FIGURES[] = {
    {"hours", [](const Ledger& career) { return career.ranks[LAST_RANK].playedMillis / 3.6e6; }},
    {"strength", [](const Ledger& career) { return career.ranks[LAST_RANK].strength.Value(); }},
    {"damage", [](const Ledger& career) { return career.damage.Value(); }},
    {"experience", [](const Ledger& career) { return career.exp.Value(); }},
    {"sales", [](const Ledger& career) { return career.sales.Value(); }},
};

void PlayShare(Careers& careers, int player, int players, const std::string& reportFolder) {
  // Each player takes every `players`-th seed, so no two write the same entry: of 8 players,
  // number 2 plays 2, 10, 18 and so on up to 58.
  for (int seed = player; seed < CAREERS; seed += players) {
    const TestFolder folder;
    Robot::Setup setup{.seed = seed, .reportFolder = reportFolder + "/" + std::to_string(seed)};
    setup.player.dataFolder = folder.Path();
    // The table of the career is written here and dropped; the ledger is what counts.
    std::ostringstream table;
    careers[seed] = Run(setup, LAST_RANK, table);
  }
}

}  // namespace

std::string PlayForBalance(const std::string& reportFolder) {
  const AcrossLives<Careers> careers;
  const int players = static_cast<int>(std::thread::hardware_concurrency());
  for (int player = 0; player < players; ++player) {
    if (fork() != 0) continue;
    PlayShare(*careers, player, players, reportFolder);
    // The child must end here, or it would go on with the loop and fork players of its own. _Exit
    // also skips the destructors and buffers it has inherited from the parent.
    std::_Exit(0);
  }
  while (wait(nullptr) > 0) continue;

  std::ostringstream figures;
  for (const auto& [name, of] : FIGURES) {
    double sum = 0, squares = 0;
    for (const std::optional<Ledger>& career : *careers) {
      // An entry is still empty if its career failed or its process died before storing it.
      if (!career) throw InvalidOperationException("a career failed");
      sum += of(*career), squares += of(*career) * of(*career);
    }
    const double mean = sum / CAREERS, variance = squares / CAREERS - mean * mean;
    // The variance is divided by 64 - 1 to get the squared standard error of the mean: a variance
    // of 63 gives an error of 1.
    figures << name << " " << mean << " " << std::sqrt(variance / (CAREERS - 1)) << "\n";
  }
  return figures.str();
}

std::string CompareWithSound(const std::string& figures) {
  std::ifstream sound(SOUND_FIGURES);
  std::istringstream present(figures);
  std::ostringstream differences;
  std::string name, now, error;  // "nan", too, which no stream reads as a number
  for (double before = 0, errorBefore = 0; present >> name >> now >> error;) {
    // Figures are matched by position, so the kept file must list them in the order of FIGURES.
    sound >> name >> before >> errorBefore;
    const double difference = std::abs(std::stod(now) - before);
    // Errors of 3 and 4 combine to 5, so a difference of up to 20 passes. With "nan" the
    // comparison is false and the figure is reported.
    if (difference <= CLEAR_DIFFERENCE * std::hypot(std::stod(error), errorBefore)) continue;
    differences << name << ": " << before << " -> " << now << "\n";
  }
  return differences.str();
}

void KeepAsSound(const std::string& figures) { std::ofstream(SOUND_FIGURES) << figures; }

}  // namespace career

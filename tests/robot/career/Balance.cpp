#include "robot/career/Balance.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>
#include <sstream>
#include <vector>

#include "base/Exceptions.h"
#include "robot/career/Career.h"
#include "support/TestFolder.h"

namespace career {
namespace {

constexpr const char* SOUND_FIGURES = REPOSITORY "/tests/robot/career/balance.txt";
constexpr int LAST_RANK = 5, SEEDS[] = {4, 8};  // these also buy upgrades in time
/// Of the larger figure, and so much at least.
constexpr double CLEAR_SHARE = 0.15, CLEAR_DIFFERENCE = 3;

std::vector<std::string> ReadCells(std::istream& tables) {
  std::string line;
  std::getline(tables, line);
  std::istringstream words(line);
  return {std::istream_iterator<std::string>(words), {}};
}

/// "-" stands for the mean of no titles, which is luck.
bool DifferClearly(const std::string& first, const std::string& second) {
  if (first == "-" || second == "-") return false;
  const double a = std::stod(first), b = std::stod(second);
  return std::abs(a - b) > std::max(CLEAR_DIFFERENCE, CLEAR_SHARE * std::max(a, b));
}

}  // namespace

std::string PlayForBalance(const std::string& reportFolder) {
  std::string tables;
  for (const int seed : SEEDS) {
    const TestFolder folder;
    Robot::Setup setup{.seed = seed, .reportFolder = reportFolder};
    setup.player.dataFolder = folder.Path();
    std::stringstream career;
    if (!Run(setup, LAST_RANK, career)) throw InvalidOperationException("a career failed:\n" + career.str());
    std::string line;
    for (int row = 0; row <= LAST_RANK && std::getline(career, line); ++row) tables += line + "\n";
  }
  return tables;
}

std::string CompareWithSound(const std::string& tables) {
  std::ifstream sound(SOUND_FIGURES);
  std::istringstream present(tables);
  std::ostringstream differences;
  for (const int seed : SEEDS) {
    const std::vector<std::string> headings = ReadCells(present);
    if (ReadCells(sound) != headings) return "The sound figures have other columns.\n";
    for (int rank = 1; rank <= LAST_RANK; ++rank) {
      const std::vector<std::string> before = ReadCells(sound), now = ReadCells(present);
      for (std::size_t i = 0; i < headings.size(); ++i) {
        if (!DifferClearly(before.at(i), now.at(i))) continue;
        differences << "seed " << seed << ", rank " << rank << ", " << headings[i] << ": " << before[i] << " -> "
                    << now[i] << "\n";
      }
    }
  }
  return differences.str();
}

void KeepAsSound(const std::string& tables) { std::ofstream(SOUND_FIGURES) << tables; }

}  // namespace career

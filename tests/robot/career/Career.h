#pragma once

#include <iosfwd>
#include <optional>

#include "robot/Robot.h"
#include "robot/career/Ledger.h"

/// Plays a new company by touch, as a sensible player would: two sittings a day, no coins bought.
namespace career {

/// Until the company has that rank; the setup's seed repeats the run. Each sitting is a process of its own. Writes a
/// row of figures for each rank and then the screens that were reached. None, with the reason on the error output,
/// after a logged failure, a crash or a broken invariant, and when the company is stuck.
std::optional<Ledger> Run(Robot::Setup setup, int rank, std::ostream& out);

/// In so many lives, each of which ends like a killed program right after one of its first saves. False, with the
/// difference on the error output, when the next life lacks anything that the company counted on.
bool RunInLives(Robot::Setup setup, int lives, std::ostream& out);

}  // namespace career

#pragma once

#include <string>

/// The sound figures of the game's balance: what the rules give on the way to rank 5, as the mean of many careers and
/// its standard error, kept in balance.txt beside this.
namespace career {

/// Plays them side by side, a minute or two on eight cores. Throws after a fault, which stands on the error output.
std::string PlayForBalance(const std::string& reportFolder);

/// A line for each figure that differs by more than luck; empty when the balance has been kept.
std::string CompareWithSound(const std::string& figures);
/// After a change that was meant.
void KeepAsSound(const std::string& figures);

}  // namespace career

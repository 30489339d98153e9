#pragma once

#include <string>

/// The sound figures of the game's balance: the tables of two careers up to rank 5, kept in balance.txt beside this.
namespace career {

/// Plays both. Throws after a fault, which stands on the error output.
std::string PlayForBalance(const std::string& reportFolder);

/// A line for each figure that clearly differs from the sound one; empty when the balance has been kept.
std::string CompareWithSound(const std::string& tables);
/// After a change that was meant.
void KeepAsSound(const std::string& tables);

}  // namespace career

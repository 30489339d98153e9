#pragma once

#include <set>
#include <string>

/// What a company counts on, one line for each thing: no clocks, no animations, and nothing that depends on the
/// language.
namespace career {

using Promises = std::set<std::string>;

/// The things that it owns and the work that it has begun.
Promises ListBelongings();
/// The screens that are open or queued and still have something to give.
Promises ListScreensToCome();

/// The lines of `promised` that `kept` lacks, and those that only `kept` has; empty when there are none.
std::string Difference(const Promises& promised, const Promises& kept);

}  // namespace career

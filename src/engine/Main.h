#pragma once

#include <string>
#include <vector>

#include "engine/Player.h"

namespace engine {

/// Reads the command line of a program of this layer. Throws ArgumentException for what it doesn't know.
PlayerOptions ParseCommandLine(const std::vector<std::string>& arguments);

/// Makes the allocator give large blocks back to the system at once. Pictures come and go all the time and would leave
/// its heap full of holes. RunProgram calls it; tests are quicker without.
void ReturnLargeBlocks();

/// The whole of main(): runs the application and leaves the process, whatever its threads are doing.
[[noreturn]] void RunProgram(int argc, char** argv, const ApplicationFactory& factory);

}  // namespace engine

/*
 * Runs a life in a forked child and reads its fate from the wait status: 0 for a normal end, 1 as
 * exit code after an exception, or the signal that ended it.
 */
#include "robot/OwnProcess.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <iostream>

#include "base/Exceptions.h"

namespace {

int ExitStatusOf(const Robot::Setup& setup, const std::function<void(Robot&)>& life) {
  try {
    life(*new Robot(setup));  // never destroyed: the program is killed
    return 0;
  } catch (...) {
    std::cerr << CurrentExceptionText() << std::endl;
    return 1;
  }
}

}  // namespace

std::optional<std::string> LiveInOwnProcess(const Robot::Setup& setup, const std::function<void(Robot&)>& life,
                                            int expectedSignal) {
  // Text still buffered would be copied into the child and could come out twice.
  std::fflush(nullptr);
  const pid_t child = fork();
  if (child == 0) std::_Exit(ExitStatusOf(setup, life));

  // If fork fails, this value stays and counts as "failed".
  int status = -1;
  if (child > 0) waitpid(child, &status, 0);
  if (status == 0 || (WIFSIGNALED(status) && WTERMSIG(status) == expectedSignal)) return std::nullopt;
  return WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "failed";
}

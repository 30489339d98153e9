/*
 * Forks a child for each life. The child runs the body in Live and exits with 0 or 1, and the
 * parent waits and turns that into the test's result. Only files in the shared folder pass from
 * one life to the next.
 */
#include "robot/GameTest.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <filesystem>

#include "base/Exceptions.h"

std::string GameTest::ReportFolder(int life) {
  const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
  std::string name = std::string(test.test_suite_name()) + "." + test.name();
  // Parameterized tests have slashes in their names, which would nest folders: the second life of
  // "Suite.Case/0" reports to "Suite.Case.0.2".
  std::ranges::replace(name, '/', '.');
  if (life > 1) name += "." + std::to_string(life);
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "robot" / name;
}

void GameTest::Play(const std::function<void(Robot&)>& body) {
  setup_.player.dataFolder = folder_.Path();
  setup_.reportFolder = ReportFolder(++lives_);
  std::filesystem::remove_all(setup_.reportFolder);
  // Text still buffered would be copied by the fork and printed by both processes.
  std::fflush(nullptr);
  const pid_t child = fork();
  if (child == 0) Live(body);

  int status = 0;
  ASSERT_EQ(waitpid(child, &status, 0), child);
  ASSERT_TRUE(WIFEXITED(status)) << "life " << lives_ << " crashed: " << strsignal(WTERMSIG(status));
  ASSERT_EQ(WEXITSTATUS(status), 0) << "life " << lives_ << " failed";
}

void GameTest::Live(const std::function<void(Robot&)>& body) {
  const testing::TestResult& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
  // The child inherits the results recorded so far, so only what exceeds this count is its own.
  const int earlierFailures = result.total_part_count();
  std::optional<Robot> robot;  // never destroyed: the program is killed
  try {
    body(robot.emplace(setup_));
    robot->Finish();
  } catch (const RobotFailure& failure) {
    ADD_FAILURE() << failure.what();
  } catch (...) {
    ADD_FAILURE() << CurrentExceptionText();
  }
  std::fflush(nullptr);
  std::_Exit(result.total_part_count() > earlierFailures ? 1 : 0);
}

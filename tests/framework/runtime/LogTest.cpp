/*
 * Checks what a log call returns, prints and passes to its listener, which are three separate
 * results. The fixture catches console lines and listener messages in two lists, so each test can
 * compare them. Log, Config and the console hold static state, which the fixture or a Finally
 * restores.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Exceptions.h"
#include "base/Finally.h"
#include "engine/system/Console.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "support/TestFolder.h"

namespace {

// Two names that differ only in their ending, since the log shortens both to "Disk".
DECLARE_EXCEPTION(DiskError, Exception);
DECLARE_EXCEPTION(DiskErrorException, Exception);

class LogTest : public testing::Test, public LogListener {
 protected:
  LogTest() {
    // The console and the log now point at this object, so the destructor has to detach both
    // before the lists are gone.
    engine::Console::Redirect([this](std::string_view line) { lines_.emplace_back(line); });
    Log::SetListener(this);
  }
  ~LogTest() override {
    Log::SetListener(nullptr);
    engine::Console::Redirect(nullptr);
    Config::PRINT = true;
  }
  void OnRecvLog(const std::optional<std::string>& log) override { received_.push_back(log); }

  std::vector<std::string> lines_;
  std::vector<std::optional<std::string>> received_;
};

TEST_F(LogTest, NamesTheFailureInFrontOfTheTextAndWhereItWasCaught) {
  // This call must stay directly above the next line, which finds its line number with __LINE__ -
  // 1.
  EXPECT_EQ(Log::Info("abc", IOException("gone")), "IO:abc");
  const std::string place = "LogTest.cpp:" + std::to_string(__LINE__ - 1);
  EXPECT_EQ(lines_, (std::vector<std::string>{"IO:abc", place + ": IOException: gone"}));
  EXPECT_EQ(Log::Info(std::nullopt), "");
  // A plain Exception has nothing left once its ending is removed, so only the colon remains.
  EXPECT_EQ(Log::Info("x", Exception()), ":x");
  EXPECT_EQ(Log::Info("x", std::make_exception_ptr(DiskErrorException())), "Disk:x");
  EXPECT_EQ(Log::GetThrowableName(DiskError()), "Disk");
  EXPECT_TRUE(received_.empty());
}

// Without PRINT the text itself is not printed, only the place and the failure. The listener still
// gets each Error call, including the one with no text.
TEST_F(LogTest, NamesOnlyFailuresWithoutPrintAndTellsTheListenerAll) {
  Config::PRINT = false;
  Log::Info("chatter");
  EXPECT_EQ(Log::Error(std::nullopt), "");
  EXPECT_TRUE(lines_.empty());
  EXPECT_EQ(Log::Error("abc", IOException("gone")), "IO:abc");
  Log::Error(IOException("gone"));
  EXPECT_THAT(lines_, testing::Each(testing::EndsWith(": IOException: gone")));
  EXPECT_EQ(lines_.size(), 2u);
  EXPECT_EQ(received_, (std::vector<std::optional<std::string>>{std::nullopt, "IO:abc", "IOException: gone"}));
}

TEST_F(LogTest, KeepsALogFromRunToRun) {
  // Declared before restore, so it is destroyed after it: the old data folder is set again while
  // this one still exists.
  const TestFolder folder;
  const std::string dataFolder = engine::Files::DataFolder();
  const Finally restore([&] {
    engine::Files::SetDataFolder(dataFolder);
    engine::Preferences::Reload();
  });
  engine::Files::SetDataFolder(folder.Path());
  engine::Preferences::Reload();

  Log::Write("a");
  // A line break is added only where the text lacks one, so this entry does not leave an empty
  // line.
  Log::Write("b\n");
  engine::Preferences::Reload();
  EXPECT_EQ(Log::Read(), "a\nb\n");
  Log::Delete();
  EXPECT_EQ(Log::Read(), "");
}

TEST_F(LogTest, CountsDrawCallsByName) {
  Log::StartLogDrawCall();
  Log::AddLogDrawCall("x", 2);
  Log::AddLogDrawCall("x", 3);
  EXPECT_EQ(Log::EndLogDrawCall(), (std::map<std::string, int>{{"x", 5}}));
  EXPECT_FALSE(Log::IsLoggingDrawCall);
  // A new start begins with an empty count, without the 5 from before.
  Log::StartLogDrawCall();
  EXPECT_TRUE(Log::EndLogDrawCall().empty());
}

}  // namespace

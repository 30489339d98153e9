/*
 * Checks which scripts and command lines are accepted, how wrong ones are reported, and how the
 * program ends without its data.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Exceptions.h"
#include "engine/Main.h"
#include "engine/Script.h"
#include "engine/system/PackagedData.h"

using engine::ParseCommandLine;
using engine::PlayerOptions;
using engine::Script;

TEST(Script, NamesTheFirstLineThatItDoesNotKnow) {
  EXPECT_NO_THROW(Script("# a comment\n\n  tap 10 20.5\r\nkey escape\nanswer 1\nanswer 2 some words\nquit"));
  for (const char* wrong : {"jump", "tap 1", "tap 1 2 3", "tap a b", "wait", "wait -1", "key nothing", "picture",
                            "see 1 2 red", "quit now"}) {
    try {
      // The third line is wrong as well, so the message must name the first mistake and not the
      // last.
      Script("wait 1\n" + std::string(wrong) + "\nalso wrong");
      ADD_FAILURE() << wrong;
    } catch (const FormatException& e) {
      EXPECT_THAT(e.Message(), testing::HasSubstr("line 2 "));
      EXPECT_THAT(e.Message(), testing::HasSubstr(wrong));
    }
  }
}

TEST(CommandLine, IsReadOrTurnedAway) {
  const PlayerOptions options = ParseCommandLine({"--headless", "--size", "720x1280", "friend", "--data", "/tmp/x"});
  EXPECT_TRUE(options.headless);
  EXPECT_EQ(options.width, 720);
  EXPECT_EQ(options.height, 1280);
  EXPECT_EQ(options.dataFolder, "/tmp/x");
  EXPECT_THAT(options.launchArguments, testing::ElementsAre("friend"));

  // Unknown options, missing or empty values, and sizes that aren't exactly two numbers above
  // zero.
  const std::vector<std::string> WRONG[] = {{"--fast"},        {"-fast"},        {"--data"},        {"--data", ""},
                                            {"--size", "0x5"}, {"--size", "12"}, {"--size", "1x2x"}};
  for (const auto& arguments : WRONG) EXPECT_THROW(ParseCommandLine(arguments), ArgumentException) << arguments.back();
}

TEST(Program, WithoutItsDataEndsAndSaysSo) {
  const auto start = [] {
    engine::PackagedData::SetFolder("/nowhere");
    char name[] = "game", headless[] = "--headless";
    // Arguments to a program are writable, so string literals wouldn't do.
    char* arguments[] = {name, headless};
    engine::RunProgram(std::size(arguments), arguments, {});
  };
  // Starts the test program anew for the child process instead of only forking it, which matters
  // once other threads may be running.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  // Runs start in a child process, which must exit with 2 and have "Data" in its error output.
  EXPECT_EXIT(start(), testing::ExitedWithCode(2), "Data");
}

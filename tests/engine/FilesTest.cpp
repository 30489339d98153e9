/*
 * Runs Files and PackagedData against real folders, each test in a TestFolder of its own. Whatever
 * kills a process, fills the disk, changes the user or takes the lock happens in a child started
 * by Fork, so that it ends with the child. The parent learns the outcome from ExitStatus alone,
 * because a check that fails in a child would not reach its results; children therefore tell their
 * outcomes apart by exit code, and the parent then looks at the files left behind.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/system/Files.h"
#include "support/FullDisk.h"
#include "support/TestFolder.h"

using engine::Files;
using engine::PackagedData;
using testing::ElementsAre;

namespace {

Bytes Filled(int size, std::uint8_t value) { return Bytes(size, value); }

/// Runs `work` in a process of its own; its exit status is what `work` returns.
template <class Work>
pid_t Fork(Work work) {
  const pid_t child = fork();
  // _exit skips the exit handlers and destructors the child has copied from the test program, so
  // it neither writes buffered output a second time nor runs the destructor of the parent's
  // TestFolder.
  if (child == 0) _exit(work());
  return child;
}

// Waits until the child has ended and reaps it. A child ended by a signal gives -1, which no exit
// code can equal, as those lie between 0 and 255.
int ExitStatus(pid_t child) {
  int status = 0;
  waitpid(child, &status, 0);
  return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

}  // namespace

TEST(Files, AKilledWriterLeavesTheOldOrTheNewContentWhole) {
  const TestFolder folder;
  const std::string file = folder / "save";
  // Gives the reader something valid even if the first writer dies before its first write is
  // through; length 1 is odd and thus fits the rule of 'a' for odd lengths.
  Files::Replace(file, Filled(1, 'a'));
  for (int round = 0; round < 60; ++round) {
    const pid_t writer = Fork([&]() -> int {
      // The length tells the value: 100000 is all 'b', 100001 all 'a'. Content that is cut short
      // or mixed from two writes breaks this rule. The loop has no end of its own; the kill ends
      // it.
      for (int size = 100'000;; ++size) Files::Replace(file, Filled(size, size % 2 ? 'a' : 'b'));
    });
    // The wait grows from 500 to 500 + 59 * 211 = 12949 microseconds, so that the kills hit
    // different moments of a write.
    usleep(500 + round * 211);
    kill(writer, SIGKILL);
    // Once the writer is reaped it can't replace the file any more while it is read and compared.
    ExitStatus(writer);

    const Bytes content = Files::Read(file).value();
    ASSERT_FALSE(content.empty());
    ASSERT_EQ(content, Filled(content.Length(), content.Length() % 2 ? 'a' : 'b'));
  }
  // After one more complete write the folder has to list "save" alone, whatever the killed writers
  // left in it.
  Files::Replace(file, Filled(1, 'a'));
  EXPECT_THAT(Files::List(folder.Path()), ElementsAre("save"));
}

TEST(Files, SeveralWritersTakeTurns) {
  const TestFolder folder;
  const std::string file = folder / "save";
  const auto write = [&](std::uint8_t value) {
    return Fork([&, value] {
      // Both length and bytes follow from the value, 50097 times 'a' or 50098 times 'b', so a mix
      // of the two writers shows in either.
      for (int i = 0; i < 50; ++i) Files::Replace(file, Filled(50'000 + value, value));
      return 0;
    });
  };
  // Both children are started before either is waited for, which lets their writes overlap.
  const pid_t first = write('a'), second = write('b');
  EXPECT_EQ(ExitStatus(first), 0);
  EXPECT_EQ(ExitStatus(second), 0);
  const Bytes content = Files::Read(file).value();
  // Either writer may have come last, so the first byte decides which content is expected.
  EXPECT_EQ(content, Filled(50'000 + content[0], content[0]));
}

TEST(Files, AFullDiskIsReportedAndTheOldFileStands) {
  const TestFolder folder;
  const std::string file = folder / "save";
  Files::Replace(file, Filled(10, 'a'));
  const pid_t writer = Fork([&] {
    FillDisk(4096);
    try {
      Files::Replace(file, Filled(10'000, 'b'));
    } catch (const IOException&) {
      // Only the handler gives 7; a write that went through gives 0 and a child ended by a signal
      // -1.
      return 7;
    }
    return 0;
  });
  EXPECT_EQ(ExitStatus(writer), 7);
  EXPECT_EQ(Files::Read(file).value(), Filled(10, 'a'));
  EXPECT_FALSE(Files::Exists(folder / ".~save"));
}

TEST(Files, AReadOnlyFolderIsReportedAndTheOldFileStands) {
  const TestFolder folder;
  const std::string file = folder / "save";
  Files::Replace(file, Filled(10, 'a'));
  chmod(folder.Path().c_str(), 0555);
  const pid_t writer = Fork([&] {
    // Root is not held back by the mode of a folder, so the child first becomes another user; 1
    // tells that this failed. Mode 0555 still lets that user enter the folder, which leaves
    // writing as the only thing refused.
    if (geteuid() == 0 && seteuid(65534) != 0) return 1;
    try {
      Files::Replace(file, Filled(20, 'b'));
    } catch (const UnauthorizedAccessException&) {
      return 7;
    }
    return 0;
  });
  EXPECT_EQ(ExitStatus(writer), 7);
  EXPECT_EQ(Files::Read(file).value(), Filled(10, 'a'));
  chmod(folder.Path().c_str(), 0755);
}

TEST(Files, RenameTakesThePlaceOfAFullFolder) {
  const TestFolder folder;
  Files::Replace(folder / "new/a", Filled(1, 'n'));
  Files::Replace(folder / "old/b", Filled(1, 'o'));
  // The target holds a file of its own, which must vanish rather than be merged: "old/b" is gone
  // afterwards.
  Files::Rename(folder / "new", folder / "old");
  EXPECT_THAT(Files::List(folder.Path()), ElementsAre("old/a"));
  // The source no longer exists. The target must survive the failure, so it may not be cleared
  // before the source is known to be there.
  EXPECT_THROW(Files::Rename(folder / "new", folder / "old"), IOException);
  EXPECT_THAT(Files::List(folder.Path()), ElementsAre("old/a"));
}

TEST(Files, AnswersForWhatIsMissing) {
  const TestFolder folder;
  EXPECT_EQ(Files::Read(folder / "none"), std::nullopt);
  // -1 keeps a missing file apart from an empty one, whose size is 0.
  EXPECT_EQ(Files::Size(folder / "none"), -1);
  EXPECT_EQ(Files::ModifiedMillis(folder / "none"), 0);
  EXPECT_THAT(Files::List(folder / "none"), ElementsAre());
  EXPECT_NO_THROW(Files::Remove(folder / "none"));
  EXPECT_NO_THROW(Files::RemoveTree(folder / "none"));
}

TEST(Files, OnlyRegularFilesAreRead) {
  const TestFolder folder;
  // A plain open of a pipe for reading blocks until somebody writes. Nobody does here, so a Read
  // that doesn't look at the kind of file first could hang instead of throwing.
  ASSERT_EQ(mkfifo((folder / "pipe").c_str(), 0600), 0);
  for (const std::string& path : {folder / "pipe", folder.Path()}) EXPECT_THROW(Files::Read(path), IOException) << path;
}

TEST(Files, WhatIsWrittenIntoTheDataFolderIsForItsOwnerOnly) {
  const TestFolder folder;
  chmod(folder.Path().c_str(), 0755);
  Files::SetDataFolder(folder / "data");
  const auto modeOf = [&](const std::string& name) {
    Files::Replace(folder / name, Filled(1, 's'));
    struct stat status {};
    stat((folder / name).c_str(), &status);
    return status.st_mode & 0777;
  };
  EXPECT_EQ(modeOf("data/prefs/save"), 0600u);
  EXPECT_NE(modeOf("picture"), 0600u);
}

TEST(Files, AFolderThatMayNotBeReadIsNotEmpty) {
  const TestFolder folder;
  Files::Replace(folder / "saves/0000", Filled(1, 's'));
  // The folder above stays open to other users, so that the refusal can come only from "saves"
  // with its mode 0.
  chmod(folder.Path().c_str(), 0755);
  chmod((folder / "saves").c_str(), 0);
  const auto isRefused = [](auto question) {
    try {
      question();
    } catch (const UnauthorizedAccessException&) {
      return true;
    }
    return false;
  };
  const pid_t child = Fork([&] {
    constexpr uid_t NOBODY = 65534;
    // setuid called by root changes the real user as well, unlike seteuid; calls such as access()
    // judge by the real one. 2 tells that the change failed, 1 that a question was answered
    // instead of refused.
    if (getuid() == 0 && setuid(NOBODY) != 0) return 2;
    const bool refused = isRefused([&] { Files::List(folder / "saves"); }) &&
                         isRefused([&] { Files::Size(folder / "saves/0000"); }) &&
                         isRefused([&] { Files::Exists(folder / "saves/0000"); });
    return refused ? 0 : 1;
  });
  EXPECT_EQ(ExitStatus(child), 0);
  chmod((folder / "saves").c_str(), 0700);
}

TEST(Files, ADataFolderServesOneProcessAndOneUser) {
  const TestFolder folder;
  const std::string data = folder / "share/game";
  const auto lock = [&] {
    Files::SetDataFolder(data);
    return Files::LockDataFolder() ? 0 : 1;
  };
  // The outer child still holds the lock while the inner one tries, so the inner one fails with 1,
  // which the outer passes on as its own exit code. 2 would mean that the outer got no lock
  // itself.
  EXPECT_EQ(ExitStatus(Fork([&] { return lock() == 0 ? ExitStatus(Fork(lock)) : 2; })), 1);
  // The former holder has ended, and its lock must have gone with it.
  EXPECT_EQ(ExitStatus(Fork(lock)), 0);
  struct stat status {};
  ASSERT_EQ(stat(data.c_str(), &status), 0);
  EXPECT_EQ(status.st_mode & 0777, 0700u);
}

TEST(Files, ADataFolderThatTakesNoSavesIsTurnedAway) {
  const TestFolder folder;
  chmod(folder.Path().c_str(), 0555);
  const pid_t program = Fork([&] {
    if (geteuid() == 0 && seteuid(65534) != 0) return 1;
    // Stands outside of the try, so that 7 can come only from LockDataFolder.
    Files::SetDataFolder(folder.Path());
    try {
      Files::LockDataFolder();
    } catch (const UnauthorizedAccessException&) {
      return 7;
    }
    return 0;
  });
  EXPECT_EQ(ExitStatus(program), 7);
  chmod(folder.Path().c_str(), 0755);
}

TEST(PackagedData, IsFoundWithAndWithoutExtensionAndOnlyInItsFolder) {
  const TestFolder folder;
  Files::Replace(folder / "Data/sound/tap.ogg", Filled(3, 's'));
  Files::Replace(folder / "secret", Filled(1, 'x'));
  // The folder is shared by the whole program, so it is put back at the end for the tests that
  // follow.
  const std::string before = PackagedData::Folder();
  PackagedData::SetFolder(folder / "Data");
  for (const std::string name : {"sound/tap", "sound/tap.ogg"}) EXPECT_EQ(PackagedData::Load(name), Filled(3, 's'));
  // "secret" does exist beside "Data", so the two paths with ".." must fail for leaving the
  // folder, not for want of a file. "tap" lies deeper than asked for, and "sound" is a folder.
  for (const std::string name : {"tap", "sound", "../secret", "sound/../../secret", ""}) {
    EXPECT_FALSE(PackagedData::Exists(name)) << name;
  }
  PackagedData::SetFolder(before);
}

/*
 * Checks when saves run, who may hold the world's lock, and how a background save gets one
 * consistent moment of a running game. World records which save callbacks run; UiHost makes the
 * test's thread the UI thread, and tasks from the worker run only while that thread waits on the
 * host. A finished or failed background save that logs is noticed by its toast, so the tests wait
 * for that before they look at the results. Each Lock needs its Unlock on the same thread, since
 * the worker needs the lock as well.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "framework/io/Bytes.h"
#include "framework/io/FakeHost.h"
#include "framework/io/saves/SaveRecorder.h"
#include "framework/runtime/JThread.h"

using testing::AllOf, testing::ElementsAre, testing::EndsWith, testing::HasSubstr, testing::StartsWith;

namespace {

/// The test's thread is the UI thread: it runs the others' tasks while it waits.
class UiHost : public FakeHost {
 public:
  bool CheckUiThread() override { return std::this_thread::get_id() == uiThread_; }
  void RunOnUiThread(std::function<void()> task, bool wait) override {
    if (CheckUiThread()) return task();
    // Shared with the task, because a caller that doesn't wait is gone before the task runs.
    const auto done = std::make_shared<std::atomic<bool>>(false);
    {
      const std::lock_guard lock(mutex_);
      tasks_.push_back([task = std::move(task), done] {
        task();
        *done = true;
      });
    }
    while (wait && !*done) JThread::Sleep(1);
  }
  bool Wait(const std::function<bool()>& condition, std::int64_t interval, std::int64_t timeout) override {
    return Host::Wait(
        [&] {
          // Runs queued tasks before each check. Without this, a worker that waits for the UI
          // thread and a test that waits for the worker would block each other.
          RunTasks();
          return condition();
        },
        interval, timeout);
  }
  bool IsWaiting() const override { return modal; }
  std::vector<const void*> ActiveForms() override { return {this}; }
  // Covered means that another form lies on top, so this one is no longer the top form.
  const void* TopForm() override { return covered ? nullptr : this; }
  int FormCount() override { return forms; }
  void ShowToast(const std::string& text) override { toast = text; }

  /// Of a save that logs.
  std::string WaitForToast() {
    Wait([this] { return !toast.empty(); }, 1, 10'000);
    // Empties the text so that the next wait can't return an old toast. After ten seconds without
    // one the result is empty.
    return std::exchange(toast, {});
  }

  std::atomic<bool> modal = false, covered = false;
  std::atomic<int> forms = 1;
  std::string toast;

 private:
  void RunTasks() {
    // Held while the tasks run. A task may still call RunOnUiThread, since on the UI thread that
    // runs at once and doesn't take this mutex.
    const std::lock_guard lock(mutex_);
    for (const auto& task : tasks_) task();
    tasks_.clear();
  }

  const std::thread::id uiThread_ = std::this_thread::get_id();
  std::mutex mutex_;
  std::vector<std::function<void()>> tasks_;
};

class World : public SaveRecorder {
 public:
  std::vector<std::string> saves;
  bool fails = false;

 protected:
  void OnSaveGame(bool automatic) override {
    // Thrown before anything is recorded, so a failed save leaves no entry.
    if (fails) throw IOException("no space");
    saves.push_back(automatic ? "auto" : "manual");
    // Leads to OnSaveSystem, which is why "system" follows each game save in the expected lists.
    SaveSystem();
  }
  void OnSaveSystem() override { saves.push_back("system"); }
};

class SaveRecorderTest : public testing::Test {
 protected:
  // Tries the lock from a second thread for half a second. On failure it gives up the caller's
  // lock, so a test that gets false no longer holds it afterwards.
  bool OthersCanLock() {
    std::atomic<bool> locked = false;
    JThread other([&] {
      world_.Lock();
      locked = true;
      world_.Unlock();
    });
    other.Start();
    const bool free = host_.Wait([&] { return locked.load(); }, 1, 500);
    // The other thread is still blocked and uses variables of this function, so it must get the
    // lock and finish before the return.
    if (!free) world_.Unlock(true);
    JThread::JoinAll(5000);
    return free;
  }

  Property saved_;
  // Load fills an absent shape completely but only overlays an existing one, so saved_ must be
  // empty to receive the whole save.
  const std::function<void(const Bytes&)> keep_ = [this](const Bytes& save) { saved_.Load(save); };
  /// Lets a frame pass during each packing.
  const std::function<void(const SaveSteps::Bins&)> playFrame_ = [this](const SaveSteps::Bins&) {
    world_.Lock();
    world_.Unlock();
  };
  // Declared before the world, so that the host is still there when the world is destroyed.
  UiHost host_;
  World world_;
};

}  // namespace

TEST_F(SaveRecorderTest, SavesAtOnceOrAfterTheFrame) {
  world_.Lock();
  world_.SaveGame(true, false);
  world_.SaveGame(false, false);
  world_.SaveGame(false, false);
  // The lock is held, so the three requests are only remembered.
  EXPECT_THAT(world_.saves, ElementsAre());
  world_.Unlock(true);
  // The manual save goes first although the automatic one was requested earlier, and the two
  // manual requests became one.
  EXPECT_THAT(world_.saves, ElementsAre("manual", "system", "auto", "system"));
  world_.Unlock(true);
  EXPECT_EQ(world_.saves.size(), 4u);
}

TEST_F(SaveRecorderTest, TellsTheCallerWhatFailedAndStaysUsable) {
  world_.fails = true;
  EXPECT_THROW(world_.SaveGame(false, true), IOException);
  world_.fails = false;
  // The exception must not leave the lock taken.
  EXPECT_TRUE(OthersCanLock());
  world_.SaveGame(false, true);
  EXPECT_THAT(world_.saves, ElementsAre("manual", "system"));
}

TEST_F(SaveRecorderTest, LocksForOneThreadAtATime) {
  EXPECT_TRUE(OthersCanLock());
  world_.Lock();
  world_.Lock();
  // Two locks and one unlock: this thread still holds it.
  world_.Unlock();
  // An unlock from a thread that doesn't hold the lock must change nothing.
  JThread([&] { world_.Unlock(false); }).Start();  // not its lock
  JThread::JoinAll(5000);
  EXPECT_FALSE(OthersCanLock());
  // True now, because the failed attempt before it gave up this thread's lock.
  EXPECT_TRUE(OthersCanLock());
}

TEST_F(SaveRecorderTest, NeverGivesTheLockToTwoThreads) {
  // Plain variables on purpose: only the lock under test protects them. A second thread inside
  // would make the count 2 and set the flag.
  int inside = 0, entries = 0;
  bool shared = false;
  for (int i = 0; i < 4; ++i) {
    JThread([&] {
      for (int k = 0; k < 5; ++k) {
        world_.Lock();
        shared |= ++inside != 1;
        ++entries;
        --inside;
        world_.Unlock();
      }
    }).Start();
  }
  ASSERT_TRUE(JThread::JoinAll(10'000));
  EXPECT_EQ(entries, 20);
  EXPECT_FALSE(shared);
}

TEST_F(SaveRecorderTest, PacksBinsOnlyForTheSave) {
  for (const bool automatic : {false, true}) {
    Property tree({}, {3}, {}, {}, {std::nullopt, Hex("9")});
    std::thread::id packer;
    const auto pack = [&](int id) {
      packer = std::this_thread::get_id();
      // One byte with the bin's number, so each bin can be recognised in the save.
      return Bytes(1, static_cast<std::uint8_t>(id));
    };
    world_.SaveGame(automatic, tree, {.pack = pack, .postSave = keep_}, true);
    if (automatic) {
      EXPECT_THAT(host_.WaitForToast(), testing::MatchesRegex("try : 1\npack : [0-9]+ ms\ntotal : [0-9]+ ms"));
    }
    // A manual save packs on the calling thread, an automatic one on another.
    EXPECT_EQ(packer != std::this_thread::get_id(), automatic);
    EXPECT_EQ(saved_.bins, (Array<std::optional<Bytes>>{Hex("0"), Hex("1")}));
    EXPECT_EQ(saved_.ints, Array<int>({3}));
    // The packed bins go into the save only; the game's tree keeps what it had.
    EXPECT_EQ(tree.bins, (Array<std::optional<Bytes>>{std::nullopt, Hex("9")}));
    // Clears the shape, or the second save would only be laid over the first.
    saved_ = {};
  }
}

TEST_F(SaveRecorderTest, SavesOneMomentOfAGameThatGoesOn) {
  // Bins 0 and 2 and the int count the frames; bin 1 never changes.
  Property tree({}, {0}, {}, {}, {std::nullopt, std::nullopt, std::nullopt});
  const auto pack = [&](int id) {
    // The value is taken before the sleep, so a frame played meanwhile makes this bin older than
    // the next one.
    const Bytes packed(1, static_cast<std::uint8_t>(id == 1 ? 99 : tree.ints[0]));
    JThread::Sleep(5);  // the next frame is due
    return packed;
  };
  // Used as the condition of the wait, so a frame is played at each check until the toast appears.
  const auto playFrame = [&] {
    world_.Lock();
    ++tree.ints[0];
    world_.Unlock(true);
    return !host_.toast.empty();
  };
  world_.SaveGame(true, tree, {.pack = pack, .postSave = keep_}, true);
  ASSERT_TRUE(host_.Wait(playFrame, 0, 20'000));
  ASSERT_EQ(saved_.ints.Length(), 1);
  // The int tells which frame was saved, and both changing bins must agree with it. Both sides
  // keep the lowest byte only: frame 300 gives 44.
  const Bytes frame(1, static_cast<std::uint8_t>(saved_.ints[0]));
  EXPECT_EQ(saved_.bins, (Array<std::optional<Bytes>>{frame, Bytes(1, 99), frame}));
}

TEST_F(SaveRecorderTest, PacksInOneGoOnlyWhatKeepsChanging) {
  Property tree({}, {}, {}, {}, {std::nullopt, std::nullopt, std::nullopt});
  std::vector<int> packed;
  const auto pack = [&](int id) {
    packed.push_back(id);
    // Bin 2 returns the number of calls so far, so it differs each time; the others stay the same.
    return Bytes(1, static_cast<std::uint8_t>(id == 2 ? packed.size() : 0));
  };
  world_.SaveGame(true, tree, {.pack = pack, .postPack = playFrame_, .postSave = keep_}, true);
  EXPECT_THAT(host_.WaitForToast(), AllOf(StartsWith("try : 2\n"), EndsWith("\nmiss : 2")));
  // Bin 2 is packed as calls 3, 6 and 7. The last of these is what gets saved, hence the 7 below.
  EXPECT_THAT(packed, ElementsAre(0, 1, 2, 0, 1, 2, 2, 0, 1));
  EXPECT_EQ(saved_.bins, (Array<std::optional<Bytes>>{Hex("0"), Hex("0"), Hex("7")}));
}

TEST_F(SaveRecorderTest, StoresNothingWhenABackgroundSaveFails) {
  const struct {
    std::function<std::optional<Bytes>(int)> pack;
    bool covered;
    std::string failure;
  } cases[] = {
      {[](int) { return std::nullopt; }, false, "serialize failure (full syncro)"},
      {[](int) -> Bytes { throw IOException("can't pack"); }, false, "can't pack"},
      {[](int) { return Bytes(); }, true, "serialize failure (changed form)"},
  };
  Property tree({}, {1}, {}, {}, {std::nullopt});
  // An absent result, an exception and a covered form each end the save with a message of their
  // own.
  for (const auto& [pack, covered, failure] : cases) {
    host_.covered = covered;
    world_.SaveGame(true, tree, {.pack = pack, .postPack = playFrame_, .postSave = keep_}, true);
    EXPECT_THAT(host_.WaitForToast(), HasSubstr(failure));
    // The save step never ran, so not even the int, which needs no packing, was kept.
    EXPECT_TRUE(saved_.ints.empty());
    EXPECT_TRUE(OthersCanLock());
  }
}

TEST_F(SaveRecorderTest, EndsABackgroundSaveThatWaitsForTheUpdate) {
  // Either a manual save or a host that has gone into waiting must end the background save.
  const std::function<void()> endings[] = {
      [&] { world_.SaveGame(false, true); },
      [&] { host_.modal = true; },
  };
  Property tree({}, {1}, {}, {}, {});
  // Held through both rounds, so that the background save can't get on and is still waiting when
  // it is ended.
  world_.Lock();
  for (const auto& end : endings) {
    world_.SaveGame(true, tree, {.postSave = keep_}, false);
    // Makes sure that the save has begun; otherwise ending it would test nothing.
    ASSERT_TRUE(host_.Wait([&] { return world_.IsAutoSaving(); }, 1, 5000));
    end();
    EXPECT_TRUE(JThread::JoinAll(5000));
    EXPECT_FALSE(world_.IsAutoSaving());
    EXPECT_TRUE(saved_.ints.empty());
  }
}

TEST_F(SaveRecorderTest, StartsOverForASecondRequestAndWaitsForItsForm) {
  Property tree({}, {1}, {}, {}, {});
  // Atomic because the worker may count while the test's thread reads.
  std::atomic<int> begun = 0, stored = 0;
  const SaveSteps steps = {.preSave = [&] { ++begun; }, .postSave = [&](const Bytes&) { ++stored; }};
  host_.covered = true;
  // With a second form open, a covered form makes the save wait. With just one, as in the failing
  // cases above, it gives up.
  host_.forms = 2;
  world_.SaveGame(true, tree, steps, true);
  ASSERT_TRUE(host_.Wait([&] { return begun == 1; }, 1, 5000));
  world_.SaveGame(true, tree, steps, true);
  host_.covered = false;
  EXPECT_THAT(host_.WaitForToast(), StartsWith("try : 1"));
  // Both requests began, but only the later one got as far as storing.
  EXPECT_EQ(begun, 2);
  EXPECT_EQ(stored, 1);
}

TEST_F(SaveRecorderTest, WaitsForItsWorkerWhenTheProgramEnds) {
  // The abort flag is global and would otherwise stop the threads of later tests.
  const Finally restore([] { JThread::SetAbort(false); });
  Property tree;
  world_.SaveGame(true, tree, {.pack = [](int) { return Bytes(); }, .postSave = [](const Bytes&) {}}, false);
  JThread::SetAbort(true);
  world_.CancelAutoSave();
  // Checked right after the cancel and without a wait: the worker must have ended by the time the
  // call returns.
  EXPECT_FALSE(world_.IsAutoSaving());
  EXPECT_TRUE(JThread::JoinAll(5000));
}

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "framework/io/Bytes.h"
#include "framework/io/FakeHost.h"
#include "framework/io/SaveRecorder.h"
#include "framework/runtime/JThread.h"

using testing::ElementsAre;

namespace {

/// The test's thread is the UI thread: it runs the others' tasks while it waits.
class UiHost : public FakeHost {
 public:
  bool CheckUiThread() override { return std::this_thread::get_id() == uiThread_; }
  void RunOnUiThread(std::function<void()> task, bool wait) override {
    if (CheckUiThread()) return task();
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
          RunTasks();
          return condition();
        },
        interval, timeout);
  }
  std::vector<const void*> ActiveForms() override { return {this}; }
  const void* TopForm() override { return this; }
  void ShowToast(const std::string&) override { toasted = true; }

  std::atomic<bool> toasted = false;

 private:
  void RunTasks() {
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
    if (fails) throw IOException("no space");
    saves.push_back(automatic ? "auto" : "manual");
    SaveSystem();
  }
  void OnSaveSystem() override { saves.push_back("system"); }
};

class SaveRecorderTest : public testing::Test {
 protected:
  bool OthersCanLock() {
    std::atomic<bool> locked = false;
    JThread other([&] {
      world_.Lock();
      locked = true;
      world_.Unlock();
    });
    other.Start();
    const bool free = host_.Wait([&] { return locked.load(); }, 1, 50);
    if (!free) world_.Unlock(true);
    JThread::JoinAll(5000);
    return free;
  }

  UiHost host_;
  World world_;
};

}  // namespace

TEST_F(SaveRecorderTest, SavesAtOnceOrAfterTheFrame) {
  world_.Lock();
  world_.SaveGame(true, false);
  world_.SaveGame(false, false);
  world_.SaveGame(false, false);
  EXPECT_THAT(world_.saves, ElementsAre());
  world_.Unlock(true);
  EXPECT_THAT(world_.saves, ElementsAre("manual", "system", "auto", "system"));
  world_.Unlock(true);
  EXPECT_EQ(world_.saves.size(), 4u);
}

TEST_F(SaveRecorderTest, TellsTheCallerWhatFailedAndStaysUsable) {
  world_.fails = true;
  EXPECT_THROW(world_.SaveGame(false, true), IOException);
  world_.fails = false;
  EXPECT_TRUE(OthersCanLock());
  world_.SaveGame(false, true);
  EXPECT_THAT(world_.saves, ElementsAre("manual", "system"));
}

TEST_F(SaveRecorderTest, LocksForOneThreadAtATime) {
  EXPECT_TRUE(OthersCanLock());
  world_.Lock();
  world_.Lock();
  world_.Unlock();
  JThread([&] { world_.Unlock(false); }).Start();  // not its lock
  JThread::JoinAll(5000);
  EXPECT_FALSE(OthersCanLock());
  EXPECT_TRUE(OthersCanLock());
}

TEST_F(SaveRecorderTest, NeverGivesTheLockToTwoThreads) {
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

TEST_F(SaveRecorderTest, PacksBlocksOnlyForTheSave) {
  Property tree({}, {3}, {}, {}, {std::nullopt, Hex("9")});
  Property saved;
  std::thread::id packer, writer;
  const BackgroundSave::Steps steps = {.pack =
                                           [&](int id) {
                                             packer = std::this_thread::get_id();
                                             return Bytes(1, static_cast<std::uint8_t>(id));
                                           },
                                       .postSave =
                                           [&](const Bytes& save) {
                                             writer = std::this_thread::get_id();
                                             saved.Load(save);
                                           }};
  const auto expectSaved = [&] {
    EXPECT_EQ(saved.bins, (Array<std::optional<Bytes>>{Hex("0"), Hex("1")}));
    EXPECT_EQ(saved.ints, Array<int>({3}));
    EXPECT_EQ(tree.bins, (Array<std::optional<Bytes>>{std::nullopt, Hex("9")}));
    EXPECT_EQ(packer, std::this_thread::get_id());
    saved = {};
  };
  world_.SaveGame(false, tree, steps, false);
  expectSaved();
  world_.SaveGame(true, tree, steps, true);
  EXPECT_TRUE(host_.Wait([&] { return host_.toasted.load(); }, 1, 5000));
  expectSaved();
  EXPECT_NE(writer, std::this_thread::get_id());
  world_.CancelAutoSave();
  EXPECT_FALSE(world_.IsAutoSaving());
}

TEST_F(SaveRecorderTest, WaitsForItsWorkerWhenTheProgramEnds) {
  const Finally restore([] { JThread::SetAbort(false); });
  Property tree;
  world_.SaveGame(true, tree, {.pack = [](int) { return Bytes(); }, .postSave = [](const Bytes&) {}}, false);
  JThread::SetAbort(true);
  world_.CancelAutoSave();
  EXPECT_FALSE(world_.IsAutoSaving());
  EXPECT_TRUE(JThread::JoinAll(5000));
}

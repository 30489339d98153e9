/*
 * Checks the recording and playing back of input, along with the saves that belong to a recording.
 * Each test begins with two saves of the player's in a folder of its own. Loading a recording puts
 * its saves in their place, and Restore, Finish or the next Create has to bring the player's back.
 * The rest covers damaged recordings, the older format and a whole round of recording and playing.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/input/InputLatch.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "framework/app/TestApplication.h"
#include "framework/app/debug/ActionReplay.h"
#include "framework/io/streams/StreamUtil.h"
#include "support/TestFolder.h"

using engine::Files;
using engine::Preferences;
using testing::ElementsAre;

namespace {

class ActionReplayTest : public testing::Test {
 protected:
  ActionReplayTest() {
    Files::SetDataFolder(folder_.Path());
    Preferences::Reload();
    Files::Replace(folder_ / "rs/0000", Bytes{1, 2});
    Files::Replace(folder_ / "rs/0001", Bytes{3});
  }

  // Two frames, of which only the second has input, and one save. The name isn't checked here, so
  // tests can also build recordings that must be refused.
  static Bytes Recording(const std::string& saveName) {
    ReplayFile file;
    file.frames.resize(2);
    file.frames[1].position = {5, 6, 0};
    file.frames[1].buttons[0].held = true;
    file.saves[saveName] = {9};
    return file.Write();
  }
  // Push records what the latch holds, so the pointer has to be moved and latched first. Only the
  // frame at 3 is marked for capture.
  static void RecordPointerAt(float x) {
    engine::InputLatch::OfApplication().PointerMove({x, 0});
    engine::InputLatch::OfApplication().Latch(0, 320);
    ActionReplay::Push(x == 3);
  }
  std::vector<std::string> Saves() const { return Files::List(folder_ / "rs"); }

  const TestFolder folder_;
  Script script_;
  const TestForm screen_{script_, "Office"};
};

}  // namespace

TEST_F(ActionReplayTest, PlayersSavesSurviveAReplayThatIsCutShort) {
  ActionReplay::Load(Recording("0007"));
  EXPECT_THAT(Saves(), ElementsAre("0007"));
  // The save in the folder now belongs to the first replay and must not be taken for the player's.
  ActionReplay::Load(Recording("0008"));
  ActionReplay::Create();  // the next start
  EXPECT_THAT(Saves(), ElementsAre("0000", "0001"));
  EXPECT_EQ(Files::Read(folder_ / "rs/0000"), Bytes({1, 2}));
}

TEST_F(ActionReplayTest, APlayerWithoutSavesHasNoneAfterwards) {
  // With nothing to put back, Restore must still clear away the save that came with the recording.
  Files::RemoveTree(folder_ / "rs");
  ActionReplay::Load(Recording("0007"));
  ActionReplay::Restore();
  EXPECT_THAT(Saves(), ElementsAre());
}

TEST_F(ActionReplayTest, RefusesDamagedRecordingsAndChangesNothing) {
  // Save names become file names in the folder, so one that is empty or leads elsewhere is
  // refused.
  for (const std::string name : {"../x", "a/b", "..", ""}) {
    EXPECT_THROW(ActionReplay::Load(Recording(name)), IOException) << name;
  }
  const Bytes whole = Recording("0007");
  for (int length = 0; length < whole.Length(); ++length) {
    EXPECT_THROW(ActionReplay::Load(Bytes(whole.begin(), whole.begin() + length)), IOException) << length;
  }
  EXPECT_THROW(ActionReplay::Load({0, 0, 0, 1, 127, 255, 255, 255}), IOException);
  // The refusals above came before any save was touched.
  EXPECT_THAT(Saves(), ElementsAre("0000", "0001"));
}

TEST_F(ActionReplayTest, ReadsRecordingsOfTheEarlierEdition) {
  ByteArrayOutputStream stream;
  StreamUtil::WriteInt(stream, 12);
  for (int i = 0; i < 12; ++i) {
    // All five numbers of a frame are its index, so a wrong frame size would show in the last one.
    for (int value = 0; value < 5; ++value) StreamUtil::WriteFloat(stream, static_cast<float>(i));
    for (const bool value : {true, false, true}) StreamUtil::WriteBoolean(stream, value);
  }
  const ReplayFile file = ReplayFile::Read(stream.ToByteArray());
  ASSERT_EQ(file.frames.size(), 12u);
  EXPECT_EQ(file.frames[11].position[2], 11);
  EXPECT_TRUE(file.frames[11].buttons[0].up);
  EXPECT_TRUE(file.isOld);
}

TEST_F(ActionReplayTest, PlaysWhatItRecorded) {
  Preferences::SetString("DEVCMD_REPLAY_RECORD", "on");
  ActionReplay::Create();
  ActionReplay::Init();
  // Recording waits for the right form: this one doesn't begin it, and the pointer at 1 is
  // dropped.
  ActionReplay::Start(TestForm(script_, "BootForm"));
  RecordPointerAt(1);  // the game hasn't begun
  ActionReplay::Start(screen_);
  RecordPointerAt(2);
  RecordPointerAt(3);
  ActionReplay::Finish();
  // Finish takes the setting away, so the next start doesn't record again.
  EXPECT_FALSE(Preferences::Has("DEVCMD_REPLAY_RECORD"));

  Preferences::SetString("DEVCMD_REPLAY_PLAY", "default");
  ActionReplay::Create();
  EXPECT_EQ(ActionReplay::Mode(), ActionReplay::Modes::Play);
  ActionReplay::Init();
  // Playing waits for the same form, too, and has no frame to give until then.
  EXPECT_FALSE(ActionReplay::Pop());
  ActionReplay::Start(screen_);
  EXPECT_EQ(ActionReplay::Pop()->position[0], 2);
  EXPECT_FALSE(ActionReplay::IsFinished());
  const ReplayFrame last = ActionReplay::Pop().value();
  EXPECT_EQ(last.position[0], 3);
  EXPECT_TRUE(last.capture);
  EXPECT_TRUE(ActionReplay::IsFinished());
  ActionReplay::Finish();
  EXPECT_THAT(Saves(), ElementsAre("0000", "0001"));

  // The mode outlives the test, so it is set anew without any setting for the tests that follow.
  Preferences::Clear();
  ActionReplay::Create();
}

/*
 * Checks which sounds start, and when. LoadSounds waits for the game's sound resources, after
 * which the tests call AppData or MusicWithOpening and move the engine's clock by hand instead of
 * waiting. Effects are replaced by NotedSound objects that write their ids into a list of the
 * test, while music is judged by the state and time of the real sounds.
 */
#include <cmath>

#include "engine/system/Clock.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sound/SoundBase.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/MusicWithOpening.h"
#include "resources/ResSound.h"
#include "robot/GameTest.h"

namespace {

/// Notes its starts instead of sounding.
class NotedSound : public SoundBase {
 public:
  // All noted sounds of a test share one vector, which therefore shows the order of their starts.
  // It must exist as long as one of them may be played.
  NotedSound(int id, std::vector<int>& starts) : SoundBase(nullptr, TYPE_SE, LOOP_NONE), id_(id), starts_(starts) {}
  void Play(int /*volume*/, bool /*mute*/) override { starts_.push_back(id_); }
  void SetVolume(int /*volume*/, bool /*mute*/) override {}
  void Stop() override {}

 private:
  const int id_;
  std::vector<int>& starts_;
};

AppData& LoadSounds(Robot& robot) {
  robot.WaitUntil([] { return AppData::Exists() && AppData::GetInstance()->resSound_; });
  return *AppData::GetInstance();
}

}  // namespace

TEST_F(GameTest, APassPlaysItsLastEffectThatHasNotJustPlayed) {
  Play([](Robot& robot) {
    constexpr int a = RESSOUND_SND_SE_KIRAN, b = RESSOUND_SND_SE_BOMB_A;
    AppData& world = LoadSounds(robot);
    std::vector<int> starts;
    for (const int id : {a, b}) world.resSound_->sound[id] = New<NotedSound>(id, starts);
    // One pass of the game: time goes on, effects are requested, and PlaySeFinal picks at most one
    // of them. The exchange empties the list, so each result holds the starts of its own pass.
    const auto pass = [&](std::chrono::nanoseconds later, std::initializer_list<int> requests) {
      engine::Clock::Advance(later.count());
      for (const int id : requests) world.PlaySe(id);
      world.PlaySeFinal();
      return std::exchange(starts, {});
    };

    EXPECT_EQ(pass(0ms, {a, b, a}), std::vector{a});
    EXPECT_EQ(pass(50ms, {}), std::vector<int>()) << "the request that lost is gone";
    // The sound a was requested last but started 50 + 100 = 150 ms ago, which is still too recent,
    // so the choice falls back to b. One millisecond later, at 151 ms, a may sound again.
    EXPECT_EQ(pass(100ms, {b, a}), std::vector{b}) << "the last one played 150 ms ago";
    EXPECT_EQ(pass(1ms, {a}), std::vector{a});

    const std::chrono::milliseconds steady(engine::Clock::BootMillis());
    // If the pause were measured by the wall clock, the last start would now lie in the future and
    // the effect would stay silent for an hour.
    engine::Clock::Freeze(engine::Clock::NowMillis() - 3'600'000);
    EXPECT_EQ(pass(steady + 151ms, {a}), std::vector{a}) << "the wall clock was set back by an hour";
  });
}

TEST_F(GameTest, OnlyOnePieceOfMusicPlays) {
  Play([](Robot& robot) {
    const AppData& world = LoadSounds(robot);
    const auto playing = [&world] {
      std::vector<int> ids;
      for (const int id : AppData::BGM) {
        if (world.resSound_->sound[id]->GetState() == SoundBase::PLAYING) ids.push_back(id);
      }
      return ids;
    };
    AppData::PlayBgm(RESSOUND_SND_BGM_MAIN_A);
    AppData::PlayBgm(RESSOUND_SND_BGM_AWARD_USHIRO);
    EXPECT_EQ(playing(), std::vector{RESSOUND_SND_BGM_AWARD_USHIRO});
    // An id of -1 starts nothing and stops what is playing.
    AppData::PlayBgm(-1);
    EXPECT_TRUE(playing().empty());
  });
}

TEST_F(GameTest, OnlyAJingleThatIsHeardMutesTheMusic) {
  Play([](Robot& robot) {
    AppData& world = LoadSounds(robot);
    SoundPlayer& player = SoundPlayer::GetInstance();
    player.SetVolume(SoundBase::TYPE_BGM, 100);
    // A jingle at volume 0 can't be heard, so muting the music for it would leave plain silence.
    player.SetVolume(SoundBase::TYPE_SE, 0);
    world.PlayJingle(RESSOUND_SND_SE_FANFALE);
    EXPECT_EQ(player.GetVolume(SoundBase::TYPE_BGM), 100);
    player.SetVolume(SoundBase::TYPE_SE, 100);
    world.PlayJingle(RESSOUND_SND_SE_FANFALE);
    EXPECT_EQ(player.GetVolume(SoundBase::TYPE_BGM), 0);
  });
}

TEST_F(GameTest, AnOpeningRunsIntoItsLoopWithoutFurtherUpdates) {
  Play([](Robot& robot) {
    const AppData& world = LoadSounds(robot);
    const Ref<SoundBase>&opening = world.resSound_->sound[RESSOUND_SND_BGM_AWARD_MAE],
          &loop = world.resSound_->sound[RESSOUND_SND_BGM_AWARD_USHIRO];
    MusicWithOpening music(RESSOUND_SND_BGM_AWARD_MAE, RESSOUND_SND_BGM_AWARD_USHIRO);
    music.Play();
    // The second call must not start the opening over or queue the loop twice.
    music.Play();
    EXPECT_EQ(opening->GetState(), SoundBase::PLAYING);
    // A negative time means that the loop is already scheduled, to begin when the opening has
    // ended. That is why the change needs no update of the game at the right moment.
    EXPECT_FLOAT_EQ(loop->GetTime(), -opening->GetData()->Seconds());

    // The clock counts in nanoseconds. It lands half a second behind the end of the opening, so
    // the loop must stand at 0.5 although only the audio has been updated.
    engine::Clock::Advance(std::llround((opening->GetData()->Seconds() + 0.5) * 1e9));
    engine::UpdateAudio();
    EXPECT_EQ(opening->GetState(), SoundBase::PAUSED);
    EXPECT_NEAR(loop->GetTime(), 0.5, 0.001);
    music.Play();
    EXPECT_NEAR(loop->GetTime(), 0.5, 0.001) << "it goes on";
  });
}

/*
 * Checks how SoundPlayer hands out channels and how volumes, mutes and jingles act on each other.
 * The player is a single instance that outlives a test, so the fixture ends the jingle and stops
 * the sounds afterwards. Two tests use a sound that records the last volume it was told instead of
 * applying it.
 */
#include <gtest/gtest.h>

#include "framework/resources/sound/SoundOGG.h"
#include "framework/resources/sound/SoundPlayer.h"

namespace {

Ref<SoundOGG> MakeSound(int type, int loop) { return New<SoundOGG>(engine::AudioClip::Tone(440, 5), type, loop); }

Ref<SoundOGG> Effect() { return MakeSound(SoundBase::TYPE_SE, SoundBase::LOOP_NONE); }
Ref<SoundOGG> Music() { return MakeSound(SoundBase::TYPE_BGM, SoundBase::LOOP_INFINITY); }

class SoundPlayerTest : public testing::Test {
 protected:
  ~SoundPlayerTest() override {
    player_.PlayJingle(nullptr);
    player_.StopAll();
  }

  bool IsPlaying(const Ref<SoundOGG>& sound) const { return sound->GetState() == SoundBase::PLAYING; }

  SoundPlayer& player_ = SoundPlayer::GetInstance();
};

}  // namespace

TEST_F(SoundPlayerTest, TakesChannelsFromTheLeastImportant) {
  const Ref<SoundOGG> music = Music();
  player_.Play(music);
  std::vector<Ref<SoundOGG>> effects;
  // The music and four effects are one more than the channels. The oldest effect gives way, not
  // the music, although that started earlier still.
  for (int i = 0; i < 4; ++i) {
    effects.push_back(Effect());
    player_.Play(effects.back());
  }
  EXPECT_FALSE(IsPlaying(effects[0])) << "the fifth sound took its channel";
  EXPECT_TRUE(IsPlaying(effects[3]));
  EXPECT_TRUE(IsPlaying(music));
}

TEST_F(SoundPlayerTest, StartsMutedMusicOnly) {
  player_.SetMute(SoundBase::TYPE_SE, true);
  player_.SetMute(SoundBase::TYPE_BGM, true);
  const Ref<SoundOGG> effect = Effect(), music = Music();
  player_.Play(effect);
  player_.Play(music);
  // Unmuting before the checks shows that a muted effect is dropped for good, while muted music
  // has been running in silence.
  player_.SetMute(SoundBase::TYPE_SE, false);
  player_.SetMute(SoundBase::TYPE_BGM, false);
  EXPECT_FALSE(IsPlaying(effect));
  EXPECT_TRUE(IsPlaying(music));
}

TEST_F(SoundPlayerTest, TheVolumeReachesMusicThatPlaysOnce) {
  const int volume = player_.GetVolume(SoundBase::TYPE_BGM);
  struct Opening : SoundOGG {
    using SoundOGG::SoundOGG;
    void SetVolume(int value, bool /*mute*/) override { heard = value; }
    int heard = -1;
  };
  const Ref<Opening> opening = New<Opening>(engine::AudioClip::Tone(440, 5), SoundBase::TYPE_BGM, SoundBase::LOOP_NONE);
  // Starting from 0 makes sure that the maximum heard comes from the later change and not from the
  // start.
  player_.SetVolume(SoundBase::TYPE_BGM, 0);
  player_.Play(opening);
  player_.SetVolume(SoundBase::TYPE_BGM, SoundPlayer::MAX_VOLUME);
  EXPECT_EQ(opening->heard, SoundPlayer::MAX_VOLUME);
  player_.SetVolume(SoundBase::TYPE_BGM, volume);
}

TEST_F(SoundPlayerTest, GivesTheMusicBackAfterAJingle) {
  const int volume = player_.GetVolume(SoundBase::TYPE_BGM);
  const Ref<SoundOGG> music = Music(), first = Effect(), second = Effect();
  player_.Play(music);
  player_.PlayJingle(first, 0);
  // Interrupts the first jingle. What comes back at the end must be the volume from before both,
  // not the lowered one.
  player_.PlayJingle(second, 0);
  player_.UpdateJingle();
  EXPECT_TRUE(player_.IsJinglePlaying());
  EXPECT_EQ(player_.GetVolume(SoundBase::TYPE_BGM), 0);
  EXPECT_TRUE(IsPlaying(music)) << "silently";

  second->Stop();
  player_.UpdateJingle();
  player_.UpdateJingle();
  EXPECT_FALSE(player_.IsJinglePlaying());
  EXPECT_EQ(player_.GetVolume(SoundBase::TYPE_BGM), volume);
}

TEST_F(SoundPlayerTest, ForgetsSoundsThatGo) {
  {
    const Ref<SoundOGG> music = Music();
    player_.Play(music);
    player_.PlayJingle(Effect());
  }
  // The test no longer holds the music or the jingle, and this call and the next must cope with
  // that.
  player_.PlayJingle(nullptr);
  player_.SetVolume(SoundBase::TYPE_BGM, 100);
  // A file that can't be found still gives an object, which may be played and reports NO_DATA.
  const Ref<SoundOGG> missing = SoundOGG::Load("sound/missing.ogg");
  player_.Play(missing);
  EXPECT_EQ(missing->GetState(), SoundBase::NO_DATA);
}

TEST_F(SoundPlayerTest, ABaseVolumeStaysUnderTheMasterSwitch) {
  struct Listened : SoundOGG {
    using SoundOGG::SoundOGG;
    void SetVolume(int volume, bool) override { heard = volume; }
    int heard = -1;
  } sound(nullptr, SoundBase::TYPE_BGM, SoundBase::LOOP_INFINITY);
  // A master volume of 0 silences any base volume; after Init the same 200 is heard as 127.
  player_.SetMasterVolume(SoundBase::TYPE_BGM, 0);
  sound.SetBaseVolume(200);
  EXPECT_EQ(sound.heard, 0);
  SoundPlayer::Init();
  sound.SetBaseVolume(200);
  EXPECT_EQ(sound.heard, 127);
}

TEST_F(SoundPlayerTest, BeginsAfreshInTheMiddleOfAJingle) {
  const Ref<SoundOGG> music = Music();
  player_.Play(music);
  player_.PlayJingle(Effect());
  // Has to undo the jingle's lowered volume as well as stop both sounds, or the music played next
  // would stay quiet.
  SoundPlayer::Init();
  EXPECT_FALSE(IsPlaying(music) || player_.IsJinglePlaying());
  EXPECT_EQ(player_.GetVolume(SoundBase::TYPE_BGM), 127);
  player_.Play(music);
  EXPECT_TRUE(IsPlaying(music));
}

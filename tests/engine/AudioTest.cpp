/*
 * Tests sound clips, the sources that play them and how both keep time with the player. The clip
 * tests read Ogg files whole, cut off and damaged byte by byte, some with the checksum made right
 * again so that the damage reaches the decoder. The source tests freeze the clock and move it by
 * hand, which makes positions exact. The last test steps a headless player instead.
 */
#include <SDL.h>
#include <gtest/gtest.h>
#include <ogg/ogg.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

#include "base/Finally.h"
#include "engine/Player.h"
#include "engine/Screen.h"
#include "engine/audio/Audio.h"
#include "engine/audio/SampleReader.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "engine/system/PackagedData.h"
#include "support/TestFolder.h"

using engine::AudioClip;
using engine::AudioSource;

namespace {

constexpr const char* SOUNDS = TEST_DATA "/sounds";

Bytes LoadSound(const std::string& name) { return engine::Files::Read(std::string(SOUNDS) + "/" + name).value(); }

constexpr int PAGE_HEADER = 27;  // without its table, whose length is the last byte

// Offsets into the whole file: header and table lie from begin to contents, the body from there to
// end.
struct Page {
  int begin, contents, end;
};

// Walks an intact file from page to page. The byte before the table counts its entries, and the
// entries add up to the size of the body: a page at 0 with the entries 255 and 10 has its contents
// at 29 and ends at 294.
std::vector<Page> Pages(const Bytes& ogg) {
  std::vector<Page> pages;
  for (int begin = 0; begin < ogg.Length(); begin = pages.back().end) {
    const int table = begin + PAGE_HEADER, contents = table + ogg[table - 1];
    pages.push_back({begin, contents, std::accumulate(&ogg[table], &ogg[contents], contents)});
  }
  return pages;
}

/// Makes the checksum right again.
void Seal(Bytes& ogg, const Page& page) {
  // The struct only points into the file's bytes, so the new checksum lands there.
  ogg_page sealed{&ogg[page.begin], page.contents - page.begin, &ogg[page.contents], page.end - page.contents};
  ogg_page_checksum_set(&sealed);
}

/// Whatever comes of it, it must be survived.
bool Survives(const Bytes& ogg) {
  // Only IllegalFileException counts as a refusal; another exception gets out and fails the test.
  try {
    std::vector<std::int16_t> samples(10'000);
    AudioClip::FromBytes(ogg)->Open()->Read(samples);
    return true;
  } catch (const IllegalFileException&) {
    return false;
  }
}

class AudioSourceTest : public testing::Test {
 protected:
  AudioSourceTest() { engine::Clock::Freeze(0); }
  ~AudioSourceTest() override { engine::Clock::Release(); }

  static void Pass(int millis) {
    // Counted in long long, as 5'000 ms are already more nanoseconds than an int holds.
    engine::Clock::Advance(millis * 1'000'000LL);
    engine::UpdateAudio();
  }

  static std::unique_ptr<AudioSource> Source(float seconds) {
    auto source = AudioSource::Create();
    source->SetClip(AudioClip::Tone(440, seconds));
    return source;
  }
};

}  // namespace

TEST(AudioClip, LoadsPackagedSoundsByName) {
  const std::string folder = engine::PackagedData::Folder();
  const Finally restore([&] { engine::PackagedData::SetFolder(folder); });
  engine::PackagedData::SetFolder(SOUNDS);
  EXPECT_FLOAT_EQ(AudioClip::Load("short")->Seconds(), 0.3f);
  EXPECT_FLOAT_EQ(AudioClip::Load("long")->Seconds(), 10.4f);
  EXPECT_EQ(AudioClip::Load("none"), nullptr);
}

TEST(AudioClip, IsReadFromAnyPlaceAsOftenAsWanted) {
  for (const char* name : {"short.ogg", "long.ogg"}) {
    SCOPED_TRACE(name);
    const auto clip = AudioClip::FromBytes(LoadSound(name));
    const auto reader = clip->Open();
    const auto length = static_cast<std::size_t>(std::lround(clip->Seconds() * reader->Rate())) * reader->Channels();
    // The 100 spare samples let a clip that gives more than its length show up in the count.
    std::vector<std::int16_t> all(length + 100);
    ASSERT_EQ(reader->Read(all), length);
    // Without this, a decoder that gives nothing but silence would pass the comparisons below.
    EXPECT_GT(*std::ranges::max_element(all), 8'000);

    const auto second = clip->Open();
    std::vector<std::int16_t> part(1'000);
    for (const int frame : {0, 5'001, 12}) {
      second->Seek(frame);
      ASSERT_EQ(second->Read(part), part.size());
      // Seek counts frames, the buffer single samples: frame 12 of a stereo clip begins at sample
      // 24.
      EXPECT_TRUE(std::ranges::equal(part, std::span(all).subspan(frame * reader->Channels(), part.size())));
    }
    // Far past the end and past 32 bits, so a place cut to an int would wrongly become frame 0.
    second->Seek(1LL << 40);
    EXPECT_EQ(second->Read(part), 0);
  }
}

TEST(AudioClip, RefusesWhatIsCutOffOrDamaged) {
  const Bytes whole = LoadSound("short.ogg");
  for (int length = 0; length < whole.Length(); ++length) {
    EXPECT_FALSE(Survives(Bytes(std::vector(whole.begin(), whole.begin() + length)))) << "cut at " << length;
  }
  for (int position = 0; position < whole.Length(); ++position) {
    Bytes damaged = whole;
    damaged[position] ^= 0x10;
    EXPECT_FALSE(Survives(damaged)) << "changed at " << position;
  }
}

TEST(AudioClip, SurvivesWildContentsWithRightChecksums) {
  const Bytes whole = LoadSound("short.ogg");
  for (const Page& page : Pages(whole)) {
    for (int position = page.begin; position < page.end; ++position) {
      // Jumps over the count of the table's entries and the table itself. Changing them would move
      // the page's end for the reader, while Seal still sums the old span.
      if (position == page.begin + PAGE_HEADER - 1) position = page.contents;
      for (const int value : {0x00, 0xFF}) {
        Bytes wild = whole;
        wild[position] = static_cast<std::uint8_t>(value);
        Seal(wild, page);
        // The result doesn't matter: the clip may be refused or played, as long as nothing else is
        // thrown.
        Survives(wild);
      }
    }
  }
}

TEST_F(AudioSourceTest, TakesItsTimeInSilence) {
  const auto source = Source(1);
  source->Play();
  Pass(400);
  EXPECT_TRUE(source->IsPlaying());
  EXPECT_FLOAT_EQ(source->Position(), 0.4f);
  source->SetPitch(2);
  // 250 ms at double pitch use up 0.5 s of the clip: 0.4 + 0.5 = 0.9.
  Pass(250);
  EXPECT_FLOAT_EQ(source->Position(), 0.9f);
  Pass(100);
  EXPECT_FALSE(source->IsPlaying());
  EXPECT_EQ(source->Position(), 0);
}

TEST_F(AudioSourceTest, BeginsWhereItWasSet) {
  const auto source = Source(1);
  source->SetPosition(0.75f);
  source->Play();
  Pass(200);
  EXPECT_FLOAT_EQ(source->Position(), 0.95f);
  source->Play();
  EXPECT_EQ(source->Position(), 0);
  source->SetLoop(true);
  // Two whole rounds of the one-second clip and 0.25 s of the third.
  Pass(2'250);
  EXPECT_FLOAT_EQ(source->Position(), 0.25f);
  source->SetPosition(std::numeric_limits<float>::quiet_NaN());
  EXPECT_EQ(source->Position(), 0);
  source->SetClip(nullptr);
  source->Play();
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioSourceTest, StandsStillWhileSuspended) {
  const auto source = Source(1);
  source->Play();
  Pass(300);
  engine::SuspendAudio(true);
  Pass(5'000);
  engine::SuspendAudio(false);
  Pass(300);
  EXPECT_FLOAT_EQ(source->Position(), 0.6f);
}

TEST_F(AudioSourceTest, TheQuietestGivesWay) {
  std::vector<std::unique_ptr<AudioSource>> sources;
  const auto play = [&](float volume, float seconds) {
    sources.push_back(Source(seconds));
    sources.back()->SetVolume(volume);
    sources.back()->Play();
  };
  play(0.1f, 0.5f);
  // The first source ends after half a second. Of the others, the one at index 5 is the earliest
  // with the lowest volume.
  for (int i = 1; i < AudioSource::MAX_PLAYING; ++i) play(i < 5 ? 0.8f : 0.5f, 10);
  Pass(1'000);
  play(1, 10);
  const auto playing = [](const auto& source) { return source->IsPlaying(); };
  EXPECT_EQ(std::ranges::count_if(sources, playing), AudioSource::MAX_PLAYING) << "one had finished";
  // Now no place is free, so one of the quietest has to stop: the one that began first.
  play(1, 10);
  EXPECT_EQ(std::ranges::count_if(sources, playing), AudioSource::MAX_PLAYING);
  EXPECT_FALSE(sources[5]->IsPlaying());
}

TEST(Audio, KeepsTimeWithThePlayer) {
  const TestFolder folder;
  // Each step is then 50 ms long, and ten make 0.5 s.
  engine::Screen::SetTargetFrameRate(20);
  engine::Player player({.headless = true, .dataFolder = folder.Path()},
                        [] { return std::make_unique<engine::Application>(); });
  const auto source = AudioSource::Create();
  source->SetClip(AudioClip::Tone(440, 1));
  source->Play();
  const auto step = [&](int frames) {
    for (int i = 0; i < frames; ++i) player.Step();
  };
  step(10);
  EXPECT_FLOAT_EQ(source->Position(), 0.5f);
  player.Pause();
  step(100);
  player.Resume();
  step(5);
  // Leaves room for one frame more or less around the pause.
  EXPECT_NEAR(source->Position(), 0.75f, 0.051f);
  const auto changeFocus = [](SDL_WindowEventID change) {
    SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = static_cast<Uint8>(change)}};
    SDL_PushEvent(&event);
  };
  changeFocus(SDL_WINDOWEVENT_FOCUS_LOST);
  step(100);
  changeFocus(SDL_WINDOWEVENT_FOCUS_GAINED);
  // The frames without focus don't count, so about 0.85 s have been played; ten more frames pass
  // the end.
  step(2);
  EXPECT_TRUE(source->IsPlaying());
  step(10);
  EXPECT_FALSE(source->IsPlaying());
}

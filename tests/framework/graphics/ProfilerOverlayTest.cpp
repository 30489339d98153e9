/*
 * Checks the profiler's overlay by its pixels, and that drawing it leaves no samples of its own.
 * The clock is frozen while samples are taken, so their lengths are exact, and the display is
 * fixed at 300 percent, from which the pixel places follow.
 */
#include <gtest/gtest.h>

#include "engine/system/Clock.h"
#include "framework/graphics/GraphicsRoads.h"
#include "framework/io/FakeHost.h"
#include "framework/runtime/Profiler.h"

namespace {

/// Three pixels to a unit.
struct DenseHost : FakeHost {
  float ScaleRatio() override { return 300; }
};

void MeasureOneFrame(std::initializer_list<const char*> names) {
  engine::Clock::Freeze(0);
  for (const char* name : names) {
    // Lives until the loop's turn ends, after the clock has moved, so it spans the whole advance.
    const auto sample = Profiler::BeginSample(name);
    engine::Clock::Advance(5'000'000);
  }
  engine::Clock::Release();
  Profiler::FrameUpdate();
  Profiler::SecondUpdate();
}

}  // namespace

TEST(ProfilerOverlay, ShowsTheRowsAndIsNotMeasured) {
  const DenseHost host;
  Profiler::SetEnabled(true);
  MeasureOneFrame({"Update", "Draw"});
  const Picture picture =
      DrawThrough(Road::Screen, 100, 480, 200, [](Graphics& g) { Profiler::Draw(g, 0, 0, 480, 190); });
  EXPECT_TRUE(Profiler::Enabled());
  // The test takes no sample in this frame, so one left by the drawing above would show up in the
  // logs.
  MeasureOneFrame({});
  EXPECT_TRUE(Profiler::Logs().empty());
  Profiler::SetEnabled(false);

  EXPECT_EQ(picture.At(5, 195), (Pixel{255, 255, 255}));
  EXPECT_TRUE(AreNear(picture.At(5, 150), {127, 127, 127}));
  EXPECT_TRUE(AreNear(picture.At(5, 45), {95, 95, 95}));          // every other row lies on a stripe
  EXPECT_GT(picture.Count({255, 128, 255}, 10, 0, 150, 30), 50);  // the mode
  EXPECT_GT(picture.Count({0, 255, 255}, 10, 31, 460, 30), 50);   // the first row
  EXPECT_GT(picture.Count({0, 255, 255}, 10, 61, 460, 30), 50);
}

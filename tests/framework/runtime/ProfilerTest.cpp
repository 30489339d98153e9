/*
 * Checks the times that nested samples report, using a frozen clock so that the results are exact.
 * Samples end when their objects are disposed or go out of scope, and the times are read after
 * FrameUpdate and then SecondUpdate. Mode, enabled flag and clock are shared by the whole program,
 * so the fixture resets them after each test.
 */
#include <gtest/gtest.h>

#include "engine/system/Clock.h"
#include "framework/runtime/Profiler.h"

namespace {

// The clock counts nanoseconds, and the LL suffix keeps the product in 64 bits.
void Spend(int millis) { engine::Clock::Advance(millis * 1'000'000LL); }

class ProfilerTest : public testing::Test {
 protected:
  ProfilerTest() {
    engine::Clock::Freeze(0);
    Profiler::SetEnabled(true);
  }
  ~ProfilerTest() override {
    Profiler::SetEnabled(false);
    Profiler::SetMode(Profiler::Modes::Normal);
    engine::Clock::Release();
  }

  /// 3 ms in "Draw", 2 of them in "Text" within.
  static void MeasureOneFrame() {
    {
      // Both samples end with this block, the inner one first, so they are closed before the frame
      // is counted.
      const auto draw = Profiler::BeginSample("Draw");
      Spend(1);
      const auto text = Profiler::BeginSample("Text");
      Spend(2);
    }
    Profiler::FrameUpdate();
    Profiler::SecondUpdate();
  }
};

TEST_F(ProfilerTest, CountsNestedTimeAsTheModeSays) {
  MeasureOneFrame();
  // By default a sample includes what runs inside it, 1 + 2 = 3 ms. Unit mode takes the nested 2
  // ms off again, and Flat mode only drops the indent of the label.
  EXPECT_EQ(Profiler::GetSampleTime("Draw"), 3);
  EXPECT_EQ(Profiler::GetSampleTime("Text"), 2);
  EXPECT_EQ(Profiler::Logs().back().label, "　Text (1)");

  Profiler::SetMode(Profiler::Modes::Unit);
  MeasureOneFrame();
  EXPECT_EQ(Profiler::GetSampleTime("Draw"), 1);

  Profiler::SetMode(Profiler::Modes::Flat);
  MeasureOneFrame();
  EXPECT_EQ(Profiler::Logs().back().label, "Text (1)");
  EXPECT_EQ(Profiler::GetSampleTime("None"), 0);
}

TEST_F(ProfilerTest, EndsEachSampleOnce) {
  auto outer = Profiler::BeginSample("Outer");
  auto inner = Profiler::BeginSample("Inner");
  inner.Dispose();
  // The second Dispose must not end the outer sample in its place, or the 4 ms below would be
  // lost. The later EndSample finds nothing open and has no effect.
  inner.Dispose();
  Spend(4);
  outer.Dispose();
  Profiler::EndSample();
  Spend(8);
  Profiler::FrameUpdate();
  Profiler::SecondUpdate();
  EXPECT_EQ(Profiler::GetSampleTime("Outer"), 4);
}

TEST_F(ProfilerTest, LeavesOutItsOwnDrawing) {
  const auto draw = Profiler::BeginSample("Draw");
  Spend(1);
  {
    // Declared before the sample, so the pause still holds when that sample ends. The 50 ms are
    // also kept out of "Draw", which stays open around it.
    const Profiler::Pause pause;
    const auto ignored = Profiler::BeginSample("Overlay");
    Spend(50);
  }
  Spend(1);
  Profiler::FrameUpdate();
  Profiler::SecondUpdate();
  EXPECT_EQ(Profiler::GetSampleTime("Draw"), 2);
  EXPECT_EQ(Profiler::GetSampleTime("Overlay"), 0);
}

}  // namespace

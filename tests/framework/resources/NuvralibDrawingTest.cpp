/*
 * Checks that the turning wheel shown while connecting follows the clock. With the clock frozen at
 * chosen times, the wheel is drawn and compared, pixel by pixel, with one turned by the expected
 * angle through a matrix. The draws share the wheel's start time, so their order matters.
 */
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "engine/system/Clock.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/GraphicsGuards.h"
#include "support/Picture.h"

namespace {

constexpr int SIZE = 80, MIDDLE = SIZE / 2;

std::vector<Pixel> ShowWhole(const std::function<void(Graphics& g)>& draw) {
  const auto paint = [&] {
    const PaintScope pass;
    draw(*pass.Get());
  };
  const Picture picture = Draw(SIZE, SIZE, paint, {0, 0, 0, 1});
  std::vector<Pixel> pixels;
  for (int index = 0; index < SIZE * SIZE; ++index) pixels.push_back(picture.At(index % SIZE, index / SIZE));
  return pixels;
}

std::vector<Pixel> WheelTurnedBy(float angle) {
  return ShowWhole([&](Graphics& g) {
    const MatrixGuard turned(g, Matrix::Rotate(angle));
    Nuvralib::ConnectingAnim()->Draw(g, MIDDLE, MIDDLE, 0, Seb::ALL_LAYERS);
  });
}

}  // namespace

TEST(NuvralibDrawing, TheWheelTurnsWithTheClock) {
  Nuvralib::Load();
  const Finally end([] {
    engine::Clock::Release();
    Nuvralib::resource = nullptr;
  });
  // If a turn by 30 degrees changed no pixel, the comparisons below would pass at any angle.
  ASSERT_FALSE(WheelTurnedBy(0) == WheelTurnedBy(30));
  // The wheel turns 30 degrees per full 100 ms: 250 ms give 60, and 1300 ms give 390, thus 30. The
  // gap of 10.5 seconds before 11'800 makes it start again from 0, and so does the step back to
  // 500.
  const struct {
    int millis;
    float angle;
  } draws[] = {{0, 0}, {250, 60}, {300, 90}, {1300, 30}, {11'800, 0}, {11'900, 30}, {500, 0}};
  for (const auto& [millis, angle] : draws) {
    engine::Clock::Freeze(1'000'000 + millis);
    const auto wheel = ShowWhole([](Graphics& g) { Nuvralib::DrawConnectingAnim(g, MIDDLE, MIDDLE, false); });
    EXPECT_TRUE(wheel == WheelTurnedBy(angle)) << "at " << millis << " ms";
  }
}

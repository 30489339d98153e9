#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/Player.h"
#include "support/Picture.h"
#include "support/TestFolder.h"
#include "tour/Tour.h"

namespace {

/// The tour after a few frames with a finger on it.
engine::Pixmap TakePicture(int width, int height) {
  const TestFolder folder;
  const std::string shot = folder / "shot.png";
  const std::string script = "press " + std::to_string(width / 2) + " " + std::to_string(height * 15 / 16) +
                             "\nwait 60\npicture " + shot + "\nquit";
  engine::Files::Replace(folder / "script", {reinterpret_cast<const std::uint8_t*>(script.data()), script.size()});
  engine::PlayerOptions options{.width = width, .height = height, .headless = true};
  options.dataFolder = folder.Path();
  options.script = folder / "script";
  EXPECT_EQ(engine::Player(options, [] { return std::make_unique<Tour>(TEST_DATA "/person.png"); }).Run(), 0);
  return engine::DecodePicture(engine::Files::Read(shot).value());
}

}  // namespace

TEST(Tour, LooksTheSameAtEverySizeAndInEveryRun) {
  for (const int scale : {2, 4}) {
    const Picture picture(TakePicture(240 * scale, 400 * scale));
    const struct {
      const char* what;
      int x, y;
      Pixel color;
    } POINTS[] = {
        {"ground", 235, 395, {191, 230, 247}},
        {"bar", 200, 4, {47, 95, 134}},
        {"disc", 20, 60, {87, 176, 248}},
        {"blended disc", 54, 60, {188, 178, 135}},
        {"gradient's end", 135, 84, {126, 222, 106}},
        {"frame of the clipped text", 11, 291, {253, 254, 250}},
        {"finger", 120, 375, {205, 163, 174}},
    };
    for (const auto& [what, x, y, color] : POINTS) {
      EXPECT_TRUE(AreNear(picture.At(x * scale, y * scale), color, 4))
          << what << " at scale " << scale << " is " << picture.At(x * scale, y * scale);
    }
    EXPECT_GT(picture.Count({30, 30, 30}, 10 * scale, 230 * scale, 220 * scale, 40 * scale), 100 * scale * scale);
  }
  EXPECT_EQ(TakePicture(480, 800).rgba, TakePicture(480, 800).rgba);
}

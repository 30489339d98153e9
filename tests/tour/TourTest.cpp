/*
 * Runs the tour headless from a written script and checks the pictures it takes by their pixels.
 * Play writes the script into a test folder, lets the player run it to its quit, and decodes both
 * pictures while the folder still exists. The test then samples points and counts ink at two
 * sizes, with positions in units of a 240 by 400 screen multiplied by the scale.
 */
#include <gtest/gtest.h>

#include "engine/system/Files.h"
#include "engine/Player.h"
#include "support/Picture.h"
#include "support/TestFolder.h"
#include "tour/Tour.h"

namespace {

struct Pictures {
  engine::Pixmap pressed, dialog;  // while the button is held, and with the dialog that it opens
};

Pictures Play(int scale) {
  const TestFolder folder;
  // At scale 2 the touch at 120, 364 becomes 240, 728 on a screen of 480 by 800.
  const std::string button = std::to_string(120 * scale) + " " + std::to_string(364 * scale);
  const std::string script = "wait 30\npress " + button + "\nwait 3\npicture " + folder / "pressed.png" +
                             "\nrelease\nwait 6\npicture " + folder / "dialog.png" + "\nkey return\nwait 3\nquit";
  engine::Files::Replace(folder / "script", {reinterpret_cast<const std::uint8_t*>(script.data()), script.size()});
  engine::PlayerOptions options{.width = 240 * scale, .height = 400 * scale, .headless = true};
  options.dataFolder = folder.Path();
  options.script = folder / "script";
  engine::PackagedData::SetFolder(PACKAGED_DATA);
  EXPECT_EQ(engine::Player(options, [] { return std::make_unique<Tour>(); }).Run(), 0);
  const auto read = [&](const char* name) { return engine::DecodePicture(engine::Files::Read(folder / name).value()); };
  return {read("pressed.png"), read("dialog.png")};
}

}  // namespace

TEST(Tour, LooksTheSameAtEverySizeAndInEveryRun) {
  for (const int scale : {2, 4}) {
    const Pictures pictures = Play(scale);
    const Picture pressed(pictures.pressed), dialog(pictures.dialog);
    const struct {
      const char* what;
      int x, y;
      Pixel color;
    } POINTS[] = {
        {"sky", 10, 5, {191, 230, 247}},
        {"sun", 204, 32, {255, 226, 122}},
        {"floor", 100, 150, {248, 232, 201}},
        {"window", 20, 280, {253, 254, 250}},
        {"pressed button", 165, 361, {19, 55, 80}},
    };
    for (const auto& [what, x, y, color] : POINTS) {
      const Pixel seen = pressed.At(x * scale, y * scale), shaded = dialog.At(x * scale, y * scale);
      EXPECT_TRUE(AreNear(seen, color, 6)) << what << " at scale " << scale << " is " << seen;
      // The dialog must darken the whole screen, so even points far from it need less green than
      // the expected bright color.
      EXPECT_LT(shaded.g, color.g) << what << " under the dialog";
    }
    const Pixel ink{44, 21, 10};
    // Ink covers an area, so the limit grows with the square of the scale: 200 pixels at scale 2,
    // 800 at scale 4.
    EXPECT_GT(pressed.Count(ink, 22 * scale, 250 * scale, 196 * scale, 16 * scale), 50 * scale * scale) << "text";
    EXPECT_GT(pressed.Count(ink, 160 * scale, 322 * scale, 56 * scale, 18 * scale), 10 * scale * scale) << "news";
    EXPECT_EQ(pressed.Count(ink, 217 * scale, 322 * scale, 20 * scale, 18 * scale), 0) << "beyond its clip";
  }
  const Pictures first = Play(2), second = Play(2);
  EXPECT_EQ(first.pressed.rgba, second.pressed.rgba);
}

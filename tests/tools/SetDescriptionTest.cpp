#include <gtest/gtest.h>

#include "tools/pack/Package.h"
#include "tools/pack/SetDescription.h"

using pack::Layer;
using pack::Piece;
using pack::SetDescription;

namespace {

// Writes size+from@at, then m for mirrored and f for flipped: "10x10+10,0@3,0m" is taken from 10,0
// of the image and drawn mirrored at 3,0. A negative image number means a blank frame, "-".
std::string Text(const Piece& piece) {
  if (piece.image < 0) return "-";
  const auto pair = [](int a, const char* sign, int b) { return std::to_string(a) + sign + std::to_string(b); };
  return pair(piece.size.width, "x", piece.size.height) + "+" + pair(piece.from.x, ",", piece.from.y) + "@" +
         pair(piece.at.x, ",", piece.at.y) + (piece.mirrored ? "m" : "") + (piece.flipped ? "f" : "");
}

/// What sprite 9 shows: frames between blanks, layers between bars.
std::string Show(const std::string& text) {
  const SetDescription set = SetDescription::Parse("set.txt", text);
  std::string shown;
  // A text must either define sprite 9 or fail in Parse, because at(9) relies on the entry.
  for (const Layer& layer : Compose(set.animations.at(9), set.Sizes(false))) {
    if (!shown.empty()) shown += " |";
    for (const Piece& piece : layer) shown += (shown.empty() ? "" : " ") + Text(piece);
  }
  return shown;
}

std::string MistakeIn(const std::string& text) {
  try {
    Show(text);
  } catch (const pack::Mistake& mistake) {
    return mistake.Message();
  }
  return "none";
}

}  // namespace

TEST(SetDescription, TellsWhatASpriteShows) {
  // Cells count along the rows: cells of 10x10 in a 20x20 image stand two to a row, so cell 2
  // starts at 0,10. Fewer cells than frames are spread evenly, as cells 0-1 over 4 frames last two
  // frames each, and a move from 0 to -4 in 3 frames passes -2.
  const struct {
    const char *text, *shown;
  } cases[] = {
      {"sprite 9", "20x20+0,0@0,0"},
      {"sprite 9 10x10 frames 3 at -5,2", "10x10+0,0@-5,2 10x10+10,0@-5,2 10x10+0,10@-5,2"},
      {"sprite 9 3x8 grid 10x10 frames 3", "3x8+0,0@0,0 3x8+10,0@0,0 3x8+0,10@0,0"},
      {"sprite 9 5x5 from 10,0 cells 0-1 frames 4", "5x5+10,0@0,0 5x5+10,0@0,0 5x5+15,0@0,0 5x5+15,0@0,0"},
      {"sprite 9 cell 0 at 0,0 to 0,-4 frames 3", "20x20+0,0@0,0 20x20+0,0@0,-2 20x20+0,0@0,-4"},
      {"sprite 9 10x10 cell 1 frames 5\n 0,2-3 cell 3 mirrored\n 4 none",
       "10x10+10,10@0,0m 10x10+10,0@0,0 10x10+10,10@0,0m 10x10+10,10@0,0m -"},
      {"sprite 9 10x10 frames 2\n 1 4x4", "10x10+0,0@0,0 4x4+10,0@0,0"},
      {"sprite 9\n layer 0 8x8 flipped\n layer 2 4x4 from 8,0 at 1,1", "8x8+0,0@0,0f | - | 4x4+8,0@1,1"},
      {"sprite 8 image 9 10x10 frames 2\n 1 at 3,0\nsprite 9 like 8 mirrored", "10x10+0,0@0,0m 10x10+10,0@3,0m"},
  };
  for (const auto& [text, shown] : cases) EXPECT_EQ(Show("image 9 20x20\n" + std::string(text)), shown) << text;
}

TEST(SetDescription, NamesTheLineOfAMistake) {
  // Without a size the whole image is cell 0, so a second frame already asks for a cell 1 that
  // doesn't exist.
  const struct {
    const char *text, *message;
  } cases[] = {
      {"sprite 9 frames 2", "set.txt:2: cell 1 lies outside image 9"},
      {"sprite 9 30x5", "set.txt:2: cell 0 lies outside image 9"},
      {"sprite 9 image 4", "set.txt:2: no image 4"},
      {"sprite 9 5x5 cells 0-2 frames 4", "set.txt:2: 3 cells can't fill 4 frames evenly"},
      {"sprite 9\n 1 at 0,0", "set.txt:3: the animation has 1 frame"},
      {"sprite 9 0x5", "set.txt:2: a size must be above 0"},
      {"sprite 9 frames 99999", "set.txt:2: \"99999\" is no count of frames"},
      {"sprite 9 like 7", "set.txt:2: no sprite 7 above"},
      {"image 9 5x5", "set.txt:2: image 9 again"},
      {"sprit 9", "set.txt:2: \"sprit\" means nothing here"},
      {"sprite 9 upwards", "set.txt:2: \"upwards\" means nothing here"},
      {"folder\n at 0,0", "set.txt:3: an indented line belongs to an image or a sprite"},
  };
  for (const auto& [text, message] : cases) EXPECT_EQ(MistakeIn("image 9 20x20\n" + std::string(text)), message);
}

TEST(Constants, HaveTheNumbersOfTheSet) {
  const auto make = [](const std::string& text) {
    return pack::MakeConstants({"my_set", "", {{"", "", SetDescription::Parse("set.txt", text)}}, {}});
  };
  const std::string text = make("image 2 1x1 MY_IMG\nsprite 5 MY_SEB MY_OLD_SEB image 2\n");
  // A sprite may carry several names, and each becomes a constant with the same number.
  for (const char* line : {"int MY_IMG = 2;", "int MY_SEB = 5;", "int MY_OLD_SEB = 5;"}) {
    EXPECT_NE(text.find(line), std::string::npos) << line;
  }
  // The set's name my_set turns into ResMySet.
  EXPECT_NE(make("built-in\nimage 2 1x1 MY_IMG").find("struct ResMySet {"), std::string::npos);
  // Two images can't share a name, since their constants would clash.
  EXPECT_THROW(make("image 2 1x1 SAME\nimage 3 1x1 SAME"), pack::Mistake);
}

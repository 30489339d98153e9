/*
 * Checks how a comma-separated text of size, x, y and anchor changes the values it is given.
 */
#include <gtest/gtest.h>

#include "base/Exceptions.h"
#include "framework/graphics/text/TextFormat.h"

TEST(TextFormat, NudgesSizePlaceAndAnchor) {
  // A missing field leaves its value alone, and a missing size reads as -1. In " 9 , *1.5 ,/2"
  // blanks don't count: x is 100 * 1.5 = 150 and y is 50 / 2 = 25.
  const struct {
    const char* format;
    int size;
    float x, y;  // of 100, 50
    int anchor;  // of left, top
  } cases[] = {{"", -1, 100, 50, 17},          {"10,,+2", 10, 100, 52, 17},
               {",-20", -1, 80, 50, 17},       {" 9 , *1.5 ,/2", 9, 150, 25, 17},
               {",2.55", -1, 2.5f, 50, 17},    {",,,4", -1, 100, 50, 20},
               {",,,34,more", -1, 100, 50, 34}};
  for (const auto& expected : cases) {
    const TextFormat format(expected.format);
    EXPECT_EQ(format.GetFont(), expected.size) << expected.format;
    EXPECT_FLOAT_EQ(format.GetX(100), expected.x) << expected.format;
    EXPECT_FLOAT_EQ(format.GetY(50), expected.y) << expected.format;
    EXPECT_EQ(format.GetAnchor(17), expected.anchor) << expected.format;
  }
  for (const char* format : {"a", ",+", ",,x2", ",,,1.5"}) EXPECT_THROW(TextFormat{format}, FormatException) << format;
}

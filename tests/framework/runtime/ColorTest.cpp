/*
 * Checks how colours are packed into an ARGB int and converted from and to float channels, with
 * values out of range held to their limits.
 */
#include <gtest/gtest.h>

#include "framework/runtime/Color.h"

namespace {

TEST(Color, PacksChannels) {
  EXPECT_EQ(Color(300, -5, 128), static_cast<int>(0xFFFF0080));
  EXPECT_EQ(Color(1, 2, 3, 999).A, 255);
  EXPECT_EQ(Color(static_cast<int>(0xFFFF0000)).ToString(), "ARGB(255,255,0,0)");
  // Channels are cut, not rounded: 0.5 * 255 = 127.5 becomes 0x7F.
  EXPECT_EQ(Color(engine::Color{0.5f, 0.5f, 0.5f, 1}), static_cast<int>(0xFF7F7F7F));
  EXPECT_EQ(Color(engine::Color{1.2f, -0.1f, 0, 1}), static_cast<int>(0xFFFF0000));
  EXPECT_EQ(engine::Color(Color(255, 0, 0, 0)), (engine::Color{1, 0, 0, 0}));
}

}  // namespace

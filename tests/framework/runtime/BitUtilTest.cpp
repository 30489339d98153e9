/*
 * Checks setting, clearing and testing bits by mask, and that Split undoes Join for halves of
 * several widths, negative ones included.
 */
#include <gtest/gtest.h>

#include "framework/runtime/math/BitUtil.h"

namespace {

TEST(BitUtil, TestsAndSetsMasks) {
  EXPECT_EQ(BitUtil::Off(0x1'8000'0001, 0x8000'0000), 0x1'0000'0001);
  EXPECT_TRUE(BitUtil::Check(0x12, 0x30));
  EXPECT_FALSE(BitUtil::CheckAll(0x12, 0x30));
  EXPECT_TRUE(BitUtil::CheckAll(0x12, 0));
  EXPECT_EQ(BitUtil::Off(BitUtil::On(std::int64_t{1} << 40, 6), 2), (std::int64_t{1} << 40) + 4);
}

TEST(BitUtil, SplitsWhatItJoined) {
  for (std::int32_t value : {0, 1, -1, -2, 0x1FFFF, 0x7FFF8000}) {
    const auto [high, low] = BitUtil::Split(value);
    EXPECT_EQ(BitUtil::Join(high, low), value);
    const std::int64_t wide = BitUtil::Join(value, ~value);
    EXPECT_EQ(BitUtil::Split(wide), (std::array{value, ~value}));
  }
  // The low half 0xFFFF is read as a signed short, -1, so Join mustn't let its sign spill into the
  // high half.
  EXPECT_EQ(BitUtil::Split(0x1FFFF), (std::array<std::int16_t, 2>{1, -1}));
  EXPECT_EQ(BitUtil::Join(std::uint8_t{0xFF}, std::uint8_t{1}), -255);
}

}  // namespace

/*
 * Checks the streams that collect bytes and bits in memory, by comparing what they return with
 * arrays cut from the input or written out by hand.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "framework/io/streams/BitArrayInputStream.h"
#include "framework/io/streams/BitArrayOutputStream.h"

TEST(ByteListOutputStream, GivesAnyPart) {
  Bytes data(300);
  std::iota(data.begin(), data.end(), 0);
  ByteListOutputStream stream;
  stream.Write(data);
  EXPECT_EQ(stream.Size(), 300);
  EXPECT_EQ(stream.ToByteArray(), data);
  EXPECT_EQ(stream.ToByteArray(250, 10), Bytes(data.begin() + 250, data.begin() + 260));
  // Values wrap at 256, so byte 298 is 42 and byte 299 is 43. Positions past the end read as zero.
  EXPECT_EQ(stream.ToByteArray(298, 4), (Bytes{42, 43, 0, 0}));
  EXPECT_EQ(stream.ToByteArray(400, 1), Bytes{0});
  Bytes buffer(3, 9);
  // Only the two requested bytes are written; the 9 behind them stays.
  EXPECT_EQ(stream.ToByteArray(299, 2, buffer), (Bytes{43, 0, 9}));
  EXPECT_THROW(stream.ToByteArray(0, 4, buffer), ArgumentException);

  stream.Reset();
  EXPECT_EQ(stream.ToByteArray(0, 2), (Bytes{0, 0}));
  stream.Close();
  EXPECT_THROW(stream.Write(1), NullReferenceException);
}

TEST(BitArrayStreams, LowestBitComesFirst) {
  BitArrayOutputStream out;
  for (int bit : {1, 0, 1}) out.Write(bit);
  EXPECT_EQ(out.BitCount(), 3);
  EXPECT_EQ(out.ToByteArray(), Bytes{5});
  for (int i = 0; i < 8; ++i) out.Write(1);
  // ToByteArray closed the unfinished byte, so the ones begin a new byte. Otherwise the result
  // would be FD 07.
  EXPECT_EQ(out.ToByteArray(), (Bytes{5, 0xFF}));

  BitArrayInputStream in({5});
  for (int bit : {1, 0, 1, 0, 0, 0, 0, 0, -1}) EXPECT_EQ(in.Read(), bit);
  // Returns how many bits were really skipped.
  EXPECT_EQ(BitArrayInputStream({5}).Skip(20), 8);
}

TEST(BitArrayStreams, ResetForgetsUnfinishedBits) {
  BitArrayOutputStream out;
  out.Write(1);
  out.Reset();
  for (int bit : {0, 1}) out.Write(bit);
  // A bit left from before Reset would give 1, 0, 1, which is 5.
  EXPECT_EQ(out.ToByteArray(), Bytes{2});
}

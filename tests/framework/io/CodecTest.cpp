/*
 * Checks the byte codecs in two ways: against fixed results, which pin down the stored format, and
 * by round trips over random bytes from fixed seeds, which repeat exactly. Damaged input must end
 * in an empty result or an exception of the expected kind. The current key of Encrypter is static,
 * so the test that changes it works inside a KeyScope.
 */
#include <gtest/gtest.h>

#include <random>

#include "framework/io/Bytes.h"
#include "framework/io/FakeHost.h"
#include "framework/io/IntentUtil.h"
#include "framework/io/codecs/Base64.h"
#include "framework/io/codecs/CRC64.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/io/codecs/EncodeUtil.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/codecs/MD5.h"

namespace {

/// `spread` 1 to 255: how many different values there are; small ones are more frequent.
Bytes RandomBytes(int length, int spread, unsigned seed) {
  std::mt19937 random(seed);
  Bytes bytes(length);
  // Two factors from 1 to `spread`, divided by `spread`, give 0 to `spread`, so 255 is the largest
  // that fits into a byte. A `spread` of 2 gives the values 0, 1 and 2.
  for (std::uint8_t& byte : bytes)
    byte = static_cast<std::uint8_t>((random() % spread + 1) * (random() % spread + 1) / spread);
  return bytes;
}

class CompressorTest : public testing::Test {
 protected:
  FakeHost host_;  // keeps the log silent
};

}  // namespace

TEST(EncodeUtil, PutsNumbersInEitherOrder) {
  EXPECT_EQ(EncodeUtil::IntToByteAry(1, true), Hex("0 0 0 1"));
  EXPECT_EQ(EncodeUtil::IntToByteAry(1, false), Hex("1 0 0 0"));
  // Only the first four bytes are read; longer input is allowed, shorter input throws.
  EXPECT_EQ(EncodeUtil::ByteAryToInt(Hex("0 0 0 1 AA BB"), true), 1);
  EXPECT_EQ(EncodeUtil::ByteAryToDouble(EncodeUtil::DoubleToByteAry(-1.5, true), true), -1.5);
  EXPECT_THROW(EncodeUtil::ByteAryToLong(Hex("1 2 3"), true), ArgumentException);

  Bytes buffer(5, 9);
  // 258 is 1 * 256 + 2. The fifth byte isn't touched.
  EXPECT_EQ(EncodeUtil::IntToByteAry(258, buffer, true), Hex("0 0 1 2 9"));
  EXPECT_THROW(EncodeUtil::LongToByteAry(1, buffer, true), ArgumentException);
  // With a part of the array the result is a new one and `buffer` stays as it was. With its full
  // length, as in the next call, it is turned round in place.
  EXPECT_EQ(EncodeUtil::ConvertEndian(buffer, 4), Hex("2 1 0 0"));
  EncodeUtil::ConvertEndian(buffer, 5);
  EXPECT_EQ(buffer, Hex("9 2 1 0 0"));
}

TEST(CRC64, HasTheValuesOfStoredRecords) {
  EXPECT_EQ(CRC64::GetValue({}), 0);
  EXPECT_EQ(CRC64::GetValue(TextBytes("abc")), 0x359A67D0);
  EXPECT_EQ(CRC64::GetValue(TextBytes("a")), 0xC5B551CE);
}

TEST(CRC64, IsTheSameInOnePieceAndByteByByte) {
  const Bytes data = RandomBytes(1000, 255, 1);
  // Start values with all 32 low bits set, below zero and above 32 bits, because a running value
  // may be any 64-bit number.
  for (std::int64_t start : {std::int64_t{0xFFFFFFFF}, std::int64_t{-5}, std::int64_t{1} << 40}) {
    std::int64_t crc = start;
    for (std::uint8_t byte : data) crc = CRC64::Update(crc, std::span(&byte, 1));
    EXPECT_EQ(CRC64::Update(start, data), crc) << start;
  }
}

TEST(Base64, ReadsOnlyWhatItWrites) {
  const std::pair<const char*, const char*> cases[] = {{"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
                                                       {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"あ", "44GC"}};
  for (const auto& [text, code] : cases) {
    EXPECT_EQ(Base64::Encode(std::string_view(text)), code);
    EXPECT_EQ(Base64::Decode(code), TextBytes(text));
  }
  // In turn: a missing character, a foreign one, too much padding, padding alone, padding in the
  // middle and a line break at the end.
  for (const char* damaged : {"Zm9", "Zm9*", "Z===", "====", "Zg==Zg==", "Zm9v\n"}) {
    EXPECT_EQ(Base64::Decode(damaged), std::nullopt) << damaged;
  }
}

TEST(MD5, HasThePublishedValues) {
  EXPECT_EQ(MD5::GetValue({}), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(MD5::GetValue(TextBytes("message digest")), "f96b697d7cb7938d525a2f31aaf161d0");
  // 80 characters are more than one MD5 block of 64 bytes, so the state has to carry over.
  EXPECT_EQ(
      MD5::GetValue(TextBytes("12345678901234567890123456789012345678901234567890123456789012345678901234567890")),
      "57edf4a22be3c955ac49da2e2107b67a");
}

TEST(Encrypter, CombinesEachByteWithTheRepeatedKey) {
  for (int keyLength : {1, 3, 8, 44}) {
    // 1001 is no multiple of 3, 8 or 44, so with these keys the data ends in the middle of a
    // repetition.
    const Bytes key = RandomBytes(keyLength, 255, 2), plain = RandomBytes(1001, 255, 3);
    Bytes data = plain;
    Encrypter::Encode(data, key);
    for (int i = 0; i < data.Length(); ++i) ASSERT_EQ(data[i], plain[i] ^ key[i % keyLength]) << keyLength << " " << i;
    Encrypter::Decode(data, key);
    EXPECT_EQ(data, plain);
  }
  Bytes data = Hex("1");
  EXPECT_THROW(Encrypter::Encode(data, Bytes()), IndexOutOfRangeException);
}

TEST(Encrypter, ReturnsToEarlierKeys) {
  const auto currentKey = [] {
    // Zero combined with a key byte is the key byte itself, which makes the current key visible.
    Bytes zero(1);
    Encrypter::Encode(zero);
    return zero[0];
  };
  // Lives until the end of the test, so the keys set below don't stay for other tests.
  const Encrypter::KeyScope restore(Hex("1"));
  Encrypter::PopEncryptionKey();
  // With no earlier key to return to, a pop keeps the current one.
  EXPECT_EQ(currentKey(), 1);
  Encrypter::PushEncryptionKey(Hex("2"));
  Encrypter::PushEncryptionKey(Hex("3"));
  Encrypter::PopEncryptionKey();
  EXPECT_EQ(currentKey(), 2);
  Encrypter::SetEncryptionKey(Hex("4"));
  Encrypter::PopEncryptionKey();
  // SetEncryptionKey also drops the earlier keys: the pop doesn't go back to 1.
  EXPECT_EQ(currentKey(), 4);
  Encrypter::BackupKey();
  {
    const Encrypter::KeyScope outer(Hex("5"));
    {
      const Encrypter::KeyScope inner(Hex("6"));
      EXPECT_EQ(currentKey(), 6);
    }
    EXPECT_EQ(currentKey(), 5);
  }
  EXPECT_EQ(currentKey(), 4);
  Encrypter::SetEncryptionKey(Hex("7"));
  Encrypter::RestoreKey();
  // The key from BackupKey has to outlast both scopes as well as the later change to 7.
  EXPECT_EQ(currentKey(), 4);
}

TEST(Keys, NamesWhatIsMissing) {
  EXPECT_EQ(Keys::Get("record").size(), 44u);
  try {
    Keys::Get("nobody");
    // Without this the test would pass if Get returned normally.
    FAIL();
  } catch (const InvalidOperationException& e) {
    EXPECT_NE(e.Message().find("assets/keys.txt has no usable line \"nobody"), std::string::npos);
  }
}

TEST_F(CompressorTest, HasTheFormOfEarlierData) {
  // The first four bytes hold the number of bits that follow, highest byte first: 0x17 is 23 bits,
  // which fill three bytes.
  const std::pair<const char*, const char*> cases[] = {{"61 61 62", "0 0 0 17 86 29 46"},
                                                       {"61 61 61", "0 0 0 17 86 19 6"},
                                                       {"61 62 63", "0 0 0 24 14 73 CC B0 8"},
                                                       {"", ""}};
  for (const auto& [data, compressed] : cases) {
    EXPECT_EQ(Compressor::Compress(Hex(data)), Hex(compressed));
    EXPECT_EQ(Compressor::Expand(Hex(compressed)), Hex(data));
  }
}

TEST_F(CompressorTest, ExpandsWhatItCompressed) {
  for (int spread : {1, 2, 17, 255}) {
    const Bytes data = RandomBytes(20'000, spread, 4);
    EXPECT_EQ(Compressor::Expand(Compressor::Compress(data)), data) << spread;
  }
  Bytes steep;  // weights of the Fibonacci series give the longest codes
  // `a` runs through 1, 1, 2, 3, 5 and so on. Each weight is about as large as all smaller ones
  // together, so the code tree grows as one long branch.
  for (int value = 0, a = 1, b = 1; value < 24; ++value, std::swap(a, b), b += a) {
    steep.insert(steep.end(), static_cast<std::size_t>(a), static_cast<std::uint8_t>(value));
  }
  EXPECT_EQ(Compressor::Expand(Compressor::Compress(steep)), steep);
}

TEST_F(CompressorTest, RefusesDamagedData) {
  const Bytes compressed = Compressor::Compress(RandomBytes(300, 40, 5));
  for (int length = 1; length < compressed.Length(); ++length) {
    try {
      // A shortened input may give no result or an IOException, but never data.
      EXPECT_EQ(Compressor::Expand(std::span(compressed).first(length)), std::nullopt) << length;
    } catch (const IOException&) {
    }
  }
  std::mt19937 random(6);
  for (int i = 0; i < 20'000; ++i) {
    Bytes damaged = compressed;
    // Hits only the first 120 bytes. The result isn't compared, since a changed byte may still
    // expand to something; only other exceptions or a crash fail the test.
    for (int k = 0; k < 3; ++k) damaged[static_cast<int>(random() % 120)] = static_cast<std::uint8_t>(random());
    try {
      Compressor::Expand(damaged);
    } catch (const IOException&) {
    }
  }
  Bytes deep(1000);  // branches only
  // 0x1F00 is 7936 bits or 992 bytes, which fit into the 996 bytes after the count. What must be
  // refused is a tree that never reaches a leaf.
  deep[2] = 0x1F;
  EXPECT_THROW(Compressor::Expand(deep), IllegalFileException);
  EXPECT_THROW(Compressor::Expand(Hex("0 0 0 9 3 0")), IllegalFileException);  // a single leaf
}

TEST_F(CompressorTest, TravelsAsTextToOtherPrograms) {
  const Bytes payload = TextBytes("install bonus 3");
  const std::string text = IntentUtil::PackSendData(payload);
  EXPECT_EQ(IntentUtil::UnpackReceivedData(text), payload);

  Bytes packed = *Base64::Decode(text);
  for (int i = 0; i < packed.Length(); ++i) {
    packed[i] ^= 1;
    // The changed bytes are encoded again, so the Base64 is valid and the damage has to be noticed
    // further in.
    EXPECT_THROW(IntentUtil::UnpackReceivedData(Base64::Encode(packed)), Exception) << i;
    // The same change twice restores the byte, so only one is wrong at a time.
    packed[i] ^= 1;
  }
  for (const char* damaged : {"", "AAAA", "no text"}) {
    EXPECT_THROW(IntentUtil::UnpackReceivedData(damaged), IllegalFileException) << damaged;
  }
}

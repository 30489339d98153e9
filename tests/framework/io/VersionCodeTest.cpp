/*
 * Checks the four-byte version number that precedes stored data. While a stream is open, the code
 * takes the version of its data, and it returns to the former value when the stream ends.
 */
#include <gtest/gtest.h>

#include "framework/io/VersionCode.h"

TEST(VersionCode, StandsInFrontOfTheData) {
  VersionCode code(5);
  EXPECT_EQ(code.OpenWrite().Data(), (Bytes{0, 0, 0, 5}));
  EXPECT_EQ(code.Push(3).OpenWrite().Data(), (Bytes{0, 0, 0, 3}));
}

TEST(VersionCode, IsThatOfTheDataWhileTheyAreRead) {
  VersionCode code(5);
  {
    VersionInputStream stream = code.OpenRead({0, 0, 0, 3, 42});
    EXPECT_EQ(code, 3);
    EXPECT_EQ(stream.Read(), 42);
    // The inner stream ends with this statement, so the code returns to 3 and not to 5.
    EXPECT_NO_THROW(code.OpenRead({0, 0, 0, 5}));
    EXPECT_EQ(code, 3);
  }
  EXPECT_EQ(code, 5);
}

TEST(VersionCode, GoesBackOnceForAFileOfAPack) {
  const struct {
    bool Exist(const std::string& file) const { return file == "save"; }
    std::optional<Bytes> GetData(const std::string&) const { return Bytes{0, 0, 0, 3}; }
  } pack;
  VersionCode code(5);
  code.Push(4);
  EXPECT_FALSE(code.OpenRead(pack, "other"));
  {
    auto stream = code.OpenRead(pack, "save");
    EXPECT_EQ(code, 3);
    stream->Dispose();
    EXPECT_EQ(code, 4);
  }
  // The destructor follows Dispose here; a second step back would have given 5.
  EXPECT_EQ(code, 4);
}

TEST(VersionCode, RefusesDataOfANewerProgram) {
  VersionCode code(5);
  EXPECT_THROW(code.OpenRead({0, 0, 0, 6}), Exception);
  // Three bytes can't hold the version.
  EXPECT_THROW(code.OpenRead({0, 0, 0}), EOFException);
  EXPECT_EQ(code, 5);
}

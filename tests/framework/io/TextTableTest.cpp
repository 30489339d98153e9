/*
 * Exercises the text table, which hands out ids from USERHEAD on and can be stored as bytes. The
 * fixture swaps the shared static table for an empty one and restores it afterwards, so the tests
 * can rely on the first free id.
 */
#include <gtest/gtest.h>

#include "framework/io/Bytes.h"
#include "framework/io/TextTable.h"
#include "framework/io/streams/StreamUtil.h"

namespace {

constexpr int FIRST = TextTable::USERHEAD;

/// Begins with an empty table and puts back what other tests had registered.
class TextTableTest : public testing::Test {
 protected:
  TextTableTest() { Read({}); }
  ~TextTableTest() override {
    TextTable::SetTag("");
    Read(before_);
  }

  static Bytes Write() {
    ByteArrayOutputStream stream;
    TextTable::Serialize(stream);
    return stream.Data();
  }
  static void Read(const Bytes& bytes) {
    ByteArrayInputStream stream(bytes);
    TextTable::Deserialize(stream);
  }

  // Initialised ahead of the constructor's body, so the copy is taken before Read({}) empties the
  // table.
  const Bytes before_ = Write();
};

}  // namespace

TEST_F(TextTableTest, IdsOutliveClearingAndStoring) {
  EXPECT_EQ(TextTable::Regist("a"), FIRST);
  EXPECT_EQ(TextTable::Regist("a"), FIRST);
  TextTable::SetTag("other");
  EXPECT_EQ(TextTable::Regist("a"), FIRST + 1);
  TextTable::SetTag("");
  TextTable::Clear();
  const Bytes stored = Write();
  // Starts at 1 because zero bytes are accepted as an empty table.
  for (std::size_t length = 1; length < stored.size(); ++length) {
    EXPECT_THROW(Read(Bytes(stored.begin(), stored.begin() + length)), EOFException);
  }
  Read({});
  EXPECT_EQ(TextTable::Get(FIRST + 1), std::nullopt);
  Read(stored);
  EXPECT_EQ(TextTable::Get(FIRST), std::nullopt);
  EXPECT_EQ(TextTable::Get(FIRST + 1), "a");
  // Clearing under the tag "" freed FIRST, while FIRST + 1 still belongs to "other", so "c" must
  // skip to FIRST + 2.
  EXPECT_EQ(TextTable::Regist("b"), FIRST);
  EXPECT_EQ(TextTable::Regist("c"), FIRST + 2);
}

TEST_F(TextTableTest, SkipsLinesThatItCannotRead) {
  struct {
    std::optional<Bytes> GetData(const std::string&) const {
      // Id 7 occurs twice and the later row wins, although spaces surround its number.
      return TextBytes("x\tmenu\tno id\n3\tone tab\n-1\t\tlow\n1000000\t\thigh\n7\t\told\n 7 \tmenu\ttwo\\nlines");
    }
  } jar;
  TextTable::Load(jar);
  EXPECT_EQ(TextTable::Get(7), "two\nlines");
  for (const int id : {-1, 0, 3, FIRST - 1, FIRST}) EXPECT_EQ(TextTable::Get(id), std::nullopt) << id;
}

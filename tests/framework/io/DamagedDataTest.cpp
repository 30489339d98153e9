// Every reader of stored bytes, with the data cut at every length and a wild number at every place.
#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>
#include <new>

#include "base/Finally.h"
#include "framework/io/Bytes.h"
#include "framework/io/FakeHost.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/io/masked/SecureProperty.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/io/streams/StreamUtilObjects.h"

namespace {

// Running total of the bytes this thread has requested. Deletes don't lower it, so it measures all
// requests together and not the peak.
thread_local std::size_t bytesAskedFor = 0;

}  // namespace

// For the whole test program. Not inlined, or the compiler takes malloc and delete for a mismatch.
[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
  // Counted before malloc runs, so a huge request that malloc refuses still shows up in the total.
  bytesAskedFor += size;
  return std::malloc(size);
}
// Goes through the form above, so a request is counted once whichever of the two is called.
[[gnu::noinline]] void* operator new(std::size_t size) {
  void* const memory = operator new(size, std::nothrow);
  return memory ? memory : throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

constexpr std::size_t MEMORY_LIMIT = 256 * 1024;

using Reader = std::function<void(std::span<const std::uint8_t>)>;

/// Whether the reader took the data. Only our own exceptions may say that it didn't.
bool Takes(const Reader& read, std::span<const std::uint8_t> data) {
  bool taken = true;
  // Starts from zero for each read, so that building the test data isn't charged to the reader.
  bytesAskedFor = 0;
  try {
    read(data);
  } catch (const Exception&) {
    taken = false;
  }
  EXPECT_LT(bytesAskedFor, MEMORY_LIMIT);
  return taken;
}

/// Data that end after `firstCut` bytes or later must be refused.
void ExpectSafe(const Bytes& whole, int firstCut, const Reader& read) {
  EXPECT_TRUE(Takes(read, whole));
  for (int length = firstCut; length < whole.Length(); ++length) {
    EXPECT_FALSE(Takes(read, std::span(whole).first(length))) << "cut at " << length;
  }
  // Moves by one byte, not four, so the wild number also straddles neighbouring fields.
  for (int place = 0; place + 4 <= whole.Length(); ++place) {
    SCOPED_TRACE(place);
    // The smallest int is written as a difference because 0x80000000 would be an unsigned literal
    // and spoil the list's type.
    for (const std::int32_t wild : {0x7FFFFFFF, 0x01000000, -1, -2, -0x7FFFFFFF - 1}) {
      Bytes damaged = whole;
      std::ranges::copy(EncodeUtil::Encode(wild, true), damaged.begin() + place);
      // The result is ignored because some damage still gives readable data. What counts here is
      // the memory limit and that nothing but an Exception is thrown.
      Takes(read, damaged);
    }
  }
}

}  // namespace

TEST(DamagedData, InProperties) {
  const Property inner({}, {1}, {2}, {"名前"}, {Hex("3"), std::nullopt});
  const Property save({inner, inner}, {4}, {5}, {"a"}, {Hex("6")});
  ExpectSafe(save.ToByteArray(), 0, [](auto data) { Property().Load(data); });
  // This reader starts with a filled tree, the one above with an empty one, so both ways of taking
  // a section meet the damage.
  ExpectSafe(save.ToByteArray(), 0, [&](auto data) { SecureProperty(save).Load(data); });
}

TEST(DamagedData, CannotMultiplyItselfByNesting) {
  Property tree({}, {}, {}, {}, {Bytes(50'000)});
  // Sixty levels around a leaf of 50,000 bytes: one copy of the leaf per level would request
  // 3,000,000 bytes, while the limit of 262,144 has room for five.
  for (int depth = 0; depth < 60; ++depth) tree = Property({tree}, {}, {}, {}, {});
  EXPECT_TRUE(Takes([](auto data) { Property().Load(data); }, tree.ToByteArray()));
}

TEST(DamagedData, InArrays) {
  for (const int width : {1, 2, 4, 8}) {
    ByteArrayOutputStream stored;
    StreamUtil::WriteArray(stored, Array<Array<std::string>>{{"a", "bc"}, {}, {"d"}}, width);
    ExpectSafe(stored.Data(), 1, [&](auto data) {
      ByteArrayInputStream stream(data);
      StreamUtil::ReadArray<Array<std::string>>(stream, width);
    });
  }
}

TEST(DamagedData, InCompressedBytes) {
  const FakeHost host;
  ExpectSafe(Compressor::Compress(TextBytes("a studio that makes social games")), 1, [](auto data) {
    // Expand reports failure through its result, which is turned into the exception that Takes
    // understands.
    if (!Compressor::Expand(data)) throw IllegalFileException();
  });
}

TEST(DamagedData, InPacksOfRecords) {
  FakeHost host;
  RecordStore::SetPreferenceMode(true);  // spares the disk
  const Finally restore([] { RecordStore::SetPreferenceMode(false); });
  for (const bool compress : {false, true}) {
    // Empties the store so that the second round packs just the one record again.
    host.preferences.clear();
    RecordStore::WriteRecord(0, 0, TextBytes("the save"));
    // The pack is made once, before any damaged copy is written back. Lengths of zero and one are
    // not tried here.
    ExpectSafe(RecordStore::ReadAllRecords({}, compress), 2, RecordStore::WriteAllRecords);
  }
}

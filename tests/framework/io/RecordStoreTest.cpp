/*
 * Checks the numbered records of a store, kept as files or in the device's own store.
 * RecordStoreTest runs each of its tests in both modes through its parameter; RecordFilesTest
 * looks directly at the files for their form, damage, backups and moves. The mode, the root folder
 * and the debug flag are global, so a host must exist before a store is opened, and tests put the
 * mode and the root back when they are done.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "base/Finally.h"
#include "engine/system/PackagedData.h"
#include "framework/io/Bytes.h"
#include "framework/io/FakeHost.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/io/streams/StreamUtil.h"

namespace {

/// The same records in files and in the device's own store.
class RecordStoreTest : public testing::TestWithParam<bool> {
 protected:
  // The mode is static and would otherwise carry over into the next test.
  ~RecordStoreTest() override { RecordStore::SetPreferenceMode(false); }

  // Static because it runs while the fixture is still being built, from the initializer of store_.
  // The mode is set before the store is opened.
  static RecordStore Open() {
    RecordStore::SetPreferenceMode(GetParam());
    return RecordStore::OpenRecordStore(0);
  }

  // Declared before the store, so it is registered when the store opens and outlives it.
  FakeHost host_;
  RecordStore store_ = Open();
};

class RecordFilesTest : public testing::Test {
 protected:
  // The names are four digits, such as 0005 for record 5 of store 0.
  std::string File(const std::string& name) const { return host_.folder / "rs/" + name; }

  FakeHost host_;
  RecordStore store_ = RecordStore::OpenRecordStore(0);
};

/// A record whose length and bytes all depend on one number, so that a mixture shows.
Bytes Generation(std::uint8_t number) { return Bytes(50'000 + number % 7 * 10'000, number); }

}  // namespace

INSTANTIATE_TEST_SUITE_P(, RecordStoreTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Preferences" : "Files"; });

TEST_P(RecordStoreTest, ReadsWhatWasWritten) {
  EXPECT_EQ(store_.ReadRecord(5), Bytes());
  // A missing record reads as empty, just like an empty one; only the size of -1 tells them apart.
  EXPECT_EQ(store_.GetRecordSize(5), -1);
  store_.WriteRecord(5, Hex("1 2 3"));
  // Three bytes of content and eight more that are stored with each written record.
  EXPECT_EQ(store_.GetRecordSize(5), 11);
  EXPECT_EQ(RecordStore::ReadRecord(0, 5), Hex("1 2 3"));
  // The highest number plus one, not the number of records written: only record 5 exists so far.
  EXPECT_EQ(store_.GetNumRecords(), 6);
  EXPECT_EQ(store_.AddRecord(), 6);
  // An added record has size 0 until it is written. Writing empty content to it gives 8, as seen
  // below.
  EXPECT_EQ(store_.GetRecordSize(6), 0);
  EXPECT_EQ(store_.ReadRecord(6), Bytes());
  store_.WriteRecord(6, {});
  EXPECT_EQ(store_.GetRecordSize(6), 8);
  store_.RemoveLastRecord();
  EXPECT_EQ(store_.GetNumRecords(), 6);
  store_.RemoveAllRecord();
  EXPECT_EQ(store_.GetNumRecords(), 0);
}

TEST_P(RecordStoreTest, CountsOnlyItsOwnRecords) {
  store_.WriteRecord(999, {});
  // Record numbers pass from three digits to four here, and the store below has a number of two
  // digits. Counting must not mix any of them up.
  EXPECT_EQ(store_.AddRecord(), 1000);
  EXPECT_EQ(store_.AddRecord(Hex("1")), 1001);
  RecordStore other = RecordStore::OpenRecordStore(12);
  EXPECT_EQ(other.AddRecord(), 0);
  EXPECT_EQ(other.AddRecord(), 1);
  EXPECT_EQ(RecordStore::OpenRecordStore(3).GetNumRecords(), 0);
}

TEST_P(RecordStoreTest, KeepsTheRecordsOfModulesApart) {
  store_.WriteRecord(0, Hex("1"));
  // Set up before the change, so that the root is put back however the test ends.
  const Finally restore([] { Config::ROOT_FOLDER = ""; });
  Config::ROOT_FOLDER = "guest/";
  RecordStore guest = RecordStore::OpenRecordStore(0, "guest", Hex("7 7"));
  guest.WriteRecord(3, Hex("2"));
  EXPECT_EQ(guest.GetNumRecords(), 4);
  EXPECT_EQ(guest.ReadRecord(3), Hex("2"));
  // The root is still the guest's, so this finds the guest's record but, opened without its other
  // arguments, can't read it.
  EXPECT_THROW(RecordStore::OpenRecordStore(0).ReadRecord(3), IllegalFileException);
}

TEST_P(RecordStoreTest, PacksAllRecords) {
  store_.WriteRecord(0, Hex("AB"));
  store_.AddRecord();
  // A leading 0 for an uncompressed pack, then for each record its number, its length and its
  // bytes: record 0 has the one byte AB, and record 1 is empty.
  EXPECT_EQ(RecordStore::ReadAllRecords({}, false), Hex("0  0 0 0 0 0 0 0 1 AB  0 0 0 1 0 0 0 0"));
  const Bytes pack = RecordStore::ReadAllRecords({}, true);
  const int exclude[] = {0};
  EXPECT_EQ(RecordStore::ReadAllRecords(exclude, false), Hex("0  0 0 0 1 0 0 0 0"));
  store_.RemoveAllRecord();
  RecordStore::WriteAllRecords(pack);
  EXPECT_EQ(store_.ReadRecord(0), Hex("AB"));
  EXPECT_EQ(store_.GetNumRecords(), 2);
  RecordStore::WriteAllRecords(Hex("0  0 0 0 4 0 0 0 1 CD  0 0 0 6 0 0 0 0"));
  // The pack names records 4 and 6 only. The numbers between are filled with records of size 0,
  // where a missing one would give -1.
  for (int gap : {2, 3, 5}) EXPECT_EQ(store_.GetRecordSize(gap), 0) << gap;
  EXPECT_EQ(store_.ReadRecord(4), Hex("CD"));
}

TEST_P(RecordStoreTest, RefusesADamagedPackBeforeItWrites) {
  store_.WriteRecord(0, Hex("1"));
  // In order: no data, a cut inside the second length, record number 1000, a length of -1, and a
  // compressed pack that can't be expanded. Three of them start with a good record 0 that holds 2,
  // so writing before checking everything would replace the 1 expected below.
  for (const char* pack : {"", "0  0 0 0 0 0 0 0 1 2  0 0 0 1 0 0", "0  0 0 0 0 0 0 0 1 2  0 0 3 E8 0 0 0 0",
                           "0  0 0 0 0 0 0 0 1 2  0 0 0 1 FF FF FF FF", "1  0 0 0 17 86"}) {
    EXPECT_THROW(RecordStore::WriteAllRecords(Hex(pack)), IllegalFileException) << pack;
  }
  EXPECT_EQ(store_.ReadRecord(0), Hex("1"));
  EXPECT_EQ(store_.GetNumRecords(), 1);
}

TEST_F(RecordFilesTest, HasTheStoredForm) {
  // Fixes the key, so that the stored bytes can be compared: eleven again, for three bytes of
  // content.
  const Encrypter::KeyScope key(Hex("10 20 30"));
  store_.WriteRecord(5, TextBytes("abc"));
  EXPECT_EQ(engine::Files::Read(File("0005")), Hex("10 20 30 10 15 AA 77 F0 51 72 43"));
}

TEST_F(RecordFilesTest, RefusesADamagedRecord) {
  store_.WriteRecord(5, Hex("1 2 3"));
  const Bytes stored = *engine::Files::Read(File("0005"));
  for (int bit = 0; bit < stored.Length() * 8; ++bit) {
    Bytes damaged = stored;
    // Flips a single bit: number 13 is in byte 1, with the mask 1 << 5, or 32.
    damaged[bit / 8] ^= static_cast<std::uint8_t>(1 << bit % 8);
    engine::Files::Replace(File("0005"), damaged);
    EXPECT_THROW(store_.ReadRecord(5), IllegalFileException) << bit;
  }
  // Starts at one because an empty file is a valid record, as AddRecord leaves it.
  for (int length = 1; length < stored.Length(); ++length) {
    engine::Files::Replace(File("0005"), std::span(stored).first(length));
    EXPECT_THROW(store_.ReadRecord(5), IllegalFileException) << length;
  }
}

TEST_F(RecordFilesTest, KeepsOneBackup) {
  // With no record there is nothing to back up or restore, which is reported and not thrown.
  EXPECT_FALSE(RecordStore::Backup(0, 5));
  EXPECT_FALSE(RecordStore::Restore(0, 5));
  store_.WriteRecord(5, Hex("1"));
  EXPECT_TRUE(RecordStore::Backup(0, 5));
  EXPECT_TRUE(engine::Files::Exists(File("0005_backup")));
  store_.WriteRecord(5, Hex("2"));
  EXPECT_TRUE(RecordStore::Restore(0, 5));
  EXPECT_EQ(store_.ReadRecord(5), Hex("1"));
  // Restoring uses the backup up, so a second restore would need a new one.
  EXPECT_FALSE(RecordStore::ExistBackup(0, 5));
}

TEST_F(RecordFilesTest, RemovingAllTakesTheUnfinishedFileOfAKilledWriteAlong) {
  store_.WriteRecord(0, Hex("1"));
  // Plays the part of a file that a write left behind when it was interrupted.
  engine::Files::Replace(File(".~0001"), Hex("1"));
  store_.RemoveAllRecord();
  EXPECT_FALSE(engine::Files::Exists(File(".~0001")));
}

TEST_F(RecordFilesTest, LeavesTheSavesAloneWhenPackagedArchivesAreRemoved) {
  for (int id = 0; id < 9; ++id) store_.WriteRecord(id, Hex("1"));
  engine::Files::Replace(File("sys"), Hex("1"));
  // Gives store 1 a list of packaged files, where a record's number is its place in the list. A
  // name without an ending gets ".dat".
  RecordStore::SetResourceFiles({"absent", "event.dat"});
  RecordStore archives = RecordStore::OpenRecordStore(1);
  archives.RemoveAllRecord();
  archives.WriteRecord(0, Hex("2"));
  // Such a store can't be changed: adding returns -1, and the write above leaves nothing to read.
  EXPECT_EQ(archives.AddRecord(), -1);
  EXPECT_EQ(archives.ReadRecord(0), Bytes());
  EXPECT_EQ(RecordStore::GetFileName(1, 0), "absent.dat");
  EXPECT_EQ(store_.GetNumRecords(), 9);
  EXPECT_TRUE(engine::Files::Exists(File("sys")));
}

TEST_F(RecordFilesTest, MovesToTheDeviceStoreWhatFitsThere) {
  for (int id = 0; id < 3; ++id) store_.WriteRecord(id, Hex("1"));
  const Bytes stored = *engine::Files::Read(File("0000"));
  // Record 0 is missing from the device store, record 1 is the same there, and record 2 differs.
  host_.preferences = {{"0001", stored}, {"0002", Hex("9")}};
  const Finally restore([] { RecordStore::SetPreferenceMode(false); });
  RecordStore::SetPreferenceMode(true);
  RecordStore::FileToPreferences();
  // The bytes move exactly as they were stored, without being decoded.
  EXPECT_EQ(host_.preferences["0000"], stored);
  EXPECT_EQ(host_.preferences["0002"], Hex("9"));
  EXPECT_FALSE(engine::Files::Exists(File("0000")));
  EXPECT_FALSE(engine::Files::Exists(File("0001")));
  EXPECT_TRUE(engine::Files::Exists(File("0002")));  // the two differ: nothing is lost
}

TEST_F(RecordFilesTest, StartsWithTestDataIfTheDeveloperWants) {
  store_.WriteRecord(2, Hex("1 2"));
  // Taken from the file so that the pack holds the record in its stored form, ready to be put
  // back.
  const Bytes stored = *engine::Files::Read(File("0002"));

  // The word TEST, the number of records, then for each its file name and its stored bytes.
  ByteArrayOutputStream pack;
  pack.Write(TextBytes("TEST"));
  StreamUtil::WriteInt(pack, 1);
  StreamUtil::WriteString(pack, "0002");
  StreamUtil::Write(pack, stored, true);
  engine::Files::Replace(host_.folder / "Data/save.bin", pack.Data());
  engine::PackagedData::SetFolder(host_.folder / "Data");
  Config::DEBUG = true;
  RecordStore::OpenRecordStore(0).RemoveAllRecord();  // not asked yet: there was a record
  EXPECT_EQ(host_.questions, 0);
  // The store is empty now, so this read leads to the question. The host answers yes, and the
  // record comes from the pack.
  EXPECT_EQ(RecordStore::ReadRecord(0, 2), Hex("1 2"));
  EXPECT_EQ(RecordStore::ReadRecord(0, 2), Hex("1 2"));
  // The second read found the record and didn't ask again.
  EXPECT_EQ(host_.questions, 1);
}

TEST_F(RecordFilesTest, SurvivesBeingKilledAtAnyMoment) {
  store_.WriteRecord(0, Generation(0));
  int changes = 0;
  for (int run = 0; run < 100; ++run) {
    const Bytes before = store_.ReadRecord(0);
    const pid_t writer = fork();
    if (writer == 0) {
      // The child never leaves this loop, so it can't reach the end of the test and clean up the
      // folder it shares with the parent.
      for (auto number = static_cast<std::uint8_t>(run);; ++number) store_.WriteRecord(0, Generation(number));
    }
    // Spreads the kills over the first 30 milliseconds: run 31 gives 30,907, which wraps to 907
    // microseconds.
    usleep(static_cast<useconds_t>(run * 997 % 30'000));
    kill(writer, SIGKILL);
    // The child must be gone before the record is read, or it might still be writing.
    waitpid(writer, nullptr, 0);
    const Bytes after = store_.ReadRecord(0);
    ASSERT_FALSE(after.empty()) << "run " << run;
    // The first byte tells which generation it should be. For 8 that is 60,000 bytes, all 8, so a
    // mix of two writes differs in length or content.
    ASSERT_EQ(after, Generation(after[0])) << "run " << run;
    changes += after != before;
  }
  // Without a single completed write the checks above would prove nothing.
  EXPECT_GT(changes, 0);
  EXPECT_EQ(store_.GetNumRecords(), 1);
}

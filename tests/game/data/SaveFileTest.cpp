/*
 * Checks how a game save is spread over its copies and which one is taken when they disagree.
 * Write fills the record, the mirror and the preference, while BackUp, called before it, keeps the
 * previous record. The tests then cut, empty, age or flip single copies and ask NewestName what a
 * load would find first. Records lie in the fake host's preferences and the preference copy in the
 * fake device's store, so each side can be harmed alone.
 */
#include <gtest/gtest.h>

#include "framework/io/FakeHost.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/io/streams/StreamUtil.h"
#include "game/data/SaveFile.h"
#include "game/data/SaveSlots.h"
#include "support/FakeDevice.h"

namespace {

class SaveFileTest : public testing::Test, protected SaveSlots {
 protected:
  SaveFileTest() { RecordStore::SetPreferenceMode(true); }
  // The mode and the device are global and would otherwise reach the tests that follow.
  ~SaveFileTest() override {
    RecordStore::SetPreferenceMode(false);
    engine::Device::Set({});
  }

  // The time goes behind 32 zero bytes of the player's block. Saves with equal names and times are
  // equal byte for byte, which the comparisons rely on.
  Bytes SaveOf(const std::string& company, std::int64_t time = 0) const {
    Property save = file_.Blank();
    save.strs[SAVES_NAME] = company;
    ByteArrayOutputStream block;
    StreamUtil::Write(block, Bytes(32));
    StreamUtil::WriteLong(block, time);
    save.bins[SAVEB_PLAYER] = block.Data();
    return save.ToByteArray();
  }

  /// A save that ends before its copies are complete.
  void WriteRecordOnly(const Bytes& data) const {
    // The mirror and the preference keep the save before, as if the program had ended right after
    // the record was written.
    file_.BackUp();
    RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SAVE1, data);
  }

  std::string NewestName() const {
    const std::vector<SaveFile::Copy> copies = file_.WholeCopies();
    return copies.empty() ? "none" : file_.Parse(copies.front().data).strs[SAVES_NAME];
  }

  FakeHost host_;
  FakeDevice* const device_ = FakeDevice::Install();
  const SaveFile& file_ = SaveFile::Game();
};

TEST_F(SaveFileTest, TheBackupIsTheLastSoundVersion) {
  // There is no record yet, and backing up must cope with that.
  file_.BackUp();
  file_.Write(SaveOf("first"));
  file_.BackUp();
  file_.Write(SaveOf("second"));
  EXPECT_EQ(file_.Read(SaveFile::BACKUP), SaveOf("first"));
  for (const auto place : {SaveFile::RECORD, SaveFile::MIRROR, SaveFile::PREFERENCE}) {
    EXPECT_EQ(file_.Read(place), SaveOf("second"));
  }

  // Three bytes are no whole save. Had BackUp copied them, the last sound version would be lost,
  // so "first" has to remain.
  RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SAVE1, Bytes{1, 2, 3});
  file_.BackUp();
  EXPECT_EQ(file_.Read(SaveFile::BACKUP), SaveOf("first"));
}

TEST_F(SaveFileTest, ADamagedCopyGivesWayToTheNext) {
  EXPECT_EQ(NewestName(), "none");
  file_.Write(SaveOf("preference"));
  RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SAVE_MIRROR, SaveOf("mirror"));
  const Bytes whole = SaveOf("record");
  // The three places hold different names, so the answer shows which copy was used. Each cut of
  // the record, from nothing to one byte less than whole, must lead to the mirror.
  for (std::size_t length = 0; length <= whole.size(); ++length) {
    RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SAVE1, std::span(whole).first(length));
    ASSERT_EQ(NewestName(), length == whole.size() ? "record" : "mirror") << length;
  }

  // This harms the records, the mirror among them, and leaves the preference as the last resort.
  for (auto& [record, stored] : host_.preferences) stored.back() ^= 1;
  EXPECT_EQ(NewestName(), "preference");
}

TEST_F(SaveFileTest, OldRecordsGiveWayToWhateverNewerCopyIsLeft) {
  struct Folder {
    std::vector<int> old, missing;
    bool hasPreference = true;
  };
  const Folder folders[] = {{{RSSYS_SAVE1}, {}},
                            {{RSSYS_SAVE1}, {RSSYS_SAVE_BACKUP}},
                            {{RSSYS_SAVE1, RSSYS_SAVE_MIRROR}, {RSSYS_SAVE_BACKUP}},
                            {{RSSYS_SAVE1, RSSYS_SAVE_MIRROR}, {}, false},
                            {{RSSYS_SAVE1}, {RSSYS_SAVE_MIRROR}, false}};
  for (const auto& [old, missing, hasPreference] : folders) {
    SCOPED_TRACE(testing::PrintToString(old) + " old, " + testing::PrintToString(missing) + " missing");
    // After two rounds the backup holds the save of time 2 and the other places that of time 3.
    // Both are named "new", so either may win against the old one of time 1.
    for (const std::int64_t time : {2, 3}) {
      file_.BackUp();
      file_.Write(SaveOf("new", time));
    }
    for (const int record : old) RecordStore::WriteRecord(RS_SYSTEM, record, SaveOf("old", 1));
    for (const int record : missing) RecordStore::WriteRecord(RS_SYSTEM, record, {});
    if (!hasPreference) host_.preferences.clear();
    EXPECT_EQ(NewestName(), "new");
  }
}

TEST_F(SaveFileTest, TheLastSaveWinsEvenIfTheClockGoesBack) {
  std::int64_t time = 100;
  // The times fall from 99 to 98 and on, so the later save always bears the earlier time, and
  // picking the highest time would bring back the wrong one.
  file_.Write(SaveOf("first", --time));
  file_.BackUp();
  file_.Write(SaveOf("second", --time));
  for (const int lost : {RSSYS_SAVE1, RSSYS_SAVE_MIRROR, RSSYS_SAVE_BACKUP}) {
    const Bytes whole = RecordStore::ReadRecord(RS_SYSTEM, lost);
    RecordStore::WriteRecord(RS_SYSTEM, lost, {});
    EXPECT_EQ(NewestName(), "second") << lost;
    // The copy is put back, so that just one is lost at a time.
    RecordStore::WriteRecord(RS_SYSTEM, lost, whole);
  }
  for (const char* name : {"third", "fourth", "fifth"}) {
    // From here the record stands alone against older copies: with "third" written, the backup,
    // the mirror and the preference still hold "second".
    WriteRecordOnly(SaveOf(name, --time));
    EXPECT_EQ(NewestName(), name);
  }
}

TEST_F(SaveFileTest, AFlippedBitDamagesThePreferenceAndOneWithoutAChecksumLoads) {
  file_.Write(SaveOf("new"));
  // With the records gone only the preference can answer, so a flip that went unnoticed would show
  // as a name.
  host_.preferences.clear();
  Bytes& stored = device_->store.at(PREFERENCE_SAVE);
  for (std::uint8_t& byte : stored) {
    for (int bit = 0; bit < 8; ++bit) {
      byte ^= 1 << bit;
      ASSERT_EQ(NewestName(), "none") << &byte - stored.data();
      // The second flip restores the byte; otherwise the damage would add up and hide a bit that
      // isn't covered.
      byte ^= 1 << bit;
    }
  }
  EXPECT_EQ(NewestName(), "new");
  stored = SaveOf("old");
  EXPECT_EQ(NewestName(), "old");
}

TEST_F(SaveFileTest, AnOlderSaveGainsTheNewEntriesWithTheirDefaults) {
  // This save has four numbers and no texts or byte arrays. The stored 2 must stay, while entries
  // beyond its end get their defaults.
  const Property old({}, {200, 0, 0, 2}, {}, {}, {});
  const Property save = SaveFile::System().Parse(old.ToByteArray());
  EXPECT_EQ(save.ints[SYSSAVEI_BGM_LEVEL], 2);
  EXPECT_EQ(save.ints[SYSSAVEI_SE_LEVEL], 5);
  EXPECT_EQ(save.ints[SYSSAVEI_SAVE1_DATE], -1);
  EXPECT_EQ(save.strs[SYSSAVES_AVATAR_LAST_NAME], "???");
  EXPECT_EQ(save.bins[SYSSAVEB_NOTIFICATION], Bytes());
}

}  // namespace

/*
 * Saves a large company, loads it and compares blocks, for the current version, for older ones and
 * for damaged ones. StoredSave reads what lies on the disk, and LoadGameOrCopy brings it into the
 * game, falling back to another copy if need be. The tests guard the order and the versions of
 * fields: a field that is added without a new version, or that its reader skips, makes one of them
 * fail. Most go to the title first, and Invariants then judge the loaded company.
 */
#include "engine/system/Files.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/io/storage/RecordStore.h"
#include "game/data/SaveContext.h"
#include "game/data/SaveFile.h"
#include "game/data/SavedTable.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/AppData.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"
#include "robot/Invariants.h"
#include "robot/Staffing.h"

namespace {

using WholeSaveTest = GameTest;

// Gives the save as it is stored, without loading it into the running game.
Property StoredSave() { return SaveFile::Game().Parse(SaveFile::Game().Read()); }

/// Five full floors, projects, records, friends and a battle under way.
void SaveBusyCompany(Robot& robot) {
  robot.Start(Companies::FiveFloors);
  Companies::WithFriends(robot);
  robot.Settle();
  robot.Company().SetSchedule(0, 0);
  robot.Company().StartReinforce(DataManager::GetInstance()->ideaData_[0], 4, Item(0));
  robot.Skip(600);
  StartFight(robot);
  robot.Step(100);
  // Any load would mark the helpers' rows as converted.
  for (HelperData* helper : DataManager::GetInstance()->helperData_) helper->DeserializeFinal();
  World().proposal_->BitOn(Proposal::FLAG_NAME_CHANGED);
  robot.Save();
}

// The second run starts from the disk alone, so whatever a load loses or alters shows up as a
// difference in the save that follows.
TEST_F(WholeSaveTest, ABusyCompanyIsSavedAgainToTheSameBytes) {
  Play(SaveBusyCompany);
  Play([](Robot& robot) {
    robot.GoToTitle();
    // Taken before the load, because saving later replaces what is stored.
    const Property first = StoredSave();
    ASSERT_TRUE(AppData::GetInstance()->LoadGameOrCopy());
    EXPECT_EQ(robot.Company().GetStaffsNum(), 60);
    EXPECT_EQ(Invariants::FindBroken(robot.Company()), std::nullopt);
    robot.Save();
    const Property second = StoredSave();
    // Comparing block by block names the one that differs. The whole comparison after it also
    // covers the numbers and texts outside the blocks.
    for (int bin = 0; bin < first.bins.Length(); ++bin) EXPECT_TRUE(first.bins[bin] == second.bins[bin]) << bin;
    EXPECT_TRUE(first.ToByteArray() == second.ToByteArray());
  });
}

/// What the company's block ends with, as a new company has nothing to store there: the version that brought a field,
/// and its bytes.
constexpr std::pair<int, std::size_t> LATER_FIELDS[] = {{42, 16}, {44, 1}, {50, 4}, {51, 8}, {116, 1}, {255, 4}};

/// Cuts off what a save of that version doesn't hold.
void MakeOlder(Bytes& company, int version) {
  // The later fields form the end of the block in order of version, so cutting by length removes
  // just those the version lacks. Version 50 loses 8 + 1 + 4 = 13 bytes, version 41 all 34, and
  // version 255 none.
  for (const auto& [since, bytes] : LATER_FIELDS) company.resize(company.size() - (since > version ? bytes : 0));
  // Reading the result checks the table itself: too small a cut leaves bytes over, too large a one
  // makes the reader run out.
  SaveReader in(company, version);
  New<Player>()->Deserialize(in);
  EXPECT_TRUE(in.AtEnd()) << "a new field needs a place in LATER_FIELDS";
}

TEST_F(WholeSaveTest, SavesOfOlderVersionsLoad) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Save();
  });
  Play([&](Robot& robot) {
    robot.GoToTitle();
    AppData& world = *AppData::GetInstance();
    const SaveFile& file = SaveFile::Game();
    ASSERT_TRUE(world.LoadGameOrCopy());
    // Zeroed before the reference save is made, so that each renewed save is compared with a zero
    // here.
    robot.Company().lastNetUserReceivedTime_ = 0;
    robot.Save();
    const Property current = StoredSave();
    // The versions lie on both sides of the steps in LATER_FIELDS: 254 is the last without the
    // field of 255, and 115 the last without that of 116.
    for (const int version : {255, 254, 115, 52, 50, 49, 48, 43, 41}) {
      SCOPED_TRACE(version);
      // Each version starts from the current save again, so the cuts don't add up.
      Property old = current;
      old.ints[AppData::SAVEI_SAVEDATA_VERSION] = version;
      MakeOlder(*old.bins[AppData::SAVEB_PLAYER], version);
      for (const int bin : {AppData::SAVEB_COMPANY_LIST, AppData::SAVEB_FRIEND_COMPANY_LIST}) {
        // A block that came after this version is emptied as a whole, as such a save has nothing
        // in it.
        if (version < SaveFile::FirstVersionOf(bin)) old.bins[bin] = Bytes();
      }
      file.Write(old.ToByteArray());
      ASSERT_TRUE(world.LoadGameOrCopy());
      EXPECT_EQ(Invariants::FindBroken(robot.Company()), std::nullopt);
      robot.Save();
      const Property renewed = StoredSave();
      // Saving again must give today's blocks. That works only because a new company's later
      // fields hold the very values that a load without them sets.
      for (int bin = 0; bin < current.bins.Length(); ++bin) EXPECT_TRUE(renewed.bins[bin] == current.bins[bin]) << bin;
    }
  });
}

/// Written, and then compressed, when 253 was the last version. Whatever the blocks hold since, players have such
/// saves.
TEST_F(WholeSaveTest, ABusyCompanyOfVersion253Loads) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    const Bytes stored = engine::Files::Read(REPOSITORY "/tests/game/data/busy-company-253.save").value();
    // The stored file is expanded first, since SaveFile takes a save as plain bytes.
    SaveFile::Game().Write(Compressor::Expand(stored).value());
    ASSERT_TRUE(AppData::GetInstance()->LoadGameOrCopy()) << "a new field needs a new version";
    // The 60 and 29 are what this particular file holds, so they change only if the file does.
    EXPECT_EQ(robot.Company().GetStaffsNum(), 60);
    EXPECT_EQ(robot.Company().GetItemStock(), 29);
    EXPECT_EQ(Invariants::FindBroken(robot.Company()), std::nullopt);
    for (const Array<bool>& looks : robot.Company().avatarPartList_) EXPECT_EQ(std::ranges::count(looks, true), 0);
  });
}

// The save is packed again around the damage, so it can still be parsed, and only loading its
// contents reveals the harm.
TEST_F(WholeSaveTest, ASaveWithACutOrWildBlockOrIdGivesWayToItsMirror) {
  Play(SaveBusyCompany);
  Play([](Robot& robot) {
    robot.GoToTitle();
    robot.ExpectFailure("");
    const Property sound = StoredSave();
    const auto expectWhole = [&](const std::function<void(Property&)>& damage) {
      Property damaged = sound;
      damage(damaged);
      // Just the record is replaced, and the mirror stays sound. Reading after the load must give
      // the sound bytes again, which also prepares the next round.
      RecordStore::WriteRecord(SaveSlots::RS_SYSTEM, SaveSlots::RSSYS_SAVE1, damaged.ToByteArray());
      ASSERT_TRUE(AppData::GetInstance()->LoadGameOrCopy());
      EXPECT_TRUE(SaveFile::Game().Read() == sound.ToByteArray()) << "the damaged save was taken";
      EXPECT_EQ(robot.Company().GetStaffsNum(), 60);
      EXPECT_EQ(Invariants::FindBroken(robot.Company()), std::nullopt);
    };
    for (int bin = 0; bin < sound.bins.Length(); ++bin) {
      const Bytes block = sound.bins[bin].value_or(Bytes());
      // Blocks under eight bytes are passed over, as they hold too little to cut or fill.
      if (block.size() < 8) continue;
      SCOPED_TRACE(bin);
      expectWhole([&](Property& save) { save.bins[bin] = Bytes(block.begin(), block.begin() + block.size() / 2); });
      // The length stays right while the content turns wild: four such bytes read as a number give
      // 2139062143, far more than any count the block could hold.
      expectWhole([&](Property& save) { save.bins[bin] = Bytes(block.size(), 0x7F); });
    }
    for (const int id : {SaveSlots::SAVEI_LAST_PLATFORM, SaveSlots::SAVEI_CURRENT_GAME_AWARD,
                         SaveSlots::SAVEI_LAST_PLATFORM_TEAM, SaveSlots::SAVEI_DEVELOP_ROOM}) {
      SCOPED_TRACE(id);
      for (const int wrong : {-2, 99}) expectWhole([&](Property& save) { save.ints[id] = wrong; });
    }
  });
}

/// What nobody reads is a field that its reader has forgotten.
TEST_F(WholeSaveTest, EachBlockIsReadToItsEnd) {
  Play(SaveBusyCompany);
  Play([](Robot& robot) {
    robot.GoToTitle();
    ASSERT_TRUE(AppData::GetInstance()->LoadGameOrCopy());
    const Property save = StoredSave();
    const auto open = [&](int bin) {
      // The reader looks at the bytes inside the save, which therefore has to outlive it.
      return SaveReader(std::span(*save.bins[bin]), save.ints[AppData::SAVEI_SAVEDATA_VERSION]);
    };
    // Goes through a block made of a count and that many elements. The type can't be deduced from
    // the argument, hence the calls through operator().
    const auto readList = [&]<class Element>(int bin) {
      SaveReader in = open(bin);
      for (int count = in.ReadCount(); count > 0; --count) New<Element>()->Deserialize(in);
      EXPECT_TRUE(in.AtEnd()) << "byte array " << bin;
    };
    for (const SavedTable& saved : AppData::GetInstance()->GetDataList()) {
      SaveReader in = open(saved.bin);
      for (int count = in.ReadShort(); count > 0; --count) {
        const int position = in.ReadShort();
        // Each row has a slice of its own, so a reader that stops early wouldn't disturb the next
        // row. Only the check at the row's end can notice it.
        SaveReader row = in.ReadSlice();
        saved.table->FindRow(position)->Deserialize(row);
        EXPECT_TRUE(row.AtEnd()) << "byte array " << saved.bin << ", row " << position;
      }
    }
    SaveReader company = open(AppData::SAVEB_PLAYER);
    New<Player>()->Deserialize(company);
    EXPECT_TRUE(company.AtEnd());
    readList.operator()<Room>(AppData::SAVEB_ROOMS);
    readList.operator()<Company>(AppData::SAVEB_COMPANY_LIST);
    readList.operator()<FriendCompany>(AppData::SAVEB_FRIEND_COMPANY_LIST);
    SaveReader project = open(AppData::SAVEB_PROPOSAL);
    // This block starts with a mark that says whether there is a project, and the busy company has
    // one. The mark must be read before the project's own fields.
    ASSERT_TRUE(project.ReadPresence());
    New<Proposal>()->Deserialize(project);
    EXPECT_TRUE(project.AtEnd());
  });
}

}  // namespace

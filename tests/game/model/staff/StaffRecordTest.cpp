/*
 * Checks Staff records against the packaged tables: experience and levels, job evolution, value
 * limits, clones, phrases, and the save and leader formats. The tables are loaded once for the
 * suite, and each test gets a new Staff built from the same table row. The save tests work through
 * BlockOf and Read, which turn a Staff into bytes and back, so that a shortened or altered block
 * can be judged by what a second write makes of it.
 */
#include <gtest/gtest.h>

#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/PackedTables.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/staff/Staff.h"

namespace {

/// A member of no company, with the packaged tables.
class StaffRecord : public testing::Test {
 protected:
  static void SetUpTestSuite() { DataManager::GetInstance()->Load(PackedTables()); }

  static Bytes BlockOf(const Staff& staff) {
    SaveWriter out;
    staff.Serialize(out);
    EXPECT_EQ(out.Version(), 41);
    return out.TakeBytes();
  }

  // Every byte has to be consumed: a version that reads less than the block holds fails at AtEnd,
  // and one that reads more throws.
  static Ref<Staff> Read(std::span<const std::uint8_t> block, int version = 41) {
    SaveReader in(block, version);
    const Ref<Staff> staff = Staff::CreateStaff(-1);
    staff->Deserialize(in);
    EXPECT_TRUE(in.AtEnd());
    return staff;
  }

  // A row that can evolve at least once, as the evolution tests need. It has to stay declared
  // above staff_, whose initializer uses its id.
  StaffData* const row_ = DataManager::GetInstance()->staffData_.FindIf(
      [](const StaffData* row) { return row->Check(StaffData::FLAG_INIT_FIND) && row->evolveMaxNum_ > 0; });
  const Ref<Staff> staff_ = Staff::CreateStaff(row_->id_);
};

TEST_F(StaffRecord, ExperienceFlowsEverFasterAndRaisesOneLevelAtATime) {
  staff_->AddExpStock(1);
  staff_->UpdateExp();
  EXPECT_EQ(staff_->GetExp(), 1);

  staff_->AddExpStock(100);
  // Five updates stop one point short of the next level and the sixth crosses it. One point of 30
  // is then 100 / 30 = 3 percent, rounded down.
  for (int step = 0; step < 5; ++step) EXPECT_FALSE(staff_->UpdateExp());
  EXPECT_EQ(staff_->GetRemaingExpNextLv(), 1);
  EXPECT_TRUE(staff_->UpdateExp());
  EXPECT_EQ(staff_->level_, 2);
  EXPECT_EQ(staff_->GetLvExpRatio(), 3);  // 1 of 30

  // The stock is far larger than what these calls take, so the 10 at the end is the pace that was
  // reached and not a remainder.
  staff_->AddExpStock(1'000'000);
  for (int step = 0; step < 50; ++step) staff_->ExpendExpStock();
  EXPECT_EQ(staff_->ExpendExpStock(), 10);
}

TEST_F(StaffRecord, TheTopLevelDropsTheStockAndEvolutionKeepsItsBonus) {
  // Job and base value are read at level 1 of the first job, because EvolveJob replaces the job
  // and sets the level back to 1.
  const JobData* firstJob = staff_->GetJob();
  const int ownType = firstJob->jobGroup_, base = staff_->GetBaseParam(ownType);
  staff_->AddExpStock(1'000'000);
  while (staff_->GetExpStock() > 0) staff_->UpdateExp();
  EXPECT_EQ(staff_->level_, firstJob->maxLv_);
  // At the top level new stock is discarded at once: 5 goes in and 0 is left.
  staff_->AddExpStock(5);
  EXPECT_EQ(staff_->GetExpStock(), 0);
  EXPECT_EQ(staff_->GetLvExpRatio(), 100);

  // The check before each throw proves that a single missing item still blocks the evolution.
  for (int item = 0; item < Staff::EVOLUTION_ITEMS_NUM; ++item) {
    EXPECT_FALSE(staff_->IsEvolutionOk());
    staff_->ThrowEvolutionItem(item);
  }
  ASSERT_TRUE(staff_->IsEvolutionOk());
  staff_->EvolveJob();
  EXPECT_EQ(staff_->jobId_, firstJob->evolutionJob_);
  EXPECT_EQ(staff_->level_, 1);
  EXPECT_EQ(staff_->GetEvolutionItemThrownNum(), 0);
  // Both values belong to level 1, so the increase comes from the evolution and not from levels.
  EXPECT_GT(staff_->GetBaseParam(ownType), base);

  while (!staff_->IsJobRankMax()) staff_->EvolveJob();
  EXPECT_TRUE(staff_->GetEvolutionItemList().IsEmpty());
}

TEST_F(StaffRecord, ValuesKeepTheirLimits) {
  staff_->AddItemEffectParam(Staff::PARAM_IDEA, -50000);
  staff_->AddItemEffectParam(Staff::PARAM_HP, 50000);
  EXPECT_EQ(staff_->GetBaseParam(Staff::PARAM_IDEA), 1);
  EXPECT_EQ(staff_->GetBaseParam(Staff::PARAM_HP), 9999);

  staff_->SetHp(1);
  // With a base of 9999, 1 * 100 / 9999 would round down to 0, yet the ratio shows 1, so that 0 is
  // kept for a member without hp.
  EXPECT_EQ(staff_->GetHpRatio(), 1);
  EXPECT_FALSE(staff_->RecoverHp(-5));
  EXPECT_EQ(staff_->GetHpRatio(), 0);
  EXPECT_TRUE(staff_->RecoverHp(99999));
  EXPECT_EQ(staff_->GetHp(), staff_->GetParam(Staff::PARAM_HP));

  staff_->SubCost(1000);
  EXPECT_EQ(staff_->GetCost(), 1);
}

TEST_F(StaffRecord, ACopyIsAsStrongAsItsOriginalAndNeverKillsIt) {
  // Job, level, item bonus and name all differ from a fresh Staff here, so a clone that left out
  // one that counts for the values would differ in the loop below.
  staff_->EvolveJob();
  staff_->level_ = 4;
  staff_->AddItemEffectParam(Staff::PARAM_HP, 70);
  staff_->SetLastName("Renamed");
  const Ref<Staff> copy = staff_->Clone();
  for (int type = 0; type < Staff::PARAM_END; ++type) EXPECT_EQ(copy->GetParam(type), staff_->GetParam(type));
  EXPECT_EQ(copy->GetLastName(), "Renamed");

  // Hp and aura are written back from the copy to the original, but 0 hp arrives as 1 while the
  // aura of 400 passes unchanged.
  copy->hp_ = 0;
  copy->auraGauge_ = 400;
  copy->OverwriteOriginalFields();
  EXPECT_EQ(staff_->hp_, 1);
  EXPECT_EQ(staff_->auraGauge_, 400);
}

TEST_F(StaffRecord, APhraseShowsAfterItsDelayAndHoldsOffTheNext) {
  staff_->AddFukidashi_(3, 10, 0);
  // Phrase 3 keeps its place through 48 updates, so phrase 4 is turned away; after the 49th the
  // same call is accepted.
  for (int tick = 0; tick < 48; ++tick) staff_->UpdateFukidashi_();
  staff_->AddFukidashi_(4, 0, 0);
  EXPECT_EQ(staff_->phraseFukidashi_.id_, 3);
  staff_->UpdateFukidashi_();
  staff_->AddFukidashi_(4, 0, 0);
  EXPECT_EQ(staff_->phraseFukidashi_.id_, 4);
}

TEST_F(StaffRecord, EveryStoredWordComesBackOrIsRefused) {
  staff_->EvolveJob();
  staff_->firstName_ = staff_->lastName_ = "typ\b";
  // A route node and a phrase put entries where a fresh record might have none, so the loops below
  // also cut and alter those fields.
  staff_->AddRouteNode({5, 6});
  staff_->AddFukidashi("odd", 7);  // with the presence byte, the block stays aligned to words
  const Bytes block = BlockOf(*staff_);
  // The loops below rely on an unaltered block being written back byte for byte, so a difference
  // ends the test here.
  ASSERT_EQ(BlockOf(*Read(block)), block);
  for (std::size_t length = 0; length < block.size(); ++length) {
    EXPECT_THROW(Read(std::span(block).first(length)), IOException) << length;
  }

  // A reader that skipped a field, or took two in the wrong order, would write the wild word elsewhere.
  int refused = 0, changed = 0;
  // Each round overwrites the first byte of one four-byte word. The block must then come back with
  // just that change or be refused; the two counters hold the exceptions and need a new look
  // whenever the format gains or loses a field.
  for (int place = 0; place < block.Length(); place += 4) {
    Bytes wild = block;
    wild[place] = 0x41;
    try {
      changed += BlockOf(*Read(wild)) != wild;
    } catch (const IOException&) {
      ++refused;
    }
  }
  EXPECT_EQ(changed, 2);   // the floor and the original, which are linked later
  EXPECT_EQ(refused, 18);  // counts, lengths, rows and states
}

TEST_F(StaffRecord, OldBlocksEndEarlyAndTakeCostAndSkillFromTheRow) {
  staff_->cost_ = 77;
  staff_->proposalChoiceCount_ = 9;
  const Bytes block = BlockOf(*staff_);
  // Pairs of a version and the bytes its block lacks compared with version 41. From 12 to 13 the
  // gap shrinks from 52 to 48, which is the one word of proposalChoiceCount_; from 33 to 34 it
  // shrinks by 8, and cost_ is among those bytes.
  const std::pair<int, int> missingBytes[]{{3, 72},  {4, 56},  {5, 52},  {12, 52}, {13, 48}, {18, 48},
                                           {19, 16}, {27, 16}, {28, 12}, {33, 12}, {34, 4},  {40, 4}};
  for (const auto& [version, missing] : missingBytes) {
    const Ref<Staff> old = Read(std::span(block).first(block.size() - missing), version);
    EXPECT_EQ(old->cost_, version < 34 ? row_->cost_ : 77) << version;
    EXPECT_EQ(old->proposalChoiceCount_, version < 13 ? 0 : 9) << version;
    EXPECT_EQ(old->skillId_, row_->skill_);
    EXPECT_EQ(old->originalUnipueId_, -1);
  }
}

TEST_F(StaffRecord, AFriendsLeaderIsCheckedAgainstTheTables) {
  const auto readLeader = [](std::initializer_list<int> words) {
    SaveWriter out;
    for (const int word : words) out.WriteInt(word);
    SaveReader in(out.TakeBytes(), 0);
    const Ref<Staff> leader = Staff::CreateStaff(-1);
    leader->DeserializeLeaderData(in);
    return leader;
  };
  staff_->jobId_ = 1;
  staff_->level_ = 3;
  staff_->masterJobIdList_.AddElement(0);
  staff_->AddItemEffectParam(Staff::PARAM_IDEA, 25);
  // The words are row, level, job, a count of master jobs with their ids, a count of bonuses with
  // their values, and one last word. Fewer than six bonuses are accepted, but six are written
  // back, the absent ones as 0.
  const Ref<Staff> leader = readLeader({row_->id_, 3, 1, 1, 0, 1, 25, 0});  // with one bonus of six
  EXPECT_EQ(leader->GetTotalParam(), staff_->GetTotalParam());

  SaveWriter out;
  leader->SerializeLeaderData(out);
  SaveReader in(out.TakeBytes(), 0);
  for (const int word : {row_->id_, 3, 1, 1, 0, 6, 25, 0, 0, 0, 0, 0, 0}) EXPECT_EQ(in.ReadInt(), word);
  EXPECT_TRUE(in.AtEnd());

  // Each call spoils one word: an unknown row, level 0, job -1, an unknown master job, and a bonus
  // count far beyond the data.
  EXPECT_THROW(readLeader({9999, 1, 0, 0, 0, 0}), IOException);
  EXPECT_THROW(readLeader({0, 0, 0, 0, 0, 0}), IOException);
  EXPECT_THROW(readLeader({0, 1, -1, 0, 0, 0}), IOException);
  EXPECT_THROW(readLeader({0, 1, 0, 1, 9999, 0, 0}), IOException);
  EXPECT_THROW(readLeader({0, 1, 0, 0, 0x7FFFFFFF, 0}), IOException);
}

}  // namespace

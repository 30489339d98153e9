/*
 * Works out what an award demands and pays, and keeps the player's progress with it in three marks
 * and a bit set of extra prizes. Difficulty and prize are derived at each call from the company's
 * current number of awards won, so they change with a win in any award and aren't saved.
 */
#include "game/data/tables/games/AwardData.h"

#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/model/company/Player.h"

namespace {

// Both grow with the square of the awards won.
constexpr int DIFFICULTY_PER_WIN = 50, PRIZE_PER_WIN = 250;
// The extra prizes for the places, best first.
constexpr int FIRST_PLACE_PRIZE = 3, PLACES = 3;

// The shift is unsigned because bit 31 would not fit a signed one; the mask keeps the shift within
// 0 to 31.
int ExtraPrizeBit(int index) { return static_cast<int>(1u << (index & 31)); }

}  // namespace

void AwardData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, difficulty_, flag_, winningRate_, genreRank_, reviewGenre_, prize_, event_, openingTalk_,
               endingTalk_, surpriseEventId_);
}

void AwardData::NewGame() {
  clear_ = false;
  // The starting marks come from the table's flags, so the row must be loaded first.
  isChallenged = Check(FLAG_INIT_CHALLENGE);
  find_ = Check(FLAG_INITIAL);
  extraPrizeGetFlag_ = 0;
}

void AwardData::Serialize(SaveWriter& out) const {
  out.WriteMark(clear_);
  out.WriteMark(isChallenged);
  out.WriteMark(find_);
  out.WriteInt(extraPrizeGetFlag_);
}

void AwardData::Deserialize(SaveReader& in) {
  clear_ = in.ReadMark();
  isChallenged = in.ReadMark();
  find_ = in.ReadMark();
  extraPrizeGetFlag_ = in.ReadInt();
}

void AwardData::Deserialized() {
  // Sets the mark whatever the save held, so an initial award can't stay hidden.
  if (Check(FLAG_INITIAL)) find_ = true;
}

int AwardData::GetDifficulty() const {
  const int laterWins = rows::Company().GetClearedAwardsNum() - 1;
  // With 4 awards won, 3 * 3 * 50 = 450 is added.
  return difficulty_ + laterWins * laterWins * DIFFICULTY_PER_WIN;
}

int AwardData::GetEntryScore() const { return GetDifficulty() * winningRate_[0] / 100; }

int AwardData::GetSureScore() const { return GetDifficulty() * winningRate_[1] / 100; }

std::int64_t AwardData::GetPrize() const {
  const std::int64_t wins = rows::Company().GetClearedAwardsNum();
  // With 4 awards won, 4 * 4 * 250 = 4000 is added.
  return prize_ + wins * wins * PRIZE_PER_WIN;
}

void AwardData::BitOnExtraPrizeGet(int index) { extraPrizeGetFlag_ |= ExtraPrizeBit(index); }

bool AwardData::CheckExtraPrize(int index) const { return (extraPrizeGetFlag_ & ExtraPrizeBit(index)) != 0; }

int AwardData::GetBestRank() const {
  for (int place = 0; place < PLACES; ++place) {
    // The places use bits 3, 4 and 5. Going up from the first, the search returns the best place
    // even if several bits are set.
    if (CheckExtraPrize(FIRST_PLACE_PRIZE + place)) return place;
  }
  return -1;
}

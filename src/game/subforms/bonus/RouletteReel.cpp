/*
 * Fills the strip with shuffled prizes and moves it by a pixel offset that wraps at its length.
 * Move shifts the strip, while Accelerate and Brake only change the speed, so a spin needs both in
 * each frame.
 */
#include "game/subforms/bonus/RouletteReel.h"

#include <algorithm>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/RouletteData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/screens/toolkit/Lib.h"

namespace {

bool IsWorthlessPrize(const RouletteData& row) {
  // Only an idea that is infinite is left out; a row whose genre isn't found stays in.
  if (row.type_ != RouletteData::TYPE_GENRE_IDEA) return false;
  const IdeaData* genre = DataManager::GetInstance()->ideaData_.Find(row.prize_);
  return genre && genre->IsInfinity();
}

}  // namespace

void RouletteReel::Fill(int rareLevel) {
  constexpr int LOWER_LEVEL_CHANCE = 20;
  *this = {};
  for (const RouletteData* row : DataManager::GetInstance()->rouletteData_) {
    if (IsWorthlessPrize(*row)) continue;
    const int chance = row->rareLevel_ == rareLevel ? 100 : row->rareLevel_ < rareLevel ? LOWER_LEVEL_CHANCE : 0;
    const int draw = Lib::Random(100);
    if (draw < chance) prizes_.push_back(row);
  }
  for (const RouletteData*& prize : prizes_) {
    const int other = Lib::Random(prizes_.Length());
    std::swap(prize, prizes_[other]);
  }
}

void RouletteReel::Move() {
  if (!prizes_.empty()) offset_ = (offset_ + speed_) % GetLength();
}

void RouletteReel::BeginSpin() { frame_ = 0, interval_ = 5; }

// From rest the speed is 1 after the first call and 2 after the fifth, then grows with each call
// and reaches 10 at the thirteenth.
bool RouletteReel::Accelerate() {
  constexpr int FULL_SPEED = 10;
  if (frame_++ % interval_ == 0) ++speed_;
  interval_ = std::max(interval_ - 1, 1);
  return speed_ >= FULL_SPEED;
}

void RouletteReel::BeginBraking() { frame_ = 0, interval_ = 1; }

bool RouletteReel::Brake() {
  constexpr int LONGEST_INTERVAL = 8;
  if (frame_ % interval_ == 0) speed_ = std::max(speed_ - 1, 1);
  if (frame_++ % 3 == 0) interval_ = std::min(interval_ + 1, LONGEST_INTERVAL);
  // The speed is held at 1 until a box lines up; at a pixel a frame no multiple of the box height
  // can be skipped.
  if (speed_ > 1 || offset_ % ROULETTE_BOX_H != 0) return false;
  speed_ = 0;
  return true;
}

int RouletteReel::GetIndexAtCursor() const {
  // With 10 prizes and an offset of 63 the strip is 3 boxes down: (10 + 4 - 3) % 10 = 1.
  return (prizes_.Length() + CURSOR_SLOT - offset_ / ROULETTE_BOX_H) % prizes_.Length();
}

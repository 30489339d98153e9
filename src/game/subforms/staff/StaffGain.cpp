/*
 * Runs a power-up as a state machine, one Update per frame, with its state in the bits of steps_.
 * Hit points and aura rise first, then the experience stock is paid out; gained levels or item
 * bonuses lead on to the rises of the parameters, and the end is a wait for a key. The results go
 * straight into the shared Staff, while rows_ holds the numbers and jumps that the status page
 * shows.
 */
#include "game/subforms/staff/StaffGain.h"

#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "resources/ResSound.h"

StaffGain::StaffGain(Ref<Staff> staff, const StaffStatusOptions& options)
    : staff_(std::move(staff)),
      expRate_(options.expRate),
      firstHp_(staff_->hp_),
      lastHp_(std::min(firstHp_ + options.hpRecoveryStock, staff_->GetParam(Staff::PARAM_HP))),
      firstAura_(staff_->auraGauge_),
      auraStock_(options.auraGaugeStock) {
  // The experience is only put in stock here, and PayExperience turns it into levels later. The
  // shown values are taken before that, so they start from the old level.
  staff_->AddExpStock(options.exp);
  for (int param = 0; param < Staff::PARAM_END; ++param) {
    rows_[param].shown = staff_->GetParam(param);
    if (!options.itemEffectParam.empty()) rows_[param].itemBonus = options.itemEffectParam[param];
  }
}

int StaffGain::PendingHp() const { return std::max(lastHp_ - staff_->hp_, 0); }

// The target is capped as in Recover, so the rest reaches 0 even when a full gauge swallows part
// of the stock.
int StaffGain::PendingAura() const {
  return std::max(std::min(firstAura_ + auraStock_, Staff::AURA_GAUGE_MAX) - staff_->auraGauge_, 0);
}

bool StaffGain::Update(bool skips) {
  // The order of these tests matters, because bits pile up: StartRises leaves LEVEL_UP set when it
  // adds PARAM_UP, and Count adds the wait on top of both. The latest step has to be asked for
  // first.
  if (IsIn(SubForm::STAFF_STATUS_STEP_WAITING_KEY_INPUT)) {
    Jump();  // the last rows may still be in the air
  } else if (IsIn(SubForm::STAFF_STATUS_STEP_PARAM_UP)) {
    CountRises(skips);
  } else if (IsIn(SubForm::STAFF_STATUS_STEP_LEVEL_UP)) {
    ShowLevelUp(skips);
  } else if (frame_ <= RECOVERY_FRAMES) {
    Recover();
  } else {
    return PayExperience(skips);
  }
  return false;
}

void StaffGain::Recover() {
  staff_->hp_ = Graph::Easing(firstHp_, lastHp_, RECOVERY_FRAMES, frame_, 80);
  const int aura = Graph::Easing(firstAura_, firstAura_ + auraStock_, RECOVERY_FRAMES, frame_, 80);
  staff_->auraGauge_ = std::min(aura, Staff::AURA_GAUGE_MAX);
  ++frame_;
}

bool StaffGain::PayExperience(bool skips) {
  // A skip pays on until the next level or the end of the stock. Stopping at each rise lets
  // levelsGained_ count it and the caller hear of the job's last level.
  bool hasRisen = staff_->UpdateExp();
  while (skips && !hasRisen && staff_->GetExpStock() > 0) hasRisen = staff_->UpdateExp();
  if (hasRisen) ++levelsGained_;
  if (staff_->GetExpStock() <= 0) EndPayment();
  return hasRisen && staff_->IsJobLvMax();
}

void StaffGain::EndPayment() {
  steps_ = 0;
  if (levelsGained_ > 0) {
    AppData::GetInstance()->PlaySe(RESSOUND_SND_SE_LVUP);
    steps_ = SubForm::STAFF_STATUS_STEP_LEVEL_UP;
  } else if (std::ranges::any_of(rows_, [](const Row& row) { return row.itemBonus > 0; })) {
    StartRises();
  } else {
    steps_ = SubForm::STAFF_STATUS_STEP_WAITING_KEY_INPUT;
  }
}

void StaffGain::ShowLevelUp(bool skips) {
  levelUpFrame_ = skips ? LEVEL_UP_FRAMES + 1 : levelUpFrame_ + 1;
  if (levelUpFrame_ > LEVEL_UP_FRAMES) StartRises();
}

void StaffGain::StartRises() {
  for (int param = 0; param < Staff::PARAM_END; ++param) {
    Row& row = rows_[param];
    // Computed before the item bonus is booked. With two levels gained and the member now at 12,
    // it is the present value less the value at level 10.
    const int byLevels = staff_->GetParam(param) - staff_->GetParam(param, staff_->level_ - levelsGained_);
    row.rise = row.uncounted = byLevels + row.itemBonus;
    staff_->AddItemEffectParam(param, row.itemBonus);
  }
  frame_ = 0;
  steps_ |= SubForm::STAFF_STATUS_STEP_PARAM_UP;
}

void StaffGain::CountRises(bool skips) {
  if (skips) {
    // Puts all rows on the ground at once. Later calls of Jump can't lift them, since from speed 0
    // gravity only pulls down and the offset stops at 0.
    for (Row& row : rows_) row.offset = row.speed = 0;
    return Count(Staff::PARAM_MAX);
  }
  Jump();
  ++frame_;
  // Counting waits for the last row to start its jump, then books one point every second frame, so
  // a rise of 5 takes ten frames.
  if (lastJumping_ == JUMPING_ROWS - 1 && frame_ > COUNT_DELAY && frame_ % 2 == 0) Count(1);
}

// One row after the other
void StaffGain::Jump() {
  constexpr int GRAVITY = PIXEL * 3 / 10;
  for (int param = 0; param <= lastJumping_; ++param) {
    Row& row = rows_[param];
    row.offset = std::min(row.offset + row.speed, 0);
    row.speed = std::min(row.speed + GRAVITY, 4 * PIXEL);
  }
  // The next row starts once this one begins to fall. From -8192, gravity of 1228 a frame makes
  // the speed 404 on the seventh call, with the row nearly 8 pixels up.
  if (rows_[lastJumping_].speed > 0) lastJumping_ = std::min(lastJumping_ + 1, JUMPING_ROWS - 1);
}

void StaffGain::Count(int most) {
  for (int param = 0; param < Staff::PARAM_END; ++param) {
    Row& row = rows_[param];
    const int step = std::min(row.uncounted, most);
    staff_->AddParam(param, step);
    row.shown += step;
    row.uncounted -= step;
  }
  if (std::ranges::all_of(rows_, [](const Row& row) { return row.uncounted == 0; })) {
    // PARAM_UP stays set, so the page goes on showing the rises during the wait.
    steps_ |= SubForm::STAFF_STATUS_STEP_WAITING_KEY_INPUT;
  }
}

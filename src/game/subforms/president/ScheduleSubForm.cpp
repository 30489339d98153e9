/*
 * Handles a schedule from its price to its notification. CheckScheduleCost() tests the balance in
 * the schedule's own currency, PaySchedule() takes the amount, StartSchedule() enters the schedule
 * in the slot `focus_`, and AnnounceSchedule() shows the events and may reserve a notification.
 */
#include "game/subforms/president/ScheduleSubForm.h"

#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/platform/Notifier.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

// Spends nothing. On a shortage it opens what fits the currency, an event or the coin form, so
// callers need no message of their own. Cost types other than energy and coins are treated as
// money.
bool ScheduleSubForm::CheckScheduleCost(const ScheduleData& schedule) {
  const Player& player = *apdat_->player_;
  switch (schedule.costType_) {
    case ScheduleData::COST_TYPE_ENERGY:
      if (President().CheckEnergy(schedule.cost_)) return true;
      StartEvent(EventIds::EV_ENEGRY_NOT_ENOUGH);
      return false;
    case ScheduleData::COST_TYPE_COIN:
      if (player.CheckCoin(schedule.cost_)) return true;
      Push(New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE));
      return false;
    default:
      if (player.CheckMoney(schedule.cost_)) return true;
      StartEventNoMoney(schedule.cost_);
      return false;
  }
}

bool ScheduleSubForm::PaySchedule(const ScheduleData& schedule) {
  if (!CheckScheduleCost(schedule)) return false;
  switch (schedule.costType_) {
    case ScheduleData::COST_TYPE_ENERGY:
      return President().UseEnergy(schedule.cost_);
    case ScheduleData::COST_TYPE_COIN:
      return apdat_->player_->UseCoin(schedule.cost_);
    default:
      return apdat_->player_->UseMoney(schedule.cost_);
  }
}

void ScheduleSubForm::StartSchedule(const ScheduleData& schedule) {
  apdat_->player_->SetSchedule(schedule.id_, focus_);
  ReserveAutoSave();
}

void ScheduleSubForm::AnnounceSchedule(const ScheduleData& schedule) {
  StartEvent(EventIds::EV_FIRST_PRESIDENT_SCHEDULE_DECIDE);
  StartEvent(EventIds::EV_START_SCHEDULE, schedule.name_);
  // Widened before the multiplication: 3,000,000 seconds make 3,000,000,000 milliseconds, too many
  // for a 32-bit int.
  const std::int64_t duration = std::int64_t{schedule.time_} * 1000;
  const auto endsSooner = [&](const ScheduleData* other) {
    // Empty slots are skipped, and so is this schedule, which may already be in the list.
    return other && other != &schedule && other->GetReamingTime() < duration;
  };
  // With 600,000 ms to go here and 200,000 left on another schedule, nothing is reserved. An equal
  // time doesn't count as sooner.
  if (std::ranges::any_of(apdat_->player_->schedules_, endsSooner)) return;
  apdat_->sysSave_->ints[AppData::SYSSAVEI_SCHEDULE_0_NOTIFICATION_ID + focus_] =
      Notifier::ReserveNotification(Notifier::TYPE_SCHEDULE, duration);
}

void ScheduleSubForm::DrawScheduleCost(Graphics& g, const ScheduleData& schedule, int right, int y, bool spinsCoin) {
  constexpr int RIGHT = Graphics::ANCHOR_RIGHT, FULL_HEART = 1;
  const auto& sprites = AppData::GetInstance()->resCom_->seb;
  const auto drawPrice = [&](int currency) {
    // The price's width and a gap of 3 come off the right edge to place the icon: with `right` at
    // 200 and a price 40 wide, 157.
    return right - 3 - AppData::DrawPrice(g, schedule.cost_, right, y, RIGHT, currency);
  };
  switch (schedule.costType_) {
    case ScheduleData::COST_TYPE_ENERGY:
      return sprites[RESCOM_SEB_HEART01]->DrawAnchor(g, drawPrice(AppData::CURRENCY_ENERGY) - 1, y + 1, FULL_HEART,
                                                     RIGHT);
    case ScheduleData::COST_TYPE_COIN: {
      Seb& coin = *sprites[RESCOM_SEB_COIN];
      // A coin that doesn't spin stays on frame 0.
      return coin.DrawAnchor(g, drawPrice(AppData::CURRENCY_COIN), y - 1, spinsCoin ? coin.GetCurFrame() : 0, RIGHT);
    }
    default:
      return sprites[RESCOM_SEB_ROLL_MONEY]->DrawAnchor(g, drawPrice(AppData::CURRENCY_MONEY), y - 2, RIGHT);
  }
}

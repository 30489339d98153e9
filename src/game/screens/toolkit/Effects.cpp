/*
 * Owns the running effects and the hopping numbers, and updates and draws them. Each effect is
 * tagged with the form it belongs to, and those of the office pause while a menu slides or a
 * subform is on top. The order of the list is the order of drawing, and successors join at its end
 * with the tag of the effect that started them. Some effects carry money that is not paid yet, so
 * clearing the list pays it.
 */
#include "game/screens/toolkit/Effects.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "game/model/company/Player.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/toolkit/CommonSet.h"

namespace {

bool OfficeEffectsWait() {
  const Ref<MenuForm>& menu = AppData::GetInstance()->frmMenu_;
  const Ref<FormBase> top = FormManager::GetInstance()->GetTopForm();
  return (menu && menu->IsSliding()) || (top && top->GetId() == AppData::FORMID_SUB);
}

int PlaceY(const effects::Record& effect) {
  // Works for any kind, which obliges each of them to have a field `y`.
  return std::visit([](const auto& kind) { return kind.y; }, effect);
}

/// The money that the effect has yet to bring to the company.
int UnpaidMoney(const effects::Record& effect) {
  // The coin counts too, since the Price it would turn into doesn't exist yet.
  if (const auto* const coin = std::get_if<effects::RollingCoin>(&effect)) return coin->amount;
  const auto* const price = std::get_if<effects::Price>(&effect);
  return price ? price->amount : 0;
}

}  // namespace

// Adding

void Effects::AddEffect(effects::Record effect, int formId) { effects_.push_back({std::move(effect), formId}); }

void Effects::AddPowerUpSuccessEffect(int x, int y, int vx, int vy, int frame, int formId) {
  AddEffect(effects::PowerUpSuccess{x, y, vx, vy, frame}, formId);
}

void Effects::AddCrackEggEffect(int x, int y, int vx, int vy, int nx, int ny, int tx, int ty, int num, int eggType,
                                int formId) {
  constexpr int pixel = effects::PIXEL;
  const double distance = std::hypot(tx - x, ty - y);
  // A direction of length 1 in fixed point, which the egg multiplies by its speed. The goal must
  // differ from (x, y), as the distance is a divisor.
  const int wayX = ToInt((tx - x) / distance * pixel), wayY = ToInt((ty - y) / distance * pixel);
  AddEffect(
      effects::CrackedEgg{x, x, y, vx, vy, nx * pixel, ny * pixel, tx * pixel, ty * pixel, wayX, wayY, num, eggType},
      formId);
}

void Effects::AddJumpItemEffect(int x, int y, int floor, int formId) {
  constexpr int pixel = effects::PIXEL;
  const int vx = AppData::Random(-3 * pixel, 3 * pixel);
  const int vy = -AppData::Random(pixel, 4 * pixel);
  const int item = AppData::Random(0, 2);
  AddEffect(effects::JumpingItem{x * pixel, y * pixel, vx, vy, item, floor}, formId);
}

void Effects::AddJumpNumberEffect(int value, int x, int y, int seb) {
  // Half the total width to the left of x centres the number there.
  const int count = AppData::GetFig(value), digitW = CommonSprite(seb).W, left = x - count * digitW / 2;
  HoppingNumber number{{}, 0, seb};
  for (int i = 0; i < count; ++i) {
    // Digits are taken from the highest place down; abs drops the sign that those of a negative
    // value may have.
    const int digit = std::abs(AppData::GetFigNumber(value, count - i));
    // Only the first digit is ready to hop. The others wait with frame -1.
    number.digits.push_back(
        {.value = digit, .x = left + i * digitW, .y0 = y, .y = y, .vy = -5, .frame = i == 0 ? 0 : -1});
  }
  numberEffects_.push_back(std::move(number));
}

// Updating and drawing

void Effects::UpdateEffect() {
  SortInspirations();
  const bool officeWaits = OfficeEffectsWait();
  // The length is read anew each time, so effects started during this pass get their first update
  // in it as well.
  for (int i = 0; i < effects_.Length();) {
    const bool waits = officeWaits && effects_[i].formId == AppData::FORMID_GAME;
    if (waits || AdvanceEffect(i)) {
      ++i;
    } else {
      // The index stays, because the next effect has moved into this place.
      RemoveEffect(i);
    }
  }
  for (HoppingNumber& number : numberEffects_) number.Advance();
  // The last digit starts last, so once it is past frame 15 the others are too.
  std::erase_if(numberEffects_, [](const HoppingNumber& number) { return number.digits.back().frame > 15; });
}

void Effects::SortInspirations() {
  for (int sorted = 0; sorted < effects_.Length(); ++sorted) {
    for (int i = effects_.Length() - 1; i > sorted; --i) {
      const auto* const ball = std::get_if<effects::Inspiration>(&effects_[i].record);
      if (!ball) break;
      // Balls with a smaller y move forward in the list and are therefore drawn behind those with
      // a greater one. A pass ends at the first effect from the back that is no ball.
      if (ball->y < PlaceY(effects_[i - 1].record)) std::swap(effects_[i], effects_[i - 1]);
    }
  }
}

bool Effects::AdvanceEffect(int index) {
  // Successors are collected apart, as adding them to effects_ during the visit could move the
  // effect that is just being advanced.
  effects::Started started;
  const bool goesOn = std::visit([&](auto& effect) { return effect.Advance(started); }, effects_[index].record);
  for (effects::Record& effect : started) AddEffect(std::move(effect), effects_[index].formId);
  return goesOn;
}

void Effects::HoppingNumber::Advance() {
  offsetY -= 2;
  bool isDue = false;  // the digit before has been hopping for two updates
  for (HoppingDigit& digit : digits) {
    // Digits start in order, so behind one that still waits there is nothing to do.
    if (digit.frame == -1 && !isDue) return;
    digit.frame = std::max(digit.frame, 0) + 1;
    // Never below its line: with speeds of -5, -1, 3 and 7 a digit is 5, 6 and 3 pixels above it
    // and then back on it.
    digit.y = std::min(digit.y0, digit.y + digit.vy);
    digit.vy += 4;
    isDue = digit.frame >= 2;
  }
}

void Effects::DrawEffect(Graphics& g) {
  for (const Effect& effect : effects_) {
    std::visit([&](const auto& kind) { kind.Draw(g); }, effect.record);
  }
  for (const HoppingNumber& number : numberEffects_) {
    for (const HoppingDigit& digit : number.digits) {
      // Waiting digits are invisible, so the number appears digit by digit.
      if (digit.frame == -1) break;
      AppData::DrawNumImage(g, digit.value, number.seb, digit.x, digit.y + number.offsetY, Graphics::ANCHOR_LEFT);
    }
  }
}

// Removing

void Effects::RemoveEffect(int index) {
  if (index < 0 || index >= effects_.Length()) throw IndexOutOfRangeException("effect " + std::to_string(index));
  effects_.erase(effects_.begin() + index);
}

void Effects::RemoveAllEffects() {
  const Ref<Player>& player = AppData::GetInstance()->player_;
  // The list is emptied before any money is paid, so the loop runs over its own copy and no effect
  // can pay twice. Hopping numbers are left alone.
  for (const Effect& effect : std::exchange(effects_, {})) {
    const int money = UnpaidMoney(effect.record);
    if (money != 0 && player) player->AddMoney(money);
  }
}

/*
 * Keeps the battle's moving pictures in one list of variants, which is advanced once per update
 * and drawn once per frame. An effect's Advance gets the form and answers whether the effect goes
 * on; AdvanceEffect takes it off the list when it does not. Bombs have their own pass, after the
 * other effects and the separate numberEffects_, both when updating and when drawing. Banner parts
 * wait in effectQueue_ and enter the list one by one, paced by f_. The smoke texts have a queue of
 * their own, and Shake only sets the offsets that drawing adds.
 */
#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResDevelop.h"

namespace {

// In updates. It is both the life of a smoke text and the length of its rise and fade, so the text
// is gone from sight when it is removed.
constexpr int SMOKE_TEXT_LENGTH = 40;

/// Bombs are advanced and drawn after all other effects.
bool IsBombEffect(const BattleEffect& effect) {
  // get_if gives null for the other kinds of effect, so those count as no bombs.
  const auto* const digit = std::get_if<battle_effects::HoppingDigit>(&effect);
  return digit && digit->isBombs;
}

}  // namespace

// Adding

void DevelopForm::AddEffect(const BattleEffect& effect, int /*formId*/) { effects_.push_back(effect); }

// The boost is looked up when the icon starts and flies with it as rate; 100 means unchanged. It
// stays at 100 when the id names no member, as with STAFF_ID_BUG, or when the member lacks the
// skill.
void DevelopForm::ShootParamIcon(int x, int y, int seb, int paramType, int staffId, int tx, int ty, int speed,
                                 int /*scale*/, int clearBonus, int value, int attribute) {
  const Ref<Staff> staff = GetStaff(staffId);
  const SkillData* const skill = staff ? battling::SkillOfType(*staff, SkillData::TYPE_GAME_PARAM_BOOST) : nullptr;
  // paramType is an index here, so even icons for which it has no meaning must pass a valid one;
  // the bugs pass 0.
  const int rate = skill ? skill->effects_[SkillData::EFFECT_GAME_PARAM][paramType] : 100;
  AddEffect(battle_effects::Homing{.flight = {{x, y}, {tx, ty}, speed},
                                   .seb = seb,
                                   .paramType = paramType,
                                   .staffId = staffId,
                                   .clearBonus = clearBonus,
                                   .value = value,
                                   .attribute = attribute,
                                   .rate = rate});
}

void DevelopForm::AddToast(const Staff& staff, int frame) {
  const int y = GetStaffDrawY(staff.developStaffId_) + 42;
  AddEffect(battle_effects::Toast{GetTargetStaffX(staff), y, frame});
}

void DevelopForm::AddTreasureFlight(const Ref<Treasure>& treasure, int fromX, int fromY, int toX, int toY) {
  // A treasure has at most one flight. With an older one left in the list, two effects would move
  // the same box.
  std::erase_if(effects_, [&](const BattleEffect& effect) {
    const auto* const flight = std::get_if<battle_effects::TreasureFlight>(&effect);
    return flight && flight->treasure == treasure;
  });
  treasure->x_ = fromX;
  treasure->y_ = fromY;
  AddEffect(battle_effects::TreasureFlight{{fromX, fromY}, {toX, toY}, treasure});
}

bool DevelopForm::HoldsTreasure(const Ref<Treasure>& treasure) const {
  return std::ranges::find(tempTreasureStock_, treasure) != tempTreasureStock_.end();
}

// Only fills the queue; ReleaseQueuedEffect brings the parts on later. Each part gets its starting
// x, its resting x and its y.
void DevelopForm::QueueClearBanner(bool firstClear) {
  constexpr int letters = 4, letterWidth = 50;
  const ResourceManager& pictures = *apdat_->resDevelop_;
  const int y = GetBaseY(LAYER_WORK_PLACE) + 20;
  // The first queued letter starts at x 240 in both cases: 20 + 220 for letter 0, or -5 + 50 + 195
  // for letter 1. The following ones start and rest 50 further right each.
  if (Jp()) {
    // The first letter says "first".
    const int left = firstClear ? 20 : -5, way = firstClear ? 220 : 195;
    for (int letter = firstClear ? 0 : 1; letter < letters; ++letter) {
      const int x = left + letter * letterWidth;
      effectQueue_.push_back(battle_effects::BannerLetter{{x + way, x, y}, letter});
    }
  } else if (firstClear) {
    const int x = (VIEW_W - pictures.img[RESDEVELOP_IMG_FIRST_CLEAR]->GetDesignWidth()) / 2;
    effectQueue_.push_back(battle_effects::BannerImage{{VIEW_W, x, y}});
  } else {
    const int x = (VIEW_W - Lib::GetSpriteWidth(pictures.seb[RESDEVELOP_SEB_CLEAR_STR], 0, 0)) / 2;
    effectQueue_.push_back(battle_effects::BannerLetter{{VIEW_W, x, y}});
  }
  // Arms ReleaseQueuedEffect, which does nothing while f_ is negative.
  f_ = 0;
}

// Releases a part when f_ is 0, 3, 6 and so on. Four letters thus leave on calls 1, 4, 7 and 10,
// and the tenth call, finding the queue empty, sets f_ back to -1.
void DevelopForm::ReleaseQueuedEffect() {
  if (f_ < 0) return;
  if (f_++ % 3 == 0 && !effectQueue_.empty()) {
    AddEffect(effectQueue_.front());
    effectQueue_.pop_front();
  }
  if (effectQueue_.empty()) f_ = -1;
}

// Updating and drawing

// The record that moves into a freed place waits for the next update: the battle's timings count on that.
void DevelopForm::UpdateEffect() {
  // The list is walked by index and its length read anew each round, because Advance can add
  // effects through the form. If the first of A, B, C ends, B moves to index 0 and the loop goes
  // on with C.
  for (int i = 0; i < effects_.Length(); ++i) {
    if (!IsBombEffect(effects_[i])) AdvanceEffect(i);
  }
  numberEffects_.UpdateEffect();
  // Unlike above, what is added meanwhile waits too.
  for (int i = 0, end = effects_.Length(); i < end; ++i) {
    // The end shrinks with each removal. Otherwise, after one of three bombs has gone, index 2
    // would reach an effect added meanwhile or lie outside the list.
    if (IsBombEffect(effects_[i]) && !AdvanceEffect(i)) --end;
  }
}

bool DevelopForm::AdvanceEffect(int index) {
  // Works on a copy, because an effect added by Advance may make the list reallocate and would
  // leave a reference into it dangling. The copy goes back by index, so Advance may append but
  // must not remove records at or before this one.
  BattleEffect effect = effects_[index];
  const bool goesOn = std::visit([this](auto& kind) { return kind.Advance(*this); }, effect);
  effects_[index] = std::move(effect);
  if (!goesOn) RemoveEffect(index);
  return goesOn;
}

void DevelopForm::DrawEffect(Graphics& g) {
  const auto draw = [&](bool bombs) {
    for (const BattleEffect& effect : effects_) {
      if (IsBombEffect(effect) == bombs) std::visit([&](const auto& kind) { kind.Draw(g, *this); }, effect);
    }
  };
  draw(false);
  numberEffects_.DrawEffect(g);
  draw(true);
}

void DevelopForm::RemoveEffect(int index) {
  if (!Lib::CheckLength(effects_, index)) throw IndexOutOfRangeException("effect " + std::to_string(index));
  effects_.erase(effects_.begin() + index);
}

void DevelopForm::RemoveAllEffects() { effects_.clear(); }

// The smoke text and the shake

void DevelopForm::AddSmokeText(std::string_view text) { smokeTextBuffer_.push_back({std::string(text)}); }

// Only the front text ages, so texts added together are shown one after another. A counter that
// starts at 0 passes 40 checks, and the text goes on the 41st update.
void DevelopForm::UpdateSmokeText() {
  if (!smokeTextBuffer_.empty() && smokeTextBuffer_.front().frame++ >= SMOKE_TEXT_LENGTH) smokeTextBuffer_.pop_front();
}

void DevelopForm::DrawSmokeText(Graphics& g, int ofx, int ofy) {
  if (smokeTextBuffer_.empty()) return;
  const auto& [text, frame] = smokeTextBuffer_.front();
  const int rise = Graph::Easing(0, -32, SMOKE_TEXT_LENGTH, frame, 0);
  const int alpha = Graph::Easing(255, 0, SMOKE_TEXT_LENGTH, frame, -100);
  g.SetColor(255, 244, 75, alpha);
  g.DrawStringBold(LT(text), ofx + VIEW_W / 2, ofy + rise, Lib::GetColorOfRGB(255, 0, 0, alpha),
                   Graphics::ANCHOR_CENTER);
}

// The offsets stay until the next call or until OnEnemyDown sets them back to 0.
void DevelopForm::Shake() {
  constexpr int reach = 10;
  drawOffsetX_ = AppData::Random(-reach, reach);
  drawOffsetY_ = AppData::Random(-reach, reach);
}

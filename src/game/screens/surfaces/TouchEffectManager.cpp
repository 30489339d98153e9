/*
 * Keeps the list of running touch effects and a pool of effect objects to reuse. AddEffect takes
 * an idle object from the pool, starts it and appends it to the list; Frame drops those that have
 * expired, and the Remove methods drop them early by object, kind, surface or area. Dropped
 * objects made by AddEffect stay in the pool.
 */
#include "game/screens/surfaces/TouchEffectManager.h"

#include <algorithm>

#include "framework/runtime/Log.h"

TouchEffectManager* TouchEffectManager::GetInstance() {
  static auto* const instance = new TouchEffectManager;  // never destroyed: its pictures would outlive the engine
  return instance;
}

Ref<TouchEffect> TouchEffectManager::AddEffect(SurfaceBase* surface, int id, float x, float y,
                                               const Ref<TouchComponent>& component, TouchEffect::Argument arg) {
  // Idle means made earlier but not in the running list. A Ref kept after its effect has ended may
  // therefore come to stand for a later effect.
  const auto idle =
      std::ranges::find_if(effectsBuffer_, [this](const auto& made) { return !std::ranges::count(effects, made); });
  const Ref<TouchEffect> effect =
      idle != effectsBuffer_.end() ? *idle : effectsBuffer_.emplace_back(New<TouchEffect>());
  effect->Init(surface, id, x, y, component, std::move(arg));
  Add(effect);
  return effect;
}

void TouchEffectManager::Add(const Ref<TouchEffect>& effect) { effects.push_back(effect); }

void TouchEffectManager::Draw(Graphics& g) {
  for (const Ref<TouchEffect>& effect : effects) {
    // Caught for each effect, so that one failure doesn't keep the rest from being drawn.
    try {
      effect->Draw(g);
    } catch (const std::exception& failure) {
      Log::Info("touch effect", failure);
    }
  }
}

void TouchEffectManager::Frame() {
  std::erase_if(effects, [](const auto& effect) { return effect->Frame(); });
}

void TouchEffectManager::Clear() { effects.clear(); }

void TouchEffectManager::RemoveEffect(int index) { RemoveEffect(effects[index]); }

void TouchEffectManager::RemoveEffect(const Ref<TouchEffect>& effect) {
  // The raw pointer is taken first because `effect` may refer to an element of this very list, as
  // it does when called by index, and erasing shifts the elements under it.
  std::erase_if(effects, [meant = effect.get()](const auto& running) { return running.get() == meant; });
}

void TouchEffectManager::RemoveId(int kind) {
  std::erase_if(effects, [&](const auto& effect) { return effect->id_ == kind; });
}

void TouchEffectManager::RemoveSurface(const SurfaceBase* surface) {
  std::erase_if(effects, [&](const auto& effect) { return effect->surface_ == surface; });
}

void TouchEffectManager::RemoveComponentId(const SurfaceBase* surface, int componentId) {
  // The upper 32 bits of a key are the component's id, so this matches all keys that share it;
  // RemoveComponentKey compares the whole key.
  std::erase_if(effects,
                [&](const auto& effect) { return effect->surface_ == surface && effect->key_ >> 32 == componentId; });
}

void TouchEffectManager::RemoveComponentKey(const SurfaceBase* surface, std::int64_t componentKey) {
  std::erase_if(effects,
                [&](const auto& effect) { return effect->surface_ == surface && effect->key_ == componentKey; });
}

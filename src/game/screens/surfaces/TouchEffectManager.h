#pragma once

#include <cstdint>

#include "base/Array.h"
#include "base/Ref.h"
#include "game/screens/surfaces/TouchEffect.h"

/// The running touch effects, which are drawn over all surfaces.
class TouchEffectManager {
 public:
  static TouchEffectManager* GetInstance();

  /// Returns the effect, so that the caller can give it a speed.
  Ref<TouchEffect> AddEffect(SurfaceBase* surface, int id, float x, float y, const Ref<TouchComponent>& component,
                             TouchEffect::Argument arg = {});
  void Add(const Ref<TouchEffect>& effect);

  // Once in a drawn frame
  void Draw(Graphics& g);
  void Frame();

  void Clear();
  void RemoveEffect(int index);
  void RemoveEffect(const Ref<TouchEffect>& effect);
  void RemoveId(int kind);
  void RemoveSurface(const SurfaceBase* surface);
  void RemoveComponentId(const SurfaceBase* surface, int componentId);
  void RemoveComponentKey(const SurfaceBase* surface, std::int64_t componentKey);

  Array<Ref<TouchEffect>> effects;  // in the order of their start

 private:
  Array<Ref<TouchEffect>> effectsBuffer_;  // all that were ever made, for reuse
};

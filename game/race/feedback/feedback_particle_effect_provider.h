/*
 * Keeps one shared instance that other code reaches through static functions. OnCreated registers
 * it and OnStarted begins the wait for the flag; until that wait is over, or with no instance at
 * all, IsFeedbackEnabled answers false.
 */
#pragma once

#include <string_view>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/routine.h"

namespace game {

// Holds the trails that perfect moves leave, and knows whether this player gets them.
class FeedbackParticleEffectProvider : public Component {
 public:
  FIELDS(FeedbackParticleEffectProvider, particles)
  std::vector<Ref<Object>> particles;

  static FeedbackParticleEffectProvider* Instance() { return instance_.Get(); }
  static bool IsFeedbackEnabled() { return instance_ && instance_->isFeedbackEnabled_; }
  Object* GetEffect(std::string_view effectName) const;
  const std::vector<Ref<Object>>& GetAllEffects() const { return particles; }

  // A component created later takes the place of an earlier one.
  void OnCreated() override { instance_ = this; }
  void OnStarted() override { task_Initialize(); }

 private:
  Routine task_Initialize();

  static inline Ref<FeedbackParticleEffectProvider> instance_;
  bool isFeedbackEnabled_ = false;
};

}  // namespace game

/*
 * Reads the feature flag once the game has finished loading, and looks effects up by object name
 * in the component's own list.
 */
#include "game/race/feedback/feedback_particle_effect_provider.h"

#include "game/foundation/boot_state.h"
#include "game/foundation/flags.h"

namespace game {

COMPONENT(FeedbackParticleEffectProvider);

Routine FeedbackParticleEffectProvider::task_Initialize() {
  co_await Until(BootState::AllLoaded);
  isFeedbackEnabled_ = Flags::IsFlagEnabled(Flags::FeedbackParticles);
}

Object* FeedbackParticleEffectProvider::GetEffect(std::string_view effectName) const {
  // Empty references are skipped, and of two effects with the same name the first one wins.
  for (const Ref<Object>& effect : particles)
    if (effect && effect->name == effectName) return effect.Get();
  return nullptr;
}

}  // namespace game

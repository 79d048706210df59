/*
 * Passes the boost state on to both wheels' trails late in the frame, and fades a separate pair of
 * trail renderers by a smoothed alpha. A wheel's trail may be unset.
 */
#include "game/presentation/bike/boost_feedback_driver.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"

namespace game {

COMPONENT(BoostFeedbackDriver);
COMPONENT(DownforceFeedbackDriver);
COMPONENT(BikeParticleEmitters);

void BoostFeedbackDriver::OnLateFrame() {
  if (!initialized_) return;
  for (const Ref<BoostTrail>& trail : {boostTrailFrontWheel, boostTrailRearWheel})
    if (trail) trail->SetEmit(emitBoost_);
}

void DownforceFeedbackDriver::SetVisible(bool visible) {
  visible_ = visible;
  // Hides the renderers in both cases; if visible and emitting, the next OnFrame turns them back
  // on.
  Show(false);
}

void DownforceFeedbackDriver::Show(bool on) {
  for (const Ref<TrailRenderer>& trail : {rendererFrontWheel, rendererRearWheel})
    if (trail && trail->enabled() != on) trail->SetEnabled(on);
}

void DownforceFeedbackDriver::OnFrame() {
  if (!visible_) return;
  // When emission stops, the renderers stay on until alpha has sunk below 0.001, so the trail
  // fades instead of cutting out.
  if (emitting_ || alpha_ < 0.001f) Show(emitting_);
  alpha_ = SmoothDamp(alpha_, emitting_ ? 1.0f : 0.0f, velocity_, emitting_ ? 0.5f : 0.25f, Time::delta);
  for (const Ref<TrailRenderer>& trail : {rendererFrontWheel, rendererRearWheel})
    if (trail) trail->color = {0.1f, 0.9f, 1, alpha_};
}

}  // namespace game

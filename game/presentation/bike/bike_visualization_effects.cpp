/*
 * Finds the effect components below the bike, starts them, and passes them the ride's state from
 * lastUpdateData_. FindEffects has to run first, since StartEffects and FeedEffects work on the
 * references it stores. FeedEffects works out the sun shade and the ground's material before it
 * ticks the dust and the tire trails, because those need the results. Without full visualization
 * the boost trails, tire trails, blob shadows and exhaust are not driven from here.
 */
#include "engine/core/layers.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/physics/physics.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/presentation/bike/boost_feedback_driver.h"
#include "game/presentation/bike/chassis.h"
#include "game/presentation/bike/exhaust_particles.h"
#include "game/presentation/bike/headlight.h"
#include "game/presentation/bike/particle_trail_effect.h"
#include "game/presentation/bike/surface_material_resolver.h"
#include "game/presentation/bike/surface_particles.h"
#include "game/presentation/bike/wheel_marks.h"
#include "game/presentation/ragdoll/ragdoll_controller.h"
#include "game/presentation/rider/inertia_helper.h"
#include "game/presentation/rider/throttle_feedback_driver.h"
#include "game/presentation/scenery/camera_effects.h"
#include "game/presentation/sound/bike_audio.h"
#include "game/presentation/weather/weather.h"
#include "game/race/player_session.h"

// What goes on around a visible bike: shade, dust, tracks, trails and splashes.
namespace game {

void BikeVisualization::FindEffects() {
  Object& all = object();
  bikeAudio_ = all.FindInChildren<game::BikeAudio>();
  boostFeedbackDriver_ = all.FindInChildren<BoostFeedbackDriver>();
  surfaceParticlesDriver_ = all.FindInChildren<SurfaceParticlesDriver>();
  if (surfaceParticlesDriver_) surfaceParticlesDriver_->Initialize();
  materialResolver_ = all.FindInChildren<SurfaceMaterialResolver>();
  motionBlurFeeder_ = all.FindInChildren<MotionBlurFeeder>();
  for (TireTrail* trail : all.FindAllInChildren<TireTrail>()) tireTrails_.push_back(trail);
  contactShadow_ = all.FindInChildren<ContactShadow>();
  if (auto* throttle = all.FindInChildren<ThrottleFeedbackDriver>()) {
    throttle->SetGender(gender_);
    throttle->SetActive(UseFullVisualization());
  }
  for (WheelBlobShadow* shadow : all.FindAllInChildren<WheelBlobShadow>()) {
    shadow->object().SetActive(UseFullVisualization());
    // Without full visualization the shadow objects are switched off and stay out of blobShadows_,
    // so the loop in FeedEffects has nothing to update.
    if (!UseFullVisualization()) continue;
    shadow->SetChassis(chassis_.Get());
    blobShadows_.push_back(shadow);
  }
}

void BikeVisualization::StartEffects() {
  // This first write is needed because CalculateShadowCoverage touches the materials only when the
  // value changes; a bike that stays in the sun would otherwise never get one. ragdollController_
  // must be set by now, as must avatar_ below.
  for (const auto* renderers : {&Renderers(), &ragdollController_->Renderers()})
    for (const Ref<Renderer>& renderer : *renderers) {
      renderer->OwnMaterial().SetKeyword("UNIFORM_SHADOW", true);
      renderer->OwnMaterial().Set("_UniformShadow", shadowCoverage_);
    }
  if (auto* headlight = avatar_->object().FindInChildren<Headlight>())
    headlight->InitializeIngame(!UseFullVisualization());
  if (materialResolver_) materialResolver_->Activate();
  if (bikeAudio_) bikeAudio_->Initialize(*this);
  if (!UseFullVisualization()) return;
  exhaustParticles_ = object().FindInChildren<game::ExhaustParticles>(true);
  if (exhaustParticles_) exhaustParticles_->Initialize();
  if (boostFeedbackDriver_) boostFeedbackDriver_->Initialize();
  // The helper is set up from the player session's bike, so only the local player's rider gets it.
  if (auto* hips = object().FindInChildren<InertiaHelper>(); hips && IsLocalPlayer()) {
    hips->Initialize(PlayerSession::Bike());
    hips->Activate();
  }
}

void BikeVisualization::FeedEffects() {
  const UpdateData& ride = lastUpdateData_;
  if (UseFullVisualization() && boostFeedbackDriver_) {
    // Both wheels must be off the ground: a wheelie with air control engaged lights no trail. A
    // crash switches the trails off in either case.
    bool steersFlight = ride.airControlEngaged && ride.frontWheelAirborne && ride.rearWheelAirborne;
    boostFeedbackDriver_->SetEmitBoost(!ride.isCrashed && (ride.boosting || steersFlight));
  }
  for (const Ref<WheelBlobShadow>& shadow : blobShadows_) shadow->SetDriftAmount(driftAmount_);
  if (feedMotionBlurEffect_ && motionBlurFeeder_)
    motionBlurFeeder_->UpdateValues(ride.idle, ride.linearVelocity, object().Position(), Forward());
  CalculateShadowCoverage();
  currentSurfaceMaterial_ =
      materialResolver_ ? materialResolver_->Material() : SurfaceMaterialType::Undefined;
  TickSurfaceParticles();
  if (ride.gettingKilled) CheckForSplash();
  if (ride.trailEffectTriggered) TriggerTrailEffect();
  if (UseFullVisualization()) UpdateTireTrails(1);
}

// Bike and rider take no shadows from the sun's map; they darken as a whole when something hides the sun.
void BikeVisualization::CalculateShadowCoverage() {
  if (!initialized_) return;
  float before = shadowCoverage_;
  if (Weather::UseShadows()) {
    // The ray runs from the bike against the light's direction, towards the sun; a hit within
    // MaxShadowDistance counts as shade.
    bool shaded = Physics::Raycast(object().Position(), -Weather::SunlightDirection(),
                                   Weather::MaxShadowDistance, Weather::RaycastMask());
    // Fades at a steady rate both ways: going from 0 to 1 takes 1 / SHADOW_FADE_SPEED seconds.
    // With shadows turned off the value drops to 0 at once.
    shadowCoverage_ = MoveTowards(shadowCoverage_, shaded ? 1.0f : 0.0f, SHADOW_FADE_SPEED * Time::delta);
  } else {
    shadowCoverage_ = 0;
  }
  if (Approximately(before, shadowCoverage_)) return;
  for (const auto* renderers : {&Renderers(), &ragdollController_->Renderers()})
    for (const Ref<Renderer>& renderer : *renderers)
      if (renderer) renderer->OwnMaterial().Set("_UniformShadow", shadowCoverage_);
}

void BikeVisualization::TickSurfaceParticles() {
  if (!surfaceParticlesDriver_) return;
  constexpr float kSkims = 0.1f;  // metres; a wheel this near the ground still throws it up
  const UpdateData& ride = lastUpdateData_;
  // A wheel reported airborne at an altitude of 0.05 is passed on as grounded, one at 0.3 as
  // airborne. The emitters are turned to look back along the road.
  surfaceParticlesDriver_->Tick(
      {.material = currentSurfaceMaterial_,
       .shadowCoverage = shadowCoverage_,
       .emit = !ride.idle && !ride.isCrashed,
       .throttle = ride.throttleEngaged,
       .frontWheelAirborne = ride.frontWheelAirborne && ride.frontWheelAltitude > kSkims,
       .rearWheelAirborne = ride.rearWheelAirborne && ride.rearWheelAltitude > kSkims,
       .speed = ride.linearVelocity.Length(),
       .drift = ride.leanAmount,
       .emitterForward = Quat::Look(-lastRoadForward_)});
}

void BikeVisualization::CheckForSplash() {
  // The flag is set only when water is hit, so a dying bike is probed again on each call until
  // then, and splashes once.
  if (splashed_) return;
  RaycastHit hit;
  // The ray starts 10 above the bike and ends 1 below it, so it still finds a water surface that
  // the bike has sunk under. Road is in the mask too: if that is hit instead, there is no splash.
  if (!Physics::Raycast(object().Position() + Vec3{0, 10, 0}, {0, -1, 0}, 11,
                        Layers::Mask("RoadWorldSpace|SurfaceMaterialOverrides|Water"), &hit, true))
    return;
  auto* surface = hit.collider->object().Find<SurfaceMaterial>();
  if (!surface || surface->material != SurfaceMaterialType::Water) return;
  splashed_ = true;
  Object::Instantiate(waterSplashPrefab).SetPosition(hit.point);
}

// A new trail plays by itself.
void BikeVisualization::TriggerTrailEffect() {
  // The first trigger creates the effect below the rig; later ones replay that instance.
  if (particleTrailEffect_) {
    particleTrailEffect_->Play();
  } else if (!particleTrailObject_.empty()) {
    particleTrailEffect_ =
        Object::Instantiate(particleTrailObject_, &RigTransform()).Find<game::ParticleTrailEffect>();
  }
}

void BikeVisualization::UpdateTireTrails(float opacity) {
  if (!chassis_ || isCrashed_) return;
  const UpdateData& ride = lastUpdateData_;
  for (const Ref<TireTrail>& trail : tireTrails_)
    trail->UpdateTrail(ride.linearVelocity.Length(), ride.driftAmount, ride.scrubProgress, opacity, *chassis_,
                       currentSurfaceMaterial_);
}

}  // namespace game

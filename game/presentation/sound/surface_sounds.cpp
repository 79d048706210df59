/*
 * Turns the bike's latest snapshot into the levels of two looping sources, roll and scrub, at each
 * physics step. Initialize supplies the bike and the sources; until then, and for a bike without
 * full visualization, the steps do nothing. Simulate either lets the level die away, in the air or
 * after a crash, or finds the surface, gives a new one an idle or the quietest bus, advances the
 * bus fades and follows the speed. WriteSources then splits the level between the active bus's two
 * sources.
 */
#include "game/presentation/sound/surface_sounds.h"

#include <algorithm>

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "game/audio/audio_system.h"
#include "game/audio/one_shot_sound_player.h"

namespace game {

COMPONENT(SurfaceSounds);

namespace {

float Share(const Curve& curve, float at) { return Clamp01(curve.Evaluate(Clamp01(at))); }

void Write(AudioSource& source, const SurfaceSound::Loop& loop, float level, float pitch, float pan) {
  source.pitch = pitch;
  source.volume = level;
  if (level < SurfaceSounds::VOLUME_THRESHOLD) return source.Stop();
  source.pan = pan;
  // The same clip keeps running with just its level, pitch and pan changed, so it is not restarted
  // at every step.
  if (source.IsPlaying() && source.clip == loop.clip) return;
  source.clip = loop.clip;
  source.Play();
}

}  // namespace

void SurfaceSounds::SoundBus::Begin(State fade) {
  state = fade;
  fadeTimer = 0;
}

void SurfaceSounds::SoundBus::Update() {
  if (state == State::Playing) {
    volume = 1;
  } else if (state == State::FadeIn || state == State::FadeOut) {
    // The volume is taken before the timer moves: with a step of 0.04 a fade in gives 0, 0.4 and
    // 0.8, then 1 as Playing.
    float faded = Clamp01(fadeTimer / CROSSFADE_DURATION);
    volume = state == State::FadeIn ? faded : 1 - faded;
    fadeTimer += Time::fixedStep;
    if (fadeTimer >= CROSSFADE_DURATION) state = state == State::FadeIn ? State::Playing : State::Muted;
  } else {
    volume = 0;
    source_Roll->Stop();
    source_Scrub->Stop();
  }
}

void SurfaceSounds::Initialize(const AudibleBike& bikeVisualization) {
  bikeVisualization_ = bikeVisualization.UseFullVisualization() ? &bikeVisualization : nullptr;
  if (!bikeVisualization_) return;
  for (SoundBus& bus : output_) {
    if (bus.source_Roll) continue;
    bus.source_Roll = &AudioSystem::CreateSource(object(), mixerGroup, false, "SurfaceRoll");
    bus.source_Scrub = &AudioSystem::CreateSource(object(), mixerGroup, false, "SurfaceScrub");
    bus.source_Roll->loop = bus.source_Scrub->loop = true;
  }
  ticks_ = 0;
  systemState_ = {};
}

void SurfaceSounds::OnPhysicsStep() {
  constexpr int kSettlingSteps = 3;
  // The first three steps after Initialize are skipped. Equal speeds, as by default, keep it all
  // silent, since they leave no range to place a speed in.
  if (!bikeVisualization_ || ++ticks_ <= kSettlingSteps || minSpeed >= maxSpeed) return;
  Simulate(bikeVisualization_->LastUpdateData());
}

void SurfaceSounds::Simulate(const BikeSnapshot& ride) {
  constexpr float kSkims = 0.1f;  // metres; a wheel this near the ground is still heard
  float altitude = std::min(ride.frontWheelAltitude, ride.rearWheelAltitude);
  if (ride.isCrashed || (ride.frontWheelAirborne && ride.rearWheelAirborne && altitude > kSkims)) {
    // Kept until touchdown, because the altitude has fallen again by then: a jump that reached 2.5
    // metres still counts as high.
    highLanding_ |= altitude > HIGH_LANDING_MIN_ALTITUDE;
    return FadeOut();
  }
  landingTimer_ = std::max(landingTimer_ - Time::fixedStep, 0.0f);
  if (std::exchange(highLanding_, false)) landingTimer_ = LANDING_IMPACT_DURATION;
  if (ride.finishLineCrossed) finishTimer_ += Time::fixedStep;

  SurfaceSound* surface = SoundUnderBike();
  if (!surface) return FadeOut();
  if (surface != systemState_.sound.Get()) OnSurfaceChanged(*surface, ride.linearVelocity.Length());
  // Set after OnSurfaceChanged, which tells the first surface by the missing old sound, and before
  // FollowSpeed, which reads it.
  systemState_.sound = surface;
  for (SoundBus& bus : output_) bus.Update();

  // Each step covers 35% of the gap: from 0 towards 1 it gives 0.35, then about 0.58.
  systemState_.volume = Lerp(systemState_.volume, FollowSpeed(ride), VOLUME_DAMPING);
  WriteSources();
  cornerBoostableLastFrame_ = ride.cornerBoostable;
}

SurfaceSound* SurfaceSounds::SoundUnderBike() const {
  SurfaceMaterialType material = bikeVisualization_->CurrentSurfaceMaterial();
  for (const Ref<SurfaceSound>& surface : surfaces)
    if (surface && surface->surfaceType == material) return surface.Get();
  // Ground without a sound of its own keeps the last one going; null before the first.
  return systemState_.sound.Get();
}

void SurfaceSounds::OnSurfaceChanged(SurfaceSound& surface, float speed) {
  using enum SoundBus::State;
  auto idle = std::ranges::find_if(
      output_, [](const SoundBus& bus) { return bus.state == Undefined || bus.state == Muted; });
  // With all buses busy, the quietest is taken over. Its fade in begins last, as the loop below
  // may just have set it fading out.
  activeBus_ = idle != output_.end() ? idle : std::ranges::min_element(output_, {}, &SoundBus::volume);
  for (SoundBus& bus : output_)
    if (bus.state == Playing || bus.state == FadeIn) bus.Begin(SoundBus::State::FadeOut);
  activeBus_->Begin(FadeIn);

  if (!systemState_.sound || speed < IMPACT_MIN_SPEED) return;
  float pressure = Share(impactResponseCurve, InverseLerp(IMPACT_MIN_SPEED, IMPACT_MAX_SPEED, speed));
  OneShotSoundPlayer::Play(surface.impacts.GetImpact(pressure), 0);
}

// Sets the pitches, and tells how loud the tyres should be.
float SurfaceSounds::FollowSpeed(const BikeSnapshot& ride) {
  // Past the finish a range of 2 to 30 m/s shrinks to 0.6 to 9, so a slowing bike keeps its level
  // longer.
  float range = ride.finishLineCrossed ? FINISH_BRAKE_SPEED_FACTOR : 1;
  float speed = ride.linearVelocity.Length();
  if (ride.idle || speed <= minSpeed * range) return 0;
  float relative = InverseLerp(minSpeed * range, maxSpeed * range, speed);
  const SurfaceSound& sound = *systemState_.sound;
  systemState_.pitch_Roll = sound.roll.ConvertRelativeSpeedToPitch(relative);
  systemState_.pitch_Scrub =
      sound.scrub.ConvertRelativeSpeedToPitch(ride.finishLineCrossed ? (relative + 1) / 2 : relative);
  return Lerp(AudioSystem::GetAttenuation(attenuationLow), AudioSystem::GetAttenuation(attenuationHigh),
              Share(volumeCurve, relative));
}

void SurfaceSounds::FadeOut() {
  systemState_.volume *= 1 - VOLUME_DAMPING;
  if (systemState_.sound) WriteSources();
  for (SoundBus& bus : output_) bus.Update();
}

float SurfaceSounds::ScrubAmount() {
  constexpr float kFullDrift = 5;  // degrees
  if (!bikeVisualization_) return 0;
  const BikeSnapshot& ride = bikeVisualization_->LastUpdateData();
  if (ride.cornerBoostable != cornerBoostableLastFrame_) driftMissed_ = !ride.cornerBoostable;
  // A landing outranks the finish, and both outrank the drift. With 0.35 of the 0.7 seconds left,
  // the curve is read at 0.5.
  if (landingTimer_ > 0) return Share(landingScrubCurve, 1 - landingTimer_ / LANDING_IMPACT_DURATION);
  if (finishTimer_ > 0) return Share(finishBrakeScrubBlendCurve, finishTimer_ / FINISH_BRAKE_FADE_DURATION);
  return driftMissed_ ? 0 : std::clamp(ride.driftAmount / kFullDrift, -1.0f, 1.0f);
}

void SurfaceSounds::WriteSources() {
  if (!activeBus_) return;
  const SurfaceSound& sound = *systemState_.sound;
  float scrub = ScrubAmount();
  // Without a scrub clip the roll takes everything. Otherwise a blend of 0.25 on a level of 0.8
  // gives 0.6 to roll and 0.2 to scrub, before their own attenuation.
  float blend = sound.scrub.clip.empty() ? 0 : Share(scrubBlendCurve, std::abs(scrub));
  float level = systemState_.volume * activeBus_->volume;
  bool straight = std::abs(scrub) <= 0.05f || landingTimer_ > 0 || finishTimer_ > 0;
  float pan = straight ? 0 : STEREO_WIDTH * scrub;
  Write(*activeBus_->source_Roll, sound.roll,
        (1 - blend) * level * AudioSystem::GetAttenuation(sound.roll.attenuation), systemState_.pitch_Roll,
        pan);
  Write(*activeBus_->source_Scrub, sound.scrub,
        blend * level * AudioSystem::GetAttenuation(sound.scrub.attenuation), systemState_.pitch_Scrub, pan);
}

}  // namespace game

#pragma once

#include <array>

#include "engine/audio/audio_source.h"
#include "game/presentation/sound/audible_bike.h"
#include "game/presentation/sound/surface_sound.h"

namespace game {

// The tyres on the ground: rolling and scrubbing, blended by the drift and rising with the speed. Each new
// surface gets a bus of its own, so that it can fade in while the last one fades out.
class SurfaceSounds : public Component {
 public:
  static constexpr float VOLUME_DAMPING = 0.35f, VOLUME_THRESHOLD = 0.05f, STEREO_WIDTH = 0.2f;
  static constexpr size_t NUM_OUTPUT_BUSES = 3;
  static constexpr float IMPACT_MIN_SPEED = 5, IMPACT_MAX_SPEED = 24;  // m/s
  static constexpr float LANDING_IMPACT_DURATION = 0.7f;               // seconds
  static constexpr float HIGH_LANDING_MIN_ALTITUDE = 2;                // metres
  static constexpr float FINISH_BRAKE_FADE_DURATION = 0.2f, FINISH_BRAKE_SPEED_FACTOR = 0.3f;

  struct SoundBus {
    static constexpr float CROSSFADE_DURATION = 0.1f;  // seconds
    enum class State { Undefined, Muted, FadeIn, FadeOut, Playing };
    State state = State::Undefined;
    Ref<AudioSource> source_Roll, source_Scrub;
    float volume = 0, fadeTimer = 0;

    void Begin(State fade);
    void Update();
  };

  FIELDS(SurfaceSounds, mixerGroup, surfaces, minSpeed, maxSpeed, attenuationLow, attenuationHigh,
         volumeCurve, scrubBlendCurve, impactResponseCurve, landingScrubCurve, finishBrakeScrubBlendCurve)
  std::string mixerGroup;
  std::vector<Ref<SurfaceSound>> surfaces;
  float minSpeed = 0, maxSpeed = 0;               // m/s between which level and pitch rise
  float attenuationLow = 0, attenuationHigh = 0;  // decibels at those two
  Curve volumeCurve, scrubBlendCurve, impactResponseCurve, landingScrubCurve, finishBrakeScrubBlendCurve;

  void Initialize(const AudibleBike& bikeVisualization);  // which must live as long as this
  float ScrubAmount();                                    // -1..1, by the side of the slide
  const std::array<SoundBus, NUM_OUTPUT_BUSES>& Output() const { return output_; }

  void OnPhysicsStep() override;

 private:
  struct State {
    Ref<SurfaceSound> sound;
    float volume = 0;  // smoothed
    float pitch_Scrub = 1, pitch_Roll = 1;
  };

  void Simulate(const BikeSnapshot& ride);
  SurfaceSound* SoundUnderBike() const;
  void OnSurfaceChanged(SurfaceSound& surface, float speed);
  float FollowSpeed(const BikeSnapshot& ride);
  void FadeOut();
  void WriteSources();

  const AudibleBike* bikeVisualization_ = nullptr;  // null unless it is one that is heard
  std::array<SoundBus, NUM_OUTPUT_BUSES> output_;
  SoundBus* activeBus_ = nullptr;
  State systemState_;
  int ticks_ = 0;
  float landingTimer_ = 0, finishTimer_ = 0;  // seconds
  bool highLanding_ = false, driftMissed_ = false, cornerBoostableLastFrame_ = false;
};

}  // namespace game

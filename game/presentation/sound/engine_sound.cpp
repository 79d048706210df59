/*
 * Runs an engine's seven loops and picks the engine sound for a class. Initialize must come first,
 * since it fills the two slot arrays; Play then just sets the state, and OnPhysicsStep starts,
 * stops, pitches and levels the loops from the current revolutions and load. Stop hands over to a
 * routine that changes the mixer snapshot and silences the sources after its fade.
 */
#include "game/presentation/sound/engine_sound.h"

#include "engine/core/object.h"
#include "game/audio/audio_system.h"

namespace game {

COMPONENT(EngineSound);
COMPONENT(EngineSoundCollection);

void EngineSound::Initialize() {
  constexpr const char* kLabels[] = {"Idle", "Off Low", "On Low", "Off Mid", "On Mid", "Off High", "On High"};
  // In the order of SampleMatrix, as one slot number indexes samples, sources and labels alike.
  engineSampleMatrix_ = {&sample_idle,  &sample_offLow,  &sample_onLow, &sample_offMid,
                         &sample_onMid, &sample_offHigh, &sample_onHigh};
  for (size_t slot = 0; slot < kSlots; ++slot) {
    Ref<AudioSource>& source = audioSourceMatrix_[slot];
    if (!source) source = &AudioSystem::CreateSource(object(), mixerGroup, false, kLabels[slot]);
    source->clip = engineSampleMatrix_[slot]->clip;
    AudioClip::Prepare(source->clip);
  }
  for (const auto* sound : {&oneShot_ignition, &oneShot_gearUp, &oneShot_gearNeutral, &oneShot_backfire})
    if (*sound) (*sound)->Prepare();
}

void EngineSound::Play() {
  // A lesson puts a crashed bike back on the road, maybe while its engine is still dying away.
  StopRoutines();
  // The finish-line snapshot is undone just if a stop was asked for and it is still current;
  // another snapshot stays.
  if (stopRequested_ && AudioSystem::CurrentMixerSnapshot() == MixerSnapshots::SNAPSHOT_FINISHLINE)
    AudioSystem::TransitionToMixerSnapshot(MixerSnapshots::SNAPSHOT_DEFAULT, 0.3f);
  isPlaying_ = true;
  stopRequested_ = false;
}

void EngineSound::Stop(float predelay) {
  // A second Stop does nothing until Play clears the flag.
  if (!std::exchange(stopRequested_, true)) task_Stop(predelay);
}

Routine EngineSound::task_Stop(float predelay) {
  constexpr float kFade = 1;  // seconds; the snapshot does the fading
  if (predelay > 0.01f) co_await Seconds(predelay);
  AudioSystem::TransitionToMixerSnapshot(MixerSnapshots::SNAPSHOT_FINISHLINE, kFade);
  // isPlaying_ stays true through the fade, so OnPhysicsStep keeps the loops running until they
  // are cut.
  co_await Seconds(kFade + 0.05f);
  for (const Ref<AudioSource>& source : audioSourceMatrix_)
    if (source) source->Stop();
  isPlaying_ = false;
}

bool EngineSound::Audible(const EngineSample& sample) const {
  // Both ends are excluded, so at exactly minRpm or maxRpm the loop is silent.
  return static_cast<float>(sample.minRpm) < rpm_ && rpm_ < static_cast<float>(sample.maxRpm);
}

float EngineSound::CalculatePitch(const EngineSample& sample) const {
  // At 6000 revolutions a sample recorded at 4000 plays at 1.5.
  return sample.sampleRpm <= 0 ? 1 : std::max(rpm_ / static_cast<float>(sample.sampleRpm), 0.01f);
}

float EngineSound::CalculateVolume(const EngineSample& sample) const {
  float place = InverseLerp(static_cast<float>(sample.minRpm), static_cast<float>(sample.maxRpm), rpm_);
  return Clamp01(sample.attenuationCurve.Evaluate(place));
}

float EngineSound::Weight(size_t slot) const {
  if (slot == Idle) return 1;
  // A load of 0.7 gives the On loops 0.7 and the Off loops 0.3, so a pair sums to 1.
  return slot == OnLow || slot == OnMid || slot == OnHigh ? load_ : 1 - load_;
}

void EngineSound::OnPhysicsStep() {
  if (!isPlaying_ || !audioSourceMatrix_[Idle]) return;
  for (size_t slot = 0; slot < kSlots; ++slot) {
    const EngineSample& sample = *engineSampleMatrix_[slot];
    AudioSource& source = *audioSourceMatrix_[slot];
    source.loop = Audible(sample);
    if (!source.loop) {
      source.Stop();
      continue;
    }
    if (!source.IsPlaying()) source.Play();
    source.pitch = CalculatePitch(sample);
    source.volume = Weight(slot) * CalculateVolume(sample) * AudioSystem::GetAttenuation(sample.attenuation);
  }
}

void EngineSoundCollection::OnCreated() {
  for (const SoundSetting& setting : sounds)
    if (setting.sound) setting.sound->object().SetActive(false);
}

EngineSound* EngineSoundCollection::GetEngineSound(BikeData::EngineClass engineClass) const {
  auto setting = std::ranges::find(sounds, engineClass, &SoundSetting::engineClass);
  if (setting == sounds.end() || !setting->sound) return nullptr;
  setting->sound->object().SetActive(true);
  return setting->sound.Get();
}

}  // namespace game

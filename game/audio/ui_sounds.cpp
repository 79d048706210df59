/*
 * Plays interface sounds on a fixed set of channels, where a sound of higher priority may push out
 * a lower one. Calls by enum start at once, while calls with a delay wait in queue_ for
 * OnLateFrame. That step first frees the channels that have finished, then settles the sounds
 * wanted only if they weren't played this frame, and last starts the delayed ones. OnStarted has
 * to make the hashes and channels before anything can sound.
 */
#include "game/audio/ui_sounds.h"

#include <algorithm>
#include <utility>

#include "engine/audio/audio_source.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/ui/selectable.h"
#include "game/audio/audio_system.h"

namespace game {

COMPONENT(UISounds);

void UISounds::OnCreated() {
  // Only the first instance listens to the buttons, or one click would sound twice.
  if (instance_) return;
  instance_ = this;
  // Every button clicks, unless it brings its own sound.
  Button::anyClicked.Add(*this, [](Button& button) {
    if (button.sound == "none") return;
    AudioEnum sound = AudioEnum::MenuClick;
    if (!button.sound.empty() && !SetFromText(TypeOf<AudioEnum>(), &sound, button.sound))
      Log::Error("UISounds", "There is no sound \"" + button.sound + "\".");
    Play(sound);
  });
}

void UISounds::OnStarted() {
  for (Sound& entry : sounds) entry.hash = AudioSystem::GetSoundHash(entry.id);
  for (int i = 0; i < CHANNEL_COUNT; ++i) {
    AudioSource& source =
        AudioSystem::CreateSource(object(), mixerGroup, true, "Channel" + std::to_string(i));
    source.ignoreEffects = true;
    channels_.push_back({&source});
  }
}

void UISounds::Play(AudioEnum sound, bool loop) {
  if (!instance_) return;
  // Noted even if no channel is free, so PlayUnlessPlayed goes by what was asked for, not by what
  // was heard.
  instance_->played_.push_back(sound);
  for (Sound& entry : instance_->sounds)
    if (entry.enumIndex == sound) instance_->Start(entry, loop);
}

void UISounds::Play(std::string_view id, float predelay) { Play(AudioSystem::GetSoundHash(id), predelay); }

void UISounds::Play(int hash, float predelay) {
  if (instance_) instance_->queue_.push_back({hash, predelay});
}

void UISounds::Play(int hash) {
  // A hash of 0 counts as no sound.
  if (!instance_ || hash == 0) return;
  for (Sound& entry : instance_->sounds)
    if (entry.hash == hash) instance_->Start(entry, false);
}

void UISounds::PlayUnlessPlayed(AudioEnum sound) {
  // Decided in OnLateFrame, so it doesn't matter whether the other call comes earlier or later in
  // the frame.
  if (instance_) instance_->unlessPlayed_.push_back(sound);
}

int UISounds::FindChannel(int priority) const {
  int lowest = -1;
  for (int i = 0; i < int(channels_.size()); ++i) {
    const Channel& channel = channels_[size_t(i)];
    if (!channel.isPlaying) return i;
    // Only a strictly lower priority gives way. With channels busy at 3, 1 and 2, a sound of
    // priority 2 takes the second, and one of priority 1 is dropped.
    if (channel.priority < priority && (lowest < 0 || channel.priority < channels_[size_t(lowest)].priority))
      lowest = i;
  }
  return lowest;
}

void UISounds::Start(Sound& sound, bool loop) {
  int index = FindChannel(sound.priority);
  if (index < 0 || !channels_[size_t(index)].source) return;
  Channel& channel = channels_[size_t(index)];
  channel.source->clip = sound.clip;
  channel.source->volume = AudioSystem::GetAttenuation(sound.attenuation);
  channel.source->loop = loop;
  channel.source->Play();
  channel.isPlaying = true;
  channel.priority = sound.priority;
  // Stays set after the sound has ended, so ChannelOf has to check that the channel still plays
  // this clip.
  sound.channel = index;
}

void UISounds::OnLateFrame() {
  for (Channel& channel : channels_)
    if (channel.isPlaying && !channel.source->IsPlaying()) channel.isPlaying = false;
  // Play adds to played_, so a sound asked for twice this way starts once.
  for (AudioEnum sound : std::exchange(unlessPlayed_, {}))
    if (std::ranges::find(played_, sound) == played_.end()) Play(sound);
  played_.clear();
  // Runs backwards, so that erasing an entry doesn't move those still to be visited.
  for (size_t i = queue_.size(); i-- > 0;) {
    queue_[i].timer += Time::delta;
    // The timer has to pass the delay: with 0.1 and frames of 0.04 seconds it reads 0.04, 0.08,
    // 0.12, and the sound starts in the third.
    if (queue_[i].predelay >= queue_[i].timer) continue;
    Play(queue_[i].hash);
    queue_.erase(queue_.begin() + ptrdiff_t(i));
  }
}

// Null when the sound is over, also when another one has its channel by now.
UISounds::Channel* UISounds::ChannelOf(const Sound& sound) {
  if (sound.channel < 0) return nullptr;
  Channel& channel = channels_[size_t(sound.channel)];
  return channel.isPlaying && channel.source->clip == sound.clip ? &channel : nullptr;
}

void UISounds::Silence(Sound& sound, Channel& channel) {
  channel.source->Stop();
  channel.isPlaying = false;
  sound.channel = -1;
}

void UISounds::Stop(AudioEnum sound) {
  if (!instance_) return;
  for (Sound& entry : instance_->sounds) {
    if (entry.enumIndex != sound) continue;
    Channel* channel = instance_->ChannelOf(entry);
    if (!channel) return;
    instance_->Silence(entry, *channel);
  }
}

void UISounds::StopLooping(AudioEnum sound, bool stopPlaying) {
  if (!instance_) return;
  for (Sound& entry : instance_->sounds) {
    if (entry.enumIndex != sound) continue;
    Channel* channel = instance_->ChannelOf(entry);
    if (!channel) return;
    // Without stopPlaying the clip runs on to its end and then frees its channel. A sound that
    // wasn't looping is left alone either way.
    if (std::exchange(channel->source->loop, false) && stopPlaying) instance_->Silence(entry, *channel);
  }
}

}  // namespace game

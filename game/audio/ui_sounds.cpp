#include "game/audio/ui_sounds.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/audio_source.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/ui/selectable.h"

namespace game {

COMPONENT(UISounds);

void UISounds::OnCreated() {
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

void UISounds::OnDestroyed() {
  if (instance_ == this) instance_ = nullptr;
}

void UISounds::OnStarted() {
  for (int i = 0; i < CHANNEL_COUNT; ++i) {
    AudioSource& source = Object::Make("Channel" + std::to_string(i), &object()).Add<AudioSource>();
    source.group = group;
    source.ignoreEffects = true;
    channels_.push_back({&source});
  }
}

void UISounds::Play(AudioEnum sound, bool loop) {
  if (!instance_) return;
  for (Sound& entry : instance_->sounds)
    if (entry.enumIndex == sound) instance_->Start(entry, loop);
}

void UISounds::Play(std::string_view id, float predelay) {
  if (instance_ && !id.empty()) instance_->queue_.push_back({std::string(id), predelay});
}

int UISounds::FindChannel(int priority) const {
  int lowest = -1;
  for (int i = 0; i < int(channels_.size()); ++i) {
    const Channel& channel = channels_[size_t(i)];
    if (!channel.isPlaying) return i;
    if (channel.priority < priority && (lowest < 0 || channel.priority < channels_[size_t(lowest)].priority))
      lowest = i;
  }
  return lowest;
}

void UISounds::Start(Sound& sound, bool loop) {
  int index = FindChannel(sound.priority);
  if (index < 0 || !channels_[size_t(index)].source) return;
  Channel& channel = channels_[size_t(index)];
  if (channel.source->IsPlaying()) channel.source->Stop();
  channel.source->clip = sound.clip;
  channel.source->volume = std::pow(10.0f, sound.attenuation / 20);
  channel.source->loop = loop;
  channel.source->Play();
  channel.isPlaying = true;
  channel.priority = sound.priority;
  sound.channel = index;
}

void UISounds::OnLateFrame() {
  for (Channel& channel : channels_)
    if (channel.isPlaying && !channel.source->IsPlaying()) channel.isPlaying = false;
  for (size_t i = queue_.size(); i-- > 0;) {
    queue_[i].timer += Time::delta;
    if (queue_[i].predelay >= queue_[i].timer) continue;
    std::string id = std::move(queue_[i].id);
    queue_.erase(queue_.begin() + ptrdiff_t(i));
    for (Sound& entry : sounds)
      if (entry.id == id) Start(entry, false);
  }
}

void UISounds::Stop(AudioEnum sound) {
  if (!instance_) return;
  for (Sound& entry : instance_->sounds) {
    if (entry.enumIndex != sound) continue;
    if (entry.channel < 0 || !instance_->channels_[size_t(entry.channel)].isPlaying) return;
    Channel& channel = instance_->channels_[size_t(entry.channel)];
    channel.source->Stop();
    channel.isPlaying = false;
    entry.channel = -1;
  }
}

void UISounds::StopLooping(AudioEnum sound, bool stopPlaying) {
  if (stopPlaying) return Stop(sound);
  if (!instance_) return;
  for (Sound& entry : instance_->sounds) {
    if (entry.enumIndex != sound) continue;
    if (entry.channel < 0 || !instance_->channels_[size_t(entry.channel)].isPlaying) return;
    instance_->channels_[size_t(entry.channel)].source->loop = false;
  }
}

}  // namespace game

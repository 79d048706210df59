/*
 * Works out how loud and how clear each group of sounds is, from one shared MixerState that is
 * loaded from XML on first use. A snapshot holds levels per group; TransitionTo notes where every
 * group stands, and Advance moves them from there to the new snapshot. GroupGain then adds up all
 * decibels that apply to a group and turns them into a linear factor. Without a mixer file there
 * are no groups, and sounds play with plain defaults.
 */
#include "engine/audio/mixer.h"

#include <cmath>
#include <map>
#include <pugixml.hpp>

#include "engine/audio/audio_device.h"
#include "engine/audio/mixer_state.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"

namespace engine {

namespace {
MixerState& Stored() {
  // Never deleted, so it can still be used while other statics are being destroyed at exit.
  static auto* state = new MixerState;
  return *state;
}
}  // namespace

MixerState& MixerState::Get() {
  if (!Stored().loaded) Stored().Load();
  return Stored();
}

void MixerState::Reset() { Stored() = {}; }

void MixerState::Load() {
  // Set before reading, so that a missing or broken file isn't tried again at each call.
  loaded = true;
  std::optional<std::string> text = Resources::ReadText("audio/mixer.xml");
  pugi::xml_document document;
  if (!text || !document.load_buffer(text->data(), text->size())) return;
  pugi::xml_node root = document.child("mixer");
  for (pugi::xml_node node : root.children("parameter"))
    parameters[node.attribute("name").value()] = node.attribute("value").as_float();
  for (pugi::xml_node node : root.children("group"))
    groups[node.attribute("name").value()] = {.parameter = node.attribute("volume").value(),
                                              .trim = node.attribute("trim").as_float()};
  for (pugi::xml_node node : root.children("snapshot")) {
    Snapshot& snapshot = snapshots[node.attribute("name").value()];
    for (pugi::xml_node level : node.children("level"))
      snapshot[level.attribute("group").value()] = {level.attribute("volume").as_float(0),
                                                    level.attribute("clarity").as_float(1)};
  }
  master = root.attribute("master").as_float();
  current = root.attribute("start").as_string("Normal");
  // blendTime is still 0 here, so the groups take the levels of the starting snapshot at once.
  Advance(0);
}

// Half a second into a blend of 2 seconds, blended is 0.25, and a group going from -20 to 0
// decibels stands at -15. A group that the snapshot doesn't name goes to 0 decibels and full
// clarity.
void MixerState::Advance(float seconds) {
  blended = blendTime > 0 ? std::min(1.0f, blended + seconds / blendTime) : 1;
  const Snapshot& target = snapshots[current];
  for (auto& [name, group] : groups) {
    auto wanted = target.find(name);
    Level level = wanted == target.end() ? Level{} : wanted->second;
    group.now.volume = std::lerp(group.from.volume, level.volume, blended);
    group.now.clarity = std::lerp(group.from.clarity, level.clarity, blended);
  }
}

void AudioMixer::TransitionTo(std::string_view snapshot, float seconds) {
  MixerState& state = MixerState::Get();
  if (!state.snapshots.empty() && !state.snapshots.contains(snapshot))
    return Log::Warning("Audio", "the mixer has no snapshot '" + std::string(snapshot) + "'");
  // Starting from the present levels lets a new transition interrupt a running one without a jump.
  for (auto& [name, group] : state.groups) group.from = group.now;
  state.current = snapshot;
  state.blendTime = seconds;
  state.blended = 0;
  state.Advance(0);
}

const std::string& AudioMixer::CurrentSnapshot() { return MixerState::Get().current; }

void AudioMixer::SetParameter(std::string_view name, float value) {
  MixerState& state = MixerState::Get();
  auto found = state.parameters.find(name);
  if (found == state.parameters.end()) {
    if (!state.parameters.empty())
      Log::Warning("Audio", "the mixer has no parameter '" + std::string(name) + "'");
    return;
  }
  // Only a real change raises the flag, and the |= keeps one that is already raised.
  state.reverbChanged |= found->second != value && name.starts_with("Reverb");
  found->second = value;
}

float AudioMixer::GetParameter(std::string_view name) {
  MixerState& state = MixerState::Get();
  auto found = state.parameters.find(name);
  return found == state.parameters.end() ? 0 : found->second;
}

// Decibels add where gains would multiply: master -3, trim -3, snapshot 0 and parameter -14 make
// -20, a gain of 0.1. An unknown group gets the master alone.
float AudioMixer::GroupGain(std::string_view group) {
  MixerState& state = MixerState::Get();
  auto found = state.groups.find(group);
  float decibels = state.master;
  if (found != state.groups.end())
    decibels += found->second.trim + found->second.now.volume + GetParameter(found->second.parameter);
  // From -79.5 decibels down it is exactly 0, not merely a very small gain.
  return decibels <= -79.5f ? 0 : std::pow(10.0f, decibels / 20);
}

float AudioMixer::GroupClarity(std::string_view group) {
  MixerState& state = MixerState::Get();
  auto found = state.groups.find(group);
  return found == state.groups.end() ? 1 : found->second.now.clarity;
}

void AudioMixer::Suspend(bool suspended) { AudioDevice::Get().Suspend(suspended); }

}  // namespace engine

/*
 * Turns the states of a graph into values on an object, one step for each Advance. There every
 * layer moves its playing states on in time, collects the events they pass in `due`, drops what is
 * wholly covered and takes transitions. Apply then samples the clips, sums them by weight for each
 * channel, lays the layers in order over the original values and writes the result. Clips are
 * bound when first visited, so almost any visit can lengthen `channels`, and the arrays that run
 * beside it must be grown before they are indexed.
 */
#include "engine/animation/animation_player.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"

namespace engine {

namespace {

using Graph = AnimatorGraph;

Vec4 Plus(Vec4 a, Vec4 b, float weight) {
  return {a.x + b.x * weight, a.y + b.y * weight, a.z + b.z * weight, a.w + b.w * weight};
}
Vec4 Mix(Vec4 a, Vec4 b, float t) {
  return {a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t, a.z + (b.z - a.z) * t, a.w + (b.w - a.w) * t};
}
Quat AsQuat(Vec4 v) { return {v.x, v.y, v.z, v.w}; }
Vec4 AsVec4(Quat q) { return {q.x, q.y, q.z, q.w}; }
float Dot(Vec4 a, Vec4 b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

Vec4 Sample(const AnimationTrack& track, float time) {
  if (track.kind == AnimationTrack::Kind::Number) return {track.curve.Evaluate(time)};
  if (track.times.empty()) return {};
  if (time <= track.times.front()) return track.values.front();
  if (time >= track.times.back()) return track.values.back();
  // The checks above keep `next` between 1 and the last key. With keys at 0, 0.5 and 1, time 0.6
  // gives next = 2 and t = 0.1 / 0.5 = 0.2.
  size_t next = static_cast<size_t>(std::upper_bound(track.times.begin(), track.times.end(), time) -
                                    track.times.begin());
  float from = track.times[next - 1], to = track.times[next];
  float t = to > from ? (time - from) / (to - from) : 0;
  if (track.kind == AnimationTrack::Kind::Rotation)
    return AsVec4(Nlerp(AsQuat(track.values[next - 1]), AsQuat(track.values[next]), t));
  return Mix(track.values[next - 1], track.values[next], t);
}

}  // namespace

AnimationPlayer::AnimationPlayer(Object& object, std::shared_ptr<const Graph> shared)
    : root(object), graph(std::move(shared)) {
  Reset();
}

// The clips bound so far and their channels stay, and with them the original values; only the way
// from blend points to clips is looked up anew.
void AnimationPlayer::Replace(AnimationClips::Set clips) {
  replacements = std::move(clips);
  clipsOf.clear();
  settled = false;
}

// The clips of a state and how much each counts.
template <class Visit>
void AnimationPlayer::VisitClips(const Graph::State& state, Visit visit) {
  if (state.clips.empty()) return;
  auto show = [&](size_t index, float weight) {
    // A clip without weight is not even looked up, so it is bound only when it first counts.
    if (weight <= 0) return;
    if (const BoundClip* clip = Clip(state.clips[index])) visit(*clip, weight);
  };
  if (state.blendParameter < 0 || state.clips.size() == 1) return show(0, 1);
  float at = parameters[static_cast<size_t>(state.blendParameter)];
  // The points must stand in rising order of `at`. With points at 0, 1 and 3 and the parameter at
  // 1.5, next is 2 and the share 0.5 / 2 = 0.25: the middle clip counts 0.75, the last 0.25.
  // Outside the points the nearest clip counts alone.
  size_t next = 0;
  while (next < state.clips.size() && state.clips[next].at < at) ++next;
  if (next == 0) return show(0, 1);
  if (next == state.clips.size()) return show(next - 1, 1);
  float share = InverseLerp(state.clips[next - 1].at, state.clips[next].at, at);
  show(next - 1, 1 - share);
  show(next, share);
}

// The parameters come first, because Enter writes into them. Each layer starts in its state 0, so
// it must have one. Channels are kept, with the original values they hold.
void AnimationPlayer::Reset() {
  parameters.clear();
  for (const Graph::Parameter& parameter : graph->parameters) parameters.push_back(parameter.value);
  layers.clear();
  for (const Graph::Layer& layer : graph->layers) {
    layers.push_back({layer.weight, {Playing{}}});
    Enter(layer.states[0], true);
  }
  settled = false;
}

// Keeps the parameter that a state names in `sets` at 1 while the layer is in that state, and at 0
// once it leaves; a negative index means none.
void AnimationPlayer::Enter(const Graph::State& state, bool entering) {
  if (state.sets >= 0) parameters[static_cast<size_t>(state.sets)] = entering ? 1.0f : 0.0f;
}

int AnimationPlayer::Bind(const AnimationTrack& track) {
  // Clips that move the same thing must share a channel, or their values could not be blended and
  // the last one written would win.
  for (size_t i = 0; i < channels.size(); ++i)
    if (channels[i].path == track.path && channels[i].property == track.property &&
        (track.kind == AnimationTrack::Kind::Number ||
         static_cast<int>(channels[i].kind) == static_cast<int>(track.kind)))
      return static_cast<int>(i);
  AnimationChannel channel;
  channel.path = track.path;
  channel.property = track.property;
  Object* object = root.Child(track.path);
  // A bare name may also lie deeper in the tree; a path with a slash must fit as it stands.
  if (!object && track.path.find('/') == std::string::npos) object = root.Descendant(track.path);
  if (!object) return -1;
  channel.object = object;
  if (track.kind != AnimationTrack::Kind::Number) {
    // The numbers of the two enums must agree for whole positions, rotations and scales.
    channel.kind = static_cast<AnimationChannel::Kind>(track.kind);
  } else if (!channel.Bind(track.property)) {
    Log::Error("Animator", "'" + object->Path() + "' has no property '" + track.property + "' to animate");
    return -1;
  }
  // Has to be read before the first write to this channel: Apply starts from it in each frame and
  // returns to it when no clip moves the channel.
  channel.original = channel.Read();
  channels.push_back(std::move(channel));
  return static_cast<int>(channels.size()) - 1;
}

const AnimationPlayer::BoundClip* AnimationPlayer::Clip(const Graph::BlendPoint& point) {
  auto found = clipsOf.find(&point);
  // A clip that was not found is kept as null, so it is not searched for again in every frame
  // until Replace empties the map. The keys are addresses inside the graph, which this player
  // keeps alive.
  if (found != clipsOf.end()) return found->second;
  std::shared_ptr<const AnimationClip> clip = AnimationClips::Find(replacements, point.clip);
  if (!clip) clip = AnimationClips::Find(graph->clips, point.clip);
  const BoundClip* result = nullptr;
  for (const auto& known : bound)
    if (known->clip == clip) result = known.get();
  if (clip && !result) {
    auto next = std::make_unique<BoundClip>(BoundClip{clip, {}});
    for (const AnimationTrack& track : clip->tracks) next->channels.push_back(Bind(track));
    result = next.get();
    bound.push_back(std::move(next));
  }
  clipsOf[&point] = result;
  return result;
}

// The mean of the clips by weight: 1 second at 0.75 and 2 seconds at 0.25 make 1.25. All clips of
// a blend thus share one time counted in plays and end together.
float AnimationPlayer::Length(const Graph::State& state) {
  float length = 0;
  VisitClips(state, [&](const BoundClip& clip, float weight) { length += clip.clip->length * weight; });
  return length;
}

bool AnimationPlayer::Holds(const Graph::Condition& condition) const {
  float value = parameters[static_cast<size_t>(condition.parameter)];
  switch (condition.test) {
    case Graph::Condition::Test::On:
      return value != 0;
    case Graph::Condition::Test::Off:
      return value == 0;
    case Graph::Condition::Test::Greater:
      return value > condition.value;
    case Graph::Condition::Test::Less:
      return value < condition.value;
    case Graph::Condition::Test::Equal:
      return value == condition.value;
    case Graph::Condition::Test::NotEqual:
      return value != condition.value;
  }
  return false;
}

bool AnimationPlayer::UsesTrigger(const Graph::Transition& transition) const {
  return std::any_of(transition.conditions.begin(), transition.conditions.end(),
                     [&](const Graph::Condition& condition) {
                       return graph->parameters[static_cast<size_t>(condition.parameter)].kind ==
                              Graph::Parameter::Kind::Trigger;
                     });
}

void AnimationPlayer::Go(LayerState& layer, const Graph::Layer& definition, int to, float fade, float time) {
  // Leaving comes before entering, so that a parameter set by both states, or by a state that
  // starts again, ends at 1.
  Enter(definition.states[static_cast<size_t>(layer.playing.back().state)], false);
  if (fade <= 0) layer.playing.clear();
  // Without a fade the new state stands alone with its full share. With one it starts at 0, and
  // the older states play on beneath it.
  layer.playing.push_back({to, time, fade <= 0 ? 1.0f : 0.0f, fade});
  Enter(definition.states[static_cast<size_t>(to)], true);
  settled = false;  // also when a state begins anew that has ended
}

void AnimationPlayer::TakeTransitions(LayerState& layer, const Graph::Layer& definition) {
  // The limit also ends a ring of states whose conditions all hold, which would otherwise never
  // stop. The references are taken anew in each round, since Go changes the list.
  for (int hops = 0; hops < 8; ++hops) {  // several at once when they need no time
    const Playing& playing = layer.playing.back();
    const Graph::State& state = definition.states[static_cast<size_t>(playing.state)];
    const Graph::Transition* taken = nullptr;
    for (const Graph::Transition& transition : state.transitions) {
      bool toItself = transition.to == playing.state;
      // With neither a trigger nor a time to wait for, such a transition would start the state
      // again in every frame while its conditions hold.
      if (toItself && !UsesTrigger(transition) && transition.after < 0) continue;
      if (transition.after >= 0 && playing.time < transition.after) continue;
      if (!std::all_of(transition.conditions.begin(), transition.conditions.end(),
                       [&](const Graph::Condition& condition) { return Holds(condition); }))
        continue;
      // The first that fits wins, so the order in the graph is their priority.
      taken = &transition;
      break;
    }
    if (!taken) return;
    // A trigger serves one transition: it is off again before the next hop and before the layers
    // that follow are asked.
    for (const Graph::Condition& condition : taken->conditions)
      if (graph->parameters[static_cast<size_t>(condition.parameter)].kind == Graph::Parameter::Kind::Trigger)
        parameters[static_cast<size_t>(condition.parameter)] = 0;
    Go(layer, definition, taken->to, taken->duration, 0);
  }
}

void AnimationPlayer::CollectEvents(const AnimationClip& clip, float from, float to) {
  if (clip.events.empty() || clip.length <= 0) return;
  // From 0.9 to 1.3 plays of a looping clip of 2 seconds is 1.8 to 2.6. An event at 0.5 falls at
  // 0.5 in round 0, too early, and at 2.5 in the next, which is due.
  float begin = from * clip.length, end = to * clip.length;
  float round = clip.loops ? std::floor(from) * clip.length : 0;
  for (; round <= end; round += clip.length) {
    for (const AnimationEvent& event : clip.events) {
      float at = round + event.time;
      // The span leaves out its beginning, so that an event on the border of two frames comes
      // once. One at the very start would be missed without this.
      bool first = from == 0 && at == 0;
      if ((at > begin || first) && at <= end) due.push_back({event.name, event.value});
    }
    if (!clip.loops) break;
  }
}

void AnimationPlayer::Advance(float dt) {
  // Taken as settled until something below still moves; Go clears it too.
  settled = true;
  sums.assign(channels.size(), {});
  for (size_t i = 0; i < layers.size(); ++i) {
    LayerState& layer = layers[i];
    const Graph::Layer& definition = graph->layers[i];
    for (Playing& playing : layer.playing) {
      const Graph::State& state = definition.states[static_cast<size_t>(playing.state)];
      float before = playing.time;
      // Such a state moves only when its parameter does, so it does not keep the player awake.
      if (state.timeParameter >= 0) {
        playing.time = parameters[static_cast<size_t>(state.timeParameter)];
      } else {
        float rate = state.speed;
        if (state.speedParameter >= 0) rate *= parameters[static_cast<size_t>(state.speedParameter)];
        float length = Length(state);
        // Time counts in plays: 0.5 seconds of a state of 2 seconds adds 0.25. A state without
        // length has played once after a single step, so transitions that wait for its end can go
        // on.
        playing.time += length > 0 ? dt * rate / length : 1;
        bool loops = false;
        VisitClips(state, [&](const BoundClip& clip, float) { loops |= clip.clip->loops; });
        if (loops || playing.time < 1) settled = false;
      }
      // Only the newest state gives events, and of its clips only the heaviest, so that blended
      // clips with the same events do not give them twice.
      if (&playing == &layer.playing.back()) {
        const AnimationClip* heaviest = nullptr;
        float most = 0;
        VisitClips(state, [&](const BoundClip& clip, float weight) {
          if (weight > most) {
            most = weight;
            heaviest = clip.clip.get();
          }
        });
        if (heaviest) CollectEvents(*heaviest, before, playing.time);
      }
      if (playing.share < 1) {
        // A step of 0.1 seconds in a fade of 0.4 adds 0.25, whatever the speed of the state.
        playing.share = playing.fade > 0 ? std::min(1.0f, playing.share + dt / playing.fade) : 1;
        settled = false;
      }
    }
    // A newest state with its full share covers all older ones.
    while (layer.playing.size() > 1 && layer.playing.back().share >= 1)
      layer.playing.erase(layer.playing.begin());
    // Comes after the loop over `playing`, which this can lengthen or clear.
    TakeTransitions(layer, definition);
  }
  Apply();
}

void AnimationPlayer::Apply() {
  result.clear();
  // Each frame starts from the original values, not from those last written, or additive layers
  // would pile up.
  for (const AnimationChannel& channel : channels) result.push_back(channel.original);
  touched.assign(channels.size(), false);
  for (size_t i = 0; i < layers.size(); ++i) {
    const Graph::Layer& definition = graph->layers[i];
    if (layers[i].weight <= 0) continue;
    sums.assign(channels.size(), {});
    float covered = 1;
    // From the newest to the oldest, each takes its share of what is still uncovered, and the
    // oldest takes the rest. Shares of 1, 0.5 and 0.25 from old to new give weights of 0.375,
    // 0.375 and 0.25.
    for (size_t at = layers[i].playing.size(); at-- > 0;) {
      const Playing& playing = layers[i].playing[at];
      float weight = covered * (at == 0 ? 1 : playing.share);
      covered -= weight;
      if (weight <= 0) continue;
      VisitClips(definition.states[static_cast<size_t>(playing.state)],
                 [&](const BoundClip& clip, float share) {
                   AddClip(clip, playing.time, weight * share, definition);
                 });
    }
    // Clips bound just now brought new channels.
    while (result.size() < channels.size()) result.push_back(channels[result.size()].original);
    touched.resize(channels.size(), false);
    Blend(definition, layers[i].weight);
  }
  driven.resize(channels.size(), false);
  for (size_t i = 0; i < channels.size(); ++i) {
    // What a clip has let go of returns to its original value once.
    if ((touched[i] || driven[i]) && channels[i].object) channels[i].Write(result[i]);
    driven[i] = touched[i];
  }
}

void AnimationPlayer::AddClip(const BoundClip& bound, float played, float weight, const Graph::Layer& layer) {
  const AnimationClip& clip = *bound.clip;
  // A looping clip after 2.25 plays is a quarter through; one that does not loop stays at its end.
  float time = clip.loops ? (played - std::floor(played)) * clip.length : Clamp01(played) * clip.length;
  // Visiting this clip may have bound it just now and added channels since the sums were laid out.
  if (sums.size() < channels.size()) sums.resize(channels.size());
  for (size_t i = 0; i < clip.tracks.size(); ++i) {
    if (bound.channels[i] < 0) continue;
    auto index = static_cast<size_t>(bound.channels[i]);
    const AnimationChannel& channel = channels[index];
    if (!layer.under.empty() && !channel.path.starts_with(layer.under)) continue;
    Vec4 value = Sample(clip.tracks[i], time);
    if (layer.additive) {
      // An additive layer adds only how far the clip has moved from its own beginning.
      Vec4 rest = Sample(clip.tracks[i], 0);
      value = channel.IsRotation() ? AsVec4(AsQuat(rest).Inverse() * AsQuat(value)) : Plus(value, rest, -1);
    }
    Sum& sum = sums[index];
    // A quaternion and its negative are the same rotation, but added up they would cancel out.
    bool turned = channel.IsRotation() && Dot(sum.value, value) < 0;
    sum.value = Plus(sum.value, value, turned ? -weight : weight);
    sum.weight += weight;
  }
}

void AnimationPlayer::Blend(const Graph::Layer& layer, float layerWeight) {
  for (size_t i = 0; i < sums.size(); ++i) {
    if (sums[i].weight <= 0) continue;
    touched[i] = true;
    // The weight is below 1 when only some of the clips have this track. A value of 10 at 0.25
    // sums to 2.5, is divided back to 10, and then moves the result a quarter of the way.
    float weight = layerWeight * std::min(sums[i].weight, 1.0f);
    Vec4 value = Plus({}, sums[i].value, 1 / sums[i].weight);
    if (channels[i].IsRotation()) {
      Quat turn = AsQuat(value).Normalized(), now = AsQuat(result[i]);
      result[i] = AsVec4(layer.additive ? now * Nlerp({}, turn, weight) : Nlerp(now, turn, weight));
    } else {
      result[i] = layer.additive ? Plus(result[i], value, weight) : Mix(result[i], value, weight);
    }
  }
}

}  // namespace engine

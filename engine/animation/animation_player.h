#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/animation/animation_channel.h"
#include "engine/animation/animator_graph.h"

namespace engine {

// Plays one animator's graph on one object: walks its states, blends their clips layer by layer, and writes
// the result. Inside the room only.
struct AnimationPlayer {
  using Graph = AnimatorGraph;

  // States that fade into each other: each covers what stands before it by `share`.
  struct Playing {
    int state = 0;
    float time = 0;  // 1 = played once
    float share = 1;
    float fade = 0;  // seconds until the share is 1
  };
  struct LayerState {
    float weight = 1;
    std::vector<Playing> playing;
  };
  struct BoundClip {
    std::shared_ptr<const AnimationClip> clip;
    std::vector<int> channels;  // one a track, -1 when its object or field is missing
  };
  struct Sum {
    Vec4 value;
    float weight = 0;
  };
  struct Due {
    std::string name, value;
  };

  AnimationPlayer(Object& object, std::shared_ptr<const Graph> shared);
  void Replace(AnimationClips::Set clips);  // they play wherever they have the name of one of the graph's
  void Reset();
  void Enter(const Graph::State& state, bool entering);
  int Bind(const AnimationTrack& track);
  const BoundClip* Clip(const Graph::BlendPoint& point);
  float Length(const Graph::State& state);
  bool Holds(const Graph::Condition& condition) const;
  bool UsesTrigger(const Graph::Transition& transition) const;
  void Go(LayerState& layer, const Graph::Layer& definition, int to, float fade, float time);
  void TakeTransitions(LayerState& layer, const Graph::Layer& definition);
  void CollectEvents(const AnimationClip& clip, float from, float to);
  void Advance(float dt);
  void Apply();
  void AddClip(const BoundClip& bound, float played, float weight, const Graph::Layer& layer);
  void Blend(const Graph::Layer& layer, float layerWeight);
  // The clips of a state and how much each counts.
  template <class Visit>
  void VisitClips(const Graph::State& state, Visit visit);

  Object& root;
  std::shared_ptr<const Graph> graph;
  std::vector<float> parameters;
  std::vector<LayerState> layers;
  std::vector<AnimationChannel> channels;
  std::vector<std::unique_ptr<BoundClip>> bound;
  std::unordered_map<const Graph::BlendPoint*, const BoundClip*> clipsOf;
  std::vector<Vec4> result;
  std::vector<bool> touched, driven;  // by a clip in this frame, in the last one
  std::vector<Sum> sums;
  std::vector<Due> due;  // events whose time has come
  AnimationClips::Set replacements;
  bool settled = false;  // nothing moves until something is set
};

}  // namespace engine

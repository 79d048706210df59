/*
 * Lets other code steer an animation player by the names of parameters, layers and states, and
 * moves all enabled animators on in each frame. Every call goes through Ready, which makes the
 * player when it is first needed; without one, setters do nothing and getters give an empty
 * answer. A change of a value wakes a settled player, and until then Advance returns at once.
 * Events travel from the player to the listeners after the pose is written.
 */
#include "engine/animation/animator.h"

#include <algorithm>

#include "engine/animation/animation_player.h"
#include "engine/core/engine.h"
#include "engine/core/object.h"

namespace engine {

COMPONENT(Animator);

namespace {

using Graph = AnimatorGraph;

std::vector<Animator*>& Active() {
  static std::vector<Animator*> animators;
  return animators;
}

}  // namespace

Animator::Animator() = default;
Animator::~Animator() = default;

// A graph that could not be loaded is tried again at the next call. Once there is a player, a
// change of `graph` has no effect.
bool Animator::Ready() const {
  if (player_) return true;
  if (graph.empty()) return false;
  std::shared_ptr<const Graph> shared = Graph::Load(graph);
  if (shared) player_ = std::make_unique<AnimationPlayer>(object(), std::move(shared));
  return player_ != nullptr;
}

void Animator::OnCreated() { Ready(); }
void Animator::OnEnabled() { Active().push_back(this); }
void Animator::OnDisabled() { std::erase(Active(), this); }

void Animator::Set(std::string_view parameter, float value) {
  if (!Ready()) return;
  int index = player_->graph->FindParameter(parameter);
  if (index < 0) return;
  float& place = player_->parameters[static_cast<size_t>(index)];
  // Setting the same value again does not wake the player. A used trigger is back at 0, so setting
  // it to 1 counts as a change.
  if (place != value) player_->settled = false;
  place = value;
}

float Animator::GetFloat(std::string_view parameter) const {
  int index = Ready() ? player_->graph->FindParameter(parameter) : -1;
  return index < 0 ? 0 : player_->parameters[static_cast<size_t>(index)];
}

bool Animator::HasParameter(std::string_view parameter) const {
  return Ready() && player_->graph->FindParameter(parameter) >= 0;
}

int Animator::FindLayer(std::string_view layer) const {
  return Ready() ? player_->graph->FindLayer(layer) : -1;
}

void Animator::SetLayerWeight(int layer, float weight) {
  if (!Ready() || layer < 0 || layer >= static_cast<int>(player_->layers.size())) return;
  float& place = player_->layers[static_cast<size_t>(layer)].weight;
  if (place != weight) player_->settled = false;
  place = weight;
}

float Animator::LayerWeight(int layer) const {
  if (!Ready() || layer < 0 || layer >= static_cast<int>(player_->layers.size())) return 0;
  return player_->layers[static_cast<size_t>(layer)].weight;
}

Animator::StateInfo Animator::CurrentState(int layer) const {
  if (!Ready() || layer < 0 || layer >= static_cast<int>(player_->layers.size())) return {};
  const Graph::Layer& definition = player_->graph->layers[static_cast<size_t>(layer)];
  const std::vector<AnimationPlayer::Playing>& playing = player_->layers[static_cast<size_t>(layer)].playing;
  // The oldest state still playing counts as the current one and the newest as the next; any
  // between them are not reported.
  const Graph::State& state = definition.states[static_cast<size_t>(playing.front().state)];
  StateInfo info{state.name, "", playing.front().time, player_->Length(state), playing.size() > 1};
  if (info.inTransition) info.next = definition.states[static_cast<size_t>(playing.back().state)].name;
  return info;
}

bool Animator::HasState(std::string_view state, int layer) const {
  return Ready() && layer >= 0 && layer < static_cast<int>(player_->layers.size()) &&
         Graph::FindState(player_->graph->layers[static_cast<size_t>(layer)], state) >= 0;
}

void Animator::Play(std::string_view state, int layer, float normalizedTime) {
  if (!HasState(state, layer)) return;
  const Graph::Layer& definition = player_->graph->layers[static_cast<size_t>(layer)];
  player_->Go(player_->layers[static_cast<size_t>(layer)], definition, Graph::FindState(definition, state), 0,
              normalizedTime);
}

void Animator::Rebind() {
  if (!Ready()) return;
  // Reset leaves the channels alone, so their original values are put back here.
  for (AnimationChannel& channel : player_->channels)
    if (channel.object) channel.Write(channel.original);
  player_->Reset();
}

void Animator::SetReplacementClips(std::string_view path) {
  if (!Ready()) return;
  player_->Replace(path.empty() ? AnimationClips::Set{} : AnimationClips::Load(path));
}

void Animator::Advance(float seconds) {
  if (!Ready() || player_->settled) return;
  // The speed therefore scales fades as well as clips.
  player_->Advance(seconds * speed);
  // Listeners may destroy this animator, so they get their news last.
  std::vector<AnimationPlayer::Due> due = std::exchange(player_->due, {});
  std::vector<AnimationListener*> listeners;
  if (!due.empty()) listeners = object().FindAll<AnimationListener>();
  // The Ref is asked before each call, so once a listener has destroyed this animator, the events
  // that remain are dropped.
  Ref<Animator> self = this;
  for (const AnimationPlayer::Due& event : due)
    for (AnimationListener* listener : listeners)
      if (self) listener->OnAnimationEvent(event.name, event.value);
}

namespace {

class AnimationSystem : public System {
 public:
  void OnAnimate() override {
    // A copy, because listeners called on the way may enable or disable animators and so change
    // the list. Those destroyed or switched off meanwhile are passed over.
    std::vector<Ref<Animator>> animators(Active().begin(), Active().end());
    for (const Ref<Animator>& animator : animators)
      if (animator && animator->IsActive())
        animator->Advance(animator->unscaled ? Time::unscaledDelta : Time::delta);
  }
};

}  // namespace

SYSTEM(20, AnimationSystem);

}  // namespace engine

#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animator_graph.h"
#include "engine/core/component.h"

namespace engine {

// Components beside an animator that want to hear of the events in its clips.
class AnimationListener {
 public:
  virtual ~AnimationListener() = default;
  virtual void OnAnimationEvent(std::string_view name, std::string_view value) = 0;
};

// Moves the objects below its own by the states and clips of a graph file: skeletons and interface alike.
// Properties that no active clip touches keep the value they had when the animator first saw them.
class Animator : public Component {
 public:
  FIELDS(Animator, graph, speed, unscaled)
  std::string graph;  // "animators/popup"
  float speed = 1;
  bool unscaled = false;  // runs on while the game is paused

  void SetFloat(std::string_view parameter, float value) { Set(parameter, value); }
  void SetInt(std::string_view parameter, int value) { Set(parameter, static_cast<float>(value)); }
  void SetBool(std::string_view parameter, bool value) { Set(parameter, value ? 1.0f : 0.0f); }
  // Stays set until a transition uses it up.
  void SetTrigger(std::string_view parameter) { Set(parameter, 1); }
  void ResetTrigger(std::string_view parameter) { Set(parameter, 0); }
  float GetFloat(std::string_view parameter) const;
  int GetInt(std::string_view parameter) const { return static_cast<int>(GetFloat(parameter)); }
  bool GetBool(std::string_view parameter) const { return GetFloat(parameter) != 0; }
  bool HasParameter(std::string_view parameter) const;

  int FindLayer(std::string_view layer) const;  // -1 when there is none
  void SetLayerWeight(int layer, float weight);
  float LayerWeight(int layer) const;

  struct StateInfo {
    std::string_view name;     // of the state that is being left, during a transition
    std::string_view next;     // "" outside transitions
    float normalizedTime = 0;  // 1 = played once; goes on growing
    float length = 0;          // seconds
    bool inTransition = false;
  };
  StateInfo CurrentState(int layer = 0) const;
  bool HasState(std::string_view state, int layer = 0) const;
  void Play(std::string_view state, int layer = 0, float normalizedTime = 0);

  // Back to the first states, defaults of the parameters, and the properties as they were.
  void Rebind();
  // Plays clips of the same names from another file (female riders) where it has them.
  void SetReplacementClips(std::string_view path);
  // Evaluates at once, `seconds` further; otherwise it happens once a frame.
  void Advance(float seconds);

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  Animator();
  ~Animator() override;

 private:
  void Set(std::string_view parameter, float value);
  bool Ready() const;

  mutable std::unique_ptr<struct AnimationPlayer> player_;
};

}  // namespace engine

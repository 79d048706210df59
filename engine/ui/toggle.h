#pragma once

#include "engine/ui/selectable.h"

namespace engine {

class Toggle;

// Toggles of which one is on, like tabs.
class ToggleGroup : public UiPart {
 public:
  FIELDS(ToggleGroup, allowSwitchOff)
  bool allowSwitchOff = false;  // touching the one that is on switches it off

  Toggle* Chosen() const;
  const std::vector<Ref<Toggle>>& Members() const { return members_; }

 private:
  friend class Toggle;
  std::vector<Ref<Toggle>> members_;
};

// A switch. `mark` is shown while it is on.
class Toggle : public Selectable, public PointerClickHandler {
 public:
  FIELDS_OF(Toggle, Selectable, on, mark, offMark, group, change)
  bool on = false;  // change it with Set
  Ref<Object> mark, offMark;
  Ref<ToggleGroup> group;  // by default the one on the parent object
  std::string change;      // action of a component above, after a finger changed it

  Event<bool> changed;

  void OnEnabled() override;
  void OnPointerClick(PointerEvent& event) override;
  void Set(bool newOn);
  void SetSilently(bool newOn);

 protected:
  // Lets it look as `on` says; `moving` when a finger or Set has changed it.
  virtual void ShowState(bool moving);

 private:
  void Apply(bool newOn, bool tell);
};

}  // namespace engine

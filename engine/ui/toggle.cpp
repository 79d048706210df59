/*
 * Keeps a toggle, its marks and its group in step. A click goes through Set to Apply, which stores
 * and shows the state, switches off the others of the group and only then fires `changed`.
 * SetSilently takes the same path without the event.
 */
#include "engine/ui/toggle.h"

namespace engine {

COMPONENT(ToggleGroup);
COMPONENT(Toggle);

Toggle* ToggleGroup::Chosen() const {
  for (const Ref<Toggle>& member : members_)
    if (member && member->on) return member.Get();
  return nullptr;
}

void Toggle::OnEnabled() {
  if (!group && object().Parent()) group = object().Parent()->Find<ToggleGroup>();
  if (group) {
    std::erase_if(group->members_, [this](const Ref<Toggle>& one) { return !one || one == this; });
    group->members_.emplace_back(this);
  }
  Apply(on, false);
}

void Toggle::Set(bool newOn) {
  if (newOn != on) Apply(newOn, true);
}

void Toggle::SetSilently(bool newOn) { Apply(newOn, false); }

void Toggle::ShowState(bool) {
  if (mark) mark->SetActive(on);
  if (offMark) offMark->SetActive(!on);
}

void Toggle::Apply(bool newOn, bool tell) {
  on = newOn;
  ShowState(tell);
  if (on && group) {
    // A copy, because listeners of `changed` may enable toggles and so alter the group's list.
    std::vector<Ref<Toggle>> others = group->members_;
    for (const Ref<Toggle>& other : others)
      if (other && !(other == this) && other->on) other->Apply(false, tell);
  }
  if (tell) changed(on);
}

void Toggle::OnPointerClick(PointerEvent&) {
  if (!IsInteractable()) return;
  if (on && group && !group->allowSwitchOff) return;
  // Listeners may also destroy this toggle, so it is looked at again before `change` runs.
  Ref<Toggle> self(this);
  Set(!on);
  if (self && !change.empty()) ActionTarget::CallFrom(object(), change);
}

}  // namespace engine

#pragma once

#include <functional>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "game/data/goals/event_data.h"

namespace game {

// A rule of a consent form, with a box to tick where it asks for one.
class EventDynamicRuleItem : public engine::Component {
 public:
  FIELDS(EventDynamicRuleItem, title, label, toggle)
  Ref<Text> title, label;
  Ref<Toggle> toggle;

  void SetContent(const ZarPolicyResponse& rule, std::function<void()> onToggle);
  bool IsChecked() const { return toggle->on; }
};

// The rules that the login service has for an event. Nobody can join before
// they are there and the mandatory ones are ticked; when they don't come, they
// can be asked for again.
class EventDynamicRulesBlock : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(EventDynamicRulesBlock, rulePrototype, rulesContainer, failure)
  ACTIONS(OnClick_Retry)
  Ref<Object> rulePrototype, rulesContainer;
  Ref<Object> failure;  // with the button that tries again

  using Allow = std::function<void(bool)>;  // the button that joins
  void Initialize(const Terms* terms, Allow toggleJoin);
  void OnClick_Retry() { task_Load(); }

 private:
  engine::Routine task_Load();
  void ShowRules(const std::vector<ZarPolicyResponse>& rules);
  void Judge();

  Terms terms_;
  Allow toggleJoin_;
  std::vector<Ref<EventDynamicRuleItem>> mandatory_;
};

}  // namespace game

/*
 * Loads the consent rules of an event, lists them and tells the owner through toggleJoin_ whether
 * joining is allowed. Loading forbids it first; each tick then leads to Judge, which looks at the
 * mandatory boxes afresh. Initialize must come before a retry, which reuses the terms and the
 * callback kept there.
 */
#include "game/events/timed/page/event_dynamic_rules_block.h"

#include <algorithm>

#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/text_util.h"
#include "game/services/event_service.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(EventDynamicRuleItem);
COMPONENT(EventDynamicRulesBlock);

void EventDynamicRuleItem::SetContent(const ZarPolicyResponse& rule, std::function<void()> onToggle) {
  title->text = rule.policies.empty() ? "" : rule.policies.front().title;
  title->object().SetActive(!title->text.empty());
  // A negative alpha marks a label without a colour of its own.
  Color words = label->color.a < 0 ? UIBank::FindColor("TEXT_WHITE") : label->color;
  label->text = TextUtil::ColorBBCodeLinks(rule.text, words, UIBank::FindColor("COLOR_HTML_LINK"), true);
  toggle->object().SetActive(rule.checkBox);
  // Set silently so that filling in the box doesn't count as a tick by the player; ShowRules
  // judges once itself when the rows are complete.
  toggle->SetSilently(rule.prechecked);
  toggle->changed.Add(*this, [onToggle](bool) { onToggle(); });
}

void EventDynamicRulesBlock::Initialize(const Terms* terms, Allow toggleJoin) {
  // Without terms there is nothing to agree to: joining is allowed at once and nothing is loaded.
  if (!terms) return toggleJoin(true);
  terms_ = *terms;
  toggleJoin_ = std::move(toggleJoin);
  task_Load();
}

Routine EventDynamicRulesBlock::task_Load() {
  toggleJoin_(false);
  failure->SetActive(false);
  rulesContainer->SetActive(false);
  std::vector<ZarPolicyResponse> rules;
  bool arrived = false;
  // Writes to the routine's locals, which live on while it waits. A null answer means failure,
  // whereas an empty list is a valid answer.
  auto take = [&rules, &arrived](const EventService::Rules* answer) {
    arrived = answer != nullptr;
    if (answer) rules = *answer;
  };
  {
    BusyScope busy;
    co_await EventService::Async_GetDynamicRules(*this, terms_, take);
  }
  failure->SetActive(!arrived);
  if (arrived) ShowRules(rules);
}

void EventDynamicRulesBlock::ShowRules(const std::vector<ZarPolicyResponse>& rules) {
  rulesContainer->DestroyChildren();
  mandatory_.clear();
  for (const ZarPolicyResponse& rule : rules) {
    auto& item = AddRow<EventDynamicRuleItem>(*rulePrototype, *rulesContainer);
    item.SetContent(rule, [this] { Judge(); });
    // A mandatory rule without a box is left out, since nobody could tick it and joining would
    // stay barred.
    if (rule.mandatory && rule.checkBox) mandatory_.emplace_back(item);
  }
  rulesContainer->SetActive(true);
  // Needed even before the first tick: boxes may be ticked in advance, and with no mandatory ones
  // the answer is yes.
  Judge();
}

void EventDynamicRulesBlock::Judge() {
  toggleJoin_(std::ranges::all_of(mandatory_, [](const auto& rule) { return rule->IsChecked(); }));
}

}  // namespace game

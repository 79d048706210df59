/*
 * Fills the step texts from the first info page of the event's look, then shows the page. Only the
 * wording of the first step is chosen here, by the bike rule.
 */
#include "game/events/hosted/custom_event_info_popup.h"

#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(CustomEventInfoPopup);

namespace {

// The first step depends on the bikes that are ridden.
const char* FirstStep(const CustomEventDataWrapper& event) {
  if (event.IsTierEvent()) return "QUICK_EVENT_HELP_INFO_CONTENT_1_C";
  return event.IsFixedBikeEvent() ? "QUICK_EVENT_HELP_INFO_CONTENT_1_B" : "QUICK_EVENT_HELP_INFO_CONTENT_1_A";
}

}  // namespace

void CustomEventInfoPopup::Show(const CustomEventDataWrapper& event) {
  const auto& look = event->uiDefinition;
  // Without a look or any info pages the count is 0 and all steps are hidden. With 3 items and 5
  // text fields, the last 2 are switched off; items beyond the fields are dropped.
  const size_t count = look && !look->infoPages.empty() ? look->infoPages[0].items.size() : 0;
  for (size_t i = 0; i < steps.size(); ++i) {
    steps[i]->object().SetActive(i < count);
    if (i >= count) continue;
    const std::string text =
        i == 0 ? LocalizationHelper::Find(FirstStep(event)) : look->infoPages[0].items[i].LocalizedContent();
    steps[i]->text = TextUtil::ColorAccentTags(text, UIBank::FindColor("HIGHLIGHT_YELLOW"));
  }
  Page::Show();
}

}  // namespace game

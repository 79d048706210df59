/*
 * Shows ticket fragments as a text and a filling image, and explains them in a tooltip.
 * EventCollectContent decides whether the fragments are shown at all, then hands on to
 * EventTicketFragmentWidget, which writes through ShowTicketFragments. Where the caller gives no
 * event, it is looked up by the record's id.
 */
#include "game/events/timed/prizes/event_tickets.h"

#include "game/audio/ui_sounds.h"
#include "game/data/goals/event_rules.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/services/event_service.h"
#include "game/ui/popups/tooltip.h"

namespace game {

COMPONENT(EventTicketFragmentWidget);
COMPONENT(EventCollectContent);
COMPONENT(EventTicketTooltip);

void ShowTicketFragments(Text& progress, Image& fill, const PlayerEventData& record,
                         const Parameters& rules) {
  constexpr int kUsual = 5;
  // A rule of 0 or less falls back to 5, which also keeps the division below from a zero divisor.
  const int perTicket = rules.fragmentsPerTicket > 0 ? rules.fragmentsPerTicket : kUsual;
  progress.text = std::to_string(record.ticketFragments) + "/" + std::to_string(perTicket);
  // The casts matter: 3 of 5 gives 0.6, where whole numbers would give 0.
  fill.fillAmount = float(record.ticketFragments) / float(perTicket);
}

void EventTicketFragmentWidget::SetTicketProgress(const PlayerEventData& record, const EventData* eventData) {
  if (!eventData) eventData = EventService::FindEventById(record.id);
  if (eventData) ShowTicketFragments(*ticketProgress, *ticketFillImage, record, RulesOf(*eventData));
}

void EventCollectContent::Initialize(const PlayerEventData& record, const EventData* eventData) {
  if (!eventData) eventData = EventService::FindEventById(record.id);
  // An event that can't be found leaves the header and this object as they were.
  if (!eventData) return;
  const bool collects = !InfiniteEventTickets(*eventData, record) && eventData->EventSupportsPVPFragments();
  header->SetActive(collects);
  object().SetActive(collects);
  if (collects) eventTicketFragmentWidget->SetTicketProgress(record, eventData);
}

void EventTicketTooltip::OnClick() {
  const std::string text = TextUtil::ColorAccentTags(LocalizationHelper::Find(localizationText), accentColor);
  UISounds::Play(AudioEnum::TooltipOpen);
  TooltipManager::Show("", text);
}

}  // namespace game

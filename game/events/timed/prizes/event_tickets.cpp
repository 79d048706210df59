#include "game/events/timed/prizes/event_tickets.h"

#include "game/audio/ui_sounds.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/services/event_service.h"
#include "game/ui/popups/tooltip.h"

namespace game {

COMPONENT(EventTicketFragmentWidget);
COMPONENT(EventCollectContent);
COMPONENT(EventTicketTooltip);

void EventTicketFragmentWidget::SetTicketProgress(const PlayerEventData& record, const EventData* eventData) {
  if (!eventData) eventData = EventService::FindEventById(record.id);
  const int perTicket = eventData && eventData->parameters ? eventData->parameters->fragmentsPerTicket : 0;
  ticketProgress->text = std::to_string(record.ticketFragments) + "/" + std::to_string(perTicket);
  ticketFillImage->fillAmount = perTicket > 0 ? float(record.ticketFragments) / float(perTicket) : 0;
}

void EventCollectContent::Initialize(const PlayerEventData& record, const EventData* eventData) {
  if (!eventData) eventData = EventService::FindEventById(record.id);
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

/*
 * Fills the summary of a hosted event: track, bike or tier, prize, time left and host. SetDetails
 * leaves the bike to ShowBike, which shows either one fixed bike or just a tier.
 */
#include "game/events/hosted/event_details_view.h"

#include "game/data/bikes/bike_data.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/custom_events_service.h"

namespace game {

COMPONENT(EventDetailsView);

void EventDetailsView::SetDetails(const CustomEventDataWrapper& event) {
  track->SetContent(event->phase.track);
  ShowBike(event);
  prizeText->text = std::to_string(event->prizeValue);
  timer->CountDown(event->endTime);
  // Layouts without a host text end here, so whatever every layout needs must come before this
  // line.
  if (!hostText) return;
  const bool own = CustomEventsService::IsHost(*event);
  const std::string host = own ? LocalizationHelper::Find("TEAM_COOP_YOU") : event.HostName();
  hostText->object().SetActive(!host.empty());  // empty when the host has deleted his account
  hostText->text = LocalizationHelper::Format("CUSTOM_EVENTS_HOSTED_BY", {host});
}

void EventDetailsView::ShowBike(const CustomEventDataWrapper& event) {
  const BikeData* bike = event->phase.fixedBike ? BikeData::Find(event->phase.fixedBike->id) : nullptr;
  // A fixed bike brings its own tier. With none set, or an id that BikeData doesn't find, the
  // phase's tier counts and the picture is hidden.
  const int bikeTier = bike ? bike->tier : event->phase.bikeTier;
  tier->Initialize(bikeTier);
  bikeImage->object().SetActive(bike != nullptr);
  if (bike) bikeImage->sprite = bike->BikeImage();
  bikeText->text = bike ? bike->LocalizedModelName()
                        : LocalizationHelper::Find("TECH_TREE_TIER_" + std::to_string(bikeTier));
  if (kindText) kindText->text = event.LocalizedType();
}

}  // namespace game

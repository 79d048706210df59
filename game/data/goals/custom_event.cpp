/*
 * Works out the bike kind and the state of a player-hosted event and presents it as an ordinary
 * EventData. Apart from the test for emptiness, the wrapper must hold an event, as its data is
 * used unchecked.
 */
#include "game/data/goals/custom_event.h"

#include "engine/text/unicode.h"
#include "game/data/data_context.h"
#include "game/data/look_up.h"

namespace game {

std::string CustomEventDataWrapper::CustomEventType() const {
  const EventPhase& phase = data_->phase;
  // A tier takes precedence: a phase with both a tier and a fixed bike counts as "BikeTier".
  if (phase.bikeTier != 0) return "BikeTier";
  if (!phase.fixedBike) return "";
  return phase.fixedBike->ownershipRequired ? "OwnedBike" : "FixedBike";
}

std::string CustomEventDataWrapper::LocalizedType() const {
  const std::string type = CustomEventType();
  return type.empty() ? "" : Localize("CUSTOM_EVENTS_BIKE_TYPE_" + engine::ToUpperCase(type));
}

bool CustomEventDataWrapper::IsOnGoing() const { return DataContext::Current().Now() < data_->endTime; }

bool CustomEventDataWrapper::IsOnCooldown() const {
  // With an end at 1000 and 300 seconds of cool-down, this holds from 1000 to 1299; prizes open at
  // 1300.
  return !IsOnGoing() && DataContext::Current().Now() < GetCooldownTime();
}

EventData CustomEventDataWrapper::GetEvent() const {
  EventData event;
  event.id = data_->id;
  event.type = "map";
  event.IsCustomEvent = event.autoJoin = true;
  event.startTime = data_->phase.startTime;
  event.endTime = data_->phase.endTime;
  // The phase is copied, so the change to its cool-down leaves the shared event untouched.
  event.phases = {data_->phase};
  event.phases[0].cooldownTime = data_->cooldownTime;  // in seconds: see EventData::IsOnCooldownTime
  event.parameters = data_->parameters;
  event.uiDefinition = data_->uiDefinition;
  event.rewardTrack = data_->rewardTrack;
  return event;
}

}  // namespace game

/*
 * Answers questions about an event from the data it carries: which phase runs, whether one is
 * over, what a ticket costs, what a place earns and which texts and colours to show. Phases are
 * looked up in the event's own list, and the pointers handed out lead into it, so they hold only
 * until that list changes. Optional parts such as the parameters may be absent, and the checks on
 * them then answer false or 0. Time comes from the current DataContext, except for the age of the
 * reward tiers.
 */
#include "game/data/goals/event_data.h"

#include <chrono>

#include "game/data/find.h"
#include "game/data/goals/event_rules.h"
#include "game/data/look_up.h"
#include "game/data/text.h"

namespace game {

namespace {
int64_t Now() { return DataContext::Current().Now(); }
}  // namespace

bool EventPhase::HasStarted() const { return startTime < Now(); }
bool EventPhase::HasEnded() const { return endTime < Now(); }
// ResultsFinal counts the phase's cool-down in minutes: an end of 1000 with a cool-down of 5 gives
// 1300, so this turns true at 1301.
bool EventPhase::CooldDownOver() const { return Now() > ResultsFinal(*this); }

std::string EventPhase::ToString() const {
  return "Phase " + OrNull(id) + ": " + std::to_string(startTime) + " to " + std::to_string(endTime) +
         ", track " + OrNull(track) + ", opponents " + std::to_string(opponentCount) + ", fixed bike " +
         (fixedBike ? OrNull(fixedBike->id) : "none") + ", flags " +
         (flagOverrides.empty() ? "none" : Join(flagOverrides, " "));
}

bool Parameters::CanBuyTicketWith(std::string_view currencyType) const {
  return !freeEntry && ticketPrice.Contains(currencyType);
}

// The -1 keeps a currency that is not taken apart from a price of 0. With free entry it is the
// answer for every currency.
int Parameters::GetTicketPrice(std::string_view currencyType) const {
  return CanBuyTicketWith(currencyType) ? ticketPrice.Get(currencyType) : -1;
}

using Look = EventUIDefinitionData;

std::string Look::LocalizedName() const { return Localize(common.eventName); }
std::string Look::LocalizedPointsCaption() const {
  return LocalizeOr(common.pointsCaption, "#EVENT_POINTS#");
}
std::string Look::LocalizedRaceButtonCaption() const {
  return LocalizeOr(common.raceButtonCaption, "#RACE_BUTTON#");
}
std::string Look::LocalizedPhaseDurationCaption() const {
  return LocalizeOr(common.phaseDurationCaption, "#PHASE_DURATION#");
}
engine::Color Look::EventIconColor() const {
  return common.eventIconColor.empty() ? engine::Color{1, 0, 1, 1} : BankColor(common.eventIconColor);
}
std::string Look::EventIconColorString() const {
  return common.eventIconColor.empty() ? "HIGHLIGHT_YELLOW" : common.eventIconColor;
}
std::string Look::EventRewardPointIcon() const { return BankSprite(common.rewardPointIconId); }
std::string Look::InfoPageUIData::LocalizedHeader() const { return LocalizeOr(pageHeader, ""); }
std::string Look::InfoPageItemUIData::LocalizedHeader() const { return LocalizeOr(headerText, ""); }
std::string Look::InfoPageItemUIData::LocalizedContent() const { return LocalizeOr(contentText, ""); }

bool EventData::UseEventLeaderboard() const {
  return parameters && (parameters->useFixedGhostPercentiles || parameters->starBasedLeaderboard ||
                        parameters->rewardsPerPosition);
}

// A list of nothing but zeros counts like an empty one.
bool EventData::EventSupportsPVPFragments() const {
  return parameters && std::ranges::any_of(parameters->pvpFragments, [](int count) { return count > 0; });
}

int EventData::GetRewardPoints(int position) const {
  const int* points = parameters ? ElementAt(parameters->eventRewardPoints, position) : nullptr;
  return points ? *points : 0;
}

const EventPhase* EventData::FindPhase(std::string_view phaseId) const { return FindById(phases, phaseId); }

// The end is exclusive, so at the second where one phase ends and the next begins, the next one is
// found.
const EventPhase* EventData::CurrentPhase(int64_t now) const {
  for (const EventPhase& phase : phases)
    if (phase.startTime <= now && now < phase.endTime) return &phase;
  return nullptr;
}

const EventPhase* EventData::CurrentPhase() const { return CurrentPhase(Now()); }

// Between two phases, or before the first, this too gives the last one in the list.
const EventPhase* EventData::CurrentOrLastPhase() const {
  const EventPhase* current = CurrentPhase();
  return current ? current : LastEventPhase();
}

int EventData::FindPhaseIndex(std::string_view phaseId) const {
  const EventPhase* phase = FindPhase(phaseId);
  // The subtraction yields an index only because FindPhase returns a pointer into phases itself,
  // not to a copy.
  return phase ? static_cast<int>(phase - phases.data()) : -1;
}

bool EventData::HasEnded() const { return endTime < Now(); }

bool EventData::IsOnCooldownTime() const {
  // HasCoolDownTime also makes sure that there is a last phase to dereference, so it has to stay
  // in front.
  return HasCoolDownTime() && endTime > Now() - LastEventPhase()->cooldownTime;
}

bool EventData::RewardTiersRefreshNeeded() const {
  using std::chrono::system_clock;
  const EventPhase* phase = CurrentOrLastPhase();
  if (phase && rewardTiers && rewardTiers->phaseId != phase->id) return true;  // those of another track
  // The update is stamped by the device's clock, so the age is taken from that clock and not from
  // Now(). The stamp starts at 0, which makes a refresh due at once; after an update it is due
  // again from the 301st second.
  return system_clock::to_time_t(system_clock::now()) - rewardTiersUpdated > REWARD_TIER_REFRESH_TIME;
}

std::string EventData::ToString() const {
  std::string text = "Event " + OrNull(id) + ", type " + OrNull(type) + ", campaign " + OrNull(campaignKey) +
                     "\nPhases:" + (phases.empty() ? " none" : "");
  for (const EventPhase& phase : phases) text += "\n  " + phase.ToString();
  text += "\nTerms of service: " + (terms ? OrNull(terms->termsOfService) : "none");
  text += "\nReward tiers: " + (rewardTiers ? rewardTiers->ToString() : "none") + "\nTickets: ";
  if (!parameters) return text + "none";
  return text + std::to_string(parameters->weeklyTickets) + " a week, " +
         std::to_string(parameters->fragmentsPerTicket) + " fragments each";
}

}  // namespace game

template const engine::Type& engine::TypeOf<game::EventData>();

#include <algorithm>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/growth.h"
#include "server/access/sessions.h"
#include "server/events/contest_of_phase.h"
#include "server/events/event_calendar.h"
#include "server/events/leftovers.h"
#include "server/events/listed_events.h"
#include "server/events/prizes.h"
#include "server/published/published.h"
#include "server/races/announced_race.h"
#include "server/races/perks.h"
#include "server/rewards/reward_book.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

// The events that the calendar holds: who is in, and what a race there costs.
namespace server {

namespace {

using game::EventData;
using game::EventPhase;
using game::PlayerEventData;

struct EventNews {
  FIELDS(EventNews, tidied, ranked, promoSeen, settled, consents)
  Bookmark tidied, ranked;
  std::string promoSeen;             // the event whose promotion he has seen
  std::vector<std::string> settled;  // events that are over and owe him no more than his phases' prizes
  struct Consent {
    FIELDS(Consent, event, at, policyTypes)
    std::string event;
    int64_t at = 0;
    std::vector<std::string> policyTypes;
  };
  std::vector<Consent> consents;  // rules that he has accepted
};

const std::vector<EventData>& Events() { return *game::DataContext::Current().events; }

// The game shows the first event of its kind that hasn't ended. Whoever has been in the last one sees it
// until its prizes are handed over; for the others the next one is on.
bool StillShown(const Request& request, const EventData& event) {
  return event.startTime <= request.now && !event.HasEnded() && !event.CurrentPhase(request.now) &&
         !PartIn(request, event).Empty();
}

Answer List(Request& request) {
  std::vector<EventData> events = Events();
  std::ranges::stable_partition(events,
                                [&request](const EventData& event) { return StillShown(request, event); });
  const int tier = game::BestTier(request.account->player);
  for (EventData& event : events) {
    if (event.rewardTiers) event.rewardTiers = TiersOf(request, event, *event.CurrentOrLastPhase());
    for (game::EventRewardTrackItemData& item : event.rewardTrack) item.lootboxTier = tier;
  }
  return {200, request.published->files.Complete(engine::ToJson(events), request.address)};
}

// Points for money, so that a prize is never out of reach. They cost what the shop would take for the prizes,
// and always more than the gold that these bring.
std::vector<PlayerEventData::PurchasableRewardPoints> OffersIn(const EventData& event) {
  constexpr int kPointsForGold = 2;
  std::vector<PlayerEventData::PurchasableRewardPoints> offers;
  if (game::RulesOf(event).rewardsPerPosition || game::RulesOf(event).starBasedLeaderboard) return offers;
  int before = 0;
  for (const game::EventRewardTrackItemData& item : event.rewardTrack) {
    offers.push_back(
        {game::KEY_CURRENCY_HARD, std::max((item.score - before) / kPointsForGold, 1), item.score});
    before = item.score;
  }
  return offers;
}

// Into the phase that is on, and with the first one into the event.
Answer Register(Request& request) {
  const EventData& event = EventOf(request.Need("eventId"));
  PlayerEventData part = PartIn(request, event);
  const EventPhase* phase = event.CurrentPhase(request.now);
  if (!phase && !part.Empty()) return Json(part);  // it ended while he was on his way
  if (!phase) throw Refusal(410, "the event is over");
  if (event.requireZar && !Sessions(*request.database).IsLinked(request.playerId))
    throw Refusal(403, "the event asks for a login");
  if (part.Empty()) {
    part.id = event.id;
    part.ticketCount = event.parameters ? event.parameters->weeklyTickets : 0;
    part.purchasableRewardPoints = OffersIn(event);
    if (request.Get("policyConsent") == "True")
      request.account->State<EventNews>().consents.push_back(
          {event.id, request.now, request.Body<game::ZarConsentData>().policyTypes});
  }
  const int region = request.Number("selectedRegion", -1);
  if (event.HasSelectableRegions() && region >= 0 && region < int(event.parameters->regions.size()) &&
      event.parameters->regions[size_t(region)].eligible)
    part.selectedRegion = region;
  if (!part.FindPhase(phase->id)) part.phases.push_back({.id = phase->id});
  part.SyncPlayerEventData();
  return Json(part);
}

Answer SellTicket(Request& request) {
  const EventData& event = EventOf(request.Need("eventId"));
  PlayerEventData part = PartIn(request, event);
  const EventPhase* phase = event.CurrentPhase(request.now);
  if (!phase || !part.FindPhase(phase->id)) throw Refusal(410, "he isn't in a phase that is on");
  if (part.ticketCount != request.Number("clientTicketCount") || !event.parameters)
    throw Refusal(409, "no ticket for him");
  for (const char* currency : {game::KEY_CURRENCY_SOFT, game::KEY_CURRENCY_HARD}) {
    if (!event.parameters->CanBuyTicketWith(currency)) continue;
    Pay(request, currency, event.parameters->GetTicketPrice(currency));
    ++part.ticketCount;
    part.SyncPlayerEventData();
    return Json(part);
  }
  throw Refusal(409, "no tickets are sold");
}

Answer SellPoints(Request& request) {
  const EventData& event = EventOf(request.Need("eventId"));
  PlayerEventData part = PartIn(request, event);
  const PlayerEventData::PurchasableRewardPoints* offer = part.FirstReputationTrackInstantPurchaseTarget();
  if (!offer || offer->score != request.Number("rewardPoints")) throw Refusal(409, "that isn't on offer");
  Pay(request, offer->currency, offer->price);
  part.rewardPoints = offer->score;
  part.SyncPlayerEventData();
  return Json(part);
}

Answer Tiers(Request& request) {
  const std::string phaseId = request.Need("phaseId");
  const EventData& event = EventWithPhase(phaseId);
  return Json(TiersOf(request, event, *event.FindPhase(phaseId)));
}

Answer Highscores(Request& request) {
  const std::string phaseId = request.Need("phaseId");
  const EventData& event = EventWithPhase(phaseId);
  return Json(BestOf(request, StandingsOf(request, event, *event.FindPhase(phaseId))));
}

Answer PromoSeen(Request& request) {
  request.account->State<EventNews>().promoSeen = request.Need("eventId");
  request.account->player.eventPromo.clear();
  return {};
}

}  // namespace

class TimedEvents : public Subject, public RaceHost {
 public:
  explicit TimedEvents(const std::filesystem::path& content) : calendar_(content) {}

  std::vector<Route> Routes() const override {
    std::vector<Route> routes = PrizeRoutes();
    routes.insert(routes.end(), {{"GET", "/api/events/", List},
                                 {"POST", "/api/event/register", Register},
                                 {"POST", "/api/event/ticket", SellTicket},
                                 {"POST", "/api/event/purchaseRewardPoints", SellPoints},
                                 {"GET", "/api/event/rewardTiers", Tiers},
                                 {"GET", "/api/event/highscores", Highscores},
                                 {"POST", "/api/event/promo/shown", PromoSeen}});
    return routes;
  }

  void CatchUp(Request& request) override {
    EventNews& news = request.account->State<EventNews>();
    const bool newDay = news.tidied.TurnTo(kDays, request.now).has_value();
    if (newDay) ForgetOldScores(request);
    ListEvents(request, news, newDay);
    SettleEnded(request, news);
    if (news.ranked.TurnTo(kHours, request.now)) RankAnew(request);
    const EventData& inMenu = Events().front();
    game::PlayerData& player = request.account->player;
    auto hidesIt = [&](const EventData& event) {
      return event.type == inMenu.type && StillShown(request, event);
    };
    // Newcomers have other things to learn first, and who rides in it needs no invitation. Whoever has seen
    // one knows the sign that the next events wait behind.
    const game::PlayerEventData part = player.GetPlayerEventData(&inMenu);
    const bool promoted = part.phases.empty() && inMenu.uiDefinition && inMenu.uiDefinition->promoView &&
                          player.statistics.gameplay.racesFinished > 0 &&
                          std::ranges::none_of(Events(), hidesIt);
    player.eventPromo = promoted && news.promoSeen.empty() ? inMenu.id : "";
  }

  bool Hosts(game::GameMode mode) const override { return mode == game::GameMode::Event; }
  Field Announce(Request& request, Race& race) override;
  void Book(Request& request, const RaceResult& result) override;
  void Count(Request& request, const Deed& deed) override;

 private:
  void ListEvents(const Request& request, const EventNews& news, bool forget);
  static void SettleEnded(Request& request, EventNews& news);
  static void RankAnew(const Request& request);

  static constexpr Cycle kHours{kHour};
  EventCalendar calendar_;
  std::vector<EventData> withOld_;  // for a player whose prizes have waited for longer
};

// Those of the calendar, and older ones that still owe him a prize. What he had in others is forgotten, but
// not while he may be looking at it.
void TimedEvents::ListEvents(const Request& request, const EventNews& news, bool forget) {
  const std::vector<EventData>& listed = calendar_.At(request.now);
  game::DataContext::Current().events = &listed;
  std::vector<EventData> old;
  std::erase_if(request.account->player.eventStates, [&](const PlayerEventData& part) {
    if (game::FindById(listed, part.id)) return false;
    const bool owed = !game::Contains(news.settled, part.id) || part.HasUnclaimedPhase();
    std::optional<EventData> event = owed || !forget ? calendar_.Find(part.id) : std::nullopt;
    if (event) old.push_back(std::move(*event));
    return !event;
  });
  if (old.empty()) return;
  withOld_ = listed;
  std::ranges::move(old, std::back_inserter(withOld_));
  game::DataContext::Current().events = &withOld_;
}

void TimedEvents::SettleEnded(Request& request, EventNews& news) {
  std::vector<PlayerEventData>& parts = request.account->player.eventStates;
  std::erase_if(news.settled, [&parts](const std::string& id) { return !game::FindById(parts, id); });
  for (PlayerEventData& part : parts) {
    const EventData& event = EventOf(part.id);
    if (!event.HasEnded() || !event.LastEventPhase()->CooldDownOver() ||
        game::Contains(news.settled, event.id))
      continue;
    for (PlayerEventData::Phase& ridden : part.phases)  // nobody is called to fetch nothing
      if (ridden.HasResult() && event.FindPhase(ridden.id) && !HasPrize(request, event, part, ridden))
        ridden.claimed = true;
    const Leftovers owed = LeftoversOf(request, event, part);
    LeaveInMenu(request, owed.raffleWon ? "event.raffle" : "event.leftovers", "event." + event.id, owed.box);
    news.settled.push_back(event.id);
  }
}

// The others ride on, so his place in a running phase sinks with time.
void TimedEvents::RankAnew(const Request& request) {
  for (PlayerEventData& part : request.account->player.eventStates) {
    const EventData& event = EventOf(part.id);
    const EventPhase* phase = event.CurrentPhase(request.now);
    for (PlayerEventData::Phase& ridden : part.phases)
      if (phase && ridden.id == phase->id && ridden.HasResult())
        ridden.percentile = PercentileIn(request, event, *phase, {ridden.bestTimeMillis, part.rewardPoints});
  }
}

// Takes the ticket that a race costs, and sets the bike that the phase demands.
Field TimedEvents::Announce(Request& request, Race& race) {
  const EventData& event = EventWithPhase(race.gameModeParam);
  const EventPhase& phase = *event.FindPhase(race.gameModeParam);
  PlayerEventData part = PartIn(request, event);
  if (event.CurrentPhase(request.now) != &phase || !part.FindPhase(phase.id))
    throw Refusal(410, "he isn't in that phase, or it is over");
  FollowRulesOf(phase, request, race);
  if (!part.HasTickets()) throw Refusal(409, "he has no ticket");
  if (!event.parameters->freeEntry && !part.InfiniteTickets()) --part.ticketCount;
  part.SyncPlayerEventData();
  request.states->eventStates.push_back(part);
  return {phase.opponentCount < 0 ? 3 : phase.opponentCount};
}

// A race that ended after its phase still counts until the results are final. Then the game says that time is
// up.
void TimedEvents::Book(Request& request, const RaceResult& result) {
  const EventData* found = FindEventWithPhase(result.race.gameModeParam);
  if (!found) return;
  const EventData& event = *found;
  const EventPhase& phase = *event.FindPhase(result.race.gameModeParam);
  PlayerEventData part = PartIn(request, event);
  auto ridden = std::ranges::find(part.phases, phase.id, &PlayerEventData::Phase::id);
  if (ridden == part.phases.end()) return;
  if (ridden->claimed || phase.CooldDownOver()) throw Refusal(410, "the results are final");

  const bool faster = !ridden->HasResult() || result.time < ridden->bestTimeMillis;
  if (faster) ridden->bestTimeMillis = result.time;
  part.rewardPoints +=
      game::PointsFor(event, TiersOf(request, event, phase), {result.time, result.stars, result.position});
  KeepScore(request, {event.id, phase.id, ridden->bestTimeMillis, part.rewardPoints});

  ridden->percentile = PercentileIn(request, event, phase, {ridden->bestTimeMillis, part.rewardPoints});
  part.SyncPlayerEventData();
  part.newBestTime = faster;
  request.states->eventStates.push_back(part);
}

// Ladder races bring pieces of tickets for the events that he is in.
void TimedEvents::Count(Request& request, const Deed& deed) {
  if (deed.kind != Deed::Kind::RaceFinished || deed.race->race.Mode() != game::GameMode::PvpLadder) return;
  for (const EventData& event : Events()) {
    PlayerEventData part = PartIn(request, event);
    if (part.Empty() || !event.CurrentPhase(request.now) || !event.EventSupportsPVPFragments()) continue;
    const int* fragments = game::ElementAt(event.parameters->pvpFragments, deed.race->position);
    if (!fragments || *fragments <= 0 || event.parameters->fragmentsPerTicket <= 0) continue;
    const auto yield =
        WithPerk(static_cast<float>(*fragments),
                 RollPerk(game::BikeSkinData::Find(deed.race->race.skinId), "MULTIPLY_EVENT_TICKETS"));
    const int sum = part.ticketFragments + yield.baseGain + yield.perkGain;
    part.ticketCount += sum / event.parameters->fragmentsPerTicket;
    part.ticketFragments = sum % event.parameters->fragmentsPerTicket;
    part.SyncPlayerEventData();
    part.fragmentsGainedNormal = yield.baseGain;
    part.fragmentsGainedPerk = yield.perkGain;
    part.perkId = yield.perkId;
    request.states->eventStates.push_back(part);
  }
}

SUBJECT(TimedEvents);

}  // namespace server

#include <algorithm>

#include "game/data/claim_answers.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player_data.h"
#include "server/events/contest_of_phase.h"
#include "server/events/event_calendar.h"
#include "server/published/published.h"
#include "server/races/announced_race.h"
#include "server/races/perks.h"
#include "server/rewards/lootboxes.h"
#include "server/rewards/reward_book.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

// The events that the calendar holds: who is in, what a race there costs, and what it brings.
namespace server {

namespace {

using game::EventData;
using game::EventPhase;
using game::PlayerEventData;

struct EventNews {
  FIELDS(EventNews, tidied, promoSeen)
  Bookmark tidied;
  std::string promoSeen;  // the last event whose promotion he has seen
};

const std::vector<EventData>& Events() { return *game::DataContext::Current().events; }

const EventData& EventOf(const std::string& id) {
  const EventData* event = game::FindById(Events(), id);
  if (!event) throw Refusal(410, "there is no such event any more");
  return *event;
}

const EventData& EventWithPhase(const std::string& phaseId) {
  for (const EventData& event : Events())
    if (event.ContainsPhase(phaseId)) return event;
  throw Refusal(410, "there is no such phase any more");
}

PlayerEventData PartIn(const Request& request, const EventData& event) {
  return request.account->player.GetPlayerEventData(&event);
}

Answer List(Request& request) {
  std::vector<EventData> events = Events();
  for (EventData& event : events)
    if (event.rewardTiers) event.rewardTiers = TiersOf(request, event, *event.CurrentOrLastPhase());
  return {200, request.published->files.Complete(engine::ToJson(events), request.address)};
}

// Points for money, so that a prize is never out of reach.
std::vector<PlayerEventData::PurchasableRewardPoints> OffersIn(const EventData& event) {
  constexpr int kPointsForGold = 12;
  std::vector<PlayerEventData::PurchasableRewardPoints> offers;
  if (event.parameters && (event.parameters->rewardsPerPosition || event.parameters->starBasedLeaderboard))
    return offers;
  int before = 0;
  for (const game::EventRewardTrackItemData& item : event.rewardTrack) {
    offers.push_back({"HARD_CURRENCY", std::max((item.score - before) / kPointsForGold, 1), item.score});
    before = item.score;
  }
  return offers;
}

// Into the phase that is on, and with the first one into the event.
Answer Register(Request& request) {
  const EventData& event = EventOf(request.Need("eventId"));
  PlayerEventData part = PartIn(request, event);
  const EventPhase* phase = event.CurrentPhase(request.now);
  if (!phase) throw Refusal(410, "the event is over");
  if (part.Empty()) {
    part.id = event.id;
    part.ticketCount = event.parameters ? event.parameters->weeklyTickets : 0;
    part.purchasableRewardPoints = OffersIn(event);
  }
  const int region = request.Number("selectedRegion", -1);
  if (event.HasSelectableRegions() && region >= 0 && region < int(event.parameters->regions.size()) &&
      event.parameters->regions[size_t(region)].eligible)
    part.selectedRegion = region;
  if (!part.FindPhase(phase->id)) part.phases.push_back({.id = phase->id});
  part.SyncPlayerEventData();
  return Json(part);
}

void Pay(const Request& request, const std::string& currency, int price) {
  game::PlayerData& player = request.account->player;
  if (player.GetCurrency(currency) < price) throw Refusal(409, "he can't pay that");
  player.AdjustCurrency(currency, -price);
}

Answer SellTicket(Request& request) {
  const EventData& event = EventOf(request.Need("eventId"));
  PlayerEventData part = PartIn(request, event);
  if (part.Empty() || part.ticketCount != request.Number("clientTicketCount") || !event.parameters)
    throw Refusal(409, "no ticket for him");
  for (const char* currency : {"SOFT_CURRENCY", "HARD_CURRENCY"}) {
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
  std::vector<game::EventLeaderboardEntryData> rows = StandingsOf(request, event, *event.FindPhase(phaseId));
  constexpr size_t kMost = game::EventLeaderboardEntryData::MAX_LEADERBOARD_SIZE;
  if (rows.size() > kMost) rows.resize(kMost);
  return Json(rows);
}

// From 0; -1 without a time.
int PlaceIn(const Request& request, const EventData& event, const EventPhase& phase) {
  const auto rows = StandingsOf(request, event, phase);
  auto own = std::ranges::find(rows, true, &game::EventLeaderboardEntryData::player);
  return own == rows.end() ? -1 : static_cast<int>(own - rows.begin());
}

// What a phase has earned him, now that its results are final.
game::LootboxReward PrizeOf(Request& request, const EventData& event, const EventPhase& phase,
                            const PlayerEventData::Phase& ridden) {
  if (event.parameters && event.parameters->rewardsPerPosition) {
    const int place = PlaceIn(request, event, phase);
    for (const game::EventRewardTrackItemData& item : event.rewardTrack)  // its score: so many of the best
      if (place >= 0 && place < item.score) return RewardOf(request, item);
    return {};
  }
  const std::string box = TiersOf(request, event, phase).GetRewardLootbox(ridden.bestTimeMillis);
  return box.empty() ? game::LootboxReward() : Lootboxes::Roll(request, box, phase.bikeTier);
}

Answer ClaimPhase(Request& request) {
  const std::string phaseId = request.Need("phaseId");
  const EventData& event = EventWithPhase(phaseId);
  PlayerEventData part = PartIn(request, event);
  game::EventPhaseClaimResponse answer;
  auto ridden = std::ranges::find(part.phases, phaseId, &PlayerEventData::Phase::id);
  if (ridden != part.phases.end() && ridden->HasResult() && !ridden->claimed &&
      event.LastEventPhase()->CooldDownOver()) {
    const EventPhase& phase = *event.FindPhase(phaseId);
    ridden->claimed = true;
    part.vouchers += TiersOf(request, event, phase).GetRewardVouchers(ridden->bestTimeMillis);
    part.SyncPlayerEventData();
    game::LootboxReward prize = PrizeOf(request, event, phase, *ridden);
    if (!prize.Empty()) answer.lootboxReward = Give(request, std::move(prize));
  }
  answer.state = part;
  return WithStates(request, std::move(answer));
}

Answer ClaimPrize(Request& request) {
  const EventData& event = EventOf(request.Need("eventId"));
  const int score = request.Number("rewardPoints");
  PlayerEventData part = PartIn(request, event);
  game::EventRewardTrackRewardData answer;
  const bool isTrack = !event.parameters || !event.parameters->rewardsPerPosition;
  const auto* item = game::FindBy(event.rewardTrack, &game::EventRewardTrackItemData::score, score);
  if (item && isTrack && !part.Empty() && part.rewardPoints >= score &&
      !game::Contains(part.claimed, score)) {
    part.LocalClaimReward(score);
    part.SyncPlayerEventData();
    answer.rewards = Give(request, RewardOf(request, *item));
  }
  answer.state = part;
  return WithStates(request, std::move(answer));
}

Answer PromoSeen(Request& request) {
  request.account->State<EventNews>().promoSeen = request.Need("eventId");
  request.account->player.eventPromo.clear();
  return {};
}

}  // namespace

class TimedEvents : public Subject, public RaceHost {
 public:
  explicit TimedEvents(const std::filesystem::path& content)
      : calendar_(ReadServerTable<EventTable>(content, "events")) {}

  std::vector<Route> Routes() const override {
    return {{"GET", "/api/events/", List},
            {"POST", "/api/event/register", Register},
            {"POST", "/api/event/ticket", SellTicket},
            {"POST", "/api/event/purchaseRewardPoints", SellPoints},
            {"GET", "/api/event/rewardTiers", Tiers},
            {"GET", "/api/event/highscores", Highscores},
            {"POST", "/api/event/claim/v2", ClaimPhase},
            {"POST", "/api/event/rewardTrack/claim", ClaimPrize},
            {"POST", "/api/event/promo/shown", PromoSeen}};
  }

  void CatchUp(Request& request) override {
    const std::vector<EventData>& events = calendar_.At(request.now);
    game::DataContext::Current().events = &events;
    game::PlayerData& player = request.account->player;
    std::erase_if(player.eventStates,
                  [&events](const PlayerEventData& part) { return !game::FindById(events, part.id); });
    EventNews& news = request.account->State<EventNews>();
    if (news.tidied.TurnTo(kDays, request.now)) ForgetOldScores(request);
    const EventData& inMenu = events.front();
    // Newcomers have other things to learn first.
    const bool promoted =
        inMenu.uiDefinition && inMenu.uiDefinition->promoView && player.statistics.gameplay.racesFinished > 0;
    player.eventPromo = promoted && news.promoSeen != inMenu.id ? inMenu.id : "";
  }

  bool Hosts(game::GameMode mode) const override { return mode == game::GameMode::Event; }
  Field Announce(Request& request, Race& race) override;
  void Book(Request& request, const RaceResult& result) override;
  void Count(Request& request, const Deed& deed) override;

 private:
  EventCalendar calendar_;
};

// Takes the ticket, and gives the bike that the phase demands.
Field TimedEvents::Announce(Request& request, Race& race) {
  const EventData& event = EventWithPhase(race.gameModeParam);
  const EventPhase& phase = *event.FindPhase(race.gameModeParam);
  PlayerEventData part = PartIn(request, event);
  if (event.CurrentPhase(request.now) != &phase || !part.FindPhase(phase.id))
    throw Refusal(410, "he isn't in that phase, or it is over");
  if (!phase.track.empty() && (!race.Level() || race.Level()->id != phase.track))
    throw Refusal(409, "the phase is on another level");

  const game::PlayerData& player = request.account->player;
  if (const auto& fixed = phase.fixedBike) {
    if (fixed->ownershipRequired && !player.IsBikeAvailable(game::BikeData::Find(fixed->id)))
      throw Refusal(409, "he lacks that bike");
    race.Lend(fixed->id, fixed->upgrades, fixed->skinId);
  } else if (const game::BikeData* bike = game::BikeData::Find(race.bikeId);
             phase.bikeTier > 0 && (!bike || bike->tier != phase.bikeTier)) {
    throw Refusal(409, "the bike is of another tier");
  }

  if (!part.HasTickets()) throw Refusal(409, "he has no ticket");
  if (!event.parameters->freeEntry && !part.InfiniteTickets()) --part.ticketCount;
  part.SyncPlayerEventData();
  request.states->eventStates.push_back(part);
  return {phase.opponentCount < 0 ? 3 : phase.opponentCount};
}

// What the results show: by the time that was ridden, by stars, or by the place.
int PointsFor(const Request& request, const EventData& event, const EventPhase& phase,
              const RaceResult& result) {
  const game::EventRewardTiers tiers = TiersOf(request, event, phase);
  if (!event.parameters || (tiers.CanGetRewardPoints() && !event.parameters->rewardsPerPosition))
    return tiers.GetRewardPoints(result.time);
  return event.parameters->starsAsRewardPoints ? result.stars : event.GetRewardPoints(result.position);
}

void TimedEvents::Book(Request& request, const RaceResult& result) {
  const EventData& event = EventWithPhase(result.race.gameModeParam);
  const EventPhase& phase = *event.FindPhase(result.race.gameModeParam);
  PlayerEventData part = PartIn(request, event);
  auto ridden = std::ranges::find(part.phases, phase.id, &PlayerEventData::Phase::id);
  if (ridden == part.phases.end() || ridden->claimed || phase.CooldDownOver()) return;

  const bool faster = !ridden->HasResult() || result.time < ridden->bestTimeMillis;
  if (faster) ridden->bestTimeMillis = result.time;
  part.rewardPoints += PointsFor(request, event, phase, result);
  KeepScore(request, {event.id, phase.id, ridden->bestTimeMillis, part.rewardPoints});

  const auto rows = StandingsOf(request, event, phase);
  const int place = PlaceIn(request, event, phase);
  ridden->percentile = std::max(100 * (place + 1) / static_cast<int>(rows.size()), 1);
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

/*
 * Answers the requests around hosted events and runs the races in them. An event itself lies in
 * the HostedEventBook, while each player's part in it, with tickets, best time and claimed flag,
 * lies in his account. Create or one of the joins makes that part; Announce then takes a ticket
 * for a race, and Book enters the result. Once the results are final, Claim pays the prize for the
 * place reached, with gold drawn from what the host has paid.
 */
#include <algorithm>
#include <cmath>
#include <limits>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/data/races/random_pool.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/tables.h"
#include "server/calendar/calendar.h"
#include "server/calendar/dice.h"
#include "server/events/contest_of_phase.h"
#include "server/hosted/hosted_event_book.h"
#include "server/races/announced_race.h"
#include "server/rewards/goods.h"
#include "server/rewards/reward_book.h"
#include "server/riders/ghosts.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

// Events that players host for each other. The host pays the prizes in gold, and never is more paid out than
// he has paid. Only those who know the code are in.
namespace server {

namespace {

using game::CustomEventData;
using game::PlayerEventData;

// Null when the player hasn't joined. The pointer leads into the list in his account, so changes
// through it change the account.
PlayerEventData* PartIn(const Request& request, const CustomEventData& event) {
  return game::FindById(request.account->player.customEvents, event.id);
}

// For requests that make no sense without the event: the refusal ends them here, and callers
// needn't check.
CustomEventData EventOf(const Request& request, const std::string& id) {
  std::optional<CustomEventData> event = HostedEventBook::Find(request, id);
  if (!event) throw Refusal(410, "there is no such event any more");
  return *event;
}

// Joining twice is harmless: the part he already has comes back as it is, without a fresh set of
// tickets.
const PlayerEventData& Enter(const Request& request, const CustomEventData& event) {
  if (const PlayerEventData* part = PartIn(request, event)) return *part;
  PlayerEventData part;
  part.id = event.id;
  part.type = "CustomEvent";
  part.ticketCount = event.parameters ? event.parameters->weeklyTickets : 0;
  // The one phase is made here, so the others can use phases.at(0) on any part made by this
  // function.
  part.phases = {{.id = event.phase.id}};
  return request.account->player.customEvents.emplace_back(std::move(part));
}

// His events until he has collected their prizes.
Answer List(Request& request) {
  // Goes first, so that parts of events deleted just now drop out of the account in the pass
  // below.
  HostedEventBook::ForgetOld(request);
  std::vector<CustomEventData> events;
  // One pass does two things: it collects the events to show, and removes the parts whose event is
  // gone or whose prize has been claimed.
  std::erase_if(request.account->player.customEvents, [&](const PlayerEventData& part) {
    std::optional<CustomEventData> event = HostedEventBook::Find(request, part.id);
    const bool listed = event && !part.LastPhaseClaimed();
    if (listed) events.push_back(std::move(*event));
    return !listed;
  });
  return Json(events);
}

// Looks without joining. An unknown code is answered with an empty event.
Answer Search(Request& request) {
  return Json(HostedEventBook::FindByCode(request, request.Get("code")).value_or(CustomEventData()));
}

Answer Join(Request& request) {
  std::optional<CustomEventData> event = HostedEventBook::Find(request, request.Need("eventId"));
  game::CustomEventResponse answer;
  // After the end nobody new gets in, but whoever has a part can still open the event. Otherwise
  // both fields of the answer stay empty.
  if (event && (request.now < event->endTime || PartIn(request, *event))) {
    // Enter reads the event, so it has to come before the move in the next line.
    answer.customEventState = Enter(request, *event);
    answer.customEvent = std::move(event);
  }
  return Json(answer);
}

Answer JoinByCode(Request& request) {
  game::CustomEventJoinByCodeResponse answer;
  answer.customEvent = HostedEventBook::FindByCode(request, request.Need("code"));
  if (!answer.customEvent) return Json(answer);
  answer.hasEnded = request.now >= answer.customEvent->endTime;
  // An event that has ended is still shown, but it brings no state, and the player isn't entered.
  if (!answer.hasEnded) answer.customEventState = Enter(request, *answer.customEvent);
  return Json(answer);
}

Answer Highscores(Request& request) {
  return Json(BestOf(request, ScoresOf(request, EventOf(request, request.Need("eventId")).phase.id)));
}

Answer SellTicket(Request& request) {
  const CustomEventData event = EventOf(request, request.Need("eventId"));
  PlayerEventData* part = PartIn(request, event);
  // Minus one stands for an event that sells no tickets, and is refused below like any negative
  // price.
  const int price = event.parameters ? event.parameters->GetTicketPrice(game::KEY_CURRENCY_SOFT) : -1;
  // The game says how many tickets it believes he has. If a purchase at 3 tickets arrives twice,
  // the first makes it 4, and the second, still saying 3, is refused instead of being paid again.
  if (!part || request.now >= event.endTime || part->ticketCount != request.Number("clientTicketCount") ||
      price < 0)
    throw Refusal(409, "no ticket for him");
  Pay(request, game::KEY_CURRENCY_SOFT, price);
  ++part->ticketCount;
  return Json(*part);
}

// What his place in the final standings is worth.
game::LootboxReward PrizeOf(Request& request, const CustomEventData& event) {
  const auto rows = ScoresOf(request, event.phase.id);
  auto own = std::ranges::find(rows, true, &game::EventLeaderboardEntryData::player);
  if (own == rows.end()) return {};
  // Places count from 0: the first row of the standings is place 0.
  const auto place = static_cast<int>(own - rows.begin());
  const game::EventRewardTrackItemData* prize = game::PrizeOfPlace(event.rewardTrack, place);
  if (!prize) return {};
  game::LootboxReward bag = RewardOf(request, *prize);
  // Gold is cut to what the host's payment still holds, and that much is taken out of it. Other
  // currencies in the bag stay as they are.
  for (auto& [currency, amount] : bag.currencies)
    if (currency == game::KEY_CURRENCY_HARD) amount = HostedEventBook::TakePrize(request, event, amount);
  return bag;
}

Answer Claim(Request& request) {
  // The phase's id serves to find the event, because Add gives both the same one.
  const CustomEventData event = EventOf(request, request.Need("phaseId"));
  PlayerEventData* part = PartIn(request, event);
  if (!part || request.now < game::ResultsFinal(event)) throw Refusal(409, "there is nothing to claim yet");
  game::CustomEventClaimResponse answer;
  PlayerEventData::Phase& ridden = part->phases.at(0);
  // The flag is set whether or not he has a result, and before anything is given. A second claim
  // therefore gets the state but no reward.
  if (!std::exchange(ridden.claimed, true) && ridden.HasResult()) {
    game::LootboxReward prize = PrizeOf(request, event);
    if (!HoldsNothing(prize)) answer.lootboxReward = Give(request, std::move(prize));
  }
  // Looked up afresh, so that the answer doesn't lean on a pointer taken before Give worked on the
  // account.
  answer.state = *PartIn(request, event);
  return Json(answer);
}

}  // namespace

// Joins the routes for hosted events with the hosting of their races. The plan is read once at the
// start; what changes afterwards lies in the database and the accounts.
class HostedEvents : public Subject, public RaceHost {
 public:
  explicit HostedEvents(const std::filesystem::path& content) {
    plan_ = ReadServerTable<CustomEventData>(content, "hosted_event");
  }

  std::vector<Route> Routes() const override {
    return {{"POST", "/api/custom-events/get-events", List},
            {"GET", "/api/custom-events/search", Search},
            {"POST", "/api/custom-events/v2/create", Create},
            {"POST", "/api/custom-events/v2/join", Join},
            {"POST", "/api/custom-events/deep-link", JoinByCode},
            {"GET", "/api/custom-events/highscores", Highscores},
            {"POST", "/api/custom-events/ticket", SellTicket},
            {"POST", "/api/custom-events/claim", Claim}};
  }

  bool Hosts(game::GameMode mode) const override { return mode == game::GameMode::CustomEvent; }
  Field Announce(Request& request, Race& race) override;
  void Book(Request& request, const RaceResult& result) override;
  void Forget(const Request& request) override { HostedEventBook::ForgetHost(request); }

 private:
  // Static, as a route takes a plain function; it gets at the plan through the request's subjects.
  static Answer Create(Request& request);
  std::optional<CustomEventData> Plan(const Request& request) const;

  CustomEventData plan_;  // content/server/hosted_event.json: all but the host's choices. Prizes in per cent
};

// The host's choices, or none when the form doesn't offer them to him.
std::optional<CustomEventData> HostedEvents::Plan(const Request& request) const {
  const game::CustomEventConfigurationData& choices =
      *game::DataContext::Current().tables->customEventConfiguration;
  const game::PlayerData& player = request.account->player;
  const int prize = request.Number("prizeValue"), tier = request.Number("bikeTier");
  // Text that is no number gives 0, which then has to pass the check against the offered durations
  // like any other value.
  const float hours = std::strtof(request.Need("hourDuration").c_str(), nullptr);
  const std::string biome = request.Need("biome"), bikeId = request.Get("bikeId");
  std::string track = request.Get("levelId");
  if (!game::Contains(choices.prizeValues, prize) || !game::Contains(choices.hourDurations, hours) ||
      !game::Contains(choices.biomes, biome))
    return {};

  // For a random track the dice decide, and a levelId in the request is ignored. Otherwise the
  // track must exist and lie in the chosen biome.
  if (biome == "Random") {
    const std::vector<const game::LevelData*> tracks = game::RandomPool();
    if (tracks.empty()) return {};
    track = Dice(request.worldSeed, "hosted track", request.playerId, request.now).Pick(tracks)->id;
  } else if (const game::LevelData* level = game::LevelData::FindLevel(track);
             !level || level->biome != biome) {
    return {};
  }

  // A copy, so that the plan stays the same for the next host.
  CustomEventData event = plan_;
  event.hostName = player.playerName;
  event.prizeValue = prize;
  // Rounded after multiplying, so that parts of an hour count: 0.5 adds half of kHour.
  event.endTime = request.now + std::llround(hours * kHour);
  event.phase.startTime = request.now;
  event.phase.endTime = event.endTime;
  // The phase counts this in units sixty times as large: 3600 in the event is 60 here.
  event.phase.cooldownTime = event.cooldownTime / 60;
  event.phase.track = track;
  // From per cent to gold: of a prize of 250, an item with "25" gets 250 * 25 / 100 = 62. Rounding
  // down keeps the sum of the shares within the prize as long as the per cents add up to no more
  // than 100.
  for (game::EventRewardTrackItemData& item : event.rewardTrack)
    item.parameter = std::to_string(prize * std::stoi(item.parameter) / 100);

  // The host chooses either a tier or one certain bike. Without a bike the tier must be one he can
  // ride himself; with a bike the tier must be 0, and the bike available to him.
  if (bikeId.empty()) {
    if (!game::Contains(player.AvailableTiers(), tier)) return {};
    event.phase.bikeTier = tier;
    return event;
  }
  if (tier != 0 || !player.IsBikeAvailable(game::BikeData::Find(bikeId))) return {};
  // The bike's phaseId is still open here; Add fills it in once the event has an id.
  game::FixedBikeSetup& bike = event.phase.fixedBike.emplace();
  bike.id = bikeId;
  bike.ownershipRequired = request.Get("ownershipRequired") == "true";
  // A bike that riders needn't own comes with the upgrades from the configuration.
  if (!bike.ownershipRequired) bike.upgrades = choices.upgrades;
  return event;
}

// Without an event in the answer, none was made and nothing paid.
Answer HostedEvents::Create(Request& request) {
  game::CustomEventResponse answer;
  game::PlayerData& player = request.account->player;
  std::optional<CustomEventData> event = request.subjects->Get<HostedEvents>().Plan(request);
  if (!event || player.GetCurrency(game::KEY_CURRENCY_HARD) < event->prizeValue) return Json(answer);
  player.AdjustCurrency(game::KEY_CURRENCY_HARD, -event->prizeValue, game::ItemSource::CustomEvent);
  // Add writes the id into the event, and Enter copies it into the host's own part, so this order
  // matters.
  HostedEventBook::Add(request, *event);
  answer.customEventState = Enter(request, *event);
  answer.customEvent = std::move(event);
  return Json(answer);
}

// His friends' rides there: those that are closest to his own, or for his first race the slowest.
std::vector<std::string> RidesOfFriends(const Request& request, const Race& race, int best, size_t count) {
  const int time = best > 0 ? best : std::numeric_limits<int>::max();
  std::vector<std::string> ids;
  for (const game::OpponentData& rider :
       request.ghosts->OfPhase(request.playerId, race.scene, race.gameModeParam, time))
    if (ids.size() < count) ids.push_back(rider.ghostId);
  return ids;
}

// Takes the ticket, and gives the bike that the host has chosen.
Field HostedEvents::Announce(Request& request, Race& race) {
  const CustomEventData event = EventOf(request, race.gameModeParam);
  PlayerEventData* part = PartIn(request, event);
  if (!part || request.now >= event.endTime) throw Refusal(410, "he isn't in that event, or it is over");
  // Comes before the ticket is taken, so a race refused here costs none.
  FollowRulesOf(event.phase, request, race);
  if (part->ticketCount <= 0) throw Refusal(409, "he has no ticket");
  --part->ticketCount;
  // Pushed after the ticket is gone, so that the game sees the new count.
  request.states->customEventsStates.push_back(*part);
  const int places = event.phase.opponentCount;
  const int best = part->phases.at(0).bestTimeMillis;
  return {places, RidesOfFriends(request, race, best, static_cast<size_t>(places)), true};
}

void HostedEvents::Book(Request& request, const RaceResult& result) {
  const CustomEventData event = EventOf(request, result.race.gameModeParam);
  PlayerEventData* part = PartIn(request, event);
  // Results are taken beyond the end of the event, until they are final. Claim opens at that very
  // second, so no score can change once prizes are being paid.
  if (!part || request.now >= game::ResultsFinal(event)) throw Refusal(410, "the results are final");
  PlayerEventData::Phase& ridden = part->phases.at(0);
  // The first result counts whatever its time; later ones must be faster, and an equal time isn't.
  const bool faster = !ridden.HasResult() || result.time < ridden.bestTimeMillis;
  if (faster) {
    ridden.bestTimeMillis = result.time;
    KeepScore(request, {event.id, event.phase.id, result.time});
  }
  request.states->customEventsStates.push_back(*part);
  // Marks the copy in the answer, not the part in the account.
  request.states->customEventsStates.back().newBestTime = faster;
}

SUBJECT(HostedEvents);

}  // namespace server

/*
 * Takes the result that a request reports for an announced race, holds it to limits and passes it
 * on. TakeResult checks the time against Pace, settles place and stars, and marks the race
 * finished. Unless it was practice, the host then books it and ReportDeeds tells what was done and
 * earned. Last, the result is noted and the recording kept if it is good enough. The rules called
 * on the way read the current race from the shared DataContext, so one must be set while they run.
 */
#include "server/races/race_results.h"

#include <algorithm>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/races/race_counters.h"
#include "game/data/races/race_event.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "game/data/shipped/data_manager.h"
#include "server/races/pace.h"
#include "server/riders/ghosts.h"
#include "server/riders/matchmaking.h"
#include "server/riders/recorded_ride.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

// The rules of game/data read bike and prizes from the current race, here as in the game.
class CurrentRace {
 public:
  // Sets the race for as long as this object lives; the destructor clears it even when a Refusal
  // is thrown. Two must not overlap: the end of the inner one would leave the outer one without a
  // race.
  explicit CurrentRace(const Race& race) {
    auto event = std::make_shared<game::RaceEvent>("", race.Mode(), 0, true, race.gameModeParam);
    event->Level = race.Level();
    event->BikeOverride = {game::BikeData::Find(race.bikeId), race.lentUpgrades, race.skinId};
    event->RaceRewardsPvp = race.rewards;
    game::DataContext::Current().race = std::move(event);
  }
  ~CurrentRace() { game::RaceEvent::Clear(); }
};

// The game has credited the place that it names, so a worse one than the times give stands too.
int Position(const Request& request, const Race& race, int time) {
  // With a time of 60000, an opponent at 59997 is ahead, but one at 59998 is not. If the game
  // names place 1 and one opponent is ahead, the result is max(0, 1) = 1, the second place.
  constexpr int kPhotoFinish = 2;  // ms that the game may have rounded away
  int named = request.Number("racePosition", 1);
  if (named < 1) throw Refusal(400, "places are counted from 1");
  // A developer's place stands without a look at the opponents' times.
  if (request.developer) return named - 1;
  auto ahead = std::ranges::count_if(
      race.opponents, [time](const Race::Opponent& opponent) { return opponent.time < time - kPhotoFinish; });
  return std::max(named - 1, static_cast<int>(ahead));
}

// Nobody can check a counter, but nobody does anything twice a second from start to finish, and standing
// about adds nothing.
int MostDeeds(int time, const Pace& pace) { return std::min(time, pace.LongestTime()) / 500; }

// A count below 0 becomes 0, and one above the limit is cut to it rather than refused.
int Counter(const Request& request, std::string_view name, int most) {
  return std::clamp(request.Number(name), 0, most);
}

// A snapshot from before and one from after the booking give what the race earned, whatever
// boosters and perks had a part in it. Tech points are summed over all trees, so it doesn't matter
// which tree got them.
struct Wealth {
  int64_t cash, techPoints = 0, reputation;
  explicit Wealth(const game::PlayerData& player)
      : cash(player.GetCurrency(game::KEY_CURRENCY_SOFT)), reputation(player.GetPlayerReputation()) {
    for (const auto& [id, tree] : player.techTrees) techPoints += tree.techPoints;
  }
};

void ReportDeeds(Request& request, const RaceResult& result, int mostDeeds, const Wealth& before) {
  using enum Deed::Kind;
  // Taken before the first report, so that nothing the reports may lead to counts as earned in the
  // race.
  const Wealth after(request.account->player);
  auto report = [&](Deed::Kind kind, int amount, std::string itemId = "") {
    Report(request, {kind, amount, result.race.bikeId, std::move(itemId), &result});
  };
  game::RaceCounters counters;
  // Each counter is read from the request under its own name and limited by itself.
  counters.ForEach([&](std::string_view name, int& count) { count = Counter(request, name, mostDeeds); });
  const game::TrickDefinition* trick = game::DataManager::TrickDatabase().Find(request.Get("trickName"));
  std::string trickId = trick ? trick->id : "";

  report(RaceFinished, 1);
  // A lost race is reported too, with the amount 0.
  report(RaceWon, result.Won());
  report(Stars, result.stars);
  report(Boosts, counters.timesBoostGained);
  report(FlawlessCorners, counters.timesFlawlessCorners);
  report(DownhillLandings, counters.timesLandedDownhill);
  report(Scrubs, counters.timesScrubs);
  // Perfect scrubs are a part of all scrubs: 12 perfect ones among 10 count as 10. The same goes
  // for tricks below.
  report(PerfectScrubs, std::min(counters.timesPerfectScrubs, counters.timesScrubs));
  report(Tricks, counters.timesTricks, trickId);
  report(PerfectTricks, std::min(counters.timesPerfectTricks, counters.timesTricks), trickId);
  report(CashEarned, game::Sum(after.cash, -before.cash));
  report(TechPointsEarned, game::Sum(after.techPoints, -before.techPoints));
  report(ReputationEarned, game::Sum(after.reputation, -before.reputation));
}

void KeepRecording(const Request& request, const Race& race, int time, const Pace& pace) {
  std::optional<RecordedRide> recording = RecordedRide::Read(request.body);
  // The recording has to show the very time that was reported, or opponents would later meet a
  // ride that doesn't fit its result.
  if (!recording || recording->time != time || !pace.IsWorthRacing(*recording)) return;
  const game::PlayerData& player = request.account->player;
  game::OpponentData rider;
  rider.bikeId = race.bikeId;
  rider.skinId = race.skinId;
  rider.playerName = player.playerName;
  rider.publicId = player.publicId;
  rider.characterCustomization = player.characterCustomization;
  std::string celebration = request.Get("victoryAnimation");
  // The request names the animation, so it is taken over only if the player owns it.
  if (game::IsAnimationOwned(celebration)) rider.victoryAnimation = celebration;
  // In these two modes recordings are kept apart by parameter; in the others all of one scene and
  // mode go together.
  const bool inPhase = race.Mode() == game::GameMode::Event || race.Mode() == game::GameMode::CustomEvent;
  request.ghosts->Keep(request.playerId, {race.scene, race.gameMode, inPhase ? race.gameModeParam : ""}, time,
                       rider, request.body, request.now);
}

}  // namespace

Mount MountOf(const Request& request, const Race& race) {
  const game::BikeData* bike = game::BikeData::Find(race.bikeId);
  if (!bike) return {};
  CurrentRace current(race);
  const float power = PowerOf(request.account->player.CurrentBikeStats());
  // The third value is what the bike has beyond its base stats.
  return {bike->tier, power, power - PowerOf(bike->GetBaseStats()), race.lent};
}

void TakeResult(Request& request, const Race& race, RaceHost& host) {
  // Must come before the next line: MountOf sets a current race of its own and clears it on
  // return.
  const Mount mount = MountOf(request, race);
  CurrentRace current(race);
  // The bike as it is now: upgrades that were bought just before the start arrive after the announcement.
  const Pace pace(request.ghosts->CourseLength(race.scene), request.account->player.CurrentBikeStats());
  const int time = request.Number("raceTimeMillis");
  // A developer may go below the shortest time, but not below 0.
  if (time < (request.developer ? 0 : pace.ShortestTime())) throw Refusal(409, "nobody rides that fast");

  constexpr int kStarsADeed = 3;
  // A ride of 90000 ms allows 180 deeds, and so 540 stars, if the longest time isn't shorter than
  // that.
  const int mostDeeds = MostDeeds(time, pace);
  const RaceResult result{race, time, Position(request, race, time),
                          Counter(request, "starCount", kStarsADeed * mostDeeds)};
  // The refusals over time and place come before this, so such a request leaves the race open.
  FinishRace(request, race, result.position);
  if (!race.practice) {
    const Wealth before(request.account->player);
    host.Book(request, result);
    ReportDeeds(request, result, mostDeeds, before);
  }
  // Only a developer's time can fail this here; it is kept out of what is noted.
  if (time >= pace.ShortestTime()) NoteResult(request, race.scene, mount, time);
  KeepRecording(request, race, time, pace);
}

}  // namespace server

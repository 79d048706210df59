#include "game/data/bikes/bike_data.h"
#include "game/data/races/race_event.h"
#include "server/races/announced_race.h"
#include "server/races/race_rewards.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

// A race promises the gain of a booster that the player has when it is announced. When another race has used
// the booster up before this one ends, the promise falls. Returns whether one did.
bool DropSpentBoosters(game::RaceRewardsPvp& rewards) {
  bool dropped = false;
  for (game::RewardPlacement& place : rewards.placement)
    for (auto* gains : {&place.currencyGain, &place.techPointsGain})
      for (game::ResourceGain& gain : *gains)
        if (gain.boosterValue.TotalGain() != 0 && !game::BoosterData::IsBoosterOn(gain.resourceId)) {
          gain.boosterValue = {};
          dropped = true;
        }
  return dropped;
}

// The everyday race against three others, for cash, tech points and reputation.
class Ladder : public Subject, public RaceHost {
 public:
  bool Hosts(game::GameMode mode) const override { return mode == game::GameMode::PvpLadder; }

  // The track may have gained rewards and leagues behind him since he rode last.
  void CatchUp(Request& request) override { GainReputation(*request.account, 0); }

  Field Announce(Request& request, Race& race) override {
    game::PlayerData& player = request.account->player;
    const game::BikeData* bike = game::BikeData::Find(race.bikeId);
    player.SetRecentBike(bike);
    if (!bike) throw Refusal(400, "unknown bike");
    if (!player.fuel.Consume(request.now)) throw Refusal(409, "the tank is empty");
    race.rewards = AnnounceRewards(player, *race.Level(), *bike);
    return {};
  }

  // Credits what the game has credited itself when the line was crossed, by the same rules.
  void Book(Request& request, const RaceResult& result) override {
    game::RaceRewardsPvp& rewards = *game::RaceEvent::Current()->RaceRewardsPvp;
    if (DropSpentBoosters(rewards))
      ChangeRewards(request, result.race, rewards);  // they may be doubled later
    game::RaceEndHook::Hook_GetRaceRewards(result.position);
    request.account->player.UpdateGamePlayStatistics(result.Won());
    if (const game::RewardPlacement* placement = result.race.rewards.ForPosition(result.position))
      GainReputation(*request.account, placement->reputationGain.TotalGain());
  }
};

}  // namespace

SUBJECT(Ladder);

}  // namespace server

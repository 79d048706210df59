#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/data/find.h"
#include "game/data/rewards/claim_answers.h"
#include "game/race/autopilot/simulated_race.h"
#include "tests/career/todays_habits.h"
#include "tests/server/career.h"

// A simulated rider really rides the story, or one side story after another, against the recordings that the
// server sends, and claims the boxes on the way. He has a bike of each act's tier. Each duel brings in an
// upgrade for it, and a won one two: with his races on the ladder a player can pay for more.
class StoryRun {
 public:
  struct Duel {
    std::string mission;
    int tier = 0, tries = 0;
    float lead = 0;  // seconds before the opponent, in the first try
  };

  StoryRun(PlayerClient& client, const game::SimulatedRider::Habits& usual, int seed)
      : client_(client), usual_(usual), dice_(seed, "rider") {
    ReadTables();
    storylines_ = PlayerClient::Read<game::StorylinesData>(client.Get("/api/storyline")).storylines;
  }

  // All bikes, and money for every upgrade. Only a developer's server gives them.
  static void Equip(PlayerClient& client) {
    client.Post("/api/dev/shop/bikes");
    client.Order("add cash 2000000");
  }

  // As the tutorial has it before the map opens. Whoever skips the tutorial may come to his first duel
  // without.
  void RaceOnLadder() {
    const std::string level = dice_.Pick(LadderLevels());
    const game::BikeData& bike = *game::BikeData::FindByTier(1);
    const game::SimulatedRace ride = RideOn(level, bike);
    if (ride.Arrived()) Career(client_).Race(level, bike.id, static_cast<int>(ride.time * 1000));
  }

  // Before he skips the rest of the tutorial.
  void RaceTheDog() {
    const std::string level = "Desert_low_04_FTUE1";
    game::PhysicsMapperInput stats;
    stats.SetStatsForTutorial(30);
    const game::SimulatedRace ride = RideOn(level, stats);
    const std::string race =
        PlayerClient::NewRace("FTUE&gameModeParam=RACE_1", level, game::BikeData::FindByTier(1)->id);
    client_.Announce(race);
    EXPECT_EQ(client_.Finish(race, static_cast<int>(ride.time * 1000), 2).status, 200);
  }

  // Until nothing is left, or he has won so many, or a duel seems too hard for him.
  std::vector<Duel> Ride(game::GameMode mode, size_t most = SIZE_MAX) {
    constexpr int kMostTries = 20;
    mode_ = mode;
    std::vector<Duel> duels;
    for (game::PvERaceProgress place = Place(); !place.IsWholeStoryComplete(); place = Place()) {
      const game::PvERaceMission& mission = place.Mission ? *place.Mission : place.Act->missions.front();
      if (mission.rewardOnly) {
        if (!Claim(mission)) break;
        continue;
      }
      if (duels.empty() || duels.back().mission != mission.id) {
        if (duels.size() == most) break;
        duels.push_back({mission.id, place.Act->minBikeTier});
      }
      if (duels.back().tries == kMostTries) break;
      const float lead = Race(mission, place.Act->minBikeTier);
      if (++duels.back().tries == 1) duels.back().lead = lead;
    }
    return duels;
  }

  bool Finished(game::GameMode mode) {
    mode_ = mode;
    return Place().IsWholeStoryComplete();
  }

 private:
  bool IsSideStory() const { return mode_ == game::GameMode::PveStoryline; }

  game::PvERaceProgress Place() {
    const game::PlayerData player = client_.Player();
    if (!IsSideStory())
      return game::PlayerData::GetPveProgress(player.story,
                                              game::DataContext::Current().tables->pveRaces->acts);
    side_ = player.storyline.currentStoryline;
    return game::PlayerData::GetPveProgress(player.storyline, game::FindById(storylines_, side_)->acts);
  }

  bool Claim(const game::PvERaceMission& mission) {
    const std::string address =
        IsSideStory() ? "/api/storyline/claim?storylineId=" + side_ + "&" : "/api/story/claim?";
    const int status = client_.Post(address + "missionId=" + mission.id).status;
    EXPECT_EQ(status, 200) << mission.id;
    return status == 200;
  }

  float Race(const game::PvERaceMission& mission, int tier) {
    const game::BikeData& bike = *game::BikeData::FindByTier(tier);
    const std::string& level = mission.constraints.sceneName;
    const std::string mode = IsSideStory() ? "PVE_STORYLINE" : "PVE_STORY";
    const std::string race = PlayerClient::NewRace(mode + "&gameModeParam=" + mission.id, level, bike.id);
    const int rival = TimesOf(client_, client_.Announce(race).opponents).at(0);

    const game::SimulatedRace ride = RideOn(level, bike);
    const int time = static_cast<int>(ride.time * 1000);
    const bool won = ride.Arrived() && time < rival;
    if (ride.Arrived()) {
      EXPECT_EQ(client_.Finish(race, time, won ? 1 : 2).status, 200) << mission.id;
    }
    Upgrade(bike.id, won ? 2 : 1);
    return static_cast<float>(rival - time) / 1000;
  }

  game::SimulatedRace RideOn(const std::string& level, const game::BikeData& bike) {
    game::PhysicsMapperInput stats;
    stats.SetStats(client_.Player().GetBikeStats(&bike));
    return RideOn(level, stats);
  }

  game::SimulatedRace RideOn(const std::string& level, const game::PhysicsMapperInput& stats) {
    return game::SimulatedRace::Run(level, stats, TodaysHabits(usual_, dice_));
  }

  // Engine, tires, suspension and gearbox in turn.
  void Upgrade(const std::string& bike, int steps) {
    const int bought = std::min(steps_[bike] += steps, 20);
    const game::BikeUpgradeProgress levels{(bought + 3) / 4, (bought + 2) / 4, (bought + 1) / 4, bought / 4};
    EXPECT_EQ(client_.Post("/api/bikes/upgrades?bikeId=" + bike, engine::ToJson(levels)).status, 200);
  }

  PlayerClient& client_;
  const game::SimulatedRider::Habits usual_;
  server::Dice dice_;
  game::GameMode mode_ = game::GameMode::PveStory;
  std::vector<game::StorylineData> storylines_;
  std::string side_;
  std::map<std::string, int> steps_;
};

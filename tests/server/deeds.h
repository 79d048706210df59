#pragma once

#include "game/data/races/level_data.h"
#include "game/data/races/race_counters.h"
#include "game/data/rewards/claim_answers.h"
#include "tests/server/career.h"
#include "tests/server/running_server.h"

// Somebody on a developer's server who does whatever missions and achievements ask for. Each deed returns the
// states that its answer carries.
class ServerDeeds : public RunningServer {
 protected:
  using States = game::BikeUpgradeResponse;

  ServerDeeds() { ReadTables(); }

  static PlayerClient Developed(ServerDeeds& test) {
    test.options.developer = true;
    return test.NewPlayer();
  }
  void Tell(const std::string& command) { EXPECT_EQ(rider.Order(command).status, 200) << command; }

  // Won, with twenty of everything that a race can count. `lead` is that before the fastest opponent, in ms.
  States Race(const std::string& mode = "PVP_LADDER", const std::string& scene = "TRACK_DESERT_MED_2",
              const std::string& bike = "", std::optional<int> lead = {}) {
    now += 200;  // a can of fuel
    const std::string race =
        PlayerClient::NewRace(mode, scene, bike.empty() ? rider.Player().recentBike : bike);
    const auto field = rider.Announce(race);
    const int time = lead ? TimesOf(rider, field.opponents).at(0) - *lead : 45'000;
    std::string counters;
    game::RaceCounters().ForEach(
        [&](std::string_view name, int) { counters += "&" + std::string(name) + "=20"; });
    return rider.Read<States>(rider.Finish(race + counters, time, 1));
  }
  States Duel() {
    for (;;) {
      game::PlayerData player = rider.Player();
      game::DataContext::Current().player = &player;
      const game::PvERaceMission* mission = player.GetCurrentMission();
      game::DataContext::Current().player = nullptr;
      if (!mission) return {};
      if (!mission->rewardOnly)
        return Race("PVE_STORY&gameModeParam=" + mission->id,
                    game::LevelData::FindLevel(mission->constraints.sceneName)->scene);
      EXPECT_EQ(rider.Post("/api/story/claim?missionId=" + mission->id).status, 200);
    }
  }
  // The first thing of this kind that the player can pay.
  States Improve(game::UpgradeType type) {
    game::PlayerData player = rider.Player();
    for (const auto& [id, track] : player.bikes) {
      game::BikeUpgradeProgress levels = player.bikeUpgrades[id];
      levels.Upgrade(type, levels.GetLevel(type) + 1);
      auto answer = rider.Post("/api/bikes/upgrades?bikeId=" + id, engine::ToJson(levels));
      if (answer.status == 200) return rider.Read<States>(answer);
    }
    return {};
  }
  States ImproveAnyPart() {  // each has an end
    const game::PlayerData player = rider.Player();
    const game::BikeUpgradeProgress* levels = player.bikeUpgrades.Find(player.recentBike);
    auto level = [levels](game::UpgradeType type) { return levels ? levels->GetLevel(type) : 0; };
    using enum game::UpgradeType;
    return Improve(std::ranges::min({Engine, Tires, Suspension, Gearbox}, {}, level));
  }
  States Teach() {
    for (const auto& [id, track] : rider.Player().mentors) {
      auto answer =
          rider.Post("/api/mentors/upgrade?mentorId=" + id + "&toLevel=" + std::to_string(track.level + 1));
      if (answer.status == 200) return rider.Read<States>(answer);
    }
    return {};
  }

  PlayerClient rider = Developed(*this);
};

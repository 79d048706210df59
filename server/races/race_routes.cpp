#include "server/races/race_routes.h"

#include <algorithm>

#include "game/data/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/level_data.h"
#include "game/data/race_event.h"
#include "game/data/text.h"
#include "server/races/race_rewards.h"
#include "server/riders/ghosts.h"
#include "server/storage/account.h"
#include "server/storage/database.h"

// Races: whom to ride against and what there is to win, and the result afterwards.
namespace server {

namespace {

using game::GameMode;

// A race between its announcement and its result.
struct Race {
  FIELDS(Race, scene, gameMode, gameModeParam, bikeId, rewards)
  std::string scene;
  std::string gameMode, gameModeParam;
  std::string bikeId;
  game::RaceRewardsPvp rewards;
};

const game::LevelData& Level(const Request& request) {
  const game::LevelData* level = game::LevelData::FindLevelByScene(request.Need("sceneName"));
  if (!level) throw Refusal(400, "unknown level");
  return *level;
}

// The bike that was named, when the player may ride it, or else the one he rode last.
const game::BikeData* RacedBike(const Request& request) {
  const game::PlayerData& player = request.account->player;
  const game::BikeData* bike = game::BikeData::Find(request.Get("bikeId"));
  return player.IsBikeAvailable(bike) ? bike : player.RecentBike();
}

bool CostsFuel(GameMode mode) {
  return mode == GameMode::PvpLadder ||
         (mode == GameMode::Challenge && game::DataContext::Current().IsFlagEnabled("DailyChallengeFuel"));
}

int OpponentCount(GameMode mode) {
  bool duel = mode == GameMode::PveStory || mode == GameMode::PveStoryline || mode == GameMode::Challenge ||
              mode == GameMode::Ftue;
  return duel ? 1 : 3;
}

// Takes the fuel and fixes the prizes. An empty tank stops nobody, but there is nothing to win.
Race BeginRace(Request& request, const game::LevelData& level, GameMode mode) {
  game::PlayerData& player = request.account->player;
  const game::BikeData* bike = RacedBike(request);
  Race race{level.scene, request.Get("gameMode"), request.Get("gameModeParam"), bike ? bike->id : "", {}};
  bool fuelled = !CostsFuel(mode) || player.fuel.Consume(request.now);
  if (mode == GameMode::PvpLadder || mode == GameMode::PveStory || mode == GameMode::PveStoryline)
    player.SetRecentBike(bike);
  if (mode == GameMode::PvpLadder && bike && fuelled) race.rewards = AnnounceRewards(player, level, *bike);

  constexpr int64_t kForgottenAfter = 7 * 86400;  // seconds
  request.database->Run("DELETE FROM races WHERE player = ? AND startedAt < ?", request.playerId,
                        request.now - kForgottenAfter);
  if (std::string uuid = request.Get("raceUuid"); !uuid.empty())
    request.database->Run(
        "INSERT INTO races (player, uuid, startedAt, finished, race) VALUES (?, ?, ?, 0, ?)",
        request.playerId, uuid, request.now, engine::ToJson(race));
  return race;
}

Answer Opponents(Request& request) {
  const game::LevelData& level = Level(request);
  GameMode mode = game::GameModeExtension::FromSnakeCaseString(request.Get("gameMode"));

  // A race that is asked for again, after a crash, is paid for already. One that is over has no more prizes.
  Race race;
  auto known = request.database->Query("SELECT race, finished FROM races WHERE player = ? AND uuid = ?",
                                       request.playerId, request.Get("raceUuid"));
  if (!known.Next()) {
    race = BeginRace(request, level, mode);
  } else if (known.Int(1) == 0) {
    engine::FromJson(known.Text(0), race);
  }

  game::GhostDataResponseDev answer;
  answer.fuel = request.account->player.fuel;
  answer.raceRewards = race.rewards;
  std::string chosen = request.Get("ghostIds");
  if (!chosen.empty()) {
    answer.opponents = request.ghosts->ById(game::Split(chosen, ','), request.address);
  } else {
    int best = request.ghosts->BestTime(request.playerId, level.scene);
    answer.opponents =
        request.ghosts->Opponents(level.scene, OpponentCount(mode), best, request.playerId, request.address);
  }
  return Json(answer);
}

// Credits what the game has credited itself when the line was crossed, by the same rules.
void Book(Request& request, const Race& race, int position, game::SendGhostDataResponse& answer) {
  game::PlayerData& player = request.account->player;
  GameMode mode = game::GameModeExtension::FromSnakeCaseString(race.gameMode);
  auto event = std::make_shared<game::RaceEvent>(race.scene, mode, 0, true, race.gameModeParam);
  event->BikeOverride = game::RaceEvent::BikeOverrideData{game::BikeData::Find(race.bikeId), {}, ""};
  event->RaceRewardsPvp = race.rewards;
  bool won = position == 0;
  if (mode == GameMode::PveStory) {
    const game::PvERaceMission* mission = player.GetCurrentMission();
    if (!mission || mission->id != race.gameModeParam) return;
    event->PvERewards = mission->rewards;
  }
  game::DataContext::Current().race = event;
  game::RaceEndHook::Hook_GetRaceRewards(position);
  if (mode == GameMode::PvpLadder) {
    player.UpdateGamePlayStatistics(won);
    const game::RewardPlacement* placement = race.rewards.ForPosition(position);
    if (placement) answer.newAlerts = GainReputation(*request.account, placement->reputationGain.TotalGain());
  }
  if (mode == GameMode::PveStory && won) player.AdvanceStory_Local();
  game::DataContext::Current().race.reset();
}

Answer Record(Request& request) {
  const game::LevelData& level = Level(request);
  game::PlayerData& player = request.account->player;
  int time = request.Number("raceTimeMillis");
  int position = std::max(request.Number("racePosition", 1), 0) - 1;
  std::string uuid = request.Get("raceUuid"), mode = request.Get("gameMode");
  game::SendGhostDataResponse answer;

  // A race counts once, and only as it was announced.
  auto rows = request.database->Query("SELECT race FROM races WHERE player = ? AND uuid = ? AND finished = 0",
                                      request.playerId, uuid);
  Race race;
  if (rows.Next() && engine::FromJson(rows.Text(0), race) && race.scene == level.scene &&
      race.gameMode == mode) {
    Book(request, race, position, answer);
    request.database->Run("UPDATE races SET finished = 1 WHERE player = ? AND uuid = ?", request.playerId,
                          uuid);
  }

  if (const game::BikeData* bike = RacedBike(request)) {
    game::OpponentData rider;
    rider.bikeId = bike->id;
    const game::BikeSkinData* skin = player.GetSelectedSkin(bike);
    rider.skinId = skin ? skin->id : "";
    rider.playerName = player.playerName;
    rider.publicId = player.publicId;
    rider.characterCustomization = player.characterCustomization;
    rider.victoryAnimation = request.Get("victoryAnimation");
    request.ghosts->Keep(request.playerId, level.scene, mode, time, rider, request.body, request.now);
  }
  answer.story = player.story;
  answer.reputationTrack = player.reputationTrack;
  return Json(answer);
}

}  // namespace

std::vector<Route> RaceRoutes() {
  return {{"POST", "/api/dev/opponents", Opponents}, {"POST", "/api/dev/record", Record}};
}

}  // namespace server

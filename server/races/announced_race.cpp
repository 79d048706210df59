#include "server/races/announced_race.h"

#include <algorithm>
#include <chrono>

#include "game/data/bikes/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "server/calendar/calendar.h"
#include "server/storage/database.h"

namespace server {

namespace {

int64_t Uptime() {
  using namespace std::chrono;
  return duration_cast<seconds>(steady_clock::now().time_since_epoch()).count();
}

}  // namespace

const game::LevelData* Race::Level() const { return game::LevelData::FindLevelByScene(scene); }

void Race::Lend(const std::string& bike, std::optional<game::BikeUpgradeProgress> upgrades,
                const std::string& skin) {
  const game::BikeSkinData* chosen =
      game::DataContext::Current().player->GetSelectedSkin(game::BikeData::Find(bike));
  lent = true;
  bikeId = bike;
  lentUpgrades = upgrades;
  skinId = skin.empty() && chosen ? chosen->id : skin;
}

// The column `finished` is 0 until the result has come, and then the place from 1.
std::optional<StoredRace> FindRace(const Request& request, const std::string& uuid) {
  auto rows = request.database->Query(
      "SELECT race, finished, startedAt FROM races WHERE player = ? AND uuid = ?", request.playerId, uuid);
  StoredRace stored;
  if (!rows.Next() || !engine::FromJson(rows.Text(0), stored.race)) return {};
  stored.race.uuid = uuid;
  stored.startedAt = rows.Int(2);
  stored.finished = rows.Int(1) > 0;
  if (stored.finished) stored.position = static_cast<int>(rows.Int(1) - 1);
  return stored;
}

void StoreRace(const Request& request, Race race) {
  // Practice costs nothing and could be announced without end. With this one, the newest ten may still be on.
  constexpr int kOthersOn = 9;
  if (race.practice)
    request.database->Run(
        "DELETE FROM races WHERE player = ?1 AND uuid IN (SELECT uuid FROM races WHERE player = ?1 AND "
        "finished = 0 AND iif(json_valid(race), race ->> 'practice', 0) ORDER BY startedAt DESC LIMIT -1 "
        "OFFSET ?2)",
        request.playerId, kOthersOn);
  race.uptime = Uptime();
  request.database->Run(
      "INSERT OR REPLACE INTO races (player, uuid, startedAt, finished, race) VALUES (?, ?, ?, 0, ?)",
      request.playerId, race.uuid, request.now, engine::ToJson(race));
}

// Slow motion and breaks only make the clock run ahead of the race. The date may stand still for minutes
// after the machine's clock was put right, and the uptime begins anew with the machine: whichever has seen
// more time pass is right.
bool HadTimeFor(const Request& request, const StoredRace& stored, int milliseconds) {
  constexpr double kFastClock = 1.05, kWholeSeconds = 2;  // of the game; lost by counting in seconds
  const int64_t passed = std::max(request.now - stored.startedAt, Uptime() - stored.race.uptime);
  return milliseconds <= (static_cast<double>(passed) + kWholeSeconds) * kFastClock * 1000;
}

void FinishRace(const Request& request, const Race& race, int position) {
  request.database->Run("UPDATE races SET finished = ? WHERE player = ? AND uuid = ?", int64_t{position} + 1,
                        request.playerId, race.uuid);
}

void ChangeRewards(const Request& request, Race race, const game::RaceRewardsPvp& rewards) {
  race.rewards = rewards;
  request.database->Run("UPDATE races SET race = ? WHERE player = ? AND uuid = ?", engine::ToJson(race),
                        request.playerId, race.uuid);
}

int64_t LostTries(const Request& request, const std::string& gameModeParam) {
  return request.database->Number(
      "SELECT count(*) FROM races WHERE player = ? AND finished != 1 AND "
      "iif(json_valid(race), race ->> 'gameModeParam', '') = ?",
      request.playerId, gameModeParam);
}

// The last one may still be on: the phone slept in the middle of it.
void ForgetOldRaces(const Request& request) {
  request.database->Run(
      "DELETE FROM races WHERE player = ?1 AND startedAt < ?2 AND startedAt < "
      "(SELECT max(startedAt) FROM races WHERE player = ?1)",
      request.playerId, request.now - kWeek);
}

}  // namespace server

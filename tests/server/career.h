#pragma once

#include <algorithm>
#include <functional>

#include "engine/core/resources.h"
#include "game/data/data_context.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/data/tables.h"
#include "server/riders/recorded_ride.h"
#include "server/storage/database.h"
#include "tests/server/player_client.h"

// The game's tables, for the rules that run on this thread.
inline void ReadTables() {
  engine::Resources::SetRoot(CONTENT_DIR);
  game::ReadShippedTables();
}

inline std::vector<std::string> LadderLevels() {
  std::vector<std::string> scenes;
  for (const game::LevelData& level : *game::DataContext::Current().tables->levels)
    if (level.inRandomPool) scenes.push_back(level.scene);
  return scenes;
}

// Before a server starts in this folder: its world is the same in every run.
inline void SeedWorld(const std::filesystem::path& data, int64_t seed) {
  std::filesystem::create_directories(data);
  server::Database(data / "players.sqlite").Run("UPDATE world SET seed = ?", seed);
}

// What the opponents of a race will take, the fastest first, in ms.
inline std::vector<int> TimesOf(PlayerClient& client, const std::vector<game::OpponentData>& riders) {
  std::vector<int> times;
  for (const game::OpponentData& rider : riders)
    times.push_back(server::RecordedRide::Read(client.Download(rider).body).value().time);
  std::ranges::sort(times);
  return times;
}

// A player's ladder races, and how they went against the recordings that he was given. `rest` comes before
// each: it lets the time pass that a new can of fuel takes.
class Career {
 public:
  explicit Career(PlayerClient& client, std::function<void()> rest = {})
      : client_(client), rest_(std::move(rest)) {}

  struct Field {
    std::vector<game::OpponentData> riders;
    std::vector<int> times;  // ms, the fastest first
  };

  Field Race(const std::string& level, const std::string& bike, int time) {
    if (rest_) rest_();
    const std::string race = PlayerClient::NewRace("PVP_LADDER", level, bike);
    Field field{client_.Announce(race).opponents};
    field.times = TimesOf(client_, field.riders);
    const auto ahead = std::ranges::count_if(field.times, [time](int other) { return other < time; });
    EXPECT_EQ(client_.Finish(race, time, static_cast<int>(ahead) + 1).status, 200);
    ++races;
    won += ahead == 0;
    close += std::ranges::any_of(field.times, [time](int other) { return std::abs(other - time) <= 2000; });
    return field;
  }

  int races = 0, won = 0;
  int close = 0;  // somebody finished within two seconds of him

 private:
  PlayerClient& client_;
  std::function<void()> rest_;
};

#include "server/riders/ghosts.h"

#include <algorithm>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/math/numbers.h"
#include "engine/net/crypto.h"
#include "game/data/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/tables.h"
#include "server/riders/recorded_ride.h"
#include "server/storage/database.h"

namespace server {

namespace {

constexpr const char* kNames[] = {"Mika",  "Juno",  "Rafe",   "Odile",  "Tarek", "Wren",  "Bruno",
                                  "Sanne", "Ilya",  "Noor",   "Caspar", "Lumi",  "Dario", "Petra",
                                  "Enzo",  "Freya", "Kofi",   "Marta",  "Soren", "Yuki",  "Amadi",
                                  "Elke",  "Tomas", "Ginger", "Vasco",  "Ines",  "Ravi"};

// Recordings that ship with the game carry no rider, so each gets a name and clothes of its own, always the
// same. `turn` tells the riders of a level apart.
game::OpponentData DressUp(const std::string& id, const std::string& level, uint32_t turn,
                           const std::string& bikeId) {
  uint32_t hash = engine::HashName(id.data(), id.size());
  game::OpponentData rider;
  rider.ghostId = id;
  rider.bikeId = bikeId;
  rider.playerName = kNames[(engine::HashName(level.data(), level.size()) + turn * 5) % std::size(kNames)];
  rider.publicId = "rider-" + std::to_string(hash % 100000);
  const game::BikeData* bike = game::BikeData::Find(bikeId);
  std::vector<const game::BikeSkinData*> skins = game::BikeSkinData::FindSkinsForBike(bike);
  if (!skins.empty()) rider.skinId = skins[hash / 7 % skins.size()]->id;

  game::ClothingData::Gender gender =
      hash / 3 % 2 ? game::ClothingData::Gender::Male : game::ClothingData::Gender::Female;
  rider.characterCustomization.selectedGender = game::ClothingData::SerializeGender(gender);
  game::AvatarConstructInfo& worn = *rider.characterCustomization.ForGender(gender);
  worn.skinTone = static_cast<int>(hash / 11 % 8);
  using Group = game::ClothingData::ClothingGroup;
  for (Group group : {Group::Outfit, Group::Helmet, Group::Goggles}) {
    std::vector<const game::ClothingData*> items = game::ClothingData::FindSet(group, gender);
    if (!items.empty()) worn.clothing.push_back(items[hash / 13 % items.size()]->id);
  }
  return rider;
}

}  // namespace

Ghosts::Ghosts(Database& database, const std::filesystem::path& folder) : database_(database) {
  std::error_code error;
  std::vector<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error))
    if (entry.path().extension() == ".ghost") files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  uint32_t turn = 0;
  for (const std::filesystem::path& file : files) {
    std::string recording = engine::ReadFile(file).value_or("");
    std::optional<RecordedRide> ride = RecordedRide::Read(recording);
    if (!ride) {
      engine::Log::Error("Ghosts", file.string() + " is no sound recording");
      continue;
    }
    // "TRACK_DESERT_MED_2/BIKE_TIER_1_KTM_125XC-good.ghost": the level, the bike, and who rode it.
    std::string level = file.parent_path().filename(), name = file.stem();
    std::string bikeId = name.substr(0, name.find('-'));
    if (!game::BikeData::Find(bikeId)) bikeId = "BIKE_TIER_1_KTM_125XC";
    turn = shipped_.empty() || shipped_.back().level != level ? 0 : turn + 1;
    std::string id = "shipped." + level + "." + name;
    game::OpponentData rider = DressUp(id, level, turn, bikeId);
    rider.checksum = engine::Sha256Hex(recording);
    shipped_.push_back({level, ride->time, ride->distance, std::move(rider), std::move(recording)});
  }
}

std::vector<game::OpponentData> Ghosts::Opponents(const std::string& level, int count, int time,
                                                  int64_t player, const std::string& address) const {
  struct Candidate {
    int time;
    game::OpponentData rider;
  };
  std::vector<Candidate> candidates;
  for (const Shipped& ghost : shipped_)
    if (ghost.level == level) candidates.push_back({ghost.time, ghost.rider});
  // The best ride of each other player, and of those the ones closest to this player's.
  auto rows = database_.Query(
      "SELECT min(time) AS best, rider FROM ghosts WHERE level = ? AND player != ? GROUP BY player "
      "ORDER BY abs(best - ?) LIMIT 50",
      level, player, time == 0 ? INT32_MAX : time);
  while (rows.Next()) {
    Candidate candidate{static_cast<int>(rows.Int(0)), {}};
    if (engine::FromJson(rows.Text(1), candidate.rider)) candidates.push_back(std::move(candidate));
  }
  std::stable_sort(candidates.begin(), candidates.end(),
                   [](const Candidate& a, const Candidate& b) { return a.time < b.time; });

  // Neighbours in the ranking around the player, at least one of them faster where there is one: somebody to
  // beat and somebody to chase. A newcomer meets the slowest.
  size_t wanted = std::min<size_t>(std::max(count, 0), candidates.size());
  size_t faster = std::count_if(candidates.begin(), candidates.end(), [time](const Candidate& candidate) {
    return time == 0 || candidate.time < time;
  });
  size_t ahead = time == 0 ? wanted : (wanted + 1) / 2;
  size_t first = std::min(faster - std::min(faster, ahead), candidates.size() - wanted);
  std::vector<game::OpponentData> opponents;
  for (size_t i = first; i < first + wanted; ++i) {
    candidates[i].rider.url = address + "/ghosts/" + candidates[i].rider.ghostId;
    opponents.push_back(std::move(candidates[i].rider));
  }
  return opponents;
}

std::vector<game::OpponentData> Ghosts::ById(const std::vector<std::string>& ids,
                                             const std::string& address) const {
  std::vector<game::OpponentData> opponents;
  for (const std::string& id : ids) {
    game::OpponentData rider;
    for (const Shipped& ghost : shipped_)
      if (ghost.rider.ghostId == id) rider = ghost.rider;
    auto rows = database_.Query("SELECT rider FROM servedGhosts WHERE id = ?", id);
    if (rows.Next()) engine::FromJson(rows.Text(0), rider);
    if (rider.ghostId.empty()) continue;
    rider.url = address + "/ghosts/" + id;
    opponents.push_back(std::move(rider));
  }
  return opponents;
}

void Ghosts::Keep(int64_t player, const std::string& level, const std::string& mode, int time,
                  const game::OpponentData& rider, std::string_view recording, int64_t now) {
  auto held = database_.Query("SELECT time FROM ghosts WHERE player = ? AND level = ? AND mode = ?", player,
                              level, mode);
  if (held.Next() && held.Int(0) <= time) return;
  constexpr int64_t kDay = 86400;
  database_.Run("DELETE FROM beatenGhosts WHERE beatenAt < ?", now - kDay);
  database_.Run(
      "INSERT INTO beatenGhosts (id, player, beatenAt, rider, recording) "
      "SELECT id, player, ?, rider, recording FROM ghosts WHERE player = ? AND level = ? AND mode = ?",
      now, player, level, mode);

  game::OpponentData kept = rider;
  kept.ghostId = engine::NewGuid();
  kept.checksum = engine::Sha256Hex(recording);
  database_.Run(
      "INSERT OR REPLACE INTO ghosts (id, player, level, mode, time, rider, recording) VALUES (?, ?, ?, ?, "
      "?, ?, ?)",
      kept.ghostId, player, level, mode, time, engine::ToJson(kept), recording);
}

std::optional<std::string> Ghosts::Recording(const std::string& id) const {
  for (const Shipped& ghost : shipped_)
    if (ghost.rider.ghostId == id) return ghost.recording;
  auto rows = database_.Query("SELECT recording FROM servedGhosts WHERE id = ?", id);
  if (!rows.Next()) return {};
  return rows.Text(0);
}

int Ghosts::BestTime(int64_t player, const std::string& level) const {
  auto rows = database_.Query("SELECT min(time) FROM ghosts WHERE player = ? AND level = ?", player, level);
  return rows.Next() ? static_cast<int>(rows.Int(0)) : 0;
}

int Ghosts::TimeOf(const std::string& id) const {
  for (const Shipped& ghost : shipped_)
    if (ghost.rider.ghostId == id) return ghost.time;
  std::optional<RecordedRide> ride = RecordedRide::Read(Recording(id).value_or(""));
  return ride ? ride->time : 0;
}

float Ghosts::CourseLength(const std::string& level) const {
  const Shipped* ride = game::FindBy(shipped_, &Shipped::level, level);
  return ride ? ride->distance : 0;
}

}  // namespace server

/*
 * Answers for the tutorial's opponents out of recordings that are read once, at construction.
 * RideIn packs the race and the number of lost tries into an id, and the other methods work out
 * what they need from that id again, so nothing is stored for a ride. TimeOf decides whether an id
 * is good, and Recording and Find build on its answer.
 */
#include "server/riders/duels.h"

#include <algorithm>
#include <charconv>

#include "engine/core/resources.h"
#include "engine/net/crypto.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_databases.h"
#include "game/data/text.h"
#include "server/riders/ghosts.h"
#include "server/riders/recorded_ride.h"

namespace server {

namespace {

struct Duel {
  std::string_view race, character, name;
  // RideIn then leaves the tries at 0, so losing makes him no slower.
  bool meantToBeLost = false;
};
constexpr Duel kDuels[] = {{"RACE_1", game::NPCCharacter::KEY_CHARACTER_THE_DOG, "The Dog"},
                           {"RACE_2", game::NPCCharacter::KEY_CHARACTER_DALEN, "Dalen", true},
                           {"RACE_3", game::NPCCharacter::KEY_CHARACTER_DALEN, "Dalen"}};

constexpr int kMostTries = 4;  // that make a difference; then somebody wins who never lets go of the throttle
constexpr int kMercy = 8;      // per cent of the time for each of them

struct Ride {
  const Duel* duel = nullptr;
  int tries = 0;
};

Ride ReadId(std::string_view id) {
  const std::vector<std::string> parts = game::Split(id, '.');
  if (parts.size() != 3 || parts[0] != "duel") return {};
  const auto* duel = std::ranges::find(kDuels, std::string_view(parts[1]), &Duel::race);
  // Stays -1 when there are no digits to read, and is refused below.
  int tries = -1;
  std::from_chars(parts[2].data(), parts[2].data() + parts[2].size(), tries);
  if (duel == std::end(kDuels) || tries < 0 || tries > kMostTries) return {};
  return {duel, tries};
}

}  // namespace

Duels::Duels(const std::filesystem::path& ghosts) {
  std::error_code error;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(ghosts, error)) {
    if (entry.path().extension() != ".duel") continue;
    std::string recording = engine::ReadFile(entry.path()).value_or("");
    // TimeOf uses Read's result without a check, so a recording that can't be read must not get
    // in. The file's stem is the race: of two files for one race the later replaces the other.
    if (RecordedRide::Read(recording)) recordings_[entry.path().stem().string()] = std::move(recording);
  }
}

std::string Duels::RideIn(std::string_view race, int64_t lostTries) const {
  const auto* duel = std::ranges::find(kDuels, race, &Duel::race);
  if (duel == std::end(kDuels) || !recordings_.contains(race)) return "";
  const int64_t tries = duel->meantToBeLost ? 0 : std::clamp<int64_t>(lostTries, 0, kMostTries);
  return "duel." + std::string(race) + "." + std::to_string(tries);
}

std::optional<game::OpponentData> Duels::Find(std::string_view id) const {
  const std::optional<std::string> recording = Recording(id);
  if (!recording) return {};
  const Duel& duel = *ReadId(id).duel;
  game::OpponentData opponent;
  opponent.ghostId = id;
  opponent.url = std::string(Ghosts::kPath) + opponent.ghostId;
  // Taken over the slowed recording, which Recording gives out for this id, and not over the
  // file's.
  opponent.checksum = engine::Sha256Hex(*recording);
  opponent.playerName = duel.name;
  if (const auto* look = game::DataManager::NpcVisualsDatabase().FindOpponent(duel.character)) {
    opponent.bikeId = look->bikeId;
    opponent.skinId = look->bikeSkinId;
  }
  return opponent;
}

std::optional<std::string> Duels::Recording(std::string_view id) const {
  const int time = TimeOf(id);
  if (time == 0) return {};
  // A time other than 0 means that the id names a duel and that its recording is here, so neither
  // is checked again.
  return Retimed(recordings_.find(ReadId(id).duel->race)->second, time);
}

int Duels::TimeOf(std::string_view id) const {
  const Ride ride = ReadId(id);
  auto recording = ride.duel ? recordings_.find(ride.duel->race) : recordings_.end();
  if (recording == recordings_.end()) return 0;
  // Three lost tries turn 50000 ms into 50000 * 124 / 100 = 62000 ms.
  return RecordedRide::Read(recording->second)->time * (100 + kMercy * ride.tries) / 100;
}

}  // namespace server

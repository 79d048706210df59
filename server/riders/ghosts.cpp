/*
 * Finds opponents and their recordings for an id, from three sources that are asked in turn: the
 * tutorial's duels, the made-up riders and the players' own rides. The first two are worked out
 * from the id, the courses and the population; the third are rows in the database. Queries for
 * opponents compare the road of a ride with that of the level's course, so a changed road hides
 * the old rides. Keep puts a player's better ride in the place of his last one and tidies up at
 * the same time.
 */
#include "server/riders/ghosts.h"

#include <charconv>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/net/crypto.h"
#include "game/data/text.h"
#include "server/calendar/calendar.h"
#include "server/riders/population.h"
#include "server/riders/recorded_ride.h"
#include "server/storage/database.h"

namespace server {

namespace {

// The address is made from the id at each reading, whatever address the JSON holds.
std::optional<game::OpponentData> StoredRider(const std::string& json) {
  game::OpponentData rider;
  if (!engine::FromJson(json, rider)) return {};
  rider.url = std::string(Ghosts::kPath) + rider.ghostId;
  return rider;
}

// The rider's JSON must be the first column; others may follow for the query's own use. Rows that
// can't be read are left out, so there may be fewer riders than the query found.
std::vector<game::OpponentData> StoredRiders(auto rows) {
  std::vector<game::OpponentData> riders;
  while (rows.Next())
    if (std::optional<game::OpponentData> rider = StoredRider(rows.Text(0)))
      riders.push_back(std::move(*rider));
  return riders;
}

}  // namespace

Ghosts::Ghosts(Database& database, const std::filesystem::path& folder)
    : database_(database), duels_(folder) {
  std::error_code error;
  for (const auto& entry : std::filesystem::directory_iterator(folder, error)) {
    const std::string level = entry.path().filename();
    if (std::optional<Course> course = Course::Read(entry.path())) {
      // Roads had no names when the first rides were kept.
      database_.Run("UPDATE ghosts SET road = ? WHERE level = ? AND road = 0", course->road(), level);
      courses_.emplace(level, std::move(*course));
    } else {
      engine::Log::Error("Ghosts", entry.path().string() + " lacks rides; its level has no opponents");
    }
  }
}

const Course* Ghosts::FindCourse(std::string_view level) const {
  auto found = courses_.find(level);
  return found != courses_.end() ? &found->second : nullptr;
}

// Without a course this is 0, and the queries then match just those rides whose road isn't known
// either.
int64_t Ghosts::RoadOf(std::string_view level) const {
  const Course* course = FindCourse(level);
  return course ? course->road() : 0;
}

float Ghosts::CourseLength(std::string_view level) const {
  const Course* course = FindCourse(level);
  return course ? course->Length() : 0;
}

std::string Ghosts::ShippedId::Text() const {
  return "shipped." + level + "." + std::to_string(time) + "." + std::to_string(rider);
}

std::optional<Ghosts::ShippedId> Ghosts::ReadId(std::string_view id) const {
  const std::vector<std::string> parts = game::Split(id, '.');
  if (parts.size() != 4) return {};
  ShippedId read{parts[1]};
  std::from_chars(parts[2].data(), parts[2].data() + parts[2].size(), read.time);
  std::from_chars(parts[3].data(), parts[3].data() + parts[3].size(), read.rider);
  const Course* course = FindCourse(read.level);
  // Writing the id anew and comparing catches a wrong first word, digits that can't be read and
  // other spellings of a number: 061000 is read as 61000 and written without the zero. So a ride
  // has one id. The time must also be one that the course has a recording for. Whether there is
  // such a rider is left to RiderOf.
  if (read.Text() != id || !course || course->Recordable(static_cast<float>(read.time)) != read.time)
    return {};
  return read;
}

game::OpponentData Ghosts::Ride(const Rider& rider, const std::string& level, int time) const {
  game::OpponentData opponent = rider.AsOpponent();
  opponent.ghostId = ShippedId{level, time, rider.number}.Text();
  // Also guards the next lines: ReadId refuses a level without a course, so FindCourse can't
  // return null there.
  if (!ReadId(opponent.ghostId)) throw std::invalid_argument("there is no ride " + opponent.ghostId);
  opponent.url = std::string(kPath) + opponent.ghostId;
  opponent.checksum = engine::Sha256Hex(FindCourse(level)->Recording(time, rider.power));
  return opponent;
}

std::vector<game::OpponentData> Ghosts::OfOtherPlayers(int64_t player, const std::string& level, int time,
                                                       int within) const {
  // With min() SQLite takes the bare column `rider` from the row of the least time, so the two
  // belong together. It is the player's fastest ride within the limits, not his closest: around
  // 60000 ms, give or take 1800, somebody with 58500 and 60100 stands here with 58500.
  return StoredRiders(database_.Query(
      "SELECT rider, min(time) AS best FROM ghosts WHERE level = ?1 AND road = ?5 AND player != ?2 "
      "AND time BETWEEN ?3 - ?4 AND ?3 + ?4 GROUP BY player ORDER BY abs(best - ?3) LIMIT 10",
      level, player, time, within, RoadOf(level)));
}

std::vector<game::OpponentData> Ghosts::OfPhase(int64_t player, const std::string& level,
                                                const std::string& phase, int time) const {
  return StoredRiders(
      database_.Query("SELECT rider FROM ghosts WHERE level = ? AND road = ? AND phase = ? AND player != ? "
                      "ORDER BY abs(time - ?) LIMIT 10",
                      level, RoadOf(level), phase, player, time));
}

std::optional<game::OpponentData> Ghosts::BestOf(const std::string& publicId,
                                                 const std::string& level) const {
  // Looks at all modes and phases alike.
  auto rows = database_.Query(
      "SELECT rider FROM ghosts JOIN players ON players.id = ghosts.player WHERE publicId = ? AND level = ? "
      "AND road = ? ORDER BY time LIMIT 1",
      publicId, level, RoadOf(level));
  return rows.Next() ? StoredRider(rows.Text(0)) : std::nullopt;
}

const Rider* Ghosts::RiderOf(std::string_view id, const Population& population) const {
  std::optional<ShippedId> shipped = ReadId(id);
  return shipped ? population.Find(shipped->rider) : nullptr;
}

std::optional<game::OpponentData> Ghosts::Find(const std::string& id, const Population& population) const {
  if (std::optional<game::OpponentData> character = duels_.Find(id)) return character;
  // RiderOf has found somebody, so ReadId succeeds here as well.
  if (const Rider* rider = RiderOf(id, population)) return Ride(*rider, ReadId(id)->level, TimeOf(id));
  auto rows = database_.Query("SELECT rider, recording FROM servedGhosts WHERE id = ?", id);
  if (!rows.Next()) return {};
  const std::string recording = rows.Text(1);
  std::optional<game::OpponentData> rider = StoredRider(rows.Text(0));
  // A ride that was stored without a checksum passes, and is judged by whether it can be read.
  const bool intact = rider && (rider->checksum.empty() || rider->checksum == engine::Sha256Hex(recording));
  if (intact && RecordedRide::Read(recording)) return rider;
  // Damaged, or kept when the server still believed rides that the game can't show.
  database_.Run("DELETE FROM ghosts WHERE id = ?", id);
  // The id may be that of a current ride or of a beaten one, so both tables are cleared. Though
  // const, Find thus changes the database.
  database_.Run("DELETE FROM beatenGhosts WHERE id = ?", id);
  return {};
}

std::optional<std::string> Ghosts::Recording(const std::string& id, const Population& population) const {
  if (std::optional<std::string> duel = duels_.Recording(id)) return duel;
  const Rider* rider = RiderOf(id, population);
  return rider ? FindCourse(ReadId(id)->level)->Recording(TimeOf(id), rider->power) : PlayersRecording(id);
}

std::optional<std::string> Ghosts::PlayersRecording(const std::string& id) const {
  auto rows = database_.Query("SELECT recording FROM servedGhosts WHERE id = ?", id);
  if (!rows.Next()) return {};
  return rows.Text(0);
}

int Ghosts::TimeOf(const std::string& id) const {
  if (const int time = duels_.TimeOf(id)) return time;
  if (std::optional<ShippedId> shipped = ReadId(id)) return shipped->time;
  // Comes last because it has to fetch the whole recording; the other two need no query.
  return RecordedRide::TimeIn(PlayersRecording(id).value_or(""));
}

void Ghosts::Keep(int64_t player, const Shelf& shelf, int time, const game::OpponentData& rider,
                  std::string_view recording, int64_t now) {
  constexpr int64_t kPhasesKept = 60 * kDay;
  const int64_t road = RoadOf(shelf.level);
  std::string beaten;
  if (auto held = database_.Query(
          "SELECT id, time, road FROM ghosts WHERE player = ? AND level = ? AND mode = ? AND phase = ?",
          player, shelf.level, shelf.mode, shelf.phase);
      held.Next()) {
    // On the same road an equal time changes nothing. On a new road even a slower ride takes the
    // place: 70000 ms replaces 61000, which was ridden on a road that is gone. While the road
    // isn't known, the time alone decides.
    if (held.Int(1) <= time && (held.Int(2) == road || road == 0)) return;
    beaten = held.Text(0);
  }
  database_.Run("DELETE FROM beatenGhosts WHERE beatenAt < ?", now - kDay);
  // Must run before the ride is replaced, and before old phases are cleared, since either may
  // remove the row that is copied. The copy keeps its id, so a race that already holds it still
  // finds the recording.
  database_.Run(
      "INSERT INTO beatenGhosts (id, player, beatenAt, rider, recording) "
      "SELECT id, player, ?, rider, recording FROM ghosts WHERE id = ?",
      now, beaten);
  // Replaced recordings are kept for a while, for races that are loading them.
  constexpr int kMostBeaten = 10;
  // Skips the player's ten latest and deletes the rest; LIMIT -1 means no limit, which SQLite
  // wants before OFFSET.
  database_.Run(
      "DELETE FROM beatenGhosts WHERE rowid IN "
      "(SELECT rowid FROM beatenGhosts WHERE player = ? ORDER BY rowid DESC LIMIT -1 OFFSET ?)",
      player, kMostBeaten);
  // Rides without a phase don't age. Only this player's are looked at, so old ones stay until he
  // next has a ride to keep.
  database_.Run("DELETE FROM ghosts WHERE player = ? AND phase != '' AND keptAt < ?", player,
                now - kPhasesKept);

  game::OpponentData kept = rider;
  // Each kept recording gets an id of its own, so an id that was handed out earlier doesn't come
  // to mean another ride. The JSON and the row must carry the same one.
  kept.ghostId = engine::NewGuid();
  kept.checksum = engine::Sha256Hex(recording);
  database_.Run(
      "INSERT OR REPLACE INTO ghosts (id, player, level, mode, phase, keptAt, time, rider, recording, road) "
      "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
      kept.ghostId, player, shelf.level, shelf.mode, shelf.phase, now, time, engine::ToJson(kept), recording,
      road);
}

}  // namespace server

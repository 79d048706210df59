#include <algorithm>

#include "game/data/bikes/bike_skins.h"
#include "game/data/races/level_data.h"
#include "game/data/text.h"
#include "server/calendar/calendar.h"
#include "server/races/announced_race.h"
#include "server/races/race_results.h"
#include "server/riders/ghosts.h"
#include "server/riders/matchmaking.h"
#include "server/riders/riders.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

// Races of every mode: whom to ride against and what there is to win, and the result afterwards. What a mode
// costs and gives is its host's business.
namespace server {

namespace {

using game::GameMode;

const game::LevelData& Level(const Request& request) {
  const game::LevelData* level = game::LevelData::FindLevelByScene(request.Need("sceneName"));
  if (!level) throw Refusal(400, "unknown level");
  return *level;
}

RaceHost& Host(const Request& request) {
  GameMode mode = game::GameModeExtension::FromSnakeCaseString(request.Need("gameMode"));
  if (mode == GameMode::Undefined) throw Refusal(400, "unknown game mode");
  for (RaceHost* host : request.subjects->All<RaceHost>())
    if (host->Hosts(mode)) return *host;
  throw Refusal(410, "no such race is on");
}

// On the bike that was named, when the player may ride it, or else on the one he rode last.
Race AskedFor(const Request& request) {
  const game::PlayerData& player = request.account->player;
  const game::BikeData* bike = game::BikeData::Find(request.Get("bikeId"));
  if (!player.IsBikeAvailable(bike)) bike = player.RecentBike();
  const game::BikeSkinData* skin = player.GetSelectedSkin(bike);
  Race race;
  race.uuid = request.Get("raceUuid");
  race.scene = Level(request).scene;
  race.gameMode = request.Get("gameMode");
  race.gameModeParam = request.Get("gameModeParam");
  race.bikeId = bike ? bike->id : "";
  race.skinId = skin ? skin->id : "";
  return race;
}

std::vector<Race::Opponent> LineUp(Request& request, const Race& race, const Field& field) {
  const Ghosts& ghosts = *request.ghosts;
  std::vector<game::OpponentData> riders;
  for (const std::string& id : field.ghostIds) {
    if (std::ssize(riders) >= field.count) break;
    if (auto rider = ghosts.Find(id, Riders::Of(request))) riders.push_back(std::move(*rider));
  }
  const int free = field.count - static_cast<int>(riders.size());
  if (riders.empty() || (field.filledUp && free > 0)) {
    for (const game::OpponentData& rider : riders)  // nobody rides twice in one race
      request.account->State<Form>().NoteOpponent(rider.publicId);
    std::ranges::move(DrawField(request, race.scene, MountOf(request, race), free),
                      std::back_inserter(riders));
  }
  std::vector<Race::Opponent> opponents;
  for (game::OpponentData& rider : riders) {
    int time = ghosts.TimeOf(rider.ghostId);
    opponents.push_back({std::move(rider), time});
  }
  return opponents;
}

// The ids of recordings, or of riders, whose best rides are meant.
std::vector<std::string> Chosen(const Request& request, const std::string& ids, const std::string& scene) {
  std::vector<std::string> chosen = game::Split(ids, ',');
  const Course* course = request.ghosts->FindCourse(scene);
  for (std::string& id : chosen) {
    const Rider* rider = Riders::Of(request).FindByPublicId(id);
    if (auto ride = request.ghosts->BestOf(id, scene)) {
      id = ride->ghostId;
    } else if (rider && course) {
      const int time = course->Recordable(course->Time(rider->skill, rider->power));
      id = request.ghosts->Ride(*rider, scene, time).ghostId;
    }
  }
  return chosen;
}

Race Announce(Request& request, RaceHost& host) {
  constexpr size_t kLongestName = 100;
  Race race = AskedFor(request);
  if (race.uuid.size() > kLongestName || race.gameModeParam.size() > kLongestName)
    throw Refusal(400, "the race's name is too long");
  Field field = host.Announce(request, race);
  for (RaceSponsor* sponsor : request.subjects->All<RaceSponsor>()) sponsor->AddOffers(request, race);
  // Whoever could choose his opponents would win every race.
  std::string chosen = request.Get("ghostIds");
  if (!chosen.empty() && request.developer) field.ghostIds = Chosen(request, chosen, race.scene);
  race.opponents = LineUp(request, race, field);
  if (!race.uuid.empty()) StoreRace(request, race);
  return race;
}

// A race that is asked for again, after a crash, is the same race and paid for already. One that is over has
// no more prizes.
Answer Opponents(Request& request) {
  RaceHost& host = Host(request);
  std::optional<StoredRace> known = FindRace(request, request.Get("raceUuid"));
  if (known && known->race.scene != Level(request).scene) throw Refusal(409, "that race is on another level");
  Race race = known ? std::move(known->race) : Announce(request, host);

  game::GhostDataResponseDev answer;
  answer.fuel = request.account->player.fuel;
  answer.raceRewards = known && known->finished ? game::RaceRewardsPvp{} : race.rewards;
  for (Race::Opponent& opponent : race.opponents) {
    opponent.rider.url.insert(0, request.address);  // the port is another at each start
    answer.opponents.push_back(std::move(opponent.rider));
  }
  for (const auto* states : {&request.states->eventStates, &request.states->customEventsStates})
    if (!states->empty()) answer.eventState = states->back();
  return Json(answer);
}

// A race counts once, and only as it was announced.
Answer Record(Request& request) {
  RaceHost& host = Host(request);
  const game::LevelData& level = Level(request);
  std::optional<StoredRace> known = FindRace(request, request.Get("raceUuid"));
  if (known && !known->finished && known->race.scene == level.scene &&
      known->race.gameMode == request.Get("gameMode")) {
    if (!request.developer && !HadTimeFor(request, *known, request.Number("raceTimeMillis")))
      throw Refusal(409, "the race can't be over yet");
    TakeResult(request, known->race, host);
  }

  const game::PlayerData& player = request.account->player;
  game::SendGhostDataResponse answer = *request.states;
  answer.story = player.story;
  answer.reputationTrack = player.reputationTrack;
  for (const game::Alert& alert : player.alerts)
    if (alert.ordinal > request.alertsBefore) answer.newAlerts.push_back(alert);
  return Json(answer);
}

struct RaceArchive {
  FIELDS(RaceArchive, tidied)
  Bookmark tidied;
};

// Of the tutorial, where the race's parameter names a duel.
Field LessonField(const Request& request, const Race& race) {
  const std::string duel =
      request.ghosts->OfTutorial().RideIn(race.gameModeParam, LostTries(request, race.gameModeParam));
  return duel.empty() ? Field{1} : Field{1, {duel}};
}

// It hosts the races that cost nothing and give nothing itself: lessons, and live duels.
class Races : public Subject, public RaceHost {
 public:
  std::vector<Route> Routes() const override {
    return {{"POST", "/api/dev/opponents", Opponents}, {"POST", "/api/dev/record", Record}};
  }
  void CatchUp(Request& request) override {
    if (request.account->State<RaceArchive>().tidied.TurnTo(kDays, request.now)) ForgetOldRaces(request);
  }

  bool Hosts(GameMode mode) const override {
    return mode == GameMode::Ftue || mode == GameMode::Tutorial || mode == GameMode::Pvp;
  }
  Field Announce(Request& request, Race& race) override {
    race.practice = true;
    bool lesson = race.Mode() != GameMode::Pvp;
    if (lesson && game::BikeData::Find(request.Get("bikeId"))) race.Lend(request.Get("bikeId"));
    if (race.Mode() == GameMode::Ftue) return LessonField(request, race);
    return {3, game::Split(request.Get("ghostIds"), ',')};
  }
};

}  // namespace

SUBJECT(Races);

}  // namespace server

// The catalogue's events around races and daily challenges.
#include <climits>

#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_context.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/telemetry/hits/hit.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {

namespace {

// False as well when there is no current race, so callers needn't check for one first.
bool IsRaceOf(GameMode mode) { return RaceEvent::Current() && RaceEvent::Current()->GameMode == mode; }

// Null unless the race is one of a challenge.
const ChallengeData* CurrentChallenge() {
  if (!IsRaceOf(GameMode::Challenge)) return nullptr;
  return Upstairs<ServiceFacts>().GetChallengeData(RaceEvent::Current()->GameModeParam);
}

// Empty when there is no player or no recent bike.
std::string RecentBikeId() {
  const PlayerData* player = DataContext::Current().player;
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  return bike ? bike->id : "";
}

// Describes the player's recent bike. Without a player or a bike nothing is added, and the event
// still goes out without these keys.
void AddBike(Hit& hit) {
  const PlayerData* player = DataContext::Current().player;
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  if (!bike) return;
  BikeStats stats = player->CurrentBikeStats();
  const TechTreeData* tree = bike->TechTree();
  // A missing skin leaves its key out, whereas a missing tech tree below is reported as empty
  // text.
  if (const BikeSkinData* skin = player->GetSelectedSkin(bike)) hit.With("selected_skin", skin->id);
  hit.With("bike_id", bike->id)
      .With("bike_reputation", player->GetBikeReputation(bike))
      .With("bike_power", player->GetBikePower(bike))
      .With("acceleration", stats.acceleration)
      .With("suspension", stats.suspension)
      .With("traction", stats.traction)
      .With("topspeed", stats.topSpeed)
      .With("manufacturer", bike->manufacturer)
      .With("tech_tree", tree ? tree->id : "");
}

// Accepts null, so the result of CurrentChallenge can be passed on unchecked.
void AddChallenge(Hit& hit, const ChallengeData* challenge) {
  if (!challenge) return;
  hit.With("challenge_tier", challenge->progress.selectedTier)
      .With("challenge_mission", challenge->progress.currentMission)
      .With("challenge_end_time", challenge->endsAt);
}

// Rows are counted with the player's own among them.
void AddOpponents(Hit& hit) {
  int place = 0;
  for (const RaceFacts::ScoreRow& row : Upstairs<RaceFacts>().Scores()) {
    // The number rises before rows without an opponent's bike are skipped, so it stays the place
    // in the list. If the second of three rows is skipped, the keys end in 1 and 3.
    std::string number = std::to_string(++place);
    if (!row.opponentBikeId) continue;
    // Converting a float outside the range of int is undefined, so such a score is reported as
    // INT_MIN. As a float INT_MAX rounds up to 2147483648, which is why the comparison has to be
    // strict.
    bool fits = std::abs(row.score) < static_cast<float>(INT_MAX);
    hit.With("opponent_time_" + number, fits ? static_cast<int>(row.score) : INT_MIN)
        .With("opponent_bike_" + number, *row.opponentBikeId);
  }
}

// Once for all races, and once for those of this mode.
void SendByMode(Hit& hit, const std::string& name, std::optional<double> value = {}) {
  // The mode is read back from the parameters, so the Hit must carry "game_mode", as the callers
  // expect of one made by OfSession. "RaceStart" is then sent as "RaceStartCommon" and as
  // "RaceStart__" followed by the mode.
  std::string mode = platform::TextOf(hit.parameters().Get("game_mode"));
  hit.Send(name + "Common", value).Send(AnalyticsHit::ParseName({name, mode}), value);
}

}  // namespace

ItemSource AnalyticsHit::GetItemSourceByGameMode(GameMode mode) { return RaceEvent::SourceOf(mode); }

// Joins the parts with two underscores. The first part is recognised by its address, not its text,
// so equal parts are still separated. An empty part keeps its separator: "A" and "" give "A__".
std::string AnalyticsHit::ParseName(std::initializer_list<std::string_view> names) {
  std::string whole;
  for (const std::string_view& name : names) whole.append(&name == names.begin() ? "" : "__").append(name);
  return whole;
}

// The race events are sent before the menu change and the brand impressions are reported.
void AnalyticsHit::RaceStart() {
  Hit hit = Hit::OfSession();
  AddBike(hit);
  AddChallenge(hit, CurrentChallenge());
  SendByMode(hit, "RaceStart");
  EnterMenu("RACE");
  BrandImpression(1);
  AnalyticsService::CheckBikeBrandImpression(RecentBikeId());
}

// Sends two events for an ordinary race and three for one of a challenge, where the mission's
// abort goes first with the current mission as its value.
void AnalyticsHit::RaceAbort() {
  Hit hit = Hit::OfSession();
  AddBike(hit);
  const ChallengeData* challenge = CurrentChallenge();
  AddChallenge(hit, challenge);
  if (challenge) hit.Send("DailyChallengeMissionAbort", challenge->progress.currentMission);
  SendByMode(hit, "RaceAbort");
}

// Unlike start and abort, a restart carries no challenge parameters.
void AnalyticsHit::RaceRestart() {
  Hit hit = Hit::OfSession();
  AddBike(hit);
  SendByMode(hit, "RaceRestart");
}

// A time or position of zero or less counts as unknown and is left out of the parameters. The
// position is still passed unchanged as the value of the race events.
void AnalyticsHit::RaceFinish(int raceTimeMillis, int racePosition, std::string_view scene,
                              std::string_view bikeId) {
  Hit hit = Hit::OfSession();
  if (raceTimeMillis > 0) hit.With("time", raceTimeMillis);
  if (racePosition > 0) hit.With("position", racePosition);
  AddBike(hit);
  if (const ChallengeData* challenge = CurrentChallenge()) {
    AddChallenge(hit, challenge);
    // Only first place completes the mission; an unknown position of 0 is reported as a failure
    // too.
    hit.Send(racePosition == 1 ? "DailyChallengeMissionComplete" : "DailyChallengeMissionFail",
             challenge->progress.currentMission);
  } else if (IsRaceOf(GameMode::PvpLadder)) {
    // Writes straight into the shared map, so the race events sent below carry these statistics.
    AnalyticsService::AddGameplayStatsToParams(hit.parameters(), bikeId);
  }
  // Opponents are listed only for a result with both a time and a position. The mission event sent
  // above shares the map and so gets them as well.
  if (raceTimeMillis > 0 && racePosition > 0) AddOpponents(hit);
  SendByMode(hit, "RaceFinish", racePosition);
  if (!scene.empty()) PerformanceAnalytics(scene);
}

void AnalyticsHit::PerformanceAnalytics(std::string_view scene) {
  PerformanceData data = AnalyticsService::GetScenePerformanceAnalyticsData(scene);
  Hit(data.GetParams()).Send("FrameTime", data.averageFrameTime, scene);
}

// The session is fetched once, so that the parameters and the track name come from the same data.
// In a challenge a crash also fails the current mission, and this second event shares the
// parameters of the first.
void AnalyticsHit::PlayerCrashed(bool scram) {
  GameSessionAnalyticsData session = AnalyticsService::GetGameSessionAnalyticsData();
  Hit hit(session.GetParams());
  const ChallengeData* challenge = CurrentChallenge();
  AddChallenge(hit, challenge);
  hit.Send("PlayerCrashed", scram ? 1 : 0, session.trackName);
  if (challenge) hit.Send("DailyChallengeMissionFail", challenge->progress.currentMission);
}

// The sign selects the event and the value is sent without it: -5 becomes "BikeRatingUsed" with 5,
// while 0 counts as gained. Converting to double before std::abs matters because the absolute
// value of INT_MIN doesn't fit an int.
void AnalyticsHit::BikeRatingModified(int value, ItemSource source) {
  Hit hit = Hit::OfSession().With("source", source);
  AddBike(hit);
  hit.Send(value < 0 ? "BikeRatingUsed" : "BikeRatingGained", std::abs(static_cast<double>(value)),
           RecentBikeId());
}

// Reports the tier passed in, not the one stored in the challenge's progress.
void AnalyticsHit::DailyChallengeEnterTier(const ChallengeData& data, int selectedTier) {
  Hit::OfSession()
      .With("challenge_tier", selectedTier)
      .With("challenge_end_time", data.endsAt)
      .Send("DailyChallengeEnterTier", selectedTier);
}

void AnalyticsHit::DailyChallengeRetry(const ChallengeData& data, PriceType priceType) {
  Hit hit = Hit::OfSession();
  AddChallenge(hit, &data);
  hit.With("price_type", priceType);
  const PriceMap& price = data.progress.attemptPurchasePrice;
  // Only a retry bought with currency has a price to report. An empty price map is treated as
  // unpaid, which also protects the two uses of begin() below. Of several currencies just the
  // first entry is reported, and an unpaid retry has the value 0.
  bool paid = priceType == PriceType::Currency && !price.empty();
  if (paid) hit.With("Currency", price.begin()->first);
  hit.Send("DailyChallengeRetry", paid ? price.begin()->second : 0);
}

}  // namespace game

#include "game/backend/ghost_service.h"

#include "game/backend/player_data_service.h"
#include "game/backend/progress_tracking.h"
#include "game/data/bike_data.h"
#include "game/data/ghosts.h"
#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/data/text.h"
#include "game/foundation/flags.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

using namespace engine;

SERVICE(12, GhostService);

namespace {

std::string SceneOf(const RaceEvent& race) { return race.Level ? race.Level->scene : ""; }

void TakeEventState(PlayerEventData state, PlayerData& player) {
  if (state.Empty()) return;
  bool custom = RaceEvent::Current() && RaceEvent::Current()->GameMode == GameMode::CustomEvent;
  if (custom) state.type = "CustomEvent";
  state.SyncInto(custom ? player.customEvents : player.eventStates);
}

}  // namespace

GhostService::GhostService(NetworkClient& client) : Service(client) {}
GhostService::~GhostService() = default;

const SendGhostDataResponse* GhostService::LastGhostDataResponse() {
  return Instance() ? Instance()->lastResponse_.get() : nullptr;
}

Routine GhostService::Async_GetOpponents(Component& host, std::string bikeId, const RaceEvent& race,
                                         std::function<void(Opponents)> ghostsReadyCallback) {
  Query query = {{"sceneName", SceneOf(race)},
                 {"bikeId", bikeId},
                 {"gameMode", GameModeExtension::ToSnakeCaseString(race.GameMode)}};
  if (!race.GameModeParam.empty()) query.emplace_back("gameModeParam", race.GameModeParam);
  if (!race.OpponentIds.empty()) query.emplace_back("ghostIds", Join(race.OpponentIds, ","));
  if (!race.Uuid.empty()) query.emplace_back("raceUuid", race.Uuid);
  return task_GetOpponents(host, Url("/api/dev/opponents", query), race.GameMode == GameMode::Pvp,
                           race.GhostCount, std::move(ghostsReadyCallback));
}

Routine GhostService::task_GetOpponents(Component& host, std::string url, bool isLiveRace, int ghostCount,
                                        std::function<void(Opponents)> ghostsReadyCallback) {
  (void)host;
  Request request = Network().SendPost(url);
  co_await Ended(request);
  GhostDataResponseDev answer;
  if (!request->Succeeded() ||
      !ReadAnswer(request->answer, answer, NetworkErrorCodes::GhostDataResponse, url))
    co_return;

  if (PlayerData* player = PlayerDataService::PlayerData()) {
    player->fuel = answer.fuel;
    if (answer.eventState) TakeEventState(*answer.eventState, *player);
  }
  if (RaceEvent* race = RaceEvent::Current()) race->RaceRewardsPvp = answer.raceRewards;

  auto opponents = std::make_shared<std::vector<OpponentData>>(std::move(answer.opponents));
  if (isLiveRace && opponents->size() > static_cast<size_t>(ghostCount)) opponents->resize(ghostCount);
  std::vector<Request> downloads;
  for (const OpponentData& opponent : *opponents)
    downloads.push_back(Network().SendGetUrlWithoutAuthentication(opponent.url, opponent.checksum, {}));
  for (size_t i = 0; i < downloads.size(); ++i) {
    co_await Ended(downloads[i]);
    if (!downloads[i]->Succeeded()) co_return;
    (*opponents)[i].replayData.assign(downloads[i]->answer.begin(), downloads[i]->answer.end());
  }
  if (ghostsReadyCallback) ghostsReadyCallback(opponents);
}

std::string GhostService::UploadUrl(int score, int racePosition, const RaceCounters& counters,
                                    const std::string& bikeId) {
  const RaceEvent& race = *RaceEvent::Current();
  const PlayerData* player = PlayerDataService::PlayerData();
  Query query = {{"sceneName", SceneOf(race)},
                 {"raceTimeMillis", std::to_string(score)},
                 {"racePosition", std::to_string(racePosition)},
                 {"bikeId", bikeId},
                 {"gameMode", GameModeExtension::ToSnakeCaseString(race.GameMode)},
                 {"victoryAnimation", player ? player->victoryAnimationTrack.selectedAnimation : ""}};
  if (!race.GameModeParam.empty()) query.emplace_back("gameModeParam", race.GameModeParam);
  if (!race.Uuid.empty()) query.emplace_back("raceUuid", race.Uuid);

  auto add = [&](std::string_view name, int count) {
    if (count > 0) query.emplace_back(name, std::to_string(count));
  };
  add("starCount", counters.starCount);
  add("timesBoostGained", counters.timesBoostGained);
  add("timesFlawlessCorners", counters.timesFlawlessCorners);
  add("timesLandedDownhill", counters.timesLandedDownhill);
  add("timesScrubs", counters.timesScrubs);
  if (counters.timesScrubs > 0) add("timesPerfectScrubs", counters.timesPerfectScrubs);
  add("timesTricks", counters.timesTricks);
  if (counters.timesTricks > 0) {
    add("timesPerfectTricks", counters.timesPerfectTricks);
    query.emplace_back("trickName", counters.trickName);
  }
  return Url("/api/dev/record", query);
}

void GhostService::SendGhostData(int score, std::string ghostData, int racePosition,
                                 const RaceCounters& counters, RequestEntry::Actions errorHandling) {
  ghostDataResponseReceived = false;
  if (!RaceEvent::Current()) return;
  const PlayerData* player = PlayerDataService::PlayerData();
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  std::string bikeId = bike ? bike->id : "";
  std::string scene = SceneOf(*RaceEvent::Current());
  std::string url = UploadUrl(score, racePosition, counters, bikeId);

  auto take = [=](const std::string& text) {
    auto answer = std::make_unique<SendGhostDataResponse>();
    if (!ReadAnswer(text, *answer, NetworkErrorCodes::SendGhostDataResponse, url)) return;
    if (PlayerData* record = PlayerDataService::PlayerData()) record->Hook_SentGhostDataResponse(*answer);
    bool achievements = answer->achievementState && Flags::IsFlagEnabled(Flags::Achievements);
    if (achievements && ProgressTracking::achievements)
      ProgressTracking::achievements(*answer->achievementState);
    Instance()->lastResponse_ = std::move(answer);
    ghostDataResponseReceived = true;
    AnalyticsHit::RaceFinish(score, racePosition, scene, bikeId);
  };
  Network().SendPostBytes(url, std::move(ghostData), take, std::move(errorHandling));
}

}  // namespace game

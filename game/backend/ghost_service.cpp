/*
 * Fetches opponents with their recordings before a race and sends the player's result after it.
 * Answers are applied to the player's record and, where it is still the same one, to the current
 * race. The last upload is kept in the service instance, where UploadEnded and KeepLostResult look
 * at its status. A result without a final answer goes into a file as the query part of its
 * address, and Async_DeliverLostResult sends the file's lines again one after the other.
 */
#include "game/backend/ghost_service.h"

#include "engine/core/resources.h"
#include "game/backend/cookie.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/quietly.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "game/data/text.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

SERVICE(12, GhostService);

namespace {

constexpr std::string_view kRecordPath = "/api/dev/record";

std::filesystem::path LostResultsFile() { return Cookie::localConfigPath / "lost-results"; }

// Sits on the network client's object to hear of pauses and of the end. Coming back from a pause
// does nothing here; sending again is left to Async_DeliverLostResult.
class LostResultKeeper : public Component {
 public:
  FIELDS(LostResultKeeper)
  void OnAppPaused(bool paused) override {
    if (paused) GhostService::KeepLostResult();
  }
  void OnAppQuit() override { GhostService::KeepLostResult(); }
};

// Tells whether sending again would be pointless. 200 and 409 are final answers; 0 means that no
// answer came, and 503 that the server failed, so both leave the result open.
bool HasAnswered(const RequestEntry& upload) {
  constexpr long kServersFault = 500;
  return upload.status != 0 && upload.status < kServersFault;
}

std::string SceneOf(const RaceEvent& race) { return race.Level ? race.Level->scene : ""; }

// The server has booked this, also when the player has left the race meanwhile.
void TakeState(const GhostDataResponseDev& answer, const std::string& raceUuid) {
  RaceEvent* race = RaceEvent::Current();
  // The answer may belong to a race that is no longer the current one. Its rewards must not land
  // in another race, but the fuel and event state below are the player's and are taken anyway.
  if (race && race->Uuid != raceUuid) race = nullptr;
  if (race) race->RaceRewardsPvp = answer.raceRewards;

  PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  player->fuel = answer.fuel;
  if (!answer.eventState || answer.eventState->Empty()) return;
  // A copy, since the answer is const and the type may have to be set. That happens before
  // IsCustomEvent is asked, which decides the list the state goes into.
  PlayerEventData state = *answer.eventState;
  if (race && race->GameMode == GameMode::CustomEvent) state.type = "CustomEvent";
  state.SyncInto(state.IsCustomEvent() ? player->customEvents : player->eventStates);
}

// A live race has an opponent already. The recording is only there in case he vanishes, so its loss is none.
Request Reserve(Request request) {
  const RaceEvent* race = RaceEvent::Current();
  // merge adds only the statuses that have no action yet, so what the caller asked for stays in
  // force.
  if (race && race->GameMode == GameMode::Pvp) request->errorHandling.merge(Quietly());
  return request;
}

}  // namespace

GhostService::GhostService(NetworkClient& client) : Service(client) {
  client.object().Add<LostResultKeeper>();
}
GhostService::~GhostService() = default;

// Not a coroutine itself: everything needed from `race` is read before it returns, and
// task_GetOpponents gets its own copies. The race may therefore end while the request is on its
// way.
Routine GhostService::Async_GetOpponents(Component& host, std::string bikeId, const RaceEvent& race,
                                         std::function<void(Opponents)> ghostsReadyCallback,
                                         RequestEntry::Actions errorHandling) {
  Query query = {{"sceneName", SceneOf(race)},
                 {"bikeId", bikeId},
                 {"gameMode", GameModeExtension::ToSnakeCaseString(race.GameMode)}};
  if (!race.GameModeParam.empty()) query.emplace_back("gameModeParam", race.GameModeParam);
  if (!race.OpponentIds.empty()) query.emplace_back("ghostIds", Join(race.OpponentIds, ","));
  if (!race.Uuid.empty()) query.emplace_back("raceUuid", race.Uuid);
  // Only a Pvp race has a limit. A negative GhostCount becomes 0 first, as the cast would
  // otherwise turn it into a huge number.
  size_t most = race.GameMode == GameMode::Pvp ? static_cast<size_t>(std::max(race.GhostCount, 0)) : SIZE_MAX;
  return task_GetOpponents(host, Url("/api/dev/opponents", query), race.Uuid, most,
                           std::move(ghostsReadyCallback), std::move(errorHandling));
}

Routine GhostService::task_GetOpponents(Component& host, std::string url, std::string raceUuid, size_t most,
                                        std::function<void(Opponents)> ghostsReadyCallback,
                                        RequestEntry::Actions errorHandling) {
  // Shared with the handler, so there is a valid place for the answer even if this routine is gone
  // by then.
  auto found = std::make_shared<Opponents>();
  RequestEntry::Handler take = [found, url, raceUuid](const std::string& text) {
    GhostDataResponseDev answer;
    if (!ReadAnswer(text, answer, NetworkErrorCodes::GhostDataResponse, url)) return;
    TakeState(answer, raceUuid);
    *found = std::make_shared<std::vector<OpponentData>>(std::move(answer.opponents));
  };
  Request request = Reserve(Network().SendPost(url, "", take, std::move(errorHandling)));
  co_await Succeeded(request);
  Opponents opponents = *found;
  // With a limit of 1 and three opponents, two are dropped here. This has to come before the
  // downloads, whose handlers point at single elements of the list.
  if (opponents->size() > most) opponents->resize(most);
  Routine downloads = DownloadGhostData(host, opponents, ghostsReadyCallback);
  co_await downloads;
}

Routine GhostService::DownloadGhostData(RunsOn, Opponents opponents,
                                        std::function<void(Opponents)> ghostsReadyCallback) {
  std::vector<Request> downloads;
  for (OpponentData& opponent : *opponents) {
    if (opponent.url.empty()) continue;  // somebody without a recording
    // Holding `opponents` keeps the list alive, and with it the element behind the reference.
    // Nobody may add to or remove from the list until the downloads are over, or that reference
    // could dangle.
    RequestEntry::Handler take = [opponents, &opponent](const std::string& bytes) {
      opponent.replayData.assign(bytes.begin(), bytes.end());
    };
    downloads.push_back(
        Reserve(Network().SendGetUrlWithoutAuthentication(opponent.url, opponent.checksum, take)));
  }
  // All downloads have been started by now, so they can run side by side; waiting for them in turn
  // costs no more than the slowest.
  for (const Request& download : downloads) co_await Succeeded(download);
  if (ghostsReadyCallback) ghostsReadyCallback(opponents);
}

// Needs a current race, which SendGhostData checks before calling. The counters come by value
// because they are corrected below.
std::string GhostService::UploadUrl(int score, int racePosition, RaceCounters counters,
                                    const std::string& bikeId) {
  const RaceEvent& race = *RaceEvent::Current();
  const VictoryAnimationData* celebration = GetSelectedAnimation();
  Query query = {{"sceneName", SceneOf(race)},
                 {"raceTimeMillis", std::to_string(score)},
                 {"racePosition", std::to_string(racePosition)},
                 {"bikeId", bikeId},
                 {"gameMode", GameModeExtension::ToSnakeCaseString(race.GameMode)},
                 {"victoryAnimation", celebration ? celebration->id : ""}};
  if (!race.GameModeParam.empty()) query.emplace_back("gameModeParam", race.GameModeParam);
  if (!race.Uuid.empty()) query.emplace_back("raceUuid", race.Uuid);

  // A perfect one counts only if there was one at all: 0 scrubs with 2 perfect ones sends neither
  // number. Zeros are left out of the query, and the trick's name goes along only with at least
  // one trick.
  if (counters.timesScrubs == 0) counters.timesPerfectScrubs = 0;
  if (counters.timesTricks == 0) counters.timesPerfectTricks = 0;
  counters.ForEach([&](std::string_view name, int count) {
    if (count > 0) query.emplace_back(name, std::to_string(count));
  });
  if (counters.timesTricks > 0) query.emplace_back("trickName", counters.trickName);
  return Url(kRecordPath, query);
}

void GhostService::SendGhostData(int score, std::string ghostData, int racePosition,
                                 const RaceCounters& counters, RequestEntry::Actions errorHandling) {
  // Cleared before the check for a race, so an earlier upload's true can't be mistaken for this
  // one's.
  ghostDataResponseReceived = false;
  if (!RaceEvent::Current()) return;
  const PlayerData* player = PlayerDataService::PlayerData();
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  std::string bikeId = bike ? bike->id : "";
  std::string scene = SceneOf(*RaceEvent::Current());
  std::string url = UploadUrl(score, racePosition, counters, bikeId);

  // Copies all it uses, since the race may be over when the answer comes. The record takes the
  // answer before the mark is set, so whoever sees true finds the new values. An unreadable answer
  // leaves the mark false and reports no finish.
  auto take = [=](const std::string& text) {
    SendGhostDataResponse answer;
    if (!ReadAnswer(text, answer, NetworkErrorCodes::SendGhostDataResponse, url)) return;
    if (PlayerData* record = PlayerDataService::PlayerData()) record->Hook_SentGhostDataResponse(answer);
    ghostDataResponseReceived = true;
    AnalyticsHit::RaceFinish(score, racePosition, scene, bikeId);
  };
  Instance()->upload_ = Network().SendPostBytes(url, std::move(ghostData), take, std::move(errorHandling));
}

// What the server has neither booked nor refused, a line each. It counts without its recording, which may be
// what was too much for the line.
void GhostService::KeepLostResult() {
  const RequestEntry* upload = Instance() ? Instance()->upload_.get() : nullptr;
  if (!upload || HasAnswered(*upload)) return;
  // Only the part from the question mark on is kept; the address in front is built anew for
  // sending. UploadUrl always adds a query, so there is one to find.
  const std::string lost = upload->url.substr(upload->url.find('?')) + "\n";
  const std::string others = engine::ReadFile(LostResultsFile()).value_or("");
  // The game may pause several times with the same upload open; the search keeps its line from
  // being written twice.
  if (others.find(lost) == others.npos) engine::WriteFileSafely(LostResultsFile(), others + lost, true);
}

// The server counts a race once, however often it hears of it. When it can't be told now, the game goes on.
Routine GhostService::Async_DeliverLostResult(RunsOn) {
  // Has to come first: the loop below replaces upload_, and a result known only from there would
  // be lost.
  KeepLostResult();
  RequestEntry::Actions quietly = Quietly();
  // These are below 500, so HasAnswered takes them as final and the line is dropped.
  for (long refusal : {400, 409, 410}) quietly[refusal] = {};  // its event is over, say
  std::string left;
  bool reached = true;
  for (const std::string& lost : Split(engine::ReadFile(LostResultsFile()).value_or(""), '\n')) {
    // Also passes over the empty piece after the last line break. Such lines are not carried over.
    if (!lost.starts_with('?')) continue;
    // After the first result that gets no answer, the rest are kept without trying. With A
    // answered by 200, B by nothing and C waiting, the file ends with B and C. If B gets 503
    // instead, it is kept but C is still sent.
    if (reached) {
      Instance()->upload_ = Network().SendPost(Url(kRecordPath) + lost, "", {}, quietly);
      // One at a time, because upload_ holds a single request and its status decides about this
      // line.
      co_await Until(UploadEnded);
      reached = Instance()->upload_->status != 0;
    }
    if (!reached || !HasAnswered(*Instance()->upload_)) left += lost + "\n";
  }
  // Lets remove report failure here instead of throwing; the file may well not exist.
  std::error_code ignored;
  if (left.empty()) {
    std::filesystem::remove(LostResultsFile(), ignored);
  } else {
    engine::WriteFileSafely(LostResultsFile(), left, true);
  }
}

// Says nothing about success; that is for the status or ghostDataResponseReceived to tell. Without
// a service or an upload it is true, so nobody waits for something that was never sent.
bool GhostService::UploadEnded() {
  const RequestEntry* upload = Instance() ? Instance()->upload_.get() : nullptr;
  return !upload || upload->Ended() || upload->state == RequestEntry::RequestState::ReadyToDispose;
}

}  // namespace game

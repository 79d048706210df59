/*
 * Gets the opponents' rides, makes a ghost of each readable one and sends the player's own ride
 * after the race. The flag asked_ is shared by all ways a request can end: rides, an ended event
 * or a timeout. The first of them sets it and those that follow are dropped. Once the ghosts
 * exist, a routine waits for their visuals, hides them and sets ghostsReady_; launching comes
 * after that.
 */
#include "game/race/ghosts/ghosts_manager.h"

#include "engine/core/log.h"
#include "engine/core/object.h"
#include "game/backend/ghost_service.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/race_event.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/race/bike/ghost_recorder.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghost_player.h"
#include "game/race/results/session_score.h"
#include "game/ui/calls/event_calls.h"

namespace game {

COMPONENT(GhostsManager);

namespace {

constexpr float kPatience = 20;  // seconds for an answer of the server

// Changes a copy of the counters, and adds the trick only if one is selected.
RaceCounters CountersWithTrick() {
  RaceCounters counters = SessionScore::Counters();
  if (GameSession::SelectedTrick()) counters.trickName = GameSession::SelectedTrick()->id;
  return counters;
}

}  // namespace

bool GhostsManager::GhostDataResponseReceived() { return GhostService::UploadEnded(); }

// RemoveGhosts leaves players_ as it is, so entries that no longer point to a ghost are passed
// over here. Without an instance the list is empty.
std::vector<GhostPlayer*> GhostsManager::GhostPlayers() {
  std::vector<GhostPlayer*> players;
  if (instance_)
    for (const Ref<GhostPlayer>& player : instance_->players_)
      if (player) players.push_back(player.Get());
  return players;
}

Routine GhostsManager::Async_GetOpponents(Component& host) {
  const RaceEvent* race = RaceEvent::Current();
  const PlayerData* player = DataContext::Current().player;
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  // With nothing to ask for, an empty result is reported at once, so that the manager still
  // becomes ready, with no ghosts.
  if (!race || !GhostService::Instance()) {
    OnGhostDataDownloaded(nullptr);
    co_return;
  }
  const bool live = GameModeAccessor::IsPvpRace();
  RequestEntry::Actions refused;
  if (GameModeExtension::IsEvent(race->GameMode)) refused[410] = OnEventEndedMeanwhile;
  Routine asking = GhostService::Async_GetOpponents(host, bike ? bike->id : "", *race, OnGhostDataDownloaded,
                                                    std::move(refused));
  // Any outcome that sets asked_ ends the wait. A live race also stops waiting when the request is
  // over without having delivered anything.
  auto answered = [=] { return (instance_ && instance_->asked_) || (live && asking.Done()); };
  bool came = co_await Until(answered, kPatience);
  // Does nothing if the rides have come, since asked_ is set by then.
  if (live) OnGhostDataDownloaded(nullptr);  // without one, too, there is somebody to ride against
  if (came || live) co_return;
  Log::Warning("GhostsManager", "no opponents came; the race is called off");
  if (instance_) instance_->asked_ = true;  // a late answer must not start it behind the message
  GameSession::AbortMatchMaking();
}

// Once ghosts have been made or the race has been called off, this has no effect.
void GhostsManager::OnEventEndedMeanwhile() {
  if (!instance_ || instance_->asked_) return;
  instance_->asked_ = true;
  Upstairs<UiCalls>().HideLoadingScreen();
  Upstairs<EventCalls>().ShowTimeUp(GameSession::ReturnToMenu);
}

// A null list makes no ghosts but still leads to ghostsReady_.
void GhostsManager::OnGhostDataDownloaded(std::shared_ptr<std::vector<OpponentData>> opponents) {
  if (!instance_ || instance_->asked_) return;  // too late
  instance_->asked_ = true;
  for (size_t i = 0; opponents && i < opponents->size(); ++i) {
    // The ghost shares ownership of this copy, so it doesn't depend on the life of the downloaded
    // list.
    auto opponent = std::make_shared<const OpponentData>((*opponents)[i]);
    if (opponent->url.empty()) continue;
    std::optional<GhostData> ghost = GhostData::Read(opponent->replayData);
    if (!ghost) {
      Log::Warning("GhostsManager", "the ride of " + opponent->playerName + " is damaged; it is left out");
      continue;
    }
    GhostPlayer& player = Object::Make("Ghost", &instance_->object()).Add<GhostPlayer>();
    player.Initialize(std::move(*ghost), std::move(opponent));
    instance_->players_.push_back(player);
  }
  instance_->task_WaitForVisuals();
}

Routine GhostsManager::task_WaitForVisuals() {
  // True at once without ghosts; a ghost that is gone doesn't hold up the others.
  auto dressed = [this] {
    for (const Ref<GhostPlayer>& player : players_)
      if (player && !player->Initialized()) return false;
    return true;
  };
  // The result is ignored on purpose of progress: after kPatience the race gets ready even if a
  // visual is still unfinished.
  co_await Until(dressed, kPatience);
  co_await EndOfFrame();
  for (const Ref<GhostPlayer>& player : players_)
    if (player) player->SetHidden(true);
  // Set after the hiding, because Launch shows the ghosts: one launched earlier would be hidden
  // again by the loop above.
  ghostsReady_ = true;
}

void GhostsManager::LaunchGhosts() {
  for (GhostPlayer* player : GhostPlayers()) player->Launch();
}

void GhostsManager::RemoveGhosts() {
  for (GhostPlayer* player : GhostPlayers()) player->object().Destroy();
}

void GhostsManager::UploadPlayerGhostData(float playerFinishTime, std::function<void()> eventIsOver) {
  const std::vector<BikeSnapshot>& ride = GhostRecorder::RawData();
  if (ride.empty() || !GhostService::Instance()) return;
  // Scores travel as whole thousandths, which GhostPlayer::Score divides by 1000 again: 61.5
  // becomes 61500. Rounding keeps a value just below a whole number from losing one.
  int score = static_cast<int>(std::lround(SessionScore::ToScore(playerFinishTime) * 1000));
  std::vector<uint8_t> bytes = GhostData(ride, score).ConvertToRawBinary(PhysicsMapper::VerificationData());
  RequestEntry::Actions actions;
  if (eventIsOver) actions[410] = std::move(eventIsOver);
  GhostService::SendGhostData(score, {bytes.begin(), bytes.end()}, SessionScore::GetPlayerPositionIndex() + 1,
                              CountersWithTrick(), std::move(actions));
}

// The callback runs either way: after the answer or the timeout, or at once when there is no
// instance to run the routine. It may be empty.
void GhostsManager::WaitForGhostDataResponse(std::function<void()> callbackOnComplete) {
  if (instance_) {
    instance_->task_WaitForGhostDataResponse(std::move(callbackOnComplete));
  } else if (callbackOnComplete) {
    callbackOnComplete();
  }
}

Routine GhostsManager::task_WaitForGhostDataResponse(std::function<void()> callbackOnComplete) {
  co_await Until(GhostDataResponseReceived, kPatience);  // a lost result must not keep anybody from the menu
  if (callbackOnComplete) callbackOnComplete();
}

}  // namespace game

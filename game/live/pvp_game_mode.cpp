#include "game/live/pvp_game_mode.h"

#include <cmath>
#include <cstdlib>

#include "engine/core/time.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/scene_loader.h"
#include "game/live/bike_stream.h"
#include "game/live/live_race_popups.h"
#include "game/live/look_of_player.h"
#include "game/live/multiplayer_settings.h"
#include "game/live/photon_manager.h"
#include "game/live/remote_player_visualization.h"
#include "game/race/ghosts/ghost_player.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/live/remote_player_manager.h"
#include "game/race/player_session.h"
#include "game/race/results/session_score.h"
#include "game/ui/message_box.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popup_host.h"

namespace game {

namespace {

constexpr std::string_view kReady = "HandlePlayerReady", kFinished = "HandlePlayerFinished";

platform::RoomClient& Client() { return PhotonManager::Instance()->Client(); }

const platform::RoomMember* Opponent() {
  for (const platform::RoomMember& member : Client().Members())
    if (member.actorNumber != Client().ActorNumber()) return &member;
  return nullptr;
}

void CloseWaitingView() {
  if (auto* view = PopupHost::Get<WaitingForPlayersView>()) view->Close();
}

// ms from `time` until now, by the clock that both share.
int Since(int time) {
  return static_cast<int32_t>(static_cast<uint32_t>(Client().ServerTimestamp()) -
                              static_cast<uint32_t>(time));
}

}  // namespace

void PvpGameMode::Begin() { GameModeAccessor::SetGameMode(this); }

void PvpGameMode::Reset() {
  if (Running()) GameModeAccessor::ResetGameMode();
  ready_.clear();
  finished_.clear();
  remoteGone_ = remoteCrashed_ = resultsShown_ = false;
  remote_ = nullptr;
}

// --- the start

void PvpGameMode::HandlePlayerInWaitingState() { task_Start(); }

Routine PvpGameMode::task_Start() {
  if (!remoteGone_) {
    Client().Call(std::string(kReady), {});
    PopupHost::Show<WaitingForPlayersView>();
    auto settled = [this] { return BothWereReady() || remoteGone_; };
    bool inTime = co_await Until(settled, MultiplayerSettings::MATCH_STARTED_WAIT_TIME);
    CloseWaitingView();
    if (!inTime) {  // so that the other one doesn't wait for him either
      Client().LeaveRoom();
      remoteGone_ = true;
    }
  }
  if (!remoteGone_) MeetOpponent();
  constexpr int kDelay = static_cast<int>(1000 * MultiplayerSettings::START_DELAY);
  auto begins = [this] { return remoteGone_ || Since(startTime_) >= kDelay; };
  co_await Until(begins, 2 * MultiplayerSettings::START_DELAY);
  if (Running()) PlayerSession::BeginStartMinigame();
}

void PvpGameMode::MeetOpponent() {
  const platform::RoomMember* opponent = Opponent();
  if (!opponent) return;
  const OpponentData rider = LookOfPlayer::From(*opponent);
  RemotePlayerManager::remotePlayerData = {rider.playerName,       rider.publicId,
                                           rider.bikeId,           rider.skinId,
                                           rider.victoryAnimation, rider.characterCustomization};
  for (GhostPlayer* spare : GhostsManager::GhostPlayers()) spare->SetHidden(true);
  remote_ = RemotePlayerVisualization::Create(*opponent);
  task_StreamOwnBike();
}

Routine PvpGameMode::task_StreamOwnBike() {
  while (Running() && !remoteGone_ && PlayerSession::Instance()) {
    if (const BikeVisual* own = PlayerSession::Visual())
      Client().Stream(BikeStream::Serialize(own->LastUpdateData(), Client().ServerTimestamp()));
    co_await RealSeconds(MultiplayerSettings::STREAM_INTERVAL);
  }
}

// --- what comes from the other one

void PvpGameMode::HandleCall(const platform::RoomCall& call) {
  if (call.method == kReady && ready_.insert(call.from).second) startTime_ = call.time;
  if (call.method == kFinished && finished_.insert(call.from).second && call.from != Client().ActorNumber())
    TakeRemoteFinish(call);
}

void PvpGameMode::TakeRemoteFinish(const platform::RoomCall& call) {
  constexpr float kLongest = 3600;
  const float seconds = call.arguments.empty() ? 0 : std::strtof(call.arguments[0].c_str(), nullptr);
  if (resultsShown_ || !(seconds > 0 && seconds < kLongest)) return;
  SessionScore::AddOpponentResultScoresPvp(seconds, false, false);
}

void PvpGameMode::HandleStream(std::string_view bytes) {
  std::optional<BikeSnapshot> snapshot = BikeStream::Deserialize(bytes);
  if (!snapshot) return;
  remoteCrashed_ |= snapshot->isCrashed;
  if (remote_) remote_->ReceivePacket(*snapshot);
}

bool PvpGameMode::RemoteHasFinished() const {
  return finished_.size() > (finished_.contains(Client().ActorNumber()) ? 1u : 0u);
}

// --- the end

void PvpGameMode::HandlePlayerFinishedRace() {
  if (remoteGone_ || remoteCrashed_) return ShowResultsForNotFinishedOpponent();
  Client().Call(std::string(kFinished), {std::to_string(SessionScore::GetPlayerFinishTime())});
  task_WaitForFinish();
}

Routine PvpGameMode::task_WaitForFinish() {
  auto settled = [this] { return RemoteHasFinished() || remoteGone_ || remoteCrashed_; };
  if (!settled()) PopupHost::Show<WaitingForPlayersView>();
  co_await Until(settled, MultiplayerSettings::MATCH_FINISHED_WAIT_TIME);
  CloseWaitingView();
  ShowResultsForNotFinishedOpponent();
}

void PvpGameMode::HandlePlayerCrashed() {
  SessionScore::AddPlayerResultScoresPvp(1, true);
  if (remoteGone_ && !BothWereReady()) {
    SessionScore::AddGhostScores();
  } else if (!RemoteHasFinished()) {
    remoteGone_ || remoteCrashed_ ? SessionScore::AddOpponentResultScoresPvpDNF()
                                  : SessionScore::AddOpponentResultScoresPvpInRace();
  }
  ShowResults();
}

void PvpGameMode::ShowResultsForNotFinishedOpponent() {
  if (!RemoteHasFinished() && BothWereReady()) SessionScore::AddOpponentResultScoresPvpDNF();
  ShowResults();
}

void PvpGameMode::ShowResults() {
  resultsShown_ = true;
  GameModeAccessor::ResetGameMode();  // the next race is another one
  PlayerSession::ShowResultScreen();
}

// --- losing the connection

void PvpGameMode::HandleLocalPlayerDisconnected() {
  if (!BothWereReady()) return HandleRemotePlayerDisconnected();
  if (!finished_.empty() || resultsShown_ || !Running()) return;
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  auto leave = [this] {
    engine::Time::scale = 1;
    Reset();
    SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);
  };
  if (!box) return leave();
  engine::Time::scale = 0;
  box->SetContent(LocalizationHelper::Find("API_MESSAGE_PHOTON_DISCONNECTED_TITLE"),
                  LocalizationHelper::Find("API_MESSAGE_PHOTON_DISCONNECTED_DESCRIPTION"),
                  LocalizationHelper::Find("API_MESSAGE_PHOTON_DISCONNECTED_BUTTON"), "",
                  MessageBoxPopup::Buttons::Ok, leave);
  box->Show();
}

}  // namespace game

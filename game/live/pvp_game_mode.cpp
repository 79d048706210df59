/*
 * Runs one live race from the wait at the start to the results. Ready and finish messages travel
 * as calls, the ride as a stream, and both end up in own_ and remote_, whose flags the waiting
 * routines watch. remoteGone_ ends the sending and the waiting; if it is set before both were
 * ready, the race has a ghost instead of the opponent. Begin must come before the race loads, and
 * Reset before the next one.
 */
#include "game/live/pvp_game_mode.h"

#include <cstdlib>
#include <utility>

#include "engine/core/time.h"
#include "game/foundation/text/localization_helper.h"
#include "game/live/bike_stream.h"
#include "game/live/live_race_popups.h"
#include "game/live/look_of_player.h"
#include "game/live/multiplayer_settings.h"
#include "game/live/photon_manager.h"
#include "game/live/remote_player_visualization.h"
#include "game/race/game_session.h"
#include "game/race/live/remote_player_manager.h"
#include "game/race/player_session.h"
#include "game/race/results/session_score.h"
#include "game/race/start/start_minigame.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/popups/popup_host.h"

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

void PvpGameMode::Begin() {
  GameModeAccessor::SetGameMode(this);
  // Copied, because he may leave the client's list of members during the race. If he has gone
  // already, opponent_ stays blank.
  if (const platform::RoomMember* member = Opponent()) opponent_ = *member;
  RemotePlayerManager::remotePlayerData = std::make_shared<OpponentData>(LookOfPlayer::From(opponent_));
}

void PvpGameMode::Reset() {
  // Another mode that has taken over is left alone. startTime_ needs no clearing, as it is read
  // only after the ready calls have written it.
  if (Running()) GameModeAccessor::ResetGameMode();
  own_ = remote_ = {};
  remoteGone_ = resultsShown_ = false;
  stoodStill_ = 0;
  opponent_ = {};
  visual_ = nullptr;
}

// --- the start

// The session comes here a second time when the countdown is over.
void PvpGameMode::HandlePlayerInWaitingState() {
  if (!StartMinigameController::Finished()) task_Start();
}

Routine PvpGameMode::task_Start() {
  if (!remoteGone_) {
    // own_.ready is not set here but when this call comes back through HandleCall, so that both
    // games take the start from the same stamp.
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
  if (remoteGone_) {
    co_await Seconds(MultiplayerSettings::START_DELAY);
  } else {
    visual_ = RemotePlayerVisualization::Create(opponent_);
    task_StreamOwnBike();
    // With a stamp of 5000, both begin at 7000 by the common clock, even if one heard of it a
    // little later. The limit of 4 s ends the wait in any case.
    auto begins = [this] { return Since(startTime_) >= 1000 * MultiplayerSettings::START_DELAY; };
    co_await Until(begins, 2 * MultiplayerSettings::START_DELAY);
  }
  PlayerSession::BeginStartMinigame();
}

Routine PvpGameMode::task_StreamOwnBike() {
  BikeMoments moments;
  double next = 0, before = engine::Time::unscaledNow;
  while (!remoteGone_ && PlayerSession::Instance()) {
    const double passed = engine::Time::unscaledNow - std::exchange(before, engine::Time::unscaledNow);
    // Real time minus game time: a frame of 0.02 s counts in full while the scale is 0.
    if (GameSession::SessionState() == GameSession::State::Race)
      stoodStill_ += static_cast<float>(passed) - engine::Time::delta;
    if (const BikeVisual* own = PlayerSession::Visual()) {
      BikeSnapshot now = own->LastUpdateData();
      // Collected each frame, or what happens between two packets would be lost. The exchange
      // below empties them, so that each goes out once.
      moments.Collect(now);
      if (engine::Time::unscaledNow >= next) {
        next = engine::Time::unscaledNow + MultiplayerSettings::STREAM_INTERVAL;
        std::exchange(moments, {}).PutInto(now);
        // The other side rides on with the last speed it got, so without this the bike would move
        // there during a pause.
        if (engine::Time::scale == 0) now.linearVelocity = {};  // he has stopped the race
        Client().Stream(BikeStream::Serialize(now, Client().ServerTimestamp()));
      }
    }
    co_await NextFrame();
  }
}

// --- what comes from the other one

void PvpGameMode::HandleCall(const platform::RoomCall& call) {
  const bool isOwn = call.from == Client().ActorNumber();
  Rider& rider = isOwn ? own_ : remote_;
  // The second rider's call overwrites the time of the first; a repeated call from the same rider
  // changes nothing.
  if (call.method == kReady && !std::exchange(rider.ready, true)) startTime_ = call.time;
  if (call.method == kFinished && !isOwn && !remote_.finished) TakeRemoteFinish(call);
}

void PvpGameMode::TakeRemoteFinish(const platform::RoomCall& call) {
  constexpr float kLongest = 3600;
  const float seconds = call.arguments.empty() ? 0 : std::strtof(call.arguments[0].c_str(), nullptr);
  // strtof gives 0 for text without a number, and written this way the condition refuses NaN too.
  // Once the results are shown, a finish comes too late.
  if (resultsShown_ || !(seconds > 0 && seconds < kLongest)) return;
  remote_.finished = true;
  SessionScore::AddOpponentResultScoresPvp(seconds, false, false);
}

void PvpGameMode::HandleStream(std::string_view bytes) {
  std::optional<BikeSnapshot> snapshot = BikeStream::Deserialize(bytes);
  if (!snapshot) return;
  remote_.crashed |= snapshot->isCrashed;
  if (visual_) visual_->ReceivePacket(*snapshot);
}

// --- the end

void PvpGameMode::HandlePlayerFinishedRace() {
  own_.finished = true;
  if (!remoteGone_ && !remote_.crashed)
    Client().Call(std::string(kFinished), {std::to_string(SessionScore::GetPlayerFinishTime())});
  task_WaitForFinish();
}

Routine PvpGameMode::task_WaitForFinish() {
  auto settled = [this] { return remote_.finished || remote_.crashed || remoteGone_; };
  if (!settled()) PopupHost::Show<WaitingForPlayersView>();
  co_await Until(settled, MultiplayerSettings::MATCH_FINISHED_WAIT_TIME);
  CloseWaitingView();
  if (!remote_.finished) SessionScore::AddOpponentResultScoresPvpDNF();
  ShowResults();
}

void PvpGameMode::HandlePlayerCrashed() {
  SessionScore::AddPlayerResultScoresPvp(1, true);
  // If the opponent has finished, his score is there already from TakeRemoteFinish. No call tells
  // him of this crash; he learns of it from the stream.
  if (IsGhostEnabled()) {
    SessionScore::AddGhostScores();
  } else if (!remote_.finished) {
    remoteGone_ || remote_.crashed ? SessionScore::AddOpponentResultScoresPvpDNF()
                                   : SessionScore::AddOpponentResultScoresPvpInRace();
  }
  ShowResults();
}

void PvpGameMode::ShowResults() {
  resultsShown_ = true;
  GameSession::SetSessionState(GameSession::State::RaceFinished);
  PlayerSession::ShowResultScreen();
}

// --- losing the connection

// Each vain attempt to connect again ends here, too.
void PvpGameMode::HandleLocalPlayerDisconnected() {
  const bool rodeAlone = std::exchange(remoteGone_, true);
  const bool crashed = PlayerSession::Bike() && PlayerSession::Bike()->IsDead();
  // Before both were ready a ghost takes his place, and after a finish or a crash the results need
  // no connection. A repeated loss stops here as well, so the message comes once.
  if (rodeAlone || !BothWereReady() || own_.finished || remote_.finished || crashed) return;
  auto leave = [] {
    engine::Time::scale = 1;
    GameSession::ReturnToMenu();
  };
  // The race stands still behind the message, and leave has to set the scale back before the menu.
  engine::Time::scale = 0;
  MessageBoxPopup::Tell(LocalizationHelper::Find("API_MESSAGE_PHOTON_DISCONNECTED_TITLE"),
                        LocalizationHelper::Find("API_MESSAGE_PHOTON_DISCONNECTED_DESCRIPTION"),
                        "API_MESSAGE_PHOTON_DISCONNECTED_BUTTON", leave);
}

}  // namespace game

#pragma once

#include <set>

#include "engine/core/routine.h"
#include "game/race/game_mode_accessor.h"
#include "platform/rooms/room_client.h"

namespace game {

class RemotePlayerVisualization;

// The rules of a live race: both start at the same moment, and each hears of the other's finish. When one
// vanishes before the start, the other rides against a recording; when he vanishes later, the race goes on
// without him.
class PvpGameMode : public IPvpGameMode {
 public:
  explicit PvpGameMode(Component& host) : host_(host) {}
  Component& RoutineHost() const { return host_; }

  void Begin();  // before the race loads
  void Reset();
  bool Running() const { return GameModeAccessor::GameMode() == this; }

  bool IsMinigameStartedByGameMode() const override { return true; }
  bool IsGhostEnabled() const override { return remoteGone_ && !BothWereReady(); }
  void HandlePlayerInWaitingState() override;
  void HandlePlayerFinishedRace() override;
  void HandlePlayerCrashed() override;

  void HandleCall(const platform::RoomCall& call);
  void HandleStream(std::string_view bytes);
  void HandleLocalPlayerDisconnected();
  void HandleRemotePlayerDisconnected() { remoteGone_ = true; }

 private:
  bool BothWereReady() const { return ready_.size() > 1; }
  bool RemoteHasFinished() const;
  void TakeRemoteFinish(const platform::RoomCall& call);
  Routine task_Start();
  Routine task_StreamOwnBike();
  Routine task_WaitForFinish();
  void MeetOpponent();
  void ShowResultsForNotFinishedOpponent();
  void ShowResults();

  Component& host_;
  std::set<int> ready_, finished_;  // actor numbers
  int startTime_ = 0;               // of the common clock: the second one was ready
  bool remoteGone_ = false, remoteCrashed_ = false, resultsShown_ = false;
  Ref<RemotePlayerVisualization> remote_;
};

}  // namespace game

#pragma once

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
  float TimeStoodStill() const override { return stoodStill_; }

  void HandleCall(const platform::RoomCall& call);
  void HandleStream(std::string_view bytes);
  void HandleLocalPlayerDisconnected();
  void HandleRemotePlayerDisconnected() { remoteGone_ = true; }

 private:
  struct Rider {
    bool ready = false, finished = false, crashed = false;
  };

  bool BothWereReady() const { return own_.ready && remote_.ready; }
  void TakeRemoteFinish(const platform::RoomCall& call);
  Routine task_Start();
  Routine task_StreamOwnBike();
  Routine task_WaitForFinish();
  void ShowResults();

  Component& host_;
  Rider own_, remote_;
  platform::RoomMember opponent_;
  float stoodStill_ = 0;     // seconds
  int startTime_ = 0;        // of the common clock: the second one was ready
  bool remoteGone_ = false;  // nothing more is heard of him
  bool resultsShown_ = false;
  Ref<RemotePlayerVisualization> visual_;
};

}  // namespace game

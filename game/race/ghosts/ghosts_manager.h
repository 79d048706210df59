#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/core/only.h"
#include "engine/core/routine.h"

namespace game {

class GhostPlayer;
struct OpponentData;

// The opponents of a race: makes them from downloaded rides, launches them with the player, and sends the
// player's own ride to the server.
class GhostsManager : public Only<GhostsManager> {
 public:
  FIELDS(GhostsManager)

  static bool GhostsReady() { return instance_ && instance_->ghostsReady_; }
  static std::vector<GhostPlayer*> GhostPlayers();
  static bool GhostDataResponseReceived();  // a failure counts too, and so does no upload at all

  // Asks the server. Without an answer the race is called off after a while.
  static Routine Async_GetOpponents(Component& host);
  static void OnGhostDataDownloaded(std::shared_ptr<std::vector<OpponentData>> opponents);
  static void LaunchGhosts();
  static void RemoveGhosts();
  static void UploadPlayerGhostData(float playerFinishTime, std::function<void()> eventIsOver = {});
  static void WaitForGhostDataResponse(std::function<void()> callbackOnComplete);

 private:
  static void OnEventEndedMeanwhile();  // before its race has begun
  Routine task_WaitForVisuals();
  Routine task_WaitForGhostDataResponse(std::function<void()> callbackOnComplete);

  std::vector<Ref<GhostPlayer>> players_;
  bool ghostsReady_ = false, asked_ = false;
};

}  // namespace game

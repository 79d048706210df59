#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "game/backend/requests/service_base.h"
#include "game/data/races/race_counters.h"

namespace game {

class RaceEvent;
struct OpponentData;

// Connects a race to the server's recordings: brings opponents before it, and takes the player's own ride and
// result after it. What is in a recording is the race's business.
class GhostService : public Service<GhostService> {
 public:
  explicit GhostService(NetworkClient& client);
  ~GhostService() override;

  // False from the start of an upload until its answer has been applied. The game asks UploadEnded instead,
  // which is true after a failure, too.
  static inline bool ghostDataResponseReceived = false;
  // No upload is on its way: it was answered, has failed, or there was none.
  static bool UploadEnded();

  using Opponents = std::shared_ptr<std::vector<OpponentData>>;
  // Asks for opponents, takes over fuel and announced rewards, and downloads the recordings. An event race
  // handles status 410 (it is over), here and below.
  static engine::Routine Async_GetOpponents(engine::Component& host, std::string bikeId,
                                            const RaceEvent& raceEvent,
                                            std::function<void(Opponents)> ghostsReadyCallback,
                                            RequestEntry::Actions errorHandling = {});
  // `score` is the time in milliseconds, `racePosition` counts from 1.
  static void SendGhostData(int score, std::string ghostData, int racePosition, const RaceCounters& counters,
                            RequestEntry::Actions errorHandling = {});
  // A result that never reached the server goes out once more, before the player's record is read anew. When
  // the game is put away or ends, it waits in a file.
  static engine::Routine Async_DeliverLostResult(engine::Component& host);
  static void KeepLostResult();

 private:
  static engine::Routine task_GetOpponents(engine::Component& host, std::string url, std::string raceUuid,
                                           size_t most, std::function<void(Opponents)> ghostsReadyCallback,
                                           RequestEntry::Actions errorHandling);
  static engine::Routine DownloadGhostData(engine::Component& host, Opponents opponents,
                                           std::function<void(Opponents)> ghostsReadyCallback);
  static std::string UploadUrl(int score, int racePosition, RaceCounters counters, const std::string& bikeId);

  Request upload_;
};

}  // namespace game

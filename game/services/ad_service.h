#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/event.h"
#include "game/backend/requests/service_base.h"
#include "game/data/races/race_rewards.h"
#include "game/telemetry/ads/ads_interfaces.h"

namespace game {

struct PurchaseResponse;

// The game's door to rewarded videos: offers and shows them, and claims from the server what they earn.
class AdService : public Service<AdService> {
 public:
  static constexpr const char* FUEL_LOW_VIDEO_PLACEMENT = "FuelPrompt";
  static constexpr const char* OUT_OF_FUEL_VIDEO_PLACEMENT = "OutOfFuelPrompt";
  static constexpr const char* DAILY_CHALLENGE_VIDEO_PLACEMENT = "DailyChallenges";
  static constexpr const char* DAILY_BOX_VIDEO_PLACEMENT = "DailySponsorBox";
  static constexpr const char* DOUBLE_RACE_RESULT_PLACEMENT = "DoubleResults";

  explicit AdService(NetworkClient& client);

  static bool Initialized();
  static bool IsVideoAvailable(const std::string& placement);
  static void ShowRewardedVideo(AnalyticsHit::AdPlacement analyticsPlacement,
                                const std::string& videoPlacement);
  static bool VideoClosed();
  // Shows a video and ends when its reward can't come any more. `rewarded` hears what this very video has
  // earned: one that is skipped must not be paid by the next, nor by another screen's.
  static Routine Async_WatchVideo(Component& screen, AnalyticsHit::AdPlacement analyticsPlacement,
                                  std::string videoPlacement, std::function<void(int amount)> rewarded);
  static AnalyticsHit::AdPlacement LastAdAnalyticsPlacement();  // nothing calls it

  // Once a video, when it is both rewarded and closed.
  static inline Event<const AdPlacementData&> OnRewardedVideoSuccess;
  static inline Event<const std::string&> OnRewardedVideoFailure;

  // The server has the last word: past its daily limit the tank stays as it is, and the callback still runs.
  static Routine Async_ClaimFuelForVideo(RunsOn host, int amount, std::function<void()> callback);
  // When the video has closed. A refusal is an answer with an `error` and without rewards.
  static Routine Async_GetRewardsForAd(RunsOn host, RewardAdPlacement placementData,
                                       std::function<void(const PurchaseResponse&)> callback);

 private:
  void OnVideoClosed();

  std::string lastAdPlacement_;
  AnalyticsHit::AdPlacement lastAdAnalyticsPlacement_ = AnalyticsHit::AdPlacement::Undefined;
  int64_t nextFuelVideo_ = 0;  // server time; until then the player has watched all of the day
  std::optional<AdPlacementData> pendingReward_;  // waits for its video to close
};

}  // namespace game

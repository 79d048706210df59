#pragma once

#include <functional>
#include <memory>
#include <string>

#include "game/backend/requests/service_base.h"
#include "game/data/data_context.h"
#include "game/data/goals/season.h"
#include "game/services/track_claim.h"

namespace game {

// Hears of every new state before it replaces the old one, to announce what has moved.
class ISeasonMissionTracking {
 public:
  virtual ~ISeasonMissionTracking() = default;
  virtual void UpdateSeasonTracking(const SeasonTrack& state) = 0;
};

// The personal season: missions whose points open a track of rewards, with a free and a premium half.
class SeasonService : public Service<SeasonService> {
 public:
  static constexpr const char *REWARD_TRACK_TYPE_FREE = "free", *REWARD_TRACK_TYPE_PAID = "paid";

  explicit SeasonService(NetworkClient& client) : Service(client) {}
  ~SeasonService() override;
  static bool Initialized() { return Instance() != nullptr; }

  static ISeasonMissionTracking* Tracker() { return Instance() ? Instance()->tracker_ : nullptr; }
  static void SetTracker(ISeasonMissionTracking* tracker);  // it takes itself out again before it ends

  static inline bool SeasonDataReady = true;  // no fetch is under way
  static bool HasSeasonData() { return SeasonData() && SeasonTrack(); }
  // Both are null without a season, and replaced by a fetch.
  static const game::SeasonData* SeasonData() { return DataContext::Current().season; }
  static game::SeasonTrack* SeasonTrack() { return DataContext::Current().seasonTrack; }
  static bool MissionsExpired() { return HasSeasonData() && SeasonTrack()->MissionsExpired(); }
  static void SetSeasonTrack(const game::SeasonTrack& state);
  // A state that an answer has brought along, unless it is older than a claim: the tracker takes it, or else
  // it is just kept.
  static void Track(const game::SeasonTrack& state);

  // The state, and then the season itself. Both stay as they were until all has come.
  static Routine Async_GetSeason(RunsOn);

  // A reward of one half of the track, which the caller has marked as claimed. Money is the player's at once
  // and confirmed in the background. For a box, clothes or a trail, `onComplete` runs when the server has
  // answered. The track holds no other rewards.
  static Routine Async_SendClaimSeasonLevel(RunsOn, const SeasonRewardTrackState& half,
                                            const RewardTrackItemBase& item,
                                            std::function<void()> onComplete = {});
  // Marks it as collected and adds its points. Money is the player's at once, as above; a box comes with the
  // answer.
  static Routine Async_SendClaimSeasonMission(RunsOn, MissionData& mission,
                                              std::function<void()> onComplete = {});

 private:
  void Set(std::unique_ptr<game::SeasonData> season, const game::SeasonTrack& state);
  static Routine task_Claim(RunsOn, std::string url, long code, bool credited,
                            std::function<void()> onComplete);

  static inline ClaimOrder claims_;
  ISeasonMissionTracking* tracker_ = nullptr;
  std::unique_ptr<game::SeasonData> season_;
  game::SeasonTrack state_;
};

}  // namespace game

#pragma once

#include <string>

#include "engine/core/only.h"
#include "game/events/challenge/daily_challenge_view.h"
#include "game/menus/map/map_badge_daily_challenge.h"
#include "game/menus/map/map_controller.h"
#include "game/menus/map/map_race_info_challenge.h"
#include "game/menus/map/map_storyline_locked_view.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

// Puts the day's challenge on the map and leads through it: into a tier, its races and boxes, and to another
// attempt.
class MapChallengeController : public Only<MapChallengeController>, public MapBadgeOwner {
 public:
  static constexpr const char* INTRO_TEXT = "DAILY_CHALLENGE_INTRO_5_RACES";

  FIELDS(MapChallengeController, dailyChallengeLockedView, dailyChallengeView, challengeRaceInfoPanel)
  Ref<MapStorylineLockedView> dailyChallengeLockedView;  // until he has enough reputation
  Ref<DailyChallengeView> dailyChallengeView;            // until he has entered a tier
  Ref<MapRaceInfoChallenge> challengeRaceInfoPanel;

  static void Race(const ChallengeData& challenge);
  static void ClaimAndOpenLootbox(const std::string& challengeId);
  static void PurchaseRetry(const std::string& challengeId);
  static void WatchRetryAd(const std::string& challengeId, AnalyticsHit::AdPlacement placement);
  static bool AdRetryAvailable();
  static void FetchAndRefreshChallenges();

  bool Owns(BadgeType type) const override { return type == BadgeType::DailyChallenge; }
  void CreateBadges() override;
  std::optional<float> Open(MapBadgeBase& badge, std::function<void()> closed) override;
  void ClosePanels() override;
  std::optional<engine::Vec2> FocusPoint(BadgeType type) const override;

 private:
  engine::Routine task_Fetch();
  engine::Routine task_EnterTier(int tier);
  engine::Routine task_PurchaseRetry(std::string challengeId);
  engine::Routine task_WatchRetryAd(std::string challengeId, AnalyticsHit::AdPlacement placement);
  void RefreshChallenges();
  void ShowAgain();  // his races, whatever became of another attempt
  engine::Routine task_ShowTiers();
  void ShowTiers(const ChallengeData& challenge);
  void OnLootboxClosed(const std::string& challengeId);

  Ref<MapBadgeDailyChallenge> badge_;
  std::function<void()> cbOnMapRaceInfoClosed_;  // of the last touch of the badge
  engine::Routine watching_;
};

}  // namespace game

#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/teams/teams.h"
#include "game/ui/page.h"
#include "game/widgets/rewards/team_leaderboard_reward_widget.h"

namespace game {

// What a tier's missions count for, and the boxes on its boards.
class TierRewardsRow : public engine::Component {
 public:
  FIELDS(TierRewardsRow, tierName, missionPoints, lootboxes, currentMark)
  Ref<Text> tierName, missionPoints;
  std::vector<Ref<Image>> lootboxes;
  Ref<Object> currentMark;  // the team is here
  void SetContent(const Tier& tier);
};

// What the places in the teams' leaderboard win at the end of a season.
class SeasonPrizesRow : public engine::Component {
 public:
  FIELDS(SeasonPrizesRow, places, rewards)
  Ref<Text> places;
  Ref<TeamLeaderboardRewardWidget> rewards;
  void SetContent(int from, int to);
};

// "OVERLAY_MISSION_TIER_REWARDS": what a team rides for.
class MissionTierRewardsPage : public Page {
 public:
  FIELDS_OF(MissionTierRewardsPage, Page, tiers, tierPrototype, prizes, prizesPrototype)
  Ref<Object> tiers, prizes;
  Ref<TierRewardsRow> tierPrototype;
  Ref<SeasonPrizesRow> prizesPrototype;

  void PreparePage() override;
};

}  // namespace game

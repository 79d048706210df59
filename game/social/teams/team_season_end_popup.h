#pragma once

#include <functional>
#include <optional>

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/teams/teams.h"
#include "game/ui/page.h"
#include "game/widgets/players/player_badges_widget.h"

namespace game {

// "TEAM_SEASON_END": the place that the player's team has taken, and what it wins him. Also for a badge of an
// earlier season whose prizes he hasn't collected yet.
class TeamSeasonEndPopup : public Page, public ISeasonBadgePage {
 public:
  struct RewardItem {
    FIELDS(RewardItem, root, amountLabel, image)
    Ref<Object> root;
    Ref<Text> amountLabel;
    Ref<Image> image;
    void SetContent(const std::string& label, const std::string& sprite) const;
  };
  FIELDS_OF(TeamSeasonEndPopup, Page, titleHeader, titleBottom, placementLabel, claimButtonLabel,
            notEligibleText, badgeRewardHolder, badgeImage, badgeBackground, badgeRewardLabel, goldReward,
            lootboxReward)
  ACTIONS_OF(Page, OnClick_Claim)
  Ref<Text> titleHeader, titleBottom, placementLabel, claimButtonLabel, notEligibleText, badgeRewardLabel;
  Ref<Object> badgeRewardHolder;
  Ref<Image> badgeImage, badgeBackground;
  RewardItem goldReward, lootboxReward;

  // `finished` runs when everything has been collected and put away.
  static void Open(const TeamAlertResponse& response, std::function<void()> finished = {});

  void SetContent(const TeamAlertResponse& response, bool hasBadge);
  void SetContent(const SeasonBadgeData& badgeData) override;
  void OnClick_Claim();
  void OnBackButtonPressed() override { OnClick_Claim(); }

 private:
  void SetTitles(const char* topKey, const char* bottomKey);
  void SetContentByPosition(int position, bool eligible);
  void ShowPrizes(const SeasonEndTier& tier);
  engine::Routine task_Claim();
  void Finish();
  void ClearAlert();

  std::optional<TeamAlertResponse> alert_;
  std::optional<SeasonEndTier> tierData_;  // what there is to collect
  std::function<void()> finished_;
  int season_ = 0;
};

}  // namespace game

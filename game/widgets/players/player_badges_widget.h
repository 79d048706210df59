#pragma once

#include <string>
#include <vector>

#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/player/icons.h"

namespace game {

// One kind of season badge, and how often it was earned.
class TeamBoardBadgeItem : public engine::Component {
 public:
  FIELDS(TeamBoardBadgeItem, multiplierLabel, badgeImage)
  Ref<Text> multiplierLabel;
  Ref<Image> badgeImage;
  void SetContent(const std::string& badge, int count);
};

// What the page "TEAM_SEASON_END" is to the badges: it presents one.
class ISeasonBadgePage {
 public:
  virtual void SetContent(const SeasonBadgeData& badge) = 0;

 protected:
  virtual ~ISeasonBadgePage() = default;
};

// All badges that a player's teams have earned, with a button for those that he has yet to claim.
class PlayerBadgesWidget : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(PlayerBadgesWidget, root, container, claimButton, claimButtonCaption, teamBadgeRewardItem,
         teamBadgeRewardItemSmall)
  ACTIONS(OnClick_Claim)
  Ref<Object> root, container, claimButton;
  Ref<Text> claimButtonCaption;
  Ref<TeamBoardBadgeItem> teamBadgeRewardItem, teamBadgeRewardItemSmall;  // copied for the tiles

  void SetContent(const std::vector<SeasonBadgeData>& earnedBadges, bool isLocalPlayer);
  void OnClick_Claim();
  static std::string GetClaimButtonText(int unclaimedCount);

 private:
  void ShowClaimButton();
  std::vector<SeasonBadgeData> unclaimedBadges_;
};

}  // namespace game

/*
 * Turns a list of earned season badges into a row of tiles and lets the local player claim the
 * open ones singly. SetContent groups the list by kind and keeps the unclaimed badges as a queue.
 * Each press of the button takes the front one, hands it to the page "TEAM_SEASON_END" and marks
 * it in the player's own record. The queue holds copies, so queue and record are updated
 * separately.
 */
#include "game/widgets/players/player_badges_widget.h"

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TeamBoardBadgeItem);
COMPONENT(PlayerBadgesWidget);

namespace {

constexpr size_t kLargeTiles = 3;  // more kinds than that are shown small

// The badge comes from the queue, so the record's entry is found by season number and badge id
// together; the same id from another season stays unclaimed.
void MarkClaimed(const SeasonBadgeData& badge) {
  PlayerData* player = DataContext::Current().player;
  if (!player) return;
  for (SeasonBadgeData& own : player->earnedBadges)
    if (own.seasonNumber == badge.seasonNumber && own.badgeId == badge.badgeId) own.claimed = true;
}

}  // namespace

void TeamBoardBadgeItem::SetContent(const std::string& badge, int count) {
  if (badgeImage) {
    if (count > 0) badgeImage->SetEnabled(true);
    badgeImage->overrideSprite = UIBank::FindSprite(badge + BADGE_ICON_POSTFIX_SMALL);
  }
  if (multiplierLabel) {
    if (count > 0) multiplierLabel->SetEnabled(true);
    multiplierLabel->text = std::to_string(count) + "x";
  }
}

std::string PlayerBadgesWidget::GetClaimButtonText(int unclaimedCount) {
  return LocalizationHelper::Find("BUTTON_CLAIM") + " (" + std::to_string(unclaimedCount) + ")";
}

void PlayerBadgesWidget::SetContent(const std::vector<SeasonBadgeData>& earnedBadges, bool isLocalPlayer) {
  root->SetActive(!earnedBadges.empty());
  if (earnedBadges.empty()) return;
  container->DestroyChildren();
  OrderedMap<std::string, int> counts = SeasonBadgeData::MapEarnedBadges(earnedBadges);
  // The size is chosen for the whole row: three kinds get large tiles, a fourth makes all of them
  // small.
  const auto& prototype = counts.size() > kLargeTiles ? teamBadgeRewardItemSmall : teamBadgeRewardItem;
  for (const auto& [badge, count] : counts) AddRow(prototype, *container).SetContent(badge, count);
  unclaimedBadges_.clear();
  if (isLocalPlayer) unclaimedBadges_ = SeasonBadgeData::GetUnclaimedBadges(earnedBadges);
  ShowClaimButton();
}

// Only where the page is that shows what they bring.
void PlayerBadgesWidget::ShowClaimButton() {
  if (claimButton) claimButton->SetActive(!unclaimedBadges_.empty() && PagesStack::Find("TEAM_SEASON_END"));
  if (claimButtonCaption) claimButtonCaption->text = GetClaimButtonText(int(unclaimedBadges_.size()));
}

void PlayerBadgesWidget::OnClick_Claim() {
  if (unclaimedBadges_.empty()) return;
  // Copied, because erasing the front would leave a reference dangling and the badge is still
  // needed below.
  SeasonBadgeData badge = unclaimedBadges_.front();
  unclaimedBadges_.erase(unclaimedBadges_.begin());
  ShowClaimButton();
  if (unclaimedBadges_.empty()) Flags::SetLocalFlag(Flags::UnclaimedTeamBadges, false);
  Page* page = PagesStack::Find("TEAM_SEASON_END");
  // The cast of a null page is null too, so this one test covers a missing page and one that can't
  // present badges.
  if (auto* presenter = dynamic_cast<ISeasonBadgePage*>(page)) {
    presenter->SetContent(badge);
    page->Show();
  }
  MarkClaimed(badge);
}

}  // namespace game

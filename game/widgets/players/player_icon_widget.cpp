/*
 * Draws a player's icon in its two colours, with the best of the given badges. With isLocalPlayer
 * set, a refresh waits for the player's record and fills the widget from it; otherwise the content
 * comes from a caller. Both ways end in the two-argument SetContent, which hides the whole object
 * when there is no icon.
 */
#include "game/widgets/players/player_icon_widget.h"

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(PlayerIconWidget);

Routine PlayerIconWidget::task_Refresh() {
  if (!isLocalPlayer) co_return;
  auto loaded = [] { return DataContext::Current().player != nullptr; };
  co_await Until(loaded);
  const PlayerData& player = *DataContext::Current().player;
  SetContent(&player.icon, player.earnedBadges);
}

void PlayerIconWidget::SetContent(const PlayerIcon* icon, const std::vector<SeasonBadgeData>& badges,
                                  bool localPlayer) {
  isLocalPlayer = false;  // or a row that was the player's own would fill itself when it is switched on
  SetContent(icon, badges);
  isLocalPlayer = localPlayer;
}

void PlayerIconWidget::SetContent(const PlayerIcon* icon, const std::vector<SeasonBadgeData>& badges) {
  object().SetActive(icon != nullptr);
  if (!icon) return;
  if (foregroundImage) {
    foregroundImage->overrideSprite = icon->Sprite();
    foregroundImage->color = icon->ForegroundColor();
  }
  if (backgroundImage) backgroundImage->color = icon->BackgroundColor();
  const SeasonBadgeData* best = SeasonBadgeData::GetBestBadge(badges);
  best ? SetupBadge(best->badgeId) : ShowBadge(false);
}

void PlayerIconWidget::SetupBadge(const std::string& badge) {
  ShowBadge(true);
  if (badgeBorder) badgeBorder->color = UIBank::FindColor(badge);
  if (badgeImage) badgeImage->overrideSprite = UIBank::FindSprite(badge + BADGE_ICON_POSTFIX_SMALL);
}

void PlayerIconWidget::ShowBadge(bool shown) {
  // A group set beforehand is kept; otherwise the border's is looked up once and remembered. Only
  // the alpha changes, so the badge's objects stay active while unseen.
  if (!badgeCanvasGroup && badgeBorder) badgeCanvasGroup = badgeBorder->object().Find<CanvasGroup>();
  if (badgeCanvasGroup) badgeCanvasGroup->alpha = shown ? 1 : 0;
}

}  // namespace game

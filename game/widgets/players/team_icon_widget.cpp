/*
 * Draws a team's symbol on its colour, with a badge and the flag of its region. The overload that
 * takes season badges picks the best and passes its id to the other one, where an empty id means
 * no badge. The symbol and background must be set, while the badge parts and the flag widget are
 * optional.
 */
#include "game/widgets/players/team_icon_widget.h"

#include "engine/text/unicode.h"
#include "game/data/data_constants.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/text.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TeamLocaleWidget);
COMPONENT(TeamIconWidget);

std::string TeamLocaleWidget::FindFlag(const std::string& regionId) {
  const ImageDatabase& flags = DataManager::LocaleIconDatabase();
  // The id is put in upper case first, so "fi" and "FI" both look for "LOCALE_FI".
  std::string flag = flags.FindSprite(std::string(LOCALE_KEY_PREFIX) + ToUpperCase(regionId));
  return flag.empty() ? flags.FindSprite(REGION_KEY_UNKNOWN) : flag;
}

void TeamLocaleWidget::SetContent(const std::string& regionId) {
  flagImage->SetEnabled(!regionId.empty());  // no white one, nor the one of the row's last team
  if (!regionId.empty()) flagImage->overrideSprite = FindFlag(regionId);
}

void TeamIconWidget::SetContent(const TeamIcon& teamIcon, const std::string& region,
                                const std::string& badgeSprite) {
  background->color = teamIcon.BackgroundColor();
  icon->overrideSprite = teamIcon.Sprite();
  SetupBadge(badgeSprite);
  if (locale) locale->SetContent(region);
}

void TeamIconWidget::SetContent(const TeamIcon& teamIcon, const std::string& region,
                                const std::vector<SeasonBadgeData>& seasonBadges) {
  const SeasonBadgeData* best = SeasonBadgeData::GetBestBadge(seasonBadges);
  SetContent(teamIcon, region, best ? best->badgeId : "");
}

void TeamIconWidget::SetupBadge(const std::string& badgeSprite) {
  for (const engine::Ref<Image>& part : {badge, badgeBorder})
    if (part) part->SetEnabled(!badgeSprite.empty());
  if (badgeSprite.empty()) return;
  // The bare id finds the border's colour, but the picture needs the small icon's postfix.
  if (badge) badge->overrideSprite = UIBank::FindSprite(badgeSprite + BADGE_ICON_POSTFIX_SMALL);
  if (badgeBorder) badgeBorder->color = UIBank::FindColor(badgeSprite);
}

}  // namespace game

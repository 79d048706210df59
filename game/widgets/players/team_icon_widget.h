#pragma once

#include <string>

#include "engine/ui/image.h"
#include "game/data/player/icons.h"

namespace game {

// The flag of a team's region: ui/team-flag.
class TeamLocaleWidget : public engine::Component {
 public:
  static constexpr std::string_view LOCALE_KEY_PREFIX = "LOCALE_", REGION_KEY_UNKNOWN = "LOCALE_ZZ";
  FIELDS(TeamLocaleWidget, flagImage)
  Ref<Image> flagImage;

  void SetContent(const std::string& regionId);  // "FI"; the world's own flag when there is none
  static std::string FindFlag(const std::string& regionId);
};

// A team's symbol on its colour, with the best badge of its seasons and its flag: ui/team-icon.
class TeamIconWidget : public engine::Component {
 public:
  FIELDS(TeamIconWidget, icon, background, badge, badgeBorder, locale)
  Ref<Image> icon, background, badge, badgeBorder;
  Ref<TeamLocaleWidget> locale;

  void SetContent(const TeamIcon& teamIcon, const std::string& region, const std::string& badgeSprite);
  // With the best of its season badges.
  void SetContent(const TeamIcon& teamIcon, const std::string& region,
                  const std::vector<SeasonBadgeData>& seasonBadges);
  void SetupBadge(const std::string& badgeSprite);
};

}  // namespace game

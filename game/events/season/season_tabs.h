/*
 * Ties the generic tab button and tab bar to one enum of the season's tabs, so that both use the
 * same values.
 */
#pragma once

#include "game/widgets/controls/page_tabs.h"

namespace game {

// A new tab has to be added to the list of names below as well.
enum class SeasonTabType { Undefined, Missions, RewardTracks };
ENUM_NAMES(SeasonTabType, Undefined, Missions, RewardTracks)

class SeasonTabButton : public PageTabButton<SeasonTabType> {
 public:
  FIELDS_OF(SeasonTabButton, PageTabButton<SeasonTabType>)
};

using SeasonTabViewBase = PageTabView;

// Missions and rewards of the season.
class SeasonTabs : public PageTabs<SeasonTabType> {
 public:
  FIELDS_OF(SeasonTabs, PageTabs<SeasonTabType>)
};

}  // namespace game

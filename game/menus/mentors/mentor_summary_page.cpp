/*
 * Shows how much of the possible mentor boost the player has reached, by statistic and as overall
 * power. Show reads the sums anew at each opening and passes each pair to ShowShare, which writes
 * both numbers and sets the bar.
 */
#include "game/menus/mentors/mentor_summary_page.h"

#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(MentorSummaryPage);

void MentorSummaryPage::ShowShare(int reached, int possible, Slider& slider, Text& amount, Text& total) {
  amount.text = std::to_string(reached);
  total.text = "/" + std::to_string(possible);
  // 120 of 800 gives 0.15; without the casts the integer division would give 0. Nothing possible
  // means an empty bar.
  slider.Set(possible > 0 ? static_cast<float>(reached) / static_cast<float>(possible) : 0);
}

void MentorSummaryPage::Show() {
  Page::Show();
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  const BikeStats reached = player->GetVisualCombinedMentorBoostStats(),
                  possible = player->GetVisualCombinedMaxMentorBoostStats();
  for (const StatBlock& block : statsBlocks) {
    ShowShare(reached.GetValue(block.statId), possible.GetValue(block.statId), *block.slider, *block.amount,
              *block.total);
    SliderExtensions::Ext_ClampNormalizedValue(*block.slider, 0.15f);
  }
  ShowShare(player->GetOverallMentorPower(), player->GetOverallMentorMaxPower(), *slider, *powerAmountText,
            *totalPowerText);
}

}  // namespace game

/*
 * Leads from the profile to the settings and to the player's own card, and tidies up when it
 * closes. Closing refreshes the markers and the trick selection, and may also carry the tutorial
 * on.
 */
#include "game/social/profile/profile_page.h"

#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/social/profile/player_card_page.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/widgets/markers/attention_markers_helper.h"

namespace game {

COMPONENT(ProfilePage);

void ProfilePage::OnClick_Close() {
  AttentionMarkersHelper::Refresh();
  Upstairs<MenuCalls>().ChangeSelectedTrick();
  PageManager::CloseOverlay();
  const PlayerData* player = PlayerDataService::PlayerData();
  // Continues the tutorial only at this one step and with its part on tricks enabled. The overlay
  // is closed by then.
  if (player && player->FtueProgress() == FTUEProgress::RepTrackPostCollect &&
      Upstairs<TutorialCalls>().IsScrubsAndTricksInFtueEnabled())
    Upstairs<TutorialCalls>().LaunchAfterMentorUpgraded();
}

void ProfilePage::OnClick_OpenPlayerSettingsPage() { PagesStack::Find("PLAYER_SETTINGS")->Show(); }

void ProfilePage::OnClick_OpenPlayerCard() { PlayerCardPage::Open(&PlayerCardPage::SetContent_Player); }

}  // namespace game

/*
 * Shows a league's emblem and name, with fallbacks where the league yields neither. SetContent
 * takes the league from the player's reputation track and does nothing without a player, while
 * ShowLeague accepts an id from elsewhere. With automatic set, enabling the widget starts a
 * routine that waits for BootState::AllLoaded before it calls SetContent.
 */
#include "game/widgets/players/player_league_widget.h"

#include "game/audio/ui_sounds.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/popups/tooltip.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(PlayerLeagueWidget);

void PlayerLeagueWidget::OnEnabled() {
  if (automatic) task_SetContent();
}

Routine PlayerLeagueWidget::task_SetContent() {
  co_await Until(BootState::AllLoaded);
  SetContent();
}

void PlayerLeagueWidget::SetContent() {
  if (const PlayerData* player = DataContext::Current().player) ShowLeague(player->reputationTrack.league);
}

void PlayerLeagueWidget::ShowLeague(std::string_view leagueId) {
  if (leagueImage) {
    std::string sprite = FindLeagueSprite(leagueId);
    // The league's own sprite comes first, then defaultSprite, then the bank's unranked emblem.
    leagueImage->sprite = !sprite.empty()          ? sprite
                          : !defaultSprite.empty() ? defaultSprite
                                                   : UIBank::FindSprite("REP_UNRANKED");
  }
  if (!leagueText) return;
  leagueText->text = FindLeagueName(leagueId, tierOnly, leagueOnly);
  if (leagueText->text.empty() && !defaultText.empty())
    leagueText->text = LocalizationHelper::Find(defaultText);
  if (!colorText) return;
  // Texts and images meet here as Graphic pointers, so one loop can colour them and skip those
  // that aren't set.
  for (Graphic* colored :
       std::initializer_list<Graphic*>{leagueText.Get(), dirtLeagueText.Get(), baseImage.Get()})
    if (colored) colored->color = FindLeagueColor(leagueId);
}

void PlayerLeagueWidget::OnClick() {
  std::string text = TextUtil::ColorAccentTags(LocalizationHelper::Find("BIKE_REPUTATION_DESCRIPTION"),
                                               UIBank::FindColor("HIGHLIGHT_YELLOW"));
  TooltipManager::Show(toolTipSprite, text);
}

}  // namespace game

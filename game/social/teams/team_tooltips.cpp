/*
 * Opens a text bubble on a click and keeps the button off until the bubble closes.
 */
#include "game/social/teams/team_tooltips.h"

#include "game/audio/ui_sounds.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/popups/tooltip.h"

namespace game {

COMPONENT(TeamTimerTooltip);

void TeamTimerTooltip::OnClick() {
  const std::string text = TextUtil::ColorAccentTags(LocalizationHelper::Find(localizationText), accentColor);
  // The bubble may outlive this component, so the callback checks its reference before using it.
  auto closed = [self = engine::Ref(*this)] {
    if (self) self->cb_OnTooltipClosed();
  };
  // The button goes off only if Show reports success.
  if (TooltipManager::Show("", text, {}, closed)) button->interactable = false;
}

void TeamTimerTooltip::cb_OnTooltipClosed() { button->interactable = true; }

}  // namespace game

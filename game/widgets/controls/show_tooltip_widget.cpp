/*
 * Plays the opening sound and shows a bubble with localized text; both kinds of button go through
 * Explain.
 */
#include "game/widgets/controls/show_tooltip_widget.h"

#include "game/audio/ui_sounds.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/popups/tooltip.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(ShowTooltipWidget);
COMPONENT(StoreTokenView);

void ShowTooltipWidget::Explain(const std::string& sprite, const std::string& textKey) {
  UISounds::Play(AudioEnum::TooltipOpen);
  // The sprite arrives as a ready name, the text as a key.
  TooltipManager::Show(sprite, LocalizationHelper::Find(textKey));
}

void StoreTokenView::OnClick() {
  ShowTooltipWidget::Explain(UIBank::FindSprite(SPRITE_KEY), TOOLTIP_LOCALIZATION_KEY);
}

}  // namespace game

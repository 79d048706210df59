/*
 * Fills the promo page in two steps. BeginDownload keeps the event and asks for its pictures, and
 * SetContent later writes the texts and rows from that kept event, so it must come second.
 * OnClick_Dismiss hands control back through the stored action.
 */
#include "game/events/timed/promos/event_promo_view.h"

#include "game/data/goals/event_rules.h"
#include "game/data/look_up.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/ui_bank.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(EventPromoInfoItem);
COMPONENT(EventPromoView);

void EventPromoInfoItem::SetContent(const std::string& labelText, bool useBackground, Color color) {
  const Color links = UIBank::FindColor("COLOR_HTML_LINK");
  label->text = TextUtil::LinkUnderline(TextUtil::ColorAccentTags(labelText, links));
  label->color = color;
  background->SetEnabled(useBackground);
}

void EventPromoView::BeginDownload(const EventData& eventData) {
  event_ = eventData;
  const EventUIDefinitionData& look = LookOf(event_);
  // An event without a promo view gets a default one here, so the logos and footer are still asked
  // for.
  const auto promo = look.promoView.value_or(EventUIDefinitionData::PromoViewUIData());
  for (const Ref<WebImage>& logo : logos) ShowWebImage(logo, look.common.logoImageUrl);
  ShowWebImage(decal, promo.decalImageUrl);
  ShowWebImage(footer, look.common.footerImageUrl);
  ShowWebImage(sideImage, promo.sideImageUrl);
}

bool EventPromoView::AllDownloaded() const {
  // All logos show the same picture, so the first one speaks for the rest.
  return (logos.empty() || HiddenOrDownloaded(logos.front())) && HiddenOrDownloaded(decal) &&
         HiddenOrDownloaded(footer) && HiddenOrDownloaded(sideImage);
}

void EventPromoView::SetContent(std::function<void()> dismissAction) {
  dismiss_ = std::move(dismissAction);
  // dismiss_ is stored before this return, so the page can be dismissed even without a promo to
  // write.
  if (!event_.uiDefinition || !event_.uiDefinition->promoView) return;
  const auto& promo = *event_.uiDefinition->promoView;
  WriteOrHide(header, LocalizeOr(promo.headerText, ""));
  WriteOrHide(codeEntryPromoText, LocalizeOr(promo.codeEntryPromoText, ""));
  buttonText->text = LocalizeOr(promo.dismissButtonText, LocalizationHelper::Find("BUTTON_CONTINUE"));
  // Rows of an earlier call go first, or they would stand there beside the new ones.
  instructionsArea->DestroyChildren();
  for (const auto& item : promo.items) {
    const Color color = UIBank::FindColor(item.textColor.empty() ? "TEXT_WHITE" : item.textColor);
    AddRow<EventPromoInfoItem>(*infoItemPrototype, *instructionsArea)
        .SetContent(LocalizationHelper::Find(item.textContent), item.showBackground, color);
  }
}

void EventPromoView::OnClick_Dismiss() {
  // Taken out before the call, so a second touch finds nothing to run.
  if (auto dismiss = std::exchange(dismiss_, {})) dismiss();
}

}  // namespace game

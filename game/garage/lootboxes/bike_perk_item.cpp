/*
 * Fills one perk entry with picture, title and description. SetContent is for plain display, while
 * SetContentUpgrade also handles the locked look and stores what a click should do; OnClick runs
 * it.
 */
#include "game/garage/lootboxes/bike_perk_item.h"

#include "game/data/bikes/bike_skins.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(BikePerkItem);

namespace {

std::string InCapitals(const std::string& text) {
  return LocalizationHelper::Stylize(text, LocalizationHelper::StylizeOption::AllCaps);
}

}  // namespace

void BikePerkItem::SetContent(const BikeSkinPerkData& perk) {
  if (perkImage) {
    perkImage->sprite = perk.Icon();
    perkImage->color = perk.Color();
  }
  if (perkLabel) perkLabel->text = TextUtil::ColorAccentTags(perk.LocalizedDescription(), perk.Color());
  if (perkTitleLabel) perkTitleLabel->text = InCapitals(perk.LocalizedTitle());
}

void BikePerkItem::SetContentUpgrade(const BikeSkinPerkData& perk, bool locked,
                                     std::function<void()> onClickCallback) {
  // Replaced on each call, so an entry filled again without a callback no longer runs the old one.
  onClickCallback_ = std::move(onClickCallback);
  if (perkImage) {
    perkImage->sprite = locked ? lockSprite : perk.Icon();
    // White leaves the lock in its own colours, where the perk's colour would tint it.
    perkImage->color = locked ? Color{1, 1, 1, 1} : perk.Color();
  }
  if (perkTitleLabel) perkTitleLabel->text = InCapitals(perk.LocalizedTitle());
  if (!perkLabel) return;
  perkLabel->text =
      TextUtil::ColorAccentTags(perk.LocalizedDescription(), UIBank::FindColor("HIGHLIGHT_YELLOW"));
  // Set in both cases, because an entry may go from locked to available when it is filled again.
  perkLabel->color = locked ? labelColorLocked : labelColorAvailable;
}

void BikePerkItem::OnClick() {
  if (onClickCallback_) onClickCallback_();
}

}  // namespace game

/*
 * Runs the panel for choosing a tier. Initialize builds a card for each tier and stores the
 * callbacks, Show opens the panel, and Hide closes it and reports that. A tapped card calls
 * SelectTier, which brings the cards, the bottom bar and the header into line. The bottom bar
 * remembers the tier's number for its enter button.
 */
#include "game/events/challenge/daily_challenge_view.h"

#include "engine/ui/tap_guard.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(DailyChallengeViewBottomBar);
COMPONENT(DailyChallengeView);

void DailyChallengeViewBottomBar::SetLayout(Layout layout, const DailyChallengeTierItem* item) {
  // TierSelected without an item counts as no selection.
  const bool selected = layout == Layout::TierSelected && item;
  noTierSelectedLayout->SetActive(!selected);
  tierSelectedLayout->SetActive(selected);
  // With 0, OnClick_Enter does nothing.
  selectedTier_ = selected ? item->TierData().tier : 0;
  if (!selected) return;
  tierChallengeText->text =
      LocalizationHelper::Format("CHALLENGE_TIER", {TextUtil::NumberToRomanNumber(selectedTier_)});
  const BikeData* bike = BikeData::Find(item->TierData().bikeId);
  if (bike) bikeText->text = bike->LocalizedNickname();
}

void DailyChallengeView::OnCreated() { content->SetActive(false); }

void DailyChallengeView::Initialize(const ChallengeData& challengeData, std::function<void()> onCloseCallback,
                                    std::function<void(int tier)> enterTier) {
  onCloseCallback_ = std::move(onCloseCallback);
  // Forgets the old cards before their objects are destroyed, so that the panel can be filled
  // again.
  tierItems_.clear();
  tierItemContainer->DestroyChildren();
  for (const ChallengeTier& tier : challengeData.challengeTiers) {
    DailyChallengeTierItem& item =
        AddRow(tierItemPrototype, *tierItemContainer, "Tier" + std::to_string(tier.tier));
    item.Initialize(tier, *this);
    // Initialize doesn't touch the selection effects, so they are switched off here.
    item.ToggleSelected(false);
    tierItems_.emplace_back(item);
  }
  headerBar->Initialize(challengeData, RaceInfoRewardBadge::State::Undefined);
  bottomBar->enterTier = std::move(enterTier);
  bottomBar->SetLayout(DailyChallengeViewBottomBar::Layout::NoTierSelected);
}

void DailyChallengeView::Show() {
  AndroidBackListener::AddListener(this);
  content->SetActive(true);
  TapGuard::Raise(*content);
  // Searches from the back, so the last available card wins: with tiers 1 to 5 and bikes for 1 and
  // 3, tier 3 is scrolled to. Without any bike the position stays.
  const auto best = std::find_if(tierItems_.rbegin(), tierItems_.rend(),
                                 [](const auto& item) { return item->Available(); });
  if (best != tierItems_.rend()) ScrollRectExtension::FocusToNewChild(*scrollRect, (*best)->object());
}

void DailyChallengeView::Hide(bool preventCallback) {
  AndroidBackListener::RemoveListener(this);
  content->SetActive(false);
  // Emptied before the call, so a second Hide reports nothing and the callback may set a new one
  // through Initialize. With preventCallback it is dropped.
  auto closed = std::exchange(onCloseCallback_, {});
  if (closed && !preventCallback) closed();
}

void DailyChallengeView::SelectTier(DailyChallengeTierItem& tierItem) {
  // Compares addresses, so exactly the tapped card is lit and the others go out.
  for (const Ref<DailyChallengeTierItem>& item : tierItems_) item->ToggleSelected(item.Get() == &tierItem);
  bottomBar->SetLayout(DailyChallengeViewBottomBar::Layout::TierSelected, &tierItem);
  headerBar->SetTier(tierItem.TierData().tier);
}

}  // namespace game

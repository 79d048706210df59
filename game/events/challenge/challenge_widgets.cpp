/*
 * Holds small pieces of the challenge screens: a helper that numbers and colours a tier, the price
 * of another attempt, and the note beside the choice of bikes. The first two show what they are
 * given, while the note looks up the current race itself when it starts.
 */
#include "game/events/challenge/challenge_widgets.h"

#include "game/data/data_constants.h"
#include "game/data/races/race_event.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/services/challenge_service.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(ChallengeContinuePriceItem);
COMPONENT(BikeSelectionChallengeInfo);

void ShowTier(int tier, const Ref<Text>& number, const Ref<Text>& header, const Ref<Graphic>& badge) {
  // Guards the index into TIERS. Unlike in ChallengeViewHeaderBar::SetTier, 0 counts as known
  // here.
  const bool known = tier >= 0 && tier < int(std::size(TIERS));
  const Color color = UIBank::FindColor(known ? TIERS[tier] : "");
  number->text = TextUtil::NumberToRomanNumber(tier);
  number->color = badge->color = color;
  if (header) header->color = color;
}

void ChallengeContinuePriceItem::SetContent(const std::string& currencyType, int amount, bool canAfford) {
  const bool known = currencyType == KEY_CURRENCY_HARD || currencyType == KEY_CURRENCY_SOFT;
  // One id picks both the button's colour and the icon, so the two belong to the same currency.
  const std::string id = known ? currencyType : "";
  priceText->text = std::to_string(amount);
  priceText->color = canAfford ? Color{1, 1, 1, 1} : Color{1, 0, 0, 1};
  if (buttonImage) buttonImage->color = UIBank::FindColor(id);
  priceIcon->sprite = UIBank::FindSprite(id);
}

void BikeSelectionChallengeInfo::OnStarted() {
  const RaceEvent* race = RaceEvent::Current();
  const bool isChallenge = race && race->GameMode == GameMode::Challenge;
  // A missing race, another mode, an unknown challenge and a missing tier all end in a null
  // `tier`, which hides the note.
  const ChallengeData* challenge =
      isChallenge ? ChallengeService::GetChallengeData(race->GameModeParam) : nullptr;
  const ChallengeTier* tier = challenge ? challenge->SelectedTier() : nullptr;
  if (!tier) return object().SetActive(false);
  title->text = LocalizationHelper::Format("CHALLENGE_TIER", {TextUtil::NumberToRomanNumber(tier->tier)});
  // currentMission counts from 0: a value of 2 in a tier of 5 missions reads "#3/5".
  description->text = "#" + std::to_string(challenge->progress.currentMission + 1) + "/" +
                      std::to_string(tier->missions.size());
}

}  // namespace game

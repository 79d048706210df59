/*
 * Draws the rewards of a reputation track as badges, with a class to suit the kind of reward. The
 * overrides run the base version first for the highlight and base colour, then fill in their own
 * pictures and texts. Badges for clothes may finish later: they remember an id and check on each
 * frame whether streaming has ended.
 */
#include "game/garage/tracks/reputation_track_badges.h"

#include "game/data/data_constants.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/clothing_icons_streamer.h"
#include "game/ui/ui_bank.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(ReputationTrackCashBadge);
COMPONENT(ReputationTrackLootboxBadge);
COMPONENT(ReputationTrackNewRankBadge);
COMPONENT(ReputationTrackUnlockBadge);
// Adds nothing to the unlock badge, whose code does the drawing.
COMPONENT(ReputationTrackUltimateBadge);
COMPONENT(ReputationTrackTrailEffectBadge);

void ReputationTrackBadgeBase::SetContent(const RewardTrackItemBase& item, bool isHighlighted) {
  if (highlight) highlight->SetEnabled(isHighlighted);
  if (baseImage) baseImage->color = item.Color();
}

void ReputationTrackCashBadge::SetContent(const RewardTrackItemBase& item, bool isHighlighted) {
  ReputationTrackBadgeBase::SetContent(item, isHighlighted);
  if (currencyImage) currencyImage->sprite = item.Sprite();
  Write(amountLabel, item.parameter, item.Color());
}

void ReputationTrackLootboxBadge::SetContent(const RewardTrackItemBase& item, bool isHighlighted) {
  ReputationTrackBadgeBase::SetContent(item, isHighlighted);
  const LootboxVisualDefinition* look = DataManager::LootboxVisualDefinitionDatabase().Find(item.type);
  // Two types take a fixed bank colour before their look is consulted; another type with no look
  // falls back to white.
  Color color = item.type == "LOOTBOX_CASH"   ? UIBank::FindColor(KEY_CURRENCY_SOFT)
                : item.type == "LOOTBOX_TECH" ? UIBank::FindColor("KTM_ORANGE")
                : look                        ? look->color
                                              : Color{1, 1, 1, 1};
  // Replaces the item colour that the base version has just set.
  if (baseImage) baseImage->color = color;
  if (lootboxImage) lootboxImage->sprite = item.Sprite();
  Write(lootboxTitle, item.LocalizedTitle(), color);
  if (!lootboxTierTitle) return;
  constexpr std::string_view kWithoutTier[] = {"LOOTBOX_CASH", "LOOTBOX_TECH",     "LOOTBOX_EPIC",
                                               "LOOTBOX_FUEL", "LOOTBOX_BOOSTERS", "LOOTBOX_MENTOR_FIXED"};
  // Both tests must pass: LOOTBOX_EPIC with tier 3 hides the line, and so does a tier of 0 in a
  // type not listed.
  bool tier = item.lootboxTier > 0 && std::ranges::find(kWithoutTier, item.type) == std::end(kWithoutTier);
  lootboxTierTitle->object().SetActive(tier);
  if (tier)
    Write(lootboxTierTitle, LocalizationHelper::Format("LOOTBOX_TIER", {std::to_string(item.lootboxTier)}));
}

void ReputationTrackNewRankBadge::SetContent(const RewardTrackItemBase& item, bool isHighlighted) {
  ReputationTrackBadgeBase::SetContent(item, isHighlighted);
  if (trophyImage) trophyImage->sprite = item.Sprite();
  Write(rankTitle, item.LocalizedTitle(), item.Color());
}

void ReputationTrackUnlockBadge::SetContent(const RewardTrackItemBase& item, bool isHighlighted) {
  ReputationTrackBadgeBase::SetContent(item, isHighlighted);
  const bool clothing = item.NeedsStreamedResource(), fromWeb = item.NeedsDownloadedResource();
  // Hidden for all rewards at first; clothes switch it on once their picture has been found.
  if (unlockRawImage) unlockRawImage->object().SetActive(false);
  if (unlockWebImage) {
    unlockWebImage->object().SetActive(fromWeb);
    if (fromWeb) unlockWebImage->DownloadImage(item.CustomImageUrl());
  }
  if (unlockImage) {
    unlockImage->object().SetActive(!clothing && !fromWeb);
    unlockImage->sprite = item.Sprite();
  }
  Write(unlockTitle, item.LocalizedTitle());
  // Any other reward empties the id, which also cancels a wait left from earlier content.
  clothingId = clothing ? item.parameter : "";
  // Runs the check at once, so that a finished stream needn't wait for the next frame.
  OnFrame();
}

void ReputationTrackUnlockBadge::OnFrame() {
  if (!clothingId.empty() && !ClothingIconsStreamer::IsStreaming()) StreamingFinished();
}

void ReputationTrackUnlockBadge::StreamingFinished() {
  // The exchange empties the id before the lookup, so this runs once even when no picture is
  // found.
  std::shared_ptr<Texture> icon =
      ClothingIconsStreamer::FindStreamedResource(ClothingData::Find(std::exchange(clothingId, "")));
  if (!icon || !unlockRawImage) return;
  unlockRawImage->object().SetActive(true);
  unlockRawImage->Show(icon);
}

void ReputationTrackTrailEffectBadge::SetContent(const RewardTrackItemBase& item, bool isHighlighted) {
  ReputationTrackBadgeBase::SetContent(item, isHighlighted);
  // A missing trailItem or tile just leaves the trail undrawn.
  if (auto* tile = trailItem ? trailItem->FindInChildren<ItemTile>(true) : nullptr)
    tile->ShowItem(item.parameter);
}

}  // namespace game

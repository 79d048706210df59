/*
 * Turns a bike's rank and rank tokens into what the rank bar shows. RankProgress::Of copies the
 * numbers out of the player's data, and Part and Text work out the bar and its caption from that
 * copy alone. Both SetRank versions written here and SetMaxedOutRank end in Show, which sets all
 * the widgets.
 */
#include "game/garage/bikes/upgrades/rank_bar.h"

#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(RankBar);

RankProgress RankProgress::Of(const BikeData* bike) {
  const PlayerData* player = DataContext::Current().player;
  if (!player || !bike) return {};
  RankProgress progress;
  progress.rank = player->GetUpgradeLevel(bike, UpgradeType::Rank);
  progress.tokens = player->GetBikeTokens(bike->id);
  const BikeUpgrade* next = player->GetNextUpgrade(bike, UpgradeType::Rank);
  progress.maxed = !next;
  if (next) progress.nextLevelTokens = next->price.Get(KEY_CURRENCY_BIKE_RANK_TOKEN);
  return progress;
}

// With 3 of 5 tokens this is 0.6, and with 7 of 5 it is held at 1. A price of 0 is caught before
// the division.
float RankProgress::Part() const {
  return maxed || nextLevelTokens <= 0 ? 1 : std::min(1.0f, float(tokens) / float(nextLevelTokens));
}

std::string RankProgress::Text() const {
  if (Ready()) return LocalizationHelper::Find("GENERIC_RANK_UP");
  return std::to_string(tokens) + "/" + std::to_string(nextLevelTokens);
}

void RankBar::SetRank(const IBikeUpgrades& bikeUpgrades) {
  int rank = bikeUpgrades.BikeUpgradeProgress().bikeRank;
  Show(rank, float(rank) / MaxRank, std::to_string(rank) + "/" + std::to_string(MaxRank), rank >= MaxRank,
       false);
}

void RankBar::SetRank(const RankProgress& progress) {
  // Rank 2 lights three stars here, whereas the version above lights two for the same rank.
  Show(progress.rank + 1, progress.Part(), progress.Text(), progress.maxed, progress.Ready());
}

void RankBar::SetMaxedOutRank() { Show(MaxRank, 1, "", true, false); }

void RankBar::Show(int stars, float part, const std::string& text, bool maxed, bool arrow) {
  SetActive(true);
  if (rankSlider) rankSlider->Set(part, false);
  if (rankTokenText) {
    rankTokenText->text = text;
    rankTokenText->object().SetActive(!maxed);
  }
  if (rankMaxedText) rankMaxedText->object().SetActive(maxed);
  if (levelUpArrow) levelUpArrow->SetActive(arrow);
  if (!rankStartPanel) return;
  // The count goes down only at children that have an Image, so other children don't use up a
  // star.
  for (Object* star : rankStartPanel->Children())
    if (auto* image = star->Find<Image>())
      image->color = UIBank::FindColor(stars-- > 0 ? "HIGHLIGHT_YELLOW" : "MENTOR_LEVEL_LOCKED");
}

}  // namespace game

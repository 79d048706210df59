/*
 * Fills the page of tier rewards from the teams' data tables: a row per tier, then a row per span
 * of leaderboard places. PreparePage empties both lists before it rebuilds them, so running it
 * again doubles nothing. The player's own team matters just for the mark on its current tier.
 */
#include "game/social/teams/mission_tier_rewards_page.h"

#include "game/backend/data_asset_service.h"
#include "game/data/find.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/scenes/add_row.h"
#include "game/services/teams_service.h"

namespace game {

COMPONENT(TierRewardsRow);
COMPONENT(SeasonPrizesRow);
COMPONENT(MissionTierRewardsPage);

void TierRewardsRow::SetContent(const Tier& tier) {
  tierName->text = tier.LocalizedName();
  missionPoints->text = "+" + std::to_string(tier.missionPointValue);
  // The images show the boxes of the tier's first board. An image with no box at its index, or
  // whose box has no visual definition, is hidden.
  const Board* board = ElementAt(tier.boards, 0);
  for (size_t i = 0; i < lootboxes.size(); ++i) {
    const RewardLootbox* box = board ? ElementAt(board->rewardLootboxes, i) : nullptr;
    const LootboxVisualDefinition* look =
        box ? DataManager::LootboxVisualDefinitionDatabase().Find(box->visualization) : nullptr;
    lootboxes[i]->object().SetActive(look != nullptr);
    if (look) lootboxes[i]->sprite = look->sprite;
  }
  const Tier* current = TeamsService::Teams() ? TeamsService::Teams()->CurrentTier() : nullptr;
  currentMark->SetActive(current && current->tier == tier.tier);
}

void SeasonPrizesRow::SetContent(int from, int to) {
  places->text = "#" + std::to_string(from) + (from == to ? "" : "-" + std::to_string(to));
  rewards->InitializeTeams(to);
}

void MissionTierRewardsPage::PreparePage() {
  const TeamsData& tables = DataAssetService::TeamsData();
  tiers->DestroyChildren();
  for (const Tier& tier : tables.tiers) AddRow(tierPrototype, *tiers).SetContent(tier);
  prizes->DestroyChildren();
  // A span starts one past the end of the one before, so the tiers must come in rising order:
  // limits of 1, 3 and 10 give #1, #2-3 and #4-10.
  int from = 1;
  for (const SeasonEndTier& tier : tables.seasonEnd.tiers) {
    AddRow(prizesPrototype, *prizes).SetContent(from, tier.maxLeaderBoardPosition);
    from = tier.maxLeaderBoardPosition + 1;
  }
}

}  // namespace game

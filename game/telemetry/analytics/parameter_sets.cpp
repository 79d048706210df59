/*
 * Gathers the figures that go along with events and attributes. The Get functions of
 * AnalyticsService read the player, the race, the teams and the device into plain structs, and
 * each GetParams turns its struct into named parameters. The counts of bikes, skins and animations
 * come from owned_, which RefreshBikeAndSkinsCache fills, so that they aren't counted anew for
 * every event. PlayerBalanceStats and AddGameplayStatsToParams write into a map of the caller's
 * instead. Without a player, the structs keep their defaults and the caller's map stays as it was.
 */
#include "game/telemetry/analytics/parameter_sets.h"

#include <cmath>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/teams/teams.h"
#include "game/foundation/device/frametime_analyzer.h"
#include "game/foundation/device/graphics_detail.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/telemetry_upstairs.h"
#include "platform/device.h"

namespace game {

namespace {

// To two decimals, halves to the even one.
double Rounded(double number) { return std::nearbyint(number * 100) / 100; }

// -1 stands for no team, whether the team data is absent or the player hasn't joined one.
int TeamId() {
  const TeamsTrack* teams = DataContext::Current().teams;
  return teams && teams->team ? teams->team->id : -1;
}

}  // namespace

AnalyticsParameters PlayerAnalyticsData::GetParams() const {
  AnalyticsParameters parameters = {{"reputation", currentReputation},
                                    {"highest_reputation", highestReputation},
                                    {"total_races", racesFinished},
                                    {"total_wins", racesWon},
                                    {"challenges_won", missionsCompleted},
                                    {"iap_ltv_value", ltvEstimatedUsdCents},
                                    {"iap_purchase_count", purchaseCount},
                                    {"unlocked_bikes", unlockedBikesCount},
                                    {"unlocked_skins", unlockedSkinsCount},
                                    {"unlocked_victory_animations", unlockedVictoryAnimationsCount},
                                    {"team_id", teamId}};
  // One parameter for each tree, so the set of names depends on the data: 40 points in a tree "A"
  // become tech_points_earned_A = 40.
  for (const auto& [tree, points] : earnedTechPoints) parameters["tech_points_earned_" + tree] = points;
  return parameters;
}

AnalyticsParameters GameSessionAnalyticsData::GetParams() const {
  AnalyticsParameters parameters = {{"reputation", reputation},
                                    {"highest_reputation", maxReputation},
                                    {"league", league},
                                    {"current_fuel", currentFuel},
                                    {"unlocked_bikes", unlockedBikesCount},
                                    {"unlocked_skins", unlockedSkinsCount},
                                    {"unlocked_victory_animations", unlockedVictoryAnimations},
                                    {"team_id", teamId}};
  // Empty texts are left out altogether. GetGameSessionAnalyticsData writes the word "null" when
  // there is no race, and that does get sent; the defaults it returns without a player or assets
  // are what these checks are for.
  if (!gameMode.empty()) parameters["game_mode"] = gameMode;
  if (!trackName.empty()) parameters["track_name"] = trackName;
  return parameters;
}

// The scene travels as track_name, the same name that the session parameters use for the level's
// id.
AnalyticsParameters PerformanceData::GetParams() const {
  return {{"track_name", scene},
          {"device_name", deviceName},
          {"gpu_name", gpuName},
          {"cpu_type", cpuType},
          {"cpu_core_count", cpuCoreCount},
          {"os_version", osVersion},
          {"average_frametime", averageFrameTime},
          {"max_frametime", maxFrameTime},
          {"average_gputime", averageGPUTime},
          {"max_gputime", maxGPUTime},
          {"frame_spikes", frameSpikes}};
}

// Sets the counts to zero first, so without a player or before the assets are ready they read 0
// instead of an older state. Skins are added up over the bikes: 3 on one and 1 on another give 4.
// What is unlocked later shows only after another refresh.
void AnalyticsService::RefreshBikeAndSkinsCache() {
  owned_ = {};
  const PlayerData* player = DataContext::Current().player;
  if (!player || !Upstairs<BackendCalls>().AssetsReady()) return;
  owned_.bikes = static_cast<int>(player->AvailableBikes().size());
  for (const auto& [id, bike] : player->bikes) owned_.skins += static_cast<int>(bike.unlockedSkins.size());
  owned_.victoryAnimations = static_cast<int>(player->victoryAnimationTrack.unlockedAnimations.size());
}

PlayerAnalyticsData AnalyticsService::GetPlayerAnalyticsData() {
  // Zero bikes is taken as not counted yet. This catches a first call that came before the assets
  // were ready; as long as the count stays 0, each call tries again.
  if (owned_.bikes == 0) RefreshBikeAndSkinsCache();
  const PlayerData* player = DataContext::Current().player;
  if (!player) return {};
  const PlayerStatistics& statistics = player->statistics;
  // Designated initialisers must follow the order of the fields in the struct, so a new field goes
  // in at the same place here. Both reputations are turned into text, while
  // GetGameSessionAnalyticsData passes them on unconverted.
  return {.currentReputation = std::to_string(player->reputationTrack.playerReputation),
          .highestReputation = std::to_string(player->reputationTrack.maxReputation),
          .racesFinished = statistics.gameplay.racesFinished,
          .racesWon = statistics.gameplay.racesWon,
          .earnedTechPoints = statistics.gameplay.earnedTechPoints,
          .purchaseCount = statistics.purchases.purchaseCount,
          .ltvEstimatedUsdCents = statistics.purchases.ltvEstimateUsdCents,
          .unlockedBikesCount = owned_.bikes,
          .unlockedSkinsCount = owned_.skins,
          .unlockedVictoryAnimationsCount = owned_.victoryAnimations,
          .teamId = TeamId()};
}

GameSessionAnalyticsData AnalyticsService::GetGameSessionAnalyticsData() {
  const PlayerData* player = DataContext::Current().player;
  // Stricter than GetPlayerAnalyticsData: without the assets it gives up the whole set, where the
  // other would still report the player with counts of 0.
  if (!player || !Upstairs<BackendCalls>().AssetsReady()) return {};
  if (owned_.bikes == 0) RefreshBikeAndSkinsCache();
  const RaceEvent* race = RaceEvent::Current();
  return {.gameMode = GetGameModeString(),
          .trackName = race && race->Level ? race->Level->id : "null",
          .reputation = player->reputationTrack.playerReputation,
          .maxReputation = player->reputationTrack.maxReputation,
          .league = player->reputationTrack.league,
          .currentFuel = Fuel::GetCurrentFuelValue().fuelLeft,
          .unlockedBikesCount = owned_.bikes,
          .unlockedSkinsCount = owned_.skins,
          .unlockedVictoryAnimations = owned_.victoryAnimations,
          .teamId = TeamId()};
}

// An event whose rules reward by position is reported as QUICK_EVENT, whatever mode the race
// itself has; only other races are named after their GameMode. The rules are looked up only when
// the race belongs to an event.
std::string AnalyticsService::GetGameModeString() {
  const RaceEvent* race = RaceEvent::Current();
  if (!race) return "null";
  const EventData* event = race->EventData.get();
  if (event && RulesOf(*event).rewardsPerPosition) return "QUICK_EVENT";
  return GameModeExtension::ToSnakeCaseString(race->GameMode);
}

// Describes the device and the frame times as the analyzer has them at the moment of the call; the
// scene is only a label and doesn't select any frames. The times are rounded to two decimals, the
// spikes are passed on as they are.
PerformanceData AnalyticsService::GetScenePerformanceAnalyticsData(std::string_view scene) {
  FrametimeAnalyzer::Output frames = FrametimeAnalyzer::GetOutput();
  return {.scene = std::string(scene),
          .deviceName = GraphicsDetailManager::deviceModel,
          .gpuName = GraphicsDetailManager::graphicsDeviceName,
          .cpuType = platform::Device::ProcessorType(),
          .cpuCoreCount = platform::Device::ProcessorCount(),
          .osVersion = platform::Device::OperatingSystem(),
          .averageFrameTime = Rounded(frames.averageFrameTime),
          .maxFrameTime = Rounded(frames.maxFrameTime),
          .averageGPUTime = Rounded(frames.averageGPUTime),
          .maxGPUTime = Rounded(frames.maxGPUTime),
          .frameSpikes = frames.spikes};
}

void AnalyticsService::PlayerBalanceStats(AnalyticsParameters& balance) {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return;
  // Tech points are kept per tree, so each tree gets a balance of its own, with its id at the end
  // of the name.
  for (const auto& [id, tree] : player->techTrees)
    balance["BalanceCurrencyTECH_POINTS_" + id] = tree.techPoints;
  // The key of the currency is both the end of the parameter's name and what the player's balance
  // is looked up by, so changing a key also renames the parameter.
  for (const char* currency : {KEY_CURRENCY_HARD, KEY_CURRENCY_SOFT, KEY_CURRENCY_STORE_TOKENS})
    balance[std::string("BalanceCurrency") + currency] = player->GetCurrency(currency);
  balance["BalanceCurrencyFUEL"] = static_cast<double>(Fuel::GetCurrentFuelValue().fuelLeft);
  balance["BalanceAchievementPoints"] = Upstairs<ServiceFacts>().AchievementScore();
  balance["BalanceReputation"] = player->reputationTrack.playerReputation;
}

// Adds all three rates or none. The same figure for the bike goes in twice, once under a fixed
// name and once under a name that ends in the bike's id.
void AnalyticsService::AddGameplayStatsToParams(AnalyticsParameters& parameters, std::string_view bikeId) {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return;
  const GamePlayStatistics& races = player->statistics.gameplay;
  int finishedWithBike = races.racesFinishedWithBike.Get(bikeId);
  // Both numbers are divisors below, so a player or a bike without a finished race must leave
  // here.
  if (races.racesFinished <= 0 || finishedWithBike <= 0) return;
  // The 100.0 makes the division a floating one. 7 wins in 30 races give 23.333 and so 23.33; 1
  // win in 800 gives 0.125, which becomes 0.12.
  double withBike = Rounded(100.0 * races.racesWonWithBike.Get(bikeId) / finishedWithBike);
  parameters["winrate"] = Rounded(100.0 * races.racesWon / races.racesFinished);
  parameters["winrate_current"] = withBike;
  parameters["winrate_" + std::string(bikeId)] = withBike;
}

}  // namespace game

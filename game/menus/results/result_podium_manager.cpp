/*
 * Sets up the podium after a race: places without a rider are hidden, the others get a dressed
 * figure and a plate. Initialize starts all of this at once, but each figure is finished by its
 * own task_WaitForStreaming, which chooses detail and pose and lowers streamingCount_. The
 * celebration is settled early, from the rider in first place, while the driver that plays it is
 * known only after that figure has streamed. InitializeWinnerAnimation therefore has an effect
 * only after that.
 */
#include "game/menus/results/result_podium_manager.h"

#include "game/data/bikes/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "game/foundation/flags.h"
#include "game/presentation/bike/race_detail.h"
#include "game/presentation/podium/podium_animation_driver.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/opponent_look.h"
#include "game/telemetry/analytics/analytics_service.h"

namespace game {

COMPONENT(ResultPodiumManager);

namespace {

// Caps the riders at the places there are, which keeps the loops below within podiums and
// resultVisuals.
int Riders() {
  return std::min(static_cast<int>(SessionScore::Scores().size()), ResultPodiumManager::RESULT_PODIUM_COUNT);
}

// That which the player chose, or the one drawn for this race among those he has.
std::string OwnCelebration() {
  const VictoryAnimationData* celebration = GetSelectedAnimation();
  return celebration ? celebration->id : "";
}

}  // namespace

void ResultPodiumManager::Initialize() {
  HideExtraPodiums();
  InitializeCombiners();
  InitializePodiums();
}

void ResultPodiumManager::HideExtraPodiums() {
  // Runs from the last place down to the first without a rider. If there were 3 places and 2
  // riders, only index 2 would be hidden.
  for (int i = RESULT_PODIUM_COUNT - 1; i >= Riders(); --i) {
    podiums[static_cast<size_t>(i)]->SetVisible(false);
    resultVisuals[static_cast<size_t>(i)]->object().SetActive(false);
  }
}

void ResultPodiumManager::InitializeCombiners() {
  // Set in full before the first task starts, because each task takes one off; counted up in the
  // loop, it could reach zero too early.
  streamingCount_ = Riders();
  for (int i = 0; i < Riders(); ++i) {
    const SessionScore::ScoreData& row = SessionScore::Scores()[static_cast<size_t>(i)];
    AvatarSet& visual = *resultVisuals[static_cast<size_t>(i)];
    // A row that is not the player's must have opponentData, as it is dereferenced here and again
    // in InitializePodiums.
    std::string celebration = row.IsPlayer() ? DressPlayer(visual) : DressOpponent(visual, *row.opponentData);
    visual.StreamAll();
    // Only the celebration of the first place is used; those of the others are dropped.
    if (i == 0) SetWinningAnimation(celebration);
    task_WaitForStreaming(&visual, i);
  }
}

std::string ResultPodiumManager::DressPlayer(AvatarSet& visual) {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return "";
  visual.AssignAvatarAssembly(AvatarSubsetType::Bike, player->BikeAssembly(), -1);
  visual.DressRider(player->characterCustomization);
  AnalyticsService::CheckClothingBrandImpressions(player->characterCustomization);
  return OwnCelebration();
}

std::string ResultPodiumManager::DressOpponent(AvatarSet& visual, const OpponentData& opponent) {
  OpponentLook look = OpponentLook::Of(opponent);
  visual.AssignAvatarAssembly(AvatarSubsetType::Bike, look.bikeParts, -1);
  visual.DressRider(look.VisibleGender(), look.clothes, look.skinTone);
  // With an override, its clothing is what the analytics count, and the opponent's own celebration
  // is not used.
  const RaceEvent* race = RaceEvent::Current();
  if (race && race->OpponentOverrideData) {
    AnalyticsService::CheckClothingBrandImpressions(race->OpponentOverrideData->clothing);
    return "";
  }
  AnalyticsService::CheckClothingBrandImpressions(opponent.characterCustomization);
  return opponent.victoryAnimation;
}

void ResultPodiumManager::SetWinningAnimation(const std::string& id) {
  victoryAnimation_ = VictoryAnimationData::FindAnimationById(id);
  // An id that matches no animation ends in a random one.
  if (!victoryAnimation_) victoryAnimation_ = VictoryAnimationData::GetRandomVictoryAnimation();
}

// Holds a Ref because the figure may be destroyed during the waits, which is why it is tested
// again after them.
Routine ResultPodiumManager::task_WaitForStreaming(Ref<AvatarSet> avatarSet, int position) {
  co_await Streamed(avatarSet);
  for (int i = 0; i < position; ++i) co_await NextFrame();  // to prepare all in one frame takes too long
  int count = static_cast<int>(SessionScore::Scores().size());
  // With one or two riders all count as seen from close; from three on, only the player's own
  // figure does.
  bool seenFromClose = count < 3 || position == SessionScore::GetPlayerPositionIndex();
  if (avatarSet) ChooseStageDetail(*avatarSet, seenFromClose);
  co_await NextFrame();  // the podium's first picture has enough to do
  auto* driver = avatarSet ? avatarSet->object().FindInChildren<PodiumAnimationDriver>() : nullptr;
  if (driver) {
    // With fewer than three riders no driver is kept, and InitializeWinnerAnimation then does
    // nothing.
    if (position == 0 && count > 2) winnerAnimDriver_ = driver;
    driver->Initialize(PodiumAnimationDriver::GetAnimPose(position, count),
                       avatarSet->gender == ClothingData::Gender::Female);
  }
  // Lowered even if the figure or its driver is gone, or the count would never reach zero.
  --streamingCount_;
}

void ResultPodiumManager::InitializeWinnerAnimation() {
  if (!winnerAnimDriver_) return;
  // With the flag off or no animation chosen, the driver is triggered without one.
  if (victoryAnimation_ && Flags::IsFlagEnabled(Flags::CustomVictoryAnimations)) {
    winnerAnimDriver_->TriggerVictoryAnimation(*victoryAnimation_);
  } else {
    winnerAnimDriver_->TriggerVictoryAnimation();
  }
}

void ResultPodiumManager::InitializePodiums() {
  const PlayerData* player = DataContext::Current().player;
  for (int i = 0; i < Riders(); ++i) {
    const SessionScore::ScoreData& row = SessionScore::Scores()[static_cast<size_t>(i)];
    // Without player data his row has no bike, and the plate gets a default colour and no
    // nickname.
    const BikeData* bike = !row.IsPlayer() ? OpponentLook::Of(*row.opponentData).bike
                           : player        ? player->RecentBike()
                                           : nullptr;
    podiums[static_cast<size_t>(i)]->SetContent(row.Name(), ResultTrophies::Gain(i, row.IsPlayer()),
                                                bike ? bike->TierColor() : engine::Color(), row.IsPlayer(),
                                                bike ? bike->LocalizedNickname() : "");
  }
  ShowPlates(true);
}

// Hidden while the camera looks at the rewards: their panel would cover half of each.
void ResultPodiumManager::ShowPlates(bool shown) {
  // Touches only places with riders, so the plates that HideExtraPodiums has hidden stay hidden.
  for (int i = 0; i < Riders(); ++i) podiums[static_cast<size_t>(i)]->SetVisible(shown);
}

}  // namespace game

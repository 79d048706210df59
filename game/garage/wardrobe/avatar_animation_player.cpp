/*
 * Dresses the player's rider and plays a victory animation on him. Play stores the animation and
 * starts task_Play, which hides the picture, waits for the avatar to stream in, sets up the
 * animator and then shows the picture again. Starting another animation or calling Stop ends the
 * routine that runs.
 */
#include "game/garage/wardrobe/avatar_animation_player.h"

#include "engine/core/object.h"
#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"

namespace game {

COMPONENT(AvatarAnimationPlayer);

void AvatarAnimationPlayer::PlayVictoryAnimation() {
  // Comes before the checks, so that a can from the last animation is gone even if nothing is
  // played now.
  PutCanAway();
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  const VictoryAnimationData* chosen =
      VictoryAnimationData::FindAnimationById(player->victoryAnimationTrack.selectedAnimation);
  if (!chosen) return;
  StreamPlayerVisual(player->characterCustomization);
  Play(*chosen);
}

void AvatarAnimationPlayer::PutCanAway() {
  if (!kelvoraCan) return;
  kelvoraCan->SetVisible(false);
  if (canContainer) kelvoraCan->object().SetParent(canContainer.Get(), false);
}

void AvatarAnimationPlayer::StreamPlayerVisual(const CharacterCustomizationData& customization) {
  if (!avatarSet) return;
  avatarSet->DressRider(customization);
  avatarSet->StreamAll();
}

Animator* AvatarAnimationPlayer::RiderAnimator() const {
  const AvatarSet::Subset* rider = avatarSet ? avatarSet->GetActiveRiderSubset() : nullptr;
  return rider && rider->avatarInfo ? rider->avatarInfo->object().Find<Animator>() : nullptr;
}

void AvatarAnimationPlayer::Play(const VictoryAnimationData& animation) {
  // Held by pointer and read after the wait, so the data must outlive the playback.
  currentAnimationData_ = &animation;
  playing_.Stop();
  playing_ = task_Play();
}

Routine AvatarAnimationPlayer::task_Play() {
  if (renderTarget) renderTarget->SetEnabled(false);
  co_await Streamed(avatarSet);
  Animator* animator = RiderAnimator();
  // An animator here also means that avatarSet is there, which the lines below rely on; without
  // one the picture stays hidden.
  if (!animator) co_return;
  animator->Rebind();
  if (auto* driver = avatarSet->object().Find<PodiumAnimationDriver>()) {
    driver->animator = animator;
    driver->Initialize(PodiumAnimationDriver::POSE_INDEX_STANDARD,
                       avatarSet->gender == ClothingData::Gender::Female);
  }
  animator->SetInt("Emote", currentAnimationData_->index);
  if (renderTarget) renderTarget->SetEnabled(true);
  if (currentAnimationData_->IsKelvoraCan()) LaunchKelvoraCan();
}

void AvatarAnimationPlayer::LaunchKelvoraCan() {
  if (kelvoraCan) kelvoraCan->Launch(avatarSet->gender == ClothingData::Gender::Female);
}

void AvatarAnimationPlayer::Stop() {
  playing_.Stop();
  if (Animator* animator = RiderAnimator()) animator->Rebind();
}

}  // namespace game

#pragma once

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "game/data/riders/cosmetics.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/podium/podium_animation_driver.h"

namespace game {

// The player's rider on a stage of his own, who celebrates. `renderTarget` shows him on a page, once he is
// dressed.
class AvatarAnimationPlayer : public Component {
 public:
  FIELDS(AvatarAnimationPlayer, renderTarget, avatarSet, kelvoraCan, canContainer)
  Ref<RawImage> renderTarget;
  Ref<AvatarSet> avatarSet;
  Ref<KelvoraCan> kelvoraCan;
  Ref<Object> canContainer;  // where the can belongs while nobody throws it

  const VictoryAnimationData* CurrentAnimationData() const { return currentAnimationData_; }
  // The one that he has chosen; nothing when each race has another.
  void PlayVictoryAnimation();
  void StreamPlayerVisual(const CharacterCustomizationData& customization);
  void Play(const VictoryAnimationData& animation);  // again and again
  void PutCanAway();
  void LaunchKelvoraCan();
  void Stop();

 private:
  Animator* RiderAnimator() const;
  Routine task_Play();

  const VictoryAnimationData* currentAnimationData_ = nullptr;
  Routine playing_;
};

}  // namespace game

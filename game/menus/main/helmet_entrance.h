#pragma once

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/scenery/scene_scripts.h"

namespace game {

// The player comes into the menu and finds the rider bareheaded on the bike, putting the helmet on. The clips
// call MainMenuAnimationEvents; this has its own helmet ready for them, whichever the player has chosen.
class HelmetEntrance : public Component {
 public:
  FIELDS(HelmetEntrance, avatarSet, hold, held, events)
  Ref<AvatarSet> avatarSet;
  Ref<Animator> hold;     // moves the helmet in the hands
  Ref<CombineInfo> held;  // carries it
  Ref<MainMenuAnimationEvents> events;

  void OnStarted() override { task_Enter(); }
  void OnDisabled() override { PutOn(); }  // whoever leaves early finds him with the helmet on

 private:
  Routine task_Enter();
  bool TakeOff(const CombineInfo& rider);
  void PutOn();

  Ref<Object> hair_;
};

}  // namespace game

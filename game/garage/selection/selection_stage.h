#pragma once

#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "game/presentation/avatar/avatar_set.h"

namespace game {

// The riders who wait before a race: the player on his bike and, in a duel, the other one on his. The game's
// camera looks at them from where a camera of this stage stands.
class SelectionStage : public Component {
 public:
  FIELDS(SelectionStage, avatarSet, opponentAvatarSet, viewCamera, uiCamera, alone, duel, words)
  Ref<AvatarSet> avatarSet, opponentAvatarSet;
  Ref<Camera> viewCamera, uiCamera;  // mark a place; they draw nothing
  Ref<Object> alone, duel;           // what stands there only then; the child "Place" is the camera's
  Ref<Object> words;                 // always before the camera

  void SetOpponentShown(bool shown);
  void StreamPlayer();    // as he is now; of several changes only the last one is put together
  void StreamOpponent();  // the character that the race names, if any

 private:
  Routine task_Mount(Ref<AvatarSet> avatar);

  Routine mounting_;
};

}  // namespace game

#pragma once

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "game/foundation/device/back_key.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/tutorial/first_bike/first_bike_selection_item.h"

namespace game {

// After the first ride: two bikes, one above the other, and one of them becomes the player's.
class FirstBikeSelection : public engine::Component,
                           public engine::ActionTarget,
                           public IAndroidBackButtonListener {
 public:
  FIELDS(FirstBikeSelection, animator, avatarSet1, avatarSet2, loader1, loader2, studioLights, stageCamera,
         firstBikeSelectionItemUpper, firstBikeSelectionItemLower)
  ACTIONS(OnClick_SelectUpperBike, OnClick_SelectLowerBike, OnClick_Cancel, ConfirmBike)
  static constexpr const char* kTemplate = "tutorial/first-bike";
  static constexpr const char* BIKE_CHOICE_1 = "BIKE_TIER_1_KTM_85SX";   // the upper one
  static constexpr const char* BIKE_CHOICE_2 = "BIKE_TIER_1_KTM_125XC";  // the lower one

  Ref<Animator> animator;  // triggers "Select1", "Select2" and "Cancel"
  Ref<AvatarSet> avatarSet1, avatarSet2;
  Ref<Object> loader1, loader2;  // until the bikes are there
  Ref<StudioLights> studioLights;
  Ref<Camera> stageCamera;
  Ref<FirstBikeSelectionItem> firstBikeSelectionItemUpper, firstBikeSelectionItemLower;

  // False when the choice has been made: a game that ended just then begins with the first ride again.
  static bool Open();
  void Initialize();
  // They do nothing while a bike is chosen already.
  void OnClick_SelectUpperBike() { Select(BIKE_CHOICE_1, "Select1"); }
  void OnClick_SelectLowerBike() { Select(BIKE_CHOICE_2, "Select2"); }
  void OnClick_Cancel();
  void ConfirmBike();

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { OnClick_Cancel(); }
  void OnDestroyed() override { Close(); }

 private:
  void Select(const char* bikeId, const char* trigger);
  void Close();
  static void GoOn();
  engine::Routine task_StreamBike(Ref<AvatarSet> avatarSet, const BikeData* bike, Ref<Object> loader);
  engine::Routine task_BuildUp(const BikeData* upper, const BikeData* lower);
  void AddPrize();

  const BikeData* selected_ = nullptr;
  bool open_ = false;
  size_t prizes_ = 0;        // that stand in the scene
  Ref<Camera> sceneCamera_;  // off meanwhile
};

}  // namespace game

#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "game/data/riders/clothing_data.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/ui/page.h"
#include "game/widgets/models/podium_input_controller.h"

namespace game {

class ClothingTabs;
class GenderWidget;
class SkinToneWidget;
class TrailEffectWidget;
class VictoryAnimationWidget;

// The tab "GEAR": the player dresses his rider, who stands on a stage and changes at every tap. The server
// learns of it once, when he goes.
class GearPage : public MainViewPage {
 public:
  // The stage's object. It also has the StudioLights of the tent.
  static constexpr std::string_view COMBINER_TAG = "COMBINER_TARGET_GEAR_PAGE";
  FIELDS_OF(GearPage, MainViewPage, tabs, genderWidget, skinToneWidget, victoryAnimationWidget,
            trailEffectWidget, turntable)
  Ref<ClothingTabs> tabs;
  Ref<GenderWidget> genderWidget;
  Ref<SkinToneWidget> skinToneWidget;
  Ref<VictoryAnimationWidget> victoryAnimationWidget;
  Ref<TrailEffectWidget> trailEffectWidget;
  Ref<PodiumInputController> turntable;  // a finger turns the rider around

  static AvatarSet* CombinerTarget() { return FindCombinerTarget(COMBINER_TAG); }

  void ChangeClothing(const ClothingData& item);
  // What lies over or under a new piece has to be fitted to it.
  void WearAgain(ClothingData::ClothingGroup group);
  void ChangeSkinTone(int skinTone);
  void ChangeGender(ClothingData::Gender gender);

  void InitializeCombiners() override;
  void OnFocusGained(Page* previous) override;
  void OnFocusLost() override;
  void OnFrame() override;

 private:
  void StreamRider();
  engine::Routine task_ShowRider();
  engine::Routine task_ChangeRider();
  engine::Routine task_ChangeClothing();
  void RecordClothing(const ClothingData& item);
  void RecordWaitingClothes();
  void KeepForServer();
  void SetStageVisible(bool visible);
  void DressStage();  // when it is outdated
  void TurnRider();

  bool focused_ = false;
  float facing_ = 0, turning_ = 0;  // degrees, and degrees a second
  bool stageOutdated_ = false;      // the record has changed without the stage
  // Taps that came while the rider was still being dressed, one a kind of clothes.
  std::vector<const ClothingData*> waitingClothes_;
  engine::Routine streamingRoutine_;
};

}  // namespace game

#pragma once

#include <functional>
#include <string>

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "engine/ui/input_field.h"
#include "game/foundation/device/back_key.h"
#include "game/garage/wardrobe/identity_widgets.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/social/rider/clothing_set_button.h"
#include "game/widgets/models/podium_input_controller.h"

namespace game {

// Where a new player becomes somebody: he chooses one of two riders, an outfit and a skin tone, and gives
// himself a name.
class CharacterSelectView : public engine::Component,
                            public engine::ActionTarget,
                            public IAndroidBackButtonListener {
 public:
  using Gender = ClothingData::Gender;
  struct CharacterSettings {
    FIELDS(CharacterSettings, avatarSet, loader, podiumInputController)
    Ref<AvatarSet> avatarSet;
    Ref<Object> loader;  // until he is dressed
    Ref<PodiumInputController> podiumInputController;
  };
  FIELDS(CharacterSelectView, input, refusal, confirm, clothingSetButtonContainer, clothingSetButtonTemplate,
         animator, skinToneWidget, studioLights, male, female)
  ACTIONS(OnClick_SelectMale, OnClick_SelectFemale, OnClick_ClothingSelected, OnClick_ClothingBackButton,
          OnClick_NameInputBackButton, OnClick_NameOkClicked)
  static constexpr const char* kTemplate = "rider/creation";

  Ref<InputField> input;
  Ref<Object> refusal;  // says that nobody can have this name
  Ref<Button> confirm;
  Ref<Object> clothingSetButtonContainer;
  Ref<ClothingSetButton> clothingSetButtonTemplate;
  Ref<Animator> animator;  // triggers "Male", "Female", "NameInput" and "Back"
  Ref<SkinToneWidget> skinToneWidget;
  Ref<StudioLights> studioLights;
  CharacterSettings male, female;

  void Initialize(std::function<void()> onComplete);
  // For developers, who try it at any time: the game then loads anew.
  void ReloadWhenDone() { isDebug_ = true; }

  void OnClick_SelectMale() { Select(Gender::Male); }
  void OnClick_SelectFemale() { Select(Gender::Female); }
  void OnClick_ClothingSelected();
  void OnClick_ClothingBackButton();
  void OnClick_NameInputBackButton();
  void OnClick_NameOkClicked();
  void ChangeClothingSet(const ClothingSet& clothingSet);
  void ChangeSkinTone(int skinTone);

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override;
  void OnFrame() override;
  void OnDestroyed() override { Close(); }

 private:
  CharacterSettings& Of(Gender gender) { return gender == Gender::Female ? female : male; }
  void Select(Gender gender);
  void StreamCharacters();
  engine::Routine task_StreamCharacter(Gender gender);
  void Save(const std::string& name);
  void Close();

  // Both riders wear the same.
  const ClothingSet* clothingSet_ = nullptr;
  int skinTone_ = 0;
  Gender selected_ = Gender::Undefined;
  bool clothingSelected_ = false, isDebug_ = false, open_ = false;
  bool ownName_ = false;  // no longer the one that he was given at first
  std::function<void()> onComplete_;
  Ref<Camera> sceneCamera_;  // off meanwhile
  bool showedOff_ = true;    // RenderQuality::showsOff of that scene
  engine::Routine streaming_[2];
};

// For developers: opens it.
class CharacterSelectButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(CharacterSelectButton)
  ACTIONS(OnClick_CreateRider)
  void OnClick_CreateRider();
};

}  // namespace game

#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "game/audio/jingle.h"
#include "game/data/item_source.h"
#include "game/foundation/device/back_key.h"
#include "game/garage/lootboxes/bike_perk_item.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/ui/text3d/text_object_3d.h"
#include "game/widgets/models/podium_input_controller.h"

namespace game {

struct BikeData;

// The moment when a new bike or a new paint job is the player's: it turns on a stage of its own, above
// everything else, until he collects it.
class BikeUnlockView : public Only<BikeUnlockView>,
                       public IAndroidBackButtonListener,
                       public engine::ActionTarget {
 public:
  // One reveal of several in a row.
  struct Unlock {
    std::string bikeId;
    std::string skinId;  // empty: the bike itself

    static std::vector<Unlock> CreateUnlocks(const std::vector<std::string>& bikes);
    // Pairs; none when the lists differ in length.
    static std::vector<Unlock> CreateUnlocks(const std::vector<std::string>& bikes,
                                             const std::vector<std::string>& skins);
  };

  FIELDS(BikeUnlockView, content, avatarSet, loader, animator, rotateRoot, podiumScript, collectButton,
         bikeName, nickName, labelEngineDisplacement, labelPower, labelTier, tierHeader, unlockTypeHeader,
         skinPerkItem, hideIfSkin, jingle, studioLights)
  ACTIONS(OnClick_Collect)
  Ref<Object> content;
  Ref<AvatarSet> avatarSet;
  Ref<Object> loader;  // until the bike is there
  Ref<Animator> animator;
  Ref<Object> rotateRoot;
  Ref<PodiumInputController> podiumScript;
  Ref<Button> collectButton;
  Ref<TextObject3D> bikeName;
  Ref<Text> nickName, labelEngineDisplacement, labelPower, labelTier, unlockTypeHeader;
  Ref<Graphic> tierHeader;
  Ref<BikePerkItem> skinPerkItem;
  std::vector<Ref<Object>> hideIfSkin;
  Ref<Jingle> jingle;
  Ref<StudioLights> studioLights;

  // `skin` none: the bike itself.
  static void Show(const BikeData* bike, const BikeSkinData* skin, std::function<void()> callback_OnHide);
  // From entry `i` on, one after the other; the last bike is then the one the player rides.
  static void Show(std::vector<Unlock> unlocks, size_t i, std::function<void()> callback_OnHide);
  // Bikes that a box has brought. He goes on with the one that he rides, or with that of a higher tier.
  static void ShowPrizes(std::vector<std::string> bikes, ItemSource source,
                         std::function<void()> callback_OnHide);
  static bool Visible() { return instance_ && instance_->open_; }

  void OnClick_Collect() { Hide(); }
  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { Hide(); }

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void Open(const BikeData& bike, const BikeSkinData* skin);
  void Describe(const BikeData& bike);
  void Describe(const BikeData& bike, const BikeSkinData& skin);
  void SwitchSceneCamera(bool on);
  engine::Routine task_StreamBike(const AvatarAssembly* assembly);
  void Hide();
  engine::Routine task_Hide();

  std::function<void()> callback_OnHide_;
  Ref<Camera> sceneCamera_;  // off meanwhile
  bool open_ = false, closing_ = false;
  engine::Routine streaming_, hiding_;
};

}  // namespace game

#pragma once

#include <functional>

#include "engine/animation/animator.h"
#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "engine/render/asset.h"
#include "engine/render/camera.h"
#include "engine/ui/selectable.h"
#include "game/foundation/device/back_key.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/ui/text3d/text_object_3d.h"

namespace game {

// The player has reached a new league: its trophy on a stage of its own, seen by a camera of its own, while
// the menu rests. A first tap hurries it on, the next one ends it.
class RankUpView : public Only<RankUpView>, public engine::ActionTarget, public IAndroidBackButtonListener {
 public:
  struct LeagueSettings {
    FIELDS(LeagueSettings, key, trophy, shine, material, tier1, tier2, tier3, tier4, tier5)
    std::string key;  // "GOLD"
    Ref<Object> trophy, shine;
    engine::Asset<engine::Material> material;  // of the captions
    std::vector<Ref<Object>> tier1, tier2, tier3, tier4, tier5;
  };
  FIELDS(RankUpView, leagueSettings, content, unrankedObject, animator, leagueNumber, leaguePrefix,
         dirtLeague, studioLights)
  ACTIONS(tryToHide)
  std::vector<LeagueSettings> leagueSettings;
  Ref<Object> content, unrankedObject;
  Ref<Animator> animator;
  Ref<TextObject3D> leagueNumber, leaguePrefix, dirtLeague;
  Ref<StudioLights> studioLights;

  // Of a league's id such as "GOLD_3". Without a view in the scene the callback runs at once.
  static void Show(std::string league, std::function<void()> callback_OnHide);
  static void Hide();
  static bool HidePossible() { return instance_ && instance_->hidePossible_; }  // nothing calls it
  static void SetHidePossible(bool possible);

  void tryToHide();
  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { tryToHide(); }

  void OnCreated() override;

 private:
  engine::Routine task_Show(std::string league);
  engine::Routine task_Hide();
  void Skip();
  void Dress(std::string_view leagueKey, int tier);

  std::vector<Ref<Camera>> viewCameras_;
  std::function<void()> callback_OnHide_;
  bool hidePossible_ = false;
};

// Hears from the animation when everything has been seen.
class RankUpAnimationEvents : public engine::Component, public engine::AnimationListener {
 public:
  FIELDS(RankUpAnimationEvents)
  void OnAnimationEvent(std::string_view name, std::string_view value) override;
};

}  // namespace game

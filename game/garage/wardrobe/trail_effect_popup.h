#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "game/data/riders/cosmetics.h"
#include "game/garage/wardrobe/cosmetic_items.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/bike/particle_trail_effect.h"
#include "game/ui/popups/popup.h"
#include "game/widgets/lists/swipe_drawer_view_base.h"

namespace game {

class TrailEffectPopup;

// One trail effect to choose.
class TrailEffectSelectionButton : public Component, public ActionTarget {
 public:
  FIELDS(TrailEffectSelectionButton, text, isSelectedIndicators, effectItem)
  ACTIONS(HandleButtonClick)
  Ref<Text> text;
  std::vector<Ref<Object>> isSelectedIndicators;
  Ref<TrailEffectItem> effectItem;
  std::string EffectID;
  std::function<void(const std::string&)> SelectionHandler;

  void Initialize(const TrailEffectData& data, std::function<void(const std::string&)> handler);
  void Initialize(const std::string& effectName, std::function<void(const std::string&)> handler);
  void SetSelected(bool selected);
  void HandleButtonClick();
  const std::string& GetName() const { return EffectID; }
};

// The drawer with the trails that the player owns.
class TrailEffectItemsView : public SwipeDrawerViewBase, public ISwipeDrawerContext {
 public:
  FIELDS_OF(TrailEffectItemsView, SwipeDrawerViewBase, page, itemsContainer, itemsCanvasGroup, itemPrototype)
  Ref<TrailEffectPopup> page;
  Ref<Object> itemsContainer;
  Ref<CanvasGroup> itemsCanvasGroup;
  Ref<TrailEffectSelectionButton> itemPrototype;

  float TopMarginFudge() const override { return -14; }
  float BottomMarginFudge() const override { return 14; }
  void SetContent();
  void SelectEffect(const std::string& effect);
  void OnDrawerStateChanged(bool isOpened) override;
  void OnStarted() override;
  void OnDisabled() override { selectedItem_ = nullptr; }

 private:
  void RebuildView();
  void SetSelectedEffect();

  std::vector<const TrailEffectData*> trailEffects_;
  std::vector<Ref<TrailEffectSelectionButton>> trailSelectionButtons_;
  int currentIndex_ = 0;
  Ref<TrailEffectSelectionButton> selectedItem_;
};

// The player's bike rides along, and the trail that he taps streams out behind it. The server learns of his
// choice when he closes the popup.
class TrailEffectPopup : public Popup {
 public:
  FIELDS_OF(TrailEffectPopup, Popup, stage, bikeContainer, combinerTarget, cameraTransform,
            cameraLookAtTarget, effectContainer, itemsView)
  ACTIONS_OF(Popup, OnClick_Close, PlayEffect)
  static constexpr float speed = 4;  // metres a second
  Ref<Object> stage;                 // 3D: it leaves the popup's canvas for a place out of everybody's sight
  Ref<Object> bikeContainer, cameraTransform, cameraLookAtTarget, effectContainer;
  Ref<AvatarSet> combinerTarget;
  Ref<TrailEffectItemsView> itemsView;

  void SetContent();
  void SelectEffect(const std::string& effect);
  void PlayEffect();
  void OnClick_Close() { Close(); }
  void Close() override;

  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  Routine task_ShowRider();

  Ref<ParticleTrailEffect> currentEffect_;
};

}  // namespace game

#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/scroll_rect.h"
#include "game/data/goals/custom_event.h"
#include "game/events/hosted/selection_set.h"

namespace game {

// The form for hosting an event: which bikes, where, how long, and how much gold there is to win. The host
// pays that gold.
class CustomEventCreateViewMap : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(CustomEventCreateViewMap, bikes, bikeTier, bikeSelection, bikeSelectionFixedBike, biomes, levels,
         prizes, duration, scrollView, createButton, priceText)
  ACTIONS(OnClick_Create)
  Ref<SelectionSet> bikes;  // the rules to choose from; each has a set of its own below
  Ref<SelectionSet> bikeTier, bikeSelection, bikeSelectionFixedBike;
  Ref<SelectionSet> biomes, levels, prizes, duration;
  Ref<ScrollRect> scrollView;
  Ref<CanvasGroup> createButton;  // pale until everything is chosen and can be paid
  Ref<Text> priceText;

  // `onCreated` leads to the player's events.
  void Initialize(std::function<void()> onCreated);
  void OnClick_Create();
  void OnEnabled() override { task_ScrollToTop(); }  // the form opens at its first question

 private:
  void ResetToDefaults();
  void SelectBike(const std::string& kind);
  void SetBikeTypeSelection(const std::string& kind);
  void SelectBiome(const std::string& biome);
  template <class T>
  std::function<void(const T&)> Into(T CustomEventSelectionParams::*field);

  const SelectionSet* OpenQuestion() const;  // the first in the form; none when everything is chosen
  bool HasEnoughCoinsForCreation() const;
  void ToggleCreateButton();
  engine::Routine task_Create();
  void OnCreated(const CustomEventData* event, const CustomEventSelectionParams& wanted);
  engine::Routine task_ScrollToTop();

  CustomEventSelectionParams selections_;
  std::function<void()> onCreated_;
};

}  // namespace game

#pragma once

#include "game/menus/main/new_offer_widget.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/ui/page.h"

namespace game {

// The first tab: the player's rider on his bike, the way to the reputation track, and what the shop has new.
class RaceMainPage : public MainViewPage {
 public:
  static constexpr std::string_view COMBINER_TAG = "COMBINER_TARGET_MAIN";
  FIELDS_OF(RaceMainPage, MainViewPage, developmentObjects, newOfferWidget)
  ACTIONS_OF(MainViewPage, OnClick_OpenRepTrackPage, OnClick_OpenDebugSettingsPage)
  std::vector<Ref<Object>> developmentObjects;
  Ref<NewOfferWidget> newOfferWidget;

  // The player has changed bikes or clothes: the model is put together anew when the page is next seen.
  static void StreamedContentChanged() { streamedContentChanged_ = true; }
  static AvatarSet* CombinerTarget() { return FindCombinerTarget(COMBINER_TAG); }

  void OnCreated() override;
  void InitializeCombiners() override;
  void OnFocusGained(Page* previous) override;
  void OnFocusLost() override;
  void OnClick_OpenRepTrackPage();
  void OnClick_OpenDebugSettingsPage();

 private:
  void StreamVisuals();
  engine::Routine task_ShowWhenLoaded();
  engine::Routine task_ShowNewOffer();
  void cb_OpenRepTrack();

  static inline bool streamedContentChanged_ = false;
};

}  // namespace game

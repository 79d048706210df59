#pragma once

#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "game/foundation/device/back_key.h"
#include "game/garage/bikes/bike_selection_view.h"
#include "game/garage/selection/event_selection.h"
#include "game/garage/selection/race_workshop.h"
#include "game/garage/selection/selection_stage.h"
#include "game/ui/text3d/text_object_3d.h"
#include "game/ui/ui_button.h"
#include "game/widgets/missions/race_opponent_info.h"

namespace game {

// Stands between the loading screen and a race: what will be ridden where, against whom, and on which bike.
// It is made with the race's scene, and gone once the race has begun.
class BikeSelectionMenu : public Only<BikeSelectionMenu>,
                          public ActionTarget,
                          public IBikeSelectionViewContext,
                          public IBikeUpgradeViewContext,
                          public IAndroidBackButtonListener {
 public:
  static constexpr std::string_view MENU_ID = "RaceMain";

  // What is said of the bike. A bike that the race lends has a panel in place of the player's list.
  struct BikeDetails {
    FIELDS(BikeDetails, bikeInfoPanel, trophiesAmount, bikeName, bikeNickName, fixedBikeInfoPanel,
           fixedBikeName, fixedBikeNickName, fixedBikePanelTitle)
    Ref<Object> bikeInfoPanel, fixedBikeInfoPanel;
    Ref<Text> trophiesAmount, bikeName, bikeNickName, fixedBikeName, fixedBikeNickName, fixedBikePanelTitle;
  };

  FIELDS(BikeSelectionMenu, details, stage, content, gameModeText, trackNameText, bikeSelectionView,
         swipeDrawer, opponentInfo, quitToMenuButton, raceButtonDefault, raceButtonFuelImage, eventPanel)
  ACTIONS(OnClick_Race, OnMenuClicked)
  BikeDetails details;
  Ref<SelectionStage> stage;
  Ref<Object> content;  // all canvases; hidden until the screen is shown
  Ref<TextObject3D> gameModeText, trackNameText;
  Ref<BikeSelectionView> bikeSelectionView;
  Ref<SwipeDrawer> swipeDrawer;
  Ref<RaceOpponentInfo> opponentInfo;
  Ref<Object> quitToMenuButton;
  Ref<UIButton> raceButtonDefault;
  Ref<Object> raceButtonFuelImage;
  Ref<EventSelection> eventPanel;

  static BikeSelectionMenu* Instance() { return instance_.Get(); }

  void Show();             // once a race
  void RefreshGameMode();  // after the race or the fuel for it have changed
  void StartMatchmaking();
  void OnClick_Race();
  void OnMenuClicked();

  // --- IBikeSelectionViewContext
  void OnBikeChanged(const BikeData* bike) override;
  void OpenUpgradePopup() override;

  // --- IBikeUpgradeViewContext
  void RefreshBikesList() override {}
  void CloseView() override;
  CanvasGroup* ViewCanvasGroup() override { return workshop_.ViewCanvasGroup(); }

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { OnMenuClicked(); }
  void OnCreated() override;
  void OnFrame() override;

 private:
  void ShowTitle();
  void ShowLentBike();
  void SetBikeInfo();
  void PlayIntro();
  Routine task_Open();

  RaceWorkshop workshop_;
  const BikeData* shownBike_ = nullptr;
  bool lacksFuel_ = false;
  bool left_ = false;  // for the race or the menu
};

}  // namespace game

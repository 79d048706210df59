#pragma once

#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/foundation/back_key.h"
#include "game/ui/localize.h"
#include "game/ui/menu_calls.h"

namespace game {

class AvatarSet;

// The first screen: the player's rider and bike in the evening sun, what they own, and the way into the next
// race.
class MainMenu : public engine::Component,
                 public engine::ActionTarget,
                 public IAndroidBackButtonListener,
                 public MenuCameraScene {
 public:
  FIELDS(MainMenu, menuCamera, avatar, turntable, playerName, trackName, trackInfo, trackPicture)
  ACTIONS(OnClick_Race, OnClick_OpenRepTrack, OnClick_OpenGarage, OnClick_OpenGear)
  engine::Ref<engine::Camera> menuCamera;
  engine::Ref<AvatarSet> avatar;
  engine::Ref<engine::Object> turntable;
  engine::Ref<LocalizeName> playerName;
  engine::Ref<engine::Text> trackName, trackInfo;
  engine::Ref<engine::RawImage> trackPicture;

  static MainMenu* Instance() { return instance_.Get(); }
  static void RedirectTab(const MenuRedirect::RedirectData& redirect);
  bool RiderShown() const { return riderShown_; }  // there is something to see
  // The player has changed bikes or clothes.
  static void ShowRider();

  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void OnClick_Race();
  void OnClick_OpenRepTrack();
  void OnClick_OpenGear() { Open("GEAR"); }
  void OnClick_OpenGarage() { Open("OVERLAY_BIKE_UPGRADE"); }
  std::string ListenerName() const override { return "MainMenu"; }
  void OnBackKeyPressed() override;  // asks whether to leave the game

  // Behind full pages nothing of the scene is drawn.
  bool CameraSceneVisible() const override;
  void ShowCameraScene() override;
  void HideCameraScene() override;
  ~MainMenu() override;

 private:
  static void Open(const char* pageId);
  static inline engine::Ref<MainMenu> instance_;
  engine::Routine task_ShowRider();
  engine::Routine task_PlayMusic();
  void Refresh();
  void StartRace();

  float turn_ = 0;  // degrees a second, from the last drag
  bool starting_ = false, riderShown_ = false;
};

}  // namespace game

/*
 * The component behind the menu's race, garage and gear buttons, which also shows the player's
 * name and the next track. Garage and gear open pages over the menu, while a race leaves the
 * scene.
 */
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/ui/localize.h"

namespace game {

// The next race, and the way into it, workshop and wardrobe.
class MainMenu : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(MainMenu, playerName, trackName, trackInfo, trackPicture)
  ACTIONS(OnClick_Race, OnClick_OpenGarage, OnClick_OpenGear)
  engine::Ref<LocalizeName> playerName;
  // These may be left unset; Refresh then fills in the rest.
  engine::Ref<engine::Text> trackName, trackInfo;
  engine::Ref<engine::RawImage> trackPicture;

  void OnStarted() override;
  void OnClick_Race();
  void OnClick_OpenGear() { Open("GEAR"); }
  void OnClick_OpenGarage() { Open("OVERLAY_BIKE_UPGRADE"); }

 private:
  static void Open(const char* pageId);
  engine::Routine task_PlayMusic();
  void Refresh();
  void StartRace();

  // Set by the first StartRace that has a level; later ones do nothing.
  bool starting_ = false;
};

}  // namespace game

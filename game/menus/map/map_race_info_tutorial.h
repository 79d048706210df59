#pragma once

#include "game/menus/map/map_panel.h"
#include "game/widgets/pictures/track_widgets.h"

namespace game {

// What a lesson teaches, and the way to its track. A locked one tells what opens it.
class MapRaceInfoTutorial : public MapPanel {
 public:
  FIELDS_OF(MapRaceInfoTutorial, MapPanel, raceButton, raceText, trackImageWidget, trackNameText,
            lockedHintText)
  ACTIONS_OF(MapPanel, OnClick_StartRace)
  Ref<Button> raceButton;
  Ref<TrackUIImageWidget> trackImageWidget;
  Ref<Text> raceText, trackNameText, lockedHintText;

  void Initialize(const std::string& raceId, bool locked, std::function<void()> closed);
  void OnClick_StartRace();

 private:
  std::string raceId_;
};

}  // namespace game

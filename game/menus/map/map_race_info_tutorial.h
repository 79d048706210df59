#pragma once

#include "game/menus/map/map_race_info.h"
#include "game/widgets/pictures/track_widgets.h"

namespace game {

// What a lesson teaches, and the way to its track. A locked one tells what opens it.
class MapRaceInfoTutorial : public MapRaceInfoBase {
 public:
  FIELDS_OF(MapRaceInfoTutorial, MapRaceInfoBase, trackImageWidget, trackNameText, lockedHintText)
  engine::Ref<TrackUIImageWidget> trackImageWidget;
  engine::Ref<engine::Text> trackNameText, lockedHintText;

  void Initialize(std::string raceId, bool locked, std::function<void()> closeCallback) override;
  void OnClick_StartRace() override;
};

}  // namespace game

#pragma once

#include <string>

#include "game/menus/map/map_controller.h"
#include "game/menus/map/map_race_info_tutorial.h"

namespace game {

// Puts the scrub and the trick lesson on the map, and starts them.
class MapTutorialController : public engine::Component, public MapBadgeOwner {
 public:
  static constexpr const char* TUTORIAL_LEVEL = "Tutorial2";  // the track of both lessons
  static constexpr const char* TUTORIAL_LEVEL_IMAGE = "TUTORIAL2";

  FIELDS(MapTutorialController, tutorialInfo)
  Ref<MapRaceInfoTutorial> tutorialInfo;

  static void StartTutorialRace(const std::string& raceId);

  bool Owns(BadgeType type) const override { return type == BadgeType::Tutorial; }
  void CreateBadges() override;
  std::optional<float> Open(MapBadgeBase& badge, std::function<void()> closed) override;
  void ClosePanels() override;
  std::optional<engine::Vec2> FocusPoint(BadgeType type) const override;
};

}  // namespace game

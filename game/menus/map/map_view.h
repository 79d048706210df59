#pragma once

#include <map>

#include "engine/core/only.h"
#include "game/menus/map/drag_plane.h"
#include "game/menus/map/map_badge.h"

namespace game {

// A place on the map where a badge may stand.
class MapBadgeDeploymentPoint : public engine::Component {
 public:
  FIELDS(MapBadgeDeploymentPoint, id)
  std::string id;  // "CHALLENGE_DAILY", or that of an act of the main story in capitals
};

// The map's badges, and the places where they stand.
class MapView : public Only<MapView> {
 public:
  using BadgeType = MapBadgeBase::BadgeType;
  struct MapBadgeConfig {
    FIELDS(MapBadgeConfig, badgeType, badge)
    BadgeType badgeType = BadgeType::Undefined;
    Ref<Object> badge;  // is copied for each badge
  };
  FIELDS(MapView, badgeConfigs, dragPlane, mapPointContainer, storylineDefaultPoint, landNames)
  std::vector<MapBadgeConfig> badgeConfigs;
  Ref<DragPlane> dragPlane;
  Ref<Object> mapPointContainer;
  Ref<MapBadgeDeploymentPoint> storylineDefaultPoint;
  Ref<Object> landNames;

  static void Initialize();                                            // finds the places
  static MapBadgeDeploymentPoint* GetMapPoint(const std::string& id);  // null when the map has none
  static MapBadgeDeploymentPoint* GetStorylineDefaultPoint();
  // Empty as yet: whoever makes it fills it. Null without a place, or when the scene has no such badge.
  template <class Badge>
  static Badge* CreateBadge(BadgeType badgeType, const MapBadgeDeploymentPoint* mapBadgePoint) {
    return dynamic_cast<Badge*>(Create(badgeType, mapBadgePoint));
  }
  static void RemoveBadge(MapBadgeBase& mapBadge);
  static void MoveMap(engine::Vec2 movement);
  static void MakeRoom(engine::Vec2 movement);  // until the badges are deselected
  static void SetViewTarget(const engine::Object& mapBadge);
  static void OnBadgeSelected();
  static void DeselectBadges();
  static void OnLargeMapGesture();
  static engine::Vec2 GetFocusPoint(const engine::Object& place, engine::Vec2 screenPoint);  // see DragPlane

 private:
  static MapBadgeBase* Create(BadgeType badgeType, const MapBadgeDeploymentPoint* mapBadgePoint);
  std::map<std::string, Ref<MapBadgeDeploymentPoint>> mapBadgePoints_;
  std::vector<Ref<MapBadgeBase>> mapBadges_;
};

}  // namespace game

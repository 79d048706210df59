/*
 * Keeps the deployment points by id and a list of the badges made on them, and passes map
 * movements to the drag plane. Its static methods work on the one instance and do nothing, or
 * return an empty result, while there is none. Initialize has to run before GetMapPoint can find a
 * point. Selecting a badge changes the scale, land names and drag filter, and DeselectBadges takes
 * the map out of that state.
 */
#include "game/menus/map/map_view.h"

#include "game/foundation/scenes/transform_extension.h"
#include "game/menus/map/map_controller.h"

namespace game {

COMPONENT(MapBadgeDeploymentPoint);
COMPONENT(MapView);

void MapView::Initialize() {
  if (!instance_) return;
  // emplace keeps the first point when two share an id.
  for (auto* point : instance_->mapPointContainer->FindAllInChildren<MapBadgeDeploymentPoint>())
    instance_->mapBadgePoints_.emplace(point->id, point);
}

MapBadgeDeploymentPoint* MapView::GetMapPoint(const std::string& id) {
  if (!instance_) return nullptr;
  auto found = instance_->mapBadgePoints_.find(id);
  return found == instance_->mapBadgePoints_.end() ? nullptr : found->second.Get();
}

MapBadgeDeploymentPoint* MapView::GetStorylineDefaultPoint() {
  return instance_ ? instance_->storylineDefaultPoint.Get() : nullptr;
}

// Null goes through from GetMapPoint, so callers can pass its result on untested and check just
// the badge.
MapBadgeBase* MapView::Create(BadgeType badgeType, const MapBadgeDeploymentPoint* mapBadgePoint) {
  if (!instance_ || !mapBadgePoint) return nullptr;
  auto look = std::ranges::find(instance_->badgeConfigs, badgeType, &MapBadgeConfig::badgeType);
  if (look == instance_->badgeConfigs.end()) return nullptr;
  Object& made = TransformExtension::Ext_InstantiateAndParent(mapBadgePoint->object(), *look->badge);
  // The copy is switched on here, whether or not its template is active in the scene.
  made.SetActive(true);
  return instance_->mapBadges_.emplace_back(made.Find<MapBadgeBase>()).Get();
}

// The badge leaves the list before its object is destroyed, so that later passes over mapBadges_
// don't meet it. The object is destroyed even without an instance.
void MapView::RemoveBadge(MapBadgeBase& mapBadge) {
  if (instance_) std::erase_if(instance_->mapBadges_, [&](const auto& badge) { return badge == &mapBadge; });
  mapBadge.object().Destroy();
}

void MapView::MoveMap(Vec2 movement) {
  if (instance_) instance_->dragPlane->MoveMap(movement);
}

void MapView::MakeRoom(Vec2 movement) {
  if (instance_) instance_->dragPlane->MakeRoom(movement);
}

void MapView::SetViewTarget(const Object& mapBadge) {
  if (instance_) instance_->dragPlane->SetTarget(mapBadge);
}

// Badges shrink, so that none covers the one that is looked at, and stand too close together for the names of
// the lands.
void MapView::OnBadgeSelected() {
  // Badges are drawn at 80 percent of their scale of 1 while one is selected.
  constexpr float kAside = 0.8f;
  if (!instance_) return;
  // Entries are tested because a badge's object can go without passing through RemoveBadge.
  for (const Ref<MapBadgeBase>& badge : instance_->mapBadges_)
    if (badge) badge->SetScale(kAside);
  instance_->landNames->SetActive(false);
  instance_->dragPlane->FilterUIDrags(true);
}

void MapView::DeselectBadges() {
  if (!instance_) return;
  for (const Ref<MapBadgeBase>& badge : instance_->mapBadges_)
    if (badge) badge->ToggleSelectedVisuals(false);
  instance_->landNames->SetActive(true);
  instance_->dragPlane->FilterUIDrags(false);
  instance_->dragPlane->MoveBack();
}

// A large gesture closes the open views through the controller, not the badges' look directly.
void MapView::OnLargeMapGesture() { MapController::CloseActiveViews(); }

Vec2 MapView::GetFocusPoint(const Object& badge, Vec2 screenPoint) {
  return instance_ ? instance_->dragPlane->GetFocusPoint(badge, screenPoint) : Vec2();
}

}  // namespace game

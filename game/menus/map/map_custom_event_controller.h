#pragma once

#include "game/menus/map/map_controller.h"

namespace game {

// The badge of the events that players host.
class MapBadgeCustomEvents : public MapBadgeBase {
 public:
  FIELDS_OF(MapBadgeCustomEvents, MapBadgeBase, titles)
  std::vector<Ref<Text>> titles;

  BadgeType Type() const override { return BadgeType::CustomEvents; }
  engine::Color IconColor() const override { return selectedFrameImage->color; }
  std::vector<Ref<Text>> TitleTexts() const override { return titles; }
  void OnStarted() override { Initialize_Shared(); }
};

// Puts that badge on the map, for those who have finished riding school, and opens the page behind it.
class MapCustomEventController : public engine::Component, public MapBadgeOwner {
 public:
  FIELDS(MapCustomEventController)

  bool Owns(BadgeType type) const override { return type == BadgeType::CustomEvents; }
  void CreateBadges() override;
  std::optional<float> Open(MapBadgeBase& badge, std::function<void()> closed) override;
  void ClosePanels() override {}  // the page covers the map
  std::optional<engine::Vec2> FocusPoint(BadgeType) const override { return {}; }
};

}  // namespace game

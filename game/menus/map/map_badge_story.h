#pragma once

#include "engine/core/routine.h"
#include "game/menus/map/map_badge.h"

namespace game {

// What the badges of the main story and of the storyline share: their picture stands over the dot of the
// present act.
class MapBadgeOfActs : public MapBadgeBase {
 public:
  FIELDS_OF(MapBadgeOfActs, MapBadgeBase, layout, titles, description, completedCheckmark, lootboxImage)
  Ref<UiRect> layout;
  Ref<Image> completedCheckmark, lootboxImage;
  std::vector<Ref<Text>> titles;  // the title, and the state in its place
  Ref<Text> description;

  std::vector<Ref<Text>> TitleTexts() const override { return titles; }

 protected:
  engine::Routine task_UpdateBadgePosition(Ref<MapDot> dot);
  void ShowWords(const std::string& title, const std::string& state,
                 const std::string& description);  // "": none
};

// The main story, at the place of its present act.
class MapBadgeStory : public MapBadgeOfActs {
 public:
  FIELDS_OF(MapBadgeStory, MapBadgeOfActs)
  BadgeType Type() const override { return BadgeType::PveStory; }
  void SetContent();

 protected:
  void OnClick_Impl() override;
  void CreateDots() override;
  void SetAttentionMarker() override;
};

// The side story that the player is in.
class MapBadgeStoryline : public MapBadgeOfActs {
 public:
  static constexpr std::string_view FALLBACK_COLOR = "KTM_ORANGE", FALLBACK_ICON = "MAP_BADGE_FALLBACK";
  FIELDS_OF(MapBadgeStoryline, MapBadgeOfActs, frameUnselected, lockImage)
  Ref<Graphic> frameUnselected;
  Ref<Image> lockImage;

  BadgeType Type() const override { return BadgeType::PveStoryline; }
  engine::Color IconColor() const override { return generalColor_; }
  void SetContent();

 protected:
  void OnClick_Impl() override;
  void CreateDots() override;
  void SetAttentionMarker() override;

 private:
  engine::Color generalColor_{1, 1, 1, 1}, frameColor_{1, 1, 1, 1};
};

}  // namespace game

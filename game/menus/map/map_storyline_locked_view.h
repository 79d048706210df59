#pragma once

#include "engine/ui/image.h"
#include "game/menus/map/map_panel.h"

namespace game {

// A card in place of races that are locked, or of a story that isn't written yet: a character says why. Also
// for the day's challenge.
class MapStorylineLockedView : public MapPanel {
 public:
  FIELDS_OF(MapStorylineLockedView, MapPanel, titleLabel, commentLabel, characterImage)
  Ref<Text> titleLabel, commentLabel;
  Ref<RawImage> characterImage;

  void Show(const std::string& title, const std::string& picture, const std::string& comment,
            engine::Color color, std::function<void()> closed);
};

}  // namespace game

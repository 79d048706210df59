#pragma once

#include <string_view>

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/garage/lootboxes/unlock_layouts.h"

namespace game {

// Picture and name of a victory animation.
class VictoryAnimationItem : public engine::Component, public ItemTile {
 public:
  FIELDS(VictoryAnimationItem, image, nameLabel)
  Ref<Image> image;
  Ref<Text> nameLabel;

  void SetContent(std::string_view id);
  void ShowItem(const std::string& id) override { SetContent(id); }
};

// Picture and name of a trail effect. Pictures that several colours share are tinted.
class TrailEffectItem : public engine::Component, public ItemTile {
 public:
  FIELDS(TrailEffectItem, shopImage, selectorImage, selectorImageTinted, nameLabel)
  Ref<Image> shopImage, selectorImage, selectorImageTinted;
  Ref<Text> nameLabel;

  void SetContent(std::string_view id);
  void ShowItem(const std::string& id) override { SetContent(id); }
};

}  // namespace game

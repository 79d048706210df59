#pragma once

#include <string>

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/menus/results/result_trophies.h"

namespace game {

// The name plate of a place on the podium.
class ResultPodium : public engine::Component {
 public:
  FIELDS(ResultPodium, nameText, bikeText, trophyAmountText, trophyImage, content, highlight)
  Ref<Text> nameText, bikeText, trophyAmountText;
  Ref<Image> trophyImage;
  Ref<Object> content;
  Ref<Object> highlight;  // marks the player's own

  void SetContent(const std::string& name, const std::string& trophies, engine::Color bikeColor,
                  bool highlighted, const std::string& bike);
  void SetVisible(bool visible) { content->SetActive(visible); }
};

}  // namespace game

#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "engine/render/renderer.h"
#include "engine/ui/text.h"
#include "game/garage/lootboxes/lootbox_card_data.h"

namespace game {

// The card that flies out of a box and turns to show a reward.
class LootboxCard : public engine::Component {
 public:
  using CardData = LootboxCardData;
  FIELDS(LootboxCard, amountLabel, cardRenderer, pictureRenderer, pictureShadow)
  Ref<Text> amountLabel;
  Ref<Renderer> cardRenderer;                    // its face, in the reward's colour
  Ref<Renderer> pictureRenderer, pictureShadow;  // the reward, on the face

  void Init(const CardData& cardData);
  void OnCreated() override;

 private:
  engine::Routine task_Init(CardData card);
  void Show(bool shown);

  std::vector<Ref<Renderer>> renderers;
  engine::Routine init_;
};

}  // namespace game

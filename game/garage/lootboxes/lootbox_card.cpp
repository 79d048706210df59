/*
 * Puts one reward on a card: amount, colour and picture. The card stays hidden from creation until
 * Init, which hides it again, waits briefly and then fills it in.
 */
#include "game/garage/lootboxes/lootbox_card.h"

namespace game {

COMPONENT(LootboxCard);

void LootboxCard::OnCreated() {
  for (Renderer* renderer : object().FindAllInChildren<Renderer>(true)) renderers.emplace_back(renderer);
  Show(false);
}

void LootboxCard::Show(bool shown) {
  for (const Ref<Renderer>& renderer : renderers)
    if (renderer) renderer->SetEnabled(shown);
  if (amountLabel) amountLabel->SetEnabled(shown);
}

void LootboxCard::Init(const CardData& cardData) {
  // Stops a card still waiting, whose reward would otherwise appear too.
  init_.Stop();
  Show(false);
  init_ = task_Init(cardData);
}

// Out of sight for a moment: the animation takes it back into the box meanwhile.
Routine LootboxCard::task_Init(CardData card) {
  // The routine has its own copy of the card, since the caller's may be gone after this wait.
  co_await Seconds(0.1f);
  Show(true);
  if (amountLabel) {
    amountLabel->text = card.AmountText();
    amountLabel->color = card.TextColor();
  }
  if (cardRenderer) cardRenderer->OwnMaterial().Set("_SurfaceColor", card.TextColor());
  std::shared_ptr<Texture> picture = card.Texture();
  for (const Ref<Renderer>& renderer : {pictureRenderer, pictureShadow}) {
    if (!renderer) continue;
    // Show has just switched on all renderers, so those without a picture go off again.
    renderer->SetEnabled(picture != nullptr);
    if (picture) renderer->OwnMaterial().Set("_Diffuse", picture);
  }
}

}  // namespace game

/*
 * Fills one name plate of the podium with rider, bike and trophies, in the look ResultTrophies
 * gives for the player or for opponents.
 */
#include "game/menus/results/result_podium.h"

#include "engine/core/object.h"

namespace game {

COMPONENT(ResultPodium);

void ResultPodium::SetContent(const std::string& name, const std::string& trophies, engine::Color bikeColor,
                              bool highlighted, const std::string& bike) {
  nameText->richText = false;
  nameText->text = name;
  bikeText->text = bike;
  bikeText->color = bikeColor;
  highlight->SetActive(highlighted);
  ResultTrophies look = highlighted ? ResultTrophies::ForPlayer() : ResultTrophies::ForOpponents();
  // Where no trophies are shown, the lines below still fill the hidden image and text.
  trophyImage->object().SetActive(look.shown);
  trophyAmountText->object().SetActive(look.shown);
  trophyImage->sprite = look.sprite;
  trophyImage->color = look.iconColor;
  trophyAmountText->color = look.textColor;
  trophyAmountText->text = trophies;
}

}  // namespace game

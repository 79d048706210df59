/*
 * Fills the tiles for victory animations and trail effects from an id. The name comes from one
 * table and the pictures from another, so either can be missing without the other; a missing name
 * leaves an empty label and a missing picture a disabled image. Both tiles activate their object
 * at the end.
 */
#include "game/garage/wardrobe/cosmetic_items.h"

#include "game/data/riders/cosmetics.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(VictoryAnimationItem);
COMPONENT(TrailEffectItem);

namespace {

template <class Entry>
void Name(const Ref<Text>& label, const Entry* entry) {
  if (label) label->text = entry ? LocalizationHelper::Find(entry->title) : "";
}

// An empty sprite would be a white rectangle.
void Picture(const Ref<Image>& image, const std::string& sprite) {
  if (!image) return;
  image->sprite = sprite;
  image->SetEnabled(!sprite.empty());
}

}  // namespace

void VictoryAnimationItem::SetContent(std::string_view id) {
  Name(nameLabel, VictoryAnimationData::FindAnimationById(id));
  const VictoryAnimationDefinition* look = DataManager::VictoryAnimationDatabase().Find(id);
  Picture(image, look ? look->shopItemIcon : "");
  object().SetActive(true);
}

void TrailEffectItem::SetContent(std::string_view id) {
  Name(nameLabel, TrailEffectData::FindEffectById(id));
  const TrailEffectDefinition* look = DataManager::TrailEffectDatabase().Find(id);
  Picture(shopImage, look ? look->shopItemIcon : "");
  Picture(selectorImage, look ? look->selectorIcon : "");
  // Both selector images get the same sprite, and useColor decides which of the two is seen: true
  // shows the tinted one, false or an unknown id the plain one.
  Picture(selectorImageTinted, look ? look->selectorIcon : "");
  bool tinted = look && look->useColor;
  if (selectorImageTinted) {
    if (look) selectorImageTinted->color = look->iconColor;
    selectorImageTinted->object().SetActive(tinted);
  }
  if (selectorImage) selectorImage->object().SetActive(!tinted);
  object().SetActive(true);
}

}  // namespace game

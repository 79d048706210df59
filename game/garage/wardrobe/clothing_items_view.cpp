/*
 * Fills a drawer with a card for each piece of clothing of one group and gender, and hands the
 * card the player taps to the gear page. SetContent starts a routine that requests the pictures
 * together, waits for them, and only then builds the cards and marks the worn one. From then on a
 * tap runs from the card's OnClick to SelectItem, which moves the highlight, updates the title and
 * has the page change the rider. A card can also stand alone through ShowItem, which streams its
 * own picture.
 */
#include "game/garage/wardrobe/clothing_items_view.h"

#include <algorithm>

#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "game/foundation/scenes/add_row.h"
#include "game/garage/lootboxes/clothing_icons_streamer.h"
#include "game/garage/wardrobe/clothing_tabs.h"
#include "game/garage/wardrobe/gear_page.h"

namespace game {

COMPONENT(ClothingItem);
COMPONENT(ClothingItemsView);

void ClothingItem::SetContent(const game::ClothingData& item, ClothingItemsView* list) {
  if (icon) {
    icon->Show(ClothingIconsStreamer::FindStreamedResource(&item));
    icon->color = {1, 1, 1, 1};
  }
  if (nameLabel) nameLabel->text = item.LocalizedName();
  clothingData_ = &item;
  itemList_ = list;
}

// No list is passed to SetContent here, so a tap on such a card does nothing. An unknown id leaves
// the card as it was.
void ClothingItem::ShowItem(const std::string& id) {
  const game::ClothingData* item = ClothingData::Find(id);
  if (!item) return;
  SetContent(*item);
  SetSelected(false);
  task_ShowIcon();
}

// One card after the other, since a new set of pictures takes the place of one that is on its way.
Routine ClothingItem::task_ShowIcon() {
  while (ClothingIconsStreamer::IsStreaming()) co_await NextFrame();
  const PlayerData* player = PlayerDataService::PlayerData();
  // A picture that is already there is not requested again. Without player data there is no gender
  // to ask with, and the card shows whatever the streamer has for it.
  if (player && !ClothingIconsStreamer::IsStreamed(clothingData_))
    ClothingIconsStreamer::StreamContent({clothingData_}, player->SelectedGender());
  while (ClothingIconsStreamer::IsStreaming()) co_await NextFrame();
  if (icon) icon->Show(ClothingIconsStreamer::FindStreamedResource(clothingData_));
}

void ClothingItem::SetSelected(bool selected) {
  for (const Ref<Object>& highlight : highlightedItems)
    if (highlight) highlight->SetActive(selected);
  if (auto* button = object().Find<Button>()) button->interactable = !selected;
}

void ClothingItem::OnClick() {
  if (itemList_) itemList_->SelectItem(this, true);
}

void ClothingItemsView::OnStarted() {
  if (itemPrototype) itemPrototype->object().SetActive(false);
  if (emptyItemPrototype) emptyItemPrototype->SetActive(false);
  if (swipeDrawer) swipeDrawer->Context = *this;
}

void ClothingItemsView::OnDisabled() {
  populateTask_.Stop();
  selectedItem_ = nullptr;
}

void ClothingItemsView::SetContent(ClothingData::ClothingGroup group, ClothingData::Gender gender) {
  // The former routine may still be waiting for its pictures; left running, it would add its cards
  // to those of the new group.
  populateTask_.Stop();
  if (itemsContainer) itemsContainer->DestroyChildren();
  items_.clear();
  populateTask_ = task_Populate(group, gender);
}

Routine ClothingItemsView::task_Populate(ClothingData::ClothingGroup group, ClothingData::Gender gender) {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player || !itemPrototype || !itemsContainer) co_return;
  std::vector<const ClothingData*> clothes = ClothingData::FindSet(group, gender, &player->unlocks);
  if (clothes.empty()) co_return;
  const ClothingData* worn = player->characterCustomization.FindWornClothingItem(group, gender);
  ClothingIconsStreamer::UnloadStreamedAssets();
  ClothingIconsStreamer::StreamContent(clothes, gender);
  if (itemsCanvasGroup) itemsCanvasGroup->alpha = 0;
  while (ClothingIconsStreamer::IsStreaming()) co_await NextFrame();

  ClothingItem* wornCard = nullptr;
  for (const ClothingData* item : clothes) {
    ClothingItem& card = AddRow(itemPrototype, *itemsContainer, item->id);
    card.SetContent(*item, this);
    card.SetSelected(false);
    items_.emplace_back(card);
    // With nothing worn, the first entry for which IsNothing holds is marked: if that is true of
    // the second and the fourth, the second gets it, since wornCard is set by the time the fourth
    // comes.
    if (worn ? item == worn : !wornCard && IsNothing(*item, gender)) wornCard = &card;
  }
  if (swipeDrawer) swipeDrawer->Realign();
  // False, because this only reflects the record: highlight and title change, but the page is not
  // told to dress the rider.
  SelectItem(wornCard, false);
  Focus(wornCard);
  if (itemsCanvasGroup) itemsCanvasGroup->alpha = 1;
  // SelectItem returns early when no card matched, so this also clears a selection left over from
  // the former group.
  selectedItem_ = wornCard;
}

void ClothingItemsView::SelectItem(ClothingItem* item, bool streamNewContent) {
  if (!item || items_.empty()) return;
  for (const Ref<ClothingItem>& each : items_)
    if (each) each->SetSelected(each == item);
  const ClothingData& clothing = *item->ClothingData();
  if (titleBar) titleBar->SetContent(clothing.LocalizedName(), clothing.LocalizedGroupName());
  if (streamNewContent && page) {
    page->ChangeClothing(clothing);
    if (clothing.Group() == ClothingData::ClothingGroup::Top)
      page->WearAgain(ClothingData::ClothingGroup::Outfit);
    if (clothing.Group() == ClothingData::ClothingGroup::Helmet)
      page->WearAgain(ClothingData::ClothingGroup::Goggles);
  }
  selectedItem_ = item;
  task_ScrollIntoView(UiRect::Of(item->object()));
}

void ClothingItemsView::OnDrawerStateChanged(bool) { Focus(selectedItem_.Get()); }

}  // namespace game

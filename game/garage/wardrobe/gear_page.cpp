#include "game/garage/wardrobe/gear_page.h"

#include "game/audio/ui_sounds.h"
#include "game/backend/player_data_service.h"
#include "game/data/player_data.h"
#include "game/ui/menu_calls.h"

namespace game {

COMPONENT(GearPage);

void GearPage::OnStart() {
  if (itemPrototype) itemPrototype->SetActive(false);
  auto link = [this](const Ref<Toggle>& toggle, ClothingData::Gender gender) {
    if (!toggle) return;
    toggle->changed.Add(*this, [this, gender](bool on) {
      if (on) ChangeGender(gender);
    });
  };
  link(male, ClothingData::Gender::Male);
  link(female, ClothingData::Gender::Female);
}

void GearPage::Show() {
  Refresh();
  Page::Show();
}

void GearPage::Hide() {
  SendChanges();
  Page::Hide();
}

void GearPage::SendChanges() {
  if (changed_) PlayerDataService::SendUpdateCharacterCustomization();
  changed_ = false;
}

void GearPage::Refresh() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  const Ref<Toggle>& gender = player->SelectedGender() == ClothingData::Gender::Female ? female : male;
  if (gender) gender->SetSilently(true);
  for (const Ref<Object>& slot : slots)
    if (slot) FillSlot(*slot);
}

void GearPage::FillSlot(Object& slot) {
  const PlayerData& player = *PlayerDataService::PlayerData();
  slot.DestroyChildren();
  ClothingData named;
  named.group = slot.name;
  const ClothingData* worn = ClothingData::FindEquippedItem(named.Group());
  for (const ClothingData* item :
       ClothingData::FindSet(named.Group(), player.SelectedGender(), &player.unlocks)) {
    Object& choice = Object::Copy(*itemPrototype, &slot);
    choice.name = item->id;
    choice.SetActive(true);
    if (Text* label = choice.FindInChildren<Text>(true)) label->text = item->LocalizedName();
    Toggle& toggle = *choice.Find<Toggle>();
    toggle.SetSilently(item == worn);
    toggle.changed.Add(*this, [this, item](bool on) {
      if (on) Wear(*item);
    });
  }
}

void GearPage::Wear(const ClothingData& item) {
  PlayerDataService::PlayerData()->ChangeClothing(&item);
  changed_ = true;
  UISounds::Play(AudioEnum::ChangeClothing);
  Upstairs<MenuCalls>().StreamedContentChanged();
}

void GearPage::ChangeGender(ClothingData::Gender gender) {
  PlayerDataService::PlayerData()->ChangeGender(gender);
  changed_ = true;
  UISounds::Play(AudioEnum::ChangeClothing);
  Refresh();
  Upstairs<MenuCalls>().StreamedContentChanged();
}

}  // namespace game

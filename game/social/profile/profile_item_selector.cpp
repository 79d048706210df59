/*
 * Builds grids of tiles and keeps track of the chosen one. Each SetContent method clears the grid,
 * creates the tiles from a database and marks the one in use. A touch goes from the tile to its
 * selector, which updates all tiles and then calls the callback, if there is one. The choice is
 * stored in the tiles themselves, and SelectedItem searches for it.
 */
#include "game/social/profile/profile_item_selector.h"

#include "engine/core/object.h"
#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/scenes/add_row.h"
#include "game/services/teams_service.h"

namespace game {

COMPONENT(ProfileItemBase);
COMPONENT(ProfileItemSelector);

// The chosen tile cannot be touched again, so its callback does not run twice in a row.
void ProfileItemBase::SetSelected(bool selected) {
  selected_ = selected;
  button->interactable = !selected;
  selectorCanvasGroup->SetVisible(selected);
}

void ProfileItemBase::SetContent(const std::string& id, const std::string& sprite) {
  id_ = id;
  image->sprite = sprite;
}

void ProfileItemBase::SetContent(const std::string& id, engine::Color color) {
  // The cast cuts off the fraction: 1.0 becomes 255, and 0.5 gives 127.5 and so 127.
  auto channel = [](float value) { return static_cast<int>(value * 255); };
  id_ = id;
  colorData_ = {channel(color.r), channel(color.g), channel(color.b), id};
  image->color = color;
}

void ProfileItemBase::SetForegroundColor(engine::Color color) { image->color = color; }

void ProfileItemBase::SetBackgroundColor(engine::Color color) { backgroundImage->color = color; }

void ProfileItemBase::OnClick_Select() {
  if (selector_) selector_->UpdateSelect(this);
}

// Drops the callback too, so that a grid filled anew without one does not call that of its former
// content.
void ProfileItemSelector::Clear() {
  itemList_.clear();
  container->DestroyChildren();
  selectCallback_ = nullptr;
}

// Returns the tile without its content, which the caller must set. Until then its Id() is not the
// id given here.
ProfileItemBase& ProfileItemSelector::CreateItem(const std::string& id) {
  ProfileItemBase& item = AddRow(prototype, *container);
  item.object().name = id;
  item.SetSelector(*this);
  itemList_.emplace_back(item);
  return item;
}

// The first one, while nothing was ever chosen.
void ProfileItemSelector::Select(const std::string& id) {
  // An id that no tile has leaves nothing chosen, and SelectedItem then returns null. The call to
  // front() is reached only inside the loop, so an empty list does no harm.
  for (const engine::Ref<ProfileItemBase>& item : itemList_)
    item->SetSelected(id.empty() ? item == itemList_.front() : item->Id() == id);
}

void ProfileItemSelector::CreateItems(const ProfileDatabase& icons) {
  for (const ProfileDatabase::SpriteData& entry : icons.sprites)
    CreateItem(entry.id).SetContent(entry.id, entry.sprite);
}

void ProfileItemSelector::SetContent_PlayerIcons() {
  Clear();
  const PlayerIcon& icon = PlayerDataService::PlayerData()->icon;
  CreateItems(DataManager::PlayerProfileDatabase());
  // Colours go to the tiles that exist at this moment, so the tiles have to be created first.
  SetForegroundColors(icon.ForegroundColor());
  SetBackgroundColors(icon.BackgroundColor());
  Select(icon.id);
}

void ProfileItemSelector::SetContent_TeamIcons() {
  Clear();
  const ProfileDatabase& icons = DataManager::TeamProfileDatabase();
  const TeamIcon* icon = TeamsService::CurrentTeamIcon();
  CreateItems(icons);
  SetForegroundColors({1, 1, 1, 1});
  // Without a team icon the first background colour of the database serves, so that list must not
  // be empty: at(0) would throw.
  SetBackgroundColors(icon ? icon->BackgroundColor() : icons.backgroundColors.at(0).color);
  Select(icon ? icon->id : "");
}

void ProfileItemSelector::SetContent_Colors(const std::vector<ProfileDatabase::ColorData>& colors,
                                            const std::string& selectedColorId,
                                            std::function<void()> selectCallback) {
  Clear();
  for (const ProfileDatabase::ColorData& entry : colors)
    CreateItem(entry.id).SetContent(entry.id, entry.color);
  Select(selectedColorId);
  // Has to come after Clear, which would wipe it. Marking the first choice does not call it.
  selectCallback_ = std::move(selectCallback);
}

ProfileItemBase* ProfileItemSelector::SelectedItem() const {
  for (const engine::Ref<ProfileItemBase>& item : itemList_)
    if (item->Selected()) return item.Get();
  return nullptr;
}

void ProfileItemSelector::UpdateSelect(ProfileItemBase* selectedItem) {
  if (!selectedItem) return;
  // All tiles are settled before the callback runs, so SelectedItem already returns the new choice
  // in there.
  for (const engine::Ref<ProfileItemBase>& item : itemList_) item->SetSelected(item.Get() == selectedItem);
  if (selectCallback_) selectCallback_();
}

// Tints the image of each tile and leaves its ColorData alone.
void ProfileItemSelector::SetForegroundColors(engine::Color color) {
  for (const engine::Ref<ProfileItemBase>& item : itemList_) item->SetForegroundColor(color);
}

void ProfileItemSelector::SetBackgroundColors(engine::Color color) {
  for (const engine::Ref<ProfileItemBase>& item : itemList_) item->SetBackgroundColor(color);
}

}  // namespace game

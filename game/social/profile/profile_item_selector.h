/*
 * Declares a grid of tiles and the tile itself, which serves for symbols and for colours alike.
 * The selector creates its tiles from a prototype and hands each a reference to itself, through
 * which a touch comes back. Owners fill the grid with one of the SetContent methods and later ask
 * for SelectedItem.
 */
#pragma once

#include <functional>

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "game/data/player/icons.h"
#include "game/data/shipped/profile_database.h"

namespace game {

// Tile and selector refer to each other, so one of them must be announced first.
class ProfileItemSelector;

// A symbol or a colour to choose.
class ProfileItemBase : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(ProfileItemBase, button, selectorCanvasGroup, image, backgroundImage)
  ACTIONS(OnClick_Select)
  Ref<Button> button;
  Ref<CanvasGroup> selectorCanvasGroup;  // the frame around the chosen one
  // The first shows the symbol or the colour, and the second takes the background tint.
  Ref<Image> image, backgroundImage;

  const std::string& Id() const { return id_; }
  // Filled by the SetContent that takes a colour, with channels from 0 to 255. The one for sprites
  // does not touch it.
  const game::ColorData& ColorData() const { return colorData_; }  // of a colour
  bool Selected() const { return selected_; }
  // Affects this tile alone. Go through UpdateSelect to keep a single tile chosen.
  void SetSelected(bool selected);
  void SetSelector(ProfileItemSelector& selector) { selector_ = &selector; }

  void SetContent(const std::string& id, const std::string& sprite);
  void SetContent(const std::string& id, engine::Color color);
  void SetForegroundColor(engine::Color color);
  void SetBackgroundColor(engine::Color color);
  void OnClick_Select();

 private:
  Ref<ProfileItemSelector> selector_;
  std::string id_;
  game::ColorData colorData_;
  bool selected_ = false;
};

// A grid of which one tile is chosen: what a player's or a team's icon is made of.
class ProfileItemSelector : public engine::Component {
 public:
  FIELDS(ProfileItemSelector, container, prototype)
  Ref<Object> container;
  Ref<ProfileItemBase> prototype;

  void SetContent_PlayerIcons();
  void SetContent_TeamIcons();
  void SetContent_Colors(const std::vector<ProfileDatabase::ColorData>& colors,
                         const std::string& selectedColorId, std::function<void()> selectCallback);

  // Null when no tile is chosen, so check it before use.
  ProfileItemBase* SelectedItem() const;
  // Null is ignored and keeps the present choice.
  void UpdateSelect(ProfileItemBase* selectedItem);
  void SetForegroundColors(engine::Color color);
  void SetBackgroundColors(engine::Color color);

 private:
  ProfileItemBase& CreateItem(const std::string& id);
  void CreateItems(const ProfileDatabase& icons);
  void Clear();
  void Select(const std::string& id);

  // In the order of the database. The first one is the fallback choice.
  std::vector<Ref<ProfileItemBase>> itemList_;
  // May be empty. Runs after a touch, not while the grid is filled.
  std::function<void()> selectCallback_;
};

}  // namespace game

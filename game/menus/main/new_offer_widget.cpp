/*
 * Shows a sign in the menu when the token store has something the player lacks. Initialize starts
 * from a hidden widget and looks for new gear first, then for a bike skin; a find sets the icon
 * and switches the widget on. The kind found stays in type_, which OnClick_OpenStore uses to lead
 * the shop to the right place.
 */
#include "game/menus/main/new_offer_widget.h"

#include <algorithm>

#include "game/backend/player_data_service.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "game/services/purchases_service.h"
#include "game/tabs/main_tabs.h"

namespace game {

COMPONENT(NewOfferWidget);

using Focus = MenuRedirect::ShopFocusType;

void NewOfferWidget::Initialize() {
  // Back to gear on each call, since an earlier one may have left BikeSkin here; SetupGear relies
  // on it.
  type_ = Focus::Gear;
  object().SetActive(false);
  const PlayerData* player = PlayerDataService::PlayerData();
  PurchasesData* shop = PurchasesService::PurchasesData();
  // The widget is hidden by now, so leaving here shows no sign.
  if (!player || !shop || !PurchasesService::Initialized() || PurchasesService::NewOffersSeen()) return;

  const std::vector<PurchasesItem*> items = shop->FindAllItems(SHOP_TAB_TOKEN_STORE);
  for (const PurchasesItem* item : items) {
    if (!item->newOffer || !item->contents.gear) continue;
    const ClothingData* clothing = ClothingData::Find(item->contents.gear->id);
    // The first new piece that isn't owned wins, and bike skins are then not looked at.
    if (clothing && !IsClothingOwned(clothing)) return SetupGear(*clothing);
  }
  auto paint = std::ranges::find_if(
      items, [](const PurchasesItem* item) { return item->contents.bikeSkin.has_value(); });
  if (paint != items.end()) SetupBikeSkin((*paint)->contents.bikeSkin->id);
}

void NewOfferWidget::SetupGear(const ClothingData& clothing) { ShowIcon(clothing.group); }

void NewOfferWidget::SetupBikeSkin(const std::string& bikeSkinId) {
  const BikeSkinData* skin = BikeSkinData::Find(bikeSkinId);
  // Of a skin that is unknown or already unlocked nothing is shown, and the widget stays hidden.
  if (!skin || !skin->Locked()) return;
  type_ = Focus::BikeSkin;
  ShowIcon("BikeSkin");
}

void NewOfferWidget::ShowIcon(std::string_view iconId) {
  // The icon is chosen by id; if none matches, the widget shows with the picture it had.
  object().SetActive(true);
  for (const OfferIcon& icon : offerIcons)
    if (icon.iconId == iconId) iconImage->sprite = icon.image;
}

void NewOfferWidget::OnClick_OpenStore() {
  MenuRedirect::SetChainStoreRedirect("SHOP", MenuRedirect::Type::Tab, type_, "CHAIN_STORE");
  // The redirect was set just above, so there is one to read. It is copied, and the tab call
  // doesn't depend on the active one staying in place.
  const MenuRedirect::RedirectData redirect = *MenuRedirect::ActiveRedirect();
  MainTabs::RedirectTab(redirect);  // the shop takes it from there
  object().SetActive(false);
}

}  // namespace game

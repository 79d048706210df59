/*
 * Lets the player buy upgrades for the recent bike and switch between the available ones. An
 * item's click finds the page above it and calls Buy, which changes the player's data at once and
 * refreshes the items; the upgrades go to the backend later, in a single SendUpgrades when the
 * page hides or another bike is chosen. Until then upgraded_ remembers that something waits to be
 * sent.
 */
#include "game/garage/bikes/bike_upgrade_page.h"

#include "game/audio/ui_sounds.h"
#include "game/backend/player_data_service.h"
#include "game/data/player_data.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/ui_observables.h"
#include "game/ui/menu_calls.h"
#include "game/ui/message_box.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(BikeUpgradePage);
COMPONENT(BikeUpgradeItem);

void BikeUpgradeItem::Refresh(const BikeData& bike) {
  const PlayerData& player = *PlayerDataService::PlayerData();
  int reached = player.GetUpgradeLevel(&bike, type);
  int most = bike.UpgradeData() ? bike.UpgradeData()->GetMaxUpgradeLevel(type) : 0;
  if (level) level->text = std::to_string(reached) + "/" + std::to_string(most);
  // 3 of 12 levels fill a quarter; a part without levels counts as full instead of dividing by
  // zero.
  if (progress) progress->Set(most > 0 ? float(reached) / float(most) : 1, false);
  const BikeUpgrade* next = player.GetNextUpgrade(&bike, type);
  if (priceObject) priceObject->SetActive(next != nullptr);
  if (maxedObject) maxedObject->SetActive(!next);
  if (!next) return;
  auto [currency, amount] = next->UpgradePrice();
  if (price) {
    price->text = std::to_string(amount);
    // The label shows UpgradePrice, but the colour follows FullPrice for this bike, the same test
    // that Buy makes.
    price->color = player.CanAfford(next->FullPrice(), bike.id) ? Color{} : UIBank::FindColor("NOTIFY_RED");
  }
  if (priceIcon) priceIcon->sprite = UIBank::FindSprite(currency);
}

void BikeUpgradeItem::OnClick_Buy() {
  if (auto* page = object().FindInParents<BikeUpgradePage>()) page->Buy(type);
}

// ---------------------------------------------------------------- the page

void BikeUpgradePage::Show() {
  Refresh();
  Page::Show();
}

void BikeUpgradePage::Hide() {
  SendUpgrades();
  Page::Hide();
}

void BikeUpgradePage::SendUpgrades() {
  if (upgraded_) PlayerDataService::SendUpgradeBike(PlayerDataService::PlayerData()->RecentBike());
  // Cleared so that hiding the page after a switch doesn't send again.
  upgraded_ = false;
}

void BikeUpgradePage::Refresh() {
  const PlayerData* player = PlayerDataService::PlayerData();
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  if (!bike) return;
  if (bikeName) bikeName->text = bike->LocalizedName();
  if (powerText) powerText->text = std::to_string(player->GetBikePower(bike));
  bool several = player->AvailableBikes().size() > 1;
  if (previousButton) previousButton->SetActive(several);
  if (nextButton) nextButton->SetActive(several);
  for (BikeUpgradeItem* item : object().FindAllInChildren<BikeUpgradeItem>(true)) item->Refresh(*bike);
}

void BikeUpgradePage::Switch(int step) {
  PlayerData* player = PlayerDataService::PlayerData();
  std::vector<const BikeData*> bikes = player ? player->AvailableBikes() : std::vector<const BikeData*>{};
  auto count = static_cast<int>(bikes.size());
  for (int i = 0; i < count; ++i)
    if (bikes[size_t(i)] == player->RecentBike()) {
      // SendUpgrades takes the recent bike, so it must run before the change, or the new bike
      // would be sent in place of the upgraded one.
      SendUpgrades();
      // Adding count keeps the index from going negative: from the first of 3 bikes, step -1 gives
      // (0 - 1 + 3) % 3 = 2, the last. The step may not go below -count.
      player->SetRecentBike(bikes[size_t((i + step + count) % count)]);
      Upstairs<MenuCalls>().StreamedContentChanged();
      return Refresh();
    }
}

void BikeUpgradePage::Buy(UpgradeType type) {
  PlayerData& player = *PlayerDataService::PlayerData();
  const BikeData* bike = player.RecentBike();
  const BikeUpgrade* next = player.GetNextUpgrade(bike, type);
  if (!next) return;
  if (!player.CanAfford(next->FullPrice(), bike->id)) {
    UISounds::Play(AudioEnum::HudFeedbackNegative);
    auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
    if (!box) return;
    box->SetContent(LocalizationHelper::Find("SHOP_NOT_ENOUGH_CURRENCY_TITLE"),
                    LocalizationHelper::Find("GARAGE_NOT_ENOUGH_TEXT"),
                    LocalizationHelper::Find("BUTTON_CONTINUE"), "", MessageBoxPopup::Buttons::Ok);
    return box->Show();
  }
  // Asks for exactly one level more. If that is refused, nothing is marked for sending and no
  // sound is played.
  if (!player.UpgradeBike(bike, type, player.GetUpgradeLevel(bike, type) + 1, false)) return;
  upgraded_ = true;
  UISounds::Play(AudioEnum::TechtreePurchaseBike);
  Refresh();
  UIObservables::Refresh();
}

}  // namespace game

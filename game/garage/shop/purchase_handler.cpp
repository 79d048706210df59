/*
 * Carries a purchase from the tap to the last reward screen. BuyItem asks if the offer wants it,
 * cb_AcceptedPurchase records the offer as the current purchase and sends it to the store or to
 * PurchaseIngame, which charges the local record and tells the service. Answers come back through
 * HandlePurchaseResponse or HandleUnfinishedPurchase, and both pack their data into Goods for
 * task_FinishPurchase, which shows the screens in turn and then calls the callbacks. The current
 * purchase in PurchasesService is shared state: it is set before any payment and emptied by
 * OnFailure or OnPurchaseComplete.
 */
#include "game/garage/shop/purchase_handler.h"

#include "engine/core/preferences.h"
#include "game/backend/logins/zar_service.h"
#include "game/backend/requests/network_client.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/data/tables.h"
#include "game/data/text.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/garage/lootboxes/unlock_page.h"
#include "game/garage/shop/purchase_box_popup.h"
#include "game/garage/shop/special_offer_contents.h"
#include "game/services/purchases_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"

namespace game {

namespace {

using Price = PurchasesItem::PriceTypeEnum;
using Output = PurchasesItem::OutputType;

// Only the presence of this key counts, whatever its value: once it is stored, the nag stays away.
constexpr const char* DO_NOT_SHOW_NAG_KEY = "ShowNag";

// Tries the names first, without regard to case, then a whole number, so "12" becomes the value
// 12. Nothing found gives nullopt, which leaves the fallback to the caller.
std::optional<ItemSource> SourceNamed(std::string_view name) {
  for (const engine::EnumName& entry : EnumNamesOf(ItemSource()))
    if (EqualIgnoringCase(entry.name, name)) return static_cast<ItemSource>(entry.value);
  std::optional<int> number = WholeNumber(name);
  return number ? std::optional(static_cast<ItemSource>(*number)) : std::nullopt;
}

using Unlock = BikeUnlockView::Unlock;

// Paint jobs without bikes are shown on the bikes that they are for.
std::vector<Unlock> BikesAndPaint(const LootboxReward& rewards) {
  if (rewards.bikeSkins.empty()) return Unlock::CreateUnlocks(rewards.bikes);
  // Bikes in the reward win. Only if there are none are they taken from the skins, so a reward of
  // one skin still yields a bike to show it on; skins that are unknown or name no bike add
  // nothing.
  std::vector<std::string> bikes = rewards.bikes;
  if (bikes.empty())
    for (const std::string& id : rewards.bikeSkins)
      if (const BikeSkinData* skin = BikeSkinData::Find(id); skin && !skin->bikeId.empty())
        bikes.push_back(skin->bikeId);
  return Unlock::CreateUnlocks(bikes, rewards.bikeSkins);
}

void ReportBikes(const std::vector<Unlock>& bikes, ItemSource source) {
  for (const Unlock& unlock : bikes)
    if (const BikeData* bike = BikeData::Find(unlock.bikeId)) {
      AnalyticsHit::BikeUnlock(*bike, source);
      AnalyticsHit::BikePurchased(*bike, source);
    }
}

// `unlocks` holds names of groups, so a group counts only if the clothing table has at least one
// piece in it.
bool HasClothing(const LootboxReward& rewards) {
  const ClothingDataResponse& clothing = *DataContext::Current().tables->clothing;
  return std::ranges::any_of(rewards.unlocks, [&clothing](const std::string& group) {
    return !clothing.FindWithUnlockGroup(group).empty();
  });
}

}  // namespace

engine::Component& PurchaseHandler::RoutineHost() const { return *NetworkClient::Instance(); }

// "bundle.consumable.fuel": the parts of an offer's id say where it belongs.
ItemSource PurchaseHandler::ParseAnalyticsSourceFromId(std::string_view shopItemId) {
  // "dev" and "ftue" decide by the first part alone, so they are tested before the length. After
  // that a second part is required: an id such as "bundle" ends as Undefined.
  std::vector<std::string> parts = Split(shopItemId, '.');
  if (parts[0] == "dev") return ItemSource::Development;
  if (parts[0] == "ftue") return ItemSource::FtueReward;
  if (parts.size() < 2) return ItemSource::Undefined;
  if (parts[0] == "daily" && parts[1] == "deal") return ItemSource::DailyDeal;
  ItemSource source = SourceNamed(parts[1]).value_or(ItemSource::Undefined);
  // "Consumable" is refined by the third part if that names a source itself. With
  // "bundle.consumable.fuel" the result is the source called "fuel", or Consumable if there is
  // none.
  if (source != ItemSource::Consumable || parts.size() < 3) return source;
  return SourceNamed(parts[2]).value_or(source);
}

// A source set on the item itself beats the one read from its id.
ItemSource PurchaseHandler::GetAnalyticsSource(const PurchasesItem& item) {
  return item.AnalyticsOverride != ItemSource::Undefined ? item.AnalyticsOverride
                                                         : ParseAnalyticsSourceFromId(item.id);
}

// The icon decides which part of the contents gives the name. An offer of tokens with neither
// animation nor trail is named after its price: currency key "gems" gives "PURCHASE_TOKEN_gems", a
// free one keeps the item's id. So does everything that finds no name here.
std::string PurchaseHandler::ParseItemId(const PurchasesItem& item) {
  const LootboxPurchase& contents = item.contents;
  std::string id;
  if (item.icon == KEY_PURCHASE_GEAR && contents.gear) id = contents.gear->id;
  if (item.icon == KEY_PURCHASE_BIKE_SKIN && contents.bikeSkin) id = contents.bikeSkin->id;
  if (item.icon == KEY_PURCHASE_STORE_TOKENS) {
    id = contents.victoryAnimation         ? contents.victoryAnimation->id
         : contents.trailEffect            ? contents.trailEffect->id
         : item.PriceType() == Price::Free ? item.id
                                           : "PURCHASE_TOKEN_" + item.priceData.currencyKey;
  }
  return id.empty() ? item.id : id;
}

// Offers that need no question go straight to payment. A tap while another purchase runs is
// dropped.
void PurchaseHandler::BuyItem(const PurchasesItem& shopItem, const std::string& priceString) {
  if (PurchasesService::PurchaseInProgress()) return;
  if (!shopItem.ShowPurchasePopup()) return cb_AcceptedPurchase(shopItem);
  auto* popup = PagesStack::Find<PurchaseBoxPopup>("POPUP_PURCHASE");
  if (!popup) return Log::Error("PurchaseHandler", "this scene can't ask for " + shopItem.id);
  // The lambda holds its own copy of the item, because OK may be tapped long after the caller's
  // reference has gone.
  popup->SetContent(shopItem, priceString, true, [this, shopItem] { cb_AcceptedPurchase(shopItem); });
  popup->Show();
}

// Asks again whether a purchase is running, as one may have begun while the popup was open.
void PurchaseHandler::cb_AcceptedPurchase(const PurchasesItem& item) {
  if (PurchasesService::PurchaseInProgress()) return;
  // Has to be set before either branch: OnFailure takes the item from here without checking that
  // there is one.
  PurchasesService::CurrentPurchaseItem.shopItem = item;
  SetFullScreenBusyIndicator(true);
  if (item.PriceType() == Price::RealMoney)
    PurchasesService::PurchaseStoreItem(item, GetAnalyticsSource(item));
  else
    PurchaseIngame(item);
}

// The game charges its own copy of the record at once; the server does the same, and has the last word.
void PurchaseHandler::PurchaseIngame(const PurchasesItem& item) {
  PlayerData* player = DataContext::Current().player;
  // Checked before anything is deducted, since the price shown in the popup may have been out of
  // reach already.
  if (!player || !item.CanAfford()) return OnFailure();
  const ItemSource source = GetAnalyticsSource(item);
  const std::string itemId = ParseItemId(item);
  const auto& [type, currencyKey, price, tier] = item.priceData;
  std::string currencyType = currencyKey;
  // A price of 500 is booked as -500. Zero is left out, so that no empty booking is made.
  if (item.PriceType() == Price::Currency && price != 0)
    player->AdjustCurrency(currencyKey, -price, source, itemId);
  if (item.PriceType() == Price::TechPoints && price != 0)
    player->AdjustTechPoints(currencyKey, -price, source, itemId);
  // The statistics want a word for the way of paying. A currency is called by its key; the other
  // kinds have no such key and get a fixed word. Real money doesn't come this way.
  if (item.PriceType() != Price::Currency)
    currencyType = item.PriceType() == Price::TechPoints ? "TechPoints"
                   : item.PriceType() == Price::Free     ? "Free"
                                                         : "Ad";
  PurchasesService::CurrentPurchaseItem.currencyType = currencyType;
  // What needs no claiming is handed over at once, before the service is told. The indicator goes
  // before the box opens. For the other items it stays on until task_FinishPurchase takes it away.
  if (!item.NeedClaiming()) {
    const LootboxReward contents = item.contents.GetAsLootboxReward();
    LootboxRewardsHandler::Hook_GivePurchaseContents(contents, source, itemId, currencyType);
    SetFullScreenBusyIndicator(false);
    UIObservables::Refresh();
    if (item.PurchaseOutputType() == Output::Lootbox)
      LootboxController::OpenPurchaseLootbox(contents, item.lootBoxVisual, source);
  }
  // Runs for both kinds of item, after the charge and any handover.
  PurchasesService::PurchaseVirtualCurrencyItem(item.id, itemId);
}

// Takes the item out and leaves nullopt, so the failed purchase is no longer the current one. The
// copy is still needed for the currency in the message.
void PurchaseHandler::OnFailure() {
  SetFullScreenBusyIndicator(false);
  const PurchasesItem item = *std::exchange(PurchasesService::CurrentPurchaseItem.shopItem, std::nullopt);
  MessageBoxPopup::TellNotEnough(item.priceData.currencyKey);
}

// The id may be that of the shop item or, for real money, the one kept in priceData.currencyKey.
// The first match wins; an empty answer means that task_FinishPurchase opens no box.
std::string PurchaseHandler::GetLootboxVisual(const std::string& id) {
  PurchasesData* shop = PurchasesService::PurchasesData();
  if (!shop) return "";
  for (const PurchasesItem* item : shop->FindAllItems())
    if (item->id == id || (item->PriceType() == Price::RealMoney && item->priceData.currencyKey == id))
      return item->lootBoxVisual;
  return "";
}

void PurchaseHandler::HandlePurchaseResponse(const std::string& /*id*/,
                                             const PurchaseResponse& purchaseContent, Action cb_Claim,
                                             Action cb_PurchaseComplete,
                                             const OngoingPurchaseItem& currentPurchase) {
  // An answer without rewards becomes an empty reward, and an unknown source counts as Shop, so
  // the routine needn't deal with either.
  Goods goods{
      .rewards = purchaseContent.rewards.value_or(LootboxReward()),
      .source = currentPurchase.source == ItemSource::Undefined ? ItemSource::Shop : currentPurchase.source,
      .sourceItemId = currentPurchase.sourceItemId,
      .currencyType = currentPurchase.currencyType};
  if (const std::optional<PurchasesItem>& item = currentPurchase.shopItem) {
    goods.price = item->priceData.priceUnitValue;
    // Only boxes that had to wait for the answer get a visual. One of type Output::Lootbox was
    // already opened by PurchaseIngame and would otherwise open twice.
    if (item->PurchaseOutputType() == Output::LootboxAfterBackendResponse)
      goods.lootboxVisual = item->lootBoxVisual;
    if (goods.lootboxVisual == "LOOTBOX_SPECIAL" && item->PurchaseType() != PurchasesItem::Type::DailyDeal)
      goods.lootboxTitle = LocalizationHelper::Find(item->label);
  }
  finishing_.Stop();
  finishing_ = task_FinishPurchase(std::move(goods), std::move(cb_Claim), std::move(cb_PurchaseComplete));
}

void PurchaseHandler::HandleUnfinishedPurchase(const UnfinishedPurchase& unfinishedPurchase, Action cb_Claim,
                                               Action cb_PurchaseComplete) {
  // No shop item comes with such a purchase, so the visual is looked up by id, while price, title
  // and currency keep their defaults.
  Goods goods{.rewards = unfinishedPurchase.reward,
              .lootboxVisual = GetLootboxVisual(unfinishedPurchase.purchaseItemId),
              .source = ItemSource::UnfinishedPurchase,
              .sourceItemId = "UnfinishedPurchase"};
  finishing_.Stop();
  finishing_ = task_FinishPurchase(std::move(goods), std::move(cb_Claim), std::move(cb_PurchaseComplete));
}

// `goods` is taken by value because the routine outlives its caller; `rewards` refers into that
// copy. Everything is handed over before the first screen, and each screen waits until the one
// before has closed.
Routine PurchaseHandler::task_FinishPurchase(Goods goods, Action cb_Claim, Action cb_PurchaseComplete) {
  SetFullScreenBusyIndicator(false);
  const LootboxReward& rewards = goods.rewards;
  LootboxRewardsHandler::Hook_GivePurchaseContents(rewards, goods.source, goods.sourceItemId, "");

  // Shared, not a plain local: a page may still hold `close` and call it after the routine was
  // stopped and its locals are gone. The flag is raised before each page opens; raised afterwards,
  // it would miss a page that closes at once, and the wait would never end.
  auto open = std::make_shared<bool>(false);  // what is being shown
  auto close = [open] { *open = false; };
  auto closed = [open] { return !*open; };
  if (!goods.lootboxVisual.empty()) {
    *open = true;
    LootboxController::OpenPurchaseLootbox(rewards, goods.lootboxVisual, goods.source, close,
                                           goods.lootboxTitle);
    co_await Until(closed);
  }
  for (const std::string& id : rewards.bikeSkins)
    if (const BikeSkinData* skin = BikeSkinData::Find(id))
      AnalyticsHit::SkinPurchased(*skin, "StoreTokens", goods.price, ItemSource::TokenStore);
  if (std::vector<Unlock> bikes = BikesAndPaint(rewards); !bikes.empty()) {
    // Reported first, as the list is moved into the view two lines on.
    ReportBikes(bikes, goods.source);
    *open = true;
    BikeUnlockView::Show(std::move(bikes), 0, close);
    co_await Until(closed);
  }
  if (HasClothing(rewards)) {
    AnalyticsHit::UnlockClothing(rewards, ItemSource::TokenStore, goods.currencyType);
    *open = true;
    UnlockPage::Open(UnlockPage::Layout::UnlockClothing, rewards, close);
    co_await Until(closed);
  }
  *open = true;
  // Called without asking whether there are cosmetics, so it must call `close` in that case too,
  // or the routine waits here for good.
  UnlockPage::ShowCosmetics(rewards, ItemSource::TokenStore, close);
  co_await Until(closed);
  // Claiming comes after the last screen. The nag merely opens its box, so cb_PurchaseComplete
  // follows without waiting for an answer.
  cb_Claim();
  if (!Flags::IsFlagEnabled(Flags::FTUEShopTutorialActive)) ShowLoginNag();
  cb_PurchaseComplete();
}

// The title names the offer if the product leads to a real-money item in the shop. Otherwise, or
// without shop data, the general title stays.
void PurchaseHandler::ShowPurchaseFailedPopup(const std::string& errorContent, const std::string& productId) {
  std::string title = LocalizationHelper::Find("API_ERROR_PURCHASE_FAILED");
  const std::string id = PurchasesService::GetShopItemIdByProductId(productId);
  if (PurchasesData* shop = PurchasesService::PurchasesData())
    for (const PurchasesItem* item : shop->FindRealMoneyItems())
      if (item->id == id)
        title = LocalizationHelper::Format("LABEL_AND_DETAIL",
                                           {title, SpecialOfferContents::Of(*item, false).Title(*item)});
  MessageBoxPopup::Tell(title, errorContent, "BUTTON_OK");
}

// Needs both popups in the scene, a player who isn't logged in, and no stored refusal.
void PurchaseHandler::ShowLoginNag() {
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  Page* login = PagesStack::Find("POPUP_ZAR");
  if (!box || !login || ZARService::LoggedIn() || engine::Preferences::Has(DO_NOT_SHOW_NAG_KEY)) return;
  static bool hasAsked = false;  // once is enough for an evening
  // Comes after the other conditions, so a call that can't show the box doesn't use up the one
  // chance. The flag lasts until the game is restarted.
  if (std::exchange(hasAsked, true)) return;
  // Finds the page anew instead of keeping `login`, which may be gone by the time of the tap.
  auto showLogin = [] {
    if (Page* page = PagesStack::Find("POPUP_ZAR")) page->Show();
    AnalyticsHit::StartLoginFlow(AnalyticsHit::LoginSource::Shop);
  };
  auto neverAgain = [] { engine::Preferences::SetInt(DO_NOT_SHOW_NAG_KEY, 1); };
  box->SetContent(LocalizationHelper::Find("LOGIN_NAG_TITLE"),
                  LocalizationHelper::Find("LOGIN_NAG_DESCRIPTION"),
                  LocalizationHelper::Find("ZAR_LOGIN_BUTTON_CAPTION"),
                  LocalizationHelper::Find("SHOP_CANCEL"), MessageBoxPopup::Buttons::OkCancel, showLogin, {},
                  neverAgain, LocalizationHelper::Find("LOGIN_NAG_DONT_SHOW_AGAIN"));
  box->Show();
}

void PurchaseHandler::CloseShopLootbox() {
  if (LootboxController::LootboxOpen) LootboxController::CloseLootboxPopup();
}

// Holds one scope at most and doesn't count: after two calls with true, a single false ends it.
void PurchaseHandler::SetFullScreenBusyIndicator(bool active) {
  if (active && !busy_) busy_.emplace();
  if (!active) busy_.reset();
}

void PurchaseHandler::OnPurchaseComplete() {
  UIObservables::Refresh();
  // Emptied before the callback runs, so that a purchase begun inside it isn't wiped afterwards.
  std::optional<PurchasesItem> item =
      std::exchange(PurchasesService::CurrentPurchaseItem.shopItem, std::nullopt);
  if (item && item->cb_PurchaseEnded) item->cb_PurchaseEnded();
}

// Ends the showing of rewards wherever it stands and frees the screen from the busy indicator.
void PurchaseHandler::Reset() {
  finishing_.Stop();
  busy_.reset();
}

}  // namespace game

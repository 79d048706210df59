/*
 * Asks the server for the shop's catalogue, keeps the last one that could be read, and tells
 * callers when it is time to ask again. QueryShop clears shopQueried_ and notes the player's tier;
 * the answer sets the flag again, and TakeCatalogue stores the data with the earliest end among
 * its offers. Outdated compares both notes with the present. A reroll replaces a single block in
 * the stored catalogue. Readers go through the static PurchasesData(), and what it points to lasts
 * only until the next catalogue is taken.
 */
#include "game/services/purchases_service.h"

#include <algorithm>

#include "engine/core/preferences.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/growth.h"
#include "game/foundation/flags.h"
#include "game/services/true_record.h"
#include "game/telemetry/analytics/analytics_cache.h"
#include "game/telemetry/analytics/analytics_service.h"

namespace game {

SERVICE(12, PurchasesService);

namespace {

constexpr long kRefused = 409;
constexpr const char* kNewOffersSeen = "NEW_OFFERS_SEEN";  // until the last of them ends

// Raises the flag at the first special offer that hasn't been shown, and never lowers it: a
// catalogue without such offers leaves it as it was.
void CheckIfNewOffersAvailable(game::PurchasesData& purchases) {
  if (!Flags::IsFlagEnabled(Flags::SpecialOffers)) return;
  for (const PurchasesItem* item : purchases.FindAllItems())
    if (item->PurchaseType() == PurchasesItem::Type::SpecialOffer &&
        !AnalyticsHelper::IsSpecialOfferShown(item->id))
      return Flags::SetLocalFlag(Flags::NewSpecialOfferAvailable, true);
}

// With the first bike, and with each better one, other offers come. 0: he has none yet.
int TierNow() {
  const PlayerData* player = DataContext::Current().player;
  return player && !player->bikes.empty() ? BestTier(*player) : 0;
}

// The latest end among the token store's items that are new or hold a bike skin, 0 without any.
// Ends of 500 and 900 give 900, and that number serves as the mark of the whole set.
int64_t NewOffersEnd() {
  int64_t end = 0;
  if (game::PurchasesData* shop = PurchasesService::PurchasesData())
    for (const PurchasesItem* item : shop->FindAllItems(SHOP_TAB_TOKEN_STORE))
      if (item->newOffer || item->contents.bikeSkin) end = std::max(end, item->expirationTime);
  return end;
}

}  // namespace

PurchasesService::PurchasesService(NetworkClient& client) : Service(client) {
  // The function is handed over and not its result, so a reader gets the catalogue of the moment
  // and not a pointer that the next answer makes stale.
  DataContext::Current().shop = PurchasesData;
}

PurchasesService::~PurchasesService() {
  // When another instance has taken over, the state belongs to that one and must stay.
  if (Instance() == this) InitState = State::Uninitialized;
}

bool PurchasesService::NewOffersSeen() {
  const int64_t end = NewOffersEnd();
  // If "900" was stored and the token store now ends at 1200, the offers count as unseen again.
  // Without new offers the end is 0 and the result false, even when "0" has been stored.
  return end > 0 && Preferences::GetString(kNewOffersSeen) == std::to_string(end);
}

void PurchasesService::LookAtNewOffers() {
  Preferences::SetString(kNewOffersSeen, std::to_string(NewOffersEnd()));
}

PurchasesItem* PurchasesService::FindItem(std::string_view id) {
  game::PurchasesData* shop = PurchasesData();
  return shop ? shop->FindItemById(id) : nullptr;
}

game::PurchasesData* PurchasesService::PurchasesData() {
  return Instance() && Instance()->purchasesData_ ? &*Instance()->purchasesData_ : nullptr;
}

Routine PurchasesService::Async_GetShopData(RunsOn) {
  if (!Instance()) co_return;
  QueryShop(GetSpecialOfferGroups());
  // The wait ends with an unreadable answer too, so the catalogue may still be the old one, or
  // null.
  co_await Until(ShopQueried);
  // After a reload, what was on its way to the server is gone.
  if (Initialized() && Instance()->store_) Instance()->store_->DeliverPending();
}

void PurchasesService::RefreshShopData() {
  shopDataNeedsToRefresh_ = true;
  if (Instance()) QueryShop(GetSpecialOfferGroups());
}

// Reads and clears in one step: the first caller takes the signal, and two refreshes before it
// count as one.
bool PurchasesService::ShopNeedsRefresh() { return std::exchange(shopDataNeedsToRefresh_, false); }

std::optional<SpecialOfferGroups> PurchasesService::GetSpecialOfferGroups() {
  // Without the variables the shop is still queried, just with no groups in the url.
  if (!AnalyticsService::AreVariablesReady()) return {};
  auto group = [](const char* variable) {
    std::string value = AnalyticsService::GetVariable<std::string>(variable);
    std::erase(value, '\n');
    return value;
  };
  return SpecialOfferGroups{.playerJourneyGroup = group("PLAYERJOURNEY_GROUP"),
                            .specialOfferGroup = group("RF_TARGET_GROUP"),
                            .targetableGroup = group("TARGETABLE_OFFER_GROUP")};
}

void PurchasesService::QueryShop(const std::optional<SpecialOfferGroups>& groups) {
  // Callers have checked Instance(). Cleared before the request goes out, or Async_GetShopData
  // would take the previous answer for this one.
  Instance()->shopQueried_ = false;
  Instance()->firstEnd_ = 0;  // whatever the answer is, it has been asked for
  // Noted when asking, not when answered: a better bike won in the meantime leaves TierNow() above
  // tier_, and Outdated then reports it.
  Instance()->tier_ = TierNow();
  Query query;
  if (groups)
    for (const auto& [name, value] : {std::pair("playerJourneyGroup", groups->playerJourneyGroup),
                                      std::pair("specialOfferGroup", groups->specialOfferGroup),
                                      std::pair("targetableGroup", groups->targetableGroup)})
      if (!value.empty()) query.emplace_back(name, value);
  std::string url = Url("/api/stores", query);
  Network().SendPost(url, "", [url](const std::string& text) {
    if (!Instance()) return;
    Instance()->shopQueried_ = true;  // also with the old catalogue
    game::PurchasesData data;
    // If this fails, the old catalogue stays while firstEnd_ is 0, so its ended offers don't make
    // Outdated true again and again.
    if (ReadAnswer(text, data, NetworkErrorCodes::StoreData, url)) Instance()->TakeCatalogue(std::move(data));
  });
}

bool PurchasesService::Outdated() {
  const PurchasesService* shop = Instance();
  const DataContext& data = DataContext::Current();
  // False while a query is under way, so that a caller who polls doesn't send another one on top.
  if (!shop || !shop->purchasesData_ || !shop->shopQueried_ || !data.player) return false;
  // With a first end of 500 it is true from 500 on. A tier noted as 2 makes it true at 3, but not
  // at 1.
  return (shop->firstEnd_ > 0 && data.Now() >= shop->firstEnd_) || TierNow() > shop->tier_;
}

// Finds the earliest end, starting from the 0 that QueryShop has set. Ends of 0, 900 and 500 give
// 500, as an item with 0 has no end and is passed over.
void PurchasesService::TakeCatalogue(game::PurchasesData data) {
  purchasesData_ = std::move(data);
  for (const PurchasesItem* item : purchasesData_->FindAllItems())
    if (item->expirationTime > 0 && (firstEnd_ == 0 || item->expirationTime < firstEnd_))
      firstEnd_ = item->expirationTime;
  CheckIfNewOffersAvailable(*purchasesData_);
}

void PurchasesService::Reroll(const std::string& blockId, std::function<void(const PurchasesBlock*)> callback,
                              bool keepRerollCount, bool increaseOffset) {
  if (!Instance()) return;
  // An empty callback is replaced once here, so the paths below can call it unchecked.
  if (!callback) callback = [](const PurchasesBlock*) {};
  Query query = {{"blockId", blockId}};
  if (keepRerollCount) query.emplace_back("keepRerollCount", QueryValue(true));
  if (increaseOffset) query.emplace_back("increaseOffset", QueryValue(true));
  auto take = [callback](const RerollResponse& answer) {
    Instance()->shopQueried_ = true;
    if (!answer.block) return callback(nullptr);
    const PurchasesBlock block = *answer.block;
    // The player's reroll state and the catalogue are both brought up to date before the callback,
    // which may read either.
    if (PlayerData* player = DataContext::Current().player)
      player->Hook_ShopRerollState(block.id, answer.rerollState);
    if (game::PurchasesData* data = PurchasesData()) data->ReplaceBlock(block);
    // Points to a local copy that ends with this call. Whoever needs the block later must copy it.
    callback(&block);
  };
  auto refused = [callback] {
    TrueRecord::Load();
    callback(nullptr);
  };
  Post<RerollResponse>(Url("/api/store/reroll", query), NetworkErrorCodes::ShopReroll, take, "",
                       {{kRefused, refused}});
}

}  // namespace game

/*
 * Changes the garage in the local record first and then posts the matching request, mostly without
 * waiting. All requests pass through PostTransaction(), which runs the follow-up only after a
 * readable answer and hands a refusal to the network error handling; nothing is rolled back here.
 * Upgrades differ in that their levels already stand in the record and are sent as a whole.
 * UpgradeMentor() leaves the record alone and waits for its request.
 */
#include "game/backend/player_data_service.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/goals/achievements.h"
#include "game/data/goals/season.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/telemetry/analytics_hit.h"

// The part of the player service that changes what stands in the garage.
namespace game {

namespace {

// The status by which the server turns a transaction down.
constexpr long kRefused = 409;

}  // namespace

Request PlayerDataService::PostTransaction(const std::string& url, std::string body, long errorCode,
                                           std::function<void()> onBooked) {
  // The handlers run after this method has returned, so they hold their own copies of the address
  // and the code.
  auto take = [url, errorCode, onBooked = std::move(onBooked)](const std::string& text) {
    BikeUpgradeResponse answer;
    if (!ReadAnswer(text, answer, errorCode, url)) return;
    if (onBooked) onBooked();
  };
  // The record shows something that the player doesn't have. Only a reload brings the truth.
  auto refused = [url, errorCode] { HandleNetworkException(errorCode, "the server refused it", url); };
  return Network().SendPost(url, std::move(body), take, {{kRefused, refused}});
}

// Returns null if nothing was sent. The bike must outlive the request, because the handler uses
// the pointer when the answer comes.
Request PlayerDataService::SendUnlockBike(const BikeData* bike, std::string currencyType, ItemSource source) {
  if (!bike || !PlayerData()) return nullptr;
  PlayerData()->LocalUnlockBike(*bike, true, currencyType);
  std::string url = Url("/api/bikes/unlock", {{"bikeId", bike->id}});
  Request request = PostTransaction(url, "", NetworkErrorCodes::BikeUnlock,
                                    [source, bike] { AnalyticsHit::BikeUnlock(*bike, source); });
  // Only the latest unlock is remembered: a second bike takes the place of the first, even if that
  // one is still on its way.
  Instance()->bikeUnlock_ = {bike->id, request};
  return request;
}

Request PlayerDataService::SendPurchaseBike(const BikeData* bike, std::string, ItemSource source) {
  if (!bike || !PlayerData()) return nullptr;
  PlayerData()->LocalPurchaseBike(*bike, true);
  std::string url = Url("/api/bikes/purchase", {{"bikeId", bike->id}});
  Request request = PostTransaction(url, "", NetworkErrorCodes::BikeUnlock,
                                    [source, bike] { AnalyticsHit::BikePurchased(*bike, source); });
  Instance()->bikePurchase_ = {bike->id, request};
  return request;
}

void PlayerDataService::SendClaimBikeFtue(const BikeData* bike) {
  // A bike that is already available is neither given nor claimed again.
  if (!bike || !PlayerData() || PlayerData()->IsBikeAvailable(bike)) return;
  PlayerData()->LocalGiveBike(bike->id);
  std::string url = Url("/api/bikes/claim", {{"bikeId", bike->id}, {"coupon", "FTUE"}});
  PostTransaction(url, "", NetworkErrorCodes::BikeUnlock, {});
}

void PlayerDataService::SendPurchaseSkin(const BikeSkinData* skin, BikeSkinData::PurchaseMode purchaseMode,
                                         ItemSource itemSource) {
  using Mode = BikeSkinData::PurchaseMode;
  // The skin's bike needs an entry in the record, since that is where the skin is unlocked and
  // selected.
  BikeTrack* track = skin && PlayerData() ? PlayerData()->bikes.Find(skin->bikeId) : nullptr;
  if (!track || purchaseMode == Mode::Undefined) return;
  std::string currency = BikeSkinData::GetCurrencyKey(purchaseMode);
  // A skin that has no price in this currency can't be bought with it; the record stays untouched.
  if (!skin->price.Contains(currency)) return;
  // One amount serves both uses: 300 is booked as -300 and reported as 300.
  int paid = skin->PriceToPay(currency);
  PlayerData()->AdjustCurrency(currency, -paid, ItemSource::Skin, skin->id);
  track->UnlockAndSelectSkin(skin);

  // Undefined was turned away above, so whatever isn't Currency goes out as StoreTokens. A further
  // mode would need its own text here.
  std::string mode = purchaseMode == Mode::Currency ? "Currency" : "StoreTokens";
  std::string url = Url("/api/bikes/skins/purchase", {{"skinId", skin->id}, {"purchaseMode", mode}});
  PostTransaction(url, "", NetworkErrorCodes::BikeUnlock, [mode, paid, itemSource, skin] {
    AnalyticsHit::SkinPurchased(*skin, mode, paid, itemSource);
  });
}

// Sends the bike's full progress, not the difference. Without progress in the record nothing is
// sent, and `onComplete` isn't called.
void PlayerDataService::PostUpgrades(const BikeData* bike, Query query, std::function<void()> onComplete) {
  const BikeUpgradeProgress* upgrades =
      bike && PlayerData() ? PlayerData()->bikeUpgrades.Find(bike->id) : nullptr;
  if (!upgrades) return;
  // Put in front, so a query with `skinId` becomes `bikeId`, `skinId`.
  query.insert(query.begin(), {"bikeId", bike->id});
  std::string url = Url("/api/bikes/upgrades", query);
  PostTransaction(url, ToJson(*upgrades), NetworkErrorCodes::BikeUpgrade, std::move(onComplete));
}

void PlayerDataService::SendUpgradeBike(const BikeData* bike, const BikeSkinData* newSkin,
                                        std::function<void()> onComplete) {
  Query query;
  if (newSkin && bike && PlayerData()) {
    // The access creates an empty entry if there is none. PostUpgrades() would otherwise find
    // nothing and drop the request, and the skin with it.
    PlayerData()->bikeUpgrades[bike->id];  // the tutorial's bike has none before its first upgrade
    query.emplace_back("skinId", newSkin->id);
  }
  PostUpgrades(bike, query, std::move(onComplete));
}

void PlayerDataService::SendUpgradeBike_FTUE(const BikeData* bike) {
  PostUpgrades(bike, {{"coupon", "FTUE"}}, {});
}

// `level` is the level to reach, not the number of steps.
Routine PlayerDataService::UpgradeMentor(RunsOn, std::string mentorId, int level) {
  std::string url = Url("/api/mentors/upgrade", {{"mentorId", mentorId}, {"toLevel", std::to_string(level)}});
  Request request = PostTransaction(url, "", NetworkErrorCodes::BikeUpgrade, {});
  co_await Succeeded(request);
}

}  // namespace game

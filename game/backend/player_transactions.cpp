#include "game/backend/player_data_service.h"
#include "game/backend/progress_tracking.h"
#include "game/data/achievements.h"
#include "game/data/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player_data.h"
#include "game/data/season.h"
#include "game/data/tech_tree.h"
#include "game/foundation/flags.h"
#include "game/telemetry/analytics_hit.h"

// The part of the player service that changes what stands in the garage.
namespace game {

using namespace engine;

namespace {

struct GarageResponse {
  FIELDS(GarageResponse, achievementState, seasonState)
  std::optional<AchievementTrack> achievementState;
  std::optional<SeasonTrack> seasonState;
};

void Merge(const GarageResponse& answer) {
  if (answer.seasonState && ProgressTracking::season) ProgressTracking::season(*answer.seasonState);
  bool achievements = answer.achievementState && Flags::IsFlagEnabled(Flags::Achievements);
  if (achievements && ProgressTracking::achievements)
    ProgressTracking::achievements(*answer.achievementState);
}

}  // namespace

void PlayerDataService::SendUnlockBike(const BikeData* bike, std::string currencyType, std::string source) {
  if (!bike || !PlayerData()) return;
  PlayerData()->LocalUnlockBike(*bike, true, currencyType);
  Instance()->pendingBikeUnlock_ = bike->id;
  std::string url = Url("/api/bikes/unlock", {{"bikeId", bike->id}});
  Network().SendPost(url, "", [url, source, bikeId = bike->id, tier = bike->tier](const std::string& text) {
    GarageResponse answer;
    if (!ReadAnswer(text, answer, NetworkErrorCodes::BikeUnlock, url)) return;
    Merge(answer);
    Instance()->pendingBikeUnlock_.clear();
    AnalyticsHit::BikeUnlock(bikeId, tier, source);
  });
}

void PlayerDataService::SendPurchaseBike(const BikeData* bike, std::string currencyType, std::string source) {
  if (!bike || !PlayerData()) return;
  PlayerData()->LocalPurchaseBike(*bike, true, currencyType);
  Instance()->pendingBikePurchase_ = bike->id;
  std::string url = Url("/api/bikes/purchase", {{"bikeId", bike->id}});
  Network().SendPost(url, "", [url, source, bikeId = bike->id, tier = bike->tier](const std::string& text) {
    GarageResponse answer;
    if (!ReadAnswer(text, answer, NetworkErrorCodes::BikeUnlock, url)) return;
    Merge(answer);
    Instance()->pendingBikePurchase_.clear();
    AnalyticsHit::BikePurchased(bikeId, tier, source);
  });
}

void PlayerDataService::SendClaimBikeFtue(const BikeData* bike) {
  if (!bike || !PlayerData() || PlayerData()->IsBikeAvailable(bike)) return;
  PlayerData()->bikes[bike->id];
  if (const TechTreeData* tree = bike->TechTree())
    if (const TechTreeNode* node = tree->FindNodeByUnlock(bike))
      AddOnce(PlayerData()->techTrees[tree->id].unlockedNodes, node->id);

  std::string url = Url("/api/bikes/claim", {{"bikeId", bike->id}, {"coupon", "FTUE"}});
  Network().SendPost(url, "", [url](const std::string& text) {
    GarageResponse answer;
    if (ReadAnswer(text, answer, NetworkErrorCodes::BikeUnlock, url)) Merge(answer);
  });
}

void PlayerDataService::SendPurchaseSkin(const BikeSkinData* skin, BikeSkinData::PurchaseMode purchaseMode,
                                         std::string itemSource) {
  using Mode = BikeSkinData::PurchaseMode;
  BikeTrack* track = skin && PlayerData() ? PlayerData()->bikes.Find(skin->bikeId) : nullptr;
  if (!track || purchaseMode == Mode::Undefined) return;
  std::string currency = BikeSkinData::GetCurrencyKey(purchaseMode);
  const int* price = skin->price.Find(currency);
  if (!price) return;
  bool discounted = purchaseMode == Mode::StoreTokens && skin->DiscountPercentage() > 0;
  int paid = discounted ? skin->DiscountedTokensPrice() : *price;
  PlayerData()->AdjustCurrency(currency, -paid, ItemSource::Skin, skin->id);
  track->UnlockAndSelectSkin(skin);

  std::string mode = purchaseMode == Mode::Currency ? "Currency" : "StoreTokens";
  std::string url = Url("/api/bikes/skins/purchase", {{"skinId", skin->id}, {"purchaseMode", mode}});
  Network().SendPost(url, "", [url, mode, paid, itemSource, skinId = skin->id](const std::string& text) {
    GarageResponse answer;
    if (!ReadAnswer(text, answer, NetworkErrorCodes::BikeUnlock, url)) return;
    Merge(answer);
    AnalyticsHit::SkinPurchased(skinId, mode, paid, itemSource);
  });
}

void PlayerDataService::PostUpgrades(const BikeData* bike, Query query, std::function<void()> onComplete) {
  const BikeUpgradeProgress* upgrades =
      bike && PlayerData() ? PlayerData()->bikeUpgrades.Find(bike->id) : nullptr;
  if (!upgrades) return;
  query.insert(query.begin(), {"bikeId", bike->id});
  std::string url = Url("/api/bikes/upgrades", query);
  Network().SendPost(url, ToJson(*upgrades),
                     [url, onComplete = std::move(onComplete)](const std::string& text) {
                       GarageResponse answer;
                       if (!ReadAnswer(text, answer, NetworkErrorCodes::BikeUpgrade, url)) return;
                       Merge(answer);
                       if (onComplete) onComplete();
                     });
}

void PlayerDataService::SendUpgradeBike(const BikeData* bike, const BikeSkinData* newSkin,
                                        std::function<void()> onComplete) {
  Query query;
  if (newSkin) query.emplace_back("skinId", newSkin->id);
  PostUpgrades(bike, query, std::move(onComplete));
}

void PlayerDataService::SendUpgradeBike_FTUE(const BikeData* bike) {
  PostUpgrades(bike, {{"coupon", "FTUE"}}, {});
}

Routine PlayerDataService::UpgradeMentor(Component& host, std::string mentorId, int level) {
  (void)host;
  std::string url = Url("/api/mentors/upgrade", {{"mentorId", mentorId}, {"toLevel", std::to_string(level)}});
  Request request = Network().SendPost(url);
  co_await Ended(request);
  GarageResponse answer;
  if (request->Succeeded() && ReadAnswer(request->answer, answer, NetworkErrorCodes::BikeUpgrade, url))
    Merge(answer);
}

}  // namespace game

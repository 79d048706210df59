#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/routine.h"
#include "game/backend/requests/service_base.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/item_source.h"
#include "game/data/player/region_data.h"

namespace game {

struct Alert;
struct PlayerIcon;
struct MentorData;
class PlayerData;

// Loads the player's record and tells the server of every change to it. A change is made in the record first,
// so that the screen shows it at once; the request that follows is not waited for. What fails shows the error
// popup, and the reload brings the server's record.
class PlayerDataService : public Service<PlayerDataService> {
 public:
  explicit PlayerDataService(NetworkClient& client);
  ~PlayerDataService() override;

  static game::PlayerData* PlayerData();  // null before the first load
  static bool Initialized() { return Instance() && Instance()->initialized_; }
  static const game::RegionData* RegionData();
  static void Reset();  // before the record is loaded again

  static engine::Routine Async_GetPlayerData(engine::Component& host);
  static engine::Routine Async_GetRegionData(engine::Component& host);
  static engine::Routine Async_SendSetLanguage(engine::Component& host, std::string languageCode);

  static void SendSetPlayerName(const std::string& name);
  static void SendSetPlayerProfile(const std::string& name, const PlayerIcon& icon);
  static void SendUpdateCharacterCustomization();
  static void SendSetFtueStep(int step, bool overrideStep = false);
  // Something happened that switches game flags; `onSuccess` runs once the server knows.
  static void SendGameFlagEvent(std::string_view gameEvent, bool ignoreTutorial = false,
                                std::function<void()> onSuccess = {});
  static void SendClearAlert(const Alert& alert);
  static void SendClearAlerts(const std::vector<Alert>& alerts);
  static void UpdateSocialProviderIds();  // when the brand account has a login that the server lacks
  static void UpdateMatchmakingGroup();   // when a remote variable names one
  static void SendSelectedTrick(const std::string& trick);
  static void SendSelectedVictoryAnimation();
  static void SendSelectedTrailEffect();

  // --- what the garage buys: player_transactions.cpp. A bike whose request is on its way has its id here,
  // until the server has booked or refused it, or can't be reached.
  // Only tests call it.
  static std::string PendingBikeUnlock() { return Instance() ? Instance()->bikeUnlock_.PendingId() : ""; }
  static std::string PendingBikePurchase() { return Instance() ? Instance()->bikePurchase_.PendingId() : ""; }
  static Request SendUnlockBike(const BikeData* bike, std::string currencyType, ItemSource source);
  static Request SendPurchaseBike(const BikeData* bike, std::string currencyType, ItemSource source);
  static void SendClaimBikeFtue(const BikeData* bike);  // the first one, a present
  static void SendPurchaseSkin(const BikeSkinData* skin, BikeSkinData::PurchaseMode purchaseMode,
                               ItemSource itemSource);
  // All levels that the bike has reached, once its screen closes.
  static void SendUpgradeBike(const BikeData* bike, const BikeSkinData* newSkin = nullptr,
                              std::function<void()> onComplete = {});
  static void SendUpgradeBike_FTUE(const BikeData* bike);
  static engine::Routine UpgradeMentor(engine::Component& host, std::string mentorId, int level);

  // --- grants for developers; the server refuses them unless it is told otherwise
  static engine::Routine Async_GetDebugFunds(engine::Component& host, std::function<void()> onDone);
  static engine::Routine Async_GetDebugTechPoints(engine::Component& host, std::function<void()> onDone);
  static engine::Routine Async_GetDebugReputationPoints(engine::Component& host, int amount,
                                                        std::function<void()> onDone);
  static engine::Routine Async_GetDebugMentors(engine::Component& host, std::function<void()> onDone);
  static engine::Routine Async_SendResetFtueProgress(engine::Component& host);
  static engine::Routine Async_SendResetAll(engine::Component& host);

 private:
  void SetRecord(std::unique_ptr<game::PlayerData> record);
  static engine::Routine task_SendDebugPostRequest(engine::Component& host, std::string url,
                                                   bool refreshPlayerData, std::function<void()> onDone);
  static Request PostTransaction(const std::string& url, std::string body, long errorCode,
                                 std::function<void()> onBooked);
  static void PostUpgrades(const BikeData* bike, Query query, std::function<void()> onComplete);

  std::unique_ptr<game::PlayerData> playerData_;
  std::unique_ptr<game::RegionData> regionData_;
  bool initialized_ = false;
  struct Transaction {
    std::string bikeId;
    Request request;
    std::string PendingId() const { return request && !request->Ended() ? bikeId : ""; }
  };
  Transaction bikeUnlock_, bikePurchase_;
};

}  // namespace game

#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/routine.h"
#include "game/telemetry/analytics/parameter_sets.h"

namespace game {

struct CharacterCustomizationData;
struct StoreProduct;

// The one way to the clients of the statistics, and back from them for the remote variables. Events wait in a
// queue from the first moment on, and leave it one at a time when the boot has started the clients that the
// player allows. What is reported stands in AnalyticsHit.
class AnalyticsService : public engine::Component {
 public:
  FIELDS(AnalyticsService)
  using BufferedEvent = AnalyticsEvent;
  using Table = engine::OrderedMap<std::string, std::string>;

  static constexpr float EVENT_SENDING_TIMEOUT = 0.2f;  // real seconds from one event to the next
  static constexpr float START_TIME_OUT = 60;           // real seconds for a client to start
  static constexpr size_t kLongestQueue = 1000;         // then the oldest event goes

  AnalyticsService();
  ~AnalyticsService() override;

  // The boot calls these, in this order, and again after each reload.
  static void SetIdentifiers();
  static void InitSDKs();
  static engine::Routine Async_StartAnalyticsTracking(engine::Component& host);
  static engine::Routine Async_StartSendingBufferedEvents(engine::Component& host);  // ends with its host

  static void BufferAnalyticsEvent(std::string eventName, std::optional<double> value = {},
                                   std::string strValue = "", SharedParameters data = nullptr);
  // Past the queue. The callback runs when the clients have it, and not at all when statistics are off.
  static void SendAnalyticsEventInstant(const AnalyticsEvent& event, const std::function<void()>& callback);
  static inline engine::Event<const AnalyticsEvent&> OnEventBuffered;  // for tests and developers
  static void TrackAppStart() { BufferAnalyticsEvent("AppStart"); }
  static void TrakkenScreenView(std::string_view screenName);
  static void SKAdNetworkAnalytics();

  // What the engagement client knows about the player. They wait for its start.
  static void UpdateAttributes(AnalyticsParameters attributes);
  static void UpdatePlayerReputationsAttributes();

  // Remote variables: remote_variables.cpp. T is int, std::string or Table. They have their defaults until
  // the server has answered; an unknown name or the wrong T throws.
  template <class T>
  static T GetVariable(std::string_view id);
  static bool AreVariablesReady();
  static void ForceContentUpdate();
  static void VariablesChanged();
  static inline engine::Event<> OnVariablesChanged;

  // Purchases for real money, once the server has accepted them: purchase_report.cpp.
  static void PurchaseSuccessAnalytics(std::string_view shopItemId, const StoreProduct& product,
                                       bool isSubscription);
  static void SavePurchase(std::string_view itemId);

  // How often the sponsor was seen; counted, and reported in one go: brand_impressions.cpp.
  static void AddBrandImpressions(int amount) { cachedBrandImpressions_ += amount; }
  static void SendCachedBrandImpressions();
  static void CheckBikeBrandImpression(std::string_view bikeId);
  static void CheckClothingBrandImpressions(std::string_view clothingId);
  static void CheckClothingBrandImpressions(const std::vector<std::string>& opponentClothing);
  static void CheckClothingBrandImpressions(const CharacterCustomizationData& customizationData);
  static void CheckCharacterBrandImpression(std::string_view characterKey);

  // parameter_sets.cpp
  static void RefreshBikeAndSkinsCache();
  static PlayerAnalyticsData GetPlayerAnalyticsData();
  static GameSessionAnalyticsData GetGameSessionAnalyticsData();
  static std::string GetGameModeString();
  static PerformanceData GetScenePerformanceAnalyticsData(std::string_view scene);
  static void PlayerBalanceStats(AnalyticsParameters& balance);
  static void AddGameplayStatsToParams(AnalyticsParameters& parameters, std::string_view bikeId);

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  struct Clients;
  struct Owned {
    int bikes, skins, victoryAnimations;
  };

  engine::Routine task_StartTracking();
  engine::Routine task_AwaitClient(bool (*running)(), std::function<void()> started);
  static engine::Routine task_SendBufferedEvents(engine::Component& host);
  void OnEngagementStarted();
  void SendGeneralAttributes();
  void Event_Impl(const AnalyticsEvent& event, const std::function<void()>& callback);
  engine::Routine task_VariablesChanged();

  static inline Ref<AnalyticsService> instance_;
  static inline std::deque<BufferedEvent> bufferedEvents_;
  static inline AnalyticsParameters bufferedAttributes_;
  static inline int cachedBrandImpressions_ = 0;
  static inline Owned owned_{};  // as of the last refresh

  std::unique_ptr<Clients> clients_;
  engine::Routine start_, sendLoop_, variablesRun_;
  bool leanplumStarted_ = false, trackingStarted_ = false;
  bool analyticsDisabled_ = false;  // a client didn't start: nobody gets anything until the game ends
};

}  // namespace game

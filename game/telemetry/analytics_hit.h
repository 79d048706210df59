/*
 * Offers the rest of the game one static function for each thing it can report, grouped into
 * races, shop and videos, progress, accounts and teams, and the app itself. Callers hand over
 * plain values, enums or references to records, and need no object of the class. The nested enums
 * give those calls a fixed set of words for where something happened and how it ended.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/core/ordered_map.h"

namespace platform {
// Used only through a pointer, in FeatureUnlocked, so the declaration is enough here.
struct AnalyticsParameters;
}

namespace game {

// A scoped enum declared without a type has int beneath it, which lets functions take it by value
// before its enumerators are known. A definition with another underlying type would clash with
// this line.
enum class GameMode;
enum class ItemSource;
enum class LoadingSource;
enum class LoginMethod;
enum class UpgradeType;
// The records from here on are taken by reference or pointer, so they may stay incomplete. Taking
// one by value would force its definition on the files that call or define the function.
struct BikeData;
struct BikeSkinData;
struct BoardProgress;
struct ChallengeData;
struct CustomEventData;
struct CustomEventSelectionParams;
struct LootboxReward;
struct LootboxVisualDefinition;
struct NotificationIntentData;
struct RegionData;
struct RewardTrackItemBase;
struct TeamsTrack;

// The catalogue of all that the game reports: one function each, so that names and parameters stand in one
// place (the hits/ folder). Nearly everybody includes this, so it only names the records that it takes.
class AnalyticsHit {
 public:
  using ItemSource = game::ItemSource;
  using LoadingSource = game::LoadingSource;
  // All of these are reported by name.
  enum class LoginProvider { Facebook, Logout, Guest, Kelvora, Apple, Undefined };
  // Because names are reported, renaming an enumerator changes what arrives in the statistics,
  // while changing the order doesn't. The notification functions below take this enum too, not
  // only those for logins.
  enum class LoginSource {
    Undefined,
    FTUE,
    PauseMenu,
    SettingsMenu,
    IAP,
    Debug,
    RequestNewTokens,
    Shop,
    Event,
    SwitchAccount
  };
  // Shared by the four VideoAd functions, each of which also takes a text of its own beside it.
  enum class AdPlacement {
    Undefined,
    RaceMainIntroFuel,
    RaceMainButtonFuel,
    RaceMainButtonFuelChallenge,
    RaceResultsContinueFuel,
    TopBarTooltipFuel,
    Debug,
    MainMenuRaceButton,
    ChallengeRetryMap,
    DailySponsorBox,
    RaceRewardAd
  };
  // How another try at a daily challenge was paid for. Each value has a short function below that
  // passes it on to DailyChallengeRetry.
  enum class PriceType { Currency, Ad, ProPass };
  enum class SponsorBoxState { NotAvailable, Available, VideoAd };
  // CodeEntryFailed takes one of these, whereas a success is reported through CodeEntrySuccess,
  // which takes none.
  enum class CodeRedemptionResult { Undefined, Success, IncorrectCode, AlreadyClaimed, Failed };

  static ItemSource GetItemSourceByGameMode(GameMode mode);  // nothing calls it
  // "RaceStart__PVE_STORY"
  static std::string ParseName(std::initializer_list<std::string_view> names);

  // Races.
  static void RaceStart();
  // Call this and RaceRestart while the race is still current: the mode in the second event's name
  // is read from it, and afterwards it would be empty.
  static void RaceAbort();
  static void RaceRestart();
  // Takes all it reports from the caller and doesn't look at the current race. The time becomes
  // the event's number, in milliseconds, and the position a parameter.
  static void RaceFinish(int raceTimeMillis, int racePosition, std::string_view scene,
                         std::string_view bikeId);
  static void PerformanceAnalytics(std::string_view scene);
  // The flag becomes the event's number, 1 or 0. The level is taken from the current race, not
  // from the caller.
  static void PlayerCrashed(bool scram);
  // The sign of the value chooses the event: -12 is reported as "BikeRatingUsed" with 12.
  static void BikeRatingModified(int value, ItemSource source);
  static void DailyChallengeEnterTier(const ChallengeData& data, int selectedTier);
  static void DailyChallengeRetry(const ChallengeData& data, PriceType priceType);
  static void DailyChallengeRetryCurrency(const ChallengeData& data) {
    DailyChallengeRetry(data, PriceType::Currency);
  }
  static void DailyChallengeRetryAdReward(const ChallengeData& data) {
    DailyChallengeRetry(data, PriceType::Ad);
  }
  // Nothing calls it.
  static void DailyChallengeRetryProPass(const ChallengeData& data) {
    DailyChallengeRetry(data, PriceType::ProPass);
  }

  // Shop, balances and videos.
  static void PurchaseIAPStart(std::string_view id);
  static void PurchaseIAPFailed(std::string_view productId, std::string_view errorContent);
  // The value is the price in the currency given beside it, so values of different purchases can't
  // be added up without looking at the code.
  static void PurchaseIAPCompleted(std::string_view id, double value, std::string_view currencyCode);
  // Comes in addition to PurchaseIAPCompleted, not in its place: PurchaseSuccessAnalytics sends
  // both for a first purchase.
  static void PurchaseIAPCompletedFirst(std::string_view id, double value, std::string_view currencyCode);
  static void SpecialOfferShown(std::string_view id, std::string_view offerId);
  static void SponsorBoxOpen(SponsorBoxState state);
  static void CodeEntrySuccess();
  static void CodeEntryFailed(CodeRedemptionResult result);
  static void RerollTimerRanOut();
  static void RerollBought();
  static void RerollAllItemsBought();
  static void RerollSuccess();
  static void LootboxOpen(ItemSource source, const LootboxVisualDefinition& visual,
                          std::string_view analyticsRewards);
  // Does nothing until there is a player's record to read the balances from.
  static void ReportBalance();
  // "CurrencyGainedSOFT_CURRENCY", "CurrencyUsedFUEL"
  static void InventoryModified(std::string_view key, int value, ItemSource source,
                                std::string_view itemId = "", std::string_view currencyType = "");
  static void VideoAdStarted(AdPlacement placement, std::string_view placementName);
  static void VideoAdNotAvailable(AdPlacement placement, std::string_view placementName);
  static void VideoAdFinished(AdPlacement placement, std::string_view rewardName, int rewardAmount,
                              std::string_view rewardPlacement);
  static void VideoAdFailure(AdPlacement placement, std::string_view placementName, int errorCode,
                             std::string_view errorMessage);

  // What the player reaches and wins.
  static void FTUEProgress(int step);
  static void StoryProgress(bool success, std::string_view mission, bool isStoryline);
  static void AchievementClaim(std::string_view id, int level);
  static void MentorLevelUp(std::string_view mentorId, int level);
  static void MentorSocialMediaLink(std::string_view mentorId, std::string_view mediaId);
  // The extra parameters come by pointer so that they can be left out, as they are by default.
  static void FeatureUnlocked(std::string_view featureName, ItemSource source,
                              const platform::AnalyticsParameters* extraParam = nullptr);
  static void RewardTrackItemUnlocked(const RewardTrackItemBase& item, ItemSource source,
                                      const LootboxReward& reward);
  static void BikeUpgrade(const BikeData& bike, UpgradeType type, int targetLevel, int currencyValue);
  // A bike of tier 2 is reported twice, once in general and once as "UnlockBikeTier_2".
  static void BikeUnlock(const BikeData& bike, ItemSource source);
  static void BikePurchased(const BikeData& bike, ItemSource source);
  static void SkinPurchased(const BikeSkinData& skin, std::string_view purchaseMode, int price,
                            ItemSource source);
  static void UnlockClothing(const LootboxReward& reward, ItemSource source,
                             std::string_view currencyType = "");
  static void UnlockTrailEffect(const LootboxReward& reward, ItemSource source);
  static void UnlockVictoryAnimation(const LootboxReward& reward, ItemSource source);
  static void UniqueEvent(std::string_view eventId);  // once on a device

  // Accounts, teams and players' own events.
  static void StartLoginFlow(LoginSource source);
  // Start, success, failure and end each take the provider and the source anew, so the code that
  // runs a login has to carry both along to its end.
  static void LoginStart(LoginProvider provider, LoginSource source);
  static void LoginSuccess(LoginProvider provider, LoginSource source);
  static void LoginFail(LoginProvider provider, LoginSource source, std::string_view reason);
  static void LoginEnd(LoginProvider provider, LoginSource source, int result, std::string_view reason);
  // Takes LoginMethod, not the LoginProvider of the other login functions. Scoped enums don't
  // convert into one another, so the two can't be mixed up by accident.
  static void LoginLogout(LoginMethod logoutProvider, LoginSource source);
  static void LogoutFromSwitchPopup();
  static void SentEmailFromKvSwitch();
  static void LoginCancel(LoginSource source);
  static void LoginSkip(LoginSource source);
  static void LoginRefreshSuccess();
  static void LoginRefreshFailed();
  static void LoginDuplicateRefreshTokenRetrieved();
  static void ZarTokenNotValid(std::string_view message);
  static void UserDataRequested();
  static void UserDataDeleted();
  static void JoinTeam(int64_t teamId, const TeamsTrack& track);
  static void LeaveTeam(int teamId, const TeamsTrack& track);
  static void TeamClaimBoard(const BoardProgress* board);
  static void ChatOpened(const RegionData& playerRegion, int teamID);
  static void ChatError(std::string_view errorMsg);
  static void EnterCustomEventsInMap();
  static void JoinCustomEvent(int prize, double duration);
  static void CreateCustomEvent(const CustomEventSelectionParams& selections);
  static void ShareCustomEvent(const CustomEventData& customEvent, bool chat);

  // The app and its device. Addresses are reported without their query, which may name players.
  static void DeviceAnalytics();
  static void CurrentPlatform();
  static void SettingChanged(std::string_view settingName, bool settingValue);
  static void NotificationsEnabled(LoginSource source);
  static void NotificationsDisabledSoft(LoginSource source);
  static void NotificationsDisabledHard(LoginSource source);
  static void NotificationClicked(const NotificationIntentData& data, bool comingFromBackground);
  static void ConsentSet(const engine::OrderedMap<std::string, bool>& choices);
  // SKAdNetworkHelper notes a milestone as sent only in this callback. If it were never called,
  // the same hit would go out again at every later check that reaches its threshold.
  static void SKAdHit(std::string_view skadId, std::function<void()> callback);
  static void DeeplinkRedirect(std::string_view route, std::string_view focus, std::string_view parameter);
  // The seconds become the event's number and the reason a parameter.
  static void BackgroundReload(int seconds, std::string_view reason);
  static void ReportLoadingTime(double seconds, LoadingSource source);
  // Pass the bare page id: during a race the mode is put in front of it here, and a caller that
  // added it too would double it.
  static void EnterMenu(std::string_view pageId);
  // The amount is the event's number. RaceStart already reports 1 for each race, so its callers
  // needn't.
  static void BrandImpression(int amount);
  static void KelvoraCanImpression();
  // Differs from Exception in the event's name and in the key of the message, "error_message" here
  // and "exception" there; code and address are treated alike.
  static void NetworkError(long errorCode, std::string_view errorMsg, std::string_view url);
  static void Exception(std::string_view exception, long errorCode, std::string_view url);
  // The error count is the event's number, not a parameter.
  static void NetworkRequestRetry(std::string_view url, int errorCount);
};

}  // namespace game

// The catalogue's events for what the player reaches and wins.
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/telemetry/analytics/analytics_cache.h"
#include "game/telemetry/hits/hit.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {

// FTUEProgress in this file needs these names for the info text of its event.
ENUM_NAMES(FTUEProgress::Step, Undefined, NotStarted, Tos, IdfaV2, InitialLogin, FirstRide, SelectBike, Idfa,
           Notifications, Race1, Race1Lost, Race1Won, Race2, Race2Won, Race2Lost, BikeUpgrade1, BikeUpgrade2,
           Race3, Race3Lost, Race3Won, PvpIntroStart, PvpRacing, PvpIntroEnd, RepTrackIntro,
           RepTrackHelmetIntro, RepTrackPostCollect, RepTrackIntroFinal, PersonalSeasonIntroPreStep,
           PersonalSeasonIntro, TeamsIntro, TeamsIntroForced, TeamsPageVisited, TeamsNotJoined, TeamsJoined,
           TeamsFinal, Store, ScrubsFtue, TricksFtue, Cornering, Scrub, Trick, Done, Skipped)

namespace {

// Each id gets a fresh Hit. With a single one, setting "itemId" for the second id would also
// change the first event, as both would share one map. An empty list sends nothing.
void SendUnlocks(const char* name, const std::vector<std::string>& ids, ItemSource source) {
  for (const std::string& id : ids)
    Hit::OfPlayer().With("source", source).With("itemId", id).Send(name, 0, id);
}

}  // namespace

// The step's number goes into the event name and its name into the info text, so step 3 is sent as
// "FTUEProgress__3". No player parameters are attached.
void AnalyticsHit::FTUEProgress(int step) {
  // The game:: prefix is needed because inside this class FTUEProgress means the method, not the
  // type that holds Step.
  Hit().Send(ParseName({"FTUEProgress", std::to_string(step)}), 0,
             Hit::NameOf(static_cast<game::FTUEProgress::Step>(step)));
}

// The outcome and the mission are both part of the event name: a won storyline mission "m1"
// becomes "StorylineProgressComplete__m1", a lost one outside the storyline
// "StoryProgressFail__m1".
void AnalyticsHit::StoryProgress(bool success, std::string_view mission, bool isStoryline) {
  std::string kind = isStoryline ? "StorylineProgress" : "StoryProgress";
  std::string name = ParseName({kind + (success ? "Complete" : "Fail"), mission});
  // The blacklist holds whole event names, so it can block the failure of a mission and let its
  // completion through. AssetsReady has to be asked first, as it guards the access to the tables.
  // Until the assets are ready nothing is blocked and the event is sent.
  bool blacklisted =
      Upstairs<BackendCalls>().AssetsReady() &&
      Contains(DataContext::Current().tables->analyticsBlacklist->blacklistedStoryEvents, name);
  if (!blacklisted) Hit::OfPlayer().Send(name);
}

void AnalyticsHit::AchievementClaim(std::string_view id, int level) {
  Hit::OfPlayer().With("achievementId", id).With("level", level).Send("AchievementClaim", level, id);
}

void AnalyticsHit::MentorLevelUp(std::string_view mentorId, int level) {
  Hit::OfPlayer().With("mentor_id", mentorId).With("level", level).Send("MentorLevelUp", level, mentorId);
}

// Starts from an empty Hit, so only the mentor and the medium are reported, without the player's
// parameters.
void AnalyticsHit::MentorSocialMediaLink(std::string_view mentorId, std::string_view mediaId) {
  Hit().With("mentor_id", mentorId).With("media", mediaId).Send("MentorLinkOpen", 0, mentorId);
}

void AnalyticsHit::FeatureUnlocked(std::string_view featureName, ItemSource source,
                                   const AnalyticsParameters* extraParam) {
  // The extra parameters may be null. They are added after the source, so an extra entry named
  // "source" replaces it.
  Hit hit = Hit::OfPlayer().With("source", source);
  if (extraParam)
    for (const auto& [key, value] : *extraParam) hit.With(key, value);
  hit.Send("Unlock_Feature_" + std::string(featureName), 0, featureName);
}

// Translates the goal of a track item into the matching unlock event. Goals that open a feature
// are reported under a fixed feature name, while clothing and trail effects are reported item by
// item from the reward.
void AnalyticsHit::RewardTrackItemUnlocked(const RewardTrackItemBase& item, ItemSource source,
                                           const LootboxReward& reward) {
  switch (item.Goal()) {
    using enum RewardTrackItemBase::GoalType;
    case UnlockMentors:
      return FeatureUnlocked("MENTOR", source);
    case UnlockTrick:
      return FeatureUnlocked("TRICKS", source);
    case UnlockScrub:
      return FeatureUnlocked("SCRUBS", source);
    case UnlockDaily:
      return FeatureUnlocked("DAILY_CHALLENGES", source);
    case UnlockClothing:
    case UnlockClothingCustomVisuals:
      // The class name in front is required: using enum brings in enumerators called
      // UnlockClothing and UnlockTrailEffect, which hide the methods of the same name inside this
      // switch.
      return AnalyticsHit::UnlockClothing(reward, source);
    case UnlockTrailEffect:
      return AnalyticsHit::UnlockTrailEffect(reward, source);
    // Other goals are not reported here.
    default:
      return;
  }
}

// The target level is stored twice, under "level" and under a key made from the upgrade type, so
// that each type also has a parameter of its own. The event's value is the currency amount, not
// the level.
void AnalyticsHit::BikeUpgrade(const BikeData& bike, UpgradeType type, int targetLevel, int currencyValue) {
  Hit::OfPlayer()
      .With("bike_id", bike.id)
      .With("upgrade_type", type)
      .With("level", targetLevel)
      .With("upgrade_" + Hit::NameOf(type), targetLevel)
      .Send("BikeUpgraded", currencyValue, bike.id);
}

void AnalyticsHit::BikeUnlock(const BikeData& bike, ItemSource source) {
  Hit::OfPlayer().With("source", source).Send("BikeUnlocked", 0, bike.id);
  // A second tier 2 bike still sends "BikeUnlocked", but UniqueEvent holds back the tier event
  // once it is marked as sent.
  if (bike.tier == 2) UniqueEvent("UnlockBikeTier_2");
}

void AnalyticsHit::BikePurchased(const BikeData& bike, ItemSource source) {
  // Keep this ahead of OfPlayer: the player's parameters are collected at that call, and any that
  // depend on the cache would otherwise be stale.
  AnalyticsService::RefreshBikeAndSkinsCache();
  Hit::OfPlayer()
      .With("source", source)
      .With("bikeId", bike.id)
      .With("biketier", bike.tier)
      .Send("BikePurchased", 0, bike.id);
}

// As with bikes, the cache is refreshed before the parameters are collected. The purchase mode is
// reported under two keys, "Currency" and "currency_type", and the price is the event's value.
void AnalyticsHit::SkinPurchased(const BikeSkinData& skin, std::string_view purchaseMode, int price,
                                 ItemSource source) {
  AnalyticsService::RefreshBikeAndSkinsCache();
  Hit::OfPlayer()
      .With("itemId", skin.id)
      .With("Currency", purchaseMode)
      .With("currency_type", purchaseMode)
      .With("source", source)
      .Send("SkinPurchased", price, skin.id);
}

// Sends one event for each clothing item found under the reward's unlock groups, each with its own
// Hit. Duplicates aren't filtered, so an item found under two of the groups is reported twice.
void AnalyticsHit::UnlockClothing(const LootboxReward& reward, ItemSource source,
                                  std::string_view currencyType) {
  // Without a currency this stays at its default value, and "currency_type" is still written, so
  // the key is present in each of these events.
  AnalyticsValue paidWith;
  if (!currencyType.empty()) paidWith = std::string(currencyType);
  for (const std::string& group : reward.unlocks)
    for (const ClothingData* item : DataContext::Current().tables->clothing->FindWithUnlockGroup(group))
      Hit::OfPlayer()
          .With("source", source)
          .With("currency_type", paidWith)
          .With("itemId", item->id)
          .Send("Clothing", 0, item->id);
}

void AnalyticsHit::UnlockTrailEffect(const LootboxReward& reward, ItemSource source) {
  SendUnlocks("Unlock_TrailEffect", reward.trailEffects, source);
}

void AnalyticsHit::UnlockVictoryAnimation(const LootboxReward& reward, ItemSource source) {
  SendUnlocks("Unlock_VictoryAnimation", reward.victoryAnimations, source);
}

// The id serves both as the event's name and as the key of the sent mark. The mark is set only
// after the event was handed over, and a call that finds it set does nothing.
void AnalyticsHit::UniqueEvent(std::string_view eventId) {
  if (AnalyticsHelper::IsUniqueEventSent(eventId)) return;
  Hit::OfPlayer().Send(std::string(eventId));
  AnalyticsHelper::UniqueEventSent(eventId);
}

}  // namespace game

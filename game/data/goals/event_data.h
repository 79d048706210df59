#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/data/player/player_event_data.h"
#include "game/data/rewards/reward_track.h"

namespace game {

// The bike that an event phase makes everybody ride.
struct FixedBikeSetup {
  FIELDS(FixedBikeSetup, phaseId, id, skinId, ownershipRequired, upgrades)
  std::string phaseId, id, skinId;
  bool ownershipRequired = false;
  std::optional<BikeUpgradeProgress> upgrades;  // none: the player's own levels

  const std::string& BikeId() const { return id; }
  bool CanPurchaseUpgrades() const { return !upgrades; }
};

struct EventPhase {
  FIELDS(EventPhase, id, startTime, endTime, cooldownTime, track, fixedBike, opponentCount, flagOverrides,
         phaseIndexOverride, bikeTier)
  std::string id;
  int64_t startTime = 0, endTime = 0;  // Unix seconds
  int cooldownTime = 0;                // minutes; seconds in the event that stands in for a hosted one
  std::string track;                   // level id; empty: the random rotation
  std::optional<FixedBikeSetup> fixedBike;
  int opponentCount = -1;                  // -1 means 3
  std::vector<std::string> flagOverrides;  // "Scrubs", "!Tricks"
  std::string phaseIndexOverride;
  int bikeTier = 0;  // 0 or less: any

  bool HasStarted() const;
  bool HasEnded() const;
  bool CooldDownOver() const;
  std::string ToString() const;
};

struct EventRegionData {
  FIELDS(EventRegionData, name, description, eligible, confirmationText)
  std::string name, description;
  bool eligible = false;
  std::string confirmationText;
};

// The rules of an event.
struct Parameters {
  FIELDS(Parameters, weeklyTickets, fragmentsPerTicket, redeemRewardPoints, pvpFragments, eventRewardPoints,
         redeemableTrackRewards, useFixedGhostPercentiles, ticketPrice, freeEntry, starsAsRewardPoints,
         starBasedLeaderboard, hideLeaderboard, vouchersForRaceFinish, disablePrizeTrack, rewardsPerPosition,
         showTimer, regions)
  int weeklyTickets = 0, fragmentsPerTicket = 0, redeemRewardPoints = 0;
  std::vector<int> pvpFragments, eventRewardPoints, redeemableTrackRewards;
  bool useFixedGhostPercentiles = false;
  PriceMap ticketPrice;
  bool freeEntry = false, starsAsRewardPoints = false, starBasedLeaderboard = false, hideLeaderboard = false;
  int vouchersForRaceFinish = 0;
  bool disablePrizeTrack = false, rewardsPerPosition = false, showTimer = false;
  std::vector<EventRegionData> regions;

  bool HasSelectableRegions() const { return !regions.empty(); }
  bool CanBuyTicketWith(std::string_view currencyType) const;
  int GetTicketPrice(std::string_view currencyType) const;  // -1: not sold for that
};

struct ZarLegalData {
  FIELDS(ZarLegalData, formAlias, source, lucidId)
  std::string formAlias, source, lucidId;
};

struct ZarPolicy {
  FIELDS(ZarPolicy, id, custom, title, type, url)
  std::string id;
  bool custom = false;
  std::string title, type, url;
};

// One rule of the consent form that is shown on joining.
struct ZarPolicyResponse {
  FIELDS(ZarPolicyResponse, checkBox, prechecked, mandatory, policyTypes, policies, text)
  bool checkBox = false, prechecked = false;
  bool mandatory = false;  // counts only with a check box
  std::vector<std::string> policyTypes;
  std::vector<ZarPolicy> policies;  // the first one's title is the heading
  std::string text;
};

// The consent that goes with a registration.
struct ZarConsentData {
  FIELDS(ZarConsentData, language, country, formAlias, lucidId, source, participationUrl, policyTypes)
  std::string language, country, formAlias, lucidId, source, participationUrl;
  std::vector<std::string> policyTypes;
};

struct Terms {
  FIELDS(Terms, termsOfService, termsOfServiceShort, termsUrl, zarData)
  std::string termsOfService, termsOfServiceShort, termsUrl;
  std::optional<ZarLegalData> zarData;
};

// Texts and pictures of an event.
struct EventUIDefinitionData {
  struct CommonUIData {
    FIELDS(CommonUIData, eventName, raceButtonCaption, phaseDurationCaption, pointsCaption, eventIconColor,
           logoImageUrl, splashImageUrl, splashImageDetailsUrl, footerImageUrl, eventPrizesPreviewHeader,
           eventPrizesPreviewImageUrl, raffleInfoUrl, competitionInfoUrl, rewardPointIconId)
    std::string eventName, raceButtonCaption, phaseDurationCaption, pointsCaption, eventIconColor,
        logoImageUrl, splashImageUrl, splashImageDetailsUrl, footerImageUrl, eventPrizesPreviewHeader,
        eventPrizesPreviewImageUrl, raffleInfoUrl, competitionInfoUrl, rewardPointIconId;
  };
  struct CodeEntryPanelUIData {
    FIELDS(CodeEntryPanelUIData, panelImageUrl, buttonCaptionText, sellOutCaptionText, footerCaptionText)
    std::string panelImageUrl, buttonCaptionText, sellOutCaptionText, footerCaptionText;
  };
  struct PromoInfoItemUIData {
    FIELDS(PromoInfoItemUIData, textContent, textColor, showBackground)
    std::string textContent, textColor;
    bool showBackground = false;
  };
  struct PromoViewUIData {
    FIELDS(PromoViewUIData, headerText, codeEntryPromoText, sideImageUrl, dismissButtonText, decalImageUrl,
           items)
    std::string headerText, codeEntryPromoText, sideImageUrl, dismissButtonText, decalImageUrl;
    std::vector<PromoInfoItemUIData> items;
  };
  struct InfoPageItemUIData {
    FIELDS(InfoPageItemUIData, headerText, contentText, imageUrl)
    std::string headerText, contentText, imageUrl;
    std::string LocalizedHeader() const;
    std::string LocalizedContent() const;
  };
  struct InfoPageUIData {
    FIELDS(InfoPageUIData, pageHeader, items)
    std::string pageHeader;
    std::vector<InfoPageItemUIData> items;
    std::string LocalizedHeader() const;
  };
  FIELDS(EventUIDefinitionData, common, codeEntryPanel, promoView, infoPages, codeInfoPage)
  CommonUIData common;
  std::optional<CodeEntryPanelUIData> codeEntryPanel;
  std::optional<PromoViewUIData> promoView;
  std::vector<InfoPageUIData> infoPages;
  std::optional<InfoPageUIData> codeInfoPage;

  bool PhaseLastsOneDay() const { return common.phaseDurationCaption == "EVENT_PHASE_NAME_DAY"; }
  std::string LocalizedName() const;
  std::string LocalizedPointsCaption() const;
  std::string LocalizedRaceButtonCaption() const;  // only tests call it
  std::string LocalizedPhaseDurationCaption() const;
  engine::Color EventIconColor() const;
  std::string EventIconColorString() const;
  std::string EventRewardPointIcon() const;  // sprite
};

// A competition that the server runs for a while, in phases.
struct EventData {
  FIELDS(EventData, id, consent, requireZar, autoJoin, simpleLogin, type, startTime, endTime, campaignKey,
         phases, terms, parameters, rewardTiers, uiDefinition, rewardTrack)
  std::string id;
  bool consent = false, requireZar = false, autoJoin = false, simpleLogin = false;
  std::string type;  // "primary" or "map"
  int64_t startTime = 0, endTime = 0;
  std::string campaignKey;
  std::vector<EventPhase> phases;
  std::optional<Terms> terms;
  std::optional<Parameters> parameters;
  std::optional<EventRewardTiers> rewardTiers;
  std::optional<EventUIDefinitionData> uiDefinition;
  std::vector<EventRewardTrackItemData> rewardTrack;

  static constexpr int NO_RANK = -1;
  static constexpr int REWARD_TIER_REFRESH_TIME = 300;  // seconds
  int64_t rewardTiersUpdated = 0;                       // Unix seconds by the device's clock
  bool IsCustomEvent = false;                           // stands in for a hosted event

  bool HasCampaign() const { return !campaignKey.empty(); }
  bool HasSelectableRegions() const { return parameters && parameters->HasSelectableRegions(); }
  bool HasZarDynamicConsent() const { return terms && terms->zarData && !terms->zarData->formAlias.empty(); }
  bool CanBuyEntrance() const { return parameters && !parameters->ticketPrice.empty(); }
  bool UseEventLeaderboard() const;
  bool EventSupportsPVPFragments() const;
  int GetRewardPoints(int position) const;  // 0 beyond the places that get any

  const EventPhase* FirstEventPhase() const { return phases.empty() ? nullptr : &phases.front(); }
  const EventPhase* LastEventPhase() const { return phases.empty() ? nullptr : &phases.back(); }
  const EventPhase* CurrentPhase(int64_t now) const;  // the first that has begun and not ended
  const EventPhase* CurrentPhase() const;
  const EventPhase* CurrentOrLastPhase() const;
  const EventPhase* FindPhase(std::string_view phaseId) const;
  bool ContainsPhase(std::string_view phaseId) const { return FindPhase(phaseId) != nullptr; }
  int FindPhaseIndex(std::string_view phaseId) const;  // -1 when unknown

  bool HasEnded() const;
  bool HasCoolDownTime() const { return LastEventPhase() && LastEventPhase()->cooldownTime > 0; }
  bool IsOnCooldownTime() const;  // for hosted events, whose cool-down is in seconds
  bool RewardTiersRefreshNeeded() const;
  std::string ToString() const;
};

// The ticket fragments that a race has brought, for the results to count up. Whole tickets count as
// fragments.
struct TicketsProgress {
  EventData eventData;
  int fragmentsFrom = 0, fragmentsTo = 0;
  int fragmentsGainedNormal = 0, fragmentsGainedPerk = 0;
  std::string perkId;
};

// An event that a player hosts.
struct CustomEventData {
  FIELDS(CustomEventData, id, endTime, code, hostName, prizeValue, phase, parameters, uiDefinition,
         rewardTrack, cooldownTime)
  std::string id;
  int64_t endTime = 0;
  std::string code;  // to join by
  std::string hostName;
  int prizeValue = 0;  // gold
  EventPhase phase;
  std::optional<Parameters> parameters;
  std::optional<EventUIDefinitionData> uiDefinition;
  std::vector<EventRewardTrackItemData> rewardTrack;
  int cooldownTime = 300;  // seconds after the end before prizes can be claimed
};

// What a host has chosen.
struct CustomEventSelectionParams {
  FIELDS(CustomEventSelectionParams, hourDuration, prizeValue, bikeTier, biome, levelId, bikeSelection,
         bikeId)
  float hourDuration = -1;  // -1: not chosen yet
  int prizeValue = -1;
  int bikeTier = 0;
  std::string biome;
  std::string levelId;        // empty: any
  std::string bikeSelection;  // "FixedBike", "BikeTier" or "OwnedBike"
  std::string bikeId;
};

// The choices that a host has.
struct CustomEventConfigurationData {
  FIELDS(CustomEventConfigurationData, hourDurations, prizeValues, biomes, bikeSelection, upgrades)
  std::vector<float> hourDurations;
  std::vector<int> prizeValues;
  std::vector<std::string> biomes, bikeSelection;
  BikeUpgradeProgress upgrades;  // of a fixed bike
};

}  // namespace game

extern template const engine::Type& engine::TypeOf<game::EventData>();

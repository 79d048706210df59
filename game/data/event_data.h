/*
 * Describes timed competitions as plain records: those the server runs, those a player hosts, and
 * the choices offered to a host. Both kinds of event are built from the same phases, parameters,
 * texts and reward track, which lets a hosted event be turned into an EventData of one phase.
 * Optional members tell "not given" from "given with default values", so readers have to test them
 * before use. The FIELDS lists name the members for the type description, so a new member has to
 * be entered there as well.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/bike_upgrades.h"
#include "game/data/player_event_data.h"
#include "game/data/reward_track.h"

namespace game {

// The bike that an event phase makes everybody ride.
struct FixedBikeSetup {
  FIELDS(FixedBikeSetup, phaseId, id, skinId, ownershipRequired, upgrades)
  std::string phaseId, id, skinId;
  bool ownershipRequired = false;
  std::optional<BikeUpgradeProgress> upgrades;  // none: the player's own levels
  // Buying makes sense only while the player's own levels count; a given set of levels, even one
  // left at its defaults, rules it out.
  bool CanPurchaseUpgrades() const { return !upgrades; }
};

struct EventPhase {
  FIELDS(EventPhase, id, startTime, endTime, cooldownTime, track, fixedBike, opponentCount, flagOverrides,
         phaseIndexOverride, bikeTier)
  std::string id;
  // The end is exclusive: a phase from 100 to 200 is current at 199 and over at 200, so the next
  // may start at 200 without overlap.
  int startTime = 0, endTime = 0;  // Unix seconds
  // Counted from endTime: ResultsFinal multiplies by 60, so 5 adds 300 seconds. The phase that
  // CustomEventDataWrapper::GetEvent builds holds seconds here instead and must not go through
  // that function.
  int cooldownTime = 0;            // minutes
  std::string track;               // level id; empty: the random rotation
  // Absent: no particular bike is prescribed, though bikeTier may still limit the choice.
  std::optional<FixedBikeSetup> fixedBike;
  int opponentCount = -1;                  // -1 means 3
  std::vector<std::string> flagOverrides;  // "Scrubs", "!Tricks"
  std::string phaseIndexOverride;
  int bikeTier = 0;  // 0 or less: any
};

struct EventRegionData {
  FIELDS(EventRegionData, name, description, eligible, confirmationText)
  std::string name, description;
  // A region counts as not eligible unless the data says otherwise.
  bool eligible = false;
  std::string confirmationText;
};

// The rules of an event.
struct Parameters {
  // The defaults matter: for an event that brings no parameters, RulesOf hands out a Parameters
  // left as initialised here.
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
};

struct ZarLegalData {
  FIELDS(ZarLegalData, formAlias, source, lucidId)
  std::string formAlias, source, lucidId;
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
  };
  struct InfoPageUIData {
    FIELDS(InfoPageUIData, pageHeader, items)
    std::string pageHeader;
    std::vector<InfoPageItemUIData> items;
  };
  FIELDS(EventUIDefinitionData, common, codeEntryPanel, promoView, infoPages, codeInfoPage)
  CommonUIData common;
  std::optional<CodeEntryPanelUIData> codeEntryPanel;
  std::optional<PromoViewUIData> promoView;
  std::vector<InfoPageUIData> infoPages;
  std::optional<InfoPageUIData> codeInfoPage;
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
  // Searched in list order, so where phases overlap the earlier entry wins; they need not be
  // sorted by time.
  std::vector<EventPhase> phases;
  std::optional<Terms> terms;
  std::optional<Parameters> parameters;
  std::optional<EventRewardTiers> rewardTiers;
  std::optional<EventUIDefinitionData> uiDefinition;
  std::vector<RewardTrackItemBase> rewardTrack;

  // Null for an empty or unknown id. The pointer leads into phases and dangles once that list
  // changes or the event goes.
  const EventPhase* FindPhase(std::string_view phaseId) const;
  // Null before the first phase, after the last and in gaps between them.
  const EventPhase* CurrentPhase(int64_t now) const;  // the first that has begun and not ended
};

// An event that a player hosts.
struct CustomEventData {
  FIELDS(CustomEventData, id, endTime, code, hostName, prizeValue, phase, parameters, uiDefinition,
         rewardTrack, cooldownTime)
  std::string id;
  // Decides whether the event is going on and when prizes open, while
  // CustomEventDataWrapper::GetEvent takes its times from phase; the two should agree.
  int64_t endTime = 0;
  std::string code;  // to join by
  std::string hostName;
  int prizeValue = 0;  // gold
  EventPhase phase;
  std::optional<Parameters> parameters;
  std::optional<EventUIDefinitionData> uiDefinition;
  std::vector<RewardTrackItemBase> rewardTrack;
  // Added unscaled, unlike a phase's cool-down: an end at 1000 gives 1300.
  int cooldownTime = 300;  // seconds after the end before prizes can be claimed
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

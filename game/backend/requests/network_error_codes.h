/*
 * Gives client-side failures their own numbers, grouped by feature, beside the HTTP statuses.
 * NetworkManager looks up such a number or a status in a sender's errorHandling, or passes it to
 * the error handler, which prints it in the popup's details.
 */
#pragma once

namespace game {

// What the player can tell support when something went wrong: one number an operation. HTTP statuses share
// the range below 1000.
struct NetworkErrorCodes {
  // The type is long, like the keys of RequestEntry::Actions, and the enum is unscoped, so a code
  // serves as key or argument without a cast. Values are written out, so a new entry doesn't shift
  // the others.
  enum ErrorCode : long {
    AccessCreate = 5000,
    RenewDevice = 5010,
    ConnectDevice = 5020,
    RegistrationResponse = 5030,

    DataAssetList = 5100,
    DataAssetHandling = 5115,
    DataAssetParsing = 5110,
    LocalizationAsset = 5120,
    // Raised for a 2xx answer whose body can't be unpacked or doesn't match its hash;
    // NetworkManager tries such a request again.
    DataVerificationFailed = 5150,

    PlayerData = 5200,
    PlayerRegionData = 5210,
    BikeUpgrade = 5220,
    BikeUnlock = 5230,
    GhostDataResponse = 5300,
    SendGhostDataResponse = 5310,

    EventData = 5400,
    EventRegistration = 5410,
    EventPhaseClaim = 5420,
    EventPhaseTiers = 5425,
    EventTicketPurchase = 5430,
    EventLeaderboard = 5440,

    ReputationTrackReward = 5500,
    ChallengeReward = 5520,
    StoryReward = 5540,
    StorylineReward = 5550,
    LoyaltyTrackReward = 5560,
    TeamsBoardReward = 5570,
    EventRewardTrackReward = 5580,

    DailyChallengeData = 5600,
    DailyChallengeEnter = 5610,
    DailyChallengeRetryPurchase = 5620,
    DailyChallengeClaimRetryVideo = 5625,

    CodeRedemptionGetCampaign = 5700,
    CodeRedemptionRedemption = 5710,
    CodeRedemptionRedeemCode = 5720,
    CodeRedemptionVerify = 5730,

    StoreData = 5800,
    ShopReroll = 5801,
    SpecialOfferGroups = 5810,
    PurchaseData = 5820,
    FreeItemData = 5840,
    IAPQuery = 5850,

    SeasonState = 5900,
    SeasonData = 5910,
    SeasonLevelClaim = 5920,
    SeasonMissionClaim = 5930,
    StorylineData = 6000,

    TeamsData = 6100,
    TeamsLeaderboard = 6110,
    TeamsSearch = 6120,
    TeamsJoin = 6130,
    TeamsCreate = 6140,
    TeamsLeave = 6150,
    TeamsAlerts = 6160,
    TeamsOverview = 6170,
    TeamsClaim = 6190,
    TeamsEdit = 6200,
    TeamsKick = 6210,
    TeamsPromote = 6220,
    TeamsDemote = 6230,
    TeamsClaimEnd = 6240,

    ZarInvalidate = 6300,
    ZarValidate = 6310,
    ZarRefresh = 6320,
    ZarCustomPolicy = 6330,

    FacebookFailedToInitialize = 6400,
    FacebookCloudInitCallbackError = 6401,
    FacebookCloudIAPInitCallbackError = 6042,  // known to support under this number

    AchievementsState = 6500,
    AchievementItemClaim = 6510,
    AchievementRewardClaim = 6520,

    WebImageNull = 7500,

    CustomEventsQuery = 8000,
    CustomEventSearch = 8001,
    CustomEventsCreate = 80002,  // known to support under this number
    CustomEventsJoin = 8003,
    CustomEventsClaim = 8004,
    CustomEventsGetEvents = 8005,

    Debug = 9999,
    // Replaces status 0 after the last unanswered attempt. The sender's actions have been looked
    // up under 0 by then.
    NoConnection = 10000,
    // Used when sending throws at once, and when a sender's handler or action fails with an
    // exception.
    BadRequest = 10001
  };
};

}  // namespace game

#pragma once

#include <string_view>

namespace game {

// Keys and limits that many subjects share.
struct DataConstants {
  // Currencies, scores and tech points.
  static constexpr std::string_view KEY_UNDEFINED = "undefined";
  static constexpr std::string_view KEY_CURRENCY = "CURRENCY";
  static constexpr std::string_view KEY_PURCHASETYPE_WATCH_AD = "WATCH_AD";
  static constexpr std::string_view KEY_PURCHASETYPE_FREE = "FREE";
  static constexpr std::string_view KEY_PURCHASETYPE_REAL_MONEY = "REAL_MONEY";
  static constexpr std::string_view KEY_CURRENCY_SOFT = "SOFT_CURRENCY";
  static constexpr std::string_view KEY_CURRENCY_HARD = "HARD_CURRENCY";
  static constexpr std::string_view KEY_CURRENCY_STORE_TOKENS = "TOKEN_STORE_CURRENCY";
  static constexpr std::string_view KEY_CURRENCY_FUEL = "currencyFuel";
  static constexpr std::string_view KEY_CURRENCY_TECH_POINTS = "TECH_POINTS";
  static constexpr std::string_view KEY_CURRENCY_EVENT_REWARD = "EVENT_REWARD_POINTS";
  static constexpr std::string_view KEY_CURRENCY_EVENT_REWARD_TOTAL_STARS = "EVENT_REWARD_POINTS_TOTAL_STARS";
  static constexpr std::string_view KEY_EVENT_RAFFLE_POINTS = "EVENT_RAFFLE_POINTS";
  static constexpr std::string_view KEY_CURRENCY_BIKE_RANK_TOKEN = "BIKE_RANK_TOKEN";
  static constexpr std::string_view KEY_NEW_BIKE = "UNLOCK_NEW_BIKE";
  static constexpr std::string_view KEY_MENTOR_TOKEN_ICON = "MENTOR_TOKEN_ICON";
  static constexpr std::string_view KEY_SCORE_BIKE_REPUTATION = "BIKE_REPUTATION";
  static constexpr std::string_view KEY_SCORE_MENTOR_TOKEN = "MENTOR_TOKEN";
  static constexpr std::string_view KEY_SEASON_POINTS = "SEASON_POINTS";
  static constexpr std::string_view KEY_TECHPOINTS_KTM_1 = "KTM_1";
  static constexpr std::string_view KEY_TECHPOINTS_UNBRANDED_2 = "UNBRANDED_2";
  static constexpr std::string_view KEY_TECHPOINTS_DEBUG = "DEBUG";
  static constexpr std::string_view KEY_DAILY_CHALLENGES_ID = "DAILY";

  // Reward item types.
  static constexpr std::string_view KEY_TYPE_EMPTY = "EMPTY";
  static constexpr std::string_view KEY_TYPE_RANK = "RANK";
  static constexpr std::string_view KEY_TYPE_LOOTBOX = "LOOTBOX";
  static constexpr std::string_view KEY_TYPE_LOOTBOX_CUSTOM = "LOOTBOX_CUSTOM";
  static constexpr std::string_view KEY_TYPE_UNLOCK_MENTORS = "UNLOCK_MENTOR";
  static constexpr std::string_view KEY_TYPE_UNLOCK_TRICK = "UNLOCK_TRICK";
  static constexpr std::string_view KEY_TYPE_UNLOCK_SCRUB = "UNLOCK_SCRUB";
  static constexpr std::string_view KEY_TYPE_UNLOCK_CLOTHING = "UNLOCK_CLOTHING";
  static constexpr std::string_view KEY_TYPE_UNLOCK_CLOTHING_CUSTOM = "UNLOCK_CLOTHING_CUSTOM";
  static constexpr std::string_view KEY_TYPE_UNLOCK_DAILY = "UNLOCK_DAILY";
  static constexpr std::string_view KEY_TYPE_UNLOCK_TRAIL_EFFECT = "TRAIL_EFFECT";

  // Boosters and purchases.
  static constexpr std::string_view KEY_BOOSTER_CURRENCY_SOFT = "BOOSTER_SOFT_CURRENCY";
  static constexpr std::string_view KEY_BOOSTER_CURRENCY_SOFT_DESCRIPTION =
      "BOOSTER_SOFT_CURRENCY_DESCRIPTION";
  static constexpr std::string_view KEY_BOOSTER_CURRENCY_TECH_POINTS = "BOOSTER_TECH_POINTS";
  static constexpr std::string_view KEY_BOOSTER_CURRENCY_TECH_POINTS_DESCRIPTION =
      "BOOSTER_TECH_POINTS_DESCRIPTION";
  static constexpr std::string_view KEY_BOOSTER_FUEL = "BOOSTER_FUEL";
  static constexpr std::string_view KEY_PURCHASE_TECH_BOOSTER = "PURCHASE_TECH_BOOSTER";
  static constexpr std::string_view KEY_PURCHASE_CASH_BOOSTER = "PURCHASE_CASH_BOOSTER";
  static constexpr std::string_view KEY_SHOP_CONSUMABLE_FUEL_BUNDLE = "SHOP_CONSUMABLE_FUEL";
  static constexpr std::string_view KEY_PURCHASE_RANK_BUNDLE = "PURCHASE_RANK_BUNDLE";
  static constexpr std::string_view KEY_PURCHASE_MENTOR_BUNDLE = "PURCHASE_MENTOR_BUNDLE";
  static constexpr std::string_view KEY_PURCHASE_GOLD = "PURCHASE_GOLD";
  static constexpr std::string_view KEY_PURCHASE_CASH = "PURCHASE_CASH";
  static constexpr std::string_view KEY_PURCHASE_FUEL = "PURCHASE_FUEL";
  static constexpr std::string_view KEY_PURCHASE_STORE_TOKENS = "PURCHASE_TOKEN";
  static constexpr std::string_view KEY_PURCHASE_GEAR = "PURCHASE_GEAR";
  static constexpr std::string_view KEY_PURCHASE_BIKE_SKIN = "PURCHASE_BIKE_SKIN";
  static constexpr std::string_view KEY_PURCHASE_BIKE_RANK_TOKEN = "PURCHASE_BIKE_RANK_TOKEN";

  // Shop.
  static constexpr std::string_view DAILY_DEAL_PURCHASE_ID = "reward.daily.free";
  static constexpr std::string_view DAILY_DEAL_AD_ID = "reward.daily.ad";
  static constexpr std::string_view FTUE_NOTIFICATIONS_REWARD_PURCHASE_ID =
      "ftue.onetime.allow.notifications";
  static constexpr std::string_view FTUE_DAILY_DEAL_PURCHASE_ID = "ftue.reward.daily.free";
  static constexpr std::string_view FTUE_FREE_CHAIN_PURCHASE_ID = "ftue.onetime.chain.intro";
  static constexpr std::string_view FTUE_DAILY_DEALS_BLOCK_ID = "DAILY_REWARDS";
  static constexpr std::string_view SHOP_TAB_NORMAL = "DEFAULT";
  static constexpr std::string_view SHOP_TAB_TOKEN_STORE = "TOKEN_STORE";
  static constexpr std::string_view SHOP_ITEM_TYPE_DAILY_DEAL = "DAILYDEAL";
  static constexpr std::string_view SHOP_ITEM_TYPE_SPECIAL_OFFER = "SPECIAL";
  static constexpr std::string_view SHOP_ITEM_TYPE_SUBSCRIPTION = "SUBSCRIPTION";
  static constexpr std::string_view SHOP_ITEM_TYPE_FREE_DAILY_SPONSOR_BOX = "DAILYREWARD";
  static constexpr std::string_view SHOP_ITEM_TYPE_GENERIC = "NORMAL";
  static constexpr std::string_view SPECIAL_OFFER_BIKE_SET = "BIKE_SET";
  static constexpr std::string_view SPECIAL_OFFER_MENTOR_SET = "MENTOR_SET";

  // Leagues and makers.
  static constexpr std::string_view KEY_LEAGUE_BRONZE = "BRONZE";
  static constexpr std::string_view KEY_LEAGUE_REGIONAL = "REGIONAL";
  static constexpr std::string_view KEY_LEAGUE_SILVER = "SILVER";
  static constexpr std::string_view KEY_LEAGUE_GOLD = "GOLD";
  static constexpr std::string_view KEY_LEAGUE_INTERNATIONAL = "INTERNATIONAL";
  static constexpr std::string_view KEY_LEAGUE_VETERAN = "VETERAN";
  static constexpr std::string_view KEY_LEAGUE_CHAMPION = "CHAMPION";
  static constexpr std::string_view KEY_LEAGUE_BIKEHERO = "BIKEHERO";
  static constexpr std::string_view KEY_LEAGUE_MASTER = "MASTER";
  static constexpr std::string_view KEY_LEAGUE_GRANDMASTER = "GRANDMASTER";
  static constexpr std::string_view KEY_LEAGUE_KELVORA = "KELVORA";
  static constexpr std::string_view KEY_MANUFACTURER_KTM = "MANUFACTURER_KTM";
  static constexpr std::string_view KEY_MANUFACTURER_DEBUG = "DEBUG_BIKES";
  static constexpr std::string_view KEY_MANUFACTURER_VVL = "UNBRANDED";

  // Alerts.
  static constexpr std::string_view ALERT_TYPE_RANKUP = "RankUp";
  static constexpr std::string_view ALERT_TYPE_NEW_CLOTHING = "Clothing";
  static constexpr std::string_view ALERT_TYPE_NEW_DAILY_CHALLENGE = "DailyChallenge";
  static constexpr std::string_view ALERT_TYPE_NEW_SEASON_MISSIONS = "NewPersonalMissions";
  static constexpr std::string_view ALERT_TYPE_NEW_STORY_CONTENT = "NewStory";
  static constexpr std::string_view ALERT_TYPE_NEW_STORYLINE_CONTENT = "NewStoryline";

  // Limits and timings.
  static constexpr int PLAYER_NAME_MAX_CHARACTERS = 15;
  static constexpr int TEAM_NAME_MAX_CHARACTERS = 15;
  static constexpr int TEAM_DESCRIPTION_MAX_CHARACTERS = 40;
  static constexpr int SECONDS_IN_HOUR = 3600;
  static constexpr int MIN_TIME_BETWEEN_SESSIONS = 300;
  static constexpr int DEFAULT_BACKGROUND_REFRESH_TIME = 120;
  static constexpr int DEFAULT_NETWORK_TIMEOUT = 10;
  static constexpr int DEFAULT_NETWORK_RETRY_COUNT = 4;
  static constexpr int TUTORIAL_BIKE_QUALITY = 30;
  static constexpr int DEFAULT_PVP_RACES_REP_FTUE = 1;
  static constexpr std::string_view DEFAULT_PVP_TUTORIAL_TRACK = "TRACK_FOREST_LOW_3";
  static constexpr std::string_view DEFAULT_MATCHMAKING_GROUP = "default";

  // Rewards flying into the header.
  static constexpr int MINIMUM_HOOVER_ITEMS = 1;
  static constexpr int MAXIMUM_HOOVER_ITEMS = 60;
  static constexpr int MINIMUM_VALUE_TO_NORMALIZE = 12;
  static constexpr int MAXIMUM_NORMALIZATION_VALUE_CASH = 40000;
  static constexpr int MAXIMUM_NORMALIZATION_VALUE_GOLD = 4000;
  static constexpr int MAXIMUM_NORMALIZATION_VALUE_EVENT_POINTS = 2000;
  static constexpr int MAXIMUM_NORMALIZATION_VALUE_EVENT_VOUCHERS = 1000;
  static constexpr int MAXIMUM_NORMALIZATION_VALUE_FUEL = 100;
  static constexpr int MAXIMUM_NORMALIZATION_VALUE_STORE_TOKENS = 100;
  static constexpr int MAXIMUM_NORMALIZATION_VALUE_TROPHIES = 50;
  static constexpr int MAXIMUM_NORMALIZATION_VALUE_TECH = 4000;

  // Preferences.
  static constexpr std::string_view KEY_NETWORK_TIMEOUT = "NETWORK_TIMEOUT";
  static constexpr std::string_view KEY_NETWORK_RETRY = "NETWORK_RETRY";
  static constexpr std::string_view KEY_GRAPHICS_QUALITY = "GraphicsQuality";
  static constexpr std::string_view NOTIFICATION_KEY = "NOTIFICATIONS";
  static constexpr std::string_view AD_CONSENT_ASKED_KEY = "CONSENT_ASKED";
  static constexpr std::string_view KEY_CONSENT_MANAGEMENT_PREFIX = "CONSENT_";
  static constexpr std::string_view CONSENT_MANAGEMENT_PARAMS =
      "Config/Definitions/consent_management_config";
  static constexpr std::string_view KEY_REP_TUTORIAL_BUTTON_PREFIX = "REP_TUTORIAL_BUTTON_";

  // Links and redirects.
  static constexpr std::string_view URL_SCHEME_DEEPLINK = "vantoravale";
  static constexpr std::string_view URL_SCHEME_KELVORA = "kelvoraappaccount";
  static constexpr std::string_view DEEP_LINK_ROUTE = "route";
  static constexpr std::string_view DEEP_LINK_FOCUS = "focus";
  static constexpr std::string_view DEEP_LINK_PARAM = "param";
  static constexpr std::string_view DEEP_LINK_EXACT = "exact";
  static constexpr std::string_view MAP_STORY_RACE_INFO_REDIRECT_ID = "SHOW_STORY_RACE_INFO";
  static constexpr std::string_view MAP_STORYLINE_RACE_INFO_REDIRECT_ID = "SHOW_STORYLINE_RACE_INFO";
  static constexpr std::string_view MAP_CHALLENGE_RACE_INFO_REDIRECT_ID = "SHOW_CHALLENGE_RACE_INFO";
  static constexpr std::string_view BADGE_ICON_POSTFIX_SMALL = "_SMALL";
  static constexpr std::string_view BADGE_ICON_POSTFIX_BIG = "_BIG";

  static constexpr std::string_view LEAGUE_KEYS[] = {
      KEY_LEAGUE_BRONZE,        KEY_LEAGUE_REGIONAL,    KEY_LEAGUE_SILVER,   KEY_LEAGUE_GOLD,
      KEY_LEAGUE_INTERNATIONAL, KEY_LEAGUE_VETERAN,     KEY_LEAGUE_CHAMPION, KEY_LEAGUE_BIKEHERO,
      KEY_LEAGUE_MASTER,        KEY_LEAGUE_GRANDMASTER, KEY_LEAGUE_KELVORA};
  static constexpr std::string_view TIERS[] = {"TIER_0", "TIER_1", "TIER_2", "TIER_3", "TIER_4", "TIER_5"};
  static constexpr std::string_view SKIN_TONE_COLORS[] = {"SKIN_TONE_1", "SKIN_TONE_2", "SKIN_TONE_3",
                                                          "SKIN_TONE_4", "SKIN_TONE_5", "SKIN_TONE_6",
                                                          "SKIN_TONE_7", "SKIN_TONE_8"};
  static constexpr int SKIN_TONE_COUNT = 8;
  static constexpr int SKIN_TONE_UNDEFINED = -1;
};

}  // namespace game

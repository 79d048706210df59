/*
 * Gives the strings and numbers that the game's subjects share one place and one spelling. The
 * namespace is inline, so the names are used as members of game without a further qualifier. The
 * keys are char arrays: == between two of them doesn't compare the text, so one side has to be a
 * std::string or std::string_view, as in TechTreeData::ManufacturerSpriteId. The string_view
 * arrays near the end gather keys for loops and access by index.
 */
#pragma once

#include <string_view>

namespace game {

// Keys and limits that many subjects share. The keys also name texts, sprites and colours.
inline namespace DataConstants {

// Currencies, scores and tech points.
inline constexpr char KEY_UNDEFINED[] = "undefined";
inline constexpr char KEY_CURRENCY[] = "CURRENCY";
inline constexpr char KEY_PURCHASETYPE_WATCH_AD[] = "WATCH_AD";
inline constexpr char KEY_PURCHASETYPE_FREE[] = "FREE";
inline constexpr char KEY_PURCHASETYPE_REAL_MONEY[] = "REAL_MONEY";
inline constexpr char KEY_CURRENCY_SOFT[] = "SOFT_CURRENCY";
inline constexpr char KEY_CURRENCY_HARD[] = "HARD_CURRENCY";
inline constexpr char KEY_CURRENCY_STORE_TOKENS[] = "TOKEN_STORE_CURRENCY";
// Written in camel case, unlike its neighbours; a search for CURRENCY in capitals would miss it.
inline constexpr char KEY_CURRENCY_FUEL[] = "currencyFuel";
inline constexpr char KEY_CURRENCY_TECH_POINTS[] = "TECH_POINTS";
inline constexpr char KEY_CURRENCY_EVENT_REWARD[] = "EVENT_REWARD_POINTS";
// Begins with the whole of KEY_CURRENCY_EVENT_REWARD, so telling the two apart takes a full
// comparison, not a prefix test.
inline constexpr char KEY_CURRENCY_EVENT_REWARD_TOTAL_STARS[] = "EVENT_REWARD_POINTS_TOTAL_STARS";
inline constexpr char KEY_EVENT_RAFFLE_POINTS[] = "EVENT_RAFFLE_POINTS";
inline constexpr char KEY_CURRENCY_BIKE_RANK_TOKEN[] = "BIKE_RANK_TOKEN";
inline constexpr char KEY_NEW_BIKE[] = "UNLOCK_NEW_BIKE";
inline constexpr char KEY_MENTOR_TOKEN_ICON[] = "MENTOR_TOKEN_ICON";
inline constexpr char KEY_SCORE_BIKE_REPUTATION[] = "BIKE_REPUTATION";
inline constexpr char KEY_SCORE_MENTOR_TOKEN[] = "MENTOR_TOKEN";
inline constexpr char KEY_SEASON_POINTS[] = "SEASON_POINTS";
// Also the id of a tech tree: ManufacturerSpriteId compares TechTreeData::id with this key and the
// next to choose the logo. The debug key has no case there and gets LOGO_UNDEFINED.
inline constexpr char KEY_TECHPOINTS_KTM_1[] = "KTM_1";
inline constexpr char KEY_TECHPOINTS_UNBRANDED_2[] = "UNBRANDED_2";
inline constexpr char KEY_TECHPOINTS_DEBUG[] = "DEBUG";

// Reward item types.
inline constexpr char KEY_TYPE_RANK[] = "RANK";
inline constexpr char KEY_TYPE_LOOTBOX[] = "LOOTBOX";
// Starts with KEY_TYPE_LOOTBOX, as the custom clothing type below starts with the plain one;
// compare whole strings.
inline constexpr char KEY_TYPE_LOOTBOX_CUSTOM[] = "LOOTBOX_CUSTOM";
inline constexpr char KEY_TYPE_UNLOCK_MENTORS[] = "UNLOCK_MENTOR";
inline constexpr char KEY_TYPE_UNLOCK_TRICK[] = "UNLOCK_TRICK";
inline constexpr char KEY_TYPE_UNLOCK_SCRUB[] = "UNLOCK_SCRUB";
inline constexpr char KEY_TYPE_UNLOCK_CLOTHING[] = "UNLOCK_CLOTHING";
inline constexpr char KEY_TYPE_UNLOCK_CLOTHING_CUSTOM[] = "UNLOCK_CLOTHING_CUSTOM";
inline constexpr char KEY_TYPE_UNLOCK_DAILY[] = "UNLOCK_DAILY";
// Has no UNLOCK_ in its value, so a search for that prefix doesn't find this type.
inline constexpr char KEY_TYPE_UNLOCK_TRAIL_EFFECT[] = "TRAIL_EFFECT";

// Boosters and purchases.
inline constexpr char KEY_BOOSTER_CURRENCY_SOFT[] = "BOOSTER_SOFT_CURRENCY";
inline constexpr char KEY_BOOSTER_CURRENCY_TECH_POINTS[] = "BOOSTER_TECH_POINTS";
inline constexpr char KEY_BOOSTER_FUEL[] = "BOOSTER_FUEL";
inline constexpr char KEY_PURCHASE_TECH_BOOSTER[] = "PURCHASE_TECH_BOOSTER";
inline constexpr char KEY_PURCHASE_CASH_BOOSTER[] = "PURCHASE_CASH_BOOSTER";
inline constexpr char KEY_SHOP_CONSUMABLE_FUEL_BUNDLE[] = "SHOP_CONSUMABLE_FUEL";
inline constexpr char KEY_PURCHASE_RANK_BUNDLE[] = "PURCHASE_RANK_BUNDLE";
inline constexpr char KEY_PURCHASE_MENTOR_BUNDLE[] = "PURCHASE_MENTOR_BUNDLE";
inline constexpr char KEY_PURCHASE_GOLD[] = "PURCHASE_GOLD";
inline constexpr char KEY_PURCHASE_CASH[] = "PURCHASE_CASH";
inline constexpr char KEY_PURCHASE_FUEL[] = "PURCHASE_FUEL";
inline constexpr char KEY_PURCHASE_STORE_TOKENS[] = "PURCHASE_TOKEN";
inline constexpr char KEY_PURCHASE_GEAR[] = "PURCHASE_GEAR";
inline constexpr char KEY_PURCHASE_BIKE_SKIN[] = "PURCHASE_BIKE_SKIN";
inline constexpr char KEY_PURCHASE_BIKE_RANK_TOKEN[] = "PURCHASE_BIKE_RANK_TOKEN";

// Shop.
inline constexpr char DAILY_DEAL_PURCHASE_ID[] = "reward.daily.free";
inline constexpr char DAILY_DEAL_AD_ID[] = "reward.daily.ad";
inline constexpr char FTUE_NOTIFICATIONS_REWARD_PURCHASE_ID[] = "ftue.onetime.allow.notifications";
// Ends with the whole of DAILY_DEAL_PURCHASE_ID, so a search for reward.daily.free inside an id
// would confuse the two.
inline constexpr char FTUE_DAILY_DEAL_PURCHASE_ID[] = "ftue.reward.daily.free";
inline constexpr char FTUE_FREE_CHAIN_PURCHASE_ID[] = "ftue.onetime.chain.intro";
inline constexpr char FTUE_DAILY_DEALS_BLOCK_ID[] = "DAILY_REWARDS";
// The tab called NORMAL here has the value DEFAULT, while NORMAL is the value of the generic item
// type below.
inline constexpr char SHOP_TAB_NORMAL[] = "DEFAULT";
inline constexpr char SHOP_TAB_TOKEN_STORE[] = "TOKEN_STORE";
inline constexpr char SHOP_ITEM_TYPE_DAILY_DEAL[] = "DAILYDEAL";
inline constexpr char SHOP_ITEM_TYPE_SPECIAL_OFFER[] = "SPECIAL";
inline constexpr char SHOP_ITEM_TYPE_SUBSCRIPTION[] = "SUBSCRIPTION";
inline constexpr char SHOP_ITEM_TYPE_FREE_DAILY_SPONSOR_BOX[] = "DAILYREWARD";
inline constexpr char SHOP_ITEM_TYPE_GENERIC[] = "NORMAL";
inline constexpr char SPECIAL_OFFER_BIKE_SET[] = "BIKE_SET";
inline constexpr char SPECIAL_OFFER_MENTOR_SET[] = "MENTOR_SET";

// Leagues.
inline constexpr char KEY_LEAGUE_BRONZE[] = "BRONZE";
inline constexpr char KEY_LEAGUE_REGIONAL[] = "REGIONAL";
inline constexpr char KEY_LEAGUE_SILVER[] = "SILVER";
inline constexpr char KEY_LEAGUE_GOLD[] = "GOLD";
inline constexpr char KEY_LEAGUE_INTERNATIONAL[] = "INTERNATIONAL";
inline constexpr char KEY_LEAGUE_VETERAN[] = "VETERAN";
inline constexpr char KEY_LEAGUE_CHAMPION[] = "CHAMPION";
inline constexpr char KEY_LEAGUE_BIKEHERO[] = "BIKEHERO";
inline constexpr char KEY_LEAGUE_MASTER[] = "MASTER";
inline constexpr char KEY_LEAGUE_GRANDMASTER[] = "GRANDMASTER";
inline constexpr char KEY_LEAGUE_KELVORA[] = "KELVORA";

// Alerts.
inline constexpr char ALERT_TYPE_RANKUP[] = "RankUp";
inline constexpr char ALERT_TYPE_NEW_DAILY_CHALLENGE[] = "DailyChallenge";
inline constexpr char ALERT_TYPE_NEW_SEASON_MISSIONS[] = "NewPersonalMissions";
inline constexpr char ALERT_TYPE_NEW_STORY_CONTENT[] = "NewStory";
// Begins with NewStory, the value above, so a prefix test would take it for that alert too.
inline constexpr char ALERT_TYPE_NEW_STORYLINE_CONTENT[] = "NewStoryline";

// Limits and timings.
inline constexpr int PLAYER_NAME_MAX_CHARACTERS = 15;
inline constexpr int TEAM_NAME_MAX_CHARACTERS = 15;
inline constexpr int TEAM_DESCRIPTION_MAX_CHARACTERS = 40;
// 60 minutes of 60 seconds; 1.5 hours are 5400 seconds.
inline constexpr int SECONDS_IN_HOUR = 3600;
inline constexpr int MIN_TIME_BETWEEN_SESSIONS = 300;
inline constexpr int DEFAULT_BACKGROUND_REFRESH_TIME = 120;
inline constexpr int DEFAULT_NETWORK_TIMEOUT = 10;
inline constexpr int DEFAULT_NETWORK_RETRY_COUNT = 4;
inline constexpr int DEFAULT_PVP_RACES_REP_FTUE = 1;
inline constexpr char DEFAULT_PVP_TUTORIAL_TRACK[] = "TRACK_FOREST_LOW_3";
inline constexpr char DEFAULT_MATCHMAKING_GROUP[] = "default";

// Rewards flying into the header.
inline constexpr int MAXIMUM_HOOVER_ITEMS = 60;
inline constexpr int MINIMUM_VALUE_TO_NORMALIZE = 12;  // up to here every unit has an icon of its own
// From these gains on the burst doesn't grow any more.
inline constexpr int MAXIMUM_NORMALIZATION_VALUE_CASH = 40000;
inline constexpr int MAXIMUM_NORMALIZATION_VALUE_GOLD = 4000;
inline constexpr int MAXIMUM_NORMALIZATION_VALUE_EVENT_POINTS = 2000;
inline constexpr int MAXIMUM_NORMALIZATION_VALUE_EVENT_VOUCHERS = 1000;
inline constexpr int MAXIMUM_NORMALIZATION_VALUE_FUEL = 100;
inline constexpr int MAXIMUM_NORMALIZATION_VALUE_STORE_TOKENS = 100;
inline constexpr int MAXIMUM_NORMALIZATION_VALUE_TROPHIES = 50;
inline constexpr int MAXIMUM_NORMALIZATION_VALUE_TECH = 4000;

// Preferences.
inline constexpr char KEY_NETWORK_TIMEOUT[] = "NETWORK_TIMEOUT";
inline constexpr char KEY_NETWORK_RETRY[] = "NETWORK_RETRY";
inline constexpr char KEY_GRAPHICS_QUALITY[] = "GraphicsQuality";
inline constexpr char NOTIFICATION_KEY[] = "NOTIFICATIONS";
inline constexpr char CONSENT_MANAGEMENT_PARAMS[] = "Config/Definitions/consent_management_config";
// Ends in an underscore, so the rest of the key is added directly.
inline constexpr char KEY_REP_TUTORIAL_BUTTON_PREFIX[] = "REP_TUTORIAL_BUTTON_";

// Links and redirects.
inline constexpr char URL_SCHEME_DEEPLINK[] = "vantoravale";
inline constexpr char URL_SCHEME_KELVORA[] = "kelvoraappaccount";
inline constexpr char DEEP_LINK_ROUTE[] = "route";
inline constexpr char DEEP_LINK_FOCUS[] = "focus";
inline constexpr char DEEP_LINK_PARAM[] = "param";
inline constexpr char ROUTE_PLAYERS_EVENT[] = "DEZEVIV";
inline constexpr char MAP_STORY_RACE_INFO_REDIRECT_ID[] = "SHOW_STORY_RACE_INFO";
inline constexpr char MAP_STORYLINE_RACE_INFO_REDIRECT_ID[] = "SHOW_STORYLINE_RACE_INFO";
inline constexpr char MAP_CHALLENGE_RACE_INFO_REDIRECT_ID[] = "SHOW_CHALLENGE_RACE_INFO";
inline constexpr char BADGE_ICON_POSTFIX_SMALL[] = "_SMALL";
inline constexpr char BADGE_ICON_POSTFIX_BIG[] = "_BIG";

// Views of the constants above, which live as long as the program, so none can dangle. The
// position is the index: a league put in the middle shifts those after it.
inline constexpr std::string_view LEAGUE_KEYS[] = {
    KEY_LEAGUE_BRONZE,        KEY_LEAGUE_REGIONAL,    KEY_LEAGUE_SILVER,   KEY_LEAGUE_GOLD,
    KEY_LEAGUE_INTERNATIONAL, KEY_LEAGUE_VETERAN,     KEY_LEAGUE_CHAMPION, KEY_LEAGUE_BIKEHERO,
    KEY_LEAGUE_MASTER,        KEY_LEAGUE_GRANDMASTER, KEY_LEAGUE_KELVORA};
// The index equals the number in the text: TIERS[3] is TIER_3. Valid are 0 to 5; the array doesn't
// check, so the caller has to.
inline constexpr std::string_view TIERS[] = {"TIER_0", "TIER_1", "TIER_2", "TIER_3", "TIER_4", "TIER_5"};
// Here the index is one less than the number: SKIN_TONE_COLORS[0] is SKIN_TONE_1, and the last, 7,
// is SKIN_TONE_8.
inline constexpr std::string_view SKIN_TONE_COLORS[] = {"SKIN_TONE_1", "SKIN_TONE_2", "SKIN_TONE_3",
                                                        "SKIN_TONE_4", "SKIN_TONE_5", "SKIN_TONE_6",
                                                        "SKIN_TONE_7", "SKIN_TONE_8"};
// Written by hand, so it has to change with the array above; a larger number would let a loop run
// past the end.
inline constexpr int SKIN_TONE_COUNT = 8;

// Nothing in the game reads these.
inline constexpr char KEY_DAILY_CHALLENGES_ID[] = "DAILY";
inline constexpr char KEY_TYPE_EMPTY[] = "EMPTY";
inline constexpr char KEY_BOOSTER_CURRENCY_SOFT_DESCRIPTION[] = "BOOSTER_SOFT_CURRENCY_DESCRIPTION";
inline constexpr char KEY_BOOSTER_CURRENCY_TECH_POINTS_DESCRIPTION[] = "BOOSTER_TECH_POINTS_DESCRIPTION";
inline constexpr char KEY_MANUFACTURER_KTM[] = "MANUFACTURER_KTM";
inline constexpr char KEY_MANUFACTURER_DEBUG[] = "DEBUG_BIKES";
inline constexpr char KEY_MANUFACTURER_VVL[] = "UNBRANDED";
inline constexpr char ALERT_TYPE_NEW_CLOTHING[] = "Clothing";
inline constexpr int TUTORIAL_BIKE_QUALITY = 30;
inline constexpr int MINIMUM_HOOVER_ITEMS = 1;
inline constexpr char AD_CONSENT_ASKED_KEY[] = "CONSENT_ASKED";
// AD_CONSENT_ASKED_KEY starts with this prefix too, so a key built from it mustn't end in ASKED.
inline constexpr char KEY_CONSENT_MANAGEMENT_PREFIX[] = "CONSENT_";
inline constexpr char DEEP_LINK_EXACT[] = "exact";
// Outside the indices 0 to 7 of SKIN_TONE_COLORS; test for it before reading the array.
inline constexpr int SKIN_TONE_UNDEFINED = -1;
}  // namespace DataConstants

}  // namespace game

/*
 * Builds named events from what happens in the game and hands them to Report. An event is a name,
 * text parameters, a number and sometimes a closing text, and callers pass in most of what it
 * holds. The race and menu functions also look at RaceEvent::Current() for the mode or level, and
 * ReportBalance reads the player's record, so what these send depends on when they are called.
 */
#include "game/telemetry/analytics_hit.h"

#include <cstdlib>

#include "game/data/data_context.h"
#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/foundation/loading_source.h"
#include "game/foundation/string_extension.h"

namespace game {
namespace {

// Without a '?' find returns npos, and substr then keeps the whole address. "host/path?id=7"
// becomes "host/path".
std::string WithoutQuery(std::string_view url) { return std::string(url.substr(0, url.find('?'))); }

template <class Enum>
std::string NameOf(Enum source) {
  // Looks the value up in the enum's table of names. A value that isn't listed there gives an
  // empty text, not an error.
  for (const engine::EnumName& name : EnumNamesOf(Enum{}))
    if (name.value == static_cast<int64_t>(source)) return std::string(name.name);
  return "";
}

}  // namespace

void AnalyticsHit::InventoryModified(const InventoryChange& change) {
  // The sign goes into the name and the size into the value: -50 of "FUEL" is "CurrencyUsedFUEL"
  // with 50. A change of 0 counts as gained.
  AnalyticsEvent event{"Currency" + std::string(change.amount < 0 ? "Used" : "Gained") +
                       std::string(change.key)};
  event.parameters["source"] = NameOf(change.source);
  // When no item is involved the key stands in, so itemId is filled from one or the other.
  event.parameters["itemId"] = std::string(change.itemId.empty() ? change.key : change.itemId);
  if (!change.currencyType.empty()) event.parameters["currency_type"] = std::string(change.currencyType);
  event.value = std::abs(change.amount);
  Report(std::move(event));
}

void AnalyticsHit::BikeUpgrade(std::string_view bikeId, std::string_view upgradeType, int level, int price) {
  std::string type(upgradeType), levelText = std::to_string(level);
  // The level is sent twice, under a common key and under one made from the type: type "engine" at
  // level 3 gives level = 3 and upgrade_engine = 3.
  Report({"BikeUpgraded",
          {{"bike_id", std::string(bikeId)},
           {"upgrade_type", type},
           {"level", levelText},
           {"upgrade_" + type, levelText}},
          static_cast<double>(price)});
}

void AnalyticsHit::BikeRatingModified(int change, std::string_view source) {
  // The change is widened to double before abs, since the lowest int has no positive counterpart
  // in int. A change of 0 is reported as gained.
  Report({change >= 0 ? "BikeRatingGained" : "BikeRatingUsed",
          {{"source", std::string(source)}},
          std::abs(static_cast<double>(change))});
}

// The step is part of the name, so each step is an event of its own: 4 gives "FTUEProgress4".
void AnalyticsHit::FTUEProgress(int step) { Report({"FTUEProgress" + std::to_string(step)}); }

void AnalyticsHit::BikeUnlock(std::string_view bikeId, int tier, std::string_view source) {
  Report({"BikeUnlocked", {{"source", std::string(source)}, {"bikeId", std::string(bikeId)}}});
  // Tier 2 gets a second event on top of the general one. The tier isn't among the parameters of
  // the first.
  if (tier == 2) Report({"UnlockBikeTier_2"});
}

void AnalyticsHit::BikePurchased(std::string_view bikeId, int tier, std::string_view source) {
  Report({"BikePurchased",
          {{"source", std::string(source)},
           {"bikeId", std::string(bikeId)},
           {"biketier", std::to_string(tier)}}});
}

void AnalyticsHit::SkinPurchased(std::string_view skinId, std::string_view purchaseMode, int price,
                                 std::string_view source) {
  // The purchase mode goes out under two keys with the same text, so a change to one has to be
  // made to the other.
  Report({"SkinPurchased",
          {{"itemId", std::string(skinId)},
           {"Currency", std::string(purchaseMode)},
           {"currency_type", std::string(purchaseMode)},
           {"source", std::string(source)}},
          static_cast<double>(price)});
}

void AnalyticsHit::BrandImpression(int amount) {
  Report({"BrandImpression", {}, static_cast<double>(amount)});
}

void AnalyticsHit::KelvoraCanImpression() { Report({"BrandImpressionCan", {}}); }

void AnalyticsHit::RaceFinish(int raceTimeMillis, int racePosition, std::string_view scene,
                              std::string_view bikeId) {
  Report({"RaceFinish",
          {{"position", std::to_string(racePosition)},
           {"scene", std::string(scene)},
           {"bikeId", std::string(bikeId)}},
          static_cast<double>(raceTimeMillis)});
}

void AnalyticsHit::NetworkRequestRetry(std::string_view url, int errorCount) {
  Report({"NetworkRetry", {{"url", WithoutQuery(url)}}, static_cast<double>(errorCount), ""});
}

void AnalyticsHit::NetworkError(long errorCode, std::string_view errorMsg, std::string_view url) {
  // The code is sent both as a text parameter and as the event's number.
  Report({"NetworkError",
          {{"error_code", std::to_string(errorCode)},
           {"error_message", std::string(errorMsg)},
           {"url", WithoutQuery(url)}},
          static_cast<double>(errorCode),
          ""});
}

void AnalyticsHit::Exception(std::string_view exception, long errorCode, std::string_view url) {
  Report({"Exception",
          {{"error_code", std::to_string(errorCode)},
           {"exception", std::string(exception)},
           {"url", WithoutQuery(url)}},
          static_cast<double>(errorCode),
          ""});
}

void AnalyticsHit::ReportBalance() {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return;
  // One event for each currency in the record, named after it; balances of 0 are sent too.
  for (const auto& [currency, amount] : player->currencies)
    Report({"BalanceCurrency" + currency, {}, static_cast<double>(amount)});
}

void AnalyticsHit::BackgroundReload(int seconds, std::string_view reason) {
  Report({"BackgroundReload", {{"reason", std::string(reason)}}, static_cast<double>(seconds), ""});
}

void AnalyticsHit::DeeplinkRedirect(std::string_view route, std::string_view focus,
                                    std::string_view parameter) {
  Report({"Deeplink",
          {{"deeplink_route", std::string(route)},
           {"deeplink_focus", std::string(focus)},
           {"deeplink_param", std::string(parameter)}},
          0,
          ""});
}

void AnalyticsHit::SettingChanged(std::string_view name, bool value) {
  // The setting's state travels as the text "True" or "False", as the parameters here are texts.
  Report({"SettingChanged",
          {{"setting_name", std::string(name)}, {"setting_value", value ? "True" : "False"}},
          0,
          ""});
}

namespace {

// "PVP_LADDER", "" outside of races.
std::string ModeName() {
  // NameOf gives the enumerator's name in Pascal case, which is then turned into capitals with
  // underscores.
  const RaceEvent* race = RaceEvent::Current();
  return race ? StringExtension::Ext_PascalCaseToSnakeCase(NameOf(race->GameMode), true) : "";
}

}  // namespace

void AnalyticsHit::RaceStart() {
  // The common event counts races of all modes, the second one those of the current mode. Outside
  // a race the mode is empty and the second name ends in "__".
  Report({"RaceStartCommon"});
  Report({"RaceStart__" + ModeName()});
  // EnterMenu adds the mode itself, so in "PVP_LADDER" the page is reported as "PVP_LADDER_RACE".
  EnterMenu("RACE");
  BrandImpression(1);
}

void AnalyticsHit::PlayerCrashed(bool scram) {
  // The level can be missing even during a race, so both pointers are checked before the id is
  // read. The crash is reported anyway, with an empty text in its place.
  const LevelData* level = RaceEvent::Current() ? RaceEvent::Current()->Level : nullptr;
  Report({"PlayerCrashed", {}, scram ? 1.0 : 0.0, level ? level->id : ""});
}

void AnalyticsHit::RaceAbort() {
  Report({"RaceAbortCommon"});
  Report({"RaceAbort__" + ModeName()});
}

void AnalyticsHit::RaceRestart() {
  Report({"RaceRestartCommon"});
  Report({"RaceRestart__" + ModeName()});
}

void AnalyticsHit::EnterMenu(std::string_view pageId) {
  std::string id(pageId);
  if (RaceEvent::Current()) id = ModeName() + "_" + id;
  // The id, with its prefix, is sent as a parameter and again as the closing text.
  Report({"MenuEntered", {{"menu_id", id}}, 0, id});
}

void AnalyticsHit::ReportLoadingTime(double seconds, LoadingSource source) {
  // The source goes into the closing text by name, and the duration is the event's number.
  Report({"LoadingTime", {}, seconds, NameOf(source)});
}

}  // namespace game

#include "server/storage/account_upgrades.h"

#include <algorithm>
#include <boost/json.hpp>
#include <stdexcept>

#include "game/data/find.h"
#include "server/storage/account.h"

namespace server {

namespace json = boost::json;

namespace {

// The first accounts got these flags when they were made.
void NoteFirstFeatures(json::object& account) {
  account["features"] = json::array{"Cornering", "LandingBoost", "Scrubs", "Tricks", "BigAir"};
}

json::array& ListAt(json::object& player, std::string_view record, std::string_view list) {
  json::value& holder = player[record];
  if (!holder.is_object()) holder.emplace_object();
  json::value& entries = holder.as_object()[list];
  return entries.is_array() ? entries.as_array() : entries.emplace_array();
}

void Give(json::array& owned, const json::value& prize) {
  if (!game::Contains(owned, prize)) owned.push_back(prize);
}

// Those who began before there was anything to choose have the same to choose from as new players.
void GiveFirstCosmetics(json::object& account) {
  json::object& player =
      account["player"].is_object() ? account["player"].as_object() : account["player"].emplace_object();
  auto give = [&player](std::string_view record, std::string_view list, const auto& ids) {
    for (const char* id : ids) Give(ListAt(player, record, list), id);
  };
  give("victoryAnimationTrack", "unlockedAnimations", kFirstVictoryAnimations);
  give("trailEffectTrack", "unlockedEffects", kFirstTrailEffects);
}

// The prizes that he hasn't got wait like a purchase that was cut short: the menu shows them, and has them
// booked.
class Parcel {
 public:
  void Add(const char* kind, const json::array& owned, const char* prize) {
    if (game::Contains(owned, json::value(prize))) return;
    json::value& prizes = reward_[kind];
    if (!prizes.is_array()) prizes.emplace_array();
    prizes.as_array().emplace_back(prize);
  }
  void HandTo(json::object& player, const char* id) const {
    if (reward_.empty()) return;
    json::value& waiting = player["unfinishedPurchases"];
    if (!waiting.is_array()) waiting.emplace_array();
    waiting.as_array().push_back({{"purchaseItemId", id}, {"reward", reward_}, {"uniqueTransactionId", id}});
  }

 private:
  json::object reward_;
};

// Some trails lie on earlier rows of the reputation track now. Whoever has emptied those gets them all the
// same, and who has earned the daily challenge can still fetch it.
void FollowTheTracksNewOrder(json::object& account) {
  constexpr std::pair<int, const char*> kMoved[] = {
      {90, "AUTUMN"}, {270, "BUBBLE"}, {450, "FROST"}, {720, "WISPS_CYAN"}};
  if (!account["player"].is_object()) return;
  json::object& player = account["player"].as_object();
  json::array& earned = ListAt(player, "reputationTrack", "unclaimed");
  for (json::value& row : earned)
    if (row == json::value(700)) row = 850;
  if (auto gone = std::ranges::find(earned, json::value(750)); gone != earned.end()) earned.erase(gone);
  const json::array emptied = ListAt(player, "reputationTrack", "claimed");
  const json::array effects = ListAt(player, "trailEffectTrack", "unlockedEffects");
  Parcel missed;
  for (const auto& [row, effect] : kMoved)
    if (game::Contains(emptied, json::value(row))) missed.Add("trailEffects", effects, effect);
  missed.HandTo(player, "track.order");
}

// Two crates gave way to a trail and goggles, and one of them lies further on. Who had emptied them gets the
// new prizes, and the crate isn't his a second time.
void FollowTheTracksNewPrizes(json::object& account) {
  if (!account["player"].is_object()) return;
  json::object& player = account["player"].as_object();
  const json::array emptied = ListAt(player, "reputationTrack", "claimed");
  Parcel missed;
  if (game::Contains(emptied, json::value(570)))
    missed.Add("trailEffects", ListAt(player, "trailEffectTrack", "unlockedEffects"), "COSMOS_BLUE");
  if (game::Contains(emptied, json::value(690))) {
    Give(ListAt(player, "reputationTrack", "claimed"), 810);
    const json::value& clothes = player["unlocks"];
    missed.Add("unlocks", clothes.is_array() ? clothes.as_array() : json::array(), "GOGGLES_GLACIER");
  }
  missed.HandTo(player, "track.prizes");
}

// Step N brings an account from version N to N + 1. A new field whose default suits old players needs none; a
// field that moves, or that follows from what a player has done, does. Add at the end, and change none.
constexpr void (*kSteps[])(json::object&) = {
    NoteFirstFeatures,
    GiveFirstCosmetics,
    FollowTheTracksNewOrder,
    FollowTheTracksNewPrizes,
};

}  // namespace

int AccountVersion() { return static_cast<int>(std::size(kSteps)); }

void UpgradeAccount(json::object& account) {
  const json::value* stored = account.if_contains("version");
  int64_t version = stored && stored->is_int64() ? std::max<int64_t>(stored->get_int64(), 0) : 0;
  if (version > AccountVersion()) throw std::runtime_error("the account was written by a later game");
  for (; version < AccountVersion(); ++version) kSteps[version](account);
  account["version"] = version;
}

void GiveFeatures(Account& account, const std::vector<std::string>& flags) {
  for (const std::string& flag : flags) {
    if (game::Contains(account.features, flag)) continue;
    account.features.push_back(flag);
    game::AddOnce(account.player.gameFlags, flag);
  }
}

}  // namespace server

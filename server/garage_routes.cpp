/*
 * Books six kinds of POST requests about bikes, skins and mentors on the player's account. Bike
 * and PurchaseSkin refuse an unknown id, but what the player can't have or pay simply ends the
 * handler. Each handler returns a default Answer, so the client can't tell from it whether
 * anything was booked. Upgrade and UpgradeMentor go step by step and keep the steps made before
 * one that fails.
 */
#include "game/data/bike_skins.h"
#include "game/data/find.h"
#include "game/data/tech_tree.h"
#include "server/account.h"
#include "server/routes.h"

// Bikes, upgrades, paint jobs and mentors. The game has changed its own copy already, so what a player can't
// have or pay is left out quietly, and the next start shows the truth.
namespace server {

namespace {

using game::PlayerData;
using game::UpgradeType;

const game::BikeData& Bike(const Request& request) {
  const game::BikeData* bike = game::BikeData::Find(request.Need("bikeId"));
  if (!bike) throw Refusal(400, "unknown bike");
  return *bike;
}

Answer Unlock(Request& request) {
  const game::BikeData& bike = Bike(request);
  const game::TechTreeData* tree = bike.TechTree();
  const game::TechTreeNode* node = tree ? tree->FindNodeByUnlock(&bike) : nullptr;
  // A node is found only in an existing tree, so testing node covers tree as well. The points are
  // compared with the price here, and having exactly as many is enough.
  if (node && !node->comingSoon && !tree->IsNodeUnlocked(node) && tree->CanUnlock(*node) &&
      tree->TechPoints() >= node->unlockPrice)
    request.account->player.LocalUnlockBike(bike, true);
  return {};
}

Answer Purchase(Request& request) {
  const game::BikeData& bike = Bike(request);
  PlayerData& player = request.account->player;
  const game::TechTreeData* tree = bike.TechTree();
  const game::TechTreeNode* node = tree ? tree->FindNodeByUnlock(&bike) : nullptr;
  // A bike that the player has already ends here, so a request sent twice doesn't pay twice. It
  // must also be unlocked first, by a request of its own.
  if (!node || player.bikes.Contains(bike.id) || !tree->IsNodeUnlocked(node)) return {};
  auto [currency, amount] = node->PurchasePrice();
  if (player.GetCurrency(currency) >= amount) player.LocalPurchaseBike(bike, true);
  return {};
}

// The tutorial's first bike, once and for nothing.
Answer Claim(Request& request) {
  const game::BikeData& bike = Bike(request);
  Account& account = *request.account;
  if (request.Get("coupon") != "FTUE" || bike.tier > 1 || game::Contains(account.coupons, "BIKE")) return {};
  if (account.player.IsFtueCompleted()) return {};
  // Recorded in the same account as the bike, so the two are saved together, and a second claim
  // stops at the check above.
  account.coupons.push_back("BIKE");
  account.player.LocalGiveBike(bike.id);
  return {};
}

Answer PurchaseSkin(Request& request) {
  const game::BikeSkinData* skin = game::BikeSkinData::Find(request.Need("skinId"));
  if (!skin) throw Refusal(400, "unknown skin");
  PlayerData& player = request.account->player;
  game::BikeTrack* track = player.bikes.Find(skin->bikeId);
  std::string currency = game::BikeSkinData::GetCurrencyKey(
      game::BikeSkinData::DeserializePurchaseMode(request.Get("purchaseMode")));
  // The order matters: the track is tested before it is used below, and the currency must be among
  // the skin's prices before anything asks what it costs in it.
  if (!track || !skin->Locked() || !skin->price.Contains(currency) || !skin->CanAfford(currency)) return {};
  player.AdjustCurrency(currency, -skin->PurchasePrice(currency));
  track->UnlockAndSelectSkin(skin);
  return {};
}

// Every entry of the price list must be covered. Rank tokens are counted for this bike, the rest
// comes from the player's currencies: a step for 500 SOFT_CURRENCY and 10 BIKE_RANK_TOKEN fails
// with 9 tokens, however much currency there is. UpgradePrice counts only when the list is empty.
bool CanPay(const PlayerData& player, const game::BikeData& bike, const game::BikeUpgrade& step) {
  for (const auto& [currency, amount] : step.price)
    if ((currency == "BIKE_RANK_TOKEN" ? player.GetBikeTokens(bike.id) : player.GetCurrency(currency)) <
        amount)
      return false;
  return !step.price.empty() || player.GetCurrency(step.UpgradePrice().first) >= step.UpgradePrice().second;
}

// The body names the levels reached; each step between them and the stored ones is paid for here.
Answer Upgrade(Request& request) {
  const game::BikeData& bike = Bike(request);
  Account& account = *request.account;
  PlayerData& player = account.player;
  auto wanted = request.Body<game::BikeUpgradeProgress>();
  const game::BikeUpgradeData* upgrades = bike.UpgradeData();
  if (!upgrades || !player.IsBikeAvailable(&bike)) return {};

  // Worked out once, before any step. The first step taken, in the order Engine to Rank, uses it
  // up, and the later ones are paid.
  bool free = request.Get("coupon") == "FTUE" && !player.IsFtueCompleted() &&
              !game::Contains(account.coupons, "UPGRADE");
  for (UpgradeType type : {UpgradeType::Engine, UpgradeType::Tires, UpgradeType::Suspension,
                           UpgradeType::Gearbox, UpgradeType::Rank}) {
    const auto& line = *upgrades->GetUpgradeData(type);
    for (int level = player.GetUpgradeLevel(&bike, type); level < wanted.GetLevel(type); ++level) {
      // line[level] is the step from level to level + 1. With five entries the last step leads
      // from 4 to 5, so a wanted 7 ends at 5. The size is tested first, which keeps the index in
      // range. The break leaves only this type; the next one still gets its turn.
      if (level >= static_cast<int>(line.size()) || (!free && !CanPay(player, bike, line[level]))) break;
      player.UpgradeBike(&bike, type, level + 1, free);
      if (free) account.coupons.push_back("UPGRADE");  // one step
      free = false;
    }
  }

  // Choosing among the paint jobs that one owns travels here too.
  const game::BikeSkinData* skin = game::BikeSkinData::Find(request.Get("skinId"));
  game::BikeTrack* track = player.bikes.Find(bike.id);
  if (skin && track && skin->bikeId == bike.id && !skin->Locked()) track->selectedSkin = skin->id;
  return {};
}

Answer UpgradeMentor(Request& request) {
  std::string mentorId = request.Need("mentorId");
  PlayerData& player = request.account->player;
  game::MentorTrack* track = player.mentors.Find(mentorId);
  const game::MentorData* mentor = game::MentorData::Find(mentorId);
  // Both are needed: the track holds the player's level and tokens, the mentor the costs.
  if (!track || !mentor) return {};
  int target = request.Number("toLevel");
  // A target at or below the present level does nothing. CanLevelUpMentor is asked again for each
  // level, as the tokens shrink on the way.
  while (track->level < target && player.CanLevelUpMentor(mentorId, track->level)) {
    // The entry at the present level holds the cost of leaving it.
    const game::MentorData::MentorLevel& level = mentor->levels[track->level];
    int price = level.levelUpCost.Get("SOFT_CURRENCY");
    // Levels gained on earlier turns stay, and nothing has been taken for this one yet.
    if (player.GetCurrency("SOFT_CURRENCY") < price) break;
    player.AdjustCurrency("SOFT_CURRENCY", -price);
    // Tokens beyond the limit carry over: 25 with a limit of 10 leaves 15 towards the next level.
    track->tokens -= level.tokenLimit;
    ++track->level;
  }
  return {};
}

}  // namespace

// Ties each path to its handler; the handlers have no other way in, as they are local to this
// file.
std::vector<Route> GarageRoutes() {
  return {{"POST", "/api/bikes/unlock", Unlock},    {"POST", "/api/bikes/purchase", Purchase},
          {"POST", "/api/bikes/claim", Claim},      {"POST", "/api/bikes/skins/purchase", PurchaseSkin},
          {"POST", "/api/bikes/upgrades", Upgrade}, {"POST", "/api/mentors/upgrade", UpgradeMentor}};
}

}  // namespace server

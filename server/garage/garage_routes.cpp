/*
 * Books six kinds of POST requests about bikes, skins and mentors on the player's account. Each
 * handler looks up what the request names, checks it with Require, changes request.account->player
 * and ends in Booked; Report passes on the deeds. A check that fails throws, and Upgrade and
 * UpgradeMentor may have raised some levels by then. The caller therefore must not save the
 * account when a Refusal comes out.
 */
#include "server/garage/garage_routes.h"

#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/find.h"
#include "game/data/rewards/claim_answers.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

// Bikes, upgrades, paint jobs and mentors. The game has checked and changed its own copy already, so what a
// player can't have or pay means that the two records differ: nothing of it is booked, and the game reloads.
namespace server {

namespace {

using game::PlayerData;
using game::UpgradeType;

// An id that the tables don't know is a bad request, 400, in contrast to the 409 of Require for
// something the player can't have.
const game::BikeData& Bike(const Request& request) {
  const game::BikeData* bike = game::BikeData::Find(request.Need("bikeId"));
  if (!bike) throw Refusal(400, "unknown bike");
  return *bike;
}

void Require(bool allowed, const char* otherwise) {
  if (!allowed) throw Refusal(409, otherwise);
}

// Call this before touching bike.TechTree(): it refuses a bike without a tree, and Unlock and
// Purchase use the pointer afterwards without asking again.
const game::TechTreeNode& NodeOf(const game::BikeData& bike) {
  Require(bike.TechTree(), "the bike is not for sale");
  return *bike.TechTree()->FindNodeByUnlock(&bike);
}

// Each of the tutorial's presents is given once, and only while it lasts.
bool RedeemCoupon(Request& request, const char* present) {
  Account& account = *request.account;
  if (request.Get("coupon") != "FTUE" || account.player.IsFtueCompleted()) return false;
  if (game::Contains(account.coupons, present)) return false;
  // A true answer has already spent the present, so ask only after the other conditions hold. The
  // names are separate: "BIKE" and "UPGRADE" can each be redeemed once.
  account.coupons.push_back(present);
  return true;
}

// The shared ending of all six handlers, also of those that upgrade nothing, so they all answer
// with the same kind of response.
Answer Booked(const Request& request) { return WithStates(request, game::BikeUpgradeResponse{}); }

Answer Unlock(Request& request) {
  const game::BikeData& bike = Bike(request);
  const game::TechTreeNode& node = NodeOf(bike);
  Require(bike.TechTree()->CanUnlockNow(node), "the bike can't be unlocked");
  request.account->player.LocalUnlockBike(bike, true);
  Report(request, {Deed::Kind::BikeUnlocked, 1, bike.id});
  return Booked(request);
}

// Unlocking and buying are separate requests: the node must be in the state Purchasable, so
// neither a locked bike nor one in any other state gets as far as the price. A balance equal to
// the price is enough.
Answer Purchase(Request& request) {
  const game::BikeData& bike = Bike(request);
  const game::TechTreeNode& node = NodeOf(bike);
  PlayerData& player = request.account->player;
  Require(bike.TechTree()->StateOf(node) == game::TechTreeData::NodeState::Purchasable,
          "the bike can't be bought");
  auto [currency, amount] = node.PurchasePrice();
  Require(player.GetCurrency(currency) >= amount, "the bike can't be paid");
  player.LocalPurchaseBike(bike, true);
  Report(request, {Deed::Kind::BikeBought, 1, bike.id});
  return Booked(request);
}

Answer Claim(Request& request) {
  const game::BikeData& bike = Bike(request);
  // The tier stands first, so that asking for a bigger bike doesn't use up the coupon. This
  // handler reports no deed.
  Require(bike.tier <= 1 && RedeemCoupon(request, "BIKE"), "the bike is no present");
  request.account->player.LocalGiveBike(bike.id);
  request.account->player.recentBike = bike.id;
  return Booked(request);
}

Answer PurchaseSkin(Request& request) {
  const game::BikeSkinData* skin = game::BikeSkinData::Find(request.Need("skinId"));
  if (!skin) throw Refusal(400, "unknown skin");
  PlayerData& player = request.account->player;
  game::BikeTrack* track = player.bikes.Find(skin->bikeId);
  std::string currency = game::BikeSkinData::GetCurrencyKey(
      game::BikeSkinData::DeserializePurchaseMode(request.Get("purchaseMode")));
  // Without a track for the skin's bike there is nothing to unlock it on. The currency comes from
  // the request, so it must be among the skin's prices before PriceToPay is asked for it.
  Require(track && skin->Locked() && skin->price.Contains(currency), "the skin can't be bought");
  int price = skin->PriceToPay(currency);
  Require(player.GetCurrency(currency) >= price, "the skin can't be paid");
  // Taken only after every check has passed; 300 held against a price of 300 leaves 0.
  player.AdjustCurrency(currency, -price);
  track->UnlockAndSelectSkin(skin);
  Report(request, {Deed::Kind::SkinBought, 1, skin->bikeId, skin->id});
  return Booked(request);
}

// The body names the levels reached; each step between them and the stored ones is paid for here.
Answer Upgrade(Request& request) {
  const game::BikeData& bike = Bike(request);
  PlayerData& player = request.account->player;
  auto wanted = request.Body<game::BikeUpgradeProgress>();
  Require(player.IsBikeAvailable(&bike), "the bike is somebody else's");

  for (UpgradeType type : {UpgradeType::Engine, UpgradeType::Tires, UpgradeType::Suspension,
                           UpgradeType::Gearbox, UpgradeType::Rank}) {
    // With a stored level of 2 and a wanted one of 5 this runs three times and raises to 3, 4 and
    // 5. A wanted level at or below the stored one does nothing, so levels can't be lowered.
    for (int level = player.GetUpgradeLevel(&bike, type); level < wanted.GetLevel(type); ++level) {
      // Reads the player's present level, so UpgradeBike has to run before the next turn.
      const game::BikeUpgrade* step = player.GetNextUpgrade(&bike, type);
      Require(step, "there is no such level");
      // True for one step at most: the first one in the order of the types above, Engine to Rank.
      bool free = RedeemCoupon(request, "UPGRADE");
      Require(free || player.CanAfford(step->FullPrice(), bike.id), "the upgrade can't be paid");
      player.UpgradeBike(&bike, type, level + 1, free);
      Deed::Kind kind = type == UpgradeType::Rank ? Deed::Kind::RankRaised : Deed::Kind::PartUpgraded;
      Report(request, {kind, 1, bike.id, game::BikeUpgradeProgress::SerializeUpgradeType(type)});
    }
  }

  // Choosing among the paint jobs that one owns travels here too.
  const game::BikeSkinData* skin = game::BikeSkinData::Find(request.Get("skinId"));
  game::BikeTrack* track = player.bikes.Find(bike.id);
  if (skin && track && skin->bikeId == bike.id && !skin->Locked()) track->selectedSkin = skin->id;
  return Booked(request);
}

Answer UpgradeMentor(Request& request) {
  std::string mentorId = request.Need("mentorId");
  PlayerData& player = request.account->player;
  const int before = player.GetMentorLevel(mentorId);
  // The level is read anew on each turn, and LevelUpMentor either raises it or ends the request.
  for (int target = request.Number("toLevel"); player.GetMentorLevel(mentorId) < target;)
    Require(player.LevelUpMentor(mentorId), "there is no such level, or it can't be paid");
  // Counts the levels gained: from 3 to 5 reports 2, and a target already reached reports 0.
  Report(request, {Deed::Kind::MentorUpgraded, player.GetMentorLevel(mentorId) - before, "", mentorId});
  return Booked(request);
}

}  // namespace

// The handlers are local to this file and are reached through this table alone, so a new one needs
// its entry here.
std::vector<Route> GarageRoutes() {
  return {{"POST", "/api/bikes/unlock", Unlock},    {"POST", "/api/bikes/purchase", Purchase},
          {"POST", "/api/bikes/claim", Claim},      {"POST", "/api/bikes/skins/purchase", PurchaseSkin},
          {"POST", "/api/bikes/upgrades", Upgrade}, {"POST", "/api/mentors/upgrade", UpgradeMentor}};
}

}  // namespace server

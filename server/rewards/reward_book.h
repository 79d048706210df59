#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "game/data/rewards/lootbox.h"
#include "server/requests/request.h"

namespace game {
struct LootboxPurchase;
struct RewardTrackItemBase;
}  // namespace game

// Every reward becomes a bag, and every bag is booked by the code that the game runs on the answer:
//
//   answer.rewards = Give(request, RewardOf(request, item));
//
// What the tables don't know is never passed over: it throws, the request is taken back, and the reward can
// still be claimed when the table has been mended.
namespace server {

// What these stand for; boxes and draws are rolled. Nothing is booked yet, and a sub-item is not included.
game::LootboxReward RewardOf(Request& request, const game::RewardTrackItemBase& item);
game::LootboxReward RewardOf(Request& request, const game::LootboxPurchase& offer);
// Throws when a track promises what can't be claimed there: the game would mark it as collected, and never
// ask for it.
class PrizeCheck {
 public:
  explicit PrizeCheck(const std::filesystem::path& content);
  void operator()(const game::RewardTrackItemBase& item) const;

 private:
  std::vector<std::string> boxes_;
};
std::string GameEventOf(const game::RewardTrackItemBase& item);  // empty unless it opens a move or a mode

// Checks a bag, turns the tokens that the player has no more use for into money, and numbers its alerts.
game::LootboxReward Prepare(Request& request, game::LootboxReward bag);
void Book(const game::LootboxReward& prepared);

// Both at once. The answer must carry the bag that comes back.
game::LootboxReward Give(Request& request, game::LootboxReward bag);

// What is owed to a player by something that is over. Nobody can ask for it again, and thrown on, an unknown
// reward would shut him out for good: it is logged and left out, and he gets the rest.
void AddOwed(game::LootboxReward& bag, const std::function<game::LootboxReward()>& prize);
// It waits for him in a box, which the menu opens as it does with a purchase that was cut short. `offer` is
// that of the shop whose box the game shows.
void LeaveInMenu(Request& request, const std::string& offer, const std::string& transaction,
                 game::LootboxReward bag);

// The other way round: takes what something costs, or refuses it.
void Pay(const Request& request, std::string_view currency, int price);

// The answer when nothing is sold or given. The game shows the reason as a text, or as it is when no text has
// that key.
Answer RefusePurchase(const char* reason);

}  // namespace server

#pragma once

#include <string>
#include <vector>

#include "server/rewards/goods.h"
#include "server/subjects/subject.h"

namespace server {

// content/server/lootboxes.json.
struct LootboxTable {
  static LootboxTable Read(const std::filesystem::path& content);

  struct Card {
    FIELDS(Card, goods, ids, least, most, growing, moreEachTier, weight)
    Goods goods = Goods::Currency;
    std::vector<std::string> ids;  // one of these; see OwnChoices when there are none
    int least = 1, most = 1;
    bool growing = false;  // like the pay of a race in the box's tier: for cash and tech points
    int moreEachTier = 0;  // above the first
    int weight = 1;
  };
  struct Box {
    FIELDS(Box, id, always, draws, cards)
    std::string id;  // also the id of its look
    std::vector<Card> always;
    int draws = 0;  // from `cards`, none twice
    std::vector<Card> cards;
  };

  FIELDS(LootboxTable, surplusMentorToken, surplusBikeToken, owned, boxes)
  game::Reward surplusMentorToken, surplusBikeToken;  // what one is worth to a player who can't use it
  // In store tokens, what he gets for what he has already: by slot of clothing, "Trail", "VictoryAnimation".
  engine::OrderedMap<std::string, int> owned;
  std::vector<Box> boxes;
};

// What is in a box is rolled here, from the player and the number of boxes that he has opened: asking again
// after a failure gives no second chance.
class Lootboxes : public Subject {
 public:
  explicit Lootboxes(const std::filesystem::path& content);  // throws when a box names what doesn't exist
  const LootboxTable& table() const { return table_; }

  // Without a tier it is worth what the player's best bike is. `mentorId` is whom the box's mentor tokens are
  // for, if anybody in particular. Reports the deed.
  static game::LootboxReward Roll(Request& request, const std::string& boxId, int tier = 0,
                                  const std::string& mentorId = "");
  // `count` tokens in up to `piles` piles, for the player's own mentors or bikes.
  static void DrawTokens(Request& request, game::LootboxReward& bag, Goods kind, int count, int piles);

 private:
  LootboxTable table_;
};

}  // namespace server

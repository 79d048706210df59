/*
 * Rolls the contents of boxes from a table that is checked once, when the subject is built. Roll
 * deals the fixed cards first and then draws from the weighted ones, while DrawTokens spreads a
 * number of tokens over several owners. Both take their dice from NextDice, which moves the
 * player's counter on, and both choose through Choices, so that a card without a use for the
 * player is passed over. What they deal goes into the bag through Put.
 */
#include "server/rewards/lootboxes.h"

#include <algorithm>

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/growth.h"
#include "game/data/tables.h"
#include "server/calendar/dice.h"
#include "server/storage/account.h"

namespace server {

SUBJECT(Lootboxes);

namespace {

using Card = LootboxTable::Card;

struct BoxesOpened {
  FIELDS(BoxesOpened, count)
  int64_t count = 0;
};

// The counter is part of the seed and rises with each call, so two draws in one request get
// different dice. DrawTokens moves it on as well.
Dice NextDice(const Request& request) {
  return Dice(request.worldSeed, "box", request.playerId, request.account->State<BoxesOpened>().count++);
}

// What the player has a use for. Tokens that he hasn't, and a bike that he has, are still worth money; the
// points of a tree without locked bikes buy store tokens.
std::vector<std::string> Choices(Goods kind, std::vector<std::string> ids) {
  // Falls back in two steps: a card without ids takes the player's own choices, and when none of
  // them is wanted, kinds with a worth of their own keep the full list. For the others the result
  // is empty.
  if (ids.empty()) ids = OwnChoices(kind);
  std::erase_if(ids, [kind](const std::string& id) { return !IsKnown(kind, id); });
  std::vector<std::string> wanted = ids;
  std::erase_if(wanted, [kind](const std::string& id) { return !IsWanted(kind, id); });
  const bool worthSomething = kind == Goods::MentorTokens || kind == Goods::BikeTokens ||
                              kind == Goods::Bike || kind == Goods::TechPoints;
  return wanted.empty() && worthSomething ? ids : wanted;
}

void CheckBox(const LootboxTable::Box& box) {
  for (const std::vector<Card>* cards : {&box.always, &box.cards})
    for (const Card& card : *cards) {
      // A weight of 0 is refused here because Roll uses it to mark cards that can't be drawn.
      if (card.least < 0 || card.most < card.least || card.moreEachTier < 0 || card.weight < 1)
        throw UnknownReward(box.id + " has a card with impossible numbers");
      for (const std::string& id : card.ids)
        if (!IsKnown(card.goods, id)) throw UnknownReward("'" + id + "' in " + box.id);
    }
}

}  // namespace

LootboxTable LootboxTable::Read(const std::filesystem::path& content) {
  return ReadServerTable<LootboxTable>(content, "lootboxes");
}

Lootboxes::Lootboxes(const std::filesystem::path& content) : table_(LootboxTable::Read(content)) {
  for (const LootboxTable::Box& box : table_.boxes) CheckBox(box);
  for (const game::Reward& worth : {table_.surplusMentorToken, table_.surplusBikeToken})
    if (!IsKnown(Goods::Currency, worth.id)) throw UnknownReward("'" + worth.id + "' for surplus tokens");
}

game::LootboxReward Lootboxes::Roll(Request& request, const std::string& boxId, int tier,
                                    const std::string& mentorId) {
  if (tier < 1) tier = game::BestTier(request.account->player);
  const LootboxTable::Box* box = game::FindById(request.subjects->Get<Lootboxes>().table_.boxes, boxId);
  if (!box) throw UnknownReward("box '" + boxId + "'");
  Dice dice = NextDice(request);
  game::LootboxReward bag;
  int dealt = 0;
  // A named mentor is taken without asking whether he has a use for the tokens.
  auto choices = [&mentorId](const Card& card) {
    bool named = card.goods == Goods::MentorTokens && !mentorId.empty();
    return named ? std::vector{mentorId} : Choices(card.goods, card.ids);
  };
  auto deal = [&](const Card& card) {
    std::string id = dice.Pick(choices(card));
    const int amount = dice.Between(card.least, card.most);
    // The first tier adds nothing: with 10 rolled, 5 more each tier and tier 3, the card gives 10
    // + 5 * 2 = 20. A growing card ignores this.
    const int64_t more = int64_t{card.moreEachTier} * (tier - 1);
    Put(bag, card.goods, id, card.growing ? game::Grown(id, amount, tier) : game::Sum(amount, more));
    ++dealt;
  };

  for (const Card& card : box->always)
    if (!choices(card).empty()) deal(card);
  std::vector<int> weights;
  for (const Card& card : box->cards) weights.push_back(choices(card).empty() ? 0 : card.weight);
  // Stops early when no weight is left: weights of 3, 0 and 1 allow two draws, even if the box
  // asks for three.
  for (int draw = 0; draw < box->draws && std::ranges::any_of(weights, std::identity()); ++draw) {
    size_t drawn = dice.Weighted(weights);
    weights[drawn] = 0;
    deal(box->cards[drawn]);
  }
  // A box with nothing but tokens for mentors brings the first of them along.
  const game::DataContext& context = game::DataContext::Current();
  // The second call names a mentor, so it can't come here again. It returns before the report
  // below, which leaves one deed for the box.
  if (dealt == 0 && mentorId.empty() && context.player->mentors.empty() &&
      !context.tables->mentors->mentors.empty())
    return Roll(request, boxId, tier, context.tables->mentors->mentors.front().id);
  if (dealt == 0) throw UnknownReward("box '" + boxId + "' has nothing for this player");
  Report(request, {.kind = Deed::Kind::BoxOpened, .itemId = boxId});
  return bag;
}

void Lootboxes::DrawTokens(Request& request, game::LootboxReward& bag, Goods kind, int count, int piles) {
  std::vector<std::string> owners = Choices(kind, {});
  // Must precede the clamp, whose upper bound would otherwise be 0 and lie below its lower bound
  // of 1.
  if (owners.empty()) throw UnknownReward("tokens for a player who has nobody to give them to");
  NextDice(request).Shuffle(owners);
  piles = std::clamp(std::min(piles, count), 1, static_cast<int>(owners.size()));
  // The remainder goes to the first piles, one token each: 10 tokens in 3 piles make 4, 3 and 3.
  for (int pile = 0; pile < piles; ++pile)
    Put(bag, kind, owners[pile], count / piles + (pile < count % piles));
}

}  // namespace server

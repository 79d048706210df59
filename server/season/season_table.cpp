/*
 * Reads the season table and turns it into the season as one player gets it. Loading builds and
 * checks the prizes of all levels for each season, so a bad one stops the start and not a claim.
 * Later the tier sets the amounts of currency, and what the player owns or has collected decides
 * which prizes are exchanged.
 */
#include "server/season/season_table.h"

#include "game/data/find.h"
#include "game/data/rewards/growth.h"
#include "server/rewards/goods.h"
#include "server/rewards/reward_book.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

using Item = game::SeasonRewardTrackItemData;
using Goal = game::RewardTrackItemBase::GoalType;

bool OwnedAlready(const Item& item) {
  return (item.Goal() == Goal::UnlockClothing && !IsWanted(Goods::Clothing, item.parameter)) ||
         (item.Goal() == Goal::UnlockTrailEffect && !IsWanted(Goods::Trail, item.parameter));
}

}  // namespace

SeasonTable SeasonTable::Read(const std::filesystem::path& content) {
  auto table = ReadServerTable<SeasonTable>(content, "season");
  const PrizeCheck check(content);
  // Levels are checked once for each season because a prize may point into that season's own list,
  // where a place that is missing makes `at` throw.
  for (const Season& season : table.seasons)
    for (const Level& level : table.levels)
      for (const Prize& prize : {level.free, level.premium})
        check(table.ItemOf(season, level.score, prize, 1));
  if (table.seasons.empty()) throw std::runtime_error("there are no seasons");
  return table;
}

Item SeasonTable::ItemOf(const Season& season, int score, const Prize& prize, int tier) const {
  // A negative `own` means the prize itself; 2 means the third of the season's own prizes. That
  // one is taken as it stands, without following its `own` again.
  const Prize& given = prize.own < 0 ? prize : season.own.at(size_t(prize.own));
  Item item;
  item.score = score;
  item.type = given.type;
  item.parameter = given.parameter;
  item.lootboxTier = std::max(tier, 1);
  // For currencies the parameter is an amount written as text, which is grown by the tier and
  // written back.
  if (item.IsCurrency())
    item.parameter = std::to_string(game::Grown(item.type, std::atoi(item.parameter.c_str()), tier));
  return item;
}

game::SeasonData SeasonTable::SeasonFor(const Period& period, int tier, const game::SeasonTrack& held) const {
  const Season& season = period.Pick(seasons);
  game::SeasonData data;
  data.id = "season-" + std::to_string(period.number);
  data.mainImageURL = season.picture;
  data.number = static_cast<int>(period.number);
  data.seasonName = "SEASON_" + season.id;
  data.startsAt = period.start;
  data.endsAt = period.end;
  data.seasonRewardTrack.id = season.id;
  auto add = [&](int score, const Prize& prize, const game::SeasonRewardTrackState& half) {
    Item item = ItemOf(season, score, prize, tier);
    // A jacket that the player got elsewhere becomes the table's `owned` prize while this level is
    // unclaimed. Once the level is claimed the jacket is shown again, since he may own it from
    // here.
    if (!half.IsClaimed(score) && OwnedAlready(item)) item = ItemOf(season, score, owned, tier);
    data.seasonRewardTrack.rewardTrack.push_back(std::move(item));
  };
  for (const Level& level : levels) {
    add(level.score, level.free, held.freeTrackState);
    add(level.score, level.premium, held.paidTrackState);
  }
  return data;
}

const SeasonTable::Mission* SeasonTable::FindMission(const std::string& id) const {
  // Daily missions are searched first, so they win if an id stands in both lists. Null when it is
  // in neither.
  const Mission* mission = game::FindById(daily, id);
  return mission ? mission : game::FindById(repeated, id);
}

}  // namespace server

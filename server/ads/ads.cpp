/*
 * Pays for rewarded videos with fuel, or with a second payout of a finished race. AddOffers marks
 * a ladder race as open to doubling, and Reward pays only for a race that bears this mark and
 * hasn't been doubled. The daily counters live in WatchedVideos and are reached through Watched,
 * which resets them when a new day begins. Reward tests the limit again, because other races may
 * have used it up since the offer was made.
 */
#include <algorithm>

#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/find.h"
#include "game/data/player/fuel_for_video.h"
#include "game/data/rewards/shop.h"
#include "platform/videos/offers/video_offer.h"
#include "server/calendar/calendar.h"
#include "server/races/announced_race.h"
#include "server/rewards/reward_book.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

// What rewarded videos earn. Nobody can prove that one was watched, so the daily limits are all that holds.
namespace server {

namespace {

using platform::VideoOffer;

constexpr const char* kDoubling = "DoubleResults";
constexpr size_t kRememberedRaces = 100;  // more than can be doubled while a race is kept

struct WatchedVideos {
  FIELDS(WatchedVideos, days, fuelToday, doubledToday, doubledRaces)
  Bookmark days;
  int fuelToday = 0, doubledToday = 0;
  std::vector<std::string> doubledRaces;
};

WatchedVideos& Watched(Request& request) {
  auto& watched = request.account->State<WatchedVideos>();
  // TurnTo gives a value only on the first request of a new day. doubledRaces is kept, so a race
  // doubled before midnight can't be doubled again after it.
  if (watched.days.TurnTo(kDays, request.now)) watched.fuelToday = watched.doubledToday = 0;
  return watched;
}

bool MayDouble(Request& request) { return Watched(request).doubledToday < VideoOffer::Of(kDoubling).perDay; }

// The answer holds the fuel that the player has now, also when the video earned none.
Answer Fuel(Request& request) {
  VideoOffer offer = VideoOffer::Of("FuelPrompt");
  // The game names the amount, but gets no more than the offer holds. Zero or less earns nothing
  // and doesn't use up a video.
  int amount = std::min(request.Number("amount"), offer.rewardAmount);
  game::Fuel& tank = request.account->player.fuel;
  WatchedVideos& watched = Watched(request);
  if (amount > 0 && watched.fuelToday < offer.perDay) {
    ++watched.fuelToday;
    tank.Credit(amount, request.now);
  }
  const bool more = watched.fuelToday < offer.perDay;
  // When the day's last video is used up, the second value is the end of the day, the next
  // midnight UTC, from which videos earn fuel again. Otherwise it is 0.
  return Json(game::FuelForVideo{tank, more ? 0 : watched.days.settledUntil.value_or(0)});
}

// The money and tech points of that place once more. Reputation can only be ridden for.
game::LootboxReward SecondHelping(const game::RewardPlacement& place, const game::BikeData* bike) {
  game::LootboxReward bag;
  for (const game::ResourceGain& gain : place.currencyGain)
    if (gain.TotalGain() > 0) bag.currencies[gain.resourceId] = gain.TotalGain();
  const game::ResourceGain* points = place.GetTechPointsGain();
  // Tech points belong to the tree of the bike that was ridden. Without a known bike or a tree
  // only the money is doubled.
  const game::TechTreeData* tree = bike ? bike->TechTree() : nullptr;
  if (tree && points && points->TotalGain() > 0) bag.techPoints[tree->id] = points->TotalGain();
  return bag;
}

Answer Reward(Request& request) {
  std::string uuid = request.Get("identifier");
  // All tests come before the first change, so a refused request uses up nothing of the day's
  // limit.
  std::optional<StoredRace> stored = FindRace(request, uuid);
  if (!stored || !stored->finished) return RefusePurchase("no such race has been finished");
  const game::RaceRewardsPvp& rewards = stored->race.rewards;
  const game::RewardPlacement* place = rewards.ForPosition(stored->position);
  if (!place || !rewards.CanDoubleViaAd() || rewards.adPlacement->adPlacement != request.Get("adPlacement"))
    return RefusePurchase("that race had no such offer");
  WatchedVideos& watched = Watched(request);
  if (game::Contains(watched.doubledRaces, uuid)) return RefusePurchase("that race has been doubled already");
  if (!MayDouble(request)) return RefusePurchase("no more races can be doubled today");

  ++watched.doubledToday;
  watched.doubledRaces.push_back(uuid);
  // One race is added at a time, so dropping the oldest is enough: the 101st pushes out the first.
  if (watched.doubledRaces.size() > kRememberedRaces)
    watched.doubledRaces.erase(watched.doubledRaces.begin());
  game::PurchaseResponse answer{.uniqueTransactionId = uuid, .purchaseItemId = kDoubling};
  answer.rewards = Give(request, SecondHelping(*place, game::BikeData::Find(stored->race.bikeId)));
  return WithStates(request, answer);
}

class Ads : public Subject, public RaceSponsor {
 public:
  std::vector<Route> Routes() const override {
    return {{"POST", "/api/ad/fuel", Fuel}, {"POST", "/api/ad/reward", Reward}};
  }

  void AddOffers(Request& request, Race& race) override {
    // Reward finds the race by its uuid, so one without can't have an offer. Making the offer
    // doesn't count against the limit; only Reward does that.
    if (race.Mode() != game::GameMode::PvpLadder || race.practice || race.uuid.empty() || !MayDouble(request))
      return;
    race.rewards.adPlacement = {.adPlacement = kDoubling, .identifier = race.uuid, .location = "RaceResults"};
  }
};

}  // namespace

SUBJECT(Ads);

}  // namespace server

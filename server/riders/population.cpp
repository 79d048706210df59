/*
 * Invents the riders and teams of a world from the tables and the world's seed. The constructor
 * gives each rider a seed, Dress and GiveCareer turn it into looks and a career, and FormTeams
 * comes last because it points into the finished riders_. Bikes, paints and clothes are chosen by
 * Favourite, whose rolls follow from a seed, a label and the item's id. Asking again therefore
 * gives the same answer, on which Card relies. Team and Card are put together on request, as the
 * members' last visits depend on the time.
 */
#include "server/riders/population.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "game/data/bikes/bike_skins.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/tables.h"
#include "server/calendar/calendar.h"
#include "server/calendar/dice.h"
#include "server/riders/activity.h"
#include "server/riders/course.h"

namespace server {

namespace {

using game::ClothingData;

const game::Tables& Tables() { return *game::DataContext::Current().tables; }

// The pointers lead into `items`, so that vector must outlive them.
template <class Item>
std::vector<const Item*> Addresses(const std::vector<Item>& items) {
  std::vector<const Item*> all;
  for (const Item& item : items) all.push_back(&item);
  return all;
}

// Every item is rolled for by itself, so one that is added to a table wins some riders over and leaves the
// others as they were. Null without any.
template <class Item>
const Item* Favourite(int64_t seed, std::string_view what, const std::vector<const Item*>& items) {
  // The highest roll wins. With rolls of 0.2, 0.9 and 0.4 the second item is taken, and a new
  // fourth one changes that only if it rolls above 0.9.
  auto liking = [&](const Item* item) { return Dice(seed, what, item->id).Fraction(); };
  return items.empty() ? nullptr : std::ranges::max(items, {}, liking);
}

template <class Item>
std::string FavouriteId(int64_t seed, std::string_view what, const std::vector<const Item*>& items) {
  const Item* item = Favourite(seed, what, items);
  return item ? item->id : "";
}

game::ColorData FavouriteColor(int64_t seed, const std::vector<game::ProfileDatabase::ColorData>& palette) {
  const auto* entry = Favourite(seed, "colour", Addresses(palette));
  if (!entry) return {};
  auto channel = [](float value) { return static_cast<int>(std::lround(value * 255)); };
  return {channel(entry->color.r), channel(entry->color.g), channel(entry->color.b), entry->id};
}

// An id in the form of a player's.
std::string PublicId(int number) {
  char id[37];
  std::snprintf(id, sizeof id, "52696465-7200-4000-8000-%012d", number);
  return id;
}

// "Mika", "Juno27" and "GritBadger", none twice.
std::vector<std::string> Names(const RiderTable& table, int64_t worldSeed) {
  // 100 given names, 10 manners and 20 creatures make 2 * 100 + 10 * 20 = 400 names. One run of
  // dice numbers and shuffles them, so a change to the lists can rename riders who were there
  // before.
  Dice dice(worldSeed, "names");
  std::vector<std::string> names;
  for (const std::string& name : table.givenNames) {
    names.push_back(name);
    names.push_back(name + std::to_string(dice.Between(2, 99)));
  }
  for (const std::string& manner : table.manners)
    for (const std::string& creature : table.creatures) names.push_back(manner + creature);
  dice.Shuffle(names);
  return names;
}

void Dress(Rider& rider) {
  using enum ClothingData::ClothingGroup;
  Dice dice(rider.seed, "look");
  auto gender = dice.Chance(0.5) ? ClothingData::Gender::Male : ClothingData::Gender::Female;
  rider.look.selectedGender = ClothingData::SerializeGender(gender);
  game::AvatarConstructInfo& worn = *rider.look.ForGender(gender);
  worn.skinTone = dice.Between(0, 7);
  // The first pair sets the type for the others. Top and accessory are rolled for separately at
  // one in four, so about one rider in sixteen wears both.
  for (auto [group, chance] :
       {std::pair(Outfit, 1.0), {Helmet, 1}, {Goggles, 1}, {Top, 0.25}, {Accessory, 0.25}}) {
    std::vector<const ClothingData*> clothes = ClothingData::FindSet(group, gender);
    std::erase_if(clothes, [gender](const ClothingData* item) { return IsNothing(*item, gender); });
    const ClothingData* item = Favourite(rider.seed, "clothes", clothes);
    // The roll stands before the test of the item, so that it is made even for a group without
    // clothes and the later groups keep theirs.
    if (dice.Chance(chance) && item) worn.clothing.push_back(item->id);
  }
  rider.victoryAnimation =
      FavouriteId(rider.seed, "cheer", Addresses(Tables().victoryAnimations->victoryAnimations));
  const game::ProfileDatabase& icons = game::DataManager::PlayerProfileDatabase();
  rider.icon = {FavouriteId(rider.seed, "icon", Addresses(icons.sprites)),
                FavouriteColor(rider.seed, icons.foregroundColors),
                FavouriteColor(rider.seed, icons.backgroundColors)};
}

// Depends only on the seed, the tier and the table, so Card finds the bike that GiveCareer chose.
// Null if the tier has none that is shown.
const game::BikeData* BikeOfTier(const Rider& rider, int tier) {
  std::vector<const game::BikeData*> bikes = Addresses(Tables().bikes->bikes);
  std::erase_if(bikes, [tier](const game::BikeData* bike) { return bike->hidden || bike->tier != tier; });
  return Favourite(rider.seed, "bike", bikes);
}

std::string Paint(const Rider& rider, const game::BikeData* bike) {
  return FavouriteId(rider.seed, "paint", game::BikeSkinData::FindSkinsForBike(bike));
}

// Who has come far has a better bike, more reputation, and mostly more skill.
void GiveCareer(Rider& rider, const RiderTable::Tier& stage) {
  constexpr int kMostLevels = 5;
  Dice dice(rider.seed, "career");
  const double progress = dice.Fraction();  // through his tier
  rider.tier = stage.tier;
  if (const game::BikeData* bike = BikeOfTier(rider, stage.tier)) {
    // A progress of 0.7 gives 0.7 * 5 = 3.5, cut to level 3 for the first four upgrades; the fifth
    // stays at 0.
    const int level = static_cast<int>(progress * kMostLevels);
    rider.bikeId = bike->id;
    rider.skinId = Paint(rider, bike);
    rider.power = PowerOf(game::PlayerData().GetBikeStats(bike, {level, level, level, level, 0}));
  }
  // The sum of two rolls lies more often near 1 than at its ends, so extremes are rare. In tier 3,
  // with a progress of 0.5 and two rolls of 0.5, the skill is 0.15 * 2.5 + 0.8 * 1 = 1.175.
  rider.skill =
      static_cast<float>(0.15 * (stage.tier - 1 + progress) + 0.8 * (dice.Fraction() + dice.Fraction()));
  rider.reputation = static_cast<int>(std::lerp(stage.leastReputation, stage.mostReputation, progress));
  rider.league = Tables().reputationTrack->LeagueAt(rider.reputation);
  // Each 60 points of reputation move the day back by one: 3000 points and a roll of 10 give day
  // -10 - 50 = -60, at noon.
  rider.dateJoined = kDays.Numbered(-dice.Between(1, 60) - rider.reputation / 60).start + 12 * kHour;
  rider.keenness = 0.35 + 0.6 * dice.Fraction();
  rider.hour = dice.Between(0, 23);
}

}  // namespace

game::OpponentData Rider::AsOpponent() const {
  return {.bikeId = bikeId,
          .skinId = skinId,
          .playerName = name,
          .characterCustomization = look,
          .victoryAnimation = victoryAnimation,
          .publicId = publicId};
}

Population::Population(const RiderTable& table, int64_t worldSeed) : seats_(table.seats) {
  const std::vector<std::string> names = Names(table, worldSeed);
  // Both tests guard the loop: the number of tiers is a divisor there, and names are read by index
  // without a check.
  if (table.tiers.empty() || std::ssize(names) < table.riders)
    throw std::runtime_error("riders.json: it needs tiers, and names enough for all riders");
  for (int number = 1; number <= table.riders; ++number) {
    Rider& rider = riders_.emplace_back();
    rider.number = number;
    rider.publicId = PublicId(number);
    rider.name = names[number - 1];
    // A double counts whole numbers without gaps up to 2^53. The seed hangs on world and number
    // alone, so more riders in the table leave the earlier seeds as they were.
    rider.seed = static_cast<int64_t>(Dice(worldSeed, "rider", number).Fraction() * 0x1p53);
    Dress(rider);
    GiveCareer(rider, table.tiers[number % table.tiers.size()]);
  }
  FormTeams(table, worldSeed);
}

// Like joins like, so there are strong teams and weak ones. Every fourth is full.
void Population::FormTeams(const RiderTable& table, int64_t worldSeed) {
  Dice dice(worldSeed, "teams");
  std::vector<int> sizes;
  // A size belongs to a place in the order, not to a club: with 20 seats, teams 1, 5 and 9 get 20
  // and those between them 10 to 19.
  for (size_t i = 0; i < table.teams.size(); ++i)
    sizes.push_back(i % 4 == 0 ? table.seats : dice.Between(table.seats / 2, table.seats - 1));
  std::vector<Rider*> joiners;
  for (Rider& rider : riders_) joiners.push_back(&rider);
  dice.Shuffle(joiners);
  // Cut after the shuffle but before the sort, so that chance and not reputation decides who stays
  // without a team. With seats for all, everybody joins.
  joiners.resize(std::min<size_t>(joiners.size(), std::accumulate(sizes.begin(), sizes.end(), 0)));
  // Ambition weighs reputation by 0.3 to 1.3: 1000 points at 0.9 count as 1200 and go before 2000
  // at 0.2, which count as 1000. Ties keep their shuffled order.
  std::ranges::stable_sort(joiners, std::greater(), [](const Rider* rider) {
    return rider->reputation * (0.3 + Dice(rider->seed, "ambition").Fraction());
  });

  std::vector<RiderTable::Team> clubs = table.teams;
  dice.Shuffle(clubs);
  const game::ProfileDatabase& icons = game::DataManager::TeamProfileDatabase();
  auto next = joiners.begin();
  // When the riders run out, the last team may stay short, and the clubs after it are not founded.
  for (size_t i = 0; i < clubs.size() && next != joiners.end(); ++i) {
    const int id = static_cast<int>(i) + 1;
    const int64_t seed = (*next)->seed;  // its leader's taste
    teams_.push_back({.id = id,
                      .name = clubs[i].name,
                      .region = clubs[i].region,
                      .description = clubs[i].description,
                      .teamIcon = {FavouriteId(seed, "crest", Addresses(icons.sprites)),
                                   FavouriteColor(seed, icons.backgroundColors)},
                      .maxSize = table.seats});
    for (int seat = 0; seat < sizes[i] && next != joiners.end(); ++seat, ++next) {
      (*next)->teamId = id;
      (*next)->role = seat == 0   ? game::TeamMember::TEAM_ROLE_LEADER
                      : seat <= 2 ? game::TeamMember::TEAM_ROLE_CO_LEADER
                                  : game::TeamMember::TEAM_ROLE_MEMBER;
    }
  }
}

const Rider* Population::Find(int number) const {
  // The constructor puts rider 1 at index 0.
  return number >= 1 ? game::ElementAt(riders_, number - 1) : nullptr;
}

const Rider* Population::FindByPublicId(std::string_view publicId) const {
  return game::FindBy(riders_, &Rider::publicId, publicId);
}

std::vector<const Rider*> Population::MembersOf(int teamId) const {
  // 0 marks riders without a team, so asking for it gives nobody rather than all of them.
  std::vector<const Rider*> members;
  for (const Rider& rider : riders_)
    if (teamId != 0 && rider.teamId == teamId) members.push_back(&rider);
  return members;
}

game::TeamContent Population::Team(int teamId, int64_t now) const {
  // A copy, so that the profile in teams_ stays without members and trophies don't pile up from
  // call to call.
  game::TeamContent team = Profile(teamId);
  for (const Rider* rider : MembersOf(teamId)) {
    team.members.push_back({.id = rider->number,
                            .publicId = rider->publicId,
                            .name = rider->name,
                            .role = rider->role,
                            .lastSeenAt = LastSeen(*rider, now),
                            .active = true,
                            .trophies = rider->reputation,
                            .league = rider->league,
                            .icon = rider->icon});
    team.trophies += rider->reputation;
  }
  std::ranges::stable_sort(team.members, game::TeamMember::MemberComparer());
  return team;
}

game::PlayerCardData Population::Card(const Rider& rider, int64_t now) const {
  game::PlayerCardData card{.playerName = rider.name,
                            .icon = rider.icon,
                            .characterCustomization = rider.look,
                            .dateJoined = rider.dateJoined,
                            .league = rider.league,
                            .reputation = rider.reputation};
  if (rider.teamId != 0)
    card.teamStatus = game::TeamsTrack{.progress = game::TeamProgress{}, .team = Team(rider.teamId, now)};

  // A bike of every tier that he has been through; the later ones have earned more of his reputation.
  const int shares = rider.tier * (rider.tier + 1) / 2;
  // The current bike takes what the others leave, so rounding loses nothing. Tier 3 has 1 + 2 + 3
  // = 6 shares: of 1000 points the first bike gets 166, the second 333 and the third 501. The
  // share of an earlier tier without a bike goes there too.
  int left = rider.reputation;
  for (int tier = 1; tier <= rider.tier; ++tier) {
    const game::BikeData* bike = BikeOfTier(rider, tier);
    if (!bike) continue;
    const int earned = tier == rider.tier ? left : rider.reputation * tier / shares;
    const std::string paint = Paint(rider, bike);
    card.bikes[bike->id] = {earned, {paint}, paint};
    left -= earned;
  }
  return card;
}

}  // namespace server

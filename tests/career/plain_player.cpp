/*
 * Plays the game through requests to its server, with race times taken from a simulated rider.
 * Play repeats one turn until the session is used up: collect, improve, note what is new, ride.
 * The choices are made on record_, the player as the server last described him, so a request that
 * changes him needs a Look before the next choice. DataContext points at the same record, which
 * lets the game's own rules judge it. Spend moves on the clock that the server shares.
 */
#include "tests/career/plain_player.h"

#include "game/data/bikes/tech_tree.h"
#include "game/data/data_context.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/rewards/claim_answers.h"

using game::BikeData;
using game::DataContext;
using game::TechTreeData;

namespace {

constexpr const char* kFirstBike = "BIKE_TIER_1_KTM_125XC";
constexpr int kBetweenRaces = 30;  // seconds for results, presents, the garage and the next start
constexpr int kFuelPrice = 8;      // gold
constexpr int kLittle = 10;        // costs little: so many times less than what he saves for

}  // namespace

// The order matters: DataContext has to point at record_ before the game's rules are asked, and
// the side stories have to be there before Look searches them. What he owns is noted last, so the
// tutorial's presents don't count as news.
PlainPlayer::PlainPlayer(int port, std::atomic<int64_t>& clock, int seed, Habits habits)
    : client_(port), clock_(clock), dice_(seed, "plain player"), rides_(habits.rides), habits_(habits) {
  client_.Register();
  DataContext::Current().player = &record_;
  DataContext::Current().now = [&clock] { return clock.load(); };
  TakeTheTutorialsPresents();
  sideStories_ = PlayerClient::Read<game::StorylinesData>(client_.Get("/api/storyline")).storylines;
  Look();
  known_ = Things();
  knownParts_ = Parts();
}

// DataContext outlives the player, and its pointers lead into him, so they are cleared. For the
// same reason two players can't exist side by side.
PlainPlayer::~PlainPlayer() {
  DataContext::Current().player = nullptr;
  DataContext::Current().storyline = nullptr;
  DataContext::Current().now = {};
}

void PlainPlayer::TakeTheTutorialsPresents() {
  Ask(std::string("/api/bikes/claim?coupon=FTUE&bikeId=") + kFirstBike);
  Ask(std::string("/api/bikes/upgrades?coupon=FTUE&bikeId=") + kFirstBike,
      engine::ToJson(game::BikeUpgradeProgress{.engineLevel = 1}));
  for (const char* present :
       {"ftue.reward.daily.free", "ftue.onetime.allow.notifications", "ftue.onetime.chain.intro"})
    Buy(present);
  const auto teams = PlayerClient::Read<game::AvailableTeams>(client_.Post("/api/team/search")).teams;
  if (!teams.empty()) Ask("/api/team/join", engine::ToJson(game::JoinTeamRequest{teams[0].teamId}));
  Ask("/api/tutorial/ftue?stepCompleted=" + std::to_string(game::FTUEProgress::Done));
  Ask("/api/gameFlags?condition=FTUE_DONE");
}

// The storyline points into sideStories_, which therefore has to stay as it is while the player
// lives. Without a current side story it is null.
void PlainPlayer::Look() {
  record_ = client_.Player();
  game::StorylineData* side = game::FindById(sideStories_, record_.storyline.currentStoryline);
  DataContext::Current().storyline = side ? &side->acts : nullptr;
}

void PlainPlayer::Spend(Day& day, int seconds) {
  // Asked before the clock moves, so a whole stretch counts as dry or not by how it begins.
  if (!HasFuel()) day.secondsWithoutFuel += seconds;
  clock_ += seconds;
  played_ += seconds;
}

PlainPlayer::Day PlainPlayer::Play(int seconds) {
  // The day opens with an entry without a mode. It takes the news of the free offers and of the
  // first collecting, and NoteNews needs an entry to write to.
  Day day{{{.minute = played_ / 60}}};
  client_.Refresh();
  Look();
  TakeFreeOffers();
  SpendInTokenStore();
  // The end is checked between races, so the last one may run over it. If there is nothing to
  // ride, the pause has to be spent all the same, or the loop would never end.
  for (const int end = played_ + seconds; played_ < end;) {
    Collect();
    Improve();
    NoteNews(day);
    if (RaceOn(day)) continue;
    Spend(day, kBetweenRaces);
  }
  // The last race still brings something, which would otherwise be counted on the next day.
  Collect();
  Improve();
  NoteNews(day);
  return day;
}

// ---------------------------------------------------------------- what he has

const BikeData* PlainPlayer::StrongestBike() const {
  // The result of the search is dereferenced, so he must own a bike; the constructor claims his
  // first.
  const auto bikes = record_.AvailableBikes();
  return *std::ranges::max_element(bikes, {},
                                   [this](const BikeData* bike) { return record_.GetBikePower(bike); });
}

const BikeData* PlainPlayer::NewestBike() const { return record_.AvailableBikes(BestTier()).front(); }

// The best of the tree whose next bike he wants most. A tier below his best costs him some money, but no
// places: his opponents ride such bikes too.
const BikeData* PlainPlayer::LadderBike() const {
  const std::vector<Wish> wishes = Wishes();
  if (wishes.empty() || wishes[0].missing == 0) return NewestBike();
  // Null if he owns none of that tree. With a best tier of 4, a bike of tier 3 will do and one of
  // tier 2 won't.
  const BikeData* bike = wishes[0].tree->HighestPurchasedBike();
  return bike && bike->tier + 1 >= BestTier() ? bike : NewestBike();
}

int PlainPlayer::BestTier() const {
  int best = 0;
  for (const BikeData* bike : record_.AvailableBikes()) best = std::max(best, bike->tier);
  return best;
}

int PlainPlayer::Parts() const {
  int parts = 0;
  for (const auto& [id, levels] : record_.bikeUpgrades)
    parts += levels.engineLevel + levels.tiresLevel + levels.suspensionLevel + levels.gearboxLevel;
  return parts;
}

int PlainPlayer::TechPoints() const {
  int points = 0;
  for (const auto& [id, tree] : record_.techTrees) points += tree.techPoints;
  return points;
}

bool PlainPlayer::HasFinishedTheStory() const {
  const auto place = record_.GetPveRaceProgress();
  return place && place->IsWholeStoryComplete();
}

std::string PlainPlayer::StoryPlace() const {
  const auto place = record_.GetPveRaceProgress();
  if (HasFinishedTheStory()) return "finished";
  return place && place->Mission ? place->Mission->id : "?";
}

// What he rides, wears, learns or beats for the first time. Parts and boxes are counted by themselves; money
// and tokens are no news.
std::set<std::string> PlainPlayer::Things() const {
  std::set<std::string> things{"league " + record_.reputationTrack.league};
  for (const std::string& level : ridden_) things.insert(level);
  for (const auto& [id, track] : record_.bikes) things.insert(id);
  for (const auto& [id, track] : record_.bikes)
    things.insert(track.unlockedSkins.begin(), track.unlockedSkins.end());
  // One name for each level: at level 2 a mentor stands for lessons 1 and 2, so a rise to 3 adds a
  // single piece of news.
  for (const auto& [id, track] : record_.mentors)
    for (int lesson = 1; lesson <= track.level; ++lesson) things.insert(id + " " + std::to_string(lesson));
  for (const std::string& id : record_.unlocks) things.insert(id);
  for (const std::string& id : record_.trailEffectTrack.unlockedEffects) things.insert("trail " + id);
  for (const char* flag : {"Scrubs", "Tricks", "EnterDailyChallenges"})
    if (game::Contains(record_.gameFlags, flag)) things.insert(flag);
  // The record names just the last mission of each line; the earlier ones stay in known_. The
  // report finds a duel by the word "beat ".
  for (const game::StoryProgress* line : {&record_.story, &record_.storyline})
    if (!line->lastCompletedMission.empty()) things.insert("beat " + line->lastCompletedMission);
  return things;
}

void PlainPlayer::NoteNews(Day& day) {
  // The news goes to the race before, because collecting and buying with its rewards come ahead of
  // the next one.
  Ride& last = day.rides.back();
  for (const std::string& thing : Things())
    if (known_.insert(thing).second) last.news.push_back(thing);
  // The exchange returns the old count and stores the new one: with 7 known and 9 now, the ride
  // gets 2.
  last.parts += Parts() - std::exchange(knownParts_, Parts());
  last.boxes += std::exchange(boxes_, 0);
}

// ---------------------------------------------------------------- what he buys

void PlainPlayer::Improve() {
  // Each step spends what the one before has left, so the order is what matters to him. Gold is
  // changed ahead of the bikes, so that they can be paid with it.
  LearnFromMentors();
  if (habits_.sellsGold) BuyCash();
  BuyBikes();
  BuyParts();
}

void PlainPlayer::BuyCash() {
  // The reserve is 4 * 8 = 32 gold, so he buys from 42 upwards. The Look after each purchase is
  // what lets the loop see the gold shrink.
  constexpr int kPrice = 10, kReserve = 4 * kFuelPrice;
  while (record_.GetCurrency("HARD_CURRENCY") >= kReserve + kPrice && Buy("bundle.cash.small")) Look();
}

void PlainPlayer::LearnFromMentors() {
  // Walks a copy, because Look replaces record_ and its mentors inside the loop. The levels in it
  // are old ones, so a mentor rises by one level at most in a call.
  for (const auto& [id, track] : game::PlayerData(record_).mentors) {
    const game::MentorData* mentor = game::MentorData::Find(id);
    // The costs count from zero: at level 2 the entry levels[2] is the price of level 3.
    if (!record_.CanLevelUpMentor(id, track.level) ||
        !record_.CanAfford(mentor->levels[static_cast<size_t>(track.level)].levelUpCost))
      continue;
    Ask("/api/mentors/upgrade?mentorId=" + id + "&toLevel=" + std::to_string(track.level + 1));
    Look();
  }
}

// The best first, and among equals the one for which he lacks the fewest tech points.
std::vector<PlainPlayer::Wish> PlainPlayer::Wishes() const {
  using State = TechTreeData::NodeState;
  std::vector<Wish> wishes;
  for (const TechTreeData* tree : TechTreeData::VisibleTechTrees())
    for (const game::TechTreeNode& node : tree->nodeData) {
      const State state = tree->StateOf(node);
      if (state != State::Unlockable && state != State::Purchasable) continue;
      // A bike that is already unlocked takes no more points, just cash.
      const int points = state == State::Unlockable ? node.unlockPrice : 0;
      wishes.push_back({.tree = tree,
                        .bike = BikeData::Find(node.unlockBikeId),
                        .price = node.PurchasePrice().second,
                        .points = points,
                        .missing = std::max(points - tree->TechPoints(), 0)});
    }
  std::ranges::stable_sort(wishes, {},
                           [](const Wish& wish) { return std::pair(-wish.bike->tier, wish.missing); });
  // The list has the better bikes in front, so a wish is compared with those before it. It is
  // within reach if no points are missing and it sets none of them back.
  for (auto wish = wishes.begin(); wish != wishes.end(); ++wish)
    wish->within = wish->missing == 0 && std::none_of(wishes.begin(), wish, [&](const Wish& better) {
                     return CostsHim(*wish, better);
                   });
  return wishes;
}

// Whether a bike takes more than a little of what he saves for a better one. One that beats all of his can't
// wait for that.
bool PlainPlayer::CostsHim(const Wish& wish, const Wish& better) const {
  // If the better one costs 20000 cash and 300 points in the same tree, a tenth is 2000 and 30: a
  // bike for 1500 cash and 40 points costs him too much by its points. Cash is compared only if
  // the better one lacks no points or beats all of his.
  const bool soon = better.missing == 0;
  if (!soon && wish.bike->tier > BestTier()) return false;
  const bool points = wish.tree == better.tree && better.points > 0 && wish.points > better.points / kLittle;
  const bool cash = (soon || better.bike->tier > BestTier()) && wish.price > better.price / kLittle;
  return points || cash;
}

void PlainPlayer::BuyBikes() {
  for (const Wish& wish : Wishes()) {
    if (!wish.within || wish.points > wish.tree->TechPoints()) continue;  // another may have taken them
    const std::string bike = "bikeId=" + wish.bike->id;
    // The points are spent even while the cash is short; the unlocked bike then turns up in a
    // later list with no points to pay.
    if (wish.points > 0) Ask("/api/bikes/unlock?" + bike);
    if (record_.GetCurrency("SOFT_CURRENCY") >= wish.price) Ask("/api/bikes/purchase?" + bike);
    Look();
  }
}

// While he saves for another bike he only buys what costs little.
void PlainPlayer::BuyParts() {
  const std::vector<Wish> wishes = Wishes();
  const auto next = std::ranges::find_if(wishes, &Wish::within);
  // Saving for a bike of 20000 he pays up to 2000 for a part. Without a bike within reach there is
  // no limit.
  const int most = next == wishes.end() ? std::numeric_limits<int>::max() : next->price / kLittle;
  for (const BikeData* bike : {LadderBike(), NewestBike()}) BuyParts(*bike, most);
}

// Always the cheapest first.
void PlainPlayer::BuyParts(const BikeData& bike, int most) {
  using enum game::UpgradeType;
  // Ends when nothing suits or when the server refuses, so a refused part isn't asked for forever.
  for (bool bought = true; bought;) {
    bought = false;
    std::optional<std::pair<int, game::UpgradeType>> cheapest;
    for (game::UpgradeType type : {Engine, Tires, Suspension, Gearbox, Rank}) {
      const game::BikeUpgrade* step = record_.GetNextUpgrade(&bike, type);
      if (!step || !record_.CanAfford(step->FullPrice(), bike.id)) continue;
      // A rank counts as free, so it passes the limit and goes ahead of parts that cost something.
      // CanAfford has already checked its full price.
      const int price = type == Rank ? 0 : step->UpgradePrice().second;
      if (price <= most && (!cheapest || price < cheapest->first)) cheapest = {price, type};
    }
    if (!cheapest) return;
    // The request carries all levels of the bike with one of them raised, worked out on a copy;
    // record_ learns of it through Look.
    game::BikeUpgradeProgress levels = record_.bikeUpgrades[bike.id];
    levels.Upgrade(cheapest->second, levels.GetLevel(cheapest->second) + 1);
    bought = Ask("/api/bikes/upgrades?bikeId=" + bike.id, engine::ToJson(levels));
    Look();
  }
}

// ---------------------------------------------------------------- what he rides

bool PlainPlayer::RaceOn(Day& day) {
  if (ridden_.empty()) return RaceLadder(day);  // the tutorial's last race
  // Stops at the first that is ridden, so a call brings one race at most. The ladder comes last
  // because it alone asks for fuel here; after it he tries a video, then gold, and in the end the
  // stories that he would rather put off.
  if (RaceChallenge(day) || RaceStory(day, story_, false) || RaceStory(day, sideStory_, false) ||
      RaceLadder(day))
    return true;
  if (habits_.watchesVideos) {
    client_.Post("/api/ad/fuel?amount=3");
    Look();
    if (RaceLadder(day)) return true;
  }
  if (record_.GetCurrency("HARD_CURRENCY") >= kFuelPrice && Buy("bundle.consumable.fuel")) {
    Look();
    return RaceLadder(day);
  }
  return RaceStory(day, story_, true) || RaceStory(day, sideStory_, true);
}

// The best tier that he has the bike for, until he has no attempt left.
bool PlainPlayer::RaceChallenge(Day& day) {
  if (!game::Contains(record_.gameFlags, "EnterDailyChallenges")) return false;
  auto today = PlayerClient::Read<game::ChallengeData>(client_.Post("/api/challenge/daily"));
  const std::string id = "id=" + today.id;
  if (!today.SelectedTier()) {
    // The last tier that suits wins, so the list is taken to run from the easiest to the hardest.
    const game::ChallengeTier* best = nullptr;
    for (const game::ChallengeTier& tier : today.challengeTiers)
      if (record_.IsBikeAvailable(BikeData::Find(tier.bikeId))) best = &tier;
    if (!best) return false;
    Ask("/api/challenge/enter?" + id + "&tier=" + std::to_string(best->tier));
    // Read again, because the tier just entered isn't in the first answer.
    today = PlayerClient::Read<game::ChallengeData>(client_.Post("/api/challenge/daily"));
  }
  const game::ChallengeTier* tier = today.SelectedTier();
  if (!tier || !today.CurrentMission() || !today.progress.AttemptsLeft()) return false;
  const int mission = today.progress.currentMission;
  const bool won = Race(day, "CHALLENGE", today.id, game::LevelData::FindLevel(tier->trackId)->scene,
                        *BikeData::Find(tier->bikeId));
  // The number was taken before the race, so it still names the mission he has won. A lost attempt
  // also returns true, since it used up time.
  if (won) ClaimBox("/api/challenge/reward/claim?" + id + "&mission=" + std::to_string(mission));
  return true;
}

int PlainPlayer::PowerOf(const game::PvEBike& bike) const {
  return record_.GetBikePower(BikeData::Find(bike.id), bike.upgrades);
}

std::optional<game::PvERaceProgress> PlainPlayer::PlaceIn(const Line& line) const {
  // The address tells which line is meant, so it has to be story_ or sideStory_ itself; a copy
  // would count as the side story.
  const auto place = &line == &story_ ? record_.GetPveRaceProgress() : record_.GetStorylineProgress();
  return place && place->Mission && !place->IsWholeStoryComplete() ? place : std::nullopt;
}

// With a bike of the act's tier, or one as strong as his opponent's. After a defeat he rides something else
// for a while.
bool PlainPlayer::RaceStory(Day& day, Line& line, bool evenIfHopeless) {
  const auto place = PlaceIn(line);
  if (!place || place->Mission->rewardOnly) return false;
  const bool hasTier = place->Act->minBikeTier <= BestTier();
  if (!hasTier && &line == &sideStory_) return false;  // the map doesn't offer it
  // If the act asks for tier 3 and his best is 2, he still rides when his strongest bike has 410
  // and the opponent's 400.
  const bool suits = hasTier || PowerOfStrongest() >= PowerOf(place->Mission->opponent.bike);
  if (!evenIfHopeless && (!suits || line.racesSinceDefeat < kPause)) return false;
  const std::string mission = place->Mission->id, level = place->Mission->constraints.sceneName;
  const bool won = Race(day, line.mode, mission, game::LevelData::FindLevel(level)->scene, *StrongestBike());
  // Set after Race, which has just raised the counters of both lines. A win lets him go on at
  // once, a defeat makes him ride kPause other races first.
  line.racesSinceDefeat = won ? kPause : 0;
  return true;
}

bool PlainPlayer::RaceLadder(Day& day) {
  if (!HasFuel()) return false;
  Race(day, "PVP_LADDER", "", dice_.Pick(LadderLevels()), *LadderBike());
  return true;
}

bool PlainPlayer::Race(Day& day, const std::string& mode, const std::string& parameter,
                       const std::string& scene, const BikeData& bike) {
  // CurrentBikeStats isn't told which bike, so the choice has to be set before it is asked.
  record_.SetRecentBike(&bike);
  const game::SimulatedRace& ride =
      rides_.Of(scene, record_.CurrentBikeStats(), dice_.Between(1, RideTimes::kDays));
  const int time = static_cast<int>(ride.time * 1000);
  const std::string race = PlayerClient::NewRace(mode + "&gameModeParam=" + parameter, scene, bike.id);
  const auto field = client_.Announce(race);
  // Taken before the time is spent, so the entry carries the minute in which the race began.
  const int minute = played_ / 60;
  Spend(day, static_cast<int>(ride.time) + kBetweenRaces);
  // The place is the number of opponents who were faster, and a tie goes to him: 73456 against
  // 70000, 73456 and 80000 gives 1, which is sent as position 2.
  const auto place = static_cast<int>(
      std::ranges::count_if(TimesOf(client_, field.opponents), [time](int other) { return other < time; }));
  constexpr int kStars = 10;  // about half of those on a track
  Ask("/api/dev/record?" + race + "&raceTimeMillis=" + std::to_string(time) +
      "&racePosition=" + std::to_string(place + 1) + "&starCount=" + std::to_string(kStars) +
      "&timesBoostGained=" + std::to_string(ride.landingBoosts + ride.cornerBoosts) +
      "&timesLandedDownhill=" + std::to_string(ride.landingBoosts) +
      "&timesFlawlessCorners=" + std::to_string(ride.cornerBoosts));
  if (habits_.watchesVideos && field.raceRewards && field.raceRewards->CanDoubleViaAd()) {
    const game::RewardAdPlacement& offer = *field.raceRewards->adPlacement;
    client_.Post("/api/ad/reward?identifier=" + offer.identifier + "&adPlacement=" + offer.adPlacement);
  }
  // A race of any kind counts towards the pause after a defeat, on both lines.
  for (Line* line : {&story_, &sideStory_}) ++line->racesSinceDefeat;
  ridden_.insert(scene);
  day.rides.push_back({.minute = minute, .mode = mode, .place = place});
  return place == 0;
}

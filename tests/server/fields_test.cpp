/*
 * Checks that the opponents a rider is given ride close to his own times, and that the recorded
 * rides they are made from can be stretched to the times needed. The Fields tests play whole races
 * against a running server through Career, which gathers wins, close races, opponents and their
 * times. The Form and Course tests call the server's classes directly. Both kinds take their
 * reference times from the ghosts in the content directory, and the tests that walk the ladder
 * read the tables first.
 */
#include <gmock/gmock.h>

#include <cstring>
#include <set>

#include "server/calendar/dice.h"
#include "server/riders/course.h"
#include "server/riders/form.h"
#include "tests/server/career.h"
#include "tests/server/running_server.h"

using namespace game;
using server::Course;
using testing::AllOf;
using testing::Ge;
using testing::Le;

namespace {

const std::string kLevel = "TRACK_DESERT_MED_2", kBike = "BIKE_TIER_1_KTM_125XC";
constexpr float kStockPower = 110;

std::filesystem::path RidesOf(const std::string& level) {
  return std::filesystem::path(CONTENT_DIR) / "generated/ghosts" / level;
}

// The time of a ride that the build has recorded: "plain-110".
int RecordedTime(const std::string& level, const std::string& ride) {
  // The first file whose name ends with the ride is taken, and a directory has no fixed order, so
  // the ending must fit one file per level.
  for (const auto& file : std::filesystem::directory_iterator(RidesOf(level)))
    if (file.path().stem().string().ends_with(ride))
      return server::RecordedRide::Read(*engine::ReadFile(file.path()))->time;
  // A missing recording stops the test here, since a made-up time would only show up later as odd
  // race results.
  throw std::runtime_error(level + " has no ride " + ride);
}

class Fields : public RunningServer {
 protected:
  Fields() {
    ReadTables();
    SeedWorld(options.data, 1);
  }

  // Moves the fixture's own clock, so that a season of races takes no real waiting.
  const std::function<void()> rest = [this] { now += 180; };

  // Level after level, each time up to 2.5 % off the recorded ride.
  Career Season(PlayerClient& client, const std::string& ride, int races) {
    const std::vector<std::string> levels = LadderLevels();
    // The dice are made anew for each season, so one rider's season uses up no draws of another's.
    server::Dice dice(1, "luck");
    Career career(client, rest);
    for (int race = 0; race < races; ++race) {
      const std::string& level = levels[race % levels.size()];
      // The difference of two draws lies around zero, and small values are likelier than large
      // ones. A recorded 80000 ms becomes something between 78000 and 82000.
      double luck = 1 + 0.025 * (dice.Fraction() - dice.Fraction());
      career.Race(level, kBike, static_cast<int>(RecordedTime(level, ride) * luck));
    }
    return career;
  }
};

}  // namespace

// Of 60 races the plain rider may win 35 to 55 %, and four in five must be close. The good rider
// needs at least six wins more, yet his races must stay as close, so riding well may not simply
// leave the field behind.
TEST_F(Fields, APlainRiderHasCloseRacesAndAGoodOneWinsMore) {
  PlayerClient first = NewPlayer(), second = NewPlayer();
  const Career plain = Season(first, "plain-110", 60), good = Season(second, "good-110", 60);
  EXPECT_THAT(plain.won, AllOf(Ge(21), Le(33)));
  EXPECT_GE(plain.close, 48);
  EXPECT_GT(good.won, plain.won + 5);
  EXPECT_GE(good.close, 48);
}

TEST_F(Fields, OpponentsRideHisTierAndDifferInNameAndLook) {
  options.developer = true;
  PlayerClient client = NewPlayer();
  client.Post("/api/dev/shop/bikes");
  const CharacterCustomizationData own = client.Player().characterCustomization;
  // Riders are compared by the address of the item they wear. Whoever wears no top is judged by
  // his outfit, and a rider with neither gives null, which counts as a look of its own.
  auto jersey = [](const CharacterCustomizationData& look) {
    auto gender = ClothingData::DeserializeGender(look.selectedGender);
    const ClothingData* top = look.FindWornClothingItem(ClothingData::ClothingGroup::Top, gender);
    return top ? top : look.FindWornClothingItem(ClothingData::ClothingGroup::Outfit, gender);
  };
  Career career(client, rest);
  for (const std::string& bike : {kBike, std::string("BIKE_TIER_4_HALBREK_350")}) {
    std::set<std::string> names;
    for (int race = 0; race < 8; ++race) {
      // The set starts with the player's own jersey, so four entries after three opponents mean
      // that nobody looks like him or like another rider.
      std::set<const ClothingData*> jerseys{jersey(own)};
      for (const OpponentData& rider : career.Race(kLevel, bike, 55000).riders) {
        EXPECT_EQ(BikeData::Find(rider.bikeId)->tier, BikeData::Find(bike)->tier);
        names.insert(rider.playerName);
        jerseys.insert(jersey(rider.characterCustomization));
      }
      EXPECT_EQ(jerseys.size(), 4u) << bike << " race " << race;
    }
    // Eight races with three opponents each make 24 names, so no name may come back on the same
    // bike. The set is new for the second bike, where names may return.
    EXPECT_EQ(names.size(), 24u);
  }
}

TEST_F(Fields, EveryNewcomerHasCompanyAndTheFieldClosesUpAroundHim) {
  for (const std::string& level : LadderLevels()) {
    const int careless = RecordedTime(level, "careless-110"), plain = RecordedTime(level, "plain-110");
    // The middle time stands for a rider between the two recordings: 100000 and 80000 give 90000.
    // Each time gets a new player, so no earlier result shapes his field.
    for (int time : {careless, (careless + plain) / 2, plain}) {
      PlayerClient client = NewPlayer();
      Career career(client, rest);
      int width = 0;
      for (int race = 0; race < 3; ++race) {
        const std::vector<int> times = career.Race(level, kBike, time).times;
        // This has to stop the test, because the minimum, front and back below need times to work
        // on.
        ASSERT_EQ(times.size(), 3u);
        // The projection measures the distance, but the result is the opponent's time itself. At
        // 80000 ms it may be up to 4800 ms away.
        const int nearest = std::ranges::min(times, {}, [time](int other) { return std::abs(other - time); });
        EXPECT_NEAR(nearest, time, 0.06 * time) << level << " race " << race;
        // Overwritten in each race, so the limit below applies to the third field alone. The
        // subtraction relies on the times being in ascending order.
        width = times.back() - times.front();
      }
      EXPECT_LT(width, 4000) << level << " in " << time;
    }
  }
}

TEST_F(Fields, WhoLearnsToRideIsNotLeftAloneForLong) {
  const int careless = RecordedTime(kLevel, "careless-110"), plain = RecordedTime(kLevel, "plain-110");
  // After one careless race a single plain one may go by without company, after seven careless
  // ones two.
  for (auto [carelessRaces, racesAlone] : {std::pair(1, 1), {7, 2}}) {
    PlayerClient client = NewPlayer();
    Career career(client, rest);
    for (int race = 0; race < carelessRaces; ++race) career.Race(kLevel, kBike, careless);
    for (int race = 0; race < racesAlone; ++race) career.Race(kLevel, kBike, plain);
    // Forgets the races of the learning phase, so that exactly the next three are counted.
    career.close = 0;
    for (int race = 0; race < 3; ++race) career.Race(kLevel, kBike, plain);
    EXPECT_EQ(career.close, 3) << carelessRaces;
  }
}

TEST(Form, FollowsTheUsualRideAndLetsABetterBikeBeFelt) {
  const Course course = Course::Read(RidesOf(kLevel)).value();
  const server::Mount stock{1, kStockPower}, tuned{1, kStockPower + 40, 40}, lent{5, 800, 275, true};
  server::Form form;
  // Notes the same result several times over, with the time that the course gives for this skill
  // and power.
  auto ride = [&](const server::Mount& mount, float skill, int races = 1) {
    while (races-- > 0) form.NoteResult(course, mount, static_cast<int>(course.Time(skill, mount.power)));
  };
  // Positive when the field is slower: a field at 82000 against his 80000 gives 2000.
  auto edge = [&](const server::Mount& mount, float skill) {  // ms that he is ahead of his field
    return form.FieldTime(course, mount) - course.Time(skill, mount.power);
  };
  // All steps below share this one form, so their order matters. Seven plain rides settle it, and
  // the edge measured then is the yardstick for the rest.
  ride(stock, Course::kPlain, 7);
  const float usual = edge(stock, Course::kPlain);

  ride(stock, Course::kGood);
  EXPECT_NEAR(edge(stock, Course::kPlain), usual, 5) << "one great ride is no burden";
  ride(stock, Course::kCareless);
  EXPECT_NEAR(edge(stock, Course::kPlain), usual, 5) << "and one thrown away no help";
  ride(lent, Course::kPlain, 7);
  EXPECT_NEAR(edge(stock, Course::kPlain), usual, 5) << "a lent bike leaves no trace";
  EXPECT_NEAR(edge(lent, Course::kPlain), usual, 500);

  // Asked before any ride on the tuned bike is noted, so the field can't have caught up with it
  // yet. After the 20 rides that follow, only 50 to 300 ms of the gain may remain.
  EXPECT_GT(edge(tuned, Course::kPlain), usual + 1000) << "an upgrade wins the next races";
  ride(tuned, Course::kPlain, 20);
  EXPECT_THAT(edge(tuned, Course::kPlain) - usual, AllOf(Ge(50), Le(300))) << "and a little stays";
  EXPECT_NEAR(edge(stock, Course::kPlain), usual, 5) << "back on the old bike he meets its like";

  ride(stock, Course::kGood, 7);
  EXPECT_THAT(edge(stock, Course::kGood) - usual, AllOf(Ge(300), Le(1500))) << "learning pays for good";
}

TEST(Form, HasCompanyForWhateverHeMayRideNext) {
  constexpr float kStood = -1, kCareless = Course::kCareless, kPlain = Course::kPlain, kGood = Course::kGood;
  struct Case {
    // The skills in rides run from the oldest to the latest, and next holds those he may show in
    // the coming race. A rider is known when his past points to one pace, which asks for a narrow
    // field.
    const char* name;
    std::vector<float> rides, next;
    bool known = true;
  };
  const Case cases[] = {
      {"stood in his first race", {kStood}, {kCareless, kPlain}, false},
      {"rode his first race badly", {0.5f, 1.1f, kPlain}, {0.9f, kPlain}},
      {"has stood once", {kPlain, kPlain, kStood}, {kPlain}},
      {"has stood long ago", {kStood, kGood, kGood, kGood, kGood}, {kGood}},
      {"rides as he feels", {kCareless, kGood, kPlain, kStood}, {kCareless, kPlain, kGood}, false},
      {"is always slow", {-0.2f, -0.3f, -0.2f}, {-0.2f}},
      {"has learnt to ride", {kCareless, kCareless, kCareless, kPlain, kPlain}, {kPlain}},
      {"has the phone of a good rider", {kGood, kGood, kGood, kGood, kGood, 0.8f, 0.8f}, {0.8f}},
      {"has good days and bad ones", {-0.2f, 0.1f, 0.2f, -0.1f, 0.2f, kCareless, -0.1f}, {kCareless}},
  };
  ReadTables();
  for (const std::string& level : LadderLevels()) {
    const Course course = Course::Read(RidesOf(level)).value();
    for (const Case& rider : cases) {
      server::Form form;
      // Sets the past directly, so the cases don't depend on how results are turned into skills.
      form.skills = rider.rides;
      server::Dice dice(1, level, rider.name);
      const std::vector<float> field = form.FieldTimes(dice, course, {1, kStockPower}, 3);
      for (float skill : rider.next) {
        const float time = course.Time(skill, kStockPower);
        const float off =
            std::ranges::min(field, {}, [time](float other) { return std::abs(other - time); }) - time;
        EXPECT_NEAR(off, 0, 2000) << level << ": who " << rider.name << " rides " << skill;
      }
      const auto [first, last] = std::ranges::minmax(field);
      // Compares two truths, so it works both ways: a known rider's field must lie within 5000 ms,
      // and an unknown one's must be spread at least that far.
      EXPECT_EQ(last - first < 5000, rider.known) << level << ": who " << rider.name;
    }
  }
}

TEST(Course, EveryTimeOfTheLadderHasARideThatNeedsLittleStretching) {
  ReadTables();
  for (const std::string& level : LadderLevels()) {
    std::vector<float> times;
    for (const auto& file : std::filesystem::directory_iterator(RidesOf(level)))
      if (auto ride = server::RecordedRide::Read(*engine::ReadFile(file.path())))
        times.push_back(static_cast<float>(ride->time));
    std::ranges::sort(times);
    // The quotient is how far a time midway between two neighbours is from either. For 80000 and
    // 97000 the middle is 88500, and 8500 of that is 9.6 %, which just passes.
    for (size_t i = 1; i < times.size(); ++i)
      EXPECT_LE((times[i] - times[i - 1]) / (times[i] + times[i - 1]), 0.1f)
          << level << " after " << times[i - 1] << " ms";

    const Course course = Course::Read(RidesOf(level)).value();
    // The first and last wish are far outside what a ride can take, so Recordable has to turn them
    // into a time that a recording can really have.
    for (float wish : {0.0f, 41234.0f, 63001.0f, 1e9f}) {
      const int time = course.Recordable(wish);
      const auto ride = server::RecordedRide::Read(course.Recording(time, kStockPower));
      ASSERT_TRUE(ride) << level << wish;
      EXPECT_EQ(ride->time, time);
      EXPECT_NEAR(ride->distance, course.Length(), 10) << level << wish;
    }
  }
}

// The result list shows a ghost's time, and the player has seen it cross the line.
TEST(Course, ARetimedRideIsAtTheLineAtItsTime) {
  // Metres along the track, rolling on behind the last snapshot as a ghost does.
  auto along = [](const std::string& ride, int milliseconds) {
    // Copied byte by byte because the numbers needn't be aligned: the second snapshot starts at
    // byte 106.
    auto number = [&](size_t at) {
      int32_t value = 0;
      std::memcpy(&value, ride.data() + at, sizeof value);
      return value;
    };
    // Counts in snapshots, with a fraction. At 10 snapshots a second, 12340 ms is place 123.4,
    // four tenths of the way from snapshot 123 to 124.
    const double place = milliseconds / 1000.0 * number(4);
    // Stops at the last pair of snapshots. Later places then give a factor above 1, and lerp
    // carries the last movement on in a straight line.
    const int before = std::min(static_cast<int>(place), number(16) - 2);
    // Snapshots are 86 bytes long and follow a head of 20 bytes. Each begins with the distance in
    // 65536ths of a metre.
    return std::lerp(number(20 + 86 * before), number(20 + 86 * (before + 1)), place - before) / 65536;
  };
  ReadTables();
  for (const std::string& level : LadderLevels()) {
    for (const auto& file : std::filesystem::directory_iterator(RidesOf(level))) {
      if (file.path().extension() != ".ghost") continue;
      const std::string ride = *engine::ReadFile(file.path());
      const int own = server::RecordedRide::Read(ride)->time;
      // Multiplied before dividing, since 91 / 100 would be zero in whole numbers. A ride of 80000
      // ms is tried at 72800 and 87200.
      for (int time : {own * 91 / 100, own * 109 / 100})
        EXPECT_NEAR(along(server::Retimed(ride, time), time), along(ride, own), 0.5) << file << time;
    }
  }
}

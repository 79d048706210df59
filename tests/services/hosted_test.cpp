/*
 * Exercises events hosted by players: creating, joining, following a link, reading boards, and the
 * stages of an event's life. The fixture puts its own player into the global context and empties
 * the static list of events. A test scripts an answer, starts a request and calls Settle, which
 * lets it finish and returns the addresses asked for. What came of it is then read from the
 * callback, the player and the service's static data.
 */
#include <gmock/gmock.h>

#include "game/data/player/player_data.h"
#include "game/foundation/flags.h"
#include "game/services/custom_events_service.h"
#include "tests/backend/backend_fixture.h"

using namespace game;
using testing::ElementsAre;
using Hosted = CustomEventsService;

namespace {

// Serves creating and joining alike. The event, its phase and its state share the id "E", by which
// the tests look them up.
constexpr const char* kAnswer =
    R"({"customEvent":{"id":"E","code":"ABC","prizeValue":100,"phase":{"id":"E"}},)"
    R"("customEventState":{"id":"E","ticketCount":5,"type":"CustomEvent","phases":[{"id":"E"}]}})";

class HostedEvents : public Backend {
 protected:
  // The list of events is static, so whatever an earlier test left there has to go first.
  HostedEvents() {
    DataContext::Current().player = &player;
    player.currencies = {{"HARD_CURRENCY", 150}, {"SOFT_CURRENCY", 300}};
    Hosted::CustomEvents.clear();
  }
  // The player dies with the fixture, and the global pointer must not outlive him.
  ~HostedEvents() override { DataContext::Current().player = nullptr; }

  PlayerData player;
  std::vector<std::string> answers;
  // Notes a missing event as "none", so the order of failures and successes can be compared in one
  // list.
  Hosted::Answered note = [this](const CustomEventData* event) {
    answers.push_back(event ? event->code : "none");
  };
};

TEST_F(HostedEvents, HostingChargesOnlyForAnEventThatWasMade) {
  // "OwnedBike" turns into ownershipRequired=true, and the & in the bike's id has to arrive as
  // %26, or it would begin a new parameter.
  const CustomEventSelectionParams wish{.hourDuration = 0.5f,
                                        .prizeValue = 100,
                                        .biome = "Random",
                                        .bikeSelection = "OwnedBike",
                                        .bikeId = "A&B"};
  // A status of 200 alone is no success: without an event in the answer the callback gets null and
  // the 150 stay untouched.
  server.On("/api/custom-events/v2/create", 200, "{}");
  Hosted::Async_CreateCustomEvent(*client, wish, note);
  EXPECT_THAT(Settle(), ElementsAre("/api/custom-events/v2/create?biome=Random&levelId=&prizeValue=100&"
                                    "hourDuration=0.5&bikeId=A%26B&bikeTier=0&ownershipRequired=true"));
  EXPECT_EQ(player.GetCurrency("HARD_CURRENCY"), 150);

  // Now the prize of 100 is taken from the 150, which leaves 50.
  server.On("/api/custom-events/v2/create", 200, kAnswer);
  Hosted::Async_CreateCustomEvent(*client, wish, note);
  Settle();
  EXPECT_EQ(player.GetCurrency("HARD_CURRENCY"), 50);
  EXPECT_THAT(answers, ElementsAre("none", "ABC"));
  ASSERT_TRUE(Hosted::GetCustomEventState("E"));
  EXPECT_EQ(Hosted::GetCustomEventState("E")->ticketCount, 5);
  EXPECT_TRUE(Hosted::IsHost({.id = "E"}));
  player.publicId = "another";
  EXPECT_FALSE(Hosted::IsHost({.id = "E"})) << "who logs in on the same device hosts nothing";
}

TEST_F(HostedEvents, JoiningAgainKeepsOneEventAndTakesTheNewState) {
  // Both the player's state and the event are there already under the id "E". Joining has to
  // replace them by id: a second entry would make the sizes 2, and a kept state would still show 1
  // ticket instead of 5.
  player.customEvents = {{.id = "E", .ticketCount = 1, .type = "CustomEvent"}};
  Hosted::Add({.id = "E"});
  server.On("/api/custom-events/v2/join", 200, kAnswer);
  Hosted::Async_JoinCustomEvent(*client, "E", note);
  Settle();
  EXPECT_EQ(Hosted::CustomEvents.size(), 1u);
  EXPECT_EQ(player.customEvents.size(), 1u);
  EXPECT_EQ(player.customEvents[0].ticketCount, 5);
}

TEST_F(HostedEvents, ALinkIsAnsweredAfterAFailureToo) {
  server.On("/api/custom-events/deep-link", 410, "");
  // Counted, because the caller has to be answered exactly once, with null on failure; neither
  // silence nor a second call will do.
  int answered = 0;
  Hosted::Async_JoinEventByCode(*client, "X&Y", [&](const CustomEventJoinByCodeResponse* response) {
    EXPECT_FALSE(response);
    ++answered;
  });
  Settle();
  EXPECT_EQ(answered, 1);
}

TEST_F(HostedEvents, AnEmptyBoardKeepsTheLastOneAndAFailureDropsIt) {
  const CustomEventData event{.id = "E", .phase = {.id = "E"}};
  // Gives the number of rows held after one answer; a board that isn't there counts as 0. The
  // calls below build on each other: two rows are stored, an empty answer leaves them, and a 400
  // removes them.
  auto rows = [&](int status, const char* answer) {
    server.On("/api/custom-events/highscores", status, answer);
    Hosted::Async_GetLeaderboards(*client, event, true);
    Settle();
    return Hosted::GetLeaderboardData("E") ? Hosted::GetLeaderboardData("E")->size() : 0;
  };
  EXPECT_EQ(rows(200, R"([{"raceTime":5},{"raceTime":6}])"), 2u);
  EXPECT_EQ(rows(200, "[]"), 2u);
  EXPECT_EQ(rows(400, ""), 0u);
}

TEST_F(HostedEvents, ATimedEventsBoardGoesWithAFailureToo) {
  // The success has to come first, so that the failure finds a board to drop.
  for (auto [status, answer] : {std::pair(200, R"([{"raceTime":5}])"), {400, ""}}) {
    server.On("/api/event/highscores", status, answer);
    EventService::Async_GetLeaderboard(*client, {}, "P", false);
    Settle();
    EXPECT_EQ(EventService::GetLeaderboardData("P") != nullptr, status == 200);
  }
}

TEST_F(HostedEvents, OpenWithTheSchoolOrATeam) {
  Flags::SetLocalFlag(Flags::CustomEvents, true);
  // Step 180 is the first that opens the events; 179 is still too early, though the flag is on.
  player.ftueProgress.ftueStepCompleted = 179;
  EXPECT_FALSE(Hosted::IsCustomEventsEnabled());
  player.ftueProgress.ftueStepCompleted = 180;
  EXPECT_TRUE(Hosted::IsCustomEventsEnabled());
  Flags::SetLocalFlag(Flags::CustomEvents, false);
  EXPECT_TRUE(Hosted::CustomEventDataReady()) << "there is nothing to wait for";
}

TEST(HostedEvent, EndsThenCoolsDownThenPays) {
  int64_t now = 0;
  DataContext::Current().now = [&] { return now; };
  const CustomEventDataWrapper event(CustomEventData{.endTime = 100, .cooldownTime = 30});
  // The end at 100 and the cooldown of 30 make 130 the first moment to claim. Each border belongs
  // to the later stage: 99 is still running, 100 already cools down, 129 still does, and 130 pays.
  for (auto [time, state] : {std::pair{99, 'o'}, {100, 'c'}, {129, 'c'}, {130, 'p'}}) {
    now = time;
    EXPECT_EQ(event.IsOnGoing(), state == 'o') << time;
    EXPECT_EQ(event.IsOnCooldown(), state == 'c') << time;
    EXPECT_EQ(event.IsClaimable(), state == 'p') << time;
  }
  // The clock refers to a local variable, so it has to be taken out before the test returns.
  DataContext::Current().now = nullptr;
}

}  // namespace

/*
 * Plays the event on the map through the app's own screens and checks the outcome against the
 * player's record on the server. Await moves the clock on until the wanted event is running, and
 * the steps after it count on that event being there. The first journey takes two Play calls on
 * one phone, one to race and one to collect, and the moment when the results are final passes from
 * one to the other. The last journey instead ends the event by hand and slows down the network, to
 * leave the map at an awkward time.
 */
#include "engine/net/http.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/races/race_event.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/services/event_service.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/accounts.h"
#include "tests/journeys/kit/timed_events.h"

namespace journeys {
namespace {

using namespace game;

// Hands out a copy, so what a test holds does not follow later changes in the service; a map
// without an event ends in an exception, not in a null to be checked.
EventData MapEvent() {
  const EventData* event = EventService::GetEvent(EventService::EventContext::Map);
  if (!event) throw std::runtime_error("the map has no event");
  return *event;
}

PlayerEventData OnServer(Player& player, const std::string& eventId) {
  return player.RecordOnServer().GetPlayerEventData(eventId);
}

// Until it is the turn of that event.
void Await(Phone& phone, const char* id) {
  // Looks at the map up to three times, 0, 7 and 14 days from the start, and enters it anew after
  // each leap in time.
  phone.Play([id](Player& player) {
    constexpr int kWeek = 7 * 86'400;
    for (int week = 0; week < 3; ++week) {
      player.GoToTheMap();
      // The id is compared by its beginning. A current phase is required as well, since the race
      // is later compared with the bike of that phase.
      if (MapEvent().id.starts_with(id) && MapEvent().CurrentPhase()) return;
      player.GoHome();
      player.LetPass(kWeek);
    }
  });
}

TEST_F(Journey, TheMapsEventLendsABikeAndPaysWhenItIsOver) {
  Phone phone(server, Phone::Owner::Seasoned);
  // Written at the end of the first Play and read in the second.
  Shared<int64_t> resultsAreFinal;
  Await(phone, "ONE_BIKE_DASH");
  phone.Play([&](Player& player) {
    player.GoToTheMap();
    const EventData event = MapEvent();
    // Await also returns when its three tries are used up, so the id is checked again. A failed
    // ASSERT leaves just this lambda.
    ASSERT_TRUE(event.id.starts_with("ONE_BIKE_DASH"));
    player.Press("GlobalEvent/Plate");
    player.WaitFor("EventPanel/Panel", 20);
    player.Press("EventPanel/Panel/Close");
    EXPECT_FALSE(Player::Exists("EventPanel/Panel"));
    player.Wait(0.5f);
    player.Press("GlobalEvent/Plate");
    player.Press("Content/EventRace");
    player.GoToTheStart();
    // The lent bike has to be the one that the phase prescribes, whatever he owns himself.
    EXPECT_EQ(RaceEvent::Current()->BikeOverride->bikeData->id, event.CurrentPhase()->fixedBike->id);
    ASSERT_TRUE(player.Ride(SimulatedRider::kGood));
    player.WaitFor("Results", 40);
    player.Settle();
    const PlayerEventData part = OnServer(player, event.id);
    ASSERT_EQ(part.phases.size(), 1u);
    EXPECT_GT(part.phases[0].bestTimeMillis, 30'000);
    EXPECT_GT(part.phases[0].percentile, 0);
    EXPECT_EQ(player.Disagreement(), "");
    *resultsAreFinal = event.LastEventPhase()->endTime + event.LastEventPhase()->cooldownTime * 60;

    player.Press("ResultsPage/Panel/Buttons/BackToMenu");
    player.WaitFor("EventPanel/Panel", 40);
    player.WaitFor("Times/Best/Time", 5);
    EXPECT_FALSE(player.TextOf("Times/Best/Time").starts_with("-"));
  });
  phone.Play([&](Player& player) {
    player.GoToTheMap();
    // Remembered before the leap, so that the server is asked about the event he rode, whatever
    // the map offers afterwards.
    const EventData event = MapEvent();
    player.GoHome();
    // Passes the end and the cooldown, which is in minutes, by one more minute. With an end at
    // 1000, a cooldown of 10 and the clock at 400, the results are final at 1600 and 1260 seconds
    // go by.
    player.LetPass(*resultsAreFinal - DataContext::Current().Now() + 60);
    player.GoToTheMap();
    player.Press("GlobalEvent/Plate");
    player.Press("Collect");
    player.Settle();
    const PlayerEventData part = OnServer(player, event.id);
    ASSERT_EQ(part.phases.size(), 1u);
    EXPECT_TRUE(part.phases[0].claimed);

    player.PutAwayRewards();
    player.Press("GlobalEvent/Plate");
    player.WaitFor("EventPanel/Panel", 5);
    EXPECT_FALSE(Player::Exists("EventPhaseComplete/Content")) << "there is nothing more to collect";
  });
}

TEST_F(Journey, AnEventForAccountsLeadsThroughTheLoginBackToItsInvitation) {
  Phone phone(server, Phone::Owner::Seasoned);
  Await(phone, "SUNSET_SCRAMBLE");
  phone.Play([](Player& player) {
    player.GoToTheMap();
    const std::string event = MapEvent().id;
    player.Press("GlobalEvent/Plate");
    player.Settle();
    TurnToTheLastPage(player);
    player.Press("Registration/SignIn");
    player.Press("Choice/New");
    OpenTheLoginPage(player);
    FillInANewAccount(player);
    player.WaitFor("Registration/Join", 60);
    player.Press("Registration/Join");
    player.WaitFor("EventPanel/Panel");
    player.Settle();
    // He has not raced in this journey, so joining alone must have opened the phase.
    EXPECT_EQ(OnServer(player, event).phases.size(), 1u);
  });
}

// The map asks for its next event when the one that it knew is over.
TEST_F(Journey, WhoLeavesTheMapBeforeItsNextEventHasComeStillSeesTheOthers) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    // Has to change the service's own entry, as MapEvent gives a copy. An end at 1 is long past,
    // which makes the map ask for the next event.
    FindById(EventService::CurrentEvents, MapEvent().id)->endTime = 1;
    engine::HttpCall::delay = [] { return 600; };  // frames
    player.Press("Challenges");
    player.WaitUntil([] { return SceneLoader::IsMapSceneLoaded(); }, "the map");
    player.Wait(1);
    player.Back();
    player.WaitUntil(SceneLoader::IsMainMenuLoaded, "the menu");
    // The delay is shared by all calls and would slow down the rest of the journey too.
    engine::HttpCall::delay = {};
    player.GoHome();
    EXPECT_TRUE(Player::Exists("Signs/Event"));
    player.GoToTheMap();
    EXPECT_TRUE(Player::Exists("GlobalEvent/Plate"));
  });
}

}  // namespace
}  // namespace journeys

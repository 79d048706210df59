/*
 * Checks what the button after a race leads to, which depends on the race just driven, the
 * player's record and the clock. The fixture sets up a player with fuel and a finished tutorial,
 * so that a test changes just the condition it is about. Race replaces the current race, and
 * GetNextState is then asked again after each change.
 */
#include "game/data/data_context.h"
#include "game/data/goals/event_data.h"
#include "game/data/races/race_event.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/menus/results/next_race_junction.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

using State = NextRaceJunction::ButtonState;

struct NextRace : Widgets {
  NextRace() {
    ReadShippedTables();
    record.ftueProgress.ftueStepCompleted = FTUEProgress::Done;
    record.story.currentMission = "DESERT_2";
    Fill(3);
  }
  // Fuel isn't stored but follows from the time since epoch, one can per 1000. Fill(3) puts epoch
  // 3000 before now, and Fill(0) puts it at now, which leaves the tank empty.
  void Fill(int cans) { record.fuel = {.capacity = 10, .epoch = now - cans * 1000, .timeOne = 1000}; }
  static void Race(GameMode mode) { RaceEvent::CreateNewRaceEvent("", mode, 0, false, ""); }
};

TEST_F(NextRace, FollowsFromTheKindOfRace) {
  // Asked before a race has been made.
  EXPECT_EQ(NextRaceJunction::GetNextState(), State::Undefined);
  for (auto [mode, state] : {std::pair{GameMode::PvpLadder, State::LoadNextPvpRace},
                             {GameMode::Ftue, State::Undefined},
                             {GameMode::Tutorial, State::Undefined},
                             {GameMode::Challenge, State::ReturnToMenu},
                             {GameMode::Pvp, State::ReturnToMenu},
                             {GameMode::PveStory, State::LoadNextPveRace},
                             {GameMode::PveStoryline, State::ReturnToMenu}}) {  // he is in none
    Race(mode);
    EXPECT_EQ(NextRaceJunction::GetNextState(), state) << static_cast<int>(mode);
  }
}

TEST_F(NextRace, NeedsFuelExceptWhereTheTutorialLeadsOn) {
  Race(GameMode::PvpLadder);
  Fill(0);
  EXPECT_EQ(NextRaceJunction::GetNextState(), State::ShowFuelPopup);
  record.ftueProgress.ftueStepCompleted = FTUEProgress::PvpIntroEnd;
  // The tank is still empty here, so the steps of the tutorial are looked at before the fuel.
  EXPECT_EQ(NextRaceJunction::GetNextState(), State::LaunchPvpResultTutorial);
  record.ftueProgress.ftueStepCompleted = FTUEProgress::PersonalSeasonIntro;
  EXPECT_EQ(NextRaceJunction::GetNextState(), State::ReturnToMenu);
}

TEST_F(NextRace, OfAnEventNeedsATicketAndTheSamePhase) {
  auto event = std::make_shared<EventData>();
  event->id = "CUP";
  event->phases = {{.id = "A", .startTime = int(now) - 100, .endTime = int(now) + 100}};
  std::vector<EventData> running{*event};
  // Points to a local list, which has to outlive the questions asked below.
  DataContext::Current().events = &running;
  Race(GameMode::Event);
  // The race holds its own event, apart from the copy in the running list. The two belong together
  // by their id.
  RaceEvent::Current()->EventData = event;
  EXPECT_EQ(NextRaceJunction::GetNextState(), State::ShowNoTicketsPopup) << "never entered";
  record.eventStates = {{.id = "CUP", .ticketCount = 1, .phases = {{.id = "A"}}}};
  EXPECT_EQ(NextRaceJunction::GetNextState(), State::LoadNextEventRace);
  // The phase ends 100 after the start of the test, so 200 later it is over although a ticket is
  // left.
  now += 200;  // it ended while he looked at the results
  EXPECT_EQ(NextRaceJunction::GetNextState(), State::ShowTimesUpPopup);
  // Now the ticket is missing and the time is up as well: the missing ticket is reported first.
  record.eventStates[0].ticketCount = 0;
  EXPECT_EQ(NextRaceJunction::GetNextState(), State::ShowNoTicketsPopup);

  auto hosted = std::make_shared<CustomEventData>();
  hosted->id = "PARTY";
  hosted->endTime = now + 50;
  Race(GameMode::CustomEvent);
  RaceEvent::Current()->CustomEventData = hosted;
  record.customEvents = {{.id = "PARTY", .ticketCount = 1, .type = "CustomEvent"}};
  EXPECT_EQ(NextRaceJunction::GetNextState(), State::LoadNextEventRace);
  // Now equals endTime exactly, and that already counts as over.
  now += 50;
  EXPECT_EQ(NextRaceJunction::GetNextState(), State::ShowTimesUpPopup);
}

}  // namespace
}  // namespace game

/*
 * Works out what follows a finished race and carries it out. GetNextState reads the race, the
 * player and, where the mode needs them, fuel, tickets and the clock, and gives a state.
 * NextRace_Impl asks for that state anew at the press and turns it into a level, a popup or the
 * way back to the menu. As the state is not kept between calls, a press acts on what holds at that
 * moment, even if an earlier query gave something else.
 */
#include "game/menus/results/next_race_junction.h"

#include "game/audio/ui_sounds.h"
#include "game/data/data_context.h"
#include "game/data/goals/event_data.h"
#include "game/data/player/fuel.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/events/timed/event_message_box.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/text/time_utils.h"
#include "game/garage/shop/fuel_prompt_controller.h"
#include "game/race/game_session.h"
#include "game/services/custom_events_service.h"

namespace game {

COMPONENT(NextRaceJunction);

namespace {

using State = NextRaceJunction::ButtonState;

State AfterLadderRace(const PlayerData& player) {
  // Two steps of the introduction are decided before fuel is looked at. Any other unfinished step
  // goes on to the fuel check, as for a player who has completed it.
  if (!player.IsFtueCompleted()) {
    if (player.FtueProgress() == FTUEProgress::PvpIntroEnd) return State::LaunchPvpResultTutorial;
    if (player.FtueProgress() == FTUEProgress::PersonalSeasonIntro) return State::ReturnToMenu;
  }
  return Fuel::GetCurrentFuelValue().fuelLeft <= 0 ? State::ShowFuelPopup : State::LoadNextPvpRace;
}

// The phase that the player is in may have ended while he looked at its results.
State AfterEventRace(const PlayerData& player, const EventData& event) {
  PlayerEventData state = player.GetPlayerEventData(&event);
  // Tickets come before the clock, so a player who has run out of both is told about the tickets.
  if (!state.HasTickets()) return State::ShowNoTicketsPopup;
  const EventPhase* now = event.CurrentPhase(DataContext::Current().Now());
  const PlayerEventData::Phase* entered = state.LatestRegisteredPhase();
  // Two missing phases compare as equal, since both fall back to the same text. That is why the
  // return below also asks for a running phase.
  bool same = (now ? now->id : "") == (entered ? entered->id : "");
  return now && same ? State::LoadNextEventRace : State::ShowTimesUpPopup;
}

State AfterHostedEventRace(const CustomEventData& event) {
  const PlayerEventData* state = CustomEventsService::GetCustomEventState(event.id);
  // A hosted event without any state for the player is treated like one without tickets.
  if (!state || !state->HasTickets()) return State::ShowNoTicketsPopup;
  return TimeUtils::HasTimeLeft(event.endTime) ? State::LoadNextEventRace : State::ShowTimesUpPopup;
}

}  // namespace

void NextRaceJunction::NextRace() {
  if (instance_) instance_->NextRace_Impl();
}

NextRaceJunction::ButtonState NextRaceJunction::GetNextState() {
  const RaceEvent* race = RaceEvent::Current();
  const PlayerData* player = DataContext::Current().player;
  // Undefined still leads somewhere: NextRace_Impl answers it with the return to the menu.
  if (!race || !player) return State::Undefined;
  switch (race->GameMode) {
    case GameMode::PveStory:
      return player->IsCurrentPvEActComplete() ? State::ReturnToMenu : State::LoadNextPveRace;
    case GameMode::PveStoryline:
      return player->IsCurrentPvEStorylineActComplete() ? State::ReturnToMenu : State::LoadNextStorylineRace;
    case GameMode::PvpLadder:
      return AfterLadderRace(*player);
    case GameMode::Event:
      return race->EventData ? AfterEventRace(*player, *race->EventData) : State::ReturnToMenu;
    case GameMode::CustomEvent:
      return race->CustomEventData ? AfterHostedEventRace(*race->CustomEventData) : State::ReturnToMenu;
    case GameMode::Challenge:
    case GameMode::Pvp:
      return State::ReturnToMenu;
    default:
      return State::Undefined;
  }
}

void NextRaceJunction::NextRace_Impl() {
  if (SceneLoader::SceneLoading()) return;  // the first press has decided
  switch (GetNextState()) {
    case State::LaunchPvpResultTutorial:
      // If the tutorial reports that it did not start, the press must still have an effect, so it
      // goes on to the next level.
      if (Upstairs<TutorialCalls>().LaunchPvpResultTutorial()) return;
      [[fallthrough]];
    case State::LoadNextPvpRace:
    case State::LoadNextEventRace:
      return GameSession::LoadNextLevel();
    case State::LoadNextPveRace:
    case State::LoadNextStorylineRace:
      return GameSession::LoadNextPveRace(GameSession::CurrentMode());
    case State::ShowFuelPopup:
      UISounds::Play(AudioEnum::PopupOpen);
      // Nothing is loaded here. The level goes along as a callback, and the prompt decides when to
      // run it.
      return FuelPromptController::ShowRaceButtonPrompt([] { GameSession::LoadNextLevel(); });
    case State::ShowTimesUpPopup:
      UISounds::Play(AudioEnum::PopupOpen);
      return EventMessageBox::ShowTimeUp(GameSession::ReturnToMenu);
    case State::ShowNoTicketsPopup:
      UISounds::Play(AudioEnum::PopupOpen);
      return EventMessageBox::ShowOutOfTickets(GameSession::ReturnToMenu);
    case State::ReturnToMenu:
      // The popups and Undefined pass by this call; it belongs to the direct return and has to
      // come before the menu is loaded.
      GameSession::HandleQuitGame();
      return GameSession::ReturnToMenu();
    case State::Undefined:
      return GameSession::ReturnToMenu();
  }
}

}  // namespace game

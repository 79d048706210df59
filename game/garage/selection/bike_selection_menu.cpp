/*
 * Runs the screen before a race, where the player picks a bike and starts or goes back. Show sets
 * it up from RaceEvent::Current() and the player's data, and task_Open goes on once the avatars
 * are streamed: it lifts the loading screen, plays the intro and may offer fuel. The race button
 * goes through the checks in OnClick_Race to StartMatchmaking, while an event's panel can call
 * StartMatchmaking itself. `left_` is shared by both ways out, so only the first one taken counts.
 */
#include "game/garage/selection/bike_selection_menu.h"

#include "game/audio/audio_system.h"
#include "game/audio/ui_sounds.h"
#include "game/backend/chosen_bike.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_context.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/goals/event_data.h"
#include "game/data/player/fuel.h"
#include "game/data/player/league.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/bikes/upgrades/fixed_upgrades.h"
#include "game/garage/selection/stage_camera.h"
#include "game/garage/shop/fuel_prompt_controller.h"
#include "game/race/game_session.h"
#include "game/race/race_menu_calls.h"
#include "game/services/challenge_service.h"
#include "game/services/event_service.h"
#include "game/services/story_service.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/calls/event_calls.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(BikeSelectionMenu);

namespace {

constexpr float kSoundChange = 0.3f;  // seconds

PlayerData& Player() { return *DataContext::Current().player; }

// Modes with a set opponent, whose panel is shown; the opponent's figure also needs override data.
bool IsDuel(GameMode mode) {
  return mode == GameMode::PveStory || mode == GameMode::PveStoryline || mode == GameMode::Challenge;
}

// The ladder costs fuel in any case, a challenge only while its flag is on. Other modes are free.
bool TakesFuel(GameMode mode) {
  return mode == GameMode::PvpLadder ||
         (mode == GameMode::Challenge && Flags::IsFlagEnabled(Flags::DailyChallengeFuel));
}

// A challenge that the service doesn't know counts as over too.
bool ChallengeIsOver(const std::string& id) {
  const ChallengeData* challenge = ChallengeService::GetChallengeData(id);
  return !challenge || !challenge->Available();
}

// The one that the player is in, the menu's before the map's; null when its last phase is over.
const EventData* EventWithTickets() {
  if (!EventService::HasEvent()) return nullptr;
  for (auto context : {EventService::EventContext::Primary, EventService::EventContext::Map}) {
    const EventData* event = EventService::GetEvent(context);
    if (!event || !Player().GetPlayerEventData(event).IsRegisteredToEvent(event)) continue;
    // The first event that the player is registered for decides: if it has ended, the map's event
    // is not tried any more.
    return event->LastEventPhase() && !event->LastEventPhase()->HasEnded() ? event : nullptr;
  }
  return nullptr;
}

// Events without a definition get an empty title. Modes not named here, the ladder among them,
// show the player's league.
std::string TitleOf(const RaceEvent& race) {
  switch (race.GameMode) {
    case GameMode::PveStory:
      return LocalizationHelper::Find("GAME_MODE_PVE_STORY");
    case GameMode::PveStoryline:
      // Without a current storyline the title falls back to the general story one.
      if (const StorylineData* story = StoryService::CurrentStorylineData())
        return LocalizationHelper::Find(story->name);
      return LocalizationHelper::Find("GAME_MODE_PVE_STORY");
    case GameMode::Ftue:
      return LocalizationHelper::Find("GAME_MODE_FTUE");
    case GameMode::Challenge:
      return LocalizationHelper::Find("DAILY_CHALLENGE_TITLE");
    case GameMode::Event:
      return race.EventData && race.EventData->uiDefinition ? race.EventData->uiDefinition->LocalizedName()
                                                            : "";
    case GameMode::CustomEvent:
      return race.CustomEventData && race.CustomEventData->uiDefinition
                 ? race.CustomEventData->uiDefinition->LocalizedName()
                 : "";
    default:
      return League::Title(Player().reputationTrack.league);
  }
}

}  // namespace

void BikeSelectionMenu::OnCreated() {
  Only::OnCreated();
  // Hidden until Show is called.
  content->SetActive(false);
}

void BikeSelectionMenu::Show() {
  content->SetActive(true);
  RefreshGameMode();
  LookThrough(*stage->viewCamera, *stage->uiCamera);
  const RaceEvent& race = *RaceEvent::Current();
  trackNameText->SetText(race.Level ? race.Level->LocalizedNameOnOneLine() : "");
  bikeSelectionView->Initialize(*this);
  // A custom event can fix the bike along with its upgrades, so the rank comes from those and not
  // from the player's own. HasFixedEventBike has to imply that BikeOverride and its upgrades are
  // set, as both are dereferenced here.
  if (race.CustomEventData && RaceEvent::HasFixedEventBike())
    bikeSelectionView->SetRankForFixedBike(
        BikeUpgrades(race.BikeOverride->bikeData->id, *race.BikeOverride->upgrades));
  SetBikeInfo();
  Upstairs<RaceMenuCalls>().EnablePauseButton(false);
  // Both ways out, StartMatchmaking and OnMenuClicked, remove this listener again.
  AndroidBackListener::AddListener(this);
  // A beginner can't go back yet: the button is still hidden at PvpRacing itself and appears from
  // the step after it.
  quitToMenuButton->SetActive(Player().FtueProgress() > FTUEProgress::PvpRacing);
  stage->StreamPlayer();
  stage->StreamOpponent();
  AnalyticsHit::EnterMenu(MENU_ID);
  task_Open();
}

// Nobody speaks and nothing is offered while the loading screen still covers it.
Routine BikeSelectionMenu::task_Open() {
  // The steps below need the figures on the stage, so the loading screen stays up until they are
  // streamed.
  co_await Streamed(stage->avatarSet);
  AudioSystem::TransitionToMixerSnapshot("Diorama", kSoundChange);
  GameSession::SetSessionState(GameSession::State::BikeSelection);
  Upstairs<UiCalls>().HideLoadingScreen();
  AnalyticsService::CheckClothingBrandImpressions(Player().characterCustomization);
  const RaceEvent& race = *RaceEvent::Current();
  if (race.OpponentOverrideData)
    AnalyticsService::CheckClothingBrandImpressions(race.OpponentOverrideData->clothing);
  PlayIntro();
  // What follows concerns the ladder alone; for other modes the opening ends with the intro.
  if (race.GameMode != GameMode::PvpLadder) co_return;
  if (Flags::IsFlagEnabled(Flags::FTUEMatchmakingIntro) &&
      Player().FtueProgress() > FTUEProgress::RepTrackIntroFinal)
    Upstairs<TutorialCalls>().LaunchMatchmakingIntro();
  // Holds the fuel prompt back until the dialogue is gone, so that the two don't overlap. A scene
  // without a TutorialRoot counts as silent.
  auto nobodyTalks = [] { return !TutorialRoot::Instance() || !TutorialRoot::Instance()->Visible(); };
  co_await Until(nobodyTalks);
  FuelPromptController::ShowRaceIntroPrompt();
}

// Does nothing unless the race has an intro with lines in it and the scene has a TutorialRoot to
// speak them.
void BikeSelectionMenu::PlayIntro() {
  const auto& dialogues = RaceEvent::Current()->Dialogues;
  if (dialogues && dialogues->intro && !dialogues->intro->dialogue.empty() && TutorialRoot::Instance())
    TutorialRoot::Instance()->ExecuteSequence(TutorialStep::CreateConversation(*dialogues->intro));
}

// ---------------------------------------------------------------- what kind of race it is

void BikeSelectionMenu::RefreshGameMode() {
  const RaceEvent& race = *RaceEvent::Current();
  const GameMode mode = race.GameMode;
  ShowTitle();
  ShowLentBike();
  stage->SetOpponentShown(IsDuel(mode) && race.OpponentOverrideData);
  opponentInfo->object().SetActive(IsDuel(mode));
  if (IsDuel(mode) && race.Opponent) opponentInfo->SetPvEInfo(&*race.Opponent);

  // Only the ladder greys the button for lack of fuel. A challenge that takes fuel is checked in
  // OnClick_Race.
  lacksFuel_ = mode == GameMode::PvpLadder && Fuel::GetCurrentFuelValue().fuelLeft <= 0;
  raceButtonFuelImage->SetActive(mode == GameMode::PvpLadder);
  raceButtonDefault->ButtonLayout(lacksFuel_ ? UIButton::Layout::Disabled : UIButton::Layout::Enabled);

  // Passing null covers both the other modes and a ladder without a running event.
  if (auto* tickets = content->FindInChildren<LadderEventPart>(true))
    tickets->ShowFor(mode == GameMode::PvpLadder ? EventWithTickets() : nullptr);
  eventPanel->object().SetActive(GameModeExtension::IsEvent(mode));
  // The common race button gives way only to an event panel that starts the race itself.
  raceButtonDefault->object().SetActive(!GameModeExtension::IsEvent(mode) || !eventPanel->StartsTheRace());
  // The panel gets StartMatchmaking directly, so a start from there skips the challenge and fuel
  // checks of OnClick_Race. If it can't be filled, there is no event to race in and the main menu
  // is loaded.
  if (GameModeExtension::IsEvent(mode) && !eventPanel->Fill([this] { StartMatchmaking(); }))
    SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);
}

void BikeSelectionMenu::ShowTitle() {
  const RaceEvent& race = *RaceEvent::Current();
  gameModeText->SetText(TitleOf(race));
  const StorylineData* story =
      race.GameMode == GameMode::PveStoryline ? StoryService::CurrentStorylineData() : nullptr;
  // Only a storyline with a colour of its own changes the colour of the title.
  if (story && !story->color.empty()) gameModeText->color = UIBank::FindColor(story->color);
}

void BikeSelectionMenu::ShowLentBike() {
  const RaceEvent& race = *RaceEvent::Current();
  const bool lent = RaceEvent::HasBikeOverride();
  // One of three cases: a lent bike shows the fixed panel, an own bike the normal one, and an
  // event without a lent bike neither of them.
  details.fixedBikeInfoPanel->SetActive(lent);
  details.bikeInfoPanel->SetActive(!lent && !GameModeExtension::IsEvent(race.GameMode));
  bikeSelectionView->FixedBikeLayout = lent;
  if (!lent) return;
  details.fixedBikePanelTitle->text = LocalizationHelper::Find(
      GameModeExtension::IsEvent(race.GameMode) ? "EVENT_FIXED_BIKE" : "CHALLENGE_BIKE");
  // With a lent bike there is nothing to choose, so the drawer goes away.
  swipeDrawer->SetHidden();
}

// A can may come while the player looks at an empty tank, by the clock or for a video.
void BikeSelectionMenu::OnFrame() {
  // RefreshGameMode clears `lacksFuel_` once there is fuel, so this fires once and not on each
  // frame. After leaving, the screen is no longer touched.
  if (lacksFuel_ && !left_ && Fuel::GetCurrentFuelValue().fuelLeft > 0) RefreshGameMode();
}

// ---------------------------------------------------------------- the bike

void BikeSelectionMenu::SetBikeInfo() {
  const BikeData* bike = Player().RecentBike();
  // `shownBike_` spares the work when the bike is the same. It also means that a changed
  // reputation of that bike isn't written again by a second call.
  if (!bike || bike == shownBike_) return;
  shownBike_ = bike;
  // A bike without a tech tree gets the default colour for its nickname.
  const Color color = bike->TechTree() ? bike->TechTree()->Color() : Color();
  details.trophiesAmount->text = std::to_string(Player().GetBikeReputation(bike));
  // The normal and the fixed panel are both filled, so it doesn't matter here which one
  // ShowLentBike has switched on.
  for (const auto& name : {details.bikeName, details.fixedBikeName})
    name->text = bike->LocalizedNameWithNoBr();
  for (const auto& name : {details.bikeNickName, details.fixedBikeNickName}) {
    name->text = bike->LocalizedNickname();
    name->color = color;
  }
}

// The choice comes before SetBikeInfo, which reads the player's recent bike and not this argument.
void BikeSelectionMenu::OnBikeChanged(const BikeData* bike) {
  ChosenBike::Choose(bike);
  stage->StreamPlayer();
  SetBikeInfo();
  bikeSelectionView->task_ScrollIntoView(bikeSelectionView->SelectedBikeRectTransform());
}

void BikeSelectionMenu::OpenUpgradePopup() {
  // The menu is hidden while the workshop is open; CloseView brings it back.
  content->SetActive(false);
  workshop_.Open(object(), *this, [] {});
}

// Expects an open workshop, since its view is dereferenced at once. The bike's item in the list is
// refreshed only after an upgrade or a new skin.
void BikeSelectionMenu::CloseView() {
  const BikeUpgradeView& view = *workshop_.View();
  const bool skinChanged = view.NewBikeSkinData() != nullptr;
  workshop_.Close();
  content->SetActive(true);
  if (skinChanged || view.BikesUpgraded()) bikeSelectionView->RefreshBikeItem(view.BikeData(), skinChanged);
}

// ---------------------------------------------------------------- the ways out

// The server takes the fuel when it names the opponents, and its answer brings what is left of it.
void BikeSelectionMenu::OnClick_Race() {
  const RaceEvent& race = *RaceEvent::Current();
  if (left_) return;
  // Checked before the fuel, so that a challenge that ran out while the menu was open costs
  // nothing and sends the player home.
  if (race.GameMode == GameMode::Challenge && ChallengeIsOver(race.GameModeParam)) {
    UISounds::Play(AudioEnum::PopupOpen);
    return Upstairs<EventCalls>().ShowTimeUp(GameSession::ReturnToMenu);
  }
  if (TakesFuel(race.GameMode)) {
    // An empty tank leads to the prompt and leaves `left_` alone, so the player can refuel and
    // press again.
    if (Fuel::GetCurrentFuelValue().fuelLeft <= 0) {
      using Placement = AnalyticsHit::AdPlacement;
      UISounds::Play(AudioEnum::PopupOpen);
      return FuelPromptController::ShowRaceButtonPrompt(race.GameMode == GameMode::Challenge
                                                            ? Placement::RaceMainButtonFuelChallenge
                                                            : Placement::RaceMainButtonFuel);
    }
    // Only reports the loss of one unit; the player's fuel isn't changed here. The test of `left_`
    // above keeps it from being reported again once the race has been started.
    AnalyticsHit::InventoryModified("FUEL", -1, race.AnalyticsSource);
  }
  StartMatchmaking();
}

void BikeSelectionMenu::StartMatchmaking() {
  // Sets the mark and tests it in one step: a second tap, or the event panel after the button,
  // finds it set and starts no second matchmaking.
  if (std::exchange(left_, true)) return;
  AndroidBackListener::RemoveListener(this);
  content->SetActive(false);
  UISounds::Play(AudioEnum::StartLevelButton);
  GameSession::StartMatchMaking();
  Upstairs<TutorialCalls>().Reached(Milestone::LadderRaceBegun);
}

void BikeSelectionMenu::OnMenuClicked() {
  // The order matters: while a scene is loading the tap is ignored before `left_` is set, so a
  // later tap still works. Once matchmaking has begun, there is no going back from here.
  if (SceneLoader::SceneLoading() || std::exchange(left_, true)) return;
  AndroidBackListener::RemoveListener(this);
  GameSession::ReturnToMenu();
}

}  // namespace game

/*
 * Runs races in a headless engine and checks what camera, interface, scores and session state do
 * around the start, the finish, a crash or a pause. Tests on RaceSession begin in WaitToStart,
 * half a second into it; they go on by a tap, an autopilot or a direct call such as Kill, and let
 * frames pass where an effect needs time. The plain TEST cases make an engine or a whole game of
 * their own, because what they check begins before a race or outside it.
 */
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/test_driver.h"
#include "game/backend/requests/network_manager.h"
#include "game/data/goals/event_data.h"
#include "game/race/camera/game_camera.h"
#include "game/race/camera/ui_camera.h"
#include "game/race/feedback/feedback_marks.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghost_player.h"
#include "game/race/race_menu_calls.h"
#include "game/race/results/session_score.h"
#include "game/services/season_service.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/tutorial/tutorial_answers.h"
#include "game/ui/menu_redirect.h"
#include "tests/boot/race_at_the_start.h"
#include "tests/boot/whole_game.h"

namespace game {
namespace {

using State = GameSession::State;

// The game mode goes first, before the base looks at the log: a test may have handed
// GameModeAccessor a pointer to a local object, which is gone by teardown even if a failed ASSERT
// left the body early.
struct RaceSession : RaceAtTheStart {
  void TearDown() override {
    GameModeAccessor::ResetGameMode();
    RaceAtTheStart::TearDown();
  }
};

TEST_F(RaceSession, TheScreenTellsTheRaceAsItEnds) {
  EXPECT_EQ(player.TextOf("TrackTitle/Name"), RaceEvent::Current()->Level->LocalizedName());
  EXPECT_EQ(player.TextOf("TrackTitle/HowToStart"), LocalizationHelper::Find("INGAME_HINT_REV"));
  // The autopilot takes the place of touches, so that Reach gets to the finish without input.
  Scenes::Persistent("Autopilot").Add<Autopilot>().habits = &SimulatedRider::kGood;
  ASSERT_TRUE(Reach(State::RaceFinished, 120));
  ASSERT_EQ(SessionScore::Scores().size(), 4u);

  Wait(0.5f);
  GameCamera& camera = *GameCamera::Instance();
  EXPECT_TRUE(camera.worldSpaceHudCamera->enabled());
  EXPECT_LT(Distance(camera.object().Position(), camera.BikeWorldPosition()), 4.2f)
      << "the goal's close view";
  // Depth and width are checked, not the height: the rockets have to be in front of the camera and
  // between its left and right edges.
  Vec3 fireworks = camera.sceneCamera->WorldToScreen(player.Get("Rockets").Position());
  EXPECT_TRUE(fireworks.z > 0 && fireworks.x > 0 && fireworks.x < Screen::Size().x);

  PlayerSession::Bike()->Kill(false);  // too late to matter
  // This look comes about 2.8 seconds after the finish (0.5 and 2.3), the next one at 7.8; the
  // results have to open in between.
  Wait(2.3f);
  EXPECT_FALSE(player.Exists("Results"));
  Wait(5);
  EXPECT_TRUE(player.Exists("Results"));
  // The index counts from zero: 0 expects Title/First without the other three titles, and the
  // player's name in Row1.
  int place = SessionScore::GetPlayerPositionIndex();
  const char* titles[] = {"Title/First", "Title/Second", "Title/Third", "Title/Fourth"};
  for (int i = 0; i < 4; ++i) EXPECT_EQ(player.Exists(titles[i]), i == place) << place;
  EXPECT_EQ(player.TextOf("Row" + std::to_string(place + 1) + "/Name"), SessionScore::Scores()[place].Name());
  EXPECT_FALSE(camera.worldSpaceHudCamera->enabled());
}

TEST_F(RaceSession, ABikeThatWrecksBehindTheFinishLeavesTheCameraAtThePodium) {
  Scenes::Persistent("Autopilot").Add<Autopilot>().habits = &SimulatedRider::kGood;
  ASSERT_TRUE(Reach(State::RaceFinished, 120));
  // A camera without a driver to follow has arrived at the podium; a wreck after that must not
  // give it one again.
  auto atThePodium = [] { return !GameCamera::Instance()->Driver(); };
  ASSERT_TRUE(player.StepUntil(atThePodium, 20));
  PlayerSession::Bike()->Kill(false);
  Wait(0.5f);
  EXPECT_TRUE(atThePodium());
}

TEST_F(RaceSession, ADialogueAtTheEndOfTheCountdownOnlyDelaysTheLaunch) {
  Tap();
  ASSERT_EQ(GameSession::SessionState(), State::StartMinigame);
  struct Dialogue : RaceMenuCalls {
    bool visible = true;
    bool DialogueVisible() override { return visible; }
  };
  // Connected after the tap, so that the countdown is already running when the dialogue shows.
  Connected<RaceMenuCalls, Dialogue> dialogue;
  Wait(6);
  EXPECT_EQ(GameSession::SessionState(), State::WaitToStart);
  dialogue.visible = false;
  // The launch has to follow within 0.1 seconds, so the end of the dialogue must release the race
  // and not begin another wait.
  EXPECT_TRUE(Reach(State::Race, 0.1f));
}

TEST_F(RaceSession, APausedRaceStandsAndRestartsOnTheSameTrack) {
  Tap();
  ASSERT_TRUE(Reach(State::Race));
  Wait(0.5f);
  player.Back();
  // The pause gets a moment to take hold before position and time are noted, because both are
  // compared for equality below and a single moving frame would fail.
  Wait(0.1f);
  Vec3 eye = GameCamera::Instance()->object().Position();
  float time = PlayerSession::Bike()->RaceTime();
  Wait(1);
  EXPECT_EQ(GameCamera::Instance()->object().Position(), eye);
  EXPECT_EQ(PlayerSession::Bike()->RaceTime(), time);
  player.Press("Restart");
  ASSERT_TRUE(Reach(State::WaitToStart));
  EXPECT_EQ(Scenes::Active().name(), LevelData::FindLevel("TRACK_DESERT_LOW_1")->scene);
  EXPECT_EQ(PlayerSession::Bike()->RaceTime(), 0);
}

// A call that comes in while the next race loads must not stop its clock.
TEST_F(RaceSession, TurnedAwayFromAWreckTheNextRaceStillRuns) {
  Tap();
  ASSERT_TRUE(Reach(State::Race));
  PlayerSession::Bike()->Kill(false);
  // The focus has to be lost while the next scene loads, so the test waits for the loading itself
  // and not for the state after it.
  ASSERT_TRUE(player.StepUntil(SceneLoader::SceneLoading, 10));
  engine.SetFocus(false);
  player.Step(2);
  engine.SetFocus(true);
  player.Press("Ways/Start", 20);
  ASSERT_TRUE(Reach(State::WaitToStart));
  // A pause left over from the lost focus would show here as another scale.
  EXPECT_EQ(Time::scale, 1);
}

TEST_F(RaceSession, ACrashInAnEventThatHasEndedSaysSo) {
  // The handler keeps a reference to this local list, so it is removed at the end under the same
  // session that it was added with.
  std::vector<std::string> reported;
  AnalyticsService::OnEventBuffered.Add(
      *PlayerSession::Instance(), [&](const AnalyticsEvent& event) { reported.push_back(event.eventId); });
  Tap();
  ASSERT_TRUE(Reach(State::Race));
  // The race is changed into an event only once it runs, since SetUp has started it without one. A
  // default EventData counts as over, which the text expected below depends on.
  RaceEvent::Current()->GameMode = GameMode::Event;
  RaceEvent::Current()->EventData = std::make_shared<EventData>();
  PlayerSession::Bike()->Kill(false);
  Wait(5);
  EXPECT_EQ(std::count(reported.begin(), reported.end(), "PlayerCrashed"), 1);
  EXPECT_NE(player.Tree().find(LocalizationHelper::Find("EVENT_PHASE_TIME_UP_DESCRIPTION")),
            std::string::npos);
  player.Press("TimeUp/Continue");
  EXPECT_TRUE(SceneLoader::SceneLoading()) << "into the menu";
  AnalyticsService::OnEventBuffered.Remove(*PlayerSession::Instance());
}

TEST_F(RaceSession, AResultThatComesTooLateSaysSoInTheOpen) {
  Tap();
  ASSERT_TRUE(Reach(State::Race));
  // The order makes the case: he is in the goal first, and the event ends before his result shows.
  // The mode is changed after the goal and before OnEventIsOver.
  PlayerSession::Bike()->OnEnterGoal();
  RaceEvent::Current()->GameMode = GameMode::CustomEvent;
  PlayerSession::OnEventIsOver();
  Wait(3.5f);
  EXPECT_FALSE(player.Exists("Results"));
  player.Press("TimeUp/Continue");  // fails under a cover
  EXPECT_TRUE(SceneLoader::SceneLoading());
}

TEST_F(RaceSession, ATriggerFlipsTheInterfaceBothWays) {
  auto& trigger = Object::Make("Toggle").Add<ToggleUITrigger>();
  trigger.toggleFeedback = trigger.togglePause = trigger.toggleControlButton = true;
  Canvas &pause = player.Get<Canvas>("PauseMenu"), &control = player.Get<Canvas>("ControlButton");
  // Hidden comes first because all three are shown at the start; the second pass through the same
  // trigger has to bring them back.
  for (bool shown : {false, true}) {
    trigger.EnterTrigger(*PlayerSession::Bike());
    EXPECT_EQ(pause.enabled(), shown);
    EXPECT_EQ(control.enabled(), shown);
    EXPECT_EQ(ControlFeedbackSystem::enabled, shown);
  }
}

TEST_F(RaceSession, BoostsWidenTheViewButNeverToItsLimit) {
  GameSession::PhysicsMapperData().SetValues(1, 1, 1, 1);  // the strongest boosts
  Scenes::Persistent("Autopilot").Add<Autopilot>();
  GameCamera& camera = *GameCamera::Instance();
  float widest = 0;
  // The condition does two jobs: whenever StepUntil asks it, it also keeps the widest view so far,
  // so the peak isn't lost between the start and the finish.
  auto over = [&] {
    widest = std::max(widest, camera.sceneCamera->fieldOfView);
    return GameSession::SessionState() == State::RaceFinished;
  };
  ASSERT_TRUE(player.StepUntil(over, 120));
  RecordProperty("widest", std::to_string(widest));
  EXPECT_GT(widest, camera.InitialFov() + 12);
  EXPECT_LT(widest, 100);
  EXPECT_NE(camera.Driver()->HeadTransform(), nullptr) << "the helmet camera needs it";
}

TEST_F(RaceSession, TheInterfaceCameraCopiesAMenusUntilTheRaceBegins) {
  Camera& own = *UICamera::Instance()->Camera();
  // Noted before the other camera is followed, because its mask 5 replaces this one until
  // matchmaking starts and the old one has to return.
  uint32_t mask = own.Mask();
  Camera& menus = Object::Make("Menu").Add<Camera>();
  menus.object().SetPosition({1, 2, 3});
  menus.fieldOfView = 33;
  menus.SetMask(5);
  UICamera::Instance()->FollowOtherCamera(&menus);
  player.Step(1);
  EXPECT_EQ(own.object().Position(), (Vec3{1, 2, 3}));
  EXPECT_TRUE(own.enabled() && own.fieldOfView == 33 && own.Mask() == 5);
  GameSession::StartMatchMaking();
  player.Step(1);
  EXPECT_TRUE(!own.enabled() && own.Mask() == mask);
}

TEST_F(RaceSession, CornerLinesStretchOutwardsOnBothSides) {
  Tap();
  for (bool mirrored : {false, true}) {
    auto marks = Scenes::FindComponents<ControlFeedbackCorner>();
    // The mark is sought by its side, so the test doesn't depend on the order in which the scene
    // lists them.
    auto found = std::ranges::find(marks, mirrored, &ControlFeedbackCorner::mirrored);
    ASSERT_NE(found, marks.end()) << mirrored;
    FeedbackRecord slide;
    // One unit past the mark's own place and in a corner, so that the mark has something to draw
    // for either side.
    slide.bike_x = (*found)->relativePosition.x + 1;
    slide.inCorner = true;
    slide.cornerOverflow = 0.4f;
    PlayerSession::Instance()->Feedback().Store(slide);
    (*found)->OnFrame();
    (*found)->OnLateFrame();
    Vec4 picture = (*found)->object().Find<MeshRenderer>()->OwnMaterial().GetVector("_MainTex_ST");
    // In a texture's _ST vector x is the scale and z the offset. The mirrored side needs a
    // negative scale, and with it an offset that the other side does without.
    EXPECT_NEAR(picture.x, mirrored ? -0.7f : 0.7f, 1e-5f);
    EXPECT_NEAR(picture.z, mirrored ? -0.32f : 0, 1e-5f);
  }
}

// It can't use the fixture, whose SetUp would have started the race before SeasonDataReady is
// cleared.
TEST(GameplayStart, DoesNotWaitForASeasonThatNobodyAskedFor) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  SeasonService::SeasonDataReady = false;
  ASSERT_TRUE(StartRace("TRACK_DESERT_LOW_1", 1));
  auto waits = [] { return GameSession::SessionState() == State::WaitToStart; };
  ASSERT_TRUE(TestDriver(engine).StepUntil(waits, 60));
  // The wait above may last 60 seconds, so a start that comes late, say after 25, fails here by
  // its time.
  EXPECT_LT(Time::now, 19);
}

// Each call is added to one string, so a single comparison checks order and number together. The
// two answers leave the start to the rules and keep the ghosts out.
struct LiveRules : IPvpGameMode {
  std::string calls;
  bool IsMinigameStartedByGameMode() const override { return true; }
  bool IsGhostEnabled() const override { return false; }
  void HandlePlayerInWaitingState() override { calls += "waits "; }
  void HandlePlayerFinishedRace() override { calls += "finished "; }
  void HandlePlayerCrashed() override { calls += "crashed "; }
};

TEST_F(RaceSession, ALiveRaceIsLedByItsOwnRules) {
  LiveRules rules;
  RaceEvent::Current()->GameMode = GameMode::Pvp;
  GameModeAccessor::SetGameMode(&rules);
  Tap();
  // Without such rules a tap leads to StartMinigame; here the state stays until BeginStartMinigame
  // is called.
  EXPECT_EQ(GameSession::SessionState(), State::WaitToStart) << "both riders start together";
  PlayerSession::BeginStartMinigame();
  ASSERT_TRUE(Reach(State::Race));
  for (GhostPlayer* ghost : GhostsManager::GhostPlayers()) EXPECT_FALSE(ghost->Running());

  PlayerSession::Bike()->Kill(false);
  Wait(4.5f);
  PlayerSession::Instance()->OnFinishLineCrossed(42);
  Wait(4);
  EXPECT_EQ(rules.calls, "waits crashed finished ");
  // The ghosts don't ride, so the table holds one score where a race against recordings has four.
  EXPECT_EQ(SessionScore::Scores().size(), 1u);
  EXPECT_FALSE(player.Exists("Results"));
  GameSession::HandleQuitGame();
  // Quitting has to drop the pointer while rules still exists.
  EXPECT_EQ(GameModeAccessor::GameMode(), nullptr);
}

TEST(GameSession, EachKindOfRaceReturnsToItsOwnPage) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  struct Case {
    GameMode mode;
    const char *eventType, *page;
  };
  // An empty page means no redirect. For events the type decides: "primary" leads to EVENT, while
  // "hidden" leads nowhere.
  for (Case each : {Case{GameMode::PvpLadder, "", ""},
                    {GameMode::PveStory, "", "SHOW_STORY_RACE_INFO"},
                    {GameMode::Challenge, "", "SHOW_CHALLENGE_RACE_INFO"},
                    {GameMode::Event, "MAP", "MAP_EVENT_VIEW"},
                    {GameMode::Event, "primary", "EVENT"},
                    {GameMode::Event, "hidden", ""}}) {
    // Otherwise the page of the case before could pass for the answer of this one.
    MenuRedirect::ClearRedirection();
    auto event = std::make_shared<EventData>();
    event->type = each.eventType;
    RaceEvent::CreateNewRaceEvent("", each.mode, 0, false, "");
    RaceEvent::Current()->EventData = event;
    GameSession::ReturnToMenu();
    EXPECT_EQ(MenuRedirect::HasRedirect() ? MenuRedirect::ActiveRedirect()->id : "", each.page);
  }
}

TEST(GameSession, WithoutOpponentsTheRaceIsCalledOff) {
  WholeGame game;
  ASSERT_TRUE(game.RunUntil(WholeGame::MenuStands, 600));
  RaceEvent::CreateNewRaceEvent(LevelData::CurrentLevel()->id, GameMode::PvpLadder, 3, true, "");
  SceneLoader::LoadGameplay(LevelData::CurrentLevel()->scene);
  TestDriver player(game.engine);
  player.WaitFor("Ways/Start", 60);
  // With neither answer nor failure, the race can't be called off by an error; the game has to
  // give up waiting by itself.
  NetworkManager::Instance()->SetEnabled(false);  // no answer, and no failure either
  player.Press("Ways/Start");
  ASSERT_TRUE(game.RunUntil([] { return TestDriver::Exists("MessageBox/Ok"); }, 600));
  EXPECT_NE(GameSession::SessionState(), State::WaitToStart);
  NetworkManager::Instance()->SetEnabled(true);
  player.Press("MessageBox/Ok");
  EXPECT_TRUE(game.RunUntil(WholeGame::MenuStands, 600));
}

TEST(GameSession, ANewPlayersRacesLeadToTheLessons) {
  WholeGame game;
  ASSERT_TRUE(game.RunUntil(WholeGame::MenuStands, 600));
  // A reference into the player's record, so that the value set for a case is the one the game
  // reads and moves on.
  int& step = DataContext::Current().player->ftueProgress.ftueStepCompleted;
  struct Tutorial : TutorialAnswers {
    int launched = 0;
    // Keeps the step and answers with it at once: any step but 0 counts as launched.
    bool LaunchTutorial(int at) override { return (launched = at) != 0; }
  };
  Connected<TutorialCalls, Tutorial> tutorial;
  struct Case {
    int before;
    bool won;
    int after;
  };
  for (Case each :
       {Case{40, true, 60}, {40, false, 50}, {70, false, 90}, {120, true, 140}, {100, true, 100}}) {
    step = each.before;
    RaceEvent::CreateNewRaceEvent("", GameMode::Ftue, 0, false, "");
    // A lost case follows a won one, so the scores begin anew for each; without a score from
    // CreateResultScores the race counts as lost. From step 40 a win leads to 60 and a defeat to
    // 50.
    SessionScore::Initialize();
    if (each.won) SessionScore::CreateResultScores(30, false);
    GameSession::ShowResultScreen();
    EXPECT_EQ(step, each.after);
    EXPECT_EQ(tutorial.launched, each.after);
  }
  step = FTUEProgress::PvpRacing;
  EXPECT_FALSE(GameSession::FTUEProgressHasBlock());
}

}  // namespace
}  // namespace game

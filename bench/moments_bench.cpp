// What a picture costs in the moments of a player's way, 540 x 960, where the processor draws. What to reach
// on eight idle cores is printed beside it: 16 ms, for example, so that 60 a second are shown. "main" is the
// share of the game's own thread, "worst" the longest picture, and "worst_main" that thread's largest share,
// which a busy machine changes less. "memory" are the megabytes held at the end.
#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <fstream>
#include <functional>
#include <utility>

#include "engine/core/engine.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/net/http.h"
#include "engine/render/pictures/picture_maker.h"
#include "game/backend/requests/network_client.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "game/dialogue/tutorial_root.h"
#include "game/events/achievements/achievement_page.h"
#include "game/events/season/season_page.h"
#include "game/events/timed/event_controller.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/garage/bikes/garage_page.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/garage/lootboxes/lootbox_page.h"
#include "game/garage/selection/bike_selection_menu.h"
#include "game/garage/wardrobe/gear_page.h"
#include "game/menus/main/rank_up_view.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/race/race_setup.h"
#include "game/social/rider/character_select_view.h"
#include "game/social/teams/teams_page.h"
#include "game/tabs/main_tabs.h"
#include "game/telemetry/consents.h"
#include "game/tutorial/first_bike/first_bike_selection.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/pages_stack.h"
#include "game/ui/video/video_manager.h"
#include "tests/journeys/kit/phone.h"
#include "tests/journeys/kit/shared.h"
#include "tests/render/virtual_display.h"
#include "tests/riding_finger.h"

namespace journeys {
namespace {

using namespace game;

double Milliseconds(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// The game runs in a process of its own, and the benchmark in its parent.
struct Cost {
  double real = 0, processor = 0, main = 0, worst = 0, worstMain = 0, triangles = 0, memory = 0;
  int frames = 0;
};

double MegabytesHeld() {
  double size = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> size >> resident;
  return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1024 * 1024);
}

// What `doing` takes counts for the first picture.
void Watch(Cost& cost, float seconds, std::function<void()> doing = {}) {
  constexpr float kFrame = 1.0f / 60;
  engine::HttpCall::framesWait = false;  // players see pictures arrive, they don't wait for them
  double processor = Milliseconds(CLOCK_PROCESS_CPUTIME_ID), main = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
  for (float passed = 0; passed < seconds; passed += kFrame, ++cost.frames) {
    double begin = Milliseconds(CLOCK_MONOTONIC), own = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    if (auto once = std::exchange(doing, nullptr)) once();
    engine::Engine::Get().Frame(kFrame);
    double real = Milliseconds(CLOCK_MONOTONIC) - begin;
    cost.real += real;
    cost.worst = std::max(cost.worst, real);
    cost.worstMain = std::max(cost.worstMain, Milliseconds(CLOCK_THREAD_CPUTIME_ID) - own);
    const PictureMaker::Counts& counts = PictureMaker::Get().counts;
    cost.triangles += counts.triangles + counts.shadowTriangles;
  }
  cost.processor += Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - processor;
  cost.main += Milliseconds(CLOCK_THREAD_CPUTIME_ID) - main;
  engine::HttpCall::framesWait = true;
}

using Way = void (*)(Player&, Cost&);

// In the life of somebody who has everything, or who stands at that step of the tutorial.
void Moment(benchmark::State& state, Way way, const char* toReach, int tutorialStep = 0) {
  VirtualDisplay display;
  if (!display.IsOpen()) return state.SkipWithError("Xvfb is missing");
  Server server;
  Shared<Cost> cost;
  Phone phone(server, tutorialStep ? Phone::Owner::Beginner : Phone::Owner::Seasoned,
              {.width = 540, .height = 960, .window = true, .tutorialStep = tutorialStep});
  for (auto _ : state) {
    phone.Play([&](Player& player) {
      way(player, *cost);
      cost->memory = MegabytesHeld();
    });
    state.SetIterationTime(cost->real / 1e3 / cost->frames);
  }
  state.counters["processor"] = cost->processor / cost->frames;
  state.counters["main"] = cost->main / cost->frames;
  state.counters["worst"] = cost->worst;
  state.counters["worst_main"] = cost->worstMain;
  state.counters["triangles"] = cost->triangles / cost->frames;
  state.counters["memory"] = cost->memory;
  state.SetLabel(toReach);
}

void Menu(Player&, Cost& cost) { Watch(cost, 4); }

void Workshop(Player& player, Cost& cost) {
  player.Press("GARAGE");
  Watch(cost, 4);
}

// What lies between, as if it were one picture.
template <class Doing>
void WatchWhole(Cost& cost, Doing doing) {
  constexpr clockid_t kClocks[] = {CLOCK_MONOTONIC, CLOCK_PROCESS_CPUTIME_ID, CLOCK_THREAD_CPUTIME_ID};
  double* const costs[] = {&cost.real, &cost.processor, &cost.main};
  for (int i = 0; i < 3; ++i) *costs[i] -= Milliseconds(kClocks[i]);
  doing();
  for (int i = 0; i < 3; ++i) *costs[i] += Milliseconds(kClocks[i]);
  cost.frames = 1;
}

// From the touch until the map stands there.
void OpenMap(Player& player, Cost& cost) {
  WatchWhole(cost, [&] {
    SceneLoader::LoadMap(LoadingSource::MenuToMap);
    player.WaitUntil(SceneLoader::IsMapSceneLoaded, "the map");
    player.Settle();
  });
}

// Round and round under a finger.
void DragMap(Player& player, Cost& cost) {
  Cost opening;
  OpenMap(player, opening);
  const engine::Vec2 middle = engine::Screen::Size() / 2;
  engine::Input::InjectTouch(1, engine::TouchPhase::Began, middle);
  constexpr int kSteps = 240;
  for (int i = 0; i < kSteps; ++i) {
    const float turn = 4 * engine::kPi * float(i) / kSteps;
    const engine::Vec2 way{std::sin(turn) * 200, (std::cos(turn) - 1) * 150};
    engine::Input::InjectTouch(1, engine::TouchPhase::Moved, middle + way);
    Watch(cost, 1.0f / 60);
  }
}

void TalkToTheTeam(Player& player) {
  Consents::SetBool(Consents::FUNCTIONALITY_SDKS, true);
  player.Press("TEAMS");
  player.Settle();
  PagesStack::Find<TeamsPage>("TEAMS")->CreateTeam("Night Riders", "", {"SKULL", {200, 60, 40, ""}});
  player.Settle();
  player.Press("Tabs/Chat");
  player.Wait(2);
}

// The server ends for good while the player looks at his team's chat: three attempts, then the dialog.
void ChatLosesItsServer(Player& player, Cost& cost) {
  TalkToTheTeam(player);
  player.server().Stop();
  while (!Player::Exists("MessageBox/Ok")) Watch(cost, 0.1f);
}

// The same with a machine that lets everybody in and never says a word.
void ChatWaitsForASilentServer(Player& player, Cost& cost) {
  TalkToTheTeam(player);
  player.server().Stop();
  const int silent = socket(AF_INET, SOCK_STREAM, 0), yes = 1;
  const std::string address = player.server().Address();
  sockaddr_in place{.sin_family = AF_INET,
                    .sin_port = htons(uint16_t(std::stoi(address.substr(address.rfind(':') + 1)))),
                    .sin_addr = {.s_addr = htonl(INADDR_LOOPBACK)}};
  setsockopt(silent, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  if (bind(silent, reinterpret_cast<sockaddr*>(&place), sizeof place) != 0 || listen(silent, 50) != 0)
    throw std::runtime_error("the server's port is taken");
  Watch(cost, 15);
  close(silent);
}

// A look around, then the first opening of each tab.
void Tabs(Player& player, Cost& cost) {
  Watch(cost, 2);
  for (const MainTabButton* tab : Scenes::FindComponents<MainTabButton>()) {
    player.Settle();
    MainTabs::ActivateTab(tab->object().name);
    Watch(cost, 1.5f);
  }
}

// Clothes of every kind, one tap after the other.
void Dress(Player& player, Cost& cost) {
  player.Settle();
  MainTabs::ActivateTab("GEAR");
  player.Wait(2);
  auto& page = dynamic_cast<GearPage&>(*MainTabs::CurrentUIPage());
  for (const ClothingData& item : DataContext::Current().tables->clothing->clothing) {
    page.ChangeClothing(item);
    Watch(cost, 0.4f);
  }
}

// One bike after the other, then the last one's paint jobs, as quickly.
void Bikes(Player& player, Cost& cost) {
  player.Settle();
  MainTabs::ActivateTab("GARAGE");
  player.Wait(2);
  auto& page = dynamic_cast<GaragePage&>(*MainTabs::CurrentUIPage());
  for (const BikeData* bike : Player::Record().AvailableBikes()) {
    Watch(cost, 0.4f, [&] { page.OnBikeChanged(bike, false); });
  }
  const BikeData* bike = Player::Record().RecentBike();
  for (const BikeSkinData* skin : BikeSkinData::FindSkinsForBike(bike)) {
    Player::Record().bikes[bike->id].selectedSkin = skin->id;
    Watch(cost, 0.4f, [&] { page.OnBikeChanged(bike, false); });
  }
}

// The first sight of both its tabs, and then a finger that looks through them.
void OpenShop(Player& player, Cost& cost) {
  player.Settle();
  Watch(cost, 1.5f, [] { MainTabs::ActivateTab("SHOP"); });
  player.Press("Tabs/TokenStore");
  Watch(cost, 1.5f);
}

// The page of the menu's event, and the first sight of each of its tabs.
void OpenEvent(Player& player, Cost& cost) {
  player.Settle();
  Flags::SetFlag(Flags::Event, 1);
  const EventData event = *EventService::GetEvent(EventService::EventContext::Primary);
  Watch(cost, 2, [event] { EventController::task_RegisterToPhase(*NetworkClient::Instance(), event); });
  player.WaitFor("Event/Content/Safe");
  for (const char* tab : {"Heads/Prizes", "Heads/Riders", "Heads/Race"}) {
    player.Press(tab);
    Watch(cost, 1);
  }
}

// All achievements, then their track of rewards.
void OpenAchievements(Player& player, Cost& cost) {
  player.Settle();
  auto* page = PagesStack::Find<AchievementPage>("ACHIEVEMENTS");
  player.Wait(3);  // the menu rehearses its other tabs first
  Watch(cost, 1, [page] { page->Show(); });
  Watch(cost, 1, [page] { page->achievementTabs->ActivateTab(AchievementTabs::TabType::RewardTracks); });
}

// The missions, then the rewards.
void OpenSeason(Player& player, Cost& cost) {
  player.Settle();
  auto* page = PagesStack::Find<SeasonPage>("SEASON");
  player.Wait(3);
  Watch(cost, 1, [page] { page->Show(); });
  Watch(cost, 1, [page] { page->seasonTabs->ActivateTab(SeasonTabs::TabType::RewardTracks); });
}

void ScrollShop(Player& player, Cost& cost) {
  Cost opening;
  OpenShop(player, opening);
  player.Press("Tabs/Default");
  player.Settle();
  const engine::Vec2 middle = engine::Screen::Size() / 2;
  engine::Input::InjectTouch(1, engine::TouchPhase::Began, middle);
  constexpr int kSteps = 240;
  for (int i = 0; i < kSteps; ++i) {
    const float away = (std::cos(4 * engine::kPi * float(i) / kSteps) - 1) * 200;
    engine::Input::InjectTouch(1, engine::TouchPhase::Moved, middle + engine::Vec2{0, away});
    Watch(cost, 1.0f / 60);
  }
}

void NewLeague(Player&, Cost& cost) {
  RankUpView::Show("KELVORA_5", [] {});
  Watch(cost, 4);
}

void Crate(Player&, Cost& cost) {
  Watch(cost, 2, [] {
    LootboxReward reward;
    reward.currencies["SOFT_CURRENCY"] = 340;
    reward.bikes = {"BIKE_TIER_1_KTM_85SX"};
    LootboxController::SetupLootbox(reward, "LOOTBOX_EPIC", ItemSource::Debug);
  });
  for (int taps = 0; taps < 4; ++taps)
    Watch(cost, 1.6f, [] { PagesStack::Find<LootboxPage>("OVERLAY_LOOT_BOX")->OnClick_Continue(); });
}

// Nobody speaks, and the bike stands on the track.
void QuietTrack(Player& player) {
  player.WaitUntil(GameSessionSetup::GameplayReady, "the track");
  player.Settle();
  if (VideoManager::VideoState() == VideoManager::State::Playing) player.Back();
  TutorialRoot::Instance()->ForceHide();
  player.Wait(1);
}

// Two bikes, a choice, and the chosen one turns on its stage.
void FirstBike(Player& player, Cost& cost) {
  QuietTrack(player);
  Watch(cost, 2, [] { TutorialRoot::Instance()->ShowBikeSelectionScreen(); });
  auto& choice = player.Get<FirstBikeSelection>("FirstBike");
  Watch(cost, 1, [&] { choice.OnClick_SelectLowerBike(); });
  Watch(cost, 3, [&] { choice.ConfirmBike(); });
}

// From the choice of a rider to his name.
void NewRider(Player& player, Cost& cost) {
  QuietTrack(player);
  Watch(cost, 2, [] { TutorialRoot::Instance()->ShowCharacterSelectionScreen({}); });
  auto& rider = player.Get<CharacterSelectView>("RiderCreation");
  Watch(cost, 1, [&] { rider.OnClick_SelectFemale(); });
  for (const ClothingSet& outfit : DataContext::Current().tables->ftueOutfits->outfits)
    Watch(cost, 0.5f, [&] { rider.ChangeClothingSet(outfit); });
  Watch(cost, 1, [&] { rider.OnClick_ClothingSelected(); });
  Watch(cost, 1, [&] { rider.OnClick_NameOkClicked(); });
}

void ToTheStart(Player& player) {
  player.Press("Race");
  player.GoToTheStart();
}

// Title and banner, then a finger for the gauge and the countdown, and the first metres.
void Start(Player& player, Cost& cost) {
  ToTheStart(player);
  Watch(cost, 2);
  RidingFinger().Hold(true);
  Watch(cost, 5);
}

void Crash(Player& player, Cost& cost) {
  ToTheStart(player);
  player.Ride(SimulatedRider::kGood, 10);
  PlayerSession::Bike()->Kill(false);
  Watch(cost, 3);
}

void ToTheGoal(Player& player) {
  ToTheStart(player);
  player.Ride();
}

void Goal(Player& player, Cost& cost) {
  ToTheGoal(player);
  Watch(cost, 3);
}

void PodiumAndResults(Player& player, Cost& cost) {
  ToTheGoal(player);
  player.Wait(3);
  Watch(cost, 10);
}

bool BikesCanBeChosen() {
  return GameSession::SessionState() == GameSession::State::BikeSelection &&
         LoadingScreen::Instance()->state() == LoadingScreen::State::Hidden;
}

// From the touch on the results until the next race's bike can be chosen, with the half second that the
// loading screen has to come.
void NextRace(Player& player, Cost& cost) {
  ToTheGoal(player);
  player.Press("ToRewards", 20);
  player.Wait(3);
  WatchWhole(cost, [&] {
    player.Press("NextRace");
    player.WaitUntil(BikesCanBeChosen, "the choice of bikes");
  });
}

// From the touch that has chosen until the race can start.
void OffToTheRace(Player& player, Cost& cost) {
  player.Press("Race");
  player.WaitUntil(BikesCanBeChosen, "the choice of bikes");
  WatchWhole(cost, [&] {
    player.Press("Ways/Start");
    player.WaitUntil(Player::AtTheStart, "the start");
  });
}

// One bike after the other before a race.
void BikesBeforeARace(Player& player, Cost& cost) {
  player.Press("Race");
  player.WaitUntil(BikesCanBeChosen, "the choice of bikes");
  for (const BikeData* bike : Player::Record().AvailableBikes()) {
    Watch(cost, 0.4f,
          [&] { BikeSelectionMenu::Instance()->bikeSelectionView->OnBikeSelectionChanged(bike); });
  }
}

// The whole of a long evening in one go: a race with its results, the map, each tab, and every page of the
// menu that opens without being told what to show.
void EveryPage(Player& player, Cost& cost) {
  ToTheGoal(player);
  player.Press("ToRewards", 20);
  player.Wait(3);
  Cost opening;
  OpenMap(player, opening);
  player.GoHome();
  Tabs(player, cost);
  MainTabs::ActivateTab("MAIN");
  player.Settle();
  for (const engine::Ref<Page> page : Scenes::FindComponents<Page>(true)) {
    if (!page || page->pageType == Page::PageType::MainPage || page->PageId().empty()) continue;
    try {
      Watch(cost, 0.5f, [page] { page->Show(); });
      while (PagesStack::TopmostPage() == page.Get()) PagesStack::Pop()->Hide();
    } catch (const std::exception& needsMore) {
      engine::Log::Info("Bench", page->PageId() + ": " + needsMore.what());
    }
  }
}

constexpr const char *kSmooth = "to reach: 16 ms", *kOpensAtOnce = "to reach: worst below 50 ms",
                     *kFollowsTaps = "to reach: worst below 33 ms";

void Usual(benchmark::internal::Benchmark* moment) {
  moment->Iterations(1)->Unit(benchmark::kMillisecond)->UseManualTime();
}
BENCHMARK_CAPTURE(Moment, menu, Menu, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, tabs, Tabs, kOpensAtOnce)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, chat_server_gone, ChatLosesItsServer, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, chat_server_silent, ChatWaitsForASilentServer, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, new_league, NewLeague, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, crate, Crate, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, workshop, Workshop, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, shop_opens, OpenShop, kOpensAtOnce)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, shop_scrolled, ScrollShop, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, event_opens, OpenEvent, kOpensAtOnce)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, achievements_open, OpenAchievements, kOpensAtOnce)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, season_opens, OpenSeason, kOpensAtOnce)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, dress, Dress, kFollowsTaps)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, bikes, Bikes, kFollowsTaps)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, map_opens, OpenMap, "to reach: 1,000 ms")->Apply(Usual);
BENCHMARK_CAPTURE(Moment, map_dragged, DragMap, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, first_bike, FirstBike, kOpensAtOnce, FTUEProgress::FirstRide)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, new_rider, NewRider, kOpensAtOnce, FTUEProgress::Race1)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, start, Start, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, crash, Crash, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, goal, Goal, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, podium_and_results, PodiumAndResults, kSmooth)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, next_race, NextRace, "to reach: 2,000 ms")->Apply(Usual);
BENCHMARK_CAPTURE(Moment, off_to_the_race, OffToTheRace, "")->Apply(Usual);
BENCHMARK_CAPTURE(Moment, bikes_before_a_race, BikesBeforeARace, kFollowsTaps)->Apply(Usual);
BENCHMARK_CAPTURE(Moment, every_page, EveryPage, "to reach: below 400 MB")->Apply(Usual);

}  // namespace
}  // namespace journeys

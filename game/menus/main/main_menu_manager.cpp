/*
 * Runs the player's arrival in the menu as one long routine, and the ways out to race and map.
 * After loading come the loyalty calendar, unfinished purchases, tutorials, the team alert, event
 * rewards and at last an offer; awaited steps hold back what follows, the others run alongside.
 * Popups wait for the loading screen to go, and several give way to pages that are open already.
 * Leaving blocks touches, waits a moment and then loads, and OnDestroyed gives the touches back.
 */
#include "game/menus/main/main_menu_manager.h"

#include "engine/ui/ui.h"
#include "game/audio/audio_system.h"
#include "game/audio/music_player.h"
#include "game/audio/ui_sounds.h"
#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/teams/teams.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/garage/shop/full_screen_offer_page.h"
#include "game/garage/tracks/loyalty_track_controller.h"
#include "game/presentation/weather/weather.h"
#include "game/services/event_service.h"
#include "game/services/purchases_service.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/ui/calls/event_calls.h"
#include "game/ui/calls/team_calls.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/menu_redirect.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/network_error_popup.h"
#include "game/widgets/markers/attention_markers_helper.h"

namespace game {

COMPONENT(MainMenuManager);

namespace {

// Brings an easy track forward in the rotation, but not the one that is ridden now.
void MakeNextEasy(const LevelData* ridden = nullptr) {
  std::vector<const LevelData*>& rotation = LevelData::randomizedLevelsList;
  if (rotation.empty()) return;
  const LevelData* current = rotation.front();
  auto fits = [&](const LevelData* level) {
    return level != ridden && level != current && level->LevelDifficulty() == LevelData::Difficulty::Easy;
  };
  auto easy = std::find_if(rotation.begin(), rotation.end(), fits);
  // No easy track is left, so the rotation is dealt anew. The current track goes back to the
  // front, since the place behind it is the one to be filled.
  if (easy == rotation.end()) {
    LevelData::InitializeRandomLevels();
    rotation.insert(rotation.begin(), current);
    easy = std::find_if(rotation.begin(), rotation.end(), fits);
  }
  // From A hard, B hard, C easy this makes A, C, B. The found track is never the front one, which
  // fits excludes, so a second place surely exists.
  if (easy != rotation.end()) std::iter_swap(rotation.begin() + 1, easy);
}

const LevelData* NextLadderLevel() {
  constexpr int gentleRaces = 2;  // nobody's first races should be the hardest
  const PlayerData* player = PlayerDataService::PlayerData();
  // 2 before the first race, 1 before the second, and 0 or less afterwards or without player data.
  const int gentleLeft = player ? gentleRaces - player->statistics.gameplay.racesFinished : 0;
  const LevelData* level = nullptr;
  if (player && player->FtueProgress() == FTUEProgress::PvpIntroStart)
    level = LevelData::FindLevel(AnalyticsService::GetVariable<std::string>("PVP_TUTORIAL_TRACK"));
  // Reached with null outside the tutorial race, and also when the configured track isn't found;
  // the rotation then decides.
  if (!level) {
    if (gentleLeft > 0) MakeNextEasy();
    level = LevelData::AdvanceRandomLevelsList();
  }
  // True just before the very first race. The ridden track is passed along because a tutorial
  // track needn't be at the front of the rotation.
  if (gentleLeft > 1) MakeNextEasy(level);  // before the results promise another one
  return level;
}

bool LoadingScreenGone() { return !LoadingScreen::CoversScene(); }

// A popup of the menu's own accord steps aside for everything that is there already.
bool NothingInTheWay() {
  return PagesStack::Depth() == 0 && !NetworkErrorPopup::Visible() &&
         !(TutorialRoot::Instance() && TutorialRoot::Instance()->Visible());
}

// The player wants to see a certain page here, and isn't led elsewhere.
bool HasDestination() {
  const auto& redirect = MenuRedirect::ActiveRedirect();
  return redirect && redirect->type != MenuRedirect::Type::Undefined &&
         redirect->scene == MenuRedirect::RedirectScene::MainMenu;
}

bool CanShowTokenStoreTutorial() {
  const PlayerData* player = PlayerDataService::PlayerData();
  return player && player->IsFtueCompleted() && !Flags::IsFlagEnabled(Flags::TokenStoreIntroShown);
}

}  // namespace

void MainMenuManager::OnStarted() {
  task_MenuEntered();
  task_KeepShopCurrent();
}

void MainMenuManager::OnDestroyed() {
  // The touch switch is global and outlives this menu, so the next scene would stay deaf without
  // this.
  if (leaving_) Ui::receivesTouches = true;
}

Routine MainMenuManager::task_MenuEntered() {
  const bool redirected = HasDestination();  // asked now, since whoever opens that page forgets it
  task_PlayMusic();
  Weather::SetShadowDistance(true);
  AttentionMarkersHelper::Refresh();
  if (Flags::IsFlagEnabled(Flags::ForceLeanplumUpdateOnMenuEnter)) AnalyticsService::ForceContentUpdate();
  co_await Until(BootState::AllLoaded);
  // One more frame, in which others that waited for the same loading can act first.
  co_await NextFrame();

  EventCalls& events = Upstairs<EventCalls>();
  // Read once and kept, because it can change as soon as the player collects the present, while
  // the steps below need to know how the visit began.
  const bool presentWaits = LoyaltyTrackController::RewardClaimable();
  // The tutorial check is left out when something else already claims the player's attention. The
  // destination is asked for again, as one may have been set during loading.
  const bool ignoreFtue = events.HasAutomaticOpen() || redirected || HasDestination() || presentWaits;
  // Shared with task_LoyaltyTrack, which turns it to Seen. Without a present it starts as Seen,
  // and nothing is waited for.
  auto calendar = std::make_shared<Calendar>(presentWaits ? Calendar::Due : Calendar::Seen);
  task_LoyaltyTrack(calendar);
  if (EventService::HasEvent())
    events.OnMenuLoaded(EventService::GetEvent(EventService::EventContext::Primary));
  // The calendar comes first, and what it brings is looked at in peace. Whoever closes it has seen it too.
  auto menuInSight = [presentWaits, calendar] {
    return PageManager::Instance() && PageManager::Instance()->Initialized() && LoadingScreenGone() &&
           *calendar == Calendar::Seen && (!presentWaits || PagesStack::Depth() == 0);
  };
  co_await Until(menuInSight);
  constexpr float kPrizeFlies = 2;  // seconds, which the next popup would cover
  if (presentWaits) co_await Seconds(kPrizeFlies);
  co_await task_ClaimUnfinishedPurchases();
  // When the game is being reloaded, this menu only stands until the next one does.
  co_await Until(BootState::AllLoaded);
  if (!ignoreFtue) Upstairs<TutorialCalls>().CheckFTUE();
  // Not awaited: it runs beside the team alert, which looks for open pages itself before it shows.
  task_TokenStoreTutorial();
  co_await task_OpenTeamAlertPopup();
  co_await Until(BootState::AllLoaded);
  co_await task_ClaimEvents();
  AnalyticsService::SKAdNetworkAnalytics();
  // The offer stays away as long as the token store's introduction is still due, so the two don't
  // compete.
  if (!CanShowTokenStoreTutorial() && !mainMenuOfferShown) OpenMainMenuTriggerOffer();
}

Routine MainMenuManager::task_LoyaltyTrack(std::shared_ptr<Calendar> calendar) {
  if (!LoyaltyTrackController::RewardClaimable()) co_return;
  co_await Until(LoadingScreenGone);
  LoyaltyTrackController::ShowLoyaltyTrackPopup();
  // The second condition lets the routine go on when the reward is no longer there to be claimed,
  // even if no page is open.
  auto opened = [] { return PagesStack::Depth() > 0 || !LoyaltyTrackController::RewardClaimable(); };
  co_await Until(opened);
  *calendar = Calendar::Seen;
}

Routine MainMenuManager::task_PlayMusic() {
  co_await Until(MusicPlayer::Initialized);
  AudioSystem::TransitionToMixerSnapshot("Diorama", 0.3f);
  // Coming back with the music still on, the player hears it go on without a break.
  if (MusicPlayer::IsPlaying()) co_return;
  co_await Seconds(1);
  MusicPlayer::Play();
}

Routine MainMenuManager::task_KeepShopCurrent() {
  while (true) {
    co_await Until(PurchasesService::Outdated);
    PurchasesService::RefreshShopData();
    // Without this frame the loop would spin in place if the shop still counted as outdated right
    // after the refresh.
    co_await NextFrame();
  }
}

Routine MainMenuManager::task_ClaimUnfinishedPurchases() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player || player->unfinishedPurchases.empty()) co_return;
  constexpr float kPatience = 20;  // seconds; without a store they wait for the next visit
  co_await Until(PurchasesService::Initialized, kPatience);
  player = PlayerDataService::PlayerData();  // it may have been loaded anew
  if (!player) co_return;
  // A copy, because claiming may change the player's list while this loop waits between two
  // purchases.
  const std::vector<UnfinishedPurchase> purchases = player->unfinishedPurchases;
  auto free = [] { return !PurchasesService::PurchaseInProgress(); };
  for (const UnfinishedPurchase& purchase : purchases) {
    // One purchase at a time: the next claim starts when none is in progress.
    co_await Until(free);
    PurchasesService::ClaimUnfinishedPurchase(purchase);
  }
  // Waits for the last claim as well, and for its pages to be closed, before the menu's own popups
  // go on.
  auto lookedAt = [free] { return free() && PagesStack::Depth() == 0; };
  co_await Until(lookedAt);
}

Routine MainMenuManager::task_TokenStoreTutorial() {
  if (!CanShowTokenStoreTutorial()) co_return;
  co_await Until(LoadingScreenGone);
  // With a page open the tutorial is passed over, not put off until the page closes.
  if (PagesStack::Depth() == 0) Upstairs<TutorialCalls>().LaunchStoreTutorial_ReturningPlayers();
}

Routine MainMenuManager::task_OpenTeamAlertPopup() {
  TeamCalls& teams = Upstairs<TeamCalls>();
  // Shared with the callback, so that an answer that comes after this routine has ended still has
  // a place to write to.
  auto answered = std::make_shared<bool>(false);
  teams.QueryTeamAlerts([answered] { *answered = true; });
  auto known = [answered] { return *answered; };
  co_await Until(known);
  if (!teams.LastTeamAlert()) co_return;
  co_await Until(LoadingScreenGone);
  co_await Seconds(0.5f);
  // Fetched again after the waits, in which the alert may have been replaced or dropped.
  const TeamAlertResponse* alert = teams.LastTeamAlert();
  if (!alert || !NothingInTheWay()) co_return;
  alert->SeasonEndWaits() ? teams.OpenSeasonEndPopup(*alert) : teams.OpenAlertPopup(*alert);
  UISounds::Play(AudioEnum::PopupOpen);
}

Routine MainMenuManager::task_ClaimEvents() {
  co_await Until(LoadingScreenGone);
  // Asked once; with something in the way the rewards aren't offered on this visit.
  if (NothingInTheWay()) co_await eventPhaseClaims->ClaimAll();
}

Routine MainMenuManager::OpenMainMenuTriggerOffer() {
  co_await Until(LoadingScreenGone);
  PurchasesData* shop = PurchasesService::PurchasesData();
  auto* page = PagesStack::Find<FullScreenOfferPage>("FULL_SCREEN_SPECIAL_OFFER");
  if (!NothingInTheWay() || !shop || !page) co_return;
  const PurchasesItem* offer = shop->GetMainMenuTriggerItem();
  if (!offer) co_return;
  // The page gets its item before it shows, so that it doesn't open with other contents.
  page->InitializeWithItem(*offer);
  page->Show();
  // Set when the offer has really been shown; a visit that ends early above leaves the chance to
  // the next one.
  mainMenuOfferShown = true;
}

void MainMenuManager::OnClick_RaceButton() {
  constexpr int ghostCount = 3;
  const LevelData* level = NextLadderLevel();
  // Without a level nothing has been blocked yet, and the menu stays usable.
  if (!level) return;
  RaceEvent::CreateNewRaceEvent(level->id, GameMode::PvpLadder, ghostCount, true, "");
  // The scene is copied into the callback, which runs after the delay, when the level pointer may
  // no longer hold.
  task_Leave([scene = level->scene] { SceneLoader::LoadGameplay(scene); });
}

void MainMenuManager::OnClick_ChallengesButton() {
  task_Leave([] { SceneLoader::LoadMap(LoadingSource::MenuToMap); });
}

// Nothing else can be touched until the scene is gone.
Routine MainMenuManager::task_Leave(std::function<void()> load) {
  leaving_ = true;
  // Switched off before the wait, or a second press within buttonDelayTime could start another way
  // out.
  Ui::receivesTouches = false;
  AndroidBackListener::AddListener(this);
  AnalyticsService::SendCachedBrandImpressions();
  co_await Seconds(buttonDelayTime);
  load();
}

}  // namespace game

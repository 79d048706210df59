/*
 * Takes the game from its start to the menu, the map or the tutorial, and does it again on a
 * reload. Initialize starts task_Initialize, which shows the loading screen, fetches the data
 * unless it is kept, settles consent and ends in task_PromoteEventAndFinish and FinishLoading.
 * ReloadGame stops what is running, waits in task_Reload for unsent posts, and ResetGame clears
 * the state and calls Initialize again. Expect and Require are the two ways to wait: the first
 * gives up, the second doesn't.
 */
#include "game/boot/boot_loader.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/backend/data_asset_service.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/facebook_service.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_manager.h"
#include "game/backend/requests/unsent.h"
#include "game/backend/web/web_view_service.h"
#include "game/boot/deep_linking.h"
#include "game/boot/local_server.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/player/tutorial_helper.h"
#include "game/data/races/race_event.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/localization_database.h"
#include "game/data/tables.h"
#include "game/events/timed/promos/event_promo_controller.h"
#include "game/foundation/build_info.h"
#include "game/foundation/device/graphics_detail.h"
#include "game/foundation/flags.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/live/photon_manager.h"
#include "game/services/event_service.h"
#include "game/services/purchases_service.h"
#include "game/social/settings/consent/consent_management_helper.h"
#include "game/telemetry/analytics/analytics_cache.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics/session_helper.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/consents.h"
#include "game/telemetry/notifications/notification_service.h"
#include "game/tutorial/ftue_controller.h"
#include "game/tutorial/tutorial_phases.h"
#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/menu_redirect.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/popups/network_error_popup.h"
#include "game/widgets/counters/currency_view.h"

namespace game {

COMPONENT(BootLoader);

namespace {

constexpr std::string_view kTag = "BootLoader";

// For a question or a promotion, which stand on the loading screen's landscape.
void LiftLoadingScreen() {
  // The backdrop is put up before the screen hides, so there is no bare moment between them.
  Object::Instantiate("ui/backdrop");
  if (LoadingScreen* screen = LoadingScreen::Instance()) screen->Hide();
}

// The boot can't go on. A popup that is up already knows better why.
void OfferReload() {
  if (NetworkErrorPopup::Visible()) return;
  NetworkErrorPopup::SetContent(LocalizationHelper::Find("NETWORK_ERROR_HEADER"),
                                LocalizationHelper::Find("API_MESSAGE_RELOAD_REQUIRED"), false);
  NetworkErrorPopup::Show();
}

void ChooseGraphicsDetail() {
  const AndroidDetailEntry* device = AndroidDetailEntry::FindDetail(
      *DataContext::Current().tables->androidDetails, GraphicsDetailManager::graphicsDeviceName,
      GraphicsDetailManager::deviceModel);
  GraphicsDetailManager::SetDefaultDetailLevelFromDatabase(device ? device->detailLevel : "");
}

}  // namespace

void BootLoader::OnCreated() {
  // ResetGame changes to scene 0 again. The first loader is kept across scenes and goes on, and a
  // second one coming up does nothing here or in OnStarted and OnDestroyed.
  if (instance_) return;
  instance_ = this;
  Scenes::Keep(object());
  BuildInfo::SetInfo();
  wiring_.emplace(*this);
  Settings::SetDefaults();
  // A language set earlier wins, then the device's, then the default one.
  if (Settings::Language() == SystemLanguage::Unknown) {
    SystemLanguage own = Language::OfDevice();
    Settings::SetLanguage(own == SystemLanguage::Unknown ? Language::DefaultLanguage : own);
  }
  LocalizationHelper::Speak(Settings::Language());
}

void BootLoader::OnStarted() {
  if (instance_ != this) return;
  Initialize(true);
  tuner_.Initialize(*this);
}

void BootLoader::OnDestroyed() {
  if (instance_ != this) return;
  wiring_.reset();
}

// Brings the local server back if there is one, and waits until it runs or has failed. A failure
// throws Abandoned, which ends the awaiting routine as well; with quietly set the player sees no
// popup.
Routine BootLoader::WakeServer(Component&, bool quietly) {
  if (!LocalServer::Instance()) co_return;
  // Remembered from before the revival, which may change the address. SERVER_ADDRESS follows if it
  // was empty or still this one; if it names another server it stays as it is.
  std::string before = LocalServer::Instance()->Address(0);
  LocalServer::Instance()->Revive();
  Signal settled = [] {
    // Without a window frames take no time, and a test's must not depend on how fast a process starts.
    float seconds = Engine::Get().headless() ? LocalServer::kPatience : 0;
    // A server that has gone away counts as settled, or the wait would not end.
    return !LocalServer::Instance() || LocalServer::Instance()->Poll(seconds) != LocalServer::State::Starting;
  };
  co_await Until(settled);
  LocalServer* server = LocalServer::Instance();
  if (!server) co_return;
  if (server->Poll() == LocalServer::State::Failed) {
    if (quietly) throw Abandoned();
    NetworkErrorPopup::SetContent(LocalizationHelper::Find("LOCAL_SERVER_ERROR_HEADER"),
                                  LocalizationHelper::Format("LOCAL_SERVER_ERROR", {server->Failure()}),
                                  false);
    NetworkErrorPopup::Show();
    throw Abandoned();
  }
  std::string& address = NetworkClient::SERVER_ADDRESS;
  if (address.empty() || address == before) address = server->Address();
}

void BootLoader::Initialize(bool reloadData) {
  // One boot at a time: a second call does nothing until ResetGame has cleared the flag.
  if (initialized_) return;
  initialized_ = true;
  DeepLinking::Initialize();
  SceneChangeListener::Initialize();
  // With reloadData false the player's data counts as present from the start, which lets
  // task_Initialize go on without task_LoadData.
  BootState::playerDataLoaded = !reloadData;
  task_Initialize();
}

Routine BootLoader::task_Initialize() {
  BootState::allLoaded = false;
  co_await Require("the game's own tables", DataManager::Initialized);
  // Not awaited: the screen may have to finish fading out first, and the boot goes on beside it.
  ShowLoadingScreen(LoadingSource::Bootloader);
  SceneLoader::Prepare("MainMenu");
  AnalyticsCache::LoadDatafiles();
  SessionHelper::StartSession();

  if (PlayerDataLoaded()) {
    co_await NextFrame();
    BootState::allLoaded = true;
  } else {
    DataAssetService::Reset();
    Routine loading = task_LoadData();
    // Watched from outside rather than awaited, so that a load that broke off leads here too and
    // the player is offered a reload. allLoaded, set near the end of task_LoadData, tells the two
    // cases apart.
    Signal ended = [loading] { return loading.Done(); };
    co_await Until(ended);
    if (!AllLoaded()) {
      OfferReload();
      co_return;
    }
  }
  task_InitializeAnalytics();

  Flags::ClearTemporaries();
  CharacterCustomizationData::ClearCachedAssembly();
  if (PhotonManager* rooms = PhotonManager::Instance()) rooms->Initialize();

  // A fast boot is here before its own scene and the dialog in it.
  Signal sceneStands = [] { return SceneLoader::IsBootstrapLoaded() && PagesStack::Find("POPUP_GENERIC"); };
  co_await Require("its own scene", sceneStands);
  // New players agree to the terms on their way through the tutorial.
  if (!Consents::ConsentAsked() && TutorialHelper::IsFtueStepCompleted(FTUEProgress::IdfaV2)) {
    AskConsentForReturningPlayer();
    // Waits without a limit, since it is the player who answers.
    co_await Until(Consents::ConsentAsked);
  }
  ChooseGraphicsDetail();
  task_PromoteEventAndFinish();
}

// Waits for the signal, but no longer than kPatience seconds in which nothing explains the delay.
// It returns in both cases, so a caller who needs the result has to test the signal again. A
// signal that is already true costs no frame.
Routine BootLoader::Expect(std::string what, Signal signal) {
  float idle = 0;
  while (!signal()) {
    co_await NextFrame();
    const NetworkManager* network = NetworkManager::Instance();
    // Whoever has a question for the player lifts the loading screen.
    bool explained = NetworkErrorPopup::Visible() || (network && !network->Idle()) ||
                     (LoadingScreen::Instance() && !LoadingScreen::Instance()->BlockInput());
    // Any explained frame starts the count anew: after 4 idle seconds, one frame with a request
    // under way sets it back to 0. Unscaled time keeps counting when the game's time is slowed or
    // stopped.
    idle = explained ? 0 : idle + Time::unscaledDelta;
    if (idle < kPatience) continue;
    Log::Warning(kTag, "gave up waiting for " + what);
    co_return;
  }
}

// Returns only when the signal is true. After Expect has given up the player is offered a reload,
// but the wait goes on, so a late answer still carries the boot forward.
Routine BootLoader::Require(std::string what, Signal signal) {
  co_await Expect(what, signal);
  if (signal()) co_return;
  OfferReload();
  co_await Until(signal);
}

// A screen that is just fading out takes no orders, and a boot must not run in the dark.
Routine BootLoader::ShowLoadingScreen(LoadingSource source) {
  if (!LoadingScreen::Instance()) co_return;
  Signal settled = [] { return LoadingScreen::Instance()->state() != LoadingScreen::State::FadeOut; };
  co_await Until(settled);
  LoadingScreen::Instance()->Show(source, false);
}

void BootLoader::AskConsentForReturningPlayer() {
  LiftLoadingScreen();
  auto review = [this] {
    // One callback reloads the game with fresh data; the other just brings the loading screen back
    // over the backdrop.
    ConsentManagementHelper::ShowConsentManagement(
        ConsentManagement::EntryPoint::Preferences, [this] { ReloadGame(true); },
        [this] { ShowLoadingScreen(LoadingSource::Bootloader); });
  };
  MessageBoxPopup::Tell("", LocalizationHelper::Find("CONSENT_MANAGEMENT_REVISE"), "BUTTON_OK", review);
}

// Beside the boot: nothing is tracked before the player was asked.
Routine BootLoader::task_InitializeAnalytics() {
  if (Flags::IsFlagEnabled(Flags::DisableAnalytics)) co_return;
  AnalyticsService::SetIdentifiers();
  Signal asked = [] {
    return TutorialHelper::IsFtueStepCompleted(FTUEProgress::IdfaV2) && Consents::ConsentAsked();
  };
  // May last through much of the tutorial, which is why the boot doesn't await this routine. The
  // SDKs start after it, and the buffered events go out once tracking has started.
  co_await Until(asked);
  AnalyticsService::InitSDKs();
  co_await AnalyticsService::Async_StartAnalyticsTracking(*this);
  AnalyticsService::Async_StartSendingBufferedEvents(*this);
  AnalyticsHit::ReportBalance();
}

Routine BootLoader::task_PromoteEventAndFinish() {
  // Without the flag, or without an event of that id, there is nothing to promote and the boot
  // finishes directly.
  const EventData* event = Flags::IsFlagEnabled(Flags::Event)
                               ? EventService::FindEventById(PlayerDataService::PlayerData()->eventPromo)
                               : nullptr;
  if (event && EventService::IsPromoShown(*event)) {
    EventService::SendEventPromoShown(*event);
  } else if (event) {
    EventPromoController::BeginDownload(*event);
    co_await Expect("the pictures of the promotion", EventPromoController::DownloadCompleted);
    // Tested again because Expect also returns when it gives up; the promotion is then left out
    // and the boot finishes without it.
    if (EventPromoController::DownloadCompleted()) {
      LiftLoadingScreen();
      // Shared with the callback, since a reload may stop this routine while the promotion is
      // still up.
      auto dismissed = std::make_shared<bool>(false);
      EventPromoController::Show([dismissed] { *dismissed = true; });
      Signal seen = [dismissed] { return *dismissed; };
      co_await Until(seen);
      co_await ShowLoadingScreen(LoadingSource::EventPromoShown);
    }
  }
  FinishLoading();
}

void BootLoader::FinishLoading() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!SceneLoader::IsBootstrapLoaded() || !player) return;
  // A link lets a player skip the remaining lessons only if they are past TeamsPageVisited; at
  // exactly that step the tutorial still goes first.
  bool linkSkipsLessons = PlayerDataLoaded() && player->FtueProgress() > FTUEProgress::TeamsPageVisited &&
                          DeepLinkRedirectHelper::IsDeepLinkAvailable();
  if (!player->IsFtueCompleted() && !linkSkipsLessons) return FtueController::StartFtueFlow();
  HandleIdfaConsentAndDeepLinking();
}

void BootLoader::HandleIdfaConsentAndDeepLinking() {
  TutorialPhases::ShowIdfaConsent([this] {
    // Inside the callback, so the redirect waits until the consent step is done.
    DeepLinkRedirectHelper::SetRedirectFromDeepLinking();
    HandleRedirect(LoadingSource::InitialMainMenu);
  });
}

Routine BootLoader::HandleRedirect(LoadingSource source) {
  Signal joined = [] { return !DeepLinkRedirectHelper::HasPendingRequests; };
  // If the link's event doesn't arrive in time the boot goes on, and the redirect is read as it
  // stands then.
  co_await Expect("the event of a link", joined);
  bool toMap = MenuRedirect::HasRedirect() &&
               MenuRedirect::ActiveRedirect()->scene == MenuRedirect::RedirectScene::Map;
  if (toMap && !SceneManagementWrapper::GetSceneByName("MapScene").exists) {
    Log::Warning(kTag, "the link leads to a map, and this game has none");
    // Cleared, so that a redirect that can't be followed doesn't stay active in the menu.
    MenuRedirect::ClearRedirection();
    toMap = false;
  }
  if (toMap) {
    SceneLoader::LoadMap(source);
  } else {
    SceneLoader::LoadMainMenu(source);
  }
}

void BootLoader::ReloadGame(bool reloadData) {
  if (!AllLoaded()) reloadData = true;  // there is nothing to keep yet
  // Stops a boot that is still under way. ShowLoadingScreen and task_Reload start new routines, so
  // they have to come after it.
  StopRoutines();
  SceneLoader::Cancel();
  if (FtueController* lessons = FtueController::Instance()) lessons->StopRoutines();
  FullscreenBusyIndicator::Reset();
  NetworkErrorPopup::Hide();
  ShowLoadingScreen(LoadingSource::ReloadGame);
  if (reloadData) AuthenticationService::LeaveSession();
  reload_ = task_Reload(reloadData);
}

// When whoever asked for it is done with the player's record, and the server knows what the player has done.
Routine BootLoader::task_Reload(bool reloadData) {
  co_await NextFrame();
  Request last;
  // Repeats until a whole round passes without a new post. If something is posted between reading
  // last and the end of the frame, NothingSince(last) is false and the next round waits for that
  // delivery too. With reloadData false it runs once and doesn't wait for deliveries.
  do {
    if (reloadData) co_await Unsent::Delivered();
    last = Unsent::LastPost();
    // The old scene goes with this frame. What waited there for the same answer has its turn before, or it
    // would go on in the new game.
    co_await EndOfFrame();
  } while (reloadData && !Unsent::NothingSince(last));
  ResetGame(reloadData);
  co_await NextFrame();
}

void BootLoader::ResetGame(bool reloadData) {
  // Cleared first, or the call of Initialize at the end would return at once.
  initialized_ = false;
  BootState::playerDataLoaded = false;
  ShouldDownloadRepTrack = true;
  WebViewService::CloseFromGameUI();
  if (reloadData) {
    // task_Reload has already waited for delivery, so what the server had to know has gone out
    // before this.
    Unsent::Forget();
    // Nothing that was begun with the old data may go on.
    if (NetworkClient* client = NetworkClient::Instance()) client->StopRoutines();
    PlayerDataService::Reset();
    CurrencyView::ClearResourceValues();
  }
  PurchasesService::ClearCurrentPurchase();
  Time::scale = 1;
  RaceEvent::Clear();
  SceneLoader::Cancel();
  SceneManagementWrapper::ChangeScene(0);
  // Logs out where consent doesn't cover Facebook, before the service is loaded again.
  if (!Consents::FacebookEnabled() && FacebookService::LoggedIn()) FacebookService::LogOut();
  FacebookService::Reload();
  // Last, when the old state is gone: it sets playerDataLoaded anew from reloadData and starts the
  // next boot.
  Initialize(reloadData);
}

void BootLoader::SetNotifications(bool hasFocus) {
  if (!AllLoaded()) return;
  if (hasFocus) {
    // The notification that opened the game is looked at before the local ones are cancelled. They
    // are scheduled again when the game loses focus.
    NotificationService::CheckLastNotificationIntent(true);
    NotificationService::CancelAllLocalNotifications();
  } else {
    NotificationService::ScheduleNotifications();
  }
  BootState::gameHasFocus = hasFocus;
}

}  // namespace game

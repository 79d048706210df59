#include "game/boot/boot_loader.h"

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/ui/font.h"
#include "engine/ui/text.h"
#include "game/backend/authentication_service.h"
#include "game/backend/data_asset_service.h"
#include "game/backend/data_wiring.h"
#include "game/backend/network_client.h"
#include "game/backend/player_data_service.h"
#include "game/boot/deep_linking.h"
#include "game/boot/local_server.h"
#include "game/data/data_context.h"
#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/data/tables.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/build_info.h"
#include "game/foundation/flags.h"
#include "game/foundation/graphics_detail.h"
#include "game/foundation/loading_curtain.h"
#include "game/foundation/localization_database.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/scene_loader.h"
#include "game/foundation/settings.h"
#include "game/services/service_readiness.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/currency_view.h"
#include "game/ui/fullscreen_busy_indicator.h"
#include "game/ui/menu_redirect.h"
#include "platform/event_log.h"

namespace game {

COMPONENT(FirstBoot);
COMPONENT(BootLoader);

using namespace engine;

namespace {

constexpr std::string_view kTag = "BootLoader";
constexpr float kServiceLimit =
    60;  // real seconds that a boot waits for something that shows no error itself
constexpr const char* kReputationTrack = "reputation_track_rewards_1_1_0.csv";

}  // namespace

void FirstBoot::OnStarted() {
  OBBHandler::Initialize([] { SceneManagementWrapper::ChangeScene("BootStrap"); });
}

void BootLoader::OnCreated() {
  if (instance_) return;
  instance_ = this;
  Scenes::Keep(object());
  BuildInfo::SetInfo();
  ConnectGameData();
  NetworkManager::serverMissing = [] {
    if (LocalServer* server = LocalServer::Instance()) server->Revive();
  };
  BootState::reloadGame = [this](bool reloadData) { ReloadGame(reloadData); };
  AnalyticsHit::reported.Add(*this, [](const AnalyticsEvent& event) {
    platform::EventLog::Write("analytics", event.name, event.parameters, event.value, event.text);
  });
  Settings::SetDefaults();
  if (Settings::Language() == SystemLanguage::Unknown) {
    SystemLanguage own = Language::OfDevice();
    Settings::SetLanguage(own == SystemLanguage::Unknown ? Language::DefaultLanguage : own);
  }
  LocalizationHelper::database = &texts_;
  Text::localize = [](const std::string& key) { return LocalizationHelper::Find(key); };
  SpeakLanguage();
}

void BootLoader::SpeakLanguage() {
  texts_.SetLanguange(Settings::Language());
  Fonts::SetLanguage(Language::Serialize(Settings::Language()));
  Text::LanguageChanged();
}

void BootLoader::OnStarted() {
  if (instance_ != this) return;
  Initialize(true);
  tuner_.Initialize(*this);
}

void BootLoader::OnDestroyed() {
  if (instance_ != this) return;
  instance_ = nullptr;
  BootState::reloadGame = [](bool) {};
  LocalizationHelper::database = nullptr;
  Text::localize = nullptr;
}

void BootLoader::Initialize(bool reloadData) {
  if (initialized_) return;
  initialized_ = true;
  DeepLinking::Initialize();
  SceneChangeListener::Initialize();
  BootState::playerDataLoaded = !reloadData;
  task_Initialize();
}

Routine BootLoader::task_Initialize() {
  BootState::allLoaded = false;
  if (LoadingCurtain::instance) LoadingCurtain::instance->Show(LoadingSource::Bootloader, false);

  if (BootState::playerDataLoaded) {
    co_await NextFrame();
    BootState::allLoaded = true;
  } else {
    DataAssetService::Reset();
    co_await task_LoadData();
    if (!BootState::allLoaded) co_return;  // reloading for another language
  }

  Flags::ClearTemporaries();
  const AndroidDetailEntry* device = AndroidDetailEntry::FindDetail(
      *DataContext::Current().tables->androidDetails, GraphicsDetailManager::graphicsDeviceName,
      GraphicsDetailManager::deviceModel);
  GraphicsDetailManager::SetDefaultDetailLevelFromDatabase(device ? device->detailLevel : "");
  co_await FinishLoading();
}

// The steps that a request answers need no limit: a request that fails for good shows the error popup, and
// its button stops this routine.
Routine BootLoader::task_LoadData() {
  auto networkClient = [] { return NetworkClient::Instance() != nullptr; };
  co_await Until(networkClient, kServiceLimit);

  AuthenticationService::InitConnectivity();
  AuthenticationService::Async_Authenticate(*this, false);
  DataAssetService::Async_GetDownloadAssetList(*this);
  DataAssetService::Async_DownloadAndProcessLocalization(*this);
  auto authenticated = [] { return AuthenticationService::Authenticated; };
  co_await Until(authenticated);

  PlayerDataService::Async_GetPlayerData(*this);
  PlayerDataService::Async_GetRegionData(*this);
  std::vector<std::string> excluded{kReputationTrack};
  DataAssetService::Async_GetDownloadAndProcessDataAssets(*this, excluded);
  auto playerData = [] { return PlayerDataService::Initialized(); };
  co_await Until(playerData);
  auto assets = [] { return DataAssetService::AssetsReady(); };
  co_await Until(assets);

  // Somebody quite new: the server and the game switch on what the first steps need.
  if (PlayerDataService::PlayerData()->FtueProgress() < FTUEProgress::Tos) {
    auto told = std::make_shared<bool>(false);
    PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_PLAYERDATA_LOADED_FTUE_NOT_STARTED, false,
                                         [told] { *told = true; });
    std::function<bool()> serverKnows = [told] { return *told; };
    co_await Until(serverKnows);
  }

  DataAssetService::Async_GetDownloadAndProcessDataAsset(*this, kReputationTrack, shouldDownloadRepTrack_);
  shouldDownloadRepTrack_ = false;
  BootState::playerDataLoaded = true;

  // An empty language in the record keeps the device's own.
  const std::string& code = PlayerDataService::PlayerData()->language;
  SystemLanguage language = code.empty() ? Settings::Language() : Language::Deserialize(code);
  if (language != Settings::Language()) {
    Settings::SetLanguage(language);
    SpeakLanguage();
    ReloadGame(true);
    co_return;
  }

  auto services = [] {
    return EventService::EventDataReady && TeamsService::FullTeamsQueried && ChallengeService::DataReady &&
           SeasonService::SeasonDataReady && PurchasesService::Initialized &&
           StoryService::StorylinesDataReady && CustomEventsService::CustomEventDataReady;
  };
  bool ready = co_await Until(services, kServiceLimit);
  if (!ready) Log::Warning(kTag, "some services did not get ready; going on without them");
  BootState::allLoaded = true;

  if (MentorTrack::HasMentors() && !Flags::IsFlagEnabled(Flags::Mentors))
    PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_MENTOR_UNLOCK);
  LevelData::InitializeRandomLevels();
}

Routine BootLoader::FinishLoading() {
  // A fast boot can be done before its own scene stands alone.
  auto alone = [] { return SceneLoader::IsBootstrapLoaded(); };
  bool arrived = co_await Until(alone, kServiceLimit);
  if (!arrived) co_return;
  DeepLinkRedirectHelper::SetRedirectFromDeepLinking();
  auto joined = [] { return !DeepLinkRedirectHelper::HasPendingRequests; };
  co_await Until(joined, kServiceLimit);
  if (MenuRedirect::HasRedirect() &&
      MenuRedirect::ActiveRedirect()->scene == MenuRedirect::RedirectScene::Map) {
    SceneLoader::LoadMap(LoadingSource::InitialMainMenu);
  } else {
    SceneLoader::LoadMainMenu(LoadingSource::InitialMainMenu);
  }
}

void BootLoader::ReloadGame(bool reloadData) {
  if (LoadingCurtain::instance) LoadingCurtain::instance->Show(LoadingSource::ReloadGame, false);
  FullscreenBusyIndicator::Reset();
  StopRoutines();
  AuthenticationService::LeaveSession();
  // In the next frame, when the routine that asked for it has ended.
  task_Reload(reloadData);
}

Routine BootLoader::task_Reload(bool reloadData) {
  co_await NextFrame();
  ResetGame(reloadData);
}

void BootLoader::ResetGame(bool reloadData) {
  initialized_ = false;
  BootState::playerDataLoaded = false;
  shouldDownloadRepTrack_ = true;
  if (reloadData) PlayerDataService::Reset();
  Time::scale = 1;
  RaceEvent::Clear();
  CurrencyView::ClearResourceValues();
  SceneManagementWrapper::ChangeScene(0);
  Initialize(reloadData);
}

void BootLoader::SetNotifications(bool hasFocus) {
  if (BootState::allLoaded) BootState::gameHasFocus = hasFocus;
}

}  // namespace game

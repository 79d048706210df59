// The part of the boot that fetches from the game server. Every fetch runs on the boot loader, so that a
// reload stops them all.
#include "engine/ui/text.h"
#include "game/backend/data_asset_service.h"
#include "game/backend/ghost_service.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/zar_service.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_client.h"
#include "game/boot/boot_loader.h"
#include "game/data/player/player_data.h"
#include "game/data/player/tutorial_helper.h"
#include "game/data/races/level_data.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/achievements_service.h"
#include "game/services/challenge_service.h"
#include "game/services/code_redemption_service.h"
#include "game/services/custom_events_service.h"
#include "game/services/event_service.h"
#include "game/services/purchases_service.h"
#include "game/services/season_service.h"
#include "game/services/story_service.h"
#include "game/services/teams_service.h"
#include "game/social/settings/accounts/facebook_to_kelvora_flow.h"
#include "game/telemetry/notifications/notification_service.h"

namespace game {

namespace {

// Kept out of the fetch of all tables and loaded by task_LoadReputationTrack instead.
constexpr const char* kReputationTrack = "reputation_track_rewards_1_1_0.csv";

// task_LoadServices waits for this with Expect, so a service that doesn't answer delays the boot
// but doesn't stop it.
bool ServicesReady() {
  return EventService::EventDataReady && TeamsService::FullTeamsQueried && ChallengeService::DataReady() &&
         SeasonService::SeasonDataReady && PurchasesService::Initialized() &&
         StoryService::StorylinesDataReady() && CustomEventsService::CustomEventDataReady();
}

}  // namespace

// Loads in stages. A call without co_await runs beside the rest, and the Require lines are the
// gates between the stages: they return only when their condition holds, so the code after them
// can count on it. task_Initialize learns from allLoaded whether this came through to the end.
Routine BootLoader::task_LoadData() {
  Signal networkClient = [] { return NetworkClient::Instance() != nullptr; };
  co_await Require("the network client", networkClient);
  co_await WakeServer(*this);

  AuthenticationService::InitConnectivity();
  AuthenticationService::Async_Authenticate(*this, false);
  DataAssetService::Async_GetDownloadAssetList(*this);
  DataAssetService::Async_DownloadAndProcessLocalization(*this);
  Signal authenticated = [] { return AuthenticationService::Authenticated; };
  co_await Require("the session", authenticated);
  // Awaited, so the player's record is asked for only after this has ended.
  co_await GhostService::Async_DeliverLostResult(*this);

  PlayerDataService::Async_GetPlayerData(*this);
  PlayerDataService::Async_GetRegionData(*this);
  std::vector<std::string> excluded{kReputationTrack};
  DataAssetService::Async_GetDownloadAndProcessDataAssets(*this, excluded);
  TeamsService::Async_GetFullTeamData(*this);
  // Both fetches are already running, so waiting for one after the other takes no longer than the
  // slower of the two.
  co_await Require("the player's record", PlayerDataService::Initialized);
  co_await Require("the tables", DataAssetService::AssetsReady);
  Text::LanguageChanged();  // the server may have sent better words for what already stands
  // Needs the player's record, which says how far the tutorial has come.
  co_await HandlePlayerDataLoadedTutorialNotStarted();

  task_LoadReputationTrack();
  BootState::playerDataLoaded = true;
  // The reload fetches everything again in the new language. On that pass the record and the
  // settings agree, so it doesn't reload a second time.
  if (AdoptPlayersLanguage()) {
    ReloadGame(true);
    co_return;
  }

  if (ZARService::LoggedIn()) PlayerDataService::UpdateSocialProviderIds();
  if (Flags::IsFlagEnabled(Flags::IsFacebookToKelvoraForcedMigrationEnabled)) {
    FacebookToKelvoraFlow& move = FacebookToKelvoraFlow::Instance();
    move.Begin();
    // The player's turn: it takes as long as it takes, and dismissing it completes it too.
    Signal moved = [&move] { return move.IsFlowCompleted; };
    // If the flow is complete as soon as it has begun, the loading screen stays up. Otherwise it
    // has to make room for the player's dialog and come back afterwards.
    if (!moved()) {
      Upstairs<UiCalls>().HideLoadingScreen();
      co_await Until(moved);
      co_await ShowLoadingScreen(LoadingSource::Bootloader);
    }
  }

  co_await task_LoadServices();
  // Also reached when Expect gave up on a service: from here on the boot counts as successful.
  BootState::allLoaded = true;

  // The server is told while the flag is still off; with the flag on there is nothing left to
  // unlock.
  if (MentorTrack::HasMentors() && !Flags::IsFlagEnabled(Flags::Mentors))
    PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_MENTOR_UNLOCK);
  if (TutorialHelper::IsFtueStepCompleted(FTUEProgress::Notifications)) NotificationService::Initialize();
  LevelData::InitializeRandomLevels();
  task_LoadCampaigns();
}

// Somebody quite new: the server and the game switch on what the first steps need.
Routine BootLoader::HandlePlayerDataLoadedTutorialNotStarted() {
  if (TutorialHelper::IsFtueStepCompleted(FTUEProgress::Tos)) co_return;
  // Shared with the callback, which may come after a reload has stopped this routine and its
  // locals are gone.
  auto told = std::make_shared<bool>(false);
  PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_PLAYERDATA_LOADED_FTUE_NOT_STARTED, false,
                                       [told] { *told = true; });
  Signal serverKnows = [told] { return *told; };
  co_await Require("the greeting of a new player", serverKnows);
}

// The boot doesn't wait for it, so the menu may stand before it is there.
Routine BootLoader::task_LoadReputationTrack() {
  // Taken and cleared in one step: ResetGame sets it, the next boot passes true here, and a
  // further call without a reset would pass false.
  bool pastCache = std::exchange(ShouldDownloadRepTrack, false);
  co_await DataAssetService::Async_GetDownloadAndProcessDataAsset(*this, kReputationTrack, pastCache);
  UIObservables::Refresh();
}

bool BootLoader::AdoptPlayersLanguage() {
  // A record without a language keeps the device's own.
  const std::string& code = PlayerDataService::PlayerData()->language;
  // The empty code is tested first, so Deserialize doesn't get it. With a German record and an
  // English game this goes on, switches the language and returns true; once both are German it
  // returns false.
  if (code.empty() || Language::Deserialize(code) == Settings::Language()) return false;
  Settings::SetLanguage(Language::Deserialize(code));
  LocalizationHelper::Speak(Settings::Language());
  return true;
}

Routine BootLoader::task_LoadServices() {
  // With the shop already initialized its data is fetched first, and the other services start
  // after that. Otherwise Initialize is called and the wait at the end covers it.
  if (PurchasesService::Initialized()) {
    co_await PurchasesService::Async_GetShopData(*this);
  } else {
    PurchasesService::Initialize();
  }
  EventService::Async_GetEventData(*this);
  if (Flags::IsFlagEnabled(Flags::CustomEvents)) CustomEventsService::Async_QueryCustomEvents(*this);
  if (Flags::IsFlagEnabled(Flags::DailyChallenges))
    ChallengeService::Async_GetDailyChallengeData(*this, true);
  if (Flags::IsFlagEnabled(Flags::PersonalSeason)) SeasonService::Async_GetSeason(*this);
  if (Flags::IsFlagEnabled(Flags::Storylines)) StoryService::Async_GetStorylines(*this);
  if (Flags::IsFlagEnabled(Flags::Achievements)) AchievementsService::Async_GetAchievements(*this);
  // The fetches above run side by side, and this one wait is for all of them.
  co_await Expect("shop, events and teams", ServicesReady);
}

Routine BootLoader::task_LoadCampaigns() {
  // Needs a login, a current event and the flag; without one of them there are no campaigns to ask
  // for.
  if (!ZARService::LoggedIn() || !EventService::HasEvent() || !Flags::IsFlagEnabled(Flags::CodeRedemption))
    co_return;
  std::vector<std::string> campaignKeys;  // the events may be fetched anew meanwhile
  for (const EventData& event : EventService::CurrentEvents)
    if (!event.campaignKey.empty()) campaignKeys.push_back(event.campaignKey);
  // One after the other, each key once the answer for the one before is done.
  for (const std::string& key : campaignKeys) co_await CodeRedemptionService::Async_GetCampaign(*this, key);
}

}  // namespace game

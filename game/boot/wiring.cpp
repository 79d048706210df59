#include "game/boot/wiring.h"

#include "game/audio/audio_system.h"
#include "game/backend/data_wiring.h"
#include "game/backend/network_manager.h"
#include "game/backend/player_data_service.h"
#include "game/backend/progress_tracking.h"
#include "game/boot/local_server.h"
#include "game/data/ghosts.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/foundation/audio_calls.h"
#include "game/foundation/back_key.h"
#include "game/foundation/background_helper.h"
#include "game/foundation/flags.h"
#include "game/menus/main/main_menu.h"
#include "game/services/service_readiness.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/analytics_service.h"
#include "game/tutorial/tutorial_helper.h"
#include "game/ui/menu_calls.h"
#include "game/ui/message_box.h"
#include "game/ui/pages_stack.h"
#include "platform/event_log.h"
#include "platform/native_dialogs.h"

namespace game {

namespace {

// A desktop has no message box of its own, so the game's stands in.
bool ShowOkMessage(const std::string& title, const std::string& message, const std::string& ok,
                   std::function<void()> onOk) {
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  if (!box) return false;
  box->SetContent(title, message, ok, "", MessageBoxPopup::Buttons::Ok, std::move(onOk));
  box->Show();
  return true;
}

void TellServicesOfRace(const SendGhostDataResponse& answer) {
  TeamsService::Hook_GhostDataResponse(answer.teamsChallengesProgress ? &*answer.teamsChallengesProgress
                                                                      : nullptr);
  EventService::ClearTicketsProgress();
  if (answer.challengeProgress && RaceEvent::Current())
    ChallengeService::UpdateChallengeProgress(RaceEvent::Current()->GameModeParam, *answer.challengeProgress);
}

struct Audio : AudioCalls {
  void TransitionToMixerSnapshot(std::string_view snapshotName, float duration) override {
    AudioSystem::TransitionToMixerSnapshot(snapshotName, duration);
  }
};

struct Menu : MenuCalls {
  void ShowRider() override { MainMenu::ShowRider(); }
};

}  // namespace

void ConnectRooms(engine::Component& owner) {
  static Connected<AudioCalls, Audio> audio;
  static Connected<MenuCalls, Menu> menu;

  ConnectGameData();
  ProgressTracking::race = TellServicesOfRace;
  NetworkManager::serverMissing = [] {
    if (LocalServer* server = LocalServer::Instance()) server->Revive();
  };
  AnalyticsHit::reported.Add(owner, [](const AnalyticsEvent& event) {
    platform::EventLog::Write("analytics", event.name, event.parameters, event.value, event.text);
  });
  platform::NativeDialogs::showOkMessage = ShowOkMessage;

  Flags::newFlagEnabled = TutorialPhases::CheckAndLaunchTutorial;
  Flags::remoteVariables = []() -> std::optional<Flags::Variables> {
    if (!AnalyticsService::AreVariablesReady) return std::nullopt;
    return AnalyticsService::GetVariable("GAME_FLAGS");
  };
  AndroidBackListener::tutorialForbids = [] { return !TutorialRoot::CanUseBackButton(); };
  BackgroundHelper::report = AnalyticsHit::BackgroundReload;
  BackgroundHelper::tutorialProgress = []() -> std::optional<int> {
    const PlayerData* player = PlayerDataService::PlayerData();
    return player ? std::optional(player->FtueProgress()) : std::nullopt;
  };
}

}  // namespace game
